/*
 * Turns taps into walks and keeps the last tap as a goal until the hero has got there or has
 * waited too long. A MoveArea sends its walkers and reports the point to Floors, while a thing
 * that takes a tap reports through begin. Once a frame the callback of Floors notes whether the
 * hero is free, and later follow offers the goal to the things under it or sends him nearer. The
 * press has to reach pressed before the tap itself is handled, because that decides whether aim
 * changes the old goal or makes a new one.
 */
#include "game/core/actors/movearea.h"

#include "game/core/actors/hero.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <cmath>

using stage::Point;

static constexpr int patience = 60;  // frames that a tap waits for a hero who stands
static constexpr int patienceOfThing =
    240;                                // the same on a thing while he isn't free, or for one that opens before him
static constexpr int restAfter = 30;    // frames from which on he has come
static constexpr double sameTap = 100;  // so near to the goal a tap only repeats it
static constexpr double nearer = 5;     // pixels that are worth another walk

/// A point of the stage as the walker sees it.
static Point seenBy(const ComponentMovement& move, Point p) {
    // Without a parent there is nothing to convert through, and the point is used as it is.
    const stage::Container* layer = move.getObject()->parent();
    return layer ? layer->fromRoot(p) : p;
}

MoveArea::MoveArea(stage::Container* layer, double x, double y) : Area(layer, x, y) {
    isFloor = true;
    // A thing that takes the tap comes first, and then the walkers stay where they are. Otherwise
    // they set off and the point becomes the goal, already counted as walked to.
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
        // Whoever waits for the end of this walk still gets it: the tap passes this walker by.
        if (walker.move->awaited()) continue;
        const Point target = seenBy(*walker.move, tap);
        // Only x counts. With a leastDistance of 40, a walker at x 300 ignores a tap at x 330
        // however far above or below it lies; with 0 nobody is held back.
        if (std::abs(target.x - walker.move->getObject()->x) < leastDistance) continue;
        walker.move->to({target.x, walker.aim == Aim::line ? y : target.y}, walker.data);
    }
}

void MoveArea::update() {
    Area::update();
    if (!getEnable()) return;
    if (level().allFloors->heroCame()) return setCursor("default");
    // Each walker overwrites the cursor of the one before, so the last in the list decides. With
    // the pointer exactly at his x it points left.
    for (const Walker& walker : objects_) {
        const Point pointer = seenBy(*walker.move, level().mouse);
        setCursor(walker.move->getObject()->x >= pointer.x ? "walk_left" : "walk_right");
    }
}

Floors::Floors(stage::DisplayObject* behindAll) {
    addGround(behindAll);
    level().addForUpdate([this] {
        // This is the first half of a double check: follow asks again after the areas and acts
        // only if the hero was free both times.
        heroFree_ = level().heroFree();
        const auto* hero = level().hero;
        const bool busy = hero && (hero->moving() || !heroFree_);
        // While he is busy the remembered pointer follows the real one. Afterwards it stands
        // still, so heroCame_ holds until the mouse moves away from that spot.
        if (busy) pointerThen_ = level().mouse;
        heroCame_ = !busy && pointerThen_ == level().mouse;
        for (TouchableObject* ground : grounds_) {
            if (!ground->isMouseOver()) continue;
            const auto* floor = nearestFloor(level().mouse);
            // A ground has no direction of its own and borrows the cursor of the nearest enabled
            // floor.
            ground->setCursorMouseOver(floor ? floor->cursor() : "default");
        }
    });
}

void Floors::addGround(stage::DisplayObject* ground) {
    auto* touchable = grounds_.emplace_back(make<TouchableObject>(ground));
    touchable->yields = true;
    // Both signals are heard, but floorsActOnPress lets just one of them through, so a tap isn't
    // taken twice.
    for (const bool press : {true, false})
        touchable->signals.addSignalListener(press ? "mouse_down" : "mouse_click",
                                             [this, press](const stage::Touch& touch) {
                                                 if (press == level().floorsActOnPress()) take(touch);
                                             });
}

// Goals are kept in the coordinates of the hero's layer, so they stay on their place when that
// layer moves across the stage.
Point Floors::inScene(Point onStage) {
    return level().layerHero ? level().layerHero->fromRoot(onStage) : onStage;
}

Point Floors::onStage(Point inScene) {
    return level().layerHero ? level().layerHero->toRoot(inScene) : inScene;
}

void Floors::addThing(Area* thing, std::function<bool()> usable, Passage passage) {
    // Goals and the lists below keep pointers to these entries; a deque leaves them valid when it
    // grows at its end. Later entries lie in front, which is why searches for the meant thing run
    // backwards.
    things_.push_back({thing, std::move(usable), std::move(passage)});
}

// The goal.

void Floors::pressed(Point at) {
    pointerThen_ = at;
    // The answer is kept beyond the press, because the goal may end before the release; take then
    // knows that the tap was only a repetition and starts nothing new.
    again_ = goal_ && repeats(at);
    if (!again_) goal_.reset();
}

