#pragma once

#include "game/core/level.h"

/// The hero under water. He heads straight for a point, more slowly near it, and turns around before he swims back.
class Swimmer : public stage::Container {
public:
    explicit Swimmer(stage::Container* layer);

    enum Side { left, right };
    bool turning() const { return turning_; }

    /// Instead of whereto he was on his way.
    void headFor(stage::Point target) { target_ = target; }
    stage::Story swimTo(stage::Point target);
    void halt() { target_ = position(); }
    stage::Story turn(Side side);

    // At once.
    void place(stage::Point at);
    void face(Side side) { scaleX = side == left ? 1 : -1; }
    void show();
    void hide() { visible = false; }

    void carryBoot(bool boot);
    bool carriesBoot() const { return boot_; }

    std::function<void()> onBubbles;  ///< he breathes out

private:
    void update();
    void swim();
    void breathe();
    Side side() const { return scaleX > 0 ? left : right; }

    struct Look {
        stage::Clip *swimming, *turning;
    };
    Look look(const std::string& suffix, stage::Point swimPivot, stage::Point turnPivot);
    const Look plain_, withBoot_;
    const Look& look() const { return boot_ ? withBoot_ : plain_; }

    stage::Point target_;
    bool turning_ = false, boot_ = false;
    int ticksToBubbles_;
};
