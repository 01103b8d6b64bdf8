/*
 * Draws pieces of landscape as layers of paper. Each draw function reads its parameters, sets the
 * size of the box, then opens sheets from back to front and puts shapes on them. The sky, the
 * mountains and the ground take their profile from ridge(), as heights that they scale to their
 * own box. Many outlines start and end outside the box, which hides their sides and rounded
 * corners. Chance comes from the call's one generator, so an added or moved random draw changes
 * everything drawn after it for the same seed.
 */
#include "workshop/kit/cut.h"

#include <algorithm>
#include <cmath>

namespace workshop::kit {

namespace {

/// Heights of a range from left to right, 0 to 1: large shapes first, then ever finer ones.
std::vector<double> ridge(int points, double ruggedness, Random& random) {
    std::vector<double> heights(static_cast<size_t>(points), 0.5);
    double weight = 0.5;
    // Each round adds a sine with 2.1 times as many waves and a weight multiplied by the
    // ruggedness. It stops at half the number of points, since finer waves can't be shown by so
    // few: nine points get 1.3 and 2.73 waves, with weights 0.5 and, at a ruggedness of 0.4, 0.2.
    for (double waves = 1.3; waves < points / 2.0; waves *= 2.1, weight *= ruggedness) {
        const double start = random.between(0, 2 * pi), stretch = random.between(0.8, 1.2);
        for (int i = 0; i < points; ++i)
            heights[static_cast<size_t>(i)] += weight * 0.5 * std::sin(start + 2 * pi * waves * stretch * i / points);
    }
    // Low and high are copies, so they hold while the heights are overwritten. Afterwards the
    // lowest is 0 and the highest 1. This needs at least three points; with fewer no wave is
    // added, all heights are equal and the division is 0 by 0.
    const auto [low, high] = std::ranges::minmax(heights);
    for (double& height : heights) height = (height - low) / (high - low);
    return heights;
}

void sky(Call& call, Cut& cut) {
    const double w = call.number("width", 1920), h = call.number("height", 1080);
    const Color top = call.color("top", "sky"), bottom = call.color("bottom", "horizon");
    const int stars = call.count("stars", 0, "how many");
    const double sun = call.number("sun", 0, "radius of a sun or moon; 0 for none"),
                 sunX = call.number("sunX", 0.7, "its place across, 0 to 1"),
                 sunY = call.number("sunY", 0.45, "its place down, 0 to 1");
    const Color sunColor = call.color("sunColor", "light+0.4");
    const int bands = call.count("bands", 5, "sheets of paper from top to bottom, each a little lighter");
    Random& random = call.random;
    cut.size(w, h);
    cut.sheet({.lift = 0, .edge = 0, .grain = 0.35});
    cut.shape(sharp(slab(0, 0, w, h, 0)), top, bottom);
    for (int i = 0; i < stars; ++i) {
        // The power above 1 draws stars towards the top, and none lies below three quarters of the
        // height. They also fade on the way down, to a quarter of their strength at the lowest
        // place.
        const double y = h * 0.75 * std::pow(random.unit(), 1.4), size = random.between(0.7, 2.3);
        cut.disc({random.between(0, w), y}, size, call.color("white").faded(random.between(0.25, 0.9) * (1 - y / h)));
    }
    for (int i = 1; i <= bands; ++i) {
        // The part stays between 0 and 1 without reaching either, so each band differs from both
        // end colours. With five bands the first lies at about 0.24 of the height and the last at
        // 0.81.
        const double part = static_cast<double>(i) / (bands + 1), level = h * (0.1 + 0.85 * part);
        const auto heights = ridge(9, 0.4, random);
        Points line{{-60, h + 60}};
        for (size_t k = 0; k < heights.size(); ++k)
            line.push_back({-60 + (w + 120) * static_cast<double>(k) / 8, level + (heights[k] - 0.5) * h * 0.13});
        line.push_back({w + 60, h + 60});
        const Color tone = top.mixed(bottom, part);
        cut.sheet({.lift = 0, .edge = 0.12, .grain = 0.35});
        cut.shape(smooth(line), tone.lighter(0.05).faded(0.55), bottom.faded(0.55));
        // The sun goes in after the middle band, the second of five, so that the later, half
        // transparent bands pass in front of it. The max lets a single band have a sun too.
        if (sun > 0 && i == std::max(1, bands / 2)) {
            const Point centre{w * sunX, h * sunY};
            cut.sheet({.lift = 0, .edge = 0, .grain = 0});
            cut.glow(centre, sun * 5.5, sun * 5.5, sunColor.faded(0.5));
            cut.sheet({.lift = 0, .edge = 0.3, .grain = 0.3});
            cut.disc(centre, sun, sunColor);
        }
    }
    // Without bands the loop never runs, so the sun is drawn here, without its glow.
    if (sun > 0 && bands == 0) cut.disc({w * sunX, h * sunY}, sun, sunColor);
}

void mountains(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"peaks", "hills", "cliffs"});
    const double w = call.number("width", 1920), h = call.number("height", 420, "of the highest one");
    const Color color = call.color("color", "far"),
                foot = call.color("base", "mist", "colour at the bottom, where mist lies");
    Random& random = call.random;
    cut.size(w, h);
    // Hills get few points for long curves, the other kinds many for jagged edges: a width of 1920
    // gives 25 or 79.
    const int points = kind == "hills" ? static_cast<int>(w / 90) + 4 : static_cast<int>(w / 26) + 6;
    const auto heights = ridge(points, kind == "hills" ? 0.3 : 0.56, random);
    Points line{{-30, h + 30}};
    for (int i = 0; i < points; ++i) {
        double height = heights[static_cast<size_t>(i)];
        // Rounds down to steps of a fifth, so 0.73 becomes 0.6. The added chance stays below a
        // step, which keeps the terraces apart.
        if (kind == "cliffs") height = std::floor(height * 5) / 5 + random.between(0, 0.07);
        // Height 1 reaches 0.96 of the box and height 0 still 0.22, so the range keeps a closed
        // foot below its deepest gap.
        line.push_back({-30 + (w + 60) * i / (points - 1), h - h * (0.22 + 0.74 * height)});
    }
    line.push_back({w + 30, h + 30});
    cut.sheet({.lift = 4, .edge = 0.4, .grain = 0.4});
    cut.shape(kind == "hills" ? smooth(line) : sharp(line), color, foot);
}

