/*
 * Makes all files that an art folder's sheet.json asks for and brings the game's folder up to
 * date. Job reads the drawings and clips, checks them against what the game needs, and then makes
 * each kind of file through the store. Every work is described by a recipe, a text of all that it
 * depends on, and the store does it only if that recipe is new. The results gather in made_, from
 * which bundles take their contents and deliver() copies what has changed.
 */
#include "workshop/packer.h"

#include "workshop/atlas.h"
#include "workshop/crew.h"
#include "workshop/fault.h"
#include "workshop/marks.h"
#include "workshop/sealing.h"
#include "workshop/webp.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace fs = std::filesystem;

namespace workshop {

namespace {

// The parts of sheet.json that aren't handed to a maker. A new part that Job handles itself must
// be added here, or makeOther refuses it as unknown.
const std::set<std::string> ownParts = {"to",     "atlases", "timelines", "pictures",
                                        "copies", "sealed",  "bundles",   "about"};

// The state of one packing, filled step by step in run() and used once. The store is only referred
// to and must outlive the job.
class Job {
public:
    Job(const fs::path& folder, Store& store) : folder_(folder), sheet_(folder), store_(store) {}

    // The needs are checked as soon as drawings and clips are known, before the long work of
    // making files. Bundles come after all other parts because they look for their contents in
    // made_. The store is cleaned after the delivery, which still reads stored files.
    void run(const fs::path& assets, const fs::path& record, const std::map<std::string, Maker>& makers) {
        readPictures();
        for (const auto& [bundle, sources] : sheet_.timelines()) clips_[bundle] = sheet_.clips(bundle);
        checkNeeds();

        for (const auto& [name, pictures] : atlases_) makeAtlas(name, pictures);
        for (const auto& [name, clips] : clips_) makeTimelines(name, clips);
        for (const auto& [name, picture] : loose_) makePicture(name, picture);
        makeTexts("copies", false);
        makeTexts("sealed", true);
        for (const auto& [part, value] : sheet_.json().items())
            if (!ownParts.contains(part)) makeOther(part, value, makers);
        makeBundles();

        deliver(assets / sheet_.json().value("to", ""), record);
        store_.clean();
    }

private:
    // A drawing with the place in the sources that faults name, and the mark that stands for it in
    // recipes.
    struct Wanted {
        DrawingPtr drawing;
        std::string place, mark;
    };
    using Wants = std::map<std::string, Wanted>;

    void readPictures() {
        // These pointers stay good while more pictures are added, because a std::map never moves
        // its entries.
        std::vector<std::pair<Wanted*, const Json*>> all;
        for (const auto& [atlas, sources] : sheet_.atlases())
            for (const auto& [name, source] : sources) {
                Wanted& wanted = atlases_[atlas][name];
                wanted.place = source.place;
                all.emplace_back(&wanted, &source.json);
            }
        // Must stay a named value until the workers are done: the list points into it.
        const Json pictures = sheet_.part("pictures");
        for (const auto& [name, source] : pictures.items()) {
            loose_[name].place = sheet_.place() + ": '" + name + "'";
            all.emplace_back(&loose_[name], &source);
        }
        // Each worker fills a different entry, and the maps themselves don't change any more, so
        // no lock is needed.
        onAllCores(static_cast<int>(all.size()), [&](int i) {
            const auto& [wanted, source] = all[static_cast<size_t>(i)];
            wanted->drawing = at(wanted->place, [&, json = source] { return sheet_.folder().drawing(*json); });
            wanted->mark = markOf(*wanted->drawing);
        });
    }

    // Gets the pixels of all wanted pictures on all cores, from the store by their marks. Results
    // land in numbered places first, as the workers mustn't add to a map together.
    std::map<std::string, RegionPtr> draw(const Wants& wants) {
        std::vector<std::pair<const Wanted*, RegionPtr>> all;
        for (const auto& [name, wanted] : wants) all.emplace_back(&wanted, nullptr);
        onAllCores(static_cast<int>(all.size()), [&](int i) {
            auto& [wanted, region] = all[static_cast<size_t>(i)];
            region = at(wanted->place, [&, one = wanted] { return store_.region(*one->drawing, one->mark); });
        });
        std::map<std::string, RegionPtr> regions;
        // Walks the map in the same order as the first loop, so the number finds the right region.
        size_t i = 0;
        for (const auto& [name, wanted] : wants) regions[name] = all[i++].second;
        return regions;
    }

    /// Lets `work` make some of the game's files, unless that was done; `recipe` says all that they depend on.
    void make(const std::string& recipe, const std::function<Files()>& work) {
        // The packing mark makes every recipe new when that code changes. merge() leaves names
        // that are there already, so of two works that make the same name the first one counts.
        made_.merge(store_.files(recipe + marks::packing, work));
    }
    // For content that is finished already: its digest is the recipe, so the same bytes under the
    // same name are stored once.
    void make(const std::string& name, const Bytes& content) {
        make(name + digest(textOf(content)), [&] { return Files{{name, content}}; });
    }

