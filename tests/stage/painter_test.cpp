/*
 * Draws small scenes through a hidden window and compares single pixels of the result with colours
 * worked out by hand. The fixture owns a stage and its window. A test puts local objects into the
 * stage by plain pointer, takes a picture with look() and reads it with EXPECT_COLOR in places of
 * the 1920 x 1080 design area. The picture stays as it was until the next look(), so a change to
 * the scene needs another one before it can be checked. Two tests at the end do without the
 * fixture and its window.
 */
#include "stage/painter.h"
#include "allocations.h"

#include "stage/filter.h"
#include "stage/log.h"
#include "stage/window.h"

#include <gtest/gtest.h>

using namespace stage;

namespace {

/// Looks at the stage in a picture a quarter as large, by places of the design area.
class PainterTest : public testing::Test {
protected:
    // Pictures are 480 x 270, so 4 x 4 places of the design area share a pixel and checks have to
    // keep some distance from edges.
    static constexpr int small = 4;

    PainterTest() : window(Window::open(stage, {.title = "", .hidden = true, .sound = false})) {}
    // A fatal assertion here keeps the test body from running without a window; in the constructor
    // it could not be used.
    void SetUp() override { ASSERT_TRUE(window); }

    void look() { seen = stage.painter.picture(stage.root, 1920 / small, 1080 / small); }
    // Drops the fraction, then divides, so (1400, 500) reads pixel 350 of row 125. A pixel outside
    // the picture throws through at() instead of reading foreign memory. Alpha is checked along
    // the way, since the finished picture must be opaque even where nothing was drawn.
    std::uint32_t at(double x, double y) const {
        const auto pixel =
            static_cast<std::size_t>(static_cast<int>(y) / small * seen.width + static_cast<int>(x) / small);
        const std::uint8_t* p = &seen.rgba.at(pixel * 4);
        EXPECT_EQ(p[3], 255);
        return static_cast<std::uint32_t>(p[0] << 16 | p[1] << 8 | p[2]);
    }
    /// Colours match but for rounding.
    static bool near(std::uint32_t a, std::uint32_t b) {
        for (int shift = 0; shift < 24; shift += 8)
            if (std::abs(static_cast<int>(a >> shift & 0xFF) - static_cast<int>(b >> shift & 0xFF)) > 2) return false;
        return true;
    }

    // Calls color once for each channel of each pixel, so the function must give the same answer
    // for the same place. The shift of -1 stands for alpha, which is set to 255.
    static std::shared_ptr<Texture> texture(int width, int height, const std::function<std::uint32_t(int, int)>& color,
                                            bool repeat = false) {
        Picture picture{width, height, {}};
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x)
                for (const int shift : {16, 8, 0, -1})
                    picture.rgba.push_back(shift < 0 ? 255 : static_cast<std::uint8_t>(color(x, y) >> shift));
        return std::make_shared<Texture>(picture, repeat);
    }

    // The window is opened on the stage, so the stage has to be declared first; it is then also
    // destroyed last.
    Stage stage;
    std::unique_ptr<Window> window;
    Picture seen;
};

// A macro, so that a failure names the line of the check. It uses the fixture's near and at, and
// therefore works inside TEST_F alone. The cast gives plain int literals the type that near takes.
#define EXPECT_COLOR(x, y, color) \
    EXPECT_PRED2(near, at(x, y), static_cast<std::uint32_t>(color)) << std::hex << at(x, y)

TEST_F(PainterTest, MasksTurnAndNestAndEnd) {
    Container outer, inner;
    Quad red(1920, 1080, 0xFF0000), blue(200, 200, 0x0000FF);
    Quad diamond(400, 400), top(1920, 540);
    diamond.centrePivot();
    diamond.setPosition(960, 540);
    // Turned by 45 degrees, the square reaches 200 * sqrt(2), about 283, from its centre along the
    // axes. A place is inside if its distances in x and y add up to less: 260 + 10 is inside, 180
    // + 180 is not.
    diamond.rotation = std::numbers::pi / 4;
    outer.mask = &diamond;
    inner.mask = &top;
    inner.add(&red);
    outer.add(&inner);
    stage.root.add(&outer);
    stage.root.add(&blue);
    look();
    EXPECT_COLOR(960, 500, 0xFF0000);
    EXPECT_COLOR(960 - 260, 530, 0xFF0000);  // beyond the upright square
    EXPECT_COLOR(960 - 180, 540 - 180, 0);   // inside the upright square, outside the turned one
    EXPECT_COLOR(960, 580, 0);               // below the inner mask
    EXPECT_COLOR(100, 100, 0x0000FF);        // a sibling isn't masked

    outer.rotation = 0.3;  // a mask goes with its object
    look();
    // The place lands near (512, 713), below the upright edge of the inner mask at 540. It is red
    // only if both masks have turned with outer.
    const Point tip = outer.toRoot({960 - 260, 530});
    EXPECT_COLOR(tip.x, tip.y, 0xFF0000);
}

