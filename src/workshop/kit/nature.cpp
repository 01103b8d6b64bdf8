/*
 * Draws trees, woods, grass, plants, flowers and mushrooms as layered paper cuts. Each tool in the
 * table at the end reads its options from a Call, sets the size of the Cut, then opens sheets and
 * puts shapes on them; a later sheet covers the earlier ones, so drawing runs from back to front.
 * The y axis points down: roots stand at y = h, and an angle of -90 degrees points up. Small
 * helpers build the outlines that the tools share. Chance comes from the one generator in the
 * Call, so adding or moving a draw changes the shapes drawn after it.
 */
#include "workshop/kit/cut.h"

#include <algorithm>
#include <cmath>
#include <functional>

namespace workshop::kit {

namespace {

// The widths run along the spine from its first point to its last, so a stem whose spine starts at
// the root needs its thickest width first.
void limb(Cut& cut, const Points& spine, const std::vector<double>& widths, const Color& top, const Color& bottom) {
    cut.shape(smooth(strip(bent(spine, 4), widths)), top, bottom);
}

/// A branch that splits until it's thin.
void branch(Call& call, Cut& cut, Point from, double angle, double length, double width, const Color& color,
            int depth) {
    // The spine ends up with four points: the start and one after each third of the length.
    Points spine{from};
    double turn = angle;
    // The drift adds up from step to step, so the branch curves instead of jittering about a
    // straight line. The last direction is what the arms grow on from.
    for (int i = 0; i < 3; ++i) {
        turn += call.random.about(0, 13);
        spine.push_back(polar(spine.back(), length / 3, turn));
    }
    // Drawn before the stop test, so the thinnest twigs still appear. The taper to 0.62 of the
    // width nearly meets the 0.6 with which the arms begin, which hides the joint.
    cut.shape(smooth(strip(bent(spine, 3), {width, width * 0.62})), color);
    if (depth == 0 || width < 1.6) return;
    // The comparison counts as 0 or 1, giving two arms or three.
    const int arms = 2 + (call.random.unit() < 0.35);
    for (int i = 0; i < arms; ++i) {
        // Two arms go to opposite sides. With three, i - 1 is -1, 0 and 1, so the middle one
        // carries straight on.
        const double spread =
            arms == 2 ? (i ? 1 : -1) * call.random.between(16, 38) : (i - 1) * call.random.between(28, 44);
        branch(call, cut, spine.back(), turn + spread, length * call.random.between(0.62, 0.84), width * 0.6, color,
               depth - 1);
    }
    // A thinner side shoot leaves from one of the two inner joints, spine[1] or spine[2]. It uses
    // up two levels, hence the test: from depth 1 it would pass -1, which the check for 0 misses,
    // and only the width would end the recursion.
    if (depth > 1)
        branch(call, cut, spine[1 + static_cast<size_t>(call.random.below(2))],
               turn + (call.random.unit() < 0.5 ? -52 : 52), length * 0.5, width * 0.36, color, depth - 2);
}

/// A cloud of leaves with a scalloped edge.
std::string foliage(Point centre, double radiusX, double radiusY, double leaf, Random& random) {
    // Pi times the sum of the radii is roughly the length of the edge, and each lobe takes about
    // 1.9 leaves of it. Radii of 100 and 80 with a leaf of 10 give 565 / 19, so 29 lobes. The
    // minimum of 7 keeps small clouds from turning into polygons.
    const int lobes = std::max(7, static_cast<int>((radiusX + radiusY) * pi / leaf / 1.9));
    Points points;
    for (int i = 0; i < lobes; ++i) {
        const double angle = 360.0 * i / lobes, bulge = random.between(0.92, 1.07);
        // Scales a point of the unit circle separately in x and y, which puts it on the ellipse.
        const auto at = [&](double degrees, double size) {
            const Point p = polar({0, 0}, 1, degrees);
            points.push_back({centre.x + p.x * radiusX * size, centre.y + p.y * radiusY * size});
        };
        // One notch and two points further out make a lobe, at the start, one third and two thirds
        // of its step. The next lobe's notch closes it.
        at(angle, bulge * 0.9);
        at(angle + 120.0 / lobes, bulge);
        at(angle + 240.0 / lobes, bulge);
    }
    return smooth(points);
}

// The tiers are stacked from the ground up, each on its own sheet, so that every skirt overlaps
// the one below it. The variable trunk is the height kept mostly clear under the lowest tier.
void pine(Call& call, Cut& cut, double w, double h, const Color& leaf, const Color& bark) {
    Random& random = call.random;
    const double middle = w / 2, trunk = h * 0.1;
    cut.sheet(2);
    limb(cut, {{middle, h}, {middle, h * 0.5}}, {w * 0.09, w * 0.05}, bark.darker(0.2), bark.darker(0.45));
    // Slim trees get more tiers: 420 high and 193 wide gives 2.17 * 2.9, rounded to 6.
    const int tiers = std::max(4, static_cast<int>(std::lround(h / w * 2.9)));
    // Counts down because the lowest tier, with part = 1, has to lie at the back.
    for (int i = tiers - 1; i >= 0; --i) {
        const double part = (i + 1.0) / tiers;
        // A tier starts above the lower edge of the next higher one, so no gap opens between them.
        // With h = 420 and 6 tiers, the lowest starts at about y = 282 while the tier above
        // reaches down to about 314.
        const double top = h * 0.01 + (h - trunk) * 0.9 * std::pow(i / static_cast<double>(tiers), 1.12);
        const double bottom = h * 0.02 + (h - trunk) * std::pow(part, 1.08) * 0.985;
        const double half = w * 0.48 * std::pow(part, 0.82) * random.between(0.9, 1.02);
        // The outline goes round once: tip, right side, lower edge from right to left, left side.
        // Points added out of this order would make it cross itself.
        Points skirt{{middle + random.about(0, w * 0.008), top}};
        skirt.push_back({middle + half * 0.34, top + (bottom - top) * 0.5});
        skirt.push_back({middle + half, bottom - h * 0.012});
        const int teeth = 4 + static_cast<int>(part * 4);
        for (int k = 0; k <= 2 * teeth; ++k) {  // the ragged lower edge, hanging lowest in the middle
            // Runs from 1 at the right end to -1 at the left, with 0 in the middle, where sag is
            // greatest.
            const double across = 1 - static_cast<double>(k) / teeth;
            const double sag = (1 - across * across) * h * 0.022;
            // Even k are the hanging tips; odd k are lifted by a varying amount to form the
            // notches between them.
            skirt.push_back({middle + half * 0.95 * across + random.about(0, half * 0.04),
                             bottom + sag + (k % 2 ? -h * 0.022 * random.between(0.7, 1.3) : 0)});
        }
        skirt.push_back({middle - half, bottom - h * 0.012});
        skirt.push_back({middle - half * 0.34, top + (bottom - top) * 0.5});
        cut.sheet({.lift = w * 0.022, .edge = 0.5});
        // The lowest tier is darkest, and the tone lightens towards the tip.
        const Color tone = leaf.darker(0.3 * part);
        cut.shape(sharp(skirt), tone.lighter(0.08), tone.darker(0.2));
    }
}

// The wood goes on the first sheet and the leaves on three more, so the crown hides the upper ends
// of the stem and of both boughs. Here crown is the height of the crown's centre, not its size.
void leafy(Call& call, Cut& cut, double w, double h, const Color& leaf, const Color& bark) {
    Random& random = call.random;
    const double middle = w / 2, thick = w * 0.09, crown = h * 0.36;
    cut.sheet(3);
    const double lean = random.about(0, w * 0.04);
    limb(cut, {{middle, h}, {middle + lean, h * 0.72}, {middle + lean * 0.5, h * 0.42}},
         {thick * 1.9, thick, thick * 0.8}, bark, bark.darker(0.35));
    // Both boughs start at 0.7 of the height, close to the bend of the stem at 0.72, so they seem
    // to grow out of it.
    for (const double side : {-1.0, 1.0})
        limb(cut,
             {{middle + lean, h * 0.7}, {middle + side * w * 0.14, h * 0.52}, {middle + side * w * 0.24, h * 0.36}},
             {thick * 0.7, thick * 0.3}, bark, bark.darker(0.2));
    // Three sheets of leaves, the lightest in front and above.
    const double leafSize = std::max(9.0, w * 0.052);
    for (int layer = 0; layer < 3; ++layer) {
        const Color tone = leaf.darker(0.34 - 0.17 * layer);
        cut.sheet({.lift = w * 0.02, .edge = 0.55});
        // A ring of clouds alone could leave a hole in the middle; this large one at the back
        // fills it.
        if (layer == 0) cut.shape(foliage({middle, crown}, w * 0.3, h * 0.2, leafSize, random), tone);
        const int clouds = layer == 0 ? 7 : layer == 1 ? 6 : 5;
        for (int i = 0; i < clouds; ++i) {
            const double spread = layer == 0   ? 0.3
                                  : layer == 1 ? 0.25
                                               : 0.19,
                         angle = 360.0 * i / clouds + random.about(0, 18);
            const Point ring = polar({0, 0}, 1, angle);
            const double size = w * (0.2 - 0.032 * layer) * random.between(0.85, 1.12);
            // Each layer uses a narrower ring and moves a little up and to the left, which leaves
            // the darker layers showing below and to the right.
            const Point centre{middle + ring.x * w * spread - layer * w * 0.014,
                               crown + ring.y * h * spread * 0.72 - layer * h * 0.03};
            // Limiting the vertical radius to the distance from the top edge, less 2, keeps a high
            // cloud from being cut off much by the box.
            cut.shape(foliage(centre, size, std::min(size * 0.84, centre.y - 2), leafSize, random), tone.lighter(0.1),
                      tone.darker(0.14));
        }
    }
}

// Four groups from back to front: dark long strands, the wood, the cap of leaves, and lighter,
// shorter strands that hang over the stem.
void willow(Call& call, Cut& cut, double w, double h, const Color& leaf, const Color& bark) {
    Random& random = call.random;
    const double middle = w / 2;
    const auto strands = [&](const Color& tone, int count, double from, double to) {
        cut.sheet({.lift = w * 0.015, .edge = 0.4});
        for (int i = 0; i < count; ++i) {
            // Each strand falls at random within its own equal share of the range from -1 to 1.
            // With 18 strands the first lies between -1 and -0.89, so they vary without leaving
            // wide gaps.
            const double across = -1 + 2 * (i + random.unit()) / count;
            // Follows the dome of the crown: strands start at 0.1 of the height in the middle and
            // at 0.3 on the outside, where they are also up to a quarter shorter.
            const double top = h * (0.1 + 0.2 * across * across),
                         length = h * random.between(from, to) * (1 - 0.25 * std::abs(across));
            const double x = middle + across * w * 0.42;
            const Points spine{{x * 0.8 + middle * 0.2, top},
                               {x, top + length * 0.4},
                               {x + across * w * 0.03, std::min(h * 0.96, top + length)}};
            cut.shape(smooth(strip(bent(spine, 4), {w * 0.05, w * 0.035, 1})), tone.lighter(0.08), tone.darker(0.2));
        }
    };
    strands(leaf.darker(0.36), 18, 0.5, 0.75);
    cut.sheet(3);
    limb(cut, {{middle, h}, {middle - w * 0.03, h * 0.6}, {middle + w * 0.02, h * 0.2}}, {w * 0.15, w * 0.08, w * 0.06},
         bark, bark.darker(0.3));
    cut.sheet({.lift = w * 0.02});
    cut.shape(foliage({middle, h * 0.2}, w * 0.38, h * 0.17, w * 0.06, random), leaf.lighter(0.08), leaf.darker(0.15));
    strands(leaf.darker(0.12), 13, 0.32, 0.62);
}

void trunk(Call& call, Cut& cut, double w, double h, const Color& bark) {
    Random& random = call.random;
    const double half = w * 0.27, middle = w / 2;
    Points left, right;
    for (int i = -1; i <= 10; ++i) {  // from above the box to below it
        // The seventh power keeps the stem straight and widens it just above the ground: the flare
        // reaches 0.02 of its full size at part 5/9 but 0.44 at 8/9. The clamp holds it steady
        // outside the box, where part 10/9 would otherwise give about double.
        const double part = i / 9.0, flare = std::pow(std::clamp(part, 0.0, 1.0), 7) * w * 0.22;
        left.push_back({middle - half - flare + random.about(0, w * 0.018), h * part});
        right.push_back({middle + half + flare + random.about(0, w * 0.018), h * part});
    }
    Points outline = left;
    // The right side is added backwards, so the outline goes down the left and up the right
    // without crossing itself.
    outline.insert(outline.end(), right.rbegin(), right.rend());
    cut.sheet({.lift = 5, .edge = 0.7});
    cut.shape(smooth(outline), cut.fade(bark.lighter(0.12), bark.darker(0.3), true));
    // Bark: long cuts through which the darker sheet below shows.
    cut.sheet({.lift = 0, .edge = 0});
    // Each crack is a strip of darker, partly faded bark laid on the stem, 1 wide at both ends and
    // thickest in the middle.
    for (int i = 0; i < 22; ++i) {
        const double x = middle + random.about(0, half * 0.86), y = random.between(-0.05, 0.9) * h,
                     length = h * random.between(0.08, 0.24);
        const Points crack{
            {x, y}, {x + random.about(0, w * 0.02), y + length / 2}, {x + random.about(0, w * 0.015), y + length}};
        cut.shape(smooth(strip(bent(crack, 3), {1, w * random.between(0.012, 0.03), 1})),
                  bark.darker(0.42).faded(0.75));
    }
}

void tree(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"leafy", "pine", "bare", "willow", "trunk"},
                                       "trunk is a giant's stem that fills the height");
    const double h = call.number("height", 420, "from root to tip");
    // The default depends on both kind and height, so those two are read first.
    const double w = call.number("width", h * (kind == "pine" ? 0.46 : kind == "trunk" ? 0.5 : 0.8));
    const Color leaf = call.color("leaf", "leaf", "colour of the leaves"),
                bark = call.color("bark", "bark", "colour of the wood");
    cut.size(w, h);
    if (kind == "pine")
        pine(call, cut, w, h, leaf, bark);
    else if (kind == "leafy")
        leafy(call, cut, w, h, leaf, bark);
    else if (kind == "willow")
        willow(call, cut, w, h, leaf, bark);
    else if (kind == "trunk")
        trunk(call, cut, w, h, bark);
    else {
        // What remains is the bare tree. One sheet holds the whole recursion, so its branches lie
        // in one layer.
        cut.sheet(3);
        branch(call, cut, {w / 2, h}, -90, h * 0.27, w * 0.085, bark, 6);
    }
}

