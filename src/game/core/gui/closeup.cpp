/*
 * A popup whose shade catches the touches beside it and turns them into leaving. The shade can be
 * touched from the moment the popup comes until it begins to go, and used() lasts until the state
 * is "hide".
 */
#include "game/core/gui/closeup.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

static constexpr double shadeAlpha = 0.8;

static PopUpLook shaded(PopUpLook look) {
    // 0 counts as not given, so it becomes 0.8.
    if (look.shade == 0) look.shade = shadeAlpha;
    return look;
}

CloseUp::CloseUp(const PopUpLook& look, stage::Container* layer)
    : PopUp(layer ? layer : level().layersManager.getLayer("close_ups"), shaded(look)) {
    signals.addStateListener("state", look.coming, [this] { shade->touchable = true; });
    signals.addStateListener("state", look.going, [this] { shade->touchable = false; });

    auto* beside = make<TouchableObject>(shade);
    beside->yields = true;
    beside->signals.addSignalListener(level().areasActOnPress() ? "mouse_down" : "mouse_click", [this] {
        // A tap while it's still coming is caught, but doesn't close it.
        if (is("show")) setShown(false);
    });
    for (const auto& [change, cursor] : {std::pair("set", "exit_minigame"), {"unset", "default"}})
        signals.addStateListener(
            "state", "show", [beside, cursor = cursor] { beside->setCursorMouseOver(cursor); }, change);
}

stage::Story CloseUp::used() {
    co_await show();
    co_await stage::until([this] { return is("hide"); });
}
