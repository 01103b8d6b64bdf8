/*
 * Gathers the places, reaches, tap spots and lists of pictures and clips from which the
 * laboratory's two floors are set up, so that their code can use names instead of numbers. Things
 * are listed with their layer; the points tell where actors walk, wait and reappear around a clip.
 * Places on the floors share the scene's coordinates, with y growing downwards: the upper path
 * runs near 510, the lower one near 1122. Points and reaches depend on each other, so moving a
 * point can keep a door from opening.
 */
#pragma once

#include "game/ambient/lamplight.h"
#include "game/core/actors/pathmap.h"
#include "game/core/actors/simplelift.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/level.h"
#include "game/util/os/computer.h"

// Where everything in the laboratory is. Clips without a place draw in the coordinates of the scene.
namespace scene {

using namespace look;

inline constexpr double width = 1920, height = 1180;
// Each is 540 from one edge of the scene: from the top at 0, and from the bottom at 1180 - 640.
inline constexpr double cameraAbove = 540, cameraBelow = 640;

// The building with its lift.

inline const std::vector<SceneThing> building = {
    {"level_content_bg", "scene_lab_layer_3_bg"},
    {"level_content_bg", "gaf_bg1_level_start", 0, 0, hidden},
};
inline const std::vector<LiftStation> liftStations = {{"up", {1757, 446}}, {"down", {1757, 1079}}};
inline constexpr double liftSpeed = 250, liftPause = 0.4;
inline constexpr stage::Point liftPivot{84.5, 248};
// Added to a station they give places in the scene: at the upper one the hero is at 1757 - 33 =
// 1724 and 446 - 46 = 400.
inline constexpr stage::Point heroInLift{-33, -46}, dryadInLift{38, -64};  // seen from the lift
/// Before and beside it.
inline const std::vector<SceneThing> aroundLift = {
    {"level_content_bg", "scene_lab/lift_over", 1664, 461},
    SceneThing{"layer_hero", "gaf_bg1_lift_door", 1674, 198, plain, "lift_door_up"}.standing(275),
    SceneThing{"layer_hero", "gaf_bg1_lift_door", 1674, 829, plain, "lift_door_down"}.standing(275),
};
// As far apart as the two door clips, 1104 - 473 = 829 - 198 = 631, so a door's point has to be
// moved along with its clip.
inline constexpr stage::Point liftDoorAbove{1756, 473}, liftDoorBelow{1755, 1104};
inline constexpr double liftDoorReach = 150;

/// What is seen where nobody is.
inline const std::vector<SceneThing> darkness = {
    {"level_content_og", "scene_lab/dark_lab", 0, 0, quarter},
    {"level_content_og", "scene_lab/dark_up", 0, 0, quarter},
    {"level_content_og", "scene_lab/dark_down", 0, 630, quarter},
};

// The upper floor: the study, the laboratory and the hall before the lift.

inline const std::vector<SceneThing> upperThings = {
    {"level_content_bg", "gaf_bg1_enter_door"},
    {"level_content_bg", "scene_lab/enter_wall", 1360, 0},
    {"level_content_bg", "gaf_bg1_comps", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_hologram"},
    {"level_content_bg", "gaf_bg1_orb", 0, 0, playing},
    {"level_content_bg", "scene_lab/pfoff_glass_over1", 464, 0},
    SceneThing{"layer_hero", "gaf_bg1_glass_door"}.standing(507),

    {"level_content_og", "scene_lab/pfoff_glass_over2", 464, 0},
    {"level_content_og", "gaf_bg1_cage"},
    {"level_content_og", "scene_lab/bg1_wall_over", 1360, 0},
    {"level_content_og", "gaf_bg1_particles1", 0, 0, playing},
    {"level_content_og", "scene_lab_layer_over_top", 0, 0, quarter},
    {"level_content_og", "gaf_bg1_madproff_bubble_go_bottom", 0, 0, hidden},
    {"level_content_og", "gaf_bg1_madproff_bubble_animal", 0, 0, hidden},
    {"level_content_og", "gaf_bg1_madproff_bubble_monkey", 0, 0, hidden},
    {"level_content_og", "gaf_bg1_madproff_bubble_halves", 0, 0, hidden},
};

/// Drawn over the lamps' light, which would bleach his coat.
inline const std::vector<SceneThing> professorClips = {
    {"level_content_bg", "gaf_bg1_mad_professor_in_chair", 0, 0, hidden},
    {"level_content_bg", "gaf_bg1_mad_professor_handshake"},
};

// Leads from the study on the left to the lift on the right; the laboratory and the hall share it.
inline const PathMap upperWay({{458, 501}, {660, 502}, {922, 514}, {1075, 533}, {1333, 527}, {1499, 516}, {1858, 517}});
// Between them is a gap from 329.5 + 1027 = 1356.5 to 1501.5, so the doorway belongs to neither
// floor.
inline const std::vector<stage::Rect> laboratoryFloor = {{329.5, 445, 1027, 160}},
                                      hallFloor = {{1501.5, 445, 417, 160}};

// The x of entrance parts the laboratory from the hall and so decides which floor and spots take
// taps. The door measures the hero's distance from beforeEntrance.
inline constexpr stage::Point entrance{1493, 505}, beforeEntrance{1433, 505};
// Has to cover both places where he waits for the door: from beforeEntrance it's about 136 to
// heroWaitsInHall and 167 to heroWaitsForEntrance. With a shorter reach it would stay shut in
// front of him.
inline constexpr double entranceReach = 220;
inline constexpr ActionSpot hall{"hall_behind_entrance", 540, 455, {1650, 377}, anywhere, "walk_right"};
inline constexpr ActionSpot laboratory{"laboratory_behind_entrance", 1440, 605, {720, 302}, anywhere, "walk_left"};
inline constexpr stage::Point heroWaitsInHall{1560, 457};
inline constexpr stage::Point heroWaitsForEntrance{1270, 470};
inline constexpr stage::Point study{556, 507};  // its door
// Covers heroInStudy, about 133 from the door, and heroBeforeCage, 147 from it, so the glass opens
// for him on the way to either.
inline constexpr double studyReach = 180;
inline constexpr double dryadWaits = 60;  // so far outside

inline constexpr ActionSpot liftAbove{"lift_up", 157, 270, {1735, 328}, anywhere, "transfer"};
inline constexpr ActionSpot hologram{"hologram", 76, 155, {562, 378}};
// The hero's place lies left of 556 - 10 = 546, where the study's own spots take over from those
// behind the glass.
inline constexpr stage::Point overProfessor{338, 292}, heroInStudy{440, 441};
inline constexpr ActionSpot professor{"professor", 180, 250, {305, 380}, anywhere, "hand", {}, overProfessor};
// The same place as professor under another name: this one brings the hero into the study, the
// other lets him speak there, and their conditions never hold together.
inline constexpr ActionSpot professorBehindGlass{
    "professor_behind_glass", 180, 250, {305, 380}, anywhere, "hand", {}, overProfessor};
inline constexpr ActionSpot hologramBehindGlass{"hologram_behind_glass", 76, 155, hologram.at, anywhere, "walk_left"};
inline constexpr ActionSpot cage{"cage", 130, 90, {536, 563}, 250};
// Tapped from the study, it brings him out to heroBeforeCage, from where the cage itself can be
// tapped.
inline constexpr ActionSpot cageBehindGlass{"cage_behind_glass", 130, 90, cage.at, anywhere, "walk_right"};

inline constexpr stage::Point heroArrives{1739, 394}, dryadArrives{1780, 390};
inline constexpr stage::Point heroOutAbove{1713, 457}, dryadOutAbove{1764, 436};
inline constexpr stage::Point heroStarts{1728, 466}, dryadStarts{1769, 449};
inline constexpr stage::Point professorGreets{985, 461};
// Coming from the hall he sets off the greeting near x = 985 + 160 = 1145, before he gets to
// heroGreets.
inline constexpr double greetingReach = 160;
// After the handshake he reappears at heroGreeted, 24 to the right of heroGreets, where he was
// hidden; the point has to fit the end of the clip.
inline constexpr stage::Point heroGreets{1045, 458}, dryadGreets{1106, 457}, heroGreeted{1069, 456};
// He is hidden here while the professor's clip runs and shown again at the same place, so the
// point has to fit the clip.
inline constexpr stage::Point heroTakesPaper{458, 413};
inline constexpr stage::Point heroAtHologram{504, 395};
inline constexpr stage::Point heroBeforeCage{703, 507}, heroAtCage{633, 550};

// The lower floor: plants, flasks, the computer and the exit.

inline const std::vector<SceneThing> lowerThings = {
    {"level_content_bg", "scene_lab/exit_wall", 130, 636},
    {"level_content_bg", "gaf_bg1_exit_door"},
    {"level_content_bg", "gaf_bg1_exit_door_indicator", 0, 0, hidden},
    {"level_content_bg", "gaf_bg1_power_on"},
};
inline const std::vector<SceneThing> plantsAndFlasks = {
    {"level_content_bg", "gaf_bg1_flask1"},
    {"level_content_bg", "gaf_bg1_flask1_numbers"},
    {"level_content_bg", "gaf_bg1_flask2"},
    {"level_content_bg", "gaf_bg1_flask2_numbers"},
    {"level_content_bg", "gaf_bg1_flasks_display", 1550, 1024, playing | centred, "display_1"},
    {"level_content_bg", "gaf_bg1_flasks_display", 453, 1024, playing | centred, "display_2"},
    {"level_content_bg", "gaf_bg1_pot1"},
    {"level_content_bg", "gaf_bg1_pot2"},
    SceneThing{"layer_hero", "gaf_bg1_driada_cast_pot", 0, 0, hidden}.pivot(270, 200),
    SceneThing{"layer_hero", "gaf_bg1_tobrin_smile_driada_cast", 0, 0, hidden}.pivot(275, 200),
    {"level_content_bg", "gaf_bg1_tobrin_take_berry", 0, 0, hidden},
    {"level_content_bg", "gaf_bg1_flask1_particles", 0, 0, playing},
    {"level_content_bg", "gaf_bg1_flask2_particles", 0, 0, playing},

    {"level_content_og", "scene_lab/door_over", 0, 636},
    {"level_content_og", "gaf_bg1_particles2", 0, 0, playing},
    {"level_content_og", "gaf_bubble_no_current", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_answer_call", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_keypad", 0, 0, hidden},
    {"level_content_og", "scene_lab_layer_over_bot", 0, 630, quarter},
};

inline const PathMap lowerWay({{1895, 1121}, {1508, 1125}, {1118, 1122}, {665, 1123}, {229, 1123}});
inline const std::vector<stage::Rect> lowerFloor = {{306, 1044, 1600, 160}};

inline constexpr ActionSpot liftBelow{"lift_down", 157, 270, {1753, 946}, anywhere, "transfer"};
inline constexpr ActionSpot powerSwitch{"power_switch", 76, 155, {1355, 990}, 250};
// Shared by the exit and both of its dead spots, so moving it moves all three. It lies left of
// lowerFloor, which begins at 306.
inline constexpr stage::Point exitReachedFrom{150, 1104};
inline constexpr stage::Point exitLock{250, 1012}, exitOpening{187, 940};  ///< where the exit's marker stands
inline constexpr ActionSpot exit{"exit", 170, 300, {183, 932}, 540, "hand", exitReachedFrom, exitLock};

/// While the lock has no current. He thinks of it beside it.
inline constexpr double deadReach = 250;
// Has the place and size of exit but a reach of 250 instead of 540.
inline constexpr ActionSpot deadExit{"dead_exit", 170, 300, {183, 932}, deadReach, "default", exitReachedFrom};
inline constexpr ActionSpot deadLock{"dead_lock", 70, 100, exitLock, deadReach, "default", exitReachedFrom};
inline constexpr stage::Point heroThinks{-272, -472};  ///< from him to his thought

inline constexpr stage::Point heroOutBelow{1716, 1063}, dryadOutBelow{1766, 1057};
inline constexpr double hidesPlant = 78;  ///< nearer to it he stands before it
inline constexpr stage::Point heroTakesBerry{665, 1023}, dryadSeesBerry{746, 1006};
inline constexpr stage::Point heroAtSwitch{1295, 997}, dryadAtSwitch{1204, 990}, heroFromSwitch{1266, 996};
inline constexpr stage::Point heroBesideScreen{1352, 1004}, dryadBesideScreen{1424, 990};
inline constexpr stage::Point heroAtConsole{292, 1036};
// A negative x puts both beyond the scene's left edge.
inline constexpr stage::Point heroLeaves{-48, 1054}, dryadLeaves{-39, 1023};

inline constexpr stage::Point computer{996, 844};
inline constexpr double screenWidth = 604, screenHeight = 386;
// Wider than the screen itself, 1360 - 615 = 745 against 604, so it's bright a little before he
// stands in front of it.
inline constexpr double computerLeft = 615, computerRight = 1360;  // its screen is bright for whoever stands between
inline const std::vector<AlbumData> albums = {
    {"folder_biohazard", "icons/folder_catastrophe", {6, 0}, "folder_biohazard/slide_", 7},
    {"folder_trash", "icons/recycle", {6, 4}, "folder_trash/slide_", 3}};

// Lamps.

inline const LampLightData lampLight{"scene_lab/lamp_overlay_1", 150, {0.6, 0.9}, {1.1, 1.4}, {0.8, 3}, {0, 0.1}};
// The fifth is at 1925, just beyond the scene's width of 1920.
inline constexpr stage::Point upperLamps[] = {{300, 40},  {760, 72},  {1210, 72}, {1590, 34},
                                              {1925, 34}, {262, 290}, {824, 290}, {985, 420}};
inline constexpr stage::Point lowerLamps[] = {{460, 664},  {1500, 664}, {589, 670}, {1428, 670},
                                              {1756, 676}, {1355, 880}, {256, 690}};

inline const std::vector<EraseAreaInfo> notebookPage = {
    {-133, -226, "pic1"}, {140, -224, "pic2"}, {-128, 44, "pic3"}, {142, 40, "pic4"}, {-130, 295, "pic5"}};

}  // namespace scene
