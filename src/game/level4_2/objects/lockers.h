#pragma once

#include "game/core/gui/closeup.h"
#include "stage/clip.h"

#include <array>
#include <vector>

class Location;
class LockerConsole;

/// A wall of lockers. Four of them open by a code of four symbols, one at a time, and one holds the gas mask. A small
/// copy in the room shows the same.
class Lockers : public CloseUp {
public:
    explicit Lockers(Location& room);

    /// The gas mask went into the inventory, as "gasmask".
    bool maskTaken() const { return maskTaken_; }

private:
    struct Plan;
    struct Locker {
        const Plan& plan;
        std::array<stage::Clip*, 2> contents, doors;  ///< here and in the room
        enum { closed, opening, open, closing } state = closed;
    };
    static const Plan plans[];

    void addLocker(const Plan& plan, const std::array<stage::Container*, 2>& walls);
    void tryCode();
    stage::Story open(Locker& locker);
    stage::Story close(Locker& locker);
    void press(Locker& locker);
    void use(const Locker& locker);

    LockerConsole* console_;
    std::vector<Locker> lockers_;
    Locker* open_ = nullptr;
    bool maskTaken_ = false;
};
