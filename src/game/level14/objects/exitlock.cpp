/*
 * Builds a close-up with six number wheels and hides it once they show the right number. A tap is
 * counted in its wheel's taps, and roll works through them digit by digit, also those that come in
 * while it runs. After rolling it calls judge, which compares the digits and starts open. The
 * close-up's state show calls judge as well.
 */
#include "game/level14/objects/exitlock.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <algorithm>

using stage::Point;
using stage::Story;

static constexpr std::array number{3, 5, 8, 2, 6, 4};  // as on the paper

static constexpr Point shownAt{960, 590}, digitsPivot{280, 200};
// The six wheels lie evenly around zero, from -175 to -175 + 5 * 70 = 175.
static constexpr double firstWheel = -175, wheelDistance = 70, wheelWidth = 68, wheelHeight = 90;
static constexpr int framesOfDigit = 5;  // in which it rolls to the next; the first digit is 1, the last 0
static constexpr double solvedPause = 0.3;

/// On which a digit rests.
static int frameOf(int digit) {
    // Moves 1 to the front and 0 to the end: 1 gives frame 1, 5 gives 4 * 5 + 1 = 21 and 0 gives 9
    // * 5 + 1 = 46.
    return (digit + 9) % 10 * framesOfDigit + 1;
}

ExitLock::ExitLock() : CloseUp({.place = shownAt, .from = {.shift = {0, -100}}}) {
    name = "exit_lock";
    auto* panel = add(getImage("scene_lab/exit_door_panel", "texture_atlas"));  // taps there aren't beside the lock
    panel->centrePivot();
    for (std::size_t i = 0; i < wheels_.size(); ++i) addWheel(i);
    signals.addStateListener("state", "show", [this] { judge(); });
}

void ExitLock::addWheel(std::size_t place) {
    Wheel& wheel = wheels_[place];
    const double x = firstWheel + wheelDistance * static_cast<double>(place);
    wheel.digits = add(getGafMovieClip("gaf_bg1_exit_door_panel_numbers"));
    wheel.digits->setPivot(digitsPivot.x, digitsPivot.y);
    wheel.digits->x = x;
    wheel.digits->touchable = false;
    wheel.digits->name = "digit_" + std::to_string(place + 1);
    wheel.digits->stopAt(frameOf(0));
    auto* area = addTouchArea(this, wheelWidth, wheelHeight, {.down = [this, &wheel] {
                                  if (is("show") && !solved_ && wheel.taps.add()) level().owner.play(roll(wheel));
                              }});
    area->target()->name = "wheel_" + std::to_string(place + 1);
    area->target()->x = x;
}

Story ExitLock::roll(Wheel& wheel) {
    while (int digits = wheel.taps.take())
        for (; digits > 0; --digits) {
            playSceneSound("number_select");
            const int from = frameOf(wheel.digit);
            co_await played(wheel.digits, from, from + framesOfDigit - 1);
            wheel.digit = (wheel.digit + 1) % 10;
            wheel.digits->stopAt(frameOf(wheel.digit));
        }
    judge();
}

/// A number that the player leaves too early opens when he's back.
void ExitLock::judge() {
    // A wheel that still has taps to roll holds the decision back, so a number met in passing
    // doesn't open.
    const bool rests = std::ranges::none_of(wheels_, &Taps::moves, &Wheel::taps);
    if (!solved_ && rests && is("show") && std::ranges::equal(wheels_, number, {}, &Wheel::digit))
        level().owner.play(open());
}

Story ExitLock::open() {
    // Set before the pause, so that no further tap or judgement counts while the number is still
    // seen.
    solved_ = true;
    co_await stage::seconds(solvedPause);
    setShown(false);
}
