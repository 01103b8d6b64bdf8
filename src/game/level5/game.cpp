/*
 * Sets up the level with its two places, the yard and the pump house, and leads the play from one
 * to the other. Both places are made at the start, but only the yard is entered; goToPumpHouse()
 * later swaps them behind a black screen and plays the second arrival. The secret is made hidden
 * and waits for showSecret().
 */
#include "game/level5/game.h"

#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/robo.h"
#include "game/core/gui/inventory.h"
#include "game/core/gui/levelsecret.h"
#include "game/core/gui/notebooksheets.h"
#include "game/core/managers/parallax.h"
#include "game/level5/pumphouse.h"
#include "game/level5/pumphouse_scene.h"
#include "game/level5/yard.h"
#include "game/level5/yard_scene.h"

using stage::Story;

static constexpr double pauseTime = 0.5;
static constexpr int robotBehindHero = 10;
static constexpr double secretSize = 80;
static constexpr stage::Point bonusPivot{275, 200};

Game::Game()
    : BasicLevel("level5", {.music = {"level5_background_1", "level5_background_2"},
                            .sceneSounds = {},
                            .locationSounds = {"left_scene_sounds", "right_scene_sounds"},
                            .gafBundles = {"gaf_main", "gaf_scene_left", "gaf_scene_right"},
                            .atlases = {"texture_atlas", "texture_atlas_notebook"},
                            .startsMusic = false}) {}

void Game::init() {
    BasicLevel::init();
    // Must be set before the places are made, since PumpHouse copies this pointer in its
    // constructor.
    robot = addRobo(yard::robotOutside, robotBehindHero);
    robot->hide();
    addHero(yard::heroOutside);
    hero->hide();
    addParallax({.content = 100, .over = 150}, stage::designWidth);
    // Both pointers hold the same object; pages keeps its full type, which showSecondSheet()
    // needs.
    notebook = pages = make<NotebookSheets>(yard::notebookSheet, pumphouse::notebookSheet);
    yard = make<Yard>(*this);
    pumpHouse = make<PumpHouse>(*this);
    for (const char* item : {"card", "gasmask"}) ClassicItem::create(item, {.addType = "start_item"});

    yard->enter();
    act(yard->arrive());
}

void Game::cheat(int key) {
    if (key == 'Q' && yard->here()) act(goToPumpHouse());
    if (key == 'W') pages->showSecondSheet();
}

Story Game::walkTogether(stage::Point heroTo, stage::Point robotTo) {
    co_await Location::walkTogether(heroTo, robot, robotTo);
    hero->turnRight();
    robot->turnRight();
}

Story Game::goToPumpHouse() {
    // A second call, for example by the cheat key after the hero has gone over, must not play the
    // arrival again.
    if (pumpHouse->here()) co_return;
    co_await behindBlack([this] {
        hero->hide();
        robot->hide();
        pumpHouse->enter();
        // Without a target the parallax no longer follows anything, and the zero position takes
        // back the shift left from the yard.
        parallax->setTarget(nullptr);
        parallax->setPosition(0, 0);
        pages->showSecondSheet();
    });
    co_await stage::seconds(pauseTime);
    co_await pumpHouse->arrive();
}

// The secret lies in the upper left room, from the hero's second visit on.

void Game::createSecret(const std::string& secretName) {
    // For any other name nothing is made and secret stays null, which showSecret() checks.
    if (secretName != "strange_thing") return;
    strangeThing = pumpHouse->layer("level_content_bg")->add(getGafMovieClip("gaf_bonus"));
    strangeThing->setPivot(bonusPivot.x, bonusPivot.y);
    strangeThing->setPosition(pumphouse::strangeThing);
    strangeThing->play();
    secret = pumpHouse->layer("level_areas")->add(make<LevelSecret>(secretName, secretSize, secretSize));
    secret->setPosition(pumphouse::strangeThing);
    // Being visible isn't enough: the secret can be taken only while the hero is in the upper left
    // room and free.
    secret->setCheckEnableFunction([this] { return pumpHouse->isUpLeft() && heroFree(); });
    secret->signals.addSignalListener("unlock", [this] { strangeThing->visible = false; });
    // The clip and its tap area lie in different layers, so they are hidden and shown together by
    // hand.
    secret->visible = strangeThing->visible = false;
}

void Game::showSecret() {
    if (secret && !secret->isActivate()) secret->visible = strangeThing->visible = true;
}
