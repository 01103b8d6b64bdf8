/*
 * Tests level 8 in three ways: the tile solver alone on every deal, the level by fixed scripts,
 * and the level under random taps. The scripts know what state they're in. Level8Wanderer doesn't,
 * so its helpers try one thing after another and go on with what can be tapped. They watch `told`,
 * which is empty until the level reports something, and stop tapping once it's filled.
 */
#include "../wholelevel.h"
#include "play.h"

#include <array>
#include <numeric>
#include <random>

namespace {

using Level8 = Played<Level8Play>;

TEST(RuneTiles, CanBePutRightFromEveryDeal) {
    const RuneSolver solver;
    // next_permutation reaches all 9! = 362880 orders only when it starts from the sorted one. The
    // do loop takes in that first order too, the finished picture.
    std::array<int, TileBoard::tiles> order{};
    std::iota(order.begin(), order.end(), 0);
    int deals = 0, failures = 0;
    do {
        TileBoard board;
        for (int tile = 0; tile < TileBoard::tiles; ++tile)
            board.at[static_cast<std::size_t>(tile)] = TileBoard::home(order[static_cast<std::size_t>(tile)]);
        solver.solve(board);
        // Adds 1 for an unsolved board. Counting gives one message at the end instead of one for
        // each failed deal.
        failures += !board.isSolved();
        ++deals;
    } while (std::ranges::next_permutation(order).found);
    EXPECT_EQ(deals, 362880);
    EXPECT_EQ(failures, 0);
}

TEST_F(Level8, IsPlayedToItsEnd) {
    startAlone();
    play();
    expectEnd();
}

TEST_F(Level8, TheScreenStaysAwakeForACallWhateverTheHeroDoes) {
    startAlone();
    useSwitches({1, 2, 3});
    walk(atComputer);
    walk(besideComputer);
    act("call_accept");
    player.tap(atSwitches);  // he's away before the professor is seen
    player.run(5);
    EXPECT_FALSE(player.find("sleeping_screen")->visible);
}

TEST_F(Level8, IsPlayedInTheMenusInAnotherOrder) {
    startInMenus();
    player.usesFinger = true;
    useSwitches({3, 1, 2});
    walk(atComputer);
    act("call_reject");
    act("call_reject");
    act("folder_runi");
    act("thumbnail_5");
    act("window_button_close_2");
    act("window_button_close_1");
    act("call_accept");
    install(false);
    solveRunes();
    bringCrystal();
    walk(sleepingScreen);
    act("call_reject");  // with the program still open
    act("call_accept");
    player.run(60);
    walk({780, 950});
    act("touch_obelisk");
    expectEnd();
}

/// Finds its way to the end from wherever careless taps have led.
struct Level8Wanderer : Level8 {
    // The fixed seed makes mt19937 give the same numbers in every run, so a failure can be
    // repeated with the same standard library.
    std::mt19937 dice{8};
    double chance() { return std::uniform_real_distribution<>(0, 1)(dice); }
    stage::Point anywhere() { return {chance() * stage::designWidth, chance() * stage::designHeight}; }

    void tapAnywhere(int taps) {
        // Each round changes the way of pointing, so both are used in turn.
        player.usesFinger = !player.usesFinger;
        for (int i = 0; i < taps && told.empty(); ++i) {
            // About one in five is a drag between two random points, the others are taps.
            chance() < 0.2 ? player.drag(anywhere(), anywhere()) : player.tap(anywhere());
            player.run(chance());
        }
    }
    bool useIfPossible(const char* what) {
        if (!told.empty() || !player.tap(what)) return false;
        player.run(4);
        return true;
    }
    void goTo(stage::Point to) {
        // The end of the level ends this wait too. `told` is asked first, so the floor isn't
        // looked up any more once the end has come.
        player.waitFor([&] { return !told.empty() || player.find("floor")->touchable; }, patience, "the hero");
        if (!told.empty()) return;
        player.tap(stage::Point{40, 1040});  // beside what may have been opened
        player.run(4);
        player.tap(to);
        player.run(7);
    }
    // Uses one thing at most and returns, so that the next call looks at the screen afresh. The
    // order matters: windows are closed only if nothing before them could be used.
    bool useScreen() {
        for (const char* what : {"advert_close", "call_accept", "install_finish", "install_next"})
            if (useIfPossible(what)) return true;
        const auto* puzzle = player.find("rune_puzzle");
        // The tiles are left alone while the object two levels above them is turned.
        if (puzzle && puzzle->shown() && player.find("tile_1")->parent()->parent()->rotation == 0) {
            solveRune();
            player.run(20);
            return true;
        }
        for (const char* what : {"dir_install_arch", "dir_minigame", "window_button_close_2", "window_button_close_1"})
            if (useIfPossible(what)) return true;
        return false;
    }

    /// Things that may bring the story on.
    void step() {
        goTo(atComputer);
        for (int i = 0; i < 8; ++i) useScreen();
        goTo({800, 930});
        for (const char* what : {"touch_obelisk", "crystal_socket", "use_switch_1"}) useIfPossible(what);
        goTo({1250, 870});
        for (const char* what : {"use_switch_2", "use_switch_3", "rabbit_with_crystal"}) useIfPossible(what);
    }
};

TEST_F(Level8Wanderer, FindsTheEndAfterAnyTaps) {
    startAlone();
    player.run(9);
    // At most 60 rounds of 100 random taps, 6000 in all, with one step() after each round to bring
    // the story on.
    for (int i = 0; i < 60 && told.empty(); ++i) {
        tapAnywhere(100);
        if (told.empty()) step();
    }
    EXPECT_EQ(told, "level_complete: level8");
}

}  // namespace
