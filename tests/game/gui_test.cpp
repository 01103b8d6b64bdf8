/*
 * Plays through the interface of a level as a player would: inventory, settings and skip buttons,
 * secrets, cutscenes, films, small panels, close-ups and the help notebook. The shared fixture
 * registers flat-coloured pictures and clips of set lengths, then builds the settings button and
 * the panel. The tests act through `player`, let time pass with `player.run`, and then read
 * states, signals, positions or pixels. The running times belong to the checks: many are chosen to
 * fall just before or after a step of an animation, so a change of a duration in the game calls
 * for a change of numbers here.
 */
#include "engine/audio/soundmanager.h"
#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/gui/buttonsettings.h"
#include "game/core/gui/buttonskip.h"
#include "game/core/gui/closeup.h"
#include "game/core/gui/cutscene.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/gui/inventory.h"
#include "game/core/gui/levelsecret.h"
#include "game/core/gui/panelgui.h"
#include "game/core/gui/smallpanel.h"
#include "game/core/managers/touchmanager.h"
#include "pictures.h"
#include "scene.h"
#include "stage/film.h"

namespace {

constexpr std::uint32_t paper = 0xF0E8D0, ink = 0x2040A0;

// The hint is placed from the middle of the page. With the page centred on 960, 540, {0, 100}
// comes to 960, 640, which is where the lens tests look for it.
struct LevelNotebook : HelpNotebook {
    LevelNotebook() { fillPage("page", {{0, 100, "hint"}}); }
};

class GuiTest : public SeenScene {
protected:
    GuiTest() {
        // Atlases and clips are registered before the button and the panel are built, so that
        // their names are known by then. The sizes matter too: tests that tap beside the page or
        // look through the lens count on a page of 600 by 800 and a hint of 300 by 300.
        addAtlas(level, "texture_atlas",
                 {{"system/settings_icon", 60, 60, 0x808080},
                  {"system/help_notebook_icon", 60, 60, 0xA0A040},
                  {"system/bonus_icon", 60, 60, 0xFFC040},
                  {"system/icon_bg", 80, 80, 0x405060},
                  {"system/icon_bg_active", 80, 80, 0xFFD060},
                  {"system/icon_bg_full", 380, 380, 0x405060},
                  {"system/inventory_items/key", 100, 100, 0xE0C040},
                  {"system/inventory_items/card", 100, 100, 0x40C0E0}});
        addAtlas(level, "texture_atlas_notebook", {{"page", 600, 800, paper}, {"hint", 300, 300, ink}});
        addAtlas(level, "texture_atlas_sys",
                 {{"magnifier_top", 150, 150, 0xC0C0C0},
                  {"magnifier_handle", 40, 200, 0x805030},
                  {"lamp_red", 10, 10, 0xFF0000},
                  {"lamp_green", 10, 10, 0x00FF00}});
        addClip("gaf_skip", 10);
        addClip("gaf_bonus_splash", 20);
        addClip("gaf_magnifier_new_bar", 11);
        addClip("gaf_magnifier_new_active", 10);
        level.buttonSettings = make<ButtonSettings>();
        level.panelGUI->init();
    }

