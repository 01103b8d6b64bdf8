/*
 * Turns written keys, scales and chords into semitone numbers and picks the notes to sound from
 * them. readChords splits a line into words, and readChord resolves each word against a Scale into
 * a Chord whose tones are folded into 0 to 11. The queries on Chord, chordNote and voiced rely on
 * that folding. They count from the key's first note, not in MIDI numbers, which is what keyNamed
 * returns.
 */
#include "workshop/sound/harmony.h"

#include "workshop/fault.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <limits>
#include <sstream>
#include <utility>

namespace workshop::sound {

namespace {

const std::vector<std::pair<std::string, std::vector<int>>> scales = {
    {"minor", {0, 2, 3, 5, 7, 8, 10}},    {"major", {0, 2, 4, 5, 7, 9, 11}},      {"dorian", {0, 2, 3, 5, 7, 9, 10}},
    {"lydian", {0, 2, 4, 6, 7, 9, 11}},   {"mixolydian", {0, 2, 4, 5, 7, 9, 10}}, {"phrygian", {0, 1, 3, 5, 7, 8, 10}},
    {"harmonic", {0, 2, 3, 5, 7, 8, 11}},
};

// Folds a semitone into 0 to 11. The added 12 is for negative input: -3 leaves a remainder of -3
// and ends as 9.
int octave(int semitone) {
    return ((semitone % 12) + 12) % 12;
}

Chord readChord(const std::string& text, const Scale& scale) {
    const auto fail = [&] { throw Fault("there is no chord \"" + text + "\"; write one like 1, 67, 4m, 5M or 3/5"); };
    const auto degree = [&](char c) {
        if (c < '1' || c > '7') fail();
        return c - '1';
    };
    // Without a stroke this is the length of the text, so the loop reads to the end and the bass
    // stays the root.
    const size_t stroke = std::min(text.find('/'), text.size());
    const int root = degree(text[0]);
    const auto above = [&](int steps) { return scale.semitonesOf(root + steps); };
    int third = above(2);
    std::vector<int> added;
    for (size_t i = 1; i < stroke; ++i) {
        switch (text[i]) {
            case 'M':
                third = above(0) + 4;
                break;
            case 'm':
                third = above(0) + 3;
                break;
            case '2':
                third = above(1);
                break;
            case '4':
                third = above(3);
                break;
            case '6':
                added.push_back(above(5));
                break;
            case '7':
                added.push_back(above(6));
                break;
            case '9':
                added.push_back(above(8));
                break;
            default:
                fail();
        }
    }
    Chord chord{{above(0), third, above(4)}};
    // Only a third altered by M or m counts as bent. In major, "14" also lies one semitone from
    // the scale's third, but as a replacement for it. "5M" in minor has its third at 11 instead of
    // 10, so natural is 10 and bent is 1.
    if (std::abs(third - above(2)) == 1 && text.find_first_of("Mm") < stroke) {
        chord.natural = octave(above(2)), chord.bent = third - above(2);
    }
    chord.tones.insert(chord.tones.end(), added.begin(), added.end());
    for (int& tone : chord.tones) tone = octave(tone);
    chord.bass = chord.tones[0];
    // Exactly one character has to follow the stroke; "3/" and "3/55" fail.
    if (stroke + 2 == text.size()) {
        chord.bass = octave(scale.semitonesOf(degree(text[stroke + 1])));
    } else if (stroke != text.size()) {
        fail();
    }
    return chord;
}

}  // namespace

int Scale::semitonesOf(int degree) const {
    // Rounds down, not towards zero, so that the index stays within 0 to 6. In minor, degree -1
    // gives turns -1 and 10 - 12 = -2.
    const int turns = static_cast<int>(std::floor(degree / 7.0));
    return steps[static_cast<size_t>(degree - 7 * turns)] + 12 * turns;
}

Scale scaleNamed(const std::string& name) {
    return {std::ranges::find(scales, name, &std::pair<std::string, std::vector<int>>::first)->second};
}

std::vector<std::string> scaleNames() {
    std::vector<std::string> names;
    for (const auto& [name, steps] : scales) names.push_back(name);
    return names;
}

int keyNamed(const std::string& name) {
    // A letter's position is its distance from C in semitones: F is at 5, A at 9. A blank would be
    // found too, so it's ruled out below.
    const std::string letters = "C D EF G A B";
    const size_t letter = name.empty() || name[0] == ' ' ? std::string::npos : letters.find(name[0]);
    const std::string sign = name.substr(std::min<size_t>(1, name.size()));
    if (letter == std::string::npos || (sign != "" && sign != "#" && sign != "b")) {
        throw Fault("key: must be a letter from A to G, with # or b after it if need be, not \"" + name + "\"");
    }
    const int pitch = static_cast<int>(letter) + (sign == "#") - (sign == "b");
    // Counts from A, which becomes 57. "F#" is 6, 6 - 9 folds to 9, and the result is 66.
    return 57 + octave(pitch - 9);
}

int Chord::bend(int semitone) const {
    return octave(semitone) == natural ? semitone + bent : semitone;
}
bool Chord::has(int semitone) const {
    return std::ranges::find(tones, octave(semitone)) != tones.end();
}
bool Chord::grates(int semitone) const {
    return !has(semitone) && has(semitone - 1);
}

std::vector<Chord> readChords(const std::string& text, const Scale& scale) {
    std::vector<Chord> chords;
    std::istringstream words(text);
    for (std::string word; words >> word;) chords.push_back(readChord(word, scale));
    if (chords.empty()) throw Fault("a section needs at least one chord");
    return chords;
}

// Lifts the tones into the octave that starts at lowest, then repeats that ladder in both
// directions. Tones 0, 4, 7 from 5 upwards give 7, 12, 16; step 3 is 19 and step -1 is 4.
int chordNote(const Chord& chord, int lowest, int steps) {
    std::vector<int> ladder;
    for (int tone : chord.tones) ladder.push_back(lowest + octave(tone - lowest));
    std::ranges::sort(ladder);
    const int size = static_cast<int>(ladder.size());
    const int turns = static_cast<int>(std::floor(static_cast<double>(steps) / size));
    return ladder[static_cast<size_t>(steps - turns * size)] + 12 * turns;
}

// Tries all sets of the wanted size among the chord's notes from low to high and returns the
// cheapest, in ascending order. It is empty if the range holds fewer notes than voices. The work
// doubles with each further note in the range.
std::vector<int> voiced(const Chord& chord, const std::vector<int>& before, int low, int high, int voices) {
    std::vector<int> places;
    for (int pitch = low; pitch <= high; ++pitch) {
        if (chord.has(pitch)) places.push_back(pitch);
    }
    std::vector<int> best;
    double least = std::numeric_limits<double>::max();
    for (unsigned mask = 0; mask < 1U << places.size(); ++mask) {
        if (std::popcount(mask) != voices) continue;
        std::vector<int> set;
        for (size_t i = 0; i < places.size(); ++i) {
            if (mask >> i & 1) set.push_back(places[i]);
        }
        double cost = 0;
        // A missing chord tone costs as much as eight semitones of movement.
        for (int tone : chord.tones) {
            cost += std::ranges::none_of(set, [&](int pitch) { return octave(pitch) == tone; }) ? 8 : 0;
        }
        for (size_t i = 0; i < set.size(); ++i) {
            if (i > 0) {
                const int gap = set[i] - set[i - 1];
                // Gaps of 3 to 9 semitones are free. A gap of 1 costs 4, one of 12 costs 3.
                cost += gap < 3 ? 5 - gap : gap > 9 ? gap - 9 : 0;
            }
            // Voices are matched by position, so before should be ascending as well. With another
            // number of voices, movement isn't counted.
            cost += before.size() == set.size() ? std::abs(set[i] - before[i]) : 0;
            cost += 0.15 * std::abs(set[i] - (low + high) / 2.0);
        }
        if (cost < least) least = cost, best = set;
    }
    return best;
}

}  // namespace workshop::sound
