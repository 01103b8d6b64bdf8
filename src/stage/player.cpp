/*
 * Plays a stage as a user would: it sends pointer and key events and ticks the stage itself after
 * them. Taps on a named object first make sure that a touch in its middle would reach it, and a
 * failure is reported with its reason and returned as false. Waiting is counted in ticks, not in
 * real time. tree() and picture() show what the stage looks like at the moment.
 */
#include "stage/player.h"

#include "stage/clip.h"
#include "stage/loader.h"
#include "stage/log.h"
#include "stage/window.h"

#include <cxxabi.h>
#include <typeinfo>

namespace stage {

static constexpr int pressTicks = 2;

Player::Player(Stage& stage, bool sees) : stage_(stage) {
    // Shared by the whole program, and the destructor doesn't set it back.
    Loader::inStep = true;
    if (sees) open();
}

Player::~Player() = default;

void Player::move(Point to) {
    stage_.pointerMoved(pointer(), to);
    stage_.tick();
}

void Player::press(Point at) {
    // A mouse has to arrive before it presses, which costs a tick of its own; a finger doesn't.
    if (!usesFinger) move(at);
    stage_.pointerPressed(pointer(), at);
    stage_.tick();
}

void Player::release(Point at) {
    stage_.pointerReleased(pointer(), at);
    stage_.tick();
}

void Player::tap(Point at) {
    press(at);
    // press() has ticked once already, so with pressTicks at 2 one more tick follows here.
    for (int i = 1; i < pressTicks; ++i) stage_.tick();
    release(at);
}

static Point middleOf(const DisplayObject& object) {
    return object.toRoot(object.ownBounds().centre());
}

/// What takes a touch in the object's middle.
static DisplayObject* hitAt(Container& root, const DisplayObject& object) {
    return root.hitTest(root.fromRoot(middleOf(object)));
}

/// The first of this name that takes the touch in its middle, or null.
static DisplayObject* findReady(Container& root, DisplayObject& object, const std::string& name) {
    if (object.name == name) {
        const DisplayObject* hit = hitAt(root, object);
        if (hit && hit->isIn(object)) return &object;
    }
    if (const auto* container = dynamic_cast<const Container*>(&object))
        for (DisplayObject* child : container->children())
            if (DisplayObject* ready = findReady(root, *child, name)) return ready;
    return nullptr;
}

bool Player::tap(const char* name, double patience) {
    DisplayObject* ready = findReady(stage_.root, stage_.root, name);
    // Looks once before any tick, so a patience of 0 still finds what is ready now.
    for (long left = std::lround(patience * ticksPerSecond); left > 0 && !ready; --left) {
        stage_.tick();
        ready = findReady(stage_.root, stage_.root, name);
    }
    // An object that exists but isn't ready is tapped all the same, so that the other tap()
    // reports what is in the way.
    if (DisplayObject* object = ready ? ready : find(name)) return tap(*object);
    report("player", text("no object \"", name, "\" to tap"));
    return false;
}

/// Why the object doesn't take a touch that `hit` takes.
static std::string obstacle(const DisplayObject& object, const DisplayObject* hit) {
    // Goes up through the parents, as a hidden or untouchable one stops its children too.
    for (const DisplayObject* part = &object; part; part = part->parent()) {
        if (!part->visible) return "it's hidden";
        if (!part->touchable) return "it takes no touches now";
    }
    // From here on something else took the touch; if that has no name, its nearest named parent is
    // reported.
    if (!hit) return "it takes no touch there";
    while (hit->name.empty() && hit->parent()) hit = hit->parent();
    return "\"" + hit->name + "\" lies above it";
}

bool Player::tap(DisplayObject& object) {
    const Point at = middleOf(object);
    const DisplayObject* hit = hitAt(stage_.root, object);
    // A hit on a part inside the object counts as a hit on it.
    if (!hit || !hit->isIn(object)) {
        report("player", text("can't tap \"", object.name, "\" at ", at.x, ", ", at.y, ": ", obstacle(object, hit)));
        return false;
    }
    tap(at);
    return true;
}

void Player::drag(Point from, Point to, int ticks) {
    press(from);
    // Four ticks from 0 to 100 stop at 25, 50, 75 and 100. With 0 ticks there are no moves and no
    // division.
    for (int i = 1; i <= ticks; ++i) move(from + (to - from) * (static_cast<double>(i) / ticks));
    release(to);
}

void Player::key(int keyCode, int charCode, bool ctrl) {
    const KeyEvent event{keyCode, charCode, false, false, ctrl};
    stage_.keyPressed(event);
    stage_.tick();
    stage_.keyReleased(event);
    stage_.tick();
}

void Player::run(double seconds) {
    for (long left = std::lround(seconds * ticksPerSecond); left > 0; --left) stage_.tick();
}

bool Player::waitFor(const std::function<bool()>& condition, double seconds, const std::string& what) {
    // The condition is checked before the first tick and again after the last, so 0 seconds means
    // one check.
    for (long left = std::lround(seconds * ticksPerSecond); !condition(); --left) {
        if (left <= 0) {
            report("player", text("waited ", seconds, " s in vain for: ", what));
            return false;
        }
        stage_.tick();
    }
    return true;
}

DisplayObject* Player::find(const std::string& name) const {
    return stage_.root.find(name);
}

static void describe(const DisplayObject& object, int depth, std::ostringstream& out) {
    // The name comes from malloc and must be freed, and is null on failure.
    char* type = abi::__cxa_demangle(typeid(object).name(), nullptr, nullptr, nullptr);
    const std::string plain = type ? type : "?";
    std::free(type);
    const Rect bounds = object.boundsIn(nullptr);
    // Cuts the namespace off, "stage::Clip" to "Clip". Without a colon rfind gives npos, and
    // adding 1 wraps to 0, which keeps the whole name.
    out << std::string(static_cast<std::size_t>(depth) * 2, ' ') << plain.substr(plain.rfind(':') + 1) << " \""
        << object.name << "\" at " << object.x << ", " << object.y << " size " << bounds.width << " x "
        << bounds.height;
    if (object.alpha != 1) out << " alpha " << object.alpha;
    if (!object.visible) out << " hidden";
    if (!object.touchable) out << " untouchable";
    if (const auto* clip = dynamic_cast<const Clip*>(&object))
        out << " frame " << clip->currentFrame() << " of " << clip->totalFrames()
            << (clip->playing() ? " playing" : "");
    out << '\n';
    if (const auto* container = dynamic_cast<const Container*>(&object))
        for (const DisplayObject* child : container->children()) describe(*child, depth + 1, out);
}

std::string Player::tree() const {
    std::ostringstream out;
    describe(stage_.root, 0, out);
    return out.str();
}

bool Player::open() {
    // Keeps a window that is already open; after a failure the next call tries again.
    if (!window_) window_ = Window::open(stage_, {.title = "", .hidden = true, .sound = false});
    return window_ != nullptr;
}

bool Player::picture(const std::string& path, int width, int height) {
    // Without a window nothing is drawn and no file is written.
    return open() && writePng(path, stage_.painter.picture(stage_.root, width, height));
}

}  // namespace stage
