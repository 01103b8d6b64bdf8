/*
 * Draws pictograms, lettering, sheets of paper, books, frames and bubbles as layers of cut paper.
 * The table at the end pairs a name with a painter, and a painter takes its options from Call and
 * puts its shapes into Cut. Each one sets the size first and then lays sheets from the lowest to
 * the topmost, since what is drawn goes to the sheet begun last and covers what came before.
 * Pictograms and letters are stored as path strings in small boxes of their own and are brought to
 * size by groups that must be opened and closed in pairs. Wobble comes from the random source of
 * the call, apart from the outline of a frame, which uses a fixed sine.
 */
#include "workshop/fault.h"
#include "workshop/kit/cut.h"

#include <algorithm>
#include <cmath>

namespace workshop::kit {

namespace {

/// A pictogram in a square of 100 x 100: a few pieces of paper, each filled, or a line of some width.
struct Piece {
    // Handed to call.color as it stands: a name, a name with a factor after * or an amount after
    // +, or a # value.
    const char* color;
    // SVG path data, with y growing downwards. A few points lie slightly outside the square, as
    // the rays of "point" do at y = -1.
    const char* path;
    // 0 means the path is filled; a value above 0 makes it a stroke of that width, given inside
    // the scaled group and so in the units of the path.
    double line = 0;
    // Begins another sheet before this piece, so that it lies on top of the earlier ones as paper
    // of its own. The first piece of an icon leaves it false, because a sheet has already been
    // started for it.
    bool newSheet = false;
};
// Pieces are painted in the order of the list, later ones over earlier ones. There must be at
// least one, because sign reads the first as the reference for recolouring.
struct Icon {
    const char* name;
    std::vector<Piece> pieces;
};

// The table is built on the first call and lives until the program ends, so references and
// iterators into it stay good. The name of an entry is also the word a caller uses to ask for it.
const std::vector<Icon>& icons() {
    // A full circle is one arc that ends 0.1 beside its start, because SVG drops an arc whose two
    // ends are equal: "M50 26A24 24 0 1 1 49.9 26Z" is a circle of radius 24 around 50,50. A hole
    // is a second arc run the other way round, with sweep flag 0, as in "key", where the circle of
    // radius 10 is cut out of the one of radius 24. Keep both habits when adding icons.
    static const std::vector<Icon> all = {
        {"key",
         {{"yellow", "M30 8A24 24 0 1 1 29.9 8ZM30 22A10 10 0 1 0 30.1 22Z"},
          {"yellow*0.88", "M44 46L53 38L92 78L88 92L78 92L76 84L68 84L66 74L58 74Z"}}},
        {"battery",
         {{"metal*0.7", "M38 6H62V18H38Z"},
          {"green", "M26 16H74Q78 16 78 20V90Q78 94 74 94H26Q22 94 22 90V20Q22 16 26 16Z"},
          {"white", "M55 28L34 58H48L44 82L66 50H52Z", 0, true}}},
        {"arrow", {{"accent", "M6 38H54V16L94 50L54 84V62H6Z"}}},
        {"turn", {{"accent", "M18 62A32 32 0 1 1 76 68", 12}, {"accent", "M58 62L94 60L78 92Z"}}},
        {"hand",
         {{"skin",
           "M34 94C24 78 14 66 10 54C8 46 18 42 23 49L32 60V18C32 8 44 8 44 18V44V12C44 2 56 2 56 12V44V18C56 8 68 8 "
           "68 18V48V28C68 18 80 18 80 28V64C80 78 74 86 70 94Z"}}},
        {"point",
         {{"skin",
           "M30 94C20 78 12 68 10 58C8 50 17 46 22 52L34 64V12C34 1 48 1 48 12V44C54 38 60 42 61 47C67 42 73 46 74 "
           "51C80 48 86 52 86 58C86 74 80 84 76 94Z"},
          {"accent", "M16 22L24 28M41 -1M66 22L58 28", 5}}},
        {"gear",
         {{"metal",
           "M42 4H58L61 17L70 21L81 14L92 25L85 36L89 45L98 47V58L86 61L82 70L88 81L77 92L66 85L58 88L55 98H44L40 "
           "87L31 83L20 89L9 78L16 67L12 58L2 55V44L14 41L18 31L11 20L22 10L33 17L40 14ZM50 34A16 16 0 1 0 50.1 34Z"}}},
        {"eye",
         {{"white", "M4 50Q50 2 96 50Q50 98 4 50Z"},
          {"blue", "M50 28A22 22 0 1 1 49.9 28Z", 0, true},
          {"ink", "M50 39A11 11 0 1 1 49.9 39Z"}}},
        {"sun",
         {{"orange",
           "M50 2L58 20L72 8L74 27L93 24L84 41L100 50L84 59L93 76L74 73L72 92L58 80L50 98L42 80L28 92L26 73L7 76L16 "
           "59L0 50L16 41L7 24L26 27L28 8L42 20Z"},
          {"yellow", "M50 26A24 24 0 1 1 49.9 26Z", 0, true}}},
        {"moon", {{"yellow+0.3", "M62 6A46 46 0 1 0 92 72A38 38 0 0 1 62 6Z"}}},
        {"star", {{"yellow", "M50 4L63 36L97 38L71 60L80 94L50 75L20 94L29 60L3 38L37 36Z"}}},
        {"drop",
         {{"blue", "M50 4C62 26 82 46 82 65A32 31 0 0 1 18 65C18 46 38 26 50 4Z"},
          {"blue+0.5", "M34 58C32 72 40 80 48 82C38 84 26 76 28 62Z"}}},
        {"flame",
         {{"accent",
           "M52 2C58 24 84 38 82 66C80 86 66 97 50 97C32 97 18 84 18 66C18 50 28 44 32 30C38 36 40 42 40 48C48 36 52 "
           "20 52 2Z"},
          {"yellow", "M52 46C56 58 68 64 66 78C64 90 56 94 50 94C40 94 34 86 34 77C34 68 48 62 52 46Z", 0, true}}},
        {"leaf", {{"green", "M88 8C92 54 72 88 22 82C14 40 42 12 88 8Z"}, {"green*0.7", "M8 96C24 72 44 48 74 24", 5}}},
        {"flower",
         {{"red+0.15",
           "M50 50C34 34 36 6 50 6C64 6 66 34 50 50C66 34 94 36 94 50C94 64 66 66 50 50C66 66 64 94 50 94C36 94 34 66 "
           "50 50C34 66 6 64 6 50C6 36 34 34 50 50Z"},
          {"yellow", "M50 36A14 14 0 1 1 49.9 36Z", 0, true}}},
        {"tree", {{"bark", "M42 62H58V97H42Z"}, {"green", "M50 2L80 36H66L90 66H10L34 36H20Z"}}},
        {"mushroom",
         {{"paper", "M38 50H62L66 92Q50 98 34 92Z"},
          {"red", "M4 56C4 22 26 6 50 6C74 6 96 22 96 56Q50 66 4 56Z", 0, true},
          {"white", "M30 28A7 7 0 1 1 29.9 28ZM58 18A8 8 0 1 1 57.9 18ZM76 38A6 6 0 1 1 75.9 38Z"}}},
        {"berry",
         {{"red", "M30 48A22 22 0 1 1 29.9 48ZM70 54A20 20 0 1 1 69.9 54Z"},
          {"green*0.8", "M30 50C34 30 44 16 62 8C66 24 70 40 70 56", 5},
          {"green", "M62 8C78 2 92 10 96 24C82 26 68 22 62 8Z"}}},
        {"apple",
         {{"red", "M50 28C66 16 94 24 90 56C88 80 70 98 50 90C30 98 12 80 10 56C6 24 34 16 50 28Z"},
          {"bark", "M50 28C50 18 52 10 58 4", 5},
          {"green", "M56 16C66 2 82 4 88 10C78 22 66 24 56 16Z"}}},
        {"fish",
         {{"blue", "M4 50C24 16 58 18 74 42L96 22V78L74 58C58 82 24 84 4 50Z"},
          {"white", "M26 38A6 6 0 1 1 25.9 38Z"},
          {"blue*0.7", "M42 30Q52 50 42 70", 4}}},
        {"bird",
         {{"blue", "M8 46C16 22 44 18 54 40L96 24C92 60 74 82 46 82C28 82 16 72 18 56Z"},
          {"yellow", "M14 40L0 52L18 54Z"},
          {"white", "M28 36A5 5 0 1 1 27.9 36Z"},
          {"blue*0.75", "M48 50C62 50 74 44 84 38C80 58 66 68 50 64Z", 0, true}}},
        {"bee",
         {{"glass+0.5", "M44 42C26 4 58 0 56 40ZM56 42C58 6 90 10 66 46Z"},
          {"yellow", "M14 58A36 24 0 1 1 86 58A36 24 0 1 1 14 58Z", 0, true},
          {"ink", "M36 38V78M52 35V81M68 39V77", 8}}},
        {"owl",
         {{"bark+0.15", "M16 12L34 20Q50 14 66 20L84 12V62Q82 96 50 96Q18 96 16 62Z"},
          {"white", "M34 30A14 14 0 1 1 33.9 30ZM66 30A14 14 0 1 1 65.9 30Z", 0, true},
          {"ink", "M34 37A7 7 0 1 1 33.9 37ZM66 37A7 7 0 1 1 65.9 37Z"},
          {"orange", "M44 54H56L50 66Z"}}},
        {"boy",
         {{"#4a7f8c", "M22 98C22 72 34 64 50 64C66 64 78 72 78 98Z"},
          {"skin", "M50 12A27 27 0 1 1 49.9 12Z", 0, true},
          {"#5a3a2c", "M22 38C18 14 40 0 56 4C74 6 84 20 78 40C70 22 60 30 52 20C42 34 30 24 22 38Z"},
          {"#e2623a", "M30 64Q50 76 70 64L72 74Q50 86 28 74Z"},
          {"ink", "M42 38A4 5 0 1 1 41.9 38ZM62 38A4 5 0 1 1 61.9 38Z"}}},
        {"girl",
         {{"purple", "M22 98C24 72 36 64 50 64C64 64 76 72 78 98Z"},
          {"skin", "M50 14A26 26 0 1 1 49.9 14Z", 0, true},
          {"green", "M24 54C4 40 14 12 34 12C46 -4 66 2 70 12C92 16 92 42 76 54C78 34 66 26 52 24C36 26 26 38 24 54Z"},
          {"ink", "M42 38A4 5 0 1 1 41.9 38ZM60 38A4 5 0 1 1 59.9 38Z"}}},
        {"robot",
         {{"metal*0.6", "M48 2H52V16H48Z"},
          {"metal", "M26 14H74Q82 14 82 22V52Q82 60 74 60H26Q18 60 18 52V22Q18 14 26 14ZM30 64H70L76 96H24Z"},
          {"light", "M36 28A9 9 0 1 1 35.9 28ZM64 28A9 9 0 1 1 63.9 28Z", 0, true}}},
        {"man",
         {{"white*0.9", "M18 98C20 74 34 66 50 66C66 66 80 74 82 98Z"},
          {"skin", "M50 10A26 28 0 1 1 49.9 10Z", 0, true},
          {"white", "M26 42C28 60 38 82 50 84C62 82 72 60 74 42C66 52 60 50 50 50C40 50 34 52 26 42Z"},
          {"ink", "M40 32A8 8 0 1 1 39.9 32ZM60 32A8 8 0 1 1 59.9 32ZM48 40H52", 3}}},
        {"door",
         {{"dark", "M18 98V26Q18 4 50 4Q82 4 82 26V98Z"},
          {"wood", "M26 96V28Q26 12 50 12Q74 12 74 28V96Z", 0, true},
          {"yellow", "M64 56A5 5 0 1 1 63.9 56Z"}}},
        {"lamp",
         {{"metal*0.6", "M47 0H53V20H47Z"},
          {"accent", "M50 14C70 14 84 34 88 56H12C16 34 30 14 50 14Z"},
          {"light", "M34 58H66Q66 80 50 80Q34 80 34 58Z"}}},
        {"lever",
         {{"metal*0.6", "M14 74H86V96H14Z"},
          {"metal", "M48 78L74 26", 9},
          {"red", "M76 8A14 14 0 1 1 75.9 8Z", 0, true}}},
        {"button",
         {{"metal", "M50 6A44 44 0 1 1 49.9 6Z"},
          {"red", "M50 20A30 30 0 1 1 49.9 20Z", 0, true},
          {"red+0.35", "M36 36Q48 24 62 32Q50 34 40 44Z"}}},
        {"house",
         {{"plaster", "M18 46H82V96H18Z"}, {"red*0.9", "M50 4L98 50H2Z", 0, true}, {"bark", "M42 66H58V96H42Z"}}},
        {"book",
         {{"red", "M10 12Q32 4 50 16Q68 4 90 12V86Q68 80 50 92Q32 80 10 86Z"},
          {"paper", "M16 16Q34 10 48 20V82Q32 74 16 78ZM84 16Q66 10 52 20V82Q68 74 84 78Z", 0, true}}},
        {"flask",
         {{"glass+0.4", "M38 4H62V36L88 84Q92 96 80 96H20Q8 96 12 84L38 36Z"},
          {"green", "M29 60H71L84 84Q86 91 78 91H22Q14 91 16 84Z"}}},
        {"heart", {{"red", "M50 94C20 70 4 52 4 32C4 8 36 0 50 26C64 0 96 8 96 32C96 52 80 70 50 94Z"}}},
        {"yes", {{"green", "M10 54L26 38L42 56L76 14L92 28L44 88Z"}}},
        {"no", {{"red", "M22 6L50 34L78 6L94 22L66 50L94 78L78 94L50 66L22 94L6 78L34 50L6 22Z"}}},
        {"plus", {{"accent", "M38 6H62V38H94V62H62V94H38V62H6V38H38Z"}}},
        {"question",
         {{"accent", "M26 32C26 8 74 8 74 34C74 52 52 52 50 68", 13}, {"accent", "M50 82A8 8 0 1 1 49.9 82Z"}}},
        {"surprise", {{"accent", "M40 4H60L56 66H44Z"}, {"accent", "M50 76A10 10 0 1 1 49.9 76Z"}}},
        {"lock",
         {{"metal", "M30 48V32A20 20 0 0 1 70 32V48", 9},
          {"yellow", "M18 44H82V94H18Z", 0, true},
          {"ink", "M50 58A7 7 0 0 1 54 71L56 84H44L46 71A7 7 0 0 1 50 58Z"}}},
        {"open",
         {{"metal", "M30 48V28A20 20 0 0 1 68 20", 9},
          {"green", "M18 44H82V94H18Z", 0, true},
          {"ink", "M50 58A7 7 0 0 1 54 71L56 84H44L46 71A7 7 0 0 1 50 58Z"}}},
        {"note",
         {{"ink", "M34 12L84 4V70", 7},
          {"ink", "M34 12V80", 7},
          {"ink", "M24 68A13 11 0 1 1 23.9 68ZM73 58A13 11 0 1 1 72.9 58Z"}}},
        {"clock",
         {{"bark", "M50 4A46 46 0 1 1 49.9 4Z"},
          {"paper", "M50 13A37 37 0 1 1 49.9 13Z", 0, true},
          {"ink", "M50 24V50L68 62", 6}}},
        {"glass",
         {{"bark", "M64 64L92 92", 14},
          {"metal*0.7", "M40 6A34 34 0 1 1 39.9 6Z"},
          {"glass+0.5", "M40 14A26 26 0 1 1 39.9 14Z", 0, true},
          {"white", "M24 34Q28 22 42 20", 5}}},
        {"cup",
         {{"paper", "M14 26H74V64Q74 88 50 88H38Q14 88 14 64Z"},
          {"paper*0.9", "M74 36Q94 34 94 50Q94 66 72 66", 7},
          {"wood", "M18 26H70V36H18Z"}}},
        {"bottle",
         {{"green*0.9", "M40 4H60V28Q78 38 78 56V90Q78 96 70 96H30Q22 96 22 90V56Q22 38 40 28Z"},
          {"paper", "M22 56H78V78H22Z"}}},
        {"hook", {{"metal", "M50 4V44C76 48 76 90 48 90C30 90 26 76 28 66", 10}, {"metal", "M18 70L30 52L42 70Z"}}},
        {"wrench", {{"metal", "M66 6C54 14 52 28 58 38L12 82Q10 92 20 92L66 46C78 50 92 42 96 28L80 36L68 28Z"}}},
        {"bolt", {{"yellow", "M60 2L18 56H46L36 98L82 38H54Z"}}},
        {"card",
         {{"blue", "M6 20H94V80H6Z"},
          {"white", "M16 32H44V60H16Z", 0, true},
          {"white*0.9", "M54 38H84M54 50H84M16 70H84", 5}}},
        {"bucket",
         {{"metal*0.7", "M18 34Q50 -14 82 34", 5},
          {"metal", "M12 32H88L78 94H22Z"},
          {"metal*0.7", "M12 30H88V40H12Z"}}},
        {"rope",
         {{"wood+0.2", "M50 16A32 20 0 1 1 49.9 16M50 36A32 20 0 1 1 49.9 36M50 52A32 18 0 0 1 84 74L92 96", 10}}},
        {"worm",
         {{"red+0.35", "M10 74C22 46 34 46 44 66C54 86 66 80 70 58C72 44 80 34 90 36", 13},
          {"ink", "M88 32A3 3 0 1 1 87.9 32Z"}}},
        {"feather", {{"white", "M90 6C52 8 26 34 24 78C60 76 88 52 90 6Z"}, {"bark", "M8 96C28 70 52 42 78 18", 4}}},
        {"crystal",
         {{"magic", "M50 2L78 30L64 96H36L22 30Z"},
          {"magic+0.35", "M50 2L50 96H36L22 30Z"},
          {"magic+0.6", "M22 30H78L50 40Z"}}},
        {"ring",
         {{"yellow", "M50 30A32 32 0 1 1 49.9 30M50 44A18 18 0 1 0 50.1 44Z"},
          {"cold", "M36 8H64L72 20L50 40L28 20Z", 0, true}}},
        {"mouse",
         {{"white*0.92", "M22 42Q22 6 50 6Q78 6 78 42V62Q78 94 50 94Q22 94 22 62Z"},
          {"accent", "M24 42Q24 10 48 8V42Z"},
          {"ink", "M50 8V42M24 43H76", 4}}},
        {"film",
         {{"ink", "M4 20H96V80H4Z"},
          {"paper",
           "M10 26H18V34H10ZM26 26H34V34H26ZM42 26H50V34H42ZM58 26H66V34H58ZM74 26H82V34H74ZM10 66H18V74H10ZM26 "
           "66H34V74H26ZM42 66H50V74H42ZM58 66H66V74H58ZM74 66H82V74H74Z"},
          {"light", "M40 40L62 50L40 60Z"}}},
        {"sound", {{"ink", "M6 36H26L52 12V88L26 64H6Z"}, {"ink", "M64 34Q74 50 64 66M76 22Q94 50 76 78", 7}}},
        {"skip", {{"ink", "M10 14L50 50L10 86ZM46 14L86 50L46 86ZM84 14H96V86H84Z"}}},
        {"circle", {{"accent", "M50 6A44 44 0 1 1 49.9 6Z"}}},
        {"square", {{"accent", "M8 8H92V92H8Z"}}},
        {"triangle", {{"accent", "M50 6L96 90H4Z"}}},
        {"wave", {{"accent", "M4 56Q18 22 34 50T64 50T96 44", 11}}},
        {"spiral", {{"accent", "M52 50C54 42 42 40 40 52C38 68 62 70 68 52C74 28 42 18 26 38C10 62 34 92 60 86", 9}}},
    };
    return all;
}

// Paints one icon from the table, centred in the area and turned around its middle. Two groups are
// open while pieces are drawn, and they are closed and opened again whenever a piece asks for a
// new sheet.
void sign(Call& call, Cut& cut) {
    // Collected once from the table itself, so a new icon can be asked for without a second list
    // to keep in step.
    static const std::vector<std::string> names = [] {
        std::vector<std::string> all;
        for (const Icon& icon : icons()) all.push_back(icon.name);
        return all;
    }();
    const std::string name = call.word("show", names);
    // The height follows the width unless it is given, so the area is square by default.
    const double w = call.number("width", 100), h = call.number("height", w),
                 turn = call.number("rotate", 0, "degrees, for arrows");
    // The word "own" stands for no recolouring; any other text is passed to call.color below.
    const std::string own = call.text("color", "own", "one colour for all of it; \"own\" keeps those of the thing");
    cut.size(w, h);
    // The result is used without comparing it to the end, which rests on call.word returning one
    // of names; each of those has an entry. The comparison is between std::string and const char*,
    // so it goes by characters and not by address.
    const Icon& icon = *std::ranges::find(icons(), name, &Icon::name);
    // The shorter side decides, so the icon keeps its proportions. The factor leaves 3 percent
    // free on either side: at 200 x 100 the scale is 0.94 and the picture is 94 wide and high.
    const double scale = std::min(w, h) / 100 * 0.94;
    // Begins a sheet and opens the two groups that a piece needs, so each call must be matched by
    // two closes. The lift grows with the width, 1.8 at 100, and stays at 0.8 for widths below
    // about 44.
    const auto start = [&] {
        cut.sheet({.lift = std::max(0.8, w * 0.018), .edge = 0.6, .grain = 0.35});
        // The outer group moves the origin to the middle of the area and turns there. The inner
        // one then shifts by half the scaled picture, so that its point 50,50 falls on that
        // origin; with the shift in the outer group, the icon would swing around its corner
        // instead.
        cut.open({w / 2, h / 2}, turn);
        cut.open({-50 * scale, -50 * scale}, 0, scale);
    };
    start();
    // Taken from the icon's own colours even when another colour is wanted, because the other
    // pieces are measured against it.
    const Color first = call.color(icon.pieces[0].color);
    for (const Piece& piece : icon.pieces) {
        // The groups belong to the sheet before, so both are closed before start opens them anew.
        // The number of open groups is the same after this block as before it.
        if (piece.newSheet) {
            cut.close(), cut.close();
            start();
        }
        Color color = call.color(piece.color);
        if (own != "own") {  // keeps which pieces are lighter or darker than the first one
            // The weights add up to 1, so the lightness stays within the range of the three
            // channels.
            const auto light = [](const Color& c) { return c.red * 0.3 + c.green * 0.6 + c.blue * 0.1; };
            // For the first piece the step is 0, so it takes the wanted colour as it is. A piece
            // 0.5 lighter than the first gets lighter(0.45), and one 0.2 darker gets darker(0.18).
            const double step = light(color) - light(first);
            color =
                step >= 0 ? call.color(own.c_str()).lighter(step * 0.9) : call.color(own.c_str()).darker(-step * 0.9);
        }
        // A stroke gets one flat colour, while a filled piece runs from slightly lighter to
        // slightly darker.
        if (piece.line > 0)
            cut.line(piece.path, color, piece.line);
        else
            cut.shape(piece.path, cut.fade(color.lighter(0.08), color.darker(0.08)), 1, true);
    }
    // Matches the last call of start, whether or not a piece began a new sheet.
    cut.close(), cut.close();
}

/// Letters and digits as strokes in a box of 6 x 10.
const char* strokesOf(char letter) {
    // Knows capitals only, so the caller must convert small letters first. The paths are meant to
    // be stroked, not filled, and mostly run from 0.5 to 9.5 in height, which leaves room for the
    // width of the line.
    switch (letter) {
        case '0':
            return "M3 .5C.8 .5 .5 3 .5 5S.8 9.5 3 9.5S5.5 7 5.5 5S5.2 .5 3 .5Z";
        case '1':
            return "M1.4 2.4L3.4 .5V9.5";
        case '2':
            return "M.7 2.6C1 -.2 5.3 0 5.3 2.9C5.3 5 2.4 6.6 .7 9.5H5.5";
        case '3':
            return "M.8 1.6C2 0 5.2 .2 5.2 2.6C5.2 4.4 3.6 4.8 2.6 4.8C3.8 4.8 5.5 5.4 5.5 7.1C5.5 9.9 1.8 10.1 .6 8.2";
        case '4':
            return "M4.4 9.5V.5L.5 6.8H5.7";
        case '5':
            return "M5.1 .5H1.4L1 4.6C2.6 3.6 5.5 4 5.5 6.7C5.5 9.9 1.9 10.1 .6 8.3";
        case '6':
            return "M4.8 .8C2 1.4 .6 4 .6 6.6C.6 8.4 1.6 9.5 3 9.5S5.5 8.4 5.5 6.8S4.4 4.3 3 4.3S.7 5.6 .6 6.6";
        case '7':
            return "M.6 .5H5.4L2.4 9.5";
        case '8':
            return "M3 4.7C1.6 4.7 1 3.7 1 2.6S1.8 .5 3 .5S5 1.5 5 2.6S4.4 4.7 3 4.7C1.4 4.7 .5 5.7 .5 7.1S1.6 9.5 3 "
                   "9.5S5.5 8.5 5.5 7.1S4.6 4.7 3 4.7Z";
        case '9':
            return "M5.4 3.4C5.3 4.5 4.3 5.7 3 5.7S.5 4.7 .5 3.2S1.6 .5 3 .5S5.4 1.6 5.4 3.4C5.4 6 4 8.6 1.2 9.3";
        case 'A':
            return "M.4 9.5L3 .5L5.6 9.5M1.3 6.4H4.7";
        case 'B':
            // Drawn without lifting the pen: after the lower bow the line runs back to the stem
            // and out again for the upper one.
            return "M.8 .5V9.5H3.2C6.2 9.5 6.2 4.8 3.2 4.8H.8H3C5.6 4.8 5.6 .5 3 .5H.8";
        case 'C':
            return "M5.4 1.8C4 -.4 .5 .2 .5 5S4 10.4 5.4 8.2";
        case 'D':
            return "M.7 .5V9.5H2.4C6.6 9.5 6.6 .5 2.4 .5Z";
        case 'E':
            return "M5.2 .5H.8V9.5H5.3M.8 4.9H4.4";
        case 'F':
            return "M5.2 .5H.8V9.5M.8 4.9H4.4";
        case 'G':
            return "M5.4 1.8C4 -.4 .5 .2 .5 5S4.6 10.6 5.5 7.6V5.4H3.4";
        case 'H':
            return "M.7 .5V9.5M5.3 .5V9.5M.7 4.9H5.3";
        case 'I':
            return "M3 .5V9.5";
        case 'J':
            return "M4.8 .5V7C4.8 10.2 1 10.2 .7 7.6";
        case 'K':
            return "M.8 .5V9.5M5.2 .5L.8 5.6M2.2 4.2L5.4 9.5";
        case 'L':
            return "M.9 .5V9.5H5.3";
        case 'M':
            return "M.4 9.5L.9 .5L3 6L5.1 .5L5.6 9.5";
        case 'N':
            return "M.7 9.5V.5L5.3 9.5V.5";
        case 'O':
            return "M3 .5C.6 .5 .4 3.4 .4 5S.6 9.5 3 9.5S5.6 6.6 5.6 5S5.4 .5 3 .5Z";
        case 'P':
            return "M.8 9.5V.5H3C6 .5 6 5.4 3 5.4H.8";
        case 'Q':
            return "M3 .5C.6 .5 .4 3.4 .4 5S.6 9.5 3 9.5S5.6 6.6 5.6 5S5.4 .5 3 .5ZM3.6 7L5.7 10";
        case 'R':
            return "M.8 9.5V.5H3C6 .5 6 5.1 3 5.1H.8M3 5.1L5.4 9.5";
        case 'S':
            return "M5.2 1.8C4 -.2 .8 .3 .8 2.7C.8 5.4 5.5 4.4 5.5 7.2C5.5 10.1 1.6 10 .5 8";
        case 'T':
            return "M.3 .5H5.7M3 .5V9.5";
        case 'U':
            return "M.7 .5V6.4C.7 10.5 5.3 10.5 5.3 6.4V.5";
        case 'V':
            return "M.4 .5L3 9.5L5.6 .5";
        case 'W':
            return "M.2 .5L1.5 9.5L3 3.6L4.5 9.5L5.8 .5";
        case 'X':
            return "M.5 .5L5.5 9.5M5.5 .5L.5 9.5";
        case 'Y':
            return "M.4 .5L3 4.9L5.6 .5M3 4.9V9.5";
        case 'Z':
            return "M.6 .5H5.4L.5 9.5H5.5";
        case '+':
            return "M3 2.6V7.4M.6 5H5.4";
        case '-':
            return "M.8 5H5.2";
        case '=':
            return "M.8 3.6H5.2M.8 6.4H5.2";
        case '/':
            return "M.6 9.5L5.4 .5";
        case ':':
            // A dot is a stroke only 0.1 long, so its look depends on the width and the ends of
            // the line. The full stop, the exclamation mark and the question mark do the same.
            return "M3 3V3.1M3 7V7.1";
        case '.':
            return "M3 9.3V9.4";
        case ',':
            return "M3.2 8.8L2.5 10.4";
        case '!':
            return "M3 .5V6.4M3 9.3V9.4";
        case '?':
            return "M.7 2.4C1 -.2 5.4 -.1 5.4 2.7C5.4 4.6 3 4.7 3 6.8M3 9.3V9.4";
        case '\'':
            return "M3 .4V2.2";
        case '%':
            return "M.9 9.5L5.1 .5M1.4 .7C-.2 .7 -.2 3.5 1.4 3.5S3 .7 1.4 .7ZM4.6 6.5C3 6.5 3 9.3 4.6 9.3S6.2 6.5 4.6 "
                   "6.5Z";
        case '*':
            return "M3 2V7M.8 3.2L5.2 5.8M5.2 3.2L.8 5.8";
        case '<':
            return "M4.8 1.4L1 5L4.8 8.6";
        case '>':
            return "M1.2 1.4L5 5L1.2 8.6";
        case '(':
            return "M4 .2C1.6 2.6 1.6 7.4 4 9.8";
        case ')':
            return "M2 .2C4.4 2.6 4.4 7.4 2 9.8";
        case ' ':
            return "";
        default:
            // Tells the caller that the character is unknown, which is different from a known one
            // that has no strokes.
            return nullptr;
    }
}

void text(Call& call, Cut& cut) {
    const std::string words =
        call.text("text", "42", "A-Z, 0-9 and + - = / : . , ! ? ' % * < > ( ); small letters count as capitals");
    const double h = call.number("height", 60, "of the letters"),
                 bold = call.number("bold", 1, "weight of the strokes"),
                 space = call.number("space", 1, "between letters");
    const Color color = call.color("color", "ink");
    const bool cutOut = call.flag("paper", true, "false draws it flat, as if painted");
    // The height is divided into 11.6 units: 10 for the box of a letter and 0.8 above and below. A
    // step is the 6 units of the box plus the gap. At height 60 and space 1 the unit is about
    // 5.17, the step 42.4 and the margin 5.7.
    const double unit = h / 11.6, step = (6 + 2.2 * space) * unit, margin = unit * 1.1;
    // The last letter has no gap after it, so one gap is taken off before the two margins are
    // added. For "42" at height 60 that makes 84.8 - 11.4 + 11.4, or about 84.8.
    cut.size(step * static_cast<double>(words.size()) - 2.2 * space * unit + 2 * margin, h);
    // Without lift and edge the letters lie flat on what is below. As paper they rise with the
    // height, 1.2 at 60, but by no less than 0.6.
    cut.sheet(cutOut ? Cut::Sheet{.lift = std::max(0.6, h * 0.02), .edge = 0.6, .grain = 0.3}
                     : Cut::Sheet{.lift = 0, .edge = 0, .grain = 0.3});
    double x = margin;
    // Goes byte by byte, as the width above does, so a character of several bytes is looked up in
    // parts and ends in the Fault below.
    for (const char raw : words) {
        // std::toupper needs a value that fits unsigned char; a plain char can be negative, which
        // would be undefined behaviour.
        const char* strokes = strokesOf(static_cast<char>(std::toupper(static_cast<unsigned char>(raw))));
        // The message shows the character as it was typed, before the change to a capital.
        if (!strokes) throw Fault(std::string("no letter '") + raw + "'");
        // Each character gets a group of its own with a slight random shift in height and a slight
        // tilt, so that the row looks laid by hand. The scale turns the units of the letter box
        // into those of the drawing.
        cut.open({x, unit * 0.8 + call.random.about(0, unit * 0.12)}, call.random.about(0, 1.2), unit);
        // A character with an empty path draws nothing, yet x still moves on by a step and leaves
        // a gap. The width of the stroke is in units of the letter box, so it grows with the
        // height.
        if (*strokes) cut.line(strokes, color, 1.3 * bold);
        cut.close();
        x += step;
    }
}

// Builds the page from the bottom up: the paper, then a flat sheet for rules and stains, then the
// pins if there are any. The kind changes the outline, the marks and the default number of pins.
void page(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"page", "torn", "poster", "parchment", "squared", "lined", "card"});
    const double w = call.number("width", 300), h = call.number("height", 400);
    const Color color = call.color("color", "paper");
    const int pins =
        call.count("pins", kind == "poster" ? 4 : 0, "1 in the middle of the upper edge, or 4 in the corners");
    Random& random = call.random;
    cut.size(w, h);
    // Free space around the paper, from which the lift is derived too, so the raised sheet has
    // room at the edge. At 300 x 400 it is 8 and the lift 5.6.
    const double room = std::min(w, h) * 0.02 + 2;
    cut.sheet({.lift = room * 0.7, .edge = 0.6, .grain = 0.9});
    // A card passes 0.06 of its shorter side as the last value, 18 at 300 x 400, where the other
    // kinds pass 1.
    const Points corners = slab(room, room, w - 2 * room, h - 2 * room, kind == "card" ? std::min(w, h) * 0.06 : 1);
    // Torn paper and parchment have their outline roughened, torn more strongly: 4 against 2.4
    // when room is 8. They also darken more towards the end of the fade.
    if (kind == "torn" || kind == "parchment")
        cut.shape(sharp(rough(corners, kind == "torn" ? room * 0.5 : room * 0.3, 9, random)), color.lighter(0.05),
                  color.darker(0.1));
    else
        cut.shape(sharp(corners), color.lighter(0.05), color.darker(0.06));
    // No lift and no edge, so that rules and stains look printed on the paper and not glued to it.
    cut.sheet({.lift = 0, .edge = 0, .grain = 0});
    const Color rule = call.color("blue").faded(0.3);
    // The distance between rules, 22 at height 400. The lower limit of 10 keeps rules on small
    // pages apart and makes sure that both loops below move forward.
    const double step = std::max(10.0, h * 0.055);
    // The first line sits one and a half steps below the upper edge of the paper. At 300 x 400 the
    // lines run from y = 41 to 371, which makes 16 of them.
    if (kind == "lined" || kind == "squared")
        for (double y = room + step * 1.5; y < h - room * 2; y += step)
            cut.line("M" + number(room * 2) + " " + number(y) + "H" + number(w - room * 2), rule, 1);
    // Uses the same step as the rows, so the cells are square. At 300 x 400 the columns run from x
    // = 30 to 272, 12 in all.
    if (kind == "squared")
        for (double x = room + step; x < w - room * 2; x += step)
            cut.line("M" + number(x) + " " + number(room * 2) + "V" + number(h - room * 2), rule, 1);
    // Five faint stains with random centres, kept out of the outer tenth on each side.
    if (kind == "parchment")
        for (int i = 0; i < 5; ++i)
            cut.glow({random.between(0.1, 0.9) * w, random.between(0.1, 0.9) * h}, w * 0.2, h * 0.14,
                     call.color("wood").faded(0.13));
    // Leaves before the next sheet is begun, so a page without pins gets no empty sheet on top.
    if (pins <= 0) return;
    cut.sheet(1.5);
    // Follows the shorter side, 6.6 at 300 x 400, but stays between 2.5 and 7 so that pins look
    // like pins on very small and very large pages.
    const double size = std::clamp(std::min(w, h) * 0.022, 2.5, 7.0);
    // One to three pins all give the single one in the middle; four or more give the set in the
    // corners. The rectangle for the corners is inset equally on all sides: at 300 x 400 it runs
    // from 21.2 to 278.8 across.
    if (pins < 4)
        cut.disc({w / 2, room + size * 2}, size, call.color("red"));
    else
        rivets(cut, room + size * 2, room + size * 2, w - 2 * room - size * 4, h - 2 * room - size * 4, size,
               call.color("red"));
}

