#pragma once

#include "game/places/village/lakeside.h"

/// The loft of the farmer's house, with the album. Its clip is the thing "loft".
class Loft {
public:
    Loft(LakesideLevel& game, LakesidePlace& village) : game_(game), village_(village) {}

    /// The ways up and down, and the album. A tap on what is on the other side leads over the ladder.
    void addActions(const House& farmersHouse);
    bool heroIn() const { return heroIn_; }

private:
    /// Up or down.
    stage::Story useLadder();
    stage::Story lookAtAlbum();

    LakesideLevel& game_;
    LakesidePlace& village_;
    bool heroIn_ = false;
};
