#pragma once

#include "stage/display.h"
#include "stage/ease.h"

/// Puts a part of a panel or a machine with its middle at the point. It takes no touches.
template <class Part>
Part* put(stage::Container* into, Part* part, stage::Point at = {}) {
    part->centrePivot();
    part->setPosition(at);
    part->touchable = false;
    return into->add(part);
}

/// A button goes in under the finger and comes out again.
void dip(stage::DisplayObject* button, double scale = 0.9, stage::Ease style = ease::linear);
