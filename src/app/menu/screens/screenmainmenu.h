#pragma once

#include "app/core/gui/basepanel.h"

#include <string>

namespace menu {

class SplashScreen;

/// The title scene with its settings button, and the maker's logo that comes before it.
class ScreenMainMenu : public BasePanel {
public:
    ScreenMainMenu();

    /// Loads and builds the title scene for the level last started.
    stage::Story start();
    stage::Story showTeamLogo();
    /// The player has tapped the obelisk.
    stage::Story continueGame();
    stage::Story toGame(std::string levelName);
    bool atObelisk(stage::Point onStage) const;

    SplashScreen* splashScreen;

protected:
    stage::Story show() override;
    stage::Story hide() override;

private:
    void openSettings();
    void watchObelisk();

    BlackOver* blackOver_;
    stage::Image* imgTeamLogo_;
    bool leaving_ = false;  ///< a level is about to start
};

}  // namespace menu
