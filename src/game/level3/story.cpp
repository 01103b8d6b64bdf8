/*
 * Tells the level as coroutines that wait for frames, seconds or conditions and change the scene
 * in between. A story awaited with co_await holds up its caller, while one given to play() runs
 * beside it. Several of them meet only through shared state: visible pollen makes flyAbout() drop
 * the key, key decides what usePanel() does, and panel tells when the console may open. The way
 * through leads from climbUp() over shakeFlower(), dropKey(), useKey() and the console to
 * callLift() and leave().
 */
#include "engine/audio/sounds.h"
#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/simplelift.h"
#include "game/core/gui/buttonskip.h"
#include "game/core/gui/cutscene.h"
#include "game/level3/game.h"
#include "game/level3/objects/console.h"
#include "game/level3/scene.h"

using stage::Story;

// Frames of the clips.
static constexpr int liftFalls[] = {663, 690}, openingNearlyOver = 800, openingOver = 850;
static constexpr int doorIsOpen = 40;
// One clip holds all flights: up to 323 the owl arrives and sits on the left, 324 to 404 takes it
// to the right, 405 to 472 back, and from 473 it loses the key and leaves.
static constexpr int owlLands = 208, owlOnLeft = 323, owlOnRight = 404, owlBack = 472, owlGone = 696;
static constexpr int pollenReachesOwl = 105;
// Four stories share the clip "tobrin_take_key" and each goes on where the last one stopped:
// useKey() to 142, bootPanel() from 143 to 230, callLift() from 231 to 266, leave() from 267.
static constexpr int keyTurned = 142, panelBooted = 230, panelCalled = 266;
static constexpr int beamsBright = 50, beamsEnd = 400;

static constexpr double firstHint = 120, nextHint = 30;  // seconds
// The gap keeps the bee from flying to and fro at the border: with the hero 230 away, it stays
// wherever it is.
static constexpr double beeShy = 220, beeAtEase = 240, beeTime = 1.4;
static constexpr double shadowSkew = -0.2;
static constexpr double hintFades = 0.4;
static constexpr double cableTime = 1.1;
static constexpr double rideTime = 4;  // until the screen grows dark

// The owl pulls the key out of the panel, and the lift falls. Only then does the hero come.

Story Game::arrive() {
    co_await stage::seconds(0.5);
    // opening() hides its clip only at its very end, so the callback does it for a cutscene that
    // was cut short.
    co_await skip->over(opening(), [this] { clip("start_anim")->visible = false; });
    co_await stage::seconds(0.5);
    play(flyAbout());
    playSceneSound("exit_doar_open");
    co_await played(clip("door"), 1, doorIsOpen);
    co_await walkTo(scene::heroInside);
    playSceneSound("exit_doar_close");
    // Not awaited: the door closes behind him while the level already starts.
    play(played(clip("door"), doorIsOpen + 1));
    levelStarting();
}

Story Game::opening() {
    const SoundWhile music(playCutsceneMusic("level3_cutcsene_music"));
    hearCutscene();
    auto* scene = start("start_anim");
    for (const int fall : liftFalls) {
        co_await frame(scene, fall);
        Util::jolt(owner, *layerLevel, 3, 3, 15);
    }
    co_await frame(scene, openingNearlyOver);
    // Goes 50 frames before the end, so nobody skips what is as good as over.
    skip->setShown(false);
    co_await frame(scene, openingOver);
    scene->visible = false;
    hearLevel();
    musicMain->play({.loops = -1});
    co_await stage::seconds(0.6);
}

// The liana leads to the branch.

/// The flower is out of reach. Once he has been up there, he goes and gets at it.
Story Game::lookUp() {
    hero->turnTo(scene::flower.at.x);
    auto* looking = clip("tobrin_look_up");
    looking->setPosition(hero->position());
    looking->scaleX = hero->x < scene::flower.at.x ? 1 : -1;
    co_await perform("tobrin_look_up", "");
    play(thought(clip("help_bubble"), "tobrin_buble_key"));
}

