/*
 * Keeps finished work in files named after the digest of a recipe, and makes it anew only when no
 * usable file is found. Lookups go through use(), which tests for the file and freshens its write
 * time; clean() judges age by that same time, so no index is needed. A set of files is stored as
 * its contents plus a list that leads from names to contents.
 */
#include "workshop/store.h"

#include "workshop/clip.h"
#include "workshop/marks.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>

namespace fs = std::filesystem;
using namespace std::chrono_literals;

namespace workshop {

namespace {

constexpr auto memory = 14 * 24h;
constexpr auto useStep = 12h;  ///< how exactly the store knows when something was used

std::string regionRecipe(const std::string& mark) {
    return mark + marks::pixels;
}

/// Says whether the file is there, and that it's still in use.
bool use(const fs::path& path) {
    std::error_code missing;
    // For a missing file the time comes back as the smallest one there is, so `missing` has to be
    // checked before the subtraction. A stamp 10 h old stays as it is, one 13 h old is renewed.
    const auto used = fs::last_write_time(path, missing), now = fs::file_time_type::clock::now();
    if (!missing && now - used > useStep) fs::last_write_time(path, now, missing);
    return !missing;
}

}  // namespace

Store::Store(const fs::path& path) : path_(path) {
    fs::create_directories(path);
}

Store Store::shared() {
    const char* wish = std::getenv("ART_STORE");
    return Store(wish && *wish ? wish : ART_STORE);
}

Bytes Store::bytes(const std::string& recipe, const std::function<Bytes()>& make) {
    const fs::path path = fileOf(recipe);
    // An empty file counts as missing, so an empty result is made again at each call.
    if (use(path))
        if (Bytes known = readIfThere(path); !known.empty()) return known;
    Bytes made = make();
    writeFile(path, textOf(made));
    return made;
}

std::map<std::string, fs::path> Store::files(const std::string& recipe, const std::function<Files()>& make) {
    const fs::path list = fileOf(recipe + "files");
    std::map<std::string, fs::path> places;
    if (use(list)) {
        const Json known = Json::parse(textOf(readIfThere(list)), nullptr, false);
        for (const auto& [name, content] : known.items()) places[name] = path_ / content.get<std::string>();
        if (known.is_object() && std::ranges::all_of(places, [](const auto& one) { return use(one.second); }))
            return places;
    }
    // A list whose contents are partly gone has left its names here.
    places.clear();
    Json names = Json::object();
    for (const auto& [name, bytes] : make()) {
        const std::string content = digest(textOf(bytes));
        places[name] = path_ / content;
        names[name] = content;
        if (!use(places[name])) writeFile(places[name], textOf(bytes));
    }
    // Written last, so that the list doesn't name contents that are still to be written.
    writeFile(list, names.dump());
    return places;
}

RegionPtr Store::region(const Drawing& drawing, const std::string& known) {
    const std::string mark = known.empty() ? markOf(drawing) : known;
    const fs::path path = fileOf(regionRecipe(mark));
    // A file that can't be unpacked leads to a new rendering, which replaces it.
    if (use(path))
        if (RegionPtr region = unpacked(readIfThere(path), mark)) return region;
    RegionPtr region = trimmed(render(drawing), mark);
    writeFile(path, textOf(packed(*region)));
    return region;
}

void Store::keep(const std::string& mark) const {
    use(fileOf(regionRecipe(mark)));
}

void Store::clean() const {
    const auto now = fs::file_time_type::clock::now();
    std::error_code gone;  // others clean up, too
    for (const auto& entry : fs::directory_iterator(path_))
        if (const auto used = entry.last_write_time(gone); !gone && now - used > memory) fs::remove(entry.path(), gone);
}

}  // namespace workshop
