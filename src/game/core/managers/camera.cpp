/*
 * Scrolls a layer by moving it opposite to the camera's position, and zooms it through an outer
 * container whose origin is the middle of the screen. Moves and zooms each keep one tween and one
 * resume function of the story that waits. A new move or zoom takes both over and then resumes the
 * earlier waiter, so that no story is left hanging.
 */
#include "game/core/managers/camera.h"

#include "game/core/words.h"
#include "stage/log.h"

using stage::Point, stage::Wait;

static constexpr Point centre{stage::designWidth / 2, stage::designHeight / 2};

// The bounds are drawn in by half a screen, since the position is the point in the middle. On a
// screen 800 wide, a scene from 0 to 2000 lets x go from 400 to 1600.
Camera::Camera(stage::Container* layer, double minX, double minY, double maxX, double maxY, double scaleX,
               double scaleY)
    : layer_(layer),
      layerScaleContainer_(make<stage::Container>()),
      min_(Point{minX, minY} + centre),
      max_(Point{maxX, maxY} - centre) {
    auto* buffer = make<stage::Container>();
    // The layer's index must be read while it is still in its old parent, so the zoom container
    // takes its place there before the layer moves into the buffer.
    if (stage::Container* parent = layer->parent())
        parent->insert(layerScaleContainer_, static_cast<std::size_t>(parent->indexOf(layer)));
    layerScaleContainer_->add(buffer);
    buffer->add(layer);
    // The two offsets cancel at scale 1. At other scales the middle of the screen is the point
    // that stays put.
    buffer->setPosition(Point{} - centre);
    layerScaleContainer_->setPosition(centre);
    setScale(scaleX, scaleY);
    setPosition(minX, minY);
}

void Camera::setPosition(double x, double y) {
    // The position is kept as it was asked for, before the limits, so getX may differ from what is
    // shown.
    position_ = {x, y};
    // The upper bound wins where the scene is smaller than the screen.
    if (isMinMaxPosProtect) {
        x = std::min(std::max(x, min_.x), max_.x);
        y = std::min(std::max(y, min_.y), max_.y);
    }
    layer_->setPosition(centre - Point{x, y});
}

void Camera::stopMove() {
    move_.stop();
    // Emptied before the call, because the resumed story may start a move at once and store its
    // own function here.
    if (const auto moved = std::exchange(moved_, nullptr)) moved();
}

Wait Camera::move(double x, double y, double speed, stage::Ease transition) {
    return Wait([=, this](stage::Owner&, stage::Resume resume) {
        move_.stop();
        // The earlier waiter is resumed last, when the new tween is in place: it may itself call
        // for another move.
        const auto before = std::exchange(moved_, resume);
        move_ = levelOwner().tween(distance(position_, {x, y}) / speed);
        move_.to(stage::property<&Camera::getX, &Camera::setX>(*this), x)
            .to(stage::property<&Camera::getY, &Camera::setY>(*this), y)
            .style(transition)
            .then([this] { stopMove(); });
        if (before) before();
    });
}

const Point* Camera::find(const std::string& key) const {
    const auto target = targets_.find(key);
    if (target != targets_.end()) return &target->second;
    stage::report("camera", "there's no target \"" + key + "\"");
    return nullptr;
}

void Camera::setToTarget(const std::string& key) {
    const Point* target = find(key);
    if (!target) return;
    setPosition(target->x, target->y);
    stopMove();
}

Wait Camera::moveToTarget(const std::string& key, double speed, stage::Ease transition) {
    // An unknown key gives a move to the present position, which has no distance to cover, so the
    // story still goes on.
    const Point target = find(key) ? targets_[key] : position_;
    return move(target.x, target.y, speed, transition);
}

Wait Camera::scaleTo(double scaleX, double scaleY, const Zooming& zooming) {
    return Wait([=, this](stage::Owner&, stage::Resume resume) {
        scale_.stop();
        const auto before = std::exchange(scaled_, resume);
        if (zooming.shift) {
            // A shift of (100, 0) puts the container 100 left of the middle. This tween is
            // separate from the zoom's and starts without its delay.
            const Point at = centre - *zooming.shift;
            startTween(layerScaleContainer_, zooming.time, {.x = at.x, .y = at.y, .style = zooming.transition});
        }
        scale_ = startTween(layerScaleContainer_, zooming.time,
                            {.scaleX = scaleX, .scaleY = scaleY, .delay = zooming.delay, .style = zooming.transition},
                            [this] { std::exchange(scaled_, nullptr)(); });
        if (before) before();
    });
}
