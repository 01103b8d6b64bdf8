/*
 * Lists the coast's pictures layer by layer and describes the fisherman's house with the spots and
 * rectangles around its door. The names given to things tie the two together: fishermansHouse
 * repeats them, and a House looks them up in its place to fade them. A name changed in one spot
 * must therefore change in the other.
 */
#pragma once

#include "game/core/scenething.h"
#include "game/places/village/coastground.h"

// What the coast looks like by day and by night; only the colours differ.
namespace coast {

using namespace look;
inline constexpr const char* atlas = "texture_atlas_coast";

inline const std::vector<SceneThing> sky = {
    SceneThing{"level_bg_3", "scene_coast_layer_3_bg"}.from(atlas),
};
inline const std::vector<SceneThing> land = {
    SceneThing{"level_bg_2", "scene_coast_layer_2_bg"}.from(atlas),
    SceneThing{"level_content_bg", "scene_coast_layer_1_bg"}.from(atlas),
    SceneThing{"level_content_bg", "scene_coast/fishman_house_stilts", 1400, 740, plain, "stilts"}.from(atlas),
    SceneThing{"level_content_bg", "scene_coast/fishman_house", 1500, 380, plain, "fishermans_room"}.from(atlas),
};
// What happens in the fisherman's room lies before these.
inline const std::vector<SceneThing> houseFront = {
    SceneThing{"level_content_bg", "scene_coast/fishman_house_over", 1480, 300, plain, "fishermans_front"}.from(atlas),
};
inline const std::vector<SceneThing> openDoor = {
    SceneThing{"level_content_og", "scene_coast/fishman_house_door_open", 1672, 572, plain, "fishermans_door"}.from(
        atlas),
};
// fishermans_dark starts invisible: a House sets its alpha to 0 when built and raises it only
// while he's in.
inline const std::vector<SceneThing> front = {
    SceneThing{"level_over", "scene_coast_layer_over_left", -5, 868}.from(atlas),
    SceneThing{"level_over", "scene_coast_layer_over_right1", 904, 1016}.from(atlas),
    SceneThing{"level_over", "scene_coast_layer_over_right2", 1780, 377}.from(atlas),
    SceneThing{"level_over", "fisherman_house_over", 0, 0, quarter, "fishermans_dark"}.from(atlas),
};

// The picture fishermans_room is in neither list: it is uncovered when the front and the open door
// fade out, not faded in itself.
inline const HouseData fishermansHouse{.outside = {1592, 703},
                                       .inside = {1668, 677},
                                       .view = {300, -50},
                                       .front = {"fishermans_front", "fishermans_door"},
                                       .room = {"fishermans_dark"},
                                       .sound = "fisherman_house"};
inline constexpr ActionSpot houseIn{"fisherman_house_in", 164, 184, {1632, 655}, 200};
inline constexpr ActionSpot houseOut{"fisherman_house_out",  210, 325, {1426, 680}, anywhere, "transfer_left", {},
                                     stage::Point{1590, 770}};
inline constexpr stage::Rect threshold{1529.5, 750, 207, 90};  ///< leads out, too
// Starts at the same corner, 1480, 300, as the picture fishermans_front, so the two must move
// together.
inline constexpr stage::Rect fishermansWalls{1480, 300, 560, 480};
inline constexpr ActionSpot paper{"fisherman_paper", 52, 60, {1564, 672}};

/// The hero is where the dryad's way doesn't lead: on the shore, by the fire, at the house.
inline bool isAbove(stage::Point hero) {
    // Heights grow downwards, so a smaller y is farther up. The limit changes at the house: at
    // 1400, 880 he is above, since 880 < 890, but at 1600, 800 he isn't, since from x = 1540 on he
    // must be under 750.
    return hero.x > 100 && hero.x < 1920 && (hero.x < 1540 ? hero.y < 890 : hero.y < 750);
}

}  // namespace coast
