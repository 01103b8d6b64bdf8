#pragma once

#include "game/core/level.h"
#include "game/level12/objects/runerings.h"
#include "game/util/taps.h"
#include "game/util/wobble.h"

#include <array>
#include <map>
#include <vector>

/// The stone circles on the obelisk: a tap on a ring turns it by one rune. Those that come while it turns are
/// made up for in one go.
class StonePuzzle : public stage::Container {
public:
    StonePuzzle(stage::Container* layer, stage::Container* layerAreas);

    bool open = false;  ///< takes taps
    /// Whoever touches a ring feels that it's loose.
    void touched(stage::Point onStage);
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

    /// That of the circle under this point of the stage, or -1.
    int ringAt(int circle, stage::Point onStage) const;
    double fromCentre(int circle, stage::Point onStage) const;
    void loosen(int circle, stage::Point onStage);
    void wobble(int ring);
    void tap(int ring);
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
    std::array<Wobble, RuneRings::ringCount> wobbles_{};
    std::array<Taps, RuneRings::ringCount> taps_{};
    std::array<bool, RuneRings::ringCount> unread_{};
    std::vector<Lights> lights_;
    std::array<Path, RuneRings::paths.size()> paths_{};
    stage::Clip* shine_ = nullptr;
    std::array<int, 3> held_{};  ///< the ring that was pressed, of each circle
    int turning_ = 0, changing_ = 0;
    bool solved_ = false;
};
