/*
 * Draws walls, windows, doors, houses, lamps, steps, containers and furniture as flat shapes laid
 * over one another from back to front. The table at the end gives each drawing function a name;
 * such a function reads its options from the Call, sets the size of the Cut, then adds shapes,
 * with y growing downwards. A call to cut.sheet sets the lift, edge and grain for the shapes after
 * it, so the order of sheets and shapes is part of the picture. Small variations come from the one
 * generator in call.random. Doors take a further step: their options are gathered in a Door, which
 * a second table hands to the function for that kind.
 */
#include "workshop/kit/cut.h"

#include <algorithm>
#include <cmath>

namespace workshop::kit {

namespace {

// Sets no sheet of its own, so a plank lies on whatever sheet the caller set last. The slab's
// outline is roughened before it becomes a path, and its two tones vary a little, so that
// neighbouring planks in the same colour can still be told apart.
void plank(Cut& cut, double x, double y, double w, double h, const Color& color, Random& random) {
    cut.shape(sharp(rough(slab(x, y, w, h, 1.5), 0.7, 60, random)), color.lighter(random.between(0, 0.1)),
              color.darker(random.between(0.02, 0.14)));
}

// Lays a dark backing over the whole box first and then sets the pieces on it with gaps between
// them, so the joints are simply the backing showing through. Plaster has no pieces and returns
// early; the unit size has no effect on it.
void wall(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"bricks", "planks", "plates", "stones", "plaster", "tiles"});
    const double w = call.number("width", 600), h = call.number("height", 400),
                 size = call.number("unit", 60, "of one brick, plate or plank");
    // The default colour follows from the kind, so kind has to be read before it. Bricks are the
    // fallback at the end of the chain.
    const Color color = call.color("color", kind == "planks"    ? "wood"
                                            : kind == "plates"  ? "metal"
                                            : kind == "plaster" ? "plaster"
                                            : kind == "stones"  ? "stone"
                                            : kind == "tiles"   ? "glass"
                                                                : "brick");
    Random& random = call.random;
    cut.size(w, h);
    cut.sheet({.lift = 0, .edge = 0.3, .grain = 0.7});
    // For plaster this slab is the visible surface and stays close to the chosen colour. For the
    // other kinds it is only seen in the joints, hence the much darker tones.
    cut.shape(sharp(slab(0, 0, w, h, 0)), color.darker(kind == "plaster" ? 0.02 : 0.34),
              color.darker(kind == "plaster" ? 0.2 : 0.5));
    if (kind == "plaster") {
        cut.sheet({.lift = 1, .edge = 0.4, .grain = 0.7});
        // One patch for each full 60000 square units, plus one so that a small wall gets a patch
        // too: 600 by 400 gives 240000 / 60000 + 1 = 5.
        for (int i = 0; i < static_cast<int>(w * h / 60000) + 1; ++i) {  // where it came off, bricks show
            const Point spot{random.between(0.05, 0.9) * w, random.between(0.1, 0.9) * h};
            cut.shape(sharp(oval(spot, random.between(18, 52), random.between(12, 34), 0.2, random, 11)),
                      color.darker(0.14));
        }
        return;
    }
    cut.sheet({.lift = 2, .edge = 0.8, .grain = 0.7});
    // Multiplied by y / h below, so the top row gets no shading, a row at half height 0.11, and
    // the lowest rows come near the full 0.22.
    const double shade = 0.22;  // darker towards the ground
    if (kind == "planks") {
        // Each plank is 2 narrower than its step, which leaves the joint. The last one is cut to
        // what remains: with a width of 620 and a unit of 60, the plank at 600 is min(60, 20) - 2
        // = 18 wide. Planks start 3 above the box and end 3 below it, so their rough ends fall
        // outside.
        for (double x = 0; x < w; x += size)
            plank(cut, x + 1, -3, std::min(size, w - x) - 2, h + 6, color.darker(random.between(0, 0.14)), random);
    } else if (kind == "stones") {
        // Rows are 0.72 units apart but a stone is less tall than that. With a unit of 60 the step
        // is 43.2 and a stone reaches from y + 2 to y + 39.6, so 5.6 of backing shows between
        // rows. Each row starts up to one unit left of the box, which keeps the upright joints of
        // neighbouring rows from lining up.
        for (double y = 0, row = 0; y < h; y += size * 0.72, ++row)
            for (double x = -size * random.unit(); x < w;) {
                // The width is drawn once and used twice, for the stone and for the step to the
                // next one; with a unit of 60 it lies between 48 and 96. The stone itself is 4
                // narrower, 2 on each side, so stones don't touch along a row.
                const double wide = size * random.between(0.8, 1.6), tall = size * 0.66;
                cut.shape(smooth(rough(slab(x + 2, y + 2, wide - 4, tall - 2, 9), 2, size * 0.5, random)),
                          color.lighter(random.between(0, 0.14)).darker(shade * y / h),
                          color.darker(random.between(0.04, 0.2) + shade * y / h));
                x += wide;
            }
    } else {
        // These are the sizes of a cell in the grid, not of the piece in it, which is smaller by
        // the gap on each side. With a unit of 60 a brick's cell is 60 by 25.2 and the brick 56 by
        // 21.2; a tile's cell is 120 by 120 and a plate's 120 by 90.
        const double wide = kind == "bricks" ? size : size * 2,
                     tall = kind == "bricks"  ? size * 0.42
                            : kind == "tiles" ? size * 2
                                              : size * 1.5,
                     gap = kind == "plates" ? 1.2 : 2;
        int row = 0;
        // Odd rows of bricks start half a brick to the left, at -30 for a width of 60, which gives
        // the usual bond. Plates and tiles start at 0 in each row and form a plain grid. Pieces at
        // the right and lower edges may run past the box.
        for (double y = 0; y < h; y += tall, ++row)
            for (double x = kind == "bricks" && row % 2 ? -wide / 2 : 0; x < w; x += wide) {
                // The shading is added to the random darkening before the second tone is derived,
                // so both tones of a piece grow darker together towards the ground.
                const Color tone =
                    color.lighter(random.between(0, 0.09)).darker(random.between(0, 0.1) + shade * y / h);
                cut.shape(sharp(slab(x + gap, y + gap, wide - 2 * gap, tall - 2 * gap, kind == "bricks" ? 2 : 4)), tone,
                          tone.darker(0.08));
                // The rivets' rectangle is the cell drawn in by 10 on each side, 100 by 70 for a
                // cell of 120 by 90, so they stay well inside the plate's edge.
                if (kind == "plates") rivets(cut, x + 10, y + 10, wide - 20, tall - 20, 2.3, color.darker(0.4));
            }
    }
}

