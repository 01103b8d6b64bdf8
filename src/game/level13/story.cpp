/*
 * Tells what happens at the river, in two kinds of story. Those of the hero run once: he arrives,
 * wakes the bridge and listens to the herbalist. The others run beside them with random pauses;
 * butterflies and owl go on forever, while the bear's story ends when he is tapped.
 */
#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/level13/game.h"
#include "game/level13/scene.h"
#include "game/places/river/riverground.h"

using stage::Story;

// Frames of the clips.
static constexpr int bridgeIsSet = 170;
static constexpr int herbalistPicks = 81;
// Frames 1 to 30 repeat while he peeps out; 31 to the end is his coming out.
static constexpr int bearPeeks = 30, bearComesOut = 31;

static constexpr double startPause = 0.5;
static constexpr double driadaSetsOff = 90, driadaIsNear = 50;
static constexpr double butterflyLeast = 1, butterflyMost = 8;
static constexpr double owlLeast = 3, owlMost = 8;
static constexpr double bearLeast = 20, bearMost = 40, bearPatience = 3;

Story Game::arrive() {
    co_await stage::seconds(startPause);
    // She must be beside the hero before she starts to follow him.
    driada->setPosition(scene::heroOutside + scene::driadaBesideHero);
    driadaFollows(driadaSetsOff, driadaIsNear);
    co_await walkTo(scene::heroAtStart, river::way);
    levelStarting();
}

Story Game::wakeBridge() {
    hero->move.stop();
    auto* bridge = clip("stone_bridge");
    playSceneSound("bridge_set");
    play(wakePillars());
    co_await played(bridge, 1, bridgeIsSet);
    // From here on the exit can be used and update() no longer calls this story.
    bridgeSet = true;
    play(repeated(bridge, bridgeIsSet, bridge->totalFrames()));
}

Story Game::listen() {
    // Set before anything is awaited, as the action's condition reads it: she speaks only once.
    heardHerbalist = true;
    hero->move.stop();
    driada->move.stop();
    const bool fromLeft = hero->x < scene::leftOfHerbalist;
    fromLeft ? hero->turnRight() : hero->turnLeft();
    fromLeft ? driada->turnRight() : driada->turnLeft();

    auto* herbalist = clip("travnica_work");
    // From frame 81 on her work isn't interrupted, so she neither stops nor turns.
    if (herbalist->currentFrame() >= herbalistPicks) {  // and speaks meanwhile
        co_await thought(clip("travnica_bubble"), "travnica_bubble");
        co_return;
    }
    herbalist->stopAt(1);
    // The scale is kept because it isn't 1: at 0.9 she is mirrored with -0.9 and must get 0.9
    // back.
    const double lookingRight = herbalist->scaleX;
    herbalist->scaleX = fromLeft ? -lookingRight : lookingRight;
    co_await thought(clip("travnica_bubble"), "travnica_bubble");
    herbalist->scaleX = lookingRight;
    herbalist->playFrom(1);
}

// What goes on by itself.

Story Game::fly(stage::Clip* butterfly) {
    while (true) {
        co_await pause(butterflyLeast, butterflyMost);
        co_await shown(butterfly);
    }
}

Story Game::sleepLightly() {
    auto* owl = clip("owl_sleep");
    while (true) {
        co_await pause(owlLeast, owlMost);
        for (int looks = Util::randomRangeInt(1, 2); looks > 0; --looks) co_await played(owl);
        owl->stopAt(1);
    }
}

/// The bear looks out of the bush now and then, until somebody sees him.
Story Game::peek() {
    auto* bear = clip("bear");
    auto* bush = addSpot(scene::bear);
    // first() puts into seen which wait ended: 0 for the tap, 1 for the three seconds. It begins
    // as 1 just to enter the loop.
    for (int seen = 1; seen != 0;) {
        co_await pause(bearLeast, bearMost);
        play(repeated(bear, 1, bearPeeks));
        co_await first(seen, bush->tapped(), stage::seconds(bearPatience));
        if (seen == 0) break;
        bear->stopAt(1);
        playSceneSound("bear_bush");
    }
    playSceneSound("bear");
    co_await played(bear, bearComesOut);
}