    // Two pictures give the pixels mark followed by "a=...;b=...;", in the order of the names, so
    // the same wishes always give the same text.
    std::string recipeOf(const Wants& wants) {
        std::string recipe = marks::pixels;
        for (const auto& [name, wanted] : wants) {
            // The drawings must be reported here: if the files of this recipe exist, draw() never
            // runs and wouldn't ask the store for them.
            store_.keep(wanted.mark);
            recipe += name + "=" + wanted.mark + ";";
        }
        return recipe;
    }

    static void add(Files& files, const std::map<std::string, Atlas>& atlases) {
        for (const auto& [name, atlas] : atlases)
            files[name + ".webp"] = webp(atlas.picture), files[name + ".xml"] = bytesOf(atlas.xml);
    }

    void makeAtlas(const std::string& name, const Wants& pictures) {
        // The name belongs to the recipe because the files are called after it; the same pictures
        // in another atlas need files of their own.
        make(name + recipeOf(pictures), [&] {
            Files files;
            at(sheet_.place() + ": atlas '" + name + "'", [&] { add(files, makeAtlases(name, draw(pictures), true)); });
            return files;
        });
    }

    // A bundle of clips becomes one zip with their JSON files and shared atlases. If only the
    // motion changes, the recipe is new, but the drawings keep their marks.
    void makeTimelines(const std::string& name, const std::map<std::string, Clip>& clips) {
        Wants pictures;
        std::string recipe;
        for (const auto& [id, clip] : clips) {
            recipe += id + clip.json.dump();
            // Clips share regions by name, and the first clip's drawing is taken for all of them.
            // A region name must therefore mean the same drawing throughout the bundle.
            for (const auto& [region, drawing] : clip.regions)
                if (!pictures.contains(region))
                    pictures[region] = {drawing, sheet_.timelines().at(name).at(id).place, markOf(*drawing)};
        }
        make(name + recipe + recipeOf(pictures), [&] {
            Files inside;
            add(inside, makeAtlases("atlas", draw(pictures), false));
            for (const auto& [id, clip] : clips) inside[id + ".json"] = bytesOf(clip.json.dump());
            return Files{{name + ".zip", zip(inside)}};
        });
    }

    void makePicture(const std::string& name, const Wanted& wanted) {
        // The picture's name gets into the recipe by this map of one, so it needn't be added as
        // for an atlas.
        const Wants one{{name, wanted}};
        make(recipeOf(one), [&] { return Files{{name + ".webp", webp(whole(*draw(one).at(name)))}}; });
    }

    void makeTexts(const char* part, bool sealed) {
        const Json texts = sheet_.part(part);
        for (const auto& [name, from] : texts.items()) {
            const fs::path path = folder_ / from.get<std::string>();
            // The text is read and, if sealed, enciphered on each run; the store only spares the
            // writing.
            const std::string text = readText(path);
            if (path.extension() == ".json") readJson(path);  // finds its faults
            make(name, bytesOf(sealed ? encipher(text) : text));
        }
    }

    void makeOther(const std::string& part, const Json& value, const std::map<std::string, Maker>& makers) {
        const std::string place = sheet_.place() + ": '" + part + "'";
        const auto maker = makers.find(part);
        if (maker == makers.end()) throw Fault(place + " is nothing that can be made");
        // The maker runs on every packing, whatever the store holds of its files. One with long
        // work has to ask the store itself, which is why it's passed on.
        const Files files = at(place, [&] { return maker->second(folder_, value, store_); });
        for (const auto& [name, bytes] : files) make(name, bytes);
    }

    void makeBundles() {
        const Json bundles = sheet_.part("bundles");
        for (const auto& [name, bundle] : bundles.items()) {
            std::map<std::string, fs::path> inside;
            std::string recipe = name;
            for (const std::string file : bundle.at("holds")) {
                // Looks only at what is made so far, so a bundle can hold another one only if that
                // comes earlier in this loop.
                const auto made = made_.find(file);
                if (made == made_.end())
                    throw Fault(sheet_.place() + ": bundle '" + name + "' holds '" + file +
                                "', which nothing here makes");
                inside.insert(*made);
                // The stored file's name stands for its content, so a new version of one file
                // makes the bundle new without reading any.
                recipe += file + made->second.filename().string();
                onlyInside_.insert(file);
            }
            make(recipe, [&, name = name] {
                Files files;
                for (const auto& [file, place] : inside) files[file] = readIfThere(place);
                // A bundle not named .zip is the same archive, but scrambled.
                return Files{{name, name.ends_with(".zip") ? zip(files) : scramble(zip(files))}};
            });
        }
    }

