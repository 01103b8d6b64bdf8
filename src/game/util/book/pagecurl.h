#pragma once

#include "stage/geometry.h"

#include <array>
#include <vector>

/// A sheet folded by its lower outer corner, seen on the page itself: its spine is at x = 0, its other edge at its
/// width. What is folded over reaches to the far side of the spine.
struct PageCurl {
    /// Four corners: where they lie on the sheet and where they are seen. As in stage::QuadBatch, the square is split
    /// between the second and third.
    struct Piece {
        std::array<stage::Point, 4> sheet;
        std::array<stage::Point, 4> seen;
    };
    std::vector<Piece> flat;
    Piece flap;  ///< shows the sheet's other side

    /// `corner` is where the player holds it; it's kept where paper can reach.
    PageCurl(double width, double height, stage::Point corner);
};
