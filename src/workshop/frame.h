#pragma once

#include "workshop/picture.h"

#include <map>
#include <string>
#include <vector>

namespace workshop {

/// Where something lies; angles in radians.
Matrix placeOf(double x, double y, double scaleX, double scaleY, double turn, double skew);

/// Where a frame of a finished timeline shows its parts, by the game's rules.
struct Placed {
    Matrix matrix;  ///< from the picture's pixels, or a joint's coordinates, to the clip's
    double alpha = 1;
    int picture = 0;  ///< -1 for none
};
std::vector<Placed> partsAt(const Json& timeline, int frame);

/// Shows frames of finished timelines as the game does.
Picture drawFrame(const Json& timeline, const std::map<std::string, Picture>& regions, int frame, double scale,
                  const Color& ground);

/// The parts from one to before another, on a picture that is there. Regions have `sharp` pixels for each of theirs.
void drawParts(Picture& picture, const Json& timeline, const std::map<std::string, Picture>& regions, int frame,
               const Matrix& view, double sharp = 1, size_t from = 0, size_t to = SIZE_MAX);

}  // namespace workshop
