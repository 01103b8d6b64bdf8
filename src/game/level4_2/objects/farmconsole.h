#pragma once

#include "game/core/gui/slideswitch.h"
#include "game/core/gui/smallpanel.h"
#include "game/level4_2/objects/mushroom.h"

#include <array>
#include <functional>
#include <vector>

class Location;

/// Two switches and a button that shows what would grow, or that the bed can be cleared. A small copy on the wall shows
/// how they stand.
class FarmConsole : public SmallPanel {
public:
    struct Events {
        std::function<void(bool)> water, light;
        std::function<void()> button;
    };
    FarmConsole(Location& floor, Events events);

    static constexpr stage::Point onWall{837, 917};

    /// By water and light.
    Mushroom colour() const;
    /// What the button does: grow something or clear the bed.
    void setClears(bool clears);

private:
    struct Face {
        std::array<SlideSwitch*, 2> switches;
        stage::Container* button;
        std::vector<stage::Image*> signs;  ///< on the button: the mushrooms, then the one for clearing
    };
    static Face addFace(stage::Container* face);
    void turn(std::size_t n);
    void press();
    void showSigns(double seconds);
    stage::Story drawAttention();

    const Events events_;
    std::array<Face, 2> faces_;  ///< this one and that on the wall
    std::array<bool, 2> on_{};   ///< water, light
    bool clears_ = false;
    bool understood_ = false;
};
