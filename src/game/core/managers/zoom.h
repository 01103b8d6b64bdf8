#pragma once

#include "stage/display.h"

/// Takes the player close to the hero and back: a step of the wheel or a pinch goes the whole way.
class Zoom {
public:
    explicit Zoom(stage::Container* container);

    double maxScale = 1.2;
    double minScale = 1;

    /// In for a positive delta, out for a negative one; only during play, while the scene is free.
    void onZoom(double delta);
    /// Back to the normal view, in every phase and also when the way in isn't over.
    void leave();
    double getZoomScale() const { return container_->scaleX; }

private:
    enum class State { out, goingIn, in, goingOut };
    void zoomTo(double scale, stage::Point centre, State then);
    void takePinch();
    /// Neither a close-up nor anything of the menus lies above the scene.
    bool possible() const;

    stage::Container* container_;
    State state_ = State::out;
    double pinch_ = 0;  ///< distance of the two fingers when they came down, 0 when there aren't two
};
