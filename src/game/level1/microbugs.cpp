#include "game/level1/microbugs.h"

#include "game/core/level.h"

// The clip's parts: swarming, hiding up to `hidden`, and coming out again up to its end.
static constexpr int swarmEnd = 49, hidden = 109;

MicroBugs::MicroBugs(stage::Clip* clip) : clip_(clip) {
    level().addForUpdate([this] { update(); });
}

void MicroBugs::update() {
    const int frame = clip_->currentFrame();
    if (frame <= swarmEnd && scared)
        clip_->playFrom(swarmEnd + 1);
    else if (frame == swarmEnd)
        clip_->playFrom(1);
    else if (frame == hidden)
        scared ? clip_->stop() : clip_->playFrom(hidden + 1);
}
