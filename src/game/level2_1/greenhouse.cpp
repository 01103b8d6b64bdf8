/*
 * Plays the greenhouse floor, from the number lock to the picked tomato. The constructor builds
 * the scene and starts two stories that run beside the player's actions: one waits for the lock
 * and opens the door, the other fades the glass wall as the hero passes it. The door story sets
 * isOpen_, and both the control panel and the tomato depend on that flag. The panel switches the
 * water and the robots, and the front robot's state decides whether the hero takes the tomato or
 * only thinks about it.
 */
#include "game/level2_1/greenhouse.h"

#include "engine/audio/sounds.h"
#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/level.h"
#include "game/level2_1/greenhouse_scene.h"
#include "game/level2_1/objects/controlpanel.h"
#include "game/level2_1/objects/doorlock.h"
#include "game/level2_1/objects/robogardener.h"

using stage::Story;

static constexpr int tomatoPicked = 48;  // a frame

static constexpr double doorPause = 0.8;  // seconds from the right number to the opening door
static constexpr double glassTime = 1, thoughtFades = 0.4;
static constexpr stage::Point thoughtShift{12, -85};  // from the hero

Greenhouse::Greenhouse() : Floor(scene::greenhouse) {
    addThings(scene::greenhouseThings);
    // Made between the two lists, so in the "front" layer it comes after the tomato but before the
    // water and the glass wall.
    frontRobot_ = make<RoboGardener>(layer("front"), scene::frontRow, RoboGardener::Depth::front);
    addThings(scene::greenhouseFront);
    frontRobot_->name = "front_robot";
    backRobot_ = make<RoboGardener>(layer("walls"), scene::backRow, RoboGardener::Depth::back);
    sceneSound("floar2_kolba")->play({.loops = -1});

    lock_ = make<DoorLock>(layer("consoles"));
    // The starting states must match the scene, since a switch reports only when it's turned: the
    // jets begin hidden, so water begins off.
    auto* panel = make<ControlPanel>(layer("consoles"), layer("walls"),
                                     std::array<ControlPanel::Switch, 3>{
                                         {{"switch_water", false, waterSwitch()},
                                          {"switch_back_robot", true, [this](bool on) { backRobot_->setOn(on); }},
                                          {"switch_front_robot", true, [this](bool on) { frontRobot_->setOn(on); }}}});

    // Copied into both conditions, as they are asked long after the constructor has returned.
    const auto inside = [this] { return isOpen_ && hero->x > scene::insideBegins; };
    addAction(scene::doorLock, &Greenhouse::useLock, [this] { return !lock_->isSolved(); });
    lock_->signals.addSignalListener("refused", [this] { play(think("bubble_lens")); });
    addAction(
        scene::controlPanel, [panel] { panel->setShown(true); }, inside);
    addAction(scene::tomato, &Greenhouse::useTomato, [this, inside] { return inside() && !tomatoTaken_; });
    play(openDoor());
    play(clearGlass());
}

// Finds the jets and sounds once and keeps the pointers, so the scene's things must be there
// before it's called.
std::function<void(bool)> Greenhouse::waterSwitch() const {
    std::vector<stage::Clip*> jets;
    for (const char* jet : {"water_1", "water_2", "water_3", "water_4"}) jets.push_back(clip(jet));
    std::vector<SingleSound*> sounds;
    for (const char* sound : {"water_loop_1", "water_loop_2", "water_loop_3"}) sounds.push_back(sceneSound(sound));
    return [jets, sounds](bool on) {
        for (auto* jet : jets) jet->visible = on;
        for (auto* sound : sounds) on ? sound->play({.loops = -1}) : sound->stop();
    };
}

// The way in.

/// The number is to be found with the magnifier.
void Greenhouse::useLock() {
    lock_->setShown(true);
    if (!std::exchange(knowsLock_, true)) play(think("bubble_lens"));
}

void Greenhouse::closeLock() {
    lock_->setShown(false);
}

Story Greenhouse::openDoor() {
    co_await stage::until([this] { return lock_->isSolved(); });
    co_await stage::seconds(doorPause);
    serve(scene::greenhouseDoor);
    // isOpen_ waits for this frame, so the panel and the tomato stay out of reach while the door
    // still moves.
    co_await frame(clip("farm_door"), scene::greenhouseDoor.open);
    isOpen_ = true;
}

/// The glass doesn't hide a hero who's behind it.
Story Greenhouse::clearGlass() {
    // Each fade ends before the opposite side is looked at, so a hero who turns back at once sees
    // the glass return only after the full second. At exactly 580 neither condition holds and the
    // glass stays as it is.
    const auto heroInside = [this] { return here() && hero->x > scene::glassBegins; };
    const auto heroOutside = [this] { return here() && hero->x < scene::glassBegins; };
    while (true) {
        co_await stage::until(heroInside);
        co_await tweened(thing("farm_glass_wall"), glassTime, {.alpha = 0});
        co_await stage::until(heroOutside);
        co_await tweened(thing("farm_glass_wall"), glassTime, {.alpha = 1});
    }
}

// The tomato, which is in a robot's way.

Story Greenhouse::useTomato() {
    if (!frontRobot_->isOn())
        co_await takeTomato();
    else
        play(think("bubble_robo_gardener"));
}

Story Greenhouse::takeTomato() {
    co_await walkTo(scene::heroAtTomato);
    // Set before the clip, so the tomato can't be chosen again while he picks it.
    tomatoTaken_ = true;
    hero->turnRight();
    playSceneSound("tobrin_take_pomidor");
    auto* taking = cutTo("tobrin_take_tomato");
    co_await played(taking, 1, tomatoPicked);
    thing("farm_tomato")->visible = false;
    co_await played(taking, tomatoPicked + 1);
    cutBack(taking);
    give("tomato");
}

/// The thought goes with him until he does something else.
Story Greenhouse::think(std::string thing) {
    // A thought that still shows, even fading, isn't started twice.
    if (clip(thing)->visible) co_return;
    co_await stage::ticks(1);  // he's free again
    const SoundWhile sound(playSceneSound("robo_sadovnik_buble"));
    auto* bubble = start(thing);
    bubble->alpha = 1;
    // Asked again and again by until(), it also moves the bubble along with the hero.
    const auto busy = [this, bubble] {
        bubble->setPosition(hero->position() + thoughtShift);
        return !level().heroFree();
    };
    co_await first(frame(bubble, bubble->totalFrames()), stage::until(busy));
    co_await tweened(bubble, thoughtFades, {.alpha = 0, .style = ease::out});
    bubble->visible = false;
}
