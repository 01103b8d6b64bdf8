/*
 * Moves and scales one container so that the view goes to the hero and back. The wheel and the
 * pinch both end in onZoom, where the sign of the delta picks the direction and its size plays no
 * part. A state of four steps keeps a new request from starting while the view is on its way,
 * except that leave() may turn a way in around. Its tweens end by moving that state on.
 */
#include "game/core/managers/zoom.h"

#include "game/core/level.h"
#include "stage/stage.h"

#include <algorithm>
#include <utility>

static constexpr double touchScreenBonus = 0.2;
static constexpr double duration = 0.5;
static constexpr double pinchDistance = 30;  // that two resting fingers never reach
static constexpr stage::Point screenCentre{stage::designWidth / 2, stage::designHeight / 2};

Zoom::Zoom(stage::Container* container) : container_(container) {
    auto& stage = stage::Stage::current();
    const auto& owner = level().owner;
    stage.onTouch.add(owner, [this](const stage::Touch&) { takePinch(); });
    stage.onWheel.add(owner, [this](double steps) { onZoom(steps); });
}

void Zoom::takePinch() {
    auto& stage = stage::Stage::current();
    const auto& touches = stage.touches();
    const double apart = touches.size() == 2 ? distance(touches.begin()->second.at, touches.rbegin()->second.at) : 0;
    // With one finger or three the distance counts as 0, which ends the pinch. The next pair of
    // fingers then only sets a new starting distance.
    if (apart == 0 || pinch_ == 0) {
        pinch_ = apart;
    } else if (std::abs(apart - pinch_) > pinchDistance) {
        // The starting distance moves along even if zooming isn't possible. From 200, a distance
        // of 225 does nothing, while 235 gives a change of 35 and becomes the new start.
        const double change = apart - std::exchange(pinch_, apart);
        if (!possible()) return;
        // Otherwise lifting the two fingers could count as clicks on what lies under them.
        stage.breakOffTouches();
        onZoom(change);
    }
}

bool Zoom::possible() const {
    if (level().signals.getState("gameplay_phase") != "game") return false;
    // What is open above the scene covers all of it.
    auto& screen = stage::Stage::current().root;
    const auto* top = screen.hitTest(screen.fromRoot(screenCentre));
    return top && top->isIn(*level().root) && !top->isIn(*level().layersManager.getLayer("close_ups"));
}

void Zoom::onZoom(double delta) {
    if (!possible()) return;
    auto& signals = level().signals;
    if (delta > 0 && state_ == State::out) {
        const auto* hero = level().heroSprite;
        // The hero's place can be converted only while he hangs in the same tree as the container.
        if (!hero || !hero->parent() || hero->root() != container_->root()) return;
        // Must be set before zoomTo, which remembers the state it finds.
        state_ = State::goingIn;
        zoomTo(maxScale + (stage::Stage::current().touchScreen ? touchScreenBonus : 0),
               hero->parent()->to(*container_, hero->position()), State::in);
        signals.dispatchSignal("zooming_in");
    } else if (delta < 0 && state_ == State::in) {
        leave();
        signals.dispatchSignal("zooming_out");
    }
}

void Zoom::leave() {
    if (state_ != State::goingIn && state_ != State::in) return;
    state_ = State::goingOut;
    zoomTo(minScale, screenCentre, State::out);
}

void Zoom::zoomTo(double scale, stage::Point centre, State then) {
    // Half of what can be seen, in the container's units. The clamp keeps the view inside the
    // scene: at scale 1.25 the centre stays between 0.4 and 0.6 of the width, and at 0.4 the
    // container's x comes out as 0. Below scale 1 the limits would cross, which std::clamp doesn't
    // allow.
    const double halfWidth = stage::designWidth / scale / 2, halfHeight = stage::designHeight / scale / 2;
    const double x = std::clamp(centre.x, halfWidth, stage::designWidth - halfWidth);
    const double y = std::clamp(centre.y, halfHeight, stage::designHeight - halfHeight);
    startTween(container_, duration,
               {.x = screenCentre.x - scale * x,
                .y = screenCentre.y - scale * y,
                .scaleX = scale,
                .scaleY = scale,
                .style = ease::inOut},
               [this, then, before = state_] {
                   // If leave() has turned the way in around, the state is no longer the
                   // remembered one and the old tween's end changes nothing.
                   if (state_ == before) state_ = then;
               });
}
