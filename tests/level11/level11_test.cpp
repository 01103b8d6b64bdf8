/*
 * Plays the fight of level 11 to its end in three ways: plainly, with hasty taps, and from the
 * menus with mistakes. The two longer tests solve the same four puzzles in different orders and
 * look in between at what the level keeps of waiting shots, lost rounds and hits. Both call
 * waitForPeace between puzzles, so that one can't disturb the checks of the next.
 */
#include "../wholelevel.h"
#include "play.h"

namespace {

using Level11 = Played<Level11Play>;

TEST_F(Level11, IsPlayedToItsEnd) {
    startAlone();
    play();
    expectEnd();
}

TEST_F(Level11, IsPlayedByOneWhoTapsFast) {
    constexpr stage::Point noLight{1400, 60};
    const auto guess = [&](int taps) {
        for (int i = 0; i < taps; ++i) {
            player.tap(noLight);
            player.run(0.2);
        }
    };
    // Balls that she begins to cast from now on, until she rests.
    const auto shots = [&] {
        // Counts the moments when the casting turns visible within 600 ticks, or ten seconds. A
        // ball already in her hands isn't counted: seen as 1, 1, 0, 0, 1 it makes one.
        const auto* cast = player.find("casting");
        int count = 0;
        for (int tick = 0, before = cast->visible; tick < 600; ++tick, player.run(1 / 60.0))
            count += !std::exchange(before, cast->visible) && cast->visible;
        return count;
    };
    startAlone();
    beginFight();
    guess(12);
    shoot("butterfly", 3.6);
    EXPECT_FALSE(canUse("butterfly")) << "another target is her next shot";
    waitForPeace();

    chargeTree();
    player.run(4);
    // Forty wrong taps in eight seconds are far more than she can cast; the three right ones after
    // them must still be in time.
    guess(40);
    for (int i = 1; i <= 3; ++i) shootAt(*dot(i), 0.2);
    EXPECT_TRUE(player.waitFor([&] { return !dot(1)->shown(); }, 12, "the round")) << "old guesses don't hold it up";
    player.run(2);
    chargeTree();
    ASSERT_TRUE(player.waitFor([&] { return dot(4)->shown(); }, 1, "the second round"));
    player.run(4);
    // The first light stays dark while the round can be won, so its alpha tells when the round is
    // lost. The limit is 200 taps, or 40 seconds.
    for (int i = 0; i < 200 && dot(1)->alpha == 0; ++i) guess(1);  // until the lights wither
    EXPECT_LE(shots(), 1) << "those that waited ended with the lost round";
    chargeTree();
    remember(4);
    chargeTree();
    player.run(4);
    guess(3);
    for (int i = 1; i <= 5; ++i) shootAt(*dot(i), 0.05);
    EXPECT_TRUE(player.waitFor([&] { return !dot(1)->shown(); }, 13, "the last round")) << "all five wait";
    player.run(6);
    waitForPeace();

    for (int i = 0; i < 20; ++i) shoot("mushrooms", 0.2);
    EXPECT_LE(shots(), 1) << "only the last tap waits";
    catchMushrooms();
    waitForPeace();

    // Thirty taps on one stone must not push out the six notes that follow, which are the whole
    // melody.
    for (int i = 0; i < 30; ++i) shoot("stone2", 0.02);
    for (const int stone : {1, 3, 5, 6, 4, 2}) shoot("stone" + std::to_string(stone), 0.02);
    player.run(2.5);
    EXPECT_FALSE(canUse("music_activator")) << "the whole melody waits, and no more";
    waitForPeace();
    driveOut();
    expectEnd();
}

/// The other way round, with wrong notes, a round that's lost, and the bear.
TEST_F(Level11, IsPlayedInTheMenusWithAllThatCanBeTried) {
    startInMenus();
    player.usesFinger = true;
    beginFight();
    for (int ball = 0; ball < 8; ++ball) {
        shoot("bear");
        player.run(14);
    }
    // 1 3 agrees with the melody 1 3 5 6 4 2, then 2 is wrong, and the closing 1 3 5 is a right
    // beginning left unfinished. After the activator the melody is sung from its start.
    sing({1, 3, 2, 3, 1, 3, 5});
    shoot("music_activator");
    EXPECT_FALSE(canUse("stone1")) << "the melody plays";
    sing({1, 3, 5, 6, 4, 2});
    EXPECT_TRUE(canUse("butterfly")) << "the other puzzles go on";
    wakeButterfly();
    waitForPeace();
    // Waiting for none and then for one catches a mushroom as it rises, with its whole time still
    // ahead.
    EXPECT_TRUE(player.waitFor([&] { return !standingMushroom(); }, 20, "none")) << "the next one stands long enough";
    EXPECT_TRUE(player.waitFor([&] { return standingMushroom(); }, 20, "a mushroom"));
    player.run(0.5);
    player.tap({1545, 813});
    player.run(3.6);
    EXPECT_TRUE(player.find("mushroom3")) << "a ball at the marker hits, and calls others";
    EXPECT_TRUE(player.waitFor([&] { return !standingMushroom(); }, 20, "none"));
    EXPECT_TRUE(player.waitFor([&] { return standingMushroom(); }, 20, "a mushroom"));
    player.run(4);
    shootAt(*standingMushroom());
    EXPECT_TRUE(player.find("mushroom4")) << "it stands until the ball is there, however late";
    catchMushrooms();
    waitForPeace();
    chargeTree();
    EXPECT_TRUE(player.waitFor([&] { return dot(3)->alpha == 1; }, 4, "the last light"));
    // Hit before the lights have gone out, the third must stay lit when the first goes dark.
    shootAt(*dot(3), 5);
    EXPECT_EQ(dot(1)->alpha, 0);
    EXPECT_EQ(dot(3)->alpha, 1) << "it was hit while the lights were still shown";
    shoot("tree_activator", 2.8);
    EXPECT_EQ(dot(1)->alpha, 1) << "another ball shows the lights again";
    shootAt(*dot(2), 5);
    EXPECT_EQ(dot(1)->alpha, 0);
    EXPECT_EQ(dot(2)->alpha, 1) << "the one that's hit stays";
    player.key(stage::key::escape);
    // The menu is open during this wait, so the round can only be lost if the level's time runs
    // on.
    EXPECT_TRUE(player.waitFor([&] { return !dot(1)->shown(); }, 30, "the lost round")) << "it goes on under the menu";
    player.key(stage::key::escape);
    player.run(1);
    rememberTree();
    waitForPeace();
    driveOut();
    expectEnd();
}

}  // namespace
