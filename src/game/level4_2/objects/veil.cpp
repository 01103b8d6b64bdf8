#include "game/level4_2/objects/veil.h"

#include "game/core/level.h"

static stage::Quad* darkness(Location& floor, const stage::Rect& rooms) {
    auto* dark = floor.layer("darkness")->add(make<stage::Quad>(rooms.width, rooms.height, 0));
    dark->setPosition(rooms.x, rooms.y);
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
