#pragma once

#include "stage/clock.h"
#include "stage/display.h"

#include <string>

class AssetsManager;

namespace menu {

/// All pictures of the title scene.
inline constexpr const char* splashAtlas = "splash_screen_texture_atlas";

/// The sphere that floats over the obelisk with a picture of the level with which the game goes on.
class SplashScreenLevelSphere : public stage::Container {
public:
    SplashScreenLevelSphere(stage::Owner& owner, AssetsManager& assets, const std::string& levelName);

    void out();  ///< it flies away

private:
    void update();

    stage::Owner& owner_;
    stage::TweenRef coming_;
    double time_ = 0;
    bool leaving_ = false;
};

}  // namespace menu
