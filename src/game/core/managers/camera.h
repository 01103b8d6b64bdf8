#pragma once

#include "stage/clock.h"
#include "stage/display.h"
#include "stage/story.h"

#include <functional>
#include <map>
#include <string>

/// Scrolls and zooms the scene's layer, which it wraps in containers of its own. Moves are waits of a story, and end
/// also when another move takes their place: co_await camera->moveToTarget("up", 200). To go on meanwhile, a story says
/// play(camera->moveToTarget("up", 200)).
class Camera {
public:
    /// The bounds are those of the scene, in the layer's coordinates.
    Camera(stage::Container* layer, double minX, double minY, double maxX, double maxY, double scaleX = 1,
           double scaleY = 1);

    /// The point of the scene in the middle of the screen, as it was set.
    double getX() const { return position_.x; }
    double getY() const { return position_.y; }
    void setX(double x) { setPosition(x, position_.y); }
    void setY(double y) { setPosition(position_.x, y); }
    void setPosition(double x, double y);
    /// What is shown stays within the scene.
    bool isMinMaxPosProtect = true;

    /// At `speed` pixels a second.
    stage::Wait move(double x, double y, double speed, stage::Ease transition = ease::linear);
    void stopMove();

    void addTarget(const std::string& key, double x, double y) { targets_[key] = {x, y}; }
    /// Cuts there, which ends a move.
    void setToTarget(const std::string& key);
    stage::Wait moveToTarget(const std::string& key, double speed, stage::Ease transition = ease::linear);

    struct Zooming {
        double time;                          ///< seconds
        std::optional<stage::Point> shift{};  ///< moves the point that is zoomed at away from the middle
        stage::Ease transition = ease::linear;
        double delay = 0;  ///< of the zoom, not of the shift
    };
    stage::Wait scaleTo(double scaleX, double scaleY, const Zooming& zooming);
    void setScale(double x, double y) { layerScaleContainer_->setScale(x, y); }

private:
    const stage::Point* find(const std::string& key) const;

    stage::Container* layer_;
    stage::Container* layerScaleContainer_;
    stage::Point min_, max_;  ///< for the middle of the screen
    stage::Point position_;
    stage::TweenRef move_, scale_;
    std::function<void()> moved_, scaled_;
    std::map<std::string, stage::Point> targets_;
};
