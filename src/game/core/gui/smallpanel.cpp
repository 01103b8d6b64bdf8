/*
 * Joins small panels through the level's bus: each one tells when it starts to open, and the
 * others then close.
 */
#include "game/core/gui/smallpanel.h"

#include "game/core/actors/hero.h"
#include "game/core/level.h"

static constexpr const char* opens = "small_panel_opens";

SmallPanel::SmallPanel(stage::Container* layer, const PopUpLook& look) : PopUp(layer, look) {
    signals.addStateListener("state", look.coming, [this] {
        // If the hero kept walking, the check in the update below would send the panel away again.
        if (level().hero && level().hero->moving()) level().hero->move.stop();
        level().signals.dispatchSignal(opens, this);
    });
    level().signals.addSignalListener(opens, [this](SmallPanel* other) {
        if (other != this) setShown(false);
    });
    level().addForUpdate([this] {
        if (!is("hide") && level().hero && level().hero->moving()) setShown(false);
    });
}
