/*
 * Holds the room as data: which pictures and clips lie on which layer, where the hero can walk and
 * act, and what the computer's desktop starts with. The story looks clips up by the names given
 * here and sends the hero to the points given here. Many clips draw him in scene coordinates while
 * he himself is hidden, so a point and its clip have to agree, or he jumps when one replaces the
 * other.
 */
#pragma once

#include "game/ambient/lamplight.h"
#include "game/core/actors/pathmap.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"
#include "game/util/os/computer.h"

// Where everything in the room is. Its pictures and clips are drawn in the coordinates of the scene, of which the
// screen shows the rows from 80 to 1160.
namespace scene {

using namespace look;

// The story finds a clip by its picture's name without "gaf_", such as "obelisk" for
// "gaf_obelisk". The three levers share one picture, so each has a name of its own, which the
// switches below repeat. Hidden clips wait until the story shows them.
inline const std::vector<SceneThing> things = {
    {"level_content_bg", "background"},
    {"level_content_bg", "gaf_layer2_sensors"},
    {"level_content_bg", "gaf_comp_on"},
    {"level_content_bg", "gaf_comp_rings", 0, 0, hidden | playing},
    {"level_content_bg", "gaf_vine"},
    {"level_content_bg", "gaf_rabbit"},
    SceneThing{"level_content_bg", "gaf_tobrin_switch_on", 640, 918, plain, "switch_1"},
    SceneThing{"level_content_bg", "gaf_tobrin_switch_on", 1175, 910, plain, "switch_2"},
    SceneThing{"level_content_bg", "gaf_tobrin_switch_on", 1185, 637, plain, "switch_3"},
    {"level_content_bg", "gaf_tobrin_start_jump", 0, 0, hidden},

    {"obelisk", "gaf_obelisk"},
    {"obelisk", "minigame/obelisk/bg", 984, 808, centred},
    {"obelisk", "gaf_obelisk_main_crystal_overlay", 0, 0, hidden},
};
/// Above the pieces on the obelisk.
inline const std::vector<SceneThing> thingsInFront = {
    {"obelisk", "gaf_obelisk_reaction_search", 0, 0, hidden},
    {"obelisk", "gaf_obelisk_reaction_search_center", 0, 0, hidden},
    {"obelisk", "gaf_tobrin_touch_obelisk", 0, 0, hidden},
    SceneThing{"layer_hero", "gaf_obelisk_small_cystals"}.standing(1100),
    SceneThing{"layer_hero", "gaf_tobrin_hello_proff", 0, 0, hidden}.pivot(275, 200).standing(60),

    {"level_content_og", "gaf_tobrin_start_jump_bubble", 0, 0, hidden},
    {"level_content_og", "gaf_obelisk_reaction", 0, 0, hidden},
    {"level_content_og", "black_over", 0, 0, quarter},
    {"level_over", "layer_over_left", -12, 941},
    {"level_over", "layer_over_right", 1549, 739},
    {"level_over", "layer_over_top_left", -6, -4},
    {"level_over", "layer_over_top_right", 1354, -3},
    {"level_over", "gaf_layer1_particles_left", -26, 854, playing},
    {"level_over", "gaf_layer1_particles_right", 1630, 808, playing},
};
inline constexpr double obeliskFoot = 922;

inline const LampLightData lampLight{"lamp_overlay", 201, {0.6, 0.9}, {1.1, 1.4}, {0.8, 3}, {0, 0.1}};
inline constexpr stage::Point lamps[] = {{1006, 230}, {1002, 358}};

inline constexpr double width = 1920, height = 1180, parallaxWidth = 2020;
// The middle of what the screen shows: rows 80 to 1160 have their middle at 620, and half the
// width of 1920 is 960.
inline constexpr stage::Point view{960, 620};

/// No way leads behind the obelisk, where he would be out of sight.
inline const PathMap room({{149, 946},
                           {349, 939},
                           {533, 942},
                           {695, 950},
                           {772, 880},
                           {795, 866},
                           {1180, 827},
                           {1348, 908},
                           {1480, 918},
                           {1686, 916},
                           {785, 1031},
                           {909, 1070},
                           {1163, 1065},
                           {1268, 986},
                           {1607, 911}},
                          {{0, 1},
                           {1, 2},
                           {2, 3},
                           {3, 4},
                           {3, 10},
                           {4, 5},
                           {6, 7},
                           {7, 8},
                           {7, 13},
                           {8, 14},
                           {9, 14},
                           {10, 11},
                           {11, 12},
                           {12, 13}});
// The three parts meet without a gap at x 785 and 1261, and each ends at row 1160, the last one on
// the screen: 857 + 303, 780 + 380 and 827 + 333. The last part reaches x 2020.
inline const std::vector<stage::Rect> floor = {{0, 857, 785, 303}, {785, 780, 476, 380}, {1261, 827, 759, 333}};

// Game::useSwitch() sends him to `before`, then to `at`, hides him while the clip pulls the lever,
// and brings him back to `before`. `clip` has to be a name from `things`.
struct Switch {
    ActionSpot spot;
    const char *clip, *sound;
    stage::Point before, at;  ///< he comes from the one to the other
};
// The index is the `n` of Game::useSwitch(). The third entry names its fields because it sets a
// marker but leaves out the cursor, which comes before it.
inline constexpr Switch switches[] = {
    {{"use_switch_1", 80, 80, {917, 1117}, 300}, "switch_1", "tobrin_use_switch_1", {795, 979}, {866, 1083}},
    {{"use_switch_2", 80, 80, {1452, 1109}, 300}, "switch_2", "tobrin_use_switch_2", {1258, 932}, {1401, 1075}},
    {{.name = "use_switch_3",
      .width = 80,
      .height = 110,
      .at = {1462, 821},
      .reach = 300,
      .marker = stage::Point{1462, 758}},
     "switch_3",
     "tobrin_use_switch_3",
     {1370, 851},
     {1411, 802}},
};
inline constexpr ActionSpot rabbit{"rabbit_with_crystal", 400, 200, {1410, 681}, 300};
inline constexpr ActionSpot socket{"crystal_socket", 80, 120, {723, 1074}, 250};
inline constexpr ActionSpot obelisk{"touch_obelisk", 370, 400, {985, 780}, 400};

/// Before the obelisk can be touched he stays on his side of it.
struct ObeliskSide {
    ActionSpot spot;
    stage::Point to;
};
// Each side leads to a dead end of the room's map: this one to point 5, the other one to point 6.
// Nothing links the two points, so the way from one to the other goes round in front, by 3, 10,
// 11, 12, 13 and 7.
inline constexpr ObeliskSide leftOfObelisk{{"obelisk_from_left", 230, 360, {985, 745}, anywhere, "walk_right"},
                                           {795, 866}};
inline constexpr ObeliskSide rightOfObelisk{{"obelisk_from_right", 230, 360, {985, 745}, anywhere, "walk_left"},
                                            {1180, 827}};

inline constexpr stage::Point heroAtStart{115, 909};
// He is hidden at the first two of these while a clip shows him with the crystal, and shown again
// at the same place.
inline constexpr stage::Point heroAtRabbit{1346, 760}, heroAtSocket{775, 1046}, heroAtObelisk{800, 947};

inline constexpr stage::Point computer{446, 651}, call{447, 652};
inline constexpr double screenWidth = 604, screenHeight = 386;
// The range has its middle at 446.5, which is about the x of the computer and of beforeScreen.
inline constexpr double nearScreenFrom = 152, nearScreenTo = 741;  ///< x of the hero
inline constexpr stage::Point beforeScreen{446, 940};
// The same point as the obelisk's "minigame/obelisk/bg" above. The hero turns to its x when a rune
// is done, so move them together.
inline constexpr stage::Point runesOnObelisk{984, 808};
// The installer's icon goes here if the cell is free; otherwise Game::install() takes one that the
// desktop finds.
inline constexpr OSCell installerCell{0, 3};

inline const std::vector<AlbumData> albums = {
    {"folder_biohazard", "icons/folder_catastrophe", {6, 0}, "folder_biohazard/bio_slide", 8},
    {"folder_runi", "icons/folder_runes", {5, 0}, "folder_runi/runi_slide", 5},
    {"folder_favorite", "icons/folder_favorite", {4, 0}, "folder_favorites/fav_slide", 10},
    {"folder_trash", "icons/recycle", {6, 4}, "folder_trash/slide_", 3},
};

inline const std::vector<EraseAreaInfo> notebookPage = {{-20, -171, "pic1"}, {152, -166, "pic2"}, {21, 118, "pic3"}};

}  // namespace scene
