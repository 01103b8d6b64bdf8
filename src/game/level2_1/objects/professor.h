/*
 * An actor with its own waiting and moving hooks and an empty one for being shown.
 */
#pragma once

#include "game/core/actors/actor.h"

class Professor : public Actor {
public:
    explicit Professor(stage::Container* layer);

protected:
    void onWait() override;
    void onMove() override;
    void onShow() override {}
};