/// A row of far tree tops in one sheet: the cheapest wood.
void forest(Call& call, Cut& cut) {
    const double w = call.number("width", 1920), h = call.number("height", 380, "of the tallest tree");
    const Color color = call.color("color", "mid"), foot = call.color("base", "mid~mist:0.5", "colour at the bottom");
    // One tree for every 46 units of width by default, so 41 for 1920.
    const int trees = call.count("trees", static_cast<int>(w / 46), "how many");
    const std::string kind = call.word("kind", {"pine", "leafy", "mixed"});
    Random& random = call.random;
    cut.size(w, h);
    cut.sheet({.lift = 4, .edge = 0.35});
    // With userSpaceOnUse the gradient is measured on the whole picture, not on each shape. All
    // trees thus share one fade, and short and tall ones have the same colour at the same height.
    cut.define("<linearGradient id=\"whole\" gradientUnits=\"userSpaceOnUse\" x1=\"0\" y1=\"" + number(h * 0.1) +
               "\" x2=\"0\" y2=\"" + number(h) + "\"><stop offset=\"0\" stop-color=\"" + color.hex() +
               "\"/><stop offset=\"1\" stop-color=\"" + foot.hex() + "\"/></linearGradient>");
    const auto add = [&](const std::string& path) { cut.shape(path, "url(#whole)"); };
    // Counting up to and including trees puts one near each side edge, so one more is drawn than
    // the number asked for.
    for (int i = 0; i <= trees; ++i) {
        const double x = w * (i + random.about(0, 0.35)) / trees, tall = h * random.between(0.45, 0.98),
                     half = tall * random.between(0.13, 0.19);
        if (kind == "leafy" || (kind == "mixed" && random.unit() < 0.45)) {
            // The stem below starts at the centre of the crown, so it is always joined to it, and
            // runs down to the ground.
            const double top = h - tall * 0.8, size = half * 1.25;
            add(foliage({x, top + size}, size, size * 1.15, 12, random));
            add(sharp(slab(x - 4, top + size, 8, h - top - size, 0)));
            continue;
        }
        // Index 0 is the left side and 1 the right. Each draws its own reach, so the tree isn't
        // symmetrical.
        Points sides[2];
        const int tiers = 7;
        for (int side = 0; side < 2; ++side)
            for (int k = 1; k <= tiers; ++k) {
                const double part = static_cast<double>(k) / tiers, sign = side ? 1 : -1;
                const double y = h - tall + tall * part,
                             reach = half * std::pow(part, 0.85) * random.between(0.85, 1.1);
                // Every tier adds a wide tip and then a point at 0.55 of that reach, slightly
                // higher, which makes the edge a saw.
                sides[side].push_back({x + sign * reach, y});
                sides[side].push_back({x + sign * reach * 0.55, y - tall * 0.018});
            }
        // From the tip down the right side, then up the left, which is why the left points are
        // added in reverse.
        Points outline{{x, h - tall}};
        outline.insert(outline.end(), sides[1].begin(), sides[1].end());
        outline.insert(outline.end(), sides[0].rbegin(), sides[0].rend());
        add(sharp(outline));
    }
    // A solid strip over the lowest 22 percent closes the gaps between the trees, in the same
    // shared gradient.
    add(sharp(slab(0, h * 0.78, w, h * 0.22, 0)));
}

