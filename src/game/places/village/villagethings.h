/*
 * Lists the village's pictures and describes the farmer's and the chief's house, with the spots to
 * tap and the points where the hero stands. The pictures are split into several lists so that a
 * level can put its own things between them. Names link the parts: a HouseData repeats the names
 * of a front and a darkness, and a House looks them up in its place to fade them. The rectangles
 * of walls repeat the positions of the fronts, so moving a house means changing its picture, its
 * walls and its points together.
 */
#pragma once

#include "game/core/scenething.h"
#include "game/places/village/villageground.h"

// What the village looks like by day and by night; only the colours differ.
namespace village {

using namespace look;

// Spares each entry the atlas, which is the same for all still pictures of the village.
constexpr SceneThing picture(const char* layer, const char* key, double x, double y, unsigned look = plain,
                             const char* name = nullptr) {
    return SceneThing{layer, key, x, y, look, name}.from("texture_atlas_village");
}
// Needs no position: these clips are drawn in the scene's own coordinates and so lie at 0, 0.
// Unlike picture(), it sets no atlas.
constexpr SceneThing person(const char* key, const char* name, unsigned look = plain) {
    return {"level_content_bg", key, 0, 0, look, name};
}

inline const std::vector<SceneThing> land = {
    picture("level_bg_3", "scene_village_layer_3_bg", -20, 80),
    picture("level_bg_2", "scene_village_layer_2_bg", 0, 60),
    picture("level_content_bg", "scene_village_layer_1_bg", 0, 80),
};
// Who else is in the houses lies between these two.
inline const std::vector<SceneThing> loft = {
    person("gaf_scene_village_fermer_photoalbum", "loft"),
};
// Must lie over the people in the rooms, since a front hides its room until House fades it out.
inline const std::vector<SceneThing> houseFronts = {
    picture("level_content_bg", "scene_village/travnica_house_over", 170, 240, plain, "herbalists_front"),
    picture("level_content_bg", "scene_village/fermer_house_over", 680, 180, plain, "farmers_front"),
    picture("level_content_bg", "scene_village/vojd_house_over", 1330, 140, plain, "chiefs_front"),
};
inline const std::vector<SceneThing> front = {
    SceneThing{"layer_hero", "gaf_scene_village_tachka", 0, 0, plain, "barrow"}.standing(928),
    picture("level_content_og", "scene_village/bridge_fence", 560, 1016),
    picture("level_content_og", "scene_village/fence_over", -40, 1020),
    picture("level_over", "scene_village/layer_over_left1", -30, 40),
    picture("level_over", "scene_village/layer_over_left2", -30, 200),
    picture("level_over", "scene_village/layer_over_left3", -30, 1020),
    picture("level_over", "scene_village/layer_over_right_bot", 1850, 1060),
    picture("level_over", "scene_village/layer_over_right_top", 1700, 40),
};
// Around the house that he's in.
inline const std::vector<SceneThing> darkness = {
    picture("level_over", "fermer_house_over", 0, 0, quarter, "dark_around_farmer"),
    picture("level_over", "vojd_house_over", 0, 0, quarter, "dark_around_chief"),
    picture("level_over", "travnica_house_over", 0, 0, quarter, "dark_around_herbalist"),
};

// No sound is named, so a House built from this plays none unless with() supplies one. facesLeft
// stays false, and so he turns right once he's inside.
inline const HouseData farmersHouse{.outside = {815, 713},
                                    .inside = {868, 675},
                                    .view = {0, -100},
                                    .front = {"farmers_front"},
                                    .room = {"dark_around_farmer"}};
inline const HouseData chiefsHouse{.outside = {1385, 669},
                                   .inside = {1476, 626},
                                   .view = {335, -100},
                                   .front = {"chiefs_front"},
                                   .room = {"dark_around_chief"}};

inline constexpr ActionSpot toCoast{
    "to_coast", 200, 400, {20, 800}, 250, "transfer_left", stage::Point{20, 900}, stage::Point{75, 940}};
inline constexpr ActionSpot farmerIn{"farmers_house", 200, 243, {858, 635}, 250, "transfer"};
inline constexpr ActionSpot farmerOut{"leave_farmer",        208, 111, {809, 812}, anywhere, "transfer_left", {},
                                      stage::Point{770, 762}};
// As large as farmerOut and in line with it: the middle is at 705 + 208 / 2 = 809, the x of that
// spot. Its own middle height is 694.5 + 111 / 2 = 750, a little farther up than the spot's 812.
inline constexpr stage::Rect farmersThreshold{705, 694.5, 208, 111};  ///< leads out, too
// Starts at the corner of the picture farmers_front, 680, 180.
inline constexpr stage::Rect farmersWalls{680, 180, 480, 620};
inline constexpr ActionSpot ladder{"ladder", 70, 220, {856, 546}};
// The upper part of farmersWalls: the same corner and width, but 330 of its 620 in height. Loft
// uses it for the way down, which is open only while he is above.
inline constexpr stage::Rect loftsWalls{680, 180, 480, 330};
// Lets a tap on the loft from the room below count as a wish to climb. Loft offers it only while
// he is in the house and not yet above, as it would otherwise compete with what can be tapped up
// there.
inline constexpr ActionSpot insideLoft{"loft_from_below", 340, 155, {920, 428}, anywhere, "transfer_up"};
inline constexpr ActionSpot album{"album", 58, 81, {1002, 448}};
inline constexpr ActionSpot chiefIn{"chiefs_house", 220, 185, {1430, 605}, 200};
inline constexpr ActionSpot chiefOut{"leave_chief",          151, 240, {1278, 641}, anywhere, "transfer_left", {},
                                     stage::Point{1393, 722}};
inline constexpr stage::Rect chiefsSteps{1201.5, 694, 215, 140};  ///< lead out, too
// Starts at the corner of chiefs_front and reaches to 1330 + 750 = 2080, beyond the scene's width
// of 1920.
inline constexpr stage::Rect chiefsWalls{1330, 140, 750, 640};
inline constexpr double nearChiefsDoor = 150;
inline constexpr ActionSpot barrow{"barrow", 100, 60, {1270, 900}, 150};

/// A tap on the old stone, or beside its foot, would lead behind it.
inline constexpr ActionSpot obelisk{"obelisk_foot", 156, 326, {728, 722}, anywhere, "walk_right"};
inline constexpr stage::Point heroBeforeStone{780, 942};

// Loft walks him to the first before he climbs and sets him on one of the two after each climb.
// They must therefore fit the ends of the climbs in the clip, or he would jump when it is over.
inline constexpr stage::Point heroAtLadder{860, 589}, heroInLoft{956, 434};
inline constexpr stage::Point heroAtBarrow{1169, 892};

}  // namespace village
