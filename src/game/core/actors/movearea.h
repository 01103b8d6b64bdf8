#pragma once

#include "game/core/actors/area.h"
#include "game/core/actors/movement.h"

#include <string_view>
#include <vector>

/// A floor: a tap sends the walkers to its point. While it's enabled, the cursor tells to which side they'd go.
class MoveArea : public Area {
public:
    MoveArea(stage::Container* layer, double x, double y);
    static MoveArea* createAreaMoveH(stage::Container* layer, double width, double height, double x, double y);

    /// A tap less than this beside a walker doesn't send him.
    double leastDistance = 0;

    /// With "move_h" the walker goes to the tap's x and the area's y, with "move_by_path" and "move_by_path_map" to the
    /// tap itself. The way there is that of the data.
    void addMoveObject(ComponentMovement& move, std::string_view type, const MoveData& data);
    void removeMoveObject(const ComponentMovement& move);

protected:
    void update() override;

private:
    struct Walker {
        ComponentMovement* move;
        bool alongArea;  ///< "move_h"
        MoveData data;
    };
    void send(stage::Point tap);

    std::vector<Walker> objects_;
};
