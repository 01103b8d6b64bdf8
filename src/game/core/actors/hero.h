#pragma once

#include "game/core/actors/actor.h"

#include <string>
#include <vector>

class ActorStepsController;
class ActorStepsSurface;
class AudioListener;

/// The player's actor. His bus tells "move_start", "move_end", "turn_left", "turn_right" and "start_stay_anim" {frame}.
class Hero : public Actor {
public:
    explicit Hero(stage::Container* layer = nullptr);
    static Hero* create(stage::Container* layer, double x, double y);

    /// Lets his steps sound on these surfaces, in the coordinates of `anchor`, or else of his layer.
    void initSteps(const std::string& audioGroup, AudioListener* listener,
                   const std::vector<ActorStepsSurface*>& surfaces, bool isAutoSurface = true,
                   const stage::Container* anchor = nullptr);
    ActorStepsController* getSteps() const { return steps_; }

    void turnLeft() override;
    void turnRight() override;
    void setWalkContentKey(const std::string& key) override;

protected:
    void update() override;
    void onWait() override;
    void onMove() override;
    void onShow() override;

private:
    void startStay(int frame);
    void step();
    void placeSteps();

    stage::Clip* mcWalk_;
    ActorStepsController* steps_ = nullptr;
    const stage::Container* stepsAnchor_ = nullptr;
    int lastStepFrame_ = -1;  ///< of the walk clip, -1 when he hasn't stepped since he last stood
};