// Draws a window into a picture whose size is already set, which lets a house use it as well as
// the window on its own. x and y are the upper left corner. The frame is a filled shape with the
// smaller glass laid on it, so what remains visible of it is a rim. lit works as a share from 0,
// dark, to 1; the callers here pass a flag, which becomes one or the other.
void windowInto(Cut& cut, double x, double y, double w, double h, const std::string& kind, const Color& frame,
                const Color& glass, double lit) {
    // Gives the outline drawn in by inset on each side, so frame and glass share one formula. The
    // inset cancels out in the centre of the arch: top + wide / 2 is y + w / 2 for any inset, so
    // both arcs have the same centre and the rim stays equally thick around the curve. An arch
    // needs a height of at least half its width, or its straight sides would run the wrong way.
    const auto opening = [&](double inset) {
        const double left = x + inset, top = y + inset, wide = w - 2 * inset, high = h - 2 * inset;
        if (kind == "round")
            return "M" + number(left) + " " + number(top + high / 2) + "a" + number(wide / 2) + " " + number(high / 2) +
                   " 0 1 1 " + number(wide) + " 0a" + number(wide / 2) + " " + number(high / 2) + " 0 1 1 " +
                   number(-wide) + " 0Z";
        if (kind == "arch")
            return "M" + number(left) + " " + number(top + high) + "V" + number(top + wide / 2) + "a" +
                   number(wide / 2) + " " + number(wide / 2) + " 0 0 1 " + number(wide) + " 0V" + number(top + high) +
                   "Z";
        return sharp(slab(left, top, wide, high, 2));
    };
    // The thickness of the rim, taken from the shorter side and kept at 2.5 or more so that it
    // doesn't vanish in a tiny window. A window of 84 by 106.5 gets 84 * 0.085 = 7.14.
    const double bar = std::max(2.5, std::min(w, h) * 0.085);
    cut.sheet({.lift = 2, .edge = 0.8});
    cut.shape(opening(0), frame.lighter(0.08), frame.darker(0.14));
    cut.sheet({.lift = 0, .edge = 0, .grain = 0.3});
    // With lit at 1 the first tone is lightened by 0.18 and the second left as it is; with lit at
    // 0 the first is left and the second darkened by 0.2.
    cut.shape(opening(bar), glass.lighter(0.18 * lit), glass.darker(0.2 * (1 - lit)));
    // A faint slanted streak of reflection, left out when light comes from inside.
    if (lit <= 0)
        cut.shape(sharp({{x + w * 0.3, y + h * 0.24},
                         {x + w * 0.44, y + h * 0.24},
                         {x + w * 0.3, y + h * 0.66},
                         {x + w * 0.18, y + h * 0.66}}),
                  Color{1, 1, 1, 0.18});
    cut.sheet({.lift = 1.2, .edge = 0.7});
    if (kind != "porthole") {
        // The bars are drawn after the glass so that they cross it. The upright one is centred,
        // the other lies a little above the middle, and both end halfway into the rim, where their
        // ends merge with the frame's colour.
        cut.shape(sharp(slab(x + w / 2 - bar * 0.3, y + bar * 0.5, bar * 0.6, h - bar, 0)), frame);
        cut.shape(sharp(slab(x + bar * 0.5, y + h * 0.46, w - bar, bar * 0.6, 0)), frame);
    }
}

void window(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"square", "arch", "round"});
    // A round window is as high as it is wide unless told otherwise, which makes it a circle; the
    // others are a quarter taller than wide.
    const double w = call.number("width", 90), h = call.number("height", kind == "round" ? w : w * 1.25);
    const Color frame = call.color("color", "wood", "of the frame"), glass = call.color("glass", "glass*0.6");
    const bool lit = call.flag("lit", false, "warm light inside");
    cut.size(w, h);
    // Leaves a margin of 3 at the sides, 2 above and 4 below. When lit, the glass takes the colour
    // of the light and the glass option no longer shows.
    windowInto(cut, 3, 2, w - 6, h - 6, kind, frame, lit ? call.color("light") : glass, lit);
}

/// What all doors are cut from.
struct Door {
    // The order of the members matters: door() fills them by position, and the functions below
    // unpack them by position with one name for each. A new or moved member means changing those
    // places too. The references point at what door() was given, so a Door is of use only during
    // that call.
    Call& call;
    Cut& cut;
    double w, h;
    Color color, frame, inside;
    double opened;     ///< 0 to 1
    // Holds a colour's name rather than a Color, so that "none" can stand for no lamp; lampAbove
    // looks the colour up.
    std::string lamp;  ///< the colour of a small lamp above it, or "none"
    bool wooden;
    // Worked out from w and h, which have to be declared before them for this to hold. A door of
    // 170 by 290 gets posts 17 wide and a lintel 24.65 high. leaf() sets both to 0 because it has
    // no frame.
    double side = w * 0.1, top = h * 0.085;  ///< how wide the frame is
};

// One sliding panel with two sunken fields, used for the single wing and for both halves of the
// station door. It keeps the sheet set by the caller.
void slidingWing(Cut& cut, const Color& color, double x, double y, double wide, double high) {
    cut.shape(sharp(slab(x, y, wide, high, 1)), color.lighter(0.14), color.darker(0.26));
    // The fields are 14 narrower than the panel, so on a very narrow one their width would shrink
    // to nothing or turn negative. A station door 170 wide and fully open leaves panels of 6.8,
    // which are drawn plain.
    if (wide < 16) return;
    cut.shape(sharp(slab(x + 7, y + high * 0.08, wide - 14, high * 0.26, 5)), color.darker(0.16), color.darker(0.26));
    cut.shape(sharp(slab(x + 7, y + high * 0.42, wide - 14, high * 0.46, 5)), color.darker(0.13), color.darker(0.28));
}

// Fills the whole picture with one panel: no frame, and neither the opening nor the lamp has any
// effect.
void wing(Door& door) {
    door.cut.sheet({.lift = 3, .edge = 0.9});
    slidingWing(door.cut, door.color, 0, 0, door.w, door.h);
}

// The frame is a disc with the smaller disc of the inside laid on it, so its ring shows around the
// opening. At a width of 170 the radii are 82 and 68. The lid comes last and rolls off to the
// right as it opens.
void hatch(Door& door) {
    auto& [call, cut, w, h, color, frame, inside, opened, lamp, wooden, side, top] = door;
    const double out = w / 2 - 3, in = w / 2 - side;
    cut.sheet({.lift = 4, .edge = 0.9});
    cut.disc({w / 2, h / 2}, out, frame);
    cut.disc({w / 2, h / 2}, in, inside);
    cut.sheet({.lift = 3, .edge = 0.9});
    // From here to cut.close() the coordinates are relative to the centre of the lid, so the lid
    // is drawn around 0, 0 however far it has moved. Fully open, with an inner radius of 68, it is
    // shifted by 95.2, turned by 120 degrees and scaled to 0.75.
    cut.open({w / 2 + opened * in * 1.4, h / 2}, opened * 120, 1 - 0.25 * opened);
    cut.shape(smooth(oval({0, 0}, in - 2, in - 2, 0, call.random, 24)), color.lighter(0.12), color.darker(0.22));
    // The bolts sit at 30, 90, 150 degrees and so on, midway between the spokes of the wheel,
    // which end at multiples of 60.
    for (int i = 0; i < 6; ++i) cut.disc(polar({0, 0}, in * 0.82, i * 60 + 30), w * 0.02, color.darker(0.45));
    cut.line(smooth(oval({0, 0}, in * 0.42, in * 0.42, 0, call.random, 18)), call.color("rust"), w * 0.045);
    // Each line runs through the centre to the opposite side of the wheel, so three lines make six
    // spokes: the one that starts at 60 degrees ends at 240.
    for (int i = 0; i < 3; ++i)
        cut.line(sharp({polar({0, 0}, in * 0.42, i * 60), polar({0, 0}, in * 0.42, i * 60 + 180)}, false),
                 call.color("rust"), w * 0.032);
    cut.close();
}

