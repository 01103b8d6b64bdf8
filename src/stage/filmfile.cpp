/*
 * Reads films with FFmpeg, pictures and sound apart: each has its own Track, which opens the file
 * and decodes one stream. For the pictures, a thread in FilmPictures::State decodes and converts
 * ahead into a short queue, from which at() takes what is due. A mutex guards the queue and the
 * wishes to seek or quit, and one condition variable wakes both sides. The sound goes through
 * TrackSamples, which fillSound gets as a function to read from.
 */
#include "stage/filmfile.h"

#include "stage/clock.h"
#include "stage/log.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>
#include <utility>
#include <vector>

namespace stage {

namespace {

// The thread rests while this many pictures wait in the queue.
constexpr std::size_t picturesAhead = 6;
constexpr std::size_t picturesKept = 3;
constexpr int widestPicture = 4096;
constexpr int decoderThreads = 2;                ///< more of them make the first picture late
constexpr int lackAllowed = ticksPerSecond / 2;  ///< at the end, where the sound may go on a little
constexpr int heightOfHd = 720;  ///< from here on colours follow the newer rule where a film doesn't say it
constexpr AVRational tickBase{1, ticksPerSecond};

template <auto Free>
struct FreeByAddress {
    template <class T>
    void operator()(T* object) const {
        // FFmpeg's free functions want the address of a pointer to set it to null. Here that's the
        // parameter, a copy of what unique_ptr held.
        Free(&object);
    }
};
struct FreeScaler {
    void operator()(SwsContext* scaler) const { sws_freeContext(scaler); }
};
using FramePointer = std::unique_ptr<AVFrame, FreeByAddress<av_frame_free>>;

/// One stream of a file and what decodes it.
class Track {
public:
    // Each early return leaves stream_ null, which makes the track false. The other methods need a
    // track that is true.
    Track(const std::string& path, AVMediaType type) {
        av_log_set_level(AV_LOG_QUIET);
        AVFormatContext* opened = nullptr;
        // "file:" keeps colons in folder names from being taken for something else.
        if (avformat_open_input(&opened, ("file:" + path).c_str(), nullptr, nullptr) < 0) return;
        file_.reset(opened);
        const AVCodec* codec = nullptr;
        const int index = av_find_best_stream(file_.get(), type, -1, -1, &codec, 0);
        if (index < 0) return;
        for (unsigned i = 0; i < file_->nb_streams; ++i)
            if (static_cast<int>(i) != index) file_->streams[i]->discard = AVDISCARD_ALL;
        AVStream* stream = file_->streams[index];
        decoder_.reset(avcodec_alloc_context3(codec));
        avcodec_parameters_to_context(decoder_.get(), stream->codecpar);
        // Limits the area, not the sides: 8192 x 2048 just passes here and is turned down in
        // FilmPictures::open.
        decoder_->max_pixels = std::int64_t{widestPicture} * widestPicture;
        decoder_->pkt_timebase = stream->time_base;
        decoder_->thread_count = type == AVMEDIA_TYPE_VIDEO ? decoderThreads : 1;
        if (avcodec_open2(decoder_.get(), codec, nullptr) == 0) stream_ = stream;
    }

    explicit operator bool() const { return stream_; }
    const AVCodecContext& decoder() const { return *decoder_; }
    // avio_size gives a negative number where the size is unknown; that becomes 0.
    std::uint64_t bytes() const { return static_cast<std::uint64_t>(std::max<std::int64_t>(avio_size(file_->pb), 0)); }

    std::int64_t duration(AVRational base) const {
        // FFmpeg marks an unknown duration with a hugely negative number, which becomes 0 too.
        return std::max<std::int64_t>(av_rescale_q(file_->duration, AV_TIME_BASE_Q, base), 0);
    }
    std::int64_t time(std::int64_t streamTime, AVRational base) const {
        // Rounded up, so that nothing shows early: 2.3 ticks become 3. The end of one picture and
        // the start of the next, being the same time, land on the same tick.
        return av_rescale_q_rnd(streamTime, stream_->time_base, base, AV_ROUND_UP);
    }
    void seek(std::int64_t time, AVRational base) {
        // Lands on a key frame at or before the time, as decoding can't begin elsewhere. The
        // caller has to skip what comes before the time it wanted.
        av_seek_frame(file_.get(), stream_->index, av_rescale_q(time, base, stream_->time_base), AVSEEK_FLAG_BACKWARD);
        // Drops frames from the old position and also ends the drained state, without which the
        // decoder would give nothing after the end was reached.
        avcodec_flush_buffers(decoder_.get());
    }

