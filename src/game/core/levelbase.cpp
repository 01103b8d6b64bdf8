/*
 * Carries a level from its configuration through loading, play and the end. startLevel() reads the
 * configuration, loadAssets() fills the preloader, and the preloader's signals lead to
 * initSounds() and loadingComplete(), which builds the scene and lifts the black cover. After that
 * the phases are told as states on the bus, which also brings in keys, secrets and volume changes.
 * The managers, layers and cover that start as null aren't made here, so a derived class has to
 * set them before the steps that use them.
 */
#include "game/core/levelbase.h"

#include "engine/audio/soundsdefinition.h"
#include "game/core/gui/buttonsettings.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/gui/panelgui.h"
#include "game/core/managers/cursor.h"
#include "game/core/managers/zoom.h"
#include "game/core/preloader.h"
#include "stage/log.h"

#include <algorithm>

using nlohmann::json;

static constexpr const char* configFile = "assets/configs/level_sys";
static constexpr const char* sysSoundsFolder = "assets/sys/soundsFromSWC/";
static constexpr double fadeTime = 1.5;
static constexpr double secretAnimDelay = 1000;  // milliseconds
static constexpr double focusLossDelay = 200;    // milliseconds
static constexpr int escapeKey = 27;
static constexpr int spaceKey = 32;

IBasicLevel* GlobalParametrs::level = nullptr;
std::string GlobalParametrs::assetsLocation = "assets/";

// An encrypted bundle has no extension: "assets/assets_sys" if encrypted, otherwise
// "assets/assets_sys.zip".
static std::string bundlePath(const std::string& path, bool encrypted) {
    return encrypted ? path : path + ".zip";
}

static AssetDescriptor atlas(const std::string& name, const std::string& folder) {
    return {.type = "TextureAtlas", .name = name, .path = folder + name + ".png", .pathXml = folder + name + ".xml"};
}

LevelBase::LevelBase(std::string levelName, LevelFiles files)
    : owner_(stage::Stage::current().clock),
      levelName_(std::move(levelName)),
      files_(std::move(files)),
      root_(owner_.make<stage::Container>()),
      assetsManager(owner_),
      soundManager(owner_.make<SoundManager>(
          owner_, stage::Stage::current().mixer, signals,
          [this](const std::string& key) { return assetsManager.getSound(key); }, SoundManager::levelGroups)),
      cheatManager(*this) {
    // level() reads this pointer, so whatever calls it can be made only from here on, not among
    // the members above.
    GlobalParametrs::level = this;
    if (files_.music.empty()) files_.music = {levelName_ + "_background_1"};
    signals.setState("gameplay_phase", "waiting_start");
    signals.setState("audio_listener_tobrin_target", "tobrin");

    // Touches anywhere on the level reach its root.
    root_->add(owner_.make<stage::Quad>(stage::designWidth, stage::designHeight, 0))->alpha = 0;
    root_->onTouch([this](const stage::Touch& touch) { takeTouch(touch); });

    auto& stage = stage::Stage::current();
    stage.onKeyDown.add(owner_, [this](const stage::KeyEvent& key) { signals.dispatchSignal("key_down", key); });
    stage.onKeyUp.add(owner_, [this](const stage::KeyEvent& key) { signals.dispatchSignal("key_up", key); });
    stage.onActive.add(owner_, [this](bool active) { active ? onActivate() : onDeactivate(); });

    signals.addSignalListener("key_down", [this](const stage::KeyEvent& key) { takeKey(key); });
    for (const char* menuMoved : {"settings_menu_show", "settings_menu_hide"})
        signals.addSignalListener(menuMoved, [this] { cursor->reset(); });
    signals.addSignalListener("secret_unlock", [this](const std::string& name) {
        // The delay leaves a second between the unlocking and the flight of the bonus.
        setTimer([this, name] { panelGUI->showSecretUnlockAnim(name); }, secretAnimDelay);
    });
    signals.addSignalListener("set_global_volume", [this](double volume) {
        soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_ROOT)->volume = volume;
    });
    signals.addSignalListener("tween_level_audios_volume", [this](const VolumeChange& change) {
        fadeSounds(GlobalParametrs::AUDIO_G_GAME, change);
    });
}

