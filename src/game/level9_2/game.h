#pragma once

#include "game/core/level.h"

class BlockPuzzle;

/// A rope bridge over the clouds, in a thunderstorm. At its other end the dryad sleeps in a capsule.
class Game : public BasicLevel {
public:
    Game();

private:
    void init() override;
    void cheat(int key) override;
    void sag();

    // What goes on by itself.
    stage::Story planetBreathes();
    stage::Story storm();
    stage::Story strike();
    stage::Story dustFalls();
    stage::Story fallFrom(stage::Point place, stage::Clip* dust);

    // The story.
    stage::Story arrive();
    stage::Story openCapsule();
    stage::Story leave();
    stage::Story wakeDryad();
    stage::Story flyAway();
    stage::Wait lookClosely(bool closely);  ///< at the capsule

    bool bridgeIsDown = false, bridgeBroken = false;
    BlockPuzzle* puzzle;

    // What isn't in use.
    std::vector<stage::Clip*> clouds, dusts;
    std::vector<stage::Point> strikePlaces, dustPlaces;
    std::vector<SingleSound*> thunders;
};