// An open book is drawn in a branch of its own that returns early. The other kinds share the cover
// and differ in whether paper shows behind it and in what is put on top.
void book(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"closed", "open", "standing", "notebook"}, "standing shows its back");
    // The defaults depend on the kind: 520 x 290 open, 26 x 120 standing, and 220 x 290 for closed
    // and notebook.
    const double w = call.number("width", kind == "open"       ? 520
                                          : kind == "standing" ? 26
                                                               : 220),
                 h = call.number("height", kind == "standing" ? 120 : 290);
    const Color color = call.color("color", "red*0.8");
    cut.size(w, h);
    // Margins, lifts and offsets below are multiples of this. It is 6.8 for the default open book,
    // 5.4 for a closed one and 1.52 for a standing one.
    const double unit = std::min(w, h) * 0.02 + 1;
    if (kind == "open") {
        cut.sheet({.lift = unit, .edge = 0.7});
        cut.shape(sharp(slab(unit, unit * 1.5, w - 2 * unit, h - 3 * unit, unit)), color, color.darker(0.2));
        // The sign mirrors the geometry, -1 for the left page and 1 for the right. Leaves count
        // down because leaf 2 reaches farthest out and is darkest; it has to lie lowest, or it
        // would cover the shorter leaves and hide the stepped edge.
        for (const double side : {-1.0, 1.0})
            for (int leaf = 2; leaf >= 0; --leaf) {
                cut.sheet({.lift = 1, .edge = 0.5, .grain = 0.8});
                // The outer edge stays 3 units from the border for leaf 2 and 4.6 units for leaf
                // 0, so 0.8 units of each lower leaf show beside the one above it.
                const double m = w / 2, out = m + side * (w / 2 - unit * (3 + (2 - leaf) * 0.8)), top = unit * 3.4;
                const Color paper = call.color("paper").darker(0.03 * leaf);
                // Starts at the fold, curves out to the outer edge, goes down and curves back. The
                // control points lie near the fold and above the ends, which makes the page bulge
                // there. Left and right pass the colours of the fade in opposite order, so the
                // shading is mirrored at the fold.
                cut.shape(
                    "M" + number(m) + " " + number(top + unit) + "Q" + number(m + side * w * 0.14) + " " +
                        number(top - unit * 1.6) + " " + number(out) + " " + number(top) + "V" + number(h - top) + "Q" +
                        number(m + side * w * 0.14) + " " + number(h - top - unit * 1.6) + " " + number(m) + " " +
                        number(h - top + unit) + "Z",
                    side < 0 ? cut.fade(paper, paper.darker(0.16), true) : cut.fade(paper.darker(0.16), paper, true));
            }
        return;
    }
    cut.sheet({.lift = unit, .edge = 0.8});
    // The block of pages goes in first, set off by one unit from the cover to the right and
    // downwards. At width 220 the pages end at 214.6 and the cover at 209.2, so a strip of paper
    // stays in view. A standing book shows its back and needs no pages.
    if (kind != "standing") {
        cut.shape(sharp(slab(unit * 2, unit * 2, w - unit * 3, h - unit * 3, 2)), call.color("paper").darker(0.12));
        cut.sheet({.lift = unit * 0.6, .edge = 0.8});
    }
    // A standing book fills the area up to one unit on each side; the other kinds give up one more
    // unit at the right and at the bottom for the strip of pages.
    cut.shape(sharp(slab(unit, unit, w - 2 * unit - (kind == "standing" ? 0 : unit),
                         h - 2 * unit - (kind == "standing" ? 0 : unit), unit)),
              color.lighter(0.08), color.darker(0.18));
    cut.sheet({.lift = 1, .edge = 0.5});
    if (kind == "standing") {
        // Bands across the back, at fixed shares of the height: two near the top and one near the
        // bottom. They are at least 1.5 thick, and 2.4 at height 120.
        for (const double y : {0.12, 0.2, 0.8})
            cut.shape(sharp(slab(unit, h * y, w - 2 * unit, std::max(1.5, h * 0.02), 0)),
                      call.color("light").darker(0.15));
    } else {
        // A darker strip along the left edge for the back, as tall as the cover.
        cut.shape(sharp(slab(unit, unit, w * 0.11, h - 3 * unit, unit)), color.darker(0.3));
        if (kind == "notebook")
            for (double y = h * 0.08; y < h * 0.94; y += h * 0.075)
                cut.line("M" + number(unit * 0.9) + " " + number(y) + "h" + number(w * 0.085),
                         call.color("metal").lighter(0.3), std::max(1.5, h * 0.012));
        else
            cut.line(sharp(slab(w * 0.19, h * 0.07, w * 0.7, h * 0.84, unit * 3)), call.color("light").darker(0.1),
                     std::max(1.2, w * 0.012));
    }
}

