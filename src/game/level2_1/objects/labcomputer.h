#pragma once

#include "game/util/os/computer.h"

class OSSplashScreen;

/// The professor's computer: his albums, a locked folder and a film. Its screen sleeps while the hero is elsewhere.
class LabComputer : public Computer {
public:
    /// `at` is the middle of its screen. `showFilm` is called when the player opens the film.
    LabComputer(stage::Container* layer, stage::Point at, std::function<void()> showFilm);

    void on();

private:
    OSSplashScreen* cover_;
};