    /// Counts how often a bus sends a signal.
    static std::shared_ptr<int> count(SignalsManager& signals, const std::string& signal) {
        // The listener shares ownership of the counter, because the level and its buses outlive
        // the local variables of a test.
        auto times = std::make_shared<int>(0);
        signals.addSignalListener(signal, [times] { ++*times; });
        return times;
    }
    /// Where the middle of a named object is on the screen.
    stage::Point at(const char* name) const {
        // A name that isn't found gives 0, 0, so a check of the position fails with the name
        // instead of reading through a null pointer.
        const auto* object = player.find(name);
        return object ? object->toRoot({0, 0}) : stage::Point{};
    }
    void expectAt(const char* name, double x, double y) const {
        EXPECT_NEAR(at(name).x, x, 0.01) << name;
        EXPECT_NEAR(at(name).y, y, 0.01) << name;
    }
    // Also used on items already taken out of the inventory, so it relies on the object staying
    // alive after `removeItem`.
    static bool isIn(const ClassicItem* item, const char* state) { return item->signals.getState("state") == state; }
};

TEST_F(GuiTest, ItemsArriveAndTheRowClosesBehindThoseThatGo) {
    // The key is made first and so gets the rightmost place, x 1860. The card gets the next one,
    // 100 to the left, and as a start item is there while the key is still shown in the middle of
    // the screen.
    auto* key = ClassicItem::create("key");
    auto* card = ClassicItem::create("card", {.addType = "start_item"});
    player.run(0.55);
    EXPECT_TRUE(isIn(card, "normal"));
    expectAt("item_card", 1760, 1020);
    expectAt("item_key", 960, 520);
    player.run(1.5);
    // 2.05 seconds after its creation the key is still arriving, and at 2.15 it has settled. The
    // two checks hold the length of the arrival between these times.
    EXPECT_TRUE(isIn(key, "add"));
    player.run(0.1);
    EXPECT_TRUE(isIn(key, "normal"));
    expectAt("item_key", 1860, 1020);

    level.inventory->removeItem("key");
    EXPECT_EQ(level.inventory->getItem("key"), nullptr);
    // Removing an item that is already gone has to change nothing.
    level.inventory->removeItem("key");
    player.run(1.05);
    EXPECT_TRUE(isIn(key, "none"));
    expectAt("item_card", 1860, 1020);
}

TEST_F(GuiTest, AnItemMayGoOrChangeItsPlaceWhileItArrives) {
    // An item needs a little over two seconds to arrive, so all three moments fall within its way:
    // near the start, in the middle and shortly before the end.
    for (const double early : {0.2, 0.9, 1.8}) {
        ClassicItem::create("card", {.addType = "start_item"});
        player.run(1);
        auto* gone = ClassicItem::create("key", {.iconImageName = "key"});
        player.run(early);
        level.inventory->removeItem("key");
        player.run(3);
        EXPECT_TRUE(isIn(gone, "none")) << early;

        // The key sets off while the card still holds the first place. When the card goes, the
        // key's goal has to change from 1760 to 1860 in mid-flight.
        auto* late = ClassicItem::create("key");
        player.run(early);
        level.inventory->removeItem("card");
        player.run(3);
        EXPECT_TRUE(isIn(late, "normal")) << early;
        expectAt("item_key", 1860, 1020);
        // Empties the row again, so that the next round starts with the same places.
        level.inventory->removeItem("key");
        player.run(1);
    }
}

TEST_F(GuiTest, OneWindowAtATimeShowsAnItem) {
    for (const char* key : {"key", "card"}) ClassicItem::create(key, {.addType = "start_item"});
    player.run(1);
    // Joins the names of all windows that can be seen. Two open at once would give
    // "window_keywindow_card" and fail the comparison, which a check of one window alone would
    // miss.
    const auto windows = [this] {
        std::string open;
        for (const char* name : {"window_key", "window_card"}) {
            const auto* window = level.root->find(name);
            if (window && window->visible) open += name;
        }
        return open;
    };
    player.tap("item_key");
    player.run(0.5);
    EXPECT_EQ(windows(), "window_key");
    player.tap({1060, 540});  // in the circle
    player.run(0.5);
    EXPECT_EQ(windows(), "window_key");
    // This is 300 from the middle of the screen, against 100 for the tap before, and so lies
    // outside the circle and closes the window.
    player.tap({1260, 540});
    player.run(0.1);
    player.tap("item_card");  // opens when the other is closed
    // The card was tapped 0.1 seconds into the closing. At 0.45 seconds the first window has gone
    // and the second isn't there yet, which shows that they follow each other and don't overlap.
    player.run(0.35);
    EXPECT_EQ(windows(), "");
    player.run(0.5);
    EXPECT_EQ(windows(), "window_card");
    // An item takes its open window with it when it leaves the inventory.
    level.inventory->removeItem("card");
    player.run(0.5);
    EXPECT_EQ(windows(), "");
}

TEST_F(GuiTest, TheSettingsButtonOpensTheMenuOncePerPressAndOnlyInPlay) {
    const auto menus = count(level.signals, "show_settings_menu");
    // The button can't be found by name with certainty before the level starts, so the tap goes to
    // its place on the screen.
    player.tap({35, 40});
    EXPECT_EQ(*menus, 0);
    level.levelStarting();
    player.run(0.5);
    player.tap("button_settings");
    // A second tap right after the first must not ask for another menu. After 0.3 seconds the
    // button takes presses again.
    player.tap({35, 40});
    EXPECT_EQ(*menus, 1);
    player.run(0.3);
    player.tap("button_settings");
    EXPECT_EQ(*menus, 2);

    level.levelEnding();
    player.run(0.1);
    // Both calls come without a frame between them, so the later one has to win although the
    // showing has hardly begun.
    level.buttonSettings->show();
    level.buttonSettings->hide();
    player.run(1);
    EXPECT_FALSE(level.buttonSettings->visible);
    level.buttonSettings->show();
    player.run(0.1);
    level.buttonSettings->hide();  // while it comes
    player.run(1);
    EXPECT_FALSE(level.buttonSettings->visible);
}

TEST_F(GuiTest, ASecretIsFoundOnceAndOnlyWhenTheLevelAllowsIt) {
    // Both buses write into one string, so "shell!" also fixes the order: the level hears the name
    // before the secret's own listeners are told.
    std::string told;
    level.signals.addSignalListener("secret_unlock", [&](const std::string& name) { told += name; });
    auto* secret = level.layerLevel->add(make<LevelSecret>("shell", 80, 80));
    secret->setPosition(300, 600);
    secret->signals.addSignalListener("unlock", [&] { told += "!"; });
    bool open = false;
    secret->setCheckEnableFunction([&] { return open; });
    player.tap({300, 600});
    EXPECT_EQ(told, "");
    open = true;
    player.run(0.05);
    // A press without a release, because the secret is found as soon as it is touched and not at
    // the end of a click.
    player.press({300, 600});
    EXPECT_EQ(told, "shell!");
    player.release({300, 600});
    player.tap({300, 600});
    // Enabling a secret that has been found must not let it be found again.
    secret->setEnable(true);
    player.tap({300, 600});
    EXPECT_EQ(told, "shell!");
    player.run(0.8);
    EXPECT_FALSE(secret->visible);
    // The bonus is the last child of the panel at this moment. It is still hidden at about 0.8
    // seconds after the find, seen at 1.4 and gone again by 3.2.
    const auto* bonus = level.panelGUI->children().back();
    EXPECT_FALSE(bonus->visible);
    player.run(0.6);
    EXPECT_TRUE(bonus->visible);
    player.run(1.8);
    EXPECT_FALSE(bonus->visible);
}

// The button's place on the screen, for taps at times when the button may be on its way or already
// gone.
constexpr stage::Point skipPlace{1865, 1025};

TEST_F(GuiTest, TheSkipButtonTakesOneClickAndNoneOnceItGoes) {
    int skips = 0;
    auto* button = make<ButtonSkip>();
    // Waits for a single press and ends, so each `play` can add at most one to `skips`.
    const auto wait = [&]() -> stage::Story {
        co_await button->pressed();
        ++skips;
    };
    level.owner.play(wait);
    // The button has only just been asked for and doesn't take clicks yet.
    player.tap(skipPlace);
    EXPECT_EQ(skips, 0);
    player.run(0.6);
    player.tap("button_skip");
    player.tap(skipPlace);
    EXPECT_EQ(skips, 1);

    player.run(1);
    level.owner.play(wait);
    player.run(0.3);
    // Hidden halfway through its arrival. The story goes on waiting, and a tap where the button
    // was heading must not wake it.
    button->setShown(false);
    player.run(2);
    player.tap(skipPlace);
    EXPECT_EQ(skips, 1);
}

TEST_F(GuiTest, ASkippedOpeningGoesOnUntilItsDarkAndEndsWhereItWouldHave) {
    level.screenBlackOver->alpha = 0;
    // References and not copies, so that each check below reads the volume of that moment.
    const auto& game = level.soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_GAME)->volume;
    const auto& music = level.soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_LEVEL_MUSIC)->volume;
    auto* skip = make<ButtonSkip>();
    std::string told;
    const auto opening = [&]() -> stage::Story {
        hearCutscene();
        co_await stage::seconds(2);
        told += "gate ";
        co_await stage::seconds(0.5);  // the end comes while it grows dark
        told += "end ";
    };
    const auto play = [&]() -> stage::Story {
        // The second argument runs only when the opening is skipped, at the moment the screen is
        // fully dark. What stands behind it continues once the opening or the skip is through.
        co_await skip->over(opening(), [&] {
            EXPECT_EQ(level.screenBlackOver->alpha, 1);
            told += "set ";
        });
        told += "start";
    };
    level.owner.play(play);
    player.run(1.5);
    EXPECT_EQ(music, 0) << "the opening has its own";
    // Skipped at 1.5 seconds, with "gate" due at 2 and "end" at 2.5. Both still come, in order and
    // before "set", so the opening is not cut off but plays on while the screen darkens.
    player.tap("button_skip");
    player.run(1.6);
    EXPECT_EQ(told, "gate end set ");
    EXPECT_EQ(music, 1);
    player.run(1.5);
    EXPECT_EQ(told, "gate end set start");
    EXPECT_EQ(level.screenBlackOver->alpha, 0);
    EXPECT_EQ(game, 1);

    told.clear();
    level.owner.play(play);
    // Without a skip the opening ends by itself after 2.5 seconds, and "set" is missing from what
    // is told.
    player.run(2.6);
    EXPECT_EQ(told, "gate end start");
    player.run(0.7);
    EXPECT_TRUE(skip->is("hide"));

    level.owner.play(play);
    player.run(1);
    player.tap("button_skip");  // and the level ends in the middle of it
}

