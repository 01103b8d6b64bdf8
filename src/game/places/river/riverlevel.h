#pragma once

#include "game/core/level.h"

class Driada;

/// A level at the river, which the hero and the dryad cross together.
class RiverLevel : public BasicLevel {
protected:
    using BasicLevel::BasicLevel;

    /// The hero and the dryad, who wait outside, and the layers that move with him.
    void addWanderers(stage::Point outside);
    /// She sets off when he's farther away than `most` and stops when he's nearer than `least`.
    void driadaFollows(double most, double least);
    /// Both walk out of sight, and the level is over.
    stage::Story leave(stage::Point heroTo, stage::Point driadaTo);
    /// The pillars at the bridge light up, and stay so.
    stage::Story wakePillars();

    Driada* driada = nullptr;
};
