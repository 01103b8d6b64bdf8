/*
 * Basic work on mono signals: filtering, mixing, decaying sines and envelopes, mostly done in
 * place on the caller's samples. The filter helpers start from a silent Filter on each call, so a
 * signal cut into pieces would not come out as it does whole.
 */
#include "workshop/sound/signal.h"

#include <algorithm>
#include <array>

namespace workshop::sound {

namespace {

constexpr double silence = 1e-4;
constexpr size_t lanes = 8;  // neighbouring samples that are turned together

}  // namespace

// Touches the coefficients but not the state, so a running filter can be moved without a restart.
// The clamp keeps the tangent away from half the sample rate, where it has no finite value.
void Filter::set(double hz, double q) {
    const double g = std::tan(std::numbers::pi * std::clamp(hz, 5.0, 0.48 * sampleRate) / sampleRate);
    const double k = 1 / q;
    const double a1 = 1 / (1 + g * (g + k));
    damping_ = static_cast<float>(k);
    a1_ = static_cast<float>(a1);
    a2_ = static_cast<float>(g * a1);
    a3_ = static_cast<float>(g * g * a1);
}

void lowCut(Signal& signal, double hz) {
    Filter filter(hz);
    for (float& x : signal) x = filter.high(x);
}

void highCut(Signal& signal, double hz) {
    Filter filter(hz);
    for (float& x : signal) x = filter.low(x);
}

void keepBand(Signal& signal, double hz, double q) {
    Filter filter(hz, q);
    for (float& x : signal) x = filter.band(x);
}

Signal noise(size_t length, Random& random) {
    Signal out(length);
    for (float& x : out) x = static_cast<float>(random.about(0, 1));
    return out;
}

void scale(Signal& signal, double gain) {
    for (float& x : signal) x *= static_cast<float>(gain);
}

void add(Signal& to, const Signal& part, size_t at, double gain, bool loop) {
    const auto g = static_cast<float>(gain);
    // Copies in runs up to the end of the target. Six samples added at 8 to a loop of 10 go to 8
    // and 9, then to 0 through 3; without the loop the last four are lost.
    for (size_t i = 0; i < part.size();) {
        if (loop && !to.empty()) at %= to.size();
        if (at >= to.size()) return;
        const size_t count = std::min(part.size() - i, to.size() - at);
        for (size_t k = 0; k < count; ++k) to[at + k] += g * part[i + k];
        i += count;
        at += count;
    }
}

void ring(Signal& to, size_t at, const Ring& r) {
    if (at >= to.size() || r.hz >= 0.45 * sampleRate || r.level == 0) return;
    const double decay = std::pow(1e-3, 1 / (r.fade * sampleRate));
    const double angle = turn * r.hz / sampleRate;
    std::array<float, lanes> re{}, im{};
    for (size_t i = 0; i < lanes; ++i) {
        const double a = turn * r.phase + angle * static_cast<double>(i);
        const double level = r.level * std::pow(decay, i);
        re[i] = static_cast<float>(level * std::cos(a));
        im[i] = static_cast<float>(level * std::sin(a));
    }
    // One step turns each lane by eight samples and applies eight samples of decay, so no sine is
    // computed per sample.
    const auto c = static_cast<float>(std::pow(decay, lanes) * std::cos(angle * lanes));
    const auto s = static_cast<float>(std::pow(decay, lanes) * std::sin(angle * lanes));
    // The time until the level falls to 1e-4: for a level of 1 that is 80 dB, or 4/3 of `fade`.
    // Softer rings end sooner, and one at or below 1e-4 writes nothing.
    const double audible = r.fade / 3 * std::log10(std::max(std::abs(r.level) / silence, 1.0));
    const size_t end = std::min(to.size(), at + samples(audible));
    for (; at + lanes <= end; at += lanes) {
        float* out = to.data() + at;
        for (size_t i = 0; i < lanes; ++i) {
            out[i] += im[i];
            const float turned = re[i] * c - im[i] * s;
            im[i] = re[i] * s + im[i] * c;
            re[i] = turned;
        }
    }
}

void pluckShape(Signal& signal, double attack, double fade) {
    const double decay = std::pow(1e-3, 1 / (fade * sampleRate));
    const double rise = std::max(1.0, attack * sampleRate);
    double level = 1;
    for (size_t i = 0; i < signal.size(); ++i) {
        signal[i] *= static_cast<float>(level * std::min(1.0, static_cast<double>(i) / rise));
        // The decay waits for the end of the rise, so a long attack doesn't cost level.
        if (static_cast<double>(i) >= rise) level *= decay;
    }
}

void fadeEnds(Signal& signal, double in, double out) {
    const size_t rise = std::min(samples(in), signal.size());
    const size_t fall = std::min(samples(out), signal.size());
    // With a rise of 0 the loop doesn't run, so nothing is divided by zero. Otherwise the first
    // sample becomes exactly 0, as does the last one below.
    for (size_t i = 0; i < rise; ++i) signal[i] *= static_cast<float>(i) / static_cast<float>(rise);
    for (size_t i = 0; i < fall; ++i) signal[signal.size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(fall);
}

double peak(const Signal& signal) {
    float most = 0;
    for (float x : signal) most = std::max(most, std::abs(x));
    return most;
}

}  // namespace workshop::sound
