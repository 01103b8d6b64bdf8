/*
 * Moves a sheet through its pile by changing its place among the parent's children, where the last
 * one lies in front. A change takes two sheets: the old one runs leaveTop() while the new one runs
 * comeUp(). Until its own story ends, moving_ keeps a sheet from counting as on top.
 */
#include "app/menu/settings/basesheet.h"

#include "app/menu/app.h"

namespace menu {

static constexpr double mostTilt = 2;  // degrees
static constexpr double flightTime = 0.6;
static constexpr stage::Point flightTo{210, -50};
static constexpr double flightTilt = 5, flightScale = 1.1;

double BaseSheet::randomTilt() {
    return Util::randomRangeNumber(-mostTilt, mostTilt) * Util::TO_RADIANS;
}

BaseSheet::BaseSheet(const char* sheetName, const char* background) {
    name = sheetName;
    rotation = randomTilt();
    add(image(background));
}

void BaseSheet::showAtOnce() {
    parent()->add(this);
    onTop_ = true;
    activate();
}

stage::Story BaseSheet::comeUp() {
    moving_ = true;
    // Just below the front sheet: with three children the index is 1. The parent needs at least
    // two.
    parent()->insert(this, parent()->children().size() - 2);
    activate();
    co_await stage::seconds(flightTime);
    moving_ = false;
    onTop_ = true;
    opened();
}

stage::Story BaseSheet::leaveTop() {
    moving_ = true;
    onTop_ = false;
    parent()->add(this);
    freeze();  // so that it pales as one
    co_await tweened(this, flightTime,
                     {.x = flightTo.x,
                      .y = flightTo.y,
                      .scaleX = flightScale,
                      .scaleY = flightScale,
                      .rotation = flightTilt * Util::TO_RADIANS,
                      .alpha = 0,
                      .style = ease::inOut});
    // The order changes while alpha is 0, so the jump to the bottom isn't seen.
    parent()->insert(this, 0);
    thaw();
    co_await tweened(
        this, flightTime,
        {.x = 0, .y = 0, .scaleX = 1, .scaleY = 1, .rotation = randomTilt(), .alpha = 1, .style = ease::out});
    moving_ = false;
}

}  // namespace menu
