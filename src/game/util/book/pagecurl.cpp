#include "game/util/book/pagecurl.h"

#include <algorithm>
#include <cmath>

using stage::Point;

static constexpr double leastFold = 0.1;  // keeps the fold from running into an edge

PageCurl::PageCurl(double width, double height, Point corner) {
    corner.x = std::clamp(corner.x, -width + leastFold, width - leastFold);
    // The lower end of the spine holds it on a circle.
    const double highest = height - std::sqrt(width * width - corner.x * corner.x);
    corner.y = std::max(std::min(corner.y, height - leastFold), highest);

    // The fold runs halfway between the corner's place of rest and where it is now, square to the way between them.
    const Point way = Point{width, height} - corner;
    const Point middle = (corner + Point{width, height}) * 0.5;
    const auto foldX = [&](double y) { return middle.x - (y - middle.y) * way.y / way.x; };
    const auto foldY = [&](double x) { return middle.y - (x - middle.x) * way.x / way.y; };
    const auto folded = [&](Point p) {
        const Point d = p - middle;
        return p - way * (2 * (d.x * way.x + d.y * way.y) / (way.x * way.x + way.y * way.y));
    };

    const Point spineTop{0, 0}, spineBottom{0, height}, outerTop{width, 0}, outerBottom{width, height};
    const Point bottom{std::max(0.0, foldX(height)), height};
    const Point side{width, foldY(width)};
    const auto flatPiece = [this](std::array<Point, 4> corners) { flat.push_back({corners, corners}); };
    if (side.y > 0) {
        flatPiece({spineTop, spineTop, spineBottom, bottom});
        flatPiece({spineTop, outerTop, bottom, side});
        flap.sheet = {side, side, bottom, outerBottom};
    } else {
        const Point top{foldX(0), 0};
        flatPiece({spineTop, top, spineBottom, bottom});
        flap.sheet = {top, outerTop, bottom, outerBottom};
    }
    std::transform(flap.sheet.begin(), flap.sheet.end(), flap.seen.begin(), folded);
}
