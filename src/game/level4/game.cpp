/*
 * Sets up the fourth level: init() places the scenery, robot, hero, battery box and bugs, then
 * addActions() lays out everything that can be tapped, and arrive() starts the play. Nearly every
 * spot has a condition that is made of the same few facts: whether the hero is above, whether the
 * robot is awake, which batteries are found and which bug can be caught. A story that changes one
 * of these thereby opens and closes spots without touching them. cheat() reaches later states by
 * key.
 */
#include "game/level4/game.h"

#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/level4/objects/batterybox.h"
#include "game/level4/scene.h"

static constexpr int liftNearlyDown = 350;  // for those in a hurry

Game::Game() : BasicLevel("level4", {.atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    BasicLevel::init();
    addThings(scene::things);
    robot = addRobo(scene::robotAwake);
    // Robot and hero both exist from the start but stay hidden until a story needs them.
    robot->hide();
    addHero(scene::heroOutOfLift);
    hero->hide();
    addParallax({.content = 100, .over = 150});
    batteryBox = make<BatteryBox>();

    notebook = make<HelpNotebook>("level4_notebook_page", scene::notebookPage);
    hideThing(scene::spirit, scene::spiritSize, scene::spiritSize);

    batteryBug = {clip("bug_with_battery"), sceneSound("bug_with_battery"), 95, 200, 301};
    keyBug = {clip("bug_move_with_key"), sceneSound("bug_with_key"), 105, 276, 356};

    addActions();
    play(blink("green", clip("tobrin_take_battery2")));
    play(blink("orange", clip("tobrin_take_battery3")));
    play(blink("purple", clip("tobrin_take_battery4")));
    // Only the bug with the key starts running here; the one with the battery is just prepared.
    play(run(keyBug));
    act(arrive());
}

/// Where two overlap, the later one takes the tap.
void Game::addActions() {
    lift = addSpot(scene::lift);
    addFloor(scene::lowerFloor, scene::lowerWay, [this] { return !above; })->name = "lower_floor";
    // Shared by all ways down. The last of them copies it into its own condition, since this local
    // is gone when the condition is asked.
    const auto canGoDown = [this] { return above && !robotAwake && !batteryBox->isActive(); };
    addWay("ledge", scene::leftOfTheLedge, &Game::jumpDown, canGoDown)->unmark();
    addWay("ledge", scene::jumpDown, &Game::jumpDown, canGoDown)->addPart(scene::underTheLedge);
    addFloor(scene::upperFloor, scene::upperWay, [this] { return above; })->name = "upper_floor";
    addWay("ledge", scene::jumpUp, &Game::jumpUp, [this] { return !above; })->addPart(scene::onTheLedge);
    // Added after the ledge's way up, so where they overlap a tap below the battery means walking,
    // not jumping. Once the battery is found, this floor no longer counts.
    addFloor(scene::belowOrangeBattery, scene::lowerWay, [this] { return !above && !found.contains("orange"); });
    auto* blueBattery =
        addAction(scene::blueBattery, &Game::takeBlueBattery, [this] { return !above && batteryBug.catchable; });
    addAction(scene::greenBattery, &Game::takeGreenBattery, [this] { return !above && !found.contains("green"); });
    addAction(scene::orangeBattery, &Game::takeOrangeBattery, [this] { return !above && !found.contains("orange"); });
    // From above, a tap on the battery can only mean going down to it first; taking it needs a
    // second tap.
    addWay("ledge", scene::orangeFromAbove, &Game::jumpDown,
           [=, this] { return canGoDown() && !found.contains("orange"); });
    addAction(scene::purpleBattery, &Game::takePurpleBattery, [this] { return above && !found.contains("purple"); });
    auto* key = addAction(scene::key, &Game::takeKey, [this] { return above && keyBug.catchable; });
    blueBattery->actsOnPress = key->actsOnPress = true;  // a bug runs off while the finger is down
    // This spot and the exit exclude each other through robotAwake, so at most one of them is open
    // at a time.
    addAction(scene::robot, &Game::useRobot, [this] { return above && !robotAwake; });
    exit = addAction(scene::exit, &Game::useExit, [this] { return above && robotAwake; });
}

void Game::cheat(int key) {
    static const std::map<int, const char*> items = {{'D', "battery_green"},
                                                     {'F', "battery_blue"},
                                                     {'G', "battery_purple"},
                                                     {'H', "battery_orange"},
                                                     {'J', "red_key"}};
    // Keys that aren't in the table fall through to the checks below.
    if (const auto item = items.find(key); item != items.end()) give(item->second);
    if (key == 'A') play(batteryBox->show());
    if (key == 'S') play(batteryBox->open());
    // Taps the lift as the player would, and only while it's enabled, then moves its clip on to
    // frame 350.
    if (key == 'Q' && lift->getEnable()) {
        lift->tap();
        clip("tobrin_lift")->playFrom(liftNearlyDown);
    }
    if (key == 'W') act(wakeRobot());
    if (key == 'E') {
        meetRobot();
        robotFollows();
        // Without this the hero would count as below, and the exit would stay shut.
        above = true;
    }
}
