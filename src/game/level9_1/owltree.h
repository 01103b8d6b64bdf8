#pragma once

#include "game/ambient/nightplants.h"
#include "game/level9_1/game.h"

/// The owls' tree: a path that leads up past them to a key, and a branch below it. The owl scares the hero by day, a
/// spider by night, until the bats below wake up.
class OwlTree : public Location {
public:
    explicit OwlTree(Game& game);

    stage::Story arrive();
    stage::Story leave();
    void turnToNight();
    void giveHook();
    void giveKey();

private:
    void addActions();
    void watchHero();

    stage::Story climbDown();
    stage::Story climbUp();
    stage::Story takeHook();
    stage::Story takeKey();
    stage::Story owlScares();
    stage::Story owlCalmsDown();
    stage::Story spiderScares();
    stage::Story spiderComes();
    stage::Story batsFly();
    stage::Story keyGlints();

    Game& game;
    NightPlants plants{"night_plants/"};
    SingleSound* owlSnores;
    enum class Spider { hidden, hangs, fallen } spider = Spider::hidden;
    bool batsSleep = true;
    bool hookTaken = false, keyTaken = false;
};
