#pragma once

#include "stage/display.h"

/// Something hidden that shows only where the magnifier's lens lies over it.
class EraseArea : public stage::Container {
public:
    /// The lens is looked for over this rectangle around the area's origin.
    EraseArea(double width, double height);

    stage::Container* const content;

    /// Shows what lies under a lens at a point of the stage, and hides the rest.
    void erase(stage::Point lens);
    void clear();

private:
    double halfWidth_, halfHeight_;
    stage::Shape* lens_;
};
