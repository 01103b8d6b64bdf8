#pragma once

#include "workshop/sound/signal.h"

#include <memory>
#include <string>

namespace workshop::sound {

/// One note as a player gets it.
struct Tone {
    double pitch = 60;  ///< MIDI number
    double from = 0;    ///< the pitch that it's slurred from, or 0
    double seconds = 1;
    double strength = 0.6;  ///< 0 to 1
    double pan = 0;
};

/// Plays notes into a track that ends where it begins.
class Instrument {
public:
    virtual ~Instrument() = default;
    virtual void play(Audio& track, double at, const Tone& tone, Random& random) = 0;

    static std::unique_ptr<Instrument> named(const std::string& name);
};

}  // namespace workshop::sound
