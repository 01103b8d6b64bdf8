/*
 * Moves a switch between two ends and fades its two dots, which lie on the same spot, into each
 * other. With the centre at 100 and a travel of 40, the ends are 80 and 120. It keeps no state of
 * its own; the caller says which side it wants.
 */
#include "game/core/gui/slideswitch.h"

#include "game/core/words.h"

SlideSwitch::SlideSwitch(stage::Container* layer, stage::Point centre, double travel, const std::string& dots, bool on)
    : offX_(centre.x - travel / 2), onX_(centre.x + travel / 2) {
    layer->add(this);
    setPosition(on ? onX_ : offX_, centre.y);
    for (auto [dot, colour, seen] : {std::tuple(&blue_, "blue", !on), std::tuple(&white_, "white", on)}) {
        *dot = add(getImage(dots + colour, "texture_atlas"));
        (*dot)->centrePivot();
        (*dot)->alpha = seen ? 1 : 0;
    }
}

void SlideSwitch::slide(bool on, double seconds, stage::Ease style) {
    startTween(this, seconds, {.x = on ? onX_ : offX_, .style = style});
    startTween(white_, seconds, {.alpha = on ? 1.0 : 0.0, .style = style});
    startTween(blue_, seconds, {.alpha = on ? 0.0 : 1.0, .style = style});
}
