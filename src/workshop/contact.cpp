/*
 * Draws overview pictures of a sheet's contents: the pictures and clips that match a filter,
 * chosen frames of one clip, or the drawings of the kit. The public functions turn their subject
 * into cards, each a label with a picture, and laidOut sets the cards in rows. Clips go through
 * strip, which gets their regions from the store and draws the chosen frames side by side. Work is
 * shared among cores by giving each job its own slot in a vector that was sized beforehand.
 */
#include "workshop/contact.h"

#include "workshop/crew.h"
#include "workshop/fault.h"
#include "workshop/film.h"
#include "workshop/frame.h"
#include "workshop/kit/kit.h"

#include <algorithm>
#include <cmath>

namespace workshop {

namespace {

constexpr int sheetWidth = 1800, gap = 14, labelHeight = 18, letterWidth = 7, longestLabel = 260;
constexpr int regionSize = 210, framesEach = 6;
constexpr double frameWidth = 280, frameHeight = 150, stripFrameWidth = 880, stripFrameHeight = 300;
constexpr stage::Point oneFrame{sheetWidth - 2 * gap, 1000};
constexpr double largestView = 1.6;

struct Card {
    std::string label;
    Picture picture;
    // The card is as wide as its picture or its label, counted at 7 pixels a letter up to 260;
    // laidOut cuts what goes beyond.
    int width() const {
        return std::max(picture.width, std::min(longestLabel, static_cast<int>(label.size()) * letterWidth));
    }
};

/// Squares behind see-through pictures.
void checkered(Pen& pen, double x, double y, double width, double height) {
    cairo_set_source_rgb(pen, 0.47, 0.5, 0.52);
    cairo_rectangle(pen, x, y, width, height);
    cairo_fill(pen);
    cairo_set_source_rgb(pen, 0.43, 0.46, 0.48);
    // Rows start at column 0 and 1 in turn. The squares at the right and lower edges are cut to
    // fit: at a width of 30 the third column is 6 wide.
    for (int row = 0; row * 12 < height; ++row)
        for (int column = row % 2; column * 12 < width; column += 2)
            cairo_rectangle(pen, x + column * 12, y + row * 12, std::min(12.0, width - column * 12),
                            std::min(12.0, height - row * 12));
    cairo_fill(pen);
}

Picture laidOut(const std::vector<Card>& cards) {
    struct Spot {
        int x, y;
    };
    std::vector<Spot> spots;
    int x = gap, y = gap, row = 0, widest = sheetWidth;
    for (const Card& card : cards) widest = std::max(widest, card.picture.width + 2 * gap);
    for (const Card& card : cards) {
        const int width = card.width();
        // A card that doesn't fit starts a new row: at x = 1500 a width of 300 needs 1814 of 1800.
        // The first test keeps a card that already starts a row where it is, so no empty row
        // arises.
        if (x > gap && x + width + gap > widest) x = gap, y += row + gap, row = 0;
        spots.push_back({x, y});
        x += width + gap, row = std::max(row, card.picture.height + labelHeight);
    }
    Picture sheet(widest, y + row + gap);
    Pen pen(sheet);
    cairo_set_source_rgb(pen, 0.2, 0.22, 0.25);
    cairo_paint(pen);
    cairo_select_font_face(pen, "sans-serif", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(pen, 11);
    for (size_t i = 0; i < cards.size(); ++i) {
        const Picture& picture = cards[i].picture;
        const Spot spot = spots[i];
        pen.place({});
        checkered(pen, spot.x, spot.y, picture.width, picture.height);
        pen.place(Matrix::moved(spot.x, spot.y));
        pen.picture(picture);
        // The clip keeps a long label out of the next card and must be lifted before that one is
        // drawn.
        cairo_save(pen);
        cairo_rectangle(pen, 0, picture.height, cards[i].width() + gap - 4, labelHeight);
        cairo_clip(pen);
        cairo_set_source_rgb(pen, 0.95, 0.93, 0.85);
        cairo_move_to(pen, 0, picture.height + 13);
        cairo_show_text(pen, cards[i].label.c_str());
        cairo_restore(pen);
    }
    return sheet;
}

std::map<std::string, Picture> regionsOf(const Clip& clip, Store& store) {
    // The map is copied into a vector so that jobs can go by index. The result map can't take
    // writes from several threads at once, so it is filled after they are done.
    std::vector<std::pair<std::string, DrawingPtr>> drawings(clip.regions.begin(), clip.regions.end());
    std::vector<Picture> made(drawings.size());
    onAllCores(static_cast<int>(made.size()), [&](int i) {
        const RegionPtr region = store.region(*drawings[static_cast<size_t>(i)].second);
        made[static_cast<size_t>(i)] = whole(*region);
    });
    std::map<std::string, Picture> regions;
    for (size_t i = 0; i < made.size(); ++i) regions[drawings[i].first] = std::move(made[i]);
    return regions;
}

// Spreads the frames evenly with both ends included: 6 of 1 to 30 gives 1, 7, 13, 18, 24, 30. A
// count above the number of frames is cut down, so no frame comes twice, and a range that ends
// before it starts gives just `from`.
std::vector<int> spread(int count, int from, int to) {
    count = std::clamp(count, 1, std::max(1, to - from + 1));
    std::vector<int> frames;
    for (int i = 0; i < count; ++i)
        frames.push_back(
            count == 1 ? from
                       : from + static_cast<int>(std::lround(static_cast<double>(i) * (to - from) / (count - 1))));
    return frames;
}

/// The frames side by side, as large as fits, each cut to what moves in any of them.
Picture strip(const Clip& clip, Store& store, const std::vector<int>& frames, stage::Point largest) {
    const auto regions = regionsOf(clip, store);
    const auto drawAll = [&](double scale) {
        std::vector<Picture> drawn(frames.size());
        onAllCores(static_cast<int>(frames.size()), [&](int i) {
            drawn[static_cast<size_t>(i)] =
                drawFrame(clip.json, regions, frames[static_cast<size_t>(i)], scale, {0, 0, 0, 0});
        });
        return drawn;
    };
    // A first pass at a quarter of the size finds what is drawn in any of the frames, in the
    // clip's units. The final scale depends on it, so the frames are drawn twice.
    constexpr double rough = 0.25;
    stage::Rect ink;
    for (const Picture& picture : drawAll(rough))
        if (const Box box = inkOf(picture); !box.empty())
            ink = ink.united({box.x / rough, box.y / rough, box.width / rough, box.height / rough});
    if (ink.empty()) ink = {0, 0, 40, 40};
    // A pixel of the rough pass covers 4 units, so the margin of 8 makes up for its coarse edges.
    ink = {ink.x - 8, ink.y - 8, ink.width + 16, ink.height + 16};
    // Ink of 200x100 in a space of 280x150 gives 1.4, the least of 1.6, 1.4 and 1.5.
    const double scale = std::min({largestView, largest.x / ink.width, largest.y / ink.height});
    const Box cut{static_cast<int>(ink.x * scale), static_cast<int>(ink.y * scale), static_cast<int>(ink.width * scale),
                  static_cast<int>(ink.height * scale)};
    // Three pixels part the frames. At 300 wide, 1772 / 300 puts 5 in a row, and rounding up gives
    // 6 frames 2 rows.
    const int wide = cut.width + 3, high = cut.height + 3, count = static_cast<int>(frames.size()),
              perRow = std::max(1, (sheetWidth - 2 * gap) / wide), rows = (count + perRow - 1) / perRow;
    Picture all(std::min(count, perRow) * wide, rows * high);
    Pen pen(all);
    int i = 0;
    for (const Picture& picture : drawAll(scale)) {
        pen.place(Matrix::moved(i % perRow * wide, i / perRow * high));
        cairo_rectangle(pen, 0, 0, cut.width, cut.height);
        cairo_set_source_rgba(pen, 0.55, 0.6, 0.6, 0.5);
        cairo_fill(pen);
        pen.picture(cropped(picture, cut));
        ++i;
    }
    return all;
}

}  // namespace

Picture contactSheet(const Sheet& sheet, Store& store, const std::string& filter) {
    std::vector<Card> cards;
    for (const auto& [atlas, sources] : sheet.atlases()) {
        std::vector<const std::pair<const std::string, Sheet::Source>*> wanted;
        for (const auto& entry : sources)
            if (entry.first.find(filter) != std::string::npos) wanted.push_back(&entry);
        const size_t first = cards.size();
        // The slots must exist before the jobs start: growing the vector meanwhile would move the
        // cards they write to.
        cards.resize(first + wanted.size());
        onAllCores(static_cast<int>(wanted.size()), [&](int i) {
            const auto& [name, source] = *wanted[static_cast<size_t>(i)];
            at(source.place, [&] {
                const DrawingPtr drawing = sheet.folder().drawing(source.json);
                const RegionPtr region = store.region(*drawing);
                const Picture full = whole(*region);
                // Shrinks to at most 420 by 210 and doesn't enlarge: 840x210 gives 0.5.
                const double scale =
                    std::min({1.0, regionSize * 2.0 / full.width, static_cast<double>(regionSize) / full.height});
                Picture small(std::max(1, static_cast<int>(full.width * scale)),
                              std::max(1, static_cast<int>(full.height * scale)));
                Picture soft = full;
                // Blurs before a strong reduction, or fine lines would break up; the amount grows
                // as the scale falls, to 1.4 at 0.25.
                if (scale < 0.6) blur(soft, 0.35 / scale);
                Pen pen(small);
                pen.place(Matrix::scaled(scale, scale));
                pen.picture(soft);
                cards[first + static_cast<size_t>(i)] = {
                    name + "  " + std::to_string(full.width) + "x" + std::to_string(full.height), std::move(small)};
            });
        });
    }
    for (const auto& [bundle, sources] : sheet.timelines())
        for (const auto& [id, clip] : sheet.clips(bundle, filter))
            cards.push_back(
                {id + "  " + clip.json["frames"].dump() + " frames, " + clip.json["bounds"][2].dump() + "x" +
                     clip.json["bounds"][3].dump(),
                 strip(clip, store, spread(framesEach, 1, clip.json["frames"]), {frameWidth, frameHeight})});
    if (cards.empty()) throw Fault("nothing here is called '" + filter + "'");
    return laidOut(cards);
}

// Looks for the id among the sheet's clips first, then as a film's name with a number, so
// "intro:12" asks makeScene for 12 of the film "intro". A `to` of 0 or less means the last frame.
Picture filmStrip(const Sheet& sheet, Store& store, const std::string& id, int count, int from, int to) {
    const auto show = [&](const Clip& clip) {
        const int last = clip.json["frames"];
        const std::vector<int> frames = spread(count, std::clamp(from, 1, last), to > 0 ? std::min(to, last) : last);
        std::vector<Card> cards{
            {"", strip(clip, store, frames,
                       frames.size() == 1 ? oneFrame : stage::Point{stripFrameWidth, stripFrameHeight})}};
        for (const int frame : frames)
            cards[0].label += (cards[0].label.empty() ? id + ": " : ", ") + std::to_string(frame);
        return laidOut(cards);
    };
    for (const auto& [bundle, sources] : sheet.timelines())
        if (const auto found = sources.find(id); found != sources.end())
            return show(at(found->second.place, [&] { return makeClip(sheet.folder(), found->second.json); }));
    const Json films = sheet.part("films");
    for (const auto& [name, file] : films.items())
        if (id.starts_with(name + ":")) {
            const Json film = readJson(sheet.folder().path() / file.get<std::string>());
            return show(
                at(id, [&] { return makeScene(sheet.folder(), film, std::stoul(id.substr(name.size() + 1))); }));
        }
    std::vector<std::string> known;
    for (const auto& [bundle, clips] : sheet.timelines())
        for (const auto& [name, source] : clips) known.push_back(name);
    throw Fault("no clip '" + id + "' in " + sheet.folder().path().string() + "; there are " + joined(known));
}

// Makes a card for each kind of a kit part, or a single one for a part without kinds. A sign
// varies by "show" instead of "kind". The filter is matched against the whole label, so it can
// name a part or a kind.
Picture kitSheet(const Folder& folder, const std::string& filter) {
    std::vector<std::pair<std::string, Json>> wishes;
    for (const std::string& name : kit::names()) {
        const char* variety = name == "sign" ? "show" : "kind";
        const std::vector<std::string> kinds = kit::choices(name, variety);
        if (kinds.empty()) wishes.emplace_back(name, Json{{"kit", name}});
        for (const std::string& kind : kinds)
            wishes.emplace_back(name + " " + kind, Json{{"kit", name}, {variety, kind}});
    }
    std::erase_if(wishes, [&](const auto& wish) { return wish.first.find(filter) == std::string::npos; });
    if (wishes.empty()) throw Fault("the kit has no '" + filter + "'");
    std::vector<Card> cards(wishes.size());
    onAllCores(static_cast<int>(wishes.size()), [&](int i) {
        const auto& [label, wish] = wishes[static_cast<size_t>(i)];
        const DrawingPtr drawing = folder.drawing(wish);
        const double scale =
            std::min({1.0, regionSize * 1.8 / drawing->width, static_cast<double>(regionSize) / drawing->height});
        cards[static_cast<size_t>(i)] = {label, render(*drawing, scale)};
    });
    return laidOut(cards);
}

}  // namespace workshop
