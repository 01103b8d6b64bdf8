/*
 * Takes a level from its name to a playable scene in steps, each begun by a callback of the one
 * before. The system configuration is loaded and checked first and its settings are merged into
 * levelData, which also decides whether files come loose or from archives. Files are then queued
 * in the preloader, whose signals lead to initSounds and loadingComplete. The sounds must be set
 * up before loading completes, because init() uses a listener that initSounds finds or makes.
 * Files needed later come through load(), a story of its own. Failures end in fail().
 */
#include "engine/audio/soundsdefinition.h"
#include "game/core/gui/buttonsettings.h"
#include "game/core/gui/panelgui.h"
#include "game/core/level.h"
#include "game/core/managers/cursor.h"
#include "game/core/preloader.h"
#include "stage/log.h"
#include "stage/memory.h"

// How a level comes in: configuration, files, sounds, scene.

using nlohmann::json;

static constexpr const char* configFile = "assets/configs/level_sys";
static constexpr const char* sysSoundsFolder = "assets/sys/soundsFromSWC/";
static constexpr double fadeTime = 1.5;

// An encrypted bundle is asked for by its bare path, a plain one with the extension:
// "assets/assets_sys" becomes "assets/assets_sys.zip".
static std::string bundlePath(const std::string& path, bool encrypted) {
    return encrypted ? path : path + ".zip";
}

// The folder is simply put before the name, so it has to end in a slash or be empty, as it is for
// entries of an archive.
static AssetDescriptor atlas(const std::string& name, const std::string& folder) {
    return {.type = "TextureAtlas", .name = name, .path = folder + name + ".webp", .pathXml = folder + name + ".xml"};
}

static AssetDescriptor gafBundle(const std::string& name, const std::string& folder) {
    return {.type = "GafBundle", .name = name, .path = folder + name + ".zip"};
}

void BasicLevel::startLevel(const LevelData* data, const std::string& assetsLocation) {
    GlobalParametrs::assetsLocation = assetsLocation;
    // Null data leaves levelData as it was. The name is set afterwards, so the level's own name
    // wins over the one in data.
    if (data) levelData = *data;
    levelData.name = name;
    auto* segment = assetsManager.addLoadSegment("sys_load");
    segment->addFile({.type = "SysConfig", .name = "level_sys_config", .path = configFile, .isEncrypt = true});
    segment->load([this] { readConfig(); });
}

void BasicLevel::readConfig() {
    if (!assetsManager.failed().empty()) return fail(std::string(configFile) + " is missing or damaged");
    sysConfig = assetsManager.getJson("level_sys_config");
    // On a json that isn't const, operator[] adds a null for an absent key instead of failing, and
    // the is_object test below turns that null away.
    json& sys = sysConfig["sys"];
    json& level = sysConfig["levels"][name];
    if (!sys.is_object() || !level.is_object()) return fail(std::string(configFile) + " lacks this level");
    if (levelData.runType == "solo" && !level.value("swfEnable", false)) return fail("it can't be started by itself");

    heroSpeed = sys.value("heroSpeed", heroSpeed);
    // Cheats need the consent of both the caller and the configuration, while cheatsActivate comes
    // from the configuration alone.
    levelData.cheatsAvaiable = levelData.cheatsAvaiable && sys.value("cheatsAvaiable", false);
    levelData.cheatsActivate = sys.value("cheatsActivate", false);
    // Sent once levelData is final, so listeners get the merged settings, but before any of the
    // level's files are queued.
    signals.dispatchSignal("level_start", levelData);
    loadAssets();
}

