#pragma once

#include "stage/clip.h"
#include "stage/story.h"

/// Fish that come up in the water below the crane, and rings that spread on it.
class Fishs {
public:
    explicit Fishs(stage::Container* layer);

private:
    stage::Clip* addClip(const char* key, stage::Point pivot);
    stage::Story swim();
    stage::Story spread(stage::Clip* ring, double firstDelay);

    stage::Container* const layer_;
    stage::Clip *const fish1_, *const fish2_;
};
