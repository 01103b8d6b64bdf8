/*
 * Packs a sound as MP3 or WAV in memory through libsndfile. packed() interleaves the two sides and
 * hands them to the library, which writes through the callbacks of Memory. A loop's MP3 is packed
 * with extra samples from its other end on both sides, so that the encoder sees the sound go on
 * across the joint. skipAround then raises the counts in the file's first frame by which players
 * leave such samples out.
 */
#include "workshop/fault.h"
#include "workshop/sound/sound.h"

#include <sndfile.h>

#include <algorithm>
#include <cstring>
#include <string_view>

namespace workshop::sound {

namespace {

using Bytes = std::vector<std::uint8_t>;

constexpr double mp3Quality = 0.35;      // 0 the best, 1 the smallest
constexpr size_t mp3Frame = 1152;        // samples
constexpr size_t around = 2 * mp3Frame;  // samples of a loop's other end that are packed with each end

/// What libsndfile writes, kept in memory.
struct Memory {
    Bytes bytes;
    sf_count_t at = 0;

    static Memory& of(void* self) { return *static_cast<Memory*>(self); }
    static sf_count_t length(void* self) { return static_cast<sf_count_t>(of(self).bytes.size()); }
    static sf_count_t tell(void* self) { return of(self).at; }
    static sf_count_t seek(sf_count_t to, int whence, void* self) {
        // SEEK_SET adds nothing. The position may lie beyond the end; write() then fills the gap
        // with zeros.
        return of(self).at = to + (whence == SEEK_CUR ? of(self).at : whence == SEEK_END ? length(self) : 0);
    }
    static sf_count_t read(void* to, sf_count_t count, void* self) {
        Memory& m = of(self);
        // Gives 0 at or beyond the end, where the difference isn't positive.
        count = std::clamp<sf_count_t>(length(self) - m.at, 0, count);
        std::memcpy(to, m.bytes.data() + m.at, static_cast<size_t>(count));
        m.at += count;
        return count;
    }
    static sf_count_t write(const void* from, sf_count_t count, void* self) {
        Memory& m = of(self);
        // Grows but never shrinks, so the library can go back and overwrite a header without
        // losing what follows.
        m.bytes.resize(std::max(m.bytes.size(), static_cast<size_t>(m.at + count)));
        std::memcpy(m.bytes.data() + m.at, from, static_cast<size_t>(count));
        m.at += count;
        return count;
    }
};

/// Packs the samples, with `extra` of the loop's other end before the beginning and after the end.
Bytes packed(const Audio& audio, int format, size_t extra) {
    Memory memory;
    SF_VIRTUAL_IO io{Memory::length, Memory::seek, Memory::read, Memory::write, Memory::tell};
    SF_INFO info{};
    info.samplerate = static_cast<int>(sampleRate);
    info.channels = 2;
    info.format = format;
    SNDFILE* file = sf_open_virtual(&io, SFM_WRITE, &info, &memory);
    if (!file) throw Fault(std::string("the sound can't be packed: ") + sf_strerror(nullptr));
    double quality = mp3Quality;
    // Has to be set before the first samples are written.
    sf_command(file, SFC_SET_COMPRESSION_LEVEL, &quality, sizeof quality);
    const size_t length = audio.size();
    Signal both;
    both.reserve(2 * (length + 2 * extra));
    for (size_t i = 0; i < length + 2 * extra; ++i) {
        // Whole lengths are added first, because the unsigned difference must not fall below zero.
        // With length 1000 and extra 2304, i = 0 gives 3000 - 2304 = 696, and i = 2304 gives 0,
        // the true beginning. A loop must not be empty, as its length divides here.
        const size_t from = (i + length * (extra / length + 1) - extra) % length;
        both.push_back(audio.left[from]);
        both.push_back(audio.right[from]);
    }
    const auto frames = static_cast<sf_count_t>(length + 2 * extra);
    const bool whole = sf_writef_float(file, both.data(), frames) == frames;
    // Closing comes first in the condition, so the file is closed even after a failed write. The
    // bytes are complete only then.
    if (sf_close(file) != 0 || !whole) throw Fault("the sound can't be packed");
    // A member isn't moved on return by itself, so without std::move the bytes would be copied.
    return std::move(memory.bytes);
}

// A 16-bit CRC that takes the lowest bit first and starts at 0.
std::uint16_t checksum(const std::uint8_t* data, size_t count) {
    std::uint16_t crc = 0;
    for (size_t i = 0; i < count; ++i) {
        crc ^= data[i];
        for (int bit = 0; bit < 8; ++bit) crc = static_cast<std::uint16_t>(crc & 1 ? crc >> 1 ^ 0xA001 : crc >> 1);
    }
    return crc;
}

/// Tells players to skip the extra samples: the file's first frame holds how many to leave out at both ends.
void skipAround(Bytes& file, size_t extra) {
    constexpr std::string_view mark = "LAME";
    constexpr size_t gapsAfterMark = 21, checksumAfterMark = 34;
    const auto found = std::search(file.begin(), file.begin() + std::min<long>(static_cast<long>(file.size()), 400),
                                   mark.begin(), mark.end());
    const auto tag = static_cast<size_t>(found - file.begin());
    if (tag + checksumAfterMark + 2 > file.size()) throw Fault("the MP3 file doesn't tell its length");
    std::uint8_t* gaps = file.data() + tag + gapsAfterMark;
    // Three bytes hold two numbers of 12 bits. 576 and 1000 become 2880 and 3304, stored as B4 0C
    // E8. Each sum must stay below 4096, which limits how large `around` may be.
    const size_t before = (gaps[0] << 4 | gaps[1] >> 4) + extra, after = ((gaps[1] & 15) << 8 | gaps[2]) + extra;
    gaps[0] = static_cast<std::uint8_t>(before >> 4);
    gaps[1] = static_cast<std::uint8_t>(before << 4 | after >> 8);
    gaps[2] = static_cast<std::uint8_t>(after);
    // Covers the bytes from the file's start up to the checksum itself, the changed counts among
    // them, so it is computed after them. It is stored with the high byte first.
    const std::uint16_t sum = checksum(file.data(), tag + checksumAfterMark);
    file[tag + checksumAfterMark] = static_cast<std::uint8_t>(sum >> 8);
    file[tag + checksumAfterMark + 1] = static_cast<std::uint8_t>(sum);
}

}  // namespace

Bytes mp3(const Audio& audio) {
    const size_t extra = audio.loop ? around : 0;
    Bytes file = packed(audio, SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, extra);
    if (extra > 0) skipAround(file, extra);
    return file;
}

Bytes wav(const Audio& audio) {
    // PCM keeps each sample by itself, so even a loop needs nothing around it.
    return packed(audio, SF_FORMAT_WAV | SF_FORMAT_PCM_16, 0);
}

}  // namespace workshop::sound
