/*
 * Synthesises notes and mixes them into a stereo track. Instrument::named looks a name up in four
 * tables and wraps the entry in the player class that belongs to the table. Players keep a
 * reference to their entry, which holds because the tables are constants that last as long as the
 * program. A call of play builds the note in its own buffer, shapes it and adds it to the track.
 * Struck notes are sums of ringing partials, choirs read long waves that are made once and kept,
 * soloists step through tables of a single cycle, and drums call a function from their table.
 */
#include "workshop/sound/instrument.h"

#include "workshop/dials.h"
#include "workshop/fault.h"
#include "workshop/sound/kit.h"

#include <algorithm>
#include <array>
#include <complex>
#include <map>
#include <vector>

namespace workshop::sound {

namespace {

double frequency(double pitch) {
    return 440 * semitones(pitch - 69);
}

// Pans along a quarter circle, so that the squares of both gains add up to the same sum wherever
// the note stands. In the middle both factors are about 1; at pan -1 the left one is 1.414 and the
// right one 0. A negative start is moved to 0.
void addPanned(Audio& track, const Signal& note, double at, double gain, double pan) {
    const size_t place = samples(std::max(0.0, at));
    add(track.left, note, place, gain * std::cos(turn / 8 * (1 + pan)) * 1.414, true);
    add(track.right, note, place, gain * std::sin(turn / 8 * (1 + pan)) * 1.414, true);
}

// ---- Struck and plucked: partials that ring on their own.

struct Struck {
    const char* name;
    std::vector<std::array<double, 3>> bars;  ///< {ratio, level, part of the fade}; none for a string
    double fade;                              ///< seconds at middle C
    double soft;                              ///< how much each further partial of a string is weaker
    double touch;                             ///< where the string is touched, as a part of its length
    double stiff;                             ///< how much its partials are too high
    double attack;                            ///< seconds
    double knock, knockHz;                    ///< the noise of finger, felt or stick
    double damper;                            ///< seconds in which a note that is let go of falls silent; 0: rings on
};

const std::vector<Struck> struckOnes = {
    {"harp", {}, 2.8, 0.1, 0.23, 0.00002, 0.002, 0.05, 1200, 0},
    {"guitar", {}, 2.0, 0.1, 0.19, 0.00005, 0.001, 0.09, 900, 0.25},
    {"bass", {}, 2.4, 0.4, 0.25, 0.00002, 0.006, 0.06, 350, 0.12},
    {"felt_piano", {}, 4.2, 0.24, 0.13, 0.0002, 0.006, 0.10, 420, 0.3},
    {"dulcimer", {}, 1.9, 0.07, 0.15, 0.00008, 0.0007, 0.10, 2600, 0},
    {"kalimba",
     {{1, 1, 1}, {2.02, 0.05, 0.5}, {5.42, 0.13, 0.13}, {9.1, 0.04, 0.05}},
     1.5,
     0,
     0,
     0,
     0.002,
     0.14,
     1500,
     0},
    {"marimba", {{1, 1, 1}, {3.93, 0.16, 0.3}, {9.6, 0.05, 0.1}}, 0.75, 0, 0, 0, 0.002, 0.15, 700, 0},
    {"music_box",
     {{1, 1, 1}, {2.0, 0.12, 0.7}, {2.76, 0.12, 0.4}, {5.4, 0.10, 0.2}, {8.9, 0.03, 0.1}},
     1.9,
     0,
     0,
     0,
     0.001,
     0.04,
     4200,
     0},
    {"glass", {{1, 1, 1}, {2.32, 0.16, 0.7}, {4.25, 0.07, 0.4}, {6.63, 0.03, 0.2}}, 3.4, 0, 0, 0, 0.012, 0.01, 3000, 0},
    {"electric_piano",
     {{1, 1, 1}, {2, 0.2, 0.6}, {3, 0.06, 0.4}, {7.1, 0.05, 0.05}, {14.1, 0.03, 0.03}},
     3.2,
     0,
     0,
     0,
     0.003,
     0.04,
     600,
     0.2},
};

class StruckInstrument : public Instrument {
public:
    explicit StruckInstrument(const Struck& kind) : kind_(kind) {}

