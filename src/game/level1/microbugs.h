#pragma once

#include "stage/clip.h"

/// A swarm that hides while it's scared.
class MicroBugs {
public:
    explicit MicroBugs(stage::Clip* clip);

    bool scared = false;

private:
    void update();

    stage::Clip* clip_;
};
