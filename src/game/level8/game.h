#pragma once

#include "game/core/level.h"

class Advert;
class Computer;
class Installer;
class OSShortcut;
class ProfCall;
class RunePuzzle;

/// A room with a computer, an obelisk and a rabbit. Three switches wake the computer, on which the professor calls. His
/// program wakes the obelisk rune by rune; that gives the rabbit the crystal which the obelisk lacks.
class Game : public BasicLevel {
public:
    Game();

private:
    void init() override;
    void addLayers() override;
    void addComputer();
    void addActions();
    void cheat(int key) override;
    void skipRunes();

    // What goes on by itself.
    void startIdling();
    stage::Story sensors();
    stage::Story lightUp(int switchesOn);
    stage::Story startComputer();
    stage::Story install();
    stage::Story popIn(OSShortcut* shortcut);
    stage::Story flash();
    stage::Story spiritFlies(int rune);
    stage::Story rabbitFallsAsleep();
    stage::Story secondCall();
    stage::Story openTeleport();
    stage::Story farewell();

    // What the hero does.
    stage::Story arrive();
    stage::Story useSwitch(std::size_t n);
    stage::Story talkOfProgram();
    stage::Story talkOfTeleport();
    stage::Story startle();
    stage::Story watchRune(int rune);
    stage::Story takeCrystal();
    stage::Story setCrystal();
    stage::Story touchObelisk();

    /// He stands before the computer and is seen in a clip, which shows what he does; free() lets him go again.
    void standAtComputer(int frame);
    stage::Story gesture(int from, int to);
    void free();
    void carryCrystal(bool with);

    Computer* computer;
    Installer* installer;
    Advert* advert;
    RunePuzzle* puzzle;
    ProfCall* call;

    bool switchUsed[3]{};
    int switchesOn = 0;
    bool roomAwake = false;  ///< the computer runs
    enum class Crystal { none, atRabbit, carried, inObelisk } crystal = Crystal::none;
    bool teleportReady = false;
    bool installerCame = false;
    bool startsFast = false;
};
