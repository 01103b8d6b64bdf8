/*
 * Holds the rules of the sliding puzzle, without any graphics. A board starts as a copy of one of
 * the fixed layouts; move() then shifts a block by one cell if the cell it would enter is free,
 * and solved() looks where the target lies. Whoever uses it names a block by its index in
 * blocks(), which stays the same through all moves.
 */
#pragma once

#include <algorithm>
#include <array>
#include <vector>

/// A board of 6 by 6 cells on which blocks slide along their own axis. A stage is solved when its target block lies at
/// the top of the third column.
class SlidingBlocks {
public:
    static constexpr int size = 6, stages = 4;
    struct Block {
        int length;
        bool upright;
        int x, y;  ///< its first cell: the left one, or the upper one
        bool target = false;

        bool operator==(const Block&) const = default;
    };

    // `stage` must be from 0 to 3; it isn't checked.
    explicit SlidingBlocks(int stage = 0) : blocks_(layouts()[static_cast<std::size_t>(stage)]) {}

    const std::vector<Block>& blocks() const { return blocks_; }
    bool operator==(const SlidingBlocks&) const = default;

    // In each layout the target is upright and in column 2, which it can't leave, so only its way
    // up has to be cleared.
    bool solved() const {
        return std::ranges::any_of(blocks_, [](const Block& b) { return b.target && b.x == 2 && b.y == 0; });
    }
    /// By one cell, to the right or down if it's forward. False when something is in the way.
    bool move(int index, bool forward) {
        Block& block = blocks_[static_cast<std::size_t>(index)];
        // The one cell to be entered: just past the last cell, or just before the first. In stage
        // 0 the target covers rows 3 and 4 of column 2, so it needs row 5 or row 2, and at the
        // start both are taken by lying blocks.
        const int step = forward ? block.length : -1;
        if (!isFree(block.x + (block.upright ? 0 : step), block.y + (block.upright ? step : 0))) return false;
        (block.upright ? block.y : block.x) += forward ? 1 : -1;
        return true;
    }

private:
    // Cells outside the board count as taken, which keeps the blocks within it.
    bool isFree(int x, int y) const {
        const auto covers = [=](const Block& b) {
            return b.upright ? x == b.x && y >= b.y && y < b.y + b.length : y == b.y && x >= b.x && x < b.x + b.length;
        };
        return x >= 0 && y >= 0 && x < size && y < size && std::ranges::none_of(blocks_, covers);
    }
    // The fields are length, direction, column, row and target. Made once, at the first call;
    // boards copy from it, so their moves leave it as it is.
    static const std::array<std::vector<Block>, stages>& layouts() {
        static constexpr bool lying = false, upright = true;
        static const std::array<std::vector<Block>, stages> all{{
            {{3, upright, 0, 0},
             {2, lying, 2, 0},
             {2, lying, 4, 0},
             {3, lying, 1, 1},
             {2, upright, 5, 1},
             {2, lying, 1, 2},
             {2, lying, 0, 4},
             {2, lying, 1, 5},
             {2, lying, 3, 5},
             {3, upright, 3, 2},
             {2, upright, 2, 3, true}},
            {{3, upright, 0, 0},
             {3, lying, 1, 0},
             {2, upright, 4, 0},
             {3, upright, 3, 3},
             {2, lying, 2, 1},
             {2, upright, 5, 1},
             {2, lying, 1, 2},
             {2, lying, 4, 3},
             {2, lying, 0, 5},
             {2, upright, 2, 4, true},
             {2, upright, 5, 4}},
            {{3, lying, 0, 0},
             {3, lying, 1, 2},
             {2, upright, 4, 0},
             {2, upright, 2, 3, true},
             {2, upright, 0, 4},
             {3, upright, 5, 1},
             {2, lying, 4, 5},
             {3, lying, 1, 5}},
            {{2, upright, 0, 0},
             {2, upright, 1, 0},
             {2, upright, 0, 2},
             {2, lying, 2, 0},
             {2, lying, 4, 0},
             {2, lying, 1, 2},
             {2, lying, 0, 4},
             {2, lying, 4, 3},
             {3, lying, 2, 1},
             {3, lying, 3, 5},
             {3, upright, 3, 2},
             {2, upright, 2, 4, true}},
        }};
        return all;
    }

    std::vector<Block> blocks_;
};
