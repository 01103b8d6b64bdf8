/*
 * Stacks a glow, a picture of the level and a looping clip of runes in one container and moves
 * them as a whole. The constructor starts the arrival tween and registers update() for every tick;
 * update() then bobs the sphere from the end of that tween until out() sends it upwards and fades
 * it. Since the tweens and update() both write y, coming_ and leaving_ settle whose turn it is.
 */
#include "app/menu/screens/splashscreenlevelsphere.h"

#include "engine/assets.h"

#include <cmath>

namespace menu {

static constexpr stage::Point normalPosition{-14, -102};
static constexpr double pictureScale = 0.75, pictureAlpha = 0.7;
static constexpr stage::Point runesPivot{275, 200};

static constexpr double comesFrom = 60, comingTime = 0.9, firstScale = 0.4;  // from below
static constexpr double leavesTo = -250, leavingTime = 1.2, lastScale = 0.8;
static constexpr double bobbing = 10, bobbingStep = 0.01;  // pixels, radians a tick

SplashScreenLevelSphere::SplashScreenLevelSphere(stage::Owner& owner, AssetsManager& assets,
                                                 const std::string& levelName)
    : owner_(owner) {
    name = "level_sphere";
    add(assets.getImage("levels_inmenu/light", splashAtlas))->centrePivot();
    auto* picture = add(assets.getImage("levels_inmenu/" + levelName, splashAtlas));
    picture->centrePivot();
    picture->setScale(pictureScale);
    picture->alpha = pictureAlpha;
    auto* runes = add(assets.getGafMovieClip("gaf_obelisk_runi_loop"));
    runes->setPivot(runesPivot.x, runesPivot.y);
    runes->play();

    setPosition(normalPosition + stage::Point{0, comesFrom});
    setScale(firstScale);
    alpha = 0;
    coming_ = owner.tween(*this, comingTime,
                          {.y = normalPosition.y, .scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::out});
    owner.everyTick([this] { update(); });
}

void SplashScreenLevelSphere::update() {
    // time_ stands still during the arrival, so the bob begins at sin(0) = 0, just where the tween
    // ended.
    if (leaving_ || coming_.running()) return;
    time_ += bobbingStep;
    y = normalPosition.y + bobbing * std::sin(time_);
}

void SplashScreenLevelSphere::out() {
    // Set first, or the next tick would pull y back to about -102 during the flight.
    leaving_ = true;
    owner_.tween(
        *this, leavingTime,
        {.y = normalPosition.y + leavesTo, .scaleX = lastScale, .scaleY = lastScale, .alpha = 0, .style = ease::in});
}

}  // namespace menu
