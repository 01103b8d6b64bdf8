/*
 * Reads the options, opens the window and runs the application in it until the window's loop ends.
 * The exit code is 2 for a wrong option and 1 when no window can be opened.
 */
#include "app/menu/app.h"
#include "app/menu/localpacks.h"
#include "stage/module.h"
#include "stage/window.h"

#include <cstdlib>
#include <iostream>
#include <string_view>

static constexpr const char* usage =
    "Usage: tobrin [--window] [--data FOLDER] [--packs FOLDER] [--cheats]\n"
    "  --window        starts in a window instead of the full screen\n"
    "  --data FOLDER   keeps the player's progress there\n"
    "  --packs FOLDER  fetches levels that aren't installed from there\n"
    "  --cheats        takes the developers' words and keys\n";

static std::string userFolder() {
    // A relative XDG_DATA_HOME is ignored, as the standard for these folders demands. Without HOME
    // the current folder takes its place.
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/') return std::string(data) + "/tobrin";
    const char* home = std::getenv("HOME");
    return std::string(home ? home : ".") + "/.local/share/tobrin";
}

int main(int count, char** arguments) {
    menu::AppOptions options{.dataFolder = userFolder()};
    std::string packs;
    for (int i = 1; i < count; ++i) {
        const std::string_view option = arguments[i];
        if (option == "--window") {
            options.fullScreen = false;
        } else if (option == "--data" && i + 1 < count) {
            options.dataFolder = arguments[++i];
        } else if (option == "--packs" && i + 1 < count) {
            packs = arguments[++i];
        } else if (option == "--cheats") {
            options.cheats = true;
        } else {
            // Also reached by "--data" or "--packs" as the last word, since the folder after it is
            // lacking.
            std::cerr << usage;
            return 2;
        }
    }
    // Waits until all options are read, because a "--data" after "--packs" still changes the
    // folder.
    if (!packs.empty()) options.packs = std::make_unique<menu::LocalPacks>(packs, options.dataFolder + "/packs");

    stage::Stage stage;
    const auto window = stage::Window::open(stage, {.title = "Tobrin",
                                                    .fullScreen = options.fullScreen,
                                                    .icon = stage::inApplicationFolder("assets/menu/icon.webp")});
    if (!window) return 1;
    // Must come after the stage, which App's constructor reaches through Stage::current(). Being
    // declared last, it's also destroyed first, while stage and window still exist.
    menu::App app(std::move(options));
    window->run();
}
