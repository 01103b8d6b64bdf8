#pragma once

#include "stage/display.h"
#include "stage/story.h"

struct SwayData {
    double leastTime, mostTime;         ///< seconds from one side to the other
    double weakest = 1, strongest = 1;  ///< 1: as most leaves lean
};

/// Leaves lean in the wind to one side and to the other about their pivot, for ever.
stage::Story sway(stage::DisplayObject* leaves, bool toRight, SwayData data);