    void play(Audio& track, double at, const Tone& tone, Random& random) override {
        // A slight random detuning keeps repeated notes from being identical.
        const double hz = frequency(tone.pitch) * semitones(random.about(0, 0.03));
        // Higher notes die away sooner: an octave above middle C the factor is 0.5 to the power of
        // 0.55, about 0.68, so a harp's 2.8 seconds become 1.9.
        const double fade = kind_.fade * std::pow(262 / hz, 0.55);
        // With a damper the note ends soon after it's let go of, but not later than its natural
        // fade. A guitar's middle C held for 0.5 seconds lasts 0.75; a harp ignores the held time.
        const double last = kind_.damper > 0 ? std::min(fade, tone.seconds + kind_.damper) : fade;
        Signal note(samples(last));
        if (kind_.bars.empty()) {
            // A soft touch moves fewer partials. Two strings a little apart live longer than one.
            const double dull = kind_.soft * (1.5 - 0.8 * tone.strength) * std::pow(hz / 262, 0.3);
            for (int k = 1; k <= 24 && k * hz < 9000; ++k) {
                // A partial with a node at the point of touch isn't excited. The bass is touched
                // at 0.25, so for its fourth partial the sine is practically 0 and the next line
                // skips it. The exponential weakens high partials further, the more so the softer
                // the touch.
                const double level = std::sin(std::numbers::pi * k * kind_.touch) / k * std::exp(-dull * (k - 1));
                if (std::abs(level) < 1e-3) continue;
                // Stiffness pushes partials up with the square of their number: for the felt
                // piano, the tenth is sqrt(1 + 0.0002 * 100), or 1 % too high. Each further
                // partial also fades faster.
                const double f = hz * k * std::sqrt(1 + kind_.stiff * k * k), part = fade / (1 + 0.28 * (k - 1));
                ring(note, 0, {f, level * 0.65, part * 0.6});
                // The second string starts weaker but has twice the fade, so it carries the tail.
                // At 262 Hz it lies about 0.28 Hz higher, which makes a slow beat of some 3.6
                // seconds.
                if (k < 9) ring(note, 0, {f * 1.0006 + 0.12, level * 0.35, part * 1.2});
            }
        } else {
            for (const auto& [ratio, level, part] : kind_.bars) {
                // Strength changes the overtones but not the fundamental. At 0.6, the default of
                // Tone, they have just the levels of the table.
                const double hard = ratio > 1.5 ? 0.4 + tone.strength : 1;
                ring(note, 0, {hz * ratio, level * hard * 0.6, fade * part});
            }
        }
        if (kind_.knock > 0) burst(note, 0, {kind_.knockHz, kind_.knock * tone.strength, 0.035, 0.001, 0.6}, random);
        // The fade at the end takes at most half of the note, so that a long damper can't swallow
        // a very short one. Notes without a damper still get 0.05 seconds, which avoids a click
        // where the buffer stops.
        fadeEnds(note, kind_.attack, kind_.damper > 0 ? std::min(kind_.damper, last / 2) : 0.05);
        // Strength is squared for loudness: half the strength gives a quarter of the gain.
        addPanned(track, note, at, tone.strength * tone.strength, tone.pan);
    }

private:
    const Struck& kind_;
};

// ---- Many players at once: a long wave whose partials are smeared, so that it never beats the same way.

struct Choir {
    const char* name;
    double soft;    ///< how fast the partials become weaker
    double cover;   ///< Hz above which they're taken away
    double spread;  ///< cents between the players
    double attack, release;
    std::vector<std::array<double, 3>> mouths;  ///< {Hz, level, width in Hz} that the body lifts
};

const std::vector<Choir> choirs = {
    {"pad", 1.35, 2600, 22, 1.3, 2.0, {}},
    {"warm_pad", 1.2, 1300, 30, 1.6, 2.4, {{420, 1.5, 200}}},
    {"glass_pad", 0.8, 5000, 9, 1.8, 2.6, {{2100, 2, 700}}},
    {"strings", 1.05, 3200, 24, 0.5, 0.9, {{480, 1.2, 160}, {1150, 1, 350}, {2600, 0.8, 700}}},
    {"cello", 1.0, 1900, 9, 0.22, 0.5, {{250, 1.5, 90}, {560, 1.4, 160}, {1300, 0.7, 400}}},
    {"choir", 1.0, 2600, 28, 0.7, 1.3, {{370, 4, 110}, {820, 2.6, 150}, {2500, 0.8, 400}}},
    {"drone", 1.1, 620, 14, 2.5, 3.0, {{180, 1, 90}}},
    {"dark", 0.9, 480, 45, 1.0, 2.2, {}},
    {"low_brass", 0.75, 1300, 12, 0.18, 0.5, {{420, 1.2, 220}}},
};

// A power of two, as transform needs it.
constexpr size_t waveLength = 1 << 17;
constexpr int zoneWidth = 4;  // semitones that share a wave

/// Turns partials into a wave.
void transform(std::vector<std::complex<float>>& a) {
    const size_t n = a.size();
    // Puts the entries in bit-reversed order, which the passes below expect. j counts upwards with
    // its bits mirrored: for eight entries it runs 4, 2, 6 and so on. The test i < j swaps a pair
    // once instead of swapping it back later.
    for (size_t i = 1, j = 0; i < n; ++i) {
        size_t bit = n >> 1;
        for (; j & bit; bit >>= 1) j ^= bit;
        j ^= bit;
        if (i < j) std::swap(a[i], a[j]);
    }
    std::vector<std::complex<float>> turns(n / 2);
    for (size_t i = 0; i < n / 2; ++i) {
        turns[i] = std::polar(1.0F, static_cast<float>(turn * static_cast<double>(i) / static_cast<double>(n)));
    }
    // Merges pairs of finished blocks into blocks twice as long. One table of turns serves all
    // passes, because shorter blocks take it in larger steps.
    for (size_t half = 1; half < n; half *= 2) {
        const size_t step = n / (2 * half);
        for (size_t i = 0; i < n; i += 2 * half) {
            for (size_t k = 0; k < half; ++k) {
                const std::complex<float> w = turns[k * step], b = a[i + k + half];
                const std::complex<float> v(w.real() * b.real() - w.imag() * b.imag(),
                                            w.real() * b.imag() + w.imag() * b.real());
                a[i + k + half] = a[i + k] - v;
                a[i + k] += v;
            }
        }
    }
}

class ChoirInstrument : public Instrument {
public:
    explicit ChoirInstrument(const Choir& kind) : kind_(kind) {}

