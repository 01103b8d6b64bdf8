#include "game/places/river/riverlevel.h"

#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/places/river/riverground.h"

using stage::Point;

static constexpr double endPause = 1.5;

void RiverLevel::addWanderers(Point outside) {
    addHero(outside);
    driada = addDriada(outside);
    driada->name = "driada";
    addParallax();
}

void RiverLevel::driadaFollows(double most, double least) {
    driada->move.pursuit(hero, {.speed = driadaSpeed(),
                                .pathMap = &river::driadaWay,
                                .shiftY = -static_cast<double>(driada->footShiftY),
                                .maxDistance = most,
                                .minDistance = least});
}

void RiverLevel::driadaStays() {
    driada->move.pursuit(nullptr);
    driada->move.stop();
}

stage::Wait RiverLevel::driadaWalksTo(Point target) {
    driada->move.pursuit(nullptr);
    return driada->walk(target, {.speed = driadaSpeed()});
}

stage::Story RiverLevel::leave(Point heroTo, Point driadaTo) {
    levelEnding();
    co_await all(walkTo(heroTo), driadaWalksTo(driadaTo));
    co_await stage::seconds(endPause);
    levelComplete();
}

stage::Story RiverLevel::wakePillars() {
    auto* pillars = clip("magic_bridge_pillars");
    co_await played(pillars, 2, river::pillarsAwake - 1);
    co_await repeated(pillars, river::pillarsAwake, pillars->totalFrames());
}
