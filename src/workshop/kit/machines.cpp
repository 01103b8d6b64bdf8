/*
 * Draws mechanical things from flat shapes laid over each other, with lighter and darker tones of
 * one colour giving them depth. A function reads its settings, fixes the size, and then builds
 * from back to front, with a sheet set before the shapes that belong to it; what is drawn later
 * hides the joints of what came before. Small devices take a second path: `device` looks up a row
 * in its own table, fills a shared `Device` with the settings and hands it to that row's function.
 * The last table ties the outer names to their functions.
 */
#include "workshop/fault.h"
#include "workshop/kit/cut.h"

#include <algorithm>
#include <cmath>

namespace workshop::kit {

namespace {

constexpr Cut::Sheet metalSheet{.lift = 2, .edge = 1, .grain = 0.4};

void lever(Call& call, Cut& cut) {
    const std::string part =
        call.word("part", {"whole", "base", "handle"},
                  "base and handle apart, for a clip that moves it; the handle turns on its lower end");
    // The defaults depend on the part, so a handle drawn alone gets a narrow, tall box and a base
    // alone a low one.
    const double w = call.number("width", part == "handle" ? 30 : 90),
                 h = call.number("height", part == "base" ? 36 : 110);
    const Color color = call.color("color", "red", "of the knob"), metal = call.color("metal", "metal");
    const double turn = call.number("angle", -28, "degrees to which it leans; 0 is upright");
    cut.size(w, h);
    // Draws the stick from its foot to its tip, thinner towards the tip, and then the knob over
    // the tip with a small bright spot to its upper left. Both parts of a lever that show a stick
    // use it, with their own thickness.
    const auto stick = [&](Point foot, Point tip, double thick) {
        cut.sheet(metalSheet);
        cut.shape(smooth(strip({foot, (foot + tip) * 0.5, tip}, {thick, thick * 0.8, thick * 0.7})), metal.lighter(0.2),
                  metal.darker(0.1));
        cut.sheet(metalSheet);
        cut.disc(tip, thick * 1.28, color);
        cut.disc({tip.x - thick * 0.4, tip.y - thick * 0.4}, thick * 0.36, color.lighter(0.5));
    };
    // The handle alone stands upright whatever the angle, as the clip does the turning. Its foot
    // is 0.17 of the width above the lower edge. In the default box of 30 by 110 the knob is
    // centred at 14.1 with a radius of about 13.1, so it just fits below the upper edge.
    if (part == "handle") {
        stick({w / 2, h - w * 0.17}, {w / 2, w * 0.47}, w * 0.34);
        return;
    }
    // The base fills the box when drawn alone and takes the lowest 0.3 of it otherwise. For a
    // whole lever of 110 that is 33, which puts the foot at 90.2.
    const double base = part == "base" ? h : h * 0.3;
    const Point foot{w / 2, h - base * 0.6};
    // The stick comes before the base, so the plate covers its foot. The angle counts from upright
    // while `polar` counts from the right, hence the 90 taken off: the default -28 becomes -118,
    // up and to the left, with the tip near (14, 32).
    if (part == "whole") stick(foot, polar(foot, h * 0.6, turn - 90), w * 0.1);
    cut.sheet(metalSheet);
    cut.shape(sharp({{w * 0.1, h - base * 0.72}, {w * 0.9, h - base * 0.72}, {w - 2, h - 1}, {2, h - 1}}),
              metal.darker(0.15), metal.darker(0.45));
    cut.shape(sharp(slab(w * 0.3, h - base * 0.62, w * 0.4, base * 0.18, 2)), metal.darker(0.65));
}

void button(Call& call, Cut& cut) {
    const std::string kind =
        call.word("kind", {"round", "square", "key", "valve", "switch", "knob"}, "key takes a short text");
    const double w = call.number("width", 60), h = call.number("height", kind == "switch" ? w * 1.4 : w);
    const Color color = call.color("color", kind == "key"     ? "paper"
                                            : kind == "valve" ? "rust"
                                                              : "red"),
                metal = call.color("metal", "metal", "of what it sits in");
    const bool pressed = call.flag("pressed", false), lit = call.flag("lit", false);
    const bool bare = call.flag("bare", false, "without what it sits in");
    Random& random = call.random;
    cut.size(w, h);
    const Point m{w / 2, h / 2};
    // Half the shorter side less a small margin, so round parts stay round and inside even when
    // width and height differ.
    const double r = std::min(w, h) / 2 - 1.5;
    // A valve is finished here, so `pressed`, `lit` and `bare` do not change it. Its five spokes
    // end at 0.84 of the radius, under the rim, which is drawn after them and covers 0.75 to 0.97.
    // The hub then hides where the spokes meet.
    if (kind == "valve") {
        cut.sheet(metalSheet);
        for (int i = 0; i < 5; ++i)
            cut.line(sharp({m, polar(m, r * 0.84, i * 72 - 90)}, false), color.darker(0.12), r * 0.15);
        cut.line(smooth(oval(m, r * 0.86, r * 0.86, 0, random, 20)), color, r * 0.22);
        cut.sheet(metalSheet);
        cut.disc(m, r * 0.24, metal);
        return;
    }
    if (!bare) {
        cut.sheet(metalSheet);
        if (kind == "round" || kind == "knob")
            cut.shape(smooth(oval(m, r, r, 0, random, 20)), metal.lighter(0.16), metal.darker(0.24));
        else
            cut.shape(sharp(slab(1.5, 1.5, w - 3, h - 3, r * 0.22)), metal.lighter(0.16), metal.darker(0.24));
    }
    // `in` is how much of the radius the face fills: without a setting around it nearly all,
    // otherwise 0.72, so that a metal border stays in sight. A pressed face is lifted just 0.6
    // instead of a tenth of the radius, which is 2.85 at the default size.
    const double in = bare ? 0.94 : 0.72, lift = pressed ? 0.6 : r * 0.1;
    // Light wins over pressure: a button that is both lit and pressed takes the lighter colour,
    // and its position or low lift has to show the rest.
    const Color face = lit ? color.lighter(0.3) : pressed ? color.darker(0.2) : color;
    cut.sheet({.lift = lift, .edge = 0.9, .grain = 0.3});
    // The rocker is half as high as its slot, which runs from 0.16 to 0.84 of the height. It
    // starts at 0.16 or, when pressed, at 0.5, so it ends flush with the slot in both positions:
    // 0.5 + 0.34 = 0.84.
    if (kind == "switch") {
        cut.shape(sharp(slab(w * 0.28, h * 0.16, w * 0.44, h * 0.68, 5)), metal.darker(0.6));
        cut.sheet(metalSheet);
        cut.shape(sharp(slab(w * 0.24, pressed ? h * 0.5 : h * 0.16, w * 0.52, h * 0.34, 6)), face.lighter(0.1),
                  face.darker(0.15));
    } else if (kind == "square" || kind == "key") {
        cut.shape(sharp(slab(w / 2 - r * in, h / 2 - r * in, r * in * 2, r * in * 2, r * 0.2)), face.lighter(0.14),
                  face.darker(0.12));
    } else {
        // Round, knob and any other kind left over share this face. A knob gets a pointer near its
        // upper edge; the others get a pale gleam, which is left out when pressed.
        cut.shape(smooth(oval(m, r * in, r * in, 0, random, 20)), face.lighter(0.14), face.darker(0.2));
        if (kind == "knob")
            cut.shape(sharp(slab(m.x - r * 0.07, m.y - r * in * 0.94, r * 0.14, r * 0.5, 1)), call.color("white"));
        else if (!pressed)
            cut.shape(smooth(oval({m.x - r * 0.2, m.y - r * 0.3}, r * 0.26, r * 0.13, 0, random, 10)),
                      face.lighter(0.5).faded(0.8));
    }
    // The shine comes last and with the blend `screen`, which can brighten but not darken, so it
    // spreads over the face and the metal around it.
    if (lit) {
        cut.sheet({.lift = 0, .edge = 0, .grain = 0, .blend = "screen"});
        cut.glow(m, r, r, color.lighter(0.3).faded(0.8));
    }
}

void panel(Call& call, Cut& cut) {
    const std::string kind =
        call.word("kind", {"wall", "console", "keypad", "slots", "reader"}, "a console stands on the ground");
    const double w = call.number("width", kind == "keypad"   ? 110
                                          : kind == "reader" ? 70
                                                             : 220),
                 h = call.number("height", kind == "console"  ? 190
                                           : kind == "reader" ? 100
                                                              : 150);
    const Color color = call.color("color", "metal"), light = call.color("light", "on", "of its lamps and screen");
    const bool on = call.flag("lit", true);
    const int slots = call.count("slots", 3, "openings of the kind slots");
    cut.size(w, h);
    // When the lamps are off this becomes the dark colour, so parts drawn in it need no test of
    // their own.
    const Color glow = on ? light : call.color("dark");
    // The metal plate behind the contents, with its rivets set 10 in from its edges. They take a
    // darker tone of the plate's own colour.
    const auto plate = [&](double x, double y, double wide, double high) {
        cut.sheet({.lift = 4, .edge = 1, .grain = 0.5});
        cut.shape(sharp(slab(x, y, wide, high, 9)), color.lighter(0.12), color.darker(0.28));
        rivets(cut, x + 10, y + 10, wide - 20, high - 20, 2.5, color.darker(0.45));
    };
    // A dark frame 4 wide around the glass. When off it stops at the plain glass. When on it adds
    // a wave through eleven points, from 10 inside the left to 10 inside the right edge; the sine
    // moves them at most 0.22 of the height from the middle, so the wave stays on the glass.
    const auto screen = [&](double x, double y, double wide, double high) {
        cut.sheet({.lift = 0, .edge = 0.5, .grain = 0.2});
        cut.shape(sharp(slab(x, y, wide, high, 5)), call.color("dark").darker(0.2));
        cut.sheet({.lift = 0, .edge = 0, .grain = 0.1});
        cut.shape(sharp(slab(x + 4, y + 4, wide - 8, high - 8, 3)), on ? glow.darker(0.35) : glow,
                  on ? glow.darker(0.6) : glow.darker(0.2));
        if (!on) return;
        Points line;
        for (int i = 0; i <= 10; ++i)
            line.push_back({x + 10 + (wide - 20) * i / 10, y + high * (0.5 + 0.22 * std::sin(i * 1.1))});
        cut.line(smooth(line, false), glow.lighter(0.3), 2);
    };
    // A console has its own body and returns before the plate is drawn. The stand goes first and
    // runs 4 past the lower edge, so it has no visible end, and the desk then covers its top.
    if (kind == "console") {
        cut.sheet({.lift = 4, .edge = 0.9});
        cut.shape(sharp({{w * 0.3, h * 0.4}, {w * 0.7, h * 0.4}, {w * 0.76, h + 4}, {w * 0.24, h + 4}}),
                  color.darker(0.3), color.darker(0.55));
        cut.sheet({.lift = 5, .edge = 1, .grain = 0.5});
        cut.shape(sharp({{w * 0.1, 3},
                         {w * 0.9, 3},
                         {w - 3, h * 0.5},
                         {w * 0.94, h * 0.58},
                         {w * 0.06, h * 0.58},
                         {3, h * 0.5}}),
                  color.lighter(0.16), color.darker(0.22));
        screen(w * 0.16, h * 0.07, w * 0.4, h * 0.3);
        // Six buttons in two rows of three: the remainder gives the column, the quotient the row.
        // Button 4 is thus in the second column of the second row, at 0.74 of the width and 0.3 of
        // the height, right below the red button 1.
        for (int i = 0; i < 6; ++i) {
            cut.sheet({.lift = 1.4, .edge = 0.9, .grain = 0.2});
            const Color tone = i == 1 ? call.color("red") : i == 4 ? call.color("light") : color.lighter(0.45);
            cut.disc({w * (0.645 + 0.095 * (i % 3)), h * (0.15 + 0.15 * (i / 3))}, w * 0.032,
                     on ? tone : tone.darker(0.4));
        }
        cut.sheet({.lift = 1, .edge = 0.6});
        for (int i = 0; i < 5; ++i)
            cut.shape(sharp(slab(w * (0.17 + 0.14 * i), h * 0.43, w * 0.1, h * 0.05, 2)), color.darker(0.35));
        return;
    }
    // From here on the kinds share one plate, which must come first because their parts lie on it.
    plate(3, 2, w - 6, h - 7);
    if (kind == "wall") {
        screen(w * 0.1, h * 0.16, w * 0.5, h * 0.46);
        // The three lamps take fixed named colours and not the `light` setting. Switched off, all
        // three fall back to a dark tone of the plate.
        cut.sheet({.lift = 1.4, .edge = 0.9, .grain = 0.2});
        for (int i = 0; i < 3; ++i)
            cut.disc({w * (0.7 + 0.085 * i), h * 0.24}, w * 0.024,
                     on ? i == 0   ? call.color("off")
                          : i == 1 ? call.color("light")
                                   : call.color("on")
                        : color.darker(0.5));
        for (int i = 0; i < 3; ++i)
            cut.shape(sharp(slab(w * 0.68, h * (0.38 + 0.12 * i), w * 0.2, h * 0.06, 2)), color.darker(0.45));
        for (int i = 0; i < 5; ++i)
            cut.shape(sharp(slab(w * (0.11 + 0.16 * i), h * 0.72, w * 0.11, h * 0.11, 3)), color.lighter(0.3), color);
    } else if (kind == "keypad") {
        screen(w * 0.14, h * 0.09, w * 0.72, h * 0.19);
        cut.sheet({.lift = 1.6, .edge = 0.9, .grain = 0.3});
        // Twelve keys in four rows of three. The last one ends at 0.83 of the width and 0.875 of
        // the height, so the block stays on the plate. The keys look the same whether the panel is
        // lit or not.
        for (int i = 0; i < 12; ++i)
            cut.shape(sharp(slab(w * (0.16 + 0.24 * (i % 3)), h * (0.35 + 0.14 * (i / 3)), w * 0.19, h * 0.105, 3)),
                      call.color("paper").lighter(0.1), call.color("paper").darker(0.12));
    } else if (kind == "slots") {
        cut.sheet({.lift = 0, .edge = 0.4, .grain = 0.3});
        for (int i = 0; i < slots; ++i) {
            // The openings share what is left after 18 at either side. At a width of 220 with
            // three slots each share is about 61.3; the opening is 8 narrower, 4 on each side, and
            // its lamp sits at the middle of the share. The division stands inside the loop, so
            // with no slots it is not reached.
            const double each = (w - 36) / slots;
            cut.shape(sharp(slab(18 + each * i + 4, h * 0.16, each - 8, h * 0.56, 6)), color.darker(0.72),
                      color.darker(0.58));
            cut.disc({18 + each * (i + 0.5), h * 0.83}, 4.5, on ? glow : color.darker(0.55));
        }
    } else {
        // What remains is the reader: a screen, a dark slit below it and a triangle pointing down,
        // which goes dark with the screen.
        screen(w * 0.18, h * 0.1, w * 0.64, h * 0.22);
        cut.sheet({.lift = 0, .edge = 0.4});
        cut.shape(sharp(slab(w * 0.2, h * 0.48, w * 0.6, h * 0.075, 2)), color.darker(0.75));
        cut.shape(sharp({{w * 0.38, h * 0.66}, {w * 0.62, h * 0.66}, {w * 0.5, h * 0.8}}), glow);
    }
}

void pipe(Call& call, Cut& cut) {
    const std::string kind =
        call.word("kind", {"straight", "elbow", "tee", "cross", "end", "bent"},
                  "straight runs from left to right, an elbow from the left side down, a tee from left to right and "
                  "down, bent is a long pipe from the upper left to the lower right");
    const double w = call.number("width", kind == "straight" ? 200 : 100),
                 h = call.number("height", kind == "straight" ? 50
                                           : kind == "bent"   ? 200
                                                              : w),
                 thick = call.number("thick", 40, "of the pipe");
    const Color color = call.color("color", "rust");
    const bool flanges = call.flag("flanges", true, "rings at its openings");
    cut.size(w, h);
    const double x = w / 2, y = h / 2, t = thick / 2;
    // Lays four strokes on one path, each narrower and lighter than the last, which makes a flat
    // line look round. At the default thickness they are 40, 30.4, 16 and 4.8 wide. The widest has
    // to come first, or it would hide the others.
    const auto shades = [&](const std::string& path) {
        cut.line(path, color.darker(0.32), thick);
        cut.line(path, color, thick * 0.76);
        cut.line(path, color.lighter(0.16), thick * 0.4);
        cut.line(path, color.lighter(0.34), thick * 0.12);
    };
    // Lines end flat at the openings, since they run on beyond the box.
    const double out = thick;
    cut.sheet({.lift = 4, .edge = 0.4, .grain = 0.5});
    const std::string across = "M" + number(-out) + " " + number(y) + "H" + number(w + out);
    if (kind == "straight") shades(across);
    // The bend starts half a thickness before the middle and ends as far below it, with the middle
    // as its control point. In a box of 100 with a thickness of 40 the path runs to (30, 50),
    // curves to (50, 70) and goes on down.
    if (kind == "elbow")
        shades("M" + number(-out) + " " + number(y) + "H" + number(x - t) + "Q" + number(x) + " " + number(y) + " " +
               number(x) + " " + number(y + t) + "V" + number(h + out));
    if (kind == "end") shades("M" + number(-out) + " " + number(y) + "H" + number(x));
    // Two bends join a run near the top with one near the bottom. With the defaults the upper run
    // is at 26 and the lower at 174; the pipe turns down between (10, 26) and (50, 66) and out
    // again between (50, 134) and (90, 174).
    if (kind == "bent")
        shades("M" + number(-out) + " " + number(t + 6) + "H" + number(x - thick) + "Q" + number(x) + " " +
               number(t + 6) + " " + number(x) + " " + number(t + 6 + thick) + "V" + number(h - t - 6 - thick) + "Q" +
               number(x) + " " + number(h - t - 6) + " " + number(x + thick) + " " + number(h - t - 6) + "H" +
               number(w + out));
    // The upright pipe is laid before the one across, so the latter runs on unbroken. A tee's
    // upright starts at the middle of the height, where the pipe across hides its flat end.
    if (kind == "tee" || kind == "cross") {
        shades("M" + number(x) + " " + number(kind == "cross" ? -out : y) + "V" + number(h + out));
        shades(across);
    }
    if (!flanges) return;
    cut.sheet({.lift = 2, .edge = 1, .grain = 0.5});
    // The rings are 1.2 times as wide as the pipe and so stand out 0.1 of its thickness on each
    // side.
    const double ring = thick * 0.24, wide = thick * 1.2;
    const auto upright = [&](double left, double middle) {
        cut.shape(sharp(slab(left, middle - wide / 2, ring, wide, 2)), color.lighter(0.12), color.darker(0.35));
    };
    // A ring on an upright pipe. The shading of `upright` runs along the ring from top to bottom;
    // here the ring lies flat, so the fade is turned to run along it from side to side.
    const auto flat = [&](double top, double middle) {
        cut.shape(sharp(slab(middle - wide / 2, top, wide, ring, 2)),
                  cut.fade(color.lighter(0.12), color.darker(0.3), true));
    };
    // Every kind opens to the left, so this ring is always drawn. A bent pipe enters near the top
    // instead of the middle: at 26 by default, with a ring reaching 24 up, which leaves 2 to the
    // edge.
    const double first = kind == "bent" ? t + 6 : y;
    upright(1, first);
    if (kind == "straight" || kind == "tee" || kind == "cross") upright(w - ring - 1, y);
    if (kind == "bent") upright(w - ring - 1, h - t - 6);
    if (kind == "elbow" || kind == "tee" || kind == "cross") flat(h - ring - 1, x);
    if (kind == "cross") flat(1, x);
    // The closed pipe stops at the middle, and this ring sits right on its end as a cap.
    if (kind == "end") upright(x, y);
}

void gear(Call& call, Cut& cut) {
    const double w = call.number("width", 120, "from tip to tip");
    const int teeth = call.count("teeth", 12), spokes = call.count("spokes", 5, "0 for a solid disc");
    const Color color = call.color("color", "metal");
    cut.size(w, w);
    const Point m{w / 2, w / 2};
    // The depth of the teeth shrinks as their number grows, so that many teeth do not become long
    // spikes. With 12 teeth and a width of 120 the tips are at 59 and the notches at 59 * (1 - 2.1
    // / 14) = 50.15. The rim and hub are parts of that second radius.
    const double tip = w / 2 - 1, root = tip * (1 - 2.1 / (teeth + 2)), rim = root * 0.76, hub = root * 0.3;
    Points outline;
    for (int i = 0; i < teeth; ++i) {
        const double step = 360.0 / teeth, at = step * i;
        // Four points make one tooth: up from the notch, along the flat tip and down again. With
        // 12 teeth a step is 30 degrees, so they lie at -9, -5.1, 5.1 and 9 around the middle of
        // the tooth; the wider foot gives sloping sides.
        for (const auto& [part, radius] :
             {std::pair{-0.3, root}, std::pair{-0.17, tip}, std::pair{0.17, tip}, std::pair{0.3, root}})
            outline.push_back(polar(m, radius, at + part * step));
    }
    std::string path = sharp(outline);
    if (spokes > 0) {
        for (int i = 0; i < spokes; ++i) {
            // Nine degrees are kept free at each end of a hole, so neighbouring holes leave a
            // spoke 18 degrees wide between them. With five spokes the first hole goes from 9 to
            // 63.
            const double from = 360.0 / spokes * i + 9, to = 360.0 / spokes * (i + 1) - 9;
            Points hole = arc(m, rim, from, to, 8);
            // The inner edge runs backwards, from 57 to 15 in that case, so that joined to the
            // outer arc it makes one closed outline that does not cross itself. It is 12 degrees
            // shorter, which means that it has a length only with fewer than 12 spokes. Its radius
            // leaves a band of solid metal around the hub.
            const Points inner = arc(m, hub * 1.35, to - 6, from + 6, 5);
            hole.insert(hole.end(), inner.begin(), inner.end());
            path += sharp(hole);
        }
    }
    cut.sheet({.lift = 3, .edge = 1, .grain = 0.5});
    // The teeth and holes go to one shape as a single path, so the openings belong to the body and
    // are not patches painted on it.
    cut.shape(path, cut.fade(color.lighter(0.15), color.darker(0.24)), 1, true);
    cut.sheet(metalSheet);
    cut.disc(m, hub, color.lighter(0.12));
    cut.disc(m, hub * 0.45, color.darker(0.6));
}

void screen(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"monitor", "old", "wall", "gauge", "lights"});
    const double w = call.number("width", 240), h = call.number("height", kind == "gauge"    ? w
                                                                          : kind == "lights" ? w * 0.2
                                                                                             : w * 0.72);
    const Color color = call.color("color", "metal*0.7"), light = call.color("light", "cold");
    const bool lit = call.flag("lit", true);
    const double value = call.number("value", 0.3, "where a gauge points, 0 to 1");
    const int lamps = call.count("lamps", 5, "of the kind lights");
    cut.size(w, h);
    if (kind == "gauge") {
        const Point m{w / 2, h / 2};
        cut.sheet(metalSheet);
        cut.disc(m, w / 2 - 2, color);
        cut.sheet({.lift = 0, .edge = 0.3});
        cut.disc(m, w * 0.4, call.color("paper"));
        // Nine marks from 150 to 390 degrees, clockwise from the lower left over the top to the
        // lower right. The last three are red.
        for (int i = 0; i <= 8; ++i)
            cut.line(sharp({polar(m, w * 0.36, 150 + 30 * i), polar(m, w * 0.3, 150 + 30 * i)}, false),
                     call.color(i > 5 ? "red" : "ink"), w * 0.018);
        cut.sheet({.lift = 1, .edge = 0.4});
        // The needle uses the same sweep of 240 degrees as the marks, so 0 points at the first and
        // 1 at the last. The default 0.3 gives 222. Change the two together.
        cut.line(sharp({m, polar(m, w * 0.32, 150 + 240 * value)}, false), call.color("red"), w * 0.03);
        cut.disc(m, w * 0.05, call.color("ink"));
        return;
    }
    if (kind == "lights") {
        cut.sheet(metalSheet);
        cut.shape(sharp(slab(2, 2, w - 4, h - 5, h * 0.2)), color.lighter(0.1), color.darker(0.2));
        cut.sheet({.lift = 0, .edge = 0.3, .grain = 0});
        for (int i = 0; i < lamps; ++i) {
            // The offsets leave the same room at both ends: with five lamps the first is at 0.8 /
            // 5.6 and the last at 4.8 / 5.6 of the width, each 0.8 / 5.6 from its side.
            const Point at{w * (i + 0.8) / (lamps + 0.6), h / 2};
            cut.disc(at, h * 0.22, lit ? light.lighter(0.3) : color.darker(0.5));
            if (lit) cut.glow(at, h * 0.42, h * 0.42, light.faded(0.7));
        }
        return;
    }
    // `foot` is the height kept free below the casing for the stand; a wall screen has none and
    // keeps just 4. `edge` is the width of the frame, which is thicker on an old set.
    const double foot = kind == "wall" ? 4 : h * 0.16, edge = w * (kind == "old" ? 0.09 : 0.05);
    if (kind != "wall") {
        cut.sheet(metalSheet);
        // The stand starts 4 above the casing's lower edge and is drawn first, so the casing hides
        // the joint.
        cut.shape(sharp({{w * 0.42, h - foot - 6}, {w * 0.58, h - foot - 6}, {w * 0.7, h - 2}, {w * 0.3, h - 2}}),
                  color.darker(0.2), color.darker(0.4));
    }
    cut.sheet({.lift = 4, .edge = 1, .grain = 0.4});
    cut.shape(sharp(slab(3, 2, w - 6, h - foot - 4, kind == "old" ? 18 : 8)), color.lighter(0.15), color.darker(0.2));
    cut.sheet({.lift = 0, .edge = 0, .grain = 0.1});
    // The glass is the casing's box drawn in by `edge` on every side. Its numbers repeat those of
    // the casing, so the two have to be changed together. At 240 wide a monitor has an edge of 12
    // and a glass 210 wide.
    const double left = 3 + edge, top = 2 + edge, wide = w - 6 - 2 * edge, high = h - foot - 4 - 2 * edge;
    const Color dark = call.color("dark");
    cut.shape(kind == "old" ? smooth(slab(left, top, wide, high, 22)) : sharp(slab(left, top, wide, high, 4)),
              lit ? light.darker(0.45) : dark, lit ? light.darker(0.68) : dark.darker(0.3));
    if (lit) {
        cut.glow({w / 2, top + high / 2}, wide * 0.55, high * 0.6, light.faded(0.4));
        // Faint dark lines every 4 units, whatever the size, so a bigger screen gets more of them
        // and not wider gaps. They lie over the glow and stay a little inside the glass.
        for (double y = top + 5; y < top + high - 3; y += 4)
            cut.line("M" + number(left + 3) + " " + number(y) + "h" + number(wide - 6), dark.faded(0.16), 1);
    }
    cut.shape(sharp({{left + wide * 0.08, top + high * 0.08},
                     {left + wide * 0.3, top + high * 0.08},
                     {left + wide * 0.16, top + high * 0.6},
                     {left + wide * 0.04, top + high * 0.6}}),
              Color{1, 1, 1, 0.09});
}

