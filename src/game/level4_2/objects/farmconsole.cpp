/*
 * Drives the greenhouse panel and its small copy on the wall from one pair of switch states. A tap
 * on a switch goes through turn(), which moves the switches on both faces, changes the sign on the
 * buttons and then tells the farm through the events. What the button does is left to the farm,
 * which says by setClears() whether it now clears the bed. Until the first press both buttons
 * pulse.
 */
#include "game/level4_2/objects/farmconsole.h"

#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

static constexpr stage::Point inUse{1100, 825};
static constexpr double awayScale = 0.55, copyScale = 0.52;

static constexpr stage::Point switchPlaces[] = {{32, -52}, {32, 21}};
static constexpr double travel = 46, switchWidth = 110, switchHeight = 64;
static constexpr stage::Point buttonPlace{0, 102};
static constexpr double buttonWidth = 150, buttonHeight = 76;

static constexpr double changeTime = 0.5;
static constexpr double pulsePause = 3, pulseTime = 0.3, pulsed = 0.8;

FarmConsole::FarmConsole(Location& floor, Events events)
    : SmallPanel(floor.layer("level_minigames"),
                 {.place = inUse,
                  .from = {.shift = onWall - inUse, .scale = awayScale, .style = ease::outBack},
                  .to = PopUpAway{.shift = onWall - inUse, .scale = awayScale, .style = ease::inBack},
                  .showSound = "bg2_greenhouse_panel_open",
                  .hideSound = "bg2_greenhouse_panel_close"}),
      events_(std::move(events)) {
    auto* copy = floor.layer("level_content_bg")->add(make<stage::Container>());
    copy->setPosition(onWall);
    copy->setScale(copyScale);
    // The order matters: faces_[0] is the panel, which alone gets touch areas and the clearing
    // sign, and faces_[1] is the copy.
    faces_ = {addFace(this), addFace(copy)};
    for (const std::size_t n : {0, 1}) {
        auto* slot = add(make<stage::Container>());
        slot->setPosition(switchPlaces[n]);
        addTouchArea(slot, switchWidth, switchHeight, {.down = [this, n] { turn(n); }})->target()->name =
            n == 0 ? "farm_water" : "farm_light";
    }
    addTouchArea(faces_[0].button, buttonWidth, buttonHeight, {.click = [this] { press(); }})->target()->name =
        "farm_button";
    // With zero seconds the first sign is there at once instead of fading in.
    showSigns(0);
    level().owner.play(drawAttention());
}

FarmConsole::Face FarmConsole::addFace(stage::Container* face) {
    const auto addPart = [](stage::Container* to, const std::string& key) {
        auto* part = to->add(getImage("level_2/console/" + key, "texture_atlas"));
        part->centrePivot();
        return part;
    };
    addPart(face, "bg");
    Face parts;
    for (const std::size_t n : {0, 1})
        parts.switches[n] = make<SlideSwitch>(face, switchPlaces[n], travel, "level_2/console/dot_", false);
    parts.button = face->add(make<stage::Container>());
    parts.button->setPosition(buttonPlace);
    // showSigns() uses the mushroom's value as an index here, so these signs must follow the order
    // of the enum, and the clearing sign must come last.
    for (const Mushroom mushroom : mushrooms)
        parts.signs.push_back(addPart(parts.button, "mush_ok_" + nameOf(mushroom)));
    parts.signs.push_back(addPart(parts.button, "btn_clear"));
    return parts;
}

Mushroom FarmConsole::colour() const {
    const auto [water, light] = on_;
    // Without light it is blue whatever the water does; light with water gives brown, light alone
    // violet. Both switches start off, so the first sign is blue.
    return !light ? Mushroom::blue : water ? Mushroom::brown : Mushroom::violet;
}

void FarmConsole::turn(std::size_t n) {
    playSceneSound("bg2_greenhouse_switch");
    // Changed before the event is sent, so a handler that asks for colour() gets the new one.
    on_[n] = !on_[n];
    for (const Face& face : faces_) face.switches[n]->slide(on_[n], changeTime, ease::out);
    showSigns(changeTime);
    (n == 0 ? events_.water : events_.light)(on_[n]);
}

void FarmConsole::press() {
    understood_ = true;
    dip(faces_[0].button);
    events_.button();
}

void FarmConsole::setClears(bool clears) {
    clears_ = clears;
    showSigns(changeTime);
}

void FarmConsole::showSigns(double seconds) {
    for (const Face& face : faces_) {
        // The copy on the wall goes on showing the mushroom even while the panel's button clears.
        const bool clears = clears_ && &face == &faces_[0];
        const std::size_t shown = clears ? face.signs.size() - 1 : static_cast<std::size_t>(colour());
        for (std::size_t n = 0; n < face.signs.size(); ++n)
            startTween(face.signs[n], seconds, {.alpha = n == shown ? 1.0 : 0.0, .style = ease::out});
    }
}

/// The buttons pulse until one has been pressed.
stage::Story FarmConsole::drawAttention() {
    while (true) {
        co_await stage::seconds(pulsePause);
        // Checked only between pulses, so a press during one still lets the buttons return to full
        // size. A round takes 3 + 0.3 + 0.3 = 3.6 seconds.
        if (understood_) co_return;
        for (const double scale : {pulsed, 1.0}) {
            for (const Face& face : faces_) startTween(face.button, pulseTime, {.scaleX = scale, .scaleY = scale});
            co_await stage::seconds(pulseTime);
        }
    }
}
