/*
 * Collects input and hands it to the game in ticks. The input methods only queue what happened;
 * tick() takes it out in order, turns pointer input into touches and sends them from the touched
 * object up through its parents, then to the stage's own listeners. After that it moves the clock
 * and the mixer on, unless the game is paused. Held touches and the hovered object are kept
 * between ticks as plain pointers, which forget() clears.
 */
#include "stage/stage.h"

#include "stage/memory.h"

#include <utility>

namespace stage {

// Counted from press to press: after one at tick 100, another at 118 still belongs to it, one at
// 119 starts anew.
static constexpr int doubleTapTicks = 18;
static constexpr double doubleTapDistance = 25;

static constexpr int mouse = 0;  // a touch's id

static Stage* theStage = nullptr;

Stage::Stage() {
    keepMemorySmall();
    theStage = this;
}

Stage::~Stage() {
    // Runs while the stage can still be found; the members are destroyed after theStage is
    // cleared.
    clock.runReleases();
    theStage = nullptr;
}

// Needs a living stage; ifAny() gives null without one.
Stage& Stage::current() {
    return *theStage;
}

Stage* Stage::ifAny() {
    return theStage;
}

void Stage::pointerMoved(int id, Point at) {
    inputs_.push_back(PointerInput{id, TouchPhase::moved, at});
}

void Stage::pointerPressed(int id, Point at) {
    inputs_.push_back(PointerInput{id, TouchPhase::began, at});
}

void Stage::pointerReleased(int id, Point at) {
    inputs_.push_back(PointerInput{id, TouchPhase::ended, at});
}

void Stage::keyPressed(const KeyEvent& key) {
    inputs_.push_back(KeyInput{key, true});
}

void Stage::keyReleased(const KeyEvent& key) {
    inputs_.push_back(KeyInput{key, false});
}

void Stage::wheelTurned(double steps) {
    inputs_.push_back(WheelInput{steps});
}

void Stage::activated(bool active) {
    inputs_.push_back(ActiveInput{active});
}

void Stage::tick() {
    bool pressed = false;
    while (!inputs_.empty()) {
        // A copy, since the entry leaves the queue before listeners run, and these may queue more.
        const Input input = inputs_.front();
        // The second press or release ends the loop and stays queued with all that follows, so the
        // order is kept. Press, release and press in a row take three ticks; moves don't count.
        const auto* pointer = std::get_if<PointerInput>(&input);
        // The game sees a press for at least a tick before its release, however quick the player is.
        if (pointer && pointer->phase != TouchPhase::moved && std::exchange(pressed, true)) break;
        inputs_.pop_front();
        if (pointer)
            take(*pointer);
        else if (const auto* key = std::get_if<KeyInput>(&input))
            (key->down ? onKeyDown : onKeyUp).send(key->key);
        else if (const auto* wheel = std::get_if<WheelInput>(&input))
            onWheel.send(wheel->steps);
        else
            activate(std::get<ActiveInput>(input).active);
    }
    // Looked at after the input, so a listener can pause or resume in this very tick. Input still
    // arrives during a pause.
    mixer.suspend(paused);
    if (paused) {
        clock.runReleases();
        return;
    }
    clock.advance();
    mixer.tick();
}

void Stage::followDevice(const PointerInput& input) {
    const bool finger = input.id != mouse;
    // Some systems move the mouse's pointer along with a finger.
    if (finger == touchScreen || (!finger && !touches_.empty())) return;
    touchScreen = finger;
    onTouchScreen.send(finger);
}

void Stage::activate(bool active) {
    if (!active) {  // nobody tells when the button is let go elsewhere
        breakOffTouches();
        touches_.clear();
    }
    onActive.send(active);
}

// Ends the touches for their objects while the pointers are still down. Later moves and releases
// then reach only onTouch, and new presses find no object until one comes with no touch held.
void Stage::breakOffTouches() {
    brokenOff_ = true;
    std::vector<Touch> ended;
    for (auto& [id, touch] : touches_) {
        // Listeners get copies, after touches_ is done with, so they may change it.
        ended.push_back(touch);
        touch.target = nullptr;
    }
    for (Touch& touch : ended) {
        if (!touch.target) continue;
        touch.phase = TouchPhase::ended;
        touch.brokenOff = true;
        send(touch);
    }
}

void Stage::take(const PointerInput& input) {
    followDevice(input);
    pointer_ = input.at;
    const auto held = touches_.find(input.id);
    if (input.phase == TouchPhase::began) {
        if (touches_.empty()) brokenOff_ = false;
        const bool again =
            clock.ticks() - lastTapTick_ <= doubleTapTicks && distance(lastTap_, input.at) <= doubleTapDistance;
        // Goes on counting: a third quick press nearby gives 3.
        taps_ = again ? taps_ + 1 : 1;
        lastTapTick_ = clock.ticks();
        lastTap_ = input.at;
        DisplayObject* target = brokenOff_ ? nullptr : root.hitTest(root.fromRoot(input.at));
        const Touch touch{input.id, input.phase, input.at, input.at, target, taps_};
        // Stored before it's sent, so that forget() and breakOffTouches() can reach it from a
        // listener.
        touches_[input.id] = touch;
        send(touch);
    } else if (held != touches_.end()) {
        // A held touch stays with the object where it began, wherever the pointer goes.
        Touch& touch = held->second;
        touch.phase = input.phase;
        touch.previous = std::exchange(touch.at, input.at);
        // A copy, because erasing destroys the entry. It's erased first, so listeners already find
        // the touch gone.
        const Touch now = touch;
        if (input.phase == TouchPhase::ended) touches_.erase(held);
        // Past this point the pointer isn't held: a move hovers, a release without its press is
        // dropped.
        send(now);
    } else if (input.phase == TouchPhase::moved) {
        DisplayObject* target = root.hitTest(root.fromRoot(input.at));
        // The old object hears that the pointer left before the new one hears that it's there.
        if (hover_.target && hover_.target != target) {
            hover_.phase = TouchPhase::left;
            send(hover_);
        }
        hover_ = {input.id, TouchPhase::hover, input.at, hover_.at, target, 0};
        send(hover_);
    }
}

void Stage::send(const Touch touch) {
    std::vector<DisplayObject*> chain;
    // Gathered before anything is sent, so a listener that changes the tree doesn't change the
    // path. Without a target it's empty, and only onTouch hears of the touch.
    for (DisplayObject* o = touch.target; o; o = o->parent()) chain.push_back(o);
    for (DisplayObject* o : chain) o->sendTouch(touch);
    onTouch.send(touch);
}

// The touch itself stays, so its release is still matched; it just has no object any more.
void Stage::forget(const DisplayObject& object) {
    if (hover_.target == &object) hover_.target = nullptr;
    for (auto& [id, touch] : touches_)
        if (touch.target == &object) touch.target = nullptr;
}

void Stage::forgetEndedListeners() {
    onKeyDown.forgetEnded();
    onKeyUp.forgetEnded();
    onWheel.forgetEnded();
    onActive.forgetEnded();
    onTouchScreen.forgetEnded();
    onTouch.forgetEnded();
}

}  // namespace stage
