#pragma once

#include "game/core/gui/popup.h"

#include <functional>

/// Darkens a computer's screen while nobody is there, and takes the taps meant for it: they send the hero there.
/// Its place is the middle of the screen. It lies above the computer in the same layer.
class OSSplashScreen : public PopUp {
public:
    OSSplashScreen(stage::Container* layer, stage::Point at, double width, double height);

    /// It shows the time, from now on.
    void addClock(int hours, int minutes);

    bool enabled = true;             ///< else it stays as it is
    std::function<bool()> away{};    ///< whether nobody's there; without it the screen stays bright
    bool onlyWhileHeroFree = false;  ///< else it stays as it is
};
