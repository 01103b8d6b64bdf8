#pragma once

#include <string_view>

namespace stage {

/// Gives the applied part of a change for the elapsed part (0 to 1) of its time.
using Ease = double (*)(double);

namespace ease {

double linear(double t);
double in(double t);
double out(double t);
double inOut(double t);
double inBack(double t);
double outBack(double t);
double inOutBack(double t);

/// "Power1.easeIn" ... "Expo.easeInOut"; linear for any other.
Ease byCurve(std::string_view curve);
/// The reverse of byCurve; "Power0.easeNone" for a curve without a name there.
std::string_view curveName(Ease ease);

}  // namespace ease
}  // namespace stage

/// Everywhere in the game: {.x = 10, .style = ease::out}
namespace ease = stage::ease;
