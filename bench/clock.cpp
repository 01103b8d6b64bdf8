// A tick of a busy scene: 1,000 tweens and 500 playing clips, as part of a tick's time.

#include "stage/clip.h"
#include "stage/owner.h"

#include <benchmark/benchmark.h>

using namespace stage;

// The clips share one timeline and, like the tweens, belong to the one owner.
static void busyTick(benchmark::State& state) {
    Clock clock;
    Owner owner(clock);
    const Timeline timeline{.id = "t", .frames = 3000, .rate = 30, .bounds = {}, .parts = {}};
    // Two slots for each tween: the last, i = 999, takes 1998 and 1999.
    std::vector<double> values(2000);
    for (double& value : values) value = 0;
    for (std::size_t i = 0; i < 1000; ++i)
        owner.tween(1e9).to(values[2 * i], 100).to(values[2 * i + 1], -100).style(ease::inOut);
    for (int i = 0; i < 500; ++i) owner.make<Clip>(clock, &timeline)->play();
    for (auto _ : state) clock.advance();
    // kIsRate divides by the elapsed seconds. With 60 ticks a second, 6,000 iterations in one
    // second would give 100.
    state.counters["ticks_that_fit_into_one"] =
        benchmark::Counter(static_cast<double>(state.iterations()) / ticksPerSecond, benchmark::Counter::kIsRate);
}
BENCHMARK(busyTick);

BENCHMARK_MAIN();
