#pragma once

#include "stage/geometry.h"
#include "workshop/color.h"
#include "workshop/dials.h"
#include "workshop/random.h"

#include <numbers>
#include <string>
#include <vector>

namespace workshop::kit {

using stage::Point;
using Points = std::vector<Point>;
using std::numbers::pi;

/// The parameters of a call.
class Call : public Dials {
public:
    Call(const Json& call, const Palette& palette);

    Color color(const char* name, const std::string& fallback, const char* about = "") {
        return palette_.color(text(name, fallback, about));
    }
    Color color(const std::string& text) const { return palette_.color(text); }

    Random random{1};

private:
    const Palette& palette_;
};

std::string number(double value);

// Outlines, as scissors cut them.
std::string sharp(const Points& points, bool closed = true);
std::string smooth(const Points& points, bool closed = true);
/// More points along the sides, each a little off its place.
Points rough(const Points& points, double amount, double step, Random& random, bool closed = true);
Points oval(Point centre, double radiusX, double radiusY, double wobble, Random& random, int corners = 14);
Points slab(double x, double y, double width, double height, double corner);  ///< a rectangle with cut corners
/// The outline of a bent strip: a limb, a branch, a stem, a cable.
Points strip(const Points& spine, const std::vector<double>& widths);
Points arc(Point centre, double radius, double from, double to, int steps = 12);  ///< degrees, 0 is right, 90 down
Point polar(Point centre, double radius, double degrees);
Points moved(Points points, Point by);
/// The way of a smooth line through the points, in many short steps.
Points bent(const Points& points, int stepsEach = 8);

/// The SVG that a thing is cut into, sheet by sheet.
class Cut {
public:
    struct Sheet {
        double lift = 3, edge = 0.6, grain = 0.5, blur = 0, alpha = 1;
        const char* blend = "normal";
    };
    void size(double width, double height) { width_ = width, height_ = height; }
    /// All coordinates are those of a box of this size, stretched to the thing's.
    void view(double width, double height) {
        view_ = " viewBox=\"0 0 " + number(width) + " " + number(height) + "\" preserveAspectRatio=\"none\"";
    }
    /// What follows lies on a new sheet of paper.
    void sheet(const Sheet& sheet);
    void sheet(double lift = 3) { sheet(Sheet{.lift = lift}); }

    void shape(const std::string& path, const Color& fill) { shape(path, paint(fill), fill.alpha); }
    /// Fades from the upper colour to the lower one.
    void shape(const std::string& path, const Color& top, const Color& bottom);
    /// With `holes`, an outline within another one cuts a hole.
    void shape(const std::string& path, const std::string& fill, double alpha = 1, bool holes = false);
    void line(const std::string& path, const Color& color, double width);
    void disc(Point centre, double radius, const Color& color);
    /// Light that fades outwards.
    void glow(Point centre, double radiusX, double radiusY, const Color& color, double core = 0);
    /// Everything until the end of the group is moved, turned (degrees) and scaled.
    void open(Point to, double turn = 0, double scaleX = 1, double scaleY = 0);
    void close() { body_ += "</g>"; }
    void define(const std::string& definition) { definitions_ += definition; }
    std::string fade(const Color& from, const Color& to, bool across = false);  ///< a fill for shape()

    double width() const { return width_; }
    double height() const { return height_; }
    std::string svg() const;

private:
    static std::string paint(const Color& color) { return color.hex(); }
    std::string definitions_, body_, view_;
    int gradients_ = 0;
    bool inSheet_ = false;
    double width_ = 100, height_ = 100;
};

/// Four discs in the corners of a rectangle.
void rivets(Cut& cut, double x, double y, double width, double height, double radius, const Color& color);

/// One of a thing's kinds: how large it is where the call doesn't say, in which colour, and how it's cut.
template <class Scissors>
struct Kind {
    const char* name;
    double width, height;
    const char* color;
    void (*cut)(Scissors& scissors);
};

struct Thing {
    const char* name;
    const char* about;
    void (*draw)(Call& call, Cut& cut);
};
// The chapters of the kit.
extern const std::vector<Thing> natureThings, landThings, builtThings, machineThings, signThings, lightThings,
    bodyThings, creatureThings;

}  // namespace workshop::kit
