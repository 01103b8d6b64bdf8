/*
 * Moves a thing between its place and a point away from it, and tells each step as the state
 * "state". Wishes from setShown() are kept in wanted_, and followWish() acts on them only in the
 * resting states "show" and "hide". Each change of state looks at the wish again, so one made on
 * the way is met later. show() and hide() also keep their callers in waiting_ until the movement
 * ends.
 */
#include "game/core/gui/popup.h"

#include "game/core/level.h"

#include <utility>

PopUp::PopUp(stage::Container* layer, PopUpLook look) : place(look.place), look_(std::move(look)) {
    if (look_.shade > 0) {
        // Twice the design size and centred on the place, it covers the whole screen from any
        // place on it.
        shade = layer->add(make<stage::Quad>(2 * stage::designWidth, 2 * stage::designHeight, 0));
        shade->centrePivot();
        shade->alpha = 0;
        shade->visible = shade->touchable = false;
    }
    layer->add(this);
    setPosition(place);
    visible = touchable = false;
    onTouch([](const stage::Touch&) {});  // its ground is no way through
    signals.setState("state", "hide");
    // After all who hear of the state.
    signals.addStateChangeListener(
        "state", [this](const std::string&, const std::string&) { level().setTimer([this] { followWish(); }, 0); });
}

stage::Wait PopUp::show() {
    return moved(true);
}

stage::Wait PopUp::hide() {
    return moved(false);
}

stage::Wait PopUp::moved(bool in) {
    return stage::Wait([this, in](stage::Owner&, stage::Resume resume) {
        // At a wrong time the caller goes on at once and the wish stays as it was, for example
        // with show() during "to_hide".
        if (!is(in ? "hide" : "show")) return resume();
        waiting_.push_back(resume);
        setShown(in);
    });
}

void PopUp::setShown(bool shown) {
    wanted_ = shown;
    followWish();
}

void PopUp::followWish() {
    // setShown(false) during "to_show" matches neither case; when "show" is reached, the timer
    // calls this again and it goes.
    if (wanted_ && is("hide"))
        come();
    else if (!wanted_ && is("show"))
        go();
}

void PopUp::come() {
    const PopUpAway& from = look_.from;
    setPosition(place + from.shift);
    setScale(from.scale);
    alpha = from.alpha;
    visible = true;
    if (shade) {
        shade->setPosition(place);
        shade->visible = true;
    }
    signals.setState("state", look_.coming);
    if (!look_.showSound.empty()) playSceneSound(look_.showSound);
    move({.shift = {}, .scale = look_.scale, .alpha = 1, .style = from.style}, true);
}

void PopUp::go() {
    touchable = false;
    signals.setState("state", look_.going);
    if (!look_.hideSound.empty()) playSceneSound(look_.hideSound);
    move(look_.to.value_or(look_.from), false);
}

void PopUp::move(const PopUpAway& way, bool in) {
    if (shade) startTween(shade, look_.time, {.alpha = in ? look_.shade : 0, .style = ease::out});
    const stage::Point end = place + way.shift;
    startTween(
        this, look_.time,
        {.x = end.x, .y = end.y, .scaleX = way.scale, .scaleY = way.scale, .alpha = way.alpha, .style = way.style},
        [this, in] {
            visible = touchable = in;
            if (shade) shade->visible = in;
            // The list is emptied before the state changes, so whoever starts to wait from a
            // listener or after resuming belongs to the next movement.
            const auto waiting = std::exchange(waiting_, {});
            signals.setState("state", in ? "show" : "hide");
            for (const stage::Resume& resume : waiting) resume();
        });
}
