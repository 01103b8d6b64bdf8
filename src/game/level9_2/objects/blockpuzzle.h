#pragma once

#include "game/core/gui/popup.h"
#include "game/level9_2/objects/slidingblocks.h"

/// The panel with the sliding blocks, stage after stage. Its bus tells "complete" after the last one, once it has
/// closed.
class BlockPuzzle : public PopUp {
public:
    explicit BlockPuzzle(stage::Container* layer);

private:
    class Piece;
    void layOut();
    stage::Story slide(Piece* piece, bool forward);
    stage::Story nextStage();

    SlidingBlocks blocks_;
    int stage_ = 0;
    bool busy_ = false;  ///< something moves, or all is solved
    stage::Container* board_;
    stage::Container* layerBlocks_;
    struct Led {
        stage::Image *red, *green;
    };
    std::vector<Led> leds_;
};