LevelBase::~LevelBase() {
    // If the host has called destroyLevel(), the owner has ended and nothing is left to do.
    // Otherwise the releases run here, while the members still exist.
    if (!owner_.ended()) {  // as of a level that's a plain variable
        destroyLevel();
        owner_.clock().runReleases();
    }
    // A newer level may already have put itself here, and its pointer must stay.
    if (GlobalParametrs::level == this) GlobalParametrs::level = nullptr;
}

stage::Quad* LevelBase::makeCover(std::uint32_t color) {
    auto* cover = owner_.make<stage::Quad>(stage::designWidth, stage::designHeight, color);
    cover->centrePivot();
    cover->setPosition(stage::designWidth / 2, stage::designHeight / 2);
    cover->touchable = false;
    return cover;
}

// The object goes into the area's content, so its position counts from the area and not from the
// layer. The notebook has to exist by now, as its magnifier takes the area.
EraseArea* LevelBase::createWatermark(double x, double y, double width, double height, stage::Container* layer,
                                      stage::DisplayObject* object) {
    auto* area = layer->add(owner_.make<EraseArea>(width, height));
    area->setPosition(x, y);
    area->content->add(object);
    notebook->magnifier->addEraseArea(area);
    return area;
}

// The start.

void LevelBase::startLevel(const LevelData* levelData, const std::string& assetsLocation) {
    // Kept for all, since addLevelFiles() builds its paths from it once the configuration is in.
    GlobalParametrs::assetsLocation = assetsLocation;
    if (levelData) levelData_ = *levelData;
    // The level's own name wins over whatever name the host's data carries.
    levelData_.name = levelName_;
    auto* segment = assetsManager.addLoadSegment("sys_load");
    segment->addFile({.type = "Json", .name = "level_sys_config", .path = configFile, .isEncrypt = true});
    segment->load([this] { readConfig(); });
}

void LevelBase::readConfig() {
    sysConfig_ = assetsManager.getJson("level_sys_config");
    // Asking for a missing key adds it as null, so a missing section or level shows up below as
    // something that is no object.
    json& sys = sysConfig_["sys"];
    json& level = sysConfig_["levels"][levelName_];
    if (!sys.is_object() || !level.is_object()) return fail(std::string(configFile) + " lacks this level");
    // A level run as "solo" needs "swfEnable" in its own section; if that is absent, it counts as
    // false and the start ends here.
    if (levelData_.runType == "solo" && !level.value("swfEnable", false)) return fail("it can't be started by itself");

    // The present value is the fallback, so a speed set by a derived class holds if the
    // configuration names none.
    heroSpeed = sys.value("heroSpeed", heroSpeed);
    levelData_.cheatsAvaiable = sys.value("cheatsAvaiable", false);
    levelData_.cheatsActivate = sys.value("cheatsActivate", false);
    // Listeners get the data with the cheat flags filled in, but before any file of the level is
    // loaded.
    signals.dispatchSignal("level_start", levelData_);
    loadAssets();
}

