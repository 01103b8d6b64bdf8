#pragma once

#include "game/core/actors/area.h"
#include "game/core/actors/movement.h"

#include <vector>

/// A floor: a tap sends the walkers to its point. While it's enabled, the cursor tells to which side they'd go.
class MoveArea : public Area {
public:
    MoveArea(stage::Container* layer, double x, double y);

    enum class Aim {
        point,  ///< the tap itself
        line    ///< the tap's x on the area's y
    };
    /// A tap less than this beside a walker doesn't send him.
    double leastDistance = 0;

    void addMoveObject(ComponentMovement& move, const MoveData& data, Aim aim = Aim::point);
    void removeMoveObject(const ComponentMovement& move);

protected:
    void update() override;
    /// All walkers, to a point of the stage.
    virtual void send(stage::Point tap);

private:
    friend class Floors;
    struct Walker {
        ComponentMovement* move;
        MoveData data;
        Aim aim;
    };
    std::vector<Walker> objects_;
};

/// Takes the taps that nothing else wants: on things out of reach, and beside the floors. The walkers go as near as an
/// enabled floor lets them.
class Floors {
public:
    explicit Floors(stage::DisplayObject* behindAll);

    void add(MoveArea* floor) { floors_.push_back(floor); }

private:
    /// Null when all are disabled.
    MoveArea* nearestFloor(stage::Point onStage) const;

    TouchableObject* const touch_;
    std::vector<MoveArea*> floors_;
};