/// The frame, and what is seen through it. A heavy one has cut corners and rivets.
void doorway(Door& door, bool heavy = false) {
    // Draws the opening in full however far the door is open; the leaf or the wings are laid over
    // it afterwards and leave free what should be seen. It therefore has to run before them.
    auto& [call, cut, w, h, color, frame, inside, opened, lamp, wooden, side, top] = door;
    const double slope = heavy ? w * 0.1 : 3;
    cut.sheet({.lift = 4, .edge = 0.9});
    // The outline ends 5 below the picture, so the frame has no visible lower edge and seems to
    // stand on the ground. The upper corners are cut by slope, 17 on a heavy frame 170 wide and 3
    // on a plain one.
    cut.shape(sharp({{slope, 1}, {w - slope, 1}, {w - 1, slope}, {w - 1, h + 5}, {1, h + 5}, {1, slope}}),
              frame.lighter(0.1), frame.darker(0.12));
    // Starting at half the post's width and spanning w - side puts the left and right sides of
    // this rectangle along the middle of the two posts.
    if (heavy) rivets(cut, side / 2, top, w - side, h - top * 2, 2.6, frame.lighter(0.25));
    cut.sheet({.lift = 0, .edge = 0, .grain = 0.4});
    cut.shape(sharp(slab(side, top, w - 2 * side, h - top + 2, 2)), inside.darker(0.3), inside.lighter(0.06));
}

// Puts the lamp in the middle of the lintel, so it depends on door.top being the real height of
// the frame. Callers run it last, because its glow is blended over the door beneath it. "none" is
// caught first and never looked up as a colour.
void lampAbove(const Door& door) {
    if (door.lamp == "none") return;
    const Color light = door.call.color(door.lamp);
    const Point place{door.w / 2, door.top / 2};
    door.cut.sheet({.lift = 1, .edge = 0.5, .grain = 0});
    door.cut.disc(place, door.top * 0.28, light.lighter(0.3));
    door.cut.sheet({.lift = 0, .edge = 0, .grain = 0, .blend = "screen"});
    door.cut.glow(place, door.top * 1.4, door.top * 1.2, light.faded(0.8));
}

/// Two wings slide apart.
void station(Door& door) {
    // The wings don't slide behind the frame but grow narrower: the left one keeps its left edge
    // and the right one its right edge, so neither can cover the posts. At a width of 170 each is
    // 68 wide when closed, 37.4 when half open and 6.8 when fully open, since gone stops at nine
    // tenths.
    auto& [call, cut, w, h, color, frame, inside, opened, lamp, wooden, side, top] = door;
    doorway(door, true);
    cut.sheet({.lift = 3, .edge = 0.9});
    const double half = w / 2 - side, gone = half * 0.9 * opened;
    slidingWing(cut, color, side, top, half - gone, h - top + 3);
    slidingWing(cut, color, side + half + gone, top, half - gone, h - top + 3);
    cut.sheet({.lift = 1, .edge = 0.6});
    // The dark seam belongs where the wings meet, so it disappears as soon as they are visibly
    // apart.
    if (opened < 0.05)
        cut.shape(sharp({{w / 2 - 2, top}, {w / 2 + 2, top}, {w / 2 + 2, h}, {w / 2 - 2, h}}), color.darker(0.5));
    lampAbove(door);
}

/// The part that turns on its left side; a brace lies across that of a gate.
void swungLeaf(Door& door, bool braced = false) {
    // Shows the turn by narrowing the leaf and making its free edge taller, with the hinges fixed
    // on the left. A leaf 136 wide is still 29.92 wide when fully open, as 22 percent of the width
    // always remains.
    auto& [call, cut, w, h, color, frame, inside, opened, lamp, wooden, side, top] = door;
    const double wide = w - 2 * side, high = h - top;
    const double shown = wide * (1 - 0.78 * opened), rise = high * 0.05 * opened;
    // Turns a place on the leaf, given as shares of its width and height, into a point in the
    // picture. The hinged edge never moves. At the free edge the top goes up by rise and the
    // bottom goes down by as much, while the middle height stays level. Whatever is fixed to the
    // leaf has to go through this, or it would not turn with it.
    const auto corner = [&](double across, double down) {
        return Point{side + shown * across, top - rise * across * (1 - 2 * down) + high * down};
    };
    cut.sheet({.lift = 3, .edge = 0.9});
    if (wooden) {
        // Counted from the full width and not from the part shown, so the number of planks, and
        // with it the number of random tones drawn, stays the same while the door opens. A leaf
        // 170 wide without a frame gets 170 / 34 = 5.
        const int planks = std::max(3, static_cast<int>(wide / 34));
        for (int i = 0; i < planks; ++i) {
            // Takes 0.006 of the leaf's width off both sides of a plank, which leaves gaps that
            // narrow together with the leaf.
            const double from = static_cast<double>(i) / planks + 0.006, to = (i + 1.0) / planks - 0.006;
            const Color tone = color.darker(call.random.between(0, 0.12));
            cut.shape(sharp({corner(from, 0), corner(to, 0), corner(to, 1), corner(from, 1)}), tone.lighter(0.08),
                      tone.darker(0.18));
        }
        cut.sheet({.lift = 2, .edge = 0.8});
        for (const double down : {0.16, 0.78})
            cut.shape(
                sharp({corner(0.02, down), corner(0.98, down), corner(0.98, down + 0.05), corner(0.02, down + 0.05)}),
                color.darker(0.3));
        // The brace runs from the top of the lower crossbar, at 0.78 near the hinges, up to the
        // bottom of the upper one, at 0.16 + 0.05 = 0.21 near the free edge. Moving a bar means
        // moving the brace's ends.
        if (braced)
            cut.shape(sharp({corner(0.04, 0.78), corner(0.14, 0.78), corner(0.96, 0.21), corner(0.86, 0.21)}),
                      color.darker(0.26));
    } else {
        cut.shape(sharp({corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)}), color.lighter(0.14),
                  color.darker(0.24));
        cut.sheet({.lift = 1.5, .edge = 0.8});
        cut.shape(sharp({corner(0.1, 0.07), corner(0.9, 0.07), corner(0.9, 0.4), corner(0.1, 0.4)}), color.darker(0.12),
                  color.darker(0.22));
        cut.shape(sharp({corner(0.1, 0.5), corner(0.9, 0.5), corner(0.9, 0.93), corner(0.1, 0.93)}), color.darker(0.12),
                  color.darker(0.26));
    }
    cut.sheet({.lift = 2, .edge = 0.8});
    // The knob is placed by its share of the leaf and so follows the free edge, but its radius
    // depends on the whole width and does not shrink while the door turns.
    cut.disc(corner(0.86, 0.52), std::max(3.0, w * 0.036), call.color("light").darker(0.12));
}