// Height and lean say how far the tip lies above and beside the foot. At 55 percent of the height
// just a quarter of the lean is used, so the blade rises steeply and bends over near its tip.
void blade(Cut& cut, Point foot, double height, double lean, double width, const Color& color) {
    cut.shape(
        smooth(strip(bent({foot, {foot.x + lean * 0.25, foot.y - height * 0.55}, {foot.x + lean, foot.y - height}}, 4),
                     {width, width * 0.7, 0.4})),
        color);
}

void grass(Call& call, Cut& cut) {
    const double w = call.number("width", 140), h = call.number("height", 60, "of the longest blades");
    const Color color = call.color("color", "leaf");
    const int blades = call.count("blades", static_cast<int>(w / 5), "how many");
    Random& random = call.random;
    cut.size(w, h);
    // The number of blades counts for each layer, so twice as many are drawn: a dark row behind
    // and a lighter one, at three quarters of the height, in front.
    for (int layer = 0; layer < 2; ++layer) {
        cut.sheet({.lift = 2, .edge = 0.4});
        for (int i = 0; i < blades; ++i) {
            const double x = w * (0.08 + 0.84 * (i + random.unit()) / blades), side = (x - w / 2) / w;
            // Blades get shorter towards the sides. At the outermost place side is 0.42, which
            // leaves about 0.75 of the height.
            const double tall = h * random.between(0.45, 0.97) * (1 - std::abs(side) * 0.6) * (layer ? 0.75 : 1);
            // Blades lean away from the middle. The clamp keeps the tip, x + lean, at least 2
            // inside both sides of the box; its bounds are in order as long as w is 4 or more.
            const double lean = std::clamp(side * tall * 0.7 + random.about(0, tall * 0.3), 2 - x, w - 2 - x);
            blade(cut, {x, h}, tall, lean, std::max(2.5, h * 0.07),
                  layer ? color.lighter(random.between(0, 0.12)) : color.darker(0.3));
        }
    }
}

