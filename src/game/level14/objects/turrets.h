#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <array>

class Location;
class SingleSound;

/// Two guns over the entrance, which follow whoever is in the hall.
class Turrets {
public:
    explicit Turrets(Location& floor);

    /// They unfold, and look at the hero from then on.
    void wake();

private:
    stage::Story serve();
    stage::Story move(int from, int to, const char* sound);
    bool heroInHall() const;
    void aim();

    std::array<stage::Clip*, 2> starting_, guns_;
    SingleSound* const turning_;
};
