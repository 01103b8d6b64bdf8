/*
 * Ties an actor's movement to what he shows. The component's start and end signals set
 * "move_state" on the actor's own bus, and the listeners added in built() pass it on to onMove and
 * onWait. These are pure virtual here, so built() must wait until the derived object is complete.
 * Walking, goTo and following share the one component.
 */
#include "game/core/actors/actor.h"

#include "game/core/words.h"

Actor::Actor(stage::Container* layer, int footShift)
    : GameObject(layer), footShiftY(footShift), contentContainer(add(make<stage::Container>())) {
    touchable = false;
    move.init("move", *this);
    move.signals.addSignalListener("move_start", [this] { signals.setState("move_state", "move"); });
    move.signals.addSignalListener("move_end", [this] { signals.setState("move_state", "wait"); });
}

void Actor::built() {
    signals.addStateListener("move_state", "wait", [this] { onWait(); });
    signals.addStateListener("move_state", "move", [this] { onMove(); });
    signals.setState("move_state", "wait");
}

// Both lambdas share the number of this walk. A wait that is dropped stops the movement only if
// that number is still the current one, so an old story can't halt a newer walk.
stage::Wait Actor::walk(stage::Point target, const MoveData& data) {
    const auto walk = std::make_shared<int>();
    return stage::Wait(
        [this, target, data, walk](stage::Owner&, stage::Resume resume) {
            move.to(target, data, resume, [resume] { resume.cancel(); });
            *walk = move.moves();
        },
        [this, walk] {
            if (*walk == move.moves()) move.stop();
        });
}

void Actor::follow(const Actor* whom, const Following& following) {
    const double feet = -static_cast<double>(footShiftY);
    // Without a way, own feet 80 down, the other's 60 and above = 10 give -80 + 60 - 10 = -30,
    // which puts these feet 10 higher than his.
    move.pursuit(whom, {.speed = speed,
                        .pathMap = following.way,
                        .shiftY = following.way ? feet : feet + whom->footShiftY - following.above,
                        .maxDistance = following.farthest,
                        .minDistance = following.nearest});
}

stage::Wait Actor::goTo(stage::Point target) {
    stay();
    return walk(target, {.speed = speed, .pathMap = way, .shiftY = way ? -static_cast<double>(footShiftY) : 0});
}

// The sign of scaleX is the side he faces, so normalScale.x must be positive.
void Actor::turnLeft() {
    if (scaleX > 0) scaleX = -normalScale.x;
}

void Actor::turnRight() {
    if (scaleX < 0) scaleX = normalScale.x;
}

void Actor::show() {
    if (visible) return;
    visible = true;
    onShow();
}

void Actor::setWalkContentKey(const std::string& key) {
    walkContentKey = key;
    if (!moving()) return;
    switchContent(key);
    play();
}

void Actor::setStayContentKey(const std::string& key) {
    stayContentKey = key;
    if (moving()) return;
    switchContent(key);
    play();
}

stage::Clip* Actor::addAnim(const std::string& key, const std::string& gafName) {
    stage::Clip* clip = getGafMovieClip(gafName);
    addContent(key, clip);
    return contentContainer->add(clip);
}

// The clips go in before the keys are set, because setting the key for the present state switches
// to its content at once.
void Actor::addWalkStayAnims(const std::string& gafWalkName, const std::string& walkKey, const std::string& gafStayName,
                             const std::string& stayKey, stage::Point pivotWalk, stage::Point pivotStay) {
    addAnim(walkKey, gafWalkName)->setPivot(pivotWalk.x, pivotWalk.y);
    addAnim(stayKey, gafStayName)->setPivot(pivotStay.x, pivotStay.y);
    setWalkContentKey(walkKey);
    setStayContentKey(stayKey);
}

void Actor::setContentScale(double scale) {
    contentContainer->setScale(scale);
    // Scaling moves the feet, and y makes up for it: at a shift of 100 and scale 0.8 they'd be at
    // 80, so y becomes 20.
    contentContainer->y = footShiftY * (1 - scale);
}