void cable(Call& call, Cut& cut) {
    const double w = call.number("width", 300), h = call.number("height", 120), thick = call.number("thick", 7);
    const std::string kind = call.word("kind", {"hanging", "coil", "plug", "chain"},
                                       "hanging goes from the upper left to the upper right corner");
    const Color color = call.color("color", "dark+0.1");
    cut.size(w, h);
    // Half the stroke lies outside its path, so keeping the points one thickness away from the
    // edge holds the cable inside the box.
    const double edge = thick;
    cut.sheet({.lift = 3, .edge = 0.8, .grain = 0.2});
    // The same path is drawn twice, the second time thin, pale and moved up a little, as light
    // falling on the cable from above.
    const auto line = [&](const Points& points) {
        cut.line(smooth(points, false), color, thick);
        cut.line(smooth(moved(points, {0, -thick * 0.2}), false), color.lighter(0.25), thick * 0.22);
    };
    if (kind == "hanging") {
        Points points;
        // Half a sine wave, so both ends are high and the lowest point is in the middle. With the
        // defaults it goes from (7, 7) through (150, 113) to (293, 7).
        for (int i = 0; i <= 12; ++i)
            points.push_back({edge + (w - 2 * edge) * i / 12, edge + (h - 2 * edge) * std::sin(pi * i / 12)});
        line(points);
    } else if (kind == "coil") {
        Points points;
        // A turn is about 6.28, so steps of 0.52 give some 12 points to a turn and nearly five
        // turns in all. Meanwhile the radius shrinks to half, which keeps the turns apart.
        for (int i = 0; i <= 60; ++i) {
            const double angle = i * 0.52, part = i / 60.0;
            points.push_back({w / 2 + std::cos(angle) * (w / 2 - edge) * (1 - part * 0.5),
                              h / 2 + std::sin(angle) * (h / 2 - edge) * (1 - part * 0.5)});
        }
        line(points);
    } else if (kind == "plug") {
        // The cable ends just where the plug's body begins, and the body is drawn over that end.
        // The two prongs run from -0.6 to -0.25 and from 0.25 to 0.6 of `size`, so they lie evenly
        // about the middle.
        line({{edge, h - edge}, {w * 0.2, h * 0.8}, {w * 0.4, h * 0.4}, {w * 0.66, h / 2}});
        cut.sheet(metalSheet);
        const double size = thick * 1.6;
        cut.shape(sharp(slab(w * 0.66, h / 2 - size, w * 0.2, size * 2, 4)), color.lighter(0.14), color);
        for (const double side : {-0.6, 0.25})
            cut.shape(sharp(slab(w * 0.86, h / 2 + size * side, w * 0.11, size * 0.35, 0)),
                      call.color("metal").lighter(0.3));
    } else {
        const double link = thick * 2.4;  // hangs down in the middle
        // Links follow each other at 0.78 of their length and so overlap. The loop ends before a
        // link would pass the lower edge: with the defaults a link is 16.8 long, the step about
        // 13.1, and eight fit into 120.
        for (int i = 0; i * link * 0.78 + link < h; ++i) {
            const double y = i * link * 0.78 + link / 2 + 1;
            // Every other link is turned edge on and shows as a plain bar; those between are open
            // ovals.
            if (i % 2)
                cut.line("M" + number(w / 2) + " " + number(y - link * 0.35) + "v" + number(link * 0.7),
                         call.color("metal").darker(0.25), thick * 0.5);
            else
                cut.line(smooth(oval({w / 2, y}, thick * 0.7, link * 0.45, 0, call.random, 10)), call.color("metal"),
                         thick * 0.45);
        }
    }
}

