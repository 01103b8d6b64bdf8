/*
 * Keeps a row of buttons, one for each sheet, and marks the one whose sheet is chosen. A click
 * only asks the settings panel to switch sheets; the mark changes when selectSheetButton() is
 * called with a sheet's name. That call goes to all buttons, and each works out for itself whether
 * it has to animate.
 */
#include "app/menu/settings/panelbuttons.h"

#include "app/menu/app.h"
#include "app/menu/settings/panelsettings.h"

namespace menu {

static constexpr stage::Point showPosition{0, 450}, hidePosition{0, 650};
static constexpr double areaSize = 120;
struct Place {
    const char* sheet;
    ButtonData button;
    double x;
};
// The sheet names serve as keys of buttons_ and are what switchSheet() gets, so they must match
// the names of the sheets.
static constexpr Place places[] = {
    {"sheet_bonuses", {"button_bonuses", areaSize, areaSize, "buttons/bonus_icon"}, -120},
    {"sheet_levels", {"button_levels", areaSize, areaSize, "buttons/map_icon"}, 0},
    {"sheet_credits", {"button_credits", areaSize, areaSize, "buttons/credits_icon"}, 120},
};

static constexpr double selectTime = 16.0 / 60;
static constexpr double selectedScale = 1.2;
static constexpr double dotY = 52, dotFromScale = 1.4, dotToScale = 0.4;

ButtonSheet::ButtonSheet(const ButtonData& data) : SimpleButton(data), activeDot_(add(image("buttons/active_dot"))) {
    activeDot_->y = dotY;
    activeDot_->alpha = 0;
    activeDot_->touchable = false;
}

void ButtonSheet::select(bool selected) {
    // Without this, buttons whose state stays the same would start their tweens again at every
    // switch.
    if (selected == selected_) return;
    selected_ = selected;
    // The icon grows inside what gives way under the press.
    const double scale = selected ? selectedScale : 1;
    auto& owner = app().owner;
    owner.tween(*containerContent->children().front(), selectTime,
                {.scaleX = scale, .scaleY = scale, .style = ease::inBack});
    // The dot lands, shrinking from 1.4 to 1 as it appears. When deselected it shrinks on from its
    // present size to 0.4 while it fades.
    if (selected) activeDot_->setScale(dotFromScale);
    const double dotScale = selected ? 1 : dotToScale;
    owner.tween(*activeDot_, selectTime,
                {.scaleX = dotScale,
                 .scaleY = dotScale,
                 .alpha = selected ? 1 : 0,
                 .style = selected ? ease::out : ease::inOut});
}

PanelButtons::PanelButtons() : SlidingPanel(showPosition, hidePosition) {
    for (const auto& [sheet, data, x] : places) {
        auto* button = buttons_[sheet] = add(make<ButtonSheet>(data));
        button->x = x;
        // The pointer is copied into the listener and stays valid, as it points to a string
        // literal. The settings panel is looked up at the click, so it needn't exist yet when the
        // buttons are made.
        button->signals.addSignalListener("click",
                                          [sheet = sheet] { app().play(app().panelSettings->switchSheet(sheet)); });
    }
}

void PanelButtons::selectSheetButton(const std::string& sheetName) {
    // A name without a button deselects them all.
    for (const auto& [sheet, button] : buttons_) button->select(sheet == sheetName);
}

}  // namespace menu
