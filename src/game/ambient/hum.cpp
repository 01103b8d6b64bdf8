/*
 * Remembers a sound's loudness and tweens its volume between that and zero; the sound itself plays
 * on.
 */
#include "game/ambient/hum.h"

#include "game/core/words.h"

#include <utility>

static constexpr double fadeTime = 1;

// sound_ must stay declared before loudness_, which reads it.
Hum::Hum(const char* key, const char* group) : sound_(sceneSound(key)), loudness_(std::exchange(sound_->volume, 0)) {
    if (group) sound_->setSoundGroupByName(group);
    sound_->play({.loops = -1});
}

Hum::Hum(SingleSound* sound) : sound_(sound), loudness_(sound->volume) {}

void Hum::fade(bool in) {
    levelOwner().tween(fadeTime).to(sound_->volume, in ? loudness_ : 0).style(ease::inOut);
}
