#include "stage/module.h"

#include "stage/log.h"

#include <SDL.h>
#include <algorithm>
#include <filesystem>

namespace stage {

const std::string& applicationFolder() {
    static const std::string folder = std::filesystem::read_symlink("/proc/self/exe").parent_path().string() + "/";
    return folder;
}

std::string inApplicationFolder(const std::string& path) {
    return std::filesystem::path(applicationFolder()) / path;
}

std::unique_ptr<Module> Module::open(const std::string& name) {
    const auto plain = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
    if (name.empty() || !std::all_of(name.begin(), name.end(), plain)) {
        report("module", text("\"", name, "\" is no module's name"));
        return nullptr;
    }
    void* handle = SDL_LoadObject((applicationFolder() + "lib" + name + ".so").c_str());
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