    /// The next frame, or null at the end. It holds until the next call.
    AVFrame* next() {
        for (;;) {
            const int result = avcodec_receive_frame(decoder_.get(), frame_.get());
            if (result == 0) return frame_.get();
            // EAGAIN asks for another packet. Anything else, a real error as well as the end, ends
            // the track.
            if (result != AVERROR(EAGAIN)) return nullptr;
            if (av_read_frame(file_.get(), packet_.get()) < 0) {
                // An empty packet tells the decoder to hand out the frames it still holds; after
                // them it reports the end.
                avcodec_send_packet(decoder_.get(), nullptr);
            } else {
                if (packet_->stream_index == stream_->index) avcodec_send_packet(decoder_.get(), packet_.get());
                av_packet_unref(packet_.get());
            }
        }
    }

private:
    std::unique_ptr<AVFormatContext, FreeByAddress<avformat_close_input>> file_;
    std::unique_ptr<AVCodecContext, FreeByAddress<avcodec_free_context>> decoder_;
    FramePointer frame_{av_frame_alloc()};
    std::unique_ptr<AVPacket, FreeByAddress<av_packet_free>> packet_{av_packet_alloc()};
    AVStream* stream_ = nullptr;
};

/// Turns a film's sound into plain samples of one or two channels.
class TrackSamples {
public:
    TrackSamples(std::unique_ptr<Track> track, int rate, int channels)
        : track_(std::move(track)), rate_(rate), channels_(channels) {}

    // Gives fewer frames than asked for only when the track ends or can't be converted. A frame
    // here is one sample for each channel, so offsets into the buffers are multiplied by
    // channels_.
    std::int64_t read(float* samples, std::int64_t frames) {
        std::int64_t done = 0;
        while (done < frames && (taken_ < piece_->nb_samples || nextPiece())) {
            // Silence goes first, while the first piece waits untouched with taken_ at 0.
            const std::int64_t count = std::min(frames - done, silence_ > 0 ? silence_ : piece_->nb_samples - taken_);
            float* target = samples + channels_ * done;
            if (silence_ > 0) {
                std::fill_n(target, channels_ * count, 0.0f);
                silence_ -= count;
            } else {
                const auto* piece = reinterpret_cast<const float*>(piece_->data[0]);
                std::copy_n(piece + channels_ * taken_, channels_ * count, target);
                taken_ += count;
            }
            done += count;
        }
        return done;
    }

private:
    bool nextPiece() {
        const AVFrame* frame = track_->next();
        if (!frame) return false;
        // Has to be read before the unref, which clears the data pointer.
        const bool first = !piece_->data[0];
        av_frame_unref(piece_.get());
        // The unref also wiped the format, so it's set anew for each piece. The converter sets
        // itself up from the two frames at its first call and allocates the samples of the piece.
        piece_->format = AV_SAMPLE_FMT_FLT;
        av_channel_layout_default(&piece_->ch_layout, channels_);
        piece_->sample_rate = rate_;
        taken_ = 0;
        if (swr_convert_frame(converter_.get(), piece_.get(), frame) < 0) return false;
        if (first && frame->pts != AV_NOPTS_VALUE)
            silence_ = std::max<std::int64_t>(track_->time(frame->pts, {1, rate_}), 0);
        return true;
    }

