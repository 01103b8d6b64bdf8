#pragma once

#include <algorithm>
#include <array>
#include <cstdlib>

/// Nine pieces of a rune on five by five cells, which are counted row by row. They begin mixed up in the middle three
/// by three; a piece moves to a free cell beside, above or below it.
struct TileBoard {
    static constexpr int side = 5, cells = side * side, tiles = 9;

    std::array<int, tiles> at = [] {
        std::array<int, tiles> solved{};
        for (int tile = 0; tile < tiles; ++tile) solved[static_cast<std::size_t>(tile)] = home(tile);
        return solved;
    }();  ///< the cell of each piece

    static constexpr int home(int tile) { return (tile / 3 + 1) * side + tile % 3 + 1; }

    bool isFree(int cell) const { return std::ranges::find(at, cell) == at.end(); }
    bool isSolved() const { return at == TileBoard{}.at; }

    static bool neighbours(int a, int b) { return std::abs(a % side - b % side) + std::abs(a / side - b / side) == 1; }

    bool canMove(int tile) const {
        TileBoard next = *this;
        for (int cell = 0; cell < cells; ++cell)
            if (next.move(tile, cell)) return true;
        return false;
    }

    /// False when the piece can't go there.
    bool move(int tile, int cell) {
        int& from = at[static_cast<std::size_t>(tile)];
        if (cell < 0 || cell >= cells || !neighbours(from, cell) || !isFree(cell)) return false;
        from = cell;
        return true;
    }

    /// Mixes the pieces in the middle, never into the finished picture.
    template <class Random>
    void deal(Random& random) {
        do {
            *this = {};
            std::ranges::shuffle(at, random);
        } while (isSolved());
    }
};
