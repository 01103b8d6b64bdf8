#pragma once

#include "game/core/level.h"

class DisplayHelp;
class LabMini;
class MinigameLab;
class MoveArea;
class PipeDoor;
class Robo;
class SimpleLift;

/// The laboratory: what Tobrin brews upstairs turns a mushroom red, which the crab below doesn't bear. Over its back the
/// way leads to the lift, and up to the teleport.
class Game : public BasicLevel {
public:
    Game();

private:
    void init() override;
    void addActions();
    void cheat(int key);

    Robo* robot;
    SimpleLift* lift;
    PipeDoor *doorBelow, *doorAbove;
    MinigameLab* lab;
    LabMini* labMini;
    DisplayHelp* display;
};
