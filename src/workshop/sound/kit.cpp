/*
 * Supplies the building blocks from which recipes and drums make their sounds, together with the
 * lookups for materials and recipes. Most blocks add to a signal from a given sample on, so that
 * sounds can be layered: strike combines ringing partials with a burst of noise, while bubble and
 * thump are glides with fixed proportions. ticks builds on scatter, and tame changes a finished
 * signal in place.
 */
#include "workshop/sound/kit.h"

#include "workshop/fault.h"

#include <algorithm>

namespace workshop::sound {

namespace {

const std::vector<Material> materials = {
    {"wood", {1, 1.67, 2.43, 3.12, 4.05, 5.3}, 0.09, 0.9, 0.5, 1800},
    {"hollow", {1, 1.35, 1.92, 2.7, 3.36}, 0.2, 0.9, 0.3, 900},
    {"metal", {1, 1.53, 2.31, 2.92, 3.77, 4.83, 6.1, 7.7}, 0.6, 0.5, 0.4, 4200},
    {"stone", {1, 1.83, 2.9, 4.3, 5.9}, 0.035, 0.5, 0.9, 3200},
    {"glass", {1, 2.32, 4.25, 6.63, 9.38}, 0.5, 0.4, 0.25, 6000},
    {"plastic", {1, 1.4, 2.63, 3.7}, 0.03, 0.5, 0.6, 2600},
    {"skin", {1, 1.59, 2.14, 2.3, 2.65, 2.92}, 0.22, 0.8, 0.4, 700},
};

}  // namespace

// A material from the sheet takes precedence over the recipe's natural one.
const Material& Take::material(const char* natural) {
    return dials.has("material") ? dials.oneOf("material", materials) : materialNamed(natural);
}

const Material& materialNamed(const std::string& name) {
    return *std::ranges::find(materials, name, [](const Material& m) { return std::string(m.name); });
}

const Recipe& recipeNamed(const std::string& name) {
    std::vector<std::string> names;
    for (const auto* shelf : {&thingRecipes(), &natureRecipes(), &machineRecipes()}) {
        for (const Recipe& recipe : *shelf) {
            if (recipe.name == name) return recipe;
            names.emplace_back(recipe.name);
        }
    }
    std::ranges::sort(names);
    throw Fault("kit: there is no \"" + name + "\"; known are " + joined(names));
}

void strike(Signal& to, size_t at, const Material& material, double hz, double level, Random& random, double sustain) {
    double share = level;
    for (double partial : material.partials) {
        const double f = hz * partial * random.about(1, 0.01);
        // Fades are given at 500 Hz and scaled from there: metal at 2000 Hz gets 0.6 * (1/4)^0.5 =
        // 0.3 seconds. The clamp keeps extreme frequencies between a click and 8 seconds.
        const double fade = material.fade * sustain * std::pow(500 / f, material.damping);
        ring(to, at, {f, share * random.between(0.7, 1), std::clamp(fade, 0.004, 8.0)});
        share *= 0.75;
    }
    burst(to, at, {material.tickHz, level * material.tick, 0.012}, random);
}

void burst(Signal& to, size_t at, const Burst& b, Random& random) {
    Signal hiss = noise(samples(b.attack + b.fade * 1.2), random);
    // The band is cut out before the shape is laid over it, so the filter can't blur the attack.
    keepBand(hiss, b.hz, b.q);
    pluckShape(hiss, b.attack, b.fade);
    add(to, hiss, at, b.level * 2);
}

void glide(Signal& to, size_t at, const Glide& g) {
    const size_t length = samples(g.seconds);
    const size_t end = std::min(to.size(), at + length);
    // The factor per sample makes the glide even to the ear: halfway from 200 to 400 Hz it's at
    // 283, not 300. Both ends must be above zero.
    const double ratio = std::pow(g.to / g.from, 1 / static_cast<double>(length));
    double hz = g.from, phase = 0;
    for (size_t i = at; i < end; ++i) {
        const double t = static_cast<double>(i - at) / static_cast<double>(length);
        // With an attack of 0 the first branch is never taken, so nothing is divided by zero.
        const double shape = t < g.attack
                                 ? std::sin(std::numbers::pi / 2 * t / g.attack)
                                 : std::pow(std::cos(std::numbers::pi / 2 * (t - g.attack) / (1 - g.attack)), 2);
        const double sway = g.vibrato > 0 ? 1 + g.vibrato * std::sin(turn * g.vibratoHz * t * g.seconds) : 1;
        // Summing up the phase keeps the wave continuous while its frequency changes.
        phase += hz * sway / sampleRate;
        hz *= ratio;
        const double pure = std::sin(turn * phase);
        const double sharp = std::tanh(3 * pure) + 0.4 * std::sin(turn * 2 * phase);
        to[i] += static_cast<float>(g.level * shape * (pure + g.edge * (sharp - pure)));
    }
}

void bubble(Signal& to, size_t at, double hz, double level) {
    // Lasts 28 cycles of its first frequency, 0.05 seconds at 560 Hz; below about 233 Hz the limit
    // of 0.12 applies.
    glide(to, at, {hz, hz * 1.6, std::min(0.12, 28 / hz), level, 0.08});
}

void thump(Signal& to, size_t at, double hz, double level, double fade) {
    glide(to, at, {hz * 1.7, hz, fade, level, 0.03});
}

void tame(Signal& signal) {
    constexpr double highest = 2.5;  // times the middle
    double power = 0;
    for (const float x : signal) power += x * x;
    // The tiny addend keeps silence from dividing zero by zero. Samples at half the limit lose
    // about 8 %, and none gets beyond it.
    const double limit = highest * std::sqrt(power / static_cast<double>(signal.size())) + 1e-9;
    for (float& x : signal) x = static_cast<float>(limit * std::tanh(x / limit));
}

int openScale(int step) {
    constexpr int steps[] = {0, 2, 4, 7, 9};
    // Step 7 is the third note an octave up: 4 + 12 = 16.
    return steps[step % 5] + 12 * (step / 5);
}

Signal ticks(size_t length, double rate, Random& random) {
    Signal out(length);
    scatter(length, rate, random, [&](size_t at) {
        const double size = random.unit();
        // Squaring makes small ticks far more common than large ones, and the sign is drawn
        // separately.
        out[at] += static_cast<float>(random.unit() < 0.5 ? size * size : -size * size) * 8;
    });
    return out;
}

void scatter(size_t length, double rate, Random& random, const std::function<void(size_t at)>& event) {
    // Without this a negative rate would step backwards and the loop would never end.
    if (rate <= 0) return;
    // Exponentially distributed pauses make the events independent of each other; a rate of 5
    // averages 0.2 seconds. Taking the logarithm of 1 - unit turns a draw of 0 into no pause
    // instead of an endless one.
    const auto pause = [&] { return -std::log(1 - random.unit()) / rate * sampleRate; };
    for (double at = pause(); at < static_cast<double>(length); at += pause()) event(static_cast<size_t>(at));
}

}  // namespace workshop::sound
