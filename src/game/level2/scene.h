/*
 * Holds the station's layout as constant tables: layers, pictures, lamps, upper rooms, spots to
 * act on and places for the hero to stand. The tables refer to each other by name, so a thing that
 * is renamed in one must be renamed in the others. The level's stories look up things and walk the
 * hero by these values. Positions are in the scene's own coordinates, 1920 wide and 1080 high.
 */
#pragma once

#include "game/ambient/lamplight.h"
#include "game/legacy/legacylevel.h"
#include "game/level2/objects/minigamen.h"

// Where everything in the station is.
namespace scene {

using namespace look;

/// Under "centerground", from the back to the front. The hero passes behind "doors" while he's in a lift.
inline const std::vector<const char*> layers = {"doors", "layer_hero", "overs", "level_areas", "room_overs"};

// Each entry gives layer, picture, position, look and, where needed, a name. Pictures used more
// than once, such as "door_light" and "gaf_door_module", need names of their own to be told apart.
// The stories find the others by the picture's name, without "gaf_" for clips: "gaf_door_lamp" is
// clip("door_lamp"). What is hidden here waits for a story to show it.
inline const std::vector<SceneThing> things = {
    {"background", "background"},
    {"background", "pipes_left", 355, 196, hidden},
    {"background", "pipes_right", 1655, 196, hidden},
    {"background", "gaf_door_lamp", 660, 621, hidden},
    {"background", "gaf_terminal_keyboard", 1057, 643, hidden},
    {"background", "gaf_sparks_open_door", 1113, 613, hidden},

    SceneThing{"doors", "gaf_tobrin_sit_chair", 1395, 321}.pivot(275, 200),
    SceneThing{"doors", "gaf_animal", 1563, 839, playing}.pivot(275, 200),
    {"doors", "gaf_steam", 221, 35, playing},
    {"doors", "door_light", 810, 816, plain, "light_down_left"},
    {"doors", "door_light", 171, 258, plain, "light_up_left"},
    {"doors", "door_light", 1213, 816, plain, "light_down_right"},
    {"doors", "door_light", 1213, 258, plain, "light_up_right"},
    SceneThing{"doors", "gaf_door_module", 635, 649, plain, "door_down_left"}.pivot(180, 55),
    SceneThing{"doors", "gaf_door_module", -7, 89, plain, "door_up_left"}.pivot(180, 55),
    SceneThing{"doors", "gaf_door_module", 1037, 648, plain, "door_down_right"}.pivot(180, 55),
    SceneThing{"doors", "gaf_door_module", 1037, 90, plain, "door_up_right"}.pivot(180, 55),
    {"doors", "flower", 400, 915, centred},
    {"doors", "gaf_door_exit", 1549, 602},

    SceneThing{"layer_hero", "gaf_tobrin_knock", 1267, 852, hidden}.pivot(75, 76),
    {"layer_hero", "gaf_tobrin_flower", 372, 903, centred | hidden},

    {"overs", "door_over", 1905, 754},
    SceneThing{"overs", "comp_light", 522, 275, plain, "glow_left"}.pivot(388, 210.5),
    SceneThing{"overs", "comp_light", 1792, 290, plain, "glow_right"}.pivot(388, 210.5),
    {"overs", "lamp", 10, 610, plain, "lamp_1"},
    {"overs", "lamp", 997, 610, plain, "lamp_2"},
    {"overs", "lamp", -51, 89, plain, "lamp_3"},
    {"overs", "lamp", 938, 88, plain, "lamp_4"},
    {"overs", "over5", 894, 37, quarter},
    {"overs", "over6", 1640, 9, quarter},
    {"overs", "over7", -1, 85, quarter},
    {"overs", "over8", 68, 840, quarter},
    {"overs", "gaf_top_plant2", 1095, -60, playing},
    {"overs", "gaf_top_plant3", 74, -65, playing},

    {"room_overs", "cover_left"},
    {"room_overs", "cover_right", 900, 0},

    {"overground", "over1", -5, 533, quarter},
    {"overground", "over2", -4, 959, quarter},
    {"overground", "over3", 877, 978, quarter},
    {"overground", "over4", 1291, 968, quarter},
    {"overground", "gaf_top_plant1", 401, 449, playing},
    {"overground", "gaf_layer1_anim1", 146, 507, playing},
    {"overground", "gaf_layer1_anim2", -47, -47, playing},

    {"panels", "gaf_help_1", 0, 480, centred | hidden},
};
/// Between the upper rooms one sees the sky, which no lamp lights.
struct Lamp {
    // Must be the name of an entry in things, such as "lamp_1".
    const char* name;
    stage::Rect room;
};
// The rectangles are x, y, width and height. Both lower lamps share the whole ground floor, from y
// 610 to 1080. The upper ones stop at x 584 and start again at 916, which leaves out the 332 of
// sky between the rooms.
inline constexpr Lamp lamps[] = {{"lamp_1", {0, 610, 1920, 470}},
                                 {"lamp_2", {0, 610, 1920, 470}},
                                 {"lamp_3", {0, 88, 584, 322}},
                                 {"lamp_4", {916, 88, 1004, 322}}};
inline const LampLightData lampLight{
    .image = "light", .pivotX = 75, .small = {0.5, 1}, .large = {1.5, 3.5}, .time = {0.5, 2}, .pause = {0, 1}};

inline const std::vector<ParallaxLayer> parallax = {{"overground", 0, 30}};

/// Each upper room has a lift of its own and a console with pipes, which lights one gate of the terminal.
struct UpperRoom {
    // "down_left" stands for "door_down_left" and "light_down_left" in things, so both of these
    // must exist for each lift end.
    const char *liftBelow, *liftAbove;  ///< "door_", "light_" + this
    // All three are names in things. ride() fades the cover out as the hero comes up and in again
    // as he goes down; mended starts hidden, and mend() shows it when the board has been solved.
    const char *cover, *glow, *mended;
    stage::Rect floor;
    ActionSpot console;
    ActionSpot upstairs;  ///< the room from elsewhere
    MinigameN::Layout pipes;
};

// Give the upstairs spots their size and centre: leftRoom runs from x 0 to 600 and y 80 to 410, so
// its centre is {300, 245}.
inline constexpr stage::Rect leftRoom{0, 80, 600, 330}, rightRoom{900, 80, 1020, 330};

// The left room comes first, as the terminal's gates are counted from the left too. A piece is its
// kind, column, row, first turn and correct turn. At up, a bend joins left and down, and a
// straight piece joins left and right. On the left board the current enters {2, 0} from above,
// goes by {1, 0}, {1, 1} and {2, 1} to the cross at {2, 2}, and then straight down and out below
// {2, 4}. From the first turns that takes 2 + 0 + 1 + 3 + 0 + 1 + 1 = 8 taps.
inline const std::vector<UpperRoom> upperRooms = {
    {"down_left",
     "up_left",
     "cover_left",
     "glow_left",
     "pipes_left",
     {50, 170, 320, 350},
     {"console_left", 150, 150, {450, 300}, 260},
     {"upstairs_left", leftRoom.width, leftRoom.height, leftRoom.centre(), anywhere, "walk_left"},
     {{2, 0, {0, -90}, MinigameN::down},
      {2, 4, {0, 90}, MinigameN::up},
      {{MinigameN::bend, 2, 0, MinigameN::left, MinigameN::right},
       {MinigameN::bend, 1, 0, MinigameN::left, MinigameN::left},
       {MinigameN::bend, 1, 1, MinigameN::right, MinigameN::down},
       {MinigameN::bend, 2, 1, MinigameN::right, MinigameN::up},
       {MinigameN::cross, 2, 2, MinigameN::up, MinigameN::up},
       {MinigameN::straight, 2, 3, MinigameN::up, MinigameN::right},
       {MinigameN::straight, 2, 4, MinigameN::up, MinigameN::right}}}},
    {"down_right",
     "up_right",
     "cover_right",
     "glow_right",
     "pipes_right",
     {1000, 170, 640, 350},
     {"console_right", 150, 150, {1750, 300}, 260},
     {"upstairs_right", rightRoom.width, rightRoom.height, rightRoom.centre(), anywhere, "walk_right"},
     {{1, 0, {-90, 0}, MinigameN::right},
      {0, 2, {-90, 0}, MinigameN::right},
      {{MinigameN::straight, 1, 0, MinigameN::right, MinigameN::up},
       {MinigameN::bend, 2, 0, MinigameN::right, MinigameN::up},
       {MinigameN::bend, 2, 1, MinigameN::left, MinigameN::down},
       {MinigameN::straight, 3, 1, MinigameN::right, MinigameN::up},
       {MinigameN::bend, 4, 1, MinigameN::up, MinigameN::up},
       {MinigameN::straight, 4, 2, MinigameN::up, MinigameN::right},
       {MinigameN::bend, 4, 3, MinigameN::left, MinigameN::right},
       {MinigameN::cross, 3, 3, MinigameN::up, MinigameN::up},
       {MinigameN::bend, 3, 4, MinigameN::down, MinigameN::right},
       {MinigameN::straight, 2, 4, MinigameN::up, MinigameN::up},
       {MinigameN::straight, 1, 4, MinigameN::right, MinigameN::up},
       {MinigameN::bend, 0, 4, MinigameN::right, MinigameN::down},
       {MinigameN::bend, 0, 3, MinigameN::right, MinigameN::left},
       {MinigameN::bend, 1, 3, MinigameN::left, MinigameN::right},
       {MinigameN::bend, 1, 2, MinigameN::down, MinigameN::up},
       {MinigameN::straight, 0, 2, MinigameN::right, MinigameN::up}}}},
};

// The heights at which the hero walks below and above. Each must lie within its floor: 930 is
// inside hall, which spans 850 to 1100, and 331 is inside the upper rooms' floors, which span 170
// to 520.
inline constexpr double belowY = 930, aboveY = 331;
inline constexpr stage::Rect hall{150, 850, 1600, 250};

/// From upstairs.
inline constexpr ActionSpot downstairs{"downstairs", 1920, 480, {960, 840}, anywhere, "walk_left"};

// A spot's position is its centre, and it lies over the thing it serves: this one at {400, 914},
// the flower at {400, 915}. If a thing moves, its spot and the hero's places beside it must move
// too.
inline constexpr ActionSpot flower{"flower_spot", 100, 100, {400, 914}, 300};
inline constexpr ActionSpot chair{"chair", 60, 60, {1395, 321}, 180};
// Lies over the small lever on the wall, whose own place is set in consolebattery.cpp.
inline constexpr ActionSpot battery{
    .name = "battery", .width = 100, .height = 200, .at = {940, 810}, .reach = 250, .marker = stage::Point{937, 832}};
// Has the same size and centre as darkScreen, which is for the time before there's power, so the
// two must move together.
inline constexpr ActionSpot screen{"screen", 90, 70, {1338, 813}};
inline constexpr ActionSpot exit{"exit", 200, 380, {1820, 805}, 340};
/// Before there's power.
inline constexpr ActionSpot darkScreen{"dark_screen", 90, 70, {1338, 813}, anywhere, "walk_right"},
    shutExit{"shut_exit", 300, 380, {1750, 805}, anywhere, "walk_right"};

// heroOutside is left of the scene's edge at 0, so the hero walks into view when he arrives.
inline constexpr stage::Point heroOutside{-100, belowY}, heroInside{150, belowY};
// The flower stands off the walking line, so smellFlower() brings him back to belowY afterwards.
inline constexpr stage::Point heroAtFlower{340, 910}, heroFromFlower{300, belowY};
// While he sits, a clip plays in his place. He walks to the first point before it and is set down
// at the second after it, so these must fit the clip's figure at its start and end.
inline constexpr stage::Point heroAtChair{1370, 305}, heroFromChair{1369, 309};
// heroAtScreen equals the position of "gaf_tobrin_knock" in things; if they differed, he would
// seem to jump when the knocking starts. heroGone is past the right edge at 1920, so he is out of
// sight before the exit shuts.
inline constexpr stage::Point heroAtScreen{1267, 852}, heroGone{2000, belowY};

}  // namespace scene
