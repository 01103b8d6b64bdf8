/*
 * Shows a board's pieces as containers whose children are their pictures, one for each face, and
 * turns cells into places and back. Cells count from 0, row by row, around an origin in the
 * middle. Pieces count from 0 in tiles_ and in the arguments, but from 1 in the names of
 * containers and pictures.
 */
#include "game/level8/objects/tilegrid.h"

#include "game/core/level.h"

#include <cmath>

static constexpr double slideTime = 0.05, fadeTime = 0.6;

TileGrid::TileGrid(double cellSize, const std::vector<std::string>& faces) : cellSize_(cellSize) {
    for (int number = 1; number <= TileBoard::tiles; ++number) {
        auto* tile = tiles_.emplace_back(add(make<stage::Container>()));
        tile->name = "tile_" + std::to_string(number);
        for (const std::string& face : faces)
            tile->add(getImage(face + std::to_string(number), "texture_atlas"))->centrePivot();
    }
    setFace(0);
}

stage::Point TileGrid::placeOf(int cell) const {
    // For a side of 3 the middle is 1, so cell 5, in column 2 and row 1, lies at (cellSize_, 0).
    constexpr int middle = TileBoard::side / 2;
    return {(cell % TileBoard::side - middle) * cellSize_, (cell / TileBoard::side - middle) * cellSize_};
}

int TileGrid::cellAt(stage::Point own) const {
    const auto index = [this](double from) {
        // Floor comes before the cast because a bare cast turns -0.2 into 0, and a point just
        // beside the board would count as column 0.
        return static_cast<int>(std::floor(from / cellSize_ + TileBoard::side / 2.0));
    };
    const int column = index(own.x), row = index(own.y);
    const bool on = column >= 0 && column < TileBoard::side && row >= 0 && row < TileBoard::side;
    return on ? row * TileBoard::side + column : -1;
}

void TileGrid::lay(const TileBoard& board) {
    for (int i = 0; i < TileBoard::tiles; ++i) tile(i)->setPosition(placeOf(board.at[static_cast<std::size_t>(i)]));
}

void TileGrid::slide(int number, int cell, std::function<void()> then) {
    const stage::Point to = placeOf(cell);
    startTween(tile(number), slideTime, {.x = to.x, .y = to.y, .style = ease::inOut}, std::move(then));
}

void TileGrid::setFace(int face) {
    for (auto* tile : tiles_)
        for (int i = 0; auto* picture : tile->children()) {
            picture->visible = i++ == face;
            picture->alpha = 1;
        }
}

void TileGrid::fadeTo(int face) {
    for (auto* tile : tiles_) {
        auto* picture = tile->children()[static_cast<std::size_t>(face)];
        if (picture->visible) continue;
        picture->visible = true;
        // It starts unseen and rises while the old face sinks. The old one is hidden when its own
        // tween ends.
        picture->alpha = 0;
        startTween(picture, fadeTime, {.alpha = 1, .style = ease::out});
        for (auto* other : tile->children())
            if (other != picture && other->visible)
                startTween(other, fadeTime, {.alpha = 0, .style = ease::out}, [other] { other->visible = false; });
    }
}
