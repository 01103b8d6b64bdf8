#pragma once

#include "connect/signals.h"
#include "stage/display.h"
#include "stage/ease.h"
#include "stage/story.h"

#include <optional>
#include <string>

/// Where something comes from or goes to, seen from the place where it stands.
struct PopUpAway {
    stage::Point shift{0, -100};
    double scale = 1;
    double alpha = 0;
    stage::Ease style = ease::out;
};

struct PopUpLook {
    stage::Point place{};
    double scale = 1;
    PopUpAway from{};
    std::optional<PopUpAway> to{};  ///< none: where it came from
    double time = 0.6;
    double shade = 0;                                   ///< how dark all that lies behind it becomes
    std::string showSound{}, hideSound{};               ///< of the scene
    std::string coming = "to_show", going = "to_hide";  ///< its states on the way
};

/// What comes, stands there and goes again: a console, a book, a button. It takes touches only while it stands.
class PopUp : public stage::Container {
public:
    /// State "state": "hide", "to_show", "show", "to_hide", and what else the thing does meanwhile, during which it
    /// neither comes nor goes.
    SignalsManager signals;
    bool is(const std::string& state) const { return signals.getState("state") == state; }

    stage::Point place;  ///< where it stands when it comes the next time

    // Both wait for the end of the movement, and do nothing at a wrong time.
    stage::Wait show();
    stage::Wait hide();
    /// Comes or goes now, or else as soon as what it does is over.
    void setShown(bool shown);

protected:
    PopUp(stage::Container* layer, PopUpLook look);

    stage::Quad* shade = nullptr;  ///< behind it, if its look has one

private:
    stage::Wait moved(bool in);
    void come();
    void go();
    void move(const PopUpAway& way, bool in);
    void followWish();

    const PopUpLook look_;
    bool wanted_ = false;
    std::vector<stage::Resume> waiting_;
};
