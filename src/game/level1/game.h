/*
 * Declares the capsule hall as a level: the steps that build it, the stories told in it, and the
 * state that these and the actions' conditions share. The plain pointers are filled in during
 * init(), so nothing may use them earlier; what make() created for them belongs to the level's
 * owner.
 */
#pragma once

#include "game/legacy/legacylevel.h"

class CapsuleModule;
class Console;
class HeroConsole;
class ShyAnimal;

/// The capsule hall: Tobrin wakes in a capsule, finds the key to the door and leaves.
class Game : public LegacyLevel {
public:
    Game();

private:
    void init() override;
    void createSecret(const std::string& name) override;
    void cheat(int pressed) override;
    void update();

    // How the scene is built.
    void addColumns();
    void addActions();
    void addGuides();

    // The story.
    stage::Story opening();
    stage::Story bootHall();
    stage::Story climbOut();
    stage::Story wake();
    stage::Story closeCapsule();
    stage::Story knock(int column);
    stage::Story knockInVain(int column, Area* area);
    stage::Story knockAtOwl();
    stage::Story wakeOwl();
    stage::Story takeKey();
    stage::Story tryDoor();
    stage::Story setKey();
    stage::Story openDoor();
    stage::Story leave();

    // What helps the player.
    void appear(const char* guide, stage::Point from);
    void vanish(const char* guide, stage::Point to);
    stage::Story teachToWalkAndZoom();
    stage::Story hintAtOwl();
    void thinkOfKey();
    void thinkOfHighOwl();
    bool thinking() const;

    // addColumns() makes another column between these two, but keeps no pointer to it.
    CapsuleModule *column1, *column3;
    HeroConsole* console1;
    Console* console2;
    ShyAnimal *floorBugs, *doorBugs;
    stage::Clip* owl;
    Area *exit, *owlArea, *column1Area, *column2Area;

    // The hint at the hive needs inHive, and takeKey() is offered only in onFloor.
    enum class Key { inHive, onFloor, carried, inLock } key = Key::inHive;
    bool capsuleClosed = false;
    bool owlAwake = false;
    bool doorOpen = false;
};
