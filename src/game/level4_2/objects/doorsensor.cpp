/*
 * Places a card reader with its hidden clip, and lets the hero walk up and use it.
 */
#include "game/level4_2/objects/doorsensor.h"

#include "game/core/actors/hero.h"
#include "game/core/level.h"

static constexpr stage::Point heroShift{-22, 105}, clipShift{-297, -95};  // from the reader

// Both places are reckoned from the reader: at (400, 300) the hero stands at (378, 405) and the
// clip lies at (103, 205).
DoorSensor::DoorSensor(Location& place, stage::Point at) : place_(place), heroPlace_(at + heroShift) {
    const stage::Point clip = at + clipShift;
    place.addThings({{"level_content_og", "door_sensor", at.x, at.y},
                     {"level_content_og", "gaf_tobrin_use_card", clip.x, clip.y, look::hidden}});
}

stage::Story DoorSensor::tobrinUseCard(std::string sound) {
    co_await level().hero->walk(heroPlace_, {.speed = level().heroSpeed});
    co_await place_.perform("tobrin_use_card", sound);
}
