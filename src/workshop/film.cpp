/*
 * Turns a film's source into the bytes of an MP4 file, or takes them from the store. The scenes
 * are made into clips first, because their timelines are part of the key in the store. Only when
 * the film isn't there are the clips' regions drawn, the sound made and cut to length, and the
 * shots drawn and packed one after the other. Pictures are drawn on several cores but reach the
 * encoder in order, and the sound follows them in blocks, so that both streams grow together in
 * the file.
 */
#include "workshop/film.h"

#include "workshop/crew.h"
#include "workshop/fault.h"
#include "workshop/frame.h"
#include "workshop/marks.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

#include <algorithm>
#include <cmath>

namespace workshop {

namespace {

constexpr int frameRate = 30, soundRate = 44100;
constexpr int soundBits = 160000;
constexpr const char *quality = "20", *effort = "veryfast", *encoderThreads = "4";  // the same file on every machine
constexpr int framesAtOnce = 48;  ///< drawn on all cores before they are packed

// FFmpeg's calls answer a failure with a negative number; this turns it into a Fault and lets
// other results through.
int checked(int result, const char* what) {
    if (result < 0) throw Fault(std::string("the film's ") + what + " can't be packed");
    return result;
}

// One scene on its way into the film. The regions stay empty until `prepare` draws them, and both
// fades are counted in frames, where 0 means none.
struct Shot {
    Clip clip;
    std::map<std::string, Picture> regions;
    int frames = 0, fadeIn = 0, fadeOut = 0;

    // How bright a frame is, counted from 1: 0 is black, 1 is untouched. The half frame makes both
    // fades mirror images. With a fadeIn of 10, frame 1 has 0.05 and frame 10 has 0.95; with a
    // fadeOut of 10 in 100 frames, frame 91 has 0.95 and frame 100 has 0.05. Where the fades
    // overlap, the darker one counts.
    double light(int frame) const {
        const double in = fadeIn ? (frame - 0.5) / fadeIn : 1, out = fadeOut ? (frames - frame + 0.5) / fadeOut : 1;
        return std::clamp(std::min(in, out), 0.0, 1.0);
    }
};

/// How many parts from the back on look the same in all frames.
size_t stillParts(const Json& timeline) {
    const Json& parts = timeline["parts"];
    size_t still = 0;
    std::vector<bool> moves(parts.size());
    bool open = true;
    for (size_t i = 0; i < parts.size(); ++i) {
        const Json& part = parts[i];
        // A value that is an array changes over time; a plain one holds for the whole clip.
        for (const char* key : {"x", "y", "scaleX", "scaleY", "rotation", "skewX", "alpha", "picture", "tint"})
            moves[i] = moves[i] || (part.contains(key) && part[key].is_array());
        // A part moves with its parent. The parent's answer has to be known by now, so parents
        // stand before their children in the list.
        if (const int parent = part.value("parent", -1); parent >= 0)
            moves[i] = moves[i] || moves[static_cast<size_t>(parent)];
        // The run ends at the first part that both moves and has a picture. A moving joint without
        // regions draws nothing and doesn't end it. With a still hill, a moving joint and a moving
        // arm on it that has regions, the answer is 2.
        open = open && (!moves[i] || !part.contains("regions"));
        if (open) still = i + 1;
    }
    return still;
}

/// An MP4 file that grows in memory.
class Mp4 {
public:
    Mp4(int width, int height, int drawnWidth, int drawnHeight) {
        av_log_set_level(AV_LOG_ERROR);
        checked(avformat_alloc_output_context2(&format_, nullptr, "mp4", nullptr), "file");
        checked(avio_open_dyn_buf(&format_->pb), "file");
        // Together with the same flag on the encoders, this keeps library versions out of the
        // file, so that equal input can give equal bytes.
        format_->flags |= AVFMT_FLAG_BITEXACT;
        const AVCodec* codec = avcodec_find_encoder_by_name("libx264");
        if (!codec) throw Fault("no H.264 encoder for films");
        video_.open(format_, codec, [&](AVCodecContext& context) {
            context.width = width, context.height = height;
            context.time_base = {1, frameRate}, context.framerate = {frameRate, 1};
            // This format stores colour at half the size both ways, so the film's width and height
            // have to be even.
            context.pix_fmt = AV_PIX_FMT_YUV420P;
            // At most 120 pictures, or four seconds, lie between two key frames, which are the
            // places a player can jump to.
            context.gop_size = 4 * frameRate;
            for (const auto& [key, value] :
                 {std::pair{"preset", effort}, {"crf", quality}, {"threads", encoderThreads}})
                av_opt_set(&context, key, value, AV_OPT_SEARCH_CHILDREN);
        });
        codec = avcodec_find_encoder(AV_CODEC_ID_AAC);
        sound_.open(format_, codec, [&](AVCodecContext& context) {
            context.sample_rate = soundRate, context.time_base = {1, soundRate};
            context.sample_fmt = AV_SAMPLE_FMT_FLTP, context.bit_rate = soundBits;
            av_channel_layout_default(&context.ch_layout, 2);
        });
        // The head describes both streams, so both encoders have to be open before it is written.
        // Writing it may also change the streams' time bases.
        checked(avformat_write_header(format_, nullptr), "head");
        video_.frame->width = width, video_.frame->height = height, video_.frame->format = AV_PIX_FMT_YUV420P;
        checked(av_frame_get_buffer(video_.frame, 0), "picture");
        // Frames are drawn at the film's size times `pixels` and brought to the film's own size
        // here, together with the change from BGRA to YUV.
        scaler_ = sws_getContext(drawnWidth, drawnHeight, AV_PIX_FMT_BGRA, width, height, AV_PIX_FMT_YUV420P,
                                 SWS_BICUBIC | SWS_ACCURATE_RND, nullptr, nullptr, nullptr);
    }
    ~Mp4() {
        sws_freeContext(scaler_);
        std::uint8_t* rest = nullptr;
        // After `finish` the buffer is gone and pb is null; this is for a film that was given up
        // halfway. The tracks free their encoders themselves.
        if (format_->pb) avio_close_dyn_buf(format_->pb, &rest), av_free(rest);
        avformat_free_context(format_);
    }
    Mp4(const Mp4&) = delete;

