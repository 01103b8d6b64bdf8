#pragma once

#include "stage/owner.h"

/// Shows or hides the figures of the running game in the upper left corner: ticks a second, what is drawn, what is in
/// memory.
void toggleStatistics(stage::Owner& owner);
