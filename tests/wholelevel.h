#pragma once

#include "engine/files.h"
#include "hosted.h"
#include "playedlevel.h"

#include "app/menu/app.h"
#include "app/menu/screens/screenmainmenu.h"
#include "app/menu/screens/splashscreen.h"

#include <algorithm>
#include <memory>

/// Plays in the program that the player starts.
class InMenus : public Hosted {
protected:
    void startApp() {
        app = std::make_unique<menu::App>(
            menu::AppOptions{.dataFolder = files.path("data"), .fullScreen = false, .cheats = true});
        waitForTitle();
    }
    void waitForTitle() {
        const auto shown = [&] {
            return app->screenMainMenu && app->screenMainMenu->is("show") &&
                   app->screenMainMenu->splashScreen->is("show");
        };
        ASSERT_TRUE(player.waitFor(shown, 20, "the title scene"));
    }
    void tapObelisk() {
        const stage::Point obelisk{964, 628};
        player.move(obelisk);
        player.run(0.2);
        player.tap(obelisk);
    }

    const TestFiles files;
    std::unique_ptr<menu::App> app;
};

/// A level that is played to its end, by itself or from the menus.
class WholeLevel : public InMenus {
protected:
    explicit WholeLevel(std::string levelName) : name(std::move(levelName)) {}

    void startAlone(const std::vector<std::string>& secrets = {}) {
        layOutGame(name);
        const LevelData data{.secretsInfo = secrets, .runType = "app"};
        start(LevelModule::open(name), &data);
    }
    /// From the one file that holds all of the level's.
    void startInMenus() {
        layOutGame(name, "bundle", later);
        startApp();
        app->play(app->screenMainMenu->toGame(name));
    }
    /// The level is over, and nothing was missing or is left.
    void expectEnd(double seconds = 20) {
        if (app) {
            const auto& completed = app->gameData.levelsCompleted;
            EXPECT_TRUE(player.waitFor([&] { return std::ranges::count(completed, name); }, seconds, "the end"));
        } else {
            EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, seconds, "the end"));
            EXPECT_EQ(told, "level_complete: " + name);
            EXPECT_EQ(stage::Owner::totalObjects(), 0u);
        }
        // Only this level is laid out, so the menus miss the next one.
        const auto next = std::ranges::find(levelsList, name) + 1;
        const bool missed = app && next != levelsList.end();
        EXPECT_EQ(troubles(), missed ? "level: " + std::string(*next) + ": its module is missing\n" : "");
    }

    const std::string name;
    LaterParts later;  ///< what the level loads during play, for startInMenus
};

/// The same with the steps of the level's play.
template <class Play>
struct Played : WholeLevel, Play {
    Played() : WholeLevel(Play::level), Play(WholeLevel::player) {}
    using Play::player;
};
