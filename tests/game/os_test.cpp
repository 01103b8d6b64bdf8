/*
 * Plays on a small desktop with folders, picture windows, a clock and a cover that can put the
 * screen to sleep. Taps and drags go through the player, or straight to the stage where a test
 * needs two fingers, and the checks look for objects by their names. The constructor builds it in
 * steps: pictures and clips, init, three folders, the cover, on, and then 4.5 seconds of starting
 * up, so a test begins with a desktop that can be used. Each test runs once with a mouse and once
 * with fingers.
 */
#include "game/util/os/osdesktop.h"
#include "game/util/os/osdirectory.h"
#include "game/util/os/ossplashscreen.h"
#include "game/util/os/tobrinos.h"
#include "pictures.h"
#include "scene.h"

namespace {

/// A computer that's seen askew, with three folders. It's used with a mouse and with fingers.
class OsTest : public Scene, public testing::WithParamInterface<bool> {
protected:
    OsTest() {
        stage.touchScreen = player.usesFinger = GetParam();
        addAtlas(level, "texture_atlas",
                 {{"icon", 86, 70, 0},
                  {"selected_folder", 86, 70, 0},
                  {"window_bg", 492, 362, 0},
                  {"window_simple_error_bg", 273, 99, 0},
                  {"window_button_close_1", 40, 40, 0},
                  {"window_button_close_2", 40, 40, 0},
                  {"window_gallery_arrow", 40, 40, 0},
                  {"tall", 100, 200, 0},
                  {"wide", 900, 260, 0},
                  {"small", 45, 26, 0}});
        addClip("gaf_reboot", 160);
        addClip("gaf_face", 20);
        addClip("gaf_clock_numbers", 10);
        addClip("gaf_clock_dots", 10);
        auto* layer = level.root->add(make<stage::Container>());
        // Moved, scaled unequally and skewed, so a place on the desktop differs from the same
        // numbers on the stage. Code that mixes the two up misses its folder here.
        layer->setPosition(900, 500);
        layer->setScale(1.2, 0.9);
        layer->skewX = 0.3;
        os = make<TobrinOS>(layer);
        for (const char* picture : {"icon", "selected_folder", "window_bg", "window_simple_error_bg", "tall", "wide",
                                    "window_button_close_1", "window_button_close_2", "window_gallery_arrow", "small"})
            os->addAssetImage(picture, picture, "texture_atlas");
        os->addAssetGafMovieClip("mc_reboot", "gaf_reboot");
        for (const char* clip : {"os_center_logo", "os_emotion_default", "os_emotion_irritated"})
            os->addAssetGafMovieClip(clip, "gaf_face");
        os->init();
        photos = addFolder("photos", {0, 0});
        addFolder("films", {3, 2});
        addFolder("recycle", {6, 4});
        cover = make<OSSplashScreen>(layer, stage::Point{1, -20}, 602, 384);
        os->on();
        player.run(4.5);
    }

    OSShortcut* addFolder(const char* name, OSCell cell) {
        auto* folder = make<OsDirectoryImages>(*os, name, "icon");
        // The order matters: thumbnail_1 is tall, thumbnail_2 wide and thumbnail_3 small, in each
        // folder alike.
        for (const char* picture : {"tall", "wide", "small"}) folder->addDataImage(picture);
        return os->desktop->addShortcut(folder, cell);
    }
    /// Where a cell is on the stage.
    stage::Point at(OSCell cell) const { return photos->parent()->toRoot({cell.column * 86.0, cell.row * 70.0}); }
    // The half second lets a window open or close before the next check. A failed ASSERT leaves
    // only this helper, and the test goes on after it.
    void tap(const char* name) {
        ASSERT_TRUE(player.tap(name)) << name;
        player.run(0.5);
    }
    // False for an object that's hidden as well as for one that doesn't exist.
    bool seen(const char* name) const {
        const auto* object = player.find(name);
        return object && object->shown();
    }

