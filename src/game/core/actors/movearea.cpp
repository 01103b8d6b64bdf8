#include "game/core/actors/movearea.h"

#include "game/core/actors/hero.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <cmath>

using stage::Point;

static constexpr int patience = 60;          // frames that a tap waits for a walker who stands
static constexpr int patienceOfThing = 240;  // the same on a thing, while he isn't free
static constexpr double sameTap = 100;       // so near to the tap that began an action, one only repeats it

/// A point of the stage as the walker sees it.
static Point seenBy(const ComponentMovement& move, Point p) {
    const stage::Container* layer = move.getObject()->parent();
    return layer ? layer->fromRoot(p) : p;
}

MoveArea::MoveArea(stage::Container* layer, double x, double y) : Area(layer, x, y) {
    isFloor = true;
    addOnClickListener([this](const AbstractAction& action) {
        if (level().allFloors->openedUnder(action.touch.at)) return;
        send(action.touch.at);
        level().allFloors->sent(action.touch.at);
    });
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
        const Point target = seenBy(*walker.move, tap);
        if (std::abs(target.x - walker.move->getObject()->x) < leastDistance) continue;
        walker.move->to({target.x, walker.aim == Aim::line ? y : target.y}, walker.data);
    }
}

void MoveArea::update() {
    Area::update();
    if (!getEnable()) return;
    if (level().allFloors->heroCame()) return setCursor("default");
    for (const Walker& walker : objects_) {
        const Point pointer = seenBy(*walker.move, level().mouse);
        setCursor(walker.move->getObject()->x >= pointer.x ? "walk_left" : "walk_right");
    }
}

Floors::Floors(stage::DisplayObject* behindAll) {
    addGround(behindAll);
    level().addForUpdate([this] {
        follow();
        const auto* hero = level().hero;
        const bool busy = hero && (hero->moving() || !level().heroFree());
        if (busy) pointerThen_ = level().mouse;
        heroCame_ = !busy && pointerThen_ == level().mouse;
        for (TouchableObject* ground : grounds_) {
            if (!ground->isMouseOver()) continue;
            const auto* floor = nearestFloor(level().mouse);
            ground->setCursorMouseOver(floor ? floor->cursor() : "default");
        }
    });
}

void Floors::addGround(stage::DisplayObject* ground) {
    auto* touchable = grounds_.emplace_back(make<TouchableObject>(ground));
    touchable->yields = true;
    for (const bool press : {true, false})
        touchable->signals.addSignalListener(press ? "mouse_down" : "mouse_click",
                                             [this, press](const stage::Touch& touch) {
                                                 if (press == level().floorsActOnPress()) take(touch);
                                             });
}

Point Floors::inScene(Point onStage) {
    return level().layerHero ? level().layerHero->fromRoot(onStage) : onStage;
}

Point Floors::onStage(Point inScene) {
    return level().layerHero ? level().layerHero->toRoot(inScene) : inScene;
}

bool Floors::openedUnder(Point tap) {
    const auto things = things_;
    return std::any_of(things.rbegin(), things.rend(),
                       [=](const Thing& thing) { return thing.area->covers(tap) && thing.area->tapAt(tap); });
}

void Floors::goOn() {
    // He may have been sent elsewhere meanwhile.
    if (!wish_) wish(onStage(begun_.at), false);
}

bool Floors::repeats(Point tap) const {
    if (distance(inScene(tap), begun_.at) <= sameTap) return true;
    if (level().heroFree() || !begun_.thing || !begun_.thing->covers(tap)) return false;
    const auto begun = std::ranges::find(things_, begun_.thing, &Thing::area);
    return std::none_of(begun, things_.end(), [=, this](const Thing& thing) {
        return thing.area != begun_.thing && thing.area->covers(tap) && thing.usable();
    });
}

void Floors::take(const stage::Touch& touch) {
    const bool again = touch.tapCount > 1 || repeats(touch.at);
    if (!again && openedUnder(touch.at)) return;
    if (auto* floor = nearestFloor(touch.at)) {
        floor->send(floor->nearestPoint(touch.at));
        sent(touch.at);
    } else if (again) {
        repeated_ = repeated_ || repeats(touch.at);
        begun_.at = inScene(touch.at);
    } else if (level().signals.getState("gameplay_phase") == "game") {
        wish(touch.at, false);
    }
}

void Floors::pressed(Point at) {
    pointerThen_ = at;
    forget();
}

void Floors::sent(Point tap) {
    wish(tap, true);
}

void Floors::wish(Point tap, bool sent) {
    wish_ = Wish{{}, inScene(tap), level().location, sent, patience};
    for (const auto& [area, usable, _] : things_)
        if (!area->getEnable() && area->covers(tap)) wish_->things.push_back({area, usable, area->fromRoot(tap)});
    if (!sent && !wish_->things.empty()) wish_->patience = patienceOfThing;
}

void Floors::follow() {
    if (!wish_) return;
    if (wish_->location != level().location || (wish_->sent && !level().heroFree())) return forget();
    const Point walker = level().heroPosition();
    if (std::exchange(wish_->lastSeen, walker) != walker && wish_->sent) wish_->patience = patience;
    if (!fulfil() && --wish_->patience < 0) forget();
}

/// True when the wish is done with. What it began may have left another: to go on from there.
bool Floors::fulfil() {
    const auto things = wish_->things;
    auto* hero = level().hero;
    const int walk = hero ? hero->move.moves() : 0;
    for (auto thing = things.rbegin(); thing != things.rend(); ++thing) {
        auto wish = std::exchange(wish_, std::nullopt);
        if (thing->area->tapAt(thing->area->toRoot(thing->hit))) {
            // The walk was for this alone.
            if (hero && hero->moving() && hero->move.moves() == walk) hero->move.stop();
            return true;
        }
        wish_ = std::move(wish);
        // He passes by what lies behind it.
        if (hero && hero->moving() && level().heroFree() && thing->usable()) break;
    }
    if (wish_->sent) return false;
    const Point tap = onStage(wish_->at);
    auto* floor = nearestFloor(tap);
    if (!floor) return false;
    floor->send(floor->nearestPoint(tap));
    wish_->sent = true;
    return false;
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
