#pragma once

#include "stage/clip.h"
#include "stage/story.h"

/// Somebody fishes in the aquarium: now and then a hook comes down, and goes up again if nothing hangs on it.
class Hook : public stage::Container {
public:
    explicit Hook(stage::Container* layer);

    /// Over and over, until something is hung on it.
    stage::Story fish();

    bool hangs() const { return hangs_; }
    stage::Point place() const;  ///< of the hook itself
    /// Whoever comes to hang something on it can take his time.
    void hold();
    /// The hero hangs the boot on it, and both it and the boot go up.
    stage::Story takeBoot();

private:
    stage::Clip* const clip_;
    bool hangs_ = false, held_ = false;
};
