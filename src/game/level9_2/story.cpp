/*
 * Tells what happens in the level, as coroutines. arrive() brings the hero up and starts the play;
 * openCapsule() ends it with two scenes, wakeDryad() and flyAway(), which the skip button can cut
 * short. Beside them storm(), dustFalls() and planetBreathes() run in endless loops, and sag()
 * bends the bridge under the hero on each update. `bridgeBroken` links the two sides: once the
 * scene has broken the bridge, sag() leaves it alone.
 */
#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/gui/buttonskip.h"
#include "game/core/gui/cutscene.h"
#include "game/core/managers/camera.h"
#include "game/level9_2/game.h"
#include "game/level9_2/scene.h"

#include <algorithm>
#include <cmath>

using stage::Story;

// Frames of the clips.
static constexpr int capsuleBreathes = 100, stormNears = 790, bridgeStruck = 856, bridgeGone = 950, owlIsNear = 1880,
                     owlComes = 1925;
// Beyond `mostSag`, so the sagging never reaches these frames.
static constexpr int bridgeBreaks = 60;
static constexpr int fading = 60;  // before the end

// How the bridge sags: the nearer he is to its middle, the more, and fully from `middleHalf` on.
static constexpr double middle = 480, middleHalf = 80, reach = 350;
static constexpr int mostSag = 49;      // frame
static constexpr double mostSink = 15;  // pixels
// Two limits, so that he can't make it creak again and again by small steps around one point. It
// goes down when he's nearer than 115 pixels to the middle, and up again when he's farther than
// 150.
static constexpr double creaksDown = 0.9, creaksUp = 0.8;

static constexpr double dustFrom = 282, dustTo = 870, dustNear = 100;
static constexpr int leastDustPause = 30, mostDustPause = 50;  // ticks

static constexpr double firstStrike = 5, leastPause = 7, mostPause = 9;
static constexpr int doubleChance = 25, longChance = 10, shortChance = 10;  // of 100
static constexpr double cloudRests = 27;

static constexpr double startDelay = 1, restAfterClimb = 0.5;
static constexpr double quietTime = 0.3, darkTime = 1.5, darkPause = 0.2;
static constexpr double closeness = 1.5, closingIn = 2;
static constexpr stage::Point closeShift{405, 90};  // toward the capsule

Story Game::arrive() {
    // Not awaited: she breathes on while the hero climbs and the level is played.
    play(repeated(clip("capsule"), 1, capsuleBreathes));
    co_await stage::seconds(startDelay);
    playSceneSound("tobrin_go_up");
    auto* climb = start("tobrin_go_up");
    co_await played(climb);
    co_await stage::seconds(restAfterClimb);
    cutBack(climb);
    levelStarting();
}

Story Game::openCapsule() {
    levelEnding();
    co_await walkTo(scene::heroAtCapsule);
    silence(musicMain, quietTime);
    hearCutscene(quietTime);
    // Whichever comes first, the end of the scenes or the button, the level is completed.
    co_await first(leave(), make<ButtonSkip>()->pressed());
    levelComplete();
}

// wakeDryad() plays this without awaiting it, so the camera moves while the clip goes on.
stage::Wait Game::lookClosely(bool closely) {
    const double scale = closely ? closeness : 1;
    return camera->scaleTo(
        scale, scale, {.time = closingIn, .shift = closely ? closeShift : stage::Point{}, .transition = ease::inOut});
}

// In this order, since the first scene ends in black and the second begins by lifting it.
Story Game::leave() {
    co_await wakeDryad();
    co_await flyAway();
}

/// She sleeps in the capsule. Lightning takes the bridge from them, but she knows whom to call.
Story Game::wakeDryad() {
    hero->hide();
    auto* capsule = clip("capsule");
    // Kept as locals, to last as long as this scene does.
    const SoundWhile music(playCutsceneMusic("level9_2_dryad")), sounds(playCutsceneMusic("cutscene_driada_1"));
    play(lookClosely(true));
    // The clip is played in pieces that join without a gap, 101 to 790, 791 to 856 and so on, so
    // that camera, bridge and owl can start at exact frames.
    co_await played(capsule, capsuleBreathes + 1, stormNears);
    play(lookClosely(false));
    co_await played(capsule, stormNears + 1, bridgeStruck);
    // Set before the clips start, because sag() would put the same two clips back to a frame of
    // its own.
    bridgeBroken = true;
    for (const char* part : {"bridge", "bridge_over"}) play(played(clip(part), bridgeBreaks));
    co_await played(capsule, bridgeStruck + 1, bridgeGone);
    play(lookClosely(true));
    co_await played(capsule, bridgeGone + 1, owlIsNear);
    play(lookClosely(false));
    playCutsceneMusic("owl_fly_back");
    co_await played(capsule, owlIsNear + 1, owlComes);
    play(shown(clip("owl_back")));
    co_await played(capsule, owlComes + 1, capsule->totalFrames() - fading);
    // Lets the last 60 frames run on under the fade, so the picture doesn't freeze while it
    // darkens.
    capsule->play();
    co_await tweened(screenBlackOver, darkTime, {.alpha = 1, .style = ease::out});
}

