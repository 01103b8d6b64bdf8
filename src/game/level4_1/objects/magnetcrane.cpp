/*
 * Drives the crane through short stories, one at a time. An order first checks state and load,
 * then obey() takes the energy and begin() sets the state and plays the story; when that ends, the
 * crane rests and can take the next order. The stories move the crane together with the clip of
 * its load and note the outcome in heaps, stop_, load_ and fallen_, which later orders and the
 * level's own stories read.
 */
#include "game/level4_1/objects/magnetcrane.h"

#include "engine/audio/soundsdefinition.h"
#include "engine/util.h"
#include "game/core/gui/parts.h"
#include "game/core/level.h"

#include <cmath>

using stage::Story;

static constexpr double craneY = 376, parkedX = 2200, stopX[] = {1000, 1500};
static constexpr double loadShiftX = -270;
static constexpr double arrivalSpeed = 120, rideSpeed = 180;
static constexpr double fullEnergy = 100, energyBack = 1;  // a frame
static constexpr double rideCost = 75, pickUpCost = 50, dropCost = 30;
static constexpr stage::Point pullPlace{-275, 173};

static std::string clipOf(MagnetCrane::Load load) {
    using enum MagnetCrane::Load;
    return load == bomb ? "magnet_bomb" : load == card ? "magnet_card" : "magnet_trash";
}

MagnetCrane::MagnetCrane(stage::Container* layer) : energy_(fullEnergy), pull_(getGafMovieClip("gaf_magnet_work")) {
    name = "crane";
    layer->add(this);
    setPosition(parkedX, craneY);
    put(this, getImage("crane/magnet_provod", "texture_atlas"), {0, 170});
    put(this, getImage("crane/magnet_top", "texture_atlas"), {0, 3});
    put(this, getImage("crane/magnet", "texture_atlas"), {0, 350});
    put(this, pull_, pullPlace);
    pull_->loop = false;
    for (const std::string key : {"crane_move", "crane_take_garbage", "crane_throw_garbage", "crane_take_bomb",
                                  "crane_throw_bomb", "magnet_work"})
        sounds_[key] = level().soundsWith(key).createRelativeSound({.sceneKey = key});
    level().addForUpdate([this] { update(); });
}

void MagnetCrane::update() {
    const bool resting = state_ == State::parked || state_ == State::rests;
    // A held bomb stops the recovery. Lifting it takes all 100, so the crane is left with 0, can't
    // pay the 75 for a ride and has to drop the bomb, which costs nothing, at the heap it came
    // from.
    if (resting && load_ != Load::bomb) energy_ = std::min(energy_ + energyBack, fullEnergy);
    for (const auto& [key, sound] : sounds_) {
        sound->x = x;
        sound->y = y;
    }
}

void MagnetCrane::play(const std::string& sound) {
    sounds_[sound]->play();
}

void MagnetCrane::begin(State state, Story action) {
    state_ = state;
    level().owner.play(std::move(action), [this] { state_ = State::rests; });
}

MagnetCrane::Reply MagnetCrane::obey(double cost, State state, Story action) {
    if (energy_ < cost) return Reply::isTired;
    energy_ -= cost;
    begin(state, std::move(action));
    return Reply::obeys;
}

// What the player orders.

void MagnetCrane::arrive() {
    // The state stays parked on the way in, so orders are refused until the ride ends, and rides()
    // doesn't report it.
    if (state_ == State::parked) begin(State::parked, ride(right, arrivalSpeed));
}

MagnetCrane::Reply MagnetCrane::moveTo(Stop stop) {
    if (state_ != State::rests || stop == stop_) return Reply::cannot;
    return obey(rideCost, State::rides, ride(stop, rideSpeed));
}

MagnetCrane::Reply MagnetCrane::pickUp() {
    const Load found = heaps[stop_];
    // Once the card has fallen, the bomb can't be lifted any more.
    const bool allowed = found != Load::bomb || !fallen_.contains(Load::card);
    if (state_ != State::rests || load_ != Load::none || !allowed) return Reply::cannot;
    return obey(found == Load::bomb ? fullEnergy : pickUpCost, State::works, lift(found));
}

MagnetCrane::Reply MagnetCrane::drop() {
    if (state_ != State::rests || load_ == Load::none) return Reply::cannot;
    return obey(load_ == Load::bomb ? 0 : dropCost, State::works, letGo());
}

bool MagnetCrane::isReady() const {
    return !isBusy() && (energy_ >= fullEnergy || load_ == Load::bomb);
}

stage::Wait MagnetCrane::dropped(Load load) const {
    return stage::until([this, load] { return fallen_.contains(load); });
}

// What it does then.

Story MagnetCrane::ride(Stop stop, double speed) {
    play("crane_move");
    // From 2200 to 1500 at a speed of 120 takes about 5.8 seconds. The load's clip gets the same
    // time and easing, or it would drift away from the magnet.
    const double to = stopX[stop], time = std::abs(to - x) / speed;
    if (load_ != Load::none) startTween(level().clip(clipOf(load_)), time, {.x = to + loadShiftX, .style = ease::out});
    co_await tweened(this, time, {.x = to, .style = ease::out});
    stop_ = stop;
}

Story MagnetCrane::lift(Load load) {
    load_ = load;
    // Trash doesn't run out, and it is also what remains under a lifted card. The bomb stays noted
    // here until letGo() has dropped it.
    heaps[stop_] = load == Load::bomb ? load : Load::trash;
    play(load == Load::bomb ? "crane_take_bomb" : "crane_take_garbage");
    play("magnet_work");
    pull_->playFrom(1);
    auto* lifted = level().clip(clipOf(load));
    lifted->x = x + loadShiftX;
    lifted->visible = true;
    co_await played(lifted);
}

Story MagnetCrane::letGo() {
    play(load_ == Load::bomb ? "crane_throw_bomb" : "crane_throw_garbage");
    pull_->playFrom(1);
    auto* lifted = level().clip(clipOf(load_));
    if (load_ == Load::trash) {
        // Trash falls by its lifting clip played backwards.
        co_await played(lifted, lifted->totalFrames(), 1);
        lifted->visible = false;
    } else {
        lifted->visible = false;
        auto* falling = level().clip(clipOf(load_) + "_drop");
        falling->x = x + loadShiftX;
        falling->visible = true;
        co_await played(falling);
    }
    if (load_ == Load::bomb) heaps[stop_] = Load::trash;
    // This comes last because dropped() waits for the entry and must not report a load that is
    // still falling.
    fallen_.insert(std::exchange(load_, Load::none));
}
