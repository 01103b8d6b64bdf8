#pragma once

#include "game/core/actors/gameobject.h"
#include "stage/owner.h"

#include <vector>

class PathMap;

/// How something moves. A path map wins over a path; without either it goes straight.
struct MoveData {
    double speed = 0;  ///< pixels a second
    const PathMap* pathMap = nullptr;
    std::vector<stage::Point> path{};  ///< a line with rising x
    double shiftX = 0, shiftY = 0;     ///< from a point of the path to the object; -footShiftY puts the feet on it
    bool exactly = false;              ///< ends on the target itself, not on the path's point for it
    stage::Ease transition = ease::linear;
    double maxDistance = 0, minDistance = 0;  ///< a pursuit sets off beyond the first and stops within the second

    double x = 0, y = 0;  ///< the target, in the payload of "move_start"
};

/// Moves its object. Its bus tells "new_move" {Point} for each leg, "move_start" {MoveData}, "move_end", and "state",
/// which is "wait" or "move".
class ComponentMovement : public BasicComponent {
public:
    void init(const std::string& key, GameObject& object) override;

    /// Starts a move, which breaks off the one under way. If there is no way to go, the object stays and onComplete is
    /// called at once. Of the two callbacks one is called.
    void to(stage::Point target, const MoveData& data, std::function<void()> onComplete = nullptr,
            std::function<void()> onBroken = nullptr);
    void stop();
    /// Somebody waits for the end of the present move: no tap and no pursuit changes it.
    bool awaited() const { return static_cast<bool>(onComplete_); }
    /// Changes with each move and stop.
    int moves() const { return moves_; }

    /// Follows the target until the next call; null ends it, while a move under way goes on.
    void pursuit(const stage::DisplayObject* target, const MoveData& data = {});
    const stage::DisplayObject* pursuitTarget() const { return pursuitTarget_; }

    void update() override;
    void destroy() override;

private:
    /// Where the object stops on its way, its shift included.
    std::vector<stage::Point> route(const MoveData& data) const;
    std::vector<stage::Point> routeOnPath(const MoveData& data) const;
    std::vector<stage::Point> routeOnMap(const MoveData& data) const;
    void nextLeg();
    void end();

    MoveData data_;
    std::vector<stage::Point> route_;
    std::size_t leg_ = 0;
    std::function<void()> onComplete_, onBroken_;
    stage::TweenRef tween_;
    int moves_ = 0;

    stage::Point pursuitPoint() const;

    const stage::DisplayObject* pursuitTarget_ = nullptr;
    MoveData pursuitData_;
    int pursuitFrames_ = 0;
};
