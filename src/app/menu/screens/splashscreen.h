#pragma once

#include "app/core/gui/basepanel.h"

#include <string>

class AudioListener;
class RelativeSound;

namespace menu {

class ScreenMainMenu;

/// The title scene: an obelisk by the water, lit when the pointer comes near. It is built anew for every visit.
class SplashScreen : public BasePanel {
public:
    explicit SplashScreen(ScreenMainMenu& mainMenu);

    // Further states of `signals`:
    // "obelisk": "deactive", "activating", "active", "deactivating"
    // "obelisk_click": "off", "on" once the player has tapped it
    // "press_any_key", the hint: "hide", "showing", "show", "hiding"

    /// With a level other than the first, its sphere floats above the obelisk.
    stage::Story build(std::string currentLevel);
    void clear();

    // Each does something only when the obelisk rests in the other state.
    void activateObelisk();
    void deactivateObelisk();

protected:
    stage::Story show() override;
    stage::Story hide() override;

private:
    struct Scene;
    struct RandomPointAnim;
    static const RandomPointAnim randomPointAnims[];

    stage::Story animate(const RandomPointAnim& anim);
    stage::Story breathe();
    stage::Story frog();
    stage::Story light();
    stage::Story darken();
    stage::Story showPressAnyKey();
    stage::Story hidePressAnyKey();
    void takeTouch(const stage::Touch& touch);
    void tap();
    void update();
    void moveLayers();
    /// Neither the settings nor a level lie over the scene.
    bool isUncovered() const;

    ScreenMainMenu& mainMenu_;
    AudioListener* audioListenerMouse_;
    RelativeSound* soundWaterLoop_;
    Scene* scene_ = nullptr;
    stage::Point parallaxPosition_;
    int obeliskActivateCount_ = 0;
};

}  // namespace menu
