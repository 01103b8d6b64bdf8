/*
 * Gives a laboratory floor the hero's reaching gesture. touch walks him to a spot, reachOut puts
 * the touching clip in his place, and cutBack ends the cut. A caller that needs the hand to stay
 * longer uses reachOut alone and must cut back itself.
 */
#include "game/level14/floor.h"

#include "game/core/actors/hero.h"

using stage::Story;

static constexpr stage::Point touchPivot{276, 201};
static constexpr int touched = 19, touchEnds = 34;

Floor::Floor(Game& base, const char* floorName) : Location(floorName), game(base) {
    addThings({SceneThing{"layer_hero", "gaf_tobrin_touch", 0, 0, look::hidden}.pivot(touchPivot.x, touchPivot.y)});
    touching_ = clip("tobrin_touch");
}

bool Floor::heroIsFree() const {
    return game.location == this && game.heroFree();
}

stage::Clip* Floor::reachOut(Side side) {
    side == left ? hero->turnLeft() : hero->turnRight();
    touching_->setPosition(hero->position());
    // One clip serves both sides: it is mirrored for the left.
    touching_->scaleX = side == left ? -1 : 1;
    return cutTo("tobrin_touch");
}

Story Floor::touch(stage::Point from, Side side, const char* sound, Story then) {
    co_await walkTo(from);
    auto* touching = reachOut(side);
    playSceneSound(sound);
    co_await played(touching, 1, touched);
    // Starts when the hand arrives at frame 19 and is not awaited, so he draws back in frames 20
    // to 34 however long it takes.
    play(std::move(then));
    co_await played(touching, touched + 1, touchEnds);
    cutBack(touching);
}
