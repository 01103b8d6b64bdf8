/*
 * Tells the level as coroutines that play parts of long clips by frame number. Three switches
 * start the computer, the professor's first call wakes the obelisk and brings the installer, and
 * its program opens the rune puzzle. Three runes make the rabbit hold a crystal, and setting that
 * crystal in the obelisk leads to the second call, which opens the teleport. Stories started with
 * play() run beside the one that starts them, while co_await holds it up. The flags and the
 * `crystal` state are set once the matching part has been shown.
 */
#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/level8/game.h"
#include "game/level8/objects/advert.h"
#include "game/level8/objects/installer.h"
#include "game/level8/objects/runepuzzle.h"
#include "game/level8/scene.h"
#include "game/util/os/computer.h"
#include "game/util/os/profcall.h"

using stage::Story;

// Frames of the clips.
static constexpr int thoughtAt = 110, arrived = 315;
// A lever blinks in frames 1 to 60, is pulled in 61 to 109 and rests on 110.
static constexpr int leverBlinks = 60, leverPulled = 109, leverIsDown = 110;
// Each entry is the last frame of a step, so the next one begins a frame later. The first switch
// plays 2 to 13, the second 14 to 25, the third 26 to 37, and the computer starts with 38 to 274.
static constexpr int lampsLit[] = {1, 13, 25, 37}, computerRuns = 274;
static constexpr int sensorsSleep = 75, sensorsRepeat = 276, sensorsEnd = 475;
// All in the hero's clip at the computer: 1 to 126 greets, 127 to 254 answers, 255 to 316 is the
// fright, 317 to 417 greets again, and 418 to 597 repeats while he listens.
static constexpr int greeted = 126, answered = 254, startled = 316, greetedAgain = 417, listens = 418, listensEnd = 597;
// Both calls are one clip of the professor, and the second goes on at frame 1472. Whatever starts
// during a call is timed by these frames.
static constexpr int greets = 65, asks = 520, firstCallEnd = 1471;
static constexpr int greetsAgain = 1537, teleportWakes = 1767, searches = 2044, secondCallEnd = 3190;
// Frames 1472 to 1533 play once for each rune, after which the clip returns to 1471. The crystal
// then goes on from 1534, and the teleport from 1568.
static constexpr int obeliskAwake = 1471, spiritLeaves = 1511, obeliskFlashes = 1522, obeliskCalm = 1533;
static constexpr int obeliskWhole = 1567, crystalLights = 1600, teleportRepeats = 1662, teleportEnd = 1760;
static constexpr int lightRepeats = 63, lightEnd = 161;
static constexpr int crystalsRepeat = 1383, crystalsWait = 1470, crystalsAwake = 1471;
static constexpr int crystalIsSet = 1664, allRepeat = 1783, allEnd = 1960;
static constexpr int rabbitWaits = 320, rabbitHolds = 393, rabbitHoldsEnd = 712, crystalTaken = 981;
static constexpr int rabbitSleeps = 1763, rabbitSleepsEnd = 1810;
static constexpr ClipPart spirits[] = {{1, 160}, {161, 334}, {335, 346}};
// The first rune plays 1 to 40 and the second 40 to 80. The third puts the vine on 81 at once, as
// the crystal falls.
static constexpr int vineGrown[] = {1, 40, 80}, vineBare = 81;  // before each rune; without its crystal

static constexpr double startPause = 2;
// Both delays count from the moment the computer is on, so the ring comes 10 - 4 = 6 seconds after
// the room wakes.
static constexpr double humDelay = 1, wakeDelay = 4, firstRing = 10, secondRing = 5;
static constexpr double firstFarewell = 2, secondFarewell = 3, installerDelay = 1;
static constexpr double lookTime = 0.5, startleTime = 1.2, fadeTime = 0.65, flashTime = 0.1, endPause = 1;
static constexpr double middleOfScreen = 430;

// He comes.

Story Game::arrive() {
    // Unless the level starts fast, a clip shows him jumping in, and his thought appears from
    // frame 110 while the jump goes on. The clip is hidden just before the hero himself is shown,
    // so that he isn't seen twice.
    co_await stage::seconds(startPause);
    hero->turnLeft();
    if (!startsFast) {
        playSceneSound("tobrin_start_jump");
        auto* jump = start("tobrin_start_jump");
        co_await played(jump, 1, thoughtAt);
        play(thought(clip("tobrin_start_jump_bubble"), "tobrin_start_jump_bubble"));
        co_await played(jump, thoughtAt + 1, arrived);
        jump->visible = false;
    }
    hero->show();
    levelStarting();
}

// Three switches wake the computer.

