/*
 * Moves a platform between stations as one story: ride() closes the gates of the station it
 * leaves, glides, opens those at the target and then wakes whoever waits. The state "move_state"
 * tells whether a ride is under way and target_ where it ends, so setOnStation() can redirect a
 * ride and cut it short. Passengers and parts are carried by their distance from the lift, which
 * hold() measures before a move and carry() applies after it.
 */
#include "game/core/actors/simplelift.h"

#include "game/core/actors/actor.h"
#include "game/core/level.h"
#include "stage/log.h"

#include <algorithm>

using stage::Point, stage::Story, stage::Wait;

// The clips are taken by value because the story goes on after the call has returned, when a
// reference could be dangling. It ends with the slowest clip.
static Story moveGate(std::vector<stage::Clip*> clips, LiftGate::Frames frames, bool seenAfter) {
    std::vector<Story> moves;
    for (auto* clip : clips) {
        clip->visible = true;
        moves.emplace_back(played(clip, frames.from, frames.to));
    }
    co_await stage::allOf(std::move(moves));
    for (auto* clip : clips) clip->visible = seenAfter;
}

LiftGate LiftGate::ofClips(const std::vector<stage::Clip*>& clips, Frames closing, Frames opening, bool seenOpen) {
    // The gate is taken to be open at first, so clips that are seen only while closed start
    // hidden.
    for (auto* clip : clips) clip->visible = seenOpen;
    return {.close = [=] { return moveGate(clips, closing, true); },
            .open = [=] { return moveGate(clips, opening, seenOpen); }};
}

SimpleLift::SimpleLift(stage::Container* layer, LiftData data)
    : GameObject(layer), data_(std::move(data)), inside_(make<stage::Container>()) {
    signals.setState("move_state", "wait");
}

const Point* SimpleLift::find(const std::string& name) const {
    const auto found = std::ranges::find(data_.stations, name, &LiftStation::name);
    if (found != data_.stations.end()) return &found->at;
    stage::report("lift", "there's no station \"" + name + "\"");
    return nullptr;
}

void SimpleLift::addGate(const LiftGate& gate, const std::string& station) {
    for (const auto& [name, at] : data_.stations)
        if (station.empty() || station == name) gates_[name].push_back(gate);
    // For an unknown name no gate was added above; this call only reports it.
    if (!station.empty()) find(station);
}

// Rides.

void SimpleLift::setOnStation(const std::string& name) {
    const Point* at = find(name);
    if (!at) return;
    // Has to come before the move, since the shifts are measured from the old position.
    hold();
    setPosition(*at);
    carry();
    if (!moving()) return arrive(name);
    // ride() reads target_ again after the glide, so it opens the gates of this station and calls
    // arrive() for it.
    target_ = name;
    glide_.stop();
    if (landed_) landed_();
}

void SimpleLift::arrive(const std::string& name) {
    signals.dispatchSignal("set_on_station", name);
    signals.setState("station_name", name);
}

Wait SimpleLift::moveToStation(const std::string& name) {
    return Wait([this, name](stage::Owner&, stage::Resume resume) {
        // An unknown station lets the story go on at once, after find() has reported it.
        if (!moving() && !find(name)) return resume();
        waiting_.push_back(resume);
        if (moving()) return;
        target_ = name;
        signals.setState("move_state", "move");
        level().owner.play(ride());
    });
}

const LiftSound* SimpleLift::soundOf(const LiftRide& ride) const {
    const LiftSound* back = nullptr;
    for (const LiftSound& sound : data_.sounds) {
        if (sound.from == ride.from && sound.to == ride.to) return &sound;
        // Only a second choice: with one sound for "down" to "up", a ride from "up" to "down" gets
        // it too, but an exact match further on in the list still wins.
        if (sound.from == ride.to && sound.to == ride.from) back = &sound;
    }
    return back;
}

