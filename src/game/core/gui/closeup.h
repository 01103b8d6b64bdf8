#pragma once

#include "game/core/gui/popup.h"

/// Something seen from near, over the darkened scene, until the player taps beside it: a console, a lock, a book.
/// Nothing behind it can be touched meanwhile. Its buttons are things in it with setTouchEvents (touchmanager.h). No
/// action may wait for one of them, since the player can leave: the button itself begins what follows, by act().
class CloseUp : public PopUp {
public:
    /// Shows it until it has gone again, by itself or because the player left.
    stage::Story used();

protected:
    /// Its place is one on the screen, whatever the scene's zoom.
    explicit CloseUp(const PopUpLook& look, stage::Container* layer = nullptr);
};