// The leaf is drawn lying along the x axis with its base at 0, in a frame moved to the given point
// and turned by the angle. Each open needs its close, or later shapes would land in this leaf's
// frame.
void leafShape(Cut& cut, Point from, double length, double degrees, double width, const Color& color) {
    cut.open(from, degrees);
    const Points outline{{0, 0},      {length * 0.3, -width / 2},   {length * 0.7, -width * 0.38},
                         {length, 0}, {length * 0.7, width * 0.38}, {length * 0.3, width / 2}};
    cut.shape(smooth(outline), color);
    cut.line("M" + number(length * 0.08) + " 0H" + number(length * 0.86), color.darker(0.25).faded(0.6),
             std::max(0.8, width * 0.05));
    cut.close();
}

/// What all plants are cut from.
struct Plant {
    // The plant functions unpack this struct by position, so a member added, removed or moved here
    // means changing each of those bindings too.
    Cut& cut;
    Random& random;
    double w, h;
    Color color, bark;
    // Worked out from w, so it has to stay declared after it. The code that builds a Plant leaves
    // it out.
    double middle = w / 2;
};

void vine(Plant& plant) {
    auto& [cut, random, w, h, color, bark, middle] = plant;
    cut.sheet(2);
    Points spine;
    // Starts at y = 0 and ends at 0.96 of the height, as a vine hangs from the top. The random
    // part of the sine's argument makes the swings uneven.
    for (int i = 0; i <= 6; ++i)
        spine.push_back({middle + std::sin(i * 1.3 + random.unit()) * w * 0.14, h * 0.96 * i / 6});
    // Kept in a variable because the leaves are set on these same points.
    const Points line = bent(spine, 6);
    cut.shape(smooth(strip(line, {w * 0.09, w * 0.05, 1.5})), color.darker(0.35));
    cut.sheet(2);
    for (size_t i = 2; i < line.size(); i += 2) {
        // Since i is even, this alternates: 2 is left, 4 right, 6 left. Both ranges of angles
        // point downwards, and the leaves shrink by up to 40 percent towards the end.
        const bool right = i % 4 == 0;
        leafShape(
            cut, line[i],
            w * random.between(0.26, 0.38) * (1 - 0.4 * static_cast<double>(i) / static_cast<double>(line.size())),
            right ? random.between(15, 60) : random.between(120, 165), w * 0.2,
            color.lighter(random.between(-0.0, 0.14)));
    }
}