/// What all devices are cut from.
struct Device {
    // The two references are borrowed from the call being served, so a `Device` must not outlive
    // it. The functions below unpack the struct by position, so a new, removed or moved field
    // means changing each of those lists too.
    Call& call;
    Cut& cut;
    double w, h;
    Color color, light;
    double fill;  ///< how full a battery or tank is, 0 to 1
    bool lit;
    // Worked out from `w`, which is declared earlier and so already set. `device` leaves it out of
    // its list for that reason.
    double m = w / 2;
};

void battery(Device& device) {
    auto& [call, cut, w, h, color, light, fill, lit, m] = device;
    const Color metal = call.color("metal");
    cut.sheet(metalSheet);
    cut.shape(sharp(slab(m - w * 0.16, 1, w * 0.32, h * 0.12, 2)), metal.lighter(0.2), metal);
    cut.shape(sharp(slab(2, h * 0.09, w - 4, h * 0.9, w * 0.14)),
              cut.fade(metal.lighter(0.1), metal.darker(0.35), true));
    cut.sheet({.lift = 0, .edge = 0.3, .grain = 0.1});
    cut.shape(sharp(slab(w * 0.18, h * 0.2, w * 0.64, h * 0.68, 3)), call.color("dark"));
    // A bar shows once the charge reaches its middle: 0.1, 0.3, 0.5, 0.7 and 0.9 from the bottom
    // up. A fill of 0.6 thus shows three bars, and one below 0.1 none.
    for (int i = 0; i < 5; ++i)
        if ((i + 0.5) / 5 <= fill)
            cut.shape(sharp(slab(w * 0.25, h * (0.75 - 0.125 * i), w * 0.5, h * 0.09, 2)),
                      color.lighter(lit ? 0.25 : 0), color);
}

