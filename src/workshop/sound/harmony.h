#pragma once

#include <string>
#include <vector>

namespace workshop::sound {

/// Seven steps of an octave, in semitones from the key's first note.
struct Scale {
    std::vector<int> steps;
    int semitonesOf(int degree) const;  ///< degree 0 is the first note, 7 its octave; may be negative
};
Scale scaleNamed(const std::string& name);
std::vector<std::string> scaleNames();
/// The MIDI number of "D" or "F#", from 57 to 68.
int keyNamed(const std::string& name);

/// Three or more notes that sound together, as semitones from the key's first note, within one octave.
struct Chord {
    std::vector<int> tones;  ///< the root first
    int bass = 0;
    int natural = 0, bent = 0;  ///< a third that isn't the scale's own: where it would be, and how far it is from there
    int bend(int semitone) const;  ///< takes a note of the scale along with the third
    bool has(int semitone) const;
    bool grates(int semitone) const;  ///< lies a half tone above one of its notes
};

/// Reads "1 67 3 5M/7": steps of the scale, each with its additions. One chord a bar.
/// M and m: major or minor third; 2 and 4: these in place of the third; 6, 7 and 9: added; after the stroke: the bass.
std::vector<Chord> readChords(const std::string& text, const Scale& scale);

/// The chord's notes from `lowest` upwards; `steps` counts them, 0 is the first.
int chordNote(const Chord& chord, int lowest, int steps);

/// Places a chord so that each of the voices moves as little as it can.
std::vector<int> voiced(const Chord& chord, const std::vector<int>& before, int low, int high, int voices);

}  // namespace workshop::sound