TEST_F(GuiTest, ACutsceneCanBeSeenAgainAndSkippedEachTime) {
    addClip("gaf_cutscene", 150);
    addAtlas(level, "cutscene_atlas", {{"sky", 96, 54, 0x203060}});
    level.screenBlackOver->alpha = 0;
    auto* cutscene = make<StillCutscene>(
        level.layerLevel,
        StillCutsceneData{
            .background = "sky", .atlas = "cutscene_atlas", .clip = "gaf_cutscene", .sound = "tune", .end = 120});
    const auto volume = [this](const char* group) { return level.soundManager->getSoundGroup(group)->volume; };
    // Whole, skipped, skipped, whole: this covers each change from one way to the other and two
    // skips in a row, so that nothing left by one showing can spoil the next.
    for (const bool skipped : {false, true, true, false}) {
        int ends = 0;
        level.owner.play(cutscene->interlude(), [&] { ++ends; });
        player.run(1.4);
        EXPECT_FALSE(cutscene->visible) << "before it's dark";
        player.run(1.8);
        EXPECT_EQ(Look(stage).at(960, 540), 0x203060u);
        EXPECT_EQ(volume(GlobalParametrs::AUDIO_G_CUTSCENE_MUSIC), 1);
        EXPECT_EQ(volume(GlobalParametrs::AUDIO_G_LEVEL_MUSIC), 0);
        if (skipped) {
            player.tap("button_skip");
            // A second tap at once must neither skip again nor disturb the darkening under way.
            player.tap(skipPlace);
        } else {
            player.run(2.4);  // to frame 120
        }
        player.run(1.6);
        EXPECT_FALSE(cutscene->visible);
        EXPECT_EQ(cutscene->signals.getState("state"), "complete");
        // The cutscene is complete while the screen is still dark, but the story ends only when
        // the level can be seen again, about 1.6 seconds later.
        EXPECT_EQ(ends, 0);
        player.run(1.6);
        EXPECT_EQ(ends, 1);
        EXPECT_EQ(level.screenBlackOver->alpha, 0);
        EXPECT_EQ(volume(GlobalParametrs::AUDIO_G_CUTSCENE_MUSIC), 0);
        EXPECT_EQ(volume(GlobalParametrs::AUDIO_G_LEVEL_MUSIC), 1);
    }
    level.owner.play(cutscene->interlude());
    player.run(2);  // the level ends in the middle of it
}