    void picture(const Picture& picture) {
        // The encoder may still hold the last picture's buffer. This gives the frame a new one in
        // that case, so that a waiting picture isn't painted over.
        checked(av_frame_make_writable(video_.frame), "picture");
        const auto* pixels = reinterpret_cast<const std::uint8_t*>(picture.pixels.data());
        const int stride = picture.width * 4;
        sws_scale(scaler_, &pixels, &stride, 0, picture.height, video_.frame->data, video_.frame->linesize);
        video_.send(format_, 1);
    }

    /// Adds as much of the sound as belongs to the pictures so far.
    void catchUp(const FilmSound& sound) {
        const int step = sound_.context->frame_size;
        // One picture lasts 44100 / 30 = 1470 samples, but the encoder takes whole blocks. With
        // blocks of 1024, 48 pictures make 70560 samples, of which 68 blocks or 69632 samples are
        // due now; the rest waits for a later call. Multiplying before dividing keeps the count
        // exact.
        const std::int64_t until = video_.time * soundRate / frameRate / step * step;
        while (sound_.time < until) {
            const auto at = static_cast<size_t>(sound_.time);
            AVFrame& frame = *sound_.frame;
            frame.nb_samples = step, frame.format = AV_SAMPLE_FMT_FLTP;
            frame.sample_rate = soundRate;
            av_channel_layout_copy(&frame.ch_layout, &sound_.context->ch_layout);
            checked(av_frame_get_buffer(&frame, 0), "sound");
            for (int channel = 0; channel < 2; ++channel) {
                const std::vector<float>& samples = channel ? sound.right : sound.left;
                auto* out = reinterpret_cast<float*>(frame.data[channel]);
                for (size_t i = 0; i < static_cast<size_t>(step); ++i)
                    out[i] = at + i < samples.size() ? samples[at + i] : 0;
            }
            sound_.send(format_, step);
            av_frame_unref(&frame);
        }
    }

    // Both encoders hold back packets, so they are drained before the end of the file is written.
    // Closing the buffer hands over its memory, which is copied and freed here; pb becomes null so
    // that the destructor doesn't close it again.
    Bytes finish() {
        video_.drain(format_), sound_.drain(format_);
        checked(av_write_trailer(format_), "end");
        std::uint8_t* data = nullptr;
        const int size = avio_close_dyn_buf(format_->pb, &data);
        format_->pb = nullptr;
        Bytes file(data, data + size);
        av_free(data);
        return file;
    }

private:
    struct Track {
        AVCodecContext* context = nullptr;
        AVStream* stream = nullptr;
        AVFrame* frame = av_frame_alloc();
        AVPacket* packet = av_packet_alloc();
        std::int64_t time = 0;  ///< in the stream's own steps: pictures or samples

