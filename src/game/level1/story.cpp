/*
 * Runs the level from the intro film to the exit door as coroutines: co_await holds a story until
 * the step is over, while a story handed to play() goes on beside its caller. opening() wakes the
 * hall and the hero, then leaves two hints running. From there the player's actions drive it: a
 * knock at the third column wakes the owl, its flight drops the key, and the key opens the door.
 * The stages are tied together by key, owlAwake and doorOpen, which later stories read to choose
 * what to do.
 */
#include "engine/util.h"
#include "game/ambient/shyanimal.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/gui/buttonskip.h"
#include "game/core/gui/cutscene.h"
#include "game/core/managers/zoom.h"
#include "game/level1/capsulemodule.h"
#include "game/level1/console.h"
#include "game/level1/game.h"
#include "game/level1/scene.h"

using stage::Story;

// Frames of the clips.
static constexpr int hallIsLit = 230, hallIsAwake = 414;
static constexpr int heroIsOut = 1136;
static constexpr int knocked = 34, keyHasFallen = 285;
static constexpr int keyStowed = 100, keyTaken = 137;
static constexpr int keyOutOfHand = 21, keySet = 60, keyInLock = 61;
static constexpr int lampIsBlue = 45;
// One clip serves both ways: openDoor() plays frames 1 to 40, and leave() goes on from 41 to 71 to
// shut it.
static constexpr int doorIsOpen = 40, doorIsShut = 71;

static constexpr double guideTime = 0.3, zoomGuideTime = 12;
static constexpr double firstOwlHint = 90, nextOwlHint = 25, busyPause = 0.5;  // seconds
static constexpr double middleOfHall = 1461, nearMiddle = 200;

// The hall wakes, and the hero with it.

Story Game::opening() {
    co_await make<FilmCutscene>(layerCutscenes, "intro.mp4")->watched();
    hideScreenBlackOver(nullptr, 1.5, ease::inOut);
    startMusic();
    hearLevel();
    co_await stage::seconds(3);
    levelStarting();

    co_await bootHall();
    appear("guide_open", {20, 0});
    co_await console1->pressed();
    vanish("guide_open", {20, 0});
    co_await console1->open();
    co_await climbOut();
    play(teachToWalkAndZoom());
    play(hintAtOwl());
}

Story Game::bootHall() {
    auto* boot = start("boot_loading");
    playSceneSound("lvl1_start");
    co_await frame(boot, hallIsLit);
    console1->setShown(true);
    co_await frame(boot, hallIsAwake);
    boot->visible = false;
    playSceneSound("kab_move_start");
    co_await column1->slideIn();
}

Story Game::climbOut() {
    auto* capsule = column1->heroCapsule;
    layer("acts")->adopt(capsule);
    const PlayedSound heard = playSceneSound("hero_capsule");
    // The callback stops the capsule at the frame that wake() waits for, so play() below carries
    // on from frame 1136 either way. It may hold heard by reference because the coroutine keeps
    // its locals while it is suspended here.
    co_await make<ButtonSkip>()->over(wake(), [this, &heard] {
        silence(heard, 0);
        console1->heroIsAwake();
        column1->heroCapsule->stopAt(heroIsOut);
    });
    capsule->play();
    hero->show();
    // Not awaited, so opening() goes on while the capsule closes. closeCapsule() then takes the
    // capsule back from the layer it was lent to above.
    play(closeCapsule());
}

Story Game::wake() {
    column1->heroCapsule->playFrom(1);
    co_await frame(column1->heroCapsule, heroIsOut);
}

Story Game::closeCapsule() {
    auto* capsule = column1->heroCapsule;
    co_await frame(capsule, capsule->totalFrames());
    column1->capsules->adopt(capsule);
    console1->showButtons();
    console1->calm();
    console2->calm();
    capsuleClosed = true;
}

// The owl has the key, though it doesn't know.

Story Game::knock(int column) {
    co_await walkTo({scene::knockX[column - 1], hero->y});
    hero->turnLeft();
    clip("tobrin_knock")->setPosition(hero->position());
    co_await perform("tobrin_knock", "tobrin_knock_" + std::to_string(column), {.to = knocked});
}

/// Nobody lives there.
Story Game::knockInVain(int column, Area* area) {
    co_await knock(column);
    area->unmark();
}

Story Game::knockAtOwl() {
    co_await knock(3);
    // The column is judged after the knock, where it stands by then. If it isn't lowest, the &&
    // stops before the exchange and owlAwake stays false, so a later knock can still succeed. Once
    // the flag is set, wakeOwl() can't be started from here again.
    if (column3->position() == CapsuleModule::lowest && !std::exchange(owlAwake, true)) play(wakeOwl());
}