/// A film and one that is missing, seen from the level's folder.
constexpr const char *film = "../stage/film.mp4", *noFilm = "none.mp4";

struct FilmTest : GuiTest {
    // Runs after the base class is built, so the level itself is set up with the old location. The
    // location is global and would reach other tests, which is why the destructor puts it back.
    const std::string before = std::exchange(GlobalParametrs::assetsLocation, TEST_FILES "../");
    ~FilmTest() override { GlobalParametrs::assetsLocation = before; }
};

TEST_F(FilmTest, AFilmThatIsOverOrCantBePlayedLeavesTheScreenDark) {
    for (const char* file : {film, noFilm}) {
        bool over = false;
        level.owner.play(make<FilmCutscene>(level.layerLevel, file)->watched(), [&] { over = true; });
        player.run(0.1);
        // Compares pointers, which is enough here because the loop takes its values from these
        // same two constants. A missing film ends its story almost at once instead of leaving it
        // waiting.
        EXPECT_EQ(over, file == noFilm);
        EXPECT_TRUE(player.waitFor([&] { return over; }, 10, file));
        player.run(2);
        EXPECT_EQ(level.screenBlackOver->alpha, 1) << file;
    }
}

TEST_F(FilmTest, ARepeatedFilmGoesOnAsLoudAsTheCutscenesAre) {
    auto& volume = level.soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_CUTSCENE_SOUNDS)->volume;
    auto* layer = make<stage::Container>();
    bool over = false;
    {
        // An owner of its own lets the film be ended while the level goes on.
        stage::Owner showing(level.owner);
        showing.play(filmPlayed(layer, film, true), [&over] { over = true; });
        ASSERT_TRUE(player.waitFor([&] { return !layer->children().empty(); }, 10, "the first picture"));
        auto* picture = dynamic_cast<stage::Film*>(layer->children().front());
        for (const double loud : {0.8, 0.2}) {
            volume = loud;
            // Two full lengths for each volume: a film that doesn't start anew would be closed by
            // then.
            player.run(2 * picture->duration());
            EXPECT_FALSE(picture->closed());
            EXPECT_EQ(picture->volume(), loud);
        }
        showing.end();
        player.run(0.1);
        EXPECT_TRUE(picture->closed());
    }
    // Ending the owner drops the story, so the callback for its regular end must not have run.
    EXPECT_FALSE(over);
}

