/*
 * Describes the swamp's edge as data: clips by layer, ways and floors for the branch and for the
 * hollow, spots to act on, and the points where the hero stands for each clip. Game adds the lists
 * from the distance to the front, so their order decides what covers what. Ways, floors and the
 * bounds on x depend on each other: they keep him on his side of the web and off the broken wood.
 * Change one of these numbers only together with those it has to fit.
 */
#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"

// Where everything at the swamp's edge is. The clips draw in the coordinates of the scene.
namespace scene {

using namespace look;

inline constexpr double width = 1920, height = 1180;
// The usual view is the middle of the height, 1180 / 2. The opening view lies 50 higher.
inline constexpr double usualView = 590, openingView = 540;  ///< y of the camera

// Behind everything else in the level. Where an entry ends with a name, clip() finds it by that
// name; otherwise the picture's name without "gaf_" serves.
inline const std::vector<SceneThing> distance = {
    {"level_bg_3", "layer_3_bg"},
    {"level_bg_2", "layer_2_bg"},
    {"level_bg_2", "gaf_butterflies_far", 0, 0, playing},
    {"level_content_bg", "gaf_daisies", 0, 0, playing},
    {"level_content_bg", "gaf_butterflies_small", 0, 0, playing},
    {"level_content_bg", "gaf_water_plants", 0, 0, playing},
};
// The spirits are behind these.
inline const std::vector<SceneThing> trunk = {
    {"level_content_bg", "layer_1_bg"},
    {"level_content_bg", "gaf_tobrin_knock_red_eyes"},
    {"level_content_bg", "gaf_tobrin_use_water_on_tree", 0, 0, plain, "sprout"},
    {"level_content_bg", "gaf_tobrin_use_water_on_tree_blank", 0, 0, hidden},
    {"level_content_bg", "gaf_tobrin_try_climb_out", 0, 0, hidden},
    {"level_content_bg", "gaf_layer2_bug", 0, 0, plain, "bug"},
    {"level_content_bg", "gaf_beetle", 0, 0, playing},
};
// What is in the hollow shows as soon as the bark doesn't hide it.
inline const std::vector<SceneThing> hollow = {
    {"level_content_bg", "gaf_inside_tree_dots", 0, 0, playing},
    {"level_content_bg", "gaf_web"},
    {"level_content_bg", "gaf_plant_inside_tree_main", 0, 0, plain, "pitcher_plant"},
    {"level_content_bg", "gaf_tobrin_fall_iside_tree", 0, 0, plain, "rotten_wood"},
    {"level_content_bg", "gaf_tobrin_jump_inside_tree", 0, 0, hidden},
    {"level_content_bg", "tree_over", 300, 700, plain, "bark"},
    {"level_content_bg", "gaf_ladybugs", 0, 0, playing},
    {"level_content_bg", "bank", 0, 660},
    {"level_content_bg", "stepping_stones", 440, 780},
    {"level_content_bg", "gaf_tobrin_use_water_on_obelisk", 0, 0, once, "bud"},
    {"level_content_bg", "gaf_tobrin_use_water_on_obelisk_blank", 0, 0, hidden},
    {"level_content_bg", "gaf_tobrin_touch_obelisk", 0, 0, hidden},
    {"level_content_bg", "gaf_tobrin_taking_water", 0, 0, hidden},
};
// In layers before the hero. A pivot is the point of the clip that lies on the given place:
// shy_butterfly1 has its point (275, 200) at (1091, 458), so its corner is at (816, 258).
inline const std::vector<SceneThing> front = {
    {"level_content_og", "gaf_light_over", 0, 0, playing},
    {"level_content_og", "gaf_layer2_butterly1", 0, 0, plain, "butterfly1"},
    {"level_content_og", "gaf_layer2_butterly2", 0, 0, plain, "butterfly2"},
    SceneThing{"level_content_og", "gaf_layer2_butterflie1_interactive", 1091, 458, plain, "shy_butterfly1"}.pivot(275,
                                                                                                                   200),
    SceneThing{"level_content_og", "gaf_layer2_butterflie2_interactive", 1672, 665, plain, "shy_butterfly2"}.pivot(275,
                                                                                                                   200),
    SceneThing{"level_content_og", "gaf_layer2_dragonfly_interactive1", 1240, 810, plain, "shy_dragonfly"}.pivot(275,
                                                                                                                 200),
    {"level_content_og", "gaf_bubble_sprout", 0, 0, hidden},
    {"level_content_og", "gaf_midges", 0, 0, playing},
    {"level_content_og", "level_black_over", 0, 0, quarter, "gloom"},

    {"level_over", "layer1_top_left", 0, 0, quarter},
    {"level_over", "layer1_top_right", 1270, 0, quarter},
    {"level_over", "layer1_bot", 0, 380, quarter},
    {"level_over", "gaf_blades", 0, 0, playing},
    {"level_over", "gaf_pollen", 0, 0, playing},
};

// Game::addNightPlants() takes this apart by position, so the order of the fields matters. The
// near plants are bare points, because they are all of one kind and size.
struct NightPlant {
    const char* kind;
    stage::Point at;
};
/// Behind the hero; their light comes and goes by itself.
inline constexpr NightPlant farPlants[] = {
    {"plant3", {760, 965}},  {"plant3", {937, 919}}, {"plant3", {1228, 938}}, {"plant3", {631, 950}},
    {"plant2", {1282, 952}}, {"plant2", {827, 947}}, {"plant2", {690, 929}},  {"plant1", {950, 923}},
    {"plant1", {1147, 953}}, {"plant1", {846, 946}}, {"plant1", {1178, 942}},
};
/// Before the hero; they light up when he comes.
inline constexpr stage::Point nearPlants[] = {
    {1421, 976}, {1391, 981}, {1356, 968}, {1338, 979}, {1311, 973}, {1277, 968}, {1243, 961}, {1218, 954},
    {1200, 961}, {1171, 951}, {1003, 918}, {982, 921},  {909, 940},  {841, 951},  {822, 959},  {836, 960},
    {719, 941},  {706, 949},  {669, 943},  {635, 953},  {940, 929},  {1036, 924}, {1064, 931}, {686, 944},
    {756, 969},  {776, 974},  {785, 968},  {802, 967},  {879, 953},  {738, 954},  {814, 964}};

// The points run from left to right. The last stretch, from x 1325 to 1650, crosses rottenFrom at
// 1446, so this way leads onto the rotten wood.
inline const PathMap branch({{52, 943},
                             {174, 901},
                             {286, 911},
                             {380, 881},
                             {440, 839},
                             {668, 793},
                             {745, 755},
                             {850, 725},
                             {953, 739},
                             {1046, 711},
                             {1153, 727},
                             {1258, 707},
                             {1325, 735},
                             {1650, 761}});
// The whole hollow, with its left end near the pitcher. insideToWeb repeats the last three points
// and adds one at x 1140, just right of the web, in place of those further left.
inline const PathMap inside(
    {{691, 999}, {812, 1007}, {919, 1001}, {1044, 978}, {1232, 1004}, {1344, 1014}, {1439, 1007}});
/// As far as the web lets him go.
inline const PathMap insideToWeb({{1140, 991}, {1232, 1004}, {1344, 1014}, {1439, 1007}});

// Reaches from x 35 to 1785, over the rotten wood.
inline const std::vector<stage::Rect> branchFloor = {{35, 675, 1750, 350}};
// Used once the hole is open. It ends at x 35 + 1400 = 1435, a little before rottenFrom, so that a
// tap on the floor doesn't send him over the hole.
inline const std::vector<stage::Rect> branchFloorToHole = {{35, 675, 1400, 350}};
inline const std::vector<stage::Rect> insideFloor = {{705, 850, 830, 200}};

// insideToWeb begins at 1140, right of this bound, so walking there can't take him past it. The
// short way stays in force until the web is torn.
inline constexpr double behindWeb = 1110;                ///< x; from there he walks freely
inline constexpr double rottenFrom = 1446;               ///< x
// heroTakesWater and heroWatersBud, at x 552 and 553, both lie in this range.
inline constexpr double poolFrom = 465, poolTo = 597;    ///< x
inline constexpr double bugSits = 1325, bugFears = 100;  ///< x
inline constexpr double butterflyFears = 150;
inline constexpr stage::Point butterfly1{766, 613}, butterfly2Left{870, 739}, butterfly2Right{1583, 757};

inline constexpr ActionSpot redEyes{"red_eyes", 100, 200, {1130, 600}, 200};
// The rectangle below counts from this spot's middle. Around (1420, 566) it covers x from 1290 to
// 1515 and y from 6 to 706.
inline constexpr ActionSpot sprout{
    .name = "way_up", .width = 150, .height = 250, .at = {1420, 566}, .reach = 260, .marker = stage::Point{1430, 572}};
inline constexpr ActionSpot water{
    .name = "water", .width = 150, .height = 200, .at = {528, 774}, .reach = 200, .marker = stage::Point{500, 835}};
/// The grown sprout with its leaves, beside the middle of the dry one.
inline constexpr stage::Rect grownSprout{-130, -560, 225, 700};
/// With the dry bud at its foot.
inline constexpr ActionSpot obelisk{"obelisk", 175, 245, {328, 803}, 320, "hand", stage::Point{291, 788}};
// Has the size and place of the hole below. Which of the two answers depends on woodShakes and
// holeOpen in Game::addActions().
inline constexpr ActionSpot rottenWood{"rotten_wood", 170, 100, {1515, 750}};
inline constexpr ActionSpot hole{"hole", 170, 100, {1515, 750}, 360, "transfer"};
// Covers x from 408 to 1628 and y from 720 to 1045, wider than the floor inside. A tap on it
// climbs up, just as a tap on the root does.
inline constexpr stage::Rect hollowsWalls{408, 720, 1220, 325};
/// Down to its lowest end.
inline constexpr ActionSpot root{.name = "climb_up",
                                 .width = 150,
                                 .height = 250,
                                 .at = {1551, 885},
                                 .cursor = "transfer",
                                 .marker = stage::Point{1551, 858}};
/// He reaches it behind the web.
inline constexpr ActionSpot pitcher{
    .name = "pitcher", .width = 200, .height = 200, .at = {600, 940}, .marker = stage::Point{641, 915}};
// Its middle is left of behindWeb, while heroAtWeb is right of it: he works on the web from the
// side he fell into.
inline constexpr ActionSpot web{"touch_web", 120, 120, {1066, 875}};

inline constexpr stage::Point heroAtStart{192, 837};
// From here on, each point is where the hero stands before or after a clip that draws him. If a
// clip is changed, its point has to follow.
inline constexpr stage::Point heroAtRedEyes{1233, 624}, heroTriesSprout{1301, 627}, heroClimbsSprout{1283, 649};
inline constexpr stage::Point heroWatersSprout{1244, 633};
// He stands beyond rottenFrom when the wood gives way, and lands at x 1492, on the web's right
// side.
inline constexpr stage::Point heroOnRottenWood{1528, 695}, heroFell{1492, 952};
// He comes out at x 1429, left of rottenFrom and still on the shorter floor, which ends at 1435.
// So he isn't put on the hole he may have left open.
inline constexpr stage::Point heroAtRoot{1369, 948}, heroClimbedUp{1429, 652};
// The jump starts at x 1392, which the shorter floor still covers, and ends right of the web like
// the fall.
inline constexpr stage::Point heroAtHole{1392, 671}, heroJumpedDown{1469, 923};
// The pitcher is taken at x 699, far left of the 1140 where insideToWeb ends, so the web has to be
// torn first.
inline constexpr stage::Point heroTakesPitcher{699, 936}, heroTakesWater{552, 751}, heroWatersBud{553, 750};
// All three are right of behindWeb at 1110, even the last one at 1116, so freeing the butterfly
// doesn't carry him past the web.
inline constexpr stage::Point heroAtWeb{1145, 928}, heroFreesButterfly{1138, 928}, heroFreedButterfly{1116, 929};

// Used for the flower's clip and for the secret's area, which keeps the two together.
inline constexpr stage::Point secretFlower{321, 657};

// What only the magnifier shows.
inline constexpr SceneThing farSpirit =
    SceneThing{"level_content_bg", "gaf_forest_spirit1", 1452, 178, playing}.pivot(250, 200);
// The same picture serves near and far. These sparkles are 972 to the left of the far spirit, at
// the same height.
inline constexpr SceneThing farSparkles =
    SceneThing{"level_content_bg", "gaf_spirit_particles", 480, 178, playing}.pivot(275, 200);
// Added after the front list, unlike the far spirit, which goes in before the trunk and is covered
// by it.
inline constexpr SceneThing nearSpirit =
    SceneThing{"level_content_bg", "gaf_forest_spirit2", 1581, 650, playing}.pivot(275, 200);
inline constexpr SceneThing nearSparkles =
    SceneThing{"level_content_bg", "gaf_spirit_particles", 1576, 589, playing}.pivot(275, 200);

inline const std::vector<EraseAreaInfo> notebookPage = {
    {18, -235, "pic1"}, {-104, -10, "pic2"}, {156, -10, "pic3"}, {-104, 220, "pic4"}, {156, 220, "pic5"}};

}  // namespace scene
