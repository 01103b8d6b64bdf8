#pragma once

#include "game/core/gui/smallpanel.h"
#include "stage/clip.h"

#include <string>

/// Something small on a wall that comes nearer when it's used, with "_open" and "_close" of its sounds.
class WallPanel : public SmallPanel {
protected:
    /// `onWall` is seen from the place where it's used.
    WallPanel(stage::Container* layer, stage::Point place, stage::Point onWall, const std::string& sounds);

    /// A number flips over to another frame.
    static stage::Story flip(stage::Clip* number, int frame, double size = 1);
};
