/*
 * Turns sound files or other sample sources into 16-bit samples in the background. readSound()
 * opens a file in memory and hands its reader to fillSound(), which checks the numbers and returns
 * the sound at once, still without samples. Three threads take jobs from a shared queue, decode
 * one piece each and put unfinished jobs back at the end. The mutex guards the queue alone; the
 * samples are handed over by the sound's atomic count of ready frames.
 */
#include "stage/sound.h"

#include "stage/log.h"

#include <sndfile.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>
#include <thread>
#include <utility>

namespace stage {

namespace {

constexpr int decoderThreads = 3;
// A job's turn: 65536 frames, about 1.5 seconds at 44100 Hz.
constexpr std::int64_t framesAtOnce = 1 << 16;
constexpr int lowestRate = 4000;
constexpr std::int64_t longestSeconds = 3600;
constexpr double lackAllowed = 0.25;              ///< seconds that may be missing at the end without a word
constexpr std::uint64_t mostFramesPerByte = 256;  ///< what silence is packed to

/// Decodes sounds in turns, a piece of each, so that all of them can soon be played.
class Decoders {
public:
    // The threads start with the first sound that's added and are joined when the program ends.
    static Decoders& instance() {
        static Decoders decoders;
        return decoders;
    }

    // The queue doesn't keep the sound alive: once nobody else holds it, its job ends at the next
    // turn.
    void add(const std::shared_ptr<Sound>& sound, SampleReader read, const std::string& name) {
        {
            const std::lock_guard lock(mutex_);
            jobs_.push_back({sound.get(), sound, std::move(read), name});
        }
        wake_.notify_one();
    }

    void hurry(const Sound& sound) {
        const std::lock_guard lock(mutex_);
        const auto job = std::find_if(jobs_.begin(), jobs_.end(), [&](const Job& j) { return j.id == &sound; });
        // Moves the job to the front and keeps the order of the others: A B C D becomes C A B D. A
        // job that a thread is working on isn't in the queue, and then nothing happens.
        if (job != jobs_.end()) std::rotate(jobs_.begin(), job, job + 1);
    }

private:
    struct Job {
        // Only compared, never followed: the sound may be gone.
        const Sound* id;
        std::weak_ptr<Sound> sound;
        SampleReader read;
        std::string name;
    };

    Decoders() {
        for (std::thread& thread : threads_) thread = std::thread([this] { work(); });
    }
    ~Decoders() {
        {
            // Set under the lock, else a thread between its check and its sleep could miss the
            // wake-up and joining would wait forever. Jobs still queued are dropped.
            const std::lock_guard lock(mutex_);
            quit_ = true;
        }
        wake_.notify_all();
        for (std::thread& thread : threads_) thread.join();
    }

    void work() {
        std::vector<float> buffer(framesAtOnce * 2);
        std::unique_lock lock(mutex_);
        for (;;) {
            wake_.wait(lock, [this] { return quit_ || !jobs_.empty(); });
            if (quit_) return;
            // Out of the queue the job belongs to this thread alone, so no two threads decode the
            // same sound and decode() needs no lock.
            Job job = std::move(jobs_.front());
            jobs_.pop_front();
            lock.unlock();
            const bool more = decode(job, buffer);
            // Frees the reader, and the file it may hold, while the queue is still unlocked.
            if (!more) job = {};
            lock.lock();
            // Nobody has to be woken: this thread looks at the queue again right away.
            if (more) jobs_.push_back(std::move(job));
        }
    }

    // Decodes one piece and tells whether more is to come. The reader must not give more frames
    // than it's asked for.
    static bool decode(const Job& job, std::vector<float>& buffer) {
        const std::shared_ptr<Sound> sound = job.sound.lock();
        if (!sound) return false;
        // The full size is taken at the first turn, so the samples never move once some are ready.
        // They begin as zeros, which is silence.
        if (sound->samples.empty()) sound->samples.resize(static_cast<std::size_t>(sound->length * sound->channels));
        const std::int64_t ready = sound->ready.load(std::memory_order_relaxed);
        const std::int64_t count = job.read(buffer.data(), std::min(framesAtOnce, sound->length - ready));
        std::int16_t* target = sound->samples.data() + ready * sound->channels;
        // 1.0 would become 32768, one more than fits, and is cut to 32767; -1.0 fits exactly.
        for (std::int64_t i = 0; i < count * sound->channels; ++i)
            target[i] = static_cast<std::int16_t>(
                std::clamp(std::lrint(buffer[static_cast<std::size_t>(i)] * 32768.0f), -32768L, 32767L));
        // What a damaged file lacks stays silent.
        if (count <= 0 && sound->length - ready > sound->rate * lackAllowed)
            report("sound", text(job.name, ": breaks off after ", ready / sound->rate, " s"));
        // When the source ends early, the rest counts as ready too; otherwise the job would come
        // back forever.
        const std::int64_t now = count > 0 ? ready + count : sound->length;
        // Must come after the samples are written: a thread that loads the new count with acquire
        // also sees them.
        sound->ready.store(now, std::memory_order_release);
        return now < sound->length;
    }

