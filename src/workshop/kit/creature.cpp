/*
 * Draws twelve kinds of animals and spirits from path strings written for one fixed box. The entry
 * function at the end reads kind, part and colours, sets the size and view, then calls the one
 * drawing method that fits the kind. Those methods share the chosen colours and part, and paint
 * from back to front, so the order of their steps decides what covers what. Kinds that split into
 * pieces ask whether a piece is wanted before painting it, and each piece keeps its place in the
 * box. Most methods start a sheet before the shapes that belong on it.
 */
#include "workshop/fault.h"
#include "workshop/kit/cut.h"

#include <algorithm>

namespace workshop::kit {

namespace {

// The sheet settings shared by all creatures but the spirit, which passes its own.
constexpr Cut::Sheet fur{.lift = 2, .edge = 0.6, .grain = 0.6};

/// A creature is drawn in a box of 100 x 100, looking to the right where it has a side.
class Creature {
public:
    // Keeps references to call and cut, so both must outlive the object; the part and the colours
    // are held by value.
    Creature(Call& call, Cut& cut, const std::string& part, const Color& color, const Color& second)
        : call_(call), cut_(cut), part_(part), color_(color), second_(second) {}

    // True for the named piece and for "whole". A piece that a kind never asks about paints
    // nothing, such as "shell" for an owl, while bug, frog, spider and spirit don't ask at all and
    // come out whole for any part.
    bool wants(const char* part) const { return part_ == "whole" || part_ == part; }

