#pragma once

#include "game/core/gui/closeup.h"

/// Shows eight flasks that the player can turn past him. The three with a tick are the solution of the laboratory.
class DisplayHelp : public CloseUp {
public:
    DisplayHelp();
};