void leaf(Door& door) {
    // Must happen before swungLeaf, which takes its place and size from these two. At 0 the closed
    // leaf fills the whole picture.
    door.side = door.top = 0;
    swungLeaf(door);
}

void hinged(Door& door) {
    doorway(door);
    swungLeaf(door);
    lampAbove(door);
}

// Differs from hinged only in the brace, which swungLeaf draws on a wooden leaf and ignores on a
// metal one.
void gate(Door& door) {
    doorway(door);
    swungLeaf(door, true);
    lampAbove(door);
}

// Each row holds a name, the default width and height, the material and the function that draws
// it. A height of 0 means as high as wide, which makes the round door a circle.
const std::vector<Kind<Door>> doors = {{"wood", 170, 290, "wood", hinged},      {"metal", 170, 290, "metal", hinged},
                                       {"station", 170, 290, "metal", station}, {"round", 170, 0, "metal", hatch},
                                       {"gate", 170, 290, "wood", gate},        {"leaf", 170, 290, "", leaf},
                                       {"wing", 170, 290, "metal", wing}};

void door(Call& call, Cut& cut) {
    const Kind<Door>& kind = call.oneOf(
        "kind", doors, "for clips that open it: a leaf is a door without its frame, a wing one half of the station's");
    // The kind's own material wins; only a kind that has an empty one takes it from the made
    // option. The first character is read directly, so a row must hold a string, if only an empty
    // one, and not a null pointer.
    const std::string made = call.word("made", {"wood", "metal"}, "what a leaf is made of"),
                      material = *kind.color ? kind.color : made;
    const double w = call.number("width", kind.width), h = call.number("height", kind.height ? kind.height : w);
    // Filled by position. The two empty braces are inside and lamp, which are set just below and
    // have to be before kind.cut runs. side and top are left out, so they are worked out from w
    // and h.
    Door door{call,
              cut,
              w,
              h,
              call.color("color", material),
              call.color("frame", material == "wood" ? "bark" : "metal*0.55"),
              {},
              call.number("open", 0, "how far it stands open, 0 to 1"),
              {},
              material == "wood"};
    door.inside = call.color("inside", "dark*0.6", "what is behind it");
    door.lamp = call.text("lamp", "none", "a small lamp above it, in this colour");
    cut.size(w, h);
    kind.cut(door);
}

// Builds from back to front: chimney, walls, cladding, windows, door and finally the roof, which
// covers the upper edge of the walls and the foot of the chimney. Most measures are shares of w
// and h or of the wall's height, so a house keeps its make-up at other sizes.
void house(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"cottage", "hut", "tower", "station", "shed"});
    const double w = call.number("width", 360), h = call.number("height", kind == "tower"     ? 560
                                                                          : kind == "station" ? 300
                                                                                              : 340);
    const Color color = call.color("color",
                                   kind == "station"   ? "metal"
                                   : kind == "cottage" ? "plaster"
                                   : kind == "tower"   ? "stone"
                                                       : "wood",
                                   "of the walls"),
                roof = call.color("roof", "rust");
    const bool lit = call.flag("lit", true, "warm light in the windows"), hasDoor = call.flag("door", true);
    Random& random = call.random;
    cut.size(w, h);
    // The height where walls and roof meet, measured from the top: 163.2 for a cottage 340 high,
    // 168 for a tower of 560 and 72 for a station of 300.
    const double eaves = kind == "station" ? h * 0.24
                         : kind == "tower" ? h * 0.3
                                           : h * 0.48,
                 left = w * 0.12, right = w * 0.88;
    const Color glass = lit ? call.color("light") : call.color("glass").darker(0.4), frame = call.color("bark");
    if (kind == "cottage" || kind == "shed") {  // the chimney stands behind the roof
        cut.sheet({.lift = 2, .edge = 0.8});
        cut.shape(sharp(slab(w * 0.66, h * 0.06, w * 0.09, h * 0.3, 1)), call.color("brick"),
                  call.color("brick").darker(0.3));
        cut.shape(sharp(slab(w * 0.645, h * 0.05, w * 0.12, h * 0.035, 1)), call.color("brick").darker(0.25));
    }
    cut.sheet({.lift = 4, .edge = 0.7, .grain = 0.7});
    // The walls start 8 above the eaves so that no gap opens under the roof, and end 4 below the
    // picture. They are 4 narrower on each side at the top.
    cut.shape(sharp({{left + 4, eaves - 8}, {right - 4, eaves - 8}, {right, h + 4}, {left, h + 4}}),
              color.lighter(0.08), color.darker(0.3));
    if (kind == "hut" || kind == "shed") {
        cut.sheet({.lift = 1.5, .edge = 0.7});
        // With a width of 360 the boards are 27 apart and 24.48 wide. The last is cut so that it
        // ends 3 before the wall's edge, and since the loop stops 6 before that edge, even the
        // last board is more than 3 wide.
        for (double x = left + 2; x < right - 6; x += w * 0.075)
            plank(cut, x, eaves - 4, std::min(w * 0.068, right - 3 - x), h - eaves + 10,
                  color.darker(random.between(0.02, 0.18)), random);
    }
    if (kind == "station") {
        cut.sheet({.lift = 2, .edge = 0.9});
        for (double x = left + 6; x < right - 10; x += w * 0.125)
            cut.shape(sharp(slab(x, eaves + 8, std::min(w * 0.12, right - x - 6), h - eaves - 14, 4)),
                      color.lighter(0.05), color.darker(0.24));
    }
    const double high = h - eaves, size = kind == "tower" ? w * 0.2 : high * 0.42;
    if (kind == "tower") {
        windowInto(cut, w / 2 - size * 0.5, eaves + high * 0.1, size, size * 1.4, "arch", frame, glass, lit);
    } else {
        const std::string shape = kind == "station" ? "round" : "square";
        // A station's windows get equal sides because a round window with unequal ones would be an
        // ellipse.
        const double wide = kind == "station" ? size * 0.8 : size * 0.85, tall = kind == "station" ? wide : size;
        windowInto(cut, w * 0.19, eaves + high * 0.26, wide, tall, shape, frame, glass, lit);
        // The second window mirrors the first: one starts at 0.19 of the width, the other ends at
        // 0.81. Houses up to 260 wide keep only the left one.
        if (w > 260) windowInto(cut, w * 0.81 - wide, eaves + high * 0.26, wide, tall, shape, frame, glass, lit);
    }
    if (hasDoor) {
        // The door takes two thirds of the wall at most and stops growing at 210. A cottage 340
        // high has a wall of 176.8 and a door of about 117 by 61; a tower of 560 has a wall of 392
        // and reaches the limit, 210 by 109.2.
        const double tall = std::min(high * 0.66, 210.0), wide = tall * 0.52;
        cut.sheet({.lift = 2, .edge = 0.8});
        cut.shape("M" + number(w / 2 - wide / 2) + " " + number(h + 4) + "V" + number(h - tall + wide / 2) + "a" +
                      number(wide / 2) + " " + number(wide / 2) + " 0 0 1 " + number(wide) + " 0V" + number(h + 4) +
                      "Z",
                  frame, frame.darker(0.3));
        cut.sheet({.lift = 1, .edge = 0.6});
        cut.disc({w / 2 + wide * 0.28, h - tall * 0.42}, 3.4, call.color("light"));
    }
    cut.sheet({.lift = 5, .edge = 0.9, .grain = 0.7});
    if (kind == "station") {
        cut.shape(sharp({{w * 0.16, 6}, {w * 0.84, 6}, {w * 0.97, eaves}, {w * 0.03, eaves}}), roof.lighter(0.1),
                  roof.darker(0.25));
    } else if (kind == "tower") {
        cut.shape(sharp({{w / 2, 3}, {w * 0.97, eaves}, {w * 0.03, eaves}}), roof.lighter(0.1), roof.darker(0.25));
    } else {
        // Each row reaches 0.15 of a row's height into the next, so the overlap hides the upper
        // edge of the row below. For a cottage 340 high the rows are 32.3 apart: row 0 spans 34 to
        // about 71.1 and row 1 starts at 66.3. Going upwards from row 3 is what puts the upper one
        // on top.
        for (int row = 3; row >= 0; --row) {  // shingles, the upper rows over the lower ones
            cut.sheet({.lift = 2.5, .edge = 0.8, .grain = 0.7});
            const double ridge = kind == "hut" ? h * 0.03 : h * 0.1, from = ridge + (eaves - ridge) * row / 4,
                         to = ridge + (eaves - ridge) * (row + 1.15) / 4;
            // Half the roof's width at height y, growing evenly from the ridge to 0.49 of the
            // width at the eaves. The lowest row reaches a little below the eaves, and std::min
            // keeps it from growing wider there. A hut starts at 0.06 and so looks pointed, the
            // others at 0.24.
            const auto half = [&](double y) {
                return w * (kind == "hut" ? 0.06 : 0.24) +
                       (w * 0.49 - w * (kind == "hut" ? 0.06 : 0.24)) * std::min(1.0, (y - ridge) / (eaves - ridge));
            };
            // The outline goes from the upper right corner down, then along the toothed lower edge
            // to the left, and back up on the left side. The points have to stay in this order or
            // the shape would cross itself.
            Points line{{w / 2 + half(from), from}, {w / 2 + half(to), to - 5}};
            const int teeth = 11;
            // Runs from the right end, factor 1, to the left end, factor -1. Odd points hang 1.5
            // below the row's edge and even ones lie 5 above it, which makes 11 teeth out of 23
            // points; the small random shift keeps them uneven.
            for (int i = 0; i <= teeth * 2; ++i)
                line.push_back({w / 2 + half(to) * (1 - static_cast<double>(i) / teeth),
                                to + (i % 2 ? 1.5 : -5) + random.about(0, 1)});
            line.push_back({w / 2 - half(to), to - 5}), line.push_back({w / 2 - half(from), from});
            cut.shape(sharp(line), roof.lighter(0.1 - 0.03 * row), roof.darker(0.08 + 0.06 * row));
        }
    }
}

