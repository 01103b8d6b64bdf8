/*
 * Builds a button from a transparent area that takes the touches and a container of pictures that
 * only shows. Touches on the area become signals, and the first contact also runs press(), which
 * sends the click and then shrinks and restores the pictures.
 */
#include "app/core/gui/simplebutton.h"

#include "app/menu/app.h"

using stage::TouchPhase;

namespace menu {

static constexpr double pressedScale = 0.9;
static constexpr double pressTime = 8.0 / 60;  // and as long back

SimpleButton::SimpleButton(const ButtonData& data) {
    name = data.name;
    auto* area = add(make<stage::Quad>(data.width, data.height, 0));
    area->centrePivot();
    area->alpha = 0;
    useHandCursor(*area);
    containerContent = add(make<stage::Container>());
    containerContent->touchable = false;
    if (data.icon) containerContent->add(image(data.icon));

    area->onTouch([this](const stage::Touch& touch) {
        if (touch.phase == TouchPhase::began) press();
        signals.dispatchSignal(touch.phase == TouchPhase::left ? "mouse_out" : "mouse_over");
    });
}

void SimpleButton::press() {
    // An empty isBlocked means that nothing blocks. Presses are also dropped while the last one is
    // still animated, 2 * 8 / 60 or about 0.27 s.
    if (pressed_ || (isBlocked && isBlocked())) return;
    pressed_ = true;
    // Sent before the animation, so listeners don't wait for it.
    signals.dispatchSignal("click");
    app().play([this]() -> stage::Story {
        co_await tweened(containerContent, pressTime,
                         {.scaleX = pressedScale, .scaleY = pressedScale, .style = ease::out});
        co_await tweened(containerContent, pressTime, {.scaleX = 1, .scaleY = 1, .style = ease::out});
        pressed_ = false;
    });
}

void useHandCursor(stage::DisplayObject& object) {
    object.onTouch([](const stage::Touch& touch) {
        using Shape = stage::Stage::PointerShape;
        stage::Stage::current().pointerShape = touch.phase == TouchPhase::left ? Shape::arrow : Shape::hand;
    });
}

}  // namespace menu
