/*
 * Builds easing curves from a few basic ones that begin slowly. The templates start, end and both
 * turn a basic curve into its three forms, each a plain function that fits Ease. The table pairs
 * such functions with names, and byCurve and curveName search it in either direction.
 */
#include "stage/ease.h"

#include <array>
#include <cmath>
#include <numbers>
#include <utility>

namespace stage::ease {

static double quadratic(double t) {
    return t * t;
}
static double cubic(double t) {
    return t * t * t;
}
static double quartic(double t) {
    return t * t * t * t;
}
static double quintic(double t) {
    return t * t * t * t * t;
}
static double circular(double t) {
    // The max keeps the root real when t gets past 1.
    return 1 - std::sqrt(std::max(0.0, 1 - t * t));
}
static double sine(double t) {
    return 1 - std::cos(t * std::numbers::pi / 2);
}
static double exponential(double t) {
    // Begins at 2^-10, about 0.001, and reaches 1 at t = 1.
    return std::exp2(10 * (t - 1));
}
static double back(double t) {
    constexpr double overshoot = 1.70158;
    // Below zero until t is about 0.63, with a low of about -0.1 near t = 0.42, so the change
    // first goes backwards.
    return t * t * ((overshoot + 1) * t - overshoot);
}

using Curve = double (*)(double);

template <Curve f>
static double start(double t) {
    return f(t);
}
template <Curve f>
static double end(double t) {
    // The curve turned by half a circle: quadratic at 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
    return 1 - f(1 - t);
}
template <Curve f>
static double both(double t) {
    // Both halves meet at 0.5 because f(1) is 1. Quadratic gives 0.125 at 0.25 and 0.875 at 0.75.
    return t < 0.5 ? f(2 * t) / 2 : 1 - f(2 - 2 * t) / 2;
}

double linear(double t) {
    return t;
}
double in(double t) {
    return start<cubic>(t);
}
double out(double t) {
    return end<cubic>(t);
}
double inOut(double t) {
    return both<cubic>(t);
}
double inBack(double t) {
    return start<back>(t);
}
double outBack(double t) {
    return end<back>(t);
}
double inOutBack(double t) {
    return both<back>(t);
}

using Named = std::pair<std::string_view, Ease>;

static constexpr std::array curves{
    Named{"Power1.easeIn", start<quadratic>},   Named{"Power1.easeOut", end<quadratic>},
    Named{"Power1.easeInOut", both<quadratic>}, Named{"Power2.easeIn", start<cubic>},
    Named{"Power2.easeOut", end<cubic>},        Named{"Power2.easeInOut", both<cubic>},
    Named{"Power3.easeIn", start<quartic>},     Named{"Power3.easeOut", end<quartic>},
    Named{"Power3.easeInOut", both<quartic>},   Named{"Power4.easeIn", start<quintic>},
    Named{"Power4.easeOut", end<quintic>},      Named{"Power4.easeInOut", both<quintic>},
    Named{"Circ.easeIn", start<circular>},      Named{"Circ.easeOut", end<circular>},
    Named{"Circ.easeInOut", both<circular>},    Named{"Sine.easeIn", start<sine>},
    Named{"Sine.easeOut", end<sine>},           Named{"Sine.easeInOut", both<sine>},
    Named{"Expo.easeIn", start<exponential>},   Named{"Expo.easeOut", end<exponential>},
    Named{"Expo.easeInOut", both<exponential>},
};

Ease byCurve(std::string_view curve) {
    for (const auto& [name, ease] : curves)
        if (name == curve) return ease;
    return linear;
}

std::string_view curveName(Ease ease) {
    // Compares addresses, not results. linear isn't in the table and gets the fallback name, which
    // byCurve turns into linear again.
    for (const auto& [name, known] : curves)
        if (known == ease) return name;
    return "Power0.easeNone";
}

}  // namespace stage::ease
