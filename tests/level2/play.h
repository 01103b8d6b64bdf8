/*
 * Steps for playing level2, which its tests combine freely and play runs in order. walk and act
 * move the hero, open finds the board that a console shows, and solve reads each pipe's turn from
 * its rotation on the screen. In play throwLever comes first, then the two rooms, and leave last.
 */
#pragma once

#include "../levelplay.h"
#include "game/level2/scene.h"

#include <numbers>

struct Level2Play : LevelPlay {
    static constexpr const char* level = "level2";
    using Board = MinigameN;

    static constexpr stage::Point atLever{850, 1000}, atLeftLift{700, 1000}, atRightLift{1100, 1000},
        atTerminal{1400, 1000}, atExit{1600, 1000}, atRightLiftAbove{1250, 450}, atRightConsole{1600, 450},
        besideTheBoard{100, 900};

    explicit Level2Play(stage::Player& player) : LevelPlay(player, 20) {}

    // Nothing confirms the arrival; the 4 seconds after the tap have to cover the way.
    void walk(stage::Point to) {
        player.run(1);
        player.tap(to);
        player.run(4);
    }
    void throwLever() {
        waitForFloor({"floor"});
        walk(atLever);
        act("battery");
        act("lever");
    }
    stage::Container* open(const scene::UpperRoom& room) {
        act(room.console.name);
        player.run(1);
        return dynamic_cast<stage::Container*>(player.find(room.console.name + std::string("_pipes")));
    }
    /// Taps each piece until it lies as it should.
    void solve(const scene::UpperRoom& room) {
        auto* board = open(room);
        for (const auto& piece : room.pipes.pieces) {
            auto* pipe = pipeOf(*board, piece);
            // Stops as soon as the turn is right and gives up after four taps, a full round. The
            // board closes by itself once the pieces lie well, which the wait below relies on.
            for (int taps = 0; taps < 4 && turnOf(*pipe) != piece.correct; ++taps) EXPECT_TRUE(player.tap(*pipe));
        }
        EXPECT_TRUE(player.waitFor([&] { return !board->visible; }, patience, "the solved board"));
    }
    // Rounds to whole quarter turns, since the division of doubles needn't come out even: 4.712 /
    // 1.571 gives 3.
    static int turnOf(const stage::DisplayObject& pipe) {
        return static_cast<int>(std::lround(pipe.rotation / (std::numbers::pi / 2)));
    }
    static stage::DisplayObject* pipeOf(stage::Container& board, const Board::Piece& piece) {
        return board.find("pipe_" + std::to_string(piece.column) + "_" + std::to_string(piece.row));
    }
    void mendLeft() {
        walk(atLeftLift);
        act("down_left");
        solve(scene::upperRooms[0]);
        act("up_left");
        player.run(5);
    }
    void mendRight() {
        walk(atRightLift);
        act("down_right");
        player.run(5);
        walk(atRightConsole);
        solve(scene::upperRooms[1]);
        walk(atRightLiftAbove);
        act("up_right");
        player.run(5);
    }
    void leave() {
        walk(atTerminal);
        act("screen");
        player.run(6);
        walk(atExit);
        act("exit");
    }

    void play() {
        throwLever();
        mendLeft();
        mendRight();
        leave();
    }
};
