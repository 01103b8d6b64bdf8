#pragma once

#include "game/core/gui/popup.h"
#include "stage/clip.h"

#include <string>

class Area;
class CapsuleModule;

/// Rolls a capsule column up and down. It's seen while the hero stands before it.
class Console : public PopUp {
public:
    /// `number` is that of its sounds; the indicator lies in its middle.
    Console(stage::Container* layer, stage::Point at, CapsuleModule& column, std::string number,
            stage::DisplayObject* indicator);

    /// Whether the buttons can be pressed while they are seen.
    void setActive(bool active) { buttons_->touchable = active; }
    /// No arcs of light from now on.
    void calm();

protected:
    stage::Clip *arcs_, *sparks_;
    stage::Container* buttons_;

private:
    stage::Image* addButton(double y, int step);
    /// Only the buttons that have a way to go are seen.
    void showWays();

    CapsuleModule& column_;
    std::string number_;
    stage::Image *up_, *down_;
};

/// The console of the hero's own column. Before it has buttons, it's one large button, which opens his capsule;
/// so does a tap on himself.
class HeroConsole : public Console {
public:
    HeroConsole(stage::Container* layer, stage::Point at, CapsuleModule& column, std::string number,
                stage::Clip* indicator);

    /// Lights up and waits for the player.
    stage::Wait pressed();
    /// Until the capsule may open.
    stage::Story open();
    /// Ends what it shows of him meanwhile.
    void heroIsAwake();
    void showButtons();

private:
    void light(double alpha);
    stage::Story watchHero();

    stage::Clip *indicator_, *display_;
    Area* area_;
};
