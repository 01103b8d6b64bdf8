#pragma once

#include "connect/level.h"
#include "engine/animobserver.h"
#include "engine/assets.h"
#include "game/core/location.h"
#include "game/core/managers/cheatmanager.h"
#include "game/core/managers/layersmanager.h"
#include "stage/stage.h"

#include <deque>
#include <nlohmann/json.hpp>
#include <string>
#include <utility>

class AudioListener;
class ButtonSettings;
class Camera;
class Cursor;
class Driada;
class EraseArea;
class Floors;
class HelpNotebook;
class Inventory;
class PanelGUI;
class Parallax;
class Preloader;
class Robo;
class SoundManager;
class TouchManager;
class Zoom;

/// A level's own files by their names. They lie in its folder, or together in the archive "assets_" + level.
struct LevelFiles {
    std::vector<std::string> music{};  ///< none: the level's name + "_background_1"
    std::vector<std::string> sceneSounds{"scene_sounds"};
    std::vector<std::string> locationSounds{};  ///< scene sounds that its locations have for themselves
    std::vector<std::string> gafBundles{"gaf_main"};
    std::vector<std::string> atlases{"texture_atlas"};
    bool startsMusic = true;   ///< the first one, as soon as it's in; false where locations have their own
    bool randomSounds = true;  ///< those of `sceneSounds`, during play; else the level makes and plays its own
};

/// More of a level's files, which it loads during play:
///
///     static const LaterFiles night{"night", {"texture_atlas_night"}};
struct LaterFiles {
    std::string part;  ///< where the level comes in archives, theirs is "assets_" + level + "_" + part
    std::vector<std::string> atlases{}, gafBundles{};
};

/// How far the layers go to the left while the hero goes from the left end of the scene to the right.
struct ParallaxShifts {
    double bg2 = 50, content = 80, over = 100;
};

/// What a level's Game derives from. Its layers, from the bottom up: "game" with "zoom" (which the zoom scales and in
/// which "level" holds the scene) and "gui" (with "close_ups" at its bottom) under the root, then "preloader", the
/// black and the white cover, the cursor. The scene's layers, from the back to the front, under "level":
///   "level_bg_3", "level_bg_2", "level_content", "level_over"
/// and under "level_content":
///   "level_content_bg", "level_content_cg", "layer_hero", "level_content_og", "level_areas", "level_minigames"
/// "level_content_bg", "_cg", "_og" and "level_over" let touches through.
class BasicLevel : public ILevel, public Location {
public:
    ~BasicLevel() override;

    // The host's side.
    void startLevel(const LevelData* levelData, const std::string& assetsLocation) override;
    void destroyLevel() final;
    stage::Container* getRoot() final { return root; }
    SignalsManager& getSignals() final { return signals; }
    void onActivate() override;
    void onDeactivate() override;

    // What everything in the level uses.
    stage::Owner owner;  ///< of all that lives as long as the level
    stage::Container* const root;
    SignalsManager signals;
    AssetsManager assetsManager;
    SoundManager* const soundManager;
    CheatManager cheatManager;
    LayersManager layersManager;
    LevelData levelData;
    nlohmann::json sysConfig;

    Inventory* inventory;
    PanelGUI* panelGUI;
    Zoom* zoom;
    Cursor* cursor;
    TouchManager* touchManager;
    Floors* allFloors;
    stage::Container* layerGame;
    stage::Container* layerNotebook;
    stage::Quad* screenBlackOver;
    stage::Quad* screenWhiteOver;
    HelpNotebook* notebook = nullptr;  ///< made by levels that have one, before their watermarks
    ButtonSettings* buttonSettings = nullptr;

    Hero* hero = nullptr;
    /// Whom zoom, parallax, creatures and the hero's ear follow: the hero, unless something else carries him.
    stage::DisplayObject* heroSprite = nullptr;
    /// Where that is in "layer_hero", wherever he rides.
    stage::Point heroPosition() const;
    stage::Container* layerHero = nullptr;
    double heroDistance(stage::Point from) const;  ///< infinite without a hero
    Location* location = nullptr;                  ///< the one that was entered last, in levels of several
    double heroSpeed = 0;                          ///< pixels a second, as all speeds

    stage::Point mouse;                                     ///< on the stage
    virtual bool areasActOnPress() const { return false; }  ///< else when the finger is lifted
    /// The same for floors. A finger's press may be the beginning of a pinch.
    bool floorsActOnPress() const { return areasActOnPress() && !stage::Stage::current().touchScreen; }

