#pragma once

#include "game/level8/objects/tileboard.h"
#include "stage/display.h"

#include <functional>
#include <string>
#include <vector>

/// Shows a board's pieces. Each has several faces, of which one is seen. Its origin is the middle.
class TileGrid : public stage::Container {
public:
    /// `faces` are the names of the pictures without the piece's number, which begins with 1.
    TileGrid(double cellSize, const std::vector<std::string>& faces);

    void lay(const TileBoard& board);
    void slide(int tile, int cell, std::function<void()> then = nullptr);
    void setFace(int face);
    /// Over the face that's seen.
    void fadeTo(int face);

    /// -1 beside the board.
    int cellAt(stage::Point own) const;
    stage::Container* tile(int number) const { return tiles_[static_cast<std::size_t>(number)]; }

private:
    stage::Point placeOf(int cell) const;

    const double cellSize_;
    std::vector<stage::Container*> tiles_;
};
