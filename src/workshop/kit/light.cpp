/*
 * Draws soft and airy effects as layers of glows, blurred shapes and discs. Each function first
 * reads its settings from the call, then fixes the size of the picture, then sets a sheet, and
 * last lays its shapes, later ones over earlier ones. Sizes and places are worked out mostly as
 * parts of width and height, so a drawing scales with its box. The table at the end ties each name
 * to its function, which cannot be named from outside because it sits in an unnamed namespace.
 */
#include "workshop/kit/cut.h"

#include <cmath>

namespace workshop::kit {

namespace {

constexpr Cut::Sheet plainLight{.lift = 0, .edge = 0, .grain = 0};

// The height falls back to the width, so a lone width gives a round glow. A second, paler glow a
// fifth of the box wide lies on the first and makes the middle look hotter.
void glow(Call& call, Cut& cut) {
    const double w = call.number("width", 300), h = call.number("height", w);
    const Color color = call.color("color", "light");
    const double strength = call.number("strength", 0.8, "0 to 1"),
                 core = call.number("core", 0, "size of its evenly bright middle, 0 to 1");
    cut.size(w, h);
    cut.sheet(plainLight);
    cut.glow({w / 2, h / 2}, w / 2, h / 2, color.faded(strength), core);
    cut.glow({w / 2, h / 2}, w * 0.2, h * 0.2, color.lighter(0.6).faded(strength * 0.7));
}

void beam(Call& call, Cut& cut) {
    const double w = call.number("width", 260, "at its far end"), h = call.number("height", 420);
    const Color color = call.color("color", "light");
    const double strength = call.number("strength", 0.55, "0 to 1"),
                 mouth = call.number("mouth", 0.16, "width where it starts, as a part of the whole"),
                 soft = call.number("soft", 8, "blur of its sides");
    cut.size(w, h);
    cut.sheet({.lift = 0, .edge = 0, .grain = 0, .blur = soft});
    // The far end stays 1.6 times the blur away from each side, so the softened edge is not cut
    // off by the box. With the defaults that is 12.8, and the outer cone ends 117.2 to either side
    // of the middle.
    const double m = w / 2, room = soft * 1.6;
    // Two cones share the same middle, the second 0.62 as wide. Each has 0.6 of the strength, so
    // the light is densest where they overlap.
    for (const double part : {1.0, 0.62}) {
        const double near = w * mouth / 2 * part, far = (w / 2 - room) * part;
        cut.shape(sharp({{m - near, 0}, {m + near, 0}, {m + far, h}, {m - far, h}}), color.faded(strength * 0.6),
                  color.faded(0));
    }
}

void rays(Call& call, Cut& cut) {
    const double w = call.number("width", 900), h = call.number("height", 900);
    const Color color = call.color("color", "light");
    const double strength = call.number("strength", 0.35, "0 to 1"),
                 lean = call.number("lean", 0.35, "how far they slant, as a part of the height; negative to the left");
    const int count = call.count("rays", 6, "how many");
    const double dawn = call.number("dawn", 0, "part of the height in which they appear, where they begin in mid-air");
    cut.size(w, h);
    cut.sheet({.lift = 0, .edge = 0, .grain = 0, .blur = 10});
    // The slant is taken off the width, so that rays starting within the span also land in the
    // box. With the defaults it is 315, which leaves 585. A ray leaning left starts further right
    // by the same amount.
    const double slant = h * lean, span = w - std::abs(slant);
    for (int i = 0; i < count; ++i) {
        // Each ray has its own slot, 0.86 * 585 / 6 or about 84 wide by default, and a random
        // shift within it, which spreads the rays without an even rhythm.
        const double x = (slant < 0 ? -slant : 0) + span * (0.06 + 0.86 * (i + call.random.unit() * 0.7) / count),
                     wide = span / count * call.random.between(0.14, 0.5);
        const Color full = color.faded(strength * call.random.between(0.5, 1)), none = color.faded(0);
        // Both edges follow the slant, but the right one gains 0.9 and the left one loses 0.5 of
        // the width on the way, so a ray lands 2.4 times as wide as it began.
        const auto left = [&](double part) { return Point{x + (slant - wide * 0.5) * part, h * part}; };
        const auto right = [&](double part) { return Point{x + wide + (slant + wide * 0.9) * part, h * part}; };
        // The upper piece fades in and the lower one fades out. They share the two points at dawn
        // and the full colour there, so the seam does not show.
        if (dawn > 0) cut.shape(sharp({left(0), right(0), right(dawn), left(dawn)}), none, full);
        cut.shape(sharp({left(dawn), right(dawn), right(1), left(1)}), full, none);
    }
}

void smoke(Call& call, Cut& cut) {
    const double w = call.number("width", 90), h = call.number("height", w);
    const Color color = call.color("color", "mist");
    const double strength = call.number("strength", 0.7, "0 to 1");
    const double soft = w * 0.035;
    cut.size(w, h);
    cut.sheet({.lift = 0, .edge = 0.3, .grain = 0.2, .blur = soft, .alpha = strength});
    // Six discs stand about 60 degrees apart, 0.2 of the box from its middle. The largest reaches
    // 0.2 + 0.24 = 0.44 of the width, which leaves a margin for the blur. Since y grows downwards,
    // the upper discs come out lighter.
    for (int i = 0; i < 6; ++i) {
        const Point ring = polar({0, 0}, 1, i * 60 + call.random.about(0, 15));
        const double size = w * call.random.between(0.17, 0.24);
        cut.disc({w / 2 + ring.x * w * 0.2, h / 2 + ring.y * h * 0.2}, size, color.lighter(0.12 * (1 - ring.y)));
    }
    cut.disc({w * 0.46, h * 0.42}, w * 0.24, color.lighter(0.3));
}

void spark(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"star", "dot", "bolt", "drop", "ring", "leaf"});
    const double w = call.number("width", 40), h = call.number("height", w);
    const Color color = call.color("color", "light");
    cut.size(w, h);
    const double m = w / 2, n = h / 2;
    cut.sheet(plainLight);
    if (kind != "drop" && kind != "leaf") cut.glow({m, n}, m, n, color.faded(kind == "ring" ? 0.3 : 0.6));
    if (kind == "dot")
        cut.disc({m, n}, w * 0.14, color.lighter(0.6));
    else if (kind == "ring")
        cut.line(smooth(oval({m, n}, w * 0.4, h * 0.4, 0, call.random)), color.lighter(0.3), w * 0.06);
    else if (kind == "drop")
        cut.shape("M" + number(m) + " 0C" + number(w * 0.62) + " " + number(h * 0.35) + " " + number(w * 0.85) + " " +
                      number(h * 0.55) + " " + number(w * 0.85) + " " + number(h * 0.7) + "A" + number(w * 0.35) + " " +
                      number(h * 0.3) + " 0 1 1 " + number(w * 0.15) + " " + number(h * 0.7) + "C" + number(w * 0.15) +
                      " " + number(h * 0.55) + " " + number(w * 0.38) + " " + number(h * 0.35) + " " + number(m) +
                      " 0Z",
                  color.lighter(0.3), color);
    else if (kind == "leaf")
        cut.shape(smooth({{w * 0.05, n},
                          {w * 0.35, h * 0.22},
                          {w * 0.7, h * 0.28},
                          {w * 0.97, n},
                          {w * 0.7, h * 0.7},
                          {w * 0.35, h * 0.74}}),
                  color.lighter(0.12), color);
    else if (kind == "bolt")
        cut.shape(sharp({{w * 0.58, 0},
                         {w * 0.24, h * 0.55},
                         {w * 0.48, h * 0.55},
                         {w * 0.38, h},
                         {w * 0.78, h * 0.4},
                         {w * 0.54, h * 0.4}}),
                  color.lighter(0.5));
    else {
        Points star;
        // Odd points lie close to the middle and make the notches. Points 0 and 4 reach 0.48 of
        // the width to the sides, points 2 and 6 only 0.32 up and down.
        for (int i = 0; i < 8; ++i) star.push_back(polar({m, n}, i % 2 ? w * 0.07 : w * (i % 4 ? 0.32 : 0.48), i * 45));
        cut.shape(sharp(star), color.lighter(0.6));
    }
}

}  // namespace

const std::vector<Thing> lightThings = {
    {"glow", "Soft light. Lay it with the blend `add` or `screen`.", glow},
    {"beam", "A cone of light that falls from the middle of the upper edge.", beam},
    {"rays", "Sunlight that slants through leaves or windows.", rays},
    {"smoke", "One puff of smoke, steam or dust.", smoke},
    {"spark", "One small particle.", spark},
};

}  // namespace workshop::kit
