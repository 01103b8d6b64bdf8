/*
 * Holds a position to a range and places each layer in proportion to it. The position comes from
 * the setters, from tweens that call them, or from a target function that update asks; while there
 * is a target, each update overrides the other sources.
 */
#include "game/core/managers/parallax.h"

#include "game/core/level.h"

#include <algorithm>

using stage::Point;

void Parallax::addLayer(stage::DisplayObject* layer, double startX, double startY, double shiftX, double shiftY) {
    layers_.push_back({layer, {startX, startY}, {shiftX, shiftY}});
}

void Parallax::setPosition(double x, double y) {
    position_ = {std::clamp(x, range_.x, range_.right()), std::clamp(y, range_.y, range_.bottom())};
    // With a range from 0 to 1000, a start of 50 and a shift of -200, position 500 puts the layer
    // at 50 - 100 = -50.
    for (const Layer& l : layers_)
        l.layer->setPosition(l.start.x + l.shift.x * position_.x / range_.right(),
                             l.start.y + l.shift.y * position_.y / range_.bottom());
}

void Parallax::setTarget(const stage::DisplayObject* target) {
    // The object is asked anew at each update, so it must live until the target is changed.
    if (target)
        setTarget([target] { return target->position(); });
    else
        target_ = nullptr;
}

void Parallax::setTarget(std::function<Point()> target) {
    target_ = std::move(target);
    update();
}

void Parallax::update() {
    if (!target_) return;
    const Point at = target_();
    setPosition(at.x, at.y);
}

stage::TweenRef Parallax::tween(double x, double y, double seconds) {
    return level()
        .owner.tween(seconds)
        .to(stage::property<&Parallax::getX, &Parallax::setX>(*this), x)
        .to(stage::property<&Parallax::getY, &Parallax::setY>(*this), y);
}

void Parallax::move(double x, double y, double speed) {
    tween_.stop();
    // From (0, 0) to (300, 400) at speed 250 is a distance of 500, so it takes 2 seconds.
    tween_ = tween(x, y, distance(position_, {x, y}) / speed);
}

void Parallax::moveTo(double x, double y, double seconds, stage::Ease ease, std::function<void()> onComplete) {
    tween(x, y, seconds).style(ease).then(std::move(onComplete));
}