Story Game::useSwitch(std::size_t n) {
    const scene::Switch& it = scene::switches[n];
    co_await walkTo(it.before);
    co_await walkTo(it.at);
    hero->hide();
    playSceneSound(it.sound);
    co_await played(clip(it.clip), leverBlinks + 1, leverPulled);
    clip(it.clip)->stopAt(leverIsDown);
    switchUsed[n] = true;
    // The lamps run beside this story, so he can walk back meanwhile. They go by the count of
    // pulled levers and not by `n`, which leaves the order of the switches free.
    play(lightUp(++switchesOn));
    hero->show();
    co_await walkTo(it.before);
}

// `on` is 1 to 3, because lampsLit[on - 1] is where the step before ended. The third step goes on
// to start the computer.
Story Game::lightUp(int on) {
    co_await played(clip("comp_on"), lampsLit[on - 1] + 1, lampsLit[on]);
    if (on == 3) co_await startComputer();
}

Story Game::startComputer() {
    playSceneSound("comp_on");
    // A timer starts the hum one second later, without holding up the clip.
    setTimer([] { sceneSound("block_work_loop")->play({.loops = -1}); }, 1000 * humDelay);
    co_await played(clip("comp_on"), lampsLit[3] + 1, computerRuns);
    computer->on();
    co_await stage::seconds(wakeDelay);
    // Ends the loop in sensors(), which goes over to its waking part after the pass it is in.
    roomAwake = true;
    co_await stage::seconds(firstRing - wakeDelay);
    co_await call->answered();
    act(talkOfProgram());
}

// The professor calls.

void Game::standAtComputer(int frame) {
    // Puts a clip in the hero's place, held on `frame` until a gesture plays. He is stopped and
    // turned to the screen before he is hidden, so he still faces it when free() shows him again.
    // Right of x 430 the clip is mirrored: at x 600, scaleX is -1.
    if (hero->moving()) hero->move.stop();
    hero->turnTo(middleOfScreen);
    auto* himself = clip("tobrin_hello_proff");
    himself->setPosition(hero->position());
    himself->scaleX = hero->x > middleOfScreen ? -1 : 1;
    himself->visible = true;
    himself->stopAt(frame);
    hero->hide();
}

// Ends in the listening loop, so callers start it with play() and don't wait for it. free() stops
// the clip.
Story Game::gesture(int from, int to) {
    return repeatedAfter(clip("tobrin_hello_proff"), {from, to}, {listens, listensEnd});
}

void Game::free() {
    clip("tobrin_hello_proff")->stop();
    clip("tobrin_hello_proff")->visible = false;
    hero->show();
}

/// It wakes the obelisk, and an installer comes with it.
Story Game::talkOfProgram() {
    // The professor's clip is the clock here: the obelisk, the crystals and the hero's gestures
    // start beside it, and only its parts are awaited.
    standAtComputer(1);
    playSceneSound("proff_call_1");
    play(played(clip("obelisk"), 1, obeliskAwake));
    play(repeatedAfter(clip("obelisk_small_cystals"), {1, crystalsAwake}, {crystalsRepeat, crystalsAwake}));
    auto* professor = call->message;
    professor->visible = true;
    co_await played(professor, 1, greets);
    play(gesture(1, greeted));
    co_await played(professor, greets + 1, asks);
    // The answer is played just when he stands right of the screen's middle. On the left he goes
    // on listening.
    if (hero->x > middleOfScreen) play(gesture(greeted + 1, answered));
    co_await played(professor, asks + 1, firstCallEnd);
    free();
    play(install());
}

Story Game::install() {
    co_await stage::seconds(firstFarewell);
    co_await call->ended();
    co_await stage::seconds(installerDelay);
    // The exchange reads and sets the flag in one step, so the installer is brought once, even if
    // this story is played again.
    if (std::exchange(installerCame, true)) co_return;
    OSDesktop& desktop = *computer->os->desktop;
    const OSCell cell = desktop.isFieldCellFree(scene::installerCell) ? scene::installerCell : *desktop.findFreeCell();
    auto* archive = desktop.addShortcut(make<OSProgram>(*computer->os, "dir_install_arch", "icons/install_archive",
                                                        [this] { installer->setShown(true); }),
                                        cell);
    co_await popIn(archive);
    co_await stage::until([this] { return installer->isFinished(); });
    if (installer->withAdverts()) {
        // The fright is left out while the hero is busy, but the advert is waited for in either
        // case.
        if (heroFree()) act(startle());
        co_await advert->shown();
    }
    // It can't be opened any more while it shrinks, and it is deselected before it is removed.
    archive->touchable = false;
    desktop.selectShortcut(nullptr);
    co_await tweened(archive, 0.3, {.scaleX = 0.4, .scaleY = 0.4, .alpha = 0, .style = ease::out});
    desktop.removeShortcut(archive);
    co_await popIn(desktop.addShortcut(
        make<OSProgram>(*computer->os, "dir_minigame", "icons/progarm", [this] { puzzle->setShown(true); }),
        archive->cell()));
}

