#pragma once

#include "game/core/gui/closeup.h"

/// The sheet on the wall of the fisherman's house, seen from near.
class FishermanPaper : public CloseUp {
public:
    FishermanPaper();
};
