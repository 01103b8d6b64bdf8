/*
 * Checks what a level offers to everything in it: callbacks per frame, listeners on clips,
 * stories, touch and cursor, zoom, sorting by depth and a clean end. A small level with a single
 * square, which is button and hero at once, is attached to a bare stage. The tests feed that stage
 * with ticks, pointers and wheel turns and compare the calls that come back, often gathered in one
 * string so that their order counts too. Zooming by wheel or pinch is possible only after
 * `gameplay_phase` has been set to "game".
 */
#include "game/core/level.h"
#include "game/core/gui/closeup.h"
#include "game/core/managers/cursor.h"
#include "game/core/managers/touchmanager.h"
#include "game/core/managers/zoom.h"
#include "stage/log.h"
#include "stage/player.h"

#include <gtest/gtest.h>

namespace {

// The square is not centred, so at 300, 850 it covers 300 to 400 and 850 to 950. That is why the
// tests touch it at 350, 900.
struct Game : BasicLevel {
    Game() : BasicLevel("level4") {
        button = layerLevel->add(owner.make<stage::Quad>(100, 100));
        button->name = "button";
        button->setPosition(300, 850);
        heroSprite = button;
    }
    stage::Quad* button;
};

class LevelTest : public testing::Test {
protected:
    LevelTest() { stage.root.add(level.root); }

