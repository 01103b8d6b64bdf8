#include "game/core/managers/camera.h"

#include "game/core/level.h"

using stage::Point;

static constexpr Point centre{stage::designWidth / 2, stage::designHeight / 2};

Camera::Camera(stage::Container* layer, double minX, double minY, double maxX, double maxY, double scaleX,
               double scaleY)
    : layer_(layer),
      layerScaleContainer_(make<stage::Container>()),
      min_(Point{minX, minY} + centre),
      max_(Point{maxX, maxY} - centre) {
    auto* buffer = make<stage::Container>();
    if (stage::Container* parent = layer->parent())
        parent->insert(layerScaleContainer_, static_cast<std::size_t>(parent->indexOf(layer)));
    layerScaleContainer_->add(buffer);
    buffer->add(layer);
    buffer->setPosition(Point{} - centre);
    layerScaleContainer_->setPosition(centre);
    setScale(scaleX, scaleY);
    setPosition(minX, minY);
}

void Camera::setPosition(double x, double y) {
    position_ = {x, y};
    // The upper bound wins where the scene is smaller than the screen.
    if (isMinMaxPosProtect) {
        x = std::min(std::max(x, min_.x), max_.x);
        y = std::min(std::max(y, min_.y), max_.y);
    }
    layer_->setPosition(centre - Point{x, y});
}

void Camera::move(double x, double y, double speed, std::function<void()> onComplete, stage::Ease transition) {
    move_.stop();
    move_ = level().owner.tween(distance(position_, {x, y}) / speed);
    move_.to(stage::property<&Camera::getX, &Camera::setX>(*this), x)
        .to(stage::property<&Camera::getY, &Camera::setY>(*this), y)
        .style(transition)
        .then(std::move(onComplete));
}

void Camera::setToTarget(const std::string& key) {
    const Point target = targets_.at(key);
    setPosition(target.x, target.y);
}

void Camera::moveToTarget(const std::string& key, double speed, std::function<void()> onComplete,
                          stage::Ease transition) {
    const Point target = targets_.at(key);
    move(target.x, target.y, speed, std::move(onComplete), transition);
}

void Camera::scaleTo(double scaleX, double scaleY, const Zooming& zooming, std::function<void()> onComplete) {
    scale_.stop();
    if (zooming.shift) {
        const Point at = centre - *zooming.shift;
        startTween(layerScaleContainer_, zooming.time, {.x = at.x, .y = at.y, .style = zooming.transition});
    }
    scale_ = startTween(layerScaleContainer_, zooming.time,
                        {.scaleX = scaleX, .scaleY = scaleY, .delay = zooming.delay, .style = zooming.transition},
                        std::move(onComplete));
}
