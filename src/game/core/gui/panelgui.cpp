/*
 * Stands at the top of the scene and plays the flight of a bonus icon when a secret is unlocked.
 * The icon is made in init(), which has to run before the first flight, and is reused for each
 * one.
 */
#include "game/core/gui/panelgui.h"

#include "engine/assets.h"
#include "engine/util.h"
#include "game/core/level.h"

static constexpr stage::Point place{960, 40};
static constexpr stage::Point settingsButton{-925, 0};
static constexpr double wobble = 15 * Util::TO_RADIANS;

PanelGUI::PanelGUI(stage::Container* layer) {
    layer->add(this);
    setPosition(place);
}

void PanelGUI::init() {
    imgBonus_ = add(level().assetsManager.getSysImage("bonus_icon"));
    imgBonus_->centrePivot();
    imgBonus_->visible = imgBonus_->touchable = false;
}

void PanelGUI::showSecretUnlockAnim(const std::string&) {
    level().owner.play(flyBonus());
}

/// The bonus falls into view and leaves into the settings button, behind which the menu keeps it.
stage::Story PanelGUI::flyBonus() {
    // The last flight left the icon small, turned, transparent and over at the settings button, so
    // everything is set back first.
    imgBonus_->visible = true;
    imgBonus_->alpha = 0;
    imgBonus_->rotation = 0;
    imgBonus_->setScale(1.8);
    imgBonus_->setPosition(0, -100);
    co_await tweened(imgBonus_, 14 / 30.0, {.y = 20, .scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::outBack});
    // The delay of 1 keeps the bonus in view before it swings back to gather way for the flight.
    co_await tweened(
        imgBonus_, 5 / 30.0,
        {.x = 30, .y = 35, .scaleX = 1.1, .scaleY = 1.1, .rotation = wobble, .delay = 1, .style = ease::out});
    co_await tweened(imgBonus_, 14 / 30.0,
                     {.x = settingsButton.x,
                      .y = settingsButton.y,
                      .scaleX = 0.4,
                      .scaleY = 0.4,
                      .rotation = -wobble,
                      .alpha = 0,
                      .style = ease::inOut});
    imgBonus_->visible = false;
}