TEST_F(PainterTest, AnImageMasksWithItsOpaquePart) {
    // One opaque white pixel beside one transparent pixel. Scaled by 400 they meet at x = 400, far
    // from both places that are checked.
    Picture half{2, 1, {255, 255, 255, 255, 0, 0, 0, 0}};
    Image mask(wholeOf(std::make_shared<Texture>(half)));
    mask.setScale(400);
    Quad red(1920, 1080, 0xFF0000);
    red.mask = &mask;
    stage.root.add(&red);
    look();
    EXPECT_COLOR(100, 200, 0xFF0000);
    EXPECT_COLOR(700, 200, 0);
}

TEST_F(PainterTest, FiltersGoWithMasksInsideAndOutsideAndWithFilters) {
    const auto grey = std::make_shared<ColorFilter>();
    grey->tint(0xFFFFFF, 1);
    const auto darker = std::make_shared<ColorFilter>();
    darker->tint(0, 0.5);
    Container all, middle;
    Quad red(1920, 1080, 0xFF0000), left(960, 1080), top(1920, 540);
    red.mask = &left;
    middle.add(&red);
    middle.filter = grey;
    middle.mask = &top;
    all.add(&middle);
    all.filter = darker;
    stage.root.add(&all);
    look();
    // Red turned to grey keeps about 0.3 * 255 = 76, and the outer filter halves that to 38, which
    // is 0x26. The other two places fall to one mask each: left ends at x = 960, top at y = 540.
    EXPECT_COLOR(500, 300, 0x262626);
    EXPECT_COLOR(1400, 300, 0);
    EXPECT_COLOR(500, 800, 0);

    all.alpha = 0.5;
    look();
    // Half of 0x26 over black: the alpha of a filtered container applies to its finished picture.
    EXPECT_COLOR(500, 300, 0x131313);
}

TEST_F(PainterTest, ColorFiltersKeepWhatTheyPromise) {
    struct Case {
        const char* name;
        void (*change)(ColorFilter&);
        std::uint32_t from, to;
    };
    const Case cases[] = {
        {"tinted towards black", [](ColorFilter& f) { f.tint(0, 0.3); }, 0xC86432, 0x8C4623},
        {"fully tinted", [](ColorFilter& f) { f.tint(0xFF0000, 1); }, 0xFFFFFF, 0xFF0000},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        const auto filter = std::make_shared<ColorFilter>();
        c.change(*filter);
        Quad quad(400, 400, c.from);
        quad.filter = filter;
        stage.root.add(&quad);
        look();
        EXPECT_COLOR(200, 200, c.to);
        // The filter must not colour anything beside the quad, which ends at 400.
        EXPECT_COLOR(600, 200, 0);
    }
}

TEST_F(PainterTest, GlowsBrightenWhatLiesBelow) {
    const Blend& overlay = *Blend::find("overlay");
    Container scene;
    Quad wall(960, 1080, 0x402010), glow(1920, 1080, 0x808080);
    glow.blend = &overlay;
    scene.add(&wall);
    scene.add(&glow);
    stage.root.add(&scene);
    look();
    // The glow adds the share of its own brightness to what is there: 0x40 * (1 + 0x80 / 255) is
    // about 0x60. Right of the wall there is nothing to brighten, so it stays black.
    EXPECT_COLOR(500, 500, 0x603018);
    EXPECT_COLOR(1400, 500, 0);

    // A fresh filter changes no colour, but the scene now takes the way through a filter, and the
    // blending inside must come out the same.
    scene.filter = std::make_shared<ColorFilter>();
    look();
    EXPECT_COLOR(500, 500, 0x603018);
    EXPECT_COLOR(1400, 500, 0);

    Quad floor(1920, 1080, 0x102030);  // light added inside a filter still reaches what lies behind it
    stage.root.insert(&floor, 0);
    glow.blend = &Blend::add();
    glow.color = 0x202020;
    look();
    EXPECT_COLOR(1400, 500, 0x304050);
    EXPECT_EQ(Blend::find("no such mode"), nullptr);
}