    void play(Audio& track, double at, const Tone& tone, Random& random) override {
        // Picks the nearest zone, so that a wave is shifted by two semitones at most. Pitch 61
        // reads the wave of 60 a little faster, pitch 62 the wave of 64 a little slower.
        const int zone = static_cast<int>(std::lround(tone.pitch / zoneWidth));
        const Signal& wave = waveOf(zone);
        const double speed = semitones(tone.pitch - zone * zoneWidth);
        // Keeps the rise within 60 % of the held time, so it's complete before the release begins.
        // A pad's 1.3 seconds become 0.6 for a note of one second.
        const double attack = std::min(kind_.attack, tone.seconds * 0.6);
        Audio note;
        const size_t length = samples(tone.seconds + kind_.release);
        note.left.resize(length), note.right.resize(length);
        // Each ear listens to another place of the same long wave.
        double left = random.unit() * waveLength, right = left + waveLength * 0.37;
        const auto read = [&](double& place) {
            // Wraps before reading, because the right ear may start beyond the end of the wave.
            // The step between samples is small, so one subtraction is enough.
            if (place >= waveLength) place -= waveLength;
            const auto whole = static_cast<size_t>(place);
            const auto part = static_cast<float>(place - static_cast<double>(whole));
            const float a = wave[whole], b = wave[(whole + 1) % waveLength];
            place += speed;
            return a + part * (b - a);
        };
        // Both slopes are a quarter of a sine: the rise ends at full level, and the fall reaches
        // zero where the buffer ends.
        const double rise = turn / 4 / (attack * sampleRate), fall = turn / 4 / (kind_.release * sampleRate);
        const size_t risen = samples(attack), falls = samples(tone.seconds);
        for (size_t i = 0; i < length; ++i) {
            double level = 1;
            if (i < risen) level = std::sin(rise * static_cast<double>(i));
            if (i >= falls) level *= std::cos(fall * static_cast<double>(i - falls));
            note.left[i] = static_cast<float>(level) * read(left);
            note.right[i] = static_cast<float>(level) * read(right);
        }
        const size_t place = samples(std::max(0.0, at));
        // Panning here only turns down the far side. At pan 0.5 the left gets half and the right
        // stays as it was, unlike in addPanned.
        add(track.left, note.left, place, tone.strength * std::min(1.0, 1 - tone.pan), true);
        add(track.right, note.right, place, tone.strength * std::min(1.0, 1 + tone.pan), true);
    }

private:
    // Makes the wave of a zone at the first request and keeps it. References stay valid when other
    // zones are added, since a std::map doesn't move its elements. The wave holds whole cycles of
    // all its frequencies, so it can be read round and round without a seam.
    const Signal& waveOf(int zone) {
        Signal& wave = waves_[zone];
        if (!wave.empty()) return wave;
        const double hz = frequency(zone * zoneWidth);
        constexpr double slot = sampleRate / waveLength;
        std::vector<std::complex<float>> spectrum(waveLength);
        // The seed depends on the zone alone, so a zone's wave doesn't depend on the order in
        // which notes are played.
        Random random(static_cast<std::uint64_t>(zone) + 77);
        double power = 0;
        for (int k = 1; k * hz < std::min(16000.0, kind_.cover * 6); ++k) {
            const double f = k * hz;
            // Partials weaken by a power of their number. The cover halves them at its own
            // frequency and leaves a ninth at twice that.
            double level = std::pow(k, -kind_.soft) / (1 + std::pow(f / kind_.cover, 3));
            double lift = kind_.mouths.empty() ? 1 : 0.35;
            for (const auto& [middle, gain, width] : kind_.mouths)
                lift += gain / (1 + std::pow((f - middle) / width, 2));
            level *= lift;
            // The smear is an interval, so it widens with the frequency: the pad's 22 cents are
            // about 13 Hz at 1000 Hz. It's never narrower than one slot, or a low partial could
            // fall between two slots.
            const double width = std::max(slot, f * (semitones(kind_.spread / 100) - 1));
            const int reach = static_cast<int>(width * 2.5 / slot) + 1;
            for (int i = -reach; i <= reach; ++i) {
                const auto place = static_cast<long>(f / slot) + i;
                if (place < 1 || place >= static_cast<long>(waveLength / 2)) continue;
                const double away = (static_cast<double>(place) * slot - f) / width;
                // The bell shape is cut off at about 2.5 widths, where it's down to 0.2 %.
                // Dividing by the root of the width keeps a partial's power the same however many
                // slots it's spread over.
                const double part = level * std::exp(-away * away) / std::sqrt(width);
                // A random phase for each slot is what turns the smear into many players instead
                // of one pulse.
                spectrum[static_cast<size_t>(place)] +=
                    std::polar(static_cast<float>(part), static_cast<float>(turn * random.unit()));
                power += part * part;
            }
        }
        transform(spectrum);
        const auto norm = static_cast<float>(0.25 / std::sqrt(power));
        // Only the lower half of the spectrum is filled, and taking the real part gives a proper
        // signal from it. With this norm its effective level is around 0.18 in all zones, whatever
        // the partials.
        for (const auto& value : spectrum) wave.push_back(value.real() * norm);
        return wave;
    }

