#pragma once

#include "game/core/words.h"

#include <string>

/// A door in a wall, through which the hero climbs into a pipe and out of it at another door:
///
///     co_await approach(walkTo(below->before(PipeDoor::left)));
///     co_await below->goIn(PipeDoor::left);
///     co_await below->crawlTo(*above);
///     co_await above->comeOut(PipeDoor::right);
class PipeDoor {
public:
    /// The keys of its clips and sounds may have something before them.
    PipeDoor(stage::Container* layer, stage::Point at, std::string keyPrefix = "");

    enum Side { left, right };  ///< of the door, where the hero stands

    const stage::Point at;

    /// Where he stands when he climbs in.
    stage::Point before(Side side) const;
    /// He climbs in from there, and it closes behind him.
    stage::Story goIn(Side side);
    /// He can be heard on his way through the pipe.
    stage::Story crawlTo(const PipeDoor& other) const;
    /// He climbs out, and the door closes behind him.
    stage::Story comeOut(Side side);

private:
    stage::Story open();
    stage::Story close();
    stage::Story rumbleTo(stage::Point end) const;

    const std::string prefix;
    stage::Clip *entering, *leaving, *door;
};
