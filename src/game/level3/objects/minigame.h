#pragma once

#include "game/level3/objects/gears.h"
#include "game/util/wobble.h"
#include "stage/display.h"

#include <deque>
#include <string>

/// A board of gears between a motor that turns and one that shall turn. The player drags gears from the tray onto free
/// points until the rotation comes through.
class Minigame : public stage::Container {
public:
    /// Boards count from 1.
    Minigame(stage::Container* layer, int number, const GearBoard& board);

    bool isSolved() const { return isSolved_; }

    /// A finger that misses a small gear by a little takes the nearest one.
    stage::DisplayObject* hitTest(stage::Point own) override;

private:
    struct Gear {
        stage::Image* image;
        stage::Point tray, set;  ///< where it waits, and where it will rest when it's let go
        double radius;
        bool held = false, turns = false;

        GearPlace place() const { return {image->position(), radius}; }
    };

    void addGears(const std::string& type, const std::vector<stage::Point>& places);
    void takeTouch(Gear& gear, const stage::Touch& touch);
    void drag(Gear& gear, stage::Point pointer);
    const stage::Point* freePoint(const Gear& gear, stage::Point pointer, double reach) const;
    void refuse(const Gear& gear, stage::Point point);
    void spreadRotation();
    void complete();

    const GearBoard& board_;
    std::deque<Gear> gears_;  ///< the two motors last
    stage::Image* refusal_;   ///< a red ring around the point where a gear doesn't fit
    stage::TweenRef refusalFades_;
    stage::Point pressedAt_;  ///< on the stage
    Wobble wobble_;           ///< of a gear that was only tapped
    bool isSolved_ = false;
};
