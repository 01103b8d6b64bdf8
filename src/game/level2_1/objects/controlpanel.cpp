/*
 * Shows three slide switches twice, on the panel in use and on a small copy on the wall, and keeps
 * both in step. Touch areas on the panel start turn(), which slides the knobs of both faces, then
 * stores the new state and reports it through the switch's callback.
 */
#include "game/level2_1/objects/controlpanel.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

static constexpr stage::Point inUse{900, 900}, onWall{650, 1000}, copyOnWall{656, 996};
static constexpr double copyScale = 0.55;
// A knob travels 38 around the middle at 31.
static constexpr double offX = 12, onX = 50, knobY[] = {-12, 42, 102};
static constexpr double slideTime = 0.2;
static constexpr double touchWidth = 90, touchHeight = 52;

ControlPanel::ControlPanel(stage::Container* layer, stage::Container* wall, std::array<Switch, 3> switches)
    : WallPanel(layer, inUse, onWall - inUse, "floar2_teplica_panel"), switches_(std::move(switches)) {
    auto* copy = wall->add(make<stage::Container>());
    copy->setPosition(copyOnWall);
    copy->setScale(copyScale);
    // The copy only shows the state; touches are taken by the panel itself.
    copy->touchable = false;
    add(getImage("farm_control_console_bg", "texture_atlas"))->centrePivot();
    // addFace reads the starting states from switches_, which must be filled by then.
    faces_ = {addFace(this), addFace(copy)};
    for (std::size_t n = 0; n < switches_.size(); ++n) {
        auto* slot = add(make<stage::Container>());
        slot->setPosition((offX + onX) / 2, knobY[n]);
        const auto press = [this, n] { level().owner.play(turn(n)); };
        addTouchArea(slot, touchWidth, touchHeight, {.down = press})->target()->name = switches_[n].name;
    }
}

ControlPanel::Face ControlPanel::addFace(stage::Container* face) const {
    face->add(getImage("farm_control_console_g", "texture_atlas"))->centrePivot();
    Face knobs;
    for (std::size_t n = 0; n < knobs.size(); ++n)
        knobs[n] = make<SlideSwitch>(face, stage::Point{(offX + onX) / 2, knobY[n]}, onX - offX,
                                     "farm_control_console_dot_", switches_[n].on);
    return knobs;
}

/// Pressed again on its way, a switch still goes to the same side.
stage::Story ControlPanel::turn(std::size_t n) {
    const bool on = !switches_[n].on;
    for (const Face& face : faces_) {
        playSceneSound("floar2_teplica_panel_button");
        face[n]->slide(on, slideTime);
    }
    // The state changes only after the slide, so a second press within these 0.2 seconds aims at
    // the same side. The callback then hears the same value twice and must bear it.
    co_await stage::seconds(slideTime);
    switches_[n].on = on;
    switches_[n].turned(on);
}
