#pragma once

#include "stage/clock.h"
#include "stage/display.h"

#include <functional>
#include <vector>

/// Shifts the scene's layers by different amounts while a position goes through a range, which gives the scene depth.
class Parallax {
public:
    Parallax(double x, double y, double width, double height) : range_{x, y, width, height} {}

    /// The layer goes from its start by the whole shift while the position goes from one end of the range to the other.
    /// It isn't placed before the position's next change.
    void addLayer(stage::DisplayObject* layer, double startX, double startY, double shiftX, double shiftY);

    // The position is held to the range.
    double getX() const { return position_.x; }
    double getY() const { return position_.y; }
    void setX(double x) { setPosition(x, position_.y); }
    void setY(double y) { setPosition(position_.x, y); }
    void setPosition(double x, double y);

    /// Follows an object, or a point that a function tells, from now on; null ends it.
    void setTarget(const stage::DisplayObject* target);
    void setTarget(std::function<stage::Point()> target);
    /// Once a frame, by the level.
    void update();

    void move(double x, double y, double speed);
    void stopMove() { tween_.stop(); }
    /// Not ended by stopMove.
    void moveTo(double x, double y, double seconds, stage::Ease ease = ease::linear,
                std::function<void()> onComplete = nullptr);

private:
    struct Layer {
        stage::DisplayObject* layer;
        stage::Point start, shift;
    };
    stage::TweenRef tween(double x, double y, double seconds);

    stage::Rect range_;
    stage::Point position_;
    std::vector<Layer> layers_;
    std::function<stage::Point()> target_;
    stage::TweenRef tween_;
};
