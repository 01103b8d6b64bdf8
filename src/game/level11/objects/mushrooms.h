#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <deque>
#include <vector>

/// Mushrooms that come out of the ground and hide again. The one that's hit stays, and calls others.
class Mushrooms {
public:
    Mushrooms();

    void hit(stage::Point at);
    bool solved() const { return solved_; }  ///< the last one has changed

private:
    struct Mushroom {
        stage::Clip* clip;
        int kind;
        stage::Point at{};
        bool seen = false;      ///< or on its way up or down
        bool standing = false;  ///< and can be hit
        bool magic = false;
    };

    void add();
    stage::Story live(Mushroom& mushroom);
    stage::Point takePlace();

    stage::Container* const layer_;
    std::deque<Mushroom> mushrooms_;
    std::vector<stage::Point> places_;  ///< that are free
    std::size_t hits_ = 0, turned_ = 0;
    bool solved_ = false;
};
