/*
 * Builds the map of levels from levelsList, with a marker for each, dots between them and a
 * preview of the selected one. activate() sets from the game data what is visible and selects the
 * current level without animation; opened() then shows the preview's sticker. Clicks change the
 * selection with animation. The selected name links the parts: selectLevel() writes it, and
 * toLevel() reads it to start the level and close the overlay.
 */
#include "app/menu/settings/sheetlevels.h"

#include "app/core/gui/simplebutton.h"
#include "app/menu/app.h"
#include "app/menu/screens/screengame.h"
#include "app/menu/screens/screenmainmenu.h"
#include "app/menu/settings/levelpreview.h"
#include "app/menu/settings/panelsettings.h"
#include "app/menu/settings/panelsheets.h"
#include "connect/level.h"

#include <algorithm>

namespace menu {

static constexpr stage::Point previewPlace{-484, -236};
// Rows match levelsList by index, so a new level needs its row at the same place; one missing at
// the end would get default points without an error. The last row has no dot because no marker
// follows.
struct Place {
    stage::Point marker, dot;
};
// In the order of the levels.
static constexpr Place places[levelsList.size()] = {
    {{-514.9, 85.8}, {-464.45, 116.55}},  {{-412.95, 144.75}, {-357.45, 134.55}},
    {{-306.75, 103.8}, {-304.45, 51.5}},  {{-304.75, -9.2}, {-245.95, -25.5}},
    {{-181.35, -22.15}, {-131.5, -48.5}}, {{-87.35, -92.2}, {-16.05, -93.5}},
    {{48, -97.35}, {118.6, -82.5}},       {{173.3, -53.2}, {245.45, -39.5}},
    {{307.85, -22.15}, {316.6, 43.5}},    {{274.65, 85.8}, {223.45, 100.55}},
    {{165.15, 96.8}, {104.5, 100.55}},    {{32.65, 73.85}, {-26.05, 109.55}},
    {{-71.35, 146.85}, {-76.45, 206.05}}, {{-61.35, 263.4}, {-51.45, 314.5}},
    {{-36, 360.4}, {15.95, 353.55}},      {{68, 351.3}, {113.6, 328.55}},
    {{154.65, 289.4}, {198.45, 289.5}},   {{259.15, 273.85}, {302.45, 248.55}},
    {{343.6, 198.8}, {403.45, 181.05}},   {{466.6, 174.85}, {509.45, 229.05}},
    {{542.6, 273.85}, {583.9, 324.55}},   {{625.6, 350.3}, {}},
};
static constexpr double selectedScale = 1.1, selectTime = 0.3;
static constexpr double playDelay = 0.2;

SheetLevels::SheetLevels() : BaseSheet("sheet_levels", "panel_levels/map") {
    const std::string folder = "panel_levels/levels_buttons/level";
    for (std::size_t i = 0; i < levelsList.size(); ++i) {
        const std::string levelName(levelsList[i]);
        // Pictures are numbered by position, not by the level's name: "level2_1" stands third and
        // uses the pictures of number 3.
        const std::string number = std::to_string(i + 1);
        auto* marker = add(make<stage::Container>());
        marker->name = levelName;
        marker->setPosition(places[i].marker);
        marker->add(image(folder + number + "_g"));
        auto* bright = marker->add(image(folder + number));
        useHandCursor(*marker);
        Util::setOnClick(*marker, [this, levelName] { selectLevel(levelName); });

        stage::Image* dot = nullptr;
        if (i + 1 < levelsList.size()) {
            dot = add(image(folder + "_dot"));
            dot->setPosition(places[i].dot);
        }
        levels_.push_back({levelName, marker, bright, dot});
    }
    levelPreview_ = add(make<LevelPreview>(*this));
    levelPreview_->setPosition(previewPlace);
}

// The preview has to be at rest too, so a change of photo also holds up closing and switching.
bool SheetLevels::isChangeStateAvaiable() const {
    return BaseSheet::isChangeStateAvaiable() && levelPreview_->isWait();
}

void SheetLevels::activate() {
    levelPreview_->hideSticker();
    // Those completed and the one after the last of them.
    const auto& completed = app().gameData.levelsCompleted;
    // With level1 and level2 completed, level2_1 is added: three markers are visible, and the dots
    // after the first two. With nothing completed, only the first marker is. Completed names have
    // to be in levelsList, as the search result is used directly.
    std::vector<std::string_view> shown(completed.begin(), completed.end());
    if (shown.empty())
        shown.push_back(levelsList.front());
    else if (shown.back() != levelsList.back())
        shown.push_back(*(std::ranges::find(levelsList, shown.back()) + 1));

    for (LevelNum& level : levels_) {
        level.marker->visible = std::ranges::count(shown, level.name) > 0;
        // The last visible marker gets no dot, since the next one isn't shown.
        if (level.dot) level.dot->visible = std::count(shown.begin(), shown.end() - 1, level.name) > 0;
        level.select(false, true);
    }
    // Without clearing, selectLevel() would return early when the current level is the one
    // selected before, and leave its marker unselected.
    levelName_.clear();
    selectLevel(app().gameData.currentLevel, true);
}

void SheetLevels::opened() {
    levelPreview_->showSticker();
}

void SheetLevels::selectLevel(const std::string& levelName, bool isHard) {
    if (levelName == levelName_) return;
    // Only the old and the new selection change; the other markers are left alone.
    for (LevelNum& level : levels_)
        if (level.name == levelName || level.name == levelName_) level.select(level.name == levelName, isHard);
    levelName_ = levelName;
    if (isHard)
        levelPreview_->setPreview(levelName);
    else
        levelPreview_->selectPreview(levelName);
}

void SheetLevels::LevelNum::select(bool selected, bool isHard) {
    // A growth still under way would go on changing the scale against the new one.
    growing.stop();
    const double scale = selected ? selectedScale : 1, alpha = selected ? 1 : 0;
    if (isHard) {
        marker->setScale(scale);
        bright->alpha = alpha;
        return;
    }
    growing = app().owner.tween(*marker, selectTime, {.scaleX = scale, .scaleY = scale, .style = ease::outBack});
    app().owner.tween(*bright, selectTime, {.alpha = alpha, .style = ease::out});
}

// The wait covers the preview as well, as it is part of the sheets' rest. It also ends when this
// sheet leaves the top, and then nothing is started. The name is read after the wait, so a
// selection made meanwhile counts. With neither screen on show, the overlay stays open.
stage::Story SheetLevels::toLevel() {
    co_await stage::seconds(playDelay);
    co_await stage::until([this] { return !isOnTop() || app().panelSettings->panelSheets->isChangeStateAvaiable(); });
    if (!isOnTop()) co_return;
    if (app().screenMainMenu->is("show"))
        app().play(app().screenMainMenu->toGame(levelName_));
    else if (app().screenGame->is("show"))
        app().play(app().screenGame->changeLevel(levelName_));
    else
        co_return;
    app().panelSettings->close();
}

}  // namespace menu