Story Game::flyAway() {
    // Done while the screen is black, so nobody sees the scene vanish.
    for (const char* part : {"level_bg_2", "level_bg_3", "level_content", "level_over"})
        layersManager.getLayer(part)->visible = false;
    co_await stage::seconds(darkPause);
    playCutsceneMusic("level9_2_flight");
    playCutsceneMusic("cutscene_driada_2");
    auto* flight = start("flight");
    co_await all(played(flight, 1, flight->totalFrames() - fading),
                 tweened(screenBlackOver, darkTime, {.alpha = 0, .style = ease::out}));
    // The frames that are left play on while openCapsule() completes the level.
    flight->play();
}

// What goes on by itself.

void Game::sag() {
    const double far = std::abs(middle - hero->x);
    if (signals.getState("level_phase") != "game" || bridgeBroken) return;
    if (far >= reach) {
        layerHero->y = 0;
        return;
    }
    // At x 680 he's 200 from the middle: 1 - 120 / 350 is about 0.66, which gives frame 32 and a
    // sink of 10 pixels.
    const double sags = far <= middleHalf ? 1 : 1 - (far - middleHalf) / reach;
    if (bridgeIsDown ? sags < creaksUp : sags > creaksDown) {
        bridgeIsDown = !bridgeIsDown;
        playSceneSound(bridgeIsDown ? "bridge_crack_down" : "bridge_crack_up");
    }
    for (const char* part : {"bridge", "bridge_over"})
        clip(part)->stopAt(static_cast<int>(std::lround(mostSag * sags)));
    // The layer sinks, not the hero, so his own coordinates, from which all this is reckoned, stay
    // as they are.
    layerHero->y = std::round(mostSink * sags);
}

Story Game::dustFalls() {
    const auto walks = [this] { return hero->moving() && hero->x > dustFrom && hero->x < dustTo; };
    while (true) {
        co_await stage::until(walks);
        int stopped;
        // `stopped` becomes 0 if the pause ran out and 1 if he stopped or left the stretch before
        // that; then the wait starts anew.
        co_await first(stopped, stage::ticks(Util::randomRangeInt(leastDustPause, mostDustPause)),
                       stage::until([&] { return !walks(); }));
        if (stopped || dusts.empty()) continue;
        std::vector<stage::Point> near;
        for (const stage::Point place : dustPlaces)
            if (heroDistance(place) < dustNear) near.push_back(place);
        // A clip is taken only when there's a place for it, as only fallFrom() gives it back. That
        // isn't awaited, so several can fall at once.
        if (!near.empty()) play(fallFrom(Util::rendomElement(near), Util::takeAnyElement(dusts)));
    }
}

Story Game::fallFrom(stage::Point place, stage::Clip* dust) {
    // Out of the list while dust falls here, so the same place isn't chosen twice at a time.
    std::erase(dustPlaces, place);
    dust->setPosition(place);
    co_await shown(dust);
    dusts.push_back(dust);
    dustPlaces.push_back(place);
}

Story Game::storm() {
    co_await stage::seconds(firstStrike);
    while (true) {
        // Not awaited, as a strike holds its cloud far longer than the pause to the next one.
        play(strike());
        if (Util::randomRangeInt(1, 100) <= doubleChance) {
            co_await pause(0.3, 0.6);
            play(strike());
        }
        const int chance = Util::randomRangeInt(1, 100);
        // Of 100 numbers, 1 to 10 give a long pause of 21 to 27 seconds, 11 to 20 a short one of
        // 3.5 to 4.5, and the rest 7 to 9.
        const double length = chance <= longChance ? 3 : chance <= longChance + shortChance ? 0.5 : 1;
        co_await pause(length * leastPause, length * mostPause);
    }
}

Story Game::strike() {
    std::vector<SingleSound*> silent;
    for (auto* thunder : thunders)
        if (!thunder->playing()) silent.push_back(thunder);
    // Checked before anything is taken, so a strike that can't happen leaves the stock untouched.
    if (clouds.empty() || strikePlaces.empty() || silent.empty()) co_return;
    // One number for volume, size and brightness, so a weak strike is weak in all of them.
    const double power = Util::randomRangeNumber(0.6, 1);
    auto* thunder = Util::rendomElement(silent);
    thunder->volume = power;
    thunder->play();
    // Taken from the front and given back at the end, so the clouds come in turn.
    auto* cloud = clouds.front();
    clouds.erase(clouds.begin());
    const stage::Point place = Util::takeAnyElement(strikePlaces);
    cloud->setPosition(place);
    // A negative x scale mirrors the cloud, in about half of the strikes.
    cloud->setScale(Util::randomRangeInt(0, 1) ? power : -power, power);
    auto* light = clip("storm_light");
    light->x = std::min(place.x, scene::openSkyTo);
    light->alpha = power;
    play(shown(light));
    co_await shown(cloud);
    co_await stage::seconds(cloudRests);
    clouds.push_back(cloud);
    strikePlaces.push_back(place);
}

Story Game::planetBreathes() {
    auto* light = thing("earth_overlay");
    // Starts with growing or shrinking by chance and then alternates without end, each time to a
    // new size and at a new pace.
    for (bool up = Util::randomRangeInt(0, 1);; up = !up) {
        const double size = up ? Util::randomRangeNumber(1.2, 1.3) : Util::randomRangeNumber(0.7, 0.8);
        co_await tweened(light, Util::randomRangeNumber(2, 5), {.scaleX = size, .scaleY = size, .style = ease::inOut});
    }
}
