#pragma once

#include "stage/clock.h"
#include "stage/display.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>

/// Scrolls and zooms the scene's layer, which it wraps in containers of its own.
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

    // At `speed` pixels a second.
    void move(double x, double y, double speed, std::function<void()> onComplete = nullptr,
              stage::Ease transition = ease::linear);
    void stopMove() { move_.stop(); }

    void addTarget(const std::string& key, double x, double y) { targets_[key] = {x, y}; }
    void setToTarget(const std::string& key);
    void moveToTarget(const std::string& key, double speed, std::function<void()> onComplete = nullptr,
                      stage::Ease transition = ease::linear);

    struct Zooming {
        double time;                          ///< seconds
        std::optional<stage::Point> shift{};  ///< moves the point that is zoomed at away from the middle
        stage::Ease transition = ease::linear;
        double delay = 0;  ///< of the zoom, not of the shift
    };
    void scaleTo(double scaleX, double scaleY, const Zooming& zooming, std::function<void()> onComplete = nullptr);
    double getScaleX() const { return layerScaleContainer_->scaleX; }
    double getScaleY() const { return layerScaleContainer_->scaleY; }
    void setScale(double x, double y) { layerScaleContainer_->setScale(x, y); }

private:
    stage::Container* layer_;
    stage::Container* layerScaleContainer_;
    stage::Point min_, max_;  ///< for the middle of the screen
    stage::Point position_;
    stage::TweenRef move_, scale_;
    std::map<std::string, stage::Point> targets_;
};
