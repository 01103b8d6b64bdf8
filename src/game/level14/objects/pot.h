#pragma once

#include "game/core/location.h"

class Driada;

struct PotData {
    const char* clip;
    const char* sound;  ///< without the phase's number
    ActionSpot spot;
    stage::Point dryadAt;
    std::vector<int> phases;  ///< their last frames
    int bare = 0;             ///< the frame without what was taken from it
};

/// A plant that the dryad lets grow, a phase each time.
class Pot {
public:
    static const PotData withBerry, withFlower;

    Pot(Location& floor, const PotData& itsData);

    const PotData& data;

    bool grown() const { return phase_ == data.phases.size(); }
    /// She goes there and does her magic; the hero smiles.
    stage::Story grow(Driada& dryad);
    void loseBerry() { plant_->stopAt(data.bare); }

private:
    stage::Story cast(Driada& dryad);
    stage::Story nextPhase();
    stage::Story heroSmiles();

    Location& floor_;
    stage::Clip* const plant_;
    std::size_t phase_ = 0;  ///< the next one
};
