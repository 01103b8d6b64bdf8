#include "workshop/contact.h"
#include "workshop/fault.h"
#include "workshop/kit/kit.h"
#include "workshop/packer.h"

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
workshop manual <out.md>                         the kit's parameters
)";

/// The parts of sheet.json that other crafts make.
const std::map<std::string, Maker> makers = {};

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
        Pictures pictures(storeOf(folder) / "pictures");
        write(contactSheet(Sheet(folder), pictures, word(3, "")), words[2]);
    } else if (order == "clip" && words.size() >= 4) {
        const fs::path folder = folderOf(words[1]);
        Pictures pictures(storeOf(folder) / "pictures");
        write(filmStrip(Sheet(folder), pictures, words[2], std::stoi(word(4, "20")), std::stoi(word(5, "1")),
                        std::stoi(word(6, "0"))),
              words[3]);
    } else if (order == "draw" && words.size() >= 4) {
        const Json drawing = words[2].starts_with("{") ? Json::parse(words[2]) : Json(words[2]);
        write(render(*Folder(folderOf(words[1])).drawing(drawing), std::stod(word(4, "1"))), words[3]);
    } else if (order == "kit" && words.size() >= 3) {
        write(kitSheet(Folder(folderOf(words[1])), word(3, "")), words[2]);
    } else if (order == "manual" && words.size() == 2) {
        std::ofstream(words[1]) << kit::manual();
    } else {
        std::cerr << usage;
        return 2;
    }
    return 0;
} catch (const std::exception& fault) {
    std::cerr << "workshop: " << fault.what() << "\n";
    return 1;
}