Story SimpleLift::ride() {
    for (const auto& gate : gates_[station()]) co_await gate.close();
    if (data_.pause > 0) co_await stage::seconds(data_.pause);

    // The time is in seconds: 300 pixels at a speed of 150 take 2.
    LiftRide ride{station(), target_, distance(position(), *find(target_)) / data_.speed};
    if (const auto* sound = soundOf(ride)) playSceneSound(sound->key);
    signals.dispatchSignal("move_start", ride);
    co_await glide(ride);

    const auto& gates = gates_[target_];
    if (!gates.empty() && data_.pause > 0) co_await stage::seconds(data_.pause);
    for (const auto& gate : gates) co_await gate.open();

    // setOnStation() may have changed the target on the way.
    ride.to = target_;
    // The list is emptied and the state set to "wait" before anybody resumes, so a story that asks
    // for the next ride at once really starts one and waits in a fresh list.
    const auto waiting = std::exchange(waiting_, {});
    signals.setState("move_state", "wait");
    signals.dispatchSignal("move_end", ride);
    arrive(ride.to);
    for (const auto& resume : waiting) resume();
}

Wait SimpleLift::glide(const LiftRide& ride) {
    return Wait([this, time = ride.time](stage::Owner& owner, stage::Resume resume) {
        // A walk of his own would pull the passenger away from the place where carry() puts him.
        for (const auto& [passenger, home, shift] : passengers_)
            if (auto* actor = dynamic_cast<Actor*>(passenger); actor && actor->moving()) actor->move.stop();
        hold();
        landed_ = resume;
        const Point target = *find(target_);
        glide_ = owner.tween(*this, time, {.x = target.x, .y = target.y, .style = data_.transition}, resume);
        glide_.onUpdate([this] { carry(); });
    });
}

void SimpleLift::hold() {
    // With the lift at (100, 500) and a passenger at (160, 480) the shift is (60, -20); when the
    // lift has come to (100, 200), carry() puts him at (160, 180).
    for (auto* list : {&passengers_, &parts_})
        for (Carried& carried : *list) carried.shift = carried.object->position() - position();
}

void SimpleLift::carry() {
    inside_->setPosition(Point{} - position());
    for (const auto* list : {&passengers_, &parts_})
        for (const Carried& carried : *list) carried.object->setPosition(position() + carried.shift);
}

// Passengers.

Story SimpleLift::walk(LiftPlace one, LiftPlace other) {
    std::vector<Story> walks;
    for (const auto& [who, at, speed] : {one, other}) {
        if (!who) continue;
        who->move.pursuit(nullptr);
        walks.emplace_back(who->walk(position() + at, {.speed = speed > 0 ? speed : level().heroSpeed}));
    }
    co_await stage::allOf(std::move(walks));
}

Story SimpleLift::board(LiftPlace one, LiftPlace other) {
    co_await stage::until([this] { return !moving(); });
    co_await walk(one, other);
    for (const auto& [who, at, speed] : {one, other}) {
        if (!who) continue;
        who->setPosition(position() + at);  // also if he was held up
        addPassenger(who);
    }
}

Story SimpleLift::leave(LiftPlace one, LiftPlace other) {
    co_await stage::until([this] { return !moving(); });
    while (!passengers_.empty()) removePassenger(passengers_.front().object);
    // Nobody is carried by now, so the walkers no longer depend on what the lift does.
    co_await walk(one, other);
}

void SimpleLift::addPassenger(stage::DisplayObject* passenger) {
    if (isPassenger(passenger)) return;
    // The parent is noted before adopt() changes it, for the way back.
    passengers_.push_back({passenger, passenger->parent(), passenger->position() - position()});
    auto* actor = dynamic_cast<Actor*>(passenger);
    if (actor) actor->move.pursuit(nullptr);
    if (!data_.seenInside) return;
    inside_->setPosition(Point{} - position());
    add(inside_)->adopt(passenger);
    if (actor) level().layersManager.addSortObject(inside_, actor, actor->footShiftY);
}

void SimpleLift::removePassenger(stage::DisplayObject* passenger, stage::Container* layer) {
    const auto found = std::ranges::find(passengers_, passenger, &Carried::object);
    if (found == passengers_.end()) return;
    // Has to be read before erase() makes the iterator invalid.
    if (!layer) layer = found->home;
    passengers_.erase(found);
    level().layersManager.removeSortObject(inside_, passenger);
    if (layer && layer != passenger->parent()) layer->adopt(passenger);
}

bool SimpleLift::isPassenger(const stage::DisplayObject* passenger) const {
    return std::ranges::find(passengers_, passenger, &Carried::object) != passengers_.end();
}
