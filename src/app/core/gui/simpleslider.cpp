/*
 * Turns touches on a transparent area into a value between 0 and 1 and moves the dot to match.
 * takeTouch() follows the drag, and setValue() limits the value, places the dot and reports it.
 */
#include "app/core/gui/simpleslider.h"

#include "app/core/gui/simplebutton.h"
#include "app/menu/app.h"

#include <algorithm>

using stage::TouchPhase;

namespace menu {

static constexpr double viewSize = 173;  // how far the dot travels
static constexpr double areaWidth = 70, areaHeight = 225;

SimpleSlider::SimpleSlider() {
    name = "slider_audio";
    auto* area = add(make<stage::Quad>(areaWidth, areaHeight));
    area->centrePivot();
    area->alpha = 0;
    add(image("buttons/slider_line"))->touchable = false;
    dot_ = add(image("buttons/slider_dot"));
    dot_->touchable = false;
    // Needs dot_, so it can't come before the dot is made.
    setValue(0);
    useHandCursor(*area);
    area->onTouch([this](const stage::Touch& touch) { takeTouch(touch); });
}

void SimpleSlider::takeTouch(const stage::Touch& touch) {
    if (touch.phase == TouchPhase::began) dragged_ = true;
    // y = -86.5 gives 1, y = 43.25 gives 0.25. The touch that ends the drag still sets the value;
    // dragged_ falls afterwards.
    if (dragged_) setValue(0.5 - fromRoot(touch.at).y / viewSize);
    const bool over = touch.phase != TouchPhase::ended && touch.phase != TouchPhase::left;
    if (!over) dragged_ = false;
    signals.dispatchSignal(over ? "mouse_over" : "mouse_out");
}

void SimpleSlider::setValue(double value) {
    value = std::clamp(value, 0.0, 1.0);
    dot_->y = (0.5 - value) * viewSize;
    signals.dispatchSignal("value_change", value);
}

}  // namespace menu
