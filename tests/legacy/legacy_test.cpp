/*
 * Checks how a LegacyLevel turns touches into walks and actions, and how its parallax layer
 * follows the hero. Game is a small level with one floor and one lever, which the tests drive
 * through a stage in simulated time. Distances and waits belong together: at 240 pixels a second
 * from x 300, each wait is chosen to fall either within a walk or after it.
 */
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/simplelift.h"
#include "game/core/managers/camera.h"
#include "game/core/managers/parallax.h"
#include "game/legacy/legacylevel.h"
#include "stage/log.h"
#include "stage/player.h"

#include <gtest/gtest.h>

namespace {

constexpr double floorY = 880, pace = 240;

/// A floor, and a lever at its right end.
struct Game : LegacyLevel {
    Game() : LegacyLevel("level1") {
        LegacyLevel::addLayers();
        addLayers({"layer_hero", "level_areas"});
        heroSprite = hero = Hero::create(layerHero, 300, floorY);
        heroSpeed = pace;
        signals.setState("gameplay_phase", "game");
        addFloor({100, 800, 1700, 200}, floorY);
        addAction(ActionSpot{"lever", 100, 100, {900, 850}, 700}, &Game::pull, [this] { return works; });
        addParallax({{"overground", 10, 192}});
    }
    stage::Story pull() {
        // The count rises only after the walk, so pulls tells of finished actions and not of
        // accepted taps.
        co_await walkTo({800, floorY});
        ++pulls;
    }
    using BasicLevel::layerLevel;
    int pulls = 0;
    bool works = true;
};

struct LegacyTest : testing::Test {
    LegacyTest() { stage.root.add(level.root); }
    void touch(int finger, stage::Point at) {
        stage.pointerPressed(finger, at);
        stage.pointerReleased(finger, at);
    }
    stage::Stage stage;
    stage::Player player{stage};
    Game level;
};

// The walk from 300 to 800 takes about 2.1 seconds, so the taps after the first second still fall
// within the action. None of them may be kept for later: one pull, and the hero at 800.
TEST_F(LegacyTest, AnActionOwnsTheHeroUntilItEnds) {
    const stage::Point lever{900, 850}, floor{200, 900};
    player.run(0.1);
    // Three fingers with no time between them: the first one claims the hero, and the other two
    // must find him taken.
    touch(1, lever);
    touch(2, floor);
    touch(3, lever);
    player.run(1);
    player.tap(floor);
    player.tap("lever");
    player.run(2);
    EXPECT_EQ(level.pulls, 1);
    EXPECT_EQ(level.hero->x, 800);
    player.tap(floor);
    player.run(3);
    EXPECT_EQ(level.hero->x, 200);
}

TEST_F(LegacyTest, AreasActOnThePressAndLetTapsThroughWhenTheyDont) {
    player.run(0.1);
    player.press({1000, 950});
    player.run(0.2);
    EXPECT_GT(level.hero->x, 300);
    player.release({1000, 950});
    player.run(4);
    EXPECT_EQ(level.hero->position(), (stage::Point{1000, floorY}));
    player.tap({1034, 950});  // himself
    player.run(1);
    EXPECT_EQ(level.hero->x, 1000);
    // A refused lever must leave the tap to the floor beneath it. The hero then stops at 900,
    // where the tap was, and not at 800, where pull would send him.
    level.works = false;
    player.tap({900, 850});
    player.run(1);
    EXPECT_EQ(level.hero->x, 900);
    EXPECT_EQ(level.pulls, 0);
}

// The fingers part from 200 to 300 pixels, which zooms in. The first press alone would send him
// walking, and so must neither it nor the two releases, here or off the floor.
TEST_F(LegacyTest, APinchLeavesTheHeroWhereHeIs) {
    for (const double y : {900, 1050}) {  // on the floor, and beside it
        player.run(0.1);
        stage.pointerPressed(1, {1000, y});
        stage.pointerPressed(2, {1200, y});
        player.run(0.2);
        stage.pointerMoved(2, {1300, y});
        player.run(0.2);
        stage.pointerReleased(1, {1000, y});
        stage.pointerReleased(2, {1300, y});
        player.run(1);
        EXPECT_EQ(level.hero->x, 300);
    }
    EXPECT_GT(level.layersManager.getLayer("zoom")->scaleX, 1);
    player.usesFinger = true;
    player.tap({900, 900});
    player.run(1);
    EXPECT_NE(level.hero->x, 300);
}

// The layer stands at 10 minus a tenth of the hero's x, and glides at a tenth of his pace. Moved
// from 1260 to 540, he leaves it 72 pixels to go; at 24 a second it has reached 10 - 102 after one
// second and arrives after three.
TEST_F(LegacyTest, LayersGlideAfterTheHeroAlsoWhenHeComesOutSomewhereElse) {
    const auto* front = level.layersManager.getLayer("overground");
    EXPECT_NEAR(front->x, 10 - 30, 1e-9);
    player.run(0.1);
    player.tap({1260, 950});
    player.run(2);
    EXPECT_NEAR(front->x, 10 - level.hero->x / 10, 0.5);
    player.run(3);
    level.hero->x = 540;
    player.run(1);
    EXPECT_NEAR(front->x, 10 - 102, 0.5);
    player.run(3);
    EXPECT_NEAR(front->x, 10 - 54, 1e-9);
}

TEST_F(LegacyTest, ARideThroughATallHouseLeavesTheLayersDepth) {
    const auto* front = level.layersManager.getLayer("overground");
    auto* camera = make<Camera>(level.layerLevel, 0, 0, 2287, 2388);
    camera->addTarget("2", 0, 1000);
    camera->addTarget("3", 0, 500);
    camera->setToTarget("2");
    auto* lift = make<SimpleLift>(
        level.layerHero,
        LiftData{
            .stations = {{"2", {32, 992}}, {"3", {33, 352}}}, .speed = 300, .transition = ease::linear, .pause = 0.6});
    lift->setOnStation("2");
    level.hero->setPosition(300, 1133);
    lift->addPassenger(level.hero);
    player.run(1);
    level.owner.play(lift->moveToStation("3"));
    player.run(2);
    camera->setToTarget("3");
    player.run(1);
    // The hero keeps his offset to the lift: the stations differ by 1 and -640, which takes him
    // from 300, 1133 to 301, 493. The layer follows the 1 as 0.1 and ignores the height.
    EXPECT_EQ(level.hero->position(), (stage::Point{301, 493}));
    EXPECT_EQ(level.layerLevel->position(), stage::Point{});
    EXPECT_NEAR(front->x, 10 - 30.1, 1e-9);
    EXPECT_EQ(front->y, 0);
}

}  // namespace