void bush(Plant& plant) {
    auto& [cut, random, w, h, color, bark, middle] = plant;
    for (int layer = 0; layer < 3; ++layer) {
        cut.sheet({.lift = 3, .edge = 0.5});
        const Color tone = color.darker(0.32 - 0.16 * layer);
        // Six, five and four clouds from back to front. Each layer sits lower than the one behind,
        // so the darker leaves show above the lighter ones.
        for (int i = 0; i < 6 - layer; ++i) {
            const double across = -1 + 2.0 * (i + 0.5) / (6 - layer),
                         size = w * (0.17 - 0.02 * layer) * random.between(0.9, 1.15);
            // The squared term lets the outer clouds hang lower, which rounds the top of the bush.
            const double y = h * (0.62 + 0.1 * layer + 0.24 * across * across * 0.7);
            cut.shape(foliage({middle + across * w * (0.34 - 0.03 * layer), y}, size, std::min(size * 1.1, y - 1),
                              std::max(7.0, w * 0.05), random),
                      tone.lighter(0.1), tone.darker(0.12));
        }
        // A mound in the layer's own tone fills the space under its clouds. It ends 9 below the
        // box, so its rounded lower corners stay out of the picture.
        cut.shape(
            smooth(
                {{w * 0.1, h + 9}, {w * 0.16, h * 0.74}, {middle, h * 0.66}, {w * 0.84, h * 0.74}, {w * 0.9, h + 9}}),
            tone);
    }
}

/// One of several leaves or stems from the same root.
struct Stem {
    // Counts from 0 in the order of drawing; the reed uses it to choose which stems carry a head.
    int number;
    double out;  ///< to which side it leans, -1 to 1
    Point foot;
    Color tone;
};

