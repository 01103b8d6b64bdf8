#pragma once

#include "game/core/location.h"

class Camera;

/// Behind the blue portal: robots with firewood around a fire, an orange portal back, and the duck. The level lists
/// "forest_scene_sounds" in its `locationSounds`.
class Forest : public Location {
public:
    explicit Forest(Camera& camera);

    /// From the moment when the hero has gone into the blue portal until he stands beside it again: the screen darkens,
    /// and in the end he can be seen in the place from which he came. Nobody may follow him meanwhile.
    stage::Story visit();

    /// For the level's createSecret.
    void addDuck();

private:
    stage::Story lookAtFire();
    stage::Story longForHome();
    stage::Story lookUp();
    stage::Story goHome();

    Camera& camera_;
    class Area* portal_;
};
