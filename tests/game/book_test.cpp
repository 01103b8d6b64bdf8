/*
 * Checks the page-turning book on three levels: the geometry of a fold, the book under the hand,
 * and the close-up that opens and closes it. The geometry is compared with computed points. For
 * the book, every page is one plain colour, so a pixel of the drawn stage tells which page lies
 * there, and 0 means nothing is drawn. Drags and taps are given relative to the book, and time has
 * to run afterwards for a released page to settle.
 */
#include "game/util/book/bookcloseup.h"
#include "game/util/book/pageflip.h"
#include "pictures.h"

namespace {

TEST(PageCurlTest, ThePageFoldsHalfwayToItsCorner) {
    constexpr double width = 342, height = 453;
    struct Case {
        const char* name;
        stage::Point corner;
        std::size_t flatPieces;
        stage::Point foldEnd, bottom, seenCorner;
    };
    // The fold is the perpendicular bisector between the page's corner (342, 453) and where it is
    // held. For (0, 226.5) it passes through (171, 339.75) and meets the right edge at y 81.55 and
    // the bottom at x 96. A fold ending on the right edge leaves two flat pieces, one ending on
    // the top edge leaves one. The corner can't be further than the width, 342, from the spine's
    // lower end, so (-171, 0) becomes y 453 - 296.18 = 156.82.
    const Case cases[] = {
        {"at rest", {342, 453}, 2, {342, 452.9}, {341.9, 453}, {341.9, 452.9}},
        {"in the middle of the book", {0, 226.5}, 2, {342, 81.55}, {96, 453}, {0, 226.5}},
        {"turned", {-342, 453}, 1, {0.12, 0}, {0.05, 453}, {-341.9, 452.9}},
        {"higher than paper reaches", {-171, 0}, 1, {261.53, 0}, {0, 453}, {-171, 156.82}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        const PageCurl curl(width, height, c.corner);
        EXPECT_EQ(curl.flat.size(), c.flatPieces);
        EXPECT_LT(distance(curl.flap.sheet[0], c.foldEnd), 0.15);
        EXPECT_LT(distance(curl.flap.sheet[2], c.bottom), 0.15);
        EXPECT_LT(distance(curl.flap.seen[3], c.seenCorner), 0.01);
        // Points 0 and 2 are the ends of the fold, where the flap still joins the page: their
        // place on the sheet and their seen place must agree.
        for (const int fold : {0, 2})  // paper doesn't tear
            EXPECT_LT(distance(curl.flap.sheet[fold], curl.flap.seen[fold]), 1e-6);
        EXPECT_NEAR(distance(curl.flap.seen[1], curl.flap.seen[3]), distance(curl.flap.sheet[1], curl.flap.sheet[3]),
                    1e-6);
    }
}

class BookTest : public SeenScene {
protected:
    static constexpr stage::Point place{618, 313.5};
    // Points in the book's own coordinates: two pages of 342 by 453 with the spine at x 342, so
    // both lie a few pixels inside the lower outer corners.
    static constexpr stage::Point rightCorner{680, 450}, leftCorner{4, 450};
    static constexpr std::uint32_t colors[] = {0xF04040, 0x40F040, 0x4040F0, 0xF0F040};

    BookTest() {
        std::vector<Drawn> pages;
        for (const std::uint32_t color : colors) pages.push_back({stage::text("page", pages.size()), 342, 453, color});
        addAtlas(level, "book", pages);
        std::vector<stage::Region> regions;
        for (const Drawn& page : pages) regions.push_back(level.assetsManager.getTexture(page.name, "book"));
        book = level.layerLevel->add(make<PageFlipContainer>(regions));
        book->setPosition(place);
        book->setFlipSounds({"paper01", "paper02"});
    }

    // The 0.6 s let the released page finish its way, forward or back; pages() read earlier would
    // catch it in motion.
    void turn(stage::Point from, stage::Point to) {
        player.drag(place + from, place + to, 10);
        player.run(0.6);
    }
    /// What lies at the middle of the left and the right page; -1 for none.
    std::string pages() {
        const Look look(stage);
        std::string seen;
        for (const double x : {171, 513}) {
            const auto* page =
                std::ranges::find(colors, look.at(static_cast<int>(place.x + x), static_cast<int>(place.y) + 226));
            seen += page == std::end(colors) ? "-" : std::to_string(page - colors);
        }
        return seen;
    }

    PageFlipContainer* book;
};

TEST_F(BookTest, PagesTurnByTheirLowerOuterCorners) {
    EXPECT_EQ(pages(), "-0");
    // The first two drags start away from the corner, one too far inside and one too high, so
    // nothing is lifted.
    turn({500, 450}, leftCorner);
    turn({680, 300}, leftCorner);
    turn(leftCorner, rightCorner);  // no page there
    // Let go at x 400, still right of the spine at 342, so the page falls back. From the left
    // corner the same x lies across the spine, and the page turns.
    turn(rightCorner, {400, 300});
    EXPECT_EQ(pages(), "-0");
    turn(rightCorner, leftCorner);
    EXPECT_EQ(pages(), "12");
    EXPECT_EQ(book->pageNumber(), 1);
    turn(rightCorner, {-300, 500});
    EXPECT_EQ(pages(), "3-");
    turn(rightCorner, leftCorner);
    turn(leftCorner, {400, 450});
    EXPECT_EQ(pages(), "12");
}

TEST_F(BookTest, AHeldPageShowsItsBackAndTheNextOne) {
    player.press(place + rightCorner);
    // On the right page this is (0, 226.5), the middle case of the curl test, so the fold runs
    // from (684, 81.55) to (438, 453). Of the points checked, (400, 100) is still flat, (420, 260)
    // lies on the flap and (640, 380) is uncovered.
    player.move(place + stage::Point{342, 226.5});
    player.run(0.05);
    EXPECT_EQ(stage.mixer.playingCount(), 1);
    const Look look(stage);
    const auto at = [&](double x, double y) {
        return look.at(static_cast<int>(place.x + x), static_cast<int>(place.y + y));
    };
    EXPECT_EQ(at(400, 100), colors[0]);
    EXPECT_EQ(at(420, 260), 0x37C731U);  // colors[1] in shade
    EXPECT_EQ(at(640, 380), colors[2]);
    EXPECT_EQ(at(171, 226), 0u);
    player.move(place + leftCorner);
    player.run(0.05);
    EXPECT_EQ(stage.mixer.playingCount(), 2);
    player.release(place + leftCorner);
    // Nine ticks are enough, as the corner was already at its goal on release and has hardly any
    // way left.
    for (int i = 0; i < 9; ++i) stage.tick();
    EXPECT_EQ(book->pageNumber(), 1);
    EXPECT_TRUE(book->touchable);
}

TEST_F(BookTest, ATapOnACornerLiftsIt) {
    // Draws the stage anew on each call, since the page moves between the checks.
    const auto at = [&](double x, double y) {
        return Look(stage).at(static_cast<int>(place.x + x), static_cast<int>(place.y + y));
    };
    player.tap(place + rightCorner);
    player.run(0.15);
    EXPECT_EQ(at(640, 380), colors[2]);
    EXPECT_EQ(stage.mixer.playingCount(), 1);
    turn(rightCorner, leftCorner);  // nobody must wait for the hand
    EXPECT_EQ(pages(), "12");
    player.tap(place + leftCorner);
    player.run(0.15);
    // Under the lifted left page there is none, so the spot is empty until the page lies down
    // again.
    EXPECT_EQ(at(44, 380), 0u);
    player.run(1.3);
    EXPECT_EQ(pages(), "12");
    EXPECT_EQ(at(44, 380), colors[1]);
    EXPECT_TRUE(book->touchable);
}

TEST_F(BookTest, WhatCanBeTurnedHasAFoldedCorner) {
    const auto folded = [&] {
        const Look look(stage);
        std::string seen;
        // One x near each outer edge. The edge at y 300 tells whether there is a page at all; only
        // then does an empty spot at 448 mean a folded corner.
        for (const double x : {10, 674})
            seen += look.at(static_cast<int>(place.x + x), static_cast<int>(place.y) + 300) == 0   ? "-"
                    : look.at(static_cast<int>(place.x + x), static_cast<int>(place.y) + 448) == 0 ? "f"
                                                                                                   : "flat";
        return seen;
    };
    EXPECT_EQ(folded(), "-f");
    turn(rightCorner, leftCorner);
    player.run(0.5);
    EXPECT_EQ(folded(), "ff");
    turn(rightCorner, leftCorner);
    player.run(0.5);
    EXPECT_EQ(folded(), "f-");
}

TEST_F(BookTest, ABookInItsCoverOpensWhereItWasLeft) {
    addAtlas(level, "album",
             {{"cover", 720, 500, 0x604020},
              {"page_hand", 80, 80, 0x808080},
              {"leaf1", 342, 453, colors[0]},
              {"leaf2", 342, 453, colors[1]}});
    auto* album = make<BookCloseUp>(
        BookLook{.atlas = "album", .cover = "cover", .page = "leaf", .pages = 2, .pagesAt = {-342, -227}});
    // Measured from (960, 500), where the pages begin at (-342, -227): 338 and 220 are therefore
    // (680, 447) in the book, its lower right corner.
    const auto onScreen = [](double x, double y) { return stage::Point{960 + x, 500 + y}; };
    const auto open = [&] {
        level.owner.play(album->used());
        player.run(0.7);
        // A failure here leaves only the lambda; the test itself goes on.
        ASSERT_TRUE(album->is("show"));
    };
    open();
    player.drag(onScreen(338, 220), onScreen(-338, 220), 10);
    player.run(0.6);
    EXPECT_EQ(album->book->pageNumber(), 1);
    // The cover is 720 wide and reaches to 360, the pages only to 342, so 355 hits bare cover and
    // must not close the book. 600 is beside it and does.
    player.tap(onScreen(355, 0));  // the cover
    player.run(0.7);
    EXPECT_TRUE(album->is("show"));
    player.tap(onScreen(600, 0));
    player.run(0.7);
    EXPECT_TRUE(album->is("hide"));
    open();
    EXPECT_EQ(album->book->pageNumber(), 1);
}

}  // namespace
