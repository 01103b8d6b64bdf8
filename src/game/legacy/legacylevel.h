#pragma once

#include "game/core/level.h"

/// A layer, or a thing of the scenery, that moves against the others.
struct ParallaxLayer {
    const char* name;
    double x;
    double shift;  ///< to the left, while the hero goes from the left end of the scene to the right
};

/// The ground of the earlier levels: 1, 2, 2_1, 3 and 4_1. Their areas act on the press, and their layers under "level"
/// are "background", "centerground" and "overground". "cutscenes" covers all but the cursor.
class LegacyLevel : public BasicLevel {
public:
    bool areasActOnPress() const override { return true; }

protected:
    explicit LegacyLevel(std::string levelName, LevelFiles files = {});

    void addLayers() override;
    /// Adds layers under "centerground". "layer_hero" and "level_areas" must be among them.
    void addLayers(const std::vector<const char*>& names);
    void updateScene() override;

    /// The layers glide after the hero at his pace, also when he comes out somewhere else.
    void addParallax(const std::vector<ParallaxLayer>& layers);

    stage::Container* layerCutscenes;
};
