/*
 * Builds the wall of lockers twice, large in the close-up and small in the room, and moves both
 * copies from one state per locker. A tap on a shut locker makes the console ask for its code;
 * when a wheel has turned, tryCode() compares number and code, closes the locker that was open and
 * opens the new one. Both stories wait for the state they need, so quick changes queue up. A tap
 * on an open locker uses what's inside.
 */
#include "game/level4_2/objects/lockers.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"
#include "game/level4_2/objects/lockerconsole.h"

using stage::Story;

struct Lockers::Plan {
    int number;
    const char* code;     ///< the poster tells it
    stage::Point corner;  ///< of the clip of what's inside, on the wall
};
// The codes have a digit for each wheel, as password() gives them; none is the "3333" that the
// wheels start with.
const Lockers::Plan Lockers::plans[] = {
    {1, "3012", {-317, -239}}, {4, "0302", {-317, -75}}, {6, "3203", {117, -75}}, {8, "0231", {-100, 89}}};
static constexpr int maskLocker = 6;

static constexpr stage::Point onScreen{960, 590}, inRoom{640, 1628};
static constexpr double smallSize = 0.26;
static constexpr double middleWidth = 700;  // where a tap doesn't close it
static constexpr double column = 217, row = 164, touchWidth = 200, touchHeight = 150;

// Frames.
static constexpr int doorOpen = 20, doorShut = 40, withoutMask = 2;

Lockers::Lockers(Location& room) : CloseUp({.place = onScreen, .from = {.shift = {}, .scale = smallSize}}) {
    // Has to be the first child, as the next line finds it by children().front().
    add(make<stage::Quad>(middleWidth, 2 * stage::designHeight, 0))->centrePivot();
    children().front()->alpha = 0;
    const std::array walls{add(make<stage::Container>()),
                           room.layer("level_content_bg")->add(make<stage::Container>())};
    walls[1]->setPosition(inRoom);
    walls[1]->setScale(smallSize);
    for (auto* wall : walls) wall->add(getImage("lockers_bg", "texture_atlas"))->centrePivot();
    // The touch handlers and `open_` keep addresses of these elements; without the reserved room a
    // growing vector would move them.
    lockers_.reserve(std::size(plans));
    for (const Plan& plan : plans) addLocker(plan, walls);
    console_ = make<LockerConsole>(this, [this] { tryCode(); });
}

void Lockers::addLocker(const Plan& plan, const std::array<stage::Container*, 2>& walls) {
    // Three in a row, counted from 0: locker 6 has place 5, so it lies in the right column of the
    // middle row, at (217, 0).
    const int place = plan.number - 1;
    const stage::Point middle{(place % 3 - 1) * column, (place / 3 - 1) * row};
    Locker& locker = lockers_.emplace_back(plan);
    for (std::size_t n = 0; n < walls.size(); ++n) {
        auto* content = locker.contents[n] =
            walls[n]->add(getGafMovieClip("gaf_locker_00" + std::to_string(plan.number)));
        content->setPosition(plan.corner);
        content->visible = content->loop = false;
        auto* door = locker.doors[n] = walls[n]->add(getGafMovieClip("gaf_door_locker"));
        door->name = "door_of_locker_" + std::to_string(plan.number);
        door->centrePivot();
        door->setPosition(middle);
    }
    auto* slot = walls[0]->add(make<stage::Container>());
    slot->setPosition(middle);
    addTouchArea(slot, touchWidth, touchHeight, {.click = [this, &locker] { press(locker); }})->target()->name =
        "locker_" + std::to_string(plan.number);
}

// A locker that is still opening is `open_` already, and a tap on it does nothing.
void Lockers::press(Locker& locker) {
    if (locker.state == Locker::open)
        use(locker);
    else if (&locker != open_)
        console_->askFor(locker.plan.number);
}

void Lockers::use(const Locker& locker) {
    if (locker.plan.number == maskLocker) {
        // exchange gives the old value, so the first tap hands out the mask and later ones end
        // here.
        if (std::exchange(maskTaken_, true)) return;
        for (auto* content : locker.contents) content->stopAt(withoutMask);
        give("gasmask");
    } else if (!locker.contents[0]->playing()) {
        playSceneSound("bg3_locker_00" + std::to_string(locker.plan.number));
        for (auto* content : locker.contents) content->playFrom(1);
    }
}

void Lockers::tryCode() {
    for (Locker& locker : lockers_) {
        if (locker.plan.number != console_->locker() || locker.plan.code != console_->password()) continue;
        // The console keeps its last number while it hides, so a wheel that turns late can bring
        // the same match again.
        if (&locker == open_) continue;
        if (open_) level().owner.play(close(*open_));
        open_ = &locker;
        level().owner.play(open(locker));
    }
}

Story Lockers::open(Locker& locker) {
    console_->askFor(0);
    // It may still be closing from the last change; its doors must be shut before they start from
    // frame 1.
    co_await stage::until([&locker] { return locker.state == Locker::closed; });
    locker.state = Locker::opening;
    playSceneSound("bg3_locker_door");
    for (auto* content : locker.contents) content->visible = true;
    co_await all(played(locker.doors[0], 1, doorOpen), played(locker.doors[1], 1, doorOpen));
    locker.state = Locker::open;
}

Story Lockers::close(Locker& locker) {
    // It may still be opening, and shutting goes on from frame 20, where opening ends.
    co_await stage::until([&locker] { return locker.state == Locker::open; });
    locker.state = Locker::closing;
    co_await all(played(locker.doors[0], doorOpen, doorShut), played(locker.doors[1], doorOpen, doorShut));
    for (auto* content : locker.contents) {
        content->visible = false;
        content->stop();
    }
    locker.state = Locker::closed;
}
