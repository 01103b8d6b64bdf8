#include "game/core/actors/simplelift.h"

#include <algorithm>

SimpleLift::SimpleLift(stage::Container* layer) : GameObject(layer) {
    move_.init("move", *this);
    move_.signals.addSignalListener("move_start", [this] { signals.setState("move_state", "move"); });
    move_.signals.addSignalListener("move_end", [this] { signals.setState("move_state", "wait"); });
    signals.setState("move_state", "wait");
}

void SimpleLift::setOnStation(const std::string& name) {
    setPosition(stations_.at(name));
    signals.dispatchSignal("set_on_station", name);
    signals.setState("station_name", name);
}

void SimpleLift::moveToStation(const std::string& name, std::function<void()> then) {
    if (move_.signals.getState("state") != "wait") return;
    const LiftRide ride{signals.getState("station_name"), name};
    move_.to(stations_.at(name), {.speed = speed, .transition = ease::inOut}, [this, ride, then = std::move(then)] {
        signals.dispatchSignal("move_end", ride);
        setOnStation(ride.to);
        if (then) then();
    });
    signals.dispatchSignal("move_start", ride);
}

void SimpleLift::addPassenger(stage::DisplayObject* passenger) {
    if (!isPassenger(passenger)) passengers_.push_back(passenger);
    adopt(passenger);
}

void SimpleLift::removePassenger(stage::DisplayObject* passenger, stage::Container* layer) {
    if (!std::erase(passengers_, passenger)) return;
    if (layer)
        layer->adopt(passenger);
    else
        passenger->removeFromParent();
}

bool SimpleLift::isPassenger(const stage::DisplayObject* passenger) const {
    return std::find(passengers_.begin(), passengers_.end(), passenger) != passengers_.end();
}
