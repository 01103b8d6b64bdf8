#pragma once

#include "game/core/gui/closeup.h"
#include "stage/clip.h"

class Minigame;

/// The panel's inside: four boards of gears, one after the other, behind shutters. What the player has done on a board
/// stays when he leaves and comes back.
class Console : public CloseUp {
public:
    Console();

    bool isComplete() const { return isComplete_; }

private:
    stage::Story followBoards();

    std::vector<Minigame*> boards_;
    stage::Clip* cover_;
    bool isComplete_ = false;
};
