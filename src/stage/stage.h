#pragma once

#include "stage/clock.h"
#include "stage/display.h"
#include "stage/mixer.h"
#include "stage/owner.h"
#include "stage/painter.h"
#include "stage/touch.h"

#include <deque>
#include <map>
#include <variant>

namespace stage {

/// The place where the game runs: the root of the display tree, the clock, the pointer and keys, the sound. There is
/// one at a time; a window shows it, or a test steps it without one.
class Stage {
public:
    Stage();
    ~Stage();
    static Stage& current();
    static Stage* ifAny();

    Clock clock;
    Mixer mixer;
    Painter painter;
    Container root;

    /// The player uses fingers: larger tap areas, no hovering. Follows the device in use; a finger's first touch finds
    /// it set already. Read it when it matters, or hear of changes from onTouchScreen.
    bool touchScreen = false;

    // Input is queued and takes effect at the start of the next tick.
    void pointerMoved(int id, Point at);
    void pointerPressed(int id, Point at);
    void pointerReleased(int id, Point at);
    void keyPressed(const KeyEvent& key);
    void keyReleased(const KeyEvent& key);
    void wheelTurned(double steps);  ///< positive: away from the player
    void activated(bool active);

    Event<const KeyEvent&> onKeyDown, onKeyUp;
    Event<double> onWheel;
    Event<bool> onActive;       ///< the window got or lost the focus
    Event<bool> onTouchScreen;  ///< the player took to fingers or back to the mouse
    /// Every touch, after the objects under it heard of it.
    Event<const Touch&> onTouch;

    Point pointer() const { return pointer_; }
    const std::map<int, Touch>& touches() const { return touches_; }  ///< fingers and buttons that are down
    /// Ends all touches for what they began on. Until every finger is up, only onTouch hears of them and of new ones.
    void breakOffTouches();

    /// One step of 1/60 s: input, then the clock.
    void tick();
    /// The game stands still: input is taken, the clock and the sound wait.
    bool paused = false;

    // What the window that shows the stage is asked for.
    enum class PointerShape { arrow, hand };
    bool pointerVisible = true;
    PointerShape pointerShape = PointerShape::arrow;
    bool fullScreen = false;
    bool quit = false;

    /// Called when a display object goes: no touch refers to it any more.
    void forget(const DisplayObject& object);
    /// Frees the listeners of all that has ended, before its code goes.
    void forgetEndedListeners();

private:
    struct PointerInput {
        int id;
        TouchPhase phase;
        Point at;
    };
    struct KeyInput {
        KeyEvent key;
        bool down;
    };
    struct WheelInput {
        double steps;
    };
    struct ActiveInput {
        bool active;
    };
    using Input = std::variant<PointerInput, KeyInput, WheelInput, ActiveInput>;

    void take(const PointerInput& input);
    void activate(bool active);
    void followDevice(const PointerInput& input);
    void send(Touch touch);  ///< a copy, which stays whole whatever the listeners do

    std::deque<Input> inputs_;
    std::map<int, Touch> touches_;
    Touch hover_;
    Point pointer_;
    std::int64_t lastTapTick_ = -1000;
    Point lastTap_;
    int taps_ = 0;
    bool brokenOff_ = false;  ///< some of the fingers that are down
};

}  // namespace stage
