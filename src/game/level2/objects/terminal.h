#pragma once

#include "stage/clip.h"
#include "stage/story.h"

/// The screen that opens the way out. Each pipe board lights one of its gates; after that it waits for the hero to
/// knock, and its keyboard slides out whenever he stands there.
class Terminal {
public:
    /// Its place is that of the screen; the keyboard lies in the scene.
    Terminal(stage::Container* layer, stage::Point place, stage::Clip* keyboard);

    void powerOn();
    /// From the left, 0 or 1.
    stage::Story lightGate(std::size_t number);
    stage::Story showOk();

    bool heroIsNear() const;
    bool waits = false;  ///< for the hero

private:
    struct Gate {
        stage::Clip* clip;
        bool wanted = false, lit = false;
    };
    stage::Story idle(const Gate& gate);
    stage::Story serveKeyboard();

    const stage::Point place_;
    stage::Clip* keyboard_;
    stage::Container *lights_, *call_;
    Gate gates_[2];
    stage::Image* ok_;
};
