/*
 * Moves three sheets as one pile, which drops in from above and leaves the same way, and keeps
 * track of the current one. Changing it is animated, except for the first choice, when there is no
 * sheet to leave.
 */
#include "app/menu/settings/panelsheets.h"

#include "app/menu/app.h"
#include "app/menu/settings/sheetbonuses.h"
#include "app/menu/settings/sheetcredits.h"
#include "app/menu/settings/sheetlevels.h"

#include <algorithm>

namespace menu {

static constexpr stage::Point place{0, -60};
static constexpr double hiddenY = -1000;
static constexpr double moveTime = 0.4;

PanelSheets::PanelSheets() : sheets_{make<SheetLevels>(), make<SheetBonuses>(), make<SheetCredits>()} {
    setPosition(place);
    for (BaseSheet* sheet : sheets_) add(sheet);
}

bool PanelSheets::isChangeStateAvaiable() const {
    return std::ranges::all_of(sheets_, &BaseSheet::isChangeStateAvaiable);
}

// The name has to belong to one of the sheets, as the search result is used directly. currentSheet
// changes before the animation starts, so during it callers already see the new sheet.
stage::Story PanelSheets::selectSheet(std::string sheetName) {
    BaseSheet* leaving = std::exchange(currentSheet, *std::ranges::find(sheets_, sheetName, &BaseSheet::name));
    if (!leaving) {
        currentSheet->showAtOnce();
        co_return;
    }
    app().playPaperSound();
    co_await stage::all(leaving->leaveTop(), currentSheet->comeUp());
}

stage::Story PanelSheets::show() {
    for (BaseSheet* sheet : sheets_) {
        sheet->setPosition(0, hiddenY);
        sheet->rotation = BaseSheet::randomTilt();
        app().owner.tween(*sheet, moveTime, {.y = 0, .style = ease::out});
    }
    // The tweens run by themselves; waiting for the same time makes the coroutine end with them.
    co_await stage::seconds(moveTime);
}

stage::Story PanelSheets::hide() {
    for (BaseSheet* sheet : sheets_) app().owner.tween(*sheet, moveTime, {.y = hiddenY, .style = ease::inOut});
    co_await stage::seconds(moveTime);
}

}  // namespace menu