    /// Brings the game's folder up to date. The record tells what the last run put there.
    void deliver(const fs::path& target, const fs::path& record) {
        Json before = fs::exists(record) ? readJson(record) : Json::object(), now = Json::object();
        // A record of another target says nothing about this one. Without it, every file is
        // written again and none is removed.
        if (before.value("target", "") != target) before = Json::object();
        const Json old = before.value("files", Json::object());
        for (const auto& [name, place] : made_) {
            // A file that moved into a bundle is missing from `now`, so its loose copy from the
            // last run is removed below.
            if (onlyInside_.contains(name)) continue;
            const fs::path to = target / name;
            now[name] = place.filename();
            // A file is left alone only if the record names the same stored file and the copy
            // still has its size. A missing or cut-off copy is thus written again, while contents
            // aren't compared.
            if (old.value(name, "") == place.filename() && fs::exists(to) && fs::file_size(to) == fs::file_size(place))
                continue;
            writeFile(to, textOf(readIfThere(place)));
        }
        // Only files that the last run put there are removed; others in the folder stay.
        for (const auto& [name, place] : old.items())
            if (!now.contains(name)) fs::remove(target / name);
        // Written last, so a delivery that fails leaves the old record and the next run does the
        // copying again.
        writeFile(record, Json{{"target", target}, {"files", now}}.dump(1));
    }

    void checkNeeds() const;

    const fs::path folder_;
    const Sheet sheet_;
    Store& store_;
    std::map<std::string, Wants> atlases_;
    Wants loose_;
    // By bundle, then by the clip's id.
    std::map<std::string, std::map<std::string, Clip>> clips_;
    std::map<std::string, fs::path> made_;  ///< the game's files in the store, by their names
    std::set<std::string> onlyInside_;      ///< files that the game finds in bundles alone
};

/// Throws a fault with a line for everything that the game would miss.
void Job::checkNeeds() const {
    const fs::path path = folder_ / "needed.json";
    if (!fs::exists(path)) return;
    const Json needs = readJson(path);
    // Faults are gathered and thrown together at the end, so one run shows them all.
    std::string faults;
    const auto fault = [&](const std::string& key, const std::string& text) {
        faults += (faults.empty() ? "" : "\n") + path.string() + ": '" + key + "' " + text;
    };
    const Json neededClips = needs.value("clips", Json::object()),
               neededRegions = needs.value("regions", Json::object());
    const auto tooLarge = [](double width, double height, const Json& place) {
        return width > place.at(0).get<double>() || height > place.at(1).get<double>();
    };
    const auto size = [](double width, double height) {
        return std::to_string(std::lround(width)) + " x " + std::to_string(std::lround(height));
    };
    for (const auto& [id, need] : neededClips.items()) {
        const auto bundle =
            std::ranges::find_if(clips_, [&id = id](const auto& one) { return one.second.contains(id); });
        if (bundle == clips_.end()) {
            fault(id, "is missing: the game asks for this clip");
            continue;
        }
        const Json& clip = bundle->second.at(id).json;
        const std::string& place = sheet_.timelines().at(bundle->first).at(id).place;
        // A need is the least number of frames, or an object with "frames" and "size". A need of
        // 12 with a clip of 10 frames is a fault; an object without "frames" asks for 1.
        const int frames = clip["frames"], least = need.is_object() ? need.value("frames", 1) : need.get<int>();
        if (frames < least)
            fault(id, "has " + std::to_string(frames) + " frames, but the game waits for frame " +
                          std::to_string(least) + "; see " + place);
        // The size must match exactly, unlike that of a picture below, which may be smaller than
        // its place.
        if (const Json& bounds = clip["bounds"];
            need.is_object() && need.contains("size") && Json{bounds[2], bounds[3]} != need["size"])
            fault(id, "is " + size(bounds[2], bounds[3]) + ", but must be " +
                          size(need["size"].at(0), need["size"].at(1)) + "; see " + place);
    }
    for (const auto& [name, place] : neededRegions.items()) {
        // Only pictures in atlases count here, not the loose ones of "pictures".
        const auto atlas =
            std::ranges::find_if(atlases_, [&name = name](const auto& one) { return one.second.contains(name); });
        if (atlas == atlases_.end()) {
            fault(name, "is missing: the game asks for this picture");
            continue;
        }
        const Drawing& drawing = *atlas->second.at(name).drawing;
        // Sizes are rounded first, so a drawing 64.4 wide still fits a place of 64. If the place
        // isn't a list, the picture only has to exist.
        if (place.is_array() && tooLarge(std::round(drawing.width), std::round(drawing.height), place))
            fault(name, "is " + size(drawing.width, drawing.height) + ", larger than its place of " +
                            size(place[0], place[1]));
    }
    if (!faults.empty()) throw Fault(faults);
}

}  // namespace

// A new Job for each call keeps the files of one folder from mixing with those of another.
void packFolder(const fs::path& folder, const fs::path& assets, const fs::path& record, Store& store,
                const std::map<std::string, Maker>& makers) {
    Job(folder, store).run(assets, record, makers);
}

}  // namespace workshop
