#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <string>

class Location;

/// What the hero thinks, in a bubble that goes with him: the card that he needs, the gas mask.
class ThoughtBubble {
public:
    /// `shift` leads from the hero to the clip. The sound is one of the scene.
    ThoughtBubble(Location& place, const std::string& clip, stage::Point shift, std::string sound);

    /// Until the thought is over. Thought already, it isn't begun again.
    stage::Story think();
    stage::Clip* const clip;

private:
    const std::string sound_;
};