void ground(Call& call, Cut& cut) {
    const double w = call.number("width", 1920), h = call.number("height", 200);
    const std::string kind =
        call.word("kind", {"grass", "earth", "stone", "snow", "plates"}, "what its upper edge looks like");
    const Color color = call.color("color", "earth"),
                top = call.color("top", "leaf*0.8", "colour of the grass or snow");
    const double wave = call.number("wave", 8, "how far its surface goes up and down");
    const double level = call.number("level", 26, "middle of the walkable surface, from the box's top");
    Random& random = call.random;
    cut.size(w, h);
    const int points = std::max(6, static_cast<int>(w / 70));
    const auto heights = ridge(points, 0.45, random);
    // Gives the y of the surface at any x, so that earth, stones and blades all follow one line.
    // Beyond the box it keeps the height of the edge. It stays within `wave` of `level`: 18 to 34
    // for the defaults.
    const auto surface = [&](double x) {
        const double place = std::clamp(x / w, 0.0, 1.0) * (points - 1);
        // At the right edge the place is the last index; held to the one before it, i + 1 stays
        // valid and the part becomes 1.
        const auto i = std::min(static_cast<size_t>(place), heights.size() - 2);
        const double part = place - static_cast<double>(i), soft = part * part * (3 - 2 * part);
        return level + (heights[i] + (heights[i + 1] - heights[i]) * soft - 0.5) * 2 * wave;
    };
    // Follows the surface past both sides of the box, with one extra point below it at each end.
    // The turf further down relies on exactly those two and removes them.
    const auto body = [&](double shift, double jitter, double step) {
        Points line{{-20, h + 20}};
        for (double x = -20; x < w + 20 + step; x += step)
            line.push_back({x, surface(x) + shift + random.about(0, jitter)});
        line.push_back({w + 20, h + 20});
        return line;
    };
    if (kind == "plates") {
        cut.sheet({.lift = 4, .edge = 0.9});
        cut.shape(sharp(slab(-5, level, w + 10, h - level + 10, 0)), color.lighter(0.08), color.darker(0.45));
        cut.sheet({.lift = 2, .edge = 0.9});
        const double plate = 160;
        // The first plate starts up to one width left of the box, so the row has no gap at its
        // edge and its seams vary with the seed. Plates lie flat at `level`; `wave` has no effect
        // on them.
        for (double x = -plate * random.unit(); x < w; x += plate) {
            cut.shape(sharp(slab(x + 2, level, plate - 4, 20, 3)), color.lighter(0.16), color);
            cut.disc({x + 12, level + 10}, 2.4, color.darker(0.4));
            cut.disc({x + plate - 12, level + 10}, 2.4, color.darker(0.4));
        }
        return;
    }
    cut.sheet({.lift = 4, .edge = 0.6});
    cut.shape(kind == "stone" ? sharp(body(0, 5, 34)) : smooth(body(0, kind == "earth" ? 3 : 1, 30)),
              color.lighter(0.05), color.darker(0.5));
    // Stones and shades within the earth.
    cut.sheet({.lift = 1.5, .edge = 0.6});
    for (int i = 0; i < static_cast<int>(w * h / 26000); ++i) {
        // The max keeps the range in order where the box is hardly deeper than `level`. A stone
        // that would reach the bottom is left out, so there can be fewer than the area gives: at
        // most 14 in 1920 by 200.
        const double x = random.between(0, w), size = random.between(5, 17),
                     y = surface(x) + random.between(34, std::max(40.0, h - level));
        if (y + size < h)
            cut.shape(sharp(oval({x, y}, size * 1.5, size * 0.8, 0.14, random, 8)), color.lighter(0.1).faded(0.5));
    }
    if (kind == "grass" || kind == "snow") {
        for (int layer = 0; layer < 2; ++layer) {
            cut.sheet({.lift = 2.5, .edge = 0.6});
            const Color tone = layer ? top : top.darker(0.3);
            if (kind == "grass") {
                // All blades of a layer go into one path, as each piece from sharp() starts anew.
                std::string blades;
                for (double x = 0; x < w; x += random.between(5, 11)) {
                    const double y = surface(x) + 5 + 8 * layer, tall = random.between(6, 15) * (layer ? 0.8 : 1.15),
                                 lean = random.about(0, 5);
                    // Tips stop 1 below the top of the box, or tall blades on a high surface would
                    // be cut off.
                    blades += sharp({{x - 3, y + 4}, {x + lean, std::max(1.0, y - tall)}, {x + 3, y + 4}});
                }
                cut.shape(blades, tone);
            }
            Points line = body(layer ? 8 : 1, 0.8, 26);  // hangs over the edge in lobes
            // Without its two end points only the surface is left. The way back, right to left and
            // lower by a random depth, closes it into a hanging band. The front layer starts 7
            // lower and is 6 thinner, so the darker one shows above it while both end at about the
            // same depth.
            line.erase(line.begin()), line.pop_back();
            Points lower;
            for (auto p = line.rbegin(); p != line.rend(); ++p)
                lower.push_back({p->x, p->y + random.between(10, 26) - 6 * layer});
            line.insert(line.end(), lower.begin(), lower.end());
            cut.shape(smooth(line), tone);
        }
    }
}

