#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <deque>
#include <functional>
#include <optional>
#include <vector>

/// Mushrooms that come out of the ground and hide again. The one that's hit stays, and calls others.
class Mushrooms {
public:
    Mushrooms();

    /// The one that's aimed at stands until the ball is there. A ball at the marker above them flies to the first one,
    /// which shows the player what to aim at.
    stage::Point aimed(stage::Point at);
    /// True if a mushroom was hit.
    bool hit(stage::Point at);
    bool solved() const { return solved_; }  ///< the last one has changed

private:
    struct Mushroom {
        stage::Clip* clip;
        int kind;
        stage::Point at{};
        bool seen = false;      ///< or on its way up or down
        bool standing = false;  ///< and can be hit
        bool magic = false;
        std::optional<stage::Point> ball{};  ///< where the one lands that's meant for it
    };

    void add();
    /// The first that stands and is wanted.
    Mushroom* find(std::function<bool(const Mushroom&)> wanted);
    stage::Story live(Mushroom& mushroom);
    double roomAt(stage::Point place, double factorBehind = 1) const;
    stage::Point takePlace();

    stage::Container* const layer_;
    std::deque<Mushroom> mushrooms_;
    std::vector<stage::Point> places_;  ///< that are free
    std::size_t hits_ = 0, turned_ = 0;
    bool solved_ = false;
};
