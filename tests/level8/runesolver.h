/*
 * Finds the moves that bring all tiles of a board home. The constructor searches once, for each
 * pair of neighbouring places, the shortest exchange of two tiles with the help of a third.
 * solve() then works like a sort: place by place it carries the right tile home through such
 * exchanges, and swap() turns each recorded exchange into moves of the tiles that lie there.
 * Places count 0 to 8 within the picture, cells over the whole board.
 */
#pragma once

#include "game/level8/objects/tileboard.h"

#include <algorithm>
#include <deque>
#include <map>
#include <optional>
#include <vector>

/// Finds the way from any deal to the finished picture, out of exchanges of two neighbours.
class RuneSolver {
public:
    // In a recorded exchange `tile` is the place whose tile is meant; in the result of solve()
    // it's the tile itself. `cell` is where it goes.
    struct Step {
        int tile, cell;
    };
    using Steps = std::vector<Step>;

    RuneSolver() {
        for (int a = 0; a < TileBoard::tiles; ++a)
            for (const int b : {a + 1, a + 3}) {
                // a + 1 may already lie in the next row, as 3 does after 2, so the board is asked
                // whether they're neighbours.
                if (b >= TileBoard::tiles || !TileBoard::neighbours(TileBoard::home(a), TileBoard::home(b))) continue;
                std::optional<Steps> best;
                for (int helper = 0; helper < TileBoard::tiles; ++helper) {
                    if (helper == a || helper == b) continue;
                    const auto steps = exchange(a, b, helper);
                    if (steps && (!best || steps->size() < best->size())) best = steps;
                }
                // A pair without a way stays out of the map, and swap() reports that as a failure.
                if (best) exchanges_[{a, b}] = *best;
            }
    }

    /// Plays the board to its end by its own moves; empty if that fails.
    Steps solve(TileBoard& board) const {
        // Stays empty for a finished board as well as after a failure; only the board itself tells
        // which.
        Steps done;
        for (int place = 0; place < TileBoard::tiles; ++place) {
            int at = placeOf(board.at[static_cast<std::size_t>(place)]);
            // A tile at place 5 that belongs at 0 goes 5, 4, 3 along its row and then up to 0.
            // `at` is never below `place`, so once the columns agree there is a row above.
            while (at != place) {
                // Along the row first, then up: what's already right lies before `place` and isn't touched.
                const int next = at % 3 > place % 3 ? at - 1 : at % 3 < place % 3 ? at + 1 : at - 3;
                if (!swap(board, std::min(at, next), std::max(at, next), done)) return {};
                at = next;
            }
        }
        return done;
    }

private:
    /// Exchanges two neighbours of the finished picture and leaves all others in their places; a third piece helps.
    static std::optional<Steps> exchange(int a, int b, int helper) {
        using State = std::array<int, 3>;
        // Only the cells of these three tiles are searched; the others stay as a fresh TileBoard
        // has them.
        const State moved{a, b, helper};
        const auto board = [&](const State& state) {
            TileBoard result;
            for (std::size_t i = 0; i < 3; ++i) result.at[static_cast<std::size_t>(moved[i])] = state[i];
            return result;
        };
        const State start{TileBoard::home(a), TileBoard::home(b), TileBoard::home(helper)};
        const State end{start[1], start[0], start[2]};
        // Holds for each state the one before it and the step between, and also serves as the list
        // of states already seen.
        std::map<State, std::pair<State, Step>> cameFrom{{start, {start, {}}}};
        std::deque<State> open{start};
        // States are taken in the order they were found, so `end` is first reached by the fewest
        // steps.
        while (!open.empty() && !cameFrom.contains(end)) {
            const State state = open.front();
            open.pop_front();
            for (std::size_t i = 0; i < 3; ++i)
                for (const int way : {-TileBoard::side, -1, 1, TileBoard::side}) {
                    TileBoard next = board(state);
                    const Step step{moved[i], state[i] + way};
                    // Whether the cell can be entered isn't checked above; move() decides, and a
                    // refused step is dropped.
                    if (!next.move(step.tile, step.cell)) continue;
                    State reached = state;
                    reached[i] = step.cell;
                    if (cameFrom.emplace(reached, std::pair{state, step}).second) open.push_back(reached);
                }
        }
        if (!cameFrom.contains(end)) return {};
        Steps steps;
        // The way is followed back from the end, so the steps come out last first and have to be
        // turned round.
        for (State state = end; state != start; state = cameFrom.at(state).first)
            steps.push_back(cameFrom.at(state).second);
        std::ranges::reverse(steps);
        return steps;
    }

    // Holds only for cells of the picture, which begins one row and one column in. With a side of
    // 5, cell 13 is row 2, column 3, and so place 5.
    static int placeOf(int cell) { return (cell / TileBoard::side - 1) * 3 + cell % TileBoard::side - 1; }

    bool swap(TileBoard& board, int a, int b, Steps& done) const {
        const auto found = exchanges_.find({a, b});
        if (found == exchanges_.end()) return false;
        // Filled once, while all tiles lie on the picture's cells, and not changed during the
        // exchange: its steps name a tile by the place it started from.
        std::array<int, TileBoard::tiles> pieceAt{};
        for (int tile = 0; tile < TileBoard::tiles; ++tile)
            pieceAt[static_cast<std::size_t>(placeOf(board.at[static_cast<std::size_t>(tile)]))] = tile;
        for (const auto& [place, cell] : found->second) {
            const int tile = pieceAt[static_cast<std::size_t>(place)];
            if (!board.move(tile, cell)) return false;
            done.push_back({tile, cell});
        }
        return true;
    }

    // The key has the lower place first, so swap() must be called in that order.
    std::map<std::pair<int, int>, Steps> exchanges_;
};
