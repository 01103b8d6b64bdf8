#pragma once

#include "game/core/actors/area.h"
#include "game/core/actors/movement.h"

#include <vector>

struct ActionSpot;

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
    /// While a thing is too far away to be used, a tap on it leads beside it, where the walker doesn't hide it.
    void addThing(const Area* thing, const ActionSpot& spot, std::function<bool()> tooFar);
    /// Where a tap sends a walker, both on the stage.
    stage::Point aim(stage::Point tap, stage::Point walker) const;

private:
    /// Null when all are disabled.
    MoveArea* nearestFloor(stage::Point onStage) const;

    struct Thing {
        const Area* area;
        double width, height;
        double aside;  ///< from its middle to where it can be seen
        std::function<bool()> tooFar;
    };

    TouchableObject* const touch_;
    std::vector<MoveArea*> floors_;
    std::vector<Thing> things_;
};