        ~Track() {
            av_packet_free(&packet);
            av_frame_free(&frame);
            avcodec_free_context(&context);
        }
        void open(AVFormatContext* format, const AVCodec* codec, const std::function<void(AVCodecContext&)>& set) {
            context = avcodec_alloc_context3(codec);
            // The encoder's setup data goes into the stream's parameters instead of the packets,
            // because MP4 keeps it in the head of the file.
            context->flags |= AV_CODEC_FLAG_GLOBAL_HEADER | AV_CODEC_FLAG_BITEXACT;
            set(*context);
            checked(avcodec_open2(context, codec, nullptr), "encoder");
            stream = avformat_new_stream(format, nullptr);
            stream->time_base = context->time_base;
            checked(avcodec_parameters_from_context(stream->codecpar, context), "stream");
        }
        // `length` is how far the frame moves the track's time: 1 for a picture, a block of
        // samples for sound.
        void send(AVFormatContext* format, int length) {
            frame->pts = time;
            time += length;
            checked(avcodec_send_frame(context, frame), "stream");
            write(format);
        }
        void drain(AVFormatContext* format) {
            // A null frame tells the encoder that no more will come, and it gives out what it held
            // back.
            checked(avcodec_send_frame(context, nullptr), "stream");
            write(format);
        }
        void write(AVFormatContext* format) {
            // One frame may yield no packet or several. A negative answer ends the loop; usually
            // it means that the encoder wants more input or is empty.
            while (avcodec_receive_packet(context, packet) >= 0) {
                // The encoder counts in its own time base, the file in the one that the stream has
                // since the head was written.
                av_packet_rescale_ts(packet, context->time_base, stream->time_base);
                packet->stream_index = stream->index;
                checked(av_interleaved_write_frame(format, packet), "stream");
            }
        }
    };
    AVFormatContext* format_ = nullptr;
    Track video_, sound_;
    SwsContext* scaler_ = nullptr;
};

// Makes the scenes' clips side by side. The vector has its full size beforehand and each task
// fills only its own shot, so no lock is needed. A fault is marked with the scene's number from 1.
std::vector<Shot> readShots(const Folder& folder, const Json& source) {
    std::vector<Shot> shots(source.at("scenes").size());
    onAllCores(static_cast<int>(shots.size()), [&](int i) {
        const auto number = static_cast<size_t>(i) + 1;
        at("scene " + std::to_string(number), [&] {
            Shot& shot = shots[number - 1];
            const Point fade = pointOf(source["scenes"][number - 1].value("fade", Json{0, 0}));
            shot.fadeIn = static_cast<int>(fade.x), shot.fadeOut = static_cast<int>(fade.y);
            shot.clip = makeScene(folder, source, number);
            shot.frames = shot.clip.json["frames"];
        });
    });
    return shots;
}

/// Draws the pictures of all shots, while the sound is made.
FilmSound prepare(std::vector<Shot>& shots, double pixels, const std::function<FilmSound()>& sound) {
    FilmSound heard;
    std::vector<std::pair<Shot*, std::string>> wishes;
    for (Shot& shot : shots)
        for (const auto& [name, drawing] : shot.clip.regions) {
            // The entry is made before the tasks start. They then only assign to entries that
            // exist and never change the shape of a map that others use.
            shot.regions[name];
            wishes.emplace_back(&shot, name);
        }
    // Task 0 makes the sound, and task i draws wish i - 1.
    onAllCores(static_cast<int>(wishes.size()) + 1, [&](int i) {
        if (i == 0) {
            heard = sound();
            return;
        }
        const auto& [shot, name] = wishes[static_cast<size_t>(i) - 1];
        shot->regions.at(name) = render(*shot->clip.regions.at(name), pixels);
    });
    return heard;
}

/// The sound ends with the picture, and fades with it.
void fit(FilmSound& sound, const std::vector<Shot>& shots) {
    size_t length = 0;
    // A scene of 90 frames takes 90 * 1470 = 132300 samples. The sum needs no rounding, since
    // 44100 is a multiple of 30.
    for (const Shot& shot : shots) length += static_cast<size_t>(shot.frames) * soundRate / frameRate;
    const size_t fading = static_cast<size_t>(shots.back().fadeOut) * soundRate / frameRate;
    for (std::vector<float>* side : {&sound.left, &sound.right}) {
        // Sound that is too long is cut, and sound that is too short is filled with silence.
        side->resize(length);
        // Counts back from the last sample, which becomes 0. A fadeOut of 10 frames reaches over
        // 14700 samples. Only the last shot's fade touches the sound; fades between scenes darken
        // the picture alone.
        for (size_t i = 0; i < fading; ++i)
            (*side)[length - 1 - i] *= static_cast<float>(i) / static_cast<float>(fading);
    }
}

/// Draws the frames of a shot, as many at once as memory allows, and hands them to the film.
void shoot(Mp4& film, const Shot& shot, int width, int height, double pixels, const FilmSound& sound) {
    const Json& timeline = shot.clip.json;
    const size_t still = stillParts(timeline);
    const Matrix view = Matrix::scaled(pixels, pixels);
    Picture ground(width, height);  // what never changes, drawn once
    drawParts(ground, timeline, shot.regions, 1, view, pixels, 0, still);
    // 100 frames go in batches of 48, 48 and 4. A picture of 1920 by 1080 takes about 8 MB, so a
    // full batch holds some 400 MB; a larger batch costs memory in proportion.
    for (int from = 1; from <= shot.frames; from += framesAtOnce) {
        std::vector<Picture> frames(static_cast<size_t>(std::min(framesAtOnce, shot.frames - from + 1)));
        onAllCores(static_cast<int>(frames.size()), [&](int i) {
            Picture& picture = frames[static_cast<size_t>(i)];
            picture = ground;
            drawParts(picture, timeline, shot.regions, from + i, view, pixels, still);
            // Black is laid over the finished frame, still parts included, so the shared ground
            // itself stays bright.
            if (const double light = shot.light(from + i); light < 1) {
                Pen pen(picture);
                cairo_set_source_rgba(pen, 0, 0, 0, 1 - light);
                cairo_paint(pen);
            }
        });
        for (const Picture& picture : frames) film.picture(picture);
        film.catchUp(sound);
    }
}

}  // namespace

// The fade belongs to the film and is taken out before the clip is made; the film's size is put
// in. `number` counts from 1, and one outside the list throws.
Clip makeScene(const Folder& folder, const Json& film, size_t number) {
    Json scene = film.at("scenes").at(number - 1);
    scene.erase("fade");
    scene["size"] = film.at("size");
    return makeClip(folder, scene);
}

// The clips are made even when the film is stored, since their timelines are part of the recipe.
// Whatever else comes to change the film's bytes has to join the recipe, as the fades do, which no
// clip contains. Otherwise the store hands out an old film.
Bytes makeFilm(const Folder& folder, const Json& source, Store& store, const std::string& soundRecipe,
               const std::function<FilmSound()>& sound) {
    onlyKnows("a film", source, {"size", "pixels", "scenes", "sounds", "about"});
    const Point size = pointOf(source.at("size"));
    const double pixels = source.value("pixels", 1.0);
    const auto drawn = [pixels](double length) { return static_cast<int>(std::lround(length * pixels)); };

    std::vector<Shot> shots = readShots(folder, source);
    std::string recipe = marks::films + source["size"].dump() + std::to_string(pixels) + soundRecipe;
    for (const Shot& shot : shots)
        recipe += shot.clip.json.dump() + std::to_string(shot.fadeIn) + "," + std::to_string(shot.fadeOut);

    return store.bytes(recipe, [&] {
        FilmSound heard = prepare(shots, pixels, sound);
        fit(heard, shots);
        Mp4 file(static_cast<int>(size.x), static_cast<int>(size.y), drawn(size.x), drawn(size.y));
        for (Shot& shot : shots) {
            shoot(file, shot, drawn(size.x), drawn(size.y), pixels, heard);
            // The regions of a finished shot aren't needed again, so their memory is free while
            // later shots are drawn.
            shot.regions.clear();
        }
        return file.finish();
    });
}

}  // namespace workshop
