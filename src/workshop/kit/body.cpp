/*
 * Draws the pieces from which puppets are put together: heads, hair, faces, clothes, limbs and
 * what people wear. Each function asks the call for its words, numbers and colours, sets the size
 * of its box, and then lays shapes on the cut from back to front, so that later ones cover earlier
 * ones. Points are mostly fractions of the piece's width and height, which lets one outline serve
 * many sizes. Figures look to the right, so the larger x is the front. The table at the end makes
 * the functions known to the rest of the kit.
 */
#include "workshop/kit/cut.h"

#include <algorithm>

namespace workshop::kit {

namespace {

// Skin has a weaker edge and less grain than cloth. `flat` has no lift, edge or grain and serves
// for marks that belong to the surface below, such as blush, a nose or a mouth.
constexpr Cut::Sheet skinSheet{.lift = 1, .edge = 0.45, .grain = 0.25};
constexpr Cut::Sheet clothSheet{.lift = 1, .edge = 0.6, .grain = 0.5};
constexpr Cut::Sheet flat{.lift = 0, .edge = 0, .grain = 0};

// Shapes are given from the middle x, y in half widths rx and half heights ry, with y growing
// downwards. The front is on the right, so nose, cheeks and visor lie there and the ear lies on
// the left.
void head(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"round", "long", "square", "pointed", "tin"});
    const double w = call.number("width", 62), h = call.number("height", 57);
    const Color skin = call.color("color", "skin");
    const double blush = call.number("blush", 0.5, "red on the cheeks, 0 to 1"),
                 nose = call.number("nose", 1, "size of the nose");
    const bool ear = call.flag("ear", true);
    // The margin of 4 at the sides and 3 above and below leaves room for parts that stand out. The
    // default 62 by 57 gives a box of 70 by 63 with its middle at 35, 31.5, rx 31 and ry 28.5.
    cut.size(w + 8, h + 6);
    const double x = w / 2 + 4, y = h / 2 + 3, rx = w / 2, ry = h / 2;
    if (kind == "tin") {  // a dome with a dark visor
        cut.sheet({.lift = 1.5, .edge = 1, .grain = 0.3});
        cut.shape(smooth({{x, y - ry},
                          {x + rx * 0.72, y - ry * 0.72},
                          {x + rx, y + ry * 0.1},
                          {x + rx * 0.9, y + ry * 0.86},
                          {x, y + ry},
                          {x - rx * 0.9, y + ry * 0.86},
                          {x - rx, y + ry * 0.1},
                          {x - rx * 0.72, y - ry * 0.72}}),
                  cut.fade(skin.lighter(0.24), skin.darker(0.24)));
        // The two discs sit on the rim of the dome and reach a little beyond it: with rx 31 the
        // left one ends 1.24 outside, well within the margin of 4.
        for (const double side : {-0.94, 0.9}) cut.disc({x + side * rx, y + ry * 0.2}, rx * 0.1, skin.darker(0.35));
        cut.sheet({.lift = 0, .edge = 0.6, .grain = 0.1});
        // The visor reaches from -0.5 to 0.9 of rx, and this shift to the right is what makes the
        // tin head look that way.
        cut.shape(smooth({{x - rx * 0.46, y - ry * 0.34},
                          {x + rx * 0.2, y - ry * 0.46},
                          {x + rx * 0.84, y - ry * 0.3},
                          {x + rx * 0.9, y + ry * 0.34},
                          {x + rx * 0.2, y + ry * 0.56},
                          {x - rx * 0.5, y + ry * 0.4}}),
                  call.color("dark").darker(0.1), call.color("dark").lighter(0.08));
        // A tin head ends here: `ear`, `blush` and `nose` are read above but change nothing on it.
        return;
    }
    cut.sheet(skinSheet);
    if (ear)
        cut.shape(smooth(oval({x - rx * 0.62, y + ry * 0.16}, rx * 0.2, ry * 0.25, 0, call.random)), skin.darker(0.08),
                  skin.darker(0.16));
    // Half the width of the jaw at 0.7 of ry below the middle, in parts of rx. With rx 31 a square
    // jaw is 28.5 wide on the front side and a pointed one 15.5. The back side gets 0.94 of that,
    // so the face isn't symmetrical.
    const double jaw = kind == "square" ? 0.92 : kind == "pointed" ? 0.5 : kind == "long" ? 0.66 : 0.78;
    cut.shape(smooth({{x, y - ry},
                      {x + rx * 0.7, y - ry * 0.74},
                      {x + rx, y - ry * 0.02},
                      {x + rx * jaw, y + ry * 0.7},
                      {x + rx * 0.1, y + ry},
                      {x - rx * jaw * 0.94, y + ry * 0.7},
                      {x - rx, y - ry * 0.02},
                      {x - rx * 0.7, y - ry * 0.74}}),
              skin.lighter(0.1), skin.darker(0.07));
    // This has to come after the face, which would cover it, as it lies inside the outline of the
    // cheek.
    if (ear)
        cut.shape(smooth(oval({x - rx * 0.64, y + ry * 0.17}, rx * 0.15, ry * 0.2, 0, call.random)), skin.darker(0.12));
    cut.sheet(flat);
    if (blush > 0) {
        cut.glow({x + rx * 0.02, y + ry * 0.48}, rx * 0.26, ry * 0.2, call.color("red").faded(0.5 * blush));
        // The far cheek, nearer to the front edge, is narrower than the first because the head is
        // turned. At the default `blush` of 0.5 both have a quarter of the red's strength; at 0
        // they are left out.
        cut.glow({x + rx * 0.78, y + ry * 0.46}, rx * 0.2, ry * 0.2, call.color("red").faded(0.5 * blush));
    }
    // `nose` multiplies both radii: at 1 and rx 31 the nose is about 2.8 wide from its middle, at
    // 2 twice that. At 0 there is none.
    if (nose > 0)
        cut.shape(smooth(oval({x + rx * 0.47, y + ry * 0.32}, rx * 0.09 * nose, ry * 0.085 * nose, 0, call.random, 8)),
                  skin.mixed(call.color("red"), 0.28).darker(0.06));
}

