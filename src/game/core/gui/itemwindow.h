#pragma once

#include "connect/signals.h"
#include "stage/clock.h"
#include "stage/display.h"

/// Shows an item large in a circle in the middle of the darkened screen, until the player touches beside it.
class ItemWindow : public stage::Container {
public:
    explicit ItemWindow(stage::DisplayObject* content);

    /// State "state": "hide", "go_show", "show" or "go_hide".
    SignalsManager signals;
    bool hidden() const { return signals.getState("state") == "hide"; }

    void show();
    void hide();

private:
    stage::TweenRef tween_;
};
