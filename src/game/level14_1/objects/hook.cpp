/*
 * Lowers and raises the hook at a random x over and over until hold ends the loop; takeBoot then
 * plays the last part of the clip, with the boot.
 */
#include "game/level14_1/objects/hook.h"

#include "engine/util.h"
#include "game/core/level.h"

using stage::Story;

static constexpr stage::Point pivot{370, 220};
static constexpr double depth = 200;
static constexpr int leastX = 800, mostX = 1300;
static constexpr double pauseTime = 5, hangTime = 3;
// Frames.
static constexpr int isDown = 133, hangsOn = 163, isUp = 180, bootIsUp = 270;

Hook::Hook(stage::Container* layer) : clip_(add(getGafMovieClip("gaf_hook"))) {
    layer->add(this);
    clip_->setPivot(pivot.x, pivot.y);
    visible = false;
}

stage::Point Hook::place() const {
    // With y at 0, as fish sets it, the hook itself is at 200.
    return {x, y + depth};
}

Story Hook::fish() {
    while (true) {
        co_await stage::seconds(pauseTime);
        setPosition(Util::randomRangeInt(leastX, mostX), 0);
        visible = true;
        playSceneSoundAt("hook_fall_down", place());
        co_await played(clip_, 1, isDown);
        hangs_ = true;
        level().owner.play(repeated(clip_, isDown + 1, hangsOn));
        co_await stage::seconds(hangTime);
        // hold came within the 3 seconds, so the hook stays down and takeBoot brings it up.
        if (held_) co_return;
        hangs_ = false;
        co_await played(clip_, hangsOn + 1, isUp);
        visible = false;
    }
}

void Hook::hold() {
    held_ = true;
    // Both touch areas ask hangs(), so this turns them off.
    hangs_ = false;
}

Story Hook::takeBoot() {
    playSceneSound("tobrin_use_boot");
    co_await played(clip_, isUp + 1, bootIsUp);
    visible = false;
}