    TobrinOS* os;
    OSShortcut* photos;
    OSSplashScreen* cover;
};

TEST_P(OsTest, AFolderShowsItsPicturesAndAPictureLeadsToTheOthers) {
    tap("photos");
    ASSERT_TRUE(seen("thumbnail_3"));
    EXPECT_FALSE(player.tap("films"));  // behind the window

    tap("thumbnail_2");
    EXPECT_TRUE(seen("wide"));
    // The picture's window covers the folder's, so it has to be closed first, with its own button.
    EXPECT_FALSE(player.tap("window_button_close_1"));
    // Pictures are fitted by their tighter side: wide shrinks from 900 to 450, by 0.5, and tall
    // grows from 200 to 260, by 1.3. The tall one can be measured already, since find also gives
    // what isn't shown.
    EXPECT_NEAR(player.find("wide")->width(), 450, 0.01);
    EXPECT_NEAR(player.find("tall")->height(), 260, 0.01);
    tap("gallery_next");
    EXPECT_TRUE(seen("small"));
    EXPECT_FALSE(seen("wide"));
    // The gallery is a ring: after the third picture comes the first, and before the first the
    // third.
    tap("gallery_next");
    EXPECT_TRUE(seen("tall"));
    tap("gallery_previous");
    EXPECT_TRUE(seen("small"));
    tap("window_button_close_2");
    EXPECT_FALSE(seen("small"));

    tap("window_button_close_1");
    EXPECT_FALSE(seen("thumbnail_3"));
    tap("photos");
    EXPECT_TRUE(seen("thumbnail_3"));
}

TEST_P(OsTest, TheSecondTapOfADoubleTapHitsNothingInTheWindow) {
    // The first tap opens the folder, and the second comes 0.1 seconds later on the same spot.
    // Were it to hit a thumbnail, the gallery and its gallery_next would exist.
    for (int i = 0; i < 2; ++i) {
        player.tap(at({0, 0}));
        player.run(0.1);
    }
    player.run(1);
    EXPECT_TRUE(seen("thumbnail_1"));
    EXPECT_EQ(player.find("gallery_next"), nullptr);
}

TEST_P(OsTest, FoldersAreDraggedToFreePlaces) {
    const struct {
        OSCell to, end;
        bool error;
    } drags[] = {
        {{5, 3}, {5, 3}, false},  {{3, 2}, {5, 3}, false},  // taken
        {{6, 4}, {5, 3}, true},                             // the bin refuses it
        {{20, 3}, {5, 3}, false},  // beyond the edge it stays on the last place that it was seen on
        {{0, 0}, {0, 0}, false},
    };
    // The rows depend on their order, as each drag starts from where the one before left the
    // folder.
    for (const auto& [to, end, error] : drags) {
        SCOPED_TRACE(testing::Message() << to.column << ", " << to.row);
        // A cell is 86 by 70, so {5, 3} is at (430, 210) on the desktop, and at turns that into a
        // place on the stage.
        player.drag(at(photos->cell()), at(to), 5);
        player.run(0.5);
        EXPECT_EQ(photos->cell(), end);
        // The cell alone could be right while the icon hangs elsewhere, so its real place is
        // compared too.
        EXPECT_NEAR(distance(photos->toRoot({}), at(end)), 0, 0.01);
        EXPECT_EQ(photos->scaleX, 1);
        EXPECT_EQ(photos->alpha, 1);
        EXPECT_FALSE(seen("thumbnail_1"));
        EXPECT_EQ(seen("os_error"), error);
        // The tap also closes the message, which the next row expects to be gone.
        if (error) tap("os_error");
    }
}

TEST_P(OsTest, AFingerThatTremblesStillTaps) {
    // The finger moves about 11 on the stage, sqrt(10 * 10 + 5 * 5), too little to be a drag.
    player.drag(at({0, 0}), at({0, 0}) + stage::Point{10, 5}, 5);
    player.run(0.5);
    EXPECT_TRUE(seen("thumbnail_1"));
}

TEST_P(OsTest, NoFolderOpensWhenThePlayerLeavesTheWindow) {
    player.press(at({0, 0}));
    // The press gets no release before the window loses its focus. It has to be forgotten then,
    // but the next tap must work as usual.
    stage.activated(false);
    stage.activated(true);
    player.run(0.5);
    EXPECT_FALSE(seen("thumbnail_1"));
    tap("photos");
    EXPECT_TRUE(seen("thumbnail_1"));
}

TEST_P(OsTest, AFolderOpensForTheFingerThatPressedItOnly) {
    stage.pointerPressed(1, at({0, 0}));
    player.run(0.1);
    stage.pointerPressed(2, at({3, 2}));
    player.run(0.1);
    stage.pointerReleased(2, at({3, 2}));
    player.run(0.5);
    // Each folder has a thumbnail_1, so this tells that a window is open, not which one.
    ASSERT_TRUE(seen("thumbnail_1"));
    // If this late release opened the first folder too, a thumbnail_1 would still be there after
    // one window is closed.
    stage.pointerReleased(1, at({0, 0}));
    player.run(0.5);
    tap("window_button_close_1");
    EXPECT_FALSE(seen("thumbnail_1"));
}

TEST_P(OsTest, AWindowThatOpensWhileAnotherClosesCanBeUsed) {
    tap("photos");
    // It's the player's tap and not the helper, because the error has to appear before any time
    // passes for the closing window.
    ASSERT_TRUE(player.tap("window_button_close_1"));
    os->showError();
    player.run(1);
    tap("os_error");
    tap("photos");
    EXPECT_TRUE(seen("thumbnail_1"));
}

TEST_P(OsTest, ItCanBeUsedAgainAfterARestart) {
    os->restart();
    // After 9 seconds it's still restarting; after 10.5 it takes taps again.
    player.run(9);
    EXPECT_FALSE(player.tap("photos"));
    player.run(1.5);
    tap("photos");
    EXPECT_TRUE(seen("thumbnail_1"));
}

TEST_P(OsTest, TheDesktopFindsRoomForNewFolders) {
    OSShortcut* films = addFolder("more", {0, 1});
    // The search goes down a column first: {0, 0} and {0, 1} are taken, so {0, 2} is next. Here
    // films is the folder named more, not the one from the constructor.
    EXPECT_EQ(os->desktop->findFreeCell(), (OSCell{0, 2}));
    os->desktop->removeShortcut(films);
    EXPECT_TRUE(os->desktop->isFieldCellFree({0, 1}));
    // Nothing was put on {7, 0}, and still it mustn't count as free.
    EXPECT_FALSE(os->desktop->isFieldCellFree({7, 0}));
    while (const auto free = os->desktop->findFreeCell()) addFolder("more", *free);
    // The loop above ends when findFreeCell has no cell left, and by then the cell that was given
    // back is filled again.
    EXPECT_FALSE(os->desktop->isFieldCellFree({0, 1}));
}

TEST_P(OsTest, TheScreenSleepsWhileNobodyIsThere) {
    bool away = true;
    // It holds the variable by reference, so the cover sees the later change.
    cover->away = [&] { return away; };
    player.run(0.1);
    EXPECT_FALSE(player.tap("photos"));
    player.run(1);
    // Somebody is there again, but a disabled cover keeps the screen asleep. It takes both,
    // enabled and not away, to wake it.
    cover->enabled = away = false;
    player.run(1);
    EXPECT_FALSE(player.tap("photos"));
    cover->enabled = true;
    player.run(1);
    tap("photos");
    EXPECT_TRUE(seen("thumbnail_1"));
}

TEST_P(OsTest, TheClockGoesOnAtMidnight) {
    cover->addClock(23, 59);
    const auto time = [this] {
        std::string shown;
        // The clock was added last, so it's the last child. Its digits have ten frames, and the
        // tenth stands for 0, hence the remainder; what follows the four digits is cut off.
        for (auto* part : static_cast<stage::Container*>(cover->children().back())->children())
            shown += std::to_string(static_cast<stage::Clip*>(part)->currentFrame() % 10);
        return shown.substr(0, 4);
    };
    // The minute changes between 18.9 and 19.2 seconds, and both the hours and the minutes have to
    // turn over.
    player.run(18.9);
    EXPECT_EQ(time(), "2359");
    player.run(0.3);
    EXPECT_EQ(time(), "0000");
}

INSTANTIATE_TEST_SUITE_P(, OsTest, testing::Bool(),
                         [](const auto& fingers) { return fingers.param ? "fingers" : "mouse"; });

}  // namespace
