#pragma once

#include "game/core/levelbase.h"
#include "game/core/managers/definitionsmanager.h"
#include "game/core/managers/layersmanager.h"
#include "game/core/managers/locationsmanager.h"

class Camera;
class Hero;
class Parallax;

/// What a level's Game derives from. Its layers, from the bottom up: "game" with "zoom" (which the zoom scales and in
/// which "level" holds the scene) and "gui" under the root, then "preloader", the black and the white cover, the
/// cursor.
class BasicLevel : public LevelBase {
public:
    stage::DisplayObject* getHeroSprite() override;

protected:
    explicit BasicLevel(std::string levelName, LevelFiles files = {});

    void onEnterFrame() override;

    // The level makes these when it wants them.
    Hero* hero = nullptr;
    Camera* camera = nullptr;
    Parallax* parallax = nullptr;  ///< updated after all else of a frame

    static constexpr double roboSpeed = 201;
    double driadaSpeed() const { return 0.95 * heroSpeed; }

    LayersManager layersManager;
    DefinitionsManager definitionsManager;
    LocationsManager locationsManager;
    stage::Container* layerZoom;
    stage::Container* layerLevel;
    stage::Container* layerGui;
    stage::Container* layerPreloader;
    stage::Quad* screenWhiteOver;
};
