/*
 * Sends touches through a player to a stage and compares the log of what each object heard.
 * Objects write their name and the touch's phase into the log once listen() has been called for
 * them, and area() makes squares of 100 x 100 that do so from the start. The tests clear the log
 * between steps, so each comparison covers only the events since the last one.
 */
#include "stage/player.h"
#include "stage/stage.h"

#include <gtest/gtest.h>

using namespace stage;

struct TouchTest : testing::Test {
    // Declared first because the owner takes its clock and the player takes the stage itself; it
    // is therefore also destroyed last.
    Stage stage;
    Owner owner{stage.clock};
    Player player{stage};
    std::string log;

    Quad* area(const std::string& name, double x, double y, Container& layer) {
        Quad* quad = layer.add(owner.make<Quad>(100.0, 100.0));
        quad->name = name;
        quad->setPosition(x, y);
        // Being transparent doesn't keep a quad from being touched, whereas visible and touchable
        // do count.
        quad->alpha = 0;
        listen(*quad);
        return quad;
    }
    void listen(DisplayObject& object) {
        object.onTouch([this, &object](const Touch& touch) {
            // Indexed by the phase's number, so the order must match that of TouchPhase.
            static const char* phases[] = {"hover", "began", "moved", "ended", "left"};
            log += object.name + " " + phases[static_cast<int>(touch.phase)] + (touch.tapCount == 2 ? "2" : "") + ", ";
        });
    }
};

TEST_F(TouchTest, ATouchGoesToTheTopmostObjectThatTakesItAndToItsAncestors) {
    Container* layer = stage.root.add(owner.make<Container>());
    layer->name = "layer";
    listen(*layer);
    area("below", 100, 100, *layer);
    Quad* above = area("above", 150, 100, *layer);
    // The point lies in both quads, and the one added later is on top. It keeps the touch until
    // the release, even at (500, 500), where it no longer lies under the pointer.
    player.press({170, 150});
    player.move({500, 500});
    player.release({500, 500});
    EXPECT_EQ(
        log,
        "above hover, layer hover, above began, layer began, above moved, layer moved, above ended, layer ended, ");
    log.clear();
    above->touchable = false;
    // It counts as a second tap although another object gets it now.
    player.tap({170, 150});
    EXPECT_EQ(
        log,
        "above left, layer left, below hover, layer hover, below began2, layer began2, below ended2, layer ended2, ");
    log.clear();
    player.move({900, 900});
    EXPECT_EQ(log, "below left, layer left, ");
    log.clear();
    layer->visible = false;
    player.tap({170, 150});
    EXPECT_EQ(log, "");
}

TEST_F(TouchTest, PointsConvertThroughTurnedMirroredAndMaskedContainers) {
    Container* lens = stage.root.add(owner.make<Container>());
    lens->setPosition(960, 540);
    lens->setScale(-2, 2);
    lens->rotation = 0.7;
    lens->skewX = 0.2;
    // The mask has a radius of 80 around the lens's origin. The quad's middle (50, 50) is about 71
    // away and can be touched, while (90, 90) is about 127 away and can't.
    lens->mask = owner.make<Shape>(Shape::circle(80));
    Quad* quad = area("seen", 0, 0, *lens);
    EXPECT_TRUE(player.tap(*quad) && log.find("seen ended") != std::string::npos);
    log.clear();
    player.tap(quad->toRoot({90, 90}));  // in the quad, but outside the mask
    EXPECT_EQ(log, "seen left, ");

    const Point corner = quad->toRoot({100, 100});
    Container* tray = stage.root.add(owner.make<Container>());
    tray->rotation = -1;
    tray->setScale(0.5, 3);
    // The new parent is turned and scaled differently, yet the quad must stay where it is seen.
    tray->adopt(quad);
    EXPECT_LT(distance(quad->toRoot({100, 100}), corner), 1e-6);
    lens->setScale(0);  // divides nothing by zero
    EXPECT_EQ(lens->hitTest(lens->fromRoot({960, 540})), nullptr);
}

TEST_F(TouchTest, ListenersMayDestroyWhatIsTouched) {
    Quad* quad = area("gone", 0, 0, stage.root);
    quad->onTouch([&](const Touch& touch) {
        // Destroys the quad while its own touch is being delivered. The listener added before this
        // one has already logged "began", and no "ended" may follow.
        if (touch.phase == TouchPhase::began) owner.release(quad);
    });
    player.press({50, 50});
    player.run(0.1);
    player.release({50, 50});
    EXPECT_EQ(log, "gone hover, gone began, ");
    EXPECT_EQ(player.find("gone"), nullptr);
}

TEST_F(TouchTest, AQuickTapIsSeenForATick) {
    int heldTicks = 0;
    owner.everyTick([&] { heldTicks += !stage.touches().empty(); });
    stage.pointerPressed(0, {5, 5});
    // Both events come before the next tick, but code that looks only once a tick must still find
    // the touch.
    stage.pointerReleased(0, {5, 5});
    player.run(0.1);
    EXPECT_EQ(heldTicks, 1);
}

TEST_F(TouchTest, WhoeverLosesTheFocusHoldsNothingAnyMore) {
    Quad* quad = area("held", 0, 0, stage.root);
    bool click = true;
    // Runs for every phase, so the flag tells about the last event only.
    quad->onTouch([&](const Touch& touch) { click = !touch.brokenOff; });
    player.press({50, 50});
    stage.activated(false);
    stage.tick();
    EXPECT_EQ(log, "held hover, held began, held ended, ");
    EXPECT_FALSE(click);
    log.clear();
    stage.activated(true);
    player.move({60, 60});
    player.release({60, 60});
    EXPECT_EQ(log, "held hover, ") << "he comes back with the button up";
    player.tap({60, 60});
    EXPECT_TRUE(click);
}

TEST_F(TouchTest, TheStageKnowsFingersFromTheMouse) {
    std::string changes;
    stage.onTouchScreen.add(owner, [&](bool fingers) { changes += fingers ? "fingers " : "mouse "; });
    stage.onTouch.add(owner, [&](const Touch&) { changes += stage.touchScreen ? "(fingers) " : "(mouse) "; });
    player.move({5, 5});
    stage.pointerPressed(3, {50, 50});
    stage.tick();
    player.move({50, 50});  // the pointer follows the finger
    stage.pointerReleased(3, {50, 50});
    stage.tick();
    // Only this move brings the mouse back; the one to (50, 50), where the finger was, left the
    // stage with fingers.
    player.move({60, 60});
    EXPECT_EQ(changes, "(mouse) fingers (fingers) (fingers) (fingers) mouse (mouse) ");
}

TEST_F(TouchTest, ChildrenKeepTheirOrderAmongEquals) {
    Quad* a = area("a", 0, 2, stage.root);
    Quad* b = area("b", 0, 1, stage.root);
    Quad* c = area("c", 0, 2, stage.root);
    // "a" and "c" are equal here and must keep their order behind "b".
    stage.root.sort([](const auto& l, const auto& r) { return l.y < r.y; });
    EXPECT_EQ(stage.root.children(), (std::vector<DisplayObject*>{b, a, c}));
    // Putting "c" in front moves "a" from place 1 to 2.
    stage.root.insert(c, 0);
    EXPECT_EQ(stage.root.indexOf(a), 2);
}
