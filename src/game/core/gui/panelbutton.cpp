/*
 * Slides an icon in from above and turns clicks on it into a "click" on its bus. The signal goes
 * out as the press begins, without waiting for the animation, which takes 4/30 of a second down
 * and as long back.
 */
#include "game/core/gui/panelbutton.h"

#include "engine/assets.h"
#include "game/core/gui/panelgui.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

static constexpr stage::Point above{0, -50};
static constexpr double pressedScale = 0.9;
static constexpr double pressTime = 4 / 30.0;  // and as long again back

PanelButton::PanelButton(const std::string& iconName)
    : PopUp(level().panelGUI,
            {.from = {.shift = above}, .to = PopUpAway{.shift = above, .alpha = 1, .style = ease::inOut}, .time = 0.4}),
      icon(add(level().assetsManager.getSysImage(iconName))),
      touch(make<TouchableObject>(icon)) {
    icon->centrePivot();
    touch->setCursorMouseOver("hand");
    touch->signals.addSignalListener("mouse_click", [this] { click(); });
    signals.setState("clicking", "false");
}

void PanelButton::click() {
    // A click counts only while the button stands still in "show", and further clicks are dropped
    // until the last press has sprung back.
    if (!is("show") || signals.getState("clicking") == "true") return;
    signals.setState("clicking", "true");
    startTween(this, pressTime, {.scaleX = pressedScale, .scaleY = pressedScale, .style = ease::out}, [this] {
        startTween(this, pressTime, {.scaleX = 1, .scaleY = 1, .style = ease::out},
                   [this] { signals.setState("clicking", "false"); });
    });
    signals.dispatchSignal("click");
}
