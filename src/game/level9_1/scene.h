/*
 * Lays out the level as constant data: pictures and clips by layer, tap spots, rectangles to walk
 * in, points for the hero and the paths between them. There's a namespace for each place, and the
 * place's class feeds its lists to addThings, its spots to actions and its points to walks. Clips
 * are looked up later without the "gaf_" in front, so "gaf_house_door" here is clip("house_door")
 * there, and the night lists use the same short names. A name changed here has to change in those
 * lookups too. Many numbers belong together across constants, so a point moved alone can come
 * apart from its spot or clip.
 */
#pragma once

#include "game/core/actors/pathmap.h"
#include "game/core/gui/notebooksheets.h"
#include "game/core/level.h"
#include "game/level9_1/objects/herbs.h"
#include "game/util/book/bookcloseup.h"

// Where everything is. Clips that draw in the coordinates of the scene lie at (0, 0). The screen shows it from y = 100
// on.
namespace scene {

using namespace look;

// The view is 1080 high, so from y = 100 its middle is at 100 + 540 = 640. The second point is the
// middle of a view that starts at y = 0: a camera sent there rises by 100.
inline constexpr stage::Point screenMiddle{960, 640}, screenMiddleAbove{960, 540};

// Pictures of these atlases have twins for the night under the same names.
struct Daylight {
    // Only the day's name goes into the lists below, through from(). The pair as a whole is handed
    // to Game::repaint at nightfall, together with the same list.
    const char *day, *night;
};
// The clearing and the tree in front of the house share this pair.
inline constexpr Daylight clearingLight{"texture_atlas_day", "texture_atlas_night"};
inline constexpr Daylight owlTreeLight{"texture_atlas_day_right", "texture_atlas_night_right"};

/// What changes at night besides the pictures.
struct NightChange {
    // Short names of things in the place's lists. What's in shining starts hidden there; a new
    // entry without that flag would be seen by day as well. Pictures from a Daylight atlas aren't
    // listed, since repainting covers them.
    std::vector<const char*> gone, shining;
    std::vector<const char*> inMoonlight;
    std::vector<const char*> withHero{};  ///< in moonlight too, which is weaker on him
};

/// A place where one of the bundle's herbs grows.
struct Patch {
    Herb herb;
    ActionSpot spot;
    // For a patch made by patchAt the spot is derived from this point.
    stage::Point hero{};
    const PathMap* way = nullptr;  ///< none: he goes straight
    bool mirrored = false;
};
constexpr double patchSize = 100, patchReach = 180;
constexpr stage::Point patchFromHero{55, 11};
// Puts the spot to the right of where he stands and a little lower. For the red flower he's at
// (833, 586), so the middle of its 100 by 100 square is (833 + 55, 586 + 11) = (888, 597). The
// mirrored flag stays false, so a herb on his left has to be written out, as the green one is.
constexpr Patch patchAt(Herb herb, const char* name, stage::Point hero, const PathMap* way = nullptr,
                        double reach = patchReach) {
    return {herb, {name, patchSize, patchSize, {hero.x + patchFromHero.x, hero.y + patchFromHero.y}, reach}, hero, way};
}

// A spot is given by its middle, a rectangle by its upper left corner. The bell at (1430, 830),
// 100 wide and 170 high, gives {1380, 745, 100, 170}.
constexpr stage::Rect around(const ActionSpot& spot) {
    return {spot.at.x - spot.width / 2, spot.at.y - spot.height / 2, spot.width, spot.height};
}

// The clearing: a mushroom on the right, the bridge in the middle, the tree house on the left.
namespace clearing {

// The jumps onto and off the mushroom use each clip twice at different places, so these four carry
// a name of their own as the last value. Without it two copies would share one name, and the night
// list couldn't tell them apart.
inline const std::vector<SceneThing> things = {
    SceneThing{"level_bg_3", "far"}.from(clearingLight.day),
    SceneThing{"level_bg_3", "gaf_falling_star", 0, 0, hidden}.pivot(275, 200),
    SceneThing{"level_bg_2", "grove"}.from(clearingLight.day),
    {"level_bg_2", "gaf_butterflies_far", 0, 0, playing},

    {"level_content_bg", "gaf_night_owl", 0, 0, hidden},
    SceneThing{"level_content_bg", "ground"}.from(clearingLight.day),
    {"level_content_bg", "gaf_ground_dots", 0, 0, hidden},
    {"level_content_bg", "gaf_fern", 0, 0, playing},
    {"level_content_bg", "gaf_water", 0, 0, playing},
    {"level_content_bg", "gaf_bridge"},
    {"level_content_bg", "gaf_bridge_bell"},
    {"level_content_bg", "gaf_tobrin_exit_go_up", 0, 0, hidden},

    {"level_content_cg", "gaf_tobrin_start_level", 0, 0, hidden},
    {"level_content_cg", "gaf_tobrin_jump_mush_up", 1336, 687, hidden, "tobrin_jump_mush_up_1"},
    {"level_content_cg", "gaf_tobrin_jump_mush_up", 1648, 651, hidden, "tobrin_jump_mush_up_2"},
    {"level_content_cg", "gaf_tobrin_jump_mush_down", 1976, 666, hidden | mirrored, "tobrin_jump_mush_down_1"},
    {"level_content_cg", "gaf_tobrin_jump_mush_down", 2316, 611, hidden | mirrored, "tobrin_jump_mush_down_2"},
    {"level_content_cg", "gaf_tobrin_pull_lever", 0, 0, hidden},
    {"level_content_cg", "gaf_tobrin_jump_to_bridge", 0, 0, hidden},
    {"level_content_cg", "gaf_tobrin_jump_from_bridge", 0, 0, hidden},
    {"level_content_cg", "gaf_tobrin_take_flower_yellow", 1442, 763, hidden},
    {"level_content_cg", "gaf_tobrin_take_flower_green", 1379, 567, hidden | mirrored},

    SceneThing{"level_content_og", "bridge_over", 942, 726}.from(clearingLight.day),
    {"level_content_og", "gaf_ground_fireflies", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_hello", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_bridge", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_bell", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_pouch", 0, 0, hidden},

    SceneThing{"level_over", "over_bottom", 0, 960, quarter}.from(clearingLight.day),
    SceneThing{"level_over", "over_top", 0, 0, quarter}.from(clearingLight.day),
    {"level_over", "gaf_dragonflies", 0, 0, playing},
};
inline const NightChange night{
    .gone = {"butterflies_far", "dragonflies"},
    .shining = {"ground_fireflies", "ground_dots"},
    .inMoonlight = {"fern", "water", "bridge"},
    .withHero = {"bridge_bell", "tobrin_jump_mush_up_1", "tobrin_jump_mush_up_2", "tobrin_jump_mush_down_1",
                 "tobrin_jump_mush_down_2", "tobrin_pull_lever", "tobrin_jump_to_bridge", "tobrin_jump_from_bridge",
                 "tobrin_exit_go_up", "tobrin_take_flower_yellow", "tobrin_take_flower_green"}};
// An offset from the hero, not a point of the scene: up and to the left of him.
inline constexpr stage::Point thoughtBesideHero{-282, -432};

// All of them lie above y = 0, while the screen begins at y = 100, so a star starts out of sight.
inline constexpr stage::Point starsFrom[] = {{400, -100}, {545, -43},  {670, -120}, {1404, -80},
                                             {1209, -21}, {1665, -94}, {1482, -122}};

// Eight points, then the lines through them by index from 0. The first line runs from right to
// left: 0 at x = 1718, then 5, 1, 2, 4, 6 and 7 at x = 910. The second goes 2, 3, 5 and passes
// above point 1, at y = 959 instead of 1015, so there are two ways between 2 and 5. A point
// inserted in the middle of the list shifts the indexes after it.
inline const PathMap ground(
    {{1718, 1005}, {1615, 1015}, {1521, 963}, {1622, 959}, {1403, 991}, {1681, 1010}, {1084, 994}, {910, 932}},
    {{0, 5, 1, 2, 4, 6, 7}, {2, 3, 5}});
// In the order x, y, width, height. The left bank ends at 945 + 110 = 1055 and the right one
// begins at 1425, so without the span no floor joins them. Raised, the span is 880 - 640 = 240
// higher, and narrower.
inline constexpr stage::Rect rightBank{1425, 880, 350, 200}, span{1060, 880, 350, 200}, leftBank{945, 820, 110, 200},
    cap{1710, 835, 220, 150}, raisedSpan{1085, 640, 270, 200};
// One height for the whole surface. The raised bridge's 768 is also the y of onBridge, so the two
// have to change together.
constexpr double capWalkY = 855, raisedWalkY = 768;
constexpr double rightBankFrom = 1400, leftBankTo = 1100;  // where he can stand while the bridge is up

// The marker has a point of its own, (1870, 895). Taps still count in the rectangle around the
// middle, with x from 1665 to 1915.
inline constexpr ActionSpot mushroomUp{.name = "mushroom_up",
                                       .width = 250,
                                       .height = 150,
                                       .at = {1790, 870},
                                       .reach = 300,
                                       .marker = stage::Point{1870, 895}};
inline constexpr ActionSpot mushroomDown{"mushroom_down", 250, 150, {1520, 950}, 300};
// Reaches from x = 1850 past the screen's right edge at 1920, so a tap at the very edge still
// counts.
inline constexpr ActionSpot toOwlTree{"to_owl_tree", 200, 600, {1950, 850}, 300, "transfer_right"};
/// The mushroom's cap lies between the two.
inline constexpr ActionSpot groundFromCap{"ground_from_cap", 1645, 1080, {822, 540}, anywhere, "walk_left"};
// Size and place come from toOwlTree, so both cover the same area; name, reach and cursor differ.
// With no limit on its reach it answers wherever he stands.
inline constexpr ActionSpot owlTreeFromGround{"owl_tree_from_ground", toOwlTree.width, toOwlTree.height,
                                              toOwlTree.at,           anywhere,        "walk_right"};
inline constexpr ActionSpot bell{"bell", 100, 170, {1430, 830}, 200};
inline constexpr ActionSpot lever{"lever", 80, 120, {1069, 910}, 150};
inline constexpr ActionSpot raisedBridge{"raised_bridge", 280, 200, {1237, 905}, 250};
// Same middle, size and reach as raisedBridge, with a marker lower down added. If the bridge
// moves, both need the new numbers.
inline constexpr ActionSpot waitingBridge{.name = "use_bridge",
                                          .width = 280,
                                          .height = 200,
                                          .at = {1237, 905},
                                          .reach = 250,
                                          .marker = stage::Point{1237, 970}};
inline constexpr ActionSpot groundFromBridge{"ground_from_bridge", 260, 300, {910, 930}, anywhere, "walk_left"};
// Lies wholly inside groundFromBridge, which has x from 780 to 1040 and y from 780 to 1080; this
// one covers 875 to 1025 and 825 to 975.
inline constexpr ActionSpot offBridge{"off_bridge", 150, 150, {950, 900}};

inline constexpr stage::Point heroStarts{1690, 964};
inline constexpr stage::Point belowCap{1611, 888}, onCap{1684, 870};
inline constexpr stage::Point capEdge{1700, 868}, offCap{1631, 908};
// The screen ends at x = 1920, so beyondCap and backOnCap are out of sight on the right, and
// capEnd is just at the edge.
inline constexpr stage::Point capEnd{1923, 852}, beyondCap{1995, 834}, backOnCap{1971, 853};
inline constexpr stage::Point atBell{1468, 913}, seesBridge{1429, 919};
inline constexpr stage::Point atLever{1022, 901}, onBridge{1104, 768}, belowBridge{999, 910};

// Written out, since it lies on the hero's left: 1018 is 86 less than the 1104 of onBridge, while
// patchAt adds 55. He has to turn that way, hence the mirrored flag, which his clip for this
// flower has too.
inline constexpr Patch green{Herb::green, {"flower_green", patchSize, patchSize, {1018, 715}}, onBridge, nullptr, true};
constexpr double yellowReach = 330;  // from where the mushroom behind it can be tapped, the flower can too
// The spot's middle comes out at (1772, 975). Its upper edge at 925 lies above the lower edge of
// mushroomUp at 945, so the two overlap by 20.
inline constexpr Patch yellow = patchAt(Herb::yellow, "flower_yellow", {1717, 964}, nullptr, yellowReach);
// A second spot under another name at the place of the patch. The middle is read from the patch,
// so it moves along with it; the yellow one below takes over the longer reach as well.
inline constexpr ActionSpot greenHerb{"green_herb", patchSize, patchSize, green.spot.at};
inline constexpr ActionSpot yellowHerb{"yellow_herb", patchSize, patchSize, yellow.spot.at, yellowReach};

}  // namespace clearing

// The tree house. Its room is seen when the tree in front of it has faded.
namespace house {

// The axe, broom, water and door clips aren't hidden although the hero acts in them: between uses
// they rest on a frame that belongs to the room's picture. Hidden, they would take the axe or the
// broom out of the room. The clip with the teapot is different: it's cut in for its use and cut
// away again.
inline const std::vector<SceneThing> things = {
    {"level_content_bg", "room"},
    {"level_content_bg", "gaf_door_out"},
    {"level_content_bg", "gaf_stove_fire", 0, 0, playing},
    {"level_content_bg", "gaf_tobrin_use_axe"},
    {"level_content_bg", "gaf_tobrin_use_broom"},
    {"level_content_bg", "teapot", 512, 768},
    {"level_content_bg", "gaf_forestman"},
    {"level_content_bg", "gaf_tobrin_use_teapot", 0, 0, hidden},
    {"level_content_bg", "gaf_tobrin_take_water"},

    SceneThing{"level_content_og", "outside_dark", 0, 0, quarter},
    {"level_content_og", "gaf_chest"},
    {"level_content_og", "light_1", 154, 654},
    {"level_content_og", "light_2", 294, 698},
    {"level_content_og", "gaf_dust", 0, 0, playing},
};
inline constexpr stage::Point chandeliers[] = {{647, 614}, {450, 598}};
// A list of its own, since TreeHouse makes the chandeliers after the first list and before this
// one, in the same layer. The bed and the thoughts thus come later in that layer than the lamps.
inline const std::vector<SceneThing> frontThings = {
    {"level_content_og", "bed"},
    {"level_content_og", "gaf_forestman_bed", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_thermometer", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_forestman_bundle", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_forestman_cup", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_take_axe", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_owl_story", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_use_bundle", 0, 0, hidden},
};
// An offset from the hero, which TreeHouse passes to keepBesideHero.
inline constexpr stage::Point thoughtOfBundle{-269, -272};

// Runs from the door at x = 889 to the far left at x = 153. The points at 542 and 422 lead him
// through the gap between the walkable rectangles.
inline const PathMap floor(
    {{889, 921}, {784, 927}, {659, 922}, {542, 914}, {422, 905}, {282, 853}, {249, 831}, {153, 800}});
// He can be sent to x from 70 to 370 and from 585 to 870. The table's spot, about 410 to 635, lies
// over the gap between them.
inline const std::vector<stage::Rect> walkable = {{70, 780, 300, 200},
                                                  {585, 780, 285, 200}};  ///< beside the man's place

// The right edge is at x = 910, and wayOut begins at 1200 - 300 = 900, so the two overlap by 10
// and leave no strip between them.
inline constexpr stage::Rect walls{0, 515, 910, 530};
inline constexpr ActionSpot doorIn{"door_in", 100, 160, {861, 858}, 200, "transfer_left"};
inline constexpr ActionSpot wayOut{.name = "way_out",
                                   .width = 600,
                                   .height = 350,
                                   .at = {1200, 850},
                                   .cursor = "transfer_right",
                                   .marker = stage::Point{975, 860}};
inline constexpr ActionSpot chest{"open_chest", 120, 100, {599, 987}, 180};
inline constexpr ActionSpot book{
    .name = "book", .width = 150, .height = 200, .at = {238, 678}, .reach = 150, .marker = stage::Point{235, 700}};
inline constexpr ActionSpot doorOut{"back_door", 100, 160, {111, 734}, 180};
inline constexpr ActionSpot axe{"axe", 50, 50, {889, 886}, 180};
inline constexpr ActionSpot broom{"broom", 60, 60, {773, 883}, 180};
inline constexpr ActionSpot table{"table", 225, 112, {523, 812}, 120};

// TreeHouse::passDoor walks straight from one to the other while the door stands open, without a
// path map.
inline constexpr stage::Point outside{942, 862}, inside{866, 861};
// The first point is reached along the floor's map, the second by a straight step off it;
// beforeBook and atBook work alike. He's led back to the first point afterwards, so that the next
// walk starts on the map's side.
inline constexpr stage::Point beforeChest{693, 868}, atChest{634, 922};
// takeWater walks him to atWater but sets him down at atStove when the clip is over, so a shift of
// atStove alone would show as a jump.
inline constexpr stage::Point atWater{333, 782}, atStove{612, 822};
// Both are places where he reappears after the man's clip has shown him. He also walks to atTea
// before they drink.
inline constexpr stage::Point afterHealing{780, 852}, atTea{640, 844};
inline constexpr stage::Point beforeBook{188, 759}, atBook{213, 739};
inline constexpr stage::Point atDoorOut{192, 737}, atAxe{836, 861}, atBroom{816, 862};

inline const BookLook bookLook{
    .atlas = "ded_book_atlas", .cover = "book_cover", .page = "book_page", .pages = 32, .pagesAt = {-327, -227}};

}  // namespace house

/// The tree as it's seen from outside, with its door, over the room.
namespace tree {

// All of them lie in one layer, so TreeFront::fade can take the tree away through that layer's
// alpha. Something put into a layer that it doesn't fade would stay in sight before the room.
inline const std::vector<SceneThing> things = {
    {"level_content_og", "gaf_house_door"},
    SceneThing{"level_content_og", "tree", -1, 448}.from(clearingLight.day),
    {"level_content_og", "gaf_tree_dots", 0, 0, hidden},
    {"level_content_og", "gaf_lamp"},
    {"level_content_og", "gaf_lamp_particles", 0, 0, hidden},
    {"level_content_og", "gaf_smoke", 0, 0, playing},
    {"level_content_og", "gaf_plants", 0, 0, playing},
    {"level_content_og", "gaf_butterflies", 0, 0, playing},
    {"level_content_og", "gaf_bee", 0, 0, playing},
};
// The lamp itself isn't listed: TreeFront switches it by a frame of its clip.
inline const NightChange night{.gone = {"butterflies", "bee"},
                               .shining = {"tree_dots", "lamp_particles"},
                               .inMoonlight = {"house_door", "smoke", "plants"}};
// The order matters at the end: the last window, (552, 804), is the one that lights up when the
// man coughs.
inline constexpr stage::Point windows[] = {{136, 660}, {334, 724}, {552, 804}};

}  // namespace tree

// The owls' tree: a path that leads up past them, and a branch below it.
namespace owltree {

inline const std::vector<SceneThing> things = {
    SceneThing{"level_bg_3", "far"}.from(owlTreeLight.day),
    SceneThing{"level_bg_2", "grove"}.from(owlTreeLight.day),
    {"level_bg_2", "gaf_flowers_back", 0, 0, playing},
    {"level_bg_2", "gaf_night_flowers_back", 0, 0, hidden},

    {"level_content_bg", "gaf_light_beams", 0, 0, playing},
    {"level_content_bg", "gaf_sun_dust", 0, 0, playing},
    SceneThing{"level_content_bg", "tree"}.from(owlTreeLight.day),
};
/// In front of the plants that glow at night.
inline const std::vector<SceneThing> frontThings = {
    {"level_content_bg", "gaf_branch_dots", 0, 0, hidden},
    {"level_content_bg", "gaf_flowers", 0, 0, playing},

    {"level_content_cg", "gaf_tobrin_take_hook"},
    {"level_content_cg", "gaf_owl_mother"},
    {"level_content_cg", "gaf_tobrin_take_key"},
    {"level_content_cg", "gaf_tobrin_jump_tree_down", 0, 0, hidden},
    {"level_content_cg", "gaf_tobrin_climb_tree_up", 0, 0, hidden},
    {"level_content_cg", "gaf_tobrin_scary_owl", 0, 0, hidden},
    {"level_content_cg", "gaf_tobrin_scary_spider", 0, 0, hidden},
    {"level_content_cg", "gaf_tobrin_take_flower_violet", 15, 348, hidden},
    {"level_content_cg", "gaf_tobrin_take_flower_red", 558, 385, hidden},
    {"level_content_cg", "gaf_tobrin_take_flower_orange", 692, 387, hidden},

    {"level_content_og", "gaf_owl_small", 0, 0, playing},
    {"level_content_og", "gaf_spider", 0, 0, hidden},
    {"level_content_og", "gaf_bats", 0, 0, hidden},
    {"level_content_og", "gaf_key_blink", 0, 0, hidden},
    {"level_content_og", "gaf_bubble_spider", 0, 0, hidden},
};
/// Leaves before the scene that sway. They hang or stand at their pivots.
struct Foliage {
    // With pivot() the position is that of the pivot. leaves_3 has it 460 from the picture's left
    // edge and is placed at x = 1399, so the picture begins at 939.
    SceneThing thing;
    bool toRight;  ///< at first
    double power = 1;
};
// The bottom ones stand at y = 1188 to 1192, just below the screen's lower edge at 100 + 1080 =
// 1180, and the ones with a pivot at y = 0 hang from just above the scene. Their fixed ends stay
// out of sight that way. leaves_2 is placed by its middle instead.
inline const std::vector<Foliage> foliage = {
    {SceneThing{"level_content_og", "leaves_2", 1424, 498, centred}.from(owlTreeLight.day), true, 0.3},
    {SceneThing{"level_content_og", "leaves_3", 1399, -1}.pivot(460, 0).from(owlTreeLight.day), false},
    {SceneThing{"level_content_og", "leaves_1", 764, -1}.pivot(420, 0).from(owlTreeLight.day), true},
    {SceneThing{"level_over", "over_bottom_left", 277, 1192}.pivot(294, 240).from(owlTreeLight.day), true},
    {SceneThing{"level_over", "over_bottom_right", 1834, 1188}.pivot(268, 240).from(owlTreeLight.day), true, 0.3},
    {SceneThing{"level_over", "over_bottom", 1180, 1192}.pivot(302, 140).from(owlTreeLight.day), false},
    {SceneThing{"level_over", "over_top_left", 260, -5}.pivot(330, 0).from(owlTreeLight.day), false},
};
inline const std::vector<SceneThing> overThings = {
    {"level_over", "gaf_branch_fireflies", 0, 0, hidden},
};

// flowers_back gives way to night_flowers_back, one being in gone and the other in shining.
// tobrin_scary_owl has no entry, as the owl frightens him by day.
inline const NightChange night{.gone = {"light_beams", "sun_dust", "flowers_back", "key_blink", "owl_mother"},
                               .shining = {"night_flowers_back", "branch_dots", "branch_fireflies"},
                               .inMoonlight = {"flowers", "owl_small"},
                               .withHero = {"tobrin_take_hook", "tobrin_take_key", "tobrin_jump_tree_down",
                                            "tobrin_climb_tree_up", "tobrin_scary_spider", "tobrin_take_flower_violet",
                                            "tobrin_take_flower_red", "tobrin_take_flower_orange"}};

/// They light up around the hero at night.
struct Plant {
    stage::Point at;
    double degrees = 0;
    bool mirrored = false;
};
inline constexpr stage::Point plantShift{-55, -50};
// Two groups: x from 45 to 513 along the path and from 728 to 1050 along the branch, with none
// between.
inline constexpr Plant plants[] = {
    {{442, 545}},
    {{130, 658}, -20},
    {{68, 681}, -20},
    {{45, 691}, -20, true},
    {{76, 678}},
    {{339, 578}, -10, true},
    {{200, 630}, 20},
    {{88, 678}, 0, true},
    {{264, 600}},
    {{288, 644}, 0, true},
    {{256, 604}},
    {{328, 582}},
    {{187, 636}, -10},
    {{513, 514}, -20, true},
    {{412, 554}},
    {{392, 564}},
    {{454, 542}, -30, true},
    {{304, 592}, 0, true},
    {{273, 603}, 0, true},
    {{418, 554}, 0, true},
    {{804, 634}, -20},
    {{1050, 635}, 0, true},
    {{990, 586}, 10},
    {{746, 642}, 0, true},
    {{760, 638}, -20, true},
    {{818, 629}, 20},
    {{728, 643}},
    {{1004, 582}, 0, true},
    {{949, 626}, -10},
    {{495, 525}, -10},
    {{358, 573}},
    {{500, 517}},
};

inline const PathMap path({{33.35, 724.6}, {284.2, 618.15}, {438.1, 567}, {502, 535}});
inline const PathMap branch({{590, 708}, {870, 670}, {933, 662}});
// The two overlap where x is 550 to 570 and y 600 to 800, so a point there doesn't tell by itself
// which floor is meant.
inline constexpr stage::Rect pathFloor{70, 450, 500, 400}, branchFloor{550, 600, 400, 200};
// The first lies on the path, the second on the branch. shrunkBack at x = 454 is just short of
// owlSees, while scared at 483 is past it. atHook at 803 is short of batsWake, but the red
// flower's 833 is past it.
constexpr double owlSees = 460, batsWake = 820;  // from this x on

inline constexpr ActionSpot toClearing{"to_clearing", 150, 600, {75, 700}, 350, "transfer_left"};
// The same area as toClearing, read from it so that they can't drift apart, but with no limit on
// the reach.
inline constexpr ActionSpot clearingFromBranch{"clearing_from_branch", toClearing.width, toClearing.height,
                                               toClearing.at,          anywhere,         "walk_left"};
inline constexpr ActionSpot climbUp{
    .name = "climb_up", .width = 500, .height = 300, .at = {320, 550}, .reach = 400, .marker = stage::Point{364, 570}};
// The same rectangle as the spot of the key: 588 - 55 = 533 and 478 - 70 = 408. It's written out
// in numbers, so moving the key means changing this too.
inline constexpr stage::Rect keySeenFromBelow{533, 408, 110, 140};
inline constexpr stage::Rect bats{870, 430, 160, 95};  ///< hang above the branch
// Covers x from 500 to 1000 and y from 600 to 800, and so the whole of branchFloor.
inline constexpr ActionSpot climbDown{"climb_down", 500, 200, {750, 700}, 500};
inline constexpr ActionSpot hook{
    .name = "hook", .width = 150, .height = 150, .at = {842, 573}, .reach = 200, .marker = stage::Point{836, 575}};
inline constexpr ActionSpot key{
    .name = "key", .width = 110, .height = 140, .at = {588, 478}, .reach = 200, .marker = stage::Point{592, 496}};

// He starts 82 left of the scene's edge, out of sight, and comes into view from there.
inline constexpr stage::Point comesFrom{-82, 715}, comesTo{117, 627};
inline constexpr stage::Point abovePath{364, 533}, onBranch{467, 673}, belowPath{543, 670};
inline constexpr stage::Point atHook{803, 592}, atKey{532, 471};
inline constexpr stage::Point scared{483, 509}, shrunkBack{454, 509};

// A constant can hold the map's address although the map itself is no constant, because path and
// branch live as long as the program.
inline constexpr Patch violet = patchAt(Herb::violet, "flower_violet", {290, 549}, &path);
inline constexpr Patch red = patchAt(Herb::red, "flower_red", {833, 586}, &branch);
inline constexpr Patch orange = patchAt(Herb::orange, "flower_orange", {967, 588}, &branch);

}  // namespace owltree

// The pictures form a column with equal steps of 242: -238, 4, 246.
inline const NotebookSheets::Sheet firstSheet{"bg1/page",
                                              {{22, -238, "bg1/pic1"}, {22, 4, "bg1/pic2"}, {22, 246, "bg1/pic3"}}};
inline const NotebookSheets::Sheet houseSheet{
    "bg2/page", {{-104, -152, "bg2/pic1"}, {126, -152, "bg2/pic2"}, {12, 208, "bg2/pic3"}}};

}  // namespace scene
