/*
 * Plays the level once without the herbalist's bag and once with it and the bear, and checks that
 * the bag counts as a secret.
 */
#include "../wholelevel.h"
#include "play.h"

#include <vector>

namespace {

using Level13 = Played<Level13Play>;

TEST_F(Level13, IsPlayedToItsEnd) {
    startAlone();
    walk(beyondRiver);
    // The walk aims at x 700, so above 1100 he's still on the near side.
    EXPECT_GT(heroX(), 1100) << "he waits for the bridge";
    walk(beyondRiver);
    walk(nearHerbalist);
    EXPECT_EQ(player.find("travnica_bag"), nullptr);
    leave();
    expectEnd();
}

TEST_F(Level13, IsPlayedInTheMenusWithTheSecretTheHerbalistAndTheBear) {
    startInMenus();
    walk(atRiver);
    EXPECT_TRUE(player.tap("bear", patience));
    walk(beyondRiver);
    walk(nearHerbalist);
    takeBag();
    leave();
    expectEnd();
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"travnica_bag"});
}

}  // namespace
