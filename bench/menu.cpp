#include "app/menu/app.h"
#include "app/menu/screens/screenmainmenu.h"
#include "app/menu/settings/panelsettings.h"
#include "stage/player.h"

#include <benchmark/benchmark.h>

#include <filesystem>

/// A frame of the main menu with the game's own pictures, all but the graphics card's part. Argument 1: with the
/// settings open.
static void menuFrame(benchmark::State& state) {
    const std::string data = std::filesystem::temp_directory_path() / "tobrin_bench";
    stage::Stage stage;
    stage::Player player(stage);
    menu::App app({.dataFolder = data, .fullScreen = false});
    player.waitFor([&] { return app.screenMainMenu && app.screenMainMenu->is("show"); }, 30, "the main menu");
    if (state.range(0)) player.key(27);
    player.run(2);
    double x = 0;
    for (auto _ : state) {
        stage.pointerMoved(0, {x = x < stage::designWidth ? x + 10 : 0, 500});
        stage.tick();
        stage.painter.paint(stage.root, 1920, 1080, {0, 0, 1920, 1080});
    }
    state.counters["draws"] = stage.painter.statistics().draws;
    std::filesystem::remove_all(data);
}
BENCHMARK(menuFrame)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

BENCHMARK_MAIN();
