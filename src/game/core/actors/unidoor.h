#pragma once

#include "connect/signals.h"
#include "stage/clip.h"
#include "stage/story.h"

#include <functional>
#include <string>
#include <vector>

struct LiftGate;

/// A door that opens and closes by itself for whoever comes and goes. What has begun goes to its end before anything
/// else is looked at.
class UniDoor {
public:
    struct Way {
        int from, to;                  ///< frames, backwards if `to` is the lower one
        std::function<bool()> when{};  ///< none: only on demand
        std::string sound{};           ///< of the scene
    };
    /// The clip shows the door shut.
    UniDoor(stage::Clip* door, Way opening, Way closing);

    /// State "state": "close", "opening", "open" or "closing".
    SignalsManager signals;
    bool isOpen() const { return signals.getState("state") == "open"; }  ///< all the way

    /// Whether it looks who comes and goes.
    bool byItself = true;

    // Both wait until the door stands so.
    stage::Wait open();
    stage::Wait close();

    /// For a lift's station. While the lift is away the door stays shut.
    LiftGate gate();

private:
    bool moving() const;
    void look();
    stage::Wait turned(bool open);
    stage::Story turn(bool open);

    stage::Clip* const door_;
    const Way opening_, closing_;
    struct Waiting {
        bool open;
        stage::Resume resume;
    };
    std::vector<Waiting> waiting_;
};
