/*
 * Fills a ten-second stereo sound with made-up samples, plays it in a number of voices, and
 * measures how long the mixer takes for blocks of 1,024 frames.
 */
#include "stage/mixer.h"

#include <benchmark/benchmark.h>

#include <array>
#include <chrono>
#include <memory>

using namespace stage;

// Share of the device's time that mixing takes: `load` 1 would be all of it. The second number is the sounds' rate.
static void mixVoices(benchmark::State& state) {
    constexpr int frames = 1024;
    auto sound = std::make_shared<Sound>();
    sound->rate = static_cast<int>(state.range(1));
    sound->length = 10 * sound->rate;
    // Two samples for each frame, between 0 and 2999. The index has 64 bits because the product
    // passes 32: at 48,000 it reaches about 960,000 * 7919.
    for (std::int64_t i = 0; i < 2 * sound->length; ++i)
        sound->samples.push_back(static_cast<std::int16_t>(i * 7919 % 3000));
    sound->ready = sound->length;

    Mixer mixer;
    for (int i = 0; i < state.range(0); ++i) mixer.play(sound, 100 * i, -1, 0.3);
    std::array<float, 2 * frames> stereo;
    std::chrono::duration<double> spent{};
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        mixer.mix(stereo.data(), frames);
        spent += std::chrono::steady_clock::now() - start;
    }
    // A block lasts 1024 / 44100 s, about 23.2 ms; if mixing one takes 0.232 ms, the load is 0.01.
    state.counters["load"] = spent.count() / (static_cast<double>(state.iterations()) * frames / 44100);
}
BENCHMARK(mixVoices)->ArgsProduct({{0, 64, 256}, {44100, 48000, 22050}});

BENCHMARK_MAIN();
