/*
 * Brings panels in and out through four states, with the movement itself left to show() and hide()
 * of the derived class. A panel is visible from the start of its appearance to the end of its
 * disappearance.
 */
#include "app/core/gui/basepanel.h"

#include "app/menu/app.h"

namespace menu {

static constexpr double coverMargin = 50;
static constexpr double slideTime = 0.4;

BasePanel::BasePanel() {
    signals.setState("state", "hide");
    visible = false;
}

stage::Story BasePanel::showAnim() {
    // A call in any other state ends at once: it neither waits for a running animation nor is
    // remembered for later.
    if (!is("hide")) co_return;
    signals.setState("state", "showing");
    visible = true;
    co_await show();
    signals.setState("state", "show");
}

stage::Story BasePanel::hideAnim() {
    if (!is("show")) co_return;
    signals.setState("state", "hiding");
    co_await hide();
    visible = false;
    signals.setState("state", "hide");
}

stage::Story SlidingPanel::show() {
    alpha = 0;
    setPosition(hidePosition_);
    co_await tweened(this, slideTime, {.x = showPosition_.x, .y = showPosition_.y, .alpha = 1, .style = ease::out});
}

stage::Story SlidingPanel::hide() {
    co_await tweened(this, slideTime, {.x = hidePosition_.x, .y = hidePosition_.y, .alpha = 0, .style = ease::inOut});
}

// Reaches 50 beyond the design size on each side.
BlackOver::BlackOver() : Quad(stage::designWidth + 2 * coverMargin, stage::designHeight + 2 * coverMargin, 0) {
    centrePivot();
}

stage::Story BlackOver::lift() {
    co_await tweened(this, fadeTime, {.alpha = 0, .style = ease::inOut});
    // Alpha stays at 0, so fall() darkens from there.
    visible = false;
}

stage::Story BlackOver::fall() {
    visible = true;
    co_await tweened(this, fadeTime, {.alpha = 1, .style = ease::inOut});
}

}  // namespace menu
