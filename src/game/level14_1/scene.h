/*
 * Holds the layout of the level as constants: lists of pictures and clips from back to front, the
 * areas that take a tap, the points where the characters stand, and the paths and floors they walk
 * on. The stories add some of these points to the position of a clip or of the lift, so those are
 * offsets and not places in the scene. A thing without a name of its own is found by its key less
 * the gaf_ prefix, as clip("power_on") does. Many numbers belong together, so moving a thing can
 * mean moving its area and the points beside it.
 */
#pragma once

#include "game/ambient/lamplight.h"
#include "game/core/actors/pathmap.h"
#include "game/core/actors/simplelift.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"

// Where everything in the hangar is. Clips without a place draw in the coordinates of the scene.
namespace scene {

using namespace look;

inline constexpr double width = 2020, height = 1180;

// The aquarium, from the back to the front.

inline const std::vector<SceneThing> tankBack = {
    {"level_content_bg", "aqua/aqua_bg", 310, 120},
    {"level_content_bg", "gaf_aqua_plant_big_back", 0, 0, playing},
};
inline const std::vector<SceneThing> tank = {
    {"level_content_bg", "gaf_aquarium", 0, 0, playing},
    {"level_content_bg", "gaf_rocket_door"},
    {"level_content_bg", "gaf_aqua_ground"},
    {"level_content_bg", "gaf_aqua_tobrin_pipe"},
    {"level_content_bg", "gaf_rocket", 0, 0, once},
    {"level_content_bg", "gaf_aqua_rocket2", 0, 0, playing},
};
// The swimmer and the hook are here.
inline const std::vector<SceneThing> tankFront = {
    SceneThing{"level_content_bg", "gaf_tobrin_scary_pike", 0, 0, hidden}.pivot(270, 200),
    SceneThing{"level_content_bg", "gaf_tobrin_scary_pike_with_boot", 0, 0, hidden}.pivot(275, 198),
    {"level_content_bg", "gaf_pike", 0, 0, hidden},
    {"level_content_bg", "gaf_crab"},
    SceneThing{"level_content_og", "gaf_bubble_boot_no", 0, 0, hidden}.pivot(275, 200),
    SceneThing{"level_content_og", "gaf_bubble_bait", 0, 0, hidden}.pivot(275, 200),
    SceneThing{"level_content_og", "gaf_bubble_hook", 0, 0, hidden}.pivot(275, 200),
    SceneThing{"level_content_og", "gaf_bubble_knock", 0, 0, hidden}.pivot(275, 200),
    {"level_content_bg", "gaf_aqua_plant_over", 0, 0, playing},
};
// Same place as aqua_bg in tankBack, so the two must move together.
inline const std::vector<SceneThing> glass = {
    {"level_content_bg", "aqua/aqua_glass", 310, 120},
};

// The two overlap by 2 pixels, from x 770.5 to 353.5 + 419 = 772.5, so there is no gap between
// them. atCap and atTree lie in the pike's part, the points by the pipe and the boot in the open
// one.
inline const stage::Rect openWater{770.5, 209.5, 637, 333}, pikesWater{353.5, 209.5, 419, 333};
inline constexpr double pikeSeesTo = 815;  // x

inline constexpr stage::Point beforePipe{1280, 395}, atPipe{1291, 396}, atBoot{1262, 397}, atCap{766, 304},
    atTree{456, 332};
inline constexpr stage::Point besideHook{58, 1};  // seen from it
inline constexpr stage::Point oldRocket{1076, 436};
inline constexpr double oldRocketHalf = 170;

/// With the pipe.
inline constexpr stage::Rect aquariumsWalls{255, 122, 1291, 472};
// Shares its size, place and reach with pipeTooNarrow; the name and the cursor differ. Its right
// edge, 1444 + 102 = 1546, is also that of aquariumsWalls, 255 + 1291.
inline constexpr ActionSpot pipe{"pipe", 204, 165, {1444, 405}, 300, "transfer_right"};
inline constexpr ActionSpot pipeTooNarrow{"pipe_too_narrow", 204, 165, {1444, 405}, 300, "default"};
inline constexpr ActionSpot crabInDen{"crab_in_den", 150, 120, {668, 525}, anywhere, "default"};
// Covers x 355 to 705 and y 295 to 515. The area of the cap, 450 to 656 and 348.5 to 511.5, lies
// wholly inside it.
inline constexpr ActionSpot pikeOnGuard{"pike_on_guard", 350, 220, {530, 405}, anywhere, "default"};
inline constexpr ActionSpot boot{"boot", 105, 105, {1212, 518}, 250};
inline constexpr ActionSpot cap{"cap", 206, 163, {553, 430}, 350, "hand", {}, stage::Point{606, 408}};
inline constexpr ActionSpot treeHole{"tree_hole",           88, 152, {477, 299}, 200, "transfer_right", {},
                                     stage::Point{494, 248}};
inline constexpr ActionSpot treeExit{"tree_exit",           220, 334, {406, 311}, anywhere, "transfer_left", {},
                                     stage::Point{427, 280}};
// Has no place here, so whoever adds it has to set one first.
inline constexpr ActionSpot hook{"hook", 100, 100, {}};
inline constexpr ActionSpot bareHook{"bare_hook", 100, 100, {}, anywhere, "default"};
inline constexpr double hookReach = 200;

inline constexpr stage::Point shell{987, 431};  // in the hollow tree
inline constexpr double shellSize = 80;

// The hangar.

inline const std::vector<SceneThing> hangarBack = {
    {"level_content_bg", "gaf_aqua_door"},
    {"level_content_bg", "gaf_terminal1"},
    {"level_content_bg", "gaf_terminal2"},
    {"level_content_bg", "layer_1_bg"},
};
// The same clip is used twice for the valves and twice for the rails, so a name of its own has to
// tell one from the other.
inline const std::vector<SceneThing> machines = {
    {"level_content_bg", "gaf_power_on"},
    {"level_content_bg", "gaf_tobrin_use_valve", 450, 743, plain, "valve_left"},
    {"level_content_bg", "gaf_tobrin_use_valve", 981, 745, plain, "valve_right"},
    {"level_content_bg", "gaf_lift_handrails_back", 1605, 605, plain, "rails_back_up"},
    {"level_content_bg", "gaf_lift_handrails_back", 1605, 968, plain, "rails_back_down"},
};
// The lift is here.
inline const std::vector<SceneThing> beforeLift = {
    {"level_content_bg", "lift/lift_over_bot", 1520, 1003},
    {"level_content_bg", "lift/lift_over_top", 1520, 640},
    {"level_content_bg", "gaf_lift_handrails_over", 1605, 605, plain, "rails_over_up"},
    {"level_content_bg", "gaf_lift_handrails_over", 1605, 968, plain, "rails_over_down"},
    {"level_content_bg", "gaf_tobrin_knock", 0, 0, hidden},

    {"level_content_og", "poruchni", 0, 608},
    {"level_content_og", "gaf_rocket_lamps"},
    {"level_content_og", "black_over1", 0, 0, quarter},
    {"level_content_og", "black_over2", 0, 660, quarter},

    {"level_over", "layer1_top1", 0, 0, quarter},
    {"level_over", "layer1_top2", 1010, 0, quarter},
    {"level_over", "layer1_bot", 0, 1000, quarter},
};

inline constexpr stage::Point lamps[] = {{812, 681}, {1334, 681}};
inline constexpr double lampHeight = 400;  // above the floor
inline const LampLightData lampLight{.image = "light/light_bot",
                                     .pivotX = 0,
                                     .small = {0.85, 0.95},
                                     .large = {1.05, 1.15},
                                     .time = {1.5, 3},
                                     .pause = {0, 0},
                                     .style = ease::inOut,
                                     .centred = true};

// The same places as the rails in machines and beforeLift, which have to move along with a
// station.
inline const std::vector<LiftStation> liftStations = {{"up", {1605, 605}}, {"down", {1605, 968}}};
inline constexpr double liftSpeed = 250, liftPause = 0.4, liftReach = 200;
inline constexpr stage::Point heroInLift{0, -25}, heroBeforeLift{0, -5};  // seen from the lift

inline const PathMap wayBelow({{1678, 1020}, {1512, 1019}, {1252, 1008}, {721, 1009}, {579, 1025}, {314, 1024}});
inline const PathMap wayAbove(
    {{362, 614}, {724, 614}, {1235, 613}, {1482, 617}, {1597, 665}, {1697, 660}, {1973, 658}});
// The first spans x 292.5 to 1843.5 and y 914 to 1114, which holds the whole of wayBelow; the
// second does the same for wayAbove with 303.5 to 2002.5 and 558 to 758.
inline const std::vector<stage::Rect> floorBelow = {{292.5, 914, 1551, 200}}, floorAbove = {{303.5, 558, 1699, 200}};

inline constexpr ActionSpot liftBelow{
    "lift_down", 170, 230, {1605, 882}, anywhere, "transfer_right", {}, stage::Point{1605, 832}};
inline constexpr ActionSpot liftAbove{
    "lift_up", 170, 230, {1605, 540}, anywhere, "transfer_right", {}, stage::Point{1605, 482}};
/// The whole storey: the lift leads to it.
inline constexpr ActionSpot storeyAbove{"storey_above", 2200, 690, {960, 345}, anywhere, "transfer_right"};
// Runs from y 730 to 1200 and storeyAbove from 0 to 690, both wider than the scene, so a strip of
// 40 pixels between them belongs to neither.
inline constexpr ActionSpot storeyBelow{"storey_below", 2200, 470, {960, 965}, anywhere, "transfer_right"};
inline constexpr ActionSpot table{"table", 250, 310, {150, 944}, 300};
inline constexpr ActionSpot valveLeft{"left_valve", 100, 110, {722, 942}, 200};
inline constexpr ActionSpot valveRight{"right_valve", 100, 110, {1251, 942}, 200};
inline constexpr ActionSpot aquaDoor{
    "airlock", 110, 224, {1790, 505}, anywhere, "transfer_right", {}, stage::Point{1788, 430}};
inline constexpr ActionSpot crab{"crabs_den", 100, 152, {622, 514}, 200, "hand", {}, stage::Point{646, 466}};
inline constexpr ActionSpot rocketDoor{"hatch", 160, 230, {554, 867}, 300, "exit"};

inline constexpr stage::Point aquaDoorstep{1786, 550};
inline constexpr int aquaDoorOpen = 20;  ///< frame
inline constexpr double aquaDoorReach = 120, rocketDoorReach = 200;

// Beyond the right edge of the scene at 2020, so both walk in from outside.
inline constexpr stage::Point heroArrives{2040, 954}, dryadArrives{2100, 937};
// She stands 54 to his right, between the nearest 50 and the farthest 90 of besideHero.
inline constexpr stage::Point heroStarts{1395, 954}, dryadStarts{1449, 937};
inline constexpr stage::Point heroAtTable{260, 977}, dryadAtTable{307, 954};
inline constexpr double heroFromTable = 29;           // to the right
// Gives x 450 + 304 = 754 at the left valve and 981 + 304 = 1285 at the right one, a little to the
// right of the middles of their areas, 722 and 1251, so he turns left to the wheel.
inline constexpr stage::Point heroAtValve{304, 206};  // seen from its clip
inline constexpr stage::Point heroAtAquaDoor{1786, 549};
inline constexpr stage::Point heroKnocks{592, 555};
// He waits to the right of the hatch at x 554 and she to the left of it, so they turn to face each
// other.
inline constexpr stage::Point heroBeforeRocket{639, 949}, heroAtRocket{566, 887};
inline constexpr stage::Point dryadBeforeRocket{451, 966}, dryadAtRocket{563, 883};

inline const std::vector<EraseAreaInfo> notebookPage = {
    {30, -244, "pic1"}, {-123, 19, "pic2"}, {144, 19, "pic3"}, {-118, 266, "pic4"}, {151, 272, "crab_light"}};

}  // namespace scene
