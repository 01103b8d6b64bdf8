#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"

// Where everything in the passage is: the road with the platform above it on the left screen, the hall at the pipe's
// far end on the right one.
namespace scene {

using namespace look;

/// The hero is drawn in "pipe" inside the pipe, in "platform" up there, else in the level's own layer between them.
inline constexpr struct {
    const char *key, *parent;
} layers[] = {
    {"walls", "level_content_bg"},    {"pipe", "level_content_bg"},           {"platform_back", "level_content_og"},
    {"platform", "level_content_og"}, {"platform_front", "level_content_og"}, {"front", "level_content_og"},
};

inline const std::vector<SceneThing> things = {
    SceneThing{"walls", "scene_1_layer_3_bg"}.scaled(2),
    {"walls", "scene_1_layer_2_bg"},
    {"walls", "scene_1_layer_1_bg"},
    SceneThing{"walls", "scene_2_layer_3_bg", 2020}.scaled(2),
    {"walls", "scene_2_layer_2_bg", 2020},
    {"walls", "scene_2_layer_1_bg", 2020},
    {"walls", "gaf_bg1_layer2_mushrooms_light", 0, 0, playing},
    {"walls", "gaf_bg2_layer2_mushrooms_light", 0, 0, playing},
    {"walls", "gaf_cutscene", 0, 0, hidden | once},
    {"walls", "gaf_bg1_electro_block_boom"},
    {"walls", "gaf_bg1_minigame_small"},
    SceneThing{"pipe", "gaf_tobrin_says_no", 2213, 635, hidden}.pivot(275, 200),
    {"pipe", "gaf_bg1_door"},

    {"platform_back", "scene_1/platform_down", 0, 540},
    {"platform_back", "scene_1/platform", 0, 440},
    {"platform_back", "gaf_bg1_layer2_floor2_mushrooms_light", 0, 0, playing},
    {"platform_back", "gaf_bg1_fireflies2", 0, 0, playing},
    {"platform", "gaf_bg1_tobrin_pushes_box"},
    {"platform", "gaf_bg1_metall_stick"},
    {"platform", "gaf_bg1_robo_tobrin_up_down", 0, 0, hidden},
    {"platform_front", "scene_1/platform_over", 0, 530},
    {"platform_front", "gaf_bg1_layer2_floor2_1st_plan_mushrooms_light", 0, 0, playing},
    {"platform_front", "gaf_bg1_fireflies1", 0, 0, playing},

    {"front", "scene_1/pipe_over", 1620, 320},
    {"front", "gaf_bg1_teleport", 0, 0, hidden},
    {"front", "gaf_pipe_bubble", 0, 0, hidden},
    {"front", "gaf_current_bubble", 0, 0, hidden},
    {"front", "scene_1/bg1_poruchen_over", 1400, 880},
    {"front", "scene_2/bg2_poruchen_over", 2040, 912},

    {"level_over", "gaf_bg1_fireflies_fly1", 0, 0, hidden},
    SceneThing{"level_over", "scene_1_layer_0_over"}.scaled(2),
    {"level_over", "gaf_bg1_fireflies_fly2", 0, 0, hidden},
    {"level_over", "gaf_bg1_fireflies_fly3", 0, 0, hidden},
    {"level_over", "gaf_bg1_layer1_particles", 0, 0, playing},
    SceneThing{"level_over", "scene_2_layer_0_over", 2070}.scaled(2),
    {"level_over", "scene_2/bg2_layer1_top", 2070},
    SceneThing{"level_over", "gaf_bg2_layer1_smoke", 2700, 1100, playing}.scaled(5).pivot(60, 270),
    SceneThing{"level_over", "gaf_bg2_layer1_smoke", 3560, 1110, playing, "smoke_right"}.scaled(4).pivot(60, 270),
};
/// Only while the secret is still to be found.
inline const std::vector<SceneThing> flyRobots = {{"platform_back", "gaf_bg1_fly_robots", 0, 0, once}};

inline constexpr double width = 4040, height = 1080;
inline constexpr double roadView = 960, hallView = 2930;  ///< x of the camera

inline const PathMap road({{499, 876}, {756, 883}, {1125, 877}, {1493, 879}});
inline const PathMap platform({{668, 511}, {580, 523}, {370, 525}, {219, 479}});
inline const std::vector<stage::Rect> roadFloor = {{457, 762, 1072, 200}};
inline const std::vector<stage::Rect> platformFloor = {{375, 393, 358, 200}};
inline constexpr stage::Rect behindBox{267.5, 393, 159, 200};  ///< floor, once the box is out of the way

inline constexpr ActionSpot rideUp{"ride_up", 495, 382, {689, 440}, anywhere, "transfer"};
/// What is there is reached by it too.
inline constexpr stage::Rect leftOfRide{0, 0, 441.5, 593}, aboveRide{441.5, 0, 278.5, 249};
inline constexpr ActionSpot rideDown{"ride_down", 495, 334, {802, 798}, anywhere, "transfer"};
/// What stands there is reached by it too.
inline constexpr ActionSpot belowPlatform{"below_platform", 1049.5, 487, {524.75, 836.5}, anywhere, "transfer"};
inline constexpr stage::Rect rightBelow{1049.5, 460, 970, 620};
inline constexpr ActionSpot box{"box", 134, 200, {280, 448}, 500};
inline constexpr ActionSpot stickAbove{"stick_above", 100, 300, {131, 388}, 360};
inline constexpr ActionSpot stickBelow{"stick_below", 220, 82, {1136, 923}, 200};
inline constexpr ActionSpot pipe{"pipe_door", 471, 319, {1784, 726}};
inline constexpr ActionSpot pipeEnd{"pipe_end", 296, 455, {2168, 562}, anywhere, "transfer_left"};
inline constexpr ActionSpot hall{"hall", 1600, 1000, {3150, 560}, anywhere, "default"};
inline constexpr ActionSpot ringLock{"ring_lock", 373, 121, {1194, 735}, 200};
inline constexpr ActionSpot lights{"fly_robots", 160, 85, {550, 395}, 200};
inline constexpr double liftReach = 1000, liftEdge = 450;  ///< x: left of it on the road, right of it on the platform
inline constexpr double pipeReach = 1200;

inline constexpr stage::Point heroAtStart{978, 820}, robotAtStart{855, 734};
inline constexpr stage::Point robotAtLift{584, 729}, heroAtLift{830, 823}, heroAbove{720, 456}, heroBelow{820, 823};
inline constexpr stage::Point heroAtBox{360, 418}, heroPushedBox{540, 420}, heroFromBox{470.38, 464.04};
inline constexpr stage::Point heroAtStick{238, 426}, heroThrewStick{658, 469};
inline constexpr stage::Point heroAside{1144, 817}, robotAtStick{938, 807}, robotWithStick{861, 749};
inline constexpr stage::Point robotAtDoor{1400, 728}, robotFromDoor{1311, 720}, heroBesideDoor{1225, 818};
inline constexpr stage::Point heroBeforePipe{1544, 774}, heroInPipe{1618, 764}, heroAtPipeEnd{2213, 635};
inline constexpr stage::Point heroBackInPipe{1627, 758}, heroOutOfPipe{1559, 774}, heroBackOnRoad{1493, 819};

inline constexpr stage::Rect note{1182, 614, 130, 48};  ///< around its middle

// What only the magnifier shows.
inline constexpr SceneThing symbol = SceneThing{"walls", "symbol1", 1843, 299, centred}.from("texture_atlas_notebook");
inline constexpr double symbolSize = 150;

inline const std::vector<EraseAreaInfo> notebookPage = {{21, -184, "pic1"}, {-112, 107, "pic2"}, {157, 106, "pic3"}};

}  // namespace scene
