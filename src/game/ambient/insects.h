#pragma once

#include "stage/clip.h"

#include <optional>

/// Where the clip of a perched insect changes from one thing to the next.
struct ButterflyData {
    int frameSitEnd = 200;  ///< the flight follows, up to the clip's end
    double activateDistance = 150;
};

/// Flies up whenever the hero is near, and settles again.
class Butterfly {
public:
    /// The hero's distance counts from `position`, or else from where the clip is now.
    explicit Butterfly(stage::Clip* mc, const ButterflyData& data = {}, std::optional<stage::Point> position = {});

private:
    void update();

    stage::Clip* mc_;
    const ButterflyData data_;
    const stage::Point position_;
    bool flying_ = false;
};

struct DragonflyData {
    int frameSitEnd = 100;
    int frameFlyOutEnd = 128;  ///< the way back follows, up to the clip's end
    double flyOutDistance = 150;
    double flyInDistance = 300;
};

/// Flies off when the hero comes near, and comes back when he has gone.
class Dragonfly {
public:
    explicit Dragonfly(stage::Clip* mc, const DragonflyData& data = {}, std::optional<stage::Point> position = {});

private:
    enum class State { sit, flyOut, waitOut, flyIn };
    void update();

    stage::Clip* mc_;
    const DragonflyData data_;
    const stage::Point position_;
    State state_ = State::sit;
};
