#pragma once

#include "app/menu/gamedata.h"
#include "app/menu/messages.h"
#include "app/menu/padmanager.h"
#include "connect/signals.h"
#include "engine/animobserver.h"
#include "engine/assets.h"
#include "engine/audio/soundmanager.h"
#include "engine/audio/sounds.h"
#include "engine/util.h"
#include "stage/stage.h"

#include <memory>
#include <string>
#include <utility>

namespace menu {

class PanelBonusBig;
class PanelSettings;
class ScreenGame;
class ScreenMainMenu;
class ScreenPreloader;

inline constexpr const char* menuFolder = "assets/menu/";
/// Sound group of the title scene, which comes and goes with the main menu.
inline constexpr const char* mainMenuGroup = "main_menu";

struct AppOptions {
    std::string dataFolder;  ///< for the player's progress
    bool fullScreen = true;
    std::unique_ptr<PackSource> packs{};  ///< null: all levels are on the disk
    bool cheats = false;                  ///< typed words and keys that change the game, for its developers
};

/// The program that the player starts: screens, menus, and the levels that it hosts. Its end ends them all.
class App {
public:
    explicit App(AppOptions options);
    ~App();
    App(const App&) = delete;

    const bool cheats;
    stage::Owner owner;
    /// "key_down" and "key_up" with a KeyEvent, "fullscreen_change" with a bool, "global_volume_change" with the
    /// volume.
    SignalsManager signals;
    GameData gameData;
    AssetsManager assetsManager;
    SoundManager soundManager;
    AnimObserver animObserver;
    PADManager padManager;

    // From the bottom up. All but the first are made when the loading screen has done its work.
    ScreenPreloader* screenPreloader = nullptr;
    ScreenMainMenu* screenMainMenu = nullptr;
    ScreenGame* screenGame = nullptr;
    PanelSettings* panelSettings = nullptr;
    PanelBonusBig* panelBonusBig = nullptr;

    SingleSound* musicBackground = nullptr;

    void setFullscreen(bool value);
    bool getFullscreen() const;
    void toggleFullscreen() { setFullscreen(!getFullscreen()); }
    void setGlobalVolume(double value, bool isSave = true);
    void exit();

    /// Starts a story, or a lambda that is one.
    template <class Story>
    void play(Story story) {
        owner.play(std::move(story));
    }
    void playSound(const std::string& key, const std::string& group = "sound_group_app_sounds");
    /// One of the two sounds of a turned page.
    void playPaperSound();
    /// Lays a card over everything until the player presses a key or the screen.
    stage::Story tell(Message message);
    /// True while a card lies there; keys mean nothing else then.
    bool telling() const { return telling_; }
    /// Ends the game, after a card, since it can't do without a damaged file. Whoever waits for it doesn't go on.
    stage::Story endDamaged();

private:
    stage::Story start();
    stage::Story load();
    stage::Story playMusic();
    /// Tells the player, once for each reason, that the progress can't be kept.
    stage::Story watchSaving();
    /// Tries again what couldn't be saved, and finds a record that comes late.
    stage::Story keepSaving();
    void makeScreens();
    void takeKey(const stage::KeyEvent& key);

    stage::Container* containerPanels_;
    bool telling_ = false, answered_ = false;
};

/// The running application.
App& app();

template <class T, class... Arguments>
T* make(Arguments&&... arguments) {
    return app().owner.make<T>(std::forward<Arguments>(arguments)...);
}

/// The plain arrow, whatever a level has made of it.
void showPointer();

stage::Region texture(const std::string& key);  ///< of the menu's atlas
/// A picture of it, to be placed by its middle.
stage::Image* image(const std::string& key);

/// A wait for a clip's frame.
stage::Wait frame(stage::Clip* clip, int frame);

}  // namespace menu
