#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/scenething.h"
#include "stage/geometry.h"

#include <vector>

/// Where everything is that both levels at the river show. Clips at 0, 0 are drawn in the scene's own coordinates.
namespace river {

inline const std::vector<SceneThing> shores = {
    {"level_bg_3", "layer_3_bg"},
    {"level_bg_2", "layer_2_bg"},
    {"level_bg_2", "gaf_layer3_waterfall", 0, 0, look::playing},
    {"level_bg_2", "gaf_gaf_water", 0, 0, look::playing},
};
inline const std::vector<SceneThing> banks = {
    {"level_content_bg", "layer_1_bg"},
    SceneThing{"level_over", "layer0_left"}.scaled(2),
    SceneThing{"level_over", "layer0_right", 1350}.scaled(2),
    {"level_content_og", "gaf_magic_bridge_pillars"},
};

/// From the left edge over the bridge to the right edge. The dryad's way lies a little farther back.
inline const PathMap way({{-73, 463},
                          {119, 457},
                          {291, 468},
                          {449, 505},
                          {785, 595},
                          {836, 633},
                          {975, 673},
                          {1116, 703},
                          {1275, 748},
                          {1383, 805},
                          {1536, 840},
                          {2044, 795}});
inline const PathMap driadaWay({{-71, 448},
                                {121, 442},
                                {293, 453},
                                {451, 490},
                                {596, 524},
                                {833, 594},
                                {884, 631},
                                {1116, 690},
                                {1272, 724},
                                {1384, 781},
                                {1537, 816},
                                {2045, 771}});

// The floor, left of the river and beyond it.
inline const std::vector<stage::Rect> leftFloor = {{46, 361, 300, 170}, {342, 406, 170, 170}, {506.5, 457, 309, 170}};
inline const std::vector<stage::Rect> rightFloor = {{812, 526, 370, 180}, {1061, 556, 184, 236}, {1186, 735, 724, 170}};

inline constexpr int pillarsAwake = 41;  ///< frame from which they glow to their clip's end

}  // namespace river
