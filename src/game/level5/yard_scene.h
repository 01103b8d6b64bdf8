/*
 * Holds the layout of the yard as constants: lists of pictures, fog, the floor, the spots to tap
 * and the points where the hero and the robot stop. Yard adds the three lists in turn with fog,
 * fish and the magnet between them, so the list an entry is in decides what moves in front of it.
 * Yard finds its clips by the names "platform_call", "button" and "pipe" given here, so they must
 * stay the same in both places.
 */
#pragma once

#include "game/ambient/levelfog.h"
#include "game/core/actors/pathmap.h"
#include "game/core/gui/notebooksheets.h"
#include "game/core/level.h"

// Where everything in the crane yard is. The clips draw in the coordinates of the scene.
namespace yard {

using namespace look;

// Fog drifts and fish jump in front of these.
inline const std::vector<SceneThing> farYard = {
    {"level_content_bg", "scene_left_layer_3"},
    {"level_content_bg", "scene_left_layer_2"},
};
// The magnet runs in front of these, along the back of its beam.
inline const std::vector<SceneThing> nearYard = {
    {"level_content_bg", "scene_left_layer_1_left"},
    {"level_content_bg", "scene_left_layer_1_right", 1340, 380},
    {"level_content_bg", "gaf_bg1_layer2_particles_mushrooms", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_layer2_small_particles", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_flyes", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_water_lines", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_platform_call", 0, 0, hidden, "platform_call"},
    {"level_content_bg", "gaf_bg1_moto_display_error", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_smoke", 0, 0, playing},
    {"level_content_bg", "scene_left/crane_balka2", 0, 10},
};
constexpr double pipeFoot = 630;  // the hero goes in behind its near wall, the robot before it
inline const std::vector<SceneThing> frontOfYard = {
    {"level_content_bg", "scene_left/crane_balka1", 0, 72},
    {"level_content_bg", "gaf_bg1_tobrin_press_red_button", 0, 0, plain, "button"},
    SceneThing{"layer_hero", "gaf_bg1_robo_tobrin_go_in_pipe", 0, 0, plain, "pipe"}.standing(pipeFoot),

    {"level_over", "scene_left/layer_over_left", 0, 0, quarter},
    {"level_over", "scene_left/layer_over_right", 1470, 0, quarter},
    {"level_over", "gaf_bg1_layer1_particles_left", 0, 0, playing},
    {"level_over", "gaf_bg1_layer1_particles_right", 0, 0, playing},
};

// Stands above the two fogs because they are built from it, and these variables are initialised in
// the order of their definition.
inline const std::vector<std::string> fogImages{"scene_left/layer_over_fog1", "scene_left/layer_over_fog2",
                                                "scene_left/layer_over_fog3"};
inline const LevelFogData farFog{fogImages, 3, -400, 2520, true, 650, 650, 0.23, 0.43, 1, false, 100};
inline const LevelFogData nearFog{fogImages, 3, -400, 2520, true, 1100, 1100, 0.35, 0.65, 1, false, 100};

inline const PathMap quay({{28, 880}, {437, 879}, {673, 885}});
// Reaches to x 694, just past the 692 where the hero stops at the button.
inline const std::vector<stage::Rect> quayFloor = {{0, 763, 694, 200}};

inline constexpr ActionSpot button{"button", 95, 150, {742, 833}, 200};
inline constexpr ActionSpot platform{"platform", 202, 300, {229, 758}, 300};

// In each pair the robot is to the left of the hero, so he follows on the way to the right: 72
// behind outside, 71 on the quay.
inline constexpr stage::Point heroOutside{-155, 815}, heroOnQuay{158, 820};
inline constexpr stage::Point robotOutside{-227, 733}, robotOnQuay{87, 729};
inline constexpr stage::Point heroAtButton{692, 837};
inline constexpr stage::Point heroBoards{284, 849}, robotBoards{173, 735};
// With heroBoards this gives the line of the ride, 1445 to the right and 243 up. Moving either
// point moves the path of the hidden hero too.
inline constexpr stage::Point heroLands{1729, 606}, robotLands{1541, 552};
inline constexpr stage::Point heroAtPipe{1788, 562}, robotAtPipe{1730, 518};

inline const NotebookSheets::Sheet notebookSheet{"bg1/notebook_bg", {{-108, -190, "bg1/pic1"}, {164, -60, "bg1/pic2"}}};
}  // namespace yard
