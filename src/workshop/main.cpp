/*
 * Picks one job by the first word of the command line and hands it to the packer, the sheets, the
 * sounds or the kit. Each branch of main checks the number of words before it reads them, and
 * folderOf turns the art folder's name into a checked path first. Pictures end in write(), sounds
 * in hear(), which renders them on all cores. The helpers throw when something is wrong, and main
 * alone turns that into a message and an exit code.
 */
#include "workshop/contact.h"
#include "workshop/crew.h"
#include "workshop/fault.h"
#include "workshop/kit/kit.h"
#include "workshop/makers.h"
#include "workshop/packer.h"
#include "workshop/puppet.h"
#include "workshop/sound/room.h"

#include <cmath>
#include <iostream>

namespace fs = std::filesystem;
using namespace workshop;

namespace {

// The optional words in brackets have their defaults in main, so the two must change together.
constexpr const char* usage = R"(The art workshop: makes the game's files from the sources in art/.

workshop pack <art folder> <assets folder>       all files that the folder's sheet.json names
workshop sheet <art folder> <out.png> [word]     all pictures and clips, or those with the word in their name
workshop clip <art folder> <id> <out.png> [frames [from [to]]]   a film strip
workshop draw <art folder> <drawing> <out.png> [scale]           one drawing or picture: its name, a file or JSON
workshop hear <art folder> <out folder> [word]   its sounds and music as WAV files, with their measures
workshop kit <art folder> <out.png> [word]       what the kit can draw, in the folder's colours
workshop manual <art folder> <out.md>            all things, puppets and actions with their parameters
)";

// Cairo's status is zero when all went well, so any other value becomes a fault.
void write(Picture picture, const std::string& path) {
    const Pen pen(picture);
    if (cairo_surface_write_to_png(cairo_get_target(pen), path.c_str())) throw Fault("can't write " + path);
}

/// Where this build remembers what it made of an art folder.
fs::path recordOf(const fs::path& folder) {
    // The link to the running program makes the record stand beside it, whatever the current
    // folder is. Only the last part of the folder's path names the record, so that part mustn't be
    // empty.
    return fs::read_symlink("/proc/self/exe").parent_path() / "art" / (folder.filename().string() + ".json");
}

/// How loud a sound is from its beginning to its end, in steps of 4 dB.
std::string courseOf(const sound::Audio& audio) {
    constexpr size_t steps = 40;
    constexpr const char* blocks[] = {" ", "▁", "▂", "▃", "▄", "▅", "▆", "▇", "█"};
    std::string course;
    for (size_t step = 0; step < steps; ++step) {
        // The tiny start keeps silence from asking for the logarithm of zero.
        double power = 1e-12;
        // At least one sample is counted even when there are fewer samples than steps, so the
        // division below never meets zero. With 100 samples, step 1 covers samples 2 to 4.
        const size_t from = audio.size() * step / steps, to = std::max(from + 1, audio.size() * (step + 1) / steps);
        for (size_t i = from; i < std::min(to, audio.size()); ++i) power += audio.left[i] * audio.left[i];
        const double loudness = 10 * std::log10(power / static_cast<double>(to - from));
        // A step at -12 dB or louder fills the block, and each 4 dB less takes one level away: -20
        // dB gives 8 - 2 = 6. Only the left side is measured.
        course += blocks[std::clamp(static_cast<int>(8 + (loudness + 12) / 4), 0, 8)];
    }
    return "|" + course + "|";
}

