/*
 * Holds the places, sizes and frame numbers of the level as constants for the code that builds it
 * and for its stories. The pictures stand in groups, so that other objects can be put between
 * them; paths, floors and spots say where one can walk and touch. They all share the coordinates
 * of the scene, so who shifts a picture has to shift the points and spots on it too. The variables
 * are inline, so the source files that include them share one copy, and the vectors are filled at
 * start-up.
 */
#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/actors/simplelift.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"

// Where everything in the laboratory is. The clips draw in the coordinates of the scene.
namespace scene {

using namespace look;

// The stories look clips up without the "gaf_" of the picture: clip("bridge") is "gaf_bridge". A
// text at the end of an entry gives it another name, as "crab" does for "gaf_robo_throw_mushroom"
// below, and then the stories use that.
inline const std::vector<SceneThing> things = {
    {"level_content_bg", "background"},
    {"level_content_bg", "gaf_top_plants_back", 0, 0, playing},
    {"level_content_bg", "gaf_bridge"},
    {"level_content_bg", "gaf_mushroom"},

    {"level_content_og", "gaf_tobrin_jump_on_krab", 0, 0, hidden},
    {"level_content_og", "yama_over_left", 300, 680},
    {"level_content_og", "yama_over_right", 740, 680},
    {"level_content_og", "krab_over", 410, 880},
    {"level_content_og", "gaf_red_eyes", 0, 0, hidden},
};
// The lift and the pipe doors are behind these.
inline const std::vector<SceneThing> beforeTheDoors = {
    {"level_content_bg", "gaf_robo_open_hatch"},
    {"level_content_bg", "gaf_tobrin_press_lift_button"},
    {"level_content_bg", "gaf_lamp", 0, 0, playing},
    {"level_content_bg", "gaf_robo_throw_mushroom", 0, 0, plain, "crab"},
    {"level_content_bg", "gaf_robo_jump_on_krab", 0, 0, hidden},
    {"level_content_bg", "gaf_tobrin_use_flask", 0, 0, hidden},
    {"level_content_bg", "gaf_tobrin_touch_mushroom"},
    {"level_content_bg", "gaf_pit_particles", 0, 0, playing},
    {"level_content_bg", "gaf_lab"},
};
// The flasks on the bench are behind these.
inline const std::vector<SceneThing> beforeTheBench = {
    {"level_content_bg", "gaf_small_display", 0, 0, playing},
    {"level_content_bg", "gaf_smoke", 0, 0, playing},
    {"level_content_bg", "gaf_door"},
    {"level_content_bg", "gaf_teleport_on"},
    {"level_content_bg", "gaf_layer1_obelisk_over"},
    SceneThing{"level_content_bg", "gaf_tobrin_watches_flask", 0, 0, hidden}.pivot(275, 200),
    SceneThing{"level_content_bg", "gaf_tobrin_stows_flask", 0, 0, hidden}.pivot(275, 200),

    {"level_content_og", "gaf_top_plants", 0, 0, playing},
};
inline constexpr stage::Point lamps[] = {{237, 394}, {592, 4}, {1622, 4}};
inline const std::vector<SceneThing> beforeTheLamps = {
    {"level_content_og", "gaf_light_particles1", 0, 0, playing},
    {"level_content_og", "gaf_light_particles2", 0, 0, playing},
    {"level_content_og", "gaf_light_particles3", 0, 0, playing},
    {"level_content_og", "gaf_over", 0, 0, playing},
};
// Upstairs it's dark while nobody is there.
constexpr double darkSize = 16;    // of the picture
// This is 185 farther right than teleportDoor, so the door begins to open, and the room behind it
// to light up, before the hero gets there.
constexpr double darkDoor = 1135;  // where one room's dark meets the other's
// The picture of 16 is stretched: 1135 / 16 = 70.94 times in width for the laboratory, 885 / 16 =
// 55.31 times for the teleport room, which ends at 2020, and 440 / 16 = 27.5 times in height, from
// -50 to 390. lightUpstairs() finds both by the names given here and fades them.
inline const std::vector<SceneThing> inTheDark = {
    SceneThing{"level_content_og", "black_rect", 0, -50, plain, "dark_laboratory"}.scaled(darkDoor / darkSize,
                                                                                          440 / darkSize),
    SceneThing{"level_content_og", "black_rect", darkDoor, -50, plain, "dark_teleport_room"}.scaled(
        (2020 - darkDoor) / darkSize, 440 / darkSize),
    {"level_content_og", "gaf_robo_open_hatch_bubble", 0, 0, hidden},
    {"level_content_og", "gaf_wish_for_red_bubble", 0, 0, hidden},
    {"level_content_og", "gaf_teleport_on_light", 0, 0, hidden},
};

// The stories send the lift by these names. Its heights are those of the two ways at x 1270: 317
// above and 704 below.
inline const std::vector<LiftStation> liftStations = {
    {"away", {1270, -50}}, {"up", {1270, 317}}, {"down", {1270, 704}}};
inline constexpr stage::Point pipeBelow{945, 556}, pipeAbove{480, 173};
// brew() marks the finished flask relative to the lab spot: {662 - 784, 246 - 202} is {-122, 44}.
inline constexpr stage::Point flasksOnBench{783, 216}, brewedFlask{662, 246};

// The x values rise from point to point, and the first lies far enough to the left for the walk in
// from heroOutside at -116.
inline const PathMap lowerWay({{-448, 686},
                               {215, 692},
                               {368, 688},
                               {447, 692},
                               {737, 695},
                               {821, 692},
                               {986, 696},
                               {1134, 704},
                               {1419, 704},
                               {1628, 731},
                               {1789, 734}});
inline const PathMap upperWay({{381, 310}, {643, 317}, {1133, 317}, {1444, 317}, {1625, 320}, {1816, 319}});
// Left, top, width and height: this one reaches from x 198.5 to 1061.5.
inline const std::vector<stage::Rect> lowerFloor = {{198.5, 628, 863, 200}};
// Of which this is left when the bridge has broken.
inline const std::vector<stage::Rect> floorBeforePit = {{63, 628, 314, 200}}, floorBehindPit = {{809, 628, 962, 200}};
inline const std::vector<stage::Rect> laboratoryFloor = {{377.5, 251, 725, 140}};
inline const std::vector<stage::Rect> teleportFloor = {{1102, 251, 562, 140}};

// Both lie in the gap of the broken floor, which goes from 377 to 809. someoneOnBridge() compares
// the hero's x with them, ends included.
inline constexpr double bridgeLeft = 410, bridgeRight = 754;
inline constexpr double teleportDoor = 950;  ///< it opens for whoever is farther right

// Unlike doorAbove it names no "transfer": openHatch() sets that cursor once the way is open.
inline constexpr ActionSpot doorBelow{"pipe_door_below", 140, 140, {947, 555}, 200};
inline constexpr ActionSpot doorAbove{"pipe_door_above", 140, 140, {482, 171}, 200, "transfer"};
/// All that's seen of the other floor, from above and from below.
inline constexpr ActionSpot downstairs{"downstairs", 2020, 690, {960, 740}, anywhere, "transfer"};
// A height of 391 round 195.5 covers 0 to 391, and downstairs covers 395 to 1085, so the two don't
// overlap.
inline constexpr ActionSpot upstairs{"upstairs", 2020, 391, {960, 195.5}, anywhere, "transfer"};
inline constexpr ActionSpot crab{"crab", 480, 233, {1612, 600}};
inline constexpr double nearCrab = 940;
inline constexpr ActionSpot liftButton{"lift_button", 95, 160, {1509, 631}, 200};
inline constexpr ActionSpot lift{"lift", 220, 250, {1273, 615}, 300};
inline constexpr ActionSpot shyMushroom{"shy_mushroom", 75, 90, {339, 257}, 150};
inline constexpr ActionSpot lab{"lab", 295, 119, {784, 202}, 250};
inline constexpr ActionSpot display{"display", 90, 120, {982, 202}, 250};
// The same rectangle as mushroom below, under another name; shift both together.
inline constexpr ActionSpot greenMushroom{"green_mushroom", 210, 188, {277, 578}, 250};
inline constexpr ActionSpot mushroom{"mushroom", 210, 188, {277, 578}, 250};
inline constexpr ActionSpot brokenBridge{"broken_bridge", 372, 412, {588, 763}};
inline constexpr double nearPit = 265;
inline constexpr ActionSpot teleport{"teleport", 290, 220, {1815, 220}, anywhere, "exit"};
inline constexpr double nearTeleport = 1490;

// heroFlees is where comeBackToPit() puts the hero before he walks to heroInside again.
inline constexpr stage::Point heroOutside{-116, 634}, heroInside{288, 632}, heroFlees{46, 634};
inline constexpr stage::Point robotOutside{-181, 555}, robotInside{104, 575};
inline constexpr stage::Point heroAtHatch{1030, 646};
inline constexpr stage::Point heroAtShyMushroom{373, 256}, heroAtLab{845, 258}, heroAtFlask{643, 256};
inline constexpr stage::Point heroAtMushroom{330, 634};
inline constexpr stage::Point heroAtCrab{1051, 639}, robotAtPit{365, 574};
// The jump ends at heroOnCrab, 117 lower than heroAtPit. heroOffCrab is back at the height of the
// floor, shortly before floorBehindPit begins at 809.
inline constexpr stage::Point heroAtPit{405, 632}, robotAside{290, 574}, heroOnCrab{474, 749}, heroOffCrab{792, 640},
    heroBehindPit{988, 637};
inline constexpr stage::Point robotOnCrab{502, 677}, robotBehindPit{802, 571};
inline constexpr stage::Point heroAtButton{1475, 647};
inline constexpr stage::Point heroInLift{80, -60}, robotInLift{-60, -127};  // seen from the lift
inline constexpr stage::Point heroAtTeleport{1849, 257}, robotAtTeleport{1683, 187};

// Frames at which things stand: the mushroom, the hatch, the bench.
inline constexpr int greenGrown = 20, hatchOpened = 602, flaskBrewed = 371;

// What only the magnifier shows.
inline constexpr SceneThing mushroomSpirit =
    SceneThing{"level_content_og", "gaf_spirit_mushroom", 288, 233, playing}.pivot(250, 250);
inline constexpr SceneThing pitSpirit = SceneThing{"level_content_og", "gaf_spirit", 600, 800, playing}.pivot(280, 200);

inline const std::vector<EraseAreaInfo> notebookPage = {
    {21, -185, "pic1"}, {-57, 101, "pic2"}, {214, 106, "pic3"}, {-118, 328, "symbol1"}};

}  // namespace scene
