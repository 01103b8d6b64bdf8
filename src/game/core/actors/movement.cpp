/*
 * Moves an object along a route of straight legs and can make it follow a target. The method to
 * works out the whole route first; then nextLeg runs one tween after another, each calling it
 * again, until end reports the arrival. Signals and callbacks may start or stop a move themselves,
 * so moves_ serves as the number of the present move, and code that finds it changed gives up at
 * once.
 */
#include "game/core/actors/movement.h"

#include "game/core/actors/pathmap.h"
#include "game/core/words.h"

using stage::Point;

static constexpr int pursuitPause = 10;  // frames between two looks at the target
static constexpr double nearEnough = 1;  // a point of a route this near needs no leg

void ComponentMovement::init(const std::string& newKey, GameObject& object) {
    BasicComponent::init(newKey, object);
    signals.setState("state", "wait");
}

void ComponentMovement::to(Point point, const MoveData& data, std::function<void()> onComplete,
                           std::function<void()> onBroken) {
    MoveData target = data;
    target.x = point.x;
    target.y = point.y;
    auto way = route(target);
    // Nothing to walk: a move under way is broken off first, so its onBroken comes before the new
    // onComplete.
    if (way.empty()) {
        if (signals.getState("state") == "move") stop();
        if (onComplete) onComplete();
        return;
    }
    const int move = ++moves_;
    data_ = target;
    route_ = std::move(way);
    leg_ = 0;
    onComplete_ = std::move(onComplete);
    // The new move is fully stored before the old one hears that it is broken. If that callback
    // starts yet another move, this one is broken in the same way and the check below ends it.
    if (const auto broken = std::exchange(onBroken_, std::move(onBroken))) broken();
    if (move != moves_) return;
    nextLeg();
    if (move != moves_) return;
    signals.dispatchSignal("move_start", target);
    // Set last and only if the move still stands; otherwise a listener that stopped it would leave
    // "move" on an object at rest.
    if (move == moves_) signals.setState("state", "move");
}

void ComponentMovement::nextLeg() {
    tween_.stop();
    if (leg_ == route_.size()) return end();
    GameObject& object = *getObject();
    const Point target = route_[leg_++];
    const int move = moves_;
    signals.dispatchSignal("new_move", target);
    if (move != moves_) return;
    // 300 pixels at a speed of 150 take 2 seconds. Without a speed the leg takes no time.
    const double time = data_.speed > 0 ? distance(object.position(), target) / data_.speed : 0;
    tween_ = levelOwner().tween(time);
    tween_.to(object.x, target.x).to(object.y, target.y).style(data_.transition).then([this] { nextLeg(); });
}

void ComponentMovement::end() {
    // Both callbacks are taken out before the signals, so listeners find awaited() false, and a
    // move that they start keeps its own callbacks.
    const auto onComplete = std::exchange(onComplete_, nullptr);
    onBroken_ = nullptr;
    signals.setState("state", "wait");
    signals.dispatchSignal("move_end");
    if (onComplete) onComplete();
}

void ComponentMovement::stop() {
    // Before the first move there is nothing to stop. After it, even an object at rest counts a
    // stop and sends "move_end" again.
    if (!moves_) return;
    ++moves_;
    tween_.stop();
    // Dropped so that end doesn't report an arrival. The other callback is saved before end clears
    // it, and called when the state is already "wait".
    onComplete_ = nullptr;
    const auto broken = std::exchange(onBroken_, nullptr);
    end();
    if (broken) broken();
}

std::vector<Point> ComponentMovement::route(const MoveData& data) const {
    if (data.pathMap) return routeOnMap(data);
    if (!data.path.empty()) return routeOnPath(data);
    return {{data.x + data.shiftX, data.y + data.shiftY}};
}

// Walks the points in the direction of the target. On the path (0, 100), (100, 200), (200, 100),
// from x 50 to x 150, the first point lies behind, the second becomes a leg, and the third lies
// beyond the target, so the last leg ends between them at (150, 150). A target past the end of the
// path leaves the route on its last point, and an object already there gets an empty route.
std::vector<Point> ComponentMovement::routeOnPath(const MoveData& data) const {
    const Point shift{data.shiftX, data.shiftY};
    const double start = getObject()->x;
    const int count = static_cast<int>(data.path.size()), step = data.x >= start ? 1 : -1;
    std::vector<Point> way;
    for (int i = step > 0 ? 0 : count - 1; i >= 0 && i < count; i += step) {
        const Point next = data.path[static_cast<std::size_t>(i)];
        if ((next.x - start) * step <= 0) continue;
        if ((data.x - next.x) * step > 0) {
            way.push_back(next + shift);
            continue;
        }
        const int last = i - step;
        double y = next.y;
        if (last >= 0 && last < count) {
            const Point before = data.path[static_cast<std::size_t>(last)];
            // Interpolates between the two neighbours; points one above the other would divide by
            // zero and keep y as it is.
            if (before.x != next.x) y += (before.y - next.y) * (data.x - next.x) / (before.x - next.x);
        }
        way.push_back(data.exactly ? Point{data.x, data.y} : Point{data.x, y} + shift);
        break;
    }
    return way;
}

std::vector<Point> ComponentMovement::routeOnMap(const MoveData& data) const {
    const Point shift{data.shiftX, data.shiftY};
    Point at = getObject()->position();
    // The map knows the places of the feet, so the shift is taken off for the search and added to
    // its result.
    std::vector<Point> way = data.pathMap->getPathBetweenPoints(at - shift, {data.x, data.y}, data.exactly);
    for (Point& point : way) point = point + shift;
    // An exact target is meant for the object itself and gets no shift.
    if (data.exactly && !way.empty()) way.back() = {data.x, data.y};
    // Measures from the last point kept, beginning with the object's own position. If it already
    // stands at the goal, nothing remains and the move completes at once.
    std::erase_if(way, [&at](Point point) {
        if (distance(at, point) <= nearEnough) return true;
        at = point;
        return false;
    });
    return way;
}

void ComponentMovement::pursuit(const stage::DisplayObject* target, const MoveData& data) {
    // Only the pointer is kept and it is read at each look, so the target has to live until the
    // pursuit ends or changes.
    pursuitTarget_ = target;
    pursuitData_ = data;
}

/// The target as the object's own layer sees it: one of them may ride in something.
Point ComponentMovement::pursuitPoint() const {
    const auto* own = getObject()->parent();
    const auto* its = pursuitTarget_->parent();
    // Converts only between different layers under one root; otherwise the position is taken as it
    // is.
    return !own || !its || own == its || own->root() != its->root() ? pursuitTarget_->position()
                                                                    : its->to(*own, pursuitTarget_->position());
}

void ComponentMovement::update() {
    // Ten frames pass and the eleventh looks. Frames in which somebody awaits the move aren't
    // counted.
    if (!pursuitTarget_ || awaited() || pursuitFrames_++ < pursuitPause) return;
    pursuitFrames_ = 0;
    const Point target = pursuitPoint();
    const double away = distance(getObject()->position(), target);
    // Between the two distances the present move is left alone. With 200 and 80, an object 150
    // away keeps walking if it walks, and at 70 it stops.
    if (away > pursuitData_.maxDistance)
        to(target, pursuitData_);
    else if (away < pursuitData_.minDistance)
        stop();
}

void ComponentMovement::destroy() {
    // The tween writes to the object and would call nextLeg, so it has to end first. Neither
    // callback is called.
    tween_.stop();
    BasicComponent::destroy();
}