void lamp(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"hanging", "standing", "wall", "lantern", "bulb", "tube"},
                                       "its light is a drawing of its own: glow or beam");
    // For most kinds the width follows from the height, so the height is read first: a standing
    // lamp of 300 gets 102 and a hanging one of 130 gets 80.6. A tube has a fixed width instead.
    const double h = call.number("height", kind == "standing" ? 300
                                           : kind == "tube"   ? 26
                                                              : 130),
                 w = call.number("width", kind == "standing" ? h * 0.34
                                          : kind == "tube"   ? 200
                                                             : h * 0.62);
    const Color color = call.color("color", "metal*0.6"), light = call.color("light", "light");
    const bool lit = call.flag("lit", true);
    cut.size(w, h);
    const double m = w / 2;
    const Color bulb = lit ? light.lighter(0.35) : call.color("glass").darker(0.35);
    // Draws bulb, glow and shade around the centre line x, with y as the upper edge. The bulb's
    // centre lies on the shade's lower edge and the shade is drawn over it, so only the lower part
    // looks out. It changes the sheet twice and leaves the last one set, which is why the kinds
    // that use it call it at their end.
    const auto shade = [&](double x, double y, double wide, double high) {
        cut.sheet({.lift = 0, .edge = 0.2, .grain = 0});
        cut.shape(smooth(oval({x, y + high}, wide * 0.2, wide * 0.2, 0, call.random)), bulb);
        if (lit) cut.glow({x, y + high * 1.08}, wide * 0.42, high * 0.55, light.faded(0.85));
        cut.sheet({.lift = 2, .edge = 1});
        cut.shape(smooth({{x - wide * 0.1, y},
                          {x + wide * 0.1, y},
                          {x + wide * 0.28, y + high * 0.3},
                          {x + wide * 0.47, y + high * 0.86},
                          {x + wide * 0.45, y + high},
                          {x, y + high * 0.93},
                          {x - wide * 0.45, y + high},
                          {x - wide * 0.47, y + high * 0.86},
                          {x - wide * 0.28, y + high * 0.3}}),
                  color.lighter(0.16), color.darker(0.1));
    };
    if (kind == "hanging") {
        cut.sheet(1);
        // The cable runs down to half the height, past the upper edge of the shade at 0.42, so its
        // end is hidden.
        cut.line("M" + number(m) + " 0V" + number(h * 0.5), color.darker(0.3), 2.5);
        shade(m, h * 0.42, w * 0.96, h * 0.4);
    } else if (kind == "standing") {
        cut.sheet({.lift = 3, .edge = 0.9});
        // The stand is one strip along the centre line that is widest at the floor, which makes
        // its foot. The arm then carries the shade to the right; with its centre at 0.74 of the
        // width and half of it taking 0.235, the shade ends at 0.975, just inside the picture.
        cut.shape(smooth(strip({{m, h}, {m, h * 0.9}, {m, h * 0.14}}, {w * 0.3, w * 0.09, w * 0.07})),
                  color.lighter(0.1), color.darker(0.2));
        cut.shape(smooth(strip(bent({{m, h * 0.18}, {m + w * 0.06, h * 0.05}, {m + w * 0.24, h * 0.05}}, 5),
                               {w * 0.07, w * 0.05})),
                  color.lighter(0.1));
        shade(m + w * 0.24, h * 0.045, w * 0.5, h * 0.11);
    } else if (kind == "wall") {
        cut.sheet({.lift = 2, .edge = 0.9});
        cut.shape(sharp(slab(1, h * 0.1, w * 0.16, h * 0.42, 3)), color, color.darker(0.2));
        cut.line("M" + number(w * 0.1) + " " + number(h * 0.3) + "Q" + number(w * 0.3) + " 4 " + number(w * 0.58) +
                     " " + number(h * 0.22),
                 color, w * 0.07);
        shade(w * 0.58, h * 0.2, w * 0.78, h * 0.44);
    } else if (kind == "lantern") {
        cut.sheet({.lift = 1, .edge = 0.8});
        // The control point lies above the picture, but the curve goes only halfway towards it:
        // its peak is at (0.26 - 0.14) / 2 = 0.06 of the height. The handle comes first so that
        // the lantern's roof covers its ends.
        cut.line("M" + number(w * 0.24) + " " + number(h * 0.26) + "Q" + number(m) + " " + number(-h * 0.14) + " " +
                     number(w * 0.76) + " " + number(h * 0.26),
                 color, 3);
        cut.sheet({.lift = 0, .edge = 0.2, .grain = 0});
        cut.shape(sharp(slab(w * 0.2, h * 0.3, w * 0.6, h * 0.54, 4)), lit ? light.lighter(0.2) : bulb,
                  lit ? light.darker(0.06) : bulb.darker(0.2));
        if (lit) cut.glow({m, h * 0.6}, w * 0.26, h * 0.24, call.color("white"));
        cut.sheet({.lift = 2, .edge = 1});
        cut.shape(sharp({{w * 0.34, h * 0.15}, {w * 0.66, h * 0.15}, {w * 0.9, h * 0.32}, {w * 0.1, h * 0.32}}),
                  color.lighter(0.12), color);
        cut.shape(sharp(slab(w * 0.12, h * 0.82, w * 0.76, h * 0.14, 3)), color, color.darker(0.2));
        // The bars come after the glass and its glow, so they stand dark against the light.
        for (const double x : {0.18, 0.48, 0.78}) cut.shape(sharp(slab(w * x, h * 0.3, w * 0.05, h * 0.54, 0)), color);
    } else if (kind == "bulb") {
        cut.sheet({.lift = 1, .edge = 0.5, .grain = 0});
        cut.shape(smooth({{m - w * 0.16, h * 0.36},
                          {m + w * 0.16, h * 0.36},
                          {m + w * 0.4, h * 0.68},
                          {m, h * 0.97},
                          {m - w * 0.4, h * 0.68}}),
                  bulb, lit ? light : bulb.darker(0.2));
        cut.sheet({.lift = 1, .edge = 0.9});
        // The socket starts above the glass and reaches over its upper edge, 0.40 against 0.36 of
        // the height, to hide where the two meet.
        cut.shape(sharp(slab(m - w * 0.19, h * 0.18, w * 0.38, h * 0.22, 3)), color.lighter(0.2), color);
        cut.line("M" + number(m) + " 0V" + number(h * 0.2), color.darker(0.3), 2.5);
    } else {
        cut.sheet({.lift = 2, .edge = 0.9});
        cut.shape(sharp(slab(2, 1, w - 4, h * 0.5, 3)), color.lighter(0.1), color);
        cut.sheet({.lift = 0, .edge = 0.2, .grain = 0});
        // The corner radius is half the tube's height, which rounds its ends off fully.
        cut.shape(sharp(slab(w * 0.05, h * 0.42, w * 0.9, h * 0.4, h * 0.2)), bulb, lit ? light : bulb.darker(0.2));
    }
}

