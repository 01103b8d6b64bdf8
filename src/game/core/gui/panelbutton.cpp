#include "game/core/gui/panelbutton.h"

#include "engine/assets.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

static constexpr double hiddenY = -50;
static constexpr double slideTime = 0.4;
static constexpr double pressedScale = 0.9;
static constexpr double pressTime = 4 / 30.0;  // and as long again back

PanelButton::PanelButton(const std::string& iconName)
    : icon(add(level().assetsManager.getSysImage(iconName))), touch(make<TouchableObject>(icon)) {
    icon->centrePivot();
    touch->setCursorMouseOver("hand");
    touch->signals.addSignalListener("mouse_click", [this] { click(); });
    signals.setState("state", "hide");
    signals.setState("clicking", "false");
    visible = touchable = false;
}

void PanelButton::goTo(const char* state) {
    wanted_ = state;
    move();
}

/// A wish that comes on the way is met at its end.
void PanelButton::move() {
    const std::string state = signals.getState("state");
    const auto arrive = [this](const char* at) {
        return [this, at] {
            signals.setState("state", at);
            visible = touchable = signals.getState("state") == "show";
            move();
        };
    };
    if (state == "hide" && wanted_ == "show") {
        signals.setState("state", "to_show");
        visible = true;
        alpha = 0;
        y = hiddenY;
        startTween(this, slideTime, {.y = 0, .alpha = 1, .style = ease::out}, arrive("show"));
    } else if (state == "show" && wanted_ == "hide") {
        signals.setState("state", "to_hide");
        touchable = false;
        startTween(this, slideTime, {.y = hiddenY, .style = ease::inOut}, arrive("hide"));
    }
}

void PanelButton::click() {
    if (signals.getState("state") != "show" || signals.getState("clicking") == "true") return;
    signals.setState("clicking", "true");
    startTween(this, pressTime, {.scaleX = pressedScale, .scaleY = pressedScale, .style = ease::out}, [this] {
        startTween(this, pressTime, {.scaleX = 1, .scaleY = 1, .style = ease::out},
                   [this] { signals.setState("clicking", "false"); });
    });
    signals.dispatchSignal("click");
}
