#pragma once

#include "engine/animobserver.h"
#include "engine/assets.h"
#include "game/core/level.h"
#include "game/core/managers/cheatmanager.h"
#include "stage/stage.h"

#include <deque>
#include <string>
#include <utility>

class AudioListener;
class ButtonSettings;
class EraseArea;
class HelpNotebook;
class Preloader;
class SingleSound;

/// A level's own files by their names. They lie in its folder, or together in the archive "assets_" + level.
struct LevelFiles {
    std::vector<std::string> music{};  ///< none: the level's name + "_background_1"
    std::vector<std::string> sceneSounds{"scene_sounds"};
    std::vector<std::string> gafBundles{"gaf_main"};
    std::vector<std::string> atlases{"texture_atlas"};
    bool startsMusic = true;   ///< the first one, as soon as it's in
    bool randomSounds = true;  ///< all of the first scene sounds, during play; else the level makes and plays its own
};

/// What every level stands on, whatever its scene is built with: the bus, the managers, the heartbeat, the phases and
/// the end.
class LevelBase : public ILevel, public IBasicLevel {
    // All below is made with these.
    stage::Owner owner_;
    std::string levelName_;
    LevelFiles files_;
    LevelData levelData_;
    nlohmann::json sysConfig_;
    stage::Container* root_;

public:
    ~LevelBase() override;

    void startLevel(const LevelData* levelData, const std::string& assetsLocation) override;
    void destroyLevel() final;
    void onActivate() override;
    void onDeactivate() override;

    stage::Owner& getOwner() final { return owner_; }
    const std::string& getLevelName() const final { return levelName_; }
    SignalsManager& getSignals() final { return signals; }
    AssetsManager& getAssetsManager() final { return assetsManager; }
    SoundManager& getSoundManager() final { return *soundManager; }
    SoundsDefinition* sceneSounds() final { return sceneSoundsMain; }
    TouchManager& getTouchManager() final { return *touchManager; }
    Inventory& getInventory() final { return *inventory; }
    Cursor& getCursor() final { return *cursor; }
    PanelGUI& getPanelGUI() final { return *panelGUI; }
    Zoom& getZoomManager() final { return *zoom; }
    int addForUpdate(std::function<void()> f) final;
    void removeForUpdate(int id) final;
    void setOnGafMcFrame(stage::Clip* clip, int frame, std::function<void()> f,
                         std::string_view type = "once") override;
    void setTimer(std::function<void()> f, double milliseconds) final;
    stage::Point getMouse() const final { return mouse_; }
    const LevelData& getLevelData() const final { return levelData_; }
    const nlohmann::json& getSysConfig() const final { return sysConfig_; }
    stage::Container* getRoot() final { return root_; }
    stage::Container* getLayerGame() final { return layerGame; }
    stage::Container* getNotebookLayer() final { return layerNotebook; }
    stage::Quad* getBlackOver() final { return screenBlackOver; }
    bool areasActOnPress() const override { return false; }

    /// The player has control from now on.
    void levelStarting();
    /// The closing sequence begins.
    void levelEnding();
    /// Fades to black and hands back to the host.
    virtual void levelComplete();

    void showScreenBlackOver(std::function<void()> then = nullptr, double time = 1.5, stage::Ease style = ease::out);
    void hideScreenBlackOver(std::function<void()> then = nullptr, double time = 1.5, stage::Ease style = ease::out);

protected:
    SignalsManager signals;
    AssetsManager assetsManager;
    SoundManager* soundManager = nullptr;
    TouchManager* touchManager = nullptr;
    Inventory* inventory = nullptr;
    Cursor* cursor = nullptr;
    PanelGUI* panelGUI = nullptr;
    Zoom* zoom = nullptr;
    stage::Container* layerGame = nullptr;
    stage::Container* layerNotebook = nullptr;
    stage::Quad* screenBlackOver = nullptr;
    Preloader* preloader = nullptr;
    ButtonSettings* buttonSettings = nullptr;
    HelpNotebook* notebook = nullptr;  ///< made by levels that have one, before their watermarks
    CheatManager cheatManager;

    SoundsDefinition* sceneSoundsMain = nullptr;  ///< of the first file of scene sounds
    SoundsDefinition* sceneSoundsSys = nullptr;
    SingleSound* musicMain = nullptr;
    AudioListener* audioListenerCamera = nullptr;
    /// Follows the hero while "audio_listener_tobrin_target" is "tobrin".
    AudioListener* audioListenerTobrin = nullptr;

    double heroSpeed = 0;                ///< pixels a second, as all speeds
    double blackOverStartFadeDelay = 0;  ///< seconds

    LevelBase(std::string levelName, LevelFiles files);

    /// Names further files before it calls the base, which begins to load.
    virtual void loadAssets();
    /// The music and the scene sounds are in. The base makes what their files describe.
    virtual void initSounds();
    /// Begins the first of the level's pieces, which then never ends.
    void startMusic();
    /// Tweens the volume of a sound group.
    void fadeSounds(const std::string& group, const VolumeChange& change);
    /// Builds the scene; all files are in.
    virtual void init();
    virtual void createSecret(const std::string& /*secretName*/) {}

    /// One frame of the level.
    virtual void onEnterFrame() = 0;
    // Its steps.
    void moveCursor();
    void followHero();
    void runUpdates();
    void runFrameListeners();

    void play(stage::Story story) { owner_.play(std::move(story)); }

    /// Hides an object in the scene, where only the notebook's magnifier shows it.
    EraseArea* createWatermark(double x, double y, double width, double height, stage::Container* layer,
                               stage::DisplayObject* object);
    /// A quad over the whole screen, which takes no touches.
    stage::Quad* makeCover(std::uint32_t color);

private:
    struct Update {
        int id;  ///< 0: ended
        std::function<void()> f;
    };

    void readConfig();
    void addLevelFiles();
    void loadingComplete();
    /// Tells the host that the level can't be played.
    void fail(const std::string& reason);
    void takeTouch(const stage::Touch& touch);
    void takeKey(const stage::KeyEvent& key);

    stage::Point mouse_;
    std::deque<Update> updates_;  // both stay in place while a callback adds another
    AnimObserver animObserver_{owner_};
    int lastUpdate_ = 0;
    bool active_ = true;
};