Story Game::wakeOwl() {
    owlArea->unmark();
    column3->locked = true;
    owl->visible = false;
    clip("beehive_with_key")->visible = false;
    playSceneSound("beehive_lost_key");
    auto* falling = start("beehive_lost_key");
    co_await frame(falling, keyHasFallen);
    falling->visible = false;
    start("beehive_without_key");
    start("red_key");
    layer("things")->add(owl)->setPosition(scene::owlOnPerch);
    owl->visible = true;
    column3->locked = false;
    key = Key::onFloor;
}

// The key opens the door.

Story Game::takeKey() {
    key = Key::carried;
    co_await walkTo(scene::heroAtKey);
    clip("red_key")->visible = false;
    playSceneSound("tobrin_take_key");
    auto* taking = cutTo("tobrin_take_key");
    co_await frame(taking, keyStowed);
    give("red_key");
    co_await frame(taking, keyTaken);
    cutBack(taking);
}

Story Game::tryDoor() {
    if (key == Key::carried)
        co_await setKey();
    else if (key == Key::inLock)
        co_await leave();
    else
        thinkOfKey();
}

Story Game::setKey() {
    // Set before the walk, so another try at the door goes to leave(), which waits for doorOpen,
    // and not through this story again.
    key = Key::inLock;
    co_await walkTo(scene::heroAtLock);
    hero->turnRight();
    playSceneSound("tobrin_set_key");
    auto* setting = cutTo("tobrin_set_key");
    co_await frame(setting, keyOutOfHand);
    takeAway("red_key");
    co_await frame(setting, keySet);
    cutBack(setting);
    setting->stopAt(keyInLock);
    setting->visible = true;
    play(openDoor());
    co_await walkTo(scene::heroBeforeDoor);
    hero->turnRight();
}

Story Game::openDoor() {
    clip("door_red_led")->visible = false;
    playSceneSound("key_lamp");
    co_await frame(start("door_blue_led"), lampIsBlue);
    playSceneSound("exit_doar_open");
    doorBugs->scared = true;
    co_await played(clip("door"), 1, doorIsOpen);
    exit->setCursor("exit");
    doorOpen = true;
}

Story Game::leave() {
    hero->move.stop();
    co_await stage::until([this] { return doorOpen; });
    levelEnding();
    co_await walkTo({scene::outsideX, hero->y + scene::outsideDown});
    playSceneSound("exit_doar_close");
    co_await played(clip("door"), doorIsOpen + 1, doorIsShut);
    levelComplete();
}

// What helps the player.

void Game::appear(const char* guide, stage::Point from) {
    // The clip's present position is its goal and from is an offset: {0, -30} starts it at y - 30
    // and eases it back. vanish() leaves its clip displaced, so a guide shown a second time would
    // settle at the shifted place.
    auto* shown = clip(guide);
    const stage::Point place = shown->position();
    shown->setPosition(place + from);
    shown->alpha = 0;
    shown->visible = true;
    startTween(shown, guideTime, {.x = place.x, .y = place.y, .alpha = 1, .style = ease::out},
               [shown] { shown->play(); });
}

void Game::vanish(const char* guide, stage::Point to) {
    auto* shown = clip(guide);
    startTween(shown, guideTime, {.x = shown->x + to.x, .y = shown->y + to.y, .alpha = 0, .style = ease::out},
               [shown] { shown->visible = false; });
}

Story Game::teachToWalkAndZoom() {
    co_await stage::seconds(1);
    appear("guide_walk", {0, -30});
    co_await stage::until([this] { return std::abs(hero->x - middleOfHall) < nearMiddle; });
    vanish("guide_walk", {0, -30});
    co_await stage::seconds(1);
    appear("guide_zoom", {0, 0});
    // Lets the fade-in end first, as vanish() tweens the same clip's position and alpha.
    co_await stage::seconds(guideTime);
    // It doesn't wait for those who have no wheel, nor stand before the owl's flight.
    const auto zoomed = [this, scale = zoom->getZoomScale()] { return zoom->getZoomScale() != scale || owlAwake; };
    co_await first(stage::until(zoomed), stage::seconds(zoomGuideTime));
    vanish("guide_zoom", {0, 0});
}

Story Game::hintAtOwl() {
    co_await stage::seconds(firstOwlHint);
    while (!owlAwake) {
        // When the hero is busy or a thought is on show, the hint isn't dropped: the loop looks
        // again after 0.5 s. After a hint it rests for 25 s.
        const bool now = heroFree() && !thinking();
        if (now) play(thought(clip("help_owl"), "help_owl"));
        co_await stage::seconds(now ? nextOwlHint : busyPause);
    }
}

void Game::thinkOfKey() {
    if (!thinking()) play(thought(clip(owlAwake ? "help_fallen_key" : "help_key"), "help_key"));
}

void Game::thinkOfHighOwl() {
    if (!thinking()) play(thought(clip("help_high_owl"), "help_owl"));
}

// The clips themselves are the state: he is thinking as long as one listed in scene::thoughts is
// visible, so a new bubble has to be added there to hold back the others.
bool Game::thinking() const {
    return std::ranges::any_of(scene::thoughts, [this](const char* thought) { return clip(thought)->visible; });
}