    /// Calls f once a frame, those added meanwhile included, in the order of adding. The id ends it.
    int addForUpdate(std::function<void()> f);
    void removeForUpdate(int id);
    /// The same for as long as the object lives that has `alive`.
    void addForUpdate(std::function<void()> f, const std::shared_ptr<const bool>& alive);
    /// Calls f when the clip shows the frame, held to the clip's length.
    void setOnGafMcFrame(stage::Clip* clip, int frame, std::function<void()> f, OnFrame when = OnFrame::once);
    void setTimer(std::function<void()> f, double milliseconds);

    /// What the hero does next: now, or as soon as he's free. Until it's over nothing else can send him anywhere.
    void act(stage::Story action);
    /// The player may send him.
    bool heroFree() const;

    /// Hides an object in the scene, where only the notebook's magnifier shows it; hideThing() does it by a table's
    /// row.
    EraseArea* createWatermark(double x, double y, double width, double height, stage::Container* layer,
                               stage::DisplayObject* object);

    /// The scene sounds that have this one; else the first, which reports it.
    SoundsDefinition& soundsWith(const std::string& sceneKey) const;
    /// Tweens the volume of a sound group.
    void fadeSounds(const std::string& group, const VolumeChange& change);

    /// The player has control from now on.
    void levelStarting();
    /// The closing sequence begins.
    void levelEnding();
    /// Fades to black and hands back to the host.
    virtual void levelComplete();

    void showScreenBlackOver(std::function<void()> then = nullptr, double time = 1.5, stage::Ease style = ease::out);
    void hideScreenBlackOver(std::function<void()> then = nullptr, double time = 1.5, stage::Ease style = ease::out);
    /// Fades to black and silence, changes the scene and fades back.
    stage::Story behindBlack(std::function<void()> change, double time = 1.5);
    stage::Story behindBlack(stage::Story change, double time = 1.5);

protected:
    explicit BasicLevel(std::string levelName, LevelFiles files = {});

    // The start, in this order.
    /// Names further files before it calls the base, which begins to load.
    virtual void loadAssets();
    /// The music and the scene sounds are in. The base makes what their files describe.
    virtual void initSounds();
    /// Begins the first of the level's pieces, which then never ends.
    void startMusic();
    /// Builds the scene; all files are in.
    virtual void init();
    virtual void addLayers();
    virtual void createSecret(const std::string& /*secretName*/) {}
    /// A key in the debug mode, once the scene is built.
    virtual void cheat(int /*keyCode*/) {}

    /// Loads more of the level's own files during play: co_await load(night).
    stage::Story load(LaterFiles files);

    // A frame.
    void onEnterFrame();
    /// What moves in a frame, in its order.
    virtual void updateScene();
    void followHero();
    void runUpdates();
    void runFrameListeners();

    /// The hero in "layer_hero", with his steps on the surfaces of the scene sounds.
    void addHero(stage::Point at);
    Driada* addDriada(stage::Point at);
    /// Who stands less than `behind` pixels farther back than its feet is still drawn before it.
    Robo* addRobo(stage::Point at, int behind = 0);
    void addParallax(const ParallaxShifts& shifts = {}, double width = 2020, double height = 1080);
    static constexpr double roboSpeed = 201;
    double driadaSpeed() const { return 0.95 * heroSpeed; }

    // The level makes these when it wants them.
    Camera* camera = nullptr;
    Parallax* parallax = nullptr;  ///< updated after all else of a frame

    stage::Container* layerLevel;
    SingleSound* musicMain = nullptr;
    AudioListener* audioListenerCamera = nullptr;
    /// Follows the hero while "audio_listener_tobrin_target" is "tobrin".
    AudioListener* audioListenerTobrin = nullptr;
    double blackOverStartFadeDelay = 0;  ///< seconds

private:
    struct Update {
        int id;  ///< 0: ended
        std::function<void()> f;
        std::weak_ptr<const bool> alive;
    };

    stage::Quad* addCover(std::uint32_t color);
    template <class Actor>
    Actor* addActor(Actor* actor, stage::Point at, int behind = 0);
    void beginAction();

    // loading.cpp
    void readConfig();
    bool filesAreLoose() const;
    AssetDescriptor archive(const std::string& part, std::vector<AssetGroup> groups) const;
    void addLevelFiles();
    AudioListener* listener(const std::string& key) const;
    void loadingComplete();
    /// Tells the host that the level can't be played.
    void fail(const std::string& reason);

    void takeTouch(const stage::Touch& touch);
    void takeKey(const stage::KeyEvent& key);

    LevelFiles files_;
    Preloader* preloader_;
    std::vector<SoundsDefinition*> sceneSounds_;
    std::deque<Update> updates_;  // stays in place while a callback adds another
    AnimObserver animObserver_{owner};
    std::deque<stage::Story> actions_;  ///< that wait for the hero
    bool acting_ = false;
    int lastUpdate_ = 0;
    bool active_ = true;
};
