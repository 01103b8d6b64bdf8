#include "workshop/packer.h"

#include "workshop/crew.h"
#include "workshop/fault.h"
#include "workshop/sealing.h"

#include <zip.h>
#include <zlib.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <iostream>

namespace fs = std::filesystem;

namespace workshop {

namespace {

const std::set<std::string> ownParts = {"to",     "atlases", "timelines", "pictures",
                                        "copies", "sealed",  "bundles",   "about"};

/// Changes with every change of the program, so that no picture of an older one stays.
const std::string& programMark() {
    static const std::string mark = digest(readText("/proc/self/exe"));
    return mark;
}

/// Never leaves half a file behind.
void writeFile(const fs::path& path, std::string_view bytes) {
    fs::create_directories(path.parent_path());
    const fs::path rough = path.string() + ".part";
    std::ofstream file(rough, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    file.close();
    if (!file) throw Fault("can't write " + path.string());
    fs::rename(rough, path);
}

std::string_view textOf(const Bytes& bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

Bytes bytesOf(std::string_view text) {
    return {text.begin(), text.end()};
}

/// "clips/*.json", a single file, or a list of those.
std::vector<fs::path> filesOf(const fs::path& folder, const Json& wish) {
    std::vector<fs::path> files;
    if (wish.is_array()) {
        for (const Json& one : wish) std::ranges::copy(filesOf(folder, one), std::back_inserter(files));
        return files;
    }
    const fs::path path = folder / wish.get<std::string>();
    if (path.filename() != "*.json") return {path};
    if (fs::exists(path.parent_path()))
        for (const auto& entry : fs::directory_iterator(path.parent_path()))
            if (entry.path().extension() == ".json") files.push_back(entry.path());
    std::ranges::sort(files);
    if (files.empty()) throw Fault("no files " + path.string());
    return files;
}

void checkNeeds(const Sheet& sheet, const std::map<std::string, RegionPtr>& regions,
                const std::map<std::string, std::pair<Clip, std::string>>& clips) {
    const fs::path path = sheet.folder().path() / "needed.json";
    if (!fs::exists(path)) return;
    const Json needs = readJson(path);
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
        const auto found = clips.find(id);
        if (found == clips.end()) {
            fault(id, "is missing: the game asks for this clip");
            continue;
        }
        const auto& [clip, place] = found->second;
        const int frames = clip.json["frames"], least = need.is_object() ? need.value("frames", 1) : need.get<int>();
        if (frames < least)
            fault(id, "has " + std::to_string(frames) + " frames, but the game waits for frame " +
                          std::to_string(least) + "; see " + place);
        if (const Json& bounds = clip.json["bounds"];
            need.is_object() && need.contains("size") && Json{bounds[2], bounds[3]} != need["size"])
            fault(id, "is " + size(bounds[2], bounds[3]) + ", but must be " +
                          size(need["size"].at(0), need["size"].at(1)) + "; see " + place);
    }
    for (const auto& [name, place] : neededRegions.items()) {
        const auto found = regions.find(name);
        if (found == regions.end())
            fault(name, "is missing: the game asks for this picture");
        else if (place.is_array() && tooLarge(found->second->width, found->second->height, place))
            fault(name, "is " + size(found->second->width, found->second->height) + ", larger than its place of " +
                            size(place[0], place[1]));
    }
    if (!faults.empty()) throw Fault(faults);
}

}  // namespace

Bytes zip(const std::map<std::string, Bytes>& files) {
    zip_error_t error;
    zip_source_t* target = zip_source_buffer_create(nullptr, 0, 0, &error);
    zip_source_keep(target);
    zip_t* archive = zip_open_from_source(target, ZIP_TRUNCATE, &error);
    for (const auto& [name, bytes] : files) {
        const zip_int64_t index = zip_file_add(
            archive, name.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), ZIP_FL_ENC_UTF_8);
        const std::string ending = fs::path(name).extension();
        const bool packed = ending == ".png" || ending == ".zip" || ending == ".mp3";
        zip_set_file_compression(archive, static_cast<zip_uint64_t>(index), packed ? ZIP_CM_STORE : ZIP_CM_DEFLATE, 9);
        zip_file_set_dostime(archive, static_cast<zip_uint64_t>(index), 0, 0x21, 0);  // always the same day
    }
    if (zip_close(archive) != 0) throw Fault(std::string("can't make an archive: ") + zip_strerror(archive));
    zip_source_open(target);
    zip_source_seek(target, 0, SEEK_END);
    Bytes bytes(static_cast<size_t>(zip_source_tell(target)));
    zip_source_seek(target, 0, SEEK_SET);
    zip_source_read(target, bytes.data(), bytes.size());
    zip_source_close(target);
    zip_source_free(target);
    return bytes;
}

Sheet::Sheet(const fs::path& folder)
    : folder_(folder),
      json_(readJson(folder / "sheet.json")),
      atlases_(read("atlases")),
      timelines_(read("timelines")) {}

std::map<std::string, Sheet::Sources> Sheet::read(const char* part) const {
    std::map<std::string, Sources> result;
    const Json outputs = json_.value(part, Json::object());
    for (const auto& [name, wish] : outputs.items()) {
        Sources& sources = result[name];
        for (const fs::path& file : filesOf(folder_.path(), wish)) {
            const Json content = readJson(file);
            for (const auto& [key, source] : content.items()) {
                const std::string place = file.string() + ": '" + key + "'";
                const auto [entry, isNew] = sources.emplace(key, Source{source, place});
                if (!isNew) throw Fault(place + " is already in " + entry->second.place);
            }
        }
    }
    return result;
}

std::map<std::string, Clip> Sheet::clips(const std::string& bundle, const std::string& filter) const {
    std::vector<const std::pair<const std::string, Source>*> wanted;
    for (const auto& entry : timelines_.at(bundle))
        if (entry.first.find(filter) != std::string::npos) wanted.push_back(&entry);
    std::vector<Clip> made(wanted.size());
    onAllCores(static_cast<int>(wanted.size()), [&](int i) {
        const auto& [id, source] = *wanted[static_cast<size_t>(i)];
        made[static_cast<size_t>(i)] = at(source.place, [&] { return makeClip(folder_, source.json); });
    });
    std::map<std::string, Clip> clips;
    for (size_t i = 0; i < made.size(); ++i) clips[wanted[i]->first] = std::move(made[i]);
    return clips;
}

Store::Store(const fs::path& path) : path_(path) {
    fs::create_directories(path);
}

fs::path Store::fileOf(const std::string& mark) {
    const std::lock_guard lock(mutex_);
    used_.insert(mark);
    return path_ / mark;
}

Bytes Store::bytes(const std::string& recipe, const std::function<Bytes()>& make) {
    const fs::path path = fileOf(digest(recipe + programMark()));
    if (fs::exists(path)) return bytesOf(readText(path));
    Bytes made = make();
    writeFile(path, textOf(made));
    return made;
}

RegionPtr Store::region(const Drawing& drawing) {
    const std::string mark = digest(markOf(drawing) + programMark());
    const fs::path path = fileOf(mark);
    struct Head {
        int width, height;
        Box kept;
    };
    if (fs::exists(path)) {
        const std::string file = readText(path);
        if (file.size() > sizeof(Head)) {
            Head head;
            std::memcpy(&head, file.data(), sizeof head);
            auto region = std::make_shared<Region>();
            region->width = head.width, region->height = head.height, region->kept = head.kept, region->mark = mark;
            region->picture = Picture(head.kept.width, head.kept.height);
            uLongf size = region->picture.pixels.size() * 4;
            if (uncompress(reinterpret_cast<Bytef*>(region->picture.pixels.data()), &size,
                           reinterpret_cast<const Bytef*>(file.data()) + sizeof head,
                           file.size() - sizeof head) == Z_OK)
                return region;
        }
    }
    RegionPtr region = trimmed(render(drawing), mark);
    const Head head{region->width, region->height, region->kept};
    const auto& pixels = region->picture.pixels;
    uLongf size = compressBound(pixels.size() * 4);
    std::string file(sizeof head + size, '\0');
    std::memcpy(file.data(), &head, sizeof head);
    compress2(reinterpret_cast<Bytef*>(file.data()) + sizeof head, &size, reinterpret_cast<const Bytef*>(pixels.data()),
              pixels.size() * 4, 1);
    file.resize(sizeof head + size);
    writeFile(path, file);
    return region;
}

void Store::clean() const {
    for (const auto& entry : fs::directory_iterator(path_))
        if (!used_.contains(entry.path().filename())) fs::remove(entry.path());
}

void packFolder(const fs::path& folder, const fs::path& assets, const fs::path& store,
                const std::map<std::string, Maker>& makers) {
    const Sheet sheet(folder);
    const Json& json = sheet.json();
    const std::string sheetPlace = (folder / "sheet.json").string();
    Store kept(store / "kept");

    // All drawings of all outputs are made at once, so that no core waits for the last one of an atlas.
    struct Wish {
        std::string output, name, place;
        DrawingPtr drawing;
        RegionPtr region;
    };
    std::vector<Wish> wishes;
    std::map<std::string, std::map<std::string, Clip>> bundles;
    std::map<std::string, std::pair<Clip, std::string>> allClips;
    for (const auto& [atlas, sources] : sheet.atlases())
        for (const auto& [name, source] : sources) wishes.push_back({atlas, name, source.place, nullptr, nullptr});
    const Json loosePictures = json.value("pictures", Json::object());
    for (const auto& [name, source] : loosePictures.items())
        wishes.push_back({"", name, sheetPlace + ": '" + name + "'", nullptr, nullptr});
    onAllCores(static_cast<int>(wishes.size()), [&](int i) {
        Wish& wish = wishes[static_cast<size_t>(i)];
        const Json& source =
            wish.output.empty() ? loosePictures[wish.name] : sheet.atlases().at(wish.output).at(wish.name).json;
        wish.drawing = at(wish.place, [&] { return sheet.folder().drawing(source); });
    });
    for (const auto& [bundle, sources] : sheet.timelines()) {
        bundles[bundle] = sheet.clips(bundle);
        std::set<std::string> known;
        for (const auto& [id, clip] : bundles[bundle]) {
            allClips[id] = {clip, sources.at(id).place};
            for (const auto& [name, drawing] : clip.regions)
                if (known.insert(name).second)
                    wishes.push_back({"timelines " + bundle, name, sources.at(id).place, drawing, nullptr});
        }
    }
    onAllCores(static_cast<int>(wishes.size()), [&](int i) {
        Wish& wish = wishes[static_cast<size_t>(i)];
        wish.region = at(wish.place, [&] { return kept.region(*wish.drawing); });
    });
    std::map<std::string, std::map<std::string, RegionPtr>> regions;
    std::map<std::string, RegionPtr> named;
    for (const Wish& wish : wishes) {
        regions[wish.output][wish.name] = wish.region;
        if (!wish.output.starts_with("timelines ")) named[wish.name] = wish.region;
    }
    checkNeeds(sheet, named, allClips);

    // An output is made anew when what it's made from has changed.
    const fs::path marks = store / "marks.json";
    const Json before = fs::exists(marks) ? readJson(marks) : Json::object();
    Json now = Json::object();
    const fs::path workshopFiles = store / "files";
    const auto make = [&](const std::string& output, const std::string& content, const std::function<Files()>& work) {
        const std::string mark = digest(content + programMark());
        const Json old = before.value(output, Json::object());
        const Json names = old.value("files", Json::array());
        if (old.value("mark", "") == mark && std::ranges::all_of(names, [&](const Json& name) {
                return fs::exists(workshopFiles / name.get<std::string>());
            })) {
            now[output] = old;
            return;
        }
        const Files files = work();
        now[output] = {{"mark", mark}, {"files", Json::array()}};
        for (const auto& [name, bytes] : files) {
            writeFile(workshopFiles / name, textOf(bytes));
            now[output]["files"].push_back(name);
        }
    };
    const auto marksOf = [](const std::map<std::string, RegionPtr>& all) {
        std::string text;
        for (const auto& [name, region] : all) text += name + "=" + region->mark + ";";
        return text;
    };
    for (const auto& [atlas, sources] : sheet.atlases())
        make(atlas, marksOf(regions[atlas]), [&] {
            const auto made =
                at(sheetPlace + ": atlas '" + atlas + "'", [&] { return makeAtlases(atlas, regions[atlas], true); });
            Files files;
            for (const auto& [name, one] : made)
                files[name + ".png"] = png(one.picture), files[name + ".xml"] = bytesOf(one.xml);
            return files;
        });
    for (const auto& [bundle, clips] : bundles) {
        std::string content = marksOf(regions["timelines " + bundle]);
        for (const auto& [id, clip] : clips) content += id + clip.json.dump();
        make(bundle + ".zip", content, [&] {
            Files inside;
            for (const auto& [name, one] : makeAtlases("atlas", regions["timelines " + bundle], false))
                inside[name + ".png"] = png(one.picture), inside[name + ".xml"] = bytesOf(one.xml);
            for (const auto& [id, clip] : clips) inside[id + ".json"] = bytesOf(clip.json.dump());
            return Files{{bundle + ".zip", zip(inside)}};
        });
    }
    for (const auto& [name, source] : loosePictures.items())
        make(name + ".png", regions[""][name]->mark, [&] {
            const Region& region = *regions[""][name];
            return Files{{name + ".png",
                          png(cropped(region.picture, {-region.kept.x, -region.kept.y, region.width, region.height}))}};
        });
    const auto plainFile = [&](const std::string& name, const Json& from, bool sealed) {
        const std::string text = readText(folder / from.get<std::string>());
        if (from.get<std::string>().ends_with(".json")) readJson(folder / from.get<std::string>());
        make(name, text + (sealed ? "sealed" : ""), [&] {
            return Files{{name, bytesOf(sealed ? encipher(text) : text)}};
        });
    };
    const Json copies = json.value("copies", Json::object()), sealed = json.value("sealed", Json::object());
    for (const auto& [name, from] : copies.items()) plainFile(name, from, false);
    for (const auto& [name, from] : sealed.items()) plainFile(name, from, true);
    for (const auto& [part, value] : json.items()) {
        if (ownParts.contains(part)) continue;
        const auto maker = makers.find(part);
        if (maker == makers.end()) throw Fault(sheetPlace + ": nobody makes '" + part + "'");
        const Files files = at(sheetPlace + ": '" + part + "'", [&] { return maker->second(folder, value, kept); });
        for (const auto& [name, bytes] : files)
            make(name, digest(std::string(textOf(bytes))), [&] { return Files{{name, bytes}}; });
    }

    // Bundles take their files from the workshop; the others go to the game as they are.
    std::set<std::string> bundled;
    const Json wishedBundles = json.value("bundles", Json::object());
    for (const auto& [name, bundle] : wishedBundles.items()) {
        Files inside;
        std::string content;
        for (const Json& file : bundle.at("holds")) {
            const fs::path path = workshopFiles / file.get<std::string>();
            if (!fs::exists(path))
                throw Fault(sheetPlace + ": bundle '" + name + "' holds '" + file.get<std::string>() +
                            "', which nothing here makes");
            inside[file] = bytesOf(readText(path));
            content += file.get<std::string>() + digest(std::string(textOf(inside[file])));
            if (!bundle.value("loose", false)) bundled.insert(file);
        }
        make(name, content, [&] {
            return Files{{name, name.ends_with(".zip") ? zip(inside) : scramble(zip(inside))}};
        });
    }
    const fs::path target = assets / json.value("to", "");
    for (const auto& [output, made] : now.items())
        for (const Json& name : made["files"]) {
            const fs::path from = workshopFiles / name.get<std::string>(), to = target / name.get<std::string>();
            if (bundled.contains(name)) {
                fs::remove(to);
                continue;
            }
            if (fs::exists(to) && fs::last_write_time(to) >= fs::last_write_time(from) &&
                fs::file_size(to) == fs::file_size(from))
                continue;
            fs::create_directories(to.parent_path());
            fs::copy_file(from, to, fs::copy_options::overwrite_existing);
        }
    for (const auto& [output, made] : before.items())  // what the sheet no longer names
        for (const Json& name : made["files"])
            if (!std::ranges::any_of(now, [&](const Json& other) {
                    return std::ranges::find(other["files"], name) != other["files"].end();
                }))
                fs::remove(workshopFiles / name.get<std::string>()), fs::remove(target / name.get<std::string>());
    writeFile(marks, now.dump(1));
    kept.clean();
}

}  // namespace workshop
