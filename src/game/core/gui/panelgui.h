#pragma once

#include "stage/display.h"
#include "stage/story.h"

#include <string>

/// What always lies over the scene at the top of the screen. Its origin is in the middle of the buttons' row.
class PanelGUI : public stage::Container {
public:
    explicit PanelGUI(stage::Container* layer);
    /// The level's files are in.
    void init();
    void showSecretUnlockAnim(const std::string& secretName);

private:
    stage::Story flyBonus();

    stage::Image* imgBonus_ = nullptr;
};
