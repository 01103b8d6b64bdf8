/*
 * Loads a folder's sheet.json and the JSON files that its atlases and timelines name, and makes
 * clips from the timelines. The constructor reads everything at once through read(), which gives
 * each output a map from key to source. Each source remembers its file and key for messages.
 * clips() later picks sources from such a map and turns them into clips in parallel.
 */
#include "workshop/sheet.h"

#include "workshop/crew.h"
#include "workshop/fault.h"

#include <algorithm>

namespace fs = std::filesystem;

namespace workshop {

namespace {

/// "clips/*.json", a single file, or a list of those.
std::vector<fs::path> filesOf(const fs::path& folder, const Json& wish) {
    std::vector<fs::path> files;
    if (wish.is_array()) {
        for (const Json& one : wish) std::ranges::copy(filesOf(folder, one), std::back_inserter(files));
        return files;
    }
    const fs::path path = folder / wish.get<std::string>();
    // Just this exact file name is a pattern. Another path is returned without a look at whether
    // it exists.
    if (path.filename() != "*.json") return {path};
    if (fs::exists(path.parent_path()))
        for (const auto& entry : fs::directory_iterator(path.parent_path()))
            if (entry.path().extension() == ".json") files.push_back(entry.path());
    // A directory is listed in no particular order, so sorting keeps the result the same
    // everywhere.
    std::ranges::sort(files);
    if (files.empty()) throw Fault("no files " + path.string());
    return files;
}

}  // namespace

// read() uses folder_ and json_, so both must stay declared before the two maps in the class.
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
                // emplace leaves an existing entry alone, so the message can name the earlier
                // place. Keys must be unique within one output, but two outputs may share a key.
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
    // Has its full size from the start, so that each task writes to its own slot and needs no
    // lock. The map is filled afterwards, on one thread.
    std::vector<Clip> made(wanted.size());
    onAllCores(static_cast<int>(wanted.size()), [&](int i) {
        const auto& [id, source] = *wanted[static_cast<size_t>(i)];
        made[static_cast<size_t>(i)] = at(source.place, [&] { return makeClip(folder_, source.json); });
    });
    std::map<std::string, Clip> clips;
    for (size_t i = 0; i < made.size(); ++i) clips[wanted[i]->first] = std::move(made[i]);
    return clips;
}

}  // namespace workshop
