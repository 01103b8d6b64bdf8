/*
 * Holds the places, sizes and paths of the night meadow as plain data, which the level's Game
 * reads while it builds the scene and runs its stories. The things come in two lists because the
 * dots and the dryad's flowers are added between them. Positions share one coordinate system, with
 * x growing to the right and y downwards.
 */
#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"

// Where everything in the meadow at the waterfall is by night.
namespace scene {

using namespace look;

inline constexpr double width = 2020, height = 1180;
inline constexpr std::uint32_t nightSky = 0x147D9C;

// Things are found again by name: the last entry is given the name "butterfly", under which
// butterflyLife() asks for its clip.
inline const std::vector<SceneThing> things = {
    {"level_bg_2", "layer_2_bg_left"},
    {"level_bg_2", "layer_2_bg_right", 1240},
    {"level_bg_2", "gaf_waterfall_bot", 1500, 0, playing},
    SceneThing{"level_bg_2", "gaf_waterfall_smoke_bot", 1440, 620, playing}.scaled(4),
    SceneThing{"level_bg_2", "gaf_waterfall_smoke_top", 1480, -160, playing}.scaled(4),
    {"level_bg_2", "stone1", 1500, 870, centred},
    {"level_bg_2", "stone2", 1640, 890, centred},

    {"level_content_bg", "layer_1_bg"},
    {"level_content_bg", "gaf_night_butterflys", 120, 260, playing},
    {"level_content_bg", "gaf_circles_center_loop", 700, 0, playing},
    {"level_content_bg", "gaf_magic_ball_loop", 1050, 360, playing},
    {"level_content_bg", "gaf_teleport_stone_loop", 1590, 808, playing},
    {"level_content_bg", "gaf_golem_particles", 1640, 720, playing},
    {"level_content_bg", "gaf_butterflie1_interactive", 855, 494, plain, "butterfly"},
};
// The dots on the flowers and those that grow around the dryad lie below these.
inline const std::vector<SceneThing> beforeTheFlowers = {
    {"level_content_bg", "gaf_driada_teleport", 900, 560, once},
    {"level_content_bg", "gaf_driada_cast", 1290, 560, hidden | once},

    {"level_over", "gaf_layer0_plants1", 0, 870, playing},
    {"level_over", "gaf_layer0_plants2", 1420, 870, playing},
    {"level_over", "layer_over_left", 0, 0},
    {"level_over", "layer_over_right", 1530, 940},
    {"level_over", "gaf_layer1_particles1", 0, 0, playing},
    {"level_over", "gaf_layer1_particles2", 960, 0, playing},
    {"level_over", "gaf_layer1_particles3", 0, 800, playing},
};

// The points run from left to right. The dryad's way has its own points, a little higher up: it
// begins at y 965, the hero's at 980.
inline const PathMap heroWay(
    {{67, 980}, {296, 977}, {507, 978}, {691, 985}, {813, 1002}, {954, 1017}, {1260, 1023}, {1481, 1014}, {1627, 998}});
inline const PathMap dryadWay(
    {{52, 965}, {325, 958}, {525, 952}, {690, 952}, {826, 959}, {979, 986}, {1215, 1002}, {1450, 1005}, {1609, 968}});
inline const std::vector<stage::Rect> floor = {{226.5, 841, 1567, 200}};

// The spot lies beyond the end of the hero's way: from the last point, {1627, 998}, it is 111
// across and 152 up, about 188 in a straight line and so less than the reach of 280.
inline constexpr ActionSpot stones{
    .name = "stones", .width = 90, .height = 200, .at = {1738, 846}, .reach = 280, .marker = stage::Point{1758, 905}};
inline constexpr ActionSpot exit{.name = "exit",
                                 .width = 168,
                                 .height = 619,
                                 .at = {84, 735},
                                 .cursor = "exit_left",
                                 .marker = stage::Point{84, 930}};
inline constexpr double exitLeft = -50, exitRight = 350;  ///< x of the hero from where he can leave

// They arrive 72 apart with the dryad on the right, which is why arrive() turns him right and her
// left.
inline constexpr stage::Point heroArrives{1198, 949}, dryadArrives{1270, 953}, dryadCasts{1567, 909};
inline constexpr double outside = -100;  ///< x
inline constexpr stage::Point butterfly{1295, 824};
// From where the hero arrives it is 97 across and 125 up to the butterfly, about 158, so it stays
// seated until he comes a little nearer.
inline constexpr double butterflyIsShy = 150;

inline const std::vector<EraseAreaInfo> notebookPage = {{-42, 47, "light"}};

}  // namespace scene