void rock(Call& call, Cut& cut) {
    const double w = call.number("width", 150), h = call.number("height", 100);
    const Color color = call.color("color", "stone");
    const double moss = call.number("moss", 0, "how far moss covers its top, 0 to 1");
    Random& random = call.random;
    cut.size(w, h);
    const double peak = random.between(0.36, 0.6);
    // Runs from the left foot over the peak, point 3, to the right foot. The facets and the moss
    // pick points by index, so the order matters. The feet lie just below the box.
    const Points outline{
        {w * 0.02, h + 2},    {w * 0.05, h * random.between(0.55, 0.7)}, {w * 0.2, h * random.between(0.2, 0.34)},
        {w * peak, h * 0.03}, {w * 0.78, h * random.between(0.15, 0.3)}, {w * 0.94, h * random.between(0.5, 0.68)},
        {w * 0.985, h + 2}};
    cut.sheet({.lift = 3, .edge = 0.8});
    cut.shape(sharp(rough(outline, w * 0.012, w * 0.16, random)), color.lighter(0.1), color.darker(0.36));
    // Facets: the lit side is one lighter sheet, the shade another.
    cut.sheet({.lift = 2, .edge = 0.7});
    // The facets use the outline's points before rough() shifts them, moved inwards so that a rim
    // of the base sheet stays visible.
    const Point knee{w * (peak + 0.03), h * 0.46}, toe{w * random.between(0.3, 0.42), h + 2};
    cut.shape(sharp({outline[1] + Point{w * 0.03, 4},
                     outline[2] + Point{w * 0.02, 4},
                     outline[3] + Point{0, 4},
                     knee,
                     toe,
                     {w * 0.07, h + 2}}),
              color.lighter(0.2), color.darker(0.2));
    cut.sheet({.lift = 1, .edge = 0.4});
    cut.shape(sharp({outline[4] + Point{-w * 0.01, 5},
                     outline[5] + Point{-w * 0.02, 2},
                     {w * 0.93, h + 2},
                     {w * 0.66, h + 2},
                     {w * 0.72, h * 0.55}}),
              color.darker(0.22), color.darker(0.42));
    if (moss > 0) {
        cut.sheet({.lift = 2, .edge = 0.6});
        // With one argument this looks up the palette and adds no parameter to the thing.
        const Color green = call.color("leaf");
        Points cover{outline[2] + Point{-3, -1}, outline[3] + Point{0, -2}, outline[4] + Point{3, -1}};
        // Returns from right to left, from 0.84 to 0.14 of the width. Odd points hang lower by
        // 0.18 times the moss, which makes the lobes: full moss ends at about 0.38 and 0.56 of the
        // height in turn.
        for (int i = 6; i >= 0; --i)
            cover.push_back({w * (0.14 + 0.7 * i / 6),
                             h * (0.26 + 0.12 * moss + (i % 2 ? 0.18 * moss : 0) + 0.05 * random.unit())});
        cut.shape(smooth(cover), green, green.darker(0.25));
    }
}

