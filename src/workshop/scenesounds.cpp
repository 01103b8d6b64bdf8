/*
 * Builds the JSON that describes how a scene sounds, from a folder's sound sheets and a wish. The
 * constructor of SceneSounds does the work: it gathers the sounds by name, then writes the
 * listeners, the steps, the random groups and last the sounds that no group took. The groups note
 * their sounds in ambient_, so they have to come before that last pass. file() then puts the
 * collected lists together. sceneSounds checks the wish for unknown keys at the very end, when the
 * constructor has asked for all that it knows.
 */
#include "workshop/scenesounds.h"

#include "workshop/drawing.h"
#include "workshop/fault.h"
#include "workshop/sound/sound.h"

#include <algorithm>
#include <map>
#include <set>

namespace fs = std::filesystem;

namespace workshop {

namespace {

const Json middle = {960, 540};
constexpr const char* ear = "audio_listener_camera";

class SceneSounds {
public:
    SceneSounds(const fs::path& folder, Dials& wish) {
        // A copy, because the usual names may be added to it. The usual sheets are taken where
        // they exist, whereas a sheet that the wish lists is opened without that check.
        Json sheets = wish.list("sounds");
        if (sheets.empty())
            for (const char* usual : {"sounds.json", "music.json"})
                if (fs::exists(folder / usual)) sheets.push_back(usual);
        for (const std::string sheet : sheets) {
            const sound::Sheet entries(folder / sheet);
            // A name that stands in two sheets keeps what the later one says, so the order of the
            // sheets matters.
            for (const std::string& name : entries.names()) sounds_[name] = entries.play(name);
        }
        Json listeners = wish.object("listeners");
        // Pairs that begin with a text become a Json object, here from name to [x, y]. One
        // listener in the wish replaces both of these, while relative() goes on naming `ear`.
        if (listeners.empty()) listeners = {{ear, middle}, {"audio_listener_tobrin", middle}};
        for (const auto& [name, place] : listeners.items())
            objects_.push_back({{"name", name},
                                {"type", "AudioListener"},
                                {"transform", {{"x", place.at(0)}, {"y", place.at(1)}, {"rotation", 0}}}});
        for (const auto& [name, steps] : wish.object("steps").items())
            at("steps '" + name + "'", [&, &name = name, &steps = steps] { addSteps(name, steps); });
        for (const auto& [name, group] : wish.object("random").items())
            at("random '" + name + "'", [&, &name = name, &group = group] { addRandom(name, group); });
        // A sound that belongs to a group gets no object of its own here, but file() still puts it
        // into soundsList.
        for (const auto& [name, play] : sounds_)
            if (!ambient_.contains(name)) at("'" + name + "'", [&, &name = name, &play = play] { add(name, play); });
    }

    Json file() const {
        Json list = Json::array();
        for (const auto& [name, play] : sounds_) list.push_back({{"name", name}});
        return {{"sceneData", {{"objects", objects_}}},
                {"surfacesData", {{"surfaces", surfaces_}}},
                {"randomSoundsSequencesData", {{"panelsRandomSequences", sequences_}}},
                {"soundsList", list}};
    }

private:
    static Json relative(double nearest, double farthest, const char* volumeEase, const char* panEase) {
        return {
            {"minRadius", nearest},         {"maxRadius", farthest},  {"relativeVolume", true}, {"relativePan", true},
            {"volumeEaseName", volumeEase}, {"panEaseName", panEase}, {"listenerName", ear},    {"listenerId", 1}};
    }

    /// `play` is a volume, or an object with more.
    void add(const std::string& name, const Json& play) {
        // A bare 0.4 becomes {"volume": 0.4}. The result needs a variable of its own, because
        // Dials keeps a reference and not a copy.
        const Json full = play.is_object() ? play : Json{{"volume", play}};
        Dials dials(full);
        Json info = {{"volume", dials.amount("volume", 1)}, {"pan", dials.number("pan", 0, -1, 1)}};
        // The check may stop early and leave "far" or "at" unasked, but the branch below asks for
        // all three, so close() knows them in either case.
        const bool hasPlace = dials.has("near") || dials.has("far") || dials.has("at");
        if (hasPlace) {
            const Json place = dials.has("at") ? dials.list("at") : Json{0, 0};
            info["x"] = place.at(0), info["y"] = place.at(1);
            // The keys of relative() differ from volume, pan, x and y, so this merge overwrites
            // nothing.
            info.update(relative(dials.number("near", 150, 0, 1e5), dials.number("far", 1100, 1, 1e5), "Power1.easeIn",
                                 "Power0.easeNone"));
        }
        dials.close();
        objects_.push_back({{"name", name},
                            {"type", hasPlace ? "RelativeSound" : "SingleSound"},
                            {"asset", {{"type", "Sound"}, {"name", name}}},
                            {"soundInfo", info}});
    }

    /// The sounds that a group names, with the chance of each in percent: all that begin with a text, or an object.
    std::map<std::string, double> chances(const Json& wish) {
        std::map<std::string, double> found;
        if (wish.is_object()) {
            // The conversion throws where a chance isn't a number. Chances stay as given and
            // aren't scaled to a sum of 100.
            found = wish;
            for (const auto& [name, chance] : found)
                if (!sounds_.contains(name)) throw Fault("there is no sound '" + name + "'");
        } else {
            const std::string start = wish;
            // The zero holds the place until the number of matches is known: four matches get 25
            // each.
            for (const auto& [name, play] : sounds_)
                if (name.starts_with(start)) found[name] = 0;
            if (found.empty()) throw Fault("no sound begins with '" + start + "'");
            for (auto& [name, chance] : found) chance = 100.0 / static_cast<double>(found.size());
        }
        for (const auto& [name, chance] : found) ambient_.insert(name);
        return found;
    }

