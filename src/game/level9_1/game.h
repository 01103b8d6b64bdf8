#pragma once

#include "game/core/level.h"
#include "game/level9_1/objects/herbs.h"
#include "game/level9_1/scene.h"

#include <vector>

class Clearing;
class FlyingAnimalBg;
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
    Herbs herbs;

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
    /// Gives the pictures of a place their looks at night.
    void repaint(const Location& where, const std::vector<SceneThing>& things, const scene::Daylight& light);
    /// Stops what belongs to the day, lets the lights shine and puts the rest in the moonlight.
    static void changeForNight(const Location& where, const scene::NightChange& change);
    static std::shared_ptr<stage::Filter> moonlightOnHero();
    // What flies in a place.
    void addDayAnimals(Location& where);
    static void addFireflies(Location& where);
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
    std::vector<FlyingAnimalBg*> dayAnimals;
};