// The glass body with its two caps, shared by tank and capsule. It is built from the back: glass,
// contents, gleam, and then the caps, which hide the ends of the glass. `filled` decides whether
// `fill` matters at all.
void vessel(Device& device, bool filled) {
    auto& [call, cut, w, h, color, light, fill, lit, m] = device;
    const double cap = h * 0.12;
    cut.sheet({.lift = 3, .edge = 0.4, .grain = 0.1});
    cut.shape(sharp(slab(w * 0.1, cap * 0.7, w * 0.8, h - cap * 1.4, w * 0.1)),
              cut.fade(light.darker(0.25).faded(0.75), light.darker(0.5).faded(0.8), true));
    if (filled) {
        // The surface moves between the two caps. At a height of 280 a cap is 33.6, so a fill of
        // 0.7 puts it at 33.6 + 212.8 * 0.3 = 97.44.
        const double level = cap + (h - 2 * cap) * (1 - fill);
        // The surface is a gentle wave: the first curve bulges up towards the left, and the T
        // mirrors its control point, so the right half dips by as much and the two join smoothly.
        cut.shape("M" + number(w * 0.11) + " " + number(level) + "Q" + number(w * 0.3) + " " + number(level - 8) + " " +
                      number(m) + " " + number(level) + "T" + number(w * 0.89) + " " + number(level) + "V" +
                      number(h - cap) + "H" + number(w * 0.11) + "Z",
                  light.lighter(0.1).faded(0.85), light.darker(0.2).faded(0.9));
        for (int i = 0; i < 7; ++i)
            cut.disc({w * device.call.random.between(0.2, 0.8), device.call.random.between(level + 10, h - cap - 6)},
                     device.call.random.between(2, 5), light.lighter(0.6).faded(0.5));
    }
    cut.shape(sharp(slab(w * 0.2, cap * 1.3, w * 0.07, h - cap * 2.8, 4)), Color{1, 1, 1, 0.35});
    cut.sheet({.lift = 4, .edge = 1, .grain = 0.5});
    // The same cap at the top and at the bottom. Its rivets keep a fixed distance of 24, so a
    // wider vessel gets more of them; at 160 there are six.
    for (const double y : {1.0, h - cap - 1}) {
        cut.shape(sharp(slab(2, y, w - 4, cap, 6)), color.lighter(0.15), color.darker(0.3));
        for (double x = 14; x < w - 8; x += 24) cut.disc({x, y + cap / 2}, 2.4, color.darker(0.45));
    }
}

