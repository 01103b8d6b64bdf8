#pragma once

#include "stage/clip.h"
#include "stage/story.h"

/// A lamp of the tree house, which swings gently and is lit at night.
class Chandelier {
public:
    Chandelier(stage::Container* layer, stage::Point at);
    void light() { lamp_->stopAt(2); }

private:
    stage::Story swings();

    stage::Clip* lamp_;
};
