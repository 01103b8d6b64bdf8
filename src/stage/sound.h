#pragma once

#include "stage/texture.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace stage {

class Clock;

/// Samples in memory, shared by all channels that play them. They may still be arriving: only the `ready` first frames
/// may be looked at, and `samples` not at all before there are any.
struct Sound {
    int rate = 44100;
    int channels = 2;         ///< 1 or 2
    std::int64_t length = 0;  ///< in sample frames
    std::vector<std::int16_t> samples;
    std::atomic<std::int64_t> ready{0};

    double milliseconds() const { return 1000.0 * static_cast<double>(length) / rate; }
};

/// Opens MP3 or WAV data and decodes it in the background. Nothing comes back for a broken file, after a log line.
std::shared_ptr<Sound> readSound(std::shared_ptr<const Bytes> file, const std::string& name);

/// Writes the next frames, as many as the second argument says, and returns how many there were; 0 is the end.
using SampleReader = std::function<std::int64_t(float* samples, std::int64_t frames)>;
/// Fills a sound from any source in the background, as long as somebody holds it. Nothing comes back, after a log line,
/// if the numbers can't be true for a source of so many bytes.
std::shared_ptr<Sound> fillSound(int rate, int channels, std::int64_t length, std::uint64_t sourceBytes,
                                 SampleReader read, const std::string& name);

/// One playing of a sound. Its position follows the game's clock, also when nothing can be heard; what is heard follows
/// it. A handle may be kept after the end and does nothing then.
class SoundChannel {
public:
    SoundChannel() = default;

    bool playing() const;
    double position() const;  ///< milliseconds from the sound's start; after the end: where it ended or was stopped
    void stop();              ///< `onEnd` isn't called
    void setVolume(double volume);        ///< 0 to 1; glides within a few milliseconds, so that nothing clicks
    void setPan(double pan);              ///< -1 left, 1 right
    void onEnd(std::function<void()> f);  ///< after the last loop, in a tick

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

    /// One step of the game's clock: positions move on, ends are told.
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