void tank(Device& device) {
    // An empty tank must skip the contents altogether, as the wave and the bubbles would otherwise
    // still be drawn.
    vessel(device, device.fill > 0);
}

void capsule(Device& device) {
    vessel(device, false);
}

void engine(Device& device) {
    auto& [call, cut, w, h, color, light, fill, lit, m] = device;
    cut.sheet({.lift = 4, .edge = 1, .grain = 0.5});
    cut.shape(sharp(slab(2, h * 0.24, w - 4, h * 0.74, 8)), color.lighter(0.08), color.darker(0.32));
    // This block reaches down over the upper edge of the body, to about 38 where the body starts
    // at about 31 by default, so no gap shows between them.
    cut.shape(sharp(slab(w * 0.1, 2, w * 0.22, h * 0.28, 3)), color.darker(0.1), color.darker(0.3));
    cut.sheet(metalSheet);
    for (int i = 0; i < 5; ++i)
        cut.shape(sharp(slab(w * (0.45 + 0.1 * i), h * 0.34, w * 0.06, h * 0.5, 2)), color.darker(0.5));
    cut.disc({w * 0.24, h * 0.6}, h * 0.18, call.color("rust"));
    cut.disc({w * 0.24, h * 0.6}, h * 0.07, color.darker(0.5));
}

