#pragma once

#include "app/core/gui/basepanel.h"
#include "app/core/gui/simplebutton.h"

#include <string>

namespace menu {

class SimpleSlider;

/// A button that brightens under the pointer and shows one of several icons.
class ButtonSys : public SimpleButton {
public:
    explicit ButtonSys(const char* name);
    void setIcon(const std::string& icon);

private:
    stage::Image* icon_;
};

/// The column at the right edge: volume, and on desktop computers full screen and exit.
class PanelButtonsSys : public SlidingPanel {
public:
    PanelButtonsSys();

protected:
    stage::Story hide() override;

private:
    void makeVolumeControl();
    void makeDesktopButtons();
    void showSlider(bool shown);

    SimpleSlider* sliderAudio_;
    bool overButton_ = false, overSlider_ = false;
};

}  // namespace menu
