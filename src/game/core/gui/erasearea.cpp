/*
 * Keeps a picture behind a round mask and moves that mask to the lens, in the content's own
 * coordinates.
 */
#include "game/core/gui/erasearea.h"

#include "game/core/words.h"

#include <cmath>

static constexpr double lensRadius = 120;

EraseArea::EraseArea(double width, double height)
    : content(add(make<stage::Container>())),
      halfWidth_(width / 2),
      halfHeight_(height / 2),
      lens_(make<stage::Shape>(stage::Shape::circle(lensRadius))) {
    touchable = false;
    content->visible = false;
    content->mask = lens_;
}

void EraseArea::erase(stage::Point lens) {
    const stage::Point place = content->fromRoot(lens);
    lens_->setPosition(place);
    // The rectangle is widened by the lens's radius: an area 200 wide shows up to 220 from its
    // middle.
    content->visible = std::abs(place.x) <= halfWidth_ + lensRadius && std::abs(place.y) <= halfHeight_ + lensRadius;
}

void EraseArea::clear() {
    content->visible = false;
}
