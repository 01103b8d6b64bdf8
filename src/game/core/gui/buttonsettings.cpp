/*
 * A button on the panel that stays faint until the pointer is over it and whose click asks for the
 * settings menu by a signal of the level.
 */
#include "game/core/gui/buttonsettings.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

static constexpr double placeX = -925;
static constexpr double restAlpha = 0.4;
static constexpr double hoverTime = 8 / 30.0;

ButtonSettings::ButtonSettings() : PanelButton("settings_icon") {
    name = "button_settings";
    place.x = placeX;
    icon->alpha = restAlpha;
    touch->aside = true;
    for (const auto& [signal, alpha] : {std::pair("mouse_over", 1.0), {"mouse_out", restAlpha}})
        touch->signals.addSignalListener(
            signal, [this, alpha = alpha] { startTween(icon, hoverTime, {.alpha = alpha, .style = ease::out}); });
    // The phase is read at the click itself, so outside "game" a click does nothing.
    signals.addSignalListener("click", [] {
        auto& signals = level().signals;
        if (signals.getState("gameplay_phase") == "game") signals.dispatchSignal("show_settings_menu");
    });
}
