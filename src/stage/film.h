#pragma once

#include "stage/display.h"
#include "stage/mixer.h"
#include "stage/owner.h"

#include <functional>
#include <memory>
#include <string>

namespace stage {

/// Plays an MP4 file as a picture, in step with the game's clock. It has its own volume.
///
/// A missing or broken file counts as ended: one log line, and `onEnd` in the next tick.
class Film : public DisplayObject {
public:
    /// Begins as soon as the first picture is there, which is found beside the game. The film reads on in ticks of the
    /// owner's clock.
    Film(Owner& owner, Mixer& mixer, const std::string& path);
    ~Film() override;

    void onFirstPicture(std::function<void()> f);
    void onEnd(std::function<void()> f);
    void seek(double seconds);  ///< waits until the file is open, as duration() does
    double position() const;    ///< seconds
    double duration() const;
    double volume() const;
    void setVolume(double volume);
    /// Stops the film and frees everything; a second call does nothing. The object draws nothing from then on.
    void close();
    bool closed() const { return !playing_; }

    Rect ownBounds() const override;

protected:
    void draw(Painter& painter) override;

private:
    struct Playing;
    void tick();

    std::shared_ptr<Playing> playing_;
    std::shared_ptr<Texture> texture_;
};

}  // namespace stage
