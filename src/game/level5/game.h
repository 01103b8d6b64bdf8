#pragma once

#include "game/core/level.h"

class LevelSecret;
class NotebookSheets;
class Robo;
class Yard;
class PumpHouse;

/// A crane carries Tobrin and the robot over the water, a pipe leads them into the pump house behind it.
class Game : public BasicLevel {
public:
    Game();

    Robo* robot;
    /// The hero and the robot walk to their places side by side; goes on when both are there.
    stage::Story walkTogether(stage::Point heroTo, stage::Point robotTo);

    /// From the crane yard to the pump house, where it plays PumpHouse::arrive(). There's no way back.
    stage::Story goToPumpHouse();
    /// Lets the secret be found in the upper left room, if it hasn't been found already.
    void showSecret();

private:
    void init() override;
    void createSecret(const std::string& secretName) override;
    void cheat(int key) override;

    NotebookSheets* pages;
    Yard* yard;
    PumpHouse* pumpHouse;
    LevelSecret* secret = nullptr;
    stage::Clip* strangeThing = nullptr;
};
