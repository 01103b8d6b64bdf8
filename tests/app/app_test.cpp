/*
 * Plays the whole application through its menus as a player would, with taps, keys and pointer
 * moves, and checks which screens, cards and levels follow. The fixture gives the tests the app, a
 * player who lets the game's time pass, and a folder of test files for the record. Most steps wait
 * for a state or run a little time, because screens and panels change by animation and not at
 * once. Some tests put aside or add files in the application folder, which the other tests use
 * too, so they put things back at the end.
 */
#include "app/menu/app.h"
#include "../wholelevel.h"
#include "app/menu/localpacks.h"
#include "app/menu/screens/screengame.h"
#include "app/menu/settings/panelbonusbig.h"
#include "app/menu/settings/panelsettings.h"
#include "app/menu/settings/panelsheets.h"

#include <chrono>
#include <thread>

namespace {

constexpr int escape = stage::key::escape;
constexpr stage::Point away{200, 900};

class AppTest : public InMenus {
protected:
    // The main menu and its splash screen have states of their own; the title counts as reached
    // only when both agree.
    bool titleIs(const char* state) const {
        return app->screenMainMenu->is(state) && app->screenMainMenu->splashScreen->is(state);
    }
    // The screen, the loaded level and the record have to agree, since each can change at another
    // moment. The result is left to the caller: ASSERT_TRUE where the next lines reach into the
    // level, EXPECT_TRUE where the test can go on without it.
    bool waitForLevel(const std::string& name) {
        return player.waitFor(
            [&] {
                return app->screenGame->is("show") && app->screenGame->level() && app->gameData.currentLevel == name;
            },
            10, name);
    }
    // That the panel is shown isn't enough: its sheets must also accept a change of state, or a
    // tap that follows at once could be lost.
    void openSettings() {
        player.key(escape);
        EXPECT_TRUE(player.waitFor(
            [&] { return app->panelSettings->is("show") && app->panelSettings->panelSheets->isChangeStateAvaiable(); },
            2, "the settings"));
    }
    void showSheet(const char* button) {
        EXPECT_TRUE(player.tap(button));
        player.run(1.3);
    }
};

TEST_F(AppTest, StartsIntoTheTitleSceneAndLeavesNothing) {
    startApp();
    EXPECT_NEAR(stage.clock.seconds(), 8.2, 0.2);
    EXPECT_EQ(stage.mixer.playingCount(), 2);  // music and water
    app.reset();
    // Counted after the app is gone, so anything left here was not released by it.
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(stage::Texture::count(), 0);
    EXPECT_EQ(troubles(), "");
}

TEST_F(AppTest, LevelsFollowOneAnotherAndProgressIsKept) {
    startApp();
    tapObelisk();
    player.key(escape);  // too late for the settings
    ASSERT_TRUE(waitForLevel("level1"));
    EXPECT_TRUE(app->panelSettings->is("hide"));
    EXPECT_TRUE(player.tap("med_bot"));
    EXPECT_TRUE(player.tap("door"));
    ASSERT_TRUE(waitForLevel("level2"));
    EXPECT_TRUE(player.tap("door"));

    // The second app starts with nothing in memory, so what it knows about levels and secrets must
    // come from the saved record.
    app.reset();
    startApp();
    EXPECT_TRUE(player.find("level_sphere"));
    EXPECT_EQ(app->gameData.levelsCompleted, (std::vector<std::string>{"level1", "level2"}));
    EXPECT_EQ(app->gameData.secretsToFind("level1").size(), 0u);
    // The door of level2 leads on to level2_1, which has no module here. That one line is
    // expected, and any further trouble fails the test.
    EXPECT_EQ(troubles(), "level: level2_1: its module is missing\n");
}

TEST_F(AppTest, TheLastLevelLeadsBackToTheMainMenu) {
    startApp();
    // Set by hand, because waitForLevel() also compares the record's current level.
    app->gameData.setCurrentLevel("level14_1");
    app->play(app->screenMainMenu->toGame("level14_1"));
    ASSERT_TRUE(waitForLevel("level14_1"));
    player.tap("door");
    EXPECT_TRUE(player.waitFor([&] { return titleIs("show"); }, 10, "the main menu"));
    EXPECT_TRUE(app->musicBackground->playing());
    // No level may stay loaded behind the main menu.
    EXPECT_FALSE(app->screenGame->level());
}

TEST_F(AppTest, TheMapStartsLevelsFromTheMenuAndFromALevel) {
    startApp();
    app->gameData.setLevelComplete("level1");
    openSettings();
    // With only level1 complete, the map offers the level after it and hides the one after that.
    EXPECT_TRUE(player.find("level2")->visible);
    EXPECT_FALSE(player.find("level2_1")->visible);
    player.tap("level2");
    player.run(0.8);
    player.tap("button_play");
    ASSERT_TRUE(waitForLevel("level2"));

    std::string told;
    SignalsManager& level = app->screenGame->level()->getSignals();
    // `signal` is captured by value, as the loop variable changes with each round; `told` by
    // reference, so that all listeners write into one string and their order can be checked.
    for (const char* signal : {"settings_menu_show", "settings_menu_hiding", "settings_menu_hide"})
        level.addSignalListener(signal, [&told, signal] { told += signal + std::string(" "); });
    level.addSignalListener("tween_level_audios_volume",
                            [&told](const VolumeChange& change) { told += stage::text(change.volume, " "); });
    openSettings();
    player.key(escape);
    player.run(1);
    // The volume sinks to 0.1 before the settings are shown, and is back at 1 before they begin to
    // hide.
    EXPECT_EQ(told, "0.1 settings_menu_show 1 settings_menu_hiding settings_menu_hide ");

    openSettings();
    player.tap("level1");
    player.run(0.8);
    player.tap("button_play");
    player.run(1.2);
    player.key(escape);  // the leaving level can't open the settings again
    ASSERT_TRUE(waitForLevel("level1"));
    player.run(1);
    EXPECT_TRUE(app->panelSettings->is("hide"));
    // Still only level1: leaving level2 by the map doesn't complete it.
    EXPECT_EQ(app->gameData.levelsCompleted.size(), 1u);
    EXPECT_EQ(troubles(), "");
}

// The taps follow one another after 0.1, while other tests give the map 0.8 to settle. The first
// two choices are thus overtaken on their way, and only the third, level2, may be played.
TEST_F(AppTest, OnTheMapTheLastClickCounts) {
    startApp();
    for (const char* level : {"level1", "level2"}) app->gameData.setLevelComplete(level);
    openSettings();
    player.tap("level2_1");
    player.run(0.1);
    player.tap("level1");
    player.run(0.1);
    player.tap("level2");
    player.run(0.1);
    player.tap("button_play");
    EXPECT_TRUE(waitForLevel("level2"));
}

TEST_F(AppTest, OneTouchOfTheObeliskStartsTheGame) {
    player.usesFinger = true;
    startApp();
    // A touch beside the obelisk must start nothing, even after some time.
    player.tap(away);
    player.run(2);
    EXPECT_FALSE(app->screenGame->level());
    player.tap(stage::Point{964, 628});
    EXPECT_TRUE(waitForLevel("level1"));
}

TEST_F(AppTest, ALevelMayEndWhileTheSettingsMove) {
    startApp();
    app->play(app->screenMainMenu->toGame("level1"));
    ASSERT_TRUE(waitForLevel("level1"));
    player.key(escape);
    player.run(0.2);
    // Sent by hand 0.2 after the key, while the settings are still opening. The end of the level
    // has to wait until they are closed, and then level2 follows.
    app->screenGame->level()->getSignals().dispatchSignal("level_complete", "level1");
    player.run(5);
    ASSERT_TRUE(app->panelSettings->is("show"));
    EXPECT_FALSE(app->screenGame->level());  // the next one would play unseen
    player.key(escape);
    player.run(1);
    EXPECT_TRUE(app->panelSettings->is("hide"));
    EXPECT_TRUE(waitForLevel("level2"));

    // The map leads elsewhere instead.
    openSettings();
    // This time the level ends under the open settings, and the map then asks for level1. That
    // choice must win over the level that would have come next.
    app->screenGame->level()->getSignals().dispatchSignal("level_complete", "level2");
    player.tap("level1");
    player.run(0.8);
    player.tap("button_play");
    EXPECT_TRUE(waitForLevel("level1"));
    // Gives a belated next level the time to push itself in front.
    player.run(3);
    EXPECT_EQ(app->gameData.currentLevel, "level1");
    // Both levels count as completed, though the second one's successor was never played.
    EXPECT_EQ(app->gameData.levelsCompleted.size(), 2u);
}

TEST_F(AppTest, TheSliderSetsTheVolumeAndKeepsIt) {
    startApp();
    openSettings();
    player.move({1884, 468});
    player.move({1884, 445});
    player.drag({1881, 400}, {1881, 336.5});
    player.run(0.1);
    EXPECT_NEAR(app->soundManager.getSoundGroup("sound_group_app")->volume, 0.5, 0.01);
    EXPECT_FALSE(player.find("slider_audio")->visible);
    // A second GameData reads the record while the app still runs, so the volume must have been
    // saved already and not only at the end.
    EXPECT_NEAR(menu::GameData(files.path("data")).globalVolume, 0.5, 0.01);
}

TEST_F(AppTest, FoundSecretsOpenTheirBigPicture) {
    startApp();
    app->gameData.setSecretUnlock("duck");
    app->gameData.setSecretUnlock("flask");  // its picture is missing
    openSettings();
    showSheet("button_bonuses");
    EXPECT_TRUE(player.tap("duck"));
    player.run(1);
    EXPECT_TRUE(app->panelBonusBig->is("show"));
    EXPECT_EQ(player.find("bonus_big")->width(), 800);
    player.key(escape);
    player.run(0.6);
    EXPECT_TRUE(app->panelBonusBig->is("hide"));
    EXPECT_TRUE(app->panelSettings->is("show"));
    // Checked before the flask is tapped, so that only the picture that exists is judged here.
    EXPECT_EQ(troubles(), "");

    // The shell wasn't unlocked, so there is nothing to tap.
    EXPECT_FALSE(player.tap("shell"));
    EXPECT_TRUE(player.tap("flask"));
    player.run(2);
    // Without its picture the big panel stays hidden and a card comes instead.
    EXPECT_TRUE(app->panelBonusBig->is("hide"));
    EXPECT_TRUE(player.find("damaged"));
    // The key closes the card alone; the settings beneath it need the tap outside.
    player.key(escape);
    player.run(1);
    EXPECT_FALSE(player.find("damaged"));
    player.tap(away);
    player.run(1);
    EXPECT_TRUE(app->panelSettings->is("hide"));
}

TEST_F(AppTest, WordsTypedWithCtrlChangeTheRecord) {
    startApp();
    // Each letter is sent as a key and as its small character: 'Q' is 81, and 81 + 97 - 65 = 113
    // is 'q'. A space presses nothing but lets 0.6 pass, which is long enough to break a word off.
    const auto type = [&](const std::string& word, bool ctrl = true) {
        for (const char letter : word)
            if (letter == ' ')
                player.run(0.6);
            else
                player.key(letter, letter + 'a' - 'A', ctrl);
    };
    const auto& data = app->gameData;
    type("QVZ", false);
    type("Q VZ");
    EXPECT_TRUE(data.levelsCompleted.empty());
    // A false start doesn't spoil the word: after "QX" the letters QVZ still count, and all 22
    // levels are complete.
    type("QXQVZ");
    EXPECT_EQ(data.levelsCompleted.size(), 22u);
    type("WXB");
    EXPECT_EQ(data.secretsUnlocked.size(), 9u);
    type("ZKP");
    EXPECT_TRUE(data.levelsCompleted.empty() && data.secretsUnlocked.empty());
}

TEST_F(AppTest, WhatCantBePlayedIsToldAndLeadsBackToTheMainMenu) {
    const std::string place = stage::applicationFolder();
    const stage::Bytes whole = *stage::readFile(place + "liblevel1.so");
    const TestFiles game(place);
    // Cut off within what is loaded.
    game.write("liblevel4.so", {whole.begin(), whole.begin() + 5000});
    game.write("assets/level4/here", {});
    startApp();
    // level3 is given nothing by this test, level4 has a folder of assets but a module cut short.
    // So the first is told as still to come and the second as damaged.
    for (const auto& [level, card] : {std::pair("level3", "to_be_continued"), {"level4", "damaged"}}) {
        SCOPED_TRACE(level);
        app->play(app->screenMainMenu->toGame(level));
        ASSERT_TRUE(player.waitFor([&] { return player.find(card); }, 5, card));
        player.run(2);
        player.key(escape);
        EXPECT_TRUE(player.waitFor([&] { return titleIs("show"); }, 10, "the main menu"));
        EXPECT_FALSE(player.find("message"));
        EXPECT_TRUE(app->panelSettings->is("hide"));
        // A level that couldn't be played must not become the one to continue with.
        EXPECT_EQ(app->gameData.currentLevel, "level1");
    }
    std::filesystem::remove(place + "liblevel4.so");
}

TEST_F(AppTest, AStartWithoutItsPicturesEndsWithAMessage) {
    // Each file is put aside on its own, so that either one missing is enough for the message.
    for (const char* name : {"texture_atlas.xml", "gaf_splash_screen.zip"}) {
        const std::string file = stage::inApplicationFolder("assets/menu/") + name;
        std::filesystem::rename(file, file + "_");
        app = std::make_unique<menu::App>(menu::AppOptions{.dataFolder = files.path("data"), .fullScreen = false});
        EXPECT_TRUE(player.waitFor([&] { return player.find("damaged"); }, 5, "a message"));
        player.run(5);
        // The message stays until a key is pressed; it doesn't end the game by itself.
        EXPECT_FALSE(stage.quit);
        player.key(' ');
        player.run(1);
        // Sets the flag back as well, or the next round would find the game already ended.
        EXPECT_TRUE(std::exchange(stage.quit, false));
        app.reset();
        std::filesystem::rename(file + "_", file);
    }
}

TEST_F(AppTest, LostProgressIsToldOnce) {
    // Neither the record nor the one before it can be read, so there is nothing to restore from.
    files.write("data/TobrinVRXSave.json", TestFiles::bytes("{"));
    files.write("data/TobrinVRXSave.json.previous", TestFiles::bytes("{"));
    startApp();
    ASSERT_TRUE(player.waitFor([&] { return player.find("damaged"); }, 1, "the card"));
    player.run(1);
    player.key(escape);
    player.run(1);
    EXPECT_FALSE(player.find("message"));
    EXPECT_NE(troubles().find("no whole one lies before it"), std::string::npos);
    app.reset();
    // The loss has been told, so a second start on the same folder must stay quiet.
    startApp();
    player.run(2);
    EXPECT_FALSE(player.find("message"));
}

TEST_F(AppTest, EveryReasonForNotSavingIsTold) {
    // Opened before the app, so that this one holds the record and the app can't save.
    auto otherGame = std::make_unique<menu::GameData>(files.path("data"));
    startApp();
    const auto told = [&] { return player.waitFor([&] { return player.find("not_saved"); }, 7, "the card"); };
    ASSERT_TRUE(told());
    player.run(1);
    player.tap(away);
    player.run(1);
    ASSERT_FALSE(player.find("message"));
    // Writing to /dev/full fails as on a full disk. The link is laid before the other game lets
    // go, so the app's next try runs straight into the new reason, which gets a card of its own.
    std::filesystem::create_symlink("/dev/full", files.path("data/TobrinVRXSave.json.new"));
    otherGame.reset();
    app->gameData.setLevelComplete("level1");
    EXPECT_EQ(app->gameData.unsaved(), menu::GameData::Unsaved::diskFull);
    EXPECT_TRUE(told());
}

TEST_F(AppTest, ThatNothingIsSavedIsToldOnceEachTime) {
    auto otherGame = std::make_unique<menu::GameData>(files.path("data"));
    startApp();
    const auto isTold = [&] { return player.waitFor([&] { return player.find("not_saved"); }, 1, "the card"); };
    ASSERT_TRUE(isTold());
    player.run(1);
    player.tap(away);
    player.run(1);
    // Fails for the same reason as before, so no second card may come.
    app->gameData.setLevelComplete("level1");
    player.run(2);
    EXPECT_FALSE(player.find("message"));
    app->play(app->screenMainMenu->toGame("level1"));
    EXPECT_TRUE(waitForLevel("level1"));

    otherGame->globalVolume = 0.5;
    otherGame->save();
    otherGame.reset();
    // Nobody calls save() on the app's data here: within this time the app has to notice by itself
    // that the record is free, and take over the volume the other game left.
    player.run(6);
    EXPECT_EQ(app->gameData.unsaved(), menu::GameData::Unsaved::no);
    EXPECT_EQ(app->soundManager.getSoundGroup("sound_group_app")->volume, 0.5);
    std::filesystem::create_symlink("/dev/full", files.path("data/TobrinVRXSave.json.new"));
    // Saving had worked in between, so this failure is a new one and is told again.
    app->gameData.setLevelComplete("level2");
    EXPECT_TRUE(isTold());
}

TEST_F(AppTest, TheGameStandsStillWithoutTheFocus) {
    startApp();
    stage.activated(false);
    // Lets the loss of focus take effect before the clock and the music are read; from then on
    // both must stand exactly still.
    player.run(1);
    const auto ticks = stage.clock.ticks();
    const double position = app->musicBackground->getCurrentPosition();
    player.run(5);
    EXPECT_EQ(stage.clock.ticks(), ticks);
    EXPECT_EQ(app->musicBackground->getCurrentPosition(), position);
    stage.activated(true);
    player.run(1);
    EXPECT_GT(stage.clock.ticks(), ticks);
}

TEST_F(AppTest, LevelsAreFetchedWhenTheyAreNeeded) {
    // 3 << 20 bytes are 3 MiB, so that the copying lasts long enough for its progress to be seen.
    files.write("far/my_asset_pack1/assets/level2_1/here", stage::Bytes(3 << 20));
    files.write("far/my_asset_pack2/here", {});
    const std::string near = files.path("near");
    app = std::make_unique<menu::App>(
        menu::AppOptions{.dataFolder = files.path("data"),
                         .fullScreen = false,
                         .packs = std::make_unique<menu::LocalPacks>(files.path("far"), near)});
    waitForTitle();
    bool seen = false, ended = false;
    app->owner.play(app->padManager.init(), [&ended] { ended = true; });
    for (int i = 0; i < 10000 && !ended; ++i) {
        player.run(0.02);
        seen = seen || player.find("packs_progress");
        // player.run() passes only the game's time, while the fetching needs real time too. The
        // limit of 10000 rounds ends the loop if it never finishes.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_TRUE(seen && ended);
    EXPECT_FALSE(player.find("packs_progress"));
    // A fetched pack is found in the near folder, assets that came with the game in the
    // application folder, and an unknown level gives an empty path.
    EXPECT_EQ(app->padManager.resolve("assets/level2_1"), near + "/my_asset_pack1/assets/level2_1");
    EXPECT_EQ(app->padManager.resolve("assets/level1"), stage::inApplicationFolder("assets/level1"));
    EXPECT_EQ(app->padManager.resolve("assets/level99"), "");
}

TEST_F(AppTest, APackThatDoesntComeCanBeLeft) {
    const std::string folder = stage::inApplicationFolder("assets/level14_1");
    // Without this folder the level has to be fetched, and the far folder named below was never
    // made, so the pack can't arrive.
    std::filesystem::rename(folder, folder + "_");
    app = std::make_unique<menu::App>(
        menu::AppOptions{.dataFolder = files.path("data"),
                         .fullScreen = false,
                         .packs = std::make_unique<menu::LocalPacks>(files.path("no"), files.path("near"))});
    waitForTitle();
    // The second round shows that giving up once doesn't keep the level from being asked for
    // again.
    for (int i = 0; i < 2; ++i) {
        app->play(app->screenMainMenu->toGame("level14_1"));
        ASSERT_TRUE(player.waitFor([&] { return player.find("packs_progress"); }, 5, "the progress"));
        player.run(3);
        ASSERT_TRUE(player.find("packs_progress"));
        player.key(escape);
        EXPECT_TRUE(player.waitFor([&] { return titleIs("show"); }, 10, "the main menu"));
        EXPECT_FALSE(player.find("packs_progress"));
    }
    std::filesystem::rename(folder + "_", folder);
}

}  // namespace
