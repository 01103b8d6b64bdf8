/*
 * Plays level 8 from the switches over the computer, the runes and the crystal to the obelisk. The
 * errands on the computer's screen don't walk, so the hero has to be at the computer before
 * install() and solveRunes(). solveRune() links the screen to RuneSolver: it turns the pieces'
 * positions into a board, lets the solver plan on it, and carries out the plan as drags.
 */
#pragma once

#include "../levelplay.h"
#include "runesolver.h"

struct Level8Play : LevelPlay {
    static constexpr const char* level = "level8";
    static constexpr stage::Point atComputer{430, 900}, besideComputer{680, 930}, atSwitches{1250, 950},
        sleepingScreen{400, 480};

    explicit Level8Play(stage::Player& player) : LevelPlay(player, 90) {}

    void walk(stage::Point to) {
        waitForFloor({"floor"});
        player.tap(to);
        player.run(6);
    }

    /// Reads the pieces from the screen, and drags them one by one.
    void solveRune() {
        const RuneSolver solver;
        TileBoard board;
        const auto* first = player.find("tile_1");
        ASSERT_TRUE(first);
        const auto* grid = first->parent();
        constexpr double cell = 52.5;
        // Column 2 and row 2 lie at the grid's origin: column 0 is at x = -105, column 3 at 52.5.
        const auto placeOf = [&](int at) {
            return grid->toRoot({(at % TileBoard::side - 2) * cell, (at / TileBoard::side - 2) * cell});
        };
        for (int tile = 0; tile < TileBoard::tiles; ++tile) {
            // The order of the children gives the tile's number, wherever the piece lies.
            const auto* piece = grid->children()[static_cast<std::size_t>(tile)];
            // The reverse of placeOf(). Rounding takes up small deviations: x = 52.4 gives 2.998,
            // which must become column 3 and not 2.
            board.at[static_cast<std::size_t>(tile)] =
                static_cast<int>(std::lround(piece->y / cell + 2)) * TileBoard::side +
                static_cast<int>(std::lround(piece->x / cell + 2));
        }
        // solve() plays `board` to its end while it plans, so the copy has to be made before. It
        // then follows the drags, so that each starts where its piece lies by then. An empty plan
        // drags nothing.
        TileBoard moving = board;
        for (const auto& [tile, to] : solver.solve(board)) {
            player.drag(placeOf(moving.at[static_cast<std::size_t>(tile)]), placeOf(to));
            player.run(0.1);
            moving.move(tile, to);
        }
    }
    void useSwitches(std::initializer_list<int> order) {
        for (const int n : order) {
            // Switches 2 and 3 are both used from the same spot.
            walk(n == 1 ? stage::Point{800, 1010} : atSwitches);
            act("use_switch_" + std::to_string(n));
        }
    }
    // Refusing means four more taps between the two install_next; otherwise an advert has to be
    // closed at the end.
    void install(bool refuseAdverts) {
        act("dir_install_arch");
        player.run(1);
        act("install_next");
        if (refuseAdverts)
            for (int box = 1; box <= 4; ++box) act("advert_" + std::to_string(box));
        act("install_next");
        act("install_finish");
        if (!refuseAdverts) act("advert_close");
    }
    void solveRunes() {
        act("dir_minigame");
        for (int rune = 1; rune <= 3; ++rune) {
            // solveRune() reads the positions once and then drags blindly, so the pieces have to
            // be at rest before it starts.
            player.run(20);
            solveRune();
        }
        player.run(10);  // he watches what the last one does
    }
    void bringCrystal() {
        walk({1340, 920});
        act("rabbit_with_crystal");
        walk({780, 1030});
        act("crystal_socket");
    }

    void play() {
        useSwitches({1, 2, 3});
        walk(atComputer);
        act("call_accept");
        install(true);
        solveRunes();
        bringCrystal();
        walk(atComputer);
        act("call_accept");
        // The call's end isn't watched; it's given a fixed time.
        player.run(60);
        walk({780, 950});
        act("touch_obelisk");
    }
};
