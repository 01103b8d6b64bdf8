#pragma once

#include "game/core/actors/movement.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

/// Payload of the lift's "move_start" and "move_end".
struct LiftRide {
    std::string from;
    std::string to;
};

/// A platform that rides between named stations and carries its passengers along. Its bus tells "move_start" and
/// "move_end" {LiftRide}, "set_on_station" {name}, and the states "move_state" ("wait" or "move") and "station_name",
/// which changes after "move_end".
class SimpleLift : public GameObject {
public:
    explicit SimpleLift(stage::Container* layer);

    double speed = 150;

    void addStation(const std::string& name, double x, double y) { stations_[name] = {x, y}; }
    /// Must come before the first ride.
    void setOnStation(const std::string& name);
    /// Nothing happens during a ride. `then` is called when the lift stands on the station.
    void moveToStation(const std::string& name, std::function<void()> then = nullptr);

    // Who gets on or off keeps his place on the screen; without a layer he leaves the scene.
    void addPassenger(stage::DisplayObject* passenger);
    void removePassenger(stage::DisplayObject* passenger, stage::Container* layer = nullptr);
    bool isPassenger(const stage::DisplayObject* passenger) const;

protected:
    std::map<std::string, stage::Point> stations_;

private:
    ComponentMovement move_;
    std::vector<stage::DisplayObject*> passengers_;
};
