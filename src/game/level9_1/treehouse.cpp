/*
 * Runs the inside of the tree house: coming and going, the chest with its lock, the things to try,
 * and the back door that ends the level. goIn and goOut wrap the same passDoor, and around it the
 * room, the tree in front and the sounds swap. The room's layers start transparent and the place
 * is shown only while he's inside. game.place, the hero's moonlight filter and the man's state
 * have to be kept in step with these changes, since actions and sounds depend on them.
 */
#include "game/level9_1/treehouse.h"

#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/gui/inventory.h"
#include "game/core/gui/notebooksheets.h"
#include "game/core/managers/camera.h"
#include "game/level9_1/clearing.h"
#include "game/level9_1/objects/chandelier.h"
#include "game/level9_1/objects/chestlock.h"
#include "game/level9_1/objects/herbbundle.h"
#include "game/level9_1/objects/teatable.h"
#include "game/level9_1/treefront.h"
#include "game/util/book/bookcloseup.h"

using Place = Game::Place;
using stage::Story;

// Frames of the clips.
static constexpr int atLock = 2, bundleTaken = 46;
static constexpr int doorTried = 60, doorUnlocked = 62, keyUsed = 118, heroOut = 298;

static constexpr double roomTime = 0.45, darkTime = 0.6, soundTime = 1;
static constexpr double slideTime = 3, nightAirPause = 0.8, quietPause = 2, lastPause = 0.5;
static constexpr stage::Point leftEnd{0, 540};
static constexpr double panSpeed = 25;
static constexpr std::uint32_t roomAtNight = 0xB7AFC8;

TreeHouse::TreeHouse(Game& game)
    : Location("tree_house", {"house_sounds"}),
      game(game),
      lock(make<ChestLock>()),
      tea(make<TeaTable>(game.herbs)),
      book(make<BookCloseUp>(scene::house::bookLook)),
      music(sceneSound("tobrin_house_ambient_9_1")),
      fire(sceneSound("house_stove_fire_loop")),
      snoresInChair(sceneSound("forestman_sleep_chair_loop")),
      snoresInBed(sceneSound("forestman_sleep_bed_loop")) {
    book->name = "book_pages";
    addThings(scene::house::things);
    // Between the two lists on purpose of order: the front things join the same layer after the
    // lamps.
    for (const stage::Point at : scene::house::chandeliers)
        chandeliers.push_back(make<Chandelier>(layer("level_content_og"), at));
    addThings(scene::house::frontThings);
    keepBesideHero("bubble_use_bundle", scene::house::thoughtOfBundle);
    thing("outside_dark")->alpha = 0;
    for (const char* part : {"level_content_bg", "level_content_og"}) layer(part)->alpha = 0;
    addActions();
}

void TreeHouse::addActions() {
    addFloor(scene::house::walkable, scene::house::floor)->name = "house_floor";
    addWayAround("house", scene::house::walls, &TreeHouse::goOut, nullptr);
    addWay("house", scene::house::wayOut, &TreeHouse::goOut);
    // Once the lock is open the chest no longer answers, so the bundle can't be taken twice.
    addAction(scene::house::chest, &TreeHouse::useChest, [this] { return !lock->isOpen(); });
    addAction(scene::house::book, &TreeHouse::readBook);
    backDoor = addAction(scene::house::doorOut, &TreeHouse::useBackDoor);
    addAction(scene::house::axe, &TreeHouse::tryAxe);
    addAction(scene::house::broom, &TreeHouse::tryBroom);
    // Closed while he drinks, cooks or sleeps, when his clip is busy with another part.
    addAction(scene::house::table, &TreeHouse::useTable, [this] { return man == Man::ill || man == Man::waits; });
}

// The door.

Story TreeHouse::goIn() {
    co_await approach(walkTo(scene::house::outside));
    co_await game.clearing->forestManAtHome();
    co_await passDoor(scene::house::inside);
    game.place = Place::house;
    // Moonlight doesn't fall inside; goOut puts the filter back if it's night.
    hero->filter = nullptr;
    show();
    fadeRoom(1, 0);
    play(game.front->fade(0));
    darkenOutside(1);
    listen();
    // exchange gives the old value, so the sheet and the fever's loop start on the first visit
    // only. A second loop would double the thermometer bubbles.
    if (std::exchange(visited, true)) co_return;
    game.sheets->showSecondSheet();
    play(manHasFever());
}

Story TreeHouse::goOut() {
    co_await approach(walkExactlyTo(scene::house::inside, scene::house::floor));
    co_await showOutside();
    if (game.night) hero->filter = Game::moonlightOnHero();
    co_await passDoor(scene::house::outside);
    game.place = Place::ground;
}

Story TreeHouse::passDoor(stage::Point to) {
    co_await game.front->doorOpens();
    co_await walkTo(to);
    co_await game.front->doorCloses();
}

/// It's wider than the tree in front of it.
void TreeHouse::fadeRoom(double alpha, double delay) {
    // On leaving the delay equals roomTime: the room waits 0.45 s while the tree begins to cover
    // it, then fades until 0.9 s, within the tree's fade of 1 s.
    for (const char* part : {"level_content_bg", "level_content_og"})
        startTween(layer(part), roomTime, {.alpha = alpha, .delay = delay});
}

void TreeHouse::darkenOutside(double darkness) {
    startTween(thing("outside_dark"), darkTime, {.alpha = darkness, .style = ease::out});
    // The opposite of the line above: at darkness 1 the clearing's front layer is fully gone, at 0
    // it's back.
    startTween(game.clearing->layer("level_over"), darkTime, {.alpha = 1 - darkness, .style = ease::out});
}

