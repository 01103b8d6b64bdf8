#pragma once

#include "game/core/level.h"

#include <vector>

/// Small lights that come and go on the flowers of the meadow.
class FlowersDots : public stage::Container {
public:
    explicit FlowersDots(stage::Container* layer);

private:
    stage::Story twinkle(stage::Image* dot);

    std::vector<stage::Point> free_;  ///< places without a dot
};
