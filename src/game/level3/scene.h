/*
 * Gathers the level's layout as plain data: what is drawn in which layer, where the lift and the
 * hero stand, which areas can be tapped and where the bees sit. The stories take their targets and
 * distances from here. They find pictures by the names in these tables, a clip without its "gaf_",
 * so "gaf_owl" is clip("owl"), and a renamed entry must be renamed there too. Several values are
 * derived from others or have to agree with them, as noted beside them.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"
#include "game/legacy/legacylevel.h"
#include "game/level3/objects/bee.h"

// Where everything on the terrace in the crowns is.
namespace scene {

using namespace look;

/// Under "centerground", from the back to the front.
inline const std::vector<const char*> layers = {"center_bg", "content", "layer_hero", "center_over", "level_areas"};

// Pictures used twice carry a name of their own at the end, as the girders do. Those marked hidden
// wait until a story shows them.
inline const std::vector<SceneThing> things = {
    {"background", "layer_3"},
    {"background", "gaf_layer4_animation", 858, -1, playing},
    {"background", "layer_2"},
    {"background", "gaf_layer3_animation", 505, -15, playing},

    {"center_bg", "layer_1"},
    {"center_bg", "gaf_layer2_animation", 141, 245, playing},
    SceneThing{"center_bg", "poruchni_shadow", 790, 815, quarter}.pivot(155, 0),
    {"center_bg", "over_top", 0, 0, quarter},
    {"center_bg", "gaf_bee", 485, 500, centred | playing},

    {"content", "gaf_door_red_led", 178, 715, playing},
    {"content", "gaf_light_beams", 1150, -94, playing},
    {"content", "gaf_particles_1", 0, 50, playing},
    {"content", "liana", 892, 726, centred},
    {"content", "gaf_tobrin_go_up", 863, 726, centred | hidden},
    {"content", "gaf_tobrin_go_down", 990, 539, centred | hidden},
    {"content", "gaf_tobrin_flower", 242, 348},
    {"content", "gaf_tobrin_take_key", 983, 502},
    {"content", "gaf_owl", 325, -211},
    {"content", "gaf_flower_pollen", 230, 50, centred | hidden},
    {"content", "lift_grider", 1440, -5, plain, "girder_back_left"},
    {"content", "lift_grider", 1800, -5, plain, "girder_back_right"},

    {"layer_hero", "gaf_door", 153, 770, centred | mirrored},
    {"layer_hero", "gaf_tobrin_look_up", 0, 0, centred | hidden},
    {"layer_hero", "gaf_tobrin_fear", 1345, 795, centred | hidden},

    {"center_over", "door_over", 0, 600},
    {"center_over", "poruchni", 6, 853},
    {"center_over", "gaf_help_bubble", 0, 0, hidden},
    {"center_over", "gaf_tobrin_buble_key", 0, 0, centred | hidden},

    {"overground", "over_bot", 0, 799, quarter},
    {"overground", "over_right", 1760, 256, quarter},
    {"overground", "gaf_layer1_animation", 38, 31, playing},
};

inline constexpr stage::Point liftBelow{1633, 1500}, liftAbove{1633, 724};
// The way of 776 divided by 7, about 110.9, so it follows when one of the two ends is moved.
inline constexpr double liftSpeed = (liftBelow.y - liftAbove.y) / 7;
// With the lift at liftAbove, the hero's y is 724 + 71 = 795, just floorY, so he walks in without
// a step.
inline constexpr stage::Point glass{-3, 66}, heroInLift{-60, 71};  ///< seen from the lift
inline constexpr double cableEnd = -232, cableLength = 1300;       ///< on its roof
// The glass starts at the lower end of the shaft, at 1630, 1566, together with the lift.
inline const std::vector<SceneThing> beforeLift = {
    {"content", "lift_glass", liftBelow.x + glass.x, liftBelow.y + glass.y, centred},
    {"content", "gaf_start_anim"},
    {"content", "lift_grider", 1384, -5, plain, "girder_front_left"},
    {"content", "lift_grider", 1856, -5, plain, "girder_front_right"},
};

inline const std::vector<ParallaxLayer> parallax = {
    {"layer_2", 0, 50}, {"layer3_animation", 505, 50}, {"centerground", 0, 100}, {"overground", 0, 150}};

// y grows downwards: the branch at 520 is above the floor at 795.
inline constexpr double branchY = 520, floorY = 795;
inline constexpr stage::Rect branch{630, 370, 370, 300}, floor{125, 710, 1175, 200};

inline constexpr ActionSpot goUp{"go_up", 700, 300, {850, 575}, anywhere, "transfer_up"};
inline constexpr ActionSpot liana{"liana_end", 60, 145, {892, 797}, anywhere, "transfer_up"};  ///< before the floor
/// Also from the panel and the lift.
inline constexpr stage::Rect belowBranch{0, 635, 2040, 445};
// Reaches from 1300 to 2040 across and from 0 to 635 down, so it ends exactly where belowBranch
// begins. Move one and the other has to follow.
inline constexpr ActionSpot besideBranch{"beside_branch", 740, 635, {1670, 317.5}, anywhere, "walk_right"};
inline const ActionSpot goDown{
    "go_down", belowBranch.width,     belowBranch.height, belowBranch.centre(), anywhere, "transfer_down",
    {},        stage::Point{895, 845}};
inline constexpr ActionSpot owlOnLeft{"owl_on_left", 100, 110, {372, 255}};
inline constexpr ActionSpot owlOnRight{"owl_on_right", 100, 110, {1263, 285}};
inline constexpr ActionSpot flower{"flower", 200, 200, {500, 564}, 360};
// Takes size and place from flower, so the two always cover the same area, and only the reach of
// 360 isn't taken over. The key has such a pair too.
inline constexpr ActionSpot flowerFromBelow{"flower_from_below", flower.width, flower.height, flower.at};
inline constexpr ActionSpot key{"key", 50, 50, {1265, 827}, 200};
inline constexpr ActionSpot keyFromAbove{"key_from_above", key.width, key.height, key.at};
inline constexpr ActionSpot panel{"panel", 120, 150, {1265, 710}, 200};
inline constexpr ActionSpot shaft{"shaft", 150, 250, {1400, 900}, 200};
inline constexpr ActionSpot lift{"lift", 550, 250, {1621, 830}, anywhere, "exit"};
inline constexpr stage::Rect liftRoof{1346, 515, 550, 190};  ///< and its window

inline constexpr stage::Point heroOutside{-70, floorY}, heroInside{200, floorY};
inline constexpr stage::Point heroAtLiana{760, 785}, heroClimbedUp{952, 521};
// The flower's clip leaves him a little to the right of where he began, so shakeFlower() puts him
// on the second point before he's shown again.
inline constexpr stage::Point heroAtFlower{625, 509}, heroFromFlower{633, 510};
inline constexpr stage::Point heroAtPanel{1215, 777}, heroAtShaft{1345, floorY};

/// He jumps down on either side of the liana.
struct Descent {
    // A clipScale of -1 mirrors the clip, so one clip serves both sides.
    stage::Point from, to;
    double clipX, clipScale;
};
// jumpDown() takes the right side only beyond this x; at exactly 916 he jumps left.
inline constexpr double middleOfBranch = 916;
// Both jumps go 111 sideways, from 808 to 697 and from 982 to 1093, and end at the same height.
inline constexpr Descent onLeft{{808, 545}, {697, 796}, 800, -1}, onRight{{982, 545}, {1093, 796}, 990, 1};

// The first must equal the place of "gaf_bee" in things, as the bee returns here after its first
// flight.
inline constexpr stage::Point beeAtFlower{485, 500}, beeFled{185, 400};
inline constexpr SceneThing roots{"center_over", "magnificer_roots", 1099, 494, centred};

// Indices 0 to 3 are on level 1, 4 to 6 on level 2 and 7 to 11 on level 3. Bees change isFree, so
// they need a copy that isn't const.
inline const std::vector<BeeLocation> beeLocations = {
    {{958, 276}, 1}, {{1124, 350}, 1}, {{1292, 156}, 1}, {{1546, 164}, 1}, {{376, 204}, 2},  {{678, 280}, 2},
    {{892, 226}, 2}, {{800, 250}, 3},  {{1090, 168}, 3}, {{1270, 242}, 3}, {{1374, 308}, 3}, {{1536, 224}, 3}};
/// Each bee begins on one of these.
struct BeeStart {
    const char* clip;
    int first, last;
};
// The ranges don't overlap, so no two bees can begin on the same place. Together they cover the
// twelve indices from 0 to 11, and must be adapted when beeLocations changes its length.
inline constexpr BeeStart bees[] = {{"gaf_bee1", 0, 4}, {"gaf_bee2", 5, 8}, {"gaf_bee1", 9, 11}};

// LevelNotebook has the same four entries, so change both together.
inline const std::vector<EraseAreaInfo> notebookPage = {
    {21, -217, "pic1"}, {-108, 132, "pic2"}, {157, 61, "pic3"}, {156, 313, "pic4"}};

}  // namespace scene
