#pragma once

#include "app/core/gui/basepanel.h"
#include "app/menu/messages.h"
#include "engine/levelmodule.h"

#include <memory>
#include <string>

namespace menu {

/// Hosts the running level: starts it, keeps the player's progress, and goes on with the next one or the main menu.
class ScreenGame : public BasePanel {
public:
    ScreenGame();

    ILevel* level() const { return module_ ? &module_->level() : nullptr; }
    /// Sends a signal without a payload to the running level, if there's one.
    void tellLevel(const char* signal);
    stage::Story startLevel(std::string levelName);
    void destroyLevel() { module_ = nullptr; }
    stage::Story toMainMenu();
    /// Leaves the running level for another one.
    stage::Story changeLevel(std::string levelName);

protected:
    stage::Story show() override;
    stage::Story hide() override;

private:
    void listen(ILevel& level);
    void completeLevel(const std::string& levelName);
    /// Starts the next level, or without one the main menu, as soon as nothing covers the screen.
    stage::Story goOn(std::string next);
    /// The level can't be played: after a card the main menu comes back.
    stage::Story fail(Message reason);
    /// Leaves when the screen is there, unless the player has chosen another level meanwhile.
    stage::Story giveUp(int start);

    BlackOver* blackOver_;
    std::unique_ptr<LevelModule> module_;
    int starts_ = 0;
};

}  // namespace menu
