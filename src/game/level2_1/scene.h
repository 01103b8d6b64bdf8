/*
 * Constant tables and points that lay out three floors, with their things, glows, doors, walkable
 * areas and the spots where the hero acts. The floors share one coordinate system in which y grows
 * downwards, from the rooms at 0 to the end of the laboratory. Entries refer to one another by
 * name, as a glow does to its thing, so a renamed thing has to be renamed there too. Many points
 * also depend on others nearby, and moving one means checking its partners.
 */
#pragma once

#include "game/core/gui/helpnotebook.h"
#include "game/core/gui/liftconsole.h"
#include "game/legacy/legacylevel.h"

// Where everything in the research station is. Its floors lie one above the other in one scene.
namespace scene {

using namespace look;

/// Under "centerground", from the back to the front. The hero passes behind "lift_over" and "flask" on his rides.
inline const std::vector<const char*> layers = {"walls", "computer",  "lift",  "lift_over",   "flask",   "layer_hero",
                                                "acts",  "professor", "front", "level_areas", "consoles"};

inline const std::vector<ParallaxLayer> parallax = {{"centerground", 0, 100}, {"overground", 0, 200}};
// The height is the end of the lowest floor, 1308 + 1080 = 2388.
inline constexpr stage::Rect house{0, 0, 2287, 2388};

/// One of the three floors.
struct FloorPlan {
    const char* name;
    // The floors adjoin without gaps: the rooms end at 668, where the greenhouse begins, and that
    // ends at 668 + 640 = 1308, where the laboratory begins. A changed height moves every floor
    // below it.
    double top, height;
    double cameraY, earY;
    stage::Point lift;
    double upTime = 0;  ///< seconds from the start of a ride up to it until the hero has left the one below
};

// No ride up ends on the lowest floor, so upTime keeps its default of 0.
inline constexpr FloorPlan lab{"lab", 1308, 1080, 2000, 1848, {32, 2084}};
// On the way up from the laboratory the hero leaves that floor's view after 3 seconds. The time
// belongs to the floor he is going to, not to the one he leaves.
inline constexpr FloorPlan greenhouse{"greenhouse", 668, 640, 1000, 1000, {32, 992}, 3};
inline constexpr FloorPlan rooms{"rooms", 0, 668, 500, 540, {33, 352}, 2};

/// A lamp's glow, which pulses and now and then nearly goes out.
struct Glow {
    // The name given to the thing in its floor's table. "light_1" stands in both labThings and
    // roomThings, so such a name is unique within one floor, not in the whole scene.
    const char* thing;
    double small, large;
    double shortPause, longPause;
    int fewPulses, manyPulses;  ///< between two dips
};

/// A door that opens while the hero is near.
struct DoorPlan {
    const char* clip;
    double x, reach;
    // The exit door opens on frames 110 to 140 and closes on 140 to 169, so the closing frames
    // follow directly on the opening ones.
    int opens, open, shut;  ///< frames: it opens from the first to the second and closes to the third
    const char *openSound, *closeSound;
};

// The laboratory.

inline const std::vector<SceneThing> labThings = {
    {"walls", "level_1_bg", 0, 1308},
    SceneThing{"walls", "ventelation_screw", 513, 1879, plain, "fan_1"}.pivot(88, 91),
    {"walls", "ventelation_net", 416, 1783, plain, "net_1"},
    SceneThing{"walls", "ventelation_screw", 512, 1592, plain, "fan_2"}.pivot(88, 91),
    {"walls", "ventelation_net", 415, 1496, plain, "net_2"},
    {"walls", "gaf_floar1_comps", 390, 1939, playing},
    {"walls", "gaf_ventelation_leds", 432, 1686},
    {"walls", "gaf_door_exit_leds", 1568, 2060, hidden | once},
    {"walls", "gaf_door_exit", 1705, 1816},

    {"acts", "gaf_tobrin_professor_hands", 175, 1977, hidden | once},
    {"acts", "gaf_tobrin_professor_hands", 1968, 2000, hidden | once | mirrored, "farewell"},
    {"acts", "gaf_tobrin_set_tomato", 876, 2075, hidden | once},
    {"acts", "gaf_tobrin_fear", 1950, 2027, hidden | once | mirrored},
    {"acts", "gaf_robo_helper_fly", 700, 1500, playing},
    {"acts", "gaf_robo_helper_scan", 264, 1800, hidden | once},

    {"professor", "gaf_professor_sit", 1138, 2049, hidden | once},
    {"professor", "gaf_professor_work", 1138, 2049, hidden},
    {"professor", "gaf_professor_happy", 1138, 2049, hidden | once},
    {"professor", "gaf_professor_up", 1138, 2049, hidden | once},

    {"front", "gaf_table_normal", 1100, 2120, playing},
    {"front", "gaf_table_work", 1101, 2120, hidden | once},
    {"front", "gaf_table_stable", 1101, 2120, hidden},
    {"front", "gaf_floar1_blue_particles", 1504, 1941, playing},
    SceneThing{"front", "level_1_lamp_light", 932, 1307, plain, "light_1"}.pivot(536.5, 0),
    {"front", "gaf_lamp_particles_1", 700, 1300, playing},
    SceneThing{"front", "level_1_lamp_light", 1629, 1307, plain, "light_2"}.pivot(536.5, 0),
    {"front", "gaf_lamp_particles_1", 1350, 1300, playing, "lamp_particles_2"},
    {"front", "gaf_professor_buble_driada", 210, 1698, hidden | once},
    {"front", "gaf_bubble_tomato", 1160, 1730, hidden | once},
    {"front", "gaf_bubble_folder", 1160, 1730, hidden | once},
    {"front", "gaf_bubble_use_tomato", 1160, 1780, hidden | once},

    {"overground", "floar1_layer1_top", 0, 1301, quarter},
    {"overground", "floar1_layer1_bot", -1, 2210, quarter},
};
// In field order, light_1 swings between 0.7 and 1, pauses for 2 to 4 and has 4 to 7 pulses
// between two dips.
inline constexpr Glow labGlows[] = {{"light_1", 0.7, 1, 2, 4, 4, 7}, {"light_2", 0.7, 1, 2, 4, 2, 5}};
inline constexpr DoorPlan exitDoor{
    "door_exit", 2025, 320, 110, 140, 169, "floar1_door_exit_open", "floar1_door_exit_close"};

// Covers x from 60 to 1860. The points heroOutside, heroInDoor and heroLeaves lie beyond it on
// purpose of the entrance and the exit.
inline constexpr stage::Rect labFloor{60, 2205, 1800, 200};
inline constexpr double labFloorY = 2225;

inline constexpr ActionSpot professor{.name = "ask_professor",
                                      .width = 200,
                                      .height = 150,
                                      .at = {1420, 2250},
                                      .reach = 240,
                                      .marker = stage::Point{1412, 2128}};
// A square around the professor's marker: 1377 + 35 = 1412 and 2093 + 35 = 2128. Move the two
// together.
inline constexpr stage::Rect professorsMarker{1377, 2093, 70, 70};
inline constexpr ActionSpot table{.name = "table",
                                  .width = 140,
                                  .height = 160,
                                  .at = {1207, 2250},
                                  .reach = 280,
                                  .reachedFrom = stage::Point{1180, 2280},
                                  .marker = stage::Point{1207, 2228}};
inline constexpr ActionSpot exit{"exit", 150, 450, {1950, 2080}, 340, "exit"};

inline constexpr stage::Point heroOutside{-200, 2205}, heroEnters{100, 2205}, heroInDoor{1900, 2205},
    heroLeaves{1930, 2165};
// The hero's entrance ends at x = 100, short of this line, so the meeting waits until he is walked
// further to the right. The line also lies beyond liftEnds, so he is out of the lift by then.
inline constexpr double heroIsSeen = 326;
inline constexpr stage::Point heroGreets{405, 2194}, professorGreets{485, 2177};
inline constexpr stage::Point professorAtDesk{1413, 2249}, professorGotUp{1436, 2254};
inline constexpr stage::Point heroAtTable{1151, 2275}, heroInFear{1675, 2227};
inline constexpr stage::Point heroInPhoto{1738, 2217}, professorInPhoto{1659, 2201};
inline constexpr stage::Point robotLooks{394, 1600}, robotGoes{-800, -400};
inline constexpr stage::Point computer{1288, 2020};

// The rooms upstairs.

inline const std::vector<SceneThing> roomThings = {
    {"walls", "level_3_bg"},
    {"walls", "gaf_floar3_wc_close", 460, 180, playing},
    {"walls", "gaf_level_3_charging", 800, 190, playing},
    {"walls", "gaf_level_3_decor", 1110, 20, playing},
    {"walls", "gaf_level_3_screen_1", 1310, 110, playing},
    {"walls", "gaf_level_3_screen_2", 1415, 186, playing},
    {"walls", "gaf_level_3_clock", 1440, 60, playing},
    {"walls", "gaf_level_3_lamp", 1880, 290},
    {"walls", "gaf_level_3_door", 719, 176},
    SceneThing{"walls", "level_3_light", 1262, 214, plain, "light_1"}.pivot(116.5, 125),
    SceneThing{"walls", "level_3_light", 1656, 204, plain, "light_2"}.pivot(116.5, 125),
    SceneThing{"walls", "energy_ball", 1470, 425}.pivot(25, 25),

    {"lift_over", "level3_over_lift", 0, 463},

    {"acts", "gaf_tobrin_lamp", 1633, 336, hidden | once},
    {"acts", "gaf_tobrin_jump_bed", 1433, 180, hidden | once},
    {"acts", "gaf_tobrin_knock", 1020, 228, hidden | once, "tobrin_knock_1"},
    {"acts", "gaf_tobrin_knock", 379, 224, hidden | once, "tobrin_knock_2"},
    {"acts", "gaf_tobrin_energy_ball", 1246, 224, hidden | once},

    {"front", "level_3_door_over", 1050, 170},
    {"front", "level_3_table", 1330, 520},

    {"overground", "level3_over", -55, 503, quarter},
};
inline constexpr Glow roomGlows[] = {{"light_1", 0.4, 1, 2, 3, 2, 4}, {"light_2", 0.4, 1, 1, 3, 3, 5}};
// The light in rooms.cpp follows this clip with frame limits of its own: 18 and 30 while it opens,
// 42 while it closes. They have to stay within these ranges, or the dark room would light up or go
// dark at the wrong moment.
inline constexpr DoorPlan roomDoor{"level_3_door", 1019, 260, 1, 30, 60, "floar3_door_open", "floar3_door_close"};
// The black cover takes exactly this place, x from 1110 to 2010 and y from 15 to 665, and so ends
// just above the bottom of the floor at 668.
inline constexpr stage::Rect darkRoom{1110, 15, 900, 650};
// The door's near zone begins at 1019 - 260 = 759, slightly to the left of this line. When the
// door shuts behind a hero in the corridor, he therefore already stands left of 769, and the room
// may go dark.
inline constexpr double roomBegins = 769;  ///< who stands to the right of it is behind the closed door

// The corridor ends at 25 + 1050 = 1075 and the room begins at 1090, which leaves a strip of 15
// between the two floors.
inline constexpr stage::Rect corridorFloor{25, 435, 1050, 200}, roomFloor{1090, 435, 750, 200};
inline constexpr double corridorFloorY = 465, roomFloorY = 535;

inline constexpr ActionSpot lamp{"lamp", 100, 150, {1970, 520}, 280};
inline constexpr ActionSpot bed{"bed", 200, 130, {1800, 450}, 360};
inline constexpr ActionSpot roomWall{"knock_1", 130, 220, {1205, 370}, 250};
inline constexpr ActionSpot corridorWall{"knock_2", 150, 250, {560, 350}, 280};
// The same point as the thing "energy_ball", whose pivot of 25, 25 is half this area's size. Both
// have to move together.
inline constexpr ActionSpot energyBall{"energy_ball_area", 50, 50, {1470, 425}, 280};

inline constexpr stage::Point heroAtLamp{1908, 536}, heroAtBed{1633, 440}, heroAtRoomWall{1295, 428},
    heroAtCorridorWall{654, 424}, heroAtBall{1521, 424};
// Lies inside darkRoom, which is why the secret there depends on the room being lit.
inline constexpr stage::Point roboHand{1190, 199};

// What only the magnifier shows.

inline constexpr SceneThing dropInLab =
    SceneThing{"walls", "symbol1", 1679, 1798, centred}.from("texture_atlas_notebook");
inline constexpr SceneThing moonUpstairs =
    SceneThing{"walls", "symbol2", 502, 110, centred}.from("texture_atlas_notebook");
inline constexpr SceneThing redFlask{"front", "gaf_farm_flask_magnificer", 443, 1030, centred | playing};
inline constexpr double redFlaskSize = 300;

// The lift.

inline constexpr ActionSpot liftPanel{"lift_panel", 100, 150, {135, 50}};  ///< seen from the lift
inline const LiftConsoleData liftConsole{1, {294, -100}, {136, 42}, "lift_console_", true};
inline constexpr stage::Point notebookArrows{-5, 15};  ///< around the button
// Just x is compared, which works on all three floors because the lift stands at x = 32 or 33 on
// each of them.
inline constexpr double liftEnds = 306;                ///< who stands to the left of it is in the lift

// The places are offsets from a point within the page, hence the negative ones.
inline const std::vector<EraseAreaInfo> notebookPage = {
    {-112, -198, "pic1"}, {161, -198, "pic2"}, {21, 100, "pic3"}, {249, 319, "small_pic1"}, {-215, 395, "small_pic2"}};

}  // namespace scene
