#include "../wholelevel.h"

#include <random>

namespace {

constexpr double patience = 90;

struct Level12_1 : WholeLevel {
    Level12_1() : WholeLevel("level12_1") {}

    bool free() const { return player.find("meadow") && player.find("meadow")->touchable; }
    void walk(stage::Point to) {
        ASSERT_TRUE(player.waitFor([&] { return free(); }, patience, "the hero"));
        player.tap(to);
        player.run(7);
    }
    void leave() {
        walk({250, 960});
        EXPECT_TRUE(player.tap("exit", patience));
        expectEnd(patience);
    }
};

TEST_F(Level12_1, IsPlayedToItsEndAfterTheWholeFilm) {
    startAlone();
    leave();
}

TEST_F(Level12_1, IsPlayedInTheMenusWithAllThatCanBeTried) {
    startInMenus();
    player.usesFinger = true;
    EXPECT_TRUE(player.tap("button_skip", 30));
    walk({1230, 960});  // the butterfly flies off
    for (int i = 0; i < 2; ++i) {
        walk({1600, 960});
        EXPECT_TRUE(player.tap("stones", patience));
        player.run(1);
    }
    leave();
}

/// Careless taps anywhere, and the way home stays open.
TEST_F(Level12_1, IsFinishedFromWhereverCarelessTapsHaveLed) {
    startAlone();
    EXPECT_TRUE(player.tap("button_skip", 30));
    ASSERT_TRUE(player.waitFor([&] { return free(); }, patience, "the hero"));
    std::mt19937 random(121);
    for (int i = 0; i < 1500 && told.empty(); ++i) {
        player.usesFinger = i % 200 < 100;
        // The way out itself is left for the end.
        player.tap({static_cast<double>(300 + random() % 1620), static_cast<double>(random() % 1080)});
        player.run(0.3);
    }
    player.run(15);
    leave();
}

}  // namespace
