/*
 * Builds the column of volume, full screen and exit buttons that slides in at the right. Pointer
 * signals from the volume button and its slider only set two flags, and a check run each tick
 * turns these into the slider's visibility. The volume and full-screen icons are redrawn from the
 * application's signals, not from the clicks or the slider. The game data is saved when the slider
 * goes away.
 */
#include "app/menu/settings/panelbuttonssys.h"

#include "app/core/gui/simpleslider.h"
#include "app/menu/app.h"

namespace menu {

// Hidden, the panel lies 100 units further right than when shown.
static constexpr stage::Point showPosition{924, 0}, hidePosition{1024, 0};
static constexpr double areaSize = 80, buttonScale = 0.7;
static constexpr double audiosY = -72, fullscreenY = 0, exitY = 72;
static constexpr stage::Point sliderPlace{-3, -203.5};
static constexpr double restAlpha = 0.6;
static constexpr double exitDelay = 0.266;  // the button's own motion

struct VolumeIcon {
    double from;
    const char* icon;
};
// The lower bounds fall from row to row, as volumeIcon() takes the first that fits. The tiny bound
// keeps the last icon for a volume of zero alone.
static constexpr VolumeIcon volumeIcons[] = {{0.9, "buttons/sound_icon1"},
                                             {0.45, "buttons/sound_icon2"},
                                             {1e-9, "buttons/sound_icon3"},
                                             {0, "buttons/sound_icon4"}};

// A volume of 0.5 is below 0.9 but not below 0.45, so it gets the second icon. The volume must not
// be negative: only the row with bound 0 ends the search.
static std::string volumeIcon(double volume) {
    const VolumeIcon* icon = volumeIcons;
    while (volume < icon->from) ++icon;
    return icon->icon;
}

// The base is built first, so containerContent is there to take the icon. The icon has no picture
// until setIcon() is called.
ButtonSys::ButtonSys(const char* name)
    : SimpleButton({name, areaSize, areaSize}), icon_(containerContent->add(make<stage::Image>())) {
    setScale(buttonScale);
    containerContent->alpha = restAlpha;
    signals.addSignalListener("mouse_over", [this] { containerContent->alpha = 1; });
    signals.addSignalListener("mouse_out", [this] { containerContent->alpha = restAlpha; });
}

void ButtonSys::setIcon(const std::string& icon) {
    // The pivot is centred after the region is set, so that it fits the new picture.
    icon_->setRegion(texture(icon));
    icon_->centrePivot();
}

PanelButtonsSys::PanelButtonsSys() : SlidingPanel(showPosition, hidePosition) {
    makeVolumeControl();
    makeDesktopButtons();
}

void PanelButtonsSys::makeVolumeControl() {
    auto* button = add(make<ButtonSys>("button_audios"));
    button->y = audiosY;
    button->isBlocked = [] { return true; };
    button->setIcon(volumeIcon(app().gameData.globalVolume));
    // The listener keeps a plain pointer to the button, which therefore has to live as long as
    // this signal can be sent.
    app().signals.addSignalListener("global_volume_change",
                                    [button](double volume) { button->setIcon(volumeIcon(volume)); });

    sliderAudio_ = add(make<SimpleSlider>());
    sliderAudio_->setPosition(sliderPlace);
    sliderAudio_->visible = false;
    // Set before the listener is added, so the starting value can't come back as a change.
    sliderAudio_->setValue(app().gameData.globalVolume);
    sliderAudio_->signals.addSignalListener("value_change",
                                            [](double volume) { app().setGlobalVolume(volume, false); });

    // The lambdas keep references to the flags, so these have to be members and not locals.
    const auto watch = [](SignalsManager& signals, bool& over) {
        signals.addSignalListener("mouse_over", [&over] { over = true; });
        signals.addSignalListener("mouse_out", [&over] { over = false; });
    };
    watch(button->signals, overButton_);
    watch(sliderAudio_->signals, overSlider_);
    // Once a tick, so that the slider stays while the pointer goes over from the button.
    app().owner.everyTick([this] { showSlider(is("show") && (overButton_ || overSlider_)); });
}

// Called every tick, but acts only on a change; without the early return the data would be saved
// on every tick without the slider.
void PanelButtonsSys::showSlider(bool shown) {
    if (shown == sliderAudio_->visible) return;
    sliderAudio_->visible = shown;
    if (!shown) app().gameData.save();
}

void PanelButtonsSys::makeDesktopButtons() {
    auto* fullscreen = add(make<ButtonSys>("button_fullscreen"));
    fullscreen->y = fullscreenY;
    // Used for the first icon and then as the listener. The payload has to be a bool, since
    // numbers travel as double and would not match.
    const auto setIcon = [fullscreen](bool isFullscreen) {
        fullscreen->setIcon(isFullscreen ? "buttons/fullscreen_icon" : "buttons/fullscreen_icon1");
    };
    setIcon(app().getFullscreen());
    app().signals.addSignalListener("fullscreen_change", setIcon);
    fullscreen->signals.addSignalListener("click", [] { app().toggleFullscreen(); });

    auto* exit = add(make<ButtonSys>("button_exit"));
    exit->y = exitY;
    exit->setIcon("buttons/exit_icon2");
    exit->signals.addSignalListener("mouse_over", [exit] { exit->setIcon("buttons/exit_icon1"); });
    exit->signals.addSignalListener("mouse_out", [exit] { exit->setIcon("buttons/exit_icon2"); });
    exit->signals.addSignalListener("click", [] { app().owner.timer(exitDelay * 1000, [] { app().exit(); }); });
}

stage::Story PanelButtonsSys::hide() {
    // A flag left true would bring the slider back at the next show, with the pointer perhaps
    // elsewhere.
    overButton_ = overSlider_ = false;
    co_await SlidingPanel::hide();
}

}  // namespace menu
