#pragma once

#include "game/core/gui/panelbutton.h"

/// Opens the host's settings menu.
class ButtonSettings : public PanelButton {
public:
    ButtonSettings();
};
