/*
 * Runs one level at a time from its module, and moves between levels and the main menu.
 * startLevel() finds the level's folder, has the packs fetched if it's missing, opens the module
 * and connects its signals. Those signals then record progress and lead to the next level, or
 * after a failure to a card and the menu. starts_ counts the starts: startLevel(), goOn() and
 * giveUp() compare it with the number they remembered before a wait, and end if a newer start has
 * come between.
 */
#include "app/menu/screens/screengame.h"

#include "app/menu/app.h"
#include "app/menu/screens/screenmainmenu.h"
#include "app/menu/settings/panelsettings.h"
#include "stage/log.h"

#include <algorithm>
#include <filesystem>

namespace menu {

ScreenGame::ScreenGame() : blackOver_(add(make<BlackOver>())) {
    app().signals.addSignalListener("global_volume_change", [this](double volume) {
        if (level()) level()->getSignals().dispatchSignal("set_global_volume", volume);
    });
}

void ScreenGame::tellLevel(const char* signal) {
    if (level()) level()->getSignals().dispatchSignal(signal);
}

stage::Story ScreenGame::startLevel(std::string levelName) {
    const int start = ++starts_;
    const std::string folder = "assets/" + levelName;
    if (!stage::Module::exists(levelName)) {
        stage::report("level", levelName + ": its module is missing");
        // Without a module, a folder that exists means a broken level, and no folder either means
        // one that isn't there yet.
        const bool lost = !app().padManager.resolve(folder).empty();
        app().play(fail(lost ? Message::levelDamaged : Message::toBeContinued));
        co_return;
    }
    const bool missing = app().padManager.resolve(folder).empty();
    if (missing) co_await app().padManager.init();
    if (start != starts_) co_return;  // the player has chosen another one meanwhile
    if (missing && app().padManager.left()) {
        // Played and not awaited: giveUp() waits until this screen is shown, and a caller such as
        // toGame() shows it only after this method has returned, so awaiting it here would never
        // end.
        app().play(giveUp(start));
        co_return;
    }
    const std::filesystem::path place = app().padManager.resolve(folder);
    if (place.empty()) stage::report("level", folder + " is nowhere");
    if (!place.empty()) module_ = LevelModule::open(levelName);
    if (!module_) {
        app().play(fail(Message::levelDamaged));
        co_return;
    }
    const GameData& record = app().gameData;
    const LevelData data{.name = levelName,
                         .secretsInfo = record.secretsToFind(levelName),
                         .buildType = record.buildType,
                         .runType = record.runType,
                         .cheatsAvaiable = app().cheats && record.cheatsAvaiable,
                         .cheatsActivate = record.cheatsActivate};
    stage::Container* root = level()->getRoot();
    // Index 0 puts the level below blackOver_, which must be able to cover it.
    insert(root, 0);
    root->setPosition(-stage::designWidth / 2, -stage::designHeight / 2);
    // This comes before the start because the level may already report a failure while it's
    // starting. fail() then destroys it, which the check after startLevel() notices.
    listen(*level());
    // For a place that ends in "assets/" and the level's name, the level gets the path up to and
    // including "assets/".
    level()->startLevel(&data, place.parent_path().string() + "/");
    if (!level()) co_return;  // it has failed at once
    level()->getSignals().dispatchSignal("set_global_volume", app().gameData.globalVolume);
    app().gameData.setCurrentLevel(levelName);
}

void ScreenGame::listen(ILevel& level) {
    SignalsManager& signals = level.getSignals();
    signals.addSignalListener("level_complete", [this](const std::string& name) { completeLevel(name); });
    signals.addSignalListener("level_failed", [this](const std::string&) { app().play(fail(Message::levelDamaged)); });
    signals.addSignalListener("secret_unlock", [this](const std::string& name) {
        if (is("show")) app().gameData.setSecretUnlock(name);
    });
    signals.addSignalListener("show_settings_menu", [this] {
        if (is("show") && !app().telling()) app().play(app().panelSettings->showAnim());
    });
}

void ScreenGame::completeLevel(const std::string& levelName) {
    destroyLevel();
    if (!is("show")) return;  // the player has left it already
    app().gameData.setLevelComplete(levelName);
    const auto place = std::find(levelsList.begin(), levelsList.end(), levelName);
    std::string next;
    // The difference is 1 for the last level and 0 for a name that isn't in the list. In both
    // cases next stays empty, and goOn() leads to the main menu.
    if (levelsList.end() - place > 1) {
        next = *(place + 1);
        app().gameData.setCurrentLevel(next);  // here the player goes on, also if it isn't there yet
    }
    app().play(goOn(next));
}

stage::Story ScreenGame::goOn(std::string next) {
    const int start = starts_;
    co_await stage::until([] { return app().panelSettings->is("hide") && !app().telling(); });
    if (start != starts_ || !is("show")) co_return;  // the player has chosen another one
    if (next.empty())
        co_await toMainMenu();
    else
        co_await startLevel(next);
}

stage::Story ScreenGame::fail(Message reason) {
    // Remembered before the card, so that giveUp() doesn't leave a level chosen while the card was
    // up.
    const int start = starts_;
    destroyLevel();
    co_await app().tell(reason);
    co_await giveUp(start);
}

stage::Story ScreenGame::giveUp(int start) {
    co_await stage::until([this] { return is("show"); });
    if (start == starts_) co_await toMainMenu();
}

stage::Story ScreenGame::toMainMenu() {
    // The level is destroyed only once the screen is hidden. The title scene has to be built
    // before it's shown, since its show() works on that scene.
    co_await hideAnim();
    destroyLevel();
    co_await app().screenMainMenu->start();
    co_await app().screenMainMenu->showAnim();
}

stage::Story ScreenGame::changeLevel(std::string levelName) {
    co_await hideAnim();
    destroyLevel();
    co_await startLevel(levelName);
    co_await showAnim();
}

stage::Story ScreenGame::show() {
    co_await blackOver_->lift();
}

stage::Story ScreenGame::hide() {
    // The level stays alive here and only fades its sound while the black falls. The callers
    // destroy it afterwards.
    if (level()) level()->getSignals().dispatchSignal("tween_level_audios_volume", VolumeChange{.volume = 0});
    co_await blackOver_->fall();
}

}  // namespace menu
