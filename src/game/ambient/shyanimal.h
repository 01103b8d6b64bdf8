#pragma once

#include "stage/clip.h"

/// A clip of an animal, or of a swarm, that hides while it's scared. Its parts: at ease up to one frame, hiding up to
/// another, and coming out again up to the end.
class ShyAnimal {
public:
    ShyAnimal(stage::Clip* clip, int easeEnd, int hidden);

    bool scared = false;

private:
    void update();

    stage::Clip* clip_;
    const int easeEnd_, hidden_;
};
