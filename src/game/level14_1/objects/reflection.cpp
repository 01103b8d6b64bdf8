/*
 * Keeps a mirror image of the hero next to him. His signals choose which of three clips runs and
 * which way it faces, while an update copies his place, shifted, and sets alpha and visibility
 * from it. A knock takes over the clip and the visibility until knock(false) gives them back.
 */
#include "game/level14_1/objects/reflection.h"

#include "game/core/actors/hero.h"
#include "game/core/level.h"

#include <algorithm>

static constexpr stage::Point shift{40, -25};               // from the hero
static constexpr double clearTo = 1400, fadesWithin = 120;  // x of the reflection
static constexpr double floorBelow = 650;                   // y of a hero who isn't before the glass

Reflection::Reflection(stage::Container* layer) {
    layer->add(this);
    const auto clip = [this](const char* key, double pivotX, double pivotY) {
        auto* made = add(getGafMovieClip(key));
        made->setPivot(pivotX, pivotY);
        made->visible = false;
        return made;
    };
    walk_ = clip("gaf_tobrin_go_reflection", 75, 76);
    stay_ = clip("gaf_tobrin_stay_reflection", 75, 76);
    knock_ = clip("gaf_tobrin_knock_reflection", 275, 200);

    auto& hero = level().hero->signals;
    hero.addSignalListener("move_start", [this] {
        if (!knocking_) show(walk_);
    });
    hero.addSignalListener("start_stay_anim", [this](double frame) {
        if (!knocking_) show(stay_, static_cast<int>(frame));
    });
    hero.addSignalListener("turn_left", [this] { scaleX = -1; });
    hero.addSignalListener("turn_right", [this] { scaleX = 1; });
    level().addForUpdate([this] { update(); });
}

void Reflection::show(stage::Clip* clip, int frame) {
    for (auto* other : {walk_, stay_, knock_}) {
        other->stop();
        other->visible = other == clip;
    }
    clip->playFrom(frame);
}

void Reflection::knock(bool begins) {
    knocking_ = begins;
    show(begins ? knock_ : stay_);
}

void Reflection::update() {
    const auto* hero = level().hero;
    setPosition(hero->position() + shift);
    // Fades out towards the right: full up to x 1400, 1 - 60/120 = 0.5 at 1460, gone from 1520 on.
    alpha = 1 - std::clamp((x - clearTo) / fadesWithin, 0.0, 1.0);
    // Left alone during a knock, since the hero is hidden then and his reflection would vanish
    // with him.
    if (!knocking_) visible = hero->visible && hero->y < floorBelow;
}
