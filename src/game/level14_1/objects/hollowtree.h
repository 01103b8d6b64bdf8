#pragma once

#include "stage/clip.h"
#include "stage/story.h"

class Swimmer;

/// The dark inside of the hollow tree. It covers the whole scene while the hero is in it.
class HollowTree : public stage::Container {
public:
    explicit HollowTree(stage::Container* layer);

    /// He swims a little way in, and the dark closes around him.
    stage::Story enter(Swimmer& swimmer);
    /// The dark goes, and he's back where he was seen before.
    stage::Story leave(Swimmer& swimmer);

private:
    stage::Clip* const inside_;
    stage::Container* outside_ = nullptr;  ///< where the swimmer is seen otherwise
};
