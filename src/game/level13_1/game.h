#pragma once

#include "game/places/village/lakeside.h"

class Coast;
class LevelSecret;
class Village;

/// The village and its coast by night. All doors stand open, and something comes up below the garden.
class Game : public LakesideLevel {
public:
    Game();

    Coast* coast = nullptr;
    Village* village = nullptr;

private:
    void init() override;
    void createSecret(const std::string& secretName) override;
};