// Hair and hats share one box and one set of coordinates, so any of them fits a head of the same
// width and height. A full head of hair takes two calls: one with `back` for what lies behind the
// head, one without for what lies on it.
void hair(Call& call, Cut& cut) {
    const std::string kind = call.word(
        "kind", {"tousled", "short", "long", "bun", "ring", "leaves", "cap", "hood", "straw", "kerchief", "helmet"},
        "all but the ring cover the top of a head of the same size");
    const double w = call.number("width", 62, "of the head under it"), h = call.number("height", 57);
    const Color color = call.color("color", "bark");
    const bool back = call.flag("back", false, "the part that lies behind the head");
    // The box is 1.7 times the head and has the same middle, so shapes may reach 1.7 half widths
    // out; the straw hat's brim uses 1.56 of them. For the default head the box is 105.4 by 96.9.
    const double W = w * 1.7, H = h * 1.7, x = W / 2, y = H / 2, rx = w / 2, ry = h / 2;
    cut.size(W, H);
    Random& random = call.random;
    // Counts from the middle of the head in its half axes: 0, -1 is the crown and 1, 0 the front
    // edge. With the default size, -1.12, 0 lies at x = 52.7 - 34.72 = 17.98.
    const auto at = [&](double across, double down) { return Point{x + across * rx, y + down * ry}; };
    cut.sheet(clothSheet);
    if (back) {
        // How far the back part hangs below the middle, in half heights. Long hair reaches 1.5 *
        // 28.5 = 42.75 down, still inside the box, whose half is 48.45. Kinds that aren't named
        // here get the short 0.62, hats too.
        const double fall = kind == "long" ? 1.5 : kind == "hood" ? 1.15 : 0.62;
        // The knot is drawn before the mass of hair, which then covers its lower edge.
        if (kind == "bun")
            cut.shape(smooth(oval(at(-0.75, -0.95), rx * 0.42, ry * 0.42, 0.05, random)), color.darker(0.12));
        // Seven leaves fan out from one point, at 95 to 251 degrees in steps of 26: from below,
        // round the back, to above. Their shade goes through three steps, 0.12, 0.17 and 0.22, so
        // neighbours can be told apart. The return skips the common mass of hair.
        if (kind == "leaves") {
            for (int i = 0; i < 7; ++i) {
                const double turn = 95 + i * 26;
                cut.open(at(-0.35, -0.1), turn);
                cut.shape(smooth({{0, 0}, {rx * 0.7, -ry * 0.3}, {rx * 1.32, 0}, {rx * 0.7, ry * 0.3}}),
                          color.darker(0.12 + 0.05 * (i % 3)));
                cut.close();
            }
            return;
        }
        // The front end of this outline, at 0.3, 0, lies behind the head and isn't meant to be
        // seen; a head has to be laid over it.
        cut.shape(smooth({at(-0.2, -1.08), at(-0.9, -0.7), at(-1.12, 0), at(-1.04, fall * 0.7), at(-0.72, fall),
                          at(-0.1, fall * 0.9), at(0.3, 0)}),
                  color.darker(0.18), color.darker(0.32));
        return;
    }
    if (kind == "tousled") {
        // A mop with locks that end in points, parted over the brow.
        cut.shape(smooth({at(-0.98, 0.42), at(-1.14, -0.1), at(-1.02, -0.66), at(-0.66, -1.04), at(-0.1, -1.2),
                          at(0.46, -1.12), at(0.86, -0.78), at(1.04, -0.3), at(0.94, -0.28), at(0.72, -0.5),
                          at(0.6, -0.26), at(0.34, -0.56), at(0.12, -0.22), at(-0.12, -0.5), at(-0.34, -0.12),
                          at(-0.56, -0.3), at(-0.62, 0.06), at(-0.78, 0.02), at(-0.8, 0.36)}),
                  color.lighter(0.12), color.darker(0.12));
        cut.sheet(clothSheet);
        cut.shape(smooth({at(-0.82, -0.72), at(-0.72, -1.22), at(-0.44, -1.0), at(-0.2, -1.44), at(0.04, -1.08),
                          at(0.36, -1.34), at(0.42, -0.98), at(0.2, -0.74), at(-0.3, -0.68)}),
                  color.lighter(0.2), color.lighter(0.06));
    } else if (kind == "short" || kind == "bun" || kind == "long") {
        // These three look the same from the front. What makes a bun or long hair is only the part
        // drawn with `back`, so without it both look like short hair.
        cut.shape(
            smooth({at(-0.96, 0.3), at(-1.08, -0.3), at(-0.76, -0.94), at(-0.1, -1.14), at(0.62, -0.98), at(1, -0.4),
                    at(0.98, -0.16), at(0.7, -0.5), at(0.1, -0.62), at(-0.5, -0.34), at(-0.74, 0.04), at(-0.78, 0.3)}),
            color.lighter(0.12), color.darker(0.1));
    } else if (kind == "ring") {
        // The crown stays bare: a large tuft covers the back of the head, and a narrow one the
        // front edge.
        cut.shape(smooth({at(-0.6, -0.42), at(-0.98, -0.46), at(-1.22, -0.06), at(-1.12, 0.36), at(-0.82, 0.5),
                          at(-0.66, 0.2)}),
                  color.lighter(0.1), color.darker(0.08));
        cut.shape(smooth({at(0.9, -0.5), at(1.1, -0.3), at(1.06, 0), at(0.94, -0.1)}), color.lighter(0.1),
                  color.darker(0.08));
    } else if (kind == "leaves") {
        // One angle for each leaf, from the back over the top to the front. The list and the
        // loop's count of seven belong together.
        const double turns[] = {196, 222, 248, 272, 296, 322, 346};
        for (int i = 0; i < 7; ++i) {
            cut.sheet(clothSheet);
            // Odd leaves are longer and lighter than even ones. With rx 31 their tips lie 33.5 and
            // 27.6 from the root. The roots themselves move from -0.36 to 0.24 across the head.
            const double out = i % 2 ? 1.02 : 0.84;
            cut.open(at(-0.06 + 0.1 * (i - 3), -0.4), turns[i] + random.about(0, 4));
            cut.shape(smooth({{-rx * 0.3, 0},
                              {rx * 0.3, -ry * 0.32},
                              {rx * 0.72 * out, -ry * 0.22},
                              {rx * 1.06 * out, 0},
                              {rx * 0.72 * out, ry * 0.24},
                              {rx * 0.3, ry * 0.34}}),
                      color.lighter(i % 2 ? 0.18 : 0.04), color.darker(0.06));
            cut.close();
        }
        cut.sheet(clothSheet);
        // The fringe comes last and hides the roots of the leaves.
        cut.shape(
            smooth({at(-0.92, 0.36), at(-1.06, -0.24), at(-0.7, -0.84), at(0, -0.98), at(0.7, -0.8), at(1, -0.24),
                    at(0.66, -0.52), at(0.3, -0.3), at(-0.06, -0.56), at(-0.4, -0.2), at(-0.66, -0.1), at(-0.74, 0.3)}),
            color.lighter(0.08), color.darker(0.1));
    } else if (kind == "hood") {
        cut.shape(
            smooth({at(-0.74, 1.02), at(-1.22, 0.4), at(-1.2, -0.5), at(-0.7, -1.22), at(0.1, -1.4), at(0.8, -1.02),
                    at(1.1, -0.36), at(0.86, -0.5), at(0.3, -0.84), at(-0.3, -0.62), at(-0.62, 0), at(-0.5, 0.7)}),
            color.lighter(0.1), color.darker(0.15));
    } else if (kind == "straw") {
        // Crown first, then the band, then the brim. The brim's upper edge lies at about -0.74 and
        // so covers the lower half of the band, which ends at -0.62.
        cut.shape(smooth({at(-0.66, -0.62), at(-0.5, -1.34), at(0.1, -1.5), at(0.62, -1.3), at(0.72, -0.6)}),
                  color.lighter(0.16), color.darker(0.05));
        cut.shape(sharp({at(-0.66, -0.84), at(0.7, -0.84), at(0.73, -0.62), at(-0.7, -0.62)}), call.color("accent"));
        cut.sheet(clothSheet);
        cut.shape(smooth({at(-1.56, -0.44), at(-0.6, -0.74), at(0.64, -0.74), at(1.56, -0.5), at(0.7, -0.38),
                          at(-0.6, -0.32)}),
                  color.lighter(0.2), color);
    } else {
        // Cap, kerchief and helmet share the dome.
        cut.shape(smooth({at(-1.06, -0.2), at(-0.9, -0.84), at(-0.2, -1.2), at(0.6, -1.06), at(1.02, -0.5),
                          at(1.02, -0.3), at(0, -0.46)}),
                  color.lighter(0.14), color.darker(0.1));
        cut.sheet(clothSheet);
        // Each kind adds one piece to the dome: the cap a peak towards the front, the kerchief its
        // ends at the nape, the helmet a rim a little wider than the dome. A new kind without a
        // branch of its own would end up here as a bare dome.
        if (kind == "cap")
            cut.shape(smooth({at(0.1, -0.54), at(0.9, -0.62), at(1.56, -0.4), at(1.5, -0.24), at(0.6, -0.34)}),
                      color.darker(0.18));
        if (kind == "kerchief")
            cut.shape(smooth({at(-0.96, -0.2), at(-1.5, 0.16), at(-1.3, 0.42), at(-0.86, 0.06)}), color.darker(0.12));
        if (kind == "helmet")
            cut.shape(sharp({at(-1.12, -0.4), at(1.1, -0.52), at(1.12, -0.28), at(-1.12, -0.14)}), color.darker(0.22));
    }
}

