#pragma once

#include "stage/clip.h"

/// The hero in the glass of the aquarium, while he's before it.
class Reflection : public stage::Container {
public:
    explicit Reflection(stage::Container* layer);

    /// He knocks on the glass, and is hidden himself.
    void knock(bool begins);

private:
    void update();
    void show(stage::Clip* clip, int frame = 1);

    stage::Clip *walk_, *stay_, *knock_;
    bool knocking_ = false;
};
