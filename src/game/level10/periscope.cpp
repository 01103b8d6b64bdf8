/*
 * Shows a periscope on the lake at random intervals. The constructor adds the clip, hidden, and
 * starts one endless story that waits, picks a place, sizes the clip for it and shows it with its
 * sound.
 */
#include "game/level10/periscope.h"

#include "engine/util.h"
#include "game/core/level.h"

static constexpr stage::Point places[] = {{143, 873}, {322, 875}, {460, 777}, {606, 727},
                                          {359, 759}, {192, 784}, {165, 840}};
static constexpr stage::Point pivot{275, 195};
static constexpr double leastPause = 60, mostPause = 120;
static constexpr double farY = 716, nearY = 850, farScale = 0.6;

Periscope::Periscope(stage::Container* lake) : clip_(lake->add(getGafMovieClip("gaf_scene_coast_periscop"))) {
    clip_->setPivot(pivot.x, pivot.y);
    clip_->visible = false;
    // The story belongs to the level's owner but reads clip_ through this object, which therefore
    // has to outlive it.
    level().owner.play(watch());
}

stage::Story Periscope::watch() {
    while (true) {
        co_await pause(leastPause, mostPause);
        const stage::Point place = places[Util::randomRangeInt(0, std::size(places) - 1)];
        clip_->setPosition(place);
        clip_->setScale(Util::getActorScaleYK(nearY, farY, place.y, farScale, 1));
        playSceneSoundAt("lake_periscope", place);
        co_await shown(clip_);
    }
}
