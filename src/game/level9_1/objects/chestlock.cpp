/*
 * Shows a lock with three dials that turn an eighth for each tap. Taps are collected per dial, and
 * one coroutine for that dial works them off, so quick taps merge into a larger turn. When a dial
 * comes to rest, or the lock is shown again, judge compares the positions with the combination and
 * starts the opening, which also closes the view.
 */
#include "game/level9_1/objects/chestlock.h"

#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <algorithm>

using stage::Point;
using stage::Story;

// Eighths of a turn from the start, where all dials are at 0. The first dial is right after 5
// taps, at 225 degrees, and again after 13, since positions wrap at 8.
static constexpr std::array combination{5, 2, 7};
static constexpr int positions = 8;
static constexpr double step = 360.0 / positions * Util::TO_RADIANS;

static constexpr Point shownAt{960, 590};
static constexpr Point dialPlaces[] = {{-92, 51}, {1, 49}, {89, 53}};
static constexpr double dialSize = 70;
static constexpr Point shacklePlace{-110, -137}, shacklePivot{30, 180};
static constexpr Point around{0, -100};
static constexpr double aroundWidth = 400, aroundHeight = 500;
static constexpr double turnTime = 0.6, openTime = 0.6, openAngle = -15 * Util::TO_RADIANS, openStays = 0.5;
static constexpr double tugAngle = 3 * Util::TO_RADIANS;

ChestLock::ChestLock() : CloseUp({.place = shownAt, .from = {.scale = 0.85}}) {
    name = "chest_lock";
    auto* ground = add(make<stage::Quad>(aroundWidth, aroundHeight));  // taps there aren't beside the lock
    ground->centrePivot();
    ground->setPosition(around);
    ground->alpha = 0;
    setTouchEvents(ground, {.down = [this] {
                       if (is("show")) tug_.start(shackle_, tugAngle);
                   }});
    shackle_ = add(getImage("chest_lock/shackle", "texture_atlas"));
    shackle_->setPivot(shacklePivot.x, shacklePivot.y);
    shackle_->setPosition(shacklePlace);
    // Lets taps through to the ground, which does the tugging.
    shackle_->touchable = false;
    put(this, getImage("chest_lock/body", "texture_atlas"));
    for (std::size_t i = 0; i < dials_.size(); ++i) {
        const std::string number = std::to_string(i + 1);
        // The tap handler and turn keep this reference, so the dials must stay where they are in
        // memory, as they do in a fixed array.
        Dial& dial = dials_[i];
        dial.image = put(this, getImage("chest_lock/dial_" + number, "texture_atlas"), dialPlaces[i]);
        dial.image->name = "hand_" + number;
        auto* area = addTouchArea(this, dialSize, dialSize, {.down = [this, &dial] {
                                      if (is("show") && dial.taps.add()) level().owner.play(turn(dial));
                                  }});
        area->target()->name = "dial_" + number;
        area->target()->setPosition(dialPlaces[i]);
    }
    signals.addStateListener("state", "show", [this] { judge(); });
}

Story ChestLock::turn(Dial& dial) {
    while (const int steps = dial.taps.take()) {
        playSceneSound("chest_lock_rotate");
        // Reckoned from the rotation at rest, so three waiting taps make one turn of 135 degrees.
        const double end = dial.image->rotation + steps * step;
        level().owner.tween(turnTime).to(dial.image->rotation, end).style(ease::inOutBack);
        co_await stage::seconds(turnTime);
        // Sets the exact end, because the next turn starts from it and small errors would add up.
        dial.image->rotation = end;
        // Changes only once the turn is done. From 6, three steps lead to 1.
        dial.position = (dial.position + steps) % positions;
    }
    judge();
}

/// One that the player leaves too early opens when he's back.
void ChestLock::judge() {
    // With two dials turning, the first to stop finds the other still moving, and the last one to
    // stop does the judging.
    const bool rests = std::ranges::none_of(dials_, &Taps::moves, &Dial::taps);
    if (!open_ && rests && is("show") && std::ranges::equal(dials_, combination, {}, &Dial::position))
        level().owner.play(open());
}

Story ChestLock::open() {
    // Must be set first: going back to "show" below calls judge again while the combination is
    // still right.
    open_ = true;
    // The tug moves the same shackle, so it ends before the opening takes over.
    tug_.settle();
    // Outside "show", taps on the dials and the ground do nothing.
    signals.setState("state", "opening");
    playSceneSound("chest_open");
    co_await tweened(shackle_, openTime, {.rotation = openAngle, .style = ease::outBack});
    co_await stage::seconds(openStays);
    signals.setState("state", "show");
    setShown(false);
}
