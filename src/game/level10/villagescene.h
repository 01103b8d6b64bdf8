/*
 * Lists what the village shows by day and where things happen in it: the clips and pictures with
 * their layers, the spots that take taps, the floors, and the points where the hero and the dryad
 * stand. Village adds the lists on construction and hands the spots and floors to its actions; its
 * stories look things up by the names given here, so a name has to change in both places. Many
 * points belong to a clip that draws the hero himself, and they have to move together with it.
 */
#pragma once

#include "game/places/village/villagethings.h"

// What is in the village by day, besides what is always there. The clips draw in the coordinates of the scene.
namespace village {

// Behind the fronts of the houses, whose lamps burn only while he's in.
inline const std::vector<SceneThing> inHouses = {
    picture("level_content_bg", "scene_village/sun_on_ground", 1060, 900, centred).scaled(2),
    person("gaf_scene_village_end_scene_runes", "runes", hidden),
    picture("level_content_bg", "scene_village/farmer_house_light1", 1010, 580, centred),
    picture("level_content_bg", "scene_village/farmer_house_light2", 905, 340, centred),
    picture("level_content_bg", "scene_village/farmer_house_light3", 776, 636, centred),
    picture("level_content_bg", "scene_village/vojd_house_light", 1500, 540, centred, "chiefs_light1"),
    picture("level_content_bg", "scene_village/vojd_house_light", 1810, 420, centred, "chiefs_light2"),
    picture("level_content_bg", "scene_village/farmers_flask", 1056, 619, plain, "farmers_flask"),
    person("gaf_scene_village_fermer", "farmer"),
    person("gaf_scene_village_vojd", "chief", playing),
    person("gaf_scene_village_vojd_house_candles", "candles", playing),
    person("gaf_scene_village_vojd_house_candles_over", "candles_above", playing),
    person("gaf_scene_village_tobrin_take_salt", "salt"),
};
// The clip "tries_door" lies exactly at heroAtChiefsDoor and "fright" at heroAtMonster, because
// each takes his place where he has just stopped. The clips in layer_hero lie at 0, 0, which says
// nothing of their depth, so standing gives the y they stand at.
inline const std::vector<SceneThing> outdoorThings = {
    person("gaf_scene_village_travnica_house_door", "herbalist"),
    person("gaf_scene_village_travnica_house_green_smoke", "green_smoke", hidden | once),
    person("gaf_scene_village_travnica_bush", "bush"),
    person("gaf_scene_village_vojd_house_door", "chiefs_door"),
    person("gaf_scene_village_kettle_smoke", "kettle_smoke", playing),
    person("gaf_scene_village_crone", "crone"),
    person("gaf_scene_village_lift_lamps", "lamps", hidden),
    person("gaf_scene_village_tobrin_take_pumpkin", "pumpkin_bed"),
    person("gaf_scene_village_garden", "garden"),
    person("gaf_scene_village_jivoglot", "monster"),
    person("gaf_scene_village_garden_front", "garden_front"),
    person("gaf_scene_village_tobrin_digs_worms", "worms_bed", hidden),
    person("gaf_gaf_tobrin_driada_clean_garden", "cleaning", hidden),
    person("gaf_scene_village_butterflies", "butterflies", playing),
    SceneThing{"level_content_bg", "gaf_tobrin_try_open_door", 1379, 666, hidden, "tries_door"}.pivot(275, 200).scaled(
        0.9),
    SceneThing{"level_content_bg", "gaf_tobrin_scary", 1441, 1014, hidden, "fright"}.pivot(275, 200),
    SceneThing{"layer_hero", "gaf_scene_village_farmer_house_door", 0, 0, plain, "farmers_door"}.standing(768),
    SceneThing{"layer_hero", "gaf_scene_village_tobrin_take_ax", 0, 0, plain, "axe"}.standing(806),
    SceneThing{"layer_hero", "gaf_scene_village_obelisk", 0, 0, playing, "obelisk"}.standing(868),
    SceneThing{"layer_hero", "gaf_scene_village_end_scene", 0, 0, hidden, "end_scene"}.standing(905),
    SceneThing{"layer_hero", "gaf_scene_village_end_scene_fisherman", 0, 0, hidden, "fisherman"}.standing(950),
    SceneThing{"layer_hero", "gaf_scene_village_tobrin_driada_exit", 0, 0, hidden, "leaving"}.standing(930),
    SceneThing{"level_content_og", "gaf_scene_village_butterflie_2_interactive", 1095, 1077}.pivot(275, 200),
    SceneThing{"level_content_og", "gaf_scene_village_butterflie_3_interactive", 458, 825}.pivot(275, 200),
    SceneThing{"level_content_og", "gaf_scene_village_dragonfly_1_interactive", 423, 976}.pivot(275, 200),
};
inline const std::vector<SceneThing> sunlight = {
    {"level_over", "gaf_scene_village_sunbeams_layer_over", 0, 0, playing, "sunbeams"},
    {"level_content_og", "gaf_scene_village_light_particles", 0, 0, playing, "dust"},
};
// These have no names of their own and are looked up by the clip's name without "gaf_":
// "gaf_bubble_fermer_gj" is found as "bubble_fermer_gj". All start hidden, and the stories show
// them.
inline const std::vector<SceneThing> bubbles = {
    {"level_over", "gaf_bubble_fermer_story_1", 0, 0, hidden},
    {"level_over", "gaf_bubble_fermer_story_2", 0, 0, hidden},
    {"level_over", "gaf_bubble_fermer_story_3", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_travnica_wait", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_fermer_pumpkin_water", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_fermer_gj", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_crone_ingradients", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_crone_pumpkin", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_crone_fish", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_crone_need_salt", 0, 0, hidden},
    {"level_over", "gaf_bubble_vojd_sleep_story_1", 0, 0, hidden},
    {"level_over", "gaf_bubble_vojd_sleep_story_2", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_tobrin_think_about_fisherman", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_tobrin_think_about_fermer", 0, 0, hidden},
    {"level_content_og", "gaf_scene_village_end_scene_bubbles", 0, 0, hidden},
};

// The names are those from the lists above. His lights have none, so they go by the paths of their
// pictures.
inline const HouseData farmersHouseByDay =
    farmersHouse.with({"farmers_door", "obelisk", "end_scene", "fisherman"},
                      {"scene_village/farmer_house_light1", "scene_village/farmer_house_light2",
                       "scene_village/farmer_house_light3", "dust"});
// Both lights use the same picture, so its path couldn't tell them apart; hence their own names.
inline const HouseData chiefsHouseByDay =
    chiefsHouse.with({"chiefs_door", "kettle_smoke"}, {"chiefs_light1", "chiefs_light2"}, "vojd_sleep_loop");

inline constexpr ActionSpot farmer{.name = "ask_farmer",
                                   .width = 154,
                                   .height = 140,
                                   .at = {1049, 655},
                                   .marker = stage::Point{1022, 606}};  // with his flask

// Without field names the order is name, width, height, place, reach, cursor and marker.
inline constexpr ActionSpot chief{"ask_chief", 96, 113, {1966, 503}, 150};
/// The way out leads from its floor to the left first.
inline constexpr ActionSpot belowChiefsHouse{"below_chiefs_house", 750, 400, {1705, 980}, anywhere, "transfer_left"};
inline constexpr ActionSpot salt{.name = "take_salt",
                                 .width = 60,
                                 .height = 120,
                                 .at = {1530, 532},
                                 .reach = 200,
                                 .marker = stage::Point{1530, 502}};

inline constexpr ActionSpot herbalist{"ask_herbalist", 200, 171, {520, 582}, 150, "hand", stage::Point{572, 638}};
inline constexpr ActionSpot crone{"ask_crone", 150, 130, {1560, 807}};
inline constexpr ActionSpot pot{"pot", 230, 170, {1600, 805}, anywhere, "walk_right"};
// From x 1117 to 1400 and y 570 to 1050, to the left of the pot. heroWaitsForSoup, at 1243, 771,
// must stay inside, as that's where he's sent so that she can hear him.
inline constexpr stage::Rect croneHears{1117, 570, 283, 480};

// Lies over the worms' spot, but that one opens only when the garden is clean, which is when this
// one closes.
inline constexpr ActionSpot garden{"weeds", 387, 272, {1657, 1048}, 150, "hand", stage::Point{1453, 1061}};
inline constexpr ActionSpot worms{"worms", 263, 99, {1623, 1129}, 200};
inline constexpr ActionSpot pumpkin{
    .name = "pumpkin", .width = 150, .height = 130, .at = {1880, 932}, .reach = 150, .marker = stage::Point{1875, 914}};
inline constexpr ActionSpot axe{"axe", 75, 85, {1142, 766}};
// A strip from x 1010 to 1358 and y 720 to 785. Outside it the axe takes no tap; heroAtAxe and
// driadaAtAxe are both within.
inline constexpr stage::Rect axeReached{1010, 720, 348, 65};
inline constexpr ActionSpot exit{"exit", 200, 150, {1240, 587}, 300, "exit"};

// From x 1420 to 1843 and y 910 to 1080, which takes in his places on the bed, at the worms and at
// the pumpkin. It opens once the monster is gone.
inline const std::vector<stage::Rect> gardenFloor = {{1420, 910, 423, 170}};
// The two overlap from x 1702 to 1801 and y 562 to 648, so the floor is one piece from the salt to
// the chief.
inline const std::vector<stage::Rect> chiefsFloor = {{1455, 562, 346, 170}, {1702, 478, 245, 170}};

inline constexpr stage::Point heroAtFarmer{921, 647};
inline constexpr stage::Point heroAtChiefsDoor{1379, 666}, heroAtSalt{1511, 594};
// To the right of the door's spot at x 520, which is why knock turns him left.
inline constexpr stage::Point heroAtHerbalist{594, 638};
inline constexpr stage::Point heroPassesPot{1407, 839}, heroGivesPumpkin{1493, 827}, heroGivesFish{1489, 824},
    heroWaitsForSoup{1243, 771};
// The leap takes him 29 to the left and 2 up, to the same point where he stands when the cleaning
// begins.
inline constexpr stage::Point heroAtMonster{1441, 1014}, heroFled{1412, 1012};
inline constexpr stage::Point heroCleans{1412, 1012}, driadaCleans{1356, 1002};
inline constexpr stage::Point heroCleaned{1384, 1012}, driadaCleaned{1430, 1022};
inline constexpr stage::Point heroOnBed{1554, 988}, heroAtWorms{1650, 1052};
inline constexpr stage::Point heroAtPumpkin{1804, 927}, heroLiftsPumpkin{1764, 929};
inline constexpr stage::Point heroAtAxe{1207, 737}, driadaAtAxe{1296, 752}, driadaAtBarrow{1084, 862};
inline constexpr stage::Point heroSeesStone{1386, 670}, heroAtStone{1117, 878}, driadaAtStone{1052, 896};
inline constexpr stage::Point viewOfStone{0, 110};
inline constexpr stage::Point heroAtGate{1269, 746}, driadaAtGate{1211, 766};

// Lies between the salt's place at x 1511 and the left end of the floor at 1455. He isn't past it
// while he takes the salt, but crosses it when he walks on to the left.
inline constexpr double warningBefore = 1501;  ///< x in the chief's house, on the way out with the salt

}  // namespace village