    // The order of the members matters: the level is destroyed first, while the stage it hangs on
    // and the player still exist.
    stage::Stage stage;
    stage::Player player{stage};
    Game level;
};

TEST_F(LevelTest, CallbacksOfAFrameRunInTheOrderOfAddingWithThoseAddedMeanwhile) {
    std::string calls;
    int second = 0;
    level.addForUpdate([&] {
        calls += 'a';
        if (calls == "a") level.addForUpdate([&] { calls += 'c'; });
        // In the second frame the string is "abca" once the first callback has written, so the
        // second callback is removed just before its turn. The frame then goes on with "c".
        if (calls.size() > 3) level.removeForUpdate(second);
    });
    second = level.addForUpdate([&] { calls += 'b'; });
    stage.tick();
    EXPECT_EQ(calls, "abc");
    stage.tick();
    EXPECT_EQ(calls, "abcac");
}

TEST_F(LevelTest, FrameListenersHoldToTheClipsLengthAndForgetClipsThatAreGone) {
    stage::Timeline forty{.id = "forty", .frames = 40, .rate = 30, .bounds = {}, .parts = {}};
    auto* clip = make<stage::Clip>(stage.clock, &forty);
    int ends = 0, stands = 0;
    // Frame 50 lies beyond the clip's 40, so the listener is held to the last frame. Without that
    // it would never be called.
    for (int i = 0; i < 2; ++i) level.setOnGafMcFrame(clip, 50, [&] { ++ends; });
    level.setOnGafMcFrame(
        clip, 40, [&] { ++stands; }, OnFrame::always);
    clip->stopAt(39);
    stage.tick();
    EXPECT_EQ(ends, 0);
    clip->stopAt(40);
    for (int i = 0; i < 3; ++i) stage.tick();
    // Three ticks on the last frame: each of the two plain listeners is called once, the one with
    // `always` on each tick.
    EXPECT_EQ(ends, 2);
    EXPECT_EQ(stands, 3);
    level.owner.release(clip);
    stage.tick();
    // Set to zero only after one tick has followed the release, so the check covers the ticks
    // after that.
    stands = 0;
    stage.tick();
    EXPECT_EQ(stands, 0);
}

TEST_F(LevelTest, AStoryPlaysAPartOfAClipUntilAnotherOneNeedsTheClip) {
    stage::Timeline sixty{.id = "sixty", .frames = 60, .rate = 30, .bounds = {}, .parts = {}};
    auto* clip = make<stage::Clip>(stage.clock, &sixty);
    std::string told;
    level.owner.play([&]() -> stage::Story {
        // Ten frames at 30 a second take a third of a second, so after 0.5 seconds the first part
        // is over and the second, from frame 21, is running.
        co_await played(clip, 11, 20);
        told += stage::text(clip->currentFrame(), clip->playing() ? " plays; " : " stands; ");
        co_await played(clip, 21);
        told += stage::text(clip->currentFrame(), clip->playing() ? " plays; " : " stands; ");
    });
    player.run(0.5);
    EXPECT_EQ(told, "20 stands; ");
    // Takes the clip away from the story. Its wait has to end rather than hang, and the story
    // finds the clip at frame 5 and playing.
    clip->playFrom(5);
    player.run(0.1);
    EXPECT_EQ(told, "20 stands; 5 plays; ");
}

TEST_F(LevelTest, AColourTurnsIntoAnotherPartByPart) {
    auto* image = make<stage::Image>();
    image->color = 0x20FF00;
    tweenColor(image, 1, 0x400080, ease::linear);
    player.run(0.5);
    // Half way for each part: 0x20 to 0x40 gives 0x30, 0xFF to 0x00 gives 0x80, 0x00 to 0x80 gives
    // 0x40. Blending the colour as one number would carry from one part into the next.
    EXPECT_EQ(image->color, 0x308040U);
    player.run(0.6);
    EXPECT_EQ(image->color, 0x400080U);
}

TEST_F(LevelTest, OnlyTheObjectUnderThePointerIsHoveredAndClicked) {
    std::string told;
    auto* touchable = setTouchEvents(level.button, {.click = [&] { told += "click "; },
                                                    .over = [&] { told += "over "; },
                                                    .out = [&] { told += "out "; },
                                                    .down = [&] { told += "down "; },
                                                    .up = [&] { told += "up "; }});
    touchable->setCursorMouseOver("hand");
    player.move({350, 900});
    player.run(0.1);
    EXPECT_EQ(level.cursor->cursorName(), "hand");
    EXPECT_TRUE(player.tap("button"));
    // Pressed on the button and let go beside it. The button still hears "up", since the press
    // began there, but no click.
    player.drag({350, 900}, {700, 900});
    player.run(0.1);
    EXPECT_EQ(told, "over down up click down out up ");
    EXPECT_EQ(level.cursor->cursorName(), "default");

    // The button stops being touchable between "up" and "click", so the click must fall away while
    // "out" still comes.
    touchable->signals.addSignalListener("mouse_up", [&] { level.button->touchable = false; });
    told.clear();
    player.tap({350, 900});
    player.run(0.1);
    EXPECT_EQ(told, "over down up out ");
}

TEST_F(LevelTest, TheWheelGoesCloseToTheHeroAndTheEndOfPlayBack) {
    level.button->setPosition(300, 900);
    auto* zoomed = level.zoom->getZoomScale() == 1 ? level.layerGame->children()[0] : nullptr;
    ASSERT_TRUE(zoomed);
    stage.wheelTurned(1);
    player.run(0.6);
    EXPECT_EQ(zoomed->scaleX, 1) << "before play";
    level.signals.setState("gameplay_phase", "game");
    stage.wheelTurned(1);
    player.run(0.6);
    EXPECT_DOUBLE_EQ(zoomed->scaleX, 1.2);
    EXPECT_NEAR(zoomed->x, 0, 1e-9);
    // At 1.2 the picture is 1296 high, 216 more than the screen. The hero stands at the bottom
    // left, so the view is stopped by the edges at x 0 and y -216 instead of having him in its
    // middle.
    EXPECT_NEAR(zoomed->y, -216, 1e-9);
    level.signals.setState("gameplay_phase", "ending");
    level.zoom->leave();
    player.run(0.6);
    EXPECT_EQ(zoomed->scaleX, 1);
    EXPECT_NEAR(zoomed->y, 0, 1e-9);
}

TEST_F(LevelTest, APinchClicksNothing) {
    std::string told;
    setTouchEvents(
        level.button,
        {.click = [&] { told += "click "; }, .down = [&] { told += "down "; }, .up = [&] { told += "up "; }});
    level.signals.setState("gameplay_phase", "game");
    const stage::Point thumb{350, 900}, finger{600, 900};
    // Each step is followed by 0.05 seconds, so that the stage deals with it before the next one.
    const auto touch = [&](void (stage::Stage::*what)(int, stage::Point), int id, stage::Point at) {
        (stage.*what)(id, at);
        player.run(0.05);
    };
    using stage::Stage;
    touch(&Stage::pointerPressed, 1, thumb);
    touch(&Stage::pointerPressed, 2, finger);
    // Opens the fingers from 250 to 450 apart. The button gets its "up" when the pinch takes the
    // touch over, but no click.
    for (int i = 1; i <= 10; ++i) touch(&Stage::pointerMoved, 2, finger + stage::Point{20.0 * i, 0});
    EXPECT_EQ(told, "down up ");
    touch(&Stage::pointerReleased, 2, finger);
    // A third touch on the button while the thumb still rests there counts as part of the same
    // gesture.
    touch(&Stage::pointerPressed, 3, thumb);
    touch(&Stage::pointerReleased, 3, thumb);
    touch(&Stage::pointerReleased, 1, thumb);
    EXPECT_EQ(told, "down up ") << "a finger was still down";
    player.run(0.6);
    EXPECT_DOUBLE_EQ(level.zoom->getZoomScale(), 1.4);

    player.usesFinger = true;
    player.tap("button");
    EXPECT_EQ(told, "down up down up click ");
}

TEST_F(LevelTest, WheelAndPinchLeaveTheSceneAloneBehindWhatIsOpenAboveIt) {
    using stage::Stage;
    struct Lock : CloseUp {
        Lock() : CloseUp({.place = {960, 540}}) {}
    };
    std::string menuHeard;
    stage::Quad menu(stage::designWidth, stage::designHeight);
    menu.onTouch([&](const stage::Touch& touch) {
        if (touch.phase == stage::TouchPhase::ended) menuHeard += touch.brokenOff ? "broken off " : "let go ";
    });
    // Leaves the scene zoomed when it succeeds, so a call that is expected to succeed has to come
    // last.
    const auto wheelZooms = [&] {
        stage.wheelTurned(1);
        player.run(0.6);
        return level.zoom->getZoomScale() != 1;
    };
    level.signals.setState("gameplay_phase", "game");

    stage.root.add(&menu);
    EXPECT_FALSE(wheelZooms());
    stage.pointerPressed(1, {700, 500});
    stage.pointerPressed(2, {900, 500});
    player.run(0.1);
    stage.pointerMoved(2, {1200, 500});
    player.run(0.6);
    EXPECT_EQ(level.zoom->getZoomScale(), 1);
    stage.pointerReleased(1, {700, 500});
    stage.pointerReleased(2, {1200, 500});
    player.run(0.1);
    // Both touches end in the ordinary way: the pinch must not break them off for a menu that lies
    // above the level.
    EXPECT_EQ(menuHeard, "let go let go ");
    menu.removeFromParent();

    auto* lock = make<Lock>();
    lock->setShown(true);
    EXPECT_FALSE(wheelZooms());
    lock->setShown(false);
    // Gives the close-up time to go, since it holds the wheel back while it is shown.
    player.run(1);
    EXPECT_TRUE(wheelZooms());
}

TEST_F(LevelTest, NothingOfALevelRunsAfterItsEndEvenInsideItsOwnSignal) {
    // A second owner on the same clock that doesn't belong to the level, to tell the level's end
    // from a standstill of everything.
    stage::Owner host(stage.clock);
    stage::Quad over(1, 1);
    host.tween(over, 3, {.alpha = 0});
    int late = 0;
    level.signals.addSignalListener("level_complete", [&](const std::string& name) {
        EXPECT_EQ(name, "level4");
        // Destroys the level from within the signal it is just sending, and twice. The second
        // listener for the same signal must then no longer be called.
        level.destroyLevel();
        level.destroyLevel();
        level.signals.removeAllSignalListeners();
    });
    level.signals.addSignalListener("level_complete", [&] { ++late; });
    level.levelComplete();
    // Timers and callbacks asked for after the end must not start. The 3.5 seconds that follow are
    // enough for both the 1600 milliseconds and the host's tween.
    level.setTimer([&] { ++late; }, 1600);
    player.run(1.5);
    level.addForUpdate([&] { ++late; });
    player.run(2);
    EXPECT_EQ(late, 0);
    EXPECT_EQ(over.alpha, 0) << "what the host moves goes on";
    EXPECT_EQ(stage.root.children().size(), 0u);
    // Whatever owners made has been freed; `over` is a local object and doesn't count.
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
}

TEST_F(LevelTest, AWindowInTheBackgroundStopsTheLevel) {
    int frames = 0;
    level.addForUpdate([&] { ++frames; });
    // Away and back before a single tick: no frame may be lost.
    stage.activated(false);
    stage.activated(true);
    player.run(1);
    EXPECT_EQ(frames, 60) << "back before it stopped";
    stage.activated(false);
    player.run(1);
    // The level may run on for a moment, but for less than a quarter of a second.
    EXPECT_LT(frames, 60 + 15);
    frames = 0;
    stage.activated(true);
    player.run(1);
    EXPECT_EQ(frames, 60);
}

TEST_F(LevelTest, SortObjectsLieInTheOrderOfTheirFeetBelowAllOthers) {
    LayersManager layers(level.root);
    auto* layer = layers.add("layer_hero");
    stage::Quad over(1, 1), hero(1, 1), cart(1, 1), gone(1, 1);
    for (auto* o : {&over, &hero, &cart}) layer->add(o);
    layers.addSortObject(layer, &hero, 60);
    layers.addSortObject(layer, &cart, 227);
    // Registered but never put into the layer. Sorting has to pass over it.
    layers.addSortObject(layer, &gone, 0);
    hero.y = 900, cart.y = 730;
    layers.sort();
    // The feet count, not y alone: the hero's are at 900 + 60 = 960, the cart's at 730 + 227 =
    // 957, so the cart lies behind. At y 890 his are at 950 and the order turns.
    EXPECT_EQ(layer->children(), (std::vector<stage::DisplayObject*>{&cart, &hero, &over}));
    hero.y = 890;
    layers.sort();
    EXPECT_EQ(layer->children(), (std::vector<stage::DisplayObject*>{&hero, &cart, &over}));
}

}  // namespace
