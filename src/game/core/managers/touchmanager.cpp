/*
 * Turns raw touches and the pointer's place into signals for single display objects. Presses and
 * releases come straight from the target's touch callback, while over and out come from a search
 * once per update, which compares the topmost hit with the registered targets. Both ways end at
 * the object's own signal bus. The manager holds plain pointers, so an object has to leave its
 * list before it is given back, which destroy() sees to.
 */
#include "game/core/managers/touchmanager.h"

#include "game/core/actors/movearea.h"
#include "game/core/level.h"
#include "game/core/managers/cursor.h"

#include <algorithm>

static constexpr double jitter = 10;  // pixels; who moves the pointer less between press and release means a tap

TouchableObject::TouchableObject(stage::DisplayObject* target) : target_(target) {
    signals.setState("mouse_state", "out");
    level().touchManager->addTouchableObject(this);
    // The callback stays with the target and may come after this object is gone. It therefore
    // holds its own share of the flag and reads that before it touches the object.
    target->onTouch([this, listening = listening_](const stage::Touch& touch) {
        if (*listening) takeTouch(touch);
    });
}

void TouchableObject::destroy() {
    if (!target_) return;
    // This comes first because it may still send "mouse_out", and the listeners for that are
    // removed below.
    level().touchManager->removeTouchableObject(this);
    *listening_ = false;
    target_ = nullptr;
    signals.removeAllSignalListeners();
    level().owner.release(this);
}

void TouchableObject::setCursorMouseOver(const std::string& name) {
    cursorMouseOver_ = name;
    if (isMouseOver()) level().cursor->setCursor(name);
}

void TouchableObject::takeTouch(const stage::Touch& touch) {
    if (touch.phase == stage::TouchPhase::began) {
        pressedAt_ = touch.at;
        // Kept in the target's own coordinates, so that it moves along with the target. If the
        // target slides 50 pixels away under a pointer that moved 3, this point still hits it and
        // the release counts as a click.
        pressedPart_ = target_->fromRoot(touch.at);
        if (!aside) level().allFloors->pressed(touch.at);
        signals.dispatchSignal("mouse_down", touch);
    }
    if (touch.phase != stage::TouchPhase::ended) return;
    signals.dispatchSignal("mouse_up", touch);
    // A touch that was broken off, as by a pinch in Zoom, still gives "mouse_up" but no click.
    if (touch.brokenOff) return;
    // A listener may have hidden or disabled the target.
    if (!target_) return;
    const bool rests = distance(touch.at, pressedAt_) <= jitter;
    if (target_->hitTest(target_->fromRoot(touch.at)) == target_ ||
        (rests && target_->hitTest(pressedPart_) == target_))
        signals.dispatchSignal("mouse_click", touch);
}

void TouchableObject::switchMouseState(const std::string& state) {
    // The state changes before the signal goes out, so a listener that asks isMouseOver() gets the
    // new answer.
    signals.setState("mouse_state", state);
    if (state == "over") level().cursor->setCursor(cursorMouseOver_);
    signals.dispatchSignal("mouse_" + state);
}

TouchManager::TouchManager() {
    level().addForUpdate([this] { update(); });
}

bool TouchManager::takes(stage::Point onStage) const {
    return std::ranges::any_of(objects_, [=](const TouchableObject* object) {
        const auto* target = object->target_;
        // Tests the bounding rectangle and not what lies on top, so a covered object counts too.
        if (object->yields || !target->ownBounds().contains(target->fromRoot(onStage))) return false;
        for (const stage::DisplayObject* o = target; o; o = o->parent())
            if (!o->visible || !o->touchable) return false;
        // A target that was taken off the stage has another root and can't be touched.
        return target->root() == level().root->root();
    });
}

void TouchManager::removeTouchableObject(TouchableObject* object) {
    std::erase(objects_, object);
    if (object != active_) return;
    active_ = nullptr;
    object->switchMouseState("out");
    level().cursor->setCursor("default");
}

void TouchManager::update() {
    auto* root = level().root;
    hover_ = root->hitTest(root->fromRoot(level().mouse));
    // Searched from the back: if two touchables share a target, the one added last gets the
    // pointer.
    const auto found = std::find_if(objects_.rbegin(), objects_.rend(), [this](const TouchableObject* object) {
        return hover_ && object->target_ == hover_;
    });
    TouchableObject* now = found == objects_.rend() ? nullptr : *found;
    if (now == active_) return;
    // active_ changes before "mouse_out" is sent. If a listener then destroys the new object,
    // removeTouchableObject finds it active and clears active_, which the check below notices.
    TouchableObject* before = std::exchange(active_, now);
    if (before) before->switchMouseState("out");
    if (active_ != now) return;  // a listener has destroyed it
    if (now)
        now->switchMouseState("over");
    else
        level().cursor->setCursor("default");
}

TouchableObject* setTouchEvents(stage::DisplayObject* object, const TouchEvents& events) {
    auto* touchable = make<TouchableObject>(object);
    const std::pair<const char*, const std::function<void()>&> all[] = {{"mouse_click", events.click},
                                                                        {"mouse_over", events.over},
                                                                        {"mouse_out", events.out},
                                                                        {"mouse_down", events.down},
                                                                        {"mouse_up", events.up}};
    // Events left empty get no listener, since calling an empty function would throw.
    for (const auto& [name, f] : all)
        if (f) touchable->signals.addSignalListener(name, f);
    return touchable;
}

TouchableObject* addTouchArea(stage::Container* parent, double width, double height, const TouchEvents& events) {
    auto* area = parent->add(make<stage::Quad>(width, height));
    area->centrePivot();
    // Transparent and not hidden, because an invisible object takes no touches.
    area->alpha = 0;
    auto* touchable = setTouchEvents(area, events);
    touchable->setCursorMouseOver("hand");
    return touchable;
}
