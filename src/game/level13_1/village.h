#pragma once

#include "game/level13_1/game.h"

class Loft;

/// The village by night: people sit in their warm rooms. After a while a lift comes up in the garden, which leads on.
class Village : public LakesidePlace {
public:
    explicit Village(Game& game);

    /// The hero and the dryad come through the gate.
    stage::Story arrive();

    House *farmersHouse, *herbalistsHouse, *chiefsHouse;

private:
    void addLights();
    void addActions();
    stage::Story pushBarrow();
    stage::Story expectLift();
    stage::Story leave();

    Game& game;
    Loft* loft;
    enum { below, comes, waits } lift = below;
};