// An open eye is only the white; its pupil is a second drawing, made by the kind `pupil` and laid
// on top.
void eye(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"open", "closed", "pupil", "brow", "lens", "lamp"});
    // The default size follows the kind: a pupil is 8 by 9, a brow 14 by 6, the others 14 by 17.
    // The box is one unit larger on each side.
    const double w = call.number("width", kind == "pupil" ? 8 : 14), h = call.number("height", kind == "pupil"  ? 9
                                                                                               : kind == "brow" ? 6
                                                                                                                : 17);
    const Color color = call.color("color", kind == "open" ? "white" : "ink");
    cut.size(w + 2, h + 2);
    const Point m{w / 2 + 1, h / 2 + 1};
    cut.sheet(kind == "open" || kind == "lens" ? Cut::Sheet{.lift = 0.4, .edge = 0.3, .grain = 0} : flat);
    if (kind == "open") cut.shape(smooth(oval(m, w / 2, h / 2, 0, call.random)), color.darker(0.1), color);
    // The control point lies 0.3 of the height below the ends, but a curve of this sort goes only
    // half as far: at height 17 the lid sags by 2.55, not 5.1. The line is never thinner than 1.6,
    // so it stays visible in small eyes.
    if (kind == "closed")
        cut.line("M1.6 " + number(m.y) + "Q" + number(m.x) + " " + number(m.y + h * 0.3) + " " + number(w + 0.4) + " " +
                     number(m.y),
                 color, std::max(1.6, w * 0.13));
    if (kind == "pupil") {
        cut.shape(smooth(oval(m, w / 2, h / 2, 0, call.random)), color);
        // A white spark at the upper right; it moves and grows with the pupil's size.
        cut.disc({m.x + w * 0.15, m.y - h * 0.19}, w * 0.17, call.color("white"));
    }
    if (kind == "brow")
        cut.shape(smooth({{1, m.y + h * 0.2}, {w * 0.5, m.y - h * 0.42}, {w + 1, m.y}, {w * 0.55, m.y + h * 0.08}}),
                  color);
    if (kind == "lamp") {
        // The glow fills the whole box, and the bright core takes only 0.3 of the size each way,
        // so light seems to spill round it.
        cut.glow(m, w / 2 + 1, h / 2 + 1, color.faded(0.6));
        cut.shape(smooth(oval(m, w * 0.3, h * 0.3, 0, call.random)), color.lighter(0.45));
    }
    if (kind == "lens") {
        // Three layers from the outside in: a metal rim, the glass, a white shine. The discs take
        // the smaller side, so they stay round in a box that isn't square: at 14 by 17 the radii
        // are 7 and 5.46.
        cut.disc(m, std::min(w, h) / 2, call.color("metal").darker(0.5));
        cut.disc(m, std::min(w, h) * 0.39, color);
        cut.glow(m, w * 0.36, h * 0.36, call.color("white").faded(0.55));
    }
}

