#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <vector>

/// The dark spirit in the tree. Each puzzle that's solved weakens it and cracks its shield; then a ball drives it out.
class DarkSpirit {
public:
    explicit DarkSpirit(stage::Clip* eyes);

    void appear();
    /// A ball on the shield. A spirit that's busy takes no notice.
    void hit(stage::Point at);
    void damage();
    bool weak() const { return power_ == 0; }  ///< the next ball drives it out
    void leave() { driven_ = gone_ = true; }
    bool driven() const { return driven_; }  ///< from the ball that does it
    bool gone() const { return gone_; }

private:
    stage::Story idle();
    stage::Story block();
    stage::Story suffer();
    stage::Story vanish();
    stage::Story showShield();

    static constexpr int strength = 4;

    stage::Clip* const eyes_;
    stage::Container* const shield_;
    std::vector<stage::Clip*> shields_;  ///< whole, then with more and more cracks
    stage::Clip* const spark_;
    int power_ = strength;
    int suffers_ = 0;
    bool shieldShows_ = false;
    bool driven_ = false, gone_ = false;
};
