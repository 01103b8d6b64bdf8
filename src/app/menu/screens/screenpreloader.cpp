/*
 * Plays the loading clip, which fades in as the black above it lifts, and lets the black fall
 * again when the screen goes.
 */
#include "app/menu/screens/screenpreloader.h"

#include "app/menu/app.h"

namespace menu {

static constexpr stage::Point clipPlace{890, 490};
static constexpr double clipFadeTime = 0.4;

ScreenPreloader::ScreenPreloader() : blackOver_(add(make<BlackOver>())) {}

stage::Story ScreenPreloader::show() {
    auto* clip = app().assetsManager.getGafMovieClip("gaf_animation_sys_loading");
    // blackOver_ has been there since the constructor, so the clip has to be inserted below it to
    // be covered.
    insert(clip, 0);
    clip->centrePivot();
    clip->setPosition(clipPlace);
    clip->play();
    clip->alpha = 0;
    app().owner.tween(*clip, clipFadeTime, {.alpha = 1, .style = ease::out});
    co_await blackOver_->lift();
}

stage::Story ScreenPreloader::hide() {
    co_await blackOver_->fall();
}

}  // namespace menu
