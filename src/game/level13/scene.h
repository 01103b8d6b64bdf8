/*
 * Holds the places and distances for the river in the morning, read by the level's setup and by
 * its stories. What belongs to the river itself, such as shores, banks and floors, comes from the
 * river namespace; here is what this level adds.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"

// Where everything is at the river on the morning after.
namespace scene {

using namespace look;

// Each key names an image of the texture atlas. The point is the middle of the bush, since
// addBushes() centres the pivot first.
inline constexpr struct {
    const char* key;
    stage::Point at;
} bushes[] = {
    {"layer3_bush4_right", {1300, 640}}, {"layer3_bush1_right", {1204, 622}}, {"layer3_bush2_right", {1420, 630}},
    {"layer3_bush3_right", {1960, 640}}, {"layer3_bush2_left", {610, 560}},   {"layer3_bush3_left", {780, 556}},
    {"layer3_bush1_left", {700, 566}},
};

// Hidden clips wait for a story: the butterflies for fly(), the bubble for listen().
inline const std::vector<SceneThing> things = {
    {"level_content_bg", "gaf_owl_sleep"},
    {"level_content_bg", "herb_rack", 520, 180},
    SceneThing{"level_content_bg", "gaf_travnica_work", 512, 348, playing}.scaled(0.9),
    {"level_content_bg", "gaf_stone_bridge"},
    {"level_content_bg", "gaf_bear"},
    {"level_content_bg", "gaf_butterflie_fly1", 0, 0, hidden},
    {"level_content_bg", "gaf_butterflie_fly2", 0, 0, hidden},
    {"level_content_bg", "gaf_butterflie_fly3", 0, 0, hidden},
    {"level_content_bg", "gaf_fireflies", 0, 0, playing},
    {"level_content_bg", "gaf_bugs", 0, 0, playing},
    {"level_content_og", "gaf_travnica_bubble", 520, 0, hidden},
    {"level_over", "gaf_layer1_particle_left", 0, 0, playing},
    {"level_over", "gaf_layer1_particle_right", 0, 0, playing},
};

// The last one is an offset, not a place: added to heroOutside it puts the dryad at {2145, 763},
// behind the hero as he walks in to the left.
inline constexpr stage::Point heroOutside{2115, 773}, heroAtStart{1765, 784}, driadaBesideHero{30, -10};
inline constexpr stage::Point heroLeaves{-123, 423}, driadaLeaves{-85, 392};

// The stones wake when the hero's x is between 1033 and 1233.
inline constexpr double bridgeX = 1133, bridgeNear = 100;
inline constexpr double bareFrom = 750, bareTo = 1165;  ///< no flowers grow on the bridge

// She can be heard from x 220 to 780, both ends excluded.
inline constexpr double herbalistX = 500, herbalistNear = 280;
inline constexpr double leftOfHerbalist = 460;  ///< he who stands left of it is on her left
inline constexpr ActionSpot herbalist{
    .name = "herbalist", .width = 200, .height = 200, .at = {459, 229}, .marker = stage::Point{509, 185}};
// Not an action of the hero: peek() makes it a spot and waits for a tap on it.
inline constexpr ActionSpot bear{"bear", 314, 210, {288, 691}};
inline constexpr ActionSpot exit{.name = "exit",
                                 .width = 257,
                                 .height = 433,
                                 .at = {29, 356},
                                 .cursor = "exit_left",
                                 .marker = stage::Point{80, 448}};
inline constexpr stage::Point wayOut{40, 414};
inline constexpr double wayOutNear = 300;

inline constexpr stage::Rect bag{441, 330, 80, 80};  ///< around its middle

// What only the magnifier shows.
inline constexpr SceneThing spirit = SceneThing{"level_content_og", "gaf_spirit", 1546, 444, playing}.pivot(300, 300);
// Serves as both width and height of the hidden thing.
inline constexpr double spiritSize = 300;
inline const std::vector<EraseAreaInfo> notebookPage = {{27, 12, "light"}};

}  // namespace scene