void steps(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"ladder", "stairs", "bridge", "fence", "rope", "platform"});
    const double w = call.number("width", kind == "ladder" ? 90
                                          : kind == "rope" ? 14
                                                           : 400),
                 h = call.number("height", kind == "ladder" || kind == "rope" ? 420
                                           : kind == "stairs"                 ? 240
                                           : kind == "platform"               ? 46
                                                                              : 130);
    const Color color = call.color("color", kind == "rope" ? "wood+0.2" : "wood");
    Random& random = call.random;
    cut.size(w, h);
    if (kind == "ladder") {
        cut.sheet({.lift = 3, .edge = 0.8});
        // Rungs keep a distance of 38 whatever the height, so a taller ladder gets more of them.
        // They end at 0.1 and 0.9 of the width, underneath the rails, which cover 0.04 to 0.18 and
        // 0.82 to 0.96 and therefore have to be drawn later.
        for (double y = h * 0.04; y < h - 8; y += 38) plank(cut, w * 0.1, y, w * 0.8, 11, color, random);
        cut.sheet({.lift = 3, .edge = 0.8});
        for (const double x : {0.04, 0.82}) plank(cut, w * x, 1, w * 0.14, h, color.darker(0.1), random);
    } else if (kind == "stairs") {
        const int count = std::max(3, static_cast<int>(h / 34));
        // Each step is a slab that reaches to the right edge and the floor. Starting with the
        // highest lets each lower one cover the foot of those behind it, so long treads remain;
        // the other way round one would see upright columns. A height of 240 gives 7 steps.
        for (int i = count - 1; i >= 0; --i) {  // they rise to the right
            cut.sheet({.lift = 2, .edge = 0.9});
            const double x = w * i / count, y = h - h * (i + 1.0) / count;
            cut.shape(sharp(slab(x + 1, y + 1, w - x - 2, h - y + 4, 1)), color.lighter(0.1), color.darker(0.3));
        }
    } else if (kind == "bridge") {
        // Height of the deck at x: half the picture's height at both ends and 0.76 of it in the
        // middle, or 65 and 98.8 for a height of 130. Ropes, hangers and boards all use this
        // curve, so a change here moves them together.
        const auto sag = [&](double x) { return h * 0.5 + std::sin(x / w * pi) * h * 0.26; };
        const auto rope = [&](double up, const Color& tone) {
            Points line;
            for (int i = 0; i <= 16; ++i) line.push_back({w * i / 16, sag(w * i / 16) - up * h});
            cut.line(smooth(line, false), tone, 4);
        };
        cut.sheet(2);
        // The far rope and its hangers come before the boards and the near rope after them, which
        // puts the deck between the two. The near one is also lower and lighter.
        rope(0.4, color.darker(0.35));
        for (double x = 12; x < w; x += 58)
            cut.line("M" + number(x) + " " + number(sag(x) - 0.4 * h) + "V" + number(sag(x)), color.darker(0.35), 2.5);
        cut.sheet({.lift = 4, .edge = 0.9});
        for (double x = 2; x < w - 16; x += 24) {
            // The angle comes from the slope of sag, its derivative, turned into degrees. For 400
            // by 130 the first boards lean by nearly 15 degrees and those in the middle lie flat.
            // The height is taken at x + 10, the middle of a board 20 wide, and the boards are 24
            // apart. Each open needs its close, or the next board would be placed relative to this
            // one.
            cut.open({x, sag(x + 10)}, std::atan(std::cos(x / w * pi) * pi * h * 0.26 / w) * 180 / pi);
            plank(cut, 0, random.about(0, 1.5), 20, 15, color.darker(random.between(0, 0.14)), random);
            cut.close();
        }
        cut.sheet(2);
        rope(0.34, color.lighter(0.12));
    } else if (kind == "fence") {
        cut.sheet({.lift = 2, .edge = 0.8});
        // The rails come first because the pickets are nailed in front of them. Pickets differ in
        // height by up to a tenth of the picture and end 3 below it.
        for (const double y : {0.34, 0.68}) plank(cut, 0, h * y, w, h * 0.09, color.darker(0.2), random);
        cut.sheet({.lift = 3, .edge = 0.9});
        for (double x = 6; x < w - 14; x += 32) {
            const double top = h * random.between(0.02, 0.12), wide = 17;
            cut.shape(sharp({{x, top + 12},
                             {x + wide / 2, top},
                             {x + wide, top + 12},
                             {x + wide + random.about(0, 1), h + 3},
                             {x, h + 3}}),
                      color.lighter(random.between(0, 0.12)), color.darker(0.16));
        }
    } else if (kind == "rope") {
        cut.sheet({.lift = 2, .edge = 0.8});
        cut.shape(sharp(slab(w * 0.25, 0, w * 0.5, h, 1)), color);
        // Slanted strokes 10 apart, each rising by 6 from left to right, make the plain strip look
        // twisted.
        for (double y = 0; y < h; y += 10)
            cut.line("M" + number(w * 0.25) + " " + number(y + 6) + "L" + number(w * 0.75) + " " + number(y),
                     color.darker(0.3), 1.8);
    } else {
        cut.sheet({.lift = 4, .edge = 0.9});
        plank(cut, 1, 1, w - 2, h * 0.42, color.lighter(0.06), random);
        cut.sheet({.lift = 2, .edge = 0.8});
        // The legs taper from 20 at the deck to 4 at the floor. Their distance is a share of the
        // width, so there are five of them at any size.
        for (double x = w * 0.08; x < w * 0.95; x += w * 0.21)
            cut.shape(sharp({{x, h * 0.42}, {x + 20, h * 0.42}, {x + 12, h - 2}, {x + 8, h - 2}}), color.darker(0.25));
    }
}

