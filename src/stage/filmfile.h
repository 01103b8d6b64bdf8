#pragma once

#include "stage/sound.h"
#include "stage/texture.h"

#include <cstdint>
#include <memory>
#include <string>

namespace stage {

/// The pictures of an MP4 file, decoded ahead in the background. Times are ticks of the game's clock from the film's
/// start.
class FilmPictures {
public:
    /// Null, after a log line, for a missing or broken file.
    static std::unique_ptr<FilmPictures> open(const std::string& path);
    ~FilmPictures();

    std::int64_t duration() const;
    void seek(std::int64_t tick);
    /// The picture to be seen at this time, if it's another one than the last time; else null. Waits until it's there.
    /// Times only grow from one seek to the next.
    const Picture* at(std::int64_t tick);
    /// All pictures have been seen for as long as they last.
    bool over(std::int64_t tick) const;

private:
    struct State;
    explicit FilmPictures(std::unique_ptr<State> state);
    std::unique_ptr<State> state_;
};

/// The sound of an MP4 file, arriving in the background. Null when it has none.
std::shared_ptr<Sound> readFilmSound(const std::string& path);

}  // namespace stage