void LevelBase::loadAssets() {
    signals.setState("level_phase", "load_assets");
    // These files and the ones below must be in the segments before load() at the end, which is
    // also why the listeners are added first.
    addLevelFiles();
    const bool encrypted = sysConfig_["sys"].value("isAssetsSysEncrypt", false);
    preloader->loadSegmentPreload->addFile(
        {.type = "AssetsBundle",
         .name = "assets_sys",
         .path = bundlePath("assets/assets_sys", encrypted),
         .isEncrypt = encrypted,
         .isSyncLoad = true,
         .groups = {{"sys",
                     {{.type = "GafBundle", .name = "gaf_sys", .path = "gaf_sys.zip"},
                      atlas("texture_atlas_sys", ""),
                      {.type = "Json", .name = "scene_sounds_sys", .path = "scene_sounds_sys.json"}}}}});
    for (const std::string_view name : SoundManager::SYS_AUDIO_NAMES)
        preloader->loadSegmentPreload->addFile({.type = "Sound", .path = sysSoundsFolder + std::string(name) + ".mp3"});

    preloader->signals.addSignalListener("music_loaded", [this] { initSounds(); });
    preloader->signals.addSignalListener("loading_complete", [this] { loadingComplete(); });
    preloader->signals.addSignalListener("loading_failed",
                                         [this](const std::string& path) { fail(path + " is missing or damaged"); });
    preloader->load();
}

// Names the level's files in one of two ways. For a level "attic" under "assets/", loose files
// have paths such as "assets/attic/scene_sounds.json", while otherwise the entry
// "scene_sounds.json" is looked for in "assets/assets_attic.zip". A level without "assetsMode"
// counts as loose.
void LevelBase::addLevelFiles() {
    const json& config = sysConfig_["levels"][levelName_];
    const bool loose = config.value("assetsMode", "local") == "local";
    const std::string folder = GlobalParametrs::assetsLocation + levelName_ + "/";
    const std::string place = loose ? folder : "";  // entries of an archive have no folder

    // What initSounds() needs, the music and the scene sounds' descriptions, goes into the first
    // group; the rest can come later.
    std::vector<AssetDescriptor> first, main;
    for (const std::string& name : files_.music)
        first.push_back({.type = "Sound", .path = folder + name, .isEncrypt = true});
    for (const std::string& name : files_.sceneSounds)
        first.push_back({.type = "Json", .name = name, .path = place + name + ".json"});
    if (loose)
        main.push_back({.type = "SoundsBundle", .path = folder + "sounds.zip"});
    else
        for (const std::string& name : files_.sceneSounds)
            main.push_back({.type = "SoundsBundleSWC", .path = folder + "sounds_swc.swc", .fromSceneSounds = name});
    for (const std::string& name : files_.gafBundles)
        main.push_back({.type = "GafBundle", .name = name, .path = place + name + ".zip"});
    for (const std::string& name : files_.atlases) main.push_back(atlas(name, place));

    if (loose) {
        for (AssetDescriptor& file : first) preloader->loadSegmentPreload->addFile(std::move(file));
        for (AssetDescriptor& file : main) preloader->loadSegmentMain->addFile(std::move(file));
        return;
    }
    // Both groups travel in one bundle here, so the split into first and main is given inside it
    // instead of by segment.
    const bool encrypted = config.value("isAssetsEncrypt", false);
    preloader->loadSegmentMain->addFile(
        {.type = "AssetsBundle",
         .name = "assets_main",
         .path = bundlePath(GlobalParametrs::assetsLocation + "assets_" + levelName_, encrypted),
         .isEncrypt = encrypted,
         .groups = {{"first", std::move(first)}, {"main", std::move(main)}}});
}

// Runs on "music_loaded", while the main files may still be on their way, so an override can't
// count on pictures or clips. At least one file of scene sounds has to be named, because the
// listeners and the music are made from the first.
void LevelBase::initSounds() {
    for (const std::string& name : files_.sceneSounds) {
        auto* sounds = owner_.make<SoundsDefinition>(*soundManager, assetsManager.getJson(name), name);
        if (!sceneSoundsMain) sceneSoundsMain = sounds;
    }
    audioListenerCamera = sceneSoundsMain->createAudioListener("audio_listener_camera");
    audioListenerTobrin = sceneSoundsMain->createAudioListener("audio_listener_tobrin");
    if (files_.randomSounds) sceneSoundsMain->createAllRandomSoundsSequences(GlobalParametrs::AUDIO_G_LEVEL_SOUNDS);
    if (!files_.startsMusic) return;
    startMusic();
    // The group is silenced right after the start and then faded to the default volume of
    // VolumeChange, so the music doesn't begin with a jump.
    soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_LEVEL_MUSIC)->volume = 0;
    fadeSounds(GlobalParametrs::AUDIO_G_LEVEL_MUSIC, {});
}