void water(Call& call, Cut& cut) {
    const double w = call.number("width", 1920), h = call.number("height", 260);
    const Color color = call.color("color", "water"), deep = call.color("deep", "water*0.45", "colour at the bottom"),
                shine = call.color("shine", "light", "colour of the glints");
    const int glints = call.count("glints", static_cast<int>(w / 40), "short lines of light on the surface");
    const double alpha = call.number("clear", 0, "how far one sees through it, 0 to 1");
    Random& random = call.random;
    cut.size(w, h);
    const int bands = 4;
    for (int i = 0; i < bands; ++i) {
        // The power crowds the bands near the surface and spreads them below, as in perspective: a
        // height of 260 puts them at about 8, 47, 107 and 179.
        const double part = static_cast<double>(i) / bands, level = 8 + (h - 8) * std::pow(part, 1.35);
        Points line{{-40, h + 40}};
        const double length = 90 + 90 * part, start = random.unit() * length;
        // Points alternate above and below the level, half a wave apart, by the parity of the
        // line's size. The random start keeps the waves of the bands from lining up.
        for (double x = -40 - start; x < w + 2 * length; x += length / 2)
            line.push_back({x, level + (line.size() % 2 ? -1 : 1) * (2 + 5 * part)});
        line.push_back({w + 2 * length, h + 40});
        cut.sheet({.lift = i ? 2.0 : 0, .edge = 0.35, .grain = 0.3, .alpha = 1 - alpha});
        const Color tone = color.mixed(deep, part);
        cut.shape(smooth(line), tone.lighter(0.06), tone.mixed(deep, 0.4));
    }
    cut.sheet({.lift = 0, .edge = 0, .grain = 0});
    for (int i = 0; i < glints; ++i) {
        // Glints gather near the surface. Deeper ones are longer but weaker, down to 0.3 of their
        // strength at the bottom.
        const double depth = std::pow(random.unit(), 1.7), length = random.between(14, 60) * (0.5 + depth),
                     x = random.between(0, w), y = 12 + (h - 20) * depth;
        cut.shape(smooth({{x, y}, {x + length / 2, y - 1.4}, {x + length, y}, {x + length / 2, y + 1.4}}),
                  shine.faded(random.between(0.12, 0.5) * (1 - depth * 0.7)));
    }
}

