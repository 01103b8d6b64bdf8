#pragma once

#include "game/core/gui/popup.h"

#include <functional>
#include <string>

class TobrinOS;

/// What a window or the desktop shows. Without the focus it's dark and can't be touched.
class OSPane : public stage::Container {
public:
    OSPane(double width, double height, double shade);

    void setFocus(bool focus);

    stage::Container* const content;

protected:
    stage::Quad* const dim;

private:
    const double shade_;
};

/// A window of the computer. Its class fills layerContent, whose origin is the window's middle. setShown(true) opens it
/// in front of the others, and the one behind it gets the focus back when it has closed.
class OSBasicWindow : public PopUp {
protected:
    OSBasicWindow(TobrinOS& os, double width, double height, stage::Point place = {},
                  const std::string& showSound = "os_window_open_normal");

    /// A picture of the computer that grows under the pointer. It's larger for fingers.
    stage::Image* addButton(stage::Container* parent, const std::string& key, stage::Point at,
                            std::function<void()> action);
    void addCloseButton(const std::string& key, stage::Point at);

    TobrinOS& os;
    stage::Container* layerContent;

private:
    friend TobrinOS;
    OSPane* pane_;
};

/// Closes at a tap.
class OSWindowSimpleError : public OSBasicWindow {
public:
    explicit OSWindowSimpleError(TobrinOS& os);
};