    const Choir& kind_;
    std::map<int, Signal> waves_;
};

// ---- One player who holds a note: breath or bow, a swaying pitch, slurs.

struct Soloist {
    const char* name;
    std::vector<double> partials;  ///< levels of a strong note
    double breath;
    double vibratoHz, vibrato;  ///< in semitones
    double attack, release;
    double slur;  ///< seconds from one pitch to the next
};

const std::vector<Soloist> soloists = {
    {"flute", {1, 0.35, 0.18, 0.05, 0.02}, 0.05, 4.8, 0.16, 0.07, 0.16, 0.05},
    {"whistle", {1, 0.1, 0.05, 0.01}, 0.035, 5.2, 0.14, 0.05, 0.12, 0.06},
    {"clarinet", {1, 0.05, 0.5, 0.06, 0.25, 0.05, 0.1, 0.02}, 0.015, 4.6, 0.08, 0.06, 0.12, 0.04},
    {"reed", {1, 0.7, 0.55, 0.42, 0.25, 0.15, 0.1, 0.05}, 0.03, 4.4, 0.2, 0.09, 0.18, 0.09},
    {"fiddle", {1, 0.6, 0.45, 0.28, 0.24, 0.14, 0.1, 0.08, 0.05}, 0.02, 5.4, 0.2, 0.1, 0.2, 0.05},
    {"theremin", {1, 0.14, 0.05, 0.01}, 0.0, 5.6, 0.3, 0.12, 0.25, 0.16},
    {"lantern", {1, 0.0, 0.3, 0.0, 0.1, 0.0, 0.04}, 0.0, 4.0, 0.07, 0.03, 0.3, 0.03},
};

constexpr size_t cycle = 2048;

class SoloInstrument : public Instrument {
public:
    // The tables have one entry more than a cycle, equal to the first, so that play can blend with
    // whole + 1 without wrapping. In the soft table partials lose a further factor of 0.45 each:
    // the third keeps 0.2 of its level.
    explicit SoloInstrument(const Soloist& kind) : kind_(kind), loud_(cycle + 1), soft_(cycle + 1) {
        for (size_t i = 0; i <= cycle; ++i) {
            for (size_t k = 0; k < kind.partials.size(); ++k) {
                const double angle = turn * static_cast<double>((k + 1) * i) / cycle;
                loud_[i] += static_cast<float>(kind.partials[k] * std::sin(angle));
                soft_[i] += static_cast<float>(kind.partials[k] * std::pow(0.45, k) * std::sin(angle));
            }
        }
    }

