/*
 * Gives both river levels their shared steps: placing the pair, her pursuit of him, the common
 * exit and the pillars' light.
 */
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

// addWanderers must have run before, as driada is null until then.
void RiverLevel::driadaFollows(double most, double least) {
    driada->follow(hero, {.farthest = most, .nearest = least, .way = &river::driadaWay});
}

stage::Story RiverLevel::leave(Point heroTo, Point driadaTo) {
    levelEnding();
    co_await walkTogether(heroTo, driada, driadaTo);
    co_await stage::seconds(endPause);
    levelComplete();
}

stage::Story RiverLevel::wakePillars() {
    // Frames 2 to 40 play first, then 41 to the last repeat, so the two ranges share no frame.
    auto* pillars = clip("magic_bridge_pillars");
    co_await repeatedAfter(pillars, {2, river::pillarsAwake - 1}, {river::pillarsAwake, pillars->totalFrames()});
}
