/*
 * Plays level3 to its end by mouse and by finger and tries what lies off the straight way: pollen
 * at the wrong moment, the key fetched from the branch, a call back from the liana, gears that
 * don't fit. Level3Play supplies the steps and the waits for the hero and the owl. Clips are
 * judged by frame, visibility or alpha.
 */
#include "../wholelevel.h"
#include "play.h"

namespace {

using Level3 = Played<Level3Play>;

TEST_F(Level3, IsPlayedToItsEnd) {
    startAlone();
    player.run(2);
    // The opening plays through here, whereas play skips it; hence the limit of its own.
    waitForFloor({"floor"}, openingTime);
    getKey();
    act("key");
    mendGears();
    act("lift");
    expectEnd(patience);
}

TEST_F(Level3, TheOwlDropsTheKeyOnlyWhenPollenReachesIt) {
    startAlone();
    skipOpening();
    climbUp();
    ASSERT_TRUE(player.waitFor([&] { return clip("owl")->currentFrame() == 404; }, owlTime, "the owl"));
    // It may fly back into the last of the pollen, but not before.
    act("flower");
    ASSERT_TRUE(player.waitFor([&] { return clip("flower_pollen")->visible; }, patience, "pollen"));
    player.run(1);
    // Below 473 the owl hasn't got past 472, one of the frames at which owlSitsLeft finds it
    // sitting, so the pollen shed from frame 404 on hasn't made it drop the key.
    EXPECT_LT(clip("owl")->currentFrame(), 473);
    EXPECT_FALSE(player.find("key")->touchable);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level3, TobrinComesDownFromTheBranchForTheKey) {
    startAlone();
    skipOpening();
    sprinkleOwl();
    act("key_from_above");
    act("panel");
    openBoard(1);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level3, TheOwlRemindsTobrinOfTheKey) {
    startAlone();
    skipOpening();
    // Each thought must be gone before the next owl is tapped, or the first would pass for the
    // second.
    const auto thinks = [&](const char* owl) {
        ASSERT_TRUE(player.waitFor([&] { return player.find(owl)->touchable; }, owlTime, owl));
        act(owl);
        player.run(0.5);
        EXPECT_TRUE(clip("tobrin_buble_key")->visible) << owl;
        ASSERT_TRUE(player.waitFor([&] { return !clip("tobrin_buble_key")->visible; }, patience, "the thought"));
    };
    thinks("owl_on_left");
    thinks("owl_on_right");
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level3, ATapOnThePanelLeadsDownFromTheBranchToIt) {
    startAlone();
    skipOpening();
    climbUp();
    player.run(3);
    player.tap({1250, 690});
    EXPECT_TRUE(player.waitFor([&] { return clip("tobrin_buble_key")->visible; }, patience, "the thought"));
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level3, TheLianaIsClimbedFromItsEnd) {
    startAlone();
    skipOpening();
    goFor("liana_end");
    player.run(1);
    waitForHero("branch");
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level3, WhoIsCalledBackFromTheLianaStillGetsTheHint) {
    startAlone();
    skipOpening();
    goFor("go_up");
    player.run(0.5);
    // Calls him away half a second after he was sent up; the hint must come all the same and be
    // fully opaque.
    player.tap({200, 850});
    ASSERT_TRUE(player.waitFor([&] { return clip("help_bubble")->visible; }, 130, "the hint"));
    EXPECT_EQ(clip("help_bubble")->alpha, 1);
}

TEST_F(Level3, GearsGoOnlyWhereTheyFit) {
    startAlone();
    skipOpening();
    getKey();
    act("panel");  // he takes the key along
    act("panel");
    auto* board = openBoard(1);
    auto *small = board->find("small_1"), *medium = board->find("medium_1");
    const stage::Point home = small->position(), mediumHome = medium->position();
    const auto& points = gearBoards[0].points;
    const auto drag = [&](stage::DisplayObject* gear, stage::Point to) {
        player.drag(board->toRoot(gear->position()), board->toRoot(to));
    };
    // The mouse goes first, then the finger, on the same board. Let go 33 off the point, the small
    // gear returns home under the mouse but snaps in under the finger, which may be less exact. So
    // the medium gear finds points[1] free in the first round and taken in the second. Both rounds
    // end with it at home.
    for (const bool finger : {false, true}) {
        player.usesFinger = finger;
        player.tap(board->toRoot(home));
        player.run(0.1);
        EXPECT_NE(small->rotation, 0) << "it's loose";
        player.run(1);
        EXPECT_EQ(small->rotation, 0);
        drag(small, points[1] - stage::Point{33, 0});
        EXPECT_EQ(small->position(), finger ? points[1] : home);
        drag(medium, points[1]);
        EXPECT_EQ(medium->position(), finger ? mediumHome : points[1]);
        drag(medium, {300, 0});
        EXPECT_EQ(medium->position(), mediumHome);
    }
    player.tap(board->toRoot({0, 300}));
    player.run(1);
    EXPECT_TRUE(board->shown());
    player.tap(besideConsole);
    player.run(1);
    EXPECT_FALSE(board->shown());
    act("panel");
    // The small gear still sits where the finger round left it: closing the board keeps the gears
    // in place.
    EXPECT_EQ(openBoard(1)->find("small_1")->position(), points[1]);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level3, IsPlayedInTheMenusWithAFingerAndAllThatIsPleasant) {
    startInMenus();
    player.usesFinger = true;
    skipOpening();
    goFor("flower_from_below");
    player.run(3);
    EXPECT_TRUE(clip("help_bubble")->visible) << "the liana leads there";
    player.tap({1270, 860});
    player.run(7);
    act("panel");
    player.run(0.5);
    EXPECT_TRUE(clip("tobrin_buble_key")->visible);
    act("shaft");
    player.run(1);
    waitForHero();
    getKey();
    act("panel");  // with the key
    mendGears();
    act("lift");
    expectEnd(patience);
}

}  // namespace