void LevelBase::startMusic() {
    // There is always a first piece, since the constructor puts in the default name if the list is
    // empty.
    musicMain = sceneSoundsMain->createSound({.sceneKey = files_.music.front(),
                                              .group = GlobalParametrs::AUDIO_G_LEVEL_MUSIC,
                                              .play = SoundPlayData{.loops = -1}});
}

// The order matters here. The cover is made opaque before the scene is built behind it, the panel
// has its icon before init() runs, and the secrets come after init() so that they can use the
// scene. Only then does the cover fade.
void LevelBase::loadingComplete() {
    sceneSoundsSys =
        owner_.make<SoundsDefinition>(*soundManager, assetsManager.getJson("scene_sounds_sys"), "scene_sounds_sys");
    buttonSettings = owner_.make<ButtonSettings>();
    screenBlackOver->alpha = 1;
    panelGUI->init();
    init();
    for (const std::string& secret : levelData_.secretsInfo) createSecret(secret);
    startTween(screenBlackOver, fadeTime, {.alpha = 0, .delay = blackOverStartFadeDelay, .style = ease::inOut});
}

void LevelBase::init() {
    signals.setState("level_phase", "game");
    cursor->init();
}

void LevelBase::fail(const std::string& reason) {
    const std::string message = levelName_ + ": " + reason;
    stage::report("level", message);
    signals.dispatchSignal("level_failed", message);
}

void LevelBase::fadeSounds(const std::string& group, const VolumeChange& change) {
    // The tween works on the group's own volume, starting from whatever it is now, so a fade can
    // begin at any level.
    owner_.tween(change.time).to(soundManager->getSoundGroup(group)->volume, change.volume).style(change.ease);
}

// The heartbeat.

void LevelBase::moveCursor() {
    // Touches can come in before a derived class has made the cursor; mouse_ still keeps the
    // position.
    if (cursor) cursor->setPosition(mouse_);
}

void LevelBase::followHero() {
    const auto* hero = getHeroSprite();
    // With any other target the listener is left where it is, so that something else can place it.
    if (!hero || !audioListenerTobrin || signals.getState("audio_listener_tobrin_target") != "tobrin") return;
    audioListenerTobrin->x = hero->x;
    audioListenerTobrin->y = hero->y;
}

int LevelBase::addForUpdate(std::function<void()> f) {
    // The count is raised before it's used, so the first id is 1 and 0 stays free to mark an ended
    // update.
    updates_.push_back({++lastUpdate_, std::move(f)});
    return lastUpdate_;
}

void LevelBase::removeForUpdate(int id) {
    // The entry is only marked, not erased, because an update may remove itself or another while
    // runUpdates() is going through the list. An unknown id does nothing.
    for (Update& update : updates_)
        if (update.id == id) update.id = 0;
}

void LevelBase::runUpdates() {
    // The size is read anew at each step, so an update added by another one runs in the same
    // frame. The check of the owner stops the loop if an update has destroyed the level.
    for (std::size_t i = 0; i < updates_.size() && !owner_.ended(); ++i)
        if (updates_[i].id) updates_[i].f();
    // Marked entries go only now, when no callback is running any more.
    std::erase_if(updates_, [](const Update& update) { return !update.id; });
}

void LevelBase::setOnGafMcFrame(stage::Clip* clip, int frame, std::function<void()> f, std::string_view type) {
    // A frame past the end would never be reached, so it's cut to the last one: 50 on a clip of 40
    // frames becomes 40.
    animObserver_.setOnGafMcFrame(clip, std::min(frame, clip->totalFrames()), std::move(f), type);
}

