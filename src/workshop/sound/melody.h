#pragma once

#include "workshop/random.h"
#include "workshop/sound/harmony.h"

#include <string>
#include <vector>

namespace workshop::sound {

struct MelodyNote {
    double beat = 0;
    double length = 1;  ///< in beats
    int degree = 0;     ///< 0 is the key's first note
};
using Melody = std::vector<MelodyNote>;

/// Reads "5 8:2 . 7:.5": steps of the scale from 1 on, 8 is the octave; the beats after the colon, else one; "." rests.
/// Strokes between bars are for the reader only.
Melody readMelody(const std::string& text, double& beats);

/// Reads "2 1 -1 4": beats of notes, and with a minus of rests; `beats` in all.
std::vector<double> readRhythm(const std::string& text, double beats);

/// What a melody has to fit.
struct Ground {
    const Scale& scale;
    const std::vector<Chord>& chords;  ///< one a bar
    double beats;                      ///< in a bar
};

/// Sings over the chords in pairs of bars: a motif, an answer with its shape, the motif again, and a close. A given
/// motif is taken as the first pair.
Melody composeMelody(const Ground& ground, const std::vector<double>& rhythm, const Melody& motif, Random& random);

/// The same melody with small steps between its notes, as a player would vary it when it returns.
Melody ornamented(const Melody& melody, const Ground& ground, Random& random);

}  // namespace workshop::sound
