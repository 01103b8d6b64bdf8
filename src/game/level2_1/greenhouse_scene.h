#pragma once

#include "game/level2_1/scene.h"

// The middle floor. Its plan is in the station's scene.
namespace scene {

inline const std::vector<SceneThing> greenhouseThings = {
    {"walls", "level_2_bg", 0, 668},
    {"walls", "farm_glass_door", 533, 694},
    {"walls", "gaf_farm_door", 342, 812},

    {"flask", "gaf_farm_flask", 303, 870, playing},
    {"lift_over", "level2_over_lift", 0, 1104},
    {"acts", "gaf_tobrin_take_tomato", 1367, 948, hidden | once},

    {"front", "farm_glass_over", 694, 850},
    {"front", "farm_glass_top", 534, 697},
    {"front", "farm_sowing", 855, 1044},
    {"front", "farm_tomato", 1693, 1131},
};
/// Before the first robot.
inline const std::vector<SceneThing> greenhouseFront = {
    {"front", "farm_sowing_over", 885, 1130},
    {"front", "gaf_farm_water", 995, 1120, centred | hidden | playing, "water_1"},
    {"front", "gaf_farm_water", 1195, 1120, centred | hidden | playing, "water_2"},
    {"front", "gaf_farm_water", 1440, 1120, centred | hidden | playing, "water_3"},
    {"front", "gaf_farm_water", 1655, 1120, centred | hidden | playing, "water_4"},
    {"front", "farm_glass_wall", 725, 883},
    SceneThing{"consoles", "gaf_bubble_robo_gardener", 0, 0, hidden | once}.pivot(290, 374).scaled(0.7),
    SceneThing{"consoles", "gaf_bubble_lens", 0, 0, hidden | once}.pivot(290, 374).scaled(0.9),

    {"overground", "level2_over1", -67, 1144, quarter},
};

inline constexpr DoorPlan greenhouseDoor{
    "farm_door", 570, 280, 1, 20, 40, "floar2_tep_door_open", "floar2_tep_door_close"};
inline constexpr double glassBegins = 580;  ///< who stands to the right of it is behind the glass

/// Where a robot works.
struct Row {
    double left, right, y;
};
inline constexpr Row frontRow{950, 1840, 1120}, backRow{850, 1840, 935};

/// The hero walks about before the greenhouse, and in it when it's open.
inline constexpr stage::Rect landingFloor{7.5, 1084, 565, 200}, greenhouseFloor{550, 1084, 1300, 200};
inline constexpr double greenhouseFloorY = 1114;

inline constexpr ActionSpot doorLock{"door_lock", 200, 250, {610, 1000}, 280};
inline constexpr ActionSpot controlPanel{"control_panel", 150, 200, {650, 990}, 260};
inline constexpr ActionSpot tomato{"tomato", 200, 190, {1703, 1194}};
inline constexpr double insideBegins = 660;  ///< from there on he reaches what is in the greenhouse
inline constexpr stage::Point heroAtTomato{1642, 1149};

}  // namespace scene
