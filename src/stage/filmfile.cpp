#include "stage/filmfile.h"

#include "stage/clock.h"
#include "stage/log.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/imgutils.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>
#include <vector>

namespace stage {

namespace {

constexpr int picturesAhead = 6;
constexpr int widestPicture = 4096;
constexpr int decoderThreads = 4;
constexpr int lackAllowed = ticksPerSecond / 2;  ///< at the end, where the sound may go on a little
constexpr int heightOfHd = 720;  ///< from here on colours follow the newer rule where a film doesn't say it
constexpr AVRational tickBase{1, ticksPerSecond};

template <auto Free>
struct FreeByAddress {
    template <class T>
    void operator()(T* object) const {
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
    Track(const std::string& path, AVMediaType type) {
        av_log_set_level(AV_LOG_QUIET);
        AVFormatContext* opened = nullptr;
        // "file:" keeps colons in folder names from being taken for something else.
        if (avformat_open_input(&opened, ("file:" + path).c_str(), nullptr, nullptr) < 0) return;
        file_.reset(opened);
        if (avformat_find_stream_info(file_.get(), nullptr) < 0) return;
        const AVCodec* codec = nullptr;
        const int index = av_find_best_stream(file_.get(), type, -1, -1, &codec, 0);
        if (index < 0) return;
        for (unsigned i = 0; i < file_->nb_streams; ++i)
            if (static_cast<int>(i) != index) file_->streams[i]->discard = AVDISCARD_ALL;
        AVStream* stream = file_->streams[index];
        decoder_.reset(avcodec_alloc_context3(codec));
        avcodec_parameters_to_context(decoder_.get(), stream->codecpar);
        decoder_->pkt_timebase = stream->time_base;
        decoder_->thread_count = type == AVMEDIA_TYPE_VIDEO ? decoderThreads : 1;
        if (avcodec_open2(decoder_.get(), codec, nullptr) == 0) stream_ = stream;
    }

    explicit operator bool() const { return stream_; }
    const AVCodecContext& decoder() const { return *decoder_; }
    std::uint64_t bytes() const { return static_cast<std::uint64_t>(std::max<std::int64_t>(avio_size(file_->pb), 0)); }

    std::int64_t duration(AVRational base) const {
        return std::max<std::int64_t>(av_rescale_q(file_->duration, AV_TIME_BASE_Q, base), 0);
    }
    std::int64_t time(std::int64_t streamTime, AVRational base) const {
        return av_rescale_q_rnd(streamTime, stream_->time_base, base, AV_ROUND_UP);
    }
    void seek(std::int64_t time, AVRational base) {
        av_seek_frame(file_.get(), stream_->index, av_rescale_q(time, base, stream_->time_base), AVSEEK_FLAG_BACKWARD);
        avcodec_flush_buffers(decoder_.get());
    }

    /// The next frame, or null at the end. It holds until the next call.
    AVFrame* next() {
        for (;;) {
            const int result = avcodec_receive_frame(decoder_.get(), frame_.get());
            if (result == 0) return frame_.get();
            if (result != AVERROR(EAGAIN)) return nullptr;
            if (av_read_frame(file_.get(), packet_.get()) < 0) {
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

/// Turns a film's sound into plain stereo samples.
class TrackSamples {
public:
    explicit TrackSamples(std::unique_ptr<Track> track) : track_(std::move(track)) {}

    std::int64_t read(float* stereo, std::int64_t frames) {
        std::int64_t done = 0;
        while (done < frames && (taken_ < piece_->nb_samples || nextPiece())) {
            const std::int64_t count = std::min(frames - done, silence_ > 0 ? silence_ : piece_->nb_samples - taken_);
            float* target = stereo + 2 * done;
            if (silence_ > 0) {
                std::fill_n(target, 2 * count, 0.0f);
                silence_ -= count;
            } else {
                std::copy_n(reinterpret_cast<const float*>(piece_->data[0]) + 2 * taken_, 2 * count, target);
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
        const bool first = !piece_->data[0];
        av_frame_unref(piece_.get());
        piece_->format = AV_SAMPLE_FMT_FLT;
        piece_->ch_layout = AV_CHANNEL_LAYOUT_STEREO;
        piece_->sample_rate = track_->decoder().sample_rate;
        taken_ = 0;
        if (swr_convert_frame(converter_.get(), piece_.get(), frame) < 0) return false;
        if (first && frame->pts != AV_NOPTS_VALUE)
            silence_ = std::max<std::int64_t>(track_->time(frame->pts, {1, piece_->sample_rate}), 0);
        return true;
    }

    std::unique_ptr<Track> track_;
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
        scaler_.reset(sws_getCachedContext(scaler_.release(), frame.width, frame.height, format, picture.width,
                                           picture.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
        if (!scaler_) return false;
        const int colors = frame.colorspace != AVCOL_SPC_UNSPECIFIED ? frame.colorspace
                           : frame.height >= heightOfHd              ? AVCOL_SPC_BT709
                                                                     : AVCOL_SPC_SMPTE170M;
        sws_setColorspaceDetails(scaler_.get(), sws_getCoefficients(colors), frame.color_range == AVCOL_RANGE_JPEG,
                                 sws_getCoefficients(SWS_CS_DEFAULT), 1, 0, 1 << 16, 1 << 16);
        picture.rgba.resize(static_cast<std::size_t>(picture.width) * static_cast<std::size_t>(picture.height) * 4);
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
    void work();

    std::string name;
    Track track;
    Picture shown;
    std::thread thread;

    std::mutex mutex;  ///< for all that follows
    std::condition_variable changed;
    struct Shot {
        std::int64_t from;
        Picture picture;
    };
    std::deque<Shot> ahead;
    std::vector<Picture> spare;
    std::optional<std::int64_t> seekTo;
    std::int64_t end = 0;  ///< of the last picture decoded
    bool finished = false;
    bool quit = false;
};

FilmPictures::State::~State() {
    {
        const std::lock_guard lock(mutex);
        quit = true;
    }
    changed.notify_all();
    if (thread.joinable()) thread.join();
}

void FilmPictures::State::work() {
    PictureConverter converter;
    std::int64_t wantedFrom = 0;
    std::unique_lock lock(mutex);
    for (;;) {
        changed.wait(lock, [this] { return quit || seekTo || (!finished && ahead.size() < picturesAhead); });
        if (quit) return;
        const auto seek = std::exchange(seekTo, std::nullopt);
        Picture picture{track.decoder().width, track.decoder().height, {}};
        if (!spare.empty()) {
            picture = std::move(spare.back());
            spare.pop_back();
        }

        const std::int64_t ended = end;
        lock.unlock();
        if (seek) track.seek(wantedFrom = *seek, tickBase);
        const AVFrame* frame = track.next();
        std::int64_t from = 0, until = 0;
        if (frame) {
            from = track.time(frame->best_effort_timestamp, tickBase);
            until = track.time(frame->best_effort_timestamp + frame->pkt_duration, tickBase);
        }
        const bool wanted = frame && until > wantedFrom && converter.convert(*frame, picture);
        if (!frame && ended > 0 && ended + lackAllowed < track.duration(tickBase))
            report("film", text(name, ": breaks off after ", ended / ticksPerSecond, " s"));
        lock.lock();

        if (!seekTo) {
            finished = !frame;
            if (frame) end = until;
            if (wanted) ahead.push_back({from, std::move(picture)});
            changed.notify_all();
        }
        if (!picture.rgba.empty()) spare.push_back(std::move(picture));
    }
}

FilmPictures::FilmPictures(std::unique_ptr<State> state) : state_(std::move(state)) {}
FilmPictures::~FilmPictures() = default;

std::unique_ptr<FilmPictures> FilmPictures::open(const std::string& path) {
    auto state = std::make_unique<State>(path);
    if (!state->track) {
        report("film", text(path, ": missing or no film"));
        return nullptr;
    }
    const int width = state->track.decoder().width, height = state->track.decoder().height;
    if (width < 1 || height < 1 || width > widestPicture || height > widestPicture) {
        report("film", text(path, ": can't show pictures of ", width, " x ", height));
        return nullptr;
    }
    state->thread = std::thread([&s = *state] { s.work(); });
    bool readable;
    {
        std::unique_lock lock(state->mutex);
        state->changed.wait(lock, [&] { return state->finished || !state->ahead.empty(); });
        readable = !state->ahead.empty();
    }
    if (!readable) {
        report("film", text(path, ": no picture in it can be read"));
        return nullptr;
    }
    return std::unique_ptr<FilmPictures>(new FilmPictures(std::move(state)));
}

std::int64_t FilmPictures::duration() const {
    return state_->track.duration(tickBase);
}

void FilmPictures::seek(std::int64_t tick) {
    State& s = *state_;
    {
        const std::lock_guard lock(s.mutex);
        s.seekTo = tick;
        s.finished = false;
        for (State::Shot& shot : s.ahead) s.spare.push_back(std::move(shot.picture));
        s.ahead.clear();
    }
    s.changed.notify_all();
}

const Picture* FilmPictures::at(std::int64_t tick) {
    State& s = *state_;
    const Picture* news = nullptr;
    std::unique_lock lock(s.mutex);
    for (;;) {
        s.changed.wait(lock, [&s] { return s.finished || !s.ahead.empty(); });
        if (s.ahead.empty() || s.ahead.front().from > tick) return news;
        if (!s.shown.rgba.empty()) s.spare.push_back(std::move(s.shown));
        s.shown = std::move(s.ahead.front().picture);
        s.ahead.pop_front();
        s.changed.notify_all();
        news = &s.shown;
    }
}

bool FilmPictures::over(std::int64_t tick) const {
    const std::lock_guard lock(state_->mutex);
    return state_->finished && state_->ahead.empty() && tick >= state_->end;
}

std::shared_ptr<Sound> readFilmSound(const std::string& path) {
    auto track = std::make_unique<Track>(path, AVMEDIA_TYPE_AUDIO);
    if (!*track) return nullptr;
    const int rate = track->decoder().sample_rate;
    const std::int64_t length = track->duration({1, std::max(rate, 1)});
    const std::uint64_t bytes = track->bytes();
    const auto samples = std::make_shared<TrackSamples>(std::move(track));
    return fillSound(
        rate, 2, length, bytes, [samples](float* stereo, std::int64_t frames) { return samples->read(stereo, frames); },
        path);
}

}  // namespace stage
