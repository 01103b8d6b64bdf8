#include "game/core/gui/buttonskip.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

static constexpr double normalScale = 0.8;
static constexpr double normalAlpha = 0.5;
static constexpr double hoverScale = 1.06 * normalScale;
static constexpr double hoverTime = 0.1;
static constexpr double margin = 15;
static constexpr double slideTime = 0.6;
static constexpr double slideShift = 30;

static double cornerX(const stage::Clip& clip) {
    return stage::designWidth - clip.ownBounds().width * normalScale / 2 - margin;
}

ButtonSkip::ButtonSkip(std::function<void()> clickCallback)
    : clickCallback_(std::move(clickCallback)), mc_(add(getGafMovieClip("gaf_cursor_exit"))) {
    name = "button_skip";
    mc_->centrePivot();
    mc_->setScale(normalScale);
    mc_->alpha = normalAlpha;
    setPosition(cornerX(*mc_), stage::designHeight - mc_->height() / 2 - margin);
    addTouchArea(this, 100, 70,
                 {.click =
                      [this] {
                          if (touchable && clickCallback_) clickCallback_();
                      },
                  .over = [this] { hover(true); },
                  .out = [this] { hover(false); }});
}

void ButtonSkip::hover(bool over) {
    const double scale = over ? hoverScale : normalScale;
    startTween(mc_, hoverTime, {.scaleX = scale, .scaleY = scale, .alpha = over ? 1 : normalAlpha, .style = ease::out});
    over ? mc_->play() : mc_->stopAt(1);
}

void ButtonSkip::show(std::function<void()> clickCallback) {
    if (clickCallback) clickCallback_ = std::move(clickCallback);
    touchable = false;
    tween_.stop();
    x = cornerX(*mc_);
    tween_ = startTween(this, slideTime, {.alpha = 1, .style = ease::out}, [this] { touchable = true; });
}

void ButtonSkip::hide() {
    touchable = false;
    tween_.stop();
    tween_ = startTween(this, slideTime, {.x = x + slideShift, .alpha = 0, .style = ease::out});
}
