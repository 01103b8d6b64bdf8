#pragma once

#include "game/core/levelbase.h"
#include "game/core/managers/definitionsmanager.h"
#include "game/core/managers/layersmanager.h"
#include "game/core/managers/locationsmanager.h"

/// What a level's Game derives from. Its layers, from the bottom up: "game" with "zoom" (which the zoom scales and in
/// which "level" holds the scene) and "gui" under the root, then "preloader", the black and the white cover, the
/// cursor.
class BasicLevel : public LevelBase {
protected:
    explicit BasicLevel(std::string levelName, LevelFiles files = {});

    void onEnterFrame() override;
    /// Moves the scene's layers, after all else of the frame.
    virtual void updateParallax() {}

    LayersManager layersManager;
    DefinitionsManager definitionsManager;
    LocationsManager locationsManager;
    stage::Container* layerZoom;
    stage::Container* layerLevel;
    stage::Container* layerGui;
    stage::Container* layerPreloader;
    stage::Quad* screenWhiteOver;
};
