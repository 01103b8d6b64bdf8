#include "game/core/actors/movearea.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <cmath>

using stage::Point;

static constexpr double besideThing = 45;    // from its edge to the walker's middle
static constexpr double widestHidden = 170;  // of a wider thing only the middle stays free
static constexpr double surelyNear = 0.7;    // of a thing's reach

/// A point of the stage as the walker sees it.
static Point seenBy(const ComponentMovement& move, Point p) {
    const stage::Container* layer = move.getObject()->parent();
    return layer ? layer->fromRoot(p) : p;
}

MoveArea::MoveArea(stage::Container* layer, double x, double y) : Area(layer, x, y) {
    isFloor = true;
    addOnClickListener([this](const AbstractAction& action) { send(action.touch.at); });
    level().allFloors->add(this);
}

void MoveArea::addMoveObject(ComponentMovement& move, const MoveData& data, Aim aim) {
    objects_.push_back({&move, data, aim});
}

void MoveArea::removeMoveObject(const ComponentMovement& move) {
    const auto walker =
        std::find_if(objects_.begin(), objects_.end(), [&](const Walker& w) { return w.move == &move; });
    if (walker != objects_.end()) objects_.erase(walker);
}

void MoveArea::send(Point tap) {
    const auto walkers = objects_;  // a walk's signals may change them
    for (const Walker& walker : walkers) {
        if (walker.move->awaited()) continue;
        const auto* object = walker.move->getObject();
        const Point from = object->parent() ? object->parent()->toRoot(object->position()) : object->position();
        const Point target = seenBy(*walker.move, level().allFloors->aim(tap, from));
        if (std::abs(target.x - walker.move->getObject()->x) < leastDistance) continue;
        walker.move->to({target.x, walker.aim == Aim::line ? y : target.y}, walker.data);
    }
}

void MoveArea::update() {
    Area::update();
    if (!getEnable()) return;
    for (const Walker& walker : objects_) {
        const Point pointer = seenBy(*walker.move, level().mouse);
        setCursor(walker.move->getObject()->x >= pointer.x ? "walk_left" : "walk_right");
    }
}

Floors::Floors(stage::DisplayObject* behindAll) : touch_(make<TouchableObject>(behindAll)) {
    touch_->yields = true;
    touch_->signals.addSignalListener(level().areasActOnPress() ? "mouse_down" : "mouse_click",
                                      [this](const stage::Touch& touch) {
                                          if (auto* floor = nearestFloor(touch.at))
                                              floor->send(floor->nearestPoint(touch.at));
                                      });
    level().addForUpdate([this] {
        if (!touch_->isMouseOver()) return;
        const auto* floor = nearestFloor(level().mouse);
        touch_->setCursorMouseOver(floor ? floor->cursor() : "default");
    });
}

void Floors::addThing(const Area* thing, const ActionSpot& spot, std::function<bool()> tooFar) {
    const double aside = std::min(std::min(spot.width, widestHidden) / 2 + besideThing, spot.reach * surelyNear);
    things_.push_back({thing, spot.width, spot.height, aside, std::move(tooFar)});
}

Point Floors::aim(Point tap, Point walker) const {
    for (const Thing& thing : things_) {
        const Point tapped = thing.area->fromRoot(tap);
        if (std::abs(tapped.x) > thing.width / 2 || std::abs(tapped.y) > thing.height / 2 || !thing.tooFar()) continue;
        const double x = std::copysign(thing.aside, tapped.x);
        // Who stands there already has to come nearer.
        if (std::abs(thing.area->fromRoot(walker).x - x) > besideThing) return thing.area->toRoot({x, tapped.y});
    }
    return tap;
}

MoveArea* Floors::nearestFloor(Point onStage) const {
    MoveArea* nearest = nullptr;
    double shortest = anywhere;
    for (MoveArea* floor : floors_) {
        const double away = distance(floor->nearestPoint(onStage), onStage);
        if (!floor->getEnable() || away >= shortest) continue;
        nearest = floor;
        shortest = away;
    }
    return nearest;
}
