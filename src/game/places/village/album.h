#pragma once

#include "game/core/gui/closeup.h"

/// The farmer's photographs, in a book whose pages turn.
class Album : public CloseUp {
public:
    Album();
};
