#pragma once

#include "game/level6/objects/flaskresult.h"

/// Heats a flask while it's on. Off, it lets the flask cool slowly.
class Stove : public stage::Container {
public:
    /// 1 to 3, from the left.
    Stove(int number, FlaskResult* flask);

    void toggle();
    /// Brings the flask back to nothing within moments.
    stage::Story cool();
    void reset();
    /// What the temperature does in a frame.
    void update();

    bool isWarm() const { return temperature_ > 0; }
    std::uint32_t color() const { return flask_->color(); }

private:
    void on();
    void off();
    void setTemperature(double temperature);

    FlaskResult* const flask_;
    stage::Image *lamp_, *regulator_, *needle_;
    enum class State { off, on, cooling } state_ = State::off;
    double temperature_ = 0;
    stage::TweenRef lampTween_;
};