Story Game::climbUp() {
    co_await approach(walkTo(scene::heroAtLiana));
    // Set at the start of the climb, so that hint() ends and doesn't bring back the bubble that
    // fades here.
    hasClimbed = true;
    startTween(clip("help_bubble"), hintFades, {.alpha = 0, .style = ease::out});
    hero->turnRight();
    // Hidden while the clip of the climb plays in its place, and back as soon as that is over.
    thing("liana")->visible = false;
    co_await perform("tobrin_go_up", "tobrin_up");
    thing("liana")->visible = true;
    hero->setPosition(scene::heroClimbedUp);
    above = true;
}

Story Game::jumpDown() {
    const auto& [from, to, clipX, clipScale] = hero->x > scene::middleOfBranch ? scene::onRight : scene::onLeft;
    co_await approach(walkTo(from));
    hero->turnTo(to.x);
    auto* jump = clip("tobrin_go_down");
    jump->x = clipX;
    jump->scaleX = clipScale;
    co_await perform("tobrin_go_down", "tobrin_down");
    hero->setPosition(to);
    above = false;
}

// The owl has the key, and can't stand pollen.

/// It sits left and right in turn, until pollen comes to its left perch.
Story Game::flyAbout() {
    auto *owl = clip("owl"), *pollen = clip("flower_pollen");
    playSceneSound("owl_start_fly");
    co_await played(owl, 1, owlOnLeft);
    // The first stay on the left lasts 3 to 6 seconds, each later one 6 to 9.
    for (double least = 3, most = 6;; least = 6, most = 9) {
        int ended = 0;
        // ended receives the index of the wait that was over first: 0 is the pollen, 1 the pause.
        // Pollen is looked for only here, so an owl on the right first flies back.
        co_await first(ended, stage::until([=] { return pollen->visible; }), pause(least, most));
        if (ended == 0) break;
        playSceneSound("owl_fly_right");
        co_await played(owl, owlOnLeft + 1, owlOnRight);
        co_await pause(3, 7);
        playSceneSound("owl_fly_left");
        co_await played(owl, owlOnRight + 1, owlBack);
    }
    // If the owl came back when the pollen was already past this frame, the end of the clip
    // releases it, and the story doesn't hang.
    co_await stage::until([=] { return pollen->currentFrame() == pollenReachesOwl || !pollen->visible; });
    co_await dropKey();
}

bool Game::owlSitsLeft() const {
    const int frame = clip("owl")->currentFrame();
    // At 323 and at 472 the clip stands still on the left perch. Frames in between, such as 450,
    // are flights and count for neither side.
    return (frame >= owlLands && frame <= owlOnLeft) || frame == owlBack;
}

bool Game::owlSitsRight() const {
    return clip("owl")->currentFrame() == owlOnRight;
}

Story Game::dropKey() {
    flower->unmark();
    flowerFromBelow->unmark();
    playSceneSound("owl_lost_key");
    co_await played(clip("owl"), owlBack + 1, owlGone);
    // Only after the clip, so until the key has landed usePanel() still makes him think of it.
    key = Key::onFloor;
}

Story Game::shakeFlower() {
    // The local clip hides the member of the same name, which is the spot that dropKey() unmarks.
    auto* flower = clip("tobrin_flower");
    const int shaken = flower->totalFrames() / 2;
    co_await walkTo(scene::heroAtFlower);
    hero->turnLeft();
    playSceneSound("tobrin_flower");
    hero->hide();
    co_await played(flower, 2, shaken);
    // Played beside the second half of the clip. With 60 frames, the pollen would start after
    // frame 30.
    play(spreadPollen());
    co_await played(flower, shaken + 1);
    flower->stopAt(1);
    // Moved before he's shown, or he would appear for a moment at his old place.
    hero->setPosition(scene::heroFromFlower);
    hero->show();
}

Story Game::spreadPollen() {
    playSceneSound("flower_pilca");
    co_await shown(clip("flower_pollen"));
}

// The key starts the panel, whose gears call the lift.

