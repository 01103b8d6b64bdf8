/*
 * Rides a lift between two stations and checks what has to keep in step with it: passengers,
 * gates, doors, camera, parallax and zoom. The fixture builds the house; `addLift` adds a lift
 * standing at "down" and writes its signals into `log`. `trip` is the full path of a ride: board,
 * move, leave. The tests stop the clock at chosen moments of it, so their times depend on the
 * speed given to the lift, which has 640 to climb.
 */
#include "scene.h"

#include "game/core/actors/hero.h"
#include "game/core/actors/robo.h"
#include "game/core/actors/simplelift.h"
#include "game/core/actors/unidoor.h"
#include "game/core/managers/camera.h"
#include "game/core/managers/parallax.h"
#include "game/core/managers/zoom.h"

using stage::Point;

namespace {

/// A house of two floors with a lift in its back layer, the hero and a robot on the lower one.
struct LiftTest : Scene {
    LiftTest() {
        // The list of troubles is shared by all tests, and some below count its entries.
        stage::clearTroubles();
        level.addLayers();
        level.heroSpeed = 250;
        level.heroSprite = level.hero = hero = Hero::create(level.layerHero, 700, 1690);
        level.layersManager.addSortObject(level.layerHero, hero, hero->footShiftY);
        robo = level.addRobo({600, 1640});
        camera = level.camera = make<Camera>(level.layerLevel, 0, 0, 1920, 2913);
        camera->addTarget("up", 0, 930);
        camera->addTarget("down", 0, 1320);
        camera->setToTarget("down");
        level.addParallax({}, 1920, 2920);
        level.signals.setState("gameplay_phase", "game");
    }

    // Listeners are added before the lift is put on its station, so the log is emptied afterwards
    // and begins with the first ride.
    SimpleLift* addLift(LiftData data) {
        data.stations = {{"up", {92, 935}}, {"down", {84, 1575}}};
        lift = make<SimpleLift>(level.layersManager.getLayer("level_content_bg"), std::move(data));
        for (const char* signal : {"move_start", "move_end"})
            lift->signals.addSignalListener(signal, [this, signal](const LiftRide& ride) {
                log += stage::text(signal, " ", ride.from, " ", ride.to, " at ", lift->station(), "; ");
            });
        lift->signals.addSignalListener("set_on_station", [this](const std::string& name) { log += name + "; "; });
        lift->setOnStation("down");
        log.clear();
        return lift;
    }
    // Takes the name by value, because the story outlives the call that starts it. The places are
    // relative to the lift: leaving at {500, 95} when it stands at 92, 935 brings the hero to 592,
    // 1030.
    stage::Story trip(std::string to) {
        co_await lift->board({hero, {260, 95}}, {robo, {100, 20}, 201});
        co_await lift->moveToStation(to);
        co_await lift->leave({hero, {500, 95}});
        log += "out; ";
    }
    // A higher index is drawn further in front.
    int orderOf(const stage::DisplayObject* object) const { return level.layerHero->indexOf(object); }

