/*
 * Holds the night scene's data: the clips with their layers and starting states, the lights of
 * windows and rooms, the spots that take taps, and the points where the actors stand. Village
 * reads these tables when it builds the scene, and again in its stories for the places to walk to.
 * The numbers depend on each other, so moving a clip, a wall or a spot usually means moving its
 * partners as well.
 */
#pragma once

#include "game/places/village/villagethings.h"

// What is in the village by night, besides what is always there. The clips draw in the coordinates of the scene.
namespace village {

inline const std::vector<SceneThing> inHouses = {
    {"level_content_bg", "gaf_bg2_vojd", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_vojd_jena_knits", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_travnica_house_fire", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_travnica_house_candles", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_farmer_house_candles", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_farmer_house_fire", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_vojd_house_candles", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_travnica_house_smoke", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_farmer_house_smoke", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_vojd_house_smoke", 0, 0, playing},
};
// Those marked playing run from the start. The garden is not, because expectLift drives its
// frames, and the hidden ones wait until a story or a tap shows them.
inline const std::vector<SceneThing> outdoorThings = {
    {"level_content_bg", "gaf_bg2_fire", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_garden"},
    {"level_content_bg", "gaf_bg2_garden_glow", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_level_start", 0, 0, hidden},
    SceneThing{"layer_hero", "gaf_bg2_obelisk_shine", 0, 0, playing}.standing(868),
    {"level_content_og", "gaf_bg2_obelisk_shine_particles", 0, 0, playing},
    {"level_content_og", "gaf_bg2_obelisk_shine_particles2", 0, 0, playing},
    {"level_content_og", "gaf_bg2_garden_fence_over"},
    {"level_content_og", "gaf_bg2_butterflie1_interactive", 817, 876},
    {"level_content_og", "gaf_bg2_butterflie2_interactive", 156, 786},
    {"level_content_bg", "gaf_bg2_butterflie3_interactive", 183, 622},
    {"level_over", "gaf_bg2_vojd_bubble", 0, 0, hidden},
    {"level_over", "gaf_bg2_vojd_jena_bubble", 0, 0, hidden},
    {"level_over", "gaf_bubble_wait", 0, 0, hidden},
    {"level_over", "gaf_bg2_layer1_particles", 0, 0, playing},
    {"level_over", "gaf_bg2_layer1_particles2", 0, 0, playing},
};
// In the order of the clips' numbers. Each point lies about 275 to the right of its clip's
// position and 201 below it: for the first, 817 + 275 = 1092 and 876 + 201 = 1077. A clip that is
// moved needs its point moved too.
inline constexpr stage::Point butterflies[] = {{1092, 1077}, {431, 987}, {456, 822}};
/// Where the lift will come up; only the magnifier shows it.
inline constexpr SceneThing spirit = SceneThing{"level_over", "gaf_spirit_fire", 1442, 843, playing}.pivot(250, 250);
// Used for both the width and the height of the hidden thing.
inline constexpr double spiritSize = 250;

// Village::addLights passes the scale and the shift on to LampLightData::breathing, and the point
// to the lamp itself.
struct BreathingLight {
    stage::Point at;
    double scale, shift;
};
inline constexpr BreathingLight farmersWindows[] = {{{1003, 628}, 1, 0.7}, {{1007, 482}, 1, 0.6}};
inline constexpr BreathingLight herbalistsWindows[] = {{{284, 487}, 0.4, 0.5}, {{380, 500}, 0.4, 0.5}};
inline constexpr BreathingLight chiefsWindow{{1879, 337}, 0.6, 0.7};
// Rooms take far larger scales than windows, 2 to 2.6 against 0.4 to 1, as one light has to fill
// the whole room.
inline constexpr BreathingLight farmersRoom{{860, 560}, 2.2, 0.1}, herbalistsRoom{{390, 580}, 2, 0.1},
    chiefsRoomLight{{1700, 480}, 2.6, 0.1};
inline constexpr BreathingLight obeliskLight{{776, 802}, 0.7, 0.6};

// The inner point, x = 500, lies within the walls, which end at x = 568; the outer one, x = 586,
// lies just beyond them.
inline const HouseData herbalistsHouse{.outside = {586, 642},
                                       .inside = {500, 612},
                                       .view = {-250, -100},
                                       .front = {"herbalists_front"},
                                       .room = {"dark_around_herbalist"},
                                       .sound = "travnica_house",
                                       .facesLeft = true};
inline constexpr ActionSpot herbalistIn{"herbalists_house",    200, 171, {520, 582}, 150, "transfer_left",
                                        stage::Point{572, 638}};
inline constexpr ActionSpot herbalistOut{"leave_herbalist", 200, 170, {580, 620}, anywhere, "transfer_right"};
// Reaches from x = 480 to 680, so it sticks out past the walls' right edge at 216 + 352 = 568.
// Both end at the same height: 700 + 50 = 432 + 318 = 750.
inline constexpr stage::Rect herbalistsStep{480, 700, 200, 50};  ///< leads out, too
inline constexpr stage::Rect herbalistsWalls{216, 432, 352, 318};
inline constexpr stage::Rect chiefsDoorway{1350, 570, 155, 240};
inline constexpr ActionSpot chief{"chief", 110, 170, {1966, 490}}, chiefsWife{"chiefs_wife", 130, 170, {1805, 485}};
/// The light under the earth, before the lift comes.
inline constexpr ActionSpot glow{"glow", 300, 160, {1660, 1080}, 350, "default", stage::Point{1376, 944}};
// Covers much of the same ground as the glow, but the two are never on together: one needs the
// lift below, the other needs it not to be.
inline constexpr ActionSpot lift{
    "lift", 500, 350, {1700, 1000}, 150, "exit", stage::Point{1376, 944}, stage::Point{1660, 1000}};

inline constexpr stage::Point heroArrived{1269, 706}, driadaArrived{1332, 674};
// An offset, not a place: with him at {1454, 1020} it gives {1182, 548}.
inline constexpr stage::Point heroThinks{-272, -472};  ///< from him to his thought
inline constexpr stage::Point heroFromCoast{217, 843};
// She stands 53 to the left of him and 17 higher, so that they don't cover each other.
inline constexpr stage::Point heroAtLift{1454, 1020}, driadaAtLift{1401, 1003};

}  // namespace village
