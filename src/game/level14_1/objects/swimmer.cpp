/*
 * Moves the hero under water towards target_ in small steps, and turns him first when the target
 * lies on his other side. headFor() and halt() just change target_, and update() does the rest.
 * turning_ holds the swimming back while turn() plays its clip, and boot_ chooses which pair of
 * clips is shown.
 */
#include "game/level14_1/objects/swimmer.h"

#include "engine/util.h"

#include <algorithm>

using stage::Point, stage::Story;

static constexpr double speed = 140.0 / GlobalParametrs::FPS;  // pixels a frame
static constexpr double slowsDownWithin = 80, slowest = 0.3;
static constexpr double turnShift = 11, turnTime = 0.5;
static constexpr int turned = 19;
static constexpr int breath = 120;  // frames

Swimmer::Swimmer(stage::Container* layer)
    : plain_(look("", {270, 200}, {270, 200})),
      withBoot_(look("_with_boot", {275, 198}, {275, 195})),
      ticksToBubbles_(breath) {
    layer->add(this);
    touchable = visible = false;
    look().swimming->visible = true;
    level().addForUpdate([this] { update(); });
}

Swimmer::Look Swimmer::look(const std::string& suffix, Point swimPivot, Point turnPivot) {
    const auto clip = [this](const std::string& key, Point pivot) {
        auto* made = add(getGafMovieClip(key));
        made->setPivot(pivot.x, pivot.y);
        made->visible = false;
        return made;
    };
    return {clip("gaf_tobrin_swim" + suffix, swimPivot), clip("gaf_tobrin_swim_rotate" + suffix, turnPivot)};
}

void Swimmer::place(Point at) {
    setPosition(at);
    // Without this, update() would swim him back to the old target.
    target_ = at;
}

void Swimmer::show() {
    visible = true;
    look().swimming->playFrom(1);
}

void Swimmer::carryBoot(bool boot) {
    if (boot == boot_) return;
    // Must come before boot_ changes, because look() then returns the other pair.
    look().swimming->stop();
    look().swimming->visible = false;
    boot_ = boot;
    look().swimming->visible = true;
    look().swimming->playFrom(1);
}

void Swimmer::update() {
    if (position() != target_) return swim();
    breathe();
}

void Swimmer::swim() {
    if (turning_) return;
    const Side wanted = target_.x > x ? right : left;
    if (wanted != side()) return level().owner.play(turn(wanted));

    const double way = distance(position(), target_);
    // 40 pixels away he moves at half speed; below 24 the floor of 0.3 holds, or the steps would
    // shrink without end.
    const double step = speed * std::clamp(way / slowsDownWithin, slowest, 1.0);
    // Lands exactly on the target, as update() and swimTo() compare for equality.
    if (way <= step) return setPosition(target_);
    setPosition(position() + (target_ - position()) * (step / way));
    breathe();
}

void Swimmer::breathe() {
    if (!visible || --ticksToBubbles_ > 0) return;
    // About 96 to 144 frames; the count stands still while he's hidden.
    ticksToBubbles_ = static_cast<int>(Util::randomRangeNumber(0.8, 1.2) * breath);
    if (onBubbles) onBubbles();
}

Story Swimmer::swimTo(Point target) {
    headFor(target);
    // Watches target_, not the argument: a later headFor() moves the end, and halt() brings it on
    // unless he is turning.
    co_await stage::until([this] { return position() == target_ && !turning_; });
}

Story Swimmer::turn(Side to) {
    co_await stage::until([this] { return !turning_; });
    if (side() == to) co_return;
    turning_ = true;
    auto* clip = look().turning;
    look().swimming->visible = false;
    clip->visible = true;
    clip->x = 0;
    startTween(clip, turnTime, {.x = turnShift, .style = ease::out});
    co_await played(clip, 1, turned);
    clip->visible = false;
    face(to);
    look().swimming->visible = true;
    look().swimming->playFrom(1);
    turning_ = false;
}