void BasicLevel::loadAssets() {
    signals.setState("level_phase", "load_assets");
    addLevelFiles();
    const bool encrypted = sysConfig["sys"].value("isAssetsSysEncrypt", false);
    preloader_->loadSegmentPreload->addFile(
        {.type = "AssetsBundle",
         .name = "assets_sys",
         .path = bundlePath("assets/assets_sys", encrypted),
         .isEncrypt = encrypted,
         .isSyncLoad = true,
         .groups = {{"sys",
                     {{.type = "GafBundle", .name = "gaf_sys", .path = "gaf_sys.zip"},
                      atlas("texture_atlas_sys", ""),
                      {.type = "Json", .name = "scene_sounds_sys", .path = "scene_sounds_sys.json"}}}}});
    for (const std::string_view sound : SoundManager::SYS_AUDIO_NAMES)
        preloader_->loadSegmentPreload->addFile(
            {.type = "Sound", .path = sysSoundsFolder + std::string(sound) + ".mp3"});

    // The listeners are added before load(), so no signal can be sent before somebody hears it.
    preloader_->signals.addSignalListener("music_loaded", [this] { initSounds(); });
    preloader_->signals.addSignalListener("loading_complete", [this] { loadingComplete(); });
    preloader_->signals.addSignalListener("loading_failed",
                                          [this](const std::string& path) { fail(path + " is missing or damaged"); });
    preloader_->load();
}

// A level without "assetsMode" counts as loose. The use of at() relies on readConfig having found
// the level's entry; it throws if there is none.
bool BasicLevel::filesAreLoose() const {
    return sysConfig.at("levels").at(name).value("assetsMode", "local") == "local";
}

/// The level's archive, or one that `part` names.
AssetDescriptor BasicLevel::archive(const std::string& part, std::vector<AssetGroup> groups) const {
    const bool encrypted = sysConfig.at("levels").at(name).value("isAssetsEncrypt", false);
    // For a level "a" the empty part gives the path "assets_a" and the name "assets_main"; the
    // part "b" gives "assets_a_b" and "assets_b".
    const std::string path = GlobalParametrs::assetsLocation + "assets_" + name + (part.empty() ? "" : "_" + part);
    return {.type = "AssetsBundle",
            .name = "assets_" + (part.empty() ? "main" : part),
            .path = bundlePath(path, encrypted),
            .isEncrypt = encrypted,
            .groups = std::move(groups)};
}

void BasicLevel::addLevelFiles() {
    const bool loose = filesAreLoose();
    const std::string folder = GlobalParametrs::assetsLocation + name + "/";
    const std::string place = loose ? folder : "";  // entries of an archive have no folder
    // A copy, since files_ must keep the two lists apart: initSounds makes random sequences for
    // the first one only.
    auto sounds = files_.sceneSounds;
    sounds.insert(sounds.end(), files_.locationSounds.begin(), files_.locationSounds.end());

    std::vector<AssetDescriptor> first, main;
    // Music and sound bundles keep the full folder in both modes; only what uses `place` shrinks
    // to a bare entry name in an archive.
    for (const std::string& file : files_.music)
        first.push_back({.type = "Sound", .path = folder + file, .isEncrypt = true});
    for (const std::string& file : sounds)
        first.push_back({.type = "Json", .name = file, .path = place + file + ".json"});
    if (loose)
        main.push_back({.type = "SoundsBundle", .path = folder + "sounds.zip"});
    else
        for (const std::string& file : sounds)
            main.push_back({.type = "SoundsBundleSWC", .path = folder + "sounds_swc.swc", .fromSceneSounds = file});
    for (const std::string& file : files_.gafBundles) main.push_back(gafBundle(file, place));
    for (const std::string& file : files_.atlases) main.push_back(atlas(file, place));

    if (loose) {
        for (AssetDescriptor& file : first) preloader_->loadSegmentPreload->addFile(std::move(file));
        for (AssetDescriptor& file : main) preloader_->loadSegmentMain->addFile(std::move(file));
    } else {
        // The two loose segments become two groups of one archive, so the whole of it goes into
        // the main segment.
        preloader_->loadSegmentMain->addFile(archive("", {{"first", std::move(first)}, {"main", std::move(main)}}));
    }
}

