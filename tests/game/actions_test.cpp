/*
 * Plays a level through a simulated player who taps, presses and moves while time is run in small
 * pieces, and checks where the hero ends up and which actions have told of themselves. Actions are
 * stories, coroutines that wait for walks, clips or seconds; the level runs one at a time and
 * holds back the next. Floors, actions, ways and entries are areas, with conditions for when they
 * are open, and a tap is matched to them by order, reach and margin. Many checks depend on timing,
 * worked out from a walking speed of 300 a second.
 */
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/pathmap.h"
#include "game/core/level.h"
#include "game/core/managers/cursor.h"
#include "game/core/managers/touchmanager.h"
#include "game/util/wobble.h"
#include "scene.h"

#include <utility>

namespace {

// The hero's own position lies 60 above the line he walks on, so on this path he stands at y 840.
const PathMap way({{0, 900}, {1920, 900}});

/// A hero, and what he may do, in an empty scene.
struct ActionsTest : Scene {
    ActionsTest() {
        level.addLayers();
        level.addHero({200, 840});
        // The same speed as in go(), so that distances turn into times: 300 units take one second,
        // whether he is sent by a tap or by a story.
        level.heroSpeed = 300;
        level.signals.setState("gameplay_phase", "game");
    }
    // The word is added only after the walk, so a walk that is broken off leaves no trace in told.
    // It is passed by value because the story outlives the call.
    stage::Story go(std::string what, double x) {
        co_await level.hero->walk({x, 840}, {.speed = 300});
        told += what + " ";
    }
    std::string told;
};

TEST_F(ActionsTest, AnActionWhoseWalkIsBrokenOffEndsAndTheNextOneBegins) {
    level.act(go("never", 1700));
    player.run(0.5);
    EXPECT_FALSE(level.heroFree());
    // He isn't free, so this one waits its turn. Stopping the walk ends the first story without
    // its word, and the waiting one begins at once.
    level.act(go("called", 900));
    player.run(0.5);
    level.hero->move.stop();
    player.run(0.1);
    EXPECT_FALSE(level.heroFree()) << "the next one has begun";
    player.run(3);
    EXPECT_EQ(told, "called ");
    EXPECT_TRUE(level.heroFree());

    level.act(go("never", 1700));
    player.run(0.5);
    // Giving him a new target breaks the walk off just as a stop does: the story ends, he counts
    // as free, and yet he goes on to 300.
    level.hero->move.to({300, 840}, {.speed = 300});
    player.run(0.05);
    EXPECT_TRUE(level.heroFree());
    player.run(3);
    EXPECT_EQ(level.hero->x, 300);
    EXPECT_EQ(told, "called ");
}

TEST_F(ActionsTest, AStoryThatsCutShortStopsTheWalkThatItWaitsFor) {
    // A running story reads its captures from the lambda itself, so the lambda is kept in a
    // variable that lives until the story is over.
    const auto opening = [&]() -> stage::Story {
        // Ends with the quicker of the two, here after 1 s, when he has come from 200 to about
        // 500. Were the walk not stopped too, it would carry him off again from the place set
        // next.
        co_await first(go("never", 1700), stage::seconds(1));
        level.hero->setPosition(600, 840);
    };
    level.act(opening());
    player.run(3);
    EXPECT_EQ(level.hero->x, 600);
    EXPECT_FALSE(level.hero->moving());
    EXPECT_TRUE(level.heroFree());
}

TEST_F(ActionsTest, WhoPlaysAClipLastHasIt) {
    addClip("gaf_dance", 60);
    auto* dance = getGafMovieClip("gaf_dance");
    const auto tell = [&](std::string who, int from, int to) -> stage::Story {
        co_await played(dance, from, to);
        told += stage::text(who, dance->currentFrame(), " ");
    };
    level.owner.play(tell("first", 1, 20));
    player.run(0.2);
    level.owner.play(tell("second", 5, 40));
    player.run(3);
    // The first wait ends as soon as the second story takes the clip, which shows in its frame: 5,
    // where the second began, and not the 20 it was waiting for.
    EXPECT_EQ(told, "first5 second40 ");

    told.clear();
    level.owner.play(shown(dance, 50));
    player.run(0.1);
    level.owner.play(shown(dance, 1));
    player.run(0.6);
    EXPECT_TRUE(dance->visible) << "the first to show it doesn't hide it from the second";
    player.run(2);
    EXPECT_FALSE(dance->visible);
}

TEST_F(ActionsTest, AFingerBesideTwoThingsMeansTheOneThatItReallyTouches) {
    level.addFloor({{0, 700, 1920, 300}}, way);
    // The bug reaches from 860 to 940 and the robot from 930 to 1030. At 935 both are hit and the
    // robot, added later, lies in front. At 1045 only a finger's margin gets to it, and at 1060
    // not even that.
    for (const ActionSpot& spot : {ActionSpot{"bug", 80, 80, {900, 850}}, ActionSpot{"robot", 100, 100, {980, 850}}})
        level.addAction(spot, [this, spot]() -> stage::Story {
            told += std::string(spot.name) + " ";
            co_return;
        });
    const auto tap = [&](double x) {
        told.clear();
        player.tap({x, 850});
        player.run(0.1);
        return told;
    };
    player.run(0.1);
    EXPECT_EQ(tap(925), "bug ");
    EXPECT_EQ(tap(1045), "") << "a mouse hits exactly";
    player.usesFinger = true;
    EXPECT_EQ(tap(925), "bug ") << "under the robot's margin";
    EXPECT_EQ(tap(935), "robot ");
    EXPECT_EQ(tap(1045), "robot ") << "before the floor";
    EXPECT_EQ(tap(1060), "");
}

TEST_F(ActionsTest, ATapThatNothingTakesSendsHimAsNearAsHeCanGo) {
    bool open = false;
    // Ends at 700, so that is the nearest he can come to anything farther right while the second
    // floor is closed.
    const PathMap shortWay({{100, 900}, {700, 900}});
    level.addFloor({{100, 850, 600, 100}}, shortWay);
    level.addFloor({{1200, 850, 600, 100}}, way, [&] { return open; });
    // The last number is the reach: he must come within 100 of the spot, which this path doesn't
    // allow.
    level.addAction({"faraway", 100, 100, {1000, 400}, 100}, [this]() -> stage::Story {
        told += "reached ";
        co_return;
    });
    player.run(0.1);
    const auto goesTo = [&](stage::Point tap) {
        player.tap(tap);
        player.run(4);
        return level.hero->x;
    };
    EXPECT_EQ(goesTo({1000, 400}), 700);
    EXPECT_EQ(told, "");
    EXPECT_EQ(goesTo({300, 1050}), 300);
    EXPECT_EQ(goesTo({1790, 1060}), 700) << "that floor is closed";
    open = true;
    player.run(0.1);
    EXPECT_EQ(goesTo({1790, 1060}), 1790);
    level.hero->hide();
    EXPECT_EQ(goesTo({300, 900}), 1790) << "nobody sees him go";
}

TEST_F(ActionsTest, OneTapIsEnoughForAThingOutOfReach) {
    level.addFloor({{0, 850, 1920, 150}}, way);
    bool works = true;
    level.addAction(
        {"lever", 100, 100, {1200, 800}, 200}, [this] { told += "pulled "; }, [&] { return works; });
    const stage::Point lever{1200, 800};
    player.run(0.1);
    // Hands over what was told and empties it, so that each check sees only its own stretch of
    // time.
    const auto after = [&](double seconds) {
        player.run(seconds);
        return std::exchange(told, "");
    };
    const auto startAgain = [&] {
        level.hero->move.stop();
        level.hero->setPosition(200, 840);
        player.run(0.1);
    };
    player.tap(lever);
    EXPECT_EQ(after(2), "") << "from no farther away than by a tap beside it";
    EXPECT_EQ(after(3), "pulled ");
    // The walk ends once the reach of 200 is entered, at 1000, give or take a tick's step of 5.
    EXPECT_NEAR(level.hero->x, 1004, 6) << "he doesn't stand before it";

    startAgain();
    player.tap(lever);
    player.run(0.5);
    player.tap({1250, 950});
    EXPECT_EQ(after(6), "") << "he was sent somewhere else";

    startAgain();
    player.tap(lever);
    player.run(0.5);
    // The new walk passes well within reach of the lever. It must not be pulled on the way, since
    // the action took the place of the tap.
    level.act(go("called", 1150));
    EXPECT_EQ(after(6), "called ");

    startAgain();
    works = false;
    player.tap(lever);
    player.run(7);
    // The lever works again only after he has arrived in vain, and the old tap must not come back
    // to life.
    works = true;
    EXPECT_EQ(after(3), "") << "he has given up";
}

TEST_F(ActionsTest, OfThingsThatOverlapTheFrontOneIsMeant) {
    level.addFloor({{0, 850, 1920, 150}}, way);
    bool ripe = true;
    // The bush may be used from 400 away, the berry in front of it only from 150. On his way to
    // the berry he therefore enters the bush's reach first, at 800, and must not stop there.
    level.addAction({"bush", 400, 200, {1200, 800}, 400}, [this] { told += "bush "; });
    level.addAction(
        {"berry", 50, 50, {1200, 800}, 150}, [this] { told += "berry "; }, [&] { return ripe; });
    player.run(0.1);
    player.tap({1200, 800});
    player.run(6);
    EXPECT_EQ(told, "berry ") << "he passes the bush by";
    ripe = false;
    level.hero->setPosition(200, 840);
    player.run(0.1);
    player.tap({1200, 800});
    player.run(6);
    EXPECT_EQ(told, "berry bush ");
}

TEST_F(ActionsTest, TheBootsGoOnceHeHasCome) {
    level.addFloor({{0, 850, 1920, 150}}, way);
    player.move({900, 900});
    player.run(0.1);
    EXPECT_EQ(level.cursor->cursorName(), "walk_right");
    player.tap({900, 900});
    player.run(6);
    // The pointer hasn't moved: the cursor also depends on where he stands, and has to change when
    // he arrives below it.
    EXPECT_EQ(level.cursor->cursorName(), "default");
    player.move({600, 900});
    player.run(0.1);
    EXPECT_EQ(level.cursor->cursorName(), "walk_left");
}

TEST_F(ActionsTest, FingersLeaveNoBootsBehind) {
    level.addFloor({{0, 850, 1920, 150}}, way);
    auto* boots = make<stage::Clip>(stage.clock, &timelines["gaf_tobrin_walk"]);
    level.cursor->addCursorMc("walk", boots);
    player.move({900, 900});
    player.run(0.1);
    EXPECT_TRUE(boots->shown());
    player.usesFinger = true;
    // A finger doesn't hover, so the cursor picture would stay where it was tapped. It comes back
    // when a mouse moves again.
    player.tap({900, 900});
    player.run(0.1);
    EXPECT_FALSE(boots->shown());
    player.usesFinger = false;
    player.move({600, 900});
    player.run(0.1);
    EXPECT_TRUE(boots->shown());
}

TEST_F(ActionsTest, ATapJustBeforeHeIsFreeIsKept) {
    level.addFloor({{0, 850, 1920, 150}}, way);
    level.addAction({"lever", 100, 100, {1200, 800}}, [this]() -> stage::Story {
        told += "pulled ";
        co_await stage::seconds(2);
    });
    player.run(0.1);
    level.act(go("came", 500));
    player.run(0.3);
    // The walk to 500 takes 1 s, so this tap comes 0.7 s before he is free and is carried out
    // afterwards.
    player.tap({1200, 800});
    player.run(2);
    EXPECT_EQ(told, "came pulled ");
    player.run(0.6);
    // Comes about 0.1 s before the action ends, when another tap would be kept. On the thing he is
    // busy with it counts as a repetition and is dropped.
    player.tap({1210, 800});  // once more, while he's at it
    player.run(3);
    EXPECT_EQ(told, "came pulled ");

    level.hero->setPosition(1200, 840);
    level.act(go("left", 200));
    player.run(0.1);
    // The walk from 1200 to 200 takes more than 3 s, so a tap on the floor at its start is
    // forgotten. The one in the next walk, which lasts a third of a second, is kept.
    player.tap({900, 900});
    player.run(6);
    EXPECT_EQ(level.hero->x, 200) << "that was too early";
    level.act(go("came", 300));
    player.run(0.1);
    player.tap({900, 900});
    player.run(5);
    EXPECT_EQ(level.hero->x, 900);
}

TEST_F(ActionsTest, ATapOnSomethingElseIsKeptForSecondsWhileHeIsBusy) {
    level.addFloor({{0, 850, 1920, 150}}, way);
    const auto takesTime = [this](const char* what) -> stage::Story {
        told += what;
        co_await stage::seconds(4);
    };
    // Covers x from 250 to 550 and y from 400 to 800, so (480, 780) is the door as well, while the
    // handle, added later, lies in front of it.
    level.addAction({"door", 300, 400, {400, 600}}, [=] { return takesTime("door "); });
    level.addAction({"lever", 100, 100, {1200, 800}}, [=] { return takesTime("lever "); });
    level.addAction({"handle", 50, 50, {500, 600}}, [=] { return takesTime("handle "); });
    player.run(0.1);
    player.tap({300, 450});
    player.run(1);
    player.tap({480, 780});  // still the door
    player.run(4);
    EXPECT_EQ(told, "door ");

    player.tap({300, 450});
    player.run(1);
    // Comes 3 s before he is free. For another thing that isn't too early, unlike a tap on the
    // floor.
    player.tap({1200, 800});
    player.run(4);
    EXPECT_EQ(told, "door door lever ");
    player.run(4);

    player.tap({300, 450});
    player.run(1);
    player.tap({500, 600});
    player.run(4);
    EXPECT_EQ(told, "door door lever door handle ") << "it lies before the door";
}

TEST_F(ActionsTest, OverAWayOfTwoPartsHeGoesOnToWhatWasTapped) {
    // Which floor he is on. The conditions of floors, way and apple all read it, so setting it at
    // the end of the way changes at once what a tap can mean.
    bool above = false;
    const PathMap wayAbove({{0, 400}, {1920, 400}});
    level.addFloor({{0, 850, 1920, 150}}, way, [&] { return !above; });
    level.addFloor({{0, 350, 1920, 100}}, wayAbove, [&] { return above; });
    level.addWay(
        "ladder", {"ladder", 1920, 400, {960, 300}},
        [&]() -> stage::Story {
            co_await level.hero->walk({500, 840}, {.speed = 300});
            co_await stage::seconds(1);
            level.hero->setPosition(500, 340);
            above = true;
        },
        [&] { return !above; });
    level.addAction(
        {"apple", 50, 50, {1200, 300}, 200}, [this] { told += "apple "; }, [&] { return above; });
    player.run(0.1);
    const auto startAgain = [&] {
        above = false;
        level.hero->move.stop();
        level.hero->setPosition(200, 840);
        player.run(0.1);
    };
    // The apple can't be taken from below, so the tap falls to the ladder's area, which covers it.
    // The tapped point stays his goal, and once above he walks on into the apple's reach.
    player.tap({1200, 300});
    player.run(6);
    EXPECT_EQ(told, "apple ");

    startAgain();
    player.tap({800, 300});
    player.run(6);
    EXPECT_EQ(level.hero->x, 800);

    startAgain();
    player.tap({800, 300});
    // He reaches the ladder after 1 s, so the second tap falls into the pause of the climb. It
    // changes the goal without starting the way again.
    player.run(1.5);
    player.tap({1200, 300});
    player.run(6);
    EXPECT_EQ(told, "apple apple ") << "the last tap is what he wants";
}

/// A ground and a ledge. Where the areas of the way up and the way down overlap, a tap may mean either.
struct WaysTest : ActionsTest {
    WaysTest() {
        level.addFloor({{0, 850, 1920, 150}}, way, [this] { return !above; });
        level.addFloor({{0, 350, 800, 100}}, ledge, [this] { return above; });
        // The way up covers y from 200 to 800 and the way down from 400 to 1000. The taps at y 600
        // lie in both, and only his place decides which is open.
        level.addWay(
            "ladder", {"up", 1920, 600, {960, 500}}, [this] { return climb(true); }, [this] { return !above; });
        level.addWay(
            "ladder", {"down", 1920, 600, {960, 700}}, [this] { return climb(false); }, [this] { return above; });
        player.run(0.1);
    }
    stage::Story climb(bool up) {
        // Until he is at the ladder he can still be called away. After approach the climb is
        // fixed, and a new tap has to wait for its end.
        co_await level.approach(level.hero->walk({500, up ? 840.0 : 340.0}, {.speed = 300}));
        told += up ? "up " : "down ";
        co_await stage::seconds(2);
        level.hero->setPosition(500, up ? 340 : 840);
        above = up;
    }
    const PathMap ledge{{{0, 400}, {800, 400}}};
    bool above = false, inside = false;
};

TEST_F(WaysTest, OneTapNeverLeadsThereAndBack) {
    // Once he is above, the same point belongs to the way down. The goal must not be read anew
    // there, or he would climb forever; he goes to the end nearest to it instead.
    player.tap({700, 600});
    player.run(20);
    EXPECT_EQ(told, "up ");
    EXPECT_EQ(level.hero->position(), stage::Point(700, 340)) << "as near as he can go";
    player.tap({700, 600});
    player.run(20);
    EXPECT_EQ(told, "up down ") << "a new tap is a new goal";
}

TEST_F(WaysTest, AnImpatientPlayerOnlyRepeatsHimself) {
    // The taps go on for 4.8 s, but the climb is over after about 3 s. The last ones come when the
    // point already means the way down, and still count as repetitions.
    for (int i = 0; i < 12; ++i) {
        player.tap({700, 600});
        player.run(0.4);
    }
    player.run(10);
    EXPECT_EQ(told, "up ");
    EXPECT_EQ(level.hero->position(), stage::Point(700, 340));
}

TEST_F(WaysTest, ASecondTapInTheMiddleOfAWayIsTheOnlyGoal) {
    player.tap({700, 300});
    player.run(0.5);
    player.tap({900, 900});
    player.run(3);
    EXPECT_EQ(told, "") << "he hasn't begun to climb";
    EXPECT_EQ(level.hero->position(), stage::Point(900, 840));

    level.hero->setPosition(200, 840);
    player.tap({700, 300});
    // After 2 s he is past the approach, so he finishes the climb and comes down again for the new
    // goal.
    player.run(2);
    player.tap({900, 900});
    player.run(20);
    EXPECT_EQ(told, "up down ");
    EXPECT_EQ(level.hero->position(), stage::Point(900, 840));

    told.clear();
    player.tap({700, 300});
    player.run(2);
    player.press({900, 900});  // what it means isn't known yet
    // The finger is still down, so there is no new goal, but the press alone has dropped the old
    // one: he stays where the climb has put him.
    player.run(10);
    EXPECT_EQ(told, "up ");
    EXPECT_EQ(level.hero->position(), stage::Point(500, 340)) << "the first goal is gone";
}

TEST_F(WaysTest, AThingInFrontOfTheWayIsMeantWhereverHeIs) {
    bool taken = false;
    // Added after the ways and so in front of them, but open only from the ground. Tapped during
    // the climb, it has to bring him down again first.
    level.addAction(
        {"apple", 80, 80, {700, 600}},
        [&] {
            told += "apple ";
            taken = true;
        },
        [&] { return !above && !taken; });
    const struct {
        stage::Point first;
        double pause;
        int taps;
        const char* told;
    } cases[] = {
        {{1200, 300}, 0.5, 1, "apple "},        // on his way to the ladder
        {{1200, 300}, 2, 1, "up down apple "},  // on it
        {{700, 530}, 2, 30, "up down apple "},  // so near that it seems to repeat the first, and without a pause
    };
    for (const auto& [first, pause, taps, expected] : cases) {
        above = taken = false;
        told.clear();
        level.hero->setPosition(200, 840);
        player.run(0.1);
        player.tap(first);
        player.run(pause);
        // Stops as soon as the apple is taken, as further taps on the spot would mean the way up
        // again.
        for (int i = 0; i < taps && !taken; ++i) {
            player.tap({700, 600});
            player.run(0.35);
        }
        // A single tap needs time for the whole trip up and down, which repeated taps have already
        // had in the loop.
        if (taps == 1) player.run(10);
        EXPECT_EQ(told, expected) << pause << " s, " << taps << " taps";
    }
}

TEST_F(WaysTest, AQuickDoubleTapWhileHeIsBusyCountsLikeOne) {
    // The walk to 500 takes 1 s, so the second tap, at 0.6 s at the latest, still finds him busy.
    // Two kept taps must not become two goals.
    for (const double gap : {0.0, 0.1, 0.3}) {
        above = false;
        told.clear();
        level.hero->setPosition(200, 840);
        level.act(go("came", 500));
        player.run(0.3);
        player.tap({700, 300});
        player.run(gap);
        player.tap({700, 300});
        player.run(15);
        EXPECT_EQ(told, "came up ");
        EXPECT_EQ(level.hero->position(), stage::Point(700, 340));
    }
}

TEST_F(WaysTest, WhoComesInThroughADoorStaysThere) {
    // The entry and the way out bear the same name, which ties them together. The tap that brings
    // him out lies on the entry, and it mustn't send him in again.
    level.addEntry(
        "door", {"in", 100, 100, {1200, 800}},
        [this] {
            told += "in ";
            inside = true;
        },
        [this] { return !inside; });
    level.addWay(
        "door", {"out", 1920, 1080, {960, 540}},
        [this] {
            told += "out ";
            inside = false;
        },
        [this] { return inside; });
    player.run(0.1);
    player.tap({1200, 800});
    player.run(3);
    EXPECT_EQ(told, "in ");
    player.tap({1200, 800});
    player.run(8);
    EXPECT_EQ(told, "in out ");
    EXPECT_EQ(level.hero->position(), stage::Point(1200, 840));
}

TEST_F(ActionsTest, WhoIsJustOutMayBeSentBackIn) {
    bool inside = true;
    level.addFloor({{0, 850, 1920, 150}}, way, [&] { return !inside; });
    level.addWay(
        "pipe", {"out", 1920, 1080, {960, 540}},
        [&]() -> stage::Story {
            told += "out ";
            // Set before the pause, so the entry is open while he still looks around. The tap half
            // a second later is a new wish and is kept, unlike a goal that began before he came
            // out.
            inside = false;
            co_await stage::seconds(2);  // he looks around
        },
        [&] { return inside; });
    level.addEntry(
        "pipe", {"in", 100, 100, {1200, 800}},
        [&] {
            told += "in ";
            inside = true;
        },
        [&] { return !inside; });
    player.run(0.1);
    player.tap({300, 300});
    player.run(0.5);
    player.tap({1200, 800});
    player.run(5);
    EXPECT_EQ(told, "out in ");
}

TEST_F(ActionsTest, APictureThatListensToNobodyTakesNoTaps) {
    addClip("gaf_bush", 10);
    level.addFloor({{0, 850, 1920, 150}}, way);
    auto* bush = level.layer("level_areas")->add(getGafMovieClip("gaf_bush"));
    bush->setPosition(900, 870);
    player.run(0.1);
    // The bush lies over the floor but has no listener, so the tap goes through to the floor. Once
    // it listens, it keeps the tap and he stays.
    player.tap({950, 900});
    player.run(4);
    EXPECT_EQ(level.hero->x, 950);
    int taps = 0;
    bush->onTouch([&](const stage::Touch& touch) { taps += touch.phase == stage::TouchPhase::ended; });
    player.tap({920, 900});
    player.run(2);
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(level.hero->x, 950);
}

TEST_F(ActionsTest, NoStoryWaitsForEverForAFrameOfAClipThatWasTaken) {
    addClip("gaf_crone", 60);
    auto* crone = getGafMovieClip("gaf_crone");
    const auto speak = [&]() -> stage::Story {
        crone->playFrom(1);
        co_await frame(crone, 50);
        told += "spoke ";
    };
    level.act(speak());
    player.run(0.5);
    // Takes the clip and keeps it between frames 1 and 10, so the frame 50 that the first story
    // waits for never comes. The wait is given up between 20 and 36 s, with one report, and the
    // story goes on.
    level.owner.play(repeated(crone, 1, 10));
    player.run(20);
    EXPECT_FALSE(level.heroFree());
    player.run(15);
    EXPECT_TRUE(level.heroFree());
    EXPECT_EQ(told, "spoke ");
    EXPECT_EQ(std::ranges::count(stage::troubles(), "story", &stage::Trouble::kind), 1);
}

TEST_F(ActionsTest, WhatWobblesComesBackToItsRestHoweverOftenItsTouched) {
    auto* gear = make<stage::Quad>(10, 10);
    gear->rotation = 1;
    Wobble wobble;
    for (int i = 0; i < 3; ++i) {
        // Started again while it is still tilted. The rest has to remain the 1 from before the
        // first start; taking the present angle for it would turn the gear a little further with
        // each touch.
        wobble.start(gear, 0.2);
        player.run(0.05);
        EXPECT_GT(gear->rotation, 1.02);
    }
    player.run(1);
    EXPECT_EQ(gear->rotation, 1);
    gear->rotation = 2;
    wobble.settle();
    EXPECT_EQ(gear->rotation, 2) << "it had come to rest before";
}

TEST_F(ActionsTest, ATapCountsWhileThePictureScrollsUnderTheFinger) {
    auto* floor = level.addFloor({{0, 850, 900, 150}, {900, 850, 900, 150}}, way);
    player.run(0.1);
    player.press({905, 900});  // on its right part
    // Moves the border between the two parts from 900 to 910, so the finger at 905 lets go on
    // another part than it pressed. Both belong to one floor, and it is still one tap.
    floor->x += 10;
    player.run(0.1);
    player.release({905, 900});  // on the left one
    player.run(3);
    EXPECT_NEAR(level.hero->x, 905, 1);
}

TEST_F(ActionsTest, ATapCountsForWhatOpensUnderTheFinger) {
    level.addFloor({{0, 850, 1920, 150}}, way);
    level.addAction({"lever", 100, 100, {1200, 850}, 200}, [this] { told += "pulled "; });
    player.run(0.1);
    for (const double y : {820, 880}) {  // beside the floor, and on it
        told.clear();
        level.hero->setPosition(900, 840);
        player.run(0.1);
        player.press({1200, y});
        // He was 300 away at the press and is 100 away at the release, with a reach of 200. The
        // lever wins over what lay under the finger at first, and he doesn't walk.
        level.hero->setPosition(1100, 840);
        player.run(0.1);
        player.release({1200, y});
        player.run(1);
        EXPECT_EQ(told, "pulled ");
        EXPECT_EQ(level.hero->x, 1100);
    }
}

TEST_F(ActionsTest, ATapCountsAlsoWhenTheThingGoesOutOfReachUnderTheFinger) {
    level.addFloor({{0, 850, 1920, 150}}, way);
    level.addAction({"lever", 100, 100, {1200, 800}, 200}, [this] { told += "pulled "; });
    level.hero->setPosition(1100, 840);
    player.run(0.1);
    player.tap({200, 900});
    player.run(0.2);
    // He is about 160 away here and 280 at the release, so the press decides. That he stays right
    // of 900 shows that the walk to 200 was given up.
    player.press({1200, 800});
    player.run(0.4);
    player.release({1200, 800});
    player.run(5);
    EXPECT_EQ(told, "pulled ");
    EXPECT_GT(level.hero->x, 900);
}

TEST_F(ActionsTest, WhatHeThinksIsSeenWholeAlsoAtTheEdgeOfTheScreen) {
    addPictures({"sign"});
    const auto* sign = getImage("sign", "texture_atlas");
    stage::Part drawn;
    drawn.names = {"sign"};
    drawn.regions = {&sign->region()};
    // The drawing begins far inside its canvas, so keeping the whole canvas on the screen would
    // move the clip much too far. What counts is the drawn parts, from 240 to 310.
    drawn.x = 300;  // on a canvas that has much room
    addClip("gaf_thought", 60);
    stage::Part left = drawn;
    left.x = 240;
    timelines["gaf_thought"].parts = {left, drawn};
    level.addThings({{"level_areas", "gaf_thought"}});
    level.keepBesideHero("thought", {-275, -400});
    const auto* thought = level.clip("thought");
    const auto seenAt = [&](double x) {
        level.hero->x = x;
        player.run(0.05);
        return thought->toRoot({300, 0}).x;
    };
    EXPECT_EQ(seenAt(900), 925);
    // Beside him the clip would begin at 20 - 275 = -255 and its left part at -15. It is pushed to
    // the right until that part is 10 from the edge, which puts the other one at 70.
    EXPECT_EQ(seenAt(20), 70);
    EXPECT_EQ(seenAt(1900), 1900) << "10 wide, and as far from the edge";
    EXPECT_EQ(seenAt(2100), 2125) << "with him, where nobody sees him";
}

TEST_F(ActionsTest, ASoundMayBeForgottenOrKeptAfterItsEnd) {
    auto click = std::make_shared<stage::Sound>();
    // 4410 frames are a tenth of a second, and 8820 samples make two channels. So it still plays
    // after 0.05 s and is over after 0.55 s.
    click->length = 4410;
    click->samples.resize(8820);
    click->ready = click->length;
    level.assetsManager.addAsset("click", {.sound = click});
    const PlayedSound sound = playSound("click");
    player.run(0.05);
    EXPECT_TRUE(sound.playing());
    player.run(0.5);
    EXPECT_FALSE(sound.playing());
    // The handle outlives the sound. Stopping or silencing it now has nothing to act on and must
    // pass without harm, also in the ticks that follow.
    sound.stop();
    silence(sound);
    player.run(0.5);
}

}  // namespace
