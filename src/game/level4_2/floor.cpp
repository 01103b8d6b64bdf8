/*
 * Gives the floors of the base what they share: the test whether the hero is present and idle,
 * looping sounds, and the dark over rooms. hear() gathers the sounds that a later hush() fades out
 * together.
 */
#include "game/level4_2/floor.h"

#include "game/ambient/veil.h"
#include "game/core/actors/area.h"

static constexpr double hearTime = 1;

Floor::Floor(Game& base, const scene::FloorPlan& floorPlan) : Location(floorPlan.name), plan(floorPlan), game(base) {}

bool Floor::visited() const {
    return game.location == this;
}

bool Floor::heroIsFree() const {
    return visited() && game.heroFree();
}

void Floor::hear(const char* key) {
    // The sound starts at zero and rises within a second to the volume it came with, which
    // std::exchange saves first.
    auto* sound = sceneSound(key);
    const double volume = std::exchange(sound->volume, 0);
    sound->play({.loops = -1, .destroyAfter = true});
    game.owner.tween(hearTime).to(sound->volume, volume).style(ease::out);
    heard_.push_back(*sound);
}

void Floor::hush() {
    // The list is emptied before the loop, so a second hush() finds nothing to fade.
    for (const auto& sound : std::exchange(heard_, {})) silence(sound, hearTime);
}

Veil* Floor::darken(const stage::Rect& rooms, std::function<bool()> seen) {
    auto* dark = layer("darkness")->add(make<stage::Container>());
    // Each call adds the whole unlit wall again; the mask below cuts it down to the given rooms.
    for (const SceneThing& wall : scene::unlit) {
        auto* piece = dark->add(getImage(wall.key, wall.atlas));
        piece->setPosition(wall.x, wall.y);
        piece->setScale(wall.scaleX);
    }
    dark->mask = make<stage::Quad>(rooms.width, rooms.height);
    dark->mask->setPosition(rooms.x, rooms.y);
    return make<Veil>(dark, std::move(seen));
}