void fan(Device& device) {
    auto& [call, cut, w, h, color, light, fill, lit, m] = device;
    const Point c{m, h / 2};
    cut.sheet({.lift = 3, .edge = 0.9, .grain = 0.4});
    for (int i = 0; i < 5; ++i) {
        // Moves the origin to the middle of the fan and turns it, so one blade drawn around (0, 0)
        // serves for all five. Each turn has to be closed before the next, or the angles would add
        // up.
        cut.open(c, i * 72);
        cut.shape(smooth({{0, -w * 0.05},
                          {w * 0.24, -w * 0.17},
                          {w * 0.46, -w * 0.1},
                          {w * 0.47, w * 0.04},
                          {w * 0.2, w * 0.04}}),
                  color.lighter(0.14), color.darker(0.2));
        cut.close();
    }
    cut.sheet(metalSheet);
    // Comes after the blades to cover the place where they meet.
    cut.disc(c, w * 0.1, call.color("rust"));
}

void magnet(Device& device) {
    auto& [call, cut, w, h, color, light, fill, lit, m] = device;
    cut.sheet({.lift = 3, .edge = 1, .grain = 0.4});
    // The path goes up the left leg, over the outer arch, down the right leg and back under the
    // inner arch, whose sweep is reversed because it runs from right to left. Each arch has half
    // its span as its radius across, so it is exactly half an ellipse. The legs end at 0.7 of the
    // height, where the metal poles begin.
    cut.shape("M3 " + number(h * 0.7) + "V" + number(h * 0.42) + "A" + number(m - 3) + " " + number(h * 0.4) +
                  " 0 0 1 " + number(w - 3) + " " + number(h * 0.42) + "V" + number(h * 0.7) + "H" + number(w * 0.7) +
                  "V" + number(h * 0.46) + "A" + number(w * 0.2) + " " + number(h * 0.16) + " 0 0 0 " +
                  number(w * 0.3) + " " + number(h * 0.46) + "V" + number(h * 0.7) + "Z",
              color.lighter(0.1), color.darker(0.15));
    cut.shape(sharp(slab(3, h * 0.7, w * 0.3 - 3, h * 0.27, 1)), call.color("metal").lighter(0.4), call.color("metal"));
    cut.shape(sharp(slab(w * 0.7, h * 0.7, w * 0.3 - 3, h * 0.27, 1)), call.color("metal").lighter(0.4),
              call.color("metal"));
}

