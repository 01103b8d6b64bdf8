#pragma once

#include "stage/channel.h"
#include "stage/clock.h"
#include "stage/display.h"

#include <memory>
#include <string>
#include <vector>

namespace stage {

/// One drawing of a timeline, or a joint without a drawing that others hang on.
struct Part {
    int parent = -1;                     ///< an earlier part that carries this one, or -1
    std::vector<std::string> names;      ///< of the pictures that it can show
    std::vector<const Region*> regions;  ///< the same pictures after the upload
    Channel picture;                     ///< index into names, from 0; -1 shows none
    double pivotX = 0, pivotY = 0;
    Channel x, y, scaleX{1}, scaleY{1}, rotation, skewX, alpha{1};
    Channel tint{static_cast<double>(0xFFFFFF)};
    const Blend* blend = nullptr;
};

/// The drawing of an animation, shared by all clips that show it.
struct Timeline {
    std::string id;
    int frames = 1;
    int rate = 30;
    Rect bounds;  ///< over all frames
    std::vector<Part> parts;
};

/// A zip archive of timelines and the atlases that they draw from: "<atlas>.webp" with "<atlas>.xml", "<id>.json".
class TimelineBundle {
public:
    /// Decodes the archive; this may run beside the game. Nothing comes back for a broken archive, and what is broken
    /// in it is left out. Each gives a log line.
    static std::unique_ptr<TimelineBundle> read(std::shared_ptr<const Bytes> file, const std::string& name);
    /// Hands a piece of the pictures to the graphics card; true when it was the last, after which clips can be made.
    bool uploadNext();
    /// False when a part of it was damaged, which the log tells. Certain after the upload.
    bool whole() const { return whole_; }
    /// Frees the pictures at once; clips of it draw nothing from then on.
    void free();

    const std::vector<std::unique_ptr<Timeline>>& timelines() const { return timelines_; }

private:
    struct Sheet {
        std::string name;
        Upload picture;
        Bytes xml;
    };
    std::vector<Sheet> sheets_;  ///< until the upload
    std::vector<std::unique_ptr<TextureAtlas>> atlases_;
    std::vector<std::unique_ptr<Timeline>> timelines_;
    bool whole_ = true;
};

/// Plays a timeline. It stands on frame 1 until it's played, and shows every frame in turn whatever the machine's
/// speed. It keeps playing while it's hidden or out of the tree.
class Clip : public DisplayObject {
public:
    Clip(Clock& clock, const Timeline* timeline);
    ~Clip() override;

    bool loop = true;        ///< else it stops on the last frame (backwards: on the first)
    bool backwards = false;  ///< direction of play
    int rate = 30;           ///< frames a second, 60 at most

    void play();
    void playFrom(int frame);
    void stop();
    void stopAt(int frame);
    bool playing() const { return place_ >= 0; }
    int currentFrame() const { return frame_; }
    int totalFrames() const;
    /// The frame, held to the clip's length. One beyond it is reported: the clip is shorter than the game thinks.
    int within(int frame) const;
    /// How often it has been sent to a frame: whoever did so last has the clip.
    int turns() const { return turns_; }
    const Timeline* timeline() const { return timeline_; }
    /// True until the clip's end; whoever keeps a pointer to a clip that may go before keeps this too.
    std::shared_ptr<const bool> alive();

    Rect ownBounds() const override;
    /// Around all that its frames show; its own bounds may leave room at the sides.
    Rect drawnBounds();

protected:
    void draw(Painter& painter) override;

private:
    friend class Clock;
    void advance();
    void setFrame(int frame);
    void pose(int frame);
    void stay();  ///< the present frame is shown for its full time from now on

    struct Shown {
        const Region* region;
        Matrix place;
        double alpha;
        std::uint32_t tint;
        const Blend* blend;
    };

    Clock& clock_;
    const Timeline* timeline_;
    std::vector<Shown> shown_;  ///< in frame posed_
    int posed_ = 0;
    int frame_ = 1;
    int turns_ = 0;
    int due_ = 0;                  ///< sixtieths of a frame, times rate, since the last change of frame
    int place_ = -1;               ///< among the clock's playing clips
    std::shared_ptr<bool> alive_;  ///< once somebody has asked
};

}  // namespace stage
