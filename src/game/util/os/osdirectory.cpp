/*
 * Shows a folder's pictures in two windows, each made when first needed and then kept. Opening the
 * folder shows thumbnails; pressing one shows that picture large in a gallery built from the same
 * keys. There the arrows put steps into taps_, and turn() takes them out until none are left.
 */
#include "game/util/os/osdirectory.h"

#include "game/core/managers/touchmanager.h"
#include "game/core/words.h"
#include "game/util/os/tobrinos.h"
#include "game/util/taps.h"

#include <algorithm>

static constexpr double windowY = -15;
static constexpr stage::Point firstThumbnail{-179, -90};
static constexpr int columns = 4, rows = 3;
static constexpr double cellWidth = 120, cellHeight = 76, thumbnailWidth = 110;
static constexpr double iconScale = 0.55;
static constexpr double arrowX = 261;
static constexpr stage::Point galleryClose{261, -167};
static constexpr double viewWidth = 450, viewHeight = 260;
static constexpr double turnTime = 0.2, turnedScale = 0.3;

namespace {

/// One picture at a time. The arrows go round.
class OSWindowImagesGallery : public OSBasicWindow {
public:
    OSWindowImagesGallery(TobrinOS& itsOs, const std::vector<std::string>& keys) : OSBasicWindow(itsOs, 200, 200) {
        for (const int step : {1, -1}) {
            auto* side = layerContent->add(make<stage::Container>());
            // The mirrored container puts the second arrow at -261 and turns it round, so one
            // picture and one position serve both sides.
            side->scaleX = step;
            addButton(side, "window_gallery_arrow", {arrowX, 0}, [this, step] {
                playSound("os_photo_browsing");
                if (taps_.add(step)) levelOwner().play(turn());
            })->name = step > 0 ? "gallery_next" : "gallery_previous";
        }
        for (const std::string& key : keys) addPicture(key);
        addCloseButton("window_button_close_2", galleryClose);
    }

    void showGallery(int picture) {
        // On the first call this hides picture 0, which is hidden anyway. Hiding comes before
        // showing, so asking for the current picture again leaves it visible.
        pictures_[current_]->visible = false;
        current_ = picture;
        pictures_[current_]->visible = true;
        setShown(true);
    }

private:
    void addPicture(const std::string& key) {
        // The frame is what turn() scales and fades, so the picture inside keeps the scale that
        // fits it to the view.
        auto* frame = pictures_.emplace_back(layerContent->add(make<stage::Container>()));
        frame->visible = false;
        frame->name = key;
        auto* picture = frame->add(os.getAssetImage(key));
        picture->centrePivot();
        // The smaller ratio keeps both sides within the view: 900 x 400 gets min(0.5, 0.65) = 0.5
        // and is seen as 450 x 200.
        picture->setScale(std::min(viewWidth / picture->width(), viewHeight / picture->height()));
    }

    stage::Story turn() {
        const int count = static_cast<int>(pictures_.size());
        while (const int steps = taps_.take()) {
            auto* before = pictures_[current_];
            // The remainder of a negative number is negative or zero, hence the added count: with
            // 5 pictures, one step back from 0 gives -1, then 4.
            current_ = ((current_ + steps) % count + count) % count;
            auto* after = pictures_[current_];
            startTween(before, turnTime, {.scaleX = turnedScale, .scaleY = turnedScale, .alpha = 0});
            after->visible = true;
            after->alpha = 0;
            after->setScale(turnedScale);
            co_await tweened(after, turnTime, {.scaleX = 1, .scaleY = 1, .alpha = 1});
            // Steps that make a full round lead to the same picture, which must stay visible.
            // Alpha and scale are restored because showGallery() sets only the visibility.
            before->visible = before == after;
            before->alpha = 1;
            before->setScale(1);
        }
    }

    std::vector<stage::Container*> pictures_;
    int current_ = 0;
    Taps taps_;
};

class OSWindowDirectoryImages : public OSBasicWindow {
public:
    OSWindowDirectoryImages(TobrinOS& itsOs, double width, double height, const std::string& iconKey,
                            const std::vector<std::string>& keys)
        : OSBasicWindow(itsOs, width, height, {0, windowY}), keys_(keys) {
        layerContent->add(os.getAssetImage("window_bg"))->centrePivot();
        // Only the first twelve get a thumbnail, but the gallery receives all keys, so its arrows
        // reach the others.
        const int count = std::min(static_cast<int>(keys.size()), columns * rows);
        for (int i = 0; i < count; ++i) addThumbnail(i);
        auto* icon = layerContent->add(os.getAssetImage(iconKey));
        icon->centrePivot();
        icon->setScale(iconScale);
        // Counted from the window's middle: at 492 x 362 the icon is at -216, -161, near the upper
        // left corner.
        icon->setPosition(30 - width / 2, 20 - height / 2);
        addCloseButton("window_button_close_1", {width / 2 - 20, 20 - height / 2});
    }

private:
    void addThumbnail(int i) {
        auto* image = layerContent->add(os.getAssetImage(keys_[i]));
        image->centrePivot();
        image->setScale(thumbnailWidth / image->width());
        // Fills row by row: i = 5 is column 1, row 1, at -179 + 120 = -59 and -90 + 76 = -14.
        image->setPosition(firstThumbnail + stage::Point{i % columns * cellWidth, i / columns * cellHeight});
        image->name = "thumbnail_" + std::to_string(i + 1);
        const auto show = [this, i] {
            if (!gallery_) gallery_ = make<OSWindowImagesGallery>(os, keys_);
            gallery_->showGallery(i);
        };
        setTouchEvents(image, {.down = show})->setCursorMouseOver("hand");
    }

    const std::vector<std::string> keys_;
    OSWindowImagesGallery* gallery_ = nullptr;
};

}  // namespace

OsDirectoryImages::OsDirectoryImages(TobrinOS& itsOs, std::string itsName, std::string icon, double windowWidth,
                                     double windowHeight)
    : OSDirectory(itsOs, std::move(itsName), std::move(icon)), windowWidth_(windowWidth), windowHeight_(windowHeight) {}

void OsDirectoryImages::open() {
    // The window copies the keys here, so a picture added later wouldn't appear in it.
    if (!window_) window_ = make<OSWindowDirectoryImages>(os, windowWidth_, windowHeight_, iconKey, pictures_);
    window_->setShown(true);
}
