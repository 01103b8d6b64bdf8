#pragma once

#include "game/core/gui/closeup.h"

#include <vector>

/// A board of pipes. The player turns the pieces until the current flows from its start to its end.
class MinigameN : public CloseUp {
public:
    enum Kind { cross = 1, bend, straight };  ///< of "mini_p1" to "mini_p3"
    enum Turn { up, right, down, left };      ///< quarter turns, clockwise
    struct Piece {
        Kind kind;
        int column, row;
        Turn first, correct;
    };
    /// Where the current comes in or goes out, beside a cell.
    struct Marker {
        int column, row;
        stage::Point shift;
        Turn turn;
    };
    struct Layout {
        Marker start, end;
        std::vector<Piece> pieces;
    };

    /// The glow lies on the board's console in the scene.
    MinigameN(const Layout& layout, stage::DisplayObject* glow);

    bool isSolved() const { return isSolved_; }

private:
    struct Pipe {
        stage::Image* image;
        Kind kind;
        int turn, correct;
    };
    void addPipe(const Piece& piece);
    void turn(Pipe& pipe);
    stage::Story complete();

    stage::Container* grid_;
    std::vector<Pipe> pipes_;
    stage::Image* ok_;
    bool isSolved_ = false;
};
