/*
 * Plays all levels in one session of the app, from the title scene to the ending, then opens every
 * secret from the map. The app goes from level to level itself; the test waits for each to begin,
 * plays its steps and waits until it is recorded as completed. Object and texture counts are
 * compared at each start, and must be zero once the app is gone. Finally the saved record is read
 * anew from the data folder.
 */
#include "../level1/play.h"
#include "../level10/play.h"
#include "../level11/play.h"
#include "../level12/play.h"
#include "../level12_1/play.h"
#include "../level13/play.h"
#include "../level13_1/play.h"
#include "../level14/play.h"
#include "../level14_1/play.h"
#include "../level2/play.h"
#include "../level2_1/play.h"
#include "../level3/play.h"
#include "../level4/play.h"
#include "../level4_1/play.h"
#include "../level4_2/play.h"
#include "../level5/play.h"
#include "../level6/play.h"
#include "../level7/play.h"
#include "../level8/play.h"
#include "../level9/play.h"
#include "../level9_1/play.h"
#include "../level9_2/play.h"
#include "../wholelevel.h"
#include "app/menu/screens/screengame.h"
#include "app/menu/settings/panelbonusbig.h"
#include "app/menu/settings/panelsettings.h"
#include "app/menu/settings/panelsheets.h"

namespace {

constexpr int escape = 27;

struct WholeGame : InMenus {
    // A failed ASSERT leaves only this method, so the callers have to ask for fatal failures
    // themselves.
    template <class Play>
    void playLevel() {
        SCOPED_TRACE(Play::level);
        const auto& data = app->gameData;
        const auto begins = [&] { return app->screenGame->level() && data.currentLevel == Play::level; };
        ASSERT_TRUE(player.waitFor(begins, 20, Play::level));
        expectNothingLeft();
        Play(player).play();
        const auto ended = [&] { return std::ranges::count(data.levelsCompleted, Play::level); };
        ASSERT_TRUE(player.waitFor(ended, 90, "the end"));
    }
    /// Each level begins with as much as the first one did.
    void expectNothingLeft() {
        // The number of objects may differ a little between levels, but the bytes of textures must
        // be equal.
        constexpr std::size_t levelsDiffer = 10;
        const std::size_t objects = stage::Owner::totalObjects(), textures = stage::Texture::bytes();
        // Zero means that nothing was measured yet, so the first level is compared with itself.
        // Later ones are compared with the first and not with their predecessor, so small leaks
        // add up until they show.
        if (!firstTextures) firstObjects = objects, firstTextures = textures;
        EXPECT_LT(objects, firstObjects + levelsDiffer);
        EXPECT_EQ(textures, firstTextures);
    }
    // The fold runs the levels in the order of the list; after a fatal failure the rest are passed
    // over.
    template <class... Plays>
    void playLevels() {
        ((HasFatalFailure() ? void() : playLevel<Plays>()), ...);
    }

    std::size_t firstObjects = 0, firstTextures = 0;
};

TEST_F(WholeGame, IsPlayedFromTheTitleSceneToTheEndingWithAllSecrets) {
    startApp();
    tapObelisk();
    playLevels<Level1Play, Level2Play, Level2_1Play, Level3Play, Level4Play, Level4_1Play, Level4_2Play, Level5Play,
               Level6Play, Level7Play, Level8Play, Level9Play, Level9_1Play, Level9_2Play, Level10Play, Level11Play,
               Level12Play, Level12_1Play, Level13Play, Level13_1Play, Level14Play, Level14_1Play>();
    if (HasFatalFailure()) return;
    waitForTitle();

    player.key(escape);
    // Being shown isn't enough: the panel must also accept a change of state before it is tapped.
    const auto open = [&] {
        return app->panelSettings->is("show") && app->panelSettings->panelSheets->isChangeStateAvaiable();
    };
    ASSERT_TRUE(player.waitFor(open, 5, "the map"));
    for (const auto level : levelsList) EXPECT_TRUE(player.find(std::string(level))->visible) << level;
    EXPECT_TRUE(player.tap("button_bonuses"));
    player.run(1.3);
    for (const auto& secret : menu::secretsList) {
        EXPECT_TRUE(player.tap(std::string(secret.name).c_str())) << secret.name;
        player.run(1);
        EXPECT_TRUE(app->panelBonusBig->is("show")) << secret.name;
        player.key(escape);
        player.run(0.6);
    }
    // The app must be destroyed before the counts below can be zero.
    app.reset();
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(stage::Texture::count(), 0);
    EXPECT_EQ(troubles(), "");

    // Reads what was saved to disk, and not what the app had in memory.
    const menu::GameData record(files.path("data"));
    EXPECT_TRUE(std::ranges::equal(record.levelsCompleted, levelsList));
    EXPECT_TRUE(std::ranges::equal(record.secretsUnlocked, menu::secretsList, {}, {}, &menu::Secret::name));
}

}  // namespace
