#pragma once

#include "game/core/gui/smallpanel.h"
#include "game/level7/objects/flyrobotlights.h"

/// The lights beside the sleeping fly-robots. The right pattern wakes them; its bus tells "complete" then, once the
/// panel has closed.
class MinigameFlyRobots : public SmallPanel {
public:
    explicit MinigameFlyRobots(stage::Container* layer);

    bool isComplete() const { return lights_.wakes(); }

private:
    void addCell(int cell);
    stage::Story tap(int cell, stage::Image* light);

    FlyRobotLights lights_;
};
