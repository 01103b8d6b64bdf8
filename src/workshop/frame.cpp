/*
 * Works out where the parts of a timeline lie in a frame and paints them from back to front.
 * `partsAt` follows the chain of parents, `drawParts` puts the regions at those places, and
 * `drawFrame` adds a ground of the right size. The regions are only read, so several frames can be
 * drawn from them at once.
 */
#include "workshop/frame.h"

#include "stage/channel.h"

#include <algorithm>
#include <cmath>

namespace workshop {

using stage::Channel;

// The first pair is where the x axis goes, the second the y axis, the last the origin. Skew turns
// only the y axis, so without it the axes keep their right angle.
Matrix placeOf(double x, double y, double scaleX, double scaleY, double turn, double skew) {  // radians
    return {scaleX * std::cos(turn),
            scaleX * std::sin(turn),
            -scaleY * std::sin(turn + skew),
            scaleY * std::cos(turn + skew),
            x,
            y};
}

std::vector<Placed> partsAt(const Json& timeline, int frame) {
    std::vector<Placed> joints, parts;
    for (const Json& part : timeline["parts"]) {
        const auto value = [&](const char* name, double fallback) {
            return Channel::read(part, name, fallback).at(frame);
        };
        Placed here{placeOf(value("x", 0), value("y", 0), value("scaleX", 1), value("scaleY", 1), value("rotation", 0),
                            value("skewX", 0)),
                    value("alpha", 1), part.contains("regions") ? static_cast<int>(value("picture", 0)) : -1};
        // Parents must stand earlier in the list, because only joints that are already worked out
        // can be looked up. Alpha multiplies down the chain: 0.5 on 0.5 gives 0.25.
        if (const int parent = part.value("parent", -1); parent >= 0) {
            const Placed& carrier = joints[static_cast<size_t>(parent)];
            here.matrix = carrier.matrix * here.matrix, here.alpha *= carrier.alpha;
        }
        // Children hang on the joint as it is before the pivot moves the picture. With a pivot of
        // 10, 4 the picture's point 10, 4 lies on the joint.
        joints.push_back(here);
        const Json pivot = part.value("pivot", Json{0, 0});
        here.matrix = here.matrix * Matrix::moved(-pivot[0].get<double>(), -pivot[1].get<double>());
        parts.push_back(here);
    }
    return parts;
}

void drawParts(Picture& picture, const Json& timeline, const std::map<std::string, Picture>& regions, int frame,
               const Matrix& view, double sharp, size_t from, size_t to) {
    Pen pen(picture);
    const std::vector<Placed> places = partsAt(timeline, frame);
    for (size_t i = from; i < std::min(to, places.size()); ++i) {
        const Placed& place = places[i];
        // A part scaled to nothing has no inverse matrix, and cairo would refuse to draw with that
        // pen from then on.
        if (place.picture < 0 || place.alpha <= 0 || std::abs(place.matrix.determinant()) < 1e-9) continue;
        const Json& part = timeline["parts"][i];
        const Picture* region = &regions.at(part["regions"].at(static_cast<size_t>(place.picture)));
        Picture tinted;
        if (const auto tint = static_cast<unsigned>(Channel::read(part, "tint", 0xFFFFFF).at(frame));
            tint != 0xFFFFFF) {
            tinted = *region;
            for (std::uint32_t& pixel : tinted.pixels) {
                // Each colour is multiplied by the tint's: 200 with a tint of 128 gives 200 * 128
                // / 255 = 100. Alpha stays, and the shared region is left alone because this is a
                // copy.
                const auto mix = [&](int shift) {
                    return (pixel >> shift & 255) * (tint >> shift & 255) / 255 << shift;
                };
                pixel = (pixel & 0xFF000000) | mix(16) | mix(8) | mix(0);
            }
            region = &tinted;
        }
        // Read from right to left: region pixels shrink to the picture's units, go to the part's
        // place, then into the view. With `sharp` 2, pixel 40 counts as 20.
        pen.place(view * place.matrix * Matrix::scaled(1 / sharp, 1 / sharp));
        pen.picture(*region, place.alpha, blendOf(part.value("blend", "normal")));
    }
}

Picture drawFrame(const Json& timeline, const std::map<std::string, Picture>& regions, int frame, double scale,
                  const Color& ground) {
    const Json& bounds = timeline["bounds"];
    const auto pixels = [scale](const Json& size) {
        // Even a tiny scale leaves one pixel each way.
        return std::max(1, static_cast<int>(std::lround(size.get<double>() * scale)));
    };
    Picture picture(pixels(bounds[2]), pixels(bounds[3]));
    {
        Pen pen(picture);
        cairo_set_source_rgba(pen, ground.red, ground.green, ground.blue, ground.alpha);
        cairo_paint(pen);
    }
    // The corner of the bounds moves to 0, 0 before scaling. With a corner at -50, -80 and scale
    // 2, the clip's origin lands at 100, 160.
    drawParts(picture, timeline, regions, frame,
              Matrix::scaled(scale, scale) * Matrix::moved(-bounds[0].get<double>(), -bounds[1].get<double>()));
    return picture;
}

}  // namespace workshop
