#include "workshop/makers.h"

#include "workshop/crew.h"
#include "workshop/fault.h"
#include "workshop/film.h"
#include "workshop/scenesounds.h"
#include "workshop/sealing.h"

namespace fs = std::filesystem;

namespace workshop {

namespace {

/// All sounds of the part's sheets as MP3, by name. Sounds are made on all cores, and only when they have changed.
Files soundsOf(const fs::path& folder, const Json& sheets, Store& store) {
    std::vector<std::pair<sound::Sheet, std::string>> wishes;
    for (const Json& sheet : sheets.is_array() ? sheets : Json::array({sheets})) {
        const sound::Sheet entries(folder / sheet.get<std::string>());
        for (const std::string& name : entries.names()) wishes.emplace_back(entries, name);
    }
    std::vector<Bytes> made(wishes.size());
    onAllCores(static_cast<int>(wishes.size()), [&](int i) {
        const auto& [sheet, name] = wishes[static_cast<size_t>(i)];
        made[static_cast<size_t>(i)] = soundFile(sheet, name, store);
    });
    Files files;
    for (size_t i = 0; i < wishes.size(); ++i) files[wishes[i].second + ".mp3"] = std::move(made[i]);
    return files;
}

/// "sounds": for each target its sheets. A target "x.zip" is an archive of them all, "folder/" gets a file for each.
Files makeSounds(const fs::path& folder, const Json& part, Store& store) {
    Files files;
    for (const auto& [target, sheets] : part.items()) {
        Files sounds = soundsOf(folder, sheets, store);
        if (target.ends_with(".zip"))
            files[target] = zip(sounds);
        else if (target.ends_with("/") || target.empty())
            for (auto& [name, bytes] : sounds) files[target + name] = std::move(bytes);
        else
            throw Fault("'" + target + "' must end with .zip or /");
    }
    return files;
}

/// "music": sheets whose pieces become scrambled files without an ending.
Files makeMusic(const fs::path& folder, const Json& sheets, Store& store) {
    Files files;
    for (const auto& [name, bytes] : soundsOf(folder, sheets, store)) files[fs::path(name).stem()] = scramble(bytes);
    return files;
}

/// "scenes": what the game knows about the sounds of each place.
Files makeScenes(const fs::path& folder, const Json& part, Store&) {
    Files files;
    for (const auto& [name, wish] : part.items())
        files[name] = at(name, [&, &wish = wish] { return bytesOf(sceneSounds(folder, wish).dump()); });
    return files;
}

/// What a film sounds like: {"sheet": [[name, seconds, dB], ...]}.
FilmSound filmSound(const fs::path& folder, const Json& sheets) {
    FilmSound film;
    for (const auto& [sheet, sounds] : sheets.items())
        for (const Json& one : sounds) {
            const sound::Audio audio = sound::Sheet(folder / sheet).render(one.at(0));
            const size_t from = sound::samples(one.at(1));
            const auto gain = static_cast<float>(sound::decibels(one.at(2)));
            if (film.left.size() < from + audio.size())
                film.left.resize(from + audio.size()), film.right.resize(from + audio.size());
            for (size_t i = 0; i < audio.size(); ++i)
                film.left[from + i] += audio.left[i] * gain, film.right[from + i] += audio.right[i] * gain;
        }
    return film;
}

/// Tells whether a film sounds as before. A film is long in the making: new code that gives the same sound is no
/// reason.
std::string markOf(const FilmSound& sound) {
    const auto text = [](const std::vector<float>& side) {
        return std::string_view(reinterpret_cast<const char*>(side.data()), side.size() * sizeof(float));
    };
    return digest(text(sound.left)) + digest(text(sound.right));
}

/// "films": for each file its source.
Files makeFilms(const fs::path& folder, const Json& part, Store& store) {
    Files files;
    const Folder drawings(folder);
    for (const auto& [name, wish] : part.items()) {
        const fs::path path = folder / wish.get<std::string>();
        at(path.string(), [&] {
            const Json source = readJson(path), sheets = source.value("sounds", Json::object());
            std::string recipe = sheets.dump();
            for (const auto& [sheet, sounds] : sheets.items())
                for (const Json& one : sounds) recipe += sound::Sheet(folder / sheet).recipe(one.at(0));
            const auto sound = [&] { return filmSound(folder, sheets); };
            const Bytes mark = store.bytes(recipe, [&] { return bytesOf(markOf(sound())); });
            files[name] = makeFilm(drawings, source, store, std::string(textOf(mark)), sound);
        });
    }
    return files;
}

}  // namespace

Bytes soundFile(const sound::Sheet& sheet, const std::string& name, Store& store) {
    return store.bytes(sheet.recipe(name), [&] { return sound::mp3(sheet.render(name)); });
}

const std::map<std::string, Maker> makers = {
    {"sounds", makeSounds}, {"music", makeMusic}, {"films", makeFilms}, {"scenes", makeScenes}};

}  // namespace workshop