void mouth(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"smile", "flat", "open", "sad", "grin", "worried"});
    const double w = call.number("width", 14), h = call.number("height", 11);
    const Color color = call.color("color", "ink~red:0.4");
    cut.size(w, h);
    cut.sheet(flat);
    const double m = w / 2, thick = std::max(1.4, w * 0.12);
    // A line through three points whose ends move against its middle. A positive `bend` lowers the
    // middle and lifts the ends, which makes a smile, and a negative one turns it round. At height
    // 11 a smile has a bend of 3.74: the ends lie at 4.0 and the middle at 6.6.
    const auto curve = [&](double bend) {
        cut.line("M" + number(w * 0.16) + " " + number(h / 2 - bend * 0.4) + "Q" + number(m) + " " +
                     number(h / 2 + bend) + " " + number(w * 0.84) + " " + number(h / 2 - bend * 0.4),
                 color, thick);
    };
    if (kind == "smile") curve(h * 0.34);
    if (kind == "flat") curve(0.2);
    if (kind == "sad") curve(-h * 0.34);
    if (kind == "open") cut.shape(smooth(oval({m, h / 2}, w * 0.24, h * 0.42, 0, call.random, 10)), color.darker(0.25));
    if (kind == "grin") {
        // The upper edge runs from left to right and sags a little; the lower one comes back in
        // two curves that meet in the middle.
        cut.shape("M" + number(w * 0.1) + " " + number(h * 0.26) + "Q" + number(m) + " " + number(h * 0.4) + " " +
                      number(w * 0.9) + " " + number(h * 0.26) + "Q" + number(w * 0.8) + " " + number(h) + " " +
                      number(m) + " " + number(h * 0.96) + "Q" + number(w * 0.2) + " " + number(h) + " " +
                      number(w * 0.1) + " " + number(h * 0.26) + "Z",
                  color.darker(0.2));
        cut.shape(smooth({{w * 0.26, h * 0.82}, {m, h * 0.66}, {w * 0.74, h * 0.82}, {m, h * 0.96}}),
                  call.color("red").lighter(0.2));
    }
    // "T" goes on with the mirrored control point of the curve before, so the wave has no corner
    // in the middle. The first control point is 0.3, 0.28 of the box, the second becomes 0.7,
    // 0.72.
    if (kind == "worried")
        cut.line("M" + number(w * 0.14) + " " + number(h * 0.56) + "Q" + number(w * 0.3) + " " + number(h * 0.28) +
                     " " + number(m) + " " + number(h * 0.5) + "T" + number(w * 0.86) + " " + number(h * 0.46),
                 color, thick);
}