    void play(Audio& track, double at, const Tone& tone, Random& random) override {
        Signal note(samples(tone.seconds + kind_.release));
        const double hz = frequency(tone.pitch);
        // Slurred notes speak faster. Otherwise strength shortens the attack, from 1.3 times the
        // table's value down to 0.8 times at full strength.
        const double attack = tone.from > 0 ? kind_.attack * 0.6 : kind_.attack * (1.3 - 0.5 * tone.strength);
        // A slurred note starts up to two semitones away on the side it comes from; a fresh one is
        // scooped from a quarter semitone below.
        const double slur = tone.from > 0 ? std::clamp(tone.from - tone.pitch, -2.0, 2.0) : -0.25;
        Filter air(hz * 1.5, 1.2);
        Wander sway(random, 3);
        double place = random.unit() * cycle, step = 0, level = 0;
        for (size_t i = 0; i < note.size(); ++i) {
            // sway advances with every sample, although its value is used in one of 16.
            const double time = static_cast<double>(i) / sampleRate, wander = sway.next();
            // Pitch and level change slowly, so they're worked out every 16 samples and held in
            // between. The first pass sets both before they're used.
            if (i % 16 == 0) {
                // Vibrato is absent for the first 0.25 seconds and complete at 0.75, so short
                // notes stay straight.
                const double settled = std::clamp((time - 0.25) / 0.5, 0.0, 1.0);
                // After the slur time, exp(-4) leaves about 2 % of the distance.
                const double bend = slur * std::exp(-4 * time / kind_.slur) + 0.04 * wander +
                                    kind_.vibrato * settled * std::sin(turn * (kind_.vibratoHz + 0.4 * wander) * time);
                step = hz * semitones(bend) / sampleRate * cycle;
                const double rise = 1 - std::exp(-3 * time / attack);
                // Swells from 0.82 to 1 in the middle of the note and back. Notes under 0.3
                // seconds get just the beginning of that arc.
                const double bow =
                    0.82 + 0.18 * std::sin(std::numbers::pi * std::min(1.0, time / std::max(0.3, tone.seconds)));
                const double fall =
                    time < tone.seconds ? 1 : std::pow(std::max(0.0, 1 - (time - tone.seconds) / kind_.release), 2);
                level = rise * fall * bow * (1 + 0.06 * settled * std::sin(turn * kind_.vibratoHz * time));
            }
            place += step;
            if (place >= cycle) place -= cycle;
            const auto whole = static_cast<size_t>(place);
            const auto part = static_cast<float>(place - static_cast<double>(whole));
            const float soft = soft_[whole] + part * (soft_[whole + 1] - soft_[whole]);
            const float loud = loud_[whole] + part * (loud_[whole + 1] - loud_[whole]);
            const auto force = static_cast<float>(tone.strength * level);
            // Blends from the soft to the loud table with the momentary level, so a note grows
            // brighter as it swells and duller as it dies.
            float x = soft + force * (loud - soft);
            if (kind_.breath > 0) {
                // The breath starts at four times its steady strength and is down to 1.25 times
                // after 0.1 seconds.
                const double puff = 1 + 3 * std::exp(-time * 25);
                x += static_cast<float>(kind_.breath * puff * 6) * air.band(static_cast<float>(random.about(0, 1)));
            }
            note[i] = x * static_cast<float>(level);
        }
        addPanned(track, note, at, 0.3 * tone.strength, tone.pan);
    }

private:
    const Soloist& kind_;
    Signal loud_, soft_;
};

// ---- Drums. The pitch says how the skin is hit: 0 in the middle, 1 at the rim, 2 barely.

struct Drum {
    const char* name;
    // A plain function pointer, so the lambdas in the table can't capture anything. DrumInstrument
    // applies strength to the whole hit once more, so the parts that use it here grow with its
    // square and a harder hit changes the colour too.
    void (*hit)(Signal& out, double strength, int where, Random& random);
};

const std::vector<Drum> drums = {
    {"frame_drum",
     [](Signal& out, double strength, int where, Random& random) {
         const double hz = where == 0 ? 82 : where == 1 ? 170 : 210;
         thump(out, 0, hz, where == 0 ? 1 : 0.35, where == 0 ? 0.4 : 0.12);
         strike(out, 0, materialNamed("skin"), hz * 1.6, 0.25 * strength, random, 0.6);
         burst(out, 0, {where == 0 ? 420.0 : 1500.0, 0.16, 0.05}, random);
     }},
    {"big_drum",
     [](Signal& out, double strength, int where, Random& random) {
         const double hz = where == 0 ? 55 : 78;
         thump(out, 0, hz, 1.1, 0.7);
         strike(out, 0, materialNamed("skin"), hz * 1.7, 0.35 * strength, random, 1.5);
         burst(out, 0, {260, 0.3 * strength, 0.12}, random);
     }},
    {"shaker",
     [](Signal& out, double strength, int where, Random& random) {
         burst(out, 0, {where == 0 ? 5200.0 : 6200.0, 0.6 * strength, where == 0 ? 0.12 : 0.06, 0.02, 1.0}, random);
     }},
    {"wood_block",
     [](Signal& out, double, int where, Random& random) {
         strike(out, 0, materialNamed("hollow"), where == 0 ? 620 : 830, 0.6, random, 0.5);
     }},
    {"ticks",
     [](Signal& out, double, int where, Random& random) {
         strike(out, 0, materialNamed("plastic"), where == 0 ? 1900 : 2500, 0.4, random, 0.8);
     }},
    {"brush",
     [](Signal& out, double strength, int where, Random& random) {
         burst(out, 0, {where == 0 ? 2200.0 : 3400.0, 0.5 * strength, where == 0 ? 0.22 : 0.1, 0.015, 0.4}, random);
     }},
    {"bells",
     [](Signal& out, double strength, int, Random& random) {
         // Five small bells at random pitches, up to 0.02 seconds apart from the start, so that
         // they don't sound as one.
         for (int i = 0; i < 5; ++i)
             ring(out, samples(random.between(0, 0.02)), {random.between(5200, 9500), 0.15 * strength, 0.25});
     }},
};

class DrumInstrument : public Instrument {
public:
    explicit DrumInstrument(const Drum& kind) : kind_(kind) {}

