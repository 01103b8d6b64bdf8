#pragma once

#include "game/core/levelbase.h"
#include "game/core/managers/definitionsmanager.h"
#include "game/core/managers/layersmanager.h"
#include "game/core/managers/locationsmanager.h"
#include "game/core/managers/scenery.h"

#include <limits>

class Area;
class Camera;
class Hero;
class MoveArea;
class Parallax;
class PathMap;
struct MoveData;

inline constexpr double anywhere = std::numeric_limits<double>::infinity();

/// Where the hero can do something once he's near enough. The area around it takes the tap.
struct ActionSpot {
    const char* name;
    double width, height;
    stage::Point at;
    double reach = anywhere;
    const char* cursor = "hand";
};

/// What a level's Game derives from. Its layers, from the bottom up: "game" with "zoom" (which the zoom scales and in
/// which "level" holds the scene) and "gui" under the root, then "preloader", the black and the white cover, the
/// cursor.
class BasicLevel : public LevelBase {
public:
    stage::DisplayObject* getHeroSprite() override;

protected:
    explicit BasicLevel(std::string levelName, LevelFiles files = {});

    void onEnterFrame() override;
    /// What moves in a frame, in its order.
    virtual void updateScene();

    /// The hero with his steps on the surfaces of the scene sounds.
    void addHero(stage::Container* layer, double x, double y);
    /// What the hero does now. Until it's over he isn't free, and nothing else can send him anywhere.
    void act(stage::Story action);
    bool heroFree() const;
    stage::Wait walkTo(stage::Point target);
    /// With his feet on the way, as far as it leads.
    stage::Wait walkTo(stage::Point target, const PathMap& way);
    MoveData heroOn(const PathMap& way) const;
    /// The clip shows what the hero does, in his place, until he comes back.
    stage::Clip* cutTo(const std::string& clipName);
    void cutBack(stage::Clip* clip);
    /// The area alone, for a wait: co_await lift->tapped().
    Area* addSpot(stage::Container* layer, const ActionSpot& spot);
    /// A tap there begins the action if the hero is free and near and the condition holds. Otherwise the tap goes to
    /// what lies below.
    Area* addAction(stage::Container* layer, const ActionSpot& spot, std::function<stage::Story()> action,
                    std::function<bool()> condition = nullptr);

    /// A floor: while the hero is free and the condition holds, a tap there sends him along the way.
    MoveArea* addFloor(stage::Container* layer, const std::vector<stage::Rect>& floor, const PathMap& way,
                       std::function<bool()> condition = nullptr);

    stage::Clip* clip(const std::string& name) const { return scenery.clip(name); }
    /// Shows a clip of the scenery from its first frame.
    stage::Clip* start(const std::string& name) const;

    // The level makes these when it wants them.
    Hero* hero = nullptr;
    Camera* camera = nullptr;
    Parallax* parallax = nullptr;  ///< updated after all else of a frame

    static constexpr double roboSpeed = 201;
    double driadaSpeed() const { return 0.95 * heroSpeed; }

    LayersManager layersManager;
    DefinitionsManager definitionsManager;
    LocationsManager locationsManager;
    Scenery scenery{layersManager};
    stage::Container* layerZoom;
    stage::Container* layerLevel;
    stage::Container* layerGui;
    stage::Container* layerPreloader;
    stage::Quad* screenWhiteOver;

private:
    bool acting_ = false;
};