struct Switch : SmallPanel {
    Switch(stage::Container* layer, double x, const char* called)
        : SmallPanel(layer, {.place = {x, 400}, .from = {.shift = {0, 200}, .scale = 0.3, .style = ease::outBack}}) {
        name = called;
        // Centred, so that the panel grows around its place from 0.3 of its size.
        add(make<stage::Quad>(200, 200, 0xC0A000))->centrePivot();
    }
};

TEST_F(GuiTest, ASmallPanelStopsTheHeroAndGoesWhenHeSetsOffOrAnotherOneComes) {
    auto* hero = level.hero = Hero::create(level.layerLevel, 600, 800);
    auto* left = make<Switch>(level.layerLevel, 500, "left");
    auto* right = make<Switch>(level.layerLevel, 1200, "right");
    // 900 at a speed of 200 take 4.5 seconds, so he is still well on his way when the panel comes.
    hero->move.to({1500, 800}, {.speed = 200});
    player.run(0.5);
    left->setShown(true);
    player.run(0.7);
    EXPECT_FALSE(hero->moving());
    EXPECT_TRUE(left->is("show"));

    right->setShown(true);
    player.run(0.7);
    EXPECT_TRUE(left->is("hide"));
    EXPECT_TRUE(right->is("show"));

    hero->move.to({1500, 800}, {.speed = 200});
    player.run(0.7);
    EXPECT_TRUE(right->is("hide"));
    EXPECT_TRUE(hero->moving());

    left->setShown(true);
    player.run(0.2);
    // A step of 10 takes 0.05 seconds and is over long before the panel has arrived. The panel has
    // to remember that he set off and still go.
    hero->move.to({hero->x + 10, 800}, {.speed = 200});  // a step while it still comes
    player.run(1.4);
    EXPECT_TRUE(left->is("hide"));
}

