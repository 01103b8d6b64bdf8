#include "../wholelevel.h"
#include "stage/random.h"

namespace {

constexpr double patience = 60;
constexpr stage::Point atRiver{1060, 690}, beyondRiver{700, 560}, nearHerbalist{480, 500}, nearExit{200, 470};

struct Level13 : WholeLevel {
    Level13() : WholeLevel("level13") { stage::fixRandom(0.5); }
    ~Level13() override { stage::fixRandom(-1); }

    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)) << what; }
    void walk(stage::Point to) {
        const auto free = [&] {
            const auto* floor = player.find("floor");
            return floor && floor->shown() && floor->touchable;
        };
        ASSERT_TRUE(player.waitFor(free, patience, "the hero"));
        player.tap(to);
        player.run(4);
    }
    double heroX() { return player.find("hero")->x; }
};

TEST_F(Level13, IsPlayedToItsEnd) {
    startAlone();
    walk(beyondRiver);
    EXPECT_GT(heroX(), 1100) << "he waits for the bridge";
    walk(beyondRiver);
    walk(nearHerbalist);
    EXPECT_EQ(player.find("travnica_bag"), nullptr);
    walk(nearExit);
    act("exit");
    expectEnd();
}

TEST_F(Level13, IsPlayedInTheMenusWithTheSecretTheHerbalistAndTheBear) {
    startInMenus();
    walk(atRiver);
    EXPECT_TRUE(player.tap("bear", patience));
    walk(beyondRiver);
    walk(nearHerbalist);
    act("herbalist");
    player.run(1);
    EXPECT_FALSE(player.find("floor")->touchable) << "he listens";
    walk(nearHerbalist);
    EXPECT_FALSE(player.find("herbalist")->touchable) << "she has told all";
    player.tap(stage::Point{441 - 20, 330});
    player.run(2);
    walk(nearExit);
    act("exit");
    expectEnd();
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"travnica_bag"});
}

}  // namespace
