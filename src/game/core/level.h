#pragma once

#include "connect/level.h"
#include "connect/signals.h"
#include "engine/util.h"
#include "stage/clip.h"
#include "stage/owner.h"

#include <functional>
#include <nlohmann/json.hpp>
#include <string>
#include <utility>

class AssetsManager;
class Cursor;
class Inventory;
class PanelGUI;
class SingleSound;
class SoundManager;
class SoundsDefinition;
class TouchManager;
class Zoom;

/// The services that a running level offers to everything in it.
class IBasicLevel {
public:
    virtual ~IBasicLevel() = default;

    virtual stage::Owner& getOwner() = 0;  ///< of all that lives as long as the level
    virtual const std::string& getLevelName() const = 0;
    virtual SignalsManager& getSignals() = 0;
    virtual AssetsManager& getAssetsManager() = 0;
    virtual SoundManager& getSoundManager() = 0;
    virtual SoundsDefinition* sceneSounds() = 0;
    virtual TouchManager& getTouchManager() = 0;
    virtual Inventory& getInventory() = 0;
    virtual Cursor& getCursor() = 0;
    virtual PanelGUI& getPanelGUI() = 0;
    virtual Zoom& getZoomManager() = 0;

    /// Calls f once a frame, those added meanwhile included, in the order of adding. The id ends it.
    virtual int addForUpdate(std::function<void()> f) = 0;
    virtual void removeForUpdate(int id) = 0;
    /// Calls f when the clip shows the frame, held to the clip's length: once, or ("loop") in every tick.
    virtual void setOnGafMcFrame(stage::Clip* clip, int frame, std::function<void()> f,
                                 std::string_view type = "once") = 0;
    virtual void setTimer(std::function<void()> f, double milliseconds) = 0;

    virtual stage::Point getMouse() const = 0;  ///< on the stage
    virtual const LevelData& getLevelData() const = 0;
    virtual const nlohmann::json& getSysConfig() const = 0;

    virtual stage::Container* getRoot() = 0;
    virtual stage::Container* getLayerGame() = 0;
    virtual stage::Container* getNotebookLayer() = 0;
    virtual stage::Quad* getBlackOver() = 0;
    virtual stage::DisplayObject* getHeroSprite() = 0;  ///< null while the level has no hero
    virtual bool areasActOnPress() const = 0;           ///< else when the finger is lifted
};

/// The running level's own parameters and the order of the game.
struct GlobalParametrs {
    static constexpr int FPS = 60;
    static constexpr const char* AUDIO_G_ROOT = "sound_group_root";
    static constexpr const char* AUDIO_G_GAME = "sound_group_game";
    static constexpr const char* AUDIO_G_OTHERS = "sound_group_others";
    static constexpr const char* AUDIO_G_MAIN_SOUNDS = "sound_group_main_sounds";
    static constexpr const char* AUDIO_G_MAIN_MUSIC = "sound_group_main_music";
    static constexpr const char* AUDIO_G_LEVEL_SOUNDS = "sound_group_level_sounds";
    static constexpr const char* AUDIO_G_LEVEL_MUSIC = "sound_group_level_music";
    static constexpr const char* AUDIO_G_CUTSCENE_SOUNDS = "sound_group_cutscene_sounds";
    static constexpr const char* AUDIO_G_CUTSCENE_MUSIC = "sound_group_cutscene_music";

    static IBasicLevel* level;  ///< the one whose construction began last
    static std::string assetsLocation;
};

/// Makes an object of the running level.
template <class T, class... Arguments>
T* make(Arguments&&... arguments) {
    return GlobalParametrs::level->getOwner().make<T>(std::forward<Arguments>(arguments)...);
}

// Shorthands for the running level.
stage::Clip* getGafMovieClip(const std::string& key);
stage::Image* getImage(const std::string& key, const std::string& atlasKey = "");
stage::TweenRef startTween(stage::DisplayObject* object, double seconds, const stage::TweenParams& params,
                           std::function<void()> then = nullptr);
/// Turns a picture's colour into another one.
stage::TweenRef tweenColor(stage::Image* image, double seconds, std::uint32_t color, stage::Ease style = ease::out);
/// Plays one of the level's sounds once.
SingleSound* playSound(const std::string& key, double delay = 0);
/// A sound of the scene, as the scene's file describes it, for whoever plays it several times or stops it.
SingleSound* sceneSound(const std::string& sceneKey);
/// Plays one once. It's gone with its end.
SingleSound* playSceneSound(const std::string& sceneKey);
/// Lets the object shimmer, where the configuration allows it.
void addDistortionTo(stage::DisplayObject* object, double strengthX = 5, double strengthY = 5, double speed = 20);

/// What the configuration says for all levels.
template <class T>
T sysSetting(const char* key, T otherwise) {
    const auto& config = GlobalParametrs::level->getSysConfig();
    const auto sys = config.find("sys");
    return sys == config.end() ? otherwise : sys->value(key, otherwise);
}

/// A wait of a story for a clip's frame, held to the clip's length.
stage::Wait frame(stage::Clip* clip, int frame);
/// Plays the clip from one frame to another, or to its last, where it stops. The wait ends also when the clip is needed
/// elsewhere meanwhile.
stage::Wait played(stage::Clip* clip, int from = 1, int to = 0);
/// Shows a clip while it plays to its end.
stage::Story shown(stage::Clip* clip, int from = 1);
/// Fades a sound and stops it.
void silence(SingleSound* sound, double seconds = 0.3);
