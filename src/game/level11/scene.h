/*
 * Holds the fixed places and tables of the level as inline values, so that the sources which
 * include it share one copy of each. It has no logic: story.cpp walks the actors between its
 * points and asks for its clips by name, TreeDots draws its dots from the list of places, and
 * MusicStones sets its runes in the order given here. Names and the order of entries therefore
 * matter as much as the numbers, and a change to either has to be made on both sides.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"

// Where everything is at the river under the spell. Rectangles of targets lie around their middle, seen from the
// target's place.
namespace scene {

using namespace look;

inline const std::vector<SceneThing> behindTree = {
    {"level_bg_2", "gaf_layer3_sunbeams", 0, 0, playing},
};
// story.cpp asks for swamp, water_spirit and magic_bridge by the names in the last field, and for
// the rune clips by their names without the leading gaf_. The spirit and the bridge start hidden,
// and the code that plays them makes them visible.
inline const std::vector<SceneThing> things = {
    {"level_content_bg", "gaf_layer2_owl_sleep", 0, 0, playing},
    {"level_content_bg", "gaf_gaf_bear", 0, 0, plain, "dancer"},
    {"level_content_bg", "gaf_tree_runa3_light"},
    {"level_content_bg", "gaf_gaf_tree_swamp", 0, 0, plain, "swamp"},
    {"level_content_bg", "gaf_red_eyes", 0, 0, hidden},
    {"level_content_bg", "gaf_question2_activator_anim"},
    {"level_content_bg", "gaf_question2_activator_dots"},
    {"level_content_bg", "gaf_question3_activator"},
    {"level_content_bg", "gaf_tree_runa1_light"},
    {"level_content_bg", "gaf_tree_runa4_light"},
    {"level_content_bg", "gaf_tree_runa2_light"},
    {"level_content_bg", "gaf_gaf_water_spirit", 0, 0, hidden, "water_spirit"},
    {"level_content_og", "gaf_tree_particles", 0, 0, playing},
    {"level_content_cg", "gaf_gaf_driada_magic_bridge", 0, 0, hidden, "magic_bridge"},
};

// The hero and the dryad.
inline constexpr stage::Point outside{-100, 0};
// Game::arrive() sets the hero down left of the scene, at a negative x, and lets him walk in to
// the second point.
inline constexpr stage::Point heroOutside{-56, 391}, heroAtStart{196, 393};
inline constexpr stage::Point driadaOutside{-86, 381}, driadaAtStart{146, 383};
// Both walk to their places before the magic and are hidden there. Afterwards the hero is shown 12
// to the left of where he stood, the dryad at the same point.
inline constexpr stage::Point heroBeforeMagic{734, 542}, heroAfterMagic{722, 542}, driadaAtMagic{825, 533};
inline constexpr stage::Point heroLeaves{2121, 745}, driadaLeaves{2116, 724};

inline constexpr ActionSpot bridge{"bridge", 370, 180, {997, 616}, 520};
inline constexpr ActionSpot exit{.name = "exit",
                                 .width = 240,
                                 .height = 340,
                                 .at = {2005, 767},
                                 .cursor = "exit",
                                 .marker = stage::Point{1925, 767}};
inline constexpr stage::Point wayOut{1961, 780};
inline constexpr double wayOutNear = 520;
// Game::openBridge() adds this to the floor along with the right bank, so it isn't part of the
// floor before the bridge stands.
inline constexpr stage::Rect hollow{1590, 320, 185, 210};  ///< once it's free, a tap there leads to the tree

// The dryad's magic form.
inline constexpr stage::Point form{826, 518}, formShadow{825, 594};
inline constexpr stage::Point ballFromRight{849, 526}, ballFromLeft{809, 526};
inline constexpr stage::Point shield{1683, 422};
// This is 65 to the left of the shield's middle.
inline constexpr double shieldEdge = 1618;  ///< balls go no farther

/// What the form can aim at.
struct Target {
    // Not unique: grass, tree, tree_activator and mushrooms have several entries, each with its
    // own place and parts.
    const char* name;
    stage::Point at;
    // They're offsets from at. The first part of the first grass, {-31, -16, 299, 100} at {186,
    // 476}, has its middle at {155, 460} and reaches from 5.5 to 304.5 across and from 410 to 510
    // down.
    std::vector<stage::Rect> parts;  ///< x and y are their middles
    const char* cursor = "hand";
    bool marked = false;
};
/// Where targets overlap, the later one takes the tap.
inline const std::vector<Target> targets = {
    {"grass", {186, 476}, {{-31, -16, 299, 100}, {167, -5, 121, 158}, {277, -75, 218, 86}, {287, 39, 121, 56}}},
    {"grass", {257, 803}, {{-142, 73, 210, 87}, {-48, 14, 223, 128}, {112, -19, 99, 120}, {195, -19, 66, 81}}},
    {"grass",
     {1261, 695},
     {{-22, -41, 231, 30},
      {-27, 1, 268, 54},
      {27, 55, 268, 54},
      {-14, 94, 31, 34},
      {380, 119, 746, 117},
      {103, 213, 69, 72},
      {559, 227, 641, 116}}},
    {"tree", {231, 172}, {{-12, -52, 271, 232}, {-7, 116, 330, 104}, {-123, -199, 209, 62}, {228, 141, 142, 70}}},
    {"tree", {1615, 608}, {{67, 8, 237, 174}, {224, 16, 78, 78}, {-128, 45, 161, 124}, {-3, 108, 259, 45}}},
    {"branches", {1195, 181}, {{-224, -59, 227, 238}, {3, 6, 228, 370}, {192, -16, 150, 314}, {-140, 88, 78, 69}}},
    {"tree_activator", {1326, 586}, {{0, 0, 99, 72}}, "treeMarker2"},
    {"tree_activator", {1326, 510}, {{0, 0, 99, 80}}},  // its marker
    {"music_activator", {1176, 913}, {{0, 0, 96, 163}}, "treeMarker4"},
    {"butterfly", {290, 119}, {{0, 0, 130, 130}}, "treeMarker1"},
    {"mushrooms", {1587, 813}, {{0, 0, 80, 68}}},  // its marker
    {"mushrooms", {1587, 915}, {{0, 0, 400, 136}}, "treeMarker3"},
    {"shield", {1681, 415}, {{0, 0, 175, 175}}},
    {.name = "eyes", .at = {1681, 415}, .parts = {{0, 0, 175, 175}}, .marked = true},  // once a ball drives it out
    {"bear", {288, 691}, {{0, 0, 314, 210}}},
    {"stone1", {1082, 1048}, {{0, 0, 75, 94}}},
    {"stone2", {1074, 940}, {{0, 0, 75, 70}}},
    {"stone3", {1080, 839}, {{0, 0, 75, 70}}},
    {"stone4", {710, 1045}, {{0, 0, 70, 86}}},
    {"stone5", {781, 947}, {{0, 0, 97, 94}}},
    {"stone6", {834, 858}, {{0, 0, 81, 70}}},
    {"water", {820, 1066}, {{132, -177, 100, 87}, {120, -91, 145, 86}, {98, -16, 228, 63}, {75, 39, 295, 47}}},
};

// The puzzles.
inline constexpr stage::Point dots[] = {{1006, 79},  {1031, 179}, {1091, 39},  {1077, 105}, {1162, 99},  {1131, 170},
                                        {1116, 306}, {1222, 325}, {1230, 66},  {1230, 165}, {1215, 239}, {1304, 218},
                                        {1308, 90},  {1385, 119}, {1405, 214}, {926, 139}};
// All of these lie within the larger mushrooms target, which spans 1387 to 1787 across and 847 to
// 983 down.
inline constexpr stage::Point mushrooms[] = {
    {1417, 934}, {1431, 941}, {1436, 933}, {1468, 929}, {1452, 939}, {1485, 941}, {1586, 911}, {1496, 924}, {1507, 938},
    {1526, 924}, {1554, 914}, {1548, 930}, {1575, 923}, {1591, 934}, {1601, 914}, {1622, 898}, {1613, 929}, {1653, 896},
    {1637, 915}, {1693, 906}, {1651, 911}, {1678, 887}, {1728, 911}, {1699, 885}, {1670, 919}};
// The border between the two mushrooms targets: the marker's ends at 813 + 34 = 847, and the one
// below it begins at 915 - 68 = 847. It has to move along with them.
inline constexpr double mushroomsTop = 847;
// In the order of the targets stone1 to stone6. MusicStones numbers its runes by their position
// here, so another order would light the wrong rune for a note.
inline constexpr stage::Point stoneRunes[] = {{1075, 1051}, {1070, 940}, {1071, 855},
                                              {712, 1044},  {798, 935},  {843, 862}};

inline const std::vector<stage::Point> fish = {
    {923, 851},  {982, 874}, {937, 885},  {898, 932},   {953, 917},  {978, 962}, {933, 949},  {871, 983},  {826, 1033},
    {892, 1006}, {939, 991}, {985, 1012}, {1003, 1060}, {957, 1034}, {963, 844}, {905, 1033}, {859, 1061}, {802, 1065}};

// What only the magnifier shows.
inline constexpr SceneThing hint{"level_content_bg", "spirit_shoot", 273, 649, centred};
inline constexpr double hintSize = 250;
inline const std::vector<EraseAreaInfo> notebookPage = {
    {-113, -238, "pic1"}, {158, -240, "pic2"}, {22, 14, "pic4"}, {24, 269, "pic3"}};

}  // namespace scene
