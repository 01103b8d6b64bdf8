/*
 * Holds the hall's layout as constant tables, from which Game builds its layers, scenery, parallax
 * and actions. Things are later looked up by their key without "gaf_", or by the last field where
 * one is given, so a name changed here has to change in the code that asks for it. Places among a
 * column's capsules count from the capsules' container and move with it.
 */
#pragma once

#include "game/legacy/legacylevel.h"

// Where everything in the capsule hall is.
namespace scene {

using namespace look;

/// Under "centerground", from the back to the front.
inline const std::vector<const char*> layers = {"walls",      "columns",  "things", "acts", "level_areas",
                                                "layer_hero", "consoles", "guides", "over"};

// The second gaf_console_led has a name of its own, since both share one key. The four help clips
// stand at 0, 0 because keepBesideHero() places them by the hero.
inline const std::vector<SceneThing> things = {
    {"background", "layer4", -50, 0, quarter},
    {"background", "layer3"},
    {"background", "layer2"},

    {"walls", "layer1_boosh1", 374, 983},
    {"walls", "layer2_boosh1", 911, 964},
    {"walls", "layer2_boosh2", 1487, 963},
    {"walls", "layer1", -37, 934},
    {"walls", "layer1_tree", -37, 0},
    {"walls", "layer1_door", 1597, 400},

    {"things", "gaf_console_led", 574, 861, centred | playing},
    {"things", "gaf_console_led", 1505, 861, centred | playing, "console_led_2"},
    {"things", "console_bg", 177, 863},
    {"things", "gaf_bugs_floar2", 1100, 1030, centred | playing},
    {"things", "gaf_particles_1", 0, 0, playing},
    {"things", "gaf_particles_2", 1350, 50, playing},
    {"things", "gaf_beehive_lost_key", 1268, 0, hidden | once},
    {"things", "gaf_beehive_with_key", 1482, 0, playing},
    {"things", "gaf_beehive_without_key", 1482, 0, hidden},
    {"things", "gaf_red_key", 1598, 952, hidden},
    {"things", "gaf_door_red_led", 1638, 848, centred | playing},
    {"things", "gaf_door_blue_led", 1638, 848, centred | hidden | once},
    {"things", "gaf_door", 1750, 828, centred | once},

    {"acts", "gaf_boot_loading", 20, -5, hidden | once},
    {"acts", "gaf_tobrin_knock", 0, 0, centred | hidden | mirrored},
    {"acts", "gaf_tobrin_take_key", 1290, 700, hidden | once},
    {"acts", "gaf_tobrin_set_key", 1337, 683, hidden | once},
    {"guides", "gaf_help_key", 0, 0, hidden | once},
    {"guides", "gaf_help_fallen_key", 0, 0, hidden | once},
    {"guides", "gaf_help_owl", 0, 0, hidden | once},
    {"guides", "gaf_help_high_owl", 0, 0, hidden | once},

    {"over", "door_over", 1810, 730},
    {"over", "gaf_bugs_doar", 1880, 760, centred | playing},
    {"overground", "over_left", 0, 875, quarter},
    {"overground", "over_right", 1288, 875, quarter},
    {"overground", "over_top_left", 0, 0, quarter},
};

// The shift grows from far to near, 52 to 150, so nearer layers pass faster. "centerground" takes
// the hero's layer, columns and consoles along; "layer4" isn't listed and gets no shift.
inline const std::vector<ParallaxLayer> parallax = {
    {"layer3", 1143, 52},
    {"layer2", 851, 76},
    {"centerground", 37, 100},
    {"overground", 0, 150},
};

inline constexpr const char* thoughts[] = {"help_key", "help_fallen_key", "help_owl", "help_high_owl"};

/// What the player learns first. On touch screens the clips show fingers, else a mouse: their keys end in "_desktop".
inline const std::vector<SceneThing> guides = {
    {"guides", "gaf_click_to_open_capsule", 435, 475, hidden, "guide_open"},
    {"guides", "gaf_click_to_walk", 1230, 540, hidden, "guide_walk"},
    {"guides", "gaf_zoom", 920, 346, hidden, "guide_zoom"},
};

// Each is 125 above its led, which is at y 861.
inline constexpr stage::Point console1{574, 736}, console2{1507, 736};
// owlInCapsule counts from column 3, which is at x 1300, so the owl starts at 1306, 157 in the
// hall.
inline constexpr stage::Point owlInCapsule{6, 157}, owlOnPerch{1815, 50};
inline constexpr stage::Point medBot{0, 1040};  ///< among the capsules of column 1

inline constexpr stage::Point heroOut{351, 888}, heroAtKey{1551, 901}, heroAtLock{1611, 884}, heroBeforeDoor{1551, 900};
// One for each column, about 100 to the right of it: 465 against 360, 940 against 833, 1390
// against 1300.
inline constexpr double knockX[] = {465, 940, 1390};
inline constexpr double heroY = 887, outsideX = 1920, outsideDown = 80;
inline constexpr stage::Rect floor{180, 850, 1400, 400};

// Stays put while the column rolls. In position 1 the owl has come down to 1306, 837, close to
// this spot.
inline constexpr ActionSpot owl{"knock_3", 160, 200, {1303, 788}, 280};
// Worked out for position 3: x is the column's 1300 plus the owl's 6, and y is close to the owl's
// 157.
inline constexpr ActionSpot highOwl{"high_owl", 160, 170, {1306, 135}};  ///< rolls with its capsule
inline constexpr ActionSpot hive{"hive", 150, 190, {1582, 212}};
inline constexpr ActionSpot key{"key", 75, 75, {1583, 952}, 320};
inline constexpr ActionSpot door{"exit", 364, 434, {1792, 854}, 468};
// Doesn't roll with the column: it lies by the lowest of the three capsules in sight, whose middle
// is at y 810 whenever the column rests.
inline constexpr ActionSpot column1{"knock_1", 160, 150, {365, 825}, 280};
inline constexpr ActionSpot column2{"knock_2", 160, 200, {840, 800}, 280};

}  // namespace scene
