/*
 * Checks the pipe boards as data first and then the level as it is played. The data test follows
 * each open side of the pieces in scene::upperRooms to a neighbour or a marker, so a broken
 * connection is found without starting the game. The played tests start alone or in the menus,
 * call the steps of Level2Play and judge by expectEnd, troubles or the hero's place.
 */
#include "../wholelevel.h"
#include "play.h"

#include <algorithm>

namespace {

using Board = MinigameN;

constexpr stage::Point neighbours[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};  // by Board::Turn

// Counts the turns that look different: a cross looks the same at every turn, a straight piece
// repeats after two. A solved turn must lie below this count.
int turnsOf(Board::Kind kind) {
    return kind == Board::cross ? 1 : kind == Board::bend ? 4 : 2;
}

/// Whether the piece as it lies in the solved board leads to that side. Its picture leads left and down, or left and
/// right, or everywhere.
bool leadsTo(const Board::Piece& piece, int side) {
    // Turns the side back into the unturned picture. For a bend with correct 1, side 0 gives (0 -
    // 1 + 4) % 4 = 3 and side 3 gives 2, left and down in the picture, so it leads up and left.
    const int drawn = (side - piece.correct + 4) % 4;
    return piece.kind == Board::cross || drawn == Board::left ||
           drawn == (piece.kind == Board::bend ? Board::down : Board::right);
}

// The dot product is positive when the marker is shifted from the piece towards that side; a shift
// along the other axis gives 0.
bool marks(const Board::Marker& marker, const Board::Piece& piece, int side) {
    return marker.column == piece.column && marker.row == piece.row &&
           marker.shift.x * neighbours[side].x + marker.shift.y * neighbours[side].y > 0;
}

TEST(Pipes, AreSolvedWhenTheyLeadFromStartToEnd) {
    for (const auto& room : scene::upperRooms) {
        int markers = 0;
        for (const auto& piece : room.pipes.pieces) {
            EXPECT_LT(piece.correct, turnsOf(piece.kind)) << "no tap turns it there";
            for (int side = 0; side < 4; ++side) {
                if (!leadsTo(piece, side)) continue;
                const bool marked = marks(room.pipes.start, piece, side) || marks(room.pipes.end, piece, side);
                // A joint counts when the neighbour leads back: side 1, right, needs side 3, left,
                // of the next piece. A cross may have loose sides because it opens everywhere.
                const bool joined = std::ranges::any_of(room.pipes.pieces, [&](const Board::Piece& next) {
                    return next.column == piece.column + neighbours[side].x &&
                           next.row == piece.row + neighbours[side].y && leadsTo(next, (side + 2) % 4);
                });
                markers += marked;
                EXPECT_TRUE(marked || joined || piece.kind == Board::cross)
                    << room.console.name << " " << piece.column << ", " << piece.row << " side " << side;
            }
        }
        EXPECT_EQ(markers, 2) << room.console.name;
    }
}

using Level2 = Played<Level2Play>;

TEST_F(Level2, IsPlayedToItsEnd) {
    startAlone();
    play();
    expectEnd(patience);
}

TEST_F(Level2, AnyTurnedBoardCanStillBeSolved) {
    startAlone();
    throwLever();
    for (const auto& room : scene::upperRooms) {
        // The room is recognised by its address, so the loop has to bind a reference; a copy would
        // never equal the first element.
        const bool left = &room == &scene::upperRooms[0];
        walk(left ? atLeftLift : atRightLift);
        act(room.liftBelow);
        player.run(5);
        if (!left) walk(atRightConsole);
        for (int visit = 1; visit < 4; ++visit) {
            auto* board = open(room);
            // Gives the pieces 1, 2, 3, 0, 1 and so on taps at the first visit, 2, 3, 0, 1 at the
            // second, so the visits disturb them differently.
            for (int taps = visit; const auto& piece : room.pipes.pieces)
                for (int i = taps++ % 4; i > 0; --i) EXPECT_TRUE(player.tap(*pipeOf(*board, piece)));
            player.tap(besideTheBoard);
            player.run(1);
            EXPECT_FALSE(board->visible);
        }
        solve(room);
        if (!left) continue;
        act(room.liftAbove);
        player.run(5);
    }
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level2, WhatIsDeadPointsToTheLeverAndATapDownstairsBringsHimDown) {
    startAlone();
    waitForFloor({"floor"});
    for (const char* dead : {"down_left", "dark_screen", "shut_exit"}) {
        goFor(dead);
        const auto* thought = player.find("help_1");
        EXPECT_TRUE(player.waitFor([&] { return thought->visible; }, 8, "the thought of the lever")) << dead;
        // The thought has to go before the next dead thing is tried, or the old one would pass for
        // the new.
        EXPECT_TRUE(player.waitFor([&] { return !thought->visible; }, 12, "its end"));
    }
    throwLever();
    walk(atLeftLift);
    act("down_left");
    act("downstairs");
    EXPECT_TRUE(player.waitFor([&] { return player.find("hero")->y > 900; }, patience, "him in the hall"));
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level2, OneTapLeadsToWhatsUpstairsAndWhoTapsTheHallMeanwhileComesBack) {
    startAlone();
    throwLever();  // the power isn't there yet
    const auto* hero = player.find("hero");
    const auto isUpstairs = [&] { return hero->y < 400; };
    goFor("console_right");
    EXPECT_TRUE(player.waitFor(isUpstairs, patience, "him upstairs"));
    player.run(0.5);  // he's still coming out
    player.tap(atLeftLift);
    EXPECT_TRUE(player.waitFor([&] { return std::abs(hero->x - atLeftLift.x) < 1; }, patience, "him in the hall"));
    // The x alone doesn't prove that he came down, as he could pass it upstairs too.
    EXPECT_FALSE(isUpstairs());
    goFor("console_left");
    const auto* board = player.find("console_left_pipes");
    EXPECT_TRUE(player.waitFor([&] { return board->visible; }, patience, "the pipes"));
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level2, WhoTapsElsewhereCallsHimBackFromWhatIsDead) {
    startAlone();
    waitForFloor({"floor"});
    goFor("shut_exit");
    player.run(1);
    player.tap(atLeftLift);
    player.run(3);
    EXPECT_EQ(player.find("hero")->x, atLeftLift.x);
}

TEST_F(Level2, IsPlayedInTheMenusFromOneFileWithAllThatIsPleasant) {
    startInMenus();
    act("flower_spot");
    throwLever();
    walk(atRightLift);
    act("down_right");
    act("chair");
    player.run(12);
    walk(atRightLiftAbove);
    act("up_right");
    player.run(5);
    // The right room comes first here, the other way round from play, so neither order is
    // required.
    mendRight();
    mendLeft();
    leave();
    expectEnd(patience);
}

}  // namespace
