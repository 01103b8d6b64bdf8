#pragma once

#include "stage/display.h"

#include <string>

/// What always lies over the scene at the top of the screen.
class PanelGUI : public stage::Container {
public:
    explicit PanelGUI(stage::Container* layer) {
        layer->add(this);
        setPosition(960, 40);
    }
    /// The level's files are in.
    void init() {}
    void showSecretUnlockAnim(const std::string& /*secretName*/) {}
};
