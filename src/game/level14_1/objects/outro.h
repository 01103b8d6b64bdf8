#pragma once

#include "stage/clip.h"
#include "stage/story.h"

/// The last picture of the game, with its own music. It stays until the player leaves it.
class Outro : public stage::Container {
public:
    explicit Outro(stage::Container* layer);

    /// The screen is black before and after.
    stage::Story watched();

private:
    stage::Story remind();

    stage::Container* const picture_;
    stage::Clip* const prompt_;
    stage::Quad* const touchArea_;
    bool left_ = false;
};
