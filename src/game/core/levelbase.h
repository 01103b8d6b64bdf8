#pragma once

#include "game/core/level.h"
#include "stage/stage.h"

#include <deque>
#include <string>
#include <utility>

/// What every level stands on, whatever its scene is built with: the bus, the managers, the heartbeat, the phases and
/// the end.
class LevelBase : public ILevel, public IBasicLevel {
public:
    ~LevelBase() override;

    void startLevel(const LevelData* levelData, const std::string& assetsLocation) override;
    void destroyLevel() final;
    void onActivate() override;
    void onDeactivate() override;

    stage::Owner& getOwner() final { return owner_; }
    const std::string& getLevelName() const final { return levelName_; }
    SignalsManager& getSignals() final { return signals; }
    AssetsManager& getAssetsManager() final { return *assetsManager; }
    SoundManager& getSoundManager() final { return *soundManager; }
    SoundsDefinition* sceneSounds() final { return sceneSounds_; }
    TouchManager& getTouchManager() final { return *touchManager; }
    Inventory& getInventory() final { return *inventory; }
    Cursor& getCursor() final { return *cursor; }
    PanelGUI& getPanelGUI() final { return *panelGUI; }
    Zoom& getZoomManager() final { return *zoom; }
    int addForUpdate(std::function<void()> f) final;
    void removeForUpdate(int id) final;
    void setOnGafMcFrame(stage::Clip* clip, int frame, std::function<void()> f, std::string_view type = "once") final;
    void setTimer(std::function<void()> f, double milliseconds) final;
    stage::Point getMouse() const final { return mouse_; }
    const LevelData& getLevelData() const final { return levelData_; }
    const nlohmann::json& getSysConfig() const final { return sysConfig_; }
    stage::Container* getRoot() final { return root_; }
    stage::Container* getLayerGame() final { return layerGame; }
    stage::Container* getNotebookLayer() final { return layerNotebook; }
    stage::Quad* getBlackOver() final { return screenBlackOver; }
    stage::DisplayObject* getHeroSprite() override { return nullptr; }

    /// The player has control from now on.
    void levelStarting();
    /// The closing sequence begins.
    void levelEnding();
    /// Fades to black and hands back to the host.
    virtual void levelComplete();

    void showScreenBlackOver(std::function<void()> then = nullptr, double time = 1.5,
                             std::string_view style = "easeOut");
    void hideScreenBlackOver(std::function<void()> then = nullptr, double time = 1.5,
                             std::string_view style = "easeOut");

protected:
    LevelBase(std::string levelName, std::string_view firstPhase);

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

    SignalsManager signals;
    AssetsManager* assetsManager = nullptr;
    SoundManager* soundManager = nullptr;
    TouchManager* touchManager = nullptr;
    Inventory* inventory = nullptr;
    Cursor* cursor = nullptr;
    PanelGUI* panelGUI = nullptr;
    Zoom* zoom = nullptr;
    stage::Container* layerGame = nullptr;
    stage::Container* layerNotebook = nullptr;
    stage::Quad* screenBlackOver = nullptr;
    SoundsDefinition* sceneSounds_ = nullptr;

    /// A quad over the whole screen, which takes no touches.
    stage::Quad* makeCover(std::uint32_t color);

private:
    struct Update {
        int id;  ///< 0: ended
        std::function<void()> f;
    };
    struct FrameListener {
        stage::Clip* clip;  ///< null: ended
        std::shared_ptr<const bool> alive;
        int frame;
        std::function<void()> f;
        bool loop;
    };

    void takeTouch(const stage::Touch& touch);
    void takeKey(const stage::KeyEvent& key);

    stage::Owner owner_;
    std::string levelName_;
    LevelData levelData_;
    nlohmann::json sysConfig_;
    stage::Container* root_;
    stage::Point mouse_;
    std::deque<Update> updates_;  // both stay in place while a callback adds another
    std::deque<FrameListener> frameListeners_;
    int lastUpdate_ = 0;
    bool active_ = true;
};
