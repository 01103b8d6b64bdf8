#include "workshop/contact.h"
#include "workshop/crew.h"
#include "workshop/fault.h"
#include "workshop/film.h"
#include "workshop/kit/kit.h"
#include "workshop/packer.h"
#include "workshop/puppet.h"
#include "workshop/sealing.h"
#include "workshop/sound/sound.h"

#include <fstream>
#include <iostream>

namespace fs = std::filesystem;
using namespace workshop;

namespace {

constexpr const char* usage = R"(The art workshop: makes the game's files from the sources in art/.

workshop pack <art folder> <assets folder>       all files that the folder's sheet.json names
workshop sheet <art folder> <out.png> [word]     all pictures and clips, or those with the word in their name
workshop clip <art folder> <id> <out.png> [frames [from [to]]]   a film strip
workshop draw <art folder> <drawing> <out.png> [scale]           one drawing: a name, a file or JSON
workshop kit <art folder> <out.png> [word]       what the kit can draw, in the folder's colours
workshop manual <art folder> <out.md>            all things, puppets and actions with their parameters
)";

/// All sounds of the part's sheets as MP3, by name. Sounds are made on all cores, and only when they have changed.
Files soundsOf(const fs::path& folder, const Json& sheets, Store& store) {
    std::vector<std::tuple<fs::path, std::string, std::string>> wishes;  // sheet, name, recipe
    for (const Json& sheet : sheets.is_array() ? sheets : Json::array({sheets})) {
        const fs::path path = folder / sheet.get<std::string>();
        const Json entries = readJson(path);
        for (const auto& [name, entry] : entries.items()) wishes.emplace_back(path, name, name + entry.dump());
    }
    std::vector<Bytes> made(wishes.size());
    onAllCores(static_cast<int>(wishes.size()), [&](int i) {
        const auto& [path, name, recipe] = wishes[static_cast<size_t>(i)];
        made[static_cast<size_t>(i)] = store.bytes(recipe, [&] { return sound::mp3(sound::Sheet(path).render(name)); });
    });
    Files files;
    for (size_t i = 0; i < wishes.size(); ++i) files[std::get<1>(wishes[i]) + ".mp3"] = std::move(made[i]);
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

/// "films": for each file its source, which names sounds of a sheet: {"sheet": [[name, seconds, dB], ...]}.
Files makeFilms(const fs::path& folder, const Json& part, Store& store) {
    Files files;
    const Folder drawings(folder);
    for (const auto& [name, wish] : part.items()) {
        const fs::path path = folder / wish.get<std::string>();
        at(path.string(), [&] {
            const Json source = readJson(path), sheets = source.value("sounds", Json::object());
            std::string recipe = sheets.dump();
            for (const auto& [sheet, sounds] : sheets.items())
                for (const Json& one : sounds)
                    recipe += readJson(folder / sheet).at(one.at(0).get<std::string>()).dump();
            files[name] = makeFilm(drawings, source, store, recipe, [&] {
                FilmSound film;
                for (const auto& [sheet, sounds] : sheets.items())
                    for (const Json& one : sounds) {
                        const sound::Audio audio = sound::Sheet(folder / sheet).render(one[0]);
                        const size_t from = sound::samples(one.at(1));
                        const auto gain = static_cast<float>(sound::decibels(one.at(2)));
                        if (film.left.size() < from + audio.size())
                            film.left.resize(from + audio.size()), film.right.resize(from + audio.size());
                        for (size_t i = 0; i < audio.size(); ++i)
                            film.left[from + i] += audio.left[i] * gain, film.right[from + i] += audio.right[i] * gain;
                    }
                return film;
            });
        });
    }
    return files;
}

/// The parts of sheet.json that aren't pictures.
const std::map<std::string, Maker> makers = {{"sounds", makeSounds}, {"music", makeMusic}, {"films", makeFilms}};

void write(const Picture& picture, const std::string& path) {
    const Bytes file = png(picture);
    std::ofstream out(path, std::ios::binary);
    out.write(reinterpret_cast<const char*>(file.data()), static_cast<std::streamsize>(file.size()));
    if (!out) throw Fault("can't write " + path);
}

fs::path storeOf(const fs::path& folder) {
    return fs::read_symlink("/proc/self/exe").parent_path() / "art" / folder.filename();
}

fs::path folderOf(const std::string& word) {
    fs::path path = fs::path(word).lexically_normal();
    if (path.filename().empty()) path = path.parent_path();
    if (!fs::is_directory(path)) throw Fault("no folder " + word);
    return path;
}

}  // namespace

int main(int argc, char** argv) try {
    const std::vector<std::string> words(argv + 1, argv + argc);
    const auto word = [&](size_t i, const char* fallback) { return i < words.size() ? words[i] : fallback; };
    const std::string order = word(0, "");
    if (order == "pack" && words.size() == 3) {
        const fs::path folder = folderOf(words[1]);
        packFolder(folder, words[2], storeOf(folder), makers);
    } else if (order == "sheet" && words.size() >= 3) {
        const fs::path folder = folderOf(words[1]);
        Store store(storeOf(folder) / "kept");
        write(contactSheet(Sheet(folder), store, word(3, "")), words[2]);
    } else if (order == "clip" && words.size() >= 4) {
        const fs::path folder = folderOf(words[1]);
        Store store(storeOf(folder) / "kept");
        write(filmStrip(Sheet(folder), store, words[2], std::stoi(word(4, "20")), std::stoi(word(5, "1")),
                        std::stoi(word(6, "0"))),
              words[3]);
    } else if (order == "draw" && words.size() >= 4) {
        const Json drawing = words[2].starts_with("{") ? Json::parse(words[2]) : Json(words[2]);
        write(render(*Folder(folderOf(words[1])).drawing(drawing), std::stod(word(4, "1"))), words[3]);
    } else if (order == "kit" && words.size() >= 3) {
        write(kitSheet(Folder(folderOf(words[1])), word(3, "")), words[2]);
    } else if (order == "manual" && words.size() == 3) {
        std::ofstream(words[2]) << kit::manual() << actorsManual(Folder(folderOf(words[1])));
    } else {
        std::cerr << usage;
        return 2;
    }
    return 0;
} catch (const std::exception& fault) {
    std::cerr << "workshop: " << fault.what() << "\n";
    return 1;
}
