#include "../hosted.h"

namespace {

struct Level1 : Hosted {
    void look(const char* name) { player.picture(std::string("/tmp/l1_") + name + ".png"); }
    bool waitForHero(double seconds = 20) {
        return player.waitFor([&] { return player.find("floor")->touchable; }, seconds, "the hero");
    }
    void walkTo(double x) {
        player.tap({x, 1000});
        player.run(0.1);
        EXPECT_TRUE(player.waitFor([&] { return !player.find("hero_moves"); }, 10, "the walk"));
    }
};

TEST_F(Level1, Look) {
    look("x");
    const LevelData data{.secretsInfo = {"med_bot"}, .runType = "app"};
    start(LevelModule::open("level1"), &data);
    ASSERT_TRUE(player.waitFor([&] { return player.find("button_skip"); }, 10, "film"));
    ASSERT_TRUE(player.tap("button_skip"));
    ASSERT_TRUE(waitForState("gameplay_phase", "game"));
    player.run(17);
    EXPECT_TRUE(player.tap("open_capsule"));
    ASSERT_TRUE(waitForHero(50));
    player.run(3);
    player.tap({1400, 1000});
    player.run(6);
    EXPECT_TRUE(player.tap("down_2"));
    player.run(1.2);
    EXPECT_TRUE(player.tap("down_2"));
    player.run(82); look("e1"); player.run(2.5); look("e2"); player.run(2.5); look("e3");
    player.run(3);
    EXPECT_TRUE(player.tap("knock_3"));
    player.run(0.4); look("e4");
    ASSERT_TRUE(waitForHero());
    player.run(12); look("e5");
    EXPECT_TRUE(player.tap("key"));
    player.run(2.0); look("e6");
    player.run(1); look("e7");
    ASSERT_TRUE(waitForHero());
    player.run(3); look("e8");
    EXPECT_TRUE(player.tap("exit"));
    ASSERT_TRUE(waitForHero());
    player.run(4);
    EXPECT_TRUE(player.tap("exit"));
    player.run(1.7); look("e9");
    EXPECT_EQ(troubles(), "");
}

}  // namespace
