#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <map>
#include <set>
#include <string>

class RelativeSound;

/// The magnet crane. It runs to and fro between two heaps, lifts what lies there and lets it fall. All that costs
/// energy, which comes back while the crane rests.
class MagnetCrane : public stage::Container {
public:
    enum Stop { left, right };
    enum class Load { none, trash, card, bomb };

    explicit MagnetCrane(stage::Container* layer);

    /// Comes into the yard.
    void arrive();

    /// What the crane can't do now, or has no energy for, it doesn't do.
    enum class Reply { obeys, cannot, isTired };
    Reply moveTo(Stop stop);
    Reply pickUp();
    Reply drop();

    bool isBusy() const { return state_ != State::rests; }
    /// Has rested enough for whatever it can do with its load.
    bool isReady() const;
    /// On its way from one heap to the other.
    bool rides() const { return state_ == State::rides; }
    double energy() const { return energy_; }  ///< 0 to 100

    Load heaps[2] = {Load::trash, Load::bomb};  ///< what lies on top
    /// Waits until this load has fallen and lies there.
    stage::Wait dropped(Load load) const;

private:
    enum class State { parked, rests, rides, works };

    void play(const std::string& sound);
    void begin(State state, stage::Story action);
    Reply obey(double cost, State state, stage::Story action);
    void update();

    stage::Story ride(Stop stop, double speed);
    stage::Story lift(Load load);
    stage::Story letGo();

    State state_ = State::parked;
    Stop stop_ = right;
    Load load_ = Load::none;
    std::set<Load> fallen_;  ///< what was dropped
    double energy_;
    stage::Clip* pull_;
    std::map<std::string, RelativeSound*> sounds_;
};
