#pragma once

#include "engine/audio/sounds.h"
#include "game/core/location.h"
#include "game/level4_2/game.h"
#include "game/level4_2/scene.h"

class Veil;

/// One floor of the base.
class Floor : public Location {
public:
    const scene::FloorPlan& plan;

    /// The hero is there, or on his way by lift.
    bool visited() const;

protected:
    Floor(Game& base, const scene::FloorPlan& floorPlan);

    /// He's there and has nothing else to do.
    bool heroIsFree() const;
    /// A sound that goes on until hush().
    void hear(const char* key);
    void hush();
    /// The dark over some rooms, until they can be seen: as much of the unlit wall as they take.
    Veil* darken(const stage::Rect& rooms, std::function<bool()> seen);

    Game& game;

private:
    std::vector<PlayedSound> heard_;
};
