#include "game/core/gui/closeup.h"

#include "game/core/actors/area.h"
#include "game/core/level.h"

static constexpr double shadeAlpha = 0.8;

static PopUpLook shaded(PopUpLook look) {
    if (look.shade == 0) look.shade = shadeAlpha;
    return look;
}

CloseUp::CloseUp(const PopUpLook& look, stage::Container* layer)
    : PopUp(layer ? layer : level().layersManager.getLayer("close_ups"), shaded(look)) {
    signals.addStateListener("state", look.coming, [this] { shade->touchable = true; });
    signals.addStateListener("state", look.going, [this] { shade->touchable = false; });
    auto* beside = Area::createRectArea(this, 2 * stage::designWidth, 2 * stage::designHeight, 0, 0, "exit_minigame",
                                        [this] { setShown(false); });
    beside->setCheckEnableFunction([this] { return is("show"); });
}
