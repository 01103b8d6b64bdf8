#include "../hosted.h"
#include "../playedlevel.h"
#include "stage/clip.h"

#include <random>

namespace {

constexpr stage::Point atReader{500, 900}, atLockers{700, 900}, atPoster{1200, 900};

struct Machines : Hosted {
    static void SetUpTestSuite() { layOutGame("level4_2"); }
    void SetUp() override {
        const LevelData data{.runType = "app"};
        start(LevelModule::open(stage::Module::open("level4_2_machines")), &data);
        ASSERT_TRUE(waitForState("gameplay_phase", "game", 30));
        player.run(2);
    }
    void walk(stage::Point to, double seconds = 8) {
        player.tap(to);
        player.run(seconds);
    }
    void pic(const std::string& n) { player.picture("/tmp/o_" + n + ".png"); }
    void on(const char* n, double run = 1) {
        EXPECT_TRUE(player.tap(n, 10)) << n;
        player.run(run);
    }
    stage::Player eyes{stage, true};
};

TEST_F(Machines, Look) {
    pic("start");
    on("card_reader", 1); pic("card");
    walk(atLockers);
    on("lockers"); pic("lockers");
    on("locker_6", 1); pic("console6");
    on("code_wheel_2", 0.4); pic("wheel");
    for (int i = 0; i < 2; ++i) on("code_wheel_2", 0.4);
    on("code_wheel_3", 0.4); pic("code");
    player.run(1); pic("open6");
    on("locker_6", 3); pic("mask");
    player.tap({200, 300}); player.run(1);
    pic("room");
    walk(atPoster); on("poster"); pic("poster");
    walk({300, 900}, 10);
    on("card_reader", 2); pic("sensor");
    player.run(4);
    walk({300, 900}, 3);
    on("next_floor", 2);
    pic("farm");
    walk({900, 700}, 6);
    on("farm_console"); pic("farmconsole");
    on("farm_light", 1); on("farm_button", 3); pic("violet");
    on("farm_water", 1); pic("water");
    walk({1400, 700}, 6);
    on("mushrooms", 1); pic("pick"); player.run(3); pic("picked");
    walk({300, 700}, 10);
    on("next_floor", 2); pic("factory");
    walk({1650, 970}, 10);
    on("conveyor", 1); pic("conveyor");
    on("choose_mushroom_violet", 0.2); player.run(1); pic("thrown");
    on("blue_portal", 3); pic("forest1"); player.run(3); pic("forest2"); player.run(8); pic("forest3");
    player.run(24); pic("longing");
    on("duck", 1); pic("duck");
    on("orange_portal", 2); pic("leaving"); player.run(6); pic("back");
    EXPECT_EQ(troubles(), "");
}

}  // namespace