    void owl() {
        if (wants("body")) {
            sheet();
            cut_.shape("M18 14Q32 22 50 22Q68 22 82 14Q90 40 86 66Q80 98 50 98Q20 98 14 66Q10 40 18 14Z",
                       color_.lighter(0.08), color_.darker(0.2));
            sheet();
            cut_.shape("M50 50Q76 52 76 72Q70 95 50 95Q30 95 24 72Q24 52 50 50Z", second_, second_.darker(0.1));
            // Breast feathers in staggered rows: rows 0 and 2 have four marks at x 33, 43, 53 and
            // 63, row 1 has three at 38, 48 and 58. The rows lie at y 62, 72 and 82.
            for (int row = 0; row < 3; ++row)
                for (int i = 0; i < 4 - row % 2; ++i)
                    cut_.line("M" + number(33 + row % 2 * 5 + i * 10) + " " + number(62 + row * 10) + "q4 6 8 0",
                              color_.darker(0.1), 1.6);
            sheet();
            for (const double x : {33.0, 67.0}) cut_.disc({x, 38}, 15, second_.lighter(0.3));
            eyes({33, 38}, {67, 38}, 8);
            cut_.shape("M45 46L55 46L50 56Z", call_.color("orange"));
            for (const double x : {38.0, 56.0}) cut_.shape("M" + number(x) + " 95h6l2 4h-10Z", call_.color("orange"));
        }
        if (wants("wing"))
            for (const int side : {0, 1}) {
                // A wing asked for alone is the left one only; the whole owl goes on to the second
                // pass for its mirror image.
                if (part_ == "wing" && side) break;
                sheet();
                // The second pass puts the origin at x = 100 and flips x, so the path's x 16 lands
                // on 84. Each open needs the close below, or the flip would carry on into later
                // shapes.
                cut_.open({side ? 100.0 : 0.0, 0}, 0, side ? -1 : 1, 1);
                cut_.shape("M16 42Q28 46 28 66Q26 84 12 90Q4 66 16 42Z", color_.darker(0.08), color_.darker(0.26));
                cut_.close();
            }
    }
    // Tail, body, wing is the painting order: the body covers the root of the tail and the wing
    // lies on top of the body.
    void bird() {
        // The comma keeps both calls under the if; a semicolon in its place would paint the tail
        // for every part.
        if (wants("tail")) sheet(), cut_.shape("M32 56L2 42L6 54L0 62L34 68Z", color_.darker(0.24));
        if (wants("body")) {
            sheet();
            for (const double x : {50.0, 58.0})
                cut_.line("M" + number(x) + " 76l2 16m-5 1h10", call_.color("orange"), 2);
            cut_.shape("M24 58Q32 40 54 38Q56 16 74 18Q90 22 88 42Q86 78 54 82Q30 80 24 58Z", color_.lighter(0.1),
                       color_.darker(0.1));
            cut_.shape("M86 28L100 36L86 40Z", call_.color("orange"));
            cut_.shape("M84 48Q82 76 54 81Q46 80 42 77Q70 72 72 44Z", second_);
            eye({76, 31}, 4);
        }
        if (wants("wing"))
            sheet(), cut_.shape("M62 50Q52 44 34 52Q18 60 8 76Q28 76 42 72Q58 68 62 50Z", color_.darker(0.12),
                                color_.darker(0.3));
    }
    void fish() {
        if (wants("tail")) sheet(), cut_.shape("M24 50L2 26Q8 50 2 74Z", color_.darker(0.1), color_.darker(0.25));
        if (wants("body")) {
            sheet();
            // Both fins are subpaths of one shape, painted before the body so that it hides their
            // roots.
            cut_.shape("M46 30L64 14L72 32ZM50 70L60 84L68 68Z", color_.darker(0.2));
            cut_.shape("M18 50Q40 20 72 28Q92 34 98 50Q92 66 72 72Q40 80 18 50Z", color_.lighter(0.14),
                       color_.darker(0.2));
            sheet();
            // Each band is a curved strip 5 units wide. For x = 38 its edges start at 38 and 33
            // and bend to the right through control points at 46 and 40.
            for (const double x : {38.0, 50.0, 62.0})
                cut_.shape("M" + number(x) + " 30Q" + number(x + 8) + " 50 " + number(x) + " 70L" + number(x - 5) +
                               " 68Q" + number(x + 2) + " 50 " + number(x - 5) + " 32Z",
                           second_.faded(0.8));
            eye({82, 45}, 5);
        }
        if (wants("wing")) sheet(), cut_.shape("M62 54Q50 54 44 68Q58 70 66 60Z", color_.darker(0.16));
    }
    // The dragonfly shares the butterfly's frame and differs in wing shapes, body length and
    // antennae. Wings come first so that the body covers the seam between them.
    void butterfly(bool dragonfly) {
        if (wants("wing")) {
            sheet();
            for (const int side : {0, 1}) {
                if (part_ == "wing" && side) break;  // the right one, to turn and flatten on its left edge
                // With the origin in the middle of the box, wing paths are written as offsets from
                // the body: x 2 becomes 52 on the right and 48 on the left. Pass 0 is the right
                // side here, unlike the owl, whose first wing is the left.
                cut_.open({50, 50}, 0, side ? -1 : 1, 1);
                if (dragonfly) {
                    cut_.shape("M2 -14Q24 -34 48 -26Q40 -14 2 -8Z", color_.lighter(0.4).faded(0.8));
                    cut_.shape("M2 -6Q28 -14 46 -2Q32 6 2 0Z", color_.lighter(0.3).faded(0.8));
                } else {
                    cut_.shape("M2 -4Q14 -46 42 -42Q54 -26 36 -4Q20 4 2 2Z", color_.lighter(0.14), color_.darker(0.1));
                    cut_.shape("M2 2Q26 2 36 16Q36 40 22 40Q8 30 2 8Z", color_.darker(0.1), color_.darker(0.25));
                    cut_.disc({32, -28}, 5.5, second_);
                    cut_.disc({22, 24}, 4.5, second_);
                    cut_.disc({20, -18}, 3.4, second_);
                }
                cut_.close();
            }
        }
        if (wants("body")) {
            sheet();
            const Color dark = dragonfly ? color_.darker(0.3) : call_.color("ink");
            cut_.line(dragonfly ? "M50 34V92" : "M50 34V70", dark, dragonfly ? 4.5 : 6);
            cut_.disc({50, 31}, dragonfly ? 6.5 : 5, dark);
            if (!dragonfly) cut_.line("M50 30Q46 16 38 12M50 30Q54 16 62 12", dark, 1.6);
        }
    }
    void bee() {
        // The wings are see-through white and go under the body, which hides their lower ends.
        if (wants("wing"))
            sheet(), cut_.shape("M46 44Q20 6 38 4Q54 6 54 42ZM54 44Q54 4 72 8Q84 18 60 46Z", Color{1, 1, 1, 0.6});
        if (wants("body")) {
            sheet();
            cut_.shape("M10 58L2 56L10 64Z", call_.color("ink"));
            cut_.shape("M8 60Q18 36 50 36Q84 36 92 58Q84 84 50 84Q18 84 8 60Z", color_.lighter(0.12),
                       color_.darker(0.12));
            cut_.line("M32 40Q26 60 32 80M50 37Q46 60 50 83M66 38Q64 60 66 81", call_.color("ink"), 7);
            eye({82, 54}, 4.5);
            cut_.line("M84 46Q86 34 94 32", call_.color("ink"), 2);
        }
    }
    void bug() {
        sheet();
        // Legs, head and feeler come before the wing case, which then overlaps the leg tops and
        // the back of the head. The eye is painted last to stay visible.
        cut_.line("M26 74L18 92M46 78L44 94M66 78L72 94", call_.color("ink"), 4);
        cut_.disc({84, 66}, 13, call_.color("ink"));
        cut_.line("M90 56Q92 42 99 40", call_.color("ink"), 2.4);
        sheet();
        cut_.shape("M6 78Q10 28 48 28Q84 30 86 78Q46 86 6 78Z", color_.lighter(0.12), color_.darker(0.2));
        sheet();
        // Only the first spot needs to name Point: the list's type is deduced from it, and the
        // plain pairs convert to that type.
        for (const Point spot : {Point{32, 50}, {56, 46}, {44, 68}, {70, 66}, {20, 68}}) cut_.disc(spot, 5.5, second_);
        eye({88, 62}, 4);
    }
    void snail() {
        if (wants("body")) {
            sheet();
            cut_.shape("M4 92Q30 80 60 82Q72 78 74 58Q80 44 90 52Q98 66 90 84Q84 96 66 96H8Z", second_,
                       second_.darker(0.2));
            cut_.line("M82 52L78 34M88 52L94 36", second_, 3.4);
            for (const Point tip : {Point{78, 33}, {94, 35}}) cut_.disc(tip, 4, call_.color("ink"));
        }
        // The shell is painted after the body so that it sits on the snail's back; the spiral
        // stays inside the disc of radius 34.
        if (wants("shell")) {
            sheet();
            cut_.disc({42, 54}, 34, color_);
            cut_.line("M44 56C48 48 36 44 34 54C32 68 54 70 58 54C60 34 28 28 22 50C18 70 34 84 50 82",
                      color_.darker(0.3), 5);
        }
    }
    void frog() {
        sheet();
        cut_.shape("M10 94Q2 70 24 66L42 90ZM58 90L78 66Q98 72 90 94Z", color_.darker(0.2));
        cut_.shape("M16 62Q18 34 50 34Q82 34 84 62Q86 94 50 94Q14 94 16 62Z", color_.lighter(0.1), color_.darker(0.12));
        cut_.shape("M30 70Q50 62 70 70Q74 92 50 92Q26 92 30 70Z", second_);
        sheet();
        // Eye bumps of radius 14 at y 32 rise to y 18, above the top of the body at 34, so they
        // stand out from its outline.
        for (const double x : {30.0, 70.0}) cut_.disc({x, 32}, 14, color_.lighter(0.06));
        eyes({30, 30}, {70, 30}, 8);
        cut_.line("M30 56Q50 66 70 56", color_.darker(0.45), 2.6);
    }
    // Legs, body and head are separate pieces, painted in that order so that the body hides the
    // leg tops and the head overlaps the body.
    void bear() {
        if (wants("leg")) {
            sheet();
            for (const double x : {22.0, 62.0}) {
                cut_.shape("M" + number(x) + " 62h16l2 32q2 4 -6 4h-14q-4 0 -2 -6Z", color_.darker(0.2),
                           color_.darker(0.32));
                // The second leg is the same shape 40 units further right, so a leg asked for
                // alone is just the first one, at x 22.
                if (part_ == "leg") break;
            }
        }
        if (wants("body")) {
            sheet();
            cut_.shape("M6 64Q4 26 42 24Q70 22 78 44Q82 78 66 82H20Q8 82 6 64Z", color_.lighter(0.06),
                       color_.darker(0.18));
        }
        if (wants("head")) {
            sheet();
            // The ears go before the head, which covers their lower halves.
            cut_.disc({67, 22}, 6.5, color_.darker(0.12));
            cut_.disc({84, 19}, 6.5, color_.darker(0.05));
            cut_.shape("M58 38Q58 18 76 18Q94 20 95 38Q99 42 98 49Q92 56 80 55Q60 56 58 38Z", color_.lighter(0.12),
                       color_.darker(0.06));
            cut_.shape("M82 42Q98 38 99 47Q96 56 84 54Q78 48 82 42Z", second_);
            cut_.disc({96, 43}, 3.2, call_.color("ink"));
            eye({82, 33}, 3);
        }
    }
    void spider() {
        sheet();
        // Four legs on each side, odd ones reaching 7 units further out. On the right, leg 0 bends
        // by (76, 22) and ends at (90, 56), leg 1 bends by (76, 38) and ends at (97, 68). The body
        // comes afterwards and covers where they meet.
        for (const double side : {-1.0, 1.0})
            for (int i = 0; i < 4; ++i)
                cut_.line("M50 54Q" + number(50 + side * 26) + " " + number(22 + i * 16) + " " +
                              number(50 + side * (40 + i % 2 * 7)) + " " + number(56 + i * 12),
                          color_.darker(0.2), 3);
        // The one outline here built with the call's random source instead of a fixed path string.
        cut_.shape(smooth(oval({50, 60}, 23, 25, 0.01, call_.random)), color_.lighter(0.1), color_.darker(0.2));
        cut_.disc({50, 36}, 14, color_);
        eyes({44, 35}, {56, 35}, 5);
    }
    void spirit() {
        // The spirit sets up its sheets itself: a blurred one for the body, then one without edge
        // or grain for the light of the eyes. Fields left out of the braces keep the defaults of
        // the sheet type.
        cut_.sheet({.lift = 0, .edge = 0.3, .grain = 0.3, .blur = 1});
        cut_.shape(
            "M50 4C78 6 90 30 84 54C96 66 82 72 84 84C76 78 72 90 66 98C60 86 54 88 48 96C44 86 34 90 28 94C30 82 18 "
            "84 14 76C24 70 12 58 16 48C10 24 26 4 50 4Z",
            color_.lighter(0.1), color_.darker(0.35).faded(0.75));
        cut_.sheet({.lift = 0, .edge = 0, .grain = 0});
        for (const double x : {36.0, 62.0}) cut_.glow({x, 38}, 14, 13, second_);
        // The eyes go over their glow. For x = 36 the outline runs from 29 to 43 and sits slightly
        // lower at its right end.
        for (const double x : {36.0, 62.0})
            cut_.shape("M" + number(x - 7) + " 36Q" + number(x) + " 30 " + number(x + 7) + " 38Q" + number(x) + " 46 " +
                           number(x - 7) + " 36Z",
                       second_.lighter(0.5));
    }

private:
    void sheet() { cut_.sheet(fur); }
    // A dark disc with a small white highlight up and to the right, scaled with the radius: an eye
    // of radius 5 at (82, 45) gets a highlight of radius 1.6 at (83.5, 43.25). The highlight must
    // come second or the dark disc would cover it.
    void eye(Point at, double radius) {
        cut_.disc(at, radius, call_.color("ink"));
        cut_.disc({at.x + radius * 0.3, at.y - radius * 0.35}, radius * 0.32, call_.color("white"));
    }
    void eyes(Point left, Point right, double radius) { eye(left, radius), eye(right, radius); }

