#include "../wholelevel.h"
#include "play.h"

#include <random>

namespace {

using Level12_1 = Played<Level12_1Play>;

TEST_F(Level12_1, IsPlayedToItsEndAfterTheWholeFilm) {
    startAlone();
    leave();
    expectEnd(patience);
}

TEST_F(Level12_1, IsPlayedInTheMenusWithAllThatCanBeTried) {
    startInMenus();
    player.usesFinger = true;
    act("button_skip", 30);
    walk({1230, 960});  // the butterfly flies off
    for (int i = 0; i < 2; ++i) {
        walk({1600, 960});
        EXPECT_TRUE(player.tap("stones", patience));
        player.run(1);
    }
    leave();
    expectEnd(patience);
}

/// Careless taps anywhere, and the way home stays open.
TEST_F(Level12_1, IsFinishedFromWhereverCarelessTapsHaveLed) {
    startAlone();
    act("button_skip", 30);
    waitForFloor({"meadow"});
    std::mt19937 random(121);
    for (int i = 0; i < 1500 && told.empty(); ++i) {
        player.usesFinger = i % 200 < 100;
        // The way out itself is left for the end.
        player.tap({static_cast<double>(300 + random() % 1620), static_cast<double>(random() % 1080)});
        player.run(0.3);
    }
    player.run(15);
    leave();
    expectEnd(patience);
}

}  // namespace
