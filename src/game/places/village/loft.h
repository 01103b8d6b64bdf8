#pragma once

#include "game/places/village/lakeside.h"

/// The loft of the farmer's house, with the album. Its clip is the thing "loft".
class Loft {
public:
    Loft(LakesideLevel& game, LakesidePlace& village) : game_(game), village_(village) {}

    bool heroIn() const { return heroIn_; }
    /// Up or down.
    stage::Story useLadder();
    stage::Story lookAtAlbum();

private:
    LakesideLevel& game_;
    LakesidePlace& village_;
    bool heroIn_ = false;
};
