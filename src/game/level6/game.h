#pragma once

#include "game/core/level.h"

class DisplayHelp;
class LabMini;
class MinigameLab;
class PipeDoor;
class Robo;
class SimpleLift;
class SpeechBubble;
class UniDoor;

/// The laboratory: what Tobrin brews upstairs turns a mushroom red, which the crab below doesn't bear. Over its back
/// the way leads to the lift, and up to the teleport.
class Game : public BasicLevel {
public:
    Game();

private:
    /// The robot picks the mushroom for the crab, and another one grows.
    struct Meal {
        const char* sound;
        int picked, regrown, eaten;  ///< frames of the crab
    };
    static const Meal firstMeal, laterMeal;

    void init() override;
    void buildScene();
    void addActions();
    void cheat(int key) override;

    // What goes on by itself.
    stage::Story crabWaits();
    stage::Story crabIsStuck();
    stage::Story buttonBlinks();
    stage::Story bridgeShakes();
    void addTeleportDoor();
    bool someoneOnBridge() const;

    // What the hero does.
    stage::Story arrive();
    stage::Story useDoorBelow();
    stage::Story openHatch();
    stage::Story robotComesBack();
    stage::Wait robotIsFree() const;
    stage::Story climbUp();
    stage::Story crawlUp();
    stage::Story climbDown();
    stage::Story crawlDown();
    void lightUpstairs(bool light, double delay = 0);
    stage::Story touchMushroom();
    stage::Story mushroomFallsAsleep();
    stage::Story useDisplay();
    stage::Story useLab();
    stage::Story openLab();
    stage::Story brew();
    stage::Story takeFlask();
    void carryFlask();
    void showFlask(bool inHand);
    /// What he needs both hands for: the flask is in his bag meanwhile.
    stage::Story withFreeHands(stage::Story deed);
    stage::Story pourFlask();
    stage::Story visitCrab();
    stage::Story feedCrab(const Meal& meal);
    stage::Story endMeal(const Meal& meal);
    stage::Story enrageCrab();
    stage::Story growMushroom(int from, int to);
    void breakBridge();
    stage::Story comeBackToPit();
    stage::Story crossPit();
    stage::Story callLift();
    stage::Story rideUp();
    stage::Story useTeleport();

    Robo* robot;
    SimpleLift* lift;
    PipeDoor *doorBelow, *doorAbove;
    UniDoor* door;  ///< to the teleport
    MinigameLab* lab;
    LabMini* labMini;
    DisplayHelp* display;
    Area *hatch, *bench;
    SpeechBubble* wishForRed;  ///< what the hero thinks when the crab has eaten a green mushroom

    /// How far they have come.
    enum class Way {
        bridge,
        pit,      ///< it has broken
        farSide,  ///< they have crossed the pit
        lift,     ///< it has been called
        teleport  ///< they have ridden up, where the door stays open
    } way = Way::bridge;
    enum class Flask { none, brews, ready, carried, poured } flask = Flask::none;
    enum class Crab { rests, stirs, eats } crab = Crab::rests;
    bool crabFed = false;  ///< at least once
    bool above = false;    ///< the hero is upstairs
    bool hatchOpen = false;
    bool laboratorySeen = false;
    bool mushroomAsleep = true;  ///< the shy one upstairs
    bool robotOnBridge = false;
};
