/*
 * Holds the layout of the yard as plain data: which picture or clip stands in which layer, where
 * figures walk and stand, and where the player can tap. The level's stories look the things up by
 * name, so a name changed here must change there too. Most points are places in the yard, but some
 * are shifts that a story adds to the place of a clip or of the card. Several values depend on
 * each other and on the crane's own numbers, and have to be moved together.
 */
#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/gui/helpnotebook.h"
#include "game/legacy/legacylevel.h"

// Where everything in the yard is.
namespace scene {

using namespace look;

/// Under "centerground", from the back to the front. What hangs on the magnet passes behind the heaps on the ground.
inline const std::vector<const char*> layers = {
    "deep_bg",   "magnet_crane", "owl_lost_card", "trash_bg",   "ground",      "trash_ov",       "booth",
    "content_a", "layer_hero",   "content_b",     "content_og", "level_areas", "level_minigames"};

// Stories ask for a clip without its "gaf_" prefix. Things that wait for their turn start hidden.
// The crane's clips have 0 for x because the crane sets it when it lifts or drops something.
// "gaf_magnet_trash_drop" isn't used by the crane: takeCard() shows it as the heap from which the
// card is gone.
inline const std::vector<SceneThing> things = {
    {"background", "layer_3"},
    {"background", "gaf_layer4_animation", 0, 0, playing},
    {"background", "gaf_layer3_animation", 0, 0, playing},
    {"background", "layer_2", 0, -5},

    {"deep_bg", "gaf_layer2_animation_back", 0, 0, playing},
    {"magnet_crane", "magnet_rack", 939, 198},
    {"trash_bg", "gaf_magnet_trash", 0, 641, hidden | once},
    {"trash_bg", "gaf_magnet_card", 0, 641, hidden | once},
    {"trash_bg", "gaf_magnet_bomb", 0, 666, hidden | once},
    SceneThing{"trash_bg", "heap_card", 1004, 752, centred | hidden}.turned(-14),
    {"ground", "layer_1"},
    {"trash_ov", "gaf_magnet_card_drop", 0, 596, hidden | once},
    {"trash_ov", "gaf_magnet_bomb_drop", 0, 636, hidden | once},

    {"content_a", "gaf_door_enter"},
    {"content_a", "gaf_siren_lamp_on", 0, 0, hidden | playing},
    {"content_a", "siren_lamp_off", 1740, 528},
    {"content_a", "card_small", 1779, 774, hidden},
    {"content_a", "gaf_magnet_trash_drop", 0, 596, hidden},

    {"layer_hero", "gaf_tobrin_sit_down", 0, 0, hidden | once},
    {"layer_hero", "gaf_tobrin_sit_up", 0, 0, hidden},
    {"layer_hero", "gaf_tobrin_use_console", 0, 0, hidden},
    {"layer_hero", "gaf_tobrin_use_card", 0, 0, hidden},
    {"layer_hero", "gaf_tobrin_sees_red", 0, 0, hidden},
    {"layer_hero", "gaf_tobrin_take_card", 0, 0, hidden},
    {"layer_hero", "gaf_cutscene_start", 0, 0, once},
    {"layer_hero", "gaf_robo_tobrin_run", 0, 0, hidden},

    {"content_b", "scaner_leds/led_green_1", 1826, 446, centred},
    {"content_b", "scaner_leds/led_green_2", 1860, 414, centred},
    {"content_b", "scaner_leds/led_green_3", 1882, 493, centred},
    {"content_b", "gaf_scaner_green"},
    {"content_b", "gaf_scaner_red", 0, 0, hidden},
    {"content_b", "gaf_zliden_off_siren_1", 0, 0, hidden},
    {"content_b", "gaf_zliden_off_siren_2", 0, 0, hidden},
    {"content_b", "gaf_owl_with_card", 0, 0, hidden},
    {"content_b", "gaf_owl_lost_card", 0, 0, hidden},
    {"content_b", "gaf_card_blink", 0, 0, once},
    {"content_b", "gaf_robohelper_move", 2500, 593, hidden | playing | mirrored},
    {"content_b", "gaf_robohelper_bomb", 1400, 600, hidden},

    {"content_og", "door_over", 1944, 662},
    {"content_og", "gaf_bubble_magnet", 0, 0, hidden},
    {"content_og", "gaf_bubble_drop", 0, 0, hidden},
    {"content_og", "gaf_bubble_alarm", 0, 0, hidden},
    {"content_og", "gaf_bubble_owl", 0, 0, hidden},
    {"content_og", "gaf_layer2_mushrooms_over", 0, 0, playing},

    {"overground", "layer1"},
    {"overground", "gaf_layer1_animation", 0, 0, playing},
    {"overground", "gaf_particles_1", 1550, 700, playing},
};

/// They lie over the small screen of the crane.
inline const std::vector<SceneThing> boothFront = {
    {"booth", "gaf_particles_2", 0, 0, playing},
    {"booth", "booth/stool", 740, 624},
    {"booth", "poruchni", 394, 593},
    {"booth", "booth/over", 476, 300},
};

// The last number grows from the back to the front, so near layers shift further than distant ones
// and the picture gains depth.
inline const std::vector<ParallaxLayer> parallax = {
    {"layer_2", 0, 50}, {"centerground", 0, 75}, {"overground", 0, 100}};

inline constexpr double robotAboveWay = 115;
// The points run from left to right, from just outside the yard to beyond the gate. Hero and robot
// share this way; the robot's walking data is made from it by robotOn().
inline const PathMap way({{-24, 774},
                          {124, 752},
                          {246, 782},
                          {358, 824},
                          {474, 896},
                          {668, 848},
                          {864, 816},
                          {1108, 818},
                          {1294, 862},
                          {1434, 842},
                          {1604, 852},
                          {1894, 920},
                          {2144, 928}});
/// From the hiding place behind the drums back into the yard.
inline const PathMap wayBack(
    {{839, 1237}, {935, 1151}, {1027, 1055}, {1111, 969}, {1221, 897}, {1374, 865}, {1508, 851}, {1694, 863}});
inline const std::vector<stage::Rect> yard = {{50, 650, 800, 300}, {870, 650, 860, 300}};
// Covers x from 545 to 755 and y from 600 to 700, and so both places where the hero stands in the
// booth, heroInBooth and heroAtStool.
inline constexpr stage::Rect boothFloor{545, 600, 210, 100};
inline constexpr double inBoothY = 610;

inline constexpr ActionSpot boothIn{"booth_in", 500, 400, {600, 520}, 550, "transfer_right"};
inline constexpr ActionSpot boothOut{"booth_out", 500, 300, {300, 800}, anywhere, "transfer_left"};
inline constexpr ActionSpot stool{"stool", 160, 250, {785, 550}, 300};
inline constexpr ActionSpot help{"crane_help", 80, 100, {700, 520}, 180};
inline constexpr ActionSpot console{
    "console", 80, 112, {1780, 776}, 200, "hand", stage::Point{1780, 760}, stage::Point{1802, 815}};
inline constexpr ActionSpot besideConsole{"beside_console", 4000, 3000, {960, 540}, anywhere, "exit_minigame"};
inline constexpr stage::Rect boothWalls{480, 300, 400, 400};
inline constexpr ActionSpot owl{"owl", 130, 140, {800, 260}};  ///< on the booth's roof
// The same point as that of "heap_card" in the list of things; if one moves, the other has to
// follow.
inline constexpr ActionSpot heapCard{"heap_card_spot", 110, 100, {1004, 752}};
inline constexpr ActionSpot hangingCard{"hanging_card", 170, 120, {}};  ///< under the magnet
// Its x of 270 cancels the crane's load shift of -270, so the clump hangs exactly below the crane.
// With the crane at 1000 the clip is at 730 and the clump at 1000.
inline constexpr stage::Point clumpOnMagnet{270, 78};                   ///< seen from its clip
inline constexpr ActionSpot gate{"gate", 130, 350, {1885, 740}, anywhere, "walk_right"};
// The point is empty because it depends on where the crane let go; loseCard() fills it in. Dropped
// at the right stop, the clip stands at (1230, 596), and cardShift makes that (1505, 836).
inline constexpr ActionSpot card{"card", 200, 150, {}, 200};  ///< where the magnet drops it
inline constexpr ActionSpot exit{"exit", 200, 350, {1880, 740}, 250, "exit"};
inline constexpr stage::Rect gateAtEdge{1950, 565, 100, 350};  ///< seen when the picture has scrolled

inline constexpr stage::Point heroOutside{-100, 780}, heroInside{220, 780};
inline constexpr stage::Point robotOutside{-200, 680}, robotInside{100, 780}, robotAtBooth{260, 780};
inline constexpr stage::Point boothDoor{356, 759}, heroInBooth{554, 607}, heroAtStool{729, 619};
inline constexpr stage::Point heroAtConsole{1738, 795}, heroAtSlot{1740, 796}, robotAtConsole{1594, 728};
// Both lie far below the way, whose lowest point has a y of 928. wayBack leads up from there.
inline constexpr stage::Point heroHidden{951, 1059}, robotHidden{872, 1098};
// They end up 100 apart, less than the 200 at which the robot sets off, so it doesn't start after
// the hero at once.
inline constexpr stage::Point heroBack{1550, 850}, robotBack{1450, 850};
// Beyond the gate, whose middle is at 1885, and still on the way, which ends at 2144.
inline constexpr stage::Point gone{2100, 928};

// A fixed place is enough: the crane can't carry the bomb to the other heap, so it falls at the
// right stop.
inline constexpr stage::Point helperAtBomb{1909, 593};
/// Where the card lies, seen from the clip of its fall, and what belongs there.
inline constexpr stage::Point cardShift{275, 240}, blinkShift{-245, -185}, takeCardShift{-289, -222};
inline constexpr stage::Point bubbleFromHero{-100, -240};
// Shifts from the card, not places. For a card at (1505, 836) the hero first stops at (1407, 836),
// then steps to (1477, 815), while the robot waits at (1327, 836).
inline constexpr stage::Point heroAtCard{-28, -21}, heroBeforeCard{-98, 0}, robotAtCard{-178, 0};

/// Only the magnifier shows it.
inline constexpr SceneThing spirit =
    SceneThing{"ground", "gaf_glow_mushrooms_spirit", 1733, 734, playing}.pivot(275, 200);
inline constexpr double spiritSize = 250;

inline const std::vector<EraseAreaInfo> notebookPage = {
    {-112, -197, "pic1"}, {164, -193, "pic2"}, {23, 133, "pic3"}, {181, 383, "small_pic1"}};

}  // namespace scene