Story Game::useKey() {
    co_await walkTo(scene::heroAtPanel);
    key = Key::used;
    hero->turnRight();
    clip("owl")->visible = false;
    co_await perform("tobrin_take_key", "tobrin_take_key", {.from = 2, .to = keyTurned, .rest = keyTurned});
    // The hero is free again while the panel boots; if he uses it too early, usePanel() waits for
    // Panel::booted.
    play(bootPanel());
}

Story Game::bootPanel() {
    playSceneSound("mini3_loading");
    co_await played(clip("tobrin_take_key"), keyTurned + 1, panelBooted);
    panel = Panel::booted;
}

Story Game::usePanel() {
    // This use only puts the key in. The console takes another one, when key is Key::used.
    if (key == Key::onFloor) {
        co_await useKey();
    } else if (key != Key::used) {
        thinkOfKey();
    } else {
        hero->move.stop();
        co_await stage::until([this] { return panel == Panel::booted; });
        co_await console->used();
        // The console can also be left unfinished, and then the panel stays usable.
        if (console->isComplete()) play(callLift());
    }
}

/// The owl has it.
void Game::thinkOfKey() {
    hero->move.stop();
    play(thought(clip("tobrin_buble_key"), "tobrin_buble_key"));
}

Story Game::callLift() {
    panel = Panel::done;
    playSceneSound("panel_close");
    startTween(cable, cableTime, {.y = scene::cableEnd, .style = ease::inOut});
    co_await played(clip("tobrin_take_key"), panelBooted + 1, panelCalled);
    // Only now, when the clip has reached frame 266, does the lift set off.
    co_await lift->moveToStation("above");
}

Story Game::leave() {
    levelEnding();
    // He is made a passenger before the lift moves, so that it takes him along.
    lift->addPassenger(hero);
    co_await walkTo(lift->position() + scene::heroInLift);
    hero->turnLeft();
    play(played(clip("tobrin_take_key"), panelCalled + 1));
    play(lift->moveToStation("below"));
    // Counted from the lift's start: the level is complete after 4 seconds, whether or not the
    // lift has arrived.
    co_await stage::seconds(rideTime);
    levelComplete();
}

// What else there is.

Story Game::lookDown() {
    co_await walkTo(scene::heroAtShaft);
    co_await perform("tobrin_fear", "tobrin_fear");
    shaft->unmark();
}

/// He thinks of the branch until he has been there.
Story Game::hint() {
    co_await stage::seconds(firstHint);
    while (true) {
        // hasClimbed is part of the condition so that the story also ends while the hero is busy.
        co_await stage::until([this] { return hasClimbed || heroFree(); });
        if (hasClimbed) break;
        co_await shown(clip("help_bubble"));
        co_await stage::seconds(nextHint);
    }
}

/// The bee at the flower keeps away from him.
Story Game::guardFlower() {
    const auto flyTo = [this](stage::Point to) {
        return tweened(clip("bee"), beeTime, {.x = to.x, .y = to.y, .style = ease::outBack});
    };
    while (true) {
        // Each flight is awaited, so a hero who turns round during those 1.4 seconds gets his
        // answer only after the bee has landed.
        co_await stage::until([this] { return heroDistance(scene::flower.at) < beeShy; });
        co_await flyTo(scene::beeFled);
        co_await stage::until([this] { return heroDistance(scene::flower.at) > beeAtEase; });
        co_await flyTo(scene::beeAtFlower);
    }
}

/// The railing's shadow goes with the light.
Story Game::swayShadow() {
    auto* beams = clip("light_beams");
    auto* shadow = thing("poruchni_shadow");
    while (true) {
        // The clip's frames set the rhythm: at 50 the shadow straightens within 5 seconds, at 400
        // it leans back to -0.2 within 3.
        co_await frame(beams, beamsBright);
        startTween(shadow, 5, {.skewX = 0, .style = ease::inOut});
        co_await frame(beams, beamsEnd);
        startTween(shadow, 3, {.skewX = shadowSkew, .style = ease::inOut});
    }
}