    // Reads a range. `low` and `high` are the default for a missing or empty list, not limits: a
    // given pair is checked for its form and order alone, and equal ends such as [1, 1] pass.
    static Json pair(Dials& dials, const char* key, double low, double high) {
        const Json& pair = dials.list(key);
        if (pair.empty()) return {low, high};
        if (pair.size() != 2 || !pair[0].is_number() || !pair[1].is_number() || pair[0] > pair[1])
            throw Fault(std::string(key) + ": must be [least, most], not " + pair.dump());
        return pair;
    }

    /// [x, y, width, height] from its upper left corner, or a list of points.
    static Json shape(const Json& area) {
        // Four points also make a list of four, so the first element decides. The rectangle is
        // stored by its centre: [100, 200, 300, 50] gives x 250 and y 225.
        if (area.is_array() && area.size() == 4 && area[0].is_number()) {
            const double x = area[0], y = area[1], width = area[2], height = area[3];
            return {{"type", "rect"},      {"name", ""},     {"x", x + width / 2},
                    {"y", y + height / 2}, {"width", width}, {"height", height}};
        }
        Json points = Json::array();
        for (const Json& point : area) points.push_back({{"x", pointOf(point).x}, {"y", pointOf(point).y}});
        if (points.size() < 3) throw Fault("areas: must be [x, y, width, height] or three points, not " + area.dump());
        // Nothing is subtracted from the points, so the polygon's own x and y stay 0.
        return {{"type", "polygon"}, {"name", ""}, {"x", 0}, {"y", 0}, {"points", points}};
    }

    // Makes one surface with its shapes and the step sounds that may be heard on it. All its
    // sounds share one volume range, and at least one area is required.
    void addSteps(const std::string& name, const Json& wish) {
        Dials dials(wish);
        Json variants = Json::array(), shapes = Json::array();
        const Json volume = pair(dials, "volume", 0.5, 0.75);
        for (const Json& area : dials.list("areas")) shapes.push_back(shape(area));
        if (shapes.empty()) throw Fault("areas: where is it?");
        // Asked just to make the key known to close(). The value comes from `wish` itself, since
        // it may be a text or an object, and at() throws where it is missing.
        dials.has("sounds");
        for (const auto& [key, chance] : chances(wish.at("sounds"))) {
            Json info = relative(300, 1600, "Sine.easeOut", "Sine.easeIn");
            info.update({{"key", key}, {"pan", 0}, {"x", 0}, {"y", 0}});
            variants.push_back(
                {{"stepSoundVariant",
                  {{"chance", chance}, {"volumeMin", volume[0]}, {"volumeMax", volume[1]}, {"soundInfo", info}}}});
        }
        dials.close();
        surfaces_.push_back(
            {{"name", name}, {"shapes", shapes}, {"steps", {{{"target", "hero"}, {"sounds", variants}}}}});
    }

    // Makes one sequence. Volume and pan are repeated in the entry of each sound, while count,
    // between and pause hold for the group as a whole.
    void addRandom(const std::string& name, const Json& wish) {
        Dials dials(wish);
        const Json volume = pair(dials, "volume", 0.25, 0.6), pan = pair(dials, "pan", -0.8, 0.8),
                   count = pair(dials, "count", 1, 1), between = pair(dials, "between", 2, 5),
                   pause = pair(dials, "pause", 10, 30);
        Json sounds = Json::array();
        dials.has("sounds");
        for (const auto& [key, chance] : chances(wish.at("sounds")))
            sounds.push_back({{"soundName", key},
                              {"chance", chance},
                              {"volumeMin", volume[0]},
                              {"volumeMax", volume[1]},
                              {"panMin", pan[0]},
                              {"panMax", pan[1]}});
        dials.close();
        // Wraps a setting as a list with a single choice that has the full chance.
        const auto always = [](Json one) {
            one["chance"] = 100;
            return Json::array({one});
        };
        sequences_.push_back(
            {{"name", name},
             {"startEvent", "level_starting"},
             {"stopEvent", "level_ending"},
             {"isStartDelay", true},
             {"panelsSounds", sounds},
             {"panelsSoundsCount", always({{"countMin", count[0]}, {"countMax", count[1]}})},
             {"panelsSoundDelay",
              always({{"delayMin", between[0]}, {"delayMax", between[1]}, {"isDelayFromStart", false}})},
             {"panelsGroupDelay", always({{"delayMin", pause[0]}, {"delayMax", pause[1]}})}});
    }

    std::map<std::string, Json> sounds_;  ///< and how each is played
    std::set<std::string> ambient_;       ///< those that nobody asks for by name
    Json objects_ = Json::array(), surfaces_ = Json::array(), sequences_ = Json::array();
};

}  // namespace

Json sceneSounds(const fs::path& folder, const Json& wish) {
    Dials dials(wish);
    // Has to come before close(), because a key becomes known by being asked for in the
    // constructor.
    const Json file = SceneSounds(folder, dials).file();
    dials.close();
    return file;
}

}  // namespace workshop