void card(Device& device) {
    auto& [call, cut, w, h, color, light, fill, lit, m] = device;
    cut.sheet({.lift = 1.5, .edge = 0.8, .grain = 0.2});
    cut.shape(sharp(slab(1, 1, w - 2, h - 3, 5)), color.lighter(0.14), color.darker(0.1));
    cut.sheet({.lift = 0, .edge = 0});
    cut.shape(sharp(slab(w * 0.1, h * 0.2, w * 0.24, h * 0.32, 2)), call.color("yellow"));
    // The stripes start at 0.46 of the width, clear of the yellow patch, which ends at 0.34.
    for (const double y : {0.3, 0.48, 0.68})
        cut.line("M" + number(w * 0.46) + " " + number(h * y) + "H" + number(w * 0.88), call.color("white").faded(0.8),
                 2.4);
}

void antenna(Device& device) {
    auto& [call, cut, w, h, color, light, fill, lit, m] = device;
    cut.sheet({.lift = 3, .edge = 0.9});
    cut.shape(smooth(strip({{m, h}, {m, h * 0.6}, {m, h * 0.24}}, {w * 0.1, w * 0.06, w * 0.04})), color,
              color.darker(0.3));
    // Up to the matching close, (0, 0) is the tip of the mast and all is tilted by 32 degrees to
    // the left. The dish, its rod and the small lamp therefore tilt together, and a change of the
    // angle needs no other change.
    cut.open({m, h * 0.24}, -32);
    cut.shape(
        "M" + number(-w * 0.4) + " 0A" + number(w * 0.4) + " " + number(w * 0.3) + " 0 0 0 " + number(w * 0.4) + " 0Z",
        color.lighter(0.25), color);
    cut.line("M0 0V" + number(-w * 0.26), color.darker(0.2), 4);
    cut.disc({0, -w * 0.28}, w * 0.035, lit ? call.color("off") : color);
    cut.close();
}

