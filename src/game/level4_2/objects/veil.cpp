#include "game/level4_2/objects/veil.h"

#include "game/core/level.h"
#include "game/level4_2/scene.h"

/// As much of the unlit wall as the rooms take, at the size of the walls of floors that aren't shown.
static stage::Image* darkness(Location& floor, const stage::Rect& rooms) {
    auto* dark = floor.layer("darkness")->add(getImage("unlit", "texture_atlas"));
    dark->setPosition(rooms.x, rooms.y);
    dark->setScale(scene::unlitScale);
    dark->mask = make<stage::Quad>(rooms.width / scene::unlitScale, rooms.height / scene::unlitScale);
    return dark;
}

Veil::Veil(stage::DisplayObject* cloth, std::function<bool()> lifted) : cloth_(cloth) {
    level().addForUpdate([this, lifted = std::move(lifted)] {
        if (lifted_ == lifted()) return;
        lifted_ = !lifted_;
        tween_.stop();
        tween_ = startTween(cloth_, time, {.alpha = lifted_ ? 0.0 : 1.0, .style = ease::out});
    });
}

Veil::Veil(Location& floor, const stage::Rect& rooms, std::function<bool()> seen)
    : Veil(darkness(floor, rooms), std::move(seen)) {}
