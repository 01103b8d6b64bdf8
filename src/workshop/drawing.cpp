/*
 * Turns JSON descriptions and SVG text into trees of drawings. A Folder loads its colours and
 * named drawings when it is constructed; after that drawing() deals with changes of place and
 * look, bare() picks the kind of source, and composition() places layers whose contents come from
 * bare() again. SVG from a file, from inline text or from the kit ends in readSvg(), which fills
 * in palette colours and cuts the document into sheets. A palette and a depth travel down the
 * recursion, and the depth is what ends a drawing that uses itself.
 */
#include "workshop/drawing.h"

#include "workshop/clip.h"
#include "workshop/fault.h"
#include "workshop/kit/kit.h"
#include "workshop/random.h"

#include <pugixml.hpp>

#include <algorithm>
#include <cmath>
#include <fstream>
#include <numbers>
#include <set>
#include <sstream>

namespace fs = std::filesystem;

namespace workshop {

namespace {

constexpr int deepestUse = 40;  ///< a drawing that names itself would go on for ever
const std::set<std::string> layerKeys = {"at",   "foot",  "centre",  "scale",  "fit",  "flip",
                                         "turn", "alpha", "tint",    "mist",   "sink", "blur",
                                         "lift", "blend", "scatter", "colors", "about"};

// The blank after the number keeps neighbours apart: 1 and 12 would otherwise read the same as 11
// and 2.
void add(std::string& out, double value) {
    char text[32];
    std::snprintf(text, sizeof text, "%.6g ", value);
    out += text;
}

// Swaps a palette name in quotes and braces for its hex colour. In fill="{ink}" the text up to and
// with the opening quote is copied, "ink" is looked up, and copying goes on at the closing quote.
// Braces that don't fill the whole quoted value stay as they are.
std::string withColors(const std::string& text, const Palette& palette) {
    std::string out;
    size_t from = 0;
    for (size_t open; (open = text.find("\"{", from)) != text.npos;) {
        const size_t close = text.find("}\"", open);
        // Without an end there is nothing to replace, and the rest is copied unchanged.
        if (close == text.npos) break;
        out.append(text, from, open + 1 - from);
        out += palette.color(text.substr(open + 2, close - open - 2)).hex();
        from = close + 1;
    }
    return out.append(text, from);
}

// A missing length or one in percent takes the viewBox's size; the percentage itself doesn't
// count, so 50% gives the full size too.
double lengthOf(const pugi::xml_attribute& attribute, double other) {
    const std::string text = attribute.as_string();
    return text.empty() || text.back() == '%' ? other : attribute.as_double();
}

// Builds a document of its own from some of the root's children. The root's attributes come along,
// so that each sheet keeps the same size, viewBox and namespaces.
std::string documentOf(const pugi::xml_node& root, const std::vector<pugi::xml_node>& content) {
    pugi::xml_document document;
    pugi::xml_node copy = document.append_child("svg");
    for (const auto& attribute : root.attributes()) copy.append_copy(attribute);
    for (const pugi::xml_node& node : content) copy.append_copy(node);
    std::ostringstream out;
    document.save(out, "", pugi::format_raw);
    return out.str();
}

}  // namespace

Point pointOf(const Json& pair) {
    if (!pair.is_array() || pair.size() != 2) throw Fault("expected two numbers [x, y], found " + pair.dump());
    return {pair[0].get<double>(), pair[1].get<double>()};
}

void onlyKnows(const std::string& what, const Json& source, const std::set<std::string>& keys) {
    for (const auto& [key, value] : source.items())
        if (!keys.contains(key)) throw Fault(what + " doesn't know '" + key + "'");
}

std::string readText(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    if (!file) throw Fault("no file " + path.string());
    return {std::istreambuf_iterator<char>(file), {}};
}

Json readJson(const fs::path& path) {
    const std::string text = readText(path);
    try {
        // The last two arguments turn on exceptions, which the handler below needs, and allow
        // comments in the file.
        return Json::parse(text, nullptr, true, true);
    } catch (const Json::parse_error& error) {
        // The line number is one more than the line breaks before the faulty byte. The position
        // can lie past the end when the text stops too early, hence the cap.
        const auto end = text.begin() + static_cast<long>(std::min(error.byte, text.size()));
        const std::string what = error.what();
        throw Fault(path.string() + ":" + std::to_string(1 + std::count(text.begin(), end, '\n')) + ": " +
                    what.substr(what.find("; last read") == what.npos ? 0 : what.find(": ") + 2));
    }
}

// Writes the drawing as text, with nested drawings in brackets, so that equal drawings give equal
// texts. Numbers that differ only after six significant digits look the same here, and a field
// that isn't written can't tell two drawings apart.
void Drawing::describe(std::string& out) const {
    add(out, width), add(out, height);
    for (const Sheet& sheet : sheets) {
        out += sheet.svg + sheet.blend;
        for (const double value : {sheet.paper.lift, sheet.paper.edge, sheet.paper.grain, sheet.blur, sheet.alpha})
            add(out, value);
    }
    for (const Layer& layer : layers) {
        const Matrix& m = layer.place;
        for (const double value : {m.a, m.b, m.c, m.d, m.tx, m.ty, layer.tintAmount, layer.mistAmount, layer.sink,
                                   layer.alpha, layer.blur, layer.lift})
            add(out, value);
        out += layer.tint.hex() + layer.mist.hex() + layer.blend + "(";
        layer.drawing->describe(out);
        out += ")";
    }
}

DrawingPtr readSvg(const std::string& text, const Palette& palette) {
    const std::string colored = withColors(text, palette);
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(colored.data(), colored.size());
    const pugi::xml_node root = document.child("svg");
    if (!result || !root) throw Fault(std::string("broken SVG: ") + (result ? "no <svg>" : result.description()));
    auto drawing = std::make_shared<Drawing>();
    double boxWidth = 0, boxHeight = 0;
    // Skips the viewBox's first two numbers and reads the others: "0 0 120 80" gives 120 and 80.
    // Without a viewBox both stay 0, and the check below then refuses an SVG that has no width or
    // height of its own.
    std::sscanf(root.attribute("viewBox").as_string(), "%*f%*[ ,]%*f%*[ ,]%lf%*[ ,]%lf", &boxWidth, &boxHeight);
    drawing->width = lengthOf(root.attribute("width"), boxWidth);
    drawing->height = lengthOf(root.attribute("height"), boxHeight);
    if (drawing->width <= 0 || drawing->height <= 0) throw Fault("SVG without a size: give it width and height");

    // Neighbouring elements that aren't paper gather in `loose` until close() makes one sheet of
    // them. Each sheet gets a copy of all definitions, because it is a separate document and its
    // references must resolve within it.
    std::vector<pugi::xml_node> definitions, loose;
    const auto close = [&] {
        if (loose.empty()) return;
        std::vector<pugi::xml_node> content = definitions;
        content.insert(content.end(), loose.begin(), loose.end());
        drawing->sheets.push_back({.svg = documentOf(root, content), .paper = {}});
        loose.clear();
    };
    // Definitions are collected in a pass of their own, so those at the end of the file also serve
    // the sheets before them.
    for (const pugi::xml_node& node : root.children())
        if (const std::string name = node.name(); name == "defs" || name == "style") definitions.push_back(node);
    for (const pugi::xml_node& node : root.children()) {
        const std::string name = node.name();
        if (node.type() != pugi::node_element || name == "defs" || name == "style" || name.find(':') != name.npos)
            continue;
        if (std::string(node.attribute("class").as_string()) != "paper") {
            loose.push_back(node);
            continue;
        }
        // The first close() ends the sheet of what came before, the second makes one of the paper
        // element alone; only then is back() the sheet that the attributes belong to. A rect, a
        // paper and two circles thus become three sheets, in the document's order.
        close();
        loose.push_back(node);
        close();
        Drawing::Sheet& sheet = drawing->sheets.back();
        sheet.paper.lift = node.attribute("data-lift").as_double(3);
        sheet.paper.edge = node.attribute("data-edge").as_double(0.6);
        sheet.paper.grain = node.attribute("data-grain").as_double(0.5);
        sheet.blur = node.attribute("data-blur").as_double(0);
        sheet.alpha = node.attribute("data-alpha").as_double(1);
        sheet.blend = node.attribute("data-blend").as_string("normal");
    }
    close();
    return drawing;
}

Folder::Folder(const fs::path& path) : path_(path), palette_(kit::standardPalette()) {
    // The shared folder has no shared folder itself, which ends the recursion here. Other folders
    // start from copies of its colours, so their own palette.json must be read later to win over
    // them.
    if (path.filename() != "shared") {
        shared_ = std::make_shared<Folder>(path.parent_path() / "shared");
        palette_ = shared_->palette_;
        paletteSets_ = shared_->paletteSets_;
    }
    // Only a folder with a sheet uses places, so that they needn't know each other.
    if (fs::exists(path / "sheet.json"))
        for (const auto& entry : fs::directory_iterator(path.parent_path()))
            if (fs::exists(entry.path() / "drawings") && !fs::exists(entry.path() / "sheet.json") &&
                entry.path().filename() != "shared")
                places_[entry.path().filename().string()] = std::make_shared<Folder>(entry.path());
    if (fs::exists(path / "palette.json")) {
        const Json colors = readJson(path / "palette.json");
        palette_.set(colors);
        // This merges the top level only: a set that both files name is replaced as a whole, not
        // colour by colour.
        paletteSets_.update(colors);
    }
    // Directories list their files in no fixed order. The sorted set makes the same file take the
    // blame for a double name each time.
    std::set<fs::path> files;
    if (fs::exists(path / "drawings"))
        for (const auto& entry : fs::directory_iterator(path / "drawings"))
            if (entry.path().extension() == ".json") files.insert(entry.path());
    for (const fs::path& file : files) {
        const Json drawings = readJson(file);
        for (const auto& [name, drawing] : drawings.items()) {
            if (names_.contains(name)) throw Fault(file.string() + ": '" + name + "' is drawn twice");
            names_[name] = drawing;
        }
    }
}

// Takes either an object with colours or the name of a set, and lays them over a copy, so the
// caller's palette stays as it was. A name in palette.json whose value isn't an object is no set
// and is refused.
Palette Folder::palette(const Json& colors, const Palette& base) const {
    Palette changed = base;
    if (colors.is_object())
        changed.set(colors);
    else if (paletteSets_.contains(colors.get<std::string>()) && paletteSets_[colors.get<std::string>()].is_object())
        changed.set(paletteSets_[colors.get<std::string>()]);
    else
        throw Fault("no set of colours " + colors.dump() + " in palette.json");
    return changed;
}

const Json& Folder::named(const std::string& name) const {
    if (names_.contains(name)) return names_[name];
    throw Fault("no drawing '" + name + "' in " + (path_ / "drawings").string());
}

// Finds the folder that a name's first part stands for and cuts that part off: "shared/tree"
// becomes "tree" and gives the shared folder. Places come before "shared", and that before the
// folder's own name. If none fits, the result is null and the name stays whole, so a path such as
// "parts/box.svg" still works.
const Folder* Folder::commonOf(std::string& name) const {
    const std::size_t slash = name.find('/');
    if (slash == std::string::npos) return nullptr;
    const std::string folder = name.substr(0, slash);
    const auto place = places_.find(folder);
    const Folder* common = place != places_.end()       ? place->second.get()
                           : folder == "shared"         ? shared_.get()
                           : folder == path_.filename() ? this
                                                        : nullptr;
    if (common) name.erase(0, slash + 1);
    return common;
}

DrawingPtr Folder::drawing(const Json& source, const Palette& palette, int depth) const {
    if (depth > deepestUse) throw Fault("a drawing uses itself");
    if (!source.is_object()) return bare(source, palette, depth);
    bool changed = false;
    // Colours alone need no extra layer, since bare() applies them.
    for (const auto& [key, value] : source.items())
        changed |= layerKeys.contains(key) && key != "colors" && key != "about";
    if (!changed) return bare(source, palette, depth);
    // A single drawing with a change is a composition of one layer, as large as what it shows.
    Json layer = source;
    // The place means nothing for a drawing on its own. The size of 1 by 1 only satisfies
    // composition() and is replaced below.
    for (const char* key : {"at", "foot", "centre"}) layer.erase(key);
    const DrawingPtr composed = composition({{"compose", Json::array({layer})}, {"size", {1, 1}}}, palette, depth);
    auto result = std::make_shared<Drawing>(*composed);
    const Layer& only = result->layers.front();
    // Shifts the changed drawing so that its area begins at 0, 0. A 100 by 50 drawing turned by 90
    // degrees about its centre covers x from 25 to 75 and y from -25 to 75; it moves by -25, 25
    // and the result is 50 by 100.
    const Rect area = only.place.apply(Rect{0, 0, only.drawing->width, only.drawing->height});
    result->layers.front().place = Matrix::moved(-area.x, -area.y) * only.place;
    result->width = area.width, result->height = area.height;
    return result;
}

/// A drawing without what belongs to its place in a composition.
DrawingPtr Folder::bare(const Json& source, const Palette& outer, int depth) const {
    if (source.is_string()) {
        auto name = source.get<std::string>();
        // The other folder looks up the name among its own drawings, but draws it in the colours
        // of this one. With 'of' below it is the other way round: that folder's own palette
        // counts.
        if (const Folder* common = commonOf(name)) return common->drawing(name, outer, depth + 1);
        return at("'" + name + "'", [&] {
            return name.ends_with(".svg") ? readSvg(readText(path_ / name), outer)
                                          : drawing(named(name), outer, depth + 1);
        });
    }
    if (!source.is_object()) throw Fault("expected a drawing, found " + source.dump());
    // The layer's keys are taken out because placed() sees to them; left in, they would be refused
    // by the checks on what may stand beside 'of', 'draw' and 'compose'.
    Json core = Json::object();
    for (const auto& [key, value] : source.items())
        if (!layerKeys.contains(key)) core[key] = value;
    const Palette palette = source.contains("colors") ? this->palette(source["colors"], outer) : outer;

    if (core.contains("of")) {
        if (core.size() != 2 || !core.contains("draw")) throw Fault("'of' goes with 'draw' alone: " + core.dump());
        const fs::path folder = path_.parent_path() / core["of"].get<std::string>();
        if (!fs::exists(folder)) throw Fault("no folder " + folder.string());
        const Folder other(folder);
        return other.drawing(core["draw"], other.palette_, depth + 1);
    }
    if (core.contains("draw")) {
        if (core.size() > 1) throw Fault("'draw' stands alone, besides place and colours: " + core.dump());
        return drawing(core["draw"], palette, depth + 1);
    }
    if (core.contains("use")) {
        auto name = core["use"].get<std::string>();
        const Folder* common = commonOf(name);
        Json changed = (common ? common : this)->named(name);
        // "use" has to go before the update. Otherwise it would land in the copy, and the drawing
        // would name itself until the depth runs out. The remaining keys override the named
        // drawing's: "height": 3 replaces its height and leaves the rest.
        core.erase("use");
        changed.update(core);
        // scattered() puts a seed beside every 'use', and composition() would refuse it as an
        // unknown key.
        if (!changed.contains("kit")) changed.erase("seed");  // only the kit cuts a thing anew
        return (common ? common : this)->drawing(changed, palette, depth + 1);
    }
    if (core.contains("compose")) return composition(core, palette, depth);
    if (core.contains("moment")) return makeMoment(*this, core);
    if (core.contains("svg")) {
        // A missing size becomes null here, which pointOf() refuses.
        const Point size = pointOf(core.value("size", Json()));
        std::ostringstream svg;
        svg << "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" width=\""
            << size.x << "\" height=\"" << size.y << "\">" << core["svg"].get<std::string>() << "</svg>";
        return readSvg(svg.str(), palette);
    }
    if (core.contains("kit")) {
        const auto name = core["kit"].get<std::string>();
        return at("kit '" + name + "'", [&] { return readSvg(kit::draw(core, palette), palette); });
    }
    throw Fault("a drawing needs one of kit, svg, draw, use, compose or moment: " + source.dump().substr(0, 200));
}

DrawingPtr Folder::composition(const Json& source, const Palette& palette, int depth) const {
    auto result = std::make_shared<Drawing>();
    const Point size = pointOf(source.value("size", Json()));
    result->width = size.x, result->height = size.y;
    onlyKnows("a composition", source, {"compose", "size"});
    int index = 0;
    for (const Json& entry : source["compose"])
        at("layer " + std::to_string(++index), [&] {
            // A scattered entry adds as many layers as it counts, any other entry exactly one. An
            // entry that is a mere name is placed as an empty object: natural size, upper left
            // corner at 0, 0.
            if (entry.is_object() && entry.contains("scatter"))
                std::ranges::move(scattered(entry, palette, depth), std::back_inserter(result->layers));
            else
                result->layers.push_back(
                    placed(entry.is_object() ? entry : Json::object(), bare(entry, palette, depth + 1), palette));
        });
    return result;
}

Layer Folder::placed(const Json& entry, const DrawingPtr& drawing, const Palette& outer) const {
    const Palette colors = entry.contains("colors") ? palette(entry["colors"], outer) : outer;
    Layer layer;
    layer.drawing = drawing;
    // 'fit' and 'scale' multiply: a 200 by 100 drawing with a fit of [100, 100] gets 0.5 and 1,
    // and a scale of 2 makes that 1 and 2.
    double scaleX = 1, scaleY = 1;
    if (entry.contains("fit")) {
        const Point fit = pointOf(entry["fit"]);
        scaleX = fit.x / drawing->width, scaleY = fit.y / drawing->height;
    }
    if (entry.contains("scale")) {
        const Json& scale = entry["scale"];
        scaleX *= scale.is_array() ? pointOf(scale).x : scale.get<double>();
        scaleY *= scale.is_array() ? pointOf(scale).y : scale.get<double>();
    }
    if (entry.value("flip", false)) scaleX = -scaleX;
    // The anchor is the drawing's point that lands on the spot and about which it is scaled,
    // flipped and turned: its centre, or the middle of its lower edge for 'foot'.
    Point anchor{drawing->width / 2, drawing->height / 2}, spot;
    if (entry.contains("foot"))
        spot = pointOf(entry["foot"]), anchor.y = drawing->height;
    else if (entry.contains("centre"))
        spot = pointOf(entry["centre"]);
    else {
        const Point corner = entry.contains("at") ? pointOf(entry["at"]) : Point{};
        // 'at' gives the upper left corner before turning, so the spot is half the scaled size
        // further on. A 100 by 40 drawing at [10, 20] with a scale of 0.5 has its centre at 35,
        // 30. Flipping makes the scale negative, hence the absolute values.
        spot = corner + Point{std::abs(scaleX) * anchor.x, std::abs(scaleY) * anchor.y};
    }
    const double turn = entry.value("turn", 0.0) * std::numbers::pi / 180;
    const Matrix turned{std::cos(turn), std::sin(turn), -std::sin(turn), std::cos(turn), 0, 0};
    // Works from right to left: the anchor goes to the origin, then come scale, turn and the way
    // to the spot. Turning before an uneven scale would skew the drawing.
    layer.place =
        Matrix::moved(spot.x, spot.y) * turned * Matrix::scaled(scaleX, scaleY) * Matrix::moved(-anchor.x, -anchor.y);
    if (entry.contains("tint")) {  // a colour, or [colour, amount]
        const Json& tint = entry["tint"];
        layer.tint = colors.color(tint.is_array() ? tint.at(0) : tint);
        layer.tintAmount = tint.is_array() ? tint.at(1).get<double>() : 1;
    }
    // The colour is the palette's "mist"; the entry's own key gives only the amount.
    layer.mist = colors.color("mist");
    layer.mistAmount = entry.value("mist", 0.0);
    layer.sink = entry.value("sink", 0.0);
    layer.alpha = entry.value("alpha", 1.0);
    layer.blur = entry.value("blur", 0.0);
    layer.lift = entry.value("lift", 0.0);
    layer.blend = entry.value("blend", std::string("normal"));
    blendOf(layer.blend);
    return layer;
}

std::vector<Layer> Folder::scattered(const Json& entry, const Palette& palette, int depth) const {
    const Json& scatter = entry["scatter"];
    const Json& area = scatter.at("area");
    const int count = scatter.at("count"), variety = scatter.value("variety", 5);
    const Point scales = scatter.contains("scale") ? pointOf(scatter["scale"]) : Point{0.8, 1.2};
    const Point turns = scatter.contains("turn") ? pointOf(scatter["turn"]) : Point{0, 0};
    // The same seed gives the same scattering. Each draw uses up a number, so an added, dropped or
    // reordered one changes existing pictures.
    Random random(static_cast<std::uint64_t>(scatter.value("seed", 1)));
    const bool isCutAnew = entry.contains("kit") || entry.contains("use");
    std::vector<DrawingPtr> kinds;
    // Only a kit or a 'use' gets a new seed for each kind; anything else would come out alike, so
    // one is enough. A count of 12 with a variety of 5 makes five kinds, seeded 1 to 5 unless the
    // entry has a seed to start from. A count of 0 makes none, and the loops below don't run
    // either.
    for (int i = 0; i < (isCutAnew ? std::min(variety, count) : std::min(1, count)); ++i) {
        Json one = entry;
        if (isCutAnew) one["seed"] = entry.value("seed", 1) + i;
        kinds.push_back(bare(one, palette, depth + 1));
    }
    std::vector<std::pair<double, Json>> spots;  // by their feet's y
    for (int i = 0; i < count; ++i) {
        // Each thing keeps to its own strip of the width, which avoids clumps and gaps. In an area
        // 100 wide with 4 things, number 2 has the strip that starts at 50 and is 25 wide. The
        // height is free.
        const double x = area.at(0).get<double>() + area.at(2).get<double>() * (i + random.unit()) / count;
        const double y = area.at(1).get<double>() + area.at(3).get<double>() * random.unit();
        Json one = entry;
        one.erase("at"), one.erase("centre");
        one["foot"] = {x, y};
        // The entry's own scale multiplies the random one and must be a single number here, not a
        // pair. Its turn and flip are overwritten.
        one["scale"] = random.between(scales.x, scales.y) * entry.value("scale", 1.0);
        one["turn"] = random.between(turns.x, turns.y);
        one["flip"] = random.unit() < 0.5;
        spots.emplace_back(y, std::move(one));
    }
    // Things further down come later among the layers; equal heights keep their order.
    std::ranges::stable_sort(spots, {}, &std::pair<double, Json>::first);
    std::vector<Layer> layers;
    // The kind is drawn after sorting, so which thing gets which kind depends on the sorted order.
    for (const auto& [y, one] : spots)
        layers.push_back(
            placed(one, kinds[static_cast<size_t>(random.below(static_cast<int>(kinds.size())))], palette));
    return layers;
}

}  // namespace workshop
