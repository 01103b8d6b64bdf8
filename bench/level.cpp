// The levels that have been built, on their real files: "frame" is the game's own work, its ticks and its painter;
// "window" has the calls to a graphics driver that does nothing, too. With GALLIUM_NOOP=0 that's a machine without a
// graphics card.
#include "connect/signals.h"
#include "engine/levelmodule.h"
#include "stage/painter.h"
#include "stage/window.h"

#include <benchmark/benchmark.h>
#include <malloc.h>

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>

namespace {

constexpr int levelChanges = 20;
constexpr double megabyte = 1 << 20;
const LevelData hosted{.runType = "app"};

std::vector<std::string> builtLevels() {
    std::vector<std::string> built;
    for (const auto level : levelsList)
        if (std::filesystem::exists(stage::applicationFolder() + "lib" + std::string(level) + ".so"))
            built.emplace_back(level);
    return built;
}

/// Of this thread's processor: other programs don't count.
double milliseconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return 1e3 * static_cast<double>(time.tv_sec) + 1e-6 * static_cast<double>(time.tv_nsec);
}

struct Show {
    stage::Stage stage;
    std::unique_ptr<stage::Window> window;
    std::unique_ptr<LevelModule> level;

    explicit Show(bool sees) {
        if (sees) window = stage::Window::open(stage, {.title = "", .hidden = true, .sound = false});
    }
    double frame() {
        const double start = milliseconds();
        stage.tick();
        if (window)
            window->paint();
        else
            stage.painter.paint(stage.root, 1920, 1080, {0, 0, 1920, 1080});
        return milliseconds() - start;
    }
    /// Returns the slowest frame until the scene is there.
    double start(const std::string& name) {
        level = LevelModule::open(name);
        stage.root.add(level->level().getRoot());
        level->level().startLevel(&hosted, "assets/");
        double slowest = 0;
        while (level->level().getSignals().getState("level_phase") != "game") slowest = std::max(slowest, frame());
        return slowest;
    }
};

void playedFrame(benchmark::State& state, const std::string& name, bool sees) {
    Show show(sees);
    const double slowestAtStart = show.start(name);
    double slowest = 0;
    for ([[maybe_unused]] auto _ : state) {
        const double time = show.frame();
        slowest = std::max(slowest, time);
        state.SetIterationTime(time / 1000);
    }
    state.counters["draws"] = show.stage.painter.statistics().draws;
    state.counters["quads"] = show.stage.painter.statistics().quads;
    state.counters["slowest_ms"] = slowest;
    state.counters["slowest_at_start_ms"] = slowestAtStart;
}

/// What the game holds after many changes of level, and how much of it is in use.
void memoryOverLevelChanges(benchmark::State& state) {
    const auto levels = builtLevels();
    Show show(false);  // what a graphics driver holds is its own affair
    for (auto _ : state)
        for (int i = 0; i < levelChanges; ++i) {
            show.start(levels[static_cast<std::size_t>(i) % levels.size()]);
            show.level = nullptr;
            show.frame();
        }
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    const struct mallinfo2 memory = mallinfo2();
    state.counters["textures_MB"] = static_cast<double>(stage::Texture::bytes()) / megabyte;
    state.counters["held_MB"] = static_cast<double>(resident) * 4096 / megabyte;
    state.counters["in_use_MB"] = static_cast<double>(memory.uordblks + memory.hblkhd) / megabyte;
}

}  // namespace

int main(int count, char** arguments) {
    setenv("GALLIUM_NOOP", "1", 0);
    benchmark::Initialize(&count, arguments);
    // First: the idle driver keeps the windows' pictures.
    benchmark::RegisterBenchmark("levelChanges", memoryOverLevelChanges)->Unit(benchmark::kSecond)->Iterations(1);
    for (const bool sees : {false, true})
        for (const std::string& level : builtLevels())
            benchmark::RegisterBenchmark(((sees ? "window/" : "frame/") + level).c_str(), playedFrame, level, sees)
                ->UseManualTime()
                ->Unit(benchmark::kMillisecond);
    benchmark::RunSpecifiedBenchmarks();
}