TEST_F(PainterTest, DisplacementFollowsItsMap) {
    // The upper half of the map moves the picture, the lower half leaves it.
    const auto map = texture(
        8, 200, [](int, int y) { return y < 100 ? 0xFF0000U : 0x800000U; }, true);
    const auto filter = std::make_shared<DisplacementFilter>();
    filter->map = map;
    filter->strengthX = 200;  // 99 pixels at full red
    Quad quad(400, 200, 0x00FF00);
    quad.setPosition(400, 400);
    quad.filter = filter;
    stage.root.add(&quad);
    look();
    EXPECT_COLOR(340, 450, 0x00FF00);
    EXPECT_COLOR(760, 450, 0);
    EXPECT_COLOR(340, 550, 0);
    EXPECT_COLOR(760, 550, 0x00FF00);

    // Half the height of the map, so its two halves change places. Without repeat the rows beyond
    // its edge would be missing.
    filter->mapY = -100;  // scrolls, and repeats
    look();
    EXPECT_COLOR(340, 450, 0);
    EXPECT_COLOR(760, 450, 0x00FF00);
    EXPECT_COLOR(340, 550, 0x00FF00);
    EXPECT_COLOR(760, 550, 0);
}

TEST_F(PainterTest, FrozenContainersKeepTheirPicture) {
    Container scene;
    Quad quad(400, 400, 0xFF0000), glow(400, 400, 0x002000);
    glow.blend = &Blend::add();
    quad.rotation = 0.1;
    scene.add(&quad);
    scene.add(&glow);
    // Not a multiple of 4, so the frozen picture has to match the live one between whole pixels
    // too.
    scene.setPosition(403, 301);
    stage.root.add(&scene);
    look();
    const Picture live = seen;
    scene.freeze();
    look();
    int differing = 0;
    // Counts channels, not pixels, that are off by more than rounding.
    for (std::size_t i = 0; i < live.rgba.size(); ++i) differing += std::abs(live.rgba[i] - seen.rgba[i]) > 2;
    EXPECT_EQ(differing, 0);

    // A frozen container ignores changes to its children but still follows its own position; the
    // new colour shows after thaw().
    quad.color = 0x0000FF;
    scene.setPosition(1000, 301);
    look();
    EXPECT_COLOR(1200, 500, 0xFF2000);
    EXPECT_COLOR(600, 500, 0);
    scene.thaw();
    look();
    EXPECT_COLOR(1200, 500, 0x0020FF);
}

TEST_F(PainterTest, AtlasPicturesKeepTheirPlaceAndTheirNeighboursOut) {
    // Green, in a red atlas; 4 x 4 are left of a picture of 10 x 8.
    const auto atlas =
        texture(16, 16, [](int x, int y) { return x >= 5 && x < 9 && y >= 5 && y < 9 ? 0x00FF00U : 0xFF0000U; });
    // The visible 4 x 4 start at (3, 2) inside the 10 x 8. Scaled by 80 they cover about 240 to
    // 560 across, so 400 is green and 200 lies in the empty margin.
    Image image({atlas, {5, 5, 4, 4}, {-3, -2, 10, 8}});
    EXPECT_EQ(image.ownBounds(), (Rect{0, 0, 10, 8}));
    image.setScale(80);
    // A slight turn puts the edges between pixels, where smoothing could pull in the red around
    // the piece.
    image.rotation = 0.01;
    QuadBatch batch;
    batch.add(image);
    for (DisplayObject* object : {static_cast<DisplayObject*>(&image), static_cast<DisplayObject*>(&batch)}) {
        stage.root.removeAll();
        stage.root.add(object);
        look();
        EXPECT_COLOR(400, 320, 0x00FF00);
        EXPECT_COLOR(200, 320, 0);
        for (std::size_t i = 0; i < seen.rgba.size(); i += 4) ASSERT_EQ(seen.rgba[i], 0) << "the neighbour shows";
    }
    // The batch is still on the stage and must draw nothing once its texture is gone.
    atlas->free();
    look();
    EXPECT_COLOR(400, 320, 0);
}

TEST_F(PainterTest, PiecesHaveFreeCorners) {
    const auto halves = texture(2, 1, [](int x, int) { return x ? 0x0000FFU : 0xFF0000U; });
    QuadBatch batch;
    // Corners go top left, top right, bottom left, bottom right, each with its place in the
    // texture. The shape leans: its left edge is at 400 - y / 2, so row 40 spans 380 to 780 and
    // row 760 spans 20 to 420.
    batch.add(halves, {{{{{400, 0}, {0, 0}}, {{800, 0}, {1, 0}}, {{0, 800}, {0, 1}}, {{400, 800}, {1, 1}}}}});
    stage.root.add(&batch);
    EXPECT_EQ(batch.ownBounds(), (Rect{0, 0, 800, 800}));
    look();
    EXPECT_COLOR(430, 40, 0xFF0000);
    EXPECT_COLOR(740, 40, 0x0000FF);
    EXPECT_COLOR(40, 760, 0xFF0000);
    EXPECT_COLOR(740, 760, 0);
}

