#pragma once

#include "game/level9_1/game.h"

#include <vector>

/// The tree as it stands in the clearing, with the house's door. It fades while the hero is inside.
class TreeFront : public Location {
public:
    explicit TreeFront(Game& game);

    stage::Wait doorOpens();
    stage::Wait doorCloses();
    stage::Wait fade(double alpha);
    /// Somebody coughs inside, and a light goes on for a moment.
    stage::Story manStirs();
    void turnToNight();

private:
    stage::Story windowGlows(stage::Image* light);

    Game& game;
    std::vector<stage::Image*> windows;
};