// Draws one outline again and again at different insets: a ring is two strokes along it, the other
// kinds are filled shapes stacked from the outside inwards.
void frame(Call& call, Cut& cut) {
    const std::string kind = call.word("kind", {"icon", "wood", "round", "plate", "ring"},
                                       "icon is the soft square behind an inventory picture, ring marks a place");
    const double w = call.number("width", 110), h = call.number("height", w);
    // The default colours follow from the kind; a colour that is given replaces them.
    const Color color = call.color("color", kind == "wood"    ? "wood"
                                            : kind == "plate" ? "metal"
                                            : kind == "ring"  ? "light"
                                                              : "paper"),
                inside = call.color("inside", kind == "plate" ? "dark" : "paper*0.82");
    const bool lit = call.flag("lit", false, "a warm rim: it can be used now");
    cut.size(w, h);
    // Kept free around the outline for shadow and glow, 6.5 at the default width of 110.
    const double room = std::min(w, h) * 0.05 + 1;
    // An exponent for sine and cosine. At 45 degrees the plain oval reaches 0.71 of half the
    // width, while 0.36 lifts that to 0.88 and so gives a soft square.
    const double square = kind == "round" || kind == "ring" ? 1 : 0.36;  // how far the oval fills its corners
    // Returns the outline moved inwards by inset. Because the same points are used each time,
    // outlines with different insets stay in step with each other.
    const auto shape = [&](double inset) {
        const double wide = w / 2 - room - inset, high = h / 2 - room - inset;
        Points points;
        for (int i = 0; i < 40; ++i) {
            // The power is taken of the absolute value and the sign put back afterwards, since a
            // negative number to a fractional power is not a number.
            const auto full = [square](double v) { return std::copysign(std::pow(std::abs(v), square), v); };
            // Half a step is added so that the 40 points lie evenly to both sides of the axes. The
            // size varies by at most 0.4 percent, with a sine of the index and not at random, so
            // that rim and inner surface wobble alike.
            const double angle = pi * (i + 0.5) / 20, size = 1 + 0.004 * std::sin(i * 2.3);
            points.push_back(
                {w / 2 + full(std::cos(angle)) * wide * size, h / 2 + full(std::sin(angle)) * high * size});
        }
        return smooth(points);
    };
    // A wide, blurred stroke serves as the glow, and a stroke half as wide runs sharply along the
    // same line on top. The branch returns here, so inside and lit have no effect on a ring.
    if (kind == "ring") {
        cut.sheet({.lift = 0, .edge = 0, .grain = 0, .blur = room * 0.6});
        cut.line(shape(room * 1.6), color.faded(0.6), room * 1.6);
        cut.sheet({.lift = 1, .edge = 0.5, .grain = 0.2});
        cut.line(shape(room * 1.6), color.lighter(0.3), room * 0.8);
        return;
    }
    // The glow uses inset 0 and is laid first, while the rim above it is drawn smaller when lit.
    // That leaves the blurred edge showing all around.
    if (lit) {
        cut.sheet({.lift = 0, .edge = 0, .grain = 0, .blur = room * 0.5});
        cut.shape(shape(0), call.color("light"));
    }
    cut.sheet({.lift = room * 0.6, .edge = 0.8, .grain = 0.6});
    // The inset is half of room when lit, 3.25 at width 110, and otherwise just 0.5.
    cut.shape(shape(lit ? room * 0.5 : 0.5), lit ? call.color("light").lighter(0.3) : color.lighter(0.1),
              color.darker(0.12));
    cut.sheet({.lift = 0, .edge = 0, .grain = 0.6});
    // Covers the middle and leaves the rim: the inset is 11 for wood at width 110 and about 6 for
    // the others. The fade goes from dark to light, against that of the rim, which makes the
    // surface look sunk.
    cut.shape(shape(std::min(w, h) * (kind == "wood" ? 0.1 : 0.055)), inside.darker(0.1), inside.lighter(0.08));
}

