#pragma once

#include "game/core/actors/gameobject.h"
#include "stage/story.h"

#include <functional>
#include <map>
#include <string>
#include <vector>

class Actor;

struct LiftStation {
    std::string name;
    stage::Point at;
};

/// A sound of the scene for the ride between two stations, also for the way back unless that has its own.
struct LiftSound {
    std::string from, to, key;
};

struct LiftData {
    std::vector<LiftStation> stations{};
    double speed = 150;  ///< pixels a second
    stage::Ease transition = ease::inOut;
    double pause = 0;  ///< seconds before it sets off, and after its arrival before a gate opens
    std::vector<LiftSound> sounds{};
    /// Passengers are drawn with the lift, behind all that covers it. Otherwise they stay in their own layer, where
    /// they stand before or behind what they pass.
    bool seenInside = false;
};

/// Doors, rails or a fence at a station: they close before the lift leaves it and open when it has come.
struct LiftGate {
    std::function<stage::Story()> close, open;

    struct Frames {
        int from, to;  ///< backwards if `to` is the lower one
    };
    /// Of clips that play together; some are seen only while they are closed.
    static LiftGate ofClips(const std::vector<stage::Clip*>& clips, Frames closing, Frames opening,
                            bool seenOpen = true);
};

/// Where somebody stands in a lift or beside it, seen from the lift's position.
struct LiftPlace {
    Actor* who = nullptr;
    stage::Point at{};
    double speed = 0;  ///< 0: the hero's
};

/// Payload of the lift's "move_start" and "move_end".
struct LiftRide {
    std::string from;
    std::string to;
    double time = 0;  ///< seconds on the way
};

/// A platform that rides between named stations and carries its passengers along:
///
///     co_await lift->board({hero, {260, 95}}, {robo, {100, 20}, roboSpeed});
///     co_await lift->moveToStation("up");
///     co_await lift->leave({hero, {400, 95}});
///
/// Its bus tells "move_start" and "move_end" {LiftRide}, "set_on_station" {name}, and the states "move_state" ("wait"
/// or "move", gates included) and "station_name", which changes after "move_end".
class SimpleLift : public GameObject {
public:
    SimpleLift(stage::Container* layer, LiftData data);

    /// Without a station: at each of them.
    void addGate(const LiftGate& gate, const std::string& station = "");
    /// Something in another layer that belongs to the lift and goes with it: a fence in front, the area of a button.
    void addPart(stage::DisplayObject* part) { parts_.push_back({part}); }

    const std::vector<LiftStation>& stations() const { return data_.stations; }
    std::string station() const { return signals.getState("station_name"); }
    bool moving() const { return signals.getState("move_state") == "move"; }

    /// Puts the lift there at once, with all that it carries; a ride under way ends there.
    void setOnStation(const std::string& name);
    /// A ride, with its gates and its sound. It goes to its end whatever becomes of the story. Asked for during another
    /// ride it only waits for the end of that one.
    stage::Wait moveToStation(const std::string& name);

    /// They walk to their places side by side and are passengers from then on.
    stage::Story board(LiftPlace one, LiftPlace other = {});
    /// All get off where they stand; those who are named walk on.
    stage::Story leave(LiftPlace one = {}, LiftPlace other = {});

    // Who gets on or off keeps his place on the screen.
    void addPassenger(stage::DisplayObject* passenger);
    /// Without a layer he goes back to the one from which he came.
    void removePassenger(stage::DisplayObject* passenger, stage::Container* layer = nullptr);
    bool isPassenger(const stage::DisplayObject* passenger) const;

private:
    struct Carried {
        stage::DisplayObject* object;
        stage::Container* home = nullptr;
        stage::Point shift{};  ///< from the lift, during a ride
    };

    const stage::Point* find(const std::string& name) const;
    const LiftSound* soundOf(const LiftRide& ride) const;
    stage::Story ride();
    stage::Wait glide(const LiftRide& ride);
    stage::Story walk(LiftPlace one, LiftPlace other);
    void arrive(const std::string& name);
    void hold();
    void carry();

    const LiftData data_;
    std::map<std::string, std::vector<LiftGate>> gates_;
    std::vector<Carried> passengers_, parts_;
    stage::Container* const inside_;  ///< keeps the scene's coordinates, so that passengers are where they seem to be
    std::string target_;              ///< of the ride under way
    stage::TweenRef glide_;
    std::function<void()> landed_;
    std::vector<stage::Resume> waiting_;  ///< for the end of the ride
};
