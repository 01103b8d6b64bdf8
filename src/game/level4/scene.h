/*
 * Holds the layout of the clearing as constants: what is drawn in which layer, the ways and floors
 * to walk on, the spots to tap and the points where actors stand. The stories walk the hero along
 * lowerWay or upperWay to one of the points, play a clip there and put him where the clip leaves
 * him. A point therefore belongs to its clip as well as to its way, and moving one alone makes the
 * actor jump. Y grows downwards.
 */
#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"

// Where everything in the clearing is.
namespace scene {

using namespace look;

// Each entry gives a layer, a picture or clip, and where needed its place and look. The stories
// look clips up by these names without the "gaf_" prefix, as in clip("tobrin_lift"), so a name has
// to change in both places.
inline const std::vector<SceneThing> things = {
    {"level_bg_3", "layer_3"},

    {"level_bg_2", "layer_2"},
    {"level_bg_2", "gaf_layer3_animation", 0, 0, playing},
    {"level_bg_2", "gaf_layer3_particle", 0, 0, playing},
    {"level_bg_2", "lift_rack", 187},

    {"level_content_bg", "gaf_layer2_animation_back", 0, 0, playing},
    {"level_content_bg", "layer_1"},
    {"level_content_bg", "gaf_layer2_animation", 0, 0, playing},
    {"level_content_bg", "gaf_tobrin_take_battery2", 188, 733},
    {"level_content_bg", "gaf_tobrin_lift", -91, -480},
    {"level_content_bg", "gaf_tobrin_jump_up", 491, 626, hidden},
    {"level_content_bg", "gaf_tobrin_jump_down", 716, 552, hidden},
    {"level_content_bg", "gaf_tobrin_take_battery4", 905, 471},
    {"level_content_bg", "gaf_robo_wake_up", 1338, 434},
    {"level_content_bg", "gaf_tobrin_listen", 1101, 434, hidden},
    {"level_content_bg", "gaf_robo_move_box", 1607, 427},

    {"level_content_og", "gaf_bug_decor_left", -4, 904},
    {"level_content_og", "gaf_bug_with_battery", 838, 924},
    {"level_content_og", "gaf_bug_move_with_key", 1043, 695},
    {"level_content_og", "gaf_layer2_particle1", 0, 0, playing},
    {"level_content_og", "gaf_layer2_particle2", 0, 0, playing},
    {"level_content_og", "gaf_tobrin_take_battery3", 793, 685},
    {"level_content_og", "gaf_robo_buble", 1195, 19, hidden},
    {"level_content_og", "gaf_layer2_mushrooms_over", 0, 0, playing},
    {"level_content_og", "gaf_laye3_sunbeams", 0, 0, playing},

    {"level_over", "over_left", 0, 0, quarter},
    {"level_over", "over_right", 1470, 0, quarter},
    {"level_over", "gaf_layer1_particle", 0, 0, playing},
};

// The lower ground lies on the left, the upper one on the right. Only the hero's jumps lead from one to the other.
inline const PathMap lowerWay({{343, 1016.65},
                               {466.4, 963.3},
                               {549.5, 926.95},
                               {628.7, 898.2},
                               {707.6, 887},
                               {787.1, 889.3},
                               {877.75, 908.75},
                               {973.25, 946.8}});
// Its points run from left to right, as in the other ways. It starts at x 942, while lowerWay ends
// at 973.25, so the two overlap in x and only the y tells them apart.
inline const PathMap upperWay({{942, 829},
                               {1052, 779},
                               {1169, 743},
                               {1240, 722},
                               {1349, 704},
                               {1455, 723},
                               {1698, 720},
                               {1802, 738},
                               {2247, 872}});
// Follows upperWay some 13 to 28 higher on the screen, which keeps the robot a little behind the
// hero.
inline const PathMap robotsWay({{1005, 786},
                                {1106, 743},
                                {1172, 725},
                                {1240, 709},
                                {1355, 687},
                                {1480, 697},
                                {1704, 704},
                                {1808, 722},
                                {2252, 854}});
// Rectangles are given by their left top corner and size: this one spans x 250.5 to 1037.5, just
// where underTheLedge begins.
inline const std::vector<stage::Rect> lowerFloor = {{250.5, 796, 787, 200}};
inline const std::vector<stage::Rect> belowOrangeBattery = {{1016, 821, 100, 140}};
// The two pieces overlap between x 1220.5 and 1623.5, so the floor has no gap although its left
// part lies lower.
inline const std::vector<stage::Rect> upperFloor = {{1220.5, 617, 571, 200}, {920.5, 691, 703, 200}};

inline constexpr ActionSpot lift{"lift", 500, 300, {300, 320}};
inline constexpr ActionSpot leftOfTheLedge{"left_of_the_ledge", 930, 1080, {365, 540}, anywhere, "walk_left"};
// A spot is given by its centre: 787 by 200 around (644, 896) is exactly the rectangle of
// lowerFloor, so the two must change together.
inline constexpr ActionSpot jumpDown{"jump_down", 787, 200, {644, 896}, anywhere, "walk_left"};
inline constexpr stage::Rect underTheLedge{1037.5, 900, 982.5, 180};
// Its left edge, 1417 - 488.5 = 928.5, and its bottom, 760 + 139.5 = 899.5, are those of
// onTheLedge.
inline constexpr ActionSpot jumpUp{"jump_up", 977, 279, {1417, 760}, anywhere, "walk_right"};
inline constexpr stage::Rect onTheLedge{928.5, 0, 1091.5, 899.5};  ///< what stands there leads up too
// The number after the place is the reach. It must exceed the distance from the hero's point for
// the spot: here heroAtBlue is about 97 away.
inline constexpr ActionSpot blueBattery{"battery_blue", 80, 80, {681, 900}, 150};
inline constexpr ActionSpot greenBattery{"battery_green", 80, 80, {462, 937}, 300};
inline constexpr ActionSpot orangeBattery{"battery_orange",       40, 140, {1066, 891}, 300, "hand", {},
                                          stage::Point{1064, 897}};
// Takes size and place from orangeBattery, so it moves along with it, but not its reach of 300.
inline constexpr ActionSpot orangeFromAbove{"battery_orange_from_above", orangeBattery.width, orangeBattery.height,
                                            orangeBattery.at};
inline constexpr ActionSpot purpleBattery{"battery_purple", 80, 80, {1140, 611}, 300};
inline constexpr ActionSpot key{"key", 80, 80, {1478, 718}, 150};
inline constexpr ActionSpot robot{"robot", 170, 100, {1577, 630}, 300};
inline constexpr ActionSpot exit{"exit", 200, 400, {1905, 662}, 300};

inline constexpr stage::Point heroOutOfLift{541, 875};
// Start and landing of the jump up; the next line has those of the jump down. Hero points lie
// above the line of the way: at x 766 lowerWay has y of about 889, heroBelow has 827.
inline constexpr stage::Point heroBelow{766, 827}, heroJumpedUp{937, 780};
inline constexpr stage::Point heroAbove{992, 753}, heroJumpedDown{830, 835};
inline constexpr stage::Point heroAtBlue{610, 834}, heroAtGreen{516, 895}, heroAtOrange{989, 923},
    heroAtPurple{1361, 636};
inline constexpr stage::Point heroAtKey{1418, 661}, heroFromBox{1408, 635};
inline constexpr stage::Point heroAtRobot{1400, 635}, heroWithRobot{1376, 634}, robotAwake{1529, 558};
// The robot pushes from x 1613 to 1708, and heroAside keeps the hero left of that stretch.
inline constexpr stage::Point robotAtCrate{1613, 590}, robotFromCrate{1708, 591}, heroAside{1480, 638},
    heroAtExit{1800, 654};
// Lies beyond the last point of upperWay, at x 2247.
inline constexpr stage::Point outside{2300, 794};

/// Only the magnifier shows it.
inline constexpr SceneThing spirit =
    SceneThing{"level_content_bg", "gaf_mushroom_spirit1", 1616, 227, playing}.pivot(275, 200);
inline constexpr double spiritSize = 250;

// LevelNotebook fills its page with the same four entries, so a change here belongs there too.
inline const std::vector<EraseAreaInfo> notebookPage = {
    {164, -108, "pic1"}, {-112, -108, "pic2"}, {-112, 165, "pic3"}, {163, 163, "pic4"}};

}  // namespace scene
