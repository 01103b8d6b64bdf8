#include "../wholelevel.h"
#include "stage/random.h"

#include <array>

namespace {

constexpr double patience = 60;
constexpr stage::Point leftBank{600, 520}, onBridge{960, 640}, rightBank{1500, 820}, nearExit{1800, 830};
constexpr std::array melody{1, 3, 5, 6, 4, 2};

struct Level11 : WholeLevel {
    Level11() : WholeLevel("level11") { stage::fixRandom(0.5); }
    ~Level11() override { stage::fixRandom(-1); }

    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)) << what; }
    bool open(const char* what) {
        const auto* area = player.find(what);
        return area && area->shown() && area->touchable;
    }
    void walk(stage::Point to) {
        ASSERT_TRUE(player.waitFor([&] { return open("floor"); }, patience, "the hero"));
        player.tap(to);
        player.run(4);
    }
    void beginFight() {
        walk(leftBank);
        act("bridge");
        ASSERT_TRUE(player.waitFor([&] { return open("shield"); }, patience, "the magic form"));
    }
    /// A ball, until it has landed and the next one is ready.
    void shoot(const char* what) {
        act(what);
        player.run(3.6);
    }

    void wakeButterfly() {
        shoot("butterfly");
        EXPECT_FALSE(open("butterfly"));
    }
    void singMelody() {
        shoot("music_activator");
        player.run(5);
        for (const int stone : melody) {
            act(("stone" + std::to_string(stone)).c_str());
            player.run(1.2);
        }
    }
    void waitForPeace() {
        EXPECT_TRUE(player.waitFor([&] { return open("shield"); }, patience, "the rune"));
        player.run(3);
    }
};

TEST_F(Level11, IsPlayedToItsEnd) {
    startAlone();
    EXPECT_FALSE(open("bridge"));
    beginFight();
    shoot("shield");
    wakeButterfly();
    singMelody();
    waitForPeace();
    expectEnd();
}

}  // namespace