/// The loudness is that of the loudest moment, or of the whole loop.
void hear(const fs::path& folder, const fs::path& target, const std::string& filter) {
    // All wishes are gathered before any rendering, so that the work can be shared out by number.
    // An empty filter is found in every name.
    std::vector<std::pair<sound::Sheet, std::string>> wishes;
    for (const auto& entry : fs::recursive_directory_iterator(folder))
        if (const fs::path name = entry.path().filename(); name == "sounds.json" || name == "music.json") {
            const sound::Sheet sheet(entry.path());
            for (const std::string& sound : sheet.names())
                if (sound.find(filter) != std::string::npos) wishes.emplace_back(sheet, sound);
        }
    // Each worker writes only its own line, and the printing waits for all of them. The list
    // therefore keeps the order of the wishes, whichever sound is finished first.
    std::vector<std::string> lines(wishes.size());
    onAllCores(static_cast<int>(wishes.size()), [&](int i) {
        const auto& [sheet, name] = wishes[static_cast<size_t>(i)];
        const sound::Audio audio = sheet.render(name);
        const fs::path path = target / (name + ".wav");
        writeFile(path, textOf(sound::wav(audio)));
        const double seconds = static_cast<double>(audio.size()) / sound::sampleRate;
        char measures[80];
        std::snprintf(measures, sizeof measures, " %.2f s%s, %.1f dB, peak %.2f  ", seconds,
                      audio.loop ? " in a loop" : "",
                      audio.loop ? sound::loudnessThroughout(audio) : sound::loudestMoment(audio),
                      std::max(sound::peak(audio.left), sound::peak(audio.right)));
        lines[static_cast<size_t>(i)] = path.string() + measures + courseOf(audio) + "\n";
    });
    for (const std::string& line : lines) std::cout << line;
}

fs::path folderOf(const std::string& word) {
    // "art/" has an empty last part after normalizing and is cut to "art"; recordOf needs that
    // name.
    fs::path path = fs::path(word).lexically_normal();
    if (path.filename().empty()) path = path.parent_path();
    if (!fs::is_directory(path)) throw Fault("no folder " + word);
    return path;
}

/// JSON, the name of one of the game's pictures, or what else a source can say.
Json drawingOf(const fs::path& folder, const std::string& wish) {
    // What starts with a brace is parsed, then the atlases of sheet.json are searched. Anything
    // else goes on as a JSON string for the folder to make sense of.
    if (wish.starts_with("{")) return Json::parse(wish);
    if (fs::exists(folder / "sheet.json")) {
        const Sheet sheet(folder);
        for (const auto& [atlas, pictures] : sheet.atlases())
            if (const auto found = pictures.find(wish); found != pictures.end()) return found->second.json;
    }
    return wish;
}

}  // namespace

int main(int argc, char** argv) try {
    const std::vector<std::string> words(argv + 1, argv + argc);
    // Gives a copy of the word, or the fallback if the command line is shorter.
    const auto word = [&](size_t i, const char* fallback) { return i < words.size() ? words[i] : fallback; };
    const std::string order = word(0, "");
    if (order == "pack" && words.size() == 3) {
        const fs::path folder = folderOf(words[1]);
        Store store = Store::shared();
        // The target is made absolute because the record keeps it and the next run compares it; a
        // relative path would change its meaning with the current folder.
        packFolder(folder, fs::absolute(words[2]).lexically_normal(), recordOf(folder), store, makers);
    } else if (order == "sheet" && words.size() >= 3) {
        const fs::path folder = folderOf(words[1]);
        Store store = Store::shared();
        write(contactSheet(Sheet(folder), store, word(3, "")), words[2]);
    } else if (order == "clip" && words.size() >= 4) {
        const fs::path folder = folderOf(words[1]);
        Store store = Store::shared();
        write(filmStrip(Sheet(folder), store, words[2], std::stoi(word(4, "20")), std::stoi(word(5, "1")),
                        std::stoi(word(6, "0"))),
              words[3]);
    } else if (order == "draw" && words.size() >= 4) {
        const fs::path folder = folderOf(words[1]);
        write(render(*Folder(folder).drawing(drawingOf(folder, words[2])), std::stod(word(4, "1"))), words[3]);
    } else if (order == "hear" && words.size() >= 3) {
        hear(folderOf(words[1]), words[2], word(3, ""));
    } else if (order == "kit" && words.size() >= 3) {
        write(kitSheet(Folder(folderOf(words[1])), word(3, "")), words[2]);
    } else if (order == "manual" && words.size() == 3) {
        writeFile(fs::absolute(words[2]), kit::manual() + actorsManual(Folder(folderOf(words[1]))));
    } else {
        std::cerr << usage;
        // 2 means that the command wasn't understood, 1 below that the work failed.
        return 2;
    }
    return 0;
} catch (const std::exception& fault) {
    std::cerr << "workshop: " << fault.what() << "\n";
    return 1;
}