    std::unique_ptr<Track> track_;
    const int rate_, channels_;
    std::unique_ptr<SwrContext, FreeByAddress<swr_free>> converter_{swr_alloc()};
    FramePointer piece_{av_frame_alloc()};
    std::int64_t taken_ = 0;
    std::int64_t silence_ = 0;  ///< before the first piece, where the sound starts later than the film
};

/// Makes pictures of one size and of the screen's colours.
class PictureConverter {
public:
    bool convert(const AVFrame& frame, Picture& picture) {
        const auto format = static_cast<AVPixelFormat>(frame.format);
        // The fast way leaves out what's over at the right edge.
        const int method = SWS_BILINEAR | (picture.width % 8 ? SWS_ACCURATE_RND : 0);
        // The call either returns the old scaler or frees it and makes another, so ownership has
        // to be given up before it.
        scaler_.reset(sws_getCachedContext(scaler_.release(), frame.width, frame.height, format, picture.width,
                                           picture.height, AV_PIX_FMT_RGBA, method, nullptr, nullptr, nullptr));
        if (!scaler_) return false;
        // A film that names no colour space gets BT709 at a height of 1080 and SMPTE170M at 480.
        const int colors = frame.colorspace != AVCOL_SPC_UNSPECIFIED ? frame.colorspace
                           : frame.height >= heightOfHd              ? AVCOL_SPC_BT709
                                                                     : AVCOL_SPC_SMPTE170M;
        // Full range for the screen, brightness unchanged; 1 << 16 is 1.0 in fixed point for
        // contrast and saturation.
        sws_setColorspaceDetails(scaler_.get(), sws_getCoefficients(colors), frame.color_range == AVCOL_RANGE_JPEG,
                                 sws_getCoefficients(SWS_CS_DEFAULT), 1, 0, 1 << 16, 1 << 16);
        std::uint8_t* const rows[4] = {picture.rgba.data()};
        const int rowBytes[4] = {4 * picture.width};
        return sws_scale(scaler_.get(), frame.data, frame.linesize, 0, frame.height, rows, rowBytes) > 0;
    }

private:
    std::unique_ptr<SwsContext, FreeScaler> scaler_;
};

}  // namespace

struct FilmPictures::State {
    explicit State(const std::string& path) : name(path), track(path, AVMEDIA_TYPE_VIDEO) {}
    ~State();

    struct Shot {
        std::int64_t from, until;
        std::shared_ptr<Picture> picture;
    };

    void work();
    std::shared_ptr<Picture> freePicture();

    std::string name;
    Track track;
    int width = 0, height = 0;
    std::int64_t duration = 0;
    // Keeps the picture last given out by at() in use, so that the thread doesn't write into it.
    std::shared_ptr<Picture> shown;
    std::thread thread;

