#include "../wholelevel.h"
#include "play.h"

namespace {

using Level11 = Played<Level11Play>;

TEST_F(Level11, IsPlayedToItsEnd) {
    startAlone();
    play();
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
    sing({1, 3, 2, 3, 1, 3, 5});
    shoot("music_activator");
    EXPECT_FALSE(canUse("stone1")) << "the melody plays";
    sing({1, 3, 5, 6, 4, 2});
    EXPECT_TRUE(canUse("butterfly")) << "the other puzzles go on";
    wakeButterfly();
    waitForPeace();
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
    shootAt(*dot(3), 5);
    EXPECT_EQ(dot(1)->alpha, 0);
    EXPECT_EQ(dot(3)->alpha, 1) << "it was hit while the lights were still shown";
    shoot("tree_activator", 2.8);
    EXPECT_EQ(dot(1)->alpha, 1) << "another ball shows the lights again";
    shootAt(*dot(2), 5);
    EXPECT_EQ(dot(1)->alpha, 0);
    EXPECT_EQ(dot(2)->alpha, 1) << "the one that's hit stays";
    player.key(stage::key::escape);
    EXPECT_TRUE(player.waitFor([&] { return !dot(1)->shown(); }, 30, "the lost round")) << "it goes on under the menu";
    player.key(stage::key::escape);
    player.run(1);
    rememberTree();
    waitForPeace();
    driveOut();
    expectEnd();
}

}  // namespace
