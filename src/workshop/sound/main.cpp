// sounds <sheet.json or folder> <outfolder> [--wav]
// Renders the sounds and music of a sheet, or of all sheets below a folder.

#include "workshop/fault.h"
#include "workshop/sound/sound.h"

#include <filesystem>
#include <fstream>
#include <iostream>

namespace {

namespace fs = std::filesystem;
using namespace workshop;

// Files of the same name are overwritten. A fault ends the run, and the files written before it
// stay.
void renderSheet(const fs::path& path, const fs::path& folder, bool asWav) {
    const sound::Sheet sheet(path);
    fs::create_directories(folder);
    for (const std::string& name : sheet.names()) {
        const sound::Audio audio = sheet.render(name);
        const std::vector<std::uint8_t> bytes = asWav ? sound::wav(audio) : sound::mp3(audio);
        const fs::path target = folder / (name + (asWav ? ".wav" : ".mp3"));
        std::ofstream file(target, std::ios::binary);
        file.write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
        // An open that failed and a full disk both show up here, because the stream keeps its
        // error and the flush pushes out what was still buffered.
        if (!file.flush()) throw Fault(target.string() + ": can't be written");
        std::cout << target.string() << "  " << static_cast<double>(audio.size()) / sound::sampleRate << " s\n";
    }
}

}  // namespace

int main(int count, char** words) {
    // Four words count only with "--wav" as the last, so the check below lets through three words
    // or this one form of four.
    const bool asWav = count == 4 && std::string(words[3]) == "--wav";
    if (count != 3 && !asWav) {
        std::cerr << "usage: sounds <sheet.json or folder> <outfolder> [--wav]\n";
        return 2;
    }
    try {
        const fs::path from = words[1], to = words[2];
        if (!fs::is_directory(from)) {
            renderSheet(from, to, asWav);
            return 0;
        }
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(from)) {
            const fs::path& path = entry.path();
            if (path.filename() == "sounds.json" || path.filename() == "music.json") {
                // Keeps the tree: from/a/b/sounds.json renders into to/a/b, so equal names in
                // different folders don't meet.
                renderSheet(path, to / fs::relative(path.parent_path(), from), asWav);
            }
        }
    } catch (const std::exception& problem) {
        std::cerr << problem.what() << '\n';
        return 1;
    }
}
