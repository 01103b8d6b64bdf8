/*
 * Plays a video call that rings on a computer's screen until it is accepted. answered() loops: the
 * call appears, waits for one of two buttons while the caller pulses, and vanishes; a rejection
 * hides the whole thing and starts again after a pause. Once accepted, the dark backdrop stays for
 * the message that the owner plays next, and ended() must follow to take both away.
 */
#include "game/util/os/profcall.h"

#include "game/core/actors/area.h"
#include "game/core/level.h"
#include "game/core/managers/cursor.h"

#include <algorithm>

using stage::Story;

// Half of this size is 301 by 192, so a message at the default corner {-301, -192} starts in the
// screen's upper left corner.
static constexpr double screenWidth = 602, screenHeight = 384, darkness = 0.6;
static constexpr stage::Point callAt{0, 50}, callerPivot{275, 220};
static constexpr double callerY = -70, callerAway = -150;
static constexpr double buttonX = 100, buttonY = 30, buttonAway = 50, buttonSize = 80;
/// Of the caller, for the first, the second and all later times.
static constexpr struct { int from, to; } ringing[] = {{1, 40}, {41, 79}, {80, 120}};
static constexpr double pulseDelay = 2, pulsePause = 1.5, pulseScale = 1.05, pulseUp = 4 / 30.0, pulseDown = 8 / 30.0;
static constexpr double leaveTime = 0.4, answerTime = 0.6, fadeTime = 0.6;

// The order of the members matters here: loudness_ reads the volume of ring_ before any swelling
// or fading, and the caller and the buttons go into layerCall_, which must exist by then.
ProfCall::ProfCall(stage::Container* layer, stage::Point at, const ProfCallData& data)
    : message(getGafMovieClip(data.message)),
      data_(data),
      ring_(sceneSound("os_skype_call_loop")),
      loudness_(ring_->volume),
      backdrop_(add(make<stage::Quad>(screenWidth, screenHeight, 0))),
      layerCall_(add(make<stage::Container>())),
      caller_(layerCall_->add(getGafMovieClip("gaf_proff_call"))),
      accept_(addButton("accept", 1)),
      reject_(addButton("reject", -1)) {
    layer->add(this);
    setPosition(at);
    visible = false;
    backdrop_->centrePivot();
    backdrop_->alpha = 0;
    layerCall_->setPosition(callAt);
    caller_->setPivot(callerPivot.x, callerPivot.y);
    add(message)->setPosition(data.messageAt);
    message->visible = message->touchable = false;
}

// The side mirrors the button: with 1 it rests at x = 100, with -1 at x = -100.
ProfCall::Button ProfCall::addButton(const char* buttonName, double side) {
    auto* look = layerCall_->add(make<stage::Container>());
    look->add(getImage(std::string("os/prof_call/button_") + buttonName, "texture_atlas"))->centrePivot();
    auto* area = Area::createRectArea(look, buttonSize, buttonSize, 0, 0, "hand", nullptr, false);
    area->name = std::string("call_") + buttonName;
    area->setEnable(false);
    return {look, area, side};
}

Story ProfCall::answered() {
    for (int showing = 0;; ++showing) {
        // The rounds use the entries 0, 1, 2, 2 and so on of ringing, so from the third call on
        // the frames 80 to 120 repeat.
        co_await appear(std::min(showing, 2));
        int pressed;
        // The number is the place in this list: 0 is accept, 1 is reject. pulse() never ends by
        // itself, so it can't come first.
        co_await first(pressed, accept_.area->tapped(), reject_.area->tapped(), pulse());
        vanish();
        rings_ = false;
        if (pressed == 0) {
            playSound("os_click_green");
            co_await stage::seconds(answerTime);
            co_return;
        }
        playSound("os_click_red");
        co_await tweened(backdrop_, fadeTime, {.alpha = 0, .style = ease::inOut});
        // While hidden it leaves the computer usable until the next call; appear() makes it
        // visible again.
        visible = false;
        co_await stage::seconds(data_.redial);
    }
}

Story ProfCall::appear(int showing) {
    visible = rings_ = true;
    level().cursor->setCursor("default");
    startTween(backdrop_, 0.4, {.alpha = darkness, .style = ease::inOut});
    // The timer counts in milliseconds: the default 1.4 seconds give 1400, which is about when the
    // caller has arrived after 0.6 + 0.8 seconds.
    level().setTimer([this] { swell(ring_, data_.ringRise, loudness_); }, 1000 * data_.ringDelay);
    level().owner.play(repeated(caller_, ringing[showing].from, ringing[showing].to));
    layerCall_->setScale(1.2);
    caller_->setScale(1);
    caller_->alpha = 0;
    caller_->y = callerAway;
    // Both buttons start further out and lower, at x = ±150 and y = 80, and later glide to x =
    // ±100 and y = 30.
    for (const auto& [look, area, side] : {accept_, reject_}) {
        look->alpha = 0;
        look->setPosition(side * (buttonX + buttonAway), buttonY + buttonAway);
    }
    co_await stage::seconds(0.6);
    co_await tweened(caller_, 0.8, {.y = callerY, .alpha = 1, .style = ease::inOut});
    startTween(layerCall_, 0.6, {.scaleX = 1, .scaleY = 1, .style = ease::out});
    for (const auto& [look, area, side] : {accept_, reject_})
        startTween(look, 0.6, {.x = side * buttonX, .y = buttonY, .alpha = 1, .style = ease::out});
}

Story ProfCall::pulse() {
    // The first beat comes after 2 seconds, later ones 1.5 seconds after the one before has died
    // down.
    for (double pause = pulseDelay;; pause = pulsePause) {
        co_await stage::seconds(pause);
        co_await tweened(caller_, pulseUp, {.scaleX = pulseScale, .scaleY = pulseScale, .style = ease::out});
        co_await tweened(caller_, pulseDown, {.scaleX = 1, .scaleY = 1, .style = ease::out});
    }
}

// The backdrop is left alone, because only a rejected call takes it away at once.
void ProfCall::vanish() {
    silence(ring_, data_.ringFall);
    startTween(caller_, leaveTime, {.y = callerAway, .alpha = 0, .style = ease::out});
    for (const auto& [look, area, side] : {accept_, reject_})
        startTween(look, leaveTime,
                   {.x = side * (buttonX + buttonAway), .y = buttonY + buttonAway, .alpha = 0, .style = ease::out});
}

Story ProfCall::ended() {
    co_await all(tweened(message, 0.65, {.alpha = 0, .style = ease::out}),
                 tweened(backdrop_, fadeTime, {.alpha = 0, .style = ease::inOut}));
    message->stop();
    message->visible = visible = false;
    // The clip is hidden by now, so its alpha can be put back without a flash, ready for another
    // showing.
    message->alpha = 1;
}
