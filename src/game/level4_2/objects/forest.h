#pragma once

#include "game/core/location.h"

#include <string>
#include <vector>

class Camera;
class SpeechBubble;

/// Behind the blue portal: robots with firewood around a fire, an orange portal back, and the duck. Its level lists
/// "forest_scene_sounds" in `locationSounds` and "gaf_level_forest" in `gafBundles`.
class Forest : public Location {
public:
    /// Lies over all other layers of the scene. While he's here the base is silent: its music, and the sound group that
    /// holds what is heard there.
    Forest(Camera& camera, std::string baseSounds);

    /// The whole visit: the screen darkens, the hero looks around in the forest until the player sends him back, and in
    /// the end he stands beside the blue portal, where the camera returns to `target`. Nobody may follow him meanwhile.
    stage::Story visit(std::string target = "level_0");

    /// The secret, for createSecret.
    void addDuck();

private:
    stage::Story stay();
    stage::Story lookAtFire();
    stage::Story lookUp();
    stage::Story longForHome();
    stage::Story goHome();
    stage::Story carryWood();

    void fadeBase(double volume);

    Camera& camera_;
    const std::string baseSounds_;
    Area *ground_, *portal_;
    SpeechBubble* longing_;
    std::vector<SingleSound*> sounds_;
};
