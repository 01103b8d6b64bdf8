#pragma once

#include "stage/clip.h"
#include "stage/story.h"

/// Now and then somebody looks out of the lake.
class Periscope {
public:
    explicit Periscope(stage::Container* lake);

private:
    stage::Story watch();

    stage::Clip* clip_;
};
