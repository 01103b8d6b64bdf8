#include "game/core/gui/closeup.h"

#include "game/core/actors/area.h"
#include "game/core/level.h"

static constexpr double moveTime = 0.6;
static constexpr double shadeWidth = 3840, shadeHeight = 2160;

CloseUp::CloseUp(stage::Container* layer, const Look& look) : look_(look) {
    signals.setState("state", "hide");
    layer->add(this);
    setPosition(look_.place + look_.hiddenShift);
    setScale(look_.hiddenScale);
    alpha = 0;
    visible = false;

    auto* shade = add(make<stage::Quad>(shadeWidth, shadeHeight, 0));
    shade->centrePivot();
    shade->alpha = look_.shadeAlpha;
    auto* beside = Area::createRectArea(this, shadeWidth, shadeHeight, 0, 0, "exit_minigame",
                                        [this] { level().owner.play(hide()); });
    beside->setCheckEnableFunction([this] { return is("show"); });
}

stage::Story CloseUp::show() {
    if (!is("hide")) co_return;
    signals.setState("state", "to_show");
    visible = true;
    if (!look_.showSound.empty()) playSceneSound(look_.showSound);
    co_await tweened(
        this, moveTime,
        {.x = look_.place.x, .y = look_.place.y, .scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::out});
    signals.setState("state", "show");
}

stage::Story CloseUp::hide() {
    if (!is("show")) co_return;
    signals.setState("state", "to_hide");
    if (!look_.hideSound.empty()) playSceneSound(look_.hideSound);
    const stage::Point aside = look_.place + look_.hiddenShift;
    co_await tweened(this, moveTime,
                     {.x = aside.x,
                      .y = aside.y,
                      .scaleX = look_.hiddenScale,
                      .scaleY = look_.hiddenScale,
                      .alpha = 0,
                      .style = ease::out});
    visible = false;
    signals.setState("state", "hide");
}
