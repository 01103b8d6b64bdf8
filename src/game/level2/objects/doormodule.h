#pragma once

#include "game/core/actors/unidoor.h"

/// The door of a lift. It opens for whoever comes near, if it may, and shuts behind him. A lamp shines while it's open.
class DoorModule : public UniDoor {
public:
    /// Its sounds are called name + "_open" and name + "_close".
    DoorModule(const std::string& name, stage::Clip* clip, stage::DisplayObject* lamp, std::function<bool()> mayOpen);

    const stage::Point middle;
    const stage::Point inside, outside;  ///< where the hero stands

private:
    bool heroIsNear() const;
};
