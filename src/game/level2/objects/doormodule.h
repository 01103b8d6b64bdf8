#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <string>

/// The door of a lift. Once there's power it opens for whoever comes near, and shuts behind him.
class DoorModule {
public:
    /// Its sounds are called name + "_open" and name + "_close".
    DoorModule(std::string name, stage::Clip* clip, stage::DisplayObject* lamp);

    const stage::Point middle;
    const stage::Point inside, outside;  ///< where the hero stands

    bool isOpen() const { return state_ == State::open; }
    stage::Story setOpen(bool open);
    /// Once a frame; a shut door only opens by itself if it may.
    void update(bool mayOpen);

private:
    const std::string name_;
    stage::Clip* clip_;
    stage::DisplayObject* lamp_;
    enum class State { shut, moving, open } state_ = State::shut;
};
