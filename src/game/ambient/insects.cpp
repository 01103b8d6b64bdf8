/*
 * Runs two insect clips as small state machines, with one check a frame: the clip's current frame
 * tells when a part has ended, the hero's distance when to leave the perch. Distances count from
 * the stored position, which stays fixed while the picture flies. The update callbacks hold
 * `this`, so an insect must keep its address while the level calls them.
 */
#include "game/ambient/insects.h"

#include "game/core/level.h"

Butterfly::Butterfly(stage::Clip* mc, const ButterflyData& data, std::optional<stage::Point> position)
    : mc_(mc), data_(data), position_(position.value_or(mc->position())) {
    mc->playFrom(1);
    level().addForUpdate([this] { update(); });
}

void Butterfly::update() {
    const int frame = mc_->currentFrame();
    // The end of a part is tested before the hero, so one who is near at frame 200 gets a restart
    // first and the flight, from frame 201, an update later.
    if (flying_ ? frame == mc_->totalFrames() : frame >= data_.frameSitEnd) {
        mc_->playFrom(1);
        flying_ = false;
    } else if (!flying_ && level().heroDistance(position_) < data_.activateDistance) {
        mc_->playFrom(data_.frameSitEnd + 1);
        flying_ = true;
    }
}

Dragonfly::Dragonfly(stage::Clip* mc, const DragonflyData& data, std::optional<stage::Point> position)
    : mc_(mc), data_(data), position_(position.value_or(mc->position())) {
    mc->playFrom(1);
    level().addForUpdate([this] { update(); });
}

void Dragonfly::update() {
    const int frame = mc_->currentFrame();
    const auto go = [this](State state, int from) {
        state_ = state;
        mc_->playFrom(from);
    };
    switch (state_) {
        case State::sit:
            // Tested before the loop, so that a near hero cuts the sitting short at any frame.
            if (level().heroDistance(position_) < data_.flyOutDistance)
                go(State::flyOut, data_.frameSitEnd + 1);
            else if (frame >= data_.frameSitEnd)
                go(State::sit, 1);
            break;
        case State::flyOut:
            if (frame < data_.frameFlyOutEnd) break;
            mc_->stop();
            state_ = State::waitOut;
            break;
        case State::waitOut:
            // By default it leaves below 150 and returns beyond 300; the gap keeps small steps of
            // the hero from sending it to and fro.
            if (level().heroDistance(position_) > data_.flyInDistance) go(State::flyIn, data_.frameFlyOutEnd + 1);
            break;
        case State::flyIn:
            if (frame == mc_->totalFrames()) go(State::sit, 1);
            break;
    }
}