void cloud(Call& call, Cut& cut) {
    const double w = call.number("width", 420), h = call.number("height", 150);
    const Color color = call.color("color", "mist+0.3"), foot = call.color("base", "mist");
    const double soft = call.number("soft", 0, "blur of its edge, in pixels");
    Random& random = call.random;
    cut.size(w, h);
    // Space for the blur within the box, so that the soft edge isn't cut off: a blur of 10 keeps
    // 22 free on each side.
    const double room = soft * 2.2;
    for (int layer = 0; layer < 2; ++layer) {
        cut.sheet({.lift = soft > 0 ? 0.0 : 4.0, .edge = soft > 0 ? 0 : 0.4, .grain = 0.4, .blur = soft});
        Points outline{{w * 0.03 + room, h * 0.93 - room}};
        // The front layer has one lobe more and is lower, so its bumps fall between those behind
        // it.
        const int lobes = 5 + layer;
        for (int i = 0; i < lobes; ++i) {
            // The sine makes an arch, low at the ends and highest in the middle: the five lobes of
            // the back layer reach about 0.31, 0.81, 1, 0.81 and 0.31 before chance is added.
            const double part = (i + 0.5) / lobes,
                         tall = std::sin(part * pi) * random.between(0.72, 1.0) * (layer ? 0.62 : 0.94);
            const double x = room + (w - 2 * room) * part, half = (w - 2 * room) / lobes * 0.45,
                         y = h * 0.9 - room - (h * 0.86 - 2 * room) * tall;
            outline.push_back({x - half, y + h * 0.07});
            outline.push_back({x, y});
            outline.push_back({x + half, y + h * 0.07});
        }
        outline.push_back({w * 0.97 - room, h * 0.93 - room});
        cut.shape(smooth(outline), layer ? color.lighter(0.15) : color, foot);
    }
}

void mist(Call& call, Cut& cut) {
    const double w = call.number("width", 1920), h = call.number("height", 300);
    const Color color = call.color("color", "mist");
    const double thick = call.number("thick", 0.7, "0 to 1");
    const std::string kind = call.word("kind", {"bank", "veil", "wisps"},
                                       "a bank lies on the ground, a veil covers the box evenly from side to side");
    Random& random = call.random;
    cut.size(w, h);
    if (kind == "bank" || kind == "veil") {
        cut.sheet({.lift = 0, .edge = 0, .grain = 0.2});
        const Color none = color.faded(0), full = color.faded(thick);
        if (kind == "bank")
            cut.shape(sharp(slab(0, 0, w, h, 0)), none, full);
        else {
            // The halves overlap by half a pixel, as a gap between them would show as a line where
            // the mist is thickest.
            cut.shape(sharp(slab(0, 0, w, h / 2 + 0.5, 0)), none, full);
            cut.shape(sharp(slab(0, h / 2, w, h / 2, 0)), full, none);
        }
    }
    cut.sheet({.lift = 0, .edge = 0, .grain = 0.2, .blur = 12});
    for (int i = 0; i < static_cast<int>(w / 130) + 2; ++i) {
        // Length grows with the box only up to a width of 1400; beyond that a wider box just gets
        // more streaks.
        const double length = random.between(0.16, 0.4) * std::min(w, 1400.0), tall = h * random.between(0.06, 0.14);
        // Wisps have no sheet of mist behind them and stay 20 clear of both sides, so no cut end
        // shows. The max keeps the range valid in a box too narrow for that. Other kinds may run
        // over the sides.
        const double x = kind == "wisps"
                             ? random.between(length * 0.5 + 20, std::max(length * 0.5 + 21, w - length * 0.5 - 20))
                             : random.between(0, w);
        cut.glow({x, h * random.between(0.3, 0.82)}, length * 0.5, tall,
                 color.lighter(0.25).faded(thick * random.between(0.35, 0.75)));
    }
}

}  // namespace

const std::vector<Thing> landThings = {
    {"sky", "A whole sky of torn paper bands, with sun or moon and stars.", sky},
    {"mountains", "A range; its foot fades into mist.", mountains},
    {"ground", "What is walked on. Give it the scene's width; its surface lies `level` below the box's top.", ground},
    {"rock", "", rock},
    {"water", "A lake or river seen from the side, from its surface down.", water},
    {"cloud", "", cloud},
    {"mist", "Lay it between the layers of a scene.", mist},
};

}  // namespace workshop::kit
