/*
 * Holds the tables from which the coast's day scene is built: clips and pictures with their layer,
 * position and first state, then the spots where actions sit and the points where hero and dryad
 * stand. Code finds a clip by its name without the gaf_ prefix, or by the name given last in its
 * entry, such as tin. The flags describe the start of the story. Coast later shows and hides
 * things by those names, so a name must change on both sides.
 */
#pragma once

#include "game/places/village/coastthings.h"

// What is on the coast by day, besides the land itself. The clips draw in the coordinates of the scene.
namespace coast {

// In the fisherman's room, or behind him.
inline const std::vector<SceneThing> people = {
    {"level_content_bg", "gaf_scene_coast_water", 0, 0, playing},
    {"level_content_bg", "gaf_scene_coast_rabbits", 0, 0, playing},
    {"level_content_bg", "gaf_scene_coast_fisherman_boat", 0, 0, playing},
    {"level_content_bg", "gaf_scene_coast_fisherman_prepares", 0, 0, hidden},
    {"level_content_bg", "gaf_scene_coast_tobrin_take_bucket", 0, 0, hidden},
};
// The fisherman still sits by his tin and rod rest here, while the rack, the fire and the fish are
// hidden until goFishing() shows them. The bonfire is both hidden and playing, so turning it
// visible is enough.
inline const std::vector<SceneThing> nearThings = {
    SceneThing{"level_content_bg", "scene_coast/fishman_house_door", 1574, 568, plain, "closed_door"}.from(atlas),
    SceneThing{"level_content_bg", "scene_coast/rack", 1220, 692, hidden, "rack"}.from(atlas),
    {"level_content_bg", "gaf_scene_coast_tobrin_take_fish", 0, 0, hidden},
    {"level_content_bg", "gaf_scene_coast_bonfire", 0, 0, hidden | playing},
    SceneThing{"level_content_bg", "scene_coast/rod_rest", 1164, 788, plain, "rod_rest"}.from(atlas),
    SceneThing{"level_content_bg", "scene_coast/fishermans_tin", 1268, 826, centred, "tin"}.from(atlas),
    {"level_content_bg", "gaf_scene_coast_fisherman"},
    {"level_content_bg", "gaf_scene_coast_fisherman_bank", 0, 0, hidden},
    {"level_content_bg", "gaf_scene_coast_fisherman_worms", 0, 0, hidden},
    {"level_content_bg", "gaf_scene_coast_fisherman_sets_off", 0, 0, hidden},
    {"level_content_bg", "gaf_scene_coast_fisherman_fishes", 0, 0, hidden},
    {"level_content_bg", "gaf_scene_coast_driada_magic_stone", 0, 0, hidden},
    {"level_content_bg", "gaf_scene_coast_tobrin_take_water", 0, 0, hidden},
    {"level_content_bg", "gaf_tobrin_try_open_door", 1317, 503, hidden, "try_door"},

    SceneThing{"layer_hero", "gaf_scene_coast_plants_2", 0, 0, playing}.standing(1110),

    {"level_content_og", "gaf_scene_coast_dragonfly_interactive_1", 0, 0, playing},
    {"level_content_og", "gaf_scene_coast_woodpeceker", 0, 0, playing},
    {"level_content_og", "gaf_scene_coast_owl", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_tobrin_think_about_pumpkin", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_fisherman_story_1", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_fisherman_story_2", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_fisherman_need_worms", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_fisherman_need_wait", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_fisherman_nice_catch_1", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_fisherman_nice_catch_2", 0, 0, hidden},

    SceneThing{"level_over", "scene_coast/sunbeams", 0, 100}.from(atlas),
    {"level_over", "gaf_scene_coast_layer0_particles_right", 0, 0, playing},
    {"level_over", "gaf_scene_coast_layer0_particles_left", 0, 0, playing},
    {"level_over", "gaf_scene_coast_layer0_dragonfly", 0, 0, playing},
};

inline constexpr ActionSpot toVillage{.name = "to_village",
                                      .width = 200,
                                      .height = 400,
                                      .at = {1900, 800},
                                      .reach = 250,
                                      .cursor = "transfer",
                                      .reachedFrom = stage::Point{1900, 900},
                                      .marker = stage::Point{1890, 985}};
// The hero talks from atFisherman, about 107 away from this point (94 across, 51 down), which is
// inside the reach of 150.
inline constexpr ActionSpot seatedFisherman{"ask_fisherman", 120, 150, {1238, 770}, 150};
/// On the path the hero would stand in front of him.
inline constexpr ActionSpot beforeFisherman{"before_fisherman", 130, 120, {1245, 870}, anywhere, "walk_left"};
inline constexpr ActionSpot busyFisherman{"fisherman_prepares", 100, 127, {1833, 658}};
// He is out on the lake, 603 to the left of the shore point in reachedFrom, far more than the
// reach of 200. So that point, shared with water, says where the hero can speak to him.
inline constexpr ActionSpot fishingFisherman{.name = "fisherman_fishes",
                                             .width = 162,
                                             .height = 166,
                                             .at = {246, 769},
                                             .reach = 200,
                                             .reachedFrom = stage::Point{849, 926}};
inline constexpr ActionSpot bucket{"bucket", 90, 90, {1712, 698}};
inline constexpr ActionSpot water{.name = "water",
                                  .width = 152,
                                  .height = 106,
                                  .at = {756, 923},
                                  .reach = 200,
                                  .reachedFrom = stage::Point{849, 926}};
// Shared by two actions, takeFish() and thinkOfPumpkin(), told apart by what the hero carries.
inline constexpr ActionSpot fish{"fish", 205, 105, {1322, 739}, 200};

inline constexpr stage::Point heroArrives{-69, 1040}, heroArrived{380, 1000};
// An offset, not a place: added to heroArrives it puts her at (-219, 990).
inline constexpr stage::Point driadaBehind{-150, -50};  // the hero
// Where the hero is swapped for a clip that draws him. The clips are fixed in the scene, so a
// point moved without its clip makes him jump at the swap.
inline constexpr stage::Point atFisherman{1144, 821}, atDoor{1592, 703}, atWater{857, 872}, atFish{1335, 775};
// The dryad is hidden here and the magic clip shown in her stead, so this point and that clip must
// match too.
inline constexpr stage::Point atStone{1416, 891};

}  // namespace coast
