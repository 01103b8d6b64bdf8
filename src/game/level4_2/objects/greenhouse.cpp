/*
 * Drives one bed of mushrooms through the states in `bed_`. The console reports water, light and
 * button: water and light change clips and the sound of the water, while the button fills an empty
 * bed or clears a used one. Growing fixes the console's colour in `crop_`, which then names the
 * clip of the bed, the sound and the item that goes to the hero. A picked bed has to be cleared
 * before it can grow again.
 */
#include "game/level4_2/objects/greenhouse.h"

#include "engine/audio/sounds.h"
#include "game/core/level.h"
#include "game/level4_2/objects/farmconsole.h"

using stage::Story;

// The methods ask for these clips without "gaf_" and build the coloured names from nameOf and
// itemOf, so the endings must stay equal to those names.
static const std::vector<SceneThing> things = {
    {"level_content_og", "gaf_mushrooms_blue", 0, 0, look::hidden},
    {"level_content_og", "gaf_mushrooms_brown", 0, 0, look::hidden},
    {"level_content_og", "gaf_mushrooms_violet", 0, 0, look::hidden},
    {"level_content_cg", "gaf_tobrin_take_mushroom_blue", 0, 0, look::hidden},
    {"level_content_cg", "gaf_tobrin_take_mushroom_brown", 0, 0, look::hidden},
    {"level_content_cg", "gaf_tobrin_take_mushroom_violet", 0, 0, look::hidden},
    {"level_content_og", "gaf_greenhouse_water", 0, 0, look::hidden},
    {"level_content_og", "gaf_greenhouse_light"},
    {"level_content_og", "gaf_greenhouse_light_die"},
};
static constexpr ActionSpot consoleSpot{"farm_console", 120, 170, FarmConsole::onWall, 220};

// Frames.
static constexpr int grown = 32, picked = 35, pickedCleared = 43, full = 45, fullCleared = 52;
static constexpr int grabs = 20;
static constexpr int lightOn = 5, lightGoes = 6;

// The console's callbacks hold `this`, so the greenhouse has to stay at its address for as long as
// they can be called.
Greenhouse::Greenhouse(Location& floor, std::function<bool()> reachable) : floor_(floor) {
    floor.addThings(things);
    waterSound_ = sceneSound("bg2_greenhouse_water");
    console_ = make<FarmConsole>(floor, FarmConsole::Events{.water = [this](bool on) { setWater(on); },
                                                            .light = [this](bool on) { setLight(on); },
                                                            .button = [this] { useButton(); }});
    floor.addAction(
        consoleSpot, [this] { console_->setShown(true); }, std::move(reachable));
}

void Greenhouse::setWater(bool on) {
    auto* water = floor_.clip("greenhouse_water");
    water->visible = on;
    if (on) {
        water->playFrom(1);
        waterSound_->play({.loops = -1});
    } else {
        water->stop();
        waterSound_->stop();
    }
}

void Greenhouse::setLight(bool on) {
    auto* light = floor_.clip("greenhouse_light");
    level().owner.play(on ? Story(played(light, 1, lightOn)) : Story(played(light, lightGoes)));
}

void Greenhouse::useButton() {
    if (bed_ == Bed::growing || bed_ == Bed::clearing) return;
    level().owner.play(bed_ == Bed::empty ? grow() : clear());
}

Story Greenhouse::grow() {
    // Set before the first wait, so that a second press finds the bed busy. The colour is read
    // here once, and turning the console later doesn't touch this crop.
    bed_ = Bed::growing;
    crop_ = console_->colour();
    console_->setClears(true);
    playSceneSound("bg2_mushrooms_" + nameOf(crop_));
    bed()->visible = true;
    co_await played(bed(), 1, grown);
    bed_ = Bed::grown;
}

Story Greenhouse::clear() {
    // Read before the state is overwritten: a grown bed is cleared by frames 45 to 52, a picked
    // one by 35 to 43.
    const bool wasFull = bed_ == Bed::grown;
    bed_ = Bed::clearing;
    console_->setClears(false);
    playSceneSound("bg2_greenhouse_clear");
    level().owner.play(played(floor_.clip("greenhouse_light_die")));
    co_await played(bed(), wasFull ? full : picked, wasFull ? fullCleared : pickedCleared);
    bed()->visible = false;
    bed_ = Bed::empty;
}

// Follows `crop_`, so the colour may change only while the bed is hidden; else the old clip would
// stay in view.
stage::Clip* Greenhouse::bed() const {
    return floor_.clip("mushrooms_" + nameOf(crop_));
}

std::optional<Mushroom> Greenhouse::ripe() const {
    return bed_ == Bed::grown && !carries(crop_) ? std::optional(crop_) : std::nullopt;
}

Story Greenhouse::pick() {
    if (!ripe()) co_return;
    const Mushroom mushroom = crop_;
    bed_ = Bed::picked;
    playSceneSound("bg2_tobrin_take_mushroom");
    auto* picking = floor_.cutTo("tobrin_take_" + itemOf(mushroom));
    // The bed changes to its picked frame at frame 20 of the hero's clip, but the item comes after
    // the cut back.
    co_await frame(picking, grabs);
    bed()->stopAt(picked);
    co_await frame(picking, picking->totalFrames());
    floor_.cutBack(picking);
    give(itemOf(mushroom));
}
