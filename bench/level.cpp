#include "../tests/game/proof_files.h"
#include "connect/signals.h"
#include "engine/levelmodule.h"
#include "stage/stage.h"

#include <benchmark/benchmark.h>

#include <chrono>
#include <fstream>

static std::unique_ptr<LevelModule> start(stage::Stage& stage) {
    auto host = LevelModule::open(stage::Module::open("level_proof"));
    stage.root.add(host->level().getRoot());
    host->level().startLevel(nullptr, "assets/");
    return host;
}

static bool plays(const LevelModule& host) {
    return host.level().getSignals().getState("gameplay_phase") == "game";
}

static double memory() {
    long pages = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> pages >> resident;
    return static_cast<double>(resident) * 4096;
}

static void tick(benchmark::State& state) {
    stage::Stage stage;
    const auto host = start(stage);
    while (!plays(*host)) stage.tick();
    for (auto _ : state) stage.tick();
}
BENCHMARK(tick)->Unit(benchmark::kMicrosecond);

/// A whole start with its prescribed pauses, as fast as the machine can, and the end. "grown" is the memory that each
/// of them has left behind.
static void startAndEnd(benchmark::State& state) {
    stage::Stage stage;
    const auto once = [&] {
        const auto host = start(stage);
        while (!plays(*host)) stage.tick();
    };
    for (int i = 0; i < 10; ++i) once();
    const double before = memory();
    for (auto _ : state) once();
    state.counters["grown"] = (memory() - before) / static_cast<double>(state.iterations());
}
BENCHMARK(startAndEnd)->Unit(benchmark::kMillisecond)->Iterations(1000);

int main(int count, char** arguments) {
    makeProofFiles();
    benchmark::Initialize(&count, arguments);
    benchmark::RunSpecifiedBenchmarks();
}
