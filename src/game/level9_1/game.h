#pragma once

#include "game/core/level.h"
#include "game/level9_1/objects/herbs.h"
#include "game/level9_1/scene.h"

#include <initializer_list>

class Clearing;
class NotebookSheets;
class OwlTree;
class TreeFront;
class TreeHouse;

/// The man of the forest lies ill in his tree house behind the bridge. When he has had the right tea it becomes night,
/// and only then the key to his back door can be found.
class Game : public BasicLevel {
public:
    Game();

    enum class Place { ground, cap, bridge, house, path, branch };
    Place place = Place::ground;
    bool isAt(Place where) const { return place == where; }

    bool night = false;
    bool hasBundle = false;
    Herbs herbs;

    /// Along the way, and from there to the point itself.
    stage::Wait walkOn(const PathMap& way, stage::Point to);
    /// The hero's in a clip, from which he comes out elsewhere. The sound is called as the clip.
    stage::Story travel(Location& where, std::string clipName, stage::Point to, double seconds);
    void addPatch(Location& where, const scene::Patch& patch, Place heroIn);

    // The screen and the sounds.
    stage::Story darken();
    stage::Story lighten();
    stage::Story goToOwlTree();
    stage::Story goToClearing();
    /// Behind the black cover.
    stage::Story nightFalls();
    /// A filter for whoever is out in the moonlight.
    static std::shared_ptr<stage::Filter> moonlight(double strength);
    static void putInMoonlight(const Location& where, std::initializer_list<const char*> things, double strength);
    /// Gives the pictures of a place their looks at night.
    void repaint(const Location& where, const std::vector<SceneThing>& things, const scene::Daylight& light);
    /// The level's music, which isn't heard in the tree house.
    void fadeMusic(double volume);

    NotebookSheets* sheets;
    Clearing* clearing;
    TreeFront* front;
    TreeHouse* house;
    OwlTree* owlTree;
    using BasicLevel::camera;
    using BasicLevel::parallax;

private:
    void init() override;
    void cheat(int key) override;
    stage::Story pick(Location& where, const scene::Patch& patch);

    SingleSound* musicNight;
};