    std::mutex mutex;  ///< for all that follows
    std::condition_variable changed;
    std::deque<Shot> ahead;
    std::vector<Shot> opening;                       ///< kept, so that a rewound film goes on without waiting
    std::vector<std::shared_ptr<Picture>> pictures;  ///< all there are; those that nobody else holds are free
    std::optional<std::int64_t> seekTo;
    std::int64_t end = 0;  ///< of the last picture decoded
    bool finished = false;
    bool quit = false;
};

FilmPictures::State::~State() {
    {
        // Set under the lock, or the thread could miss it between its check and its wait. The join
        // must come before the members it uses are destroyed.
        const std::lock_guard lock(mutex);
        quit = true;
    }
    changed.notify_all();
    if (thread.joinable()) thread.join();
}

std::shared_ptr<Picture> FilmPictures::State::freePicture() {
    for (const auto& picture : pictures)
        if (picture.use_count() == 1) return picture;
    const std::size_t bytes = static_cast<std::size_t>(width) * static_cast<std::size_t>(height) * 4;
    return pictures.emplace_back(new Picture{width, height, Bytes(bytes)});
}

// Runs on the thread until quit. Each round decodes one frame without the lock, so that at() can
// go on taking pictures meanwhile.
void FilmPictures::State::work() {
    PictureConverter converter;
    std::int64_t wantedFrom = 0;
    std::unique_lock lock(mutex);
    for (;;) {
        changed.wait(lock, [this] { return quit || seekTo || (!finished && ahead.size() < picturesAhead); });
        if (quit) return;
        const auto seek = std::exchange(seekTo, std::nullopt);
        const std::int64_t endSoFar = end;
        // Holding the picture here marks it as taken while the lock is off.
        Shot shot{0, 0, freePicture()};

        lock.unlock();
        if (seek) track.seek(wantedFrom = *seek, tickBase);
        const AVFrame* frame = track.next();
        if (frame) {
            shot.from = track.time(frame->best_effort_timestamp, tickBase);
            shot.until = track.time(frame->best_effort_timestamp + frame->pkt_duration, tickBase);
        } else if (endSoFar > 0 && endSoFar + lackAllowed < duration) {
            report("film", text(name, ": breaks off after ", endSoFar / ticksPerSecond, " s"));
        }
        // After a seek to tick 100 that lands on 80, pictures ending by 100 are decoded but not
        // converted. One from 98 to 102 is kept, as it's the one to be seen at 100.
        const bool wanted = frame && shot.until > wantedFrom && converter.convert(*frame, *shot.picture);
        lock.lock();

        // A seek came during decoding, so this frame belongs to the old position. The wait lets
        // the new seek through at once.
        if (seekTo) continue;
        finished = !frame;
        if (frame) end = shot.until;
        if (wanted) {
            // Only a run from the very start fills this. The copy shares the picture, which
            // therefore never becomes free again.
            if (wantedFrom == 0 && opening.size() < picturesKept) opening.push_back(shot);
            ahead.push_back(std::move(shot));
        }
        changed.notify_all();
    }
}

FilmPictures::FilmPictures(std::unique_ptr<State> state) : state_(std::move(state)) {}
FilmPictures::~FilmPictures() = default;

std::unique_ptr<FilmPictures> FilmPictures::open(const std::string& path) {
    auto state = std::make_unique<State>(path);
    State& s = *state;
    if (!s.track) {
        report("film", text(path, ": missing or no film"));
        return nullptr;
    }
    s.width = s.track.decoder().width;
    s.height = s.track.decoder().height;
    s.duration = s.track.duration(tickBase);
    if (s.width < 1 || s.height < 1 || s.width > widestPicture || s.height > widestPicture) {
        report("film", text(path, ": can't show pictures of ", s.width, " x ", s.height));
        return nullptr;
    }
    // The size must be set before this, as the thread makes its pictures from it. The reference
    // stays good when the unique_ptr moves, since State itself stays in place.
    s.thread = std::thread([&s] { s.work(); });
    std::unique_lock lock(s.mutex);
    // Finished with an empty queue means that not one picture could be decoded and converted.
    s.changed.wait(lock, [&s] { return s.finished || !s.ahead.empty(); });
    const bool readable = !s.ahead.empty();
    lock.unlock();
    if (readable) return std::unique_ptr<FilmPictures>(new FilmPictures(std::move(state)));
    report("film", text(path, ": no picture in it can be read"));
    return nullptr;
}

std::int64_t FilmPictures::duration() const {
    return state_->duration;
}

void FilmPictures::seek(std::int64_t tick) {
    State& s = *state_;
    const std::lock_guard lock(s.mutex);
    s.ahead.clear();
    if (tick == 0) s.ahead.assign(s.opening.begin(), s.opening.end());
    // If the kept pictures last until tick 6, they are shown at once while the thread goes on from
    // 6. Without any, it starts at the wanted tick itself.
    s.seekTo = s.ahead.empty() ? tick : s.ahead.back().until;
    // Otherwise at() would take the empty queue for the end of the film.
    s.finished = false;
    s.changed.notify_all();
}

// Takes all that is due and returns the latest: with pictures from 4, 6 and 8, tick 7 gives the
// one from 6 and leaves 8. The pointer holds until a later call takes another picture.
const Picture* FilmPictures::at(std::int64_t tick) {
    State& s = *state_;
    const Picture* news = nullptr;
    std::unique_lock lock(s.mutex);
    for (;;) {
        // Waits even if the shown picture is still right, because only the next one's start tells.
        s.changed.wait(lock, [&s] { return s.finished || !s.ahead.empty(); });
        if (s.ahead.empty() || s.ahead.front().from > tick) return news;
        s.shown = std::move(s.ahead.front().picture);
        s.ahead.pop_front();
        // There's room in the queue again, so the thread may decode on.
        s.changed.notify_all();
        news = s.shown.get();
    }
}

bool FilmPictures::over(std::int64_t tick) const {
    const std::lock_guard lock(state_->mutex);
    // An empty queue isn't enough: the last picture stays until its own end.
    return state_->finished && state_->ahead.empty() && tick >= state_->end;
}

std::shared_ptr<Sound> readFilmSound(const std::string& path) {
    auto track = std::make_unique<Track>(path, AVMEDIA_TYPE_AUDIO);
    if (!*track) return nullptr;
    const int rate = track->decoder().sample_rate;
    const int channels = std::min(track->decoder().ch_layout.nb_channels, 2);
    // A rate of 0 would make a time base that divides by zero.
    const std::int64_t length = track->duration({1, std::max(rate, 1)});
    const std::uint64_t bytes = track->bytes();
    // All that is asked of the track comes before this move. The function shares the samples, so
    // it can be copied and keeps the file open for as long as a copy exists.
    const auto samples = std::make_shared<TrackSamples>(std::move(track), rate, channels);
    return fillSound(
        rate, channels, length, bytes,
        [samples](float* target, std::int64_t frames) { return samples->read(target, frames); }, path);
}

}  // namespace stage
