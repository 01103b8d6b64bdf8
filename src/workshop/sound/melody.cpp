/*
 * Reads melodies and rhythms from text and composes new ones as degrees of a scale. A composed
 * melody starts from a motif of two bars, whose rhythm is laid out again over each further pair of
 * bars with wishes for its degrees. A search over whole runs of notes then picks the degrees,
 * weighing those wishes against the chords and against what a voice does easily. Nothing is kept
 * between calls, and chance comes only from the caller's Random, so the order of its draws is part
 * of the result.
 */
#include "workshop/sound/melody.h"

#include "workshop/fault.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <limits>
#include <numbers>
#include <sstream>

namespace workshop::sound {

namespace {

constexpr int lowest = -3, highest = 10;  // degrees that a melody may reach
constexpr int range = highest - lowest + 1;

/// What a run of notes should look like before the chords have their say.
struct Wish {
    double degree = 0;
    double weight = 0;  ///< how much it matters that this degree is met
    int step = 0;
    double stepWeight = 0;  ///< how much it matters that the step from the note before is this one
};

const Chord& chordAt(const Ground& ground, double beat) {
    // The small addition keeps a beat that sums to a hair under a bar line out of the bar before.
    // Beats past the end fall on the last chord, so there must be at least one.
    const auto bar = static_cast<size_t>(beat / ground.beats + 1e-6);
    return ground.chords[std::min(bar, ground.chords.size() - 1)];
}

// Weighs a place in the bar: 1 on the first beat, 0.7 in the middle of a bar of four, 0.45 on
// other beats and 0.2 between them.
double accent(const Ground& ground, double beat) {
    const double in = std::fmod(beat + 1e-6, ground.beats);
    if (in < 0.01) return 1;
    if (ground.beats == 4 && std::abs(in - 2) < 0.01) return 0.7;
    return std::fmod(in, 1.0) < 0.01 ? 0.45 : 0.2;
}

/// How badly a note sits on its chord.
double friction(const Ground& ground, const MelodyNote& note) {
    const Chord& chord = chordAt(ground, note.beat);
    const int pitch = chord.bend(ground.scale.semitonesOf(note.degree));
    if (chord.has(pitch)) return 0;
    // Long notes on strong beats cost most. A note of one beat outside the chord at the start of a
    // bar costs 1 * (0.8 + 0.9) = 1.7, or 4.1 if it grates.
    const double weight = accent(ground, note.beat) * (0.8 + 0.9 * std::min(note.length, 3.0));
    return weight * (chord.grates(pitch) ? 2.4 : 1);
}

/// How badly a voice likes to go from one note to the next: by steps and small leaps, and back after a leap.
double strain(const Ground& ground, int before, int from, int to) {
    // Indexed by the size of the step in degrees: staying costs 0.8, a neighbour nothing, and a
    // seventh with 2.4 more than an octave with 1.9.
    constexpr std::array<double, 8> leaps = {0.8, 0, 0.45, 0.75, 1, 1.7, 2.4, 1.9};
    const int step = to - from, last = from - before, size = std::abs(step);
    double cost = size < 8 ? leaps[static_cast<size_t>(size)] : 6;
    const int semitones = std::abs(ground.scale.semitonesOf(to) - ground.scale.semitonesOf(from));
    if (semitones == 6 || semitones == 11) cost += 2;
    if (std::abs(last) >= 3 && (step * last > 0 || size > 2)) cost += 1.3;
    if (last == 0 && step == 0) cost += 1.5;
    return cost;
}

/// Finds the degrees of the notes from `first` on that fit wishes, chords and voice best, all together.
void fit(Melody& melody, size_t first, const std::vector<Wish>& wishes, const Ground& ground) {
    using Row = std::array<double, range * range>;  // by the note before and the note itself
    const size_t count = melody.size() - first;
    const auto index = [](int before, int here) {
        return static_cast<size_t>((before - lowest) * range + here - lowest);
    };
    const auto wished = [&](size_t i, int degree) {
        MelodyNote note = melody[first + i];
        note.degree = degree;
        return friction(ground, note) + wishes[i].weight * std::abs(degree - wishes[i].degree);
    };
    Row costs;
    // A quarter of the largest value marks pairs that aren't reached and leaves room to add costs
    // without running into infinity.
    costs.fill(std::numeric_limits<double>::max() / 4);
    const int start = first > 0 ? melody[first - 1].degree : 0;
    for (int here = lowest; here <= highest; ++here) {
        // A later unit is joined to the note before it, but at half the usual strain, as a new
        // phrase may leap more freely.
        const double reach = first > 0 ? 0.5 * strain(ground, start, start, here) : 0;
        costs[index(first > 0 ? start : here, here)] = wished(0, here) + reach;
    }
    std::vector<std::array<int, range * range>> ways(count);
    for (size_t i = 1; i < count; ++i) {
        Row next;
        next.fill(std::numeric_limits<double>::max() / 4);
        for (int from = lowest; from <= highest; ++from) {
            for (int to = lowest; to <= highest; ++to) {
                const double own = wished(i, to) + wishes[i].stepWeight * std::abs(to - from - wishes[i].step);
                for (int before = lowest; before <= highest; ++before) {
                    // The strain of a step depends on the step before it, so costs are kept for
                    // pairs of notes, and each pair remembers in `ways` the cheapest note ahead of
                    // it.
                    const double cost = costs[index(before, from)] + own + strain(ground, before, from, to);
                    if (cost < next[index(from, to)]) next[index(from, to)] = cost, ways[i][index(from, to)] = before;
                }
            }
        }
        costs = next;
    }
    // Undoes `index`: place 49 is 49 / 14 - 3 = 0 for the note before and 49 % 14 - 3 = 4 for the
    // last one.
    auto best = static_cast<int>(std::ranges::min_element(costs) - costs.begin());
    int before = best / range + lowest, here = best % range + lowest;
    for (size_t i = count; i-- > 0;) {
        melody[first + i].degree = here;
        if (i == 0) break;
        const int earlier = ways[i][index(before, here)];
        here = before;
        before = earlier;
    }
}

/// Shapes that people like to sing, from 0 to 1 over the motif's time.
double shape(int kind, double t) {
    switch (kind) {
        case 0:
            return std::sin(std::numbers::pi * t);  // up and back
        case 1:
            return 1 - t;  // down
        case 2:
            return t < 0.3 ? t / 0.3 : 1 - (t - 0.3) * 0.9;  // a leap, then down by steps
        case 3:
            return t;  // up, as a question
        default:
            return 0.5 + 0.5 * std::cos(2 * std::numbers::pi * t);  // down and up again
    }
}

/// The rhythm's notes, still without pitches.
Melody inRhythm(const std::vector<double>& rhythm, double from) {
    Melody out;
    for (double beats : rhythm) {
        if (beats > 0) out.push_back({from, beats, 0});
        from += std::abs(beats);
    }
    return out;
}

double numberIn(const std::string& word, const std::string& whole) {
    char* end = nullptr;
    const double value = std::strtod(word.c_str(), &end);
    // strtod leaves `end` at the first character it can't use, which catches "2x". An empty word
    // has to be checked apart, since there `end` already stands at the terminator.
    if (word.empty() || *end) throw Fault("there is no number \"" + word + "\" in \"" + whole + "\"");
    return value;
}

}  // namespace

Melody readMelody(const std::string& text, double& beats) {
    Melody out;
    std::istringstream words(text);
    beats = 0;
    for (std::string word; words >> word;) {
        if (word == "|") continue;
        const size_t colon = std::min(word.find(':'), word.size());
        const double length = colon < word.size() ? numberIn(word.substr(colon + 1), text) : 1;
        if (length <= 0) throw Fault("a note in \"" + text + "\" has no length");
        const std::string pitch = word.substr(0, colon);
        if (pitch != ".") {
            out.push_back({beats, length, std::clamp(static_cast<int>(numberIn(pitch, text)) - 1, -14, 21)});
        }
        beats += length;
    }
    return out;
}

std::vector<double> readRhythm(const std::string& text, double beats) {
    std::vector<double> out;
    std::istringstream words(text);
    for (std::string word; words >> word;) out.push_back(numberIn(word, text));
    double sum = 0;
    for (double length : out) sum += std::abs(length);
    if (std::abs(sum - beats) > 0.01 || std::ranges::none_of(out, [](double length) { return length > 0; })) {
        throw Fault("\"" + text + "\" must hold notes and fill two bars");
    }
    return out;
}

Melody composeMelody(const Ground& ground, const std::vector<double>& rhythm, const Melody& given, Random& random) {
    const double pair = 2 * ground.beats, end = ground.beats * static_cast<double>(ground.chords.size());
    Melody motif = given;
    if (motif.empty()) {
        motif = inRhythm(rhythm, 0);
        const int kind = random.below(5);
        const double base = random.between(0, 3.5), height = random.between(3, 5.5);
        std::vector<Wish> wishes;
        for (const MelodyNote& note : motif) {
            wishes.push_back({base + height * shape(kind, note.beat / pair) + random.about(0, 0.8), 0.55});
        }
        fit(motif, 0, wishes, ground);
    }
    if (motif.empty() || motif.back().beat >= pair) return motif;  // written out by hand

    Melody out = motif;
    for (int unit = 1; unit * pair < end; ++unit) {
        const double from = unit * pair;
        // In eight bars the units after the motif are an answer, a return and a close. Longer
        // sections also close at each fourth unit.
        const bool closes = unit % 4 == 3 || from + pair >= end;
        const bool returns = !closes && unit % 2 == 0;
        const double shift = random.unit() < 0.5 ? -1 : 1;
        const size_t first = out.size();
        std::vector<Wish> wishes;
        for (size_t i = 0; i < motif.size(); ++i) {
            const MelodyNote& note = motif[i];
            if (closes && note.beat >= ground.beats) break;
            const int step = i > 0 ? note.degree - motif[i - 1].degree : 0;
            const double length = closes ? std::min(note.length, ground.beats - note.beat) : note.length;
            out.push_back({from + note.beat, length, 0});
            // A return holds the motif's degrees with a weight of 1.6. An answer hardly minds the
            // degree but holds the steps, so it keeps the motif's shape while the chords decide
            // where it lies.
            wishes.push_back(returns ? Wish{static_cast<double>(note.degree), 1.6}
                                     : Wish{note.degree + shift, 0.15, step, i > 0 ? 0.8 : 0});
        }
        if (closes) {  // comes to rest on a long note, at home when the section ends
            const int last = motif.front().degree;
            const bool home = from + pair >= end;
            out.push_back({from + ground.beats, ground.beats * 0.75, 0});
            wishes.push_back({home ? (last > 3 ? 7.0 : 0.0) : 4.0, home ? 0.5 : 0.15});
        }
        fit(out, first, wishes, ground);
    }
    // With an odd number of bars the last pair overhangs: five bars of four beats end at 20, so
    // the closing note that starts at 20 is dropped.
    std::erase_if(out, [&](const MelodyNote& note) { return note.beat >= end; });
    return out;
}

Melody ornamented(const Melody& melody, const Ground& ground, Random& random) {
    Melody out;
    for (size_t i = 0; i < melody.size(); ++i) {
        MelodyNote note = melody[i];
        const bool followed = i + 1 < melody.size() && melody[i + 1].beat - note.beat - note.length < 0.01;
        const int step = followed ? melody[i + 1].degree - note.degree : 9;
        const bool fills = (std::abs(step) == 2 && random.unit() < 0.6) || (step == 0 && random.unit() < 0.5);
        if (note.length < 1 || !fills) {
            out.push_back(note);
            continue;
        }
        // Fills the note's last half beat: from degree 0 to 2 it is degree 1, and between two
        // equal notes the upper neighbour. It is refused only where it would grate on a strong
        // beat, and then the note keeps its length.
        const MelodyNote between{note.beat + note.length - 0.5, 0.5, note.degree + (step == 0 ? 1 : step / 2)};
        if (friction(ground, between) < 1.5) note.length -= 0.5;
        out.push_back(note);
        if (note.length < melody[i].length) out.push_back(between);
    }
    return out;
}

}  // namespace workshop::sound