// The icon shrinks from 1.2 to its own size as it appears, and takes no taps until it is there.
Story Game::popIn(OSShortcut* shortcut) {
    shortcut->touchable = false;
    shortcut->setScale(1.2);
    shortcut->alpha = 0;
    co_await tweened(shortcut, 0.6, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::out});
    shortcut->touchable = true;
}

Story Game::startle() {
    standAtComputer(answered + 1);
    co_await stage::seconds(startleTime);
    co_await played(clip("tobrin_hello_proff"), answered + 1, startled);
    free();
}

// Each rune sends a spirit to the vine above the rabbit. The last one lets its crystal fall.

Story Game::watchRune(int rune) {
    // Called with rune 1, 2 or 3. The spirit and the flash run together, and all() waits for both
    // before the next puzzle is dealt or the crystal can be taken.
    if (hero->moving()) hero->move.stop();
    hero->turnTo(scene::runesOnObelisk.x);
    playSceneSound("obelisk_reaction_" + std::to_string(rune));
    auto* obelisk = clip("obelisk");
    co_await played(obelisk, obeliskAwake + 1, spiritLeaves);
    co_await all(spiritFlies(rune), flash());
    co_await stage::seconds(lookTime);
    if (rune < 3) {
        play(puzzle->dealNext());
    } else {
        // spiritFlies() has set the rabbit going from frame 321, and it holds the crystal from 393
        // on. The state changes only then, so that he can't take it too early. Once the clip is in
        // its loop from 393 to 712, there's nothing to wait for.
        if (clip("rabbit")->currentFrame() < rabbitHolds) co_await frame(clip("rabbit"), rabbitHolds);
        crystal = Crystal::atRabbit;
    }
}

Story Game::flash() {
    auto* obelisk = clip("obelisk");
    co_await played(obelisk, spiritLeaves + 1, obeliskFlashes);
    puzzle->darkenObelisk();
    screenWhiteOver->visible = true;
    // Set before the tween, which would otherwise start from whatever alpha the last flash left.
    screenWhiteOver->alpha = 0;
    co_await tweened(screenWhiteOver, flashTime, {.alpha = 1});
    co_await tweened(screenWhiteOver, flashTime, {.alpha = 0, .style = ease::in});
    screenWhiteOver->visible = false;
    co_await played(obelisk, obeliskFlashes + 1, obeliskCalm);
    // Back to the waking frame, from which the next rune plays 1472 onwards again.
    obelisk->stopAt(obeliskAwake);
}

Story Game::spiritFlies(int rune) {
    // Runes count from 1 and the parts from 0. Rune 2 plays the spirit's frames 161 to 334, then
    // the vine's 40 to 80 while the spirit fades.
    const auto [from, to] = spirits[rune - 1];
    auto* spirit = clip("obelisk_reaction");
    // The fade at the end of the last flight left alpha at 0.
    spirit->alpha = 1;
    spirit->visible = true;
    co_await played(spirit, from, to);
    if (rune < 3) {
        play(played(clip("vine"), vineGrown[rune - 1], vineGrown[rune]));
    } else {
        clip("vine")->stopAt(vineBare);
        play(repeatedAfter(clip("rabbit"), {rabbitWaits + 1, rabbitHoldsEnd}, {rabbitHolds, rabbitHoldsEnd}));
    }
    co_await tweened(spirit, fadeTime, {.alpha = 0, .style = ease::out});
    spirit->visible = false;
}

// The crystal's way.

Story Game::takeCrystal() {
    co_await walkTo(scene::heroAtRabbit);
    hero->turnRight();
    // The rabbit's clip draws the hero too while he takes the crystal, frames 713 to 981.
    hero->hide();
    playSceneSound("tobrin_take_crystal");
    co_await played(clip("rabbit"), rabbitHoldsEnd + 1, crystalTaken);
    play(rabbitFallsAsleep());
    // Done before he is shown, so he appears with the crystal already in his hands.
    carryCrystal(true);
    crystal = Crystal::carried;
    hero->show();
}

// Goes on where takeCrystal() stopped, at 982, and ends in a sleeping loop, so it is played and
// not awaited.
Story Game::rabbitFallsAsleep() {
    co_await played(clip("rabbit"), crystalTaken + 1, rabbitSleeps);
    sceneSound("rabbit_sleep_loop")->play({.loops = -1});
    co_await repeated(clip("rabbit"), rabbitSleeps, rabbitSleepsEnd);
}