// Opens a sheet for each stem and then calls grow, which therefore just adds shapes. The const
// binding doesn't extend to the Cut, which Plant holds by reference.
void eachStem(Plant& plant, int stems, const std::function<void(const Stem&)>& grow) {
    const auto& [cut, random, w, h, color, bark, middle] = plant;
    for (int i = 0; i < stems; ++i) {
        // Outer leaves lie behind, the upright ones in front.
        const int turn = i % 2 ? -1 : 1;
        // Sides alternate while the lean shrinks: 8 stems give 1, -0.875, 0.75 and so on to
        // -0.125. A single stem is set to 0, as the formula would lean it fully to the right.
        const double out = stems == 1 ? 0 : turn * (1 - static_cast<double>(i) / stems);
        cut.sheet({.lift = 2.5, .edge = 0.5});
        grow({i, out, {middle + out * w * 0.05, h}, color.darker(0.34 * std::abs(out))});
    }
}

void broad(Plant& plant) {
    auto& [cut, random, w, h, color, bark, middle] = plant;
    eachStem(plant, 8, [&](const Stem& stem) {
        const auto& [number, out, foot, tone] = stem;
        // The leaves fan out from straight up by as much as 64 degrees to either side.
        const double length = h * (0.93 - 0.25 * std::abs(out)), angle = -90 + out * 64;
        // Length times the cosine is how far a leaf reaches sideways, and this keeps it within
        // 0.46 of the width. For h = 160, w = 192 and out = 1, the length drops from 108.8 to
        // about 98. Nearly upright leaves skip the limit, as their cosine comes close to 0.
        leafShape(cut, foot,
                  std::min(length, std::abs(out) > 0.2 ? w * 0.46 / std::abs(std::cos(angle * pi / 180)) : length),
                  angle, h * 0.17, tone);
    });
}

void fern(Plant& plant) {
    auto& [cut, random, w, h, color, bark, middle] = plant;
    eachStem(plant, 7, [&](const Stem& stem) {
        const auto& [number, out, foot, tone] = stem;
        // The more a frond leans, the lower its last two points lie, so the outer ones arch over
        // and droop.
        const Points spine = bent({foot,
                                   {middle + out * w * 0.22, h * 0.4},
                                   {middle + out * w * 0.38, h * (0.12 + 0.22 * std::abs(out))},
                                   {middle + out * w * 0.46, h * (0.16 + 0.42 * std::abs(out))}},
                                  7);
        cut.shape(smooth(strip(spine, {3, 2, 1})), tone.darker(0.2));
        // The first points stay bare as a stalk. The last gets no leaflets because the direction
        // is taken from the point that follows; writing the test as k + 1 also avoids subtracting
        // from an unsigned size.
        for (size_t k = 4; k + 1 < spine.size(); ++k) {
            const Point along = spine[k + 1] - spine[k];
            const double angle = std::atan2(along.y, along.x) * 180 / pi,
                         part = static_cast<double>(k) / static_cast<double>(spine.size());
            // The sine makes the leaflets longest halfway along, 0.16 of the height plus 3, and
            // short at both ends. The 3 keeps them from vanishing.
            const double length = h * 0.16 * std::sin(part * pi) + 3;
            for (const double side : {-1.0, 1.0})
                leafShape(cut, spine[k], length, angle + side * 62, length * 0.34, tone.lighter(0.06));
        }
    });
}

void reed(Plant& plant) {
    auto& [cut, random, w, h, color, bark, middle] = plant;
    eachStem(plant, 9, [&](const Stem& stem) {
        const auto& [number, out, foot, tone] = stem;
        const Point tip{middle + out * w * 0.42, h * random.between(0.06, 0.4)};
        // The tip is chosen first, then turned into the height and lean that blade expects,
        // measured from the foot.
        blade(cut, foot, h - tip.y, tip.x - foot.x, w * 0.035, tone);
        // Stems 0, 2, 4, 6 and 8 carry a head. Its lower points move slightly towards the middle,
        // to follow the leaning stem.
        if (number % 2 == 0)
            cut.shape(smooth(strip({tip,
                                    {tip.x * 0.97 + middle * 0.03, tip.y + h * 0.07},
                                    {tip.x * 0.94 + middle * 0.06, tip.y + h * 0.15}},
                                   {3, w * 0.075, 3})),
                      bark);
    });
}

void sprout(Plant& plant) {
    auto& [cut, random, w, h, color, bark, middle] = plant;
    eachStem(plant, 1, [&](const Stem& stem) {
        const auto& [number, out, foot, tone] = stem;
        cut.shape(smooth(strip(bent({foot, {middle + w * 0.04, h * 0.6}, {middle, h * 0.3}}, 4), {w * 0.06, w * 0.04})),
                  tone.darker(0.15));
        leafShape(cut, {middle, h * 0.32}, w * 0.42, -28, w * 0.2, tone);
        // 208 degrees is the mirror image of -28: both lie 62 degrees from straight up.
        leafShape(cut, {middle, h * 0.32}, w * 0.42, 208, w * 0.2, tone.lighter(0.08));
        leafShape(cut, {middle, h * 0.33}, h * 0.28, -92, w * 0.14, tone.lighter(0.15));
    });
}

