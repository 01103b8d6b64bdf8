#include "game/core/gui/itemwindow.h"

#include "engine/assets.h"
#include "game/core/level.h"

#include <cmath>

static constexpr stage::Point place{stage::designWidth / 2, stage::designHeight / 2};
static constexpr double shadeAlpha = 0.4;
static constexpr double contentMargin = 20;
static constexpr double closeMargin = 5;  // beyond the circle around the content
static constexpr double smallScale = 0.8;
static constexpr double moveTime = 0.4;

ItemWindow::ItemWindow(stage::DisplayObject* content) {
    signals.setState("state", "hide");
    setPosition(place);
    setScale(smallScale);
    alpha = 0;
    visible = false;

    auto* shade = add(make<stage::Quad>(2 * stage::designWidth, 2 * stage::designHeight, 0));
    shade->centrePivot();
    shade->alpha = shadeAlpha;
    auto* circle = add(level().assetsManager.getSysImage("icon_bg_full"));
    circle->centrePivot();
    add(content);

    const double radius = std::hypot(content->width() / 2 + contentMargin, content->height() / 2 + contentMargin);
    shade->onTouch([this, radius](const stage::Touch& touch) {
        if (touch.phase == stage::TouchPhase::began && signals.getState("state") == "show" &&
            distance(touch.at, place) > radius + closeMargin)
            hide();
    });
}

void ItemWindow::show() {
    if (!hidden()) return;
    signals.setState("state", "go_show");
    visible = touchable = true;
    tween_ = startTween(this, moveTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::out},
                        [this] { signals.setState("state", "show"); });
    playSound("sys_inv_item_open");
}

void ItemWindow::hide() {
    const std::string state = signals.getState("state");
    if (state == "hide" || state == "go_hide") return;
    if (state == "show") playSound("sys_inv_item_close");
    signals.setState("state", "go_hide");
    touchable = false;
    tween_.stop();
    startTween(this, moveTime, {.scaleX = smallScale, .scaleY = smallScale, .alpha = 0, .style = ease::in}, [this] {
        visible = false;
        signals.setState("state", "hide");
    });
}
