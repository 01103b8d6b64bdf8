#pragma once

#include "stage/display.h"

#include <functional>

class OSSplashScreen;
class TobrinOS;

/// The professor's computer: his albums, a locked folder and a film. Its screen sleeps while the hero is elsewhere.
class Computer : public stage::Container {
public:
    /// `at` is the middle of its screen. `showFilm` is called when the player opens the film.
    Computer(stage::Container* layer, stage::Point at, std::function<void()> showFilm);

    /// Takes four seconds. Until then the screen is empty.
    void on();

private:
    void addAssets();
    void addFolders(std::function<void()> showFilm);

    TobrinOS* os_;
    OSSplashScreen* cover_;
};