    std::mutex mutex_;
    std::condition_variable wake_;
    std::deque<Job> jobs_;
    bool quit_ = false;
    std::array<std::thread, decoderThreads> threads_;
};

/// A file in memory as libsndfile reads it.
class SoundFile {
public:
    // The library keeps this object's address for its callbacks, so the object can't be copied or
    // moved. Opening already reads through them, which needs bytes_ and place_ to be set.
    explicit SoundFile(std::shared_ptr<const Bytes> bytes) : bytes_(std::move(bytes)) {
        SF_VIRTUAL_IO access{};
        access.get_filelen = [](void* self) { return static_cast<SoundFile*>(self)->size(); };
        access.tell = [](void* self) { return static_cast<SoundFile*>(self)->place_; };
        access.seek = [](sf_count_t offset, int from, void* self) {
            return static_cast<SoundFile*>(self)->seek(offset, from);
        };
        access.read = [](void* target, sf_count_t count, void* self) {
            return static_cast<SoundFile*>(self)->read(target, count);
        };
        file_ = sf_open_virtual(&access, SFM_READ, &info_, this);
    }
    ~SoundFile() { sf_close(file_); }
    SoundFile(const SoundFile&) = delete;

    explicit operator bool() const { return file_; }
    const SF_INFO& info() const { return info_; }
    std::int64_t read(float* samples, std::int64_t frames) { return sf_readf_float(file_, samples, frames); }

private:
    sf_count_t size() const { return static_cast<sf_count_t>(bytes_->size()); }

    // Places outside the data are moved to its nearest end, so read() can count on a place from 0
    // to size().
    sf_count_t seek(sf_count_t offset, int from) {
        const sf_count_t start = from == SEEK_SET ? 0 : from == SEEK_CUR ? place_ : size();
        return place_ = std::clamp<sf_count_t>(start + offset, 0, size());
    }

    sf_count_t read(void* target, sf_count_t count) {
        // Gives less near the end and 0 at the end.
        count = std::clamp<sf_count_t>(count, 0, size() - place_);
        if (count > 0) std::memcpy(target, bytes_->data() + place_, static_cast<std::size_t>(count));
        place_ += count;
        return count;
    }

    std::shared_ptr<const Bytes> bytes_;
    sf_count_t place_ = 0;
    SF_INFO info_{};
    SNDFILE* file_ = nullptr;
};

}  // namespace

// A wrong header could otherwise ask for a huge buffer, as decode() takes the length as it is.
// 1000 bytes may give up to 256255 frames; 256256 divided by 256 is 1001 and is refused. A
// negative length is caught before the cast would make it huge.
std::shared_ptr<Sound> fillSound(int rate, int channels, std::int64_t length, std::uint64_t sourceBytes,
                                 SampleReader read, const std::string& name) {
    if (rate < lowestRate || rate > Sound::highestRate || channels < 1 || channels > 2 || length < 0 ||
        length > longestSeconds * rate || static_cast<std::uint64_t>(length) / mostFramesPerByte > sourceBytes) {
        report("sound", text(name, ": can't play ", length, " samples of ", channels, " channels at ", rate, " Hz"));
        return nullptr;
    }
    auto sound = std::make_shared<Sound>();
    sound->rate = rate;
    sound->channels = channels;
    sound->length = length;
    // An empty sound is complete from the start, with 0 of 0 frames ready.
    if (length > 0) Decoders::instance().add(sound, std::move(read), name);
    return sound;
}

std::shared_ptr<Sound> readSound(std::shared_ptr<const Bytes> bytes, const std::string& name) {
    if (!bytes) {
        report("sound", text(name, ": missing"));
        return nullptr;
    }
    // Asked before the bytes are moved away.
    const std::uint64_t size = bytes->size();
    auto file = std::make_shared<SoundFile>(std::move(bytes));
    if (!*file) {
        report("sound", text(name, ": no MP3 or WAV data"));
        return nullptr;
    }
    const SF_INFO& info = file->info();
    // The reader shares the file, which therefore lives as long as the job. It has to be a shared
    // pointer, because std::function copies what it holds and a SoundFile can't be copied.
    return fillSound(
        info.samplerate, info.channels, info.frames, size,
        [file](float* samples, std::int64_t frames) { return file->read(samples, frames); }, name);
}

void hurrySound(const Sound& sound) {
    // A finished sound has no job left, so the lock is spared.
    if (sound.ready < sound.length) Decoders::instance().hurry(sound);
}

}  // namespace stage