    void play(Audio& track, double at, const Tone& tone, Random& random) override {
        // One second is all the room a hit gets; thump stops at the end of the buffer.
        Signal note(samples(1));
        kind_.hit(note, tone.strength, static_cast<int>(tone.pitch), random);
        addPanned(track, note, at, tone.strength, tone.pan);
    }

private:
    const Drum& kind_;
};

}  // namespace

std::unique_ptr<Instrument> Instrument::named(const std::string& name) {
    std::vector<std::string> names;
    std::unique_ptr<Instrument> found;
    // The second argument only carries the player's type and is never dereferenced. Names are
    // gathered from all four tables, so the message below can list them all.
    const auto look = [&]<class Player>(const auto& shelf, Player*) {
        for (const auto& kind : shelf) {
            names.emplace_back(kind.name);
            if (kind.name == name) found = std::make_unique<Player>(kind);
        }
    };
    look(struckOnes, static_cast<StruckInstrument*>(nullptr));
    look(choirs, static_cast<ChoirInstrument*>(nullptr));
    look(soloists, static_cast<SoloInstrument*>(nullptr));
    look(drums, static_cast<DrumInstrument*>(nullptr));
    if (!found) throw Fault("with: there is no instrument \"" + name + "\"; known are " + joined(names));
    return found;
}

}  // namespace workshop::sound
