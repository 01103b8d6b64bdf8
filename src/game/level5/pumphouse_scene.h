/*
 * Holds the layout of the pump house: what is drawn, where the player can tap, where the
 * characters walk, and the points at which the story places them. The picture lists are separate
 * because other things are added between them: the pipe doors follow one list, and the dark quad
 * comes before another. Rectangles are given as left, top, width and height, whereas an action
 * spot gives its size first and then its centre. The numbers lean on one another, so a moved
 * floor, spot or standing point has to be checked against its neighbours and against the clips.
 */
#pragma once

#include "game/ambient/lamplight.h"
#include "game/ambient/snail.h"
#include "game/core/actors/pathmap.h"
#include "game/core/gui/notebooksheets.h"
#include "game/core/location.h"

// Where everything in the pump house is. Its pictures and clips are drawn in the coordinates of the scene.
namespace pumphouse {

using namespace look;

// The last text in an entry, where there is one, is the name by which thing() finds the picture.
// The two pictures on the wall share 572, 212 and both start hidden, since the story shows one and
// later swaps it for the other. Clips are asked for without the "gaf_" in front, as in
// clip("bg2_water").
inline const std::vector<SceneThing> walls = {
    {"level_content_bg", "scene_right_layer_1"},
    {"level_content_bg", "gaf_bg2_ventelation"},
    {"level_content_bg", "gaf_bg2_neighbours_eyes", 0, 0, hidden},
    {"level_content_bg", "gaf_bg2_smoke", 0, 0, playing},
    {"level_content_bg", "scene_right/water_pic_on_the_wall", 572, 212, hidden, "picture_of_water"},
    {"level_content_bg", "scene_right/thanks_pic", 572, 212, hidden, "picture_of_thanks"},
    {"level_content_bg", "gaf_bg2_water_pump_glass", 0, 0, playing},
    {"level_content_bg", "gaf_bg2_water", 0, 0, playing},
};
/// What stands or happens before the pipe doors.
inline const std::vector<SceneThing> things = {
    {"level_content_bg", "gaf_bg2_robo_open_door"},
    {"level_content_bg", "gaf_bg2_tobrin_take_battery"},
    {"level_content_bg", "gaf_bg2_tobrin_take_valve", 0, 0, hidden},
    {"level_content_bg", "gaf_bg2_tobrin_take_bottle", 0, 0, hidden},
    {"level_content_bg", "gaf_bg2_tobrin_put_full_bottle", 0, 0, hidden},
    SceneThing{"level_content_bg", "gaf_bg2_tobrin_draws_water", 1134, 809, hidden | mirrored}.pivot(275, 200),
    {"level_content_bg", "gaf_bg2_tobrin_use_valve", 0, 0, hidden},
    {"level_content_bg", "gaf_bg2_robo_tobrin_up_down", 0, 0, hidden},

    SceneThing{"level_content_og", "gaf_bg2_tobrin_listens", 0, 0, hidden}.pivot(275, 201),
    {"level_content_og", "scene_right/door_over", 1850, 500},
    {"level_content_og", "scene_right/layer1_1", 0, 900},
    {"level_content_og", "scene_right/layer1_2", 700, 960},
    {"level_content_og", "scene_right/layer1_3", 1380, 930},
    {"level_content_og", "gaf_bg2_top_plant1", 0, 0, playing},
    {"level_content_og", "gaf_bg2_top_plant2", 0, 0, playing},
    {"level_content_og", "gaf_bg2_top_plant3", 0, 0, playing},
    {"level_content_og", "gaf_bg2_over", 0, 0, playing},
    {"level_content_og", "gaf_bg2_light_particles1", 0, 0, playing},
    {"level_content_og", "gaf_bg2_light_particles2", 0, 0, playing},
    {"level_content_og", "gaf_bg2_light_particles3", 0, 0, playing},
    {"level_content_og", "scene_right/water_over", 920, 840, plain, "water_over"},
};
/// Above the darkness of the neighbour's room.
inline const std::vector<SceneThing> bubbles = {
    SceneThing{"level_content_og", "gaf_bg2_valve_bubble", 0, 0, hidden}.scaled(0.55),
    {"level_content_og", "gaf_bg2_robo_bubble", 0, 0, hidden},
    {"level_content_og", "gaf_bg2_neighbour_bubble", 0, 0, hidden},
    {"level_content_og", "gaf_bg2_bottle_waits_bubble", 0, 0, hidden},
    {"level_content_og", "gaf_bg2_valve_waits_bubble", 0, 0, hidden},
};

inline const LampLightData lampLight{"scene_right/light_overlay", 240};
// The first lamp lies inside neighboursRoom, which spans 13 to 806 across and 40 to 490 down, so
// the darkness covers its light too.
inline constexpr stage::Point lamps[] = {{526, 93}, {1365, 93}, {1374, 529}};
inline const std::vector<SnailData> snails = {{{412, 527}, {783, 526}, true},
                                              {{546, 840}, {870, 835}},
                                              {{1537, 847}, {1900, 848}},
                                              {{1085, 359}, {1410, 374}},
                                              {{1119, 213}, {1434, 213}}};

inline constexpr stage::Point pipeBelow{1531, 707}, pipeAbove{153, 259};
// The spot called neighbours covers this same rectangle, as its centre is 13 + 793 / 2 = 409.5 and
// 40 + 450 / 2 = 265. Change both together.
inline constexpr stage::Rect neighboursRoom{13, 40, 793, 450};
inline constexpr std::uint32_t darkness = 0x0A1322;
inline constexpr SceneThing hiddenSymbol =
    SceneThing{"level_content_bg", "bg2/symbol1", 1690, 704, centred}.from("texture_atlas_notebook");

// As long as the water runs, the way below leads through it.
inline const PathMap wetWay(
    {{-13, 845}, {958, 848}, {1165, 874}, {1378, 848}, {1437, 845}, {1577, 844}, {1734, 848}, {1765, 848}});
// It differs from wetWay in the third point alone: there the wet way dips to 874, while this one
// stays level at 848. The ends agree, so the hero can be handed from one to the other when the
// water is gone.
inline const PathMap dryWay(
    {{-13, 845}, {958, 848}, {1161, 848}, {1378, 848}, {1437, 845}, {1577, 844}, {1734, 848}, {1765, 848}});
inline const PathMap upLeftWay({{164, 407}, {645, 416}});
inline const PathMap upRightWay({{1091, 376}, {1521, 377}});
// The rectangle runs from 338.5 to 1753.5, but the ways below start at -13, because the characters
// walk in from beyond the left edge.
inline const std::vector<stage::Rect> floorBelow = {{338.5, 780, 1415, 200}};
inline const std::vector<stage::Rect> floorUpLeft = {{149.5, 344, 525, 120}};
inline const std::vector<stage::Rect> floorUpRight = {{1040, 297, 540, 160}};

// The spot is named for the move and not for the place: the hero crawls up from the lower mouth
// and down from the upper one.
inline constexpr ActionSpot crawlUp{"crawl_up", 150, 150, pipeBelow, 300, "transfer"};
inline constexpr ActionSpot crawlDown{"crawl_down", 150, 150, pipeAbove, 300, "transfer"};
// Both climbs use one rectangle, 844 to 1024 across. What tells them apart is the room the hero is
// in, so their conditions must not hold together.
inline constexpr ActionSpot climbUp{"climb_up", 180, 512, {934, 440}};
inline constexpr ActionSpot climbDown{"climb_down", 180, 512, {934, 440}};
/// Whatever is on the other side of the stairs.
inline constexpr ActionSpot upstairs{"upstairs", 1070, 457, {1385, 228.5}, anywhere, "walk_right"};
inline constexpr ActionSpot downstairs{"downstairs", 1920, 580, {960, 790}, anywhere, "walk_left"};
/// The neighbour's room and all that's outside it, for who is on the other side of the pipe.
inline constexpr ActionSpot neighbours{"neighbours", 793, 450, {409.5, 265}, anywhere, "walk_right"};
inline constexpr ActionSpot outside{"outside", 1920, 580, {960, 790}, anywhere, "walk_left"};
// It shares its left and right edges with the spot upstairs, 850 to 1920, but reaches down to 500
// and not just to 457.
inline constexpr stage::Rect outsideAbove{850, 0, 1070, 500};
inline constexpr ActionSpot water{"water", 130, 240, {1089, 768}, 300};
inline constexpr ActionSpot exit{"exit", 160, 320, {1839, 687}};
inline constexpr ActionSpot pump{"pump", 152, 248, {1536, 228}};
inline constexpr ActionSpot cookPoster{"cook_poster", 50, 50, {316, 327}, 200};
inline constexpr ActionSpot portrait{"portrait", 50, 65, {670, 263}, 200};
inline constexpr ActionSpot hatch{"hatch", 100, 84, {606, 154}};
inline constexpr ActionSpot battery{"battery", 90, 66, {410, 302}, 200, "hand", {}, stage::Point{404, 328}};
inline constexpr ActionSpot table{"table", 80, 122, {509, 339}, 200};
// Both landing points fall within these limits, 815 between 750 and 1120 below and 1176 under 1211
// above. The hero can therefore turn round and use the lift again without walking first.
inline constexpr double nearStairsFrom = 750, nearStairsTo = 1120, nearStairsAbove = 1211;
// Each limit has to lie before the place where the hero then stands, which is 1491 at the pump and
// 1480 at the exit.
inline constexpr double nearPump = 1385, nearExit = 1470;

inline constexpr stage::Point heroIn{286, 791}, robotIn{171, 721};
// The robot's place at the water, 640, is just past the 620 at which the story stops it, so it
// still takes a few steps forward when it's stopped by its own position.
inline constexpr stage::Point robotAtWater{640, 722}, robotAtPipe{1278, 721};
inline constexpr stage::Point heroBelowStairs{887, 790}, heroClimbedUp{1176, 329};
inline constexpr stage::Point heroAboveStairs{1082, 325}, heroClimbedDown{815, 795};
// The clips have the hero drawn in them at a fixed place. These points must match the drawings, or
// he would jump when a clip takes over from him.
inline constexpr stage::Point heroAtBattery{357, 347}, heroAtValve{448, 348}, heroAtBottle{475, 346},
    heroGivesBottle{491, 347};
// This is also where the clip of the hero drawing water is put in the list of things, so the two
// must be moved together.
inline constexpr stage::Point heroInWater{1134, 809}, heroAtPump{1491, 321};
inline constexpr stage::Point robotAtExit{1598, 729}, heroAtExit{1480, 788};
// Both points lie beyond 1920, the right edge of the widest spots, so the two are out of the
// picture when the level is completed.
inline constexpr stage::Point heroOutside{2051, 791}, robotOutside{1989, 721};

inline constexpr stage::Point strangeThing{430, 271};

inline const NotebookSheets::Sheet notebookSheet{"bg2/notebook_bg",
                                                 {{-134, -229, "bg2/pic1"},
                                                  {133, -232, "bg2/pic2"},
                                                  {-137, 18, "bg2/pic3"},
                                                  {137, 22, "bg2/pic4"},
                                                  {-137, 264, "bg2/pic5"},
                                                  {139, 266, "bg2/pic6"}}};

}  // namespace pumphouse
