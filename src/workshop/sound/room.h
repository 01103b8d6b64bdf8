#pragma once

#include "workshop/sound/signal.h"

#include <functional>
#include <string>
#include <vector>

namespace workshop::sound {

/// Runs work that remembers what it heard. A loop is treated as if it had played before, so that its seam stays whole.
/// The work is told the place in the loop at which it starts, in samples; a place before the beginning is negative.
void treat(Audio& audio, double memory, const std::function<void(Audio&, double start)>& work);

struct Room {
    const char* name;
    double size;   ///< factor of the distances between the walls
    double fade;   ///< seconds until an echo is 60 dB softer
    double cover;  ///< Hz above which the walls swallow
};
const Room& roomNamed(const std::string& name);
std::vector<std::string> roomNames();

/// Turns what is sent into a room into what comes back from it. `period` is the loop's length in samples, or 0.
void reverberate(Audio& sent, const Room& room, double start, double period);

/// How loud people find it, in dB: the loudest fifth of a second, or the middle of everything that isn't silence.
double loudestMoment(const Audio& audio);
double loudnessThroughout(const Audio& audio);

/// Rides the fader of a loop: takes a part of the slow differences in loudness away.
void evenOut(Audio& loop, double part);

/// Brings a finished mix to a loudness, without rumble and clipping.
void master(Audio& audio, double loudness, double target);

}  // namespace workshop::sound
