#pragma once

#include "game/core/gui/closeup.h"

/// Shows an item large in a circle in the middle of the darkened screen, until the player taps beside it. On the way it
/// is "go_show" or "go_hide".
class ItemWindow : public CloseUp {
public:
    ItemWindow(stage::Container* layer, stage::DisplayObject* content);
};