// The parameter is taken by value, so that it lives in the coroutine's frame and later.part is
// still there after a wait.
stage::Story BasicLevel::load(LaterFiles later) {
    const bool loose = filesAreLoose();
    const std::string place = loose ? GlobalParametrs::assetsLocation + name + "/" : "";
    std::vector<AssetDescriptor> files;
    for (const std::string& file : later.gafBundles) files.push_back(gafBundle(file, place));
    for (const std::string& file : later.atlases) files.push_back(atlas(file, place));
    if (!loose) files = {archive(later.part, {{"main", std::move(files)}})};
    auto* segment = assetsManager.addLoadSegment(later.part);
    segment->files = std::move(files);
    // The list may already hold failures of earlier loads, so only its growth counts: 2 before and
    // 3 after means that something failed meanwhile.
    const std::size_t failed = assetsManager.failed().size();
    co_await segment->loaded();
    if (assetsManager.failed().size() > failed) fail(assetsManager.failed().back() + " is missing or damaged");
}

void BasicLevel::initSounds() {
    const auto read = [this](const std::string& file) {
        auto* sounds = make<SoundsDefinition>(*soundManager, assetsManager.getJson(file), file);
        sounds->group = GlobalParametrs::AUDIO_G_LEVEL_SOUNDS;
        sounds->createAudioListeners();
        sceneSounds_.push_back(sounds);
        return sounds;
    };
    for (const std::string& file : files_.sceneSounds) {
        auto* sounds = read(file);
        if (files_.randomSounds) sounds->createAllRandomSoundsSequences(sounds->group);
    }
    // No random sequences here: a Location makes those for its own file, in a sound group of its
    // own.
    for (const std::string& file : files_.locationSounds) read(file);
    // Only after the files are read, since listener() may have to create one from the first of
    // them.
    audioListenerCamera = listener("audio_listener_camera");
    audioListenerTobrin = listener("audio_listener_tobrin");
    if (!files_.startsMusic) return;
    startMusic();
    // The group is silenced before it's faded in, so the music doesn't start at full volume.
    soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_LEVEL_MUSIC)->volume = 0;
    fadeSounds(GlobalParametrs::AUDIO_G_LEVEL_MUSIC, {});
}

// Prefers a listener that already exists. Otherwise the first definition read creates it, so the
// level must name at least one file of sounds.
AudioListener* BasicLevel::listener(const std::string& key) const {
    auto* found = soundManager->getAudioListener(key);
    return found ? found : sceneSounds_.front()->createAudioListener(key);
}

void BasicLevel::startMusic() {
    musicMain = soundsWith(files_.music.front())
                    .createSound({.sceneKey = files_.music.front(),
                                  .group = GlobalParametrs::AUDIO_G_LEVEL_MUSIC,
                                  .play = SoundPlayData{.loops = -1}});
}

void BasicLevel::loadingComplete() {
    make<SoundsDefinition>(*soundManager, assetsManager.getJson("scene_sounds_sys"), "scene_sounds_sys")->group =
        GlobalParametrs::AUDIO_G_LEVEL_SOUNDS;
    buttonSettings = make<ButtonSettings>();
    // Covers the screen before the panel and the scene are built; the tween at the end uncovers
    // it.
    screenBlackOver->alpha = 1;
    panelGUI->init();
    init();
    for (const std::string& secret : levelData.secretsInfo) createSecret(secret);
    stage::returnMemory();  // what loading needed, while all is black
    startTween(screenBlackOver, fadeTime, {.alpha = 0, .delay = blackOverStartFadeDelay, .style = ease::inOut});
}

void BasicLevel::init() {
    signals.setState("level_phase", "game");
    cursor->init();
    addLayers();
    audioListenerTobrin->enable = false;
    cheatManager.signals.addSignalListener("cheat_key_down",
                                           [this](const stage::KeyEvent& pressed) { cheat(pressed.keyCode); });
}

// Only reports and signals; it stops nothing, so a caller that must not go on has to return by
// itself, as readConfig does.
void BasicLevel::fail(const std::string& reason) {
    const std::string message = name + ": " + reason;
    stage::report("level", message);
    signals.dispatchSignal("level_failed", message);
}