TEST_F(GuiTest, ACloseUpStaysWholeInTheZoomAndHoldsTheSceneBack) {
    struct Board : CloseUp {
        Board() : CloseUp({.place = {960, 540}, .from = {.scale = 1.2}}) {
            add(make<stage::Quad>(1800, 1000, 0xC0A000))->centrePivot();
        }
    };
    int taps = 0;
    auto* below = level.layerLevel->add(make<stage::Quad>(1920, 1080, 0x507050));
    Util::setOnClick(*below, [&] { ++taps; });
    auto* board = make<Board>();
    // The scene is enlarged before the close-up is shown. Taking part in that zoom, the board
    // would be 2160 wide and run over both sides of the screen.
    level.layerLevel->parent()->setScale(1.2);
    board->setShown(true);
    player.tap({20, 540});
    player.run(0.6);
    EXPECT_TRUE(board->is("show")) << "a tap on its way changes nothing";
    const auto look = Look(stage);
    // The board covers 60 to 1860 and 40 to 1040. Both points lie 5 inside opposite corners, so it
    // is neither moved nor cut.
    EXPECT_EQ(look.at(65, 45), 0xC0A000u);
    EXPECT_EQ(look.at(1855, 1035), 0xC0A000u);
    // Beside the board the ground 0x507050 is seen at a fifth of its brightness: 0x50 becomes
    // 0x10, 0x70 becomes 0x16.
    EXPECT_EQ(look.at(30, 540), 0x101610u);
    player.tap({960, 540});
    player.run(0.1);
    EXPECT_TRUE(board->is("show"));
    player.tap({20, 540});
    player.run(0.7);
    EXPECT_TRUE(board->is("hide"));
    EXPECT_EQ(taps, 0);
    // Once the board has gone, the same tap reaches the scene below.
    player.tap({20, 540});
    EXPECT_EQ(taps, 1);
}

class NotebookTest : public GuiTest {
protected:
    NotebookTest() {
        level.notebook = notebook = make<LevelNotebook>();
        magnifier = notebook->magnifier;
        auto* mark = make<stage::Quad>(200, 200, 0xFF8000);
        mark->centrePivot();
        level.createWatermark(400, 300, 200, 200, level.layerLevel, mark);
        notebook->showHelpButton();
        player.run(0.5);
    }
    void open() {
        // A failed assertion leaves only this function, and the calling test goes on.
        ASSERT_TRUE(player.tap("button_notebook"));
        player.run(0.5);
    }

    // The middle of the resting lens: -145, -255 from the middle of the screen, the position the
    // magnifier itself reports.
    static constexpr stage::Point lens{815, 285};
    LevelNotebook* notebook;
    Magnifier* magnifier;
};

TEST_F(NotebookTest, TheButtonOpensItAndATouchBesideThePageClosesIt) {
    const auto shown = count(notebook->signals, "show_start"), hidden = count(notebook->signals, "hide_complete");
    player.tap("button_notebook");
    // Two further taps while the notebook is opening. They must neither start it a second time nor
    // close it.
    player.tap({1885, 40});
    player.tap({100, 900});
    player.run(0.5);
    EXPECT_EQ(*shown, 1);
    EXPECT_EQ(notebook->signals.getState("state"), "show");
    player.tap({960, 900});  // the page
    player.run(0.5);
    EXPECT_EQ(*hidden, 0);
    EXPECT_TRUE(magnifier->enable());
    player.tap({100, 900});
    player.run(0.5);
    EXPECT_EQ(*hidden, 1);
    EXPECT_FALSE(magnifier->enable());
    EXPECT_FALSE(notebook->visible);
}

