/*
 * Plays step sounds that suit the ground. The controller picks a surface for its x and y: the
 * first enabled one, in the order they were added, that contains the point, or the one set in
 * surface_ while autoSurface is off. The surface chooses a variant by chance, moves a free sound
 * of it to the point and plays it; without a surface or a free sound the step is silent.
 */
#include "engine/audio/steps.h"

#include <algorithm>
#include <cmath>
#include <utility>

bool SurfaceShape::isPointInside(stage::Point point) const {
    const stage::Point p = point - at;
    if (points.empty()) return std::abs(p.x) <= size.x / 2 && std::abs(p.y) <= size.y / 2;
    bool inside = false;  // flips with each edge between the point and the far right
    // Starting from the last point closes the outline.
    stage::Point b = points.back();
    for (const stage::Point a : points) {
        // The first test fails for level edges, so the division never meets a zero. In a square
        // from 0, 0 to 10, 10, the point 4, 5 has one edge to its right and is inside; -3, 5 has
        // two and is outside.
        if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (b.x - a.x) * (p.y - a.y) / (b.y - a.y)) inside = !inside;
        b = a;
    }
    return inside;
}

ActorStepsSurface::ActorStepsSurface(SoundManager& manager, std::string name, std::vector<SurfaceShape> shapes,
                                     std::vector<StepSoundVariant> variants)
    : name(std::move(name)), shapes_(std::move(shapes)) {
    for (const StepSoundVariant& v : variants) {
        const auto sound = [&] { return RelativeSound::create(manager, v.sound, v.place); };
        // Two sounds for each variant let a step begin while the one before still rings out.
        variants_.push_back({v.chance, v.volume, manager.getAudioListener(v.listenerName), {sound(), sound()}});
        totalChance_ += v.chance;
    }
}

bool ActorStepsSurface::isPointOnSurface(stage::Point point) const {
    return std::ranges::any_of(shapes_, [&](const SurfaceShape& shape) { return shape.isPointInside(point); });
}

void ActorStepsSurface::step(SoundGroup* group, AudioListener* listener, stage::Point at) {
    const Variant* variant = choose(variants_, totalChance_);
    if (!variant) return;
    // A sound counts as playing from play on, not from the next tick, so two quick steps take both
    // and a third is dropped until one ends.
    const auto free = std::ranges::find_if_not(variant->sounds, &RelativeSound::playing);
    if (free == variant->sounds.end()) return;
    RelativeSound& sound = **free;
    sound.group = group;
    sound.listener = listener ? listener : variant->listener;
    sound.volume = variant->volume.draw();
    sound.x = at.x;
    sound.y = at.y;
    sound.play();
}

// An unknown group gives null, and the steps then play outside all groups.
ActorStepsController::ActorStepsController(SoundManager& manager, const std::string& audioGroup,
                                           AudioListener* listener)
    : group_(manager.getSoundGroup(audioGroup)), listener_(listener) {}

void ActorStepsController::addSurfaces(const std::vector<ActorStepsSurface*>& surfaces) {
    for (ActorStepsSurface* surface : surfaces)
        if (!std::ranges::count(surfaces_, surface)) surfaces_.push_back(surface);
}

void ActorStepsController::removeSurfaces(const std::vector<ActorStepsSurface*>& surfaces) {
    for (ActorStepsSurface* surface : surfaces) std::erase(surfaces_, surface);
}

ActorStepsSurface* ActorStepsController::getSurface(const std::string& name) const {
    const auto found = std::ranges::find(surfaces_, name, &ActorStepsSurface::name);
    return found == surfaces_.end() ? nullptr : *found;
}

// If several surfaces share the name, the first added is switched; an unknown name is ignored.
void ActorStepsController::enableSurface(const std::string& name, bool enable) {
    if (auto* surface = getSurface(name)) surface->enable = enable;
}

ActorStepsSurface* ActorStepsController::getCurrentSurface() const {
    if (!autoSurface) return surface_;
    const auto found = std::ranges::find_if(surfaces_, [this](const auto* surface) {
        return surface->enable && surface->isPointOnSurface({x, y});
    });
    return found == surfaces_.end() ? nullptr : *found;
}

void ActorStepsController::step() {
    if (ActorStepsSurface* surface = getCurrentSurface()) surface->step(group_, listener_, {x, y});
}