Story Game::setCrystal() {
    co_await walkTo(scene::heroAtSocket);
    hero->turnLeft();
    auto* crystals = clip("obelisk_small_cystals");
    // The crystals loop from 1383 to 1471. Waiting for 1470 lets frame 1472 follow almost without
    // a jump, and he stays visible until then.
    co_await frame(crystals, crystalsWait);
    hero->hide();
    playSceneSound("tobrin_set_crystal");
    co_await played(crystals, crystalsAwake + 1, crystalIsSet);
    carryCrystal(false);
    crystal = Crystal::inObelisk;
    hero->show();
    play(repeatedAfter(crystals, {crystalIsSet + 1, allEnd}, {allRepeat, allEnd}));
    play(played(clip("obelisk"), obeliskCalm + 1, obeliskWhole));
    play(secondCall());
}

// He calls again, and the obelisk opens.

Story Game::secondCall() {
    co_await stage::seconds(secondRing);
    // Closed before the wait, so the puzzle isn't left open while the call rings.
    puzzle->setShown(false);
    co_await call->answered();
    act(talkOfTeleport());
}

Story Game::talkOfTeleport() {
    standAtComputer(startled + 1);
    playSceneSound("proff_call_2");
    auto* professor = call->message;
    professor->visible = true;
    co_await played(professor, firstCallEnd + 1, greetsAgain);
    play(gesture(startled + 1, greetedAgain));
    co_await played(professor, greetsAgain + 1, teleportWakes);
    play(openTeleport());
    co_await played(professor, teleportWakes + 1, searches);
    // Both lights start at alpha 0 and fade in while the professor goes on talking.
    for (const char* light : {"obelisk_reaction_search", "obelisk_reaction_search_center"}) {
        start(light)->alpha = 0;
        startTween(clip(light), fadeTime, {.alpha = 1, .style = ease::out});
    }
    co_await played(professor, searches + 1, secondCallEnd);
    free();
    // Set after free(), when the talk is over and the hero is himself again.
    teleportReady = true;
    play(farewell());
}

Story Game::openTeleport() {
    auto *obelisk = clip("obelisk"), *light = clip("obelisk_main_crystal_overlay");
    co_await played(obelisk, obeliskWhole + 1, crystalLights);
    light->visible = true;
    // The overlay has a loop of its own, from 63 to 161, beside the obelisk's from 1662 to 1760.
    play(repeatedAfter(light, {1, lightEnd}, {lightRepeats, lightEnd}));
    co_await repeatedAfter(obelisk, {crystalLights + 1, teleportEnd}, {teleportRepeats, teleportEnd});
}

Story Game::farewell() {
    co_await stage::seconds(secondFarewell);
    co_await call->ended();
}

Story Game::touchObelisk() {
    levelEnding();
    co_await walkTo(scene::heroAtObelisk, scene::room);
    co_await walkTo(scene::heroAtObelisk);
    co_await perform("tobrin_touch_obelisk", "tobrin_touch_obelisk");
    hero->hide();
    co_await stage::seconds(endPause);
    levelComplete();
}

// What goes on by itself.

void Game::startIdling() {
    // These loop until the story plays another part of the same clip: useSwitch() for the levers,
    // spiritFlies() for the rabbit.
    play(sensors());
    play(repeated(clip("rabbit"), 1, rabbitWaits));
    for (const scene::Switch& it : scene::switches) play(repeated(clip(it.clip), 1, leverBlinks));
}

// The flag is read between passes of frames 1 to 75, so the waking part at 76 follows without a
// jump, up to one pass late.
Story Game::sensors() {
    auto* wall = clip("layer2_sensors");
    while (!roomAwake) co_await played(wall, 1, sensorsSleep);
    playSceneSound("layer2_sensors_active");
    co_await repeatedAfter(wall, {sensorsSleep + 1, sensorsEnd}, {sensorsRepeat, sensorsEnd});
}

// For trials.

void Game::skipRunes() {
    // Leaves the clips and the state as they are after the third rune. The crystals have to loop
    // here, because setCrystal() waits for their frame 1470.
    clip("obelisk")->stopAt(obeliskAwake);
    clip("vine")->stopAt(vineBare);
    play(repeated(clip("obelisk_small_cystals"), crystalsRepeat, crystalsAwake));
    play(repeated(clip("rabbit"), rabbitHolds, rabbitHoldsEnd));
    crystal = Crystal::atRabbit;
}
