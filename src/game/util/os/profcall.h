#pragma once

#include "stage/clip.h"
#include "stage/display.h"
#include "stage/story.h"

class Area;
class SingleSound;

struct ProfCallData {
    const char* message;                 ///< the clip that's seen once he's been answered
    stage::Point messageAt{-301, -192};  ///< its corner; else it fills the screen
    double redial = 10;                  ///< seconds until he tries again
    /// The ringing begins that long after the picture, rises and falls. Seconds.
    double ringDelay = 1.4, ringRise = 0.8, ringFall = 0.4;
};

/// The professor calls on a computer's screen, and the player answers or not:
///
///     co_await call->answered();
///     co_await played(call->message);
///     co_await call->ended();
///
/// Nothing behind it can be touched meanwhile.
class ProfCall : public stage::Container {
public:
    /// `at` is the middle of the screen.
    ProfCall(stage::Container* layer, stage::Point at, const ProfCallData& data);

    /// Rings, as often as he's rejected, until the player answers.
    stage::Story answered();
    /// Fades the message and gives the screen free.
    stage::Story ended();

    bool rings() const { return rings_; }
    stage::Clip* const message;  ///< hidden until it's played

private:
    struct Button {
        stage::Container* look;
        Area* area;
        double side;  ///< 1: to the right
    };
    Button addButton(const char* name, double side);
    stage::Story appear(int showing);
    stage::Story pulse();
    void vanish();

    const ProfCallData data_;
    SingleSound* const ring_;
    const double loudness_;
    stage::Quad* backdrop_;
    stage::Container* layerCall_;
    stage::Clip* caller_;
    Button accept_, reject_;
    bool rings_ = false;
};
