#pragma once

#include "game/core/gui/smallpanel.h"

class Location;

/// The poster with the codes of the lockers, seen from near until the hero sets off.
class LockerCodeHelpBig : public SmallPanel {
public:
    explicit LockerCodeHelpBig(Location& room);
};
