/*
 * Keeps the places and pictures of the level as plain data, apart from the code that uses them.
 * Game::init() adds the lists of things one after the other and puts storm clouds and fog in
 * between, which is why they are separate lists. The bridge, the floor and the spots steer the
 * hero; the points for dust and lightning are copied into the game, which takes them out and puts
 * them back as it goes.
 */
#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"

// Where everything at the bridge over the clouds is. The clips draw in the coordinates of the scene.
namespace scene {

using namespace look;

// Also the bounds given to the camera.
inline constexpr double width = 1920, height = 1180;
inline constexpr stage::Point view{960, 640};

// The light has its pivot inside the clip, so that strike() can put it over a strike by setting x
// alone.
inline const std::vector<SceneThing> sky = {
    {"level_bg_3", "layer_3_bg"},
    {"level_bg_3", "gaf_stars", 0, 0, playing},
    SceneThing{"level_bg_3", "earth_overlay", 1300, 440, centred}.scaled(2),
    SceneThing{"level_bg_3", "gaf_storm_light", 0, 450, hidden}.pivot(900, 550),
};
// The owl stays hidden until wakeDryad() shows it. The tree is added to the same layer after it.
inline const std::vector<SceneThing> clouds = {
    {"level_bg_2", "layer_2_bg"},
    {"level_bg_2", "gaf_rain_far", 0, 0, playing},
    {"level_content_bg", "gaf_owl_back", 0, 0, hidden},
};
// Fog drifts behind these.
inline const std::vector<SceneThing> tree = {
    {"level_content_bg", "layer_1_tree"},
    {"level_content_bg", "gaf_blossoms", 0, 0, playing},
    {"level_content_bg", "gaf_capsule_button", 0, 0, playing},
    {"level_content_bg", "gaf_bridge"},
    {"level_content_bg", "gaf_bridge_dust_1", 0, 0, hidden},
    {"level_content_bg", "gaf_bridge_dust_2", 0, 0, hidden},
    {"level_content_bg", "gaf_bridge_dust_3", 0, 0, hidden},
    {"level_content_bg", "gaf_capsule", 0, 0, once},
    {"level_content_bg", "gaf_tobrin_go_up", 0, 0, hidden | once},

    {"level_content_og", "gaf_bridge_over"},
};
// And before those, behind these.
inline const std::vector<SceneThing> front = {
    {"level_content_og", "fog_big", 0, 930, quarter},
    {"level_content_og", "layer_over_bush_left", -60, 920, quarter},
    {"level_content_og", "layer_over_bush_right", 1058, 900, quarter},
    {"level_content_og", "gaf_wind", 0, 0, playing},
    {"level_over", "gaf_rain_near", 0, 0, playing},
};
/// Over all, at the screen's corner.
inline const std::vector<SceneThing> flight = {{"flight", "gaf_flight", 0, 100, hidden | once}};

// From left to right, climbing from y 1003 to 764.
inline const PathMap bridge({{222, 997},
                             {330, 1003},
                             {386, 1002},
                             {442, 1001},
                             {506, 991},
                             {574, 979},
                             {651, 969},
                             {710, 960},
                             {770, 944},
                             {832, 920},
                             {881, 897},
                             {926, 870},
                             {997, 828},
                             {1075, 792},
                             {1145, 764}});
// The two overlap between x 850 and 925, so there's no gap where the bridge turns upward.
inline const std::vector<stage::Rect> floor = {{175, 880, 750, 200}, {850, 730, 300, 200}};

// The puzzle's panel opens out of the same point; blockpuzzle.cpp has its own copy of it, so both
// have to change together.
inline constexpr ActionSpot capsule{.name = "capsule_button",
                                    .width = 100,
                                    .height = 100,
                                    .at = {1113, 724},
                                    .reach = 200,
                                    .marker = stage::Point{1320, 620}};
// Its middle is at (1320, 640) in the scene: 1113 + 207 and 724 - 84.
inline constexpr stage::Rect capsuleFlower{207, -84, 200, 330};  ///< seen from there, around its middle
inline constexpr stage::Point heroAtStart{224, 941}, heroAtCapsule{1147, 734};

// All lie between `dustFrom` and `dustTo` of story.cpp, the stretch on which the hero's steps
// loosen dust.
inline const std::vector<stage::Point> dust = {{305, 1008}, {349, 1004}, {391, 1007}, {432, 1007}, {475, 1007},
                                               {513, 1007}, {552, 1001}, {595, 997},  {635, 981},  {668, 981},
                                               {698, 971},  {736, 964},  {775, 951},  {811, 940},  {840, 926}};
// Each should be there only once: a place in use is taken out of the game's copy to keep a second
// strike away from it.
inline const std::vector<stage::Point> lightning = {
    {196, 814},  {445, 831},  {281, 715},  {142, 641},  {483, 698},  {628, 796},  {760, 682},  {926, 781},
    {1178, 812}, {1533, 825}, {1774, 700}, {1582, 746}, {1414, 691}, {1635, 685}, {2009, 615}, {1986, 758}};

// It limits only the light, not the cloud: for a strike at x 1774 the light stays at 1050, for one
// at 760 it goes to 760.
inline constexpr double openSkyTo = 1050;  ///< x, beyond it is the tree

inline const std::vector<EraseAreaInfo> notebookPage = {{28, -31, "runa_light"}};

}  // namespace scene
