/*
 * A corner button whose press ends a wait, and a story that races an opening against that wait.
 * pressed() keeps what resumes the waiter and shows the button; a click hides it again and
 * resumes. over() plays the opening under an owner of its own, so that it can be cut off in the
 * dark before setEnd runs.
 */
#include "game/core/gui/buttonskip.h"

#include "engine/util.h"
#include "game/core/gui/cutscene.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <utility>

static constexpr double normalScale = 0.8;
static constexpr double normalAlpha = 0.5;
static constexpr double hoverScale = 1.06 * normalScale;
static constexpr double hoverTime = 0.1;
static constexpr double margin = 15;
static constexpr double fadeTime = 1.5;

ButtonSkip::ButtonSkip(stage::Container* layer)
    : PopUp(layer ? layer : level().layersManager.getLayer("close_ups"),
            {.from = {.shift = {}}, .to = PopUpAway{.shift = {30, 0}}}),
      mc_(add(getGafMovieClip("gaf_skip"))) {
    name = "button_skip";
    mc_->centrePivot();
    mc_->setScale(normalScale);
    mc_->alpha = normalAlpha;
    place = {stage::designWidth - mc_->width() / 2 - margin, stage::designHeight - mc_->height() / 2 - margin};
    addTouchArea(this, 100, 70,
                 {.click =
                      [this] {
                          if (!is("show")) return;
                          setShown(false);
                          // pressed_ is emptied before the call, so a waiter that calls pressed()
                          // again at once keeps its new entry.
                          if (const auto resume = std::exchange(pressed_, {})) (*resume)();
                      },
                  .over = [this] { hover(true); },
                  .out = [this] { hover(false); }});
}

void ButtonSkip::hover(bool over) {
    const double scale = over ? hoverScale : normalScale;
    startTween(mc_, hoverTime, {.scaleX = scale, .scaleY = scale, .alpha = over ? 1 : normalAlpha, .style = ease::out});
    over ? mc_->play() : mc_->stopAt(1);
}

stage::Wait ButtonSkip::pressed() {
    return stage::Wait(
        [this](stage::Owner&, stage::Resume resume) {
            pressed_ = resume;
            setShown(true);
        },
        [this] { setShown(false); });
}

stage::Story ButtonSkip::over(stage::Story opening, std::function<void()> setEnd) {
    // Declared before the owner, so that it outlives the callback that refers to it.
    bool ended = false;
    stage::Owner scene(level().owner);
    scene.play(std::move(opening), [&ended] { ended = true; });
    int skipped = 0;
    co_await first(skipped, stage::until([&ended] { return ended; }), pressed());
    if (!skipped) co_return;

    level().fadeSounds(GlobalParametrs::AUDIO_G_GAME, {.time = fadeTime, .ease = ease::out, .volume = 0});
    co_await tweened(level().screenBlackOver, fadeTime, {.alpha = 1, .style = ease::inOut});
    // The opening has to end before setEnd, else it could go on changing what setEnd puts in
    // place.
    scene.end();
    // The opening may have been cut off during a cutscene, with the level's own groups silent.
    hearLevel(0);
    setEnd();
    level().fadeSounds(GlobalParametrs::AUDIO_G_GAME, {.time = fadeTime, .ease = ease::out, .volume = 1});
    co_await tweened(level().screenBlackOver, fadeTime, {.alpha = 0, .style = ease::inOut});
}
