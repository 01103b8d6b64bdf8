#pragma once

#include "stage/clip.h"
#include "stage/story.h"

/// What the magic form shoots. A ball can be used again when it has burst.
class MagicBall {
public:
    explicit MagicBall(stage::Container* layer);

    bool free() const { return free_; }
    /// Swells and flies; the wait ends where it lands.
    stage::Story fly(stage::Point from, stage::Point to);
    stage::Story burst();

private:
    stage::Container* const flying_;
    stage::Clip *const tail_, *const ball_, *const boom_;
    bool free_ = true;
};