    Hero* hero;
    Robo* robo;
    Camera* camera;
    SimpleLift* lift = nullptr;
    std::string log;
};

TEST_F(LiftTest, PassengersStayAmongWhatTheyPass) {
    addLift({.speed = 250});
    auto* pillar = level.layerHero->add(make<stage::Quad>(10, 10));
    pillar->setPosition(350, 1400);
    // With no shift, the pillar's foot is at its y, 1400. Riding up, the hero's foot crosses that
    // height, and he changes from in front of the pillar to behind it.
    level.layersManager.addSortObject(level.layerHero, pillar, 0);
    level.owner.play(trip("up"));
    player.run(3);
    EXPECT_TRUE(lift->isPassenger(hero) && lift->isPassenger(robo));
    EXPECT_GT(orderOf(hero), orderOf(pillar));
    const Point seat = hero->position() - lift->position();
    EXPECT_EQ(seat, (Point{260, 95}));
    player.run(1.2);
    EXPECT_NEAR(distance(hero->position(), lift->position() + seat), 0, 1e-9);
    EXPECT_LT(orderOf(hero), orderOf(pillar)) << "he has come by";
    EXPECT_EQ(log, "move_start down up at down; ");
    player.run(3);
    // `station()` still names the old station at "move_end"; the new one is set and told after
    // that, and only then does the passenger get out.
    EXPECT_EQ(log, "move_start down up at down; move_end down up at down; up; out; ");
    EXPECT_EQ(hero->position(), (Point{592, 1030}));
    EXPECT_EQ(robo->position(), (Point{192, 955}));
}

TEST_F(LiftTest, TheyCanBeDrawnWithTheLift) {
    addLift({.speed = 250, .seenInside = true});
    lift->add(make<stage::Quad>(300, 20));
    level.owner.play(trip("up"));
    player.run(3);
    EXPECT_TRUE(hero->isIn(*lift) && robo->isIn(*lift));
    // The passengers share a container that stays the last child, even though the picture was
    // added to the lift later.
    EXPECT_TRUE(lift->children().back() == hero->parent()) << "in front of its picture";
    player.run(1.2);
    EXPECT_TRUE(lift->moving());
    // He is now a child inside the lift, yet his position is still given in the scene, so other
    // code can go on using it.
    EXPECT_NEAR(distance(hero->position(), lift->position() + Point{260, 95}), 0, 1e-9) << "in the scene";
    EXPECT_NEAR(distance(level.heroPosition(), hero->position()), 0, 1e-9);
    player.run(4);
    // Getting out brings him back to the layer he came from.
    EXPECT_EQ(hero->parent(), level.layerHero);
    EXPECT_NEAR(distance(hero->position(), {592, 1030}), 0, 1e-9);
}

TEST_F(LiftTest, GatesCloseBeforeARideAndOpenAfterIt) {
    addClip("gaf_fence", 13);
    addClip("gaf_rail", 24);
    auto* fence = getGafMovieClip("gaf_fence");
    auto* rail = getGafMovieClip("gaf_rail");
    addLift({.speed = 640, .pause = 0.4});
    fence->setPosition(lift->position());
    lift->addPart(fence);
    // Without a station the gate works at both ends of the ride. The first pair of frames closes
    // it, the second opens it, and with `false` it isn't seen while open.
    lift->addGate(LiftGate::ofClips({fence}, {1, 13}, {13, 1}, false));
    lift->addGate(LiftGate::ofClips({rail}, {1, 12}, {13, 24}), "up");
    EXPECT_FALSE(fence->visible);
    level.owner.play(lift->moveToStation("up"));
    player.run(0.7);
    // The fence has closed after 0.7 seconds, but the lift is still waiting out its pause.
    EXPECT_TRUE(fence->visible && fence->currentFrame() == 13 && lift->y == 1575);
    EXPECT_EQ(rail->currentFrame(), 1) << "it's at the other station";
    player.run(1.4);
    EXPECT_EQ(fence->position(), (Point{92, 935}));
    // After 2.1 seconds the lift is already up, but it counts as moving until the gates have
    // opened.
    EXPECT_TRUE(lift->moving());
    player.run(1.2);
    EXPECT_FALSE(lift->moving());
    EXPECT_TRUE(!fence->visible && fence->currentFrame() == 1);
    EXPECT_EQ(rail->currentFrame(), 24);
}

TEST_F(LiftTest, DoorsOpenForWhoeverComesAndServeAsGates) {
    const auto nearDoor = [this](double x) { return std::abs(hero->x - x) < 150; };
    const auto doorAt = [&](const std::string& key) {
        addClip(key, 52);
        // Opens with frames 1 to 24 while the hero is within 150 of x 500, and closes with 25 to
        // 52 when he isn't.
        auto* door = make<UniDoor>(getGafMovieClip(key), UniDoor::Way{1, 24, [=] { return nearDoor(500); }},
                                   UniDoor::Way{25, 52, [=] { return !nearDoor(500); }});
        door->signals.addStateChangeListener("state", [this, key](const std::string& state, const std::string&) {
            log += key.substr(4) + " " + state + "; ";
        });
        return door;
    };
    auto *above = doorAt("gaf_above"), *below = doorAt("gaf_below");
    addLift({.speed = 640});
    lift->addGate(above->gate(), "up");
    lift->addGate(below->gate(), "down");
    // Keeps the upper door shut although the hero comes near its x too, so only the lower one
    // answers him.
    above->byItself = false;
    player.run(1);
    EXPECT_EQ(log, "");
    hero->x = 500;
    player.run(1);
    EXPECT_EQ(log, "below opening; below open; ");
    log.clear();
    level.owner.play(lift->moveToStation("up"));
    player.run(5);  // he still stands there
    // The ride closes the lower door although the hero stands in front of it, and "move_end" waits
    // until the upper one is open.
    EXPECT_EQ(log,
              "below closing; below close; move_start down up at down; above opening; above open; "
              "move_end down up at down; up; ");
    log.clear();
    hero->x = 900;
    player.run(0.2);
    // Asked for while the door is on its way shut. The story ends only after it has closed and
    // opened again, hence "awaited" comes last.
    level.owner.play(above->open(), [this] { log += "awaited; "; });
    player.run(0.7);
    hero->x = 500;
    player.run(1);
    EXPECT_EQ(log, "above closing; above close; above opening; above open; awaited; ");
}

TEST_F(LiftTest, NoStoryHangsOnALift) {
    addLift({.speed = 640});
    const auto ask = [&](const std::string& name) {
        level.owner.play(lift->moveToStation(name), [this, name] { log += "asked " + name + "; "; });
    };
    // A station that doesn't exist is noted as a trouble, and the story goes on at once.
    ask("cellar");
    EXPECT_EQ(log, "asked cellar; ");
    EXPECT_EQ(stage::troubles().size(), 1u);
    stage::clearTroubles();
    ask("up");
    player.run(0.5);
    // Asked for in the middle of a ride, it starts no second one: the ride up is finished, and
    // both stories go on.
    ask("down");
    player.run(1);
    EXPECT_EQ(log, "asked cellar; move_start down up at down; move_end down up at down; up; asked up; asked down; ");

    log.clear();
    // The wait is given up after 0.2 seconds, but the ride it started goes on to its end.
    level.owner.play(stage::first(lift->moveToStation("down"), stage::seconds(0.2)));
    player.run(1.5);
    EXPECT_EQ(log, "move_start up down at up; move_end up down at up; down; ") << "though nobody waits any more";

    log.clear();
    lift->addPassenger(hero);
    const Point place = hero->position() - lift->position();
    ask("up");
    player.run(0.3);
    // Breaks off the ride up. "move_end" names "down" as the goal, the waiting story goes on, and
    // nothing may pull the lift upwards in the second that follows.
    lift->setOnStation("down");
    EXPECT_FALSE(lift->moving());
    EXPECT_EQ(log, "move_start down up at down; move_end down down at down; down; asked up; ");
    player.run(1);
    EXPECT_EQ(lift->y, 1575);
    EXPECT_NEAR(distance(hero->position(), lift->position() + place), 0, 1e-9);
}

TEST_F(LiftTest, CameraParallaxAndZoomKeepToTheRidingHero) {
    // The hero has a different parent in each case, but whatever follows him has to find the same
    // place.
    for (const bool seenInside : {true, false}) {
        addLift({.speed = 250, .seenInside = seenInside});
        camera->setToTarget("down");
        hero->setPosition(700, 1690);
        lift->signals.addSignalListener("move_start",
                                        [this] { level.owner.play(camera->moveToTarget("up", 200, ease::inOut)); });
        level.owner.play(trip("up"));
        player.run(3.5);
        const double content = level.layersManager.getLayer("level_content")->x;
        EXPECT_NEAR(content, -80 * level.heroPosition().x / 1920, 1e-9);
        // He rides at 84 + 260 = 344. On the way x grows by up to 8, which moves the layer by only
        // a third of a pixel, within the tolerance.
        EXPECT_NEAR(content, -80 * 344.0 / 1920, 0.5);
        player.run(1);
        stage.wheelTurned(1);
        player.run(0.6);
        EXPECT_EQ(level.zoom->getZoomScale(), 1.2);
        // Asks for his place on the screen, with lift, camera and zoom all taken into account.
        const Point seen = hero->toRoot({});
        EXPECT_TRUE(seen.x > 0 && seen.x < 1920 && seen.y > 0 && seen.y < 1080) << seen.x << " " << seen.y;
        stage.wheelTurned(-1);
        player.run(3);
        // Camera targets are brought to the middle of the screen, so the layer stands at 540 less
        // the target's y.
        EXPECT_EQ(level.layerLevel->y, 540 - 930);
    }
}

TEST_F(LiftTest, ACameraWithoutItsTargetStaysAndTheStoryGoesOn) {
    int steps = 0;
    level.owner.play([&]() -> stage::Story {
        camera->setToTarget("attic");
        co_await camera->moveToTarget("attic", 200);
        ++steps;
        co_await camera->moveToTarget("up", 200);
        ++steps;
    });
    player.run(0.5);
    EXPECT_EQ(steps, 1);
    // One trouble from the cut and one from the move, both to a target that doesn't exist.
    EXPECT_EQ(stage::troubles().size(), 2u);
    stage::clearTroubles();
    // The move up covers 390 at a speed of 200 and is still under way. The cut ends it and lets
    // the story go on without a further frame, and the camera must then stay at "down".
    camera->setToTarget("down");
    EXPECT_EQ(steps, 2) << "a cut ends the move";
    player.run(1);
    EXPECT_EQ(level.layerLevel->y, 540 - 1320);
}

}  // namespace
