#include "game/level4_2/objects/thoughtbubble.h"

#include "game/core/actors/hero.h"
#include "game/core/level.h"

ThoughtBubble::ThoughtBubble(Location& place, const std::string& clip, stage::Point shift, std::string sound)
    : clip(place.layer("level_areas")->add(getGafMovieClip(clip))), sound_(std::move(sound)) {
    this->clip->name = clip;
    this->clip->visible = this->clip->touchable = false;
    level().addForUpdate([this, shift] { this->clip->setPosition(level().hero->position() + shift); });
}

stage::Story ThoughtBubble::think() {
    if (clip->visible) co_return;
    playSceneSound(sound_);
    co_await shown(clip);
}
