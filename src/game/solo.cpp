/*
 * Opens the level named on the command line, shows it in a window and runs it until it reports its
 * end. The exit code is 1 if the level failed or couldn't be opened, otherwise 0.
 */
#include "connect/signals.h"
#include "engine/levelmodule.h"
#include "stage/window.h"

#include <iostream>

/// Plays one level without the menus: ./level level4
int main(int count, char** arguments) {
    const std::string name = count == 2 ? arguments[1] : "";
    stage::Stage stage;
    auto module = LevelModule::open(name);
    if (!module) {
        std::cerr << "Usage: level NAME, with one of";
        for (const auto level : levelsList) std::cerr << ' ' << level;
        std::cerr << '\n';
        return 1;
    }
    const auto window = stage::Window::open(stage, {.title = name});
    if (!window) return 1;
    ILevel& level = module->level();
    bool failed = false;
    for (const char* end : {"level_complete", "level_failed"})
        level.getSignals().addSignalListener(end, [&, end](const std::string&) {
            failed = end == std::string_view("level_failed");
            stage.quit = true;
        });
    stage.root.add(level.getRoot());
    level.startLevel(nullptr, "assets/");
    window->run();
    module = nullptr;  // before its pictures' window
    return failed;
}
