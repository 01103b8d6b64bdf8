/*
 * Adds to the shared land of the coast what is there by night: clips, the light of the fire and
 * the spots the hero can use. The Coast class reads the lists in a fixed order between those of
 * the land, so the list a thing stands in decides what it covers.
 */
#pragma once

#include "game/ambient/lamplight.h"
#include "game/places/village/coastthings.h"

// What is on the coast by night, besides the land itself. The clips draw in the coordinates of the scene.
namespace coast {

// Added after the sky and before the land, which therefore covers the falling stars.
inline const std::vector<SceneThing> nightSky = {
    {"level_bg_3", "gaf_bg1_falling_stars", 0, 0, playing},
};
// Added before the front of the house, so that fire and candles lie behind it.
inline const std::vector<SceneThing> inHouse = {
    {"level_content_bg", "gaf_bg1_water", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_fisherman_boat", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_fisherman_house_candles", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_fisherman_house_fire", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_fisherman_house_smoke", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_red_eyes", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_layer2_plants", 0, 0, playing},
};
// The bubbles stay hidden until somebody speaks, and the conditions of robot and campfire read
// whether they are visible.
inline const std::vector<SceneThing> people = {
    {"level_content_bg", "gaf_robo_off"},
    {"level_content_bg", "gaf_bg1_fire", 0, 0, playing},
    {"level_content_og", "gaf_bg1_robo_bubble", 0, 0, hidden},
    {"level_content_og", "gaf_bg1_fisherman_bubble1", 0, 0, hidden},
    {"level_content_og", "gaf_bg1_farmer_bubble2", 0, 0, hidden},
    {"level_over", "gaf_bg1_layer_particles", 0, 0, playing},
};

inline constexpr stage::Point heroFromVillage{1779, 859};
// Given to LampLight together with fireLight, so the glow sits here while the flames are a clip of
// their own in people.
inline constexpr stage::Point fire{1141, 798};
inline const LampLightData fireLight = LampLightData::breathing("scene_coast/fire_overlay", 0.8, 0.3);

inline constexpr ActionSpot toVillage{.name = "to_village",
                                      .width = 200,
                                      .height = 400,
                                      .at = {1900, 800},
                                      .reach = 250,
                                      .cursor = "transfer_right",
                                      .reachedFrom = stage::Point{1900, 900},
                                      .marker = stage::Point{1890, 910}};
inline constexpr ActionSpot robot{"robot", 250, 150, {895, 785}, 250};
inline constexpr ActionSpot campfire{"campfire", 300, 150, {1150, 785}, 150};
/// On the path the hero would stand in the fire.
inline constexpr ActionSpot beforeFire{"before_fire", 330, 100, {1145, 880}, anywhere, "walk_left"};
// Used twice: the detour around the fire leads through it, and listen() walks the hero to it. It
// lies 110 below the spot before the fire, at y 990 against 880.
inline constexpr stage::Point heroListens{1160, 990};  ///< his feet

}  // namespace coast
