#pragma once

#include "workshop/random.h"

#include <cmath>
#include <cstddef>
#include <numbers>
#include <vector>

namespace workshop::sound {

constexpr double sampleRate = 44100;
constexpr double turn = 2 * std::numbers::pi;

using Signal = std::vector<float>;

struct Audio {
    Signal left, right;
    bool loop = false;  ///< the end runs on into the beginning

    size_t size() const { return left.size(); }
};

inline size_t samples(double seconds) {
    return static_cast<size_t>(std::lround(seconds * sampleRate));
}
inline double seconds(const Signal& signal) {
    return static_cast<double>(signal.size()) / sampleRate;
}
inline double decibels(double db) {
    return std::pow(10.0, db / 20);
}
inline double semitones(double steps) {
    return std::exp2(steps / 12);
}

/// Two poles that can be moved while it works.
class Filter {
public:
    Filter() = default;
    Filter(double hz, double q = 0.7) { set(hz, q); }
    void set(double hz, double q = 0.7);
    float low(float x) { return step(x), low_; }
    float band(float x) { return step(x), band_ * damping_; }  ///< as loud as the input in its middle
    float high(float x) { return step(x), x - damping_ * band_ - low_; }
    /// Lifts everything above its frequency.
    float shelf(float x, float gain) {
        return step(x), gain * gain * x + damping_ * (1 - gain) * gain * band_ + (1 - gain * gain) * low_;
    }

private:
    void step(float x) {
        const float v3 = x - second_;
        band_ = a1_ * first_ + a2_ * v3;
        low_ = second_ + a2_ * first_ + a3_ * v3;
        first_ = 2 * band_ - first_;
        second_ = 2 * low_ - second_;
    }
    float a1_ = 0, a2_ = 0, a3_ = 0, damping_ = 1;
    float first_ = 0, second_ = 0, band_ = 0, low_ = 0;
};

void lowCut(Signal& signal, double hz);
void highCut(Signal& signal, double hz);
void keepBand(Signal& signal, double hz, double q);

/// A value that wanders between -1 and 1, about `hz` times a second.
class Wander {
public:
    Wander(Random& random, double hz) : random_(random), step_(hz / sampleRate), to_(random.about(0, 1)) {}
    double next() {
        at_ += step_;
        if (at_ >= 1) at_ -= 1, from_ = to_, to_ = random_.about(0, 1);
        return from_ + (to_ - from_) * at_ * at_ * (3 - 2 * at_);
    }

private:
    Random& random_;
    double step_, at_ = 0, from_ = 0, to_;
};

Signal noise(size_t length, Random& random);
void scale(Signal& signal, double gain);
/// Adds a part from a place on; what reaches over the end is lost, or comes in at the beginning of a loop.
void add(Signal& to, const Signal& part, size_t at, double gain, bool loop = false);

/// A sine that starts at once and dies away by 60 dB in `fade` seconds: the atom of all struck and plucked sounds.
struct Ring {
    double hz = 440, level = 1, fade = 1;
    double phase = 0;  ///< in turns
};
void ring(Signal& to, size_t at, const Ring& ring);

/// Rises in `attack` seconds and dies away by 60 dB in `fade`.
void pluckShape(Signal& signal, double attack, double fade);
/// Straight fades at both ends, in seconds.
void fadeEnds(Signal& signal, double in, double out);
double peak(const Signal& signal);

}  // namespace workshop::sound
