#pragma once

#include "game/core/gui/popup.h"

/// A panel that opens beside its place in the scene and leaves the player free. The hero stops for it; it closes when
/// he sets off, or when another one opens.
class SmallPanel : public PopUp {
protected:
    SmallPanel(stage::Container* layer, const PopUpLook& look);
};
