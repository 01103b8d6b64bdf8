#pragma once

#include "game/core/level.h"

class Driada;

/// The meadow at the waterfall, by night and after the battle. The way home leads to the left.
class Game : public BasicLevel {
public:
    Game();

private:
    void init() override;

    stage::Story butterflyLife();

    stage::Story opening();
    stage::Story arrive();
    stage::Story cast();
    stage::Story leave();

    void dryadFollows();

    Driada* dryad;
};