TEST_F(PainterTest, TextHasItsSizeAndItsColour) {
    // The second text has a line of two-byte UTF-8 characters; the third is a lead byte without
    // its follower, which must still give something with a width.
    TextField one("Tobrin", 100, 0xFF0000), two("Tobrin\n\xD0\x9F\xC3\xA9", 100), broken("\xC3", 100);
    EXPECT_GT(one.width(), 250);
    EXPECT_LT(one.width(), 450);
    EXPECT_NEAR(two.height(), 2 * one.height(), 2);
    EXPECT_GT(broken.width(), 0);
    stage.root.add(&one);
    look();
    int red = 0;
    for (std::size_t i = 0; i < seen.rgba.size(); i += 4) red += seen.rgba[i] > 200 && seen.rgba[i + 1] == 0;
    EXPECT_GT(red, 200);
    one.setText("");
    EXPECT_EQ(one.width(), 0);
}

TEST_F(PainterTest, OnlyTheDesignAreaIsSeen) {
    Quad huge(9000, 9000, 0xFFFFFF);
    huge.setPosition(-3000, -3000);
    stage.root.add(&huge);
    const Picture square = stage.painter.picture(stage.root, 200, 200);
    // A row has 200 * 4 = 800 bytes, and 400 bytes in is the red of its middle pixel.
    const auto row = [&](int y) { return static_cast<int>(square.rgba.at(static_cast<std::size_t>(y) * 800 + 400)); };
    // 16:9 in a width of 200 is 112.5 high, which leaves bars of 43.75 above and below; the area
    // ends at 156.25.
    EXPECT_EQ(row(42), 0);
    EXPECT_EQ(row(45), 255);
    EXPECT_EQ(row(154), 255);
    EXPECT_EQ(row(158), 0);
}

TEST_F(PainterTest, AStillSceneTakesNoMemory) {
    const auto atlas = texture(16, 16, [](int, int) { return 0xFFFFFFU; });
    std::vector<std::unique_ptr<Image>> images;
    Container scene, frozen;
    for (int i = 0; i < 3000; ++i) {
        images.push_back(std::make_unique<Image>(wholeOf(atlas)));
        (i % 2 ? scene : frozen).add(images.back().get());
    }
    Shape circle(Shape::circle(100));
    TextField text("still", 30);
    scene.add(&text);
    scene.mask = &circle;
    scene.filter = std::make_shared<ColorFilter>();
    frozen.freeze();
    stage.root.add(&scene);
    stage.root.add(&frozen);
    // The first paints may fill caches and grow buffers; the one after them must get by with what
    // is there. It goes through the window because picture() returns new memory.
    for (int i = 0; i < 3; ++i) window->paint();
    const int before = allocations();
    window->paint();
    EXPECT_EQ(allocations(), before);
    // 3000 images of one texture have to be drawn together, not one by one.
    EXPECT_LT(stage.painter.statistics().draws, 10);
}

TEST(PainterWithoutWindow, CountsWhatItWouldDraw) {
    Stage stage;
    Quad quad(10, 10);
    Image image(wholeOf(std::make_shared<Texture>(Picture{4, 4, Bytes(64)})));
    stage.root.add(&quad);
    stage.root.add(&image);
    stage.painter.paint(stage.root, 1920, 1080, {0, 0, 1920, 1080});
    EXPECT_EQ(stage.painter.statistics().quads, 2);
    // A plain quad and a textured image share one draw.
    EXPECT_EQ(stage.painter.statistics().draws, 1);
    EXPECT_TRUE(stage.painter.picture(stage.root, 10, 10).rgba.empty());
}

TEST(DisplayObject, TurnsExactly) {
    Quad quad(1, 1);
    quad.skewX = 0.25;
    // The step is no simple part of a turn, so the angles keep meeting new phases. Near 1200
    // neighbouring doubles are 2.3e-13 apart, so the tolerance allows about one such step.
    for (double angle = -1200; angle < 1200; angle += 0.3701) {
        quad.rotation = angle;
        const Matrix m = quad.matrix();
        ASSERT_NEAR(m.a, std::cos(angle), 2e-13) << angle;
        ASSERT_NEAR(m.b, std::sin(angle), 2e-13) << angle;
        ASSERT_NEAR(m.c, -std::sin(angle + 0.25), 2e-13) << angle;
        ASSERT_NEAR(m.d, std::cos(angle + 0.25), 2e-13) << angle;
    }
}

}  // namespace
