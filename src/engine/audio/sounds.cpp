/*
 * Turns requests into sound in two stages: play notes a start position, and the next update, which
 * the manager's tick calls, opens the channel with the volume and pan of that moment. Later
 * updates pass both on and compare positions to notice the end of a loop or of the whole sound.
 * Positional sounds add a factor for the distance to their listener and a pan for its side.
 */
#include "engine/audio/sounds.h"

#include "stage/geometry.h"
#include "stage/log.h"

#include <algorithm>
#include <cmath>
#include <utility>

SingleSound::SingleSound(SoundManager& manager, const SoundData& data, const std::optional<SoundPlayData>& play)
    : volume(data.volume),
      pan(data.pan),
      manager_(&manager),
      sound_(manager.findSound(data.key, data.name.empty() ? data.key : data.name)) {
    manager.sounds_.push_back(this);
    if (!data.group.empty()) setSoundGroupByName(data.group);
    if (play) this->play(*play);
}

SingleSound::~SingleSound() {
    if (!manager_) return;
    silence();
    std::erase(manager_->sounds_, this);
}

SingleSound* SingleSound::create(SoundManager& manager, const SoundData& data,
                                 const std::optional<SoundPlayData>& play) {
    return manager.owner().make<SingleSound>(manager, data, play);
}

void SingleSound::play(const SoundPlayData& data) {
    if (!manager_) return;
    if (data.delay > 0) {
        SoundPlayData later = data;
        later.delay = 0;
        // The weak pointer expires with destroy, so a late timer leaves a sound that's gone alone.
        // The copy has no delay, or it would wait again.
        manager_->owner().timer(data.delay * 1000, [this, life = std::weak_ptr(life_), later] {
            if (!life.expired()) play(later);
        });
        return;
    }
    silence();
    manager_->owner().clock().stopTweensOn(&volume, &volume + 1);
    // After a stop at 1500, "continue" starts at 1500; without a stop since the last play it falls
    // back to the given position.
    startAt_ = data.type == "continue" ? pausePosition_.value_or(data.position) : data.position;
    pausePosition_.reset();
    // Loops left over count on: of 3, stopped during the second, a play without loops still has 2.
    loops_ = data.loops.value_or(loops_);
    destroyAfter_ = data.destroyAfter.value_or(destroyAfter_);
    playing_ = true;
    signals.setState("state", "playing");
}

void SingleSound::stop() {
    if (!playing_) return;
    // Read before silence, which clears what the position comes from.
    pausePosition_ = getCurrentPosition();
    silence();
    signals.setState("state", "stoped");
}

void SingleSound::destroy() {
    if (!manager_) return;
    silence();
    // Handles and delayed plays see the sound as gone before listeners hear "destroyed". If one of
    // them calls destroy again, it ends at the null manager_.
    life_.reset();
    SoundManager& manager = *std::exchange(manager_, nullptr);
    std::erase(manager.sounds_, this);
    signals.dispatchSignal("destroyed");
    signals.removeAllSignalListeners();
    manager.owner().release(this);
}

void SingleSound::setSoundGroupByName(const std::string& name) {
    if (!manager_) return;
    group = manager_->getSoundGroup(name);
    if (!group) stage::report("sound", stage::text("no sound group \"", name, "\""));
}

double SingleSound::getCurrentPosition() const {
    if (startAt_) return *startAt_;
    return playing_ ? channel_.position() : 0;
}

double SingleSound::getResultVolume() const {
    return mute ? 0 : volume * (group ? group->resultGroupVolume() : 1);
}

void SingleSound::update() {
    if (startAt_) {
        position_ = *std::exchange(startAt_, std::nullopt);
        channel_ =
            manager_->mixer_.play(sound_, position_, loops_ < 0 ? -1 : std::max(loops_, 1), getResultVolume(), pan);
    } else if (playing_) {
        channel_.setVolume(getResultVolume());
        channel_.setPan(pan);
        // A position behind the last one means that a new loop has begun: 980, then 15, turns 3
        // loops into 2. The very end is told by the channel no longer playing.
        const double before = std::exchange(position_, channel_.position());
        if (!channel_.playing())
            complete();
        else if (position_ < before) {
            if (loops_ > 0) --loops_;
            signals.dispatchSignal("sound_complete");
        }
    }
}

void SingleSound::silence() {
    channel_.stop();
    startAt_.reset();
    playing_ = false;
}

// All flags are settled before the signals, since a listener may call play at once. destroyAfter_
// is read beforehand because such a play could change it.
void SingleSound::complete() {
    playing_ = false;
    loops_ = 0;
    const bool last = destroyAfter_;
    signals.setState("state", "completed");
    signals.dispatchSignal("sound_complete");
    if (last) destroy();
}

AudioListener::AudioListener(SoundManager& manager, std::string name) : name(std::move(name)) {
    manager.audioListeners_.push_back(this);
}

// The base class may already call play, but that just notes the start; the place is set by the
// first update.
RelativeSound::RelativeSound(SoundManager& manager, const SoundData& data, const RelativeSoundData& place,
                             const std::optional<SoundPlayData>& play)
    : SingleSound(manager, data, play), RelativeSoundData(place) {}

RelativeSound* RelativeSound::create(SoundManager& manager, const SoundData& data, const RelativeSoundData& place,
                                     const std::optional<SoundPlayData>& play) {
    return manager.owner().make<RelativeSound>(manager, data, place, play);
}

double RelativeSound::getResultVolume() const {
    return SingleSound::getResultVolume() * distanceFactor();
}

double RelativeSound::distanceFactor() const {
    if (!relativeVolume) return 1;
    if (!listener || !listener->enable) return 0;
    const double distance = stage::distance({x, y}, {listener->x, listener->y});
    if (distance >= maxRadius) return 0;
    if (distance <= minRadius) return 1;
    // With radii 100 and 300, a distance of 150 gives the ease 1 - 50 / 200 = 0.75. Equal radii
    // don't get here, so nothing is divided by zero.
    return volumeEase(1 - (distance - minRadius) / (maxRadius - minRadius));
}

void RelativeSound::update() {
    if (relativePan && listener) {
        const double aside = x - listener->x;
        const double part = maxRadius > 0 ? std::min(std::abs(aside) / maxRadius, 1.0) : 0;
        // A sound 150 to the right, with maxRadius 300, gives 0.5, one to the left -0.5, if the
        // ease is linear and panFactor 1. The ease sees the size alone; the sign is put back
        // afterwards.
        pan = std::copysign(panEase(part), aside) * panFactor;
    }
    SingleSound::update();
}
