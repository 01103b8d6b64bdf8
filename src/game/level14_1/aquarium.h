#pragma once

#include "game/core/level.h"

class HollowTree;
class Hook;
class Reflection;
class Swimmer;

/// The tank behind the upper floor. The rocket's tip stands in it under a cap that is stuck; a pike guards that part.
class Aquarium : public Location {
public:
    Aquarium();

    // The hero's way into the water and out of it; he's hidden meanwhile.
    stage::Story comeOutOfPipe();
    stage::Story goIntoPipe();
    /// Nothing keeps him from going into the pipe.
    bool canLeave() const;

    bool crabHides() const { return crab == hidden; }
    void chaseCrab();

    bool capIsFree() const { return cap == free; }
    stage::Story capTriesToOpen();

    HollowTree* tree;
    bool heroInTree = false;
    Reflection* reflection;

    // For trials.
    void removePike();
    void removeCap();

private:
    class Water;

    void addActions();
    void update();
    void passOldRocket();
    bool heroSwims() const;
    bool ready() const;  ///< to do something in the open water

    stage::Story think(const char* what);
    stage::Story thinkOfPipe();
    stage::Story thinkOfBait();
    stage::Story thinkOfHook();
    stage::Story thinkOfKnocking();
    stage::Story crabRuns();
    stage::Story takeBoot();
    stage::Story meetPike();
    stage::Story flee();
    stage::Story pikeGuards();
    stage::Story hangBootOnHook();
    stage::Story pikeBites();
    stage::Story freeCap();
    stage::Story visitTree();
    stage::Story leaveTree();
    void bubble();

    Swimmer* swimmer;
    stage::Container *swimmerLayer, *oldRocket;
    Hook* hook;
    Water* water;
    Area *hookArea, *bareHookArea;
    std::vector<stage::Clip*> bubbles;

    enum { lurks, guards, bites, gone } pike = lurks;
    enum { hidden, runs, waits, robbed } crab = hidden;
    enum { stuck, freed, free } cap = stuck;
};