void led(Device& device) {
    auto& [call, cut, w, h, color, light, fill, lit, m] = device;
    cut.sheet({.lift = 0, .edge = 0.4, .grain = 0});
    // The glow goes behind the disc. Both take the device's own colour; the `light` setting plays
    // no part here.
    if (lit) cut.glow({m, h / 2}, m, h / 2, color.faded(0.7));
    cut.disc({m, h / 2}, w * 0.22, lit ? color.lighter(0.45) : color.darker(0.55));
}

// Each row gives a kind's name, default width and height, default colour and drawing function. A
// height of 0 stands for the same as the width, as the fan uses it.
const std::vector<Kind<Device>> devices = {{"battery", 44, 80, "green", battery},
                                           {"tank", 160, 280, "metal", tank},
                                           {"capsule", 160, 280, "metal", capsule},
                                           {"engine", 160, 130, "metal", engine},
                                           {"fan", 160, 0, "metal", fan},
                                           {"magnet", 160, 110, "red", magnet},
                                           {"card", 70, 46, "blue", card},
                                           {"antenna", 160, 280, "metal", antenna},
                                           {"led", 20, 20, "on", led}};

void device(Call& call, Cut& cut) {
    // The kind has to be found first, because the defaults of the other settings come from its
    // row.
    const Kind<Device>& kind = call.oneOf("kind", devices);
    const double w = call.number("width", kind.width), h = call.number("height", kind.height ? kind.height : w);
    // The list follows the order of the fields in `Device`. Values in braces are worked out from
    // left to right, so the settings are also read in that order.
    Device device{call,
                  cut,
                  w,
                  h,
                  call.color("color", kind.color),
                  call.color("light", "cold", "of its glass or contents"),
                  call.number("fill", 0.7, "how full a battery or tank is, 0 to 1"),
                  call.flag("lit", true)};
    cut.size(w, h);
    kind.cut(device);
}

}  // namespace

// The nine devices share the one entry `device` and are told apart by its kind, so a new one needs
// a row in `devices` and none here.
const std::vector<Thing> machineThings = {
    {"lever", "", lever},
    {"button", "", button},
    {"panel", "", panel},
    {"pipe", "", pipe},
    {"gear", "It turns on its middle.", gear},
    {"screen", "", screen},
    {"cable", "", cable},
    {"device", "", device},
};

}  // namespace workshop::kit
