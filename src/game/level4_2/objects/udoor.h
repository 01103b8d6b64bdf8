#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <functional>
#include <string>

/// A door that opens and closes by itself. What has begun goes to its end before anything else is looked at.
class UDoor {
public:
    struct Way {
        int from, to;  ///< frames, backwards if `to` is the lower one
        std::function<bool()> when;
        std::string sound{};  ///< of the scene
    };
    /// The clip shows the door shut.
    UDoor(stage::Clip* door, Way opening, Way closing);

    bool isOpen() const { return isOpen_; }  ///< all the way

private:
    stage::Story serve(Way opening, Way closing);

    stage::Clip* const door_;
    bool isOpen_ = false;
};
