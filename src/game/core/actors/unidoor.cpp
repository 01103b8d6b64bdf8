/*
 * Runs a door between two resting states. look() is called each frame and after a new request, and
 * starts turn() when the door is at rest and either somebody waits or the condition of the next
 * way holds. turn() plays the clip and resumes those whose wish has come true.
 */
#include "game/core/actors/unidoor.h"

#include "game/core/actors/simplelift.h"
#include "game/core/words.h"

UniDoor::UniDoor(stage::Clip* door, Way opening, Way closing)
    : door_(door), opening_(std::move(opening)), closing_(std::move(closing)) {
    signals.setState("state", "close");
    everyFrame([this] { look(); });
}

bool UniDoor::moving() const {
    return signals.getState("state").ends_with("ing");
}

void UniDoor::look() {
    if (moving()) return;
    const Way& next = isOpen() ? closing_ : opening_;
    // Whoever still waits while the door is at rest wants the other state, since turned() and
    // turn() resume those who want the present one; so it's enough to turn the door over.
    if (!waiting_.empty() || (byItself && next.when && next.when())) levelOwner().play(turn(!isOpen()));
}

stage::Wait UniDoor::open() {
    return turned(true);
}

stage::Wait UniDoor::close() {
    return turned(false);
}

stage::Wait UniDoor::turned(bool open) {
    return stage::Wait([this, open](stage::Owner&, stage::Resume resume) {
        if (!moving() && isOpen() == open) return resume();
        waiting_.push_back({open, resume});
        look();
    });
}

stage::Story UniDoor::turn(bool open) {
    const Way& way = open ? opening_ : closing_;
    if (!way.sound.empty()) playSceneSound(way.sound);
    signals.setState("state", open ? "opening" : "closing");
    co_await played(door_, way.from, way.to);
    signals.setState("state", open ? "open" : "close");
    // Emptied before anybody resumes, because a resumed story may call open() or close() and add
    // to the list.
    const auto waiting = std::exchange(waiting_, {});
    for (const Waiting& one : waiting)
        if (one.open != open) waiting_.push_back(one);
    for (const Waiting& one : waiting)
        if (one.open == open) one.resume();
}

static stage::Story standing(UniDoor& door, bool open) {
    // Otherwise the door's own condition could open it again while the lift is away.
    door.byItself = false;
    if (open)
        co_await door.open();
    else
        co_await door.close();
    door.byItself = open;
}

LiftGate UniDoor::gate() {
    return {.close = [this] { return standing(*this, false); }, .open = [this] { return standing(*this, true); }};
}
