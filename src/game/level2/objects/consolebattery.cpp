/*
 * Draws the same lever twice, once small on the wall and once in the panel that pops up, and runs
 * the story in which it is thrown. Both copies are kept in one list of views, so each step of the
 * story loops over them and they stay alike. The story waits for a tap, swings the levers, turns
 * the lamps from red to green and then hides the panel.
 */
#include "game/level2/objects/consolebattery.h"

#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/level.h"

// The panel grows out of the small copy and shrinks back into it: the shift is onWall - shownAt =
// {-2, 218}, and the scale at that end is the small copy's own 0.44.
static constexpr stage::Point shownAt{937, 650}, onWall{935, 868};
static constexpr double scale = 1.3, scaleOnWall = 0.44;
static constexpr double leverUp = -60, leverDown = 30, lampX = 30, lampY = 65;
static constexpr double leverTime = 0.7, lampTime = 0.3, greenTime = 0.65;

ConsoleBattery::ConsoleBattery(stage::Container* panels, stage::Container* wall)
    : SmallPanel(panels, {.place = shownAt,
                          .scale = scale,
                          .from = {.shift = onWall - shownAt, .scale = scaleOnWall, .style = ease::outBack},
                          .to = PopUpAway{.shift = onWall - shownAt, .scale = scaleOnWall, .style = ease::inBack},
                          .time = 0.4,
                          .shade = 0.5,
                          .showSound = "trigger_show"}) {
    auto* small = wall->add(make<stage::Container>());
    small->setPosition(onWall);
    small->setScale(scaleOnWall);
    addView(small);
    addView(this);
    area_ = Area::createRectArea(this, width(), height(), 0, 0, "hand", nullptr, false);
    area_->name = "lever";
    area_->setEnable(false);
}

void ConsoleBattery::addView(stage::Container* to) {
    const auto part = [to](const std::string& name, stage::Point at) {
        auto* image = to->add(getImage("console_battery_" + name, "texture_atlas"));
        image->centrePivot();
        image->setPosition(at);
        return image;
    };
    part("bg", {});
    View view{part("trigger", {0, leverUp}), {}, {}};
    for (const double x : {-lampX, lampX}) {
        // Red and green share one spot, and the green lamp is added later with alpha 0, so the
        // change of colour is only a change of alpha.
        view.red.push_back(part("led_red", {x, lampY}));
        view.green.push_back(part("led_green", {x, lampY}));
        view.green.back()->alpha = 0;
    }
    views_.push_back(view);
}

stage::Story ConsoleBattery::thrown() {
    co_await area_->tapped();
    // Set before the lever moves, so that whoever asks isThrown(), such as the hint, knows it at
    // once and not only when the panel has gone.
    isThrown_ = true;
    playSceneSound("trigger_on");
    for (const View& view : views_) startTween(view.lever, leverTime, {.y = leverDown, .style = ease::out});
    co_await stage::seconds(leverTime);
    // Played and not awaited, so both views change together. The wait of 0.65 s below covers the
    // two lamp fades of 0.3 s each.
    for (const View& view : views_) level().owner.play(turnGreen(view));
    co_await stage::seconds(greenTime);
    setShown(false);
}

// Takes its view by value, so the coroutine holds its own copy of the pointers across the wait.
stage::Story ConsoleBattery::turnGreen(View view) {
    for (auto* lamp : view.red) startTween(lamp, lampTime, {.alpha = 0});
    co_await stage::seconds(lampTime);
    for (auto* lamp : view.green) startTween(lamp, lampTime, {.alpha = 1});
}
