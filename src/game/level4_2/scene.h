/*
 * Places the things of the base by constants: lists of clips and images for the layers, spots to
 * touch, rooms and the points where hero and robots stand. Coordinates run from the top left, with
 * y growing downwards, so the laboratory has the lowest numbers and the factory the highest. Some
 * values are offsets instead, from the hero or the lift. Many belong together: if a door moves,
 * its reader, the rooms beside it and the points near it have to follow.
 */
#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/gui/liftconsole.h"
#include "game/core/level.h"

// Where everything in the base is. Its four floors lie one above the other in one scene, and the clips are mostly drawn
// in its coordinates. What stands among the actors is told by the height of its foot.
namespace scene {

using namespace look;

inline constexpr stage::Rect base{0, 0, 1920, 2913};

/// What is seen of the base where it's dark.
inline constexpr double unlitScale = 4.25;
// One picture, "unlit", used five times, so each copy needs a name of its own. The names count up
// from the factory at 0, while the list runs from the top down. The dark of a Veil uses the same
// picture and scale, so a new scale changes both.
inline const std::vector<SceneThing> unlit = {
    SceneThing{"level_content_bg", "unlit", 0, -74, plain, "unlit_3"}.scaled(unlitScale),
    SceneThing{"level_content_bg", "unlit", 0, 576, plain, "unlit_2"}.scaled(unlitScale),
    SceneThing{"level_content_bg", "unlit", 0, 1208, plain, "unlit_1"}.scaled(unlitScale),
    SceneThing{"level_content_bg", "unlit", 0, 1860, plain, "unlit_0"}.scaled(unlitScale),
    SceneThing{"level_content_bg", "unlit", 0, 2300, plain, "unlit_ground"}.scaled(unlitScale),
};
inline constexpr stage::Point glassPivot{275, 200};
// For a hero at (461, 2836) the card's bubble lies at (461 - 275, 2836 - 425) = (186, 2411), to
// his left and above him.
inline constexpr stage::Point thoughtOfCard{-275, -425}, thoughtOfMask{-270, -415};  // from the hero

// The lift joins the floors at their left end.

struct FloorPlan {
    // Also what the camera is sent to: Forest::visit returns to "level_0" unless told otherwise.
    const char* name;
    double cameraY;
    stage::Point lift;
};
inline constexpr FloorPlan factory{"level_0", 2400, {84, 2607}};
inline constexpr FloorPlan barracks{"level_1", 1320, {84, 1575}};
inline constexpr FloorPlan farm{"level_2", 930, {92, 935}};
// The cameras aren't evenly spaced (2400, 1320, 930, 540) and the lift's x differs a little
// between floors, so both have to be read from the plan, not worked out from a floor's number.
inline constexpr FloorPlan laboratory{"level_3", 540, {86, 363}};

// Seen from the lift.
inline constexpr ActionSpot liftPanel{"lift_panel", 100, 100, {40, 40}};
inline const LiftConsoleData liftConsole{0, {240, -160}, {40, 35}, "lift/console_"};
// Added to the `lift` of a floor. In the barracks, at (84, 1575), the hero stands at (344, 1670)
// and the entrance is at (259, 1675), inside barracksHall.
inline constexpr stage::Point heroInLift{260, 95}, robotInLift{100, 20}, liftEntrance{175, 100};

// Left of the picture, which begins at x 0, at the height of the barracks. `outside` further down
// is on the other side, beyond the right edge.
inline constexpr stage::Point heroOutside{-150, 1690}, robotOutside{-250, 1625};

// The factory.

inline const std::vector<SceneThing> factoryThings = {
    {"level_content_bg", "level_0_bg", 0, 1860},
    {"level_content_bg", "gaf_factory_glass", 0, 0, playing},
    {"level_content_bg", "gaf_factory_fan", 0, 0, playing},
    {"level_content_bg", "gaf_factory_green_light_dot", 0, 0, playing},
    {"level_content_bg", "gaf_conveyor_left_green", 0, 0, playing},
    {"level_content_bg", "gaf_conveyor_left_violet", 0, 0, hidden},
    {"level_content_bg", "gaf_conveyor_left_brown", 0, 0, hidden},
    {"level_content_bg", "gaf_conveyor_left_blue", 0, 0, hidden},
    {"level_content_bg", "level_0/factory_light1", 375, 2050, quarter, "light_1"},
    {"level_content_bg", "level_0/door_part2", 530, 2560},
    SceneThing{"level_content_bg", "gaf_glass_door", 464, 2680}.pivot(glassPivot.x, glassPivot.y),
    {"level_content_bg", "gaf_portal_blue", 0, 0, playing},
    {"level_content_bg", "gaf_firewood_fly", 0, 0, playing},
    {"level_content_bg", "gaf_display_atom", 0, 0, playing},
    {"level_content_bg", "gaf_display_factory_fail", 0, 0, hidden},

    SceneThing{"layer_hero", "gaf_robo_take_barrel"}.standing(2867),
    SceneThing{"layer_hero", "gaf_tobrin_use_card_glass_door", 0, 0, hidden}.standing(2896),
    SceneThing{"layer_hero", "gaf_tobrin_in_portal", 0, 0, hidden}.standing(2767),
    SceneThing{"layer_hero", "gaf_tobrin_throw_mushroom_violet", 0, 0, hidden}.standing(2801),
    SceneThing{"layer_hero", "gaf_tobrin_throw_mushroom_brown", 0, 0, hidden}.standing(2801),
    SceneThing{"layer_hero", "gaf_tobrin_throw_mushroom_blue", 0, 0, hidden}.standing(2801),

    {"level_content_og", "level_0/factory_light2", 1125, 2275, quarter | centred, "light_2"},
    {"level_content_og", "level_0/door_part1", 383, 2400},
    {"level_content_og", "level_0/level_0_layer1_bot", 0, 2793, quarter},
    {"level_content_og", "level_0/level_0_layer1_bot2", 1800, 1860, quarter},
    {"level_content_og", "level_0/leve0_shadow", 0, 1860, quarter},
    {"level_content_og", "gaf_level0_layer1_anim", 0, 0, playing},
    {"level_areas", "gaf_buble_card", 0, 0, hidden},
};
// The hall reaches from x 6 to 438 and the room begins at 435, so they overlap by 3 at the glass
// door. Both go from y 2710 to 2910, and factoryLine has to stay between these.
inline constexpr stage::Rect factoryHall{6, 2710, 432, 200}, factoryRoom{435, 2710, 1403, 200};
inline constexpr double factoryLine = 2780;
// The same place as "gaf_glass_door" in factoryThings, which has to move with it.
inline constexpr stage::Point glassDoor{464, 2680};
// The first is a distance, the second an x, 60 to the right of the door.
inline constexpr double glassDoorReach = 300, behindGlassDoor = 524;

inline constexpr ActionSpot glassDoorReader{"glass_door_reader", 75, 135, {515, 2800}, 450};
// A rectangle from its top left corner, unlike a spot, which lies around its middle. It covers x
// 400 to 520 and the reader 477.5 to 552.5, so the two overlap.
inline constexpr stage::Rect glassDoorItself{400, 2510, 120, 360};  ///< leads to the reader, too
inline constexpr ActionSpot barrel{"barrel", 120, 200, {91, 2787}, 350};
inline constexpr ActionSpot bluePortal{"blue_portal", 160, 216, {1874, 2664}, 400};
inline constexpr ActionSpot funnel{
    "funnel", 250, 320, {1640, 2612}, 300, "hand", stage::Point{1640, 2672}, stage::Point{1660, 2500}};

// Clips placed at (0, 0) show the hero where he is drawn in them, so a changed point can show as a
// jump when such a clip takes his place.
inline constexpr stage::Point heroAtGlassDoor{461, 2836}, heroFromGlassDoor{345, 2782};
inline constexpr stage::Point heroAwaitsBarrel{372, 2804}, robotAtBarrel{314, 2740}, robotWithBarrel{264, 2740};
// `fromFunnel` is an offset: from `heroAtFunnel` it leads to (963, 2771), still inside
// factoryRoom.
inline constexpr stage::Point heroAtPortal{1835, 2707}, heroAtFunnel{1663, 2741}, fromFunnel{-700, 30};

// The barracks, with the lockers room before them.

inline const std::vector<SceneThing> barracksThings = {
    {"level_content_bg", "level_1_bg", 0, 1208},
    {"level_content_bg", "gaf_door_enter", 0, 0},
    {"level_content_bg", "gaf_door_blue", 0, 0},
    {"level_content_bg", "gaf_tv_earth_moon", 0, 0, playing},
    {"level_content_bg", "gaf_door_blue_massive", 0, 0},
    {"level_content_bg", "gaf_zliden2_falls_asleep", 0, 0, hidden},
    {"level_content_bg", "gaf_zliden2_no_sleep", 0, 0, playing},
    {"level_content_bg", "gaf_zlidni_alarm", 0, 0},
    {"level_content_bg", "gaf_zliden2_zzz", 0, 0, hidden},

    SceneThing{"layer_hero", "gaf_tobrin_throws_out_mushrooms", 1550, 1471}.standing(224),

    {"level_content_og", "level_1/bg3_door1_over", 369, 1348},
    {"level_content_og", "level_1/bg3_door2_over", 759, 1348},
    {"level_content_og", "gaf_light_particles_level1", 0, 0, playing},
    {"level_content_og", "gaf_level1_layer1_anim", 0, 0, playing},
    {"level_content_og", "level_1/bg3_door_exit_over", 1899, 1348},
    {"level_content_og", "gaf_zliden2_buble", 0, 0, hidden},

    {"lift_over", "level_1/lift_over", 60, 1752},
    {"level_areas", "gaf_buble_card", 0, 0, hidden},
    {"level_areas", "gaf_buble_exit", 0, 0, hidden},
};
inline constexpr stage::Point barracksLamp{1360, 1240};
// The rooms share their edges, at x 365 and 935, without a gap. All three go from y 1650 to 1850,
// and the lines below must stay within that.
inline constexpr stage::Rect barracksHall{-5, 1650, 370, 200}, lockersRoom{365, 1650, 570, 200},
    sleepingRoom{935, 1650, 900, 200};
inline constexpr double barracksHallLine = 1670, lockersLine = 1690, sleepingRoomLine = 1710;
// These are wider than the rooms to walk in: the hall is dark up to x 530, though its floor ends
// at 365. The last two overlap by 3, from 920 to 923, which leaves no lit seam. A Veil divides the
// size by unlitScale for its mask, so 530 becomes about 125.
inline constexpr stage::Rect darkBarracksHall{0, 1208, 530, 679}, darkLockersRoom{530, 1208, 393, 659},
    darkSleepingRoom{920, 1208, 1100, 659};
// An x inside lockersRoom, 113 before sleepingRoom begins at 935.
inline constexpr double sleepingRoomDoor = 822, sleepingRoomDoorReach = 300;

inline constexpr ActionSpot lockersReader{"lockers_reader", 100, 135, {500, 1764}, 450};
inline constexpr stage::Rect lockersDoor{364, 1397, 122, 350};  ///< leads to the reader, too
// Not the middle of the spot to touch, which lies 24 further right and 83 lower.
inline constexpr stage::Point lockersReaderOnWall{476, 1681};
// Around the point where lockers.cpp hangs the small wall. Three columns of 217 and three rows of
// 164 at scale 0.26 make about 169 by 128, which fits into 180 by 140.
inline constexpr ActionSpot lockers{"lockers", 180, 140, {640, 1628}, 251};
// The same point as `onWall` in lockercodehelpbig.cpp, from which the big poster grows; they have
// to move together.
inline constexpr ActionSpot poster{"poster", 80, 120, {1221, 1606}, 250};
inline constexpr ActionSpot exit{"exit", 200, 400, {1930, 1600}, 400, "exit"};
// Covers the same place as `exit`; just the name and the missing "exit" at the end differ, so a
// change of one belongs in both.
inline constexpr ActionSpot exitShut{"exit_shut", 200, 400, {1930, 1600}, 400};

inline constexpr stage::Point heroThrowsOut{1789, 1635};
// Both are x values beyond the picture, which ends at 1920, and beyond the spot of the exit, which
// ends at 2030.
inline constexpr double outside = 2150, farOutside = 2300;

// The farm, with a hatch above the barracks.

inline const std::vector<SceneThing> farmThings = {
    {"level_content_bg", "level_2_bg", 0, 652},
    {"level_content_bg", "gaf_branch_particles", 0, 0, playing},
    {"level_content_bg", "gaf_robosaw_work", 0, 0, playing},
    {"level_content_bg", "gaf_no_mushrooms_display", 0, 0, playing},

    SceneThing{"layer_hero", "gaf_robo_throws_barrel", 0, 0, hidden}.standing(1120),
    SceneThing{"layer_hero", "gaf_tobrin_scary_robosaw", 0, 0, hidden}.standing(1090),
    SceneThing{"layer_hero", "gaf_robo_tobrin_open_hole"}.standing(1090),
    SceneThing{"layer_hero", "gaf_tobrin_look_in_hole", 0, 0, hidden}.standing(1095),
    SceneThing{"layer_hero", "gaf_tobrin_use_brown_mushroom", 0, 0, hidden}.standing(1095),
    SceneThing{"layer_hero", "gaf_robo_tobrin_in_hole", 0, 0, hidden}.standing(1090),
    SceneThing{"layer_hero", "gaf_tobrin_in_hole_take_card", 0, 0, hidden}.standing(1095),

    {"level_content_og", "farm_sowing", 740, 1040},
    {"level_content_og", "gaf_light_particles_level2", 0, 0, playing, "particles_1"},
    {"level_content_og", "gaf_light_particles_level2", 560, 0, playing, "particles_2"},
    {"level_content_og", "gaf_buble_tobrin_scary_robosaw", 475, 644, hidden},
    {"level_content_og", "level_2/bg2_door_over", 695, 716},
    {"level_content_og", "gaf_level2_layer1_anim", 0, 0, playing},

    {"lift_over", "level_2/lift_over", 60, 1114},
};
// Apart from farmThings, so the caller decides when the glass joins its layer, where the mushrooms
// and the water of the greenhouse are, too.
inline const std::vector<SceneThing> farmGlass = {{"level_content_og", "farm_glass", 726, 675}};
inline constexpr stage::Point farmLamps[] = {{1134, 652}, {1697, 652}};
inline constexpr stage::Rect farmFloor{55, 1000, 1800, 200};
/// Under the hero's feet.
inline const PathMap farmWay({{-74, 1102}, {995, 1102}, {1045, 1130}, {1199, 1130}, {1248, 1102}, {2052, 1102}});
// Ends at y 649 + 559 = 1208, where the wall of the barracks begins.
inline constexpr stage::Rect darkFarm{0, 649, 2030, 559};
// All x values. `heroNearsSaw` at 760 is past them, `heroFearsSaw` at 731 is 4 short of sawReach,
// and `heroBacksOff` at 670 lies before all three.
inline constexpr double farmBegins = 740, sawReach = 735, alarmLine = 720;

inline constexpr ActionSpot hatch{"hatch", 170, 86, {1083, 1077}, 250};
inline constexpr ActionSpot bed{"bed", 300, 150, {1500, 1080}, 300};
// Reaches from x 700 to 1300 and from y 1000 to 1200, so it covers the whole spot of the hatch.
inline constexpr ActionSpot wayOut{"way_out", 600,    200, {1000, 1100},
                                   anywhere,  "exit", {},  stage::Point{1083, 1185}};  ///< out of the hatch
// Below the farm: y 1340 is in the barracks, nearly under the hatch at x 1083.
inline constexpr ActionSpot guard{
    .name = "guard", .width = 200, .height = 150, .at = {1065, 1340}, .marker = stage::Point{1065, 1305}};
// Takes size and place from `guard`, so the two can't drift apart when one is moved.
inline constexpr ActionSpot wishfulGuard{"wishful_guard", guard.width, guard.height, guard.at, anywhere, "default"};

inline constexpr stage::Point robotWaits{621, 953}, heroHearsAlarm{655, 1042};
inline constexpr stage::Point heroNearsSaw{760, 1030}, heroFearsSaw{731, 1030}, heroBacksOff{670, 1042};
inline constexpr stage::Point heroWatchesThrow{905, 1088}, robotThrows{810, 992};
inline constexpr stage::Point heroOpensHatch{986, 1031}, robotOpensHatch{950, 981}, heroLooksDown{1009, 1035};
inline constexpr stage::Point heroClimbsDown{963, 1027}, robotHoldsHero{787, 952};

// What only the magnifier shows.
inline constexpr SceneThing butterfly =
    SceneThing{"level_content_bg", "gaf_spirit_butterly", 594, 946, playing}.pivot(275, 200);
inline constexpr double butterflySize = 150;

// Counted from a point within the page, as the negative values show: two columns, near x -110 and
// 163, and three rows, the last with one picture.
inline const std::vector<EraseAreaInfo> notebookPage = {
    {-111, -216, "pic1"}, {164, -217, "pic2"}, {-110, 34, "pic3"}, {161, 32, "pic4"}, {-110, 295, "pic5"}};

// The laboratory.

inline const std::vector<SceneThing> laboratoryThings = {
    {"level_content_bg", "level_3_bg"},
    {"level_content_bg", "gaf_flask_2_3_4_5", 0, 0, playing},
    {"level_content_bg", "gaf_flask_green", 0, 0, playing},
    {"level_content_bg", "gaf_flask_violet", 0, 0, hidden},
    {"level_content_bg", "gaf_flask_brown", 0, 0, hidden},
    {"level_content_bg", "gaf_flask_blue", 0, 0, hidden},
    {"level_content_bg", "gaf_comp_display", 0, 0, playing},
    {"level_content_bg", "gaf_comp_display_error", 0, 0, hidden},
    {"level_content_bg", "gaf_comp_display_open_door", 0, 0, hidden},
    {"level_content_bg", "gaf_level3_no_mushrooms_display", 0, 0, playing},
    {"level_content_bg", "gaf_zliden_comp_work", 0, 0, playing},
    {"level_content_bg", "gaf_zliden_comp_work_off", 0, 0, hidden},
    {"level_content_bg", "gaf_door_massive"},

    SceneThing{"layer_hero", "gaf_tobrin_look_door_sensor", 0, 0, hidden}.standing(626),
    SceneThing{"layer_hero", "gaf_tobrin_use_gasmask", 0, 0, hidden}.standing(535),
    SceneThing{"layer_hero", "gaf_tobrin_use_gasmask", 960, 0, hidden | mirrored, "tobrin_deuse_gasmask"}.standing(535),

    {"level_content_og", "gaf_light_particles_level3", 0, 0, playing, "particles_1"},
    {"level_content_og", "gaf_light_particles_level3", 700, 0, playing, "particles_2"},
    {"level_content_og", "level_3/door_over", 399, 140, hidden, "door_over"},
    {"level_content_og", "door_sensor_blue", 506, 450},
    {"level_content_og", "gaf_tobrin_look_light_blue", 0, 0, hidden},
    {"level_content_og", "level_3/bg1_fog", 540, 0, hidden | quarter, "fog"},
    {"level_content_og", "gaf_fog_particles", 0, 0, hidden},
    {"level_content_og", "level_3/bg1_over2", 0, 560, quarter},
    {"level_content_og", "level_3/bg1_over3", 1780, 0, quarter},
    {"level_content_og", "gaf_level3_layer1_anim", 0, 0, playing},

    {"lift_over", "level_3/lift_over", 60, 546},
    {"level_areas", "gaf_buble_tobrin_gasmask", 0, 0, hidden},
};
inline constexpr stage::Point laboratoryLamps[] = {{845, 31}, {1558, 31}};
// Hall and room meet at x 425. Both go from y 410 to 610, with laboratoryLine between.
inline constexpr stage::Rect laboratoryHall{55, 410, 370, 200}, laboratoryRoom{425, 410, 1505, 200};
inline constexpr double laboratoryLine = 460;
// The two overlap from x 555 to 580, so no lit strip is left between them.
inline constexpr stage::Rect darkLaboratoryHall{0, 0, 580, 652}, darkLaboratory{555, 0, 1465, 652};

inline constexpr ActionSpot laboratoryReader{"laboratory_reader", 100, 135, {530, 533}, 450};
// Overlaps the reader's spot from x 480 to 516.
inline constexpr stage::Rect laboratoryDoor{394, 168, 122, 350};  ///< leads to the reader, too
inline constexpr ActionSpot computer{"computer", 280, 150, {1280, 300}, 300};

inline constexpr stage::Point heroAtReader{486, 566}, heroFromReader{373, 483};
// The 80 between them belong to neither of the two spots below, and `heroChangesMask` at 480 is in
// this gap.
inline constexpr double fogBegins = 410, fogEnds = 490;  ///< on the way in, and out
// Its left edge is 1260 - 1540 / 2 = 490, which is fogEnds. If that moves, width and middle have
// to be worked out anew.
inline constexpr ActionSpot intoFog{"into_fog", 1540, 1300, {1260, 540}, anywhere, "walk_right"};
// Its right edge is 155 + 510 / 2 = 410, which is fogBegins.
inline constexpr ActionSpot outOfFog{"out_of_fog", 510, 1300, {155, 540}, anywhere, "walk_left"};
// Each is 5 past its border, at x 405 and 495, so that a hero who stops there is clearly on one
// side.
inline constexpr stage::Point heroBeforeFog{fogBegins - 5, laboratoryLine}, heroInFog{fogEnds + 5, laboratoryLine};
inline constexpr stage::Point heroChangesMask{480, 475};  ///< between the door's posts

}  // namespace scene