void box(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"crate", "chest", "barrel", "drum", "pot", "basket", "sack", "parcel"});
    const double w = call.number("width", kind == "barrel" || kind == "drum" ? 90 : 120),
                 h = call.number("height", kind == "barrel" || kind == "drum" ? 120
                                           : kind == "sack"                   ? 110
                                                                              : 96);
    const Color color = call.color("color", kind == "drum" ? "blue" : kind == "pot" ? "brick" : "wood");
    Random& random = call.random;
    cut.size(w, h);
    const double m = w / 2;
    cut.sheet({.lift = 3, .edge = 0.8, .grain = 0.7});
    if (kind == "crate") {
        // The boards darken from 0.08 to 0.23 towards the bottom. What follows builds up in
        // layers: the diagonal brace, then the frame whose planks cover the brace's ends, then the
        // rivets on the frame.
        for (int i = 0; i < 4; ++i)
            plank(cut, 3, 3 + (h - 4) * i / 4, w - 6, (h - 4) / 4 - 1.5, color.darker(0.08 + 0.05 * i), random);
        cut.sheet({.lift = 2.5, .edge = 0.9, .grain = 0.7});
        cut.shape(sharp({{6, h - 16}, {16, h - 4}, {w - 6, 18}, {w - 16, 6}}), color.lighter(0.04), color.darker(0.12));
        for (const double x : {2.0, w - 16}) plank(cut, x, 1, 14, h - 2, color.lighter(0.06), random);
        for (const double y : {1.0, h - 14}) plank(cut, 2, y, w - 4, 13, color.lighter(0.09), random);
        rivets(cut, 9, 8, w - 18, h - 16, 1.8, color.darker(0.5));
    } else if (kind == "chest") {
        cut.shape(sharp(slab(3, h * 0.42, w - 6, h * 0.57, 3)), color, color.darker(0.3));
        cut.sheet({.lift = 3, .edge = 0.9});
        // The lid reaches down to 0.46 of the height and the body starts at 0.42, so the lid
        // overlaps it without a gap. The iron bands and the lock come later because they cross
        // both.
        cut.shape("M3 " + number(h * 0.46) + "V" + number(h * 0.3) + "Q3 3 " + number(w * 0.2) + " 3H" +
                      number(w * 0.8) + "Q" + number(w - 3) + " 3 " + number(w - 3) + " " + number(h * 0.3) + "V" +
                      number(h * 0.46) + "Z",
                  color.lighter(0.14), color.darker(0.08));
        cut.sheet({.lift = 1.5, .edge = 0.9});
        const Color iron = call.color("metal").darker(0.35);
        for (const double x : {0.14, 0.76}) cut.shape(sharp(slab(w * x, 3, w * 0.1, h - 5, 1)), iron);
        cut.shape(sharp(slab(m - w * 0.09, h * 0.36, w * 0.18, h * 0.22, 3)), call.color("light").darker(0.1));
        cut.disc({m, h * 0.46}, w * 0.025, call.color("ink"));
    } else if (kind == "barrel" || kind == "drum") {
        // Widens the top and the bottom of a drum so that its sides are nearly straight. At a
        // width of 90 a barrel's rim starts at 12.6 and a drum's at 8.1, while both reach out to 3
        // at half height.
        const double belly = kind == "barrel" ? 0 : w * 0.05;
        cut.shape(smooth({{w * 0.14 - belly, 4},
                          {m, 2},
                          {w * 0.86 + belly, 4},
                          {w - 3, h / 2},
                          {w * 0.86 + belly, h - 3},
                          {m, h - 1},
                          {w * 0.14 - belly, h - 3},
                          {3, h / 2}}),
                  cut.fade(color.lighter(0.12), color.darker(0.3), true));
        cut.sheet({.lift = 1, .edge = 0.8});
        for (const double y : kind == "barrel" ? std::vector{0.16, 0.78} : std::vector{0.3, 0.64}) {
            // Makes a hoop wider the nearer it lies to the middle, following the body's curve. Its
            // centre is also drawn 4 lower than its ends, which makes it look bent around the
            // front.
            const double bulge = std::sin(y * pi) * w * 0.08;
            cut.shape(smooth({{w * 0.11 - bulge * 0.7, h * y},
                              {m, h * y + 4},
                              {w * 0.89 + bulge * 0.7, h * y},
                              {w * 0.89 + bulge * 0.7, h * (y + 0.06)},
                              {m, h * (y + 0.06) + 4},
                              {w * 0.11 - bulge * 0.7, h * (y + 0.06)}}),
                      kind == "barrel" ? call.color("metal").darker(0.3) : color.darker(0.25));
        }
    } else if (kind == "pot") {
        cut.shape(
            smooth(
                {{w * 0.14, h * 0.16}, {w * 0.86, h * 0.16}, {w * 0.74, h * 0.97}, {m, h - 1}, {w * 0.26, h * 0.97}}),
            color, color.darker(0.28));
        cut.sheet({.lift = 2, .edge = 0.9});
        cut.shape(sharp(slab(w * 0.06, 2, w * 0.88, h * 0.2, 4)), color.lighter(0.14), color);
    } else if (kind == "basket") {
        // As with the lantern, the curve only goes halfway to its control point and peaks at 0.05
        // of the height. The body is drawn over the handle's ends.
        cut.line("M" + number(w * 0.2) + " " + number(h * 0.46) + "Q" + number(m) + " " + number(-h * 0.36) + " " +
                     number(w * 0.8) + " " + number(h * 0.46),
                 color.darker(0.2), 6);
        cut.sheet({.lift = 2, .edge = 0.8});
        cut.shape(smooth({{4, h * 0.42}, {w - 4, h * 0.42}, {w * 0.86, h - 4}, {m, h - 1}, {w * 0.14, h - 4}}),
                  color.lighter(0.1), color.darker(0.15));
        cut.sheet({.lift = 0.8, .edge = 0.7});
        // Each lower row starts further in and stops earlier, following the basket's taper. Odd
        // rows are shifted by 8, half the step of 16, so the weave alternates.
        for (int row = 0; row < 4; ++row)
            for (double x = w * (0.1 + 0.025 * row) + (row % 2 ? 8 : 0); x < w * (0.86 - 0.02 * row); x += 16)
                cut.shape(sharp(slab(x, h * (0.5 + 0.115 * row), 11, h * 0.075, 3)), color.lighter(0.22));
    } else if (kind == "sack") {
        cut.shape(smooth({{w * 0.34, h * 0.2},
                          {w * 0.66, h * 0.2},
                          {w * 0.94, h * 0.62},
                          {w * 0.86, h * 0.97},
                          {m, h - 1},
                          {w * 0.14, h * 0.97},
                          {w * 0.06, h * 0.62}}),
                  color.lighter(0.24), color.lighter(0.02));
        cut.shape(smooth({{w * 0.26, 3}, {m, h * 0.08}, {w * 0.74, 3}, {w * 0.63, h * 0.2}, {w * 0.37, h * 0.2}}),
                  color.lighter(0.16));
        cut.sheet(1);
        // The band lies over the place where body and gathered neck meet, at 0.2 of the height,
        // and hides the joint.
        cut.shape(sharp(slab(w * 0.35, h * 0.17, w * 0.3, h * 0.06, 2)), call.color("rust"));
    } else {
        cut.shape(sharp(slab(3, 3, w - 6, h - 5, 2)), color.lighter(0.2), color.lighter(0.03));
        cut.sheet({.lift = 1, .edge = 0.7});
        cut.shape(sharp(slab(m - 5, 3, 10, h - 5, 0)), call.color("accent"));
        cut.shape(sharp(slab(3, h * 0.42, w - 6, 10, 0)), call.color("accent"));
    }
}

