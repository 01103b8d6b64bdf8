/*
 * Opens and closes the settings overlay with coroutines: the background darkens first and the
 * three panels follow together, and on closing the panels start to leave before the background
 * clears. Meanwhile the level's sound and the menu's music fade in opposite directions. The game
 * screen passes word of these steps to the level. Both close() and switchSheet() do nothing while
 * the sheets are not at rest.
 */
#include "app/menu/settings/panelsettings.h"

#include "app/menu/app.h"
#include "app/menu/screens/screengame.h"
#include "app/menu/settings/panelbonusbig.h"
#include "app/menu/settings/panelbuttons.h"
#include "app/menu/settings/panelbuttonssys.h"
#include "app/menu/settings/panelsheets.h"

namespace menu {

static constexpr double pauseBetween = 0.3;  // between the background and what lies on it
static constexpr double soundTime = 0.6, levelVolume = 0.1;

static void fadeLevelSounds(double volume) {
    if (ILevel* level = app().screenGame->level())
        level->getSignals().dispatchSignal("tween_level_audios_volume",
                                           VolumeChange{.time = soundTime, .volume = volume});
}

PanelSettings::PanelSettings()
    : panelButtons(make<PanelButtons>()),
      panelSheets(make<PanelSheets>()),
      panelButtonsSys(make<PanelButtonsSys>()),
      blackBg_(add(make<BlackOver>())),
      musicBackground_(SingleSound::create(
          app().soundManager, {.key = "tobrin_main_menu_ambient", .group = "sound_group_app_music", .volume = 0})) {
    add(panelButtons);
    add(panelSheets);
    add(panelButtonsSys);
    Util::setOnClick(*blackBg_, [this] { close(); });
    // While a big picture is open, close() refuses, because SheetBonuses is at rest only when that
    // picture is hidden. Escape then takes away just the picture, and a later press closes the
    // overlay.
    app().signals.addSignalListener("key_down", [this](const stage::KeyEvent& key) {
        if (key.keyCode != stage::key::escape || !is("show")) return;
        close();
        app().play(app().panelBonusBig->hideAnim());
    });
}

void PanelSettings::close() {
    if (panelSheets->isChangeStateAvaiable()) app().play(hideAnim());
}

stage::Story PanelSettings::show() {
    blackBg_->alpha = 0;
    app().owner.tween(*blackBg_, dimTime, {.alpha = dimness, .style = ease::out});
    if (app().screenGame->level()) {
        fadeLevelSounds(levelVolume);
        musicBackground_->play({.loops = -1});
        app().owner.tween(soundTime).to(musicBackground_->volume, 1).style(ease::inOut);
    }
    showPointer();
    // currentSheet is null until a sheet has been selected, so switchSheet() has to come before
    // the first show.
    panelSheets->currentSheet->activate();
    co_await stage::seconds(pauseBetween);
    co_await stage::all(panelSheets->showAnim(), panelButtons->showAnim(), panelButtonsSys->showAnim());
    app().screenGame->tellLevel("settings_menu_show");
    // Comes only after all three panels have arrived, unlike activate(), which prepares the sheet
    // before it is seen.
    panelSheets->currentSheet->opened();
}

stage::Story PanelSettings::hide() {
    panelSheets->touchable = panelButtons->touchable = false;  // nothing begins on what leaves
    if (app().screenGame->is("show")) fadeLevelSounds(1);
    // Stopping waits for the end of the fade, or the music would break off.
    app().owner.tween(soundTime).to(musicBackground_->volume, 0).style(ease::inOut).then([this] {
        musicBackground_->stop();
    });
    app().screenGame->tellLevel("settings_menu_hiding");
    showPointer();
    app().owner.tween(*blackBg_, dimTime, {.alpha = 0, .delay = pauseBetween, .style = ease::out});
    co_await stage::all(panelSheets->hideAnim(), panelButtons->hideAnim(), panelButtonsSys->hideAnim());
    co_await stage::seconds(pauseBetween);
    // Touch comes back only once everything has left, ready for the next show.
    panelSheets->touchable = panelButtons->touchable = true;
    app().screenGame->tellLevel("settings_menu_hide");
}

// The state goes, for example, from "sheet_levels" over "switching_to_sheet_bonuses" to
// "sheet_bonuses". The middle value is set before the first wait and turns away other calls until
// the switch is over. The name is taken by value because the coroutine may outlast the caller's
// string.
stage::Story PanelSettings::switchSheet(std::string sheetName) {
    const std::string& sheet = signals.getState("sheet");
    if (sheet == sheetName || sheet.starts_with("switching_to_") || !panelSheets->isChangeStateAvaiable()) co_return;
    signals.setState("sheet", "switching_to_" + sheetName);
    panelButtons->selectSheetButton(sheetName);
    co_await panelSheets->selectSheet(sheetName);
    signals.setState("sheet", sheetName);
}

}  // namespace menu
