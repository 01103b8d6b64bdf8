#pragma once

#include "game/core/gui/closeup.h"

/// A picture on the wall that the player looks at from near, until he taps beside it: co_await poster->used();
class Poster : public CloseUp {
public:
    /// A picture of "texture_atlas" and the middle of its place on the wall.
    Poster(const std::string& picture, stage::Point onWall);
};
