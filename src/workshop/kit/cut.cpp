/*
 * Builds outlines as lists of points, turns them into SVG path text and gathers that into one
 * document. A caller makes points with functions such as oval(), strip() or rough(), passes them
 * through sharp() or smooth(), and hands the text to a Cut. The Cut keeps two growing strings,
 * gradients in definitions_ and drawn elements in body_, which svg() joins. A sheet is a group
 * that stays open until the next sheet() or svg(), so a group begun with open() must be closed
 * before either.
 */
#include "workshop/kit/cut.h"

#include "workshop/fault.h"

#include <algorithm>
#include <cmath>

namespace workshop::kit {

// Keeps only a reference to the palette, which must therefore outlive the call.
Call::Call(const Json& call, const Palette& palette) : Dials(call), palette_(palette) {
    has("kit");
    random = Random(static_cast<std::uint64_t>(count("seed", 1, "another number gives another cut of the same thing")));
}

std::string number(double value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.2f", value);
    std::string result = text;
    result.erase(result.find_last_not_of('0') + 1);
    if (result.back() == '.') result.pop_back();
    return result == "-0" ? "0" : result;
}

namespace {

std::string pair(Point p) {
    return number(p.x) + " " + number(p.y);
}

}  // namespace

std::string sharp(const Points& points, bool closed) {
    std::string path;
    for (const Point& p : points) path += (path.empty() ? "M" : "L") + pair(p);
    return path + (closed ? "Z" : "");
}

// Draws a Catmull-Rom curve as cubic Bezier pieces, which passes through each point. A control
// point lies a sixth of the distance between the two neighbours away: with points at x = 0, 6, 12
// and 18, the piece from 6 to 12 gets controls at 8 and 10.
std::string smooth(const Points& points, bool closed) {
    const int n = static_cast<int>(points.size());
    if (n < 3) return sharp(points, closed);
    // A closed line wraps round, so with four points index -1 is point 3; the added n is needed
    // because % keeps the minus sign. An open line repeats its end points instead.
    const auto at = [&](int i) {
        return points[static_cast<size_t>(closed ? (i % n + n) % n : std::clamp(i, 0, n - 1))];
    };
    std::string path = "M" + pair(at(0));
    for (int i = 0; i < (closed ? n : n - 1); ++i) {
        const Point from = at(i), to = at(i + 1);
        path += "C" + pair(from + (to - at(i - 1)) * (1 / 6.0)) + " " + pair(to - (at(i + 2) - from) * (1 / 6.0)) +
                " " + pair(to);
    }
    return path + (closed ? "Z" : "");
}

// Cuts each side into pieces of at least `step`, or leaves it whole if it's shorter: 100 with a
// step of 30 gives three. `step` must be above 0, and an open line needs at least one point.
// Corners are shifted too, except the last point of an open line.
Points rough(const Points& points, double amount, double step, Random& random, bool closed) {
    Points result;
    const size_t n = points.size();
    for (size_t i = 0; i < (closed ? n : n - 1); ++i) {
        const Point from = points[i], to = points[(i + 1) % n];
        const int pieces = std::max(1, static_cast<int>(distance(from, to) / step));
        for (int k = 0; k < pieces; ++k) {
            const Point p = from + (to - from) * (static_cast<double>(k) / pieces);
            result.push_back({p.x + random.about(0, amount), p.y + random.about(0, amount)});
        }
    }
    if (!closed) result.push_back(points.back());
    return result;
}

Points oval(Point centre, double radiusX, double radiusY, double wobble, Random& random, int corners) {
    Points points;
    for (int i = 0; i < corners; ++i) {
        const double angle = 2 * pi * i / corners, size = random.about(1, wobble);
        points.push_back({centre.x + std::cos(angle) * radiusX * size, centre.y + std::sin(angle) * radiusY * size});
    }
    return points;
}

Points slab(double x, double y, double width, double height, double corner) {
    // The cut is held to half the shorter side, or the corners would cross: 50 in a box of 40 by
    // 20 becomes 10.
    const double c = std::min({corner, width / 2, height / 2}), r = x + width, b = y + height;
    return {{x + c, y}, {r - c, y}, {r, y + c}, {r, b - c}, {r - c, b}, {x + c, b}, {x, b - c}, {x, y + c}};
}

Points strip(const Points& spine, const std::vector<double>& widths) {
    Points left, right;
    const size_t n = spine.size();
    for (size_t i = 0; i < n; ++i) {
        // The direction at a point runs from its predecessor to its successor, so the strip turns
        // evenly at a bend; at the ends the point itself stands in for the missing one.
        const Point along = spine[std::min(i + 1, n - 1)] - spine[i ? i - 1 : 0];
        const double length = std::max(1e-6, std::hypot(along.x, along.y));
        // Widths are spread over the spine by index, not by length: with five points and three
        // widths, point 1 falls at 0.5, halfway between the first two widths. Needs at least two
        // spine points and one width.
        const double place =
            static_cast<double>(i) / static_cast<double>(n - 1) * static_cast<double>(widths.size() - 1);
        const auto low = std::min(static_cast<size_t>(place), widths.size() - 1),
                   high = std::min(low + 1, widths.size() - 1);
        const double half = (widths[low] + (widths[high] - widths[low]) * (place - static_cast<double>(low))) / 2;
        const Point side{-along.y / length * half, along.x / length * half};
        left.push_back(spine[i] + side);
        right.push_back(spine[i] - side);
    }
    // The second side is added backwards, so that the outline runs round the strip instead of
    // crossing it.
    left.insert(left.end(), right.rbegin(), right.rend());
    return left;
}

Point polar(Point centre, double radius, double degrees) {
    return {centre.x + radius * std::cos(degrees * pi / 180), centre.y + radius * std::sin(degrees * pi / 180)};
}

Points arc(Point centre, double radius, double from, double to, int steps) {
    Points points;
    for (int i = 0; i <= steps; ++i) points.push_back(polar(centre, radius, from + (to - from) * i / steps));
    return points;
}

Points moved(Points points, Point by) {
    for (Point& p : points) p = p + by;
    return points;
}

// Follows the same curve as an open smooth(), but as points that strip() or rough() can work on.
// Three points with eight steps give 17: t never reaches 1, so the last point is added by itself.
// Needs at least one point.
Points bent(const Points& points, int stepsEach) {
    Points result;
    const int n = static_cast<int>(points.size());
    const auto at = [&](int i) { return points[static_cast<size_t>(std::clamp(i, 0, n - 1))]; };
    for (int i = 0; i + 1 < n; ++i)
        for (int k = 0; k < stepsEach; ++k) {
            const double t = static_cast<double>(k) / stepsEach, t2 = t * t, t3 = t2 * t;
            result.push_back((at(i - 1) * (-t3 + 2 * t2 - t) + at(i) * (3 * t3 - 5 * t2 + 2) +
                              at(i + 1) * (-3 * t3 + 4 * t2 + t) + at(i + 2) * (t3 - t2)) *
                             0.5);
        }
    result.push_back(points.back());
    return result;
}

void Cut::sheet(const Sheet& sheet) {
    if (inSheet_) body_ += "</g>";
    inSheet_ = true;
    // SVG itself ignores data- attributes; they only carry the paper's properties to whatever
    // reads the result.
    body_ += "<g class=\"paper\" data-lift=\"" + number(sheet.lift) + "\" data-edge=\"" + number(sheet.edge) +
             "\" data-grain=\"" + number(sheet.grain) + "\"";
    if (sheet.blur > 0) body_ += " data-blur=\"" + number(sheet.blur) + "\"";
    if (sheet.alpha < 1) body_ += " data-alpha=\"" + number(sheet.alpha) + "\"";
    if (std::string(sheet.blend) != "normal") body_ += std::string(" data-blend=\"") + sheet.blend + "\"";
    body_ += ">";
}

void Cut::shape(const std::string& path, const std::string& fill, double alpha, bool holes) {
    body_ += "<path d=\"" + path + "\" fill=\"" + fill + "\"";
    if (alpha < 1) body_ += " fill-opacity=\"" + number(alpha) + "\"";
    if (holes) body_ += " fill-rule=\"evenodd\"";
    body_ += "/>";
}

void Cut::shape(const std::string& path, const Color& top, const Color& bottom) {
    shape(path, fade(top, bottom));
}

void Cut::line(const std::string& path, const Color& color, double width) {
    body_ += "<path d=\"" + path + "\" fill=\"none\" stroke=\"" + color.hex() + "\" stroke-width=\"" + number(width) +
             "\" stroke-linecap=\"round\" stroke-linejoin=\"round\"";
    if (color.alpha < 1) body_ += " stroke-opacity=\"" + number(color.alpha) + "\"";
    body_ += "/>";
}

void Cut::disc(Point centre, double radius, const Color& color) {
    body_ += "<circle cx=\"" + number(centre.x) + "\" cy=\"" + number(centre.y) + "\" r=\"" + number(radius) +
             "\" fill=\"" + color.hex() + "\"";
    if (color.alpha < 1) body_ += " fill-opacity=\"" + number(color.alpha) + "\"";
    body_ += "/>";
}

// The counter is shared with glow(), which keeps the ids unique within one document. The gradient
// spans the box of the shape that it fills, not the whole picture.
std::string Cut::fade(const Color& from, const Color& to, bool across) {
    const std::string name = "g" + std::to_string(++gradients_);
    const auto stop = [](const char* offset, const Color& color) {
        return std::string("<stop offset=\"") + offset + "\" stop-color=\"" + color.hex() + "\" stop-opacity=\"" +
               number(color.alpha) + "\"/>";
    };
    definitions_ += "<linearGradient id=\"" + name + "\" x1=\"0\" y1=\"0\" x2=\"" + (across ? "1" : "0") + "\" y2=\"" +
                    (across ? "0" : "1") + "\">" + stop("0", from) + stop("1", to) + "</linearGradient>";
    return "url(#" + name + ")";
}

void Cut::glow(Point centre, double radiusX, double radiusY, const Color& color, double core) {
    const std::string name = "g" + std::to_string(++gradients_);
    definitions_ += "<radialGradient id=\"" + name + "\">";
    for (int i = 0; i <= 8; ++i) {  // soft at both ends, without a visible ring
        // Inside `core` the light keeps its full strength, then falls along a smoothstep: with a
        // core of 0.5, a stop at 0.75 has a rest of 0.5 and half the alpha. `core` must stay below
        // 1.
        const double out = i / 8.0, rest = std::clamp((1 - out) / (1 - core), 0.0, 1.0);
        definitions_ += "<stop offset=\"" + number(out) + "\" stop-color=\"" + color.hex() + "\" stop-opacity=\"" +
                        number(color.alpha * rest * rest * (3 - 2 * rest)) + "\"/>";
    }
    definitions_ += "</radialGradient>";
    body_ += "<ellipse cx=\"" + number(centre.x) + "\" cy=\"" + number(centre.y) + "\" rx=\"" + number(radiusX) +
             "\" ry=\"" + number(radiusY) + "\" fill=\"url(#" + name + ")\"/>";
}

// SVG applies these from right to left: contents are scaled, then turned, then moved. A scaleY of
// 0 means the same as scaleX.
void Cut::open(Point to, double turn, double scaleX, double scaleY) {
    body_ += "<g transform=\"translate(" + number(to.x) + "," + number(to.y) + ") rotate(" + number(turn) + ") scale(" +
             number(scaleX) + "," + number(scaleY == 0 ? scaleX : scaleY) + ")\">";
}

std::string Cut::svg() const {
    return "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + number(width_) + "\" height=\"" + number(height_) +
           "\"" + view_ + "><defs>" + definitions_ + "</defs>" + body_ + (inSheet_ ? "</g>" : "") + "</svg>";
}

void rivets(Cut& cut, double x, double y, double width, double height, double radius, const Color& color) {
    for (const Point corner : {Point{0, 0}, Point{1, 0}, Point{0, 1}, Point{1, 1}})
        cut.disc({x + corner.x * width, y + corner.y * height}, radius, color);
}

}  // namespace workshop::kit