TEST_F(NotebookTest, OnlyMovingTheMagnifierCostsPower) {
    open();
    // Just too little to set off: the drag leaves the magnifier in its resting place.
    magnifier->setPower(4.9);
    player.drag(lens, {960, 640});
    EXPECT_EQ(magnifier->signals.getState("state"), "waiting_work");
    EXPECT_EQ(magnifier->position(), (stage::Point{-145, -255}));

    magnifier->setPower(Magnifier::maxPower);
    stage.pointerPressed(0, lens);  // as a finger does, which doesn't hover first
    stage.tick();
    // Thirty steps lead from the resting place to 960, 640. The second of holding still that
    // follows must cost nothing.
    for (int i = 1; i <= 30; ++i) player.move(lens + stage::Point{145, 355} * (i / 30.0));
    player.run(1);
    EXPECT_NEAR(magnifier->x, 0, 1e-9);
    EXPECT_NEAR(magnifier->y, 100, 1e-9);
    // Each step of moving costs 50 / 180, so full power lasts 180 steps. Thirty of them cost 8.33
    // and leave 41.67.
    EXPECT_NEAR(magnifier->power(), 50 - 30 * 50 / 180.0, 1e-9);
    EXPECT_FALSE(stage.pointerVisible);

    // x changes between 960 and 961, so that each step is a real move. 200 steps are more than the
    // 150 that are left.
    for (int i = 0; i < 200; ++i) player.move({960.0 + i % 2, 640});
    EXPECT_NE(magnifier->signals.getState("state"), "work") << "empty";
    EXPECT_TRUE(stage.pointerVisible);
    player.release({960, 640});
    player.run(0.7);
    EXPECT_EQ(magnifier->signals.getState("state"), "waiting_work");
    const double before = magnifier->power();
    player.run(6);
    // Power comes back at 5 in 6 seconds.
    EXPECT_NEAR(magnifier->power() - before, 5, 0.1);
}

TEST_F(NotebookTest, TheLensShowsWhatIsHiddenUnderIt) {
    auto* ground = make<stage::Quad>(1920, 1080, 0x507050);
    level.layerLevel->insert(ground, 0);
    open();
    magnifier->setPower(Magnifier::maxPower);
    // Hides the magnifier's own parts, so that the pixels show only what the lens uncovers.
    for (stage::DisplayObject* part : magnifier->children()) part->alpha = 0;

    EXPECT_EQ(Look(stage).at(960, 640), paper);
    player.press(lens);
    player.move({960, 640});
    player.run(0.7);
    const Look page = Look(stage);
    // The hint reaches 150 to each side, so only the lens decides here. -80, -78 is 111.7 from its
    // middle and inside; -90, -90 is 127.3 away and outside, so a square opening would fail.
    for (const auto& [dx, dy] : {std::pair(0, 0), {110, 0}, {0, 110}, {-80, -78}})
        EXPECT_EQ(page.at(960 + dx, 640 + dy), ink) << dx << ", " << dy;
    for (const auto& [dx, dy] : {std::pair(130, 0), {0, 130}, {-90, -90}})
        EXPECT_EQ(page.at(960 + dx, 640 + dy), paper) << dx << ", " << dy;

    player.move({400, 300});
    player.run(0.1);
    const Look scene = Look(stage);
    // The backdrop leaves three fifths of the light: 0xFF becomes 0x99 and 0x80 becomes 0x4D. The
    // ground beside the lens darkens the same way, from 0x507050 to 0x304330.
    EXPECT_EQ(scene.at(400, 300), 0x994D00u) << "through the backdrop";
    EXPECT_EQ(scene.at(540, 300), 0x304330u);
    EXPECT_EQ(scene.at(960, 640), paper);
    player.release({400, 300});
    player.run(0.7);
    EXPECT_EQ(Look(stage).at(400, 300), 0x304330u);
}

}  // namespace
