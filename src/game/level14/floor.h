#pragma once

#include "game/ambient/hum.h"
#include "game/level14/game.h"

/// One of the laboratory's two floors.
class Floor : public Location {
protected:
    Floor(Game& base, const char* floorName);

    /// The hero is there and has nothing else to do.
    bool heroIsFree() const;

    enum Side { left, right };
    /// He goes there and puts his hand on something.
    stage::Story touch(stage::Point from, Side side, const char* sound, stage::Story touched);
    /// The clip of that, in his place.
    stage::Clip* reachOut(Side side);

    Game& game;

private:
    stage::Clip* touching_;
};