    Call& call_;
    Cut& cut_;
    std::string part_;
    Color color_, second_;
};

void creature(Call& call, Cut& cut) {
    // A new kind needs an entry in three places: this list, the table of looks and the chain of
    // ifs below. Without a branch in the chain it would paint nothing.
    const std::string kind = call.word("kind", {"owl", "bird", "fish", "butterfly", "dragonfly", "bee", "bug", "snail",
                                                "frog", "bear", "spider", "spirit"});
    const std::string part =
        call.word("part", {"whole", "body", "wing", "tail", "head", "leg", "shell"},
                  "a piece in its place in the whole box, so that all pieces fit when they lie on the same spot");
    // The height falls back to the width, so w has to be declared first. A bear without either
    // comes out 260 by 260, other kinds 100 by 100.
    const double w = call.number("width", kind == "bear" ? 260 : 100), h = call.number("height", w);
    const struct {
        const char *kind, *color, *second;
    } looks[] = {{"owl", "bark+0.2", "plaster"}, {"bird", "blue", "paper"},
                 {"fish", "orange", "paper"},    {"butterfly", "accent", "paper"},
                 {"dragonfly", "cold", "paper"}, {"bee", "yellow", "paper"},
                 {"bug", "red", "ink"},          {"snail", "rust", "plaster"},
                 {"frog", "green", "leaf2+0.4"}, {"bear", "bark", "plaster"},
                 {"spider", "dark", "paper"},    {"spirit", "dark", "magic"}};
    // The result is dereferenced at once, so every kind in the list above must have its row in the
    // table.
    const auto& look = *std::ranges::find(looks, kind, [](const auto& one) { return std::string(one.kind); });
    const Color color = call.color("color", look.color),
                second = call.color("second", look.second, "belly, spots, light");
    cut.size(w, h);
    // Fixes the drawing coordinates to the box the paths are written for, whatever the width and
    // height, and so comes before any painting.
    cut.view(100, 100);
    Creature drawn(call, cut, part, color, second);
    if (kind == "owl") drawn.owl();
    if (kind == "bird") drawn.bird();
    if (kind == "fish") drawn.fish();
    if (kind == "butterfly" || kind == "dragonfly") drawn.butterfly(kind == "dragonfly");
    if (kind == "bee") drawn.bee();
    if (kind == "bug") drawn.bug();
    if (kind == "snail") drawn.snail();
    if (kind == "frog") drawn.frog();
    if (kind == "bear") drawn.bear();
    if (kind == "spider") drawn.spider();
    if (kind == "spirit") drawn.spirit();
}

}  // namespace

// The drawing function sits in the unnamed namespace, so other source files reach it through the
// pointer in this entry.
const std::vector<Thing> creatureThings = {
    {"creature", "Animals and spirits, whole or in pieces for clips that move them.", creature},
};

}  // namespace workshop::kit
