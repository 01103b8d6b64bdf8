#pragma once

#include "stage/clock.h"
#include "stage/display.h"

/// One ring of the lock. It turns until it's locked; its lamp shines brightly when it can be.
class Circle : public stage::Container {
public:
    /// Rings count from 0, the outermost.
    explicit Circle(int ring);

    const double lampY;  ///< from the middle down to its lamp, at rest

    bool locked() const { return locked_; }
    bool isInPosition() const;

    void lock();
    /// It spins off fast, and calms down.
    void unlock();
    /// It spins faster and faster, with its lamp lit.
    void burst();

private:
    Circle(int ring, stage::Image* picture);
    void update();
    double degrees() const;

    const double normalSpeed_;
    double speed_ = normalSpeed_;
    stage::Image* lamp_;
    bool locked_ = false;
    bool bursts_ = false;
};
