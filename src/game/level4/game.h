#pragma once

#include "game/core/level.h"

#include <set>

class BatteryBox;
class Robo;

/// The clearing: Tobrin comes down by lift, gathers four batteries, wakes the robot with them and leaves with it.
class Game : public BasicLevel {
public:
    Game();

private:
    /// Carries something through the scene now and then.
    struct Bug {
        stage::Clip* clip;
        SingleSound* sound;
        int near, far, gone;  ///< frames of its run; from the first to the second it can be caught
        bool catchable = false;
        bool wanted = false;  ///< the hero is on his way to it
    };

    void init() override;
    void addActions();
    void cheat(int key) override;

    // What goes on by itself.
    stage::Story blink(const char* colour, stage::Clip* battery);
    stage::Story wander(stage::Clip* bug);
    stage::Story run(Bug& bug);

    // What the hero does.
    stage::Story arrive();
    stage::Story jumpUp();
    stage::Story jumpDown();
    stage::Story jump(const char* jumping, const char* sound, stage::Point to);
    stage::Story takeGreenBattery();
    stage::Story takeOrangeBattery();
    stage::Story takePurpleBattery();
    stage::Story takeBattery(std::string colour, stage::Clip* taking, stage::Point from);
    stage::Story takeBlueBattery();
    stage::Story goToBug(Bug& bug, stage::Point from);
    stage::Story takeKey();
    stage::Story useRobot();
    stage::Story insertBatteries();
    stage::Story wakeRobot();
    void meetRobot();
    void robotFollows();
    stage::Story useExit();
    stage::Story makeRoom();
    stage::Story clearTheWay();
    stage::Story leave();

    Robo* robot;
    BatteryBox* batteryBox;
    Bug batteryBug, keyBug;
    Area *lift, *exit;

    bool above = false;           ///< the hero is on the upper ground
    std::set<std::string> found;  ///< colours of the batteries that the hero has taken
    bool robotAwake = false;
    bool wayIsFree = false;
};