// One outline serves all but the tin body. The kinds differ in their waist and in what is laid on
// top; a shirt gets nothing more, so `trim` has no effect on it.
void torso(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"coat", "shirt", "dress", "robe", "labcoat", "apron", "tin"},
                                       "robe, dress and lab coat reach down over the legs");
    const double w = call.number("width", 40, "at its lower end"), h = call.number("height", 48, "from neck to hem");
    const Color color = call.color("color", "blue"), trim = call.color("trim", "paper", "collar, buttons, hem");
    cut.size(w + 6, h + 4);
    const double m = w / 2 + 3, top = 2, half = w / 2, neck = w * 0.24;
    // Across is counted in half widths from the middle, down in heights from the neck. At the
    // default 40 by 48, 1, 0.97 lies at 43, 48.56 in a box of 46 by 52.
    const auto side = [&](double across, double down) { return Point{m + across * half, top + down * h}; };
    if (kind == "tin") {
        cut.sheet({.lift = 1.5, .edge = 1, .grain = 0.3});
        cut.shape(smooth({side(-0.5, 0.02), side(0.5, 0.02), side(0.92, 0.2), side(1, 0.55), side(0.84, 0.88),
                          side(0.4, 1), side(-0.4, 1), side(-0.84, 0.88), side(-1, 0.55), side(-0.92, 0.2)}),
                  cut.fade(color.lighter(0.25), color.darker(0.28), true));
        cut.sheet({.lift = 1, .edge = 0.8, .grain = 0.3});
        cut.shape(sharp(slab(m - half * 0.42, top + h * 0.3, w * 0.42, h * 0.34, 4)), trim.darker(0.1),
                  trim.darker(0.25));
        // The lamps are 0.22 of the half width apart, or 4.4 at width 40, and lie on the panel
        // drawn just before.
        for (int i = 0; i < 3; ++i)
            cut.disc({m - half * 0.2 + i * half * 0.22, top + h * 0.4}, w * 0.032,
                     i == 0   ? call.color("off")
                     : i == 1 ? call.color("light")
                              : call.color("on"));
        cut.line("M" + number(m - half * 0.3) + " " + number(top + h * 0.54) + "h" + number(half * 0.62),
                 trim.darker(0.6), 2);
        for (const double across : {-0.78, 0.78}) cut.disc(side(across, 0.58), 2.2, color.darker(0.45));
        return;
    }
    cut.sheet(clothSheet);
    // Half the width at mid height, in parts of the half width at the hem. At width 40 a dress
    // narrows to 11.2 on each side, a shirt only to 16.
    const double waist = kind == "dress" ? 0.56 : kind == "shirt" ? 0.8 : 0.76;
    cut.shape(smooth({{m - neck, top},
                      {m + neck, top},
                      side(0.62, 0.08),
                      side(waist, 0.5),
                      side(1, 0.97),
                      side(0.5, 1.0),
                      side(0, 0.985),
                      side(-0.5, 1.0),
                      side(-1, 0.97),
                      side(-waist, 0.5),
                      side(-0.62, 0.08)}),
              color.lighter(0.1), color.darker(0.18));
    cut.sheet({.lift = 0.8, .edge = 0.4, .grain = 0.4});
    if (kind == "coat" || kind == "labcoat") {
        // It buttons on the side to which the puppet looks.
        cut.shape(sharp({{m + half * 0.3, top}, {m + half * 0.42, top}, side(0.5, 0.97), side(0.36, 0.98)}),
                  color.darker(0.28));
        // The buttons follow the slant of the strip beside them: they move from 0.224 to 0.256 of
        // the half width on their way down.
        for (const double down : {0.3, 0.5, 0.7})
            cut.disc({m + half * (0.2 + 0.08 * down), top + down * h}, w * 0.04, trim);
        // A lab coat gets a pocket, any other coat a band along the hem, whose colour lies between
        // the trim and the cloth.
        if (kind == "labcoat")
            cut.shape(sharp(slab(m - half * 0.62, top + h * 0.52, half * 0.5, h * 0.16, 1)), color.darker(0.14));
        else
            cut.shape(smooth({side(-0.98, 0.9), side(0, 0.92), side(0.98, 0.9), side(0.99, 0.97), side(0, 0.985),
                              side(-0.99, 0.97)}),
                      trim.mixed(color, 0.45));
    } else if (kind == "robe" || kind == "dress") {
        // First the belt, then the hem. The lower edge of the hem band keeps to the points of the
        // outline, so a change to one needs the same in the other.
        cut.shape(smooth({side(-0.6, 0.46), side(0, 0.5), side(0.6, 0.46), side(0.64, 0.54), side(0, 0.58),
                          side(-0.64, 0.54)}),
                  trim);
        cut.shape(smooth({side(-0.99, 0.92), side(0, 0.95), side(0.99, 0.92), side(0.99, 0.97), side(0, 0.985),
                          side(-0.99, 0.97)}),
                  trim);
    } else if (kind == "apron") {
        // The apron reaches 0.9 to the front but only 0.4 to the back, as on a body that is half
        // turned.
        cut.shape(smooth({side(-0.12, 0.16), side(0.56, 0.16), side(0.8, 0.6), side(0.9, 0.95), side(0, 0.97),
                          side(-0.4, 0.94), side(-0.34, 0.5)}),
                  trim, trim.darker(0.12));
    }
}

