#pragma once

#include "game/core/gui/slideswitch.h"
#include "game/core/gui/wallpanel.h"

#include <array>
#include <functional>

/// Three slide switches. A small copy on the wall shows how they stand.
class ControlPanel : public WallPanel {
public:
    struct Switch {
        const char* name;
        bool on;
        std::function<void(bool)> turned;
    };
    /// The switches from the top down.
    ControlPanel(stage::Container* layer, stage::Container* wall, std::array<Switch, 3> switches);

private:
    using Face = std::array<SlideSwitch*, 3>;
    Face addFace(stage::Container* face) const;
    stage::Story turn(std::size_t n);

    std::array<Switch, 3> switches_;
    std::array<Face, 2> faces_;
};
