/*
 * Runs the game's shell: it loads the menu's files, builds the screens, and passes on keys, volume
 * and full screen as signals. The constructor starts three stories that go on side by side:
 * start() leads from loading to the main menu, watchSaving() reports trouble with the progress,
 * and keepSaving() saves again and again. Cards from tell() lie over everything and hold back the
 * keys. The free functions at the end reach the one App through a global pointer, so they work
 * only during its life.
 */
#include "app/menu/app.h"

#include "app/menu/cheats.h"
#include "app/menu/screens/screengame.h"
#include "app/menu/screens/screenmainmenu.h"
#include "app/menu/screens/screenpreloader.h"
#include "app/menu/screens/splashscreen.h"
#include "app/menu/settings/panelbonusbig.h"
#include "app/menu/settings/panelsettings.h"
#include "engine/statistics.h"

#include <algorithm>

using stage::Stage;

namespace menu {

static constexpr const char* atlas = "texture_atlas";
static constexpr const char* configFile = "assets/configs/level_sys";
static constexpr const char* sounds[] = {"water_loop",         "tobrin_main_menu_ambient",
                                         "tobrin_main",        "paper_change01",
                                         "paper_change",       "owl_wings01",
                                         "owl_wings",          "frog",
                                         "level_click",        "level_select",
                                         "obelisk_click",      "obelisk_activate",
                                         "obelisk_deactivate", "cheat_global_activate"};
static constexpr std::uint32_t backgroundColor = 0x020201;
static constexpr double musicDelay = 0.5, titleDelay = 0.5;
static constexpr int statisticsKey = 'T';
static constexpr double savingPause = 5;

static App* theApp = nullptr;

App& app() {
    return *theApp;
}

App::App(AppOptions options)
    : cheats(options.cheats),
      owner(Stage::current().clock),
      gameData(options.dataFolder),
      assetsManager(owner),
      soundManager(
          owner, Stage::current().mixer, signals,
          [this](const std::string& key) { return assetsManager.getSound(key); }, SoundManager::menuGroups),
      animObserver(owner),
      padManager(std::move(options.packs)) {
    // Comes first because make(), used two lines below, goes through app().
    theApp = this;
    Stage& stage = Stage::current();
    stage.root.add(make<stage::Quad>(stage::designWidth, stage::designHeight, backgroundColor));
    containerPanels_ = stage.root.add(make<stage::Container>());
    // Puts the panels' origin in the middle of the screen, so a panel at (0, 0) is centred.
    containerPanels_->setPosition(stage::designWidth / 2, stage::designHeight / 2);
    screenPreloader = containerPanels_->add(make<ScreenPreloader>());

    stage.onKeyDown.add(owner, [this](const stage::KeyEvent& key) { takeKey(key); });
    stage.onKeyUp.add(owner, [this](const stage::KeyEvent& key) { signals.dispatchSignal("key_up", key); });
    stage.onActive.add(owner, [&stage](bool active) { stage.paused = !active; });
    // The value has just come from gameData, so there's no need to save it.
    setGlobalVolume(gameData.globalVolume, false);
    setFullscreen(options.fullScreen);
    play(start());
    play(watchSaving());
    play(keepSaving());
}

App::~App() {
    // The order matters: the level goes while its screen, which the owner made, still exists; then
    // the owner ends and the waiting releases run. The pointer is cleared last, so that code run
    // by these steps can still call app().
    gameData.save();
    if (screenGame) screenGame->destroyLevel();
    owner.end();
    owner.clock().runReleases();
    theApp = nullptr;
}

stage::Story App::start() {
    co_await load();
    // Loading may be done before the loading screen has finished appearing. hideAnim() does
    // nothing unless the state is "show", so without this wait the screen would stay.
    co_await stage::until([this] { return screenPreloader->is("show"); });
    // A config without "sys" gives an empty object, and each flag below then counts as false.
    const auto config = assetsManager.getJson("sys_config").value("sys", nlohmann::json::object());
    if (config.value("isAllLevelsOpen", false)) gameData.openAllLevels();
    if (config.value("isAllSecretsOpen", false)) gameData.openAllSecrets();
    makeScreens();
    owner.everyTick([this] { animObserver.update(); });

    co_await stage::seconds(titleDelay);
    co_await screenMainMenu->start();
    co_await screenPreloader->hideAnim();
    co_await screenMainMenu->showTeamLogo();
    co_await screenMainMenu->showAnim();
    if (gameData.lost()) co_await tell(Message::progressDamaged);
    // Needs both the command line option and the flag in the config.
    if (cheats && config.value("isGlobalCheatsAvaiable", false)) make<Cheats>();
}

// Registers three segments at once, then waits for them in the order of need: the loading screen's
// own files, the music, and the big atlas. The loading screen and the music start as soon as their
// segment is there, while the rest still loads.
stage::Story App::load() {
    const std::string folder = menuFolder;
    LoadSegment* preloader = assetsManager.addLoadSegment("segment_preloader");
    for (const std::string clip : {"animation_level_loading", "animation_sys_loading"})
        preloader->addFile({.type = "GafBundle", .name = clip, .path = folder + clip + ".zip"});
    preloader->addFile({.type = "TextureAtlas",
                        .name = messagesAtlas,
                        .path = folder + "messages.webp",
                        .pathXml = folder + "messages.xml"});
    preloader->addFile({.type = "SysConfig", .name = "sys_config", .path = configFile, .isEncrypt = true});
    LoadSegment* music = assetsManager.addLoadSegment("segment_music");
    for (const std::string sound : sounds)
        music->addFile({.type = "Sound", .path = folder + "sounds/" + sound + ".mp3"});
    LoadSegment* main = assetsManager.addLoadSegment("segment_main");
    main->addFile(
        {.type = "TextureAtlas", .name = atlas, .path = folder + atlas + ".webp", .pathXml = folder + atlas + ".xml"});

    co_await preloader->loaded();
    play(screenPreloader->showAnim());
    co_await music->loaded();
    play(playMusic());
    co_await main->loaded();

    // It can do without sounds.
    const auto& failed = assetsManager.failed();
    // Looks for the first failed path that isn't a sound: a lost "frog.mp3" is passed over, a lost
    // "messages.webp" ends the game.
    const auto missing = std::ranges::find_if(failed, [](const std::string& path) { return !path.ends_with(".mp3"); });
    if (missing != failed.end()) co_await endDamaged();
}

stage::Story App::endDamaged() {
    co_await tell(Message::gameDamaged);
    exit();
    // The condition never holds, so load() and start() stay suspended here and don't go on to
    // build screens from files that are lacking.
    co_await stage::until([] { return false; });
}

stage::Story App::playMusic() {
    co_await stage::seconds(musicDelay);
    musicBackground = SingleSound::create(soundManager, {.key = "tobrin_main", .group = "sound_group_app_music"},
                                          SoundPlayData{.loops = -1});
}

// Must follow load(), since the screens' pictures come from the atlas. Later ones lie above
// earlier ones.
void App::makeScreens() {
    screenMainMenu = containerPanels_->add(make<ScreenMainMenu>());
    screenGame = containerPanels_->add(make<ScreenGame>());
    panelSettings = containerPanels_->add(make<PanelSettings>());
    panelBonusBig = containerPanels_->add(make<PanelBonusBig>());
    play(panelSettings->switchSheet("sheet_levels"));
}

void App::takeKey(const stage::KeyEvent& key) {
    // Set even when no card is there; tell() clears it before it waits for an answer. While a card
    // lies there, the key does nothing else, not even the one for the statistics.
    answered_ = true;
    if (telling_) return;
    if (key.keyCode == statisticsKey)
        toggleStatistics(owner);
    else
        signals.dispatchSignal("key_down", key);
}

bool App::getFullscreen() const {
    return Stage::current().fullScreen;
}

void App::setFullscreen(bool value) {
    // Without a change nothing is stored and no signal is sent.
    if (value == getFullscreen()) return;
    Stage::current().fullScreen = value;
    gameData.setFullscreen(value);
    signals.dispatchSignal("fullscreen_change", value);
}

void App::setGlobalVolume(double value, bool isSave) {
    // A value of 1.3 becomes 1, and what is stored, played and signalled is this limited value.
    gameData.globalVolume = std::clamp(value, 0.0, 1.0);
    if (isSave) gameData.save();
    soundManager.getSoundGroup("sound_group_app")->volume = gameData.globalVolume;
    signals.dispatchSignal("global_volume_change", gameData.globalVolume);
}

void App::exit() {
    Stage::current().quit = true;
}

void App::playSound(const std::string& key, const std::string& group) {
    SingleSound::create(soundManager, {.key = key, .group = group}, SoundPlayData{.destroyAfter = true});
}

void App::playPaperSound() {
    playSound(Util::rendomElement<std::string>({"paper_change", "paper_change01"}));
}

// Shows one card from start to end: waits for its turn, tells a level that the menu is open, dims
// the screen, and waits for a key or a click. Its caller goes on only when the card is gone.
stage::Story App::tell(Message message) {
    // A card that is asked for while another lies there waits for it to go.
    co_await stage::until([this] { return !telling_; });
    telling_ = true;
    if (screenGame) screenGame->tellLevel("settings_menu_show");
    showPointer();
    playPaperSound();
    auto* view = Stage::current().root.add(make<stage::Container>());
    view->name = "message";
    auto* background = view->add(make<stage::Quad>(stage::designWidth, stage::designHeight, 0));
    background->alpha = 0;
    owner.tween(*background, dimTime, {.alpha = dimness});
    Util::setOnClick(*background, [this] { answered_ = true; });
    auto* card = view->add(make<MessageCard>(message));
    co_await card->showAnim();
    answered_ = false;  // what was pressed before it could be read
    co_await stage::until([this] { return answered_; });
    owner.tween(*background, dimTime, {.alpha = 0});
    co_await card->hideAnim();
    owner.release(view);
    if (screenGame) screenGame->tellLevel("settings_menu_hide");
    // Falls only after the card has slid out and the level has been told, so that the next card
    // can't overlap with this one.
    telling_ = false;
}

stage::Story App::watchSaving() {
    using enum GameData::Unsaved;
    auto told = no;
    while (true) {
        // Wakes only when the reason differs from the last one dealt with, so a lasting fault is
        // told once. If it goes away, told becomes "no", and the same fault is told anew when it
        // returns.
        co_await stage::until([&] { return gameData.unsaved() != told; });
        co_await stage::until([this] { return screenGame && (screenMainMenu->is("show") || screenGame->is("show")); });
        // Read again, because the reason may have changed during the wait for a screen. If it's
        // gone by now, no card appears.
        told = gameData.unsaved();
        if (told == no) continue;
        co_await tell(told == runsAlready  ? Message::runsAlready
                      : told == diskFull   ? Message::diskFull
                      : told == notAllowed ? Message::notAllowed
                                           : Message::diskFails);
    }
}

// Goes on until the owner ends. setGlobalVolume() keeps the sound group and gameData equal, so a
// difference means that gameData has got another volume by itself; the call then brings the group
// and the listeners up to date.
stage::Story App::keepSaving() {
    while (true) {
        co_await stage::seconds(savingPause);
        gameData.save();
        // A record that has come late brings its own.
        if (soundManager.getSoundGroup("sound_group_app")->volume != gameData.globalVolume)
            setGlobalVolume(gameData.globalVolume, false);
    }
}

void showPointer() {
    Stage::current().pointerVisible = true;
    Stage::current().pointerShape = Stage::PointerShape::arrow;
}

stage::Region texture(const std::string& key) {
    return app().assetsManager.getTexture(key, atlas);
}

// The picture belongs to the application's owner, as make() arranges; the caller gets a plain
// pointer.
stage::Image* image(const std::string& key) {
    auto* image = make<stage::Image>(texture(key));
    image->centrePivot();
    return image;
}

// Clip and number are copied into the wait, because it's used after this function has returned.
// The story goes on through animObserver, which start() updates on each tick once the screens are
// made.
stage::Wait frame(stage::Clip* clip, int frame) {
    return stage::Wait(
        [=](stage::Owner&, stage::Resume resume) { app().animObserver.setOnGafMcFrame(clip, frame, resume); });
}

}  // namespace menu