// A new plant needs a function that takes a Plant and a row here. The table stands below those
// functions because it names them.
const std::vector<Kind<Plant>> plants = {{"broad", 1.2, 1, "leaf", broad}, {"fern", 1.2, 1, "leaf", fern},
                                         {"reed", 0.6, 1, "leaf", reed},   {"bush", 1.2, 1, "leaf", bush},
                                         {"vine", 0.4, 1, "leaf", vine},   {"sprout", 1.2, 1, "leaf", sprout}};

void plant(Call& call, Cut& cut) {
    const Kind<Plant>& kind = call.oneOf("kind", plants, "a vine hangs from the top");
    const double h = call.number("height", 160), w = call.number("width", h * kind.width);
    // Holds references to the Cut and the generator, so it must not outlive this call. From here
    // on the name hides the function itself.
    Plant plant{cut, call.random, w, h, call.color("color", kind.color), call.color("bark")};
    cut.size(w, h);
    kind.cut(plant);
}

void flower(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"daisy", "bell", "tulip", "star", "rose"});
    const double h = call.number("height", 110), w = call.number("width", h * 0.62);
    const Color petal = call.color("color", "accent", "colour of the petals"), heart = call.color("heart", "yellow"),
                leaf = call.color("leaf", "leaf");
    const bool stem = call.flag("stem", true, "false draws the head alone, filling the box");
    Random& random = call.random;
    cut.size(w, h);
    Point head{w / 2, h * 0.28};
    // The radius is just under the distance from the head to the top and side edges, so the petals
    // stay inside the box. The head without a stem gets its own centre and radius below.
    double size = std::min(w * 0.46, h * 0.27);
    if (stem) {
        cut.sheet(1.5);
        cut.shape(smooth(strip(bent({{w / 2, h}, {w * 0.55, h * 0.65}, head}, 5), {w * 0.07, w * 0.045})),
                  leaf.darker(0.15));
        leafShape(cut, {w * 0.53, h * 0.82}, w * 0.42, -38, w * 0.17, leaf);
        leafShape(cut, {w * 0.53, h * 0.9}, w * 0.42, -146, w * 0.17, leaf.lighter(0.08));
    } else {
        head = {w / 2, h / 2}, size = std::min(w, h) * 0.48;
    }
    // Each petal is drawn pointing along x in a frame that starts at the head, so turning the
    // frame is enough to place it. The last argument is where petals begin, as a part of size.
    // Every ring opens a sheet and covers the one before.
    const auto ring = [&](int petals, double length, double width, double turn, const Color& color, double from = 0.1) {
        cut.sheet({.lift = size * 0.06, .edge = 0.6});
        for (int i = 0; i < petals; ++i) {
            cut.open(head, turn + 360.0 * i / petals + random.about(0, 3));
            cut.shape(smooth({{size * from, 0},
                              {length * 0.5, -width * 0.46},
                              {length * 0.9, -width * 0.36},
                              {length, 0},
                              {length * 0.9, width * 0.36},
                              {length * 0.5, width * 0.46}}),
                      color);
            cut.close();
        }
    };
    if (kind == "daisy") {
        ring(9, size, size * 0.5, 10, petal.darker(0.18));
        // Nine petals stand 40 degrees apart, so 20 degrees more than the ring behind puts these
        // over its gaps. The star does the same with 36 of its 72 degrees.
        ring(9, size * 0.86, size * 0.44, 30, petal);
        cut.sheet(1.5);
        cut.disc(head, size * 0.27, heart);
    } else if (kind == "star") {
        ring(5, size, size * 0.62, -90, petal);
        ring(5, size * 0.56, size * 0.36, -54, petal.lighter(0.35));
        cut.sheet(1);
        cut.disc(head, size * 0.16, heart);
    } else if (kind == "rose") {
        // Rings of 6, 5, 4 and 3 petals, with lengths of 1, 0.77, 0.54 and 0.31 of size. They
        // begin at 0, so the petals meet in the middle and no separate heart is drawn.
        for (int i = 0; i < 4; ++i)
            ring(6 - i, size * (1 - 0.23 * i), size * (0.95 - 0.2 * i), 25 * i, petal.darker(0.25 - 0.1 * i), 0);
    } else {
        const double drop = kind == "bell" ? 1 : -1;  // a bell hangs open downwards, a tulip opens upwards
        cut.open(head, drop > 0 ? 0 : 180);
        cut.close();
        // The sign of drop turns the cup over about the head. With a size of 30, a bell goes from
        // 27 above the head to 24 below it, and a tulip from 27 below to 24 above.
        const auto cup = [&](double half, const Color& color) {
            const double top = head.y - drop * size * 0.9, rim = head.y + drop * size * 0.8;
            Points outline{{head.x, top}, {head.x + half * 0.7, top + drop * size * 0.35}, {head.x + half, rim}};
            for (int i = 1; i <= 5; ++i)
                outline.push_back(
                    {head.x + half * (1 - i / 3.0), rim + (i % 2 ? -drop * size * 0.22 : drop * size * 0.08)});
            outline.push_back({head.x - half * 0.7, top + drop * size * 0.35});
            cut.shape(smooth(outline), color.lighter(0.1), color.darker(0.12));
        };
        cut.sheet(1.5);
        // The wide, dark cup comes first so that the narrow one lies on it as the front petal.
        cup(size * 0.85, petal.darker(0.22));
        cut.sheet(1.5);
        cup(size * 0.5, petal);
    }
}

