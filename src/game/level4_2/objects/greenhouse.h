#pragma once

#include "game/level4_2/objects/mushroom.h"
#include "stage/clip.h"
#include "stage/story.h"

#include <functional>
#include <optional>

class FarmConsole;
class Location;
class SingleSound;

/// One bed of mushrooms. Water and light make their colour, which the console on the wall sets; it also clears the bed.
class Greenhouse {
public:
    /// Adds all of it to the floor, with the area of the console, which works while `reachable` holds.
    Greenhouse(Location& floor, std::function<bool()> reachable);

    /// What can be picked now: grown, and none of its kind is with the hero.
    std::optional<Mushroom> ripe() const;

    /// Where the hero stands to pick.
    static constexpr stage::Point heroAtBed{1396, 1075};
    /// He picks it into the inventory, until he's seen again.
    stage::Story pick();

private:
    enum class Bed { empty, growing, grown, picked, clearing };

    void setWater(bool on);
    void setLight(bool on);
    void useButton();
    stage::Story grow();
    stage::Story clear();
    stage::Clip* bed() const;  ///< of the crop's colour

    Location& floor_;
    FarmConsole* console_;
    SingleSound* waterSound_;
    Mushroom crop_ = Mushroom::blue;
    Bed bed_ = Bed::empty;
};
