/*
 * Runs a lock of three number wheels. A tap starts a turn or adds to the one under way, and the
 * last wheel to come to rest has the number compared. The right one sets isSolved_ and hides the
 * panel; any other goes to judge(), which waits a while before it refuses.
 */
#include "game/level2_1/objects/doorlock.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <algorithm>

static constexpr stage::Point inUse{680, 800}, onWall{550, 1050};
static constexpr double wheelDistance = 50, wheelSize = 0.6;
static constexpr double touchWidth = 44, touchHeight = 80;
static constexpr double arrowY = 62, arrowHeight = 40;  // below each wheel
static constexpr double judgedAfter = 1.2;              // seconds without a turn
static constexpr int digits = 10;
// Compared with currentFrame, which counts from 1, and not with the digits shown.
static constexpr int number[] = {3, 9, 2};  // frames of the wheels, which show 0 first

DoorLock::DoorLock(stage::Container* layer) : WallPanel(layer, inUse, onWall - inUse, "floar2_teplica_panel") {
    add(getImage("farm_door_console_bg", "texture_atlas"))->centrePivot();
    for (std::size_t place = 0; place < wheels_.size(); ++place) addWheel(place);
}

void DoorLock::addWheel(std::size_t place) {
    auto* spot = add(make<stage::Container>());
    // The wheels stand at -50, 0 and 50. Without the cast, place 0 minus 1 would wrap round to a
    // huge unsigned number.
    spot->x = (static_cast<double>(place) - 1) * wheelDistance;
    auto* wheel = wheels_[place] = spot->add(getGafMovieClip("gaf_lift_numbers"));
    wheel->centrePivot();
    wheel->setScale(wheelSize);
    const auto press = [this, place] {
        // No second turn is started for a wheel in motion; the loop in turn() takes up the further
        // taps.
        if (taps_[place].add()) level().owner.play(turn(place));
    };
    addTouchArea(spot, touchWidth, touchHeight, {.down = press})->target()->name =
        "lock_wheel_" + std::to_string(place + 1);
    auto* arrow = spot->add(make<stage::Container>());
    arrow->y = arrowY;
    addTouchArea(arrow, touchWidth, arrowHeight, {.down = press});
}

bool DoorLock::rests() const {
    return std::ranges::none_of(taps_, &Taps::moves);
}

stage::Story DoorLock::turn(std::size_t place) {
    auto* wheel = wheels_[place];
    while (const int steps = taps_[place].take()) {
        playSceneSound("lift_panel_select");
        // Frames run from 1 to 10, hence the shift before and after the remainder: one step from
        // frame 10 gives (10 - 1 + 1) % 10 + 1 = 1.
        co_await flip(wheel, (wheel->currentFrame() - 1 + steps) % digits + 1, wheelSize);
    }
    ++turns_;
    // While another wheel moves, the check is left to its turn.
    if (!rests()) co_return;
    if (!std::ranges::equal(wheels_, number, {}, &stage::Clip::currentFrame)) {
        level().owner.play(judge());
        co_return;
    }
    isSolved_ = true;
    setShown(false);
}

/// It refuses a number once each wheel was set and the player leaves them so.
stage::Story DoorLock::judge() {
    const int turns = turns_;
    co_await stage::seconds(judgedAfter);
    const auto isSet = [](const stage::Clip* wheel) { return wheel->currentFrame() > 1; };
    // Any newer turn makes this judgement void, and that turn brings its own. A wheel on frame 1
    // counts as not set, so frames 4, 1, 7 are never refused, but 4, 2, 7 are.
    if (turns != turns_ || !rests() || !is("show") || !std::ranges::all_of(wheels_, isSet)) co_return;
    signals.dispatchSignal("refused");
    co_await refuse(this, "floar2_teplica_panel_refuses");
}
