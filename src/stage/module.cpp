/*
 * Finds shared libraries beside the executable, checks that they're complete and loads them
 * through SDL. A module owns its handle and unloads it when destroyed, so functions taken from it
 * mustn't be called after that.
 */
#include "stage/module.h"

#include "stage/log.h"

#include <SDL.h>
#include <link.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

namespace stage {

const std::string& applicationFolder() {
    // Read once, on the first call, from the link that Linux keeps to the running executable.
    static const std::string folder = std::filesystem::read_symlink("/proc/self/exe").parent_path().string() + "/";
    return folder;
}

std::string inApplicationFolder(const std::string& path) {
    return std::filesystem::path(applicationFolder()) / path;
}

static std::string fileOf(const std::string& name) {
    return applicationFolder() + "lib" + name + ".so";
}

bool Module::exists(const std::string& name) {
    std::error_code error;
    return std::filesystem::exists(fileOf(name), error);
}

bool Module::isWhole(const std::string& name) {
    std::ifstream file(fileOf(name), std::ios::binary | std::ios::ate);
    // For a file that couldn't be opened the position is -1; the size becomes 0 and reading the
    // header then fails.
    const auto size = static_cast<std::uint64_t>(std::max<std::streamoff>(file.tellg(), 0));
    const auto read = [&file](auto& into, std::uint64_t at) {
        file.seekg(static_cast<std::streamoff>(at));
        return static_cast<bool>(file.read(reinterpret_cast<char*>(&into), sizeof into));
    };
    ElfW(Ehdr) head{};
    bool whole = read(head, 0);
    for (unsigned i = 0; whole && i < head.e_phnum; ++i) {
        ElfW(Phdr) part{};
        // Subtracting instead of adding the two numbers avoids an overflow. In a file of 1,000
        // bytes, a part at 900 may have at most 100.
        whole = read(part, head.e_phoff + i * sizeof part) && part.p_offset <= size &&
                part.p_filesz <= size - part.p_offset;
    }
    if (!whole) report("module", text(name, ": the file is cut off"));
    return whole;
}

std::unique_ptr<Module> Module::open(const std::string& name) {
    // Without slashes and dots a name can't lead out of the folder. The unsigned parameter
    // matters, as isalnum isn't defined for negative values.
    const auto plain = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
    if (name.empty() || !std::all_of(name.begin(), name.end(), plain)) {
        report("module", text("\"", name, "\" is no module's name"));
        return nullptr;
    }
    // A missing file goes on to SDL, whose error text then reaches the log.
    if (exists(name) && !isWhole(name)) return nullptr;
    void* handle = SDL_LoadObject(fileOf(name).c_str());
    if (!handle) {
        report("module", text(name, ": ", SDL_GetError()));
        return nullptr;
    }
    return std::unique_ptr<Module>(new Module(handle));
}

Module::~Module() {
    SDL_UnloadObject(handle_);
}

void* Module::function(const char* name) const {
    return SDL_LoadFunction(handle_, name);
}

}  // namespace stage
