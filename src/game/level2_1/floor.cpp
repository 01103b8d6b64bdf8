/*
 * Gives a floor its dark cover, its pulsing lights and its doors. The cover lies in the
 * "overground" layer and is only faded, and the fades are returned as waits, so the caller can let
 * something follow them. Lights and doors run by themselves once started; the doors ask at each
 * turn whether the hero is on this floor and near.
 */
#include "game/level2_1/floor.h"

#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/unidoor.h"
#include "game/core/level.h"
#include "stage/painter.h"

using stage::Story;

static constexpr double coverWidth = 2220, coverTime = 0.3, beamsSize = 2;
static constexpr double pulseTime = 0.8, dip = 0.8;

Floor::Floor(const scene::FloorPlan& floorPlan)
    : Location(floorPlan.name),
      plan(floorPlan),
      cover_(level().layersManager.getLayer("overground")->add(make<stage::Container>())) {
    cover_->y = plan.top;
    cover_->add(make<stage::Quad>(coverWidth, plan.height, 0));
    for (const bool atTop : {true, false}) {
        auto* beams = cover_->add(getImage("between_floors", "texture_atlas"));
        // The lower beams are flipped by the negative scale, so they reach up from the cover's
        // bottom edge as the upper ones reach down from its top.
        beams->setScale(beamsSize, atTop ? beamsSize : -beamsSize);
        beams->y = atTop ? 0 : plan.height;
    }
}

stage::Wait Floor::darkened() {
    return tweened(cover_, coverTime, {.alpha = 1});
}

stage::Wait Floor::lighted() {
    return tweened(cover_, coverTime, {.alpha = 0});
}

// Never ends, and so takes its light by value: the coroutine then keeps the data for as long as it
// runs.
Story Floor::glow(scene::Glow light) {
    auto* shine = thing(light.thing);
    shine->blend = stage::Blend::find("overlay");
    const auto scaledTo = [shine](double scale) {
        return tweened(shine, pulseTime, {.scaleX = scale, .scaleY = scale});
    };
    while (true) {
        // The last pulse of a round is the dip below, so a draw of 3 gives two random pulses
        // before it, and a draw of 1 gives none.
        for (int pulses = Util::randomRangeInt(light.fewPulses, light.manyPulses); pulses > 1; --pulses) {
            co_await pause(light.shortPause, light.longPause);
            co_await scaledTo(Util::randomRangeNumber(light.small, light.large));
        }
        // Goes to 0.8 of the smallest random size, below the range of the other pulses, and then
        // back to full size.
        co_await scaledTo(light.small * dip);
        co_await scaledTo(1);
    }
}

void Floor::serve(const scene::DoorPlan& door) {
    // Copies the door's plan, since the conditions are kept after serve() returns. Only x is
    // compared, so here() must be asked as well, or a hero on another floor at the same x would
    // work the door.
    const auto near = [this, door] { return std::abs(hero->x - door.x) <= door.reach; };
    make<UniDoor>(clip(door.clip),
                  UniDoor::Way{door.opens, door.open, [this, near] { return here() && near(); }, door.openSound},
                  UniDoor::Way{door.open, door.shut, [this, near] { return here() && !near(); }, door.closeSound});
}