void furniture(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"table", "chair", "stool", "shelf", "bed", "cupboard", "bench"});
    const double w = call.number("width", kind == "chair" || kind == "stool" ? 80
                                          : kind == "bed"                    ? 260
                                                                             : 200),
                 h = call.number("height", kind == "shelf"      ? 220
                                           : kind == "cupboard" ? 240
                                           : kind == "chair"    ? 130
                                           : kind == "stool"    ? 60
                                                                : 100);
    const Color color = call.color("color", "wood"), cloth = call.color("cloth", "blue", "of the bed");
    Random& random = call.random;
    cut.size(w, h);
    cut.sheet({.lift = 3, .edge = 0.8});
    // Two legs centred at 8 and 92 percent of the width, from the given height to 3 below the
    // picture. They have to be drawn before the top, which covers their upper ends.
    const auto legs = [&](double from, double thick) {
        for (const double x : {0.08, 0.92})
            plank(cut, w * x - thick / 2, from, thick, h - from + 3, color.darker(0.18), random);
    };
    if (kind == "table" || kind == "bench" || kind == "stool") {
        legs(h * 0.15, 11);
        if (kind != "stool") plank(cut, w * 0.08, h * 0.62, w * 0.84, 8, color.darker(0.26), random);
        cut.sheet({.lift = 3, .edge = 0.9});
        // The top is never thinner than 10: a table 100 high gets 13, while a stool of 60 would
        // get only 7.8.
        plank(cut, 1, 2, w - 2, std::max(10.0, h * 0.13), color.lighter(0.08), random);
    } else if (kind == "chair") {
        // The chair is seen from the side: the rear post runs the full height and carries the
        // back, the front leg only reaches up to the seat, and the seat is laid over both.
        plank(cut, w * 0.08, 2, 10, h, color.darker(0.08), random);
        plank(cut, w * 0.84, h * 0.5, 10, h * 0.5, color.darker(0.14), random);
        for (const double y : {0.08, 0.24}) plank(cut, w * 0.06, h * y, w * 0.24, 9, color, random);
        cut.sheet({.lift = 2, .edge = 0.9});
        plank(cut, w * 0.04, h * 0.48, w * 0.92, 11, color.lighter(0.1), random);
    } else if (kind == "bed") {
        plank(cut, 2, 2, 15, h, color.darker(0.05), random);
        plank(cut, w - 17, h * 0.3, 15, h * 0.7, color.darker(0.05), random);
        plank(cut, 8, h * 0.66, w - 16, h * 0.17, color, random);
        cut.sheet({.lift = 2, .edge = 0.7});
        cut.shape(smooth({{20, h * 0.46}, {w * 0.22, h * 0.36}, {w * 0.26, h * 0.56}, {18, h * 0.62}}),
                  call.color("white"));
        // The blanket gets its own sheet after the pillow and covers the pillow's right edge.
        cut.sheet({.lift = 3, .edge = 0.7});
        cut.shape(smooth({{w * 0.22, h * 0.5},
                          {w * 0.5, h * 0.43},
                          {w * 0.9, h * 0.47},
                          {w * 0.93, h * 0.74},
                          {w * 0.6, h * 0.78},
                          {w * 0.2, h * 0.74}}),
                  cloth.lighter(0.1), cloth.darker(0.18));
    } else {
        // The dark slab is the inside. It stays visible between the boards of a shelf, while a
        // cupboard's doors cover it except for narrow gaps.
        cut.shape(sharp(slab(3, 3, w - 6, h, 2)), color.darker(0.4), color.darker(0.52));
        cut.sheet({.lift = 3, .edge = 0.9});
        for (const double x : {2.0, w - 13}) plank(cut, x, 2, 11, h, color.darker(0.05), random);
        if (kind == "shelf") {
            // Divides by 3 to place four boards, the first at the top and the last at the bottom.
            // At a height of 220 they start at 2, about 70.7, about 139.3 and 208.
            for (int i = 0; i <= 3; ++i) plank(cut, 3, 2 + (h - 14) * i / 3, w - 6, 10, color.lighter(0.05), random);
        } else {
            plank(cut, 2, 1, w - 4, 12, color.lighter(0.08), random);
            // At a width of 200 the doors cover 13 to 99 and 101 to 187, which leaves a gap of 2
            // in the middle and ends at the right post. The knobs sit 8 to either side of that
            // gap's centre.
            for (const double x : {13.0, w / 2 + 1})
                cut.shape(sharp(slab(x, 15, w / 2 - 14, h - 20, 2)), color.lighter(0.04), color.darker(0.16));
            cut.sheet(1);
            for (const double x : {w / 2 - 8, w / 2 + 8}) cut.disc({x, h * 0.5}, 3.4, call.color("light").darker(0.1));
        }
    }
}

}  // namespace

// The drawing functions sit in an unnamed namespace, so other source files can reach them only
// through this table. A new one needs a row here with its name, a note that may stay empty, and
// the function.
const std::vector<Thing> builtThings = {
    {"wall", "It fills its box.", wall},
    {"window", "", window},
    {"door", "", door},
    {"house", "Seen from the front.", house},
    {"lamp", "", lamp},
    {"steps", "What one walks or climbs on.", steps},
    {"box", "What holds things.", box},
    {"furniture", "", furniture},
};

}  // namespace workshop::kit
