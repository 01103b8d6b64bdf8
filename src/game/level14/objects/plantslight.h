#pragma once

#include "stage/display.h"
#include "stage/story.h"

#include <vector>

/// Ten spots of light that come and go among the plants.
class PlantsLight {
public:
    explicit PlantsLight(stage::Container* layer);

private:
    stage::Story glow(stage::Image* light, bool shows);

    std::vector<stage::Point> free_;
};