void skirt(Call& call, Cut& cut) {
    const double w = call.number("width", 40, "at the hem"), h = call.number("height", 36);
    const Color color = call.color("color", "leaf"), trim = call.color("trim", "none", "a band at the waist");
    const int tips = call.count("tips", 6, "of the hem");
    cut.size(w, h);
    const double m = w / 2, waist = w * 0.26;
    cut.sheet(clothSheet);
    // The outline starts at the waist, goes down the right side, along the hem from right to left
    // and up the left side. The order matters, since the points are joined as they stand.
    Points outline{{m - waist, 2}, {m + waist, 2}, {w * 0.93, h * 0.7}};
    // Odd steps are tips, even ones the notches between them. Six tips take 13 steps, with
    // `across` going from 1 to -1. At height 36 the tips lie at 35, the middle notch at 28.8 and
    // the outermost at 30.8. `tips` divides here, so it has to be at least 1.
    for (int i = 0; i <= 2 * tips; ++i) {
        const double across = 1 - static_cast<double>(i) / tips;
        outline.push_back({m + across * (m - 1.5), i % 2 ? h - 1 : h * 0.8 + 2 * across * across});
    }
    outline.push_back({w * 0.07, h * 0.7});
    cut.shape(smooth(outline), color.lighter(0.08), color.darker(0.12));
    // Folds spread out from the waist. At width 40 the last one starts at 25.2 and ends at 28.4.
    for (const double across : {-0.4, 0.05, 0.5})
        cut.line("M" + number(m + across * waist) + " " + number(h * 0.2) + "L" + number(m + across * w * 0.42) + " " +
                     number(h * 0.76),
                 color.darker(0.16), 1);
    if (trim.alpha > 0)
        cut.shape(
            smooth({{m - waist - 1, 1.5}, {m + waist + 1, 1.5}, {m + waist + 1.6, 6}, {m, 7.5}, {m - waist - 1.6, 6}}),
            trim);
}

void limb(Call& call, Cut& cut) {
    const double length = call.number("length", 22, "from joint to joint"),
                 top = call.number("width", 11, "at the upper joint"),
                 bottom = call.number("end", 9, "at the lower joint");
    const Color color = call.color("color", "blue"), cuff = call.color("cuff", "none", "a band at the lower end");
    // The upper joint lies at m, m, as far from the top as from the left, which leaves room for
    // the round end. At the defaults m is 6.5, the joints lie at 6.5 and 28.5 down, and the box is
    // 13 by 35.
    const double wide = std::max(top, bottom), m = wide / 2 + 1;
    cut.size(wide + 2, length + wide + 2);
    cut.sheet(clothSheet);
    const double from = m, to = m + length;
    // Half a circle over the upper joint and half a circle under the lower one; joined in this
    // order they make one outline whose sides taper from `width` to `end`.
    Points outline = arc({m, from}, top / 2, 180, 360, 6);
    const Points end = arc({m, to}, bottom / 2, 0, 180, 6);
    outline.insert(outline.end(), end.begin(), end.end());
    cut.shape(smooth(outline), color.lighter(0.06), color.darker(0.12));
    // The band runs from 4 above the lower joint to 0.6 below it and stands out by 0.6 on both
    // sides, so it covers the edge of the sleeve.
    if (cuff.alpha > 0) cut.shape(sharp(slab(m - bottom / 2 - 0.6, to - 4, bottom + 1.2, 4.6, 1.5)), cuff);
}

