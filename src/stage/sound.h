#pragma once

#include "stage/texture.h"

#include <atomic>
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace stage {

/// Samples in memory, shared by all channels that play them. They may still be arriving: only the `ready` first frames
/// may be looked at, and `samples` not at all before there are any.
struct Sound {
    static constexpr int highestRate = 192000;

    int rate = 44100;
    int channels = 2;         ///< 1 or 2
    std::int64_t length = 0;  ///< in sample frames
    std::vector<std::int16_t> samples;
    std::atomic<std::int64_t> ready{0};

    double milliseconds() const { return 1000.0 * static_cast<double>(length) / rate; }
};

/// Opens MP3 or WAV data and decodes it in the background. Nothing comes back for a broken file, after a log line.
std::shared_ptr<Sound> readSound(std::shared_ptr<const Bytes> file, const std::string& name);

/// Decodes what's missing of this sound before that of others.
void hurrySound(const Sound& sound);

/// Writes the next frames, as many as the second argument says, and returns how many there were; 0 is the end.
using SampleReader = std::function<std::int64_t(float* samples, std::int64_t frames)>;
/// Fills a sound from any source in the background, as long as somebody holds it. Nothing comes back, after a log line,
/// if the numbers can't be true for a source of so many bytes.
std::shared_ptr<Sound> fillSound(int rate, int channels, std::int64_t length, std::uint64_t sourceBytes,
                                 SampleReader read, const std::string& name);

}  // namespace stage
