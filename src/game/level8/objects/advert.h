#pragma once

#include "stage/clip.h"
#include "stage/display.h"
#include "stage/story.h"

class Area;

/// Pops up over a computer's screen and takes all its taps, until the player closes it.
class Advert : public stage::Container {
public:
    Advert(stage::Container* layer, stage::Point at);

    stage::Story shown();

private:
    stage::Clip* clip_;
    Area* close_;
};