// The hand hangs down from its wrist at the upper edge. All measures come from the width alone, so
// its proportions stay the same at any size.
void hand(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"mitten", "claw", "glove"});
    const double size = call.number("width", 12);
    const Color color = call.color("color", "skin");
    cut.size(size + 4, size * 1.15 + 4);
    const double m = size / 2 + 2, top = 2;
    cut.sheet(skinSheet);
    if (kind == "claw") {
        cut.disc({m, top + size * 0.28}, size * 0.3, color);
        // The same finger twice, mirrored by `side`. It bends outwards, comes back towards the
        // middle at its tip, and thins from 0.24 to 0.1 of the size.
        for (const double side : {-1.0, 1.0})
            cut.shape(smooth(strip(bent({{m + side * size * 0.1, top + size * 0.36},
                                         {m + side * size * 0.46, top + size * 0.62},
                                         {m + side * size * 0.16, top + size * 1.08}},
                                        4),
                                   {size * 0.24, size * 0.22, size * 0.1})),
                      color.darker(0.08));
        return;
    }
    cut.shape(smooth({{m - size * 0.32, top},
                      {m + size * 0.3, top},
                      {m + size * 0.44, top + size * 0.5},
                      {m + size * 0.26, top + size},
                      {m - size * 0.2, top + size * 1.04},
                      {m - size * 0.44, top + size * 0.56}}),
              color.lighter(0.05), color.darker(0.08));
    // The thumb lies over the palm on the front side. On a glove it is clearly darker, and this is
    // the only difference from a mitten.
    cut.shape(smooth(strip({{m + size * 0.2, top + size * 0.24},
                            {m + size * 0.44, top + size * 0.5},
                            {m + size * 0.42, top + size * 0.72}},
                           {size * 0.24, size * 0.22, size * 0.14})),
              color.darker(kind == "glove" ? 0.2 : 0.07));
}

void foot(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"boot", "shoe", "bare", "tin"},
                                       "its ankle is the middle of the upper edge, its sole the lower edge");
    const double w = call.number("width", 21, "from heel to toe"),
                 h = call.number("height", kind == "boot" ? 15 : 10, "from ankle to sole");
    const Color color = call.color("color", "bark"), sole = call.color("sole", "dark");
    // The box is wider than the foot so that the ankle can be its middle although the toe reaches
    // further than the heel. At width 21 the box is 31.5, the ankle lies at 15.75, the heel at
    // 9.45 and the toe at 30.03.
    cut.size(w * 1.5, h);
    const double m = w * 0.75, heel = m - w * 0.3, toe = m + w * 0.68;
    cut.sheet(clothSheet);
    cut.shape(smooth({{heel + 1, 0.5},
                      {m + w * 0.24, 0.5},
                      {m + w * 0.3, h * 0.42},
                      {toe - w * 0.1, h * 0.5},
                      {toe, h * 0.84},
                      {toe - 2, h - 0.4},
                      {heel, h - 0.4},
                      {heel - 1, h * 0.5}}),
              color.lighter(0.1), color.darker(0.1));
    // A bare foot has no sole. `shoe` and `tin` are drawn alike and differ only in the colours
    // they are given.
    if (kind != "bare")
        cut.shape(
            smooth({{heel - 1, h * 0.84}, {m, h * 0.83}, {toe + 0.6, h * 0.83}, {toe + 0.2, h}, {m, h}, {heel - 1, h}}),
            sole);
    // The boot's upper edge, a lighter band over the shaft.
    if (kind == "boot") cut.shape(sharp(slab(heel - 0.6, 0, w * 0.58, h * 0.2, 1)), color.lighter(0.22));
}