// Needs a goal. A free hero who has stood for more than 30 frames makes any tap a new one.
// Otherwise a goal at (400, 300) is repeated by a tap at (460, 380), which is exactly 100 away.
bool Floors::repeats(Point tap) const {
    const bool free = level().heroFree();
    if (free && goal_->waited > restAfter) return false;
    if (distance(inScene(tap), goal_->at) <= sameTap) return true;
    if (free || goal_->hero != Goal::uses || goal_->used.empty()) return false;
    const Thing* used = goal_->used.back();
    // While he uses a thing, a tap anywhere on it repeats the goal, even beyond that distance. The
    // thing counts although it may not be usable just now, but a usable one in front of it wins.
    const auto inFront = std::find_if(things_.rbegin(), things_.rend(), [=](const Thing& thing) {
        return thing.area->covers(tap) && (&thing == used || thing.usable());
    });
    return inFront != things_.rend() && &*inFront == used;
}

Floors::Goal& Floors::aim(Point tap) {
    // An existing goal only moves: what was used for it, its counters and its patience stay.
    if (goal_) {
        goal_->at = inScene(tap);
        return *goal_;
    }
    goal_ = Goal{inScene(tap), level().location, patience};
    if (passing_.empty()) return *goal_;
    const auto goesSameWay = [this](const Thing& thing) { return std::ranges::count(passing_, &thing) > 0; };
    // The old goal is gone but he is still in a passage. The frontmost thing that is usable or
    // belongs to that passage tells whether the new tap agrees with the way he is going.
    const auto meant = std::find_if(things_.rbegin(), things_.rend(), [&](const Thing& thing) {
        return thing.area->covers(tap) && (goesSameWay(thing) || thing.usable());
    });
    if (meant != things_.rend() && goesSameWay(*meant)) {
        // The passage counts as used from the start, so the new goal won't lead him back through
        // it. If it doesn't go on, the goal ends as soon as he is free.
        goal_->used = {&*meant};
        if (!meant->passage.goesOn) goal_->hero = Goal::uses;
    } else if (std::exchange(mayTurnBack_, false)) {
        // The permission is used up by one tap, so a second one doesn't stop him again.
        level().hero->move.stop();
    }
    return *goal_;
}

void Floors::lookUnder(Goal& goal) const {
    const Point tap = onStage(goal.at);
    goal.under.clear();
    // The hit is stored in the thing's own coordinates, so it stays on the same spot of a thing
    // that moves before he arrives.
    for (const Thing& thing : things_)
        if (thing.area->covers(tap)) goal.under.emplace_back(&thing, thing.area->fromRoot(tap));
}

bool Floors::leadsBack(const Thing& thing) const {
    return goal_ && std::ranges::any_of(goal_->used, [&](const Thing* used) { return leadsThrough(thing, *used); });
}

bool Floors::meantWayTaken(Point tap) const {
    // Looks at what was usable when the last action began, since that action may have changed it
    // by now.
    const auto inFront = std::find_if(usableBefore_.rbegin(), usableBefore_.rend(),
                                      [=](const Thing* thing) { return thing->area->covers(tap); });
    return inFront != usableBefore_.rend() && leadsBack(**inFront);
}

// What the player taps.

bool Floors::openedUnder(Point tap) {
    return std::any_of(things_.rbegin(), things_.rend(), [=, this](const Thing& thing) {
        return thing.area->covers(tap) && !leadsBack(thing) && thing.area->tapAt(tap);
    });
}

void Floors::closedUnder(const Area& area, const stage::Touch& touch) {
    // Other areas can close under a tap too, but the floors have no claim on those.
    const bool theirs = std::ranges::count(floors_, &area) || std::ranges::count(things_, &area, &Thing::area);
    if (theirs && area.covers(touch.at)) take(touch);
}

void Floors::sent(Point tap) {
    Goal& goal = aim(tap);
    goal.hero = Goal::comes;
    goal.waited = 0;
    // Nothing is missing any more, so goNearer can't send him a second time for the walk that the
    // floor has just begun.
    goal.missing = 0;
    lookUnder(goal);
}

void Floors::begin(const Area* area, Point tap, const std::function<stage::Story()>& action) {
    // The area must have been registered with addThing, as the search result is used unchecked.
    const Thing& thing = *std::ranges::find(things_, area, &Thing::area);
    Goal& goal = aim(tap);
    // A tap on the way back doesn't renew the patience, unless it meant the passage that he took.
    if (!leadsBack(thing) || meantWayTaken(tap)) goal.waited = 0;
    if (leadsBack(thing)) return;
    goal.used.push_back(&thing);
    // A passage that goes on keeps the goal for the far side. With anything else the goal is
    // fulfilled once he is free again.
    goal.hero = !thing.passage.name.empty() && thing.passage.goesOn ? Goal::waits : Goal::uses;
    passing_.clear();
    usableBefore_.clear();
    // Recorded before the action runs, because the action can change what is usable.
    for (const Thing& other : things_) {
        if (!other.usable()) continue;
        usableBefore_.push_back(&other);
        if (leadsThrough(other, thing)) passing_.push_back(&other);
    }
    // An earlier permission lapses here, before the action starts and may give a new one.
    mayTurnBack_ = false;
    auto& move = level().hero->move;
    // If the count has changed, the action began a move of its own, which must go on; only a walk
    // left over from before is stopped.
    const int before = move.moves();
    level().act(action());
    // He was on his way to something else.
    if (level().hero->moving() && move.moves() == before) move.stop();
}

