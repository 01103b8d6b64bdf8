#pragma once

#include "game/core/level.h"
#include "game/level12/objects/runerings.h"

#include <array>
#include <map>
#include <vector>

struct AbstractAction;

/// The stone circles on the obelisk: a tap on a ring turns it by one rune. Those that come while it turns are
/// made up for in one go.
class StonePuzzle : public stage::Container {
public:
    StonePuzzle(stage::Container* layer, stage::Container* layerAreas);

    bool open = false;  ///< takes taps
    /// Nothing turns, and no light is on its way.
    bool rests() const { return !turning_ && !changing_; }
    bool solved() const { return solved_; }
    /// The light of the three paths meets, whatever the rings show.
    stage::Story shine();

private:
    struct Lights {  ///< of a gate, beside the rune that it reads
        int ring, angle;
        std::array<stage::Image*, 2> dots;
    };
    struct Path {
        stage::Clip* light;
        bool lit = false;
    };

    void addCircle(int circle);
    void addRing(int ring);
    void addLights(int circle);
    void addArea(int circle, stage::Container* layer);

    void tap(int circle, const AbstractAction& action);
    stage::Story turn(int ring);
    stage::Story turnBy(int ring, int steps);
    void refuseDarkRunes(int ring);
    void fadeLights(int ring, bool on);
    stage::Story carryLight(int path);
    bool joined(int path) const;

    RuneRings runes_;
    std::array<stage::Container*, 3> circles_{};
    std::array<stage::Container*, RuneRings::ringCount> rings_{};
    std::map<const Rune*, stage::Image*> signs_;
    std::array<bool, RuneRings::ringCount> turns_{}, unread_{};
    std::array<int, RuneRings::ringCount> taps_{};  ///< that its ring hasn't followed yet
    std::vector<Lights> lights_;
    std::array<Path, RuneRings::paths.size()> paths_{};
    stage::Clip* shine_ = nullptr;
    int turning_ = 0, changing_ = 0;
    bool solved_ = false;
};