/// To the room, where the music isn't heard.
void TreeHouse::listen() {
    game.fadeMusic(0);
    music->play({.type = "continue", .loops = -1});
    fire->play({.loops = -1});
    // Starts clip and snoring together from the beginning, because showOutside has stopped the
    // sound and they would be out of step.
    if (man == Man::ill) manIsIll();
    if (man == Man::asleep) snoresInBed->play({.loops = -1});
}

Story TreeHouse::showOutside() {
    game.fadeMusic(1);
    // With this place's name the group is "sound_g_tree_house".
    game.fadeSounds("sound_g_" + name, {.time = soundTime, .volume = 0});
    darkenOutside(0);
    fadeRoom(0, roomTime);
    co_await game.front->fade(1);
    hide();
    // Stopped only now, when the fades are over, so nothing is cut off. listen starts what's
    // needed on the next visit.
    for (auto* sound : {music, fire, snoresInBed, snoresInChair}) sound->stop();
}

// The chest. Its lock shows three dials.

Story TreeHouse::useChest() {
    auto* chest = clip("chest");
    co_await walkExactlyTo(scene::house::beforeChest, scene::house::floor);
    co_await walkTo(scene::house::atChest);
    hero->hide();
    // The hero is hidden while the chest's clip stands at this frame. If the lock stays closed,
    // frame 1 and the hero come back.
    chest->stopAt(atLock);
    co_await lock->used();
    if (lock->isOpen()) {
        co_await takeBundle();
    } else {
        chest->stopAt(1);
        hero->show();
    }
    co_await walkTo(scene::house::beforeChest);
}

Story TreeHouse::takeBundle() {
    auto* chest = clip("chest");
    playSceneSound("tobrin_open_chest");
    co_await played(chest, atLock, bundleTaken);
    // Added in the middle of the clip, at frame 46; the rest plays from 47 on, and the hero is
    // shown when it's through.
    ClassicItem::create("bundle", {.windowContent = make<HerbBundle>(game.herbs)});
    co_await played(chest, bundleTaken + 1);
    hero->show();
    // Clears the fever bubble away for the thought about the bundle; manHasFever shows none while
    // that thought is visible.
    play(hideFever());
    play(thought(clip("bubble_use_bundle"), "bubble_use_bundle"));
}

// What else is in the room.

Story TreeHouse::readBook() {
    co_await walkExactlyTo(scene::house::beforeBook, scene::house::floor);
    co_await walkTo(scene::house::atBook);
    co_await book->used();
    co_await walkTo(scene::house::beforeBook);
}

void TreeHouse::openBook() {
    book->setShown(true);
}

Story TreeHouse::tryAxe() {
    // Not waited for, so the thought shows while he walks and tries.
    play(shown(clip("bubble_take_axe")));
    co_await tryOut(scene::house::atAxe, "tobrin_use_axe");
    hero->turnRight();
}

Story TreeHouse::tryBroom() {
    co_await tryOut(scene::house::atBroom, "tobrin_use_broom");
    hero->turnLeft();
}

/// The clip's first frame shows the thing in its place.
Story TreeHouse::tryOut(stage::Point from, std::string clipName) {
    co_await walkExactlyTo(from, scene::house::floor);
    co_await perform(clipName, clipName, {.from = 2, .rest = 1});
}

// The way out.

void TreeHouse::openBackDoor() {
    backDoor->setCursor("exit_left");
}

Story TreeHouse::useBackDoor() {
    // With the key the same action ends the level; without it he tries the door and the clip
    // returns to frame 1.
    if (has("door_key")) co_return co_await leaveForGood();
    co_await walkTo(scene::house::atDoorOut);
    co_await perform("door_out", "tobrin_try_open_door", {.from = 2, .to = doorTried, .rest = 1});
    hero->turnLeft();
}

Story TreeHouse::leaveForGood() {
    // Comes first, before the walk and the long sequence that follows.
    level().levelEnding();
    co_await walkTo(scene::house::atDoorOut);
    hero->hide();
    playSceneSound("tobrin_open_door");
    auto* door = clip("door_out");
    // Frames 2 to 60 belong to trying the locked door, so this begins at 62. The key leaves the
    // inventory at 118, then the clip goes on to 298.
    co_await played(door, doorUnlocked, keyUsed);
    takeAway("door_key");
    co_await played(door, keyUsed + 1, heroOut);
    startTween(hero, slideTime, {.x = leftEnd.x, .y = leftEnd.y, .style = ease::out});
    co_await played(door, heroOut + 1);
    co_await stage::seconds(nightAirPause);
    co_await showOutside();
    co_await stage::seconds(quietPause);
    // Started without waiting, so the camera rises by 100 while he climbs away.
    play(game.camera->move(scene::screenMiddleAbove.x, scene::screenMiddleAbove.y, panSpeed, ease::out));
    co_await game.clearing->climbAway();
    co_await stage::seconds(lastPause);
    level().levelComplete();
}

void TreeHouse::turnToNight() {
    clip("forestman_bed")->visible = true;
    clip("forestman_bed")->play();
    for (auto* chandelier : chandeliers) chandelier->light();
    // The daylight from outside goes as the chandeliers are lit.
    for (const char* daylight : {"light_1", "light_2"}) thing(daylight)->visible = false;
    // These have no twin in a night atlas, so they're tinted instead of repainted. The cast holds
    // because both are plain pictures, not clips.
    for (const char* picture : {"room", "bed"}) static_cast<stage::Image*>(thing(picture))->color = roomAtNight;
}