void Floors::comesNearer() {
    const Point tap = onStage(goal_->at);
    sent(tap);
    // Replaces the 0 from sent by the distance that really remains, so that a floor which opens
    // later and leads closer sends him on.
    goal_->missing = missing(tap);
    goal_->patience = patienceOfThing;
}

void Floors::take(const stage::Touch& touch) {
    // Without a goal there are two reasons to stop here: the press repeated a goal that has ended
    // since, or a thing has taken the tap.
    if (!goal_ && (again_ || openedUnder(touch.at))) return;
    if (!goal_ && level().signals.getState("gameplay_phase") != "game") return;
    Goal& goal = aim(touch.at);
    if (goal.hero == Goal::uses) {
        // He is already at it, so the tap is only noted for whoever asks repeated().
        goal.repeated = true;
        return;
    }
    lookUnder(goal);
    // From this value the first enabled floor counts as nearer. With none, missing gives the same
    // value again and he stays.
    goal.missing = anywhere;
    goal.waited = 0;
    goal.patience = level().heroFree() || goal.under.empty() ? patience : patienceOfThing;
    goNearer();
}

// What he does for it.

void Floors::follow() {
    const bool free = heroFree_ && level().heroFree();
    // The passage is forgotten in the first free frame, so the arrival is noticed once.
    const bool cameThrough = free && !std::exchange(passing_, {}).empty();
    if (!goal_) return;
    Goal& goal = *goal_;
    // A free hero who was using something has finished it; a busy one who was only coming has been
    // taken by a story. Either ends the goal.
    const bool taken = free ? goal.hero == Goal::uses : goal.hero == Goal::comes;
    if (taken || goal.location != level().location) return goal_.reset();
    if (!free) {
        // The wait is limited only when no usable thing belonged to the passage as the action
        // began; otherwise it lasts until he is free.
        if (goal.hero == Goal::waits && passing_.empty() && ++goal.waited > goal.patience) goal_.reset();
        return;
    }
    // On the far side the search starts afresh with the same point, but the list of used things
    // stays and keeps him from turning round.
    if (cameThrough) {
        goal.hero = Goal::comes;
        goal.waited = 0;
        goal.missing = anywhere;
        lookUnder(goal);
    }
    const Point hero = level().heroPosition();
    // Patience runs only while he stands: any change of position sets it back to 0.
    if (std::exchange(goal.lastSeen, hero) != hero) goal.waited = 0;
    if (useWhatsThere()) {
        // None of them is for him now; they look again in the next frame.
        if (level().heroFree()) return;
        for (const Thing& thing : things_) thing.area->setEnable(false);
        for (MoveArea* floor : floors_) floor->setEnable(false);
        return;
    }
    goNearer();
    if (++goal.waited > goal.patience) goal_.reset();
}

/// True when something has taken the tap.
bool Floors::useWhatsThere() {
    const auto* hero = level().hero;
    // A copy, since a thing that takes the tap can change the goal and its list.
    const auto under = goal_->under;
    for (auto it = under.rbegin(); it != under.rend(); ++it) {
        const auto& [thing, hit] = *it;
        if (leadsBack(*thing) || std::ranges::count(goal_->used, thing)) continue;
        const Point tap = thing->area->toRoot(hit);
        // The goal is set as if the thing had taken the tap, because its action may read it while
        // tapAt runs. A refusal brings the old state back.
        const Goal before = *goal_;
        goal_->at = inScene(tap);
        goal_->hero = Goal::uses;
        if (thing->area->tapAt(tap)) return true;
        goal_ = before;
        // He passes by what lies behind it.
        if (hero && hero->moving() && thing->usable()) break;
    }
    return false;
}

void Floors::goNearer() {
    const Point tap = onStage(goal_->at);
    const double now = missing(tap);
    // With 80 pixels missing, a floor that leaves 76 isn't worth a walk, but one that leaves 74
    // is.
    if (!(now < goal_->missing - nearer)) return;
    goal_->missing = now;
    goal_->hero = Goal::comes;
    // There is a floor here: without an enabled one the test above can't pass.
    auto* floor = nearestFloor(tap);
    floor->send(floor->nearestPoint(tap));
}

double Floors::missing(Point onStage) const {
    const auto* floor = nearestFloor(onStage);
    return floor ? distance(inScene(floor->nearestPoint(onStage)), inScene(onStage)) : anywhere;
}

MoveArea* Floors::nearestFloor(Point onStage) const {
    MoveArea* nearest = nullptr;
    double shortest = anywhere;
    for (MoveArea* floor : floors_) {
        const double away = distance(floor->nearestPoint(onStage), onStage);
        // Of two floors equally near, the earlier one stays.
        if (!floor->getEnable() || away >= shortest) continue;
        nearest = floor;
        shortest = away;
    }
    return nearest;
}