void LevelBase::runFrameListeners() {
    animObserver_.update();
}

void LevelBase::setTimer(std::function<void()> f, double milliseconds) {
    owner_.timer(milliseconds, std::move(f));
}

void LevelBase::takeTouch(const stage::Touch& touch) {
    // A pointer that has left gives no new position, so the cursor stays at the last one.
    if (touch.phase == stage::TouchPhase::left) return;
    mouse_ = touch.at;
    moveCursor();
    if (touch.phase == stage::TouchPhase::ended && touch.tapCount == 2) signals.dispatchSignal("skip_cutscene");
}

void LevelBase::takeKey(const stage::KeyEvent& key) {
    // The settings open only between levelStarting() and levelEnding(), while the space key sends
    // its signal in any phase.
    if (key.keyCode == escapeKey && signals.getState("gameplay_phase") == "game")
        signals.dispatchSignal("show_settings_menu");
    if (key.keyCode == spaceKey) signals.dispatchSignal("skip_cutscene");
}

// The phases.

void LevelBase::levelStarting() {
    // "gameplay_phase" goes from "waiting_start" to "game" here, then to "ending" and "complete".
    // "level_phase" is separate and has been "game" since init().
    signals.setState("gameplay_phase", "game");
    signals.dispatchSignal("random_sounds_sequences_event", "level_starting");
    buttonSettings->show();
    if (notebook) notebook->showHelpButton();
    if (audioListenerTobrin) audioListenerTobrin->enable = true;
}

void LevelBase::levelEnding() {
    signals.setState("gameplay_phase", "ending");
    signals.dispatchSignal("random_sounds_sequences_event", "level_ending");
    buttonSettings->hide();
    if (notebook) notebook->hideHelpButton();
    // The closing sequence shouldn't start inside a zoomed view.
    zoom->leave();
}

void LevelBase::levelComplete() {
    // The sounds fade over 1.5 seconds, the same time as the cover takes by default, so silence
    // and black arrive together. The host hears of the end only then, when removing the level
    // can't be seen.
    fadeSounds(GlobalParametrs::AUDIO_G_GAME, {.time = fadeTime, .ease = ease::out, .volume = 0});
    showScreenBlackOver([this] {
        signals.setState("level_phase", "complete");
        signals.setState("gameplay_phase", "complete");
        signals.dispatchSignal("level_complete", levelName_);
    });
}

void LevelBase::showScreenBlackOver(std::function<void()> then, double time, stage::Ease style) {
    owner_.tween(*screenBlackOver, time, {.alpha = 1, .style = style}, std::move(then));
}

void LevelBase::hideScreenBlackOver(std::function<void()> then, double time, stage::Ease style) {
    owner_.tween(*screenBlackOver, time, {.alpha = 0, .style = style}, std::move(then));
}

void LevelBase::onActivate() {
    active_ = true;
    stage::Stage::current().paused = false;
}

void LevelBase::onDeactivate() {
    active_ = false;
    // Focus may be lost just for a moment. If it comes back after 150 milliseconds, active_ is
    // true again when the timer fires, and the level isn't paused.
    owner_.timer(focusLossDelay, [this] {
        if (!active_) stage::Stage::current().paused = true;
    });
}

void LevelBase::destroyLevel() {
    // A second call, such as the one from the destructor, finds the owner ended and does nothing.
    if (owner_.ended()) return;
    root_->removeFromParent();
    // The sound manager was made by the owner, so it has to be disposed of before the owner ends.
    soundManager->dispose();
    assetsManager.dispose();
    owner_.end();
    auto& stage = stage::Stage::current();
    // The stage is shared and outlives the level, so a pause or a hidden or changed pointer would
    // otherwise stay for whatever comes next.
    stage.paused = false;
    stage.pointerVisible = true;
    stage.pointerShape = stage::Stage::PointerShape::arrow;
}
