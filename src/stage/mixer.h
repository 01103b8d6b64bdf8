#pragma once

#include "stage/sound.h"

#include <memory>

namespace stage {

/// One playing of a sound. Its position follows the game's clock, also when nothing can be heard; what is heard follows
/// it. A handle may be kept after the end and does nothing then.
class SoundChannel {
public:
    SoundChannel() = default;

    bool playing() const;
    double position() const;  ///< milliseconds from the sound's start; after the end: where it ended or was stopped
    void stop();
    void setVolume(double volume);  ///< 0 to 1; glides within a few milliseconds, so that nothing clicks
    void setPan(double pan);        ///< -1 left, 1 right

private:
    friend class Mixer;
    struct Voice;
    std::shared_ptr<Voice> voice_;
};

/// Plays channels and mixes them for the sound device. The device's thread never waits and never takes memory.
class Mixer {
public:
    Mixer();
    ~Mixer();
    Mixer(const Mixer&) = delete;

    /// Plays from a position in milliseconds; after the end the sound starts again from its beginning, `loops` times in
    /// all, or for ever with -1.
    SoundChannel play(std::shared_ptr<Sound> sound, double position = 0, int loops = 1, double volume = 1,
                      double pan = 0);
    void stopAll();
    int playingCount() const;

    /// One step of the game's clock: positions move on.
    void tick();
    /// Stops what is heard without moving the game's positions, as while the clock stands.
    void suspend(bool suspended);

    /// Opens the sound device. False, after a log line, where there is none: the game then plays in silence.
    bool open();
    void close();
    /// What the device's thread does: fills stereo samples at 44,100 a second. Tests call it in its place.
    void mix(float* stereo, int frames);

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace stage
