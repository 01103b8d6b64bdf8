#pragma once

#include "workshop/action.h"

#include <optional>

namespace workshop {

/// What a puppet does in a clip, frame by frame (the first has index 0): the "do" of a story, played out.
struct Performance {
    struct Moment {
        Point place;      ///< between its feet, in the clip
        double side = 1;  ///< 1 looks to the right, -1 to the left
        Pose pose;
        std::optional<Point> target;  ///< for a hand that reaches
    };
    std::vector<Moment> moments;
};

struct Part {          ///< what a performance needs to know of the puppet
    double scale = 1;  ///< on its steps
    double side = 1;   ///< to which it looks at first
    Pose rest;
    Json ways;  ///< other names for actions that it does its own way
    std::string name;
};
Performance perform(const Json& thing, const Part& part, const Actions& actions, int frames, bool loops);

/// Lets actors' actions with props tell the props who holds them, and puts things that are held behind their holders.
void prepareStory(const Folder& folder, std::vector<Json>& things);

}  // namespace workshop
