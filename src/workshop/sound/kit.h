#pragma once

#include "workshop/dials.h"
#include "workshop/sound/signal.h"

#include <functional>
#include <string>
#include <vector>

namespace workshop::sound {

struct Material;

/// What a recipe is given to make one sound.
struct Take {
    Dials& dials;
    Random random;
    double tune = 1;     ///< factor of all frequencies
    double period = 0;   ///< seconds after which a loop starts again; 0 for a sound that ends
    double overlap = 0;  ///< seconds that a loop's steady sound goes on after its end

    /// The sound's length from the sheet, or its natural one.
    size_t length(double natural) { return samples(dials.number("length", natural, 0.01, 60) + overlap); }
    /// What the sheet wants it made of.
    const Material& material(const char* natural = "wood");
    /// A frequency in tune; in a loop it has whole cycles.
    double hz(double natural) const {
        const double f = natural * tune;
        return period > 0 ? std::max(1.0, std::round(f * period)) / period : f;
    }
    /// Seconds between strokes, so many a second; a loop has a whole number of them.
    double stroke(double rate) const {
        return period > 0 ? period / std::max(1.0, std::round(rate * period)) : 1 / rate;
    }
};

struct Recipe {
    const char* name;
    Signal (*make)(Take&);
    bool steady = false;  ///< goes on for as long as it's asked to; both ears hear their own
};

const std::vector<Recipe>& thingRecipes();
const std::vector<Recipe>& natureRecipes();
const std::vector<Recipe>& machineRecipes();
const Recipe& recipeNamed(const std::string& name);

// What the recipes are made of.

/// How a struck body sounds.
struct Material {
    const char* name;
    std::vector<double> partials;
    double fade;     ///< seconds, at 500 Hz
    double damping;  ///< how much faster high partials die away
    double tick;     ///< the noise of the contact
    double tickHz;
};
const Material& materialNamed(const std::string& name);
void strike(Signal& to, size_t at, const Material& material, double hz, double level, Random& random,
            double sustain = 1);

/// A short noise around a frequency.
struct Burst {
    double hz = 1000, level = 1, fade = 0.05;
    double attack = 0.001, q = 0.8;
};
void burst(Signal& to, size_t at, const Burst& burst, Random& random);

/// A tone that glides from one frequency to another.
struct Glide {
    double from = 440, to = 440, seconds = 0.1, level = 1;
    double attack = 0.1;  ///< part of its length; the rest fades
    double edge = 0;      ///< 0 a pure tone, 1 a sharp one
    double vibratoHz = 0, vibrato = 0;
};
void glide(Signal& to, size_t at, const Glide& glide);
void bubble(Signal& to, size_t at, double hz, double level);
void thump(Signal& to, size_t at, double hz, double level, double fade);

/// Rounds off single spikes, which would sound like a faulty speaker.
void tame(Signal& signal);

/// Semitones up to a step, from 0, of a scale without half tones, in which all notes go together.
int openScale(int step);

/// Thin random ticks, so many a second: crackle, rustle, drops.
Signal ticks(size_t length, double rate, Random& random);
/// Calls `event` at random places, so many times a second.
void scatter(size_t length, double rate, Random& random, const std::function<void(size_t at)>& event);

}  // namespace workshop::sound
