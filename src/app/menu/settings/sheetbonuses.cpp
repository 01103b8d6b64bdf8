/*
 * Puts a cover with a click action over each of nine places, and sets from the game data which
 * covers are seen and which can be touched.
 */
#include "app/menu/settings/sheetbonuses.h"

#include "app/core/gui/simplebutton.h"
#include "app/menu/app.h"
#include "app/menu/settings/panelbonusbig.h"

namespace menu {

struct Place {
    std::string_view secret;
    stage::Point at;
};
static constexpr Place places[] = {
    {"med_bot", {-482, -236}},      {"robo_hand", {-138, -279}}, {"duck", {209, -236}},
    {"strange_thing", {525, -157}}, {"robots_note", {-488, 35}}, {"flower", {-135, 1}},
    {"travnica_bag", {215, 35}},    {"flask", {-429, 275}},      {"shell", {-46, 270}},
};

SheetBonuses::SheetBonuses() : BaseSheet("sheet_bonuses", "panel_bonuses/bonus") {
    // The map's keys are views into the constant table, so they stay valid as long as the sheet
    // lives.
    for (const auto& [secret, at] : places) {
        auto* cover = covers_[secret] = add(image("panel_bonuses/bonus_" + std::string(secret) + "_over"));
        cover->name = secret;
        cover->setPosition(at);
        useHandCursor(*cover);
        Util::setOnClick(*cover, [secret = std::string(secret)] {
            app().playPaperSound();
            app().play(app().panelBonusBig->open(secret));
        });
    }
}

// An open big picture counts as movement, which keeps the overlay from closing or switching sheets
// beneath it.
bool SheetBonuses::isChangeStateAvaiable() const {
    return BaseSheet::isChangeStateAvaiable() && app().panelBonusBig->is("hide");
}

void SheetBonuses::activate() {
    for (const auto& [secret, cover] : covers_) {
        const bool found = app().gameData.isSecretUnlocked(secret);
        // The cover of a found secret turns transparent but stays in place, because it is what
        // takes the click that opens the picture.
        cover->alpha = found ? 0 : 1;
        cover->touchable = found;
    }
}

}  // namespace menu