void wear(Call& call, Cut& cut) {
    const std::string kind = call.word(
        "kind", {"collar", "tail", "bag", "strap", "beard", "moustache", "glasses", "antenna", "wing", "leaf"});
    // The default size is the same for all kinds, so upright things such as a beard or an antenna
    // need a size of their own.
    const double w = call.number("width", 30), h = call.number("height", 14);
    const Color color = call.color("color", "accent");
    cut.size(w, h);
    Random& random = call.random;
    const double m = w / 2;
    // Here 0 to 1 runs over the whole box from its upper left corner, unlike the helper of the
    // same name for hair, which counts from the middle.
    const auto at = [&](double across, double down) { return Point{w * across, h * down}; };
    cut.sheet(kind == "glasses" ? Cut::Sheet{.lift = 0.6, .edge = 0.5, .grain = 0} : clothSheet);
    if (kind == "collar") {
        cut.shape(smooth({at(0.08, 0.2), at(0.5, 0.34), at(0.9, 0.14), at(0.98, 0.5), at(0.8, 0.86), at(0.46, 0.98),
                          at(0.14, 0.84), at(0.02, 0.5)}),
                  color.lighter(0.14), color.darker(0.12));
        cut.line("M" + number(w * 0.14) + " " + number(h * 0.52) + "Q" + number(m) + " " + number(h * 0.84) + " " +
                     number(w * 0.9) + " " + number(h * 0.42),
                 color.darker(0.25), 1.2);
    } else if (kind == "tail") {  // one link of a scarf, hanging down
        cut.shape(smooth({at(0.14, 0.02), at(0.86, 0.02), at(0.96, 0.5), at(0.9, 0.98), at(0.1, 0.98), at(0.04, 0.5)}),
                  color.lighter(0.06), color.darker(0.1));
    } else if (kind == "bag") {
        cut.shape(sharp(slab(1, h * 0.1, w - 2, h * 0.88, h * 0.16)), color, color.darker(0.22));
        cut.sheet(clothSheet);
        // The flap covers the upper part of the bag and its point carries the clasp, so the order
        // is bag, flap, clasp.
        cut.shape(smooth({at(0.04, 0.06), at(0.96, 0.06), at(0.97, 0.44), at(0.5, 0.62), at(0.03, 0.44)}),
                  color.lighter(0.16), color.lighter(0.03));
        cut.disc(at(0.5, 0.54), std::min(w, h) * 0.08, call.color("light"));
    } else if (kind == "strap") {
        cut.shape(sharp({at(0.02, 0.9), at(0.86, 0), at(1, 0.06), at(0.16, 1)}), color);
    } else if (kind == "beard") {
        cut.shape(smooth({at(0.02, 0.06), at(0.2, 0.2), at(0.5, 0.14), at(0.8, 0.2), at(0.98, 0.04), at(0.94, 0.42),
                          at(0.78, 0.7), at(0.62, 0.84), at(0.52, 1), at(0.4, 0.84), at(0.2, 0.68), at(0.06, 0.4)}),
                  color.lighter(0.08), color.darker(0.12));
        cut.line("M" + number(w * 0.36) + " " + number(h * 0.4) + "Q" + number(w * 0.4) + " " + number(h * 0.62) + " " +
                     number(w * 0.48) + " " + number(h * 0.76),
                 color.darker(0.18), 1.2);
        cut.line("M" + number(w * 0.66) + " " + number(h * 0.38) + "Q" + number(w * 0.64) + " " + number(h * 0.56) +
                     " " + number(w * 0.58) + " " + number(h * 0.72),
                 color.darker(0.18), 1.2);
    } else if (kind == "moustache") {
        cut.shape(smooth({at(0.5, 0.2), at(0.76, 0.06), at(0.98, 0.66), at(0.74, 0.8), at(0.5, 0.56), at(0.26, 0.8),
                          at(0.02, 0.66), at(0.24, 0.06)}),
                  color.lighter(0.12), color);
    } else if (kind == "glasses") {
        for (const double across : {0.27, 0.78}) {
            // The glass is slightly larger than the ring, 0.44 against 0.42 of the height, so its
            // edge hides under the line of the frame.
            cut.disc(at(across, 0.5), h * 0.44, call.color("glass").lighter(0.4).faded(0.35));
            cut.line(smooth(oval(at(across, 0.5), h * 0.42, h * 0.42, 0, random)), color, 1.7);
        }
        // The bridge joins the inner edges of the rings. At 30 by 14 it runs from 13.98 to 17.52.
        // The rings keep apart only while the width is more than about 1.65 times the height.
        cut.line("M" + number(w * 0.27 + h * 0.42) + " " + number(h * 0.45) + "L" + number(w * 0.78 - h * 0.42) + " " +
                     number(h * 0.45),
                 color, 1.7);
    } else if (kind == "antenna") {
        // The stalk ends inside the ball, which is drawn over it. The ball is measured by the
        // width and reaches down to 0.78 of it, so the stalk shows only when the box is taller
        // than that.
        cut.line("M" + number(m) + " " + number(h) + "V" + number(w * 0.3), call.color("metal").darker(0.3),
                 std::max(1.5, w * 0.16));
        cut.disc({m, w * 0.42}, w * 0.36, color);
        cut.disc({m - w * 0.08, w * 0.34}, w * 0.12, color.lighter(0.6));
    } else if (kind == "wing") {
        // Both ends of the fade are partly transparent, so what lies behind the wing shines
        // through.
        cut.shape(smooth({at(0.04, 0.9), at(0.1, 0.4), at(0.5, 0.05), at(0.96, 0.1), at(0.9, 0.5), at(0.5, 0.8)}),
                  color.lighter(0.3).faded(0.8), color.faded(0.6));
    } else {
        // The last branch takes any kind that has none above, which for now is the leaf alone.
        cut.shape(smooth({at(0.5, 0), at(0.9, 0.4), at(0.7, 0.8), at(0.5, 1), at(0.3, 0.8), at(0.1, 0.4)}),
                  color.lighter(0.15), color.darker(0.08));
        cut.line("M" + number(m) + " " + number(h * 0.1) + "V" + number(h * 0.9), color.darker(0.2), 1);
    }
}

}  // namespace

// Each entry has the name of a thing, a hint for those who use it, and the function that draws it.
// The functions are visible only in here, so a new one can't be reached until it has a line in
// this table.
const std::vector<Thing> bodyThings = {
    {"head", "It looks to the right. Its middle is the middle of the box.", head},
    {"hair", "Lay its middle on the head's middle.", hair},
    {"eye", "", eye},
    {"mouth", "", mouth},
    {"torso", "", torso},
    {"skirt", "", skirt},
    {"limb", "A piece of arm or leg. Use the pivot \"limb\".", limb},
    {"hand", "", hand},
    {"foot", "", foot},
    {"wear", "What makes a person out of a body.", wear},
};

}  // namespace workshop::kit
