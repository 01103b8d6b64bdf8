#pragma once

#include "connect/signals.h"
#include "stage/display.h"

#include <functional>
#include <string>
#include <vector>

class TouchManager;

/// Tells on its bus what the pointer does to one display object: "mouse_down", "mouse_up", "mouse_click" (a release
/// over the object itself, also where the object has moved away under a resting pointer), each with the stage::Touch,
/// "mouse_over" and "mouse_out". The state "mouse_state" is "over" or "out".
class TouchableObject {
public:
    /// Made by the running level: make<TouchableObject>(target).
    explicit TouchableObject(stage::DisplayObject* target);

    SignalsManager signals;

    bool yields = false;  ///< it's only the ground for others
    bool aside = false;   ///< who presses it has nothing new in mind for the hero

    stage::DisplayObject* target() const { return target_; }
    /// The cursor while the pointer is over the object.
    void setCursorMouseOver(const std::string& name);
    bool isMouseOver() const { return signals.getState("mouse_state") == "over"; }
    /// Gives the object back; nothing may use it after this tick.
    void destroy();

private:
    friend class TouchManager;
    void takeTouch(const stage::Touch& touch);
    void switchMouseState(const std::string& state);

    stage::DisplayObject* target_;          ///< null after destroy
    stage::Point pressedAt_, pressedPart_;  ///< on the stage and in the object
    std::string cursorMouseOver_ = "default";
    std::shared_ptr<bool> listening_ = std::make_shared<bool>(true);
};

/// Finds the one touchable object under the pointer in each frame, and sets the cursor for it.
class TouchManager {
public:
    TouchManager();

    TouchableObject* activeObject() const { return active_; }            ///< null when there's none
    stage::DisplayObject* currentHoverObject() const { return hover_; }  ///< what the pointer touches; null for nothing
    /// Something there waits for touches, the ground aside.
    bool takes(stage::Point onStage) const;
    void addTouchableObject(TouchableObject* object) { objects_.push_back(object); }
    void removeTouchableObject(TouchableObject* object);

private:
    void update();

    std::vector<TouchableObject*> objects_;
    TouchableObject* active_ = nullptr;
    stage::DisplayObject* hover_ = nullptr;
};

struct TouchEvents {
    std::function<void()> click{}, over{}, out{}, down{}, up{};
};
TouchableObject* setTouchEvents(stage::DisplayObject* object, const TouchEvents& events);
/// An unseen rectangle around the parent's origin that takes touches and shows the hand.
TouchableObject* addTouchArea(stage::Container* parent, double width, double height, const TouchEvents& events);
