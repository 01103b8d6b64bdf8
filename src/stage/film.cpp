/*
 * Plays a film by counting ticks and asking for the picture due at each. The file is opened on
 * another thread, and tick() does nothing until that is done; then it starts the sound, uploads
 * new pictures to one texture and calls back at the first picture and at the end. What belongs to
 * the running film sits in Playing, which close() lets go, so most methods check for it first.
 */
#include "stage/film.h"

#include "stage/filmfile.h"
#include "stage/loader.h"
#include "stage/painter.h"

#include <algorithm>
#include <chrono>
#include <future>
#include <utility>

namespace stage {

struct Film::Playing {
    struct Content {
        std::unique_ptr<FilmPictures> pictures;  ///< null for a broken file
        std::shared_ptr<Sound> sound;
    };

    Playing(Mixer& m, const std::string& path)
        : mixer(m), opening(std::async(std::launch::async, [path] {
              Content content{FilmPictures::open(path), nullptr};
              if (content.pictures) content.sound = readFilmSound(path);
              return content;
          })) {}
    ~Playing() { channel.stop(); }

    /// Opening takes the time of several frames.
    bool stillOpens() const {
        // With Loader::inStep set this is false at once, and content() then holds up the tick
        // until the file is open.
        return opening.valid() && !Loader::inStep &&
               opening.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    }
    /// Waits for it.
    Content& content() {
        // get() leaves the future invalid, so later calls go straight to what was opened.
        if (opening.valid()) opened = opening.get();
        return opened;
    }

    Mixer& mixer;
    std::future<Content> opening;
    Content opened;
    SoundChannel channel;
    double volume = 1;

    std::int64_t time = 0;  ///< in ticks, of the next picture
    bool soundDue = true;   ///< starts with the next picture
    bool ended = false;

    std::function<void()> onFirstPicture;
    std::function<void()> onEnd;
};

Film::Film(Owner& owner, Mixer& mixer, const std::string& path) : playing_(std::make_shared<Playing>(mixer, path)) {
    owner.everyTick([this, playing = std::weak_ptr(playing_)] {
        // The lock fails once the film is closed or destroyed, so `this` isn't touched then. While
        // it holds, a callback may close the film without freeing Playing under tick().
        if (const auto untilReturn = playing.lock()) tick();
    });
}

Film::~Film() {
    close();
}

void Film::tick() {
    Playing& film = *playing_;  // lives through its own callbacks, see the constructor
    if (film.ended || film.stillOpens()) return;

    const auto& [pictures, sound] = film.content();
    const std::int64_t now = film.time++;
    if (film.soundDue) {
        film.soundDue = false;
        film.channel = film.mixer.play(sound, 1000.0 * static_cast<double>(now) / ticksPerSecond, 1, film.volume);
    }
    if (const Picture* picture = pictures ? pictures->at(now) : nullptr) {
        if (texture_)
            texture_->upload(*picture);
        else
            texture_ = std::make_shared<Texture>(*picture);
        // Emptied before the call, so it runs once and may set a successor.
        if (const auto first = std::exchange(film.onFirstPicture, nullptr)) first();
    } else if (!pictures || pictures->over(now)) {
        film.ended = true;
        // Takes back the step made above, so position() stays at the end.
        film.time = now;
        film.channel.stop();
        // Called through a copy, since the callback may replace onEnd while it runs.
        if (const auto end = film.onEnd) end();
    }
}

void Film::onFirstPicture(std::function<void()> f) {
    if (playing_) playing_->onFirstPicture = std::move(f);
}

void Film::onEnd(std::function<void()> f) {
    if (playing_) playing_->onEnd = std::move(f);
}

void Film::seek(double seconds) {
    if (!playing_ || !playing_->content().pictures) return;
    const double wanted = seconds > 0 ? std::min(seconds, duration()) : 0;
    playing_->time = std::llround(wanted * ticksPerSecond);
    playing_->opened.pictures->seek(playing_->time);
    playing_->channel.stop();
    // The next tick starts the sound again from the new time.
    playing_->soundDue = true;
    playing_->ended = false;
}

double Film::position() const {
    return playing_ ? static_cast<double>(playing_->time) / ticksPerSecond : 0;
}

double Film::duration() const {
    const FilmPictures* pictures = playing_ ? playing_->content().pictures.get() : nullptr;
    return pictures ? static_cast<double>(pictures->duration()) / ticksPerSecond : 0;
}

double Film::volume() const {
    return playing_ ? playing_->volume : 0;
}

void Film::setVolume(double volume) {
    if (!playing_) return;
    playing_->volume = std::clamp(volume, 0.0, 1.0);
    playing_->channel.setVolume(volume);
}

void Film::close() {
    playing_.reset();
    if (texture_) texture_->free();
    texture_.reset();
}

Rect Film::ownBounds() const {
    if (!texture_) return {};
    return {0, 0, static_cast<double>(texture_->width()), static_cast<double>(texture_->height())};
}

void Film::draw(Painter& painter) {
    if (texture_) painter.drawRegion(wholeOf(texture_), 0xFFFFFF);
}

}  // namespace stage
