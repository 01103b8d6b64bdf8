/*
 * Holds the level's layout as plain constants: lists of things for each layer, walking paths, tap
 * areas, and the places where the characters stand. Within a list, order is depth, and
 * Game::init() adds the lists with fog and the puzzle between them, so moving an entry to another
 * list can change what covers it. Coordinates are in scene units, with y growing downwards. Some
 * numbers have to agree with others here or in stonepuzzle.cpp.
 */
#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"

// Where everything at the waterfall is: a scene of one screen's width and more than two screens' height, with the
// meadow at its foot and the obelisk's top above.
namespace scene {

using namespace look;

inline constexpr double width = 1920, height = 2360;
// All three have x 960, half the scene's width, so the camera only has to move up and down between
// them.
inline constexpr stage::Point meadowView{960, 1770}, puzzleView{960, 1340}, topView{960, 540};
// It lies 100 above the meadow's view.
inline constexpr double waterfallView = 1670;  ///< y of the camera while the hero looks up

// Fog drifts before the waterfall, branches sway over the trees.
inline const std::vector<SceneThing> gorge = {
    SceneThing{"level_bg_3", "layer_3_bg"}.scaled(2),
    {"level_bg_2", "waterfall_bushes/waterfall_tree", 1170, 640},
    {"level_bg_2", "waterfall_bushes/waterfall_bush3", 1860, 1240, centred},
    {"level_bg_2", "waterfall_bushes/waterfall_bush2", 1470, 1290, centred},
    {"level_bg_2", "waterfall_bushes/waterfall_bush1", 1480, 1890, centred},
    {"level_bg_2", "layer_2_left"},
    {"level_bg_2", "layer_2_right", 985},
};
// Both trees use the same branches and shifts; only the place and the art differ.
inline constexpr stage::Point pinkBranches{609, 0}, greenBranches{210, 0};
/// From the back to the front.
inline constexpr struct {
    // The number picks the image, while the position in the array sets the depth, so the two
    // needn't agree. Shifts count from the tree: branch 7 of the pink one stands at (609 + 169, 0
    // + 686) = (778, 686).
    int number;
    stage::Point shift;
} branches[] = {{7, {169, 686}}, {6, {151, 531}}, {5, {-26, 369}}, {4, {57, 291}},
                {2, {-11, 11}},  {1, {0, 0}},     {3, {-11, 214}}};

// Added after the branches and before the far fog, which therefore drifts in front of the water.
inline const std::vector<SceneThing> waterfall = {
    {"level_bg_2", "gaf_waterfall_bot", 1500, 1180, playing},
    {"level_bg_2", "gaf_waterfall_top", 1540, 0, playing | hidden},
};
// Added to the same layer after the far fog, so these stones, the spray and the rainbow stay clear
// of it.
inline const std::vector<SceneThing> spray = {
    {"level_bg_2", "stone4", 1450, 2050, centred},
    {"level_bg_2", "stone5", 1600, 2080, centred},
    {"level_bg_2", "stone6", 1905, 2060, centred},
    SceneThing{"level_bg_2", "gaf_waterfall_smoke_bot", 1440, 1800, playing}.scaled(4),
    SceneThing{"level_bg_2", "gaf_waterfall_smoke_top", 1480, 1020, playing}.scaled(4),
    {"level_bg_2", "gaf_bugs", 300, 1500, playing},
    {"level_bg_2", "stone1", 1500, 1200, centred},
    {"level_bg_2", "stone2", 1700, 1215, centred},
    {"level_bg_2", "stone3", 1890, 1195, centred},
    SceneThing{"level_bg_2", "rainbow", 1560, 1780}.pivot(250, 250).scaled(2),
};

// Shares its layer with the puzzle and is added first, so the stone circles lie on top of the
// obelisk's clips.
inline const std::vector<SceneThing> meadow = {
    {"level_content_bg", "gaf_dot_layer3", 0, 1990, playing},
    {"level_content_bg", "layer_1_bg", 0, 477},
    SceneThing{"level_content_bg", "center_bushes/layer2_bush2", 690, 2085}.pivot(135, 156),
    SceneThing{"level_content_bg", "center_bushes/layer2_bush3", 1330, 2090}.pivot(213, 202),
    SceneThing{"level_content_bg", "center_bushes/layer2_bush1", 820, 2098}.pivot(152, 175),
    {"level_content_bg", "center_bushes/layer2_bush1_over", 1120, 2010},
    {"level_content_bg", "gaf_obelisk_breathes", 0, 0, playing},
    {"level_content_bg", "gaf_magic_ball_obelisk_light", 760, 1600},
    {"level_content_bg", "gaf_obelisk_interract", 700, 1780},
    {"level_content_bg", "gaf_teleport_stone_active", 1000, 1640, hidden},
    {"level_content_bg", "gaf_obelisk_top_light", 996, 445, hidden | once},
};
// Added after the puzzle, so the golem and the obelisk's top can cover it. The near fog follows
// later and covers the clips that this list puts in "level_content_og".
inline const std::vector<SceneThing> beforeThePuzzle = {
    {"level_content_bg", "gaf_golem", 1380, 1700, once},
    {"level_content_bg", "gaf_obelisk_top", 705, 188, hidden | once},

    {"level_content_cg", "gaf_dot_layer2", 0, 2040, playing},
    {"level_content_cg", "gaf_tobrin_look_waterfall", 1691 - 275, 1993 - 200, hidden},
    {"level_content_cg", "gaf_driada_from_tp", 0, 0, hidden | once},
    {"level_content_og", "gaf_tobrin_from_tp1", 0, 0, hidden | once},
    {"level_content_og", "gaf_tobrin_from_tp2", 0, 0, hidden | once},

    {"level_content_og", "gaf_circles_rule", 0, 0, hidden},

    {"level_over", "gaf_layer0_plants1", 0, 2050, playing},
    {"level_over", "gaf_layer0_plants2", 1420, 2050, playing},
    {"level_over", "layer1_bush1", -60, 2150},
    {"level_over", "layer1_tree", -90, 1180},
    {"level_over", "layer1_fog", 0, 2200},
    {"level_over", "gaf_dot_layer1", 0, 2100, playing},
    {"level_over", "layer1_bush2", 1850, 2290, centred},
    {"level_over", "gaf_particles1", 0, 1230, playing},
    {"level_over", "gaf_particles2", 960, 1230, playing},
};

// One for each path, in the order of RuneRings::paths; the puzzle's constructor reads them by that
// index.
inline constexpr stage::Point pathLights[] = {{900, 1350}, {940, 1220}, {1090, 1160}};
inline constexpr stage::Point pathsMeet{760, 830};

// Runs from left to right. Its last point is the nearest to the waterfall and the golem, so
// changes there affect whether their reach still covers it.
inline const PathMap heroWay({{122, 2159},
                              {333, 2177},
                              {514, 2168},
                              {700, 2156},
                              {895, 2150},
                              {1070, 2175},
                              {1320, 2163},
                              {1546, 2138},
                              {1668, 2118}});
// Has a point for each one of heroWay, 25 to 31 higher, which keeps the dryad slightly behind the
// hero.
inline const PathMap dryadWay({{108, 2130},
                               {319, 2148},
                               {500, 2139},
                               {686, 2127},
                               {882, 2125},
                               {1076, 2144},
                               {1306, 2134},
                               {1546, 2112},
                               {1668, 2092}});
inline const std::vector<stage::Rect> floor = {{226.5, 2088, 1567, 200}};

// The circles below borrow its reach and place, so a tap on them leads to the obelisk and not to
// the circle. Their own places and sizes repeat the first two circles in stonepuzzle.cpp and must
// change with them.
inline constexpr ActionSpot obelisk{"obelisk", 207, 239, {1060, 1981}, 250};
/// Whoever taps these means the obelisk, too.
inline constexpr ActionSpot circlesOverMeadow[] = {
    {"small_circle", 240, 240, {950, 1706}, obelisk.reach, "hand", obelisk.at},
    {"middle_circle", 320, 320, {1235, 1423}, obelisk.reach, "hand", obelisk.at}};
// The end of heroWay is about 412 from here, within the reach of 450.
inline constexpr ActionSpot waterfallEdge{"waterfall", 192, 556, {1846, 1746}, 450};
// The end of heroWay, (1668, 2118), is about 105 from the point in reachedFrom, well within 220.
inline constexpr ActionSpot golem{.name = "golem",
                                  .width = 260,
                                  .height = 250,
                                  .at = {1796, 2100},
                                  .reach = 220,
                                  .reachedFrom = stage::Point{1773, 2111},
                                  .marker = stage::Point{1773, 2140}};
/// Both at the lower edge of the view of the stone circles.
inline constexpr ActionSpot backRight{.name = "leave_puzzle",
                                      .width = 814,
                                      .height = 195,
                                      .at = {1528, 1860},
                                      .cursor = "transfer_left",
                                      .marker = stage::Point{1528, 1800}};
// Only x is used, as the second rectangle keeps the first one's height. Between the two, from 787
// to 1121, a gap stays free for the smallest circle, which spans 830 to 1070.
inline constexpr stage::Point backLeft{380, 1860};

// Both start left of the scene's edge at x 0, out of view.
inline constexpr stage::Point heroOutside{-79, 2105}, dryadOutside{-129, 2085}, heroArrives{270, 2105};
inline constexpr stage::Point heroAtObelisk{996, 2025}, dryadAtObelisk{966, 2017}, dryadFromObelisk{1037, 2003};
inline constexpr stage::Point heroSteppedBack{924, 2089}, dryadSteppedBack{863, 2052};
// The clip "gaf_tobrin_look_waterfall" is placed by these same numbers, less (275, 200), so a
// change to the hero's place has to be made there too.
inline constexpr stage::Point heroAtWaterfall{1691, 1993}, dryadAtWaterfall{1575, 2005};
inline constexpr stage::Point heroAtGolem{1668, 2062}, dryadAtGolem{1546, 2036};

/// Where the golem sends them: the places of the clips in which they arrive.
inline constexpr struct {
    // Hero and dryad of one entry belong together, so an index must pick both.
    stage::Point hero, dryad;
} landings[] = {{{364, 1942}, {427, 1905}}, {{209, 1973}, {264, 1898}}, {{385, 1947}, {323, 1900}}};
// Added to a landing place, these give a point in the scene: for the first dryad, (427 + 276, 1905
// + 145) = (703, 2050).
inline constexpr stage::Point firstHeroLanded{266, 144}, heroLanded{267, 144}, dryadLanded{276, 145};  ///< from there
inline constexpr double firstLandingShift = -30;

// What only the magnifier shows.
inline constexpr SceneThing spirit = SceneThing{"level_content_og", "gaf_spirit", 505, 1959, playing}.pivot(200, 200);
// Game::init() passes it twice, as both extents of the spirit's area.
inline constexpr double spiritReach = 1000;

inline const std::vector<EraseAreaInfo> notebookPage = {{32, 23, "pic"}};

}  // namespace scene
