/*
 * Two endless stories drive a robot side by side: one picks spots in the row, walks there and
 * hoes, the other follows the switch. They share isUp_ and the body's clip. Switching off clears
 * isUp_, which ends a walk but merely holds up hoeing, since that waits for the stopped clip to go
 * on. A wish set through setOn takes effect where the second story waits for it.
 */
#include "game/level2_1/objects/robogardener.h"

#include "engine/audio/sounds.h"
#include "engine/util.h"
#include "game/core/level.h"
#include "stage/filter.h"

#include <algorithm>

using stage::Story;

// Frames of the body.
static constexpr int hoeIsSet = 100, hasHoed = 320;

static constexpr double walkSpeed = 150, hoeSpeed = 46.189;
static constexpr int rowEnd = 400;  // hoeing begins within this from the end that lies behind
static constexpr double leastWalk = 100, stretch = 200, longestRest = 0.5;
static constexpr double switchTime = 0.2, sinks = 20, dimScale = 0.5, dimAlpha = 0.3;
static constexpr stage::Point flamePlace{40, 50};
static constexpr double backScale = 0.85, backDarkness = 0.5;

RoboGardener::RoboGardener(stage::Container* layer, const scene::Row& row, Depth depth)
    : row_(row),
      flame_(add(getGafMovieClip("gaf_robo_gardener_fire"))),
      body_(add(getGafMovieClip("gaf_robo_gardener_work"))),
      asleep_(add(getGafMovieClip("gaf_robo_gardener_asleep"))),
      snores_(add(getGafMovieClip("gaf_robo_gardener_snores"))) {
    layer->add(this);
    touchable = false;
    setPosition(row.left, row.y);
    flame_->centrePivot();
    flame_->setPosition(flamePlace);
    flame_->play();
    for (auto* clip : {body_, asleep_, snores_}) clip->centrePivot();
    body_->loop = false;
    asleep_->play();
    snores_->play();
    showAsleep(false);
    if (depth == Depth::front) {
        // The cast gives null for another kind of sound, and a robot at the back has none, hence
        // the checks before each use.
        workSound_ = dynamic_cast<RelativeSound*>(sceneSound("robo_sadovnik_work"));
    } else {
        setScale(backScale);
        const auto dark = std::make_shared<stage::ColorFilter>();
        dark->tint(0, backDarkness);
        filter = dark;
    }
    level().owner.play(garden());
    level().owner.play(obeySwitch());
    if (workSound_) level().addForUpdate([this] { workSound_->x = x, workSound_->y = y; });
}

Story RoboGardener::garden() {
    while (true) {
        // This wait stands before every `continue`, so a rejected spot costs one tick instead of
        // spinning without end.
        co_await stage::ticks(1);
        if (!isUp_) continue;
        const bool toRight = Util::randomRangeInt(0, 1) == 0;
        const int fromEnd = Util::randomRangeInt(0, rowEnd);
        // In a row from 0 to 2000, heading right starts between 0 and 400 and heading left between
        // 1600 and 2000, so most of the row lies ahead.
        const double spot = toRight ? row_.left + fromEnd : row_.right - fromEnd;
        if (std::abs(spot - x) <= leastWalk) continue;
        co_await goTo(spot);
        if (!isUp_ || x != spot) continue;
        co_await hoe(toRight ? x + stretch : x - stretch);
        co_await pause(0, longestRest);
    }
}

/// Switched off on its way it forgets where it was going.
Story RoboGardener::goTo(double spot) {
    face(spot);
    while (isUp_ && x != spot) {
        approach(spot, walkSpeed);
        co_await stage::ticks(1);
    }
}

Story RoboGardener::hoe(double end) {
    face(end);
    body_->playFrom(1);
    if (workSound_) workSound_->play({.loops = -1});
    while (body_->currentFrame() < hasHoed) {
        // The robot stands still up to frame 100, while the hoe is being set, and then moves along
        // with the stroke. On reaching the end it stays there until frame 320.
        if (isUp_ && !setsHoe()) approach(end, hoeSpeed);
        co_await stage::ticks(1);
    }
}

Story RoboGardener::obeySwitch() {
    while (true) {
        // Switching off waits until the hoe is set. If the switch is turned on again before that,
        // nothing happens.
        co_await stage::until([this] { return !wanted_ && !setsHoe(); });
        isOn_ = isUp_ = false;
        // Has to be read before the clip is stopped, or the interrupted hoeing wouldn't be
        // resumed.
        const bool wasHoeing = body_->playing();
        body_->stop();
        if (workSound_) workSound_->stop();
        playSceneSound("robot_off");
        showAsleep(true);
        startTween(flame_, switchTime, {.scaleX = dimScale, .scaleY = dimScale, .alpha = dimAlpha});
        co_await tweened(this, switchTime, {.y = row_.y + sinks, .style = ease::out});

        co_await stage::until([this] { return wanted_; });
        isOn_ = true;
        playSceneSound("robot_on");
        showAsleep(false);
        startTween(flame_, switchTime, {.scaleX = 1, .scaleY = 1, .alpha = 1});
        co_await tweened(this, switchTime, {.y = row_.y, .style = ease::in});
        // Set after the rise, unlike isOn_, so that it doesn't walk while still coming up.
        isUp_ = true;
        if (wasHoeing) body_->play();
        if (workSound_) workSound_->play({.type = "continue", .loops = -1});
    }
}

void RoboGardener::approach(double spot, double speed) {
    const double step = speed / GlobalParametrs::FPS;
    // Within one step the clamp yields the spot itself, which lets the callers compare x with it
    // exactly. With a step of 5, going from 98 to 100 gives 100, not 103.
    x = std::clamp(spot, x - step, x + step);
}

/// It's drawn looking to the left.
void RoboGardener::face(double spot) {
    // scaleY holds the size, 1 in front and 0.85 at the back, so mirroring changes just the sign.
    scaleX = spot > x ? -scaleY : scaleY;
}

/// Its letters are to be read whichever way it looks.
void RoboGardener::showAsleep(bool asleep) {
    body_->visible = !asleep;
    asleep_->visible = snores_->visible = asleep;
    // A second mirroring cancels that of the parent.
    snores_->scaleX = scaleX < 0 ? -1 : 1;
}

bool RoboGardener::setsHoe() const {
    return body_->playing() && body_->currentFrame() <= hoeIsSet;
}