// Each kind builds its outline differently: a dot is a rough oval, a thought a ring of lobes, and
// speech a rounded slab with a triangle behind it. All of them share one sheet.
void bubble(Call& call, Cut& cut) {
    const std::string kind =
        call.word("kind", {"think", "say", "dot"}, "a speech bubble's tip points down to the left");
    const double w = call.number("width", 150), h = call.number("height", 100);
    const Color color = call.color("color", "paper+0.3");
    const bool flip = call.flag("mirror", false, "the tip points to the right");
    Random& random = call.random;
    cut.size(w, h);
    // The lift shrinks with the bubble below a height of about 42, so that small dots do not float
    // too high.
    cut.sheet({.lift = std::min(2.5, h * 0.06), .edge = 0.6, .grain = 0.5});
    if (kind == "dot")
        cut.shape(smooth(oval({w / 2, h / 2}, w * 0.42, h * 0.42, 0.03, random, 10)), color);
    else if (kind == "think") {
        Points points;
        // Larger bubbles get more lobes, with 8 as the minimum. At 150 x 100 the sum 250 / 24 is
        // cut down to 10.
        const int lobes = std::max(8, static_cast<int>((w + h) / 24));
        // Three points make a lobe: every third one is pulled in to 0.91 and forms the notch, the
        // two between stay at full reach. Smoothing then rounds them into a cloud.
        for (int i = 0; i < lobes * 3; ++i) {
            const double angle = 2 * pi * i / (lobes * 3), out = i % 3 ? 1 : 0.91;
            const auto square = [](double v) {
                return std::copysign(std::pow(std::abs(v), 0.62), v);
            };  // fills the corners of its box
            points.push_back({w / 2 + square(std::cos(angle)) * (w / 2 - 4) * out,
                              h / 2 + square(std::sin(angle)) * (h / 2 - 4) * out});
        }
        cut.shape(smooth(points), color, color.darker(0.07));
    } else {
        // The lowest 14 units are kept for the tip. Mirroring moves the tip from 0.16 to 0.84 of
        // the width and turns the triangle around by its sign.
        const double body = h - 14, tip = flip ? w * 0.84 : w * 0.16, side = flip ? -1 : 1;
        // Drawn before the body, which hides the join. At height 100 the triangle starts at y = 80
        // and the body reaches down to about 85, so they overlap. Its shade is close to the darker
        // end of the body's fade, so both look like one piece.
        cut.shape(sharp({{tip, h - 2}, {tip + side * w * 0.06, body - 6}, {tip + side * w * 0.2, body - 6}}),
                  color.darker(0.07));
        cut.shape(smooth(rough(slab(4, 3, w - 8, body - 4, 15), 0.6, 30, random)), color, color.darker(0.06));
    }
}

}  // namespace

// Each entry holds the name of a thing, a description and the painter for it. A new painter needs
// the same two parameters, Call and Cut, and a line here.
const std::vector<Thing> signThings = {
    {"sign", "A pictogram.", sign},
    {"text", "Letters and digits, cut from paper. Its width follows from the text.", text},
    {"page", "A sheet of paper to draw on.", page},
    {"book", "", book},
    {"frame", "What lies behind a picture, or around a place.", frame},
    {"bubble", "Stories make their own; see `bubble` in art/README.md.", bubble},
};

}  // namespace workshop::kit