void mushroom(Call& call, Cut& cut) {
    const double h = call.number("height", 90), w = call.number("width", h * 0.95);
    const Color cap = call.color("color", "red", "colour of the cap"), stem = call.color("stem", "paper");
    const int spots = call.count("spots", 5, "light spots on the cap");
    const double glow = call.number("glow", 0, "light under the cap, 0 to 1");
    cut.size(w, h);
    // The height of the cap's lower edge, from which the stem, the underside and the glow are also
    // placed.
    const double m = w / 2, rim = h * 0.55;
    cut.sheet(2);
    // The stem begins above the rim, where the cap drawn later covers its upper end, and runs 3
    // past the box to hide its rounded foot.
    cut.shape(smooth({{m - w * 0.1, rim - h * 0.1},
                      {m + w * 0.1, rim - h * 0.1},
                      {m + w * 0.11, h * 0.8},
                      {m + w * 0.17, h + 3},
                      {m - w * 0.17, h + 3},
                      {m - w * 0.11, h * 0.8}}),
              stem, stem.darker(0.28));
    cut.shape(smooth({{m - w * 0.42, rim - 1},
                      {m, rim - h * 0.05},
                      {m + w * 0.42, rim - 1},
                      {m + w * 0.2, rim + h * 0.07},
                      {m - w * 0.2, rim + h * 0.07}}),
              stem.darker(0.2));
    // Comes after the stem and before the cap, so the light falls on the stem and underside while
    // the cap covers its upper part. The colour of the light is read just when there is a glow.
    if (glow > 0) {
        cut.sheet({.lift = 0, .edge = 0, .grain = 0, .blend = "add"});
        cut.glow({m, rim + h * 0.08}, w * 0.48, h * 0.3, call.color("light").faded(glow));
    }
    cut.sheet({.lift = 3, .edge = 0.8});
    // Two curves lead from the left rim over the top to the right rim, and a third returns along
    // the slightly sagging lower edge.
    cut.shape("M" + number(w * 0.03) + " " + number(rim) + "C" + number(w * 0.05) + " " + number(h * 0.16) + " " +
                  number(w * 0.3) + " " + number(h * 0.02) + " " + number(m) + " " + number(h * 0.02) + "C" +
                  number(w * 0.7) + " " + number(h * 0.02) + " " + number(w * 0.95) + " " + number(h * 0.16) + " " +
                  number(w * 0.97) + " " + number(rim) + "C" + number(w * 0.8) + " " + number(rim + h * 0.06) + " " +
                  number(w * 0.2) + " " + number(rim + h * 0.06) + " " + number(w * 0.03) + " " + number(rim) + "Z",
              cap.lighter(0.08), cap.darker(0.25));
    // Leaves before an empty sheet would be opened.
    if (spots <= 0) return;
    cut.sheet(1);
    for (int i = 0; i < spots; ++i) {
        // Spreads the spots evenly from -1 to 1; five give -1, -0.5, 0, 0.5 and 1. A single spot
        // goes in the middle, where the formula would divide by 0. Spots get smaller towards the
        // sides.
        const double across = spots == 1 ? 0 : -1 + 2.0 * i / (spots - 1),
                     size = h * call.random.between(0.04, 0.075) * (1.1 - 0.4 * std::abs(across));
        // Alternates between two rows, and the squared term lowers the outer spots along the curve
        // of the cap. Of five, the first lies at 0.38 of the height, the second at 0.325 and the
        // third at 0.12.
        const double up = i % 2 ? 0.26 : 0.12;
        cut.shape(smooth(oval({m + across * w * 0.34, h * (up + 0.26 * across * across)}, size * 1.2, size, 0.1,
                              call.random, 8)),
                  stem);
    }
}

}  // namespace

// The functions above are local to this file, so a new one has to be entered here to be reached
// from elsewhere.
const std::vector<Thing> natureThings = {
    {"tree", "One tree; its root is the middle of the lower edge.", tree},
    {"forest", "A wood in one sheet, for the distance.", forest},
    {"grass", "A tuft.", grass},
    {"plant", "Leaves from one root.", plant},
    {"flower", "", flower},
    {"mushroom", "", mushroom},
};

}  // namespace workshop::kit
