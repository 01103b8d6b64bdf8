/*
 * Shows the title scene and leads from it into a level. start() must have built the scene before
 * the screen is shown; show() then lifts the black while the scene arrives, and hide() lets the
 * black fall and tears the scene down. Each tick the pointer's place decides whether the obelisk
 * lights up or goes dark. A tap on it comes back from the splash screen as continueGame(), which
 * goes on through toGame() to the game's screen.
 */
#include "app/menu/screens/screenmainmenu.h"

#include "app/core/gui/simplebutton.h"
#include "app/menu/app.h"
#include "app/menu/screens/screengame.h"
#include "app/menu/screens/splashscreen.h"
#include "app/menu/settings/panelsettings.h"

namespace menu {

static constexpr ButtonData settingsButton{"button_settings", 100, 100, "buttons/munu_icon"};
static constexpr stage::Point settingsPlace{-920, -500};
static constexpr stage::Point versionCorner{950, 530};  // its lower right one
static constexpr double versionSize = 16;

static constexpr double logoFadeTime = 1, logoTime = 1, pauseAfterLogo = 0.2;
static constexpr double pauseAfterTap = 0.6;
static constexpr stage::Point obelisk{964, 628};  // on the stage
static constexpr double obeliskRadius = 300;

ScreenMainMenu::ScreenMainMenu() {
    // The group starts silent. show() fades it up to 1 and hide() down to 0, so the scene's sounds
    // come and go with the picture.
    app().soundManager.addSoundGroup(mainMenuGroup, app().soundManager.getSoundGroup("sound_group_app"))->volume = 0;
    splashScreen = add(make<SplashScreen>(*this));

    auto* version = add(make<stage::TextField>(APP_VERSION, versionSize));
    // With the pivot in its lower right corner the text grows to the left and keeps its margin,
    // however long the version is.
    version->setPivot(version->width(), version->height());
    version->setPosition(versionCorner);
    version->touchable = false;

    auto* settings = add(make<SimpleButton>(settingsButton));
    settings->setPosition(settingsPlace);
    settings->signals.addSignalListener("click", [this] { openSettings(); });

    blackOver_ = add(make<BlackOver>());
    imgTeamLogo_ = add(image("quorvel_logo"));
    imgTeamLogo_->alpha = 0;
    imgTeamLogo_->touchable = false;

    app().signals.addSignalListener("key_down", [this](const stage::KeyEvent& key) {
        if (key.keyCode == stage::key::escape) openSettings();
    });
    app().owner.everyTick([this] { watchObelisk(); });
}

void ScreenMainMenu::openSettings() {
    // leaving_ is set before the pause after a tap, when the state may still be "show". Without it
    // the settings could open over a scene that is about to go.
    if (is("show") && !leaving_) app().play(app().panelSettings->showAnim());
}

bool ScreenMainMenu::atObelisk(stage::Point onStage) const {
    return stage::distance(onStage, obelisk) < obeliskRadius;
}

void ScreenMainMenu::watchObelisk() {
    // While the settings are open or the scene is still arriving, the obelisk keeps the state it
    // has.
    if (!is("show") || !app().panelSettings->is("hide") || !splashScreen->is("show")) return;
    if (atObelisk(stage::Stage::current().pointer()))
        splashScreen->activateObelisk();
    else
        splashScreen->deactivateObelisk();
}

stage::Story ScreenMainMenu::start() {
    co_await splashScreen->build(app().gameData.currentLevel);
}

stage::Story ScreenMainMenu::showTeamLogo() {
    // Makes the panel visible without going through show(), so blackOver_ isn't lifted. The logo
    // was added after it and therefore lies above it.
    visible = true;
    co_await tweened(imgTeamLogo_, logoFadeTime, {.alpha = 1, .style = ease::inOut});
    // The delay holds the logo at full strength: 1 second in, 1 held, 1 out and 0.2 of pause make
    // 3.2 seconds.
    co_await tweened(imgTeamLogo_, logoFadeTime, {.alpha = 0, .delay = logoTime, .style = ease::inOut});
    co_await stage::seconds(pauseAfterLogo);
}

stage::Story ScreenMainMenu::show() {
    leaving_ = false;
    app()
        .owner.tween(BlackOver::fadeTime)
        .to(app().soundManager.getSoundGroup(mainMenuGroup)->volume, 1)
        .style(ease::out);
    app().play(splashScreen->showAnim());
    co_await blackOver_->lift();
    SingleSound* music = app().musicBackground;
    // Music that is still playing goes on as it is. Otherwise the volume has to be set again,
    // since toGame() has faded it to 0.
    if (music->playing()) co_return;
    music->volume = 1;
    music->play({.loops = -1});
}

stage::Story ScreenMainMenu::hide() {
    app()
        .owner.tween(BlackOver::fadeTime)
        .to(app().soundManager.getSoundGroup(mainMenuGroup)->volume, 0)
        .style(ease::out);
    app().play(splashScreen->hideAnim());
    co_await blackOver_->fall();
    // Comes after the black has fallen, so the player doesn't see the scene vanish.
    splashScreen->clear();
}

stage::Story ScreenMainMenu::continueGame() {
    leaving_ = true;
    co_await stage::seconds(pauseAfterTap);
    co_await toGame(app().gameData.currentLevel);
}

stage::Story ScreenMainMenu::toGame(std::string levelName) {
    leaving_ = true;
    SingleSound* music = app().musicBackground;
    app().owner.tween(BlackOver::fadeTime).to(music->volume, 0).style(ease::inOut).then([music] { music->stop(); });
    co_await hideAnim();
    // The level starts while neither screen is shown, and the game's screen appears only when
    // startLevel() is through, also if that had to fetch packs.
    co_await app().screenGame->startLevel(levelName);
    co_await app().screenGame->showAnim();
}

}  // namespace menu
