/*
 * Builds a small level out of three floors with the machines of level4_2, for trying them without
 * the rest of the level. Game::init() makes hero and camera first, then the floors, and joins the
 * floors in a circle through their "next_floor" areas. goTo() shows one of them by entering it,
 * moving the hero there and setting the camera to the target that bears the floor's name. The
 * machines are members of their floor or made in its constructor, and are reached through the
 * actions registered there.
 */
#include "game/core/main.h"

#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/pathmap.h"
#include "game/core/actors/unidoor.h"
#include "game/core/gui/inventory.h"
#include "game/core/level.h"
#include "game/core/managers/camera.h"
#include "game/level4_2/objects/consoleselectmush.h"
#include "game/level4_2/objects/doorsensor.h"
#include "game/level4_2/objects/forest.h"
#include "game/level4_2/objects/greenhouse.h"
#include "game/level4_2/objects/lockercodehelpbig.h"
#include "game/level4_2/objects/lockers.h"

using stage::Point, stage::Story;

namespace {

/// One floor of the base with its machines and nothing else. "next_floor" leads to the next one.
struct Floor : Location {
    Floor(const std::string& name, double top, Point from, Point to, double cameraY)
        : Location(name), way({from, to}), cameraY(cameraY) {
        // What is passed on is a plain pointer, so the string has to live on. A deque doesn't move
        // its elements when one is appended, which keeps the earlier pointers good.
        addThings({{"level_content_bg", backgrounds.emplace_back(name + "_bg").c_str(), 0, top}});
        // The area to walk on reaches from 80 above the path to 120 below it; in the Barracks
        // that's from y 1670 to 1870.
        addFloor({{from.x, from.y - 80, to.x - from.x, 200}}, way)->name = "floor_" + name;
    }
    const PathMap way;
    const double cameraY;
    static inline std::deque<std::string> backgrounds;
};

struct Barracks : Floor {
    Barracks() : Floor("level_1", 1208, {60, 1750}, {1900, 1750}, 1320) {
        addThings({{"level_areas", "gaf_buble_card", 0, 0, look::hidden}});
        keepBesideHero("buble_card", {-275, -425});
        addAction({"lockers", 180, 140, {640, 1628}, 250}, [this] { return lockers->used(); });
        addAction({"poster", 80, 120, {1221, 1606}, 250}, [this]() -> Story {
            poster->setShown(true);
            co_return;
        });
        addAction({"card_reader", 100, 135, {500, 1764}, 450}, [this] { return useReader(); });
    }
    Story useReader() {
        if (!lockers->maskTaken()) {
            play(thought(clip("buble_card"), "bg3_card_buble"));
            co_return;
        }
        co_await reader.tobrinUseCard("tobrin_use_card_level1");
    }
    // These members are made after the Floor they're given and before the constructor's body, so
    // the actions above may use them.
    Lockers* lockers = make<Lockers>(*this);
    LockerCodeHelpBig* poster = make<LockerCodeHelpBig>(*this);
    DoorSensor reader{*this, {476, 1681}};
};

struct Farm : Floor {
    Farm() : Floor("level_2", 652, {60, 1102}, {1900, 1102}, 930) {
        // The last function decides whether the bed can be used: only while something ripe is
        // there.
        addAction(
            {"mushrooms", 300, 150, {1500, 1080}, 300}, [this] { return pick(); },
            [this] { return greenhouse.ripe().has_value(); });
    }
    Story pick() {
        co_await walkTo(Greenhouse::heroAtBed, way);
        co_await greenhouse.pick();
    }
    Greenhouse greenhouse{*this, [this] { return hero->x > 740; }};
};

struct Factory : Floor {
    explicit Factory(Camera& camera) : Floor("level_0", 1860, {60, 2800}, {1900, 2800}, 2373) {
        addThings({SceneThing{"level_content_bg", "gaf_glass_door", 464, 2680}.pivot(275, 200)});
        // True from just over 164 to just under 764, and only if here() holds.
        const auto near = [this] { return here() && std::abs(hero->x - 464) < 300; };
        // Frames 1 to 31 open the door and the same ones backwards close it. near is a local of
        // the constructor, so the second lambda takes a copy.
        make<UniDoor>(clip("glass_door"), UniDoor::Way{1, 31, near, "bg4_glass_door_open"},
                      UniDoor::Way{31, 1, [near] { return !near(); }, "bg4_glass_door_close"});
        auto* panel = make<ConsoleSelectMush>(*this, [this](Mushroom chosen) {
            // The state "thrown" lets a test see which mushroom went in.
            level().signals.setState("thrown", nameOf(chosen));
            level().inventory->removeItem(itemOf(chosen));
        });
        addAction({"conveyor", 250, 200, {1640, 2672}, 300}, [panel]() -> Story {
            panel->setShown(true);
            co_return;
        });
        auto* forest = make<Forest>(camera, GlobalParametrs::AUDIO_G_LEVEL_MUSIC);
        forest->addDuck();
        addAction({"blue_portal", 100, 200, {1850, 2700}, 400}, [forest] { return forest->visit(); });
    }
};

class Game : public BasicLevel {
public:
    Game()
        : BasicLevel("level4_2",
                     {.locationSounds = {"forest_scene_sounds"}, .gafBundles = {"gaf_main", "gaf_level_forest"}}) {}

private:
    void init() override {
        BasicLevel::init();
        addHero({300, 1690});
        camera = make<Camera>(layerLevel, 0, 0, 1920, 2913);
        floors = {make<Barracks>(), make<Farm>(), make<Factory>(*camera)};
        for (Floor* floor : floors) camera->addTarget(floor->name, 960, floor->cameraY);
        // With three floors n runs 0, 1, 2 and leads to 1, 2, 0.
        for (std::size_t n = 0; n < floors.size(); ++n)
            floors[n]->addAction({"next_floor", 100, 200, {60, floors[n]->way.wayPoints()[0].at.y - 60}},
                                 [this, n] { return goTo(*floors[(n + 1) % floors.size()]); });
        act(goTo(*floors.front()));
        levelStarting();
    }
    Story goTo(Floor& floor) {
        floor.enter();
        hero->setPosition(300, floor.way.wayPoints()[0].at.y - 60);
        camera->setToTarget(floor.name);
        co_return;
    }
    std::vector<Floor*> floors;
};

}  // namespace

LEVEL_MODULE(Game)
