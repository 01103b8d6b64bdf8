/*
 * Adds a hidden clip to the place, keeps it beside the hero at the given shift, and hands it with
 * its sound to thought() when think() is called.
 */
#include "game/level4_2/objects/thoughtbubble.h"

#include "game/core/level.h"

static stage::Clip* addThought(Location& place, const std::string& clip, stage::Point shift) {
    place.addThings({{"level_areas", clip.c_str(), 0, 0, look::hidden, clip.c_str()}});
    place.keepBesideHero(clip, shift);
    return place.clip(clip);
}

ThoughtBubble::ThoughtBubble(Location& place, const std::string& clip, stage::Point shift, std::string sound)
    : clip(addThought(place, clip, shift)), sound_(std::move(sound)) {}

stage::Story ThoughtBubble::think() {
    return thought(clip, sound_);
}
