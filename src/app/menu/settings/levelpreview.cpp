/*
 * Shows the selected level as a photo, a bookmark that sticks out and a play button on a sticker.
 * setPreview() puts photo and bookmarks in place at once, while selectPreview() runs a chain of
 * tweens: the photos slide, the old bookmark goes in, a timer brings the new one out and the
 * sticker blinks. Choices made during a slide only change wanted_, which is looked at again when
 * the slide ends. The TweenRef members let isWait() tell whether something still moves.
 */
#include "app/menu/settings/levelpreview.h"

#include "app/menu/app.h"
#include "app/menu/settings/sheetlevels.h"
#include "connect/level.h"

#include <algorithm>

namespace menu {

static constexpr double photoWidth = 320, photoHeight = 280;
static constexpr double slideTime = 0.4;

static constexpr double bookmarkHideX = 150, bookmarkShowX = 198;
static constexpr int bookmarkUnevenness = 2;
static constexpr double bookmarksTop = -120, bookmarksHeight = 240;
static constexpr double bookmarkTabX = -11;
static constexpr int bookmarkKinds = 3;
static constexpr double bookmarkTime = 0.2, bookmarkDelay = 0.266;

static constexpr stage::Point stickerShow{-63, 145}, stickerHide{-63, 53};
static constexpr double stickerPaperY = 42, stickerButtonY = 51;
static constexpr ButtonData playButton{"button_play", 70, 70, "panel_levels/play_sticker_button"};
static constexpr double stickerTime = 0.4;
static constexpr double blinkDelay = 8.0 / 60, blinkTime = 16.0 / 60, blinkScale = 1.1;

// A name that isn't in levelsList gives levelsList.size(). In setPreview() that matches no
// bookmark, but showBookmark() uses it as an index, so selectPreview() needs a listed name.
static std::size_t levelIndex(const std::string& levelName) {
    return static_cast<std::size_t>(std::ranges::find(levelsList, levelName) - levelsList.begin());
}

// Made from back to front: the sticker and the bookmarks have to lie behind the photo to slide out
// from under it.
LevelPreview::LevelPreview(SheetLevels& sheetLevels) {
    makeSticker(sheetLevels);
    makeBookmarks();
    makePhoto();
}

void LevelPreview::makeSticker(SheetLevels& sheetLevels) {
    sticker_ = add(make<stage::Container>());
    sticker_->setPosition(stickerHide);
    auto* paper = sticker_->add(image("panel_levels/play_sticker_bg"));
    paper->y = stickerPaperY;
    buttonPlay_ = sticker_->add(make<SimpleButton>(playButton));
    buttonPlay_->y = stickerButtonY;
    // Asked anew whenever the button needs it, so play is blocked also while the sheet is flying.
    buttonPlay_->isBlocked = [&sheetLevels] { return !sheetLevels.isOnTop(); };
    buttonPlay_->signals.addSignalListener("click", [&sheetLevels] {
        app().playSound("level_click");
        app().play(sheetLevels.toLevel());
    });
}

void LevelPreview::makeBookmarks() {
    for (std::size_t i = 0; i < levelsList.size(); ++i) {
        auto* container = add(make<stage::Container>());
        const std::string folder = "panel_levels/bookmarks/";
        auto* tab = container->add(image(folder + "bm" + std::to_string(Util::randomRangeInt(1, bookmarkKinds))));
        tab->x = bookmarkTabX;
        container->add(image(folder + std::to_string(i + 1)));
        // Between 148 and 152, so that the edge looks uneven. It is kept in the Bookmark because
        // selectPreview() compares x with it to find the ones that are out.
        const double hideX = bookmarkHideX + Util::randomRangeInt(-bookmarkUnevenness, bookmarkUnevenness);
        // Evenly spread from -120 downwards; ten levels, say, would lie 24 apart, the last at 96.
        container->setPosition(hideX, bookmarksTop + static_cast<double>(i) * bookmarksHeight / levelsList.size());
        bookmarks_.push_back({container, hideX});
    }
}

void LevelPreview::makePhoto() {
    auto* frame = add(make<stage::Container>());
    auto* window = make<stage::Quad>(photoWidth, photoHeight);
    window->centrePivot();
    frame->mask = window;
    // The window spans -160 to 160, so a photo of its width is just out of sight at x = 320 or
    // -320.
    for (stage::Image*& photo : photos_) photo = frame->add(make<stage::Image>());
    add(image("panel_levels/photo_frame"));
}

// The timer of the bookmark isn't asked about, but it needn't be: it fires after 0.266 s, within
// the 0.4 s of the slide, and from then on the bookmark's own tween counts.
bool LevelPreview::isWait() const {
    return !slide_.running() && !stickerTween_.running() &&
           std::ranges::none_of(bookmarks_, [](const Bookmark& bookmark) { return bookmark.slide.running(); });
}

static void setPhoto(stage::Image* photo, const std::string& levelName) {
    photo->setRegion(texture("panel_levels/thumbnails/" + levelName));
    photo->centrePivot();
}

void LevelPreview::setPreview(const std::string& levelName) {
    // Both are set, so that selecting the same level afterwards does nothing.
    shown_ = wanted_ = levelName;
    setPhoto(photos_[0], levelName);
    photos_[0]->x = 0;
    photos_[1]->visible = false;
    const std::size_t level = levelIndex(levelName);
    for (std::size_t i = 0; i < bookmarks_.size(); ++i) {
        bookmarks_[i].slide.stop();
        bookmarks_[i].container->x = i == level ? bookmarkShowX : bookmarks_[i].hideX;
    }
}

void LevelPreview::selectPreview(const std::string& levelName) {
    wanted_ = levelName;
    // Only the last wish counts: if 3 and then 4 are chosen while 2 slides in, the end of the
    // slide calls this again with 4, and 3 is never shown.
    if (slide_.running() || shown_ == wanted_) return;
    shown_ = wanted_;
    app().playSound("level_select");
    auto& [now, next] = photos_;
    setPhoto(next, levelName);
    next->x = photoWidth;
    next->visible = true;
    app().owner.tween(*next, slideTime, {.x = 0, .style = ease::inOut});
    // This one tween stands for the pair, as both take equally long. At its end the photos swap
    // roles, so that photos_[0] is again the one in the window and the other is free for the next
    // picture.
    slide_ = app().owner.tween(*now, slideTime, {.x = -photoWidth, .style = ease::inOut}, [this] {
        std::swap(photos_[0], photos_[1]);
        photos_[1]->visible = false;
        selectPreview(wanted_);
    });

    for (Bookmark& bookmark : bookmarks_) {
        if (bookmark.container->x == bookmark.hideX) continue;
        // It may still be on its way out: its tween lasts until 0.266 + 0.2 = 0.466 s, but a
        // waiting choice starts the next slide after 0.4 s.
        bookmark.slide.stop();
        bookmark.slide =
            app().owner.tween(*bookmark.container, bookmarkTime, {.x = bookmark.hideX, .style = ease::inOut});
    }
    // The timer counts in milliseconds. The wait is longer than the 0.2 s in which the old
    // bookmark goes in, so the two don't cross.
    app().owner.timer(bookmarkDelay * 1000, [this, level = levelIndex(levelName)] { showBookmark(level); });
    blinkSticker();
}

void LevelPreview::showBookmark(std::size_t level) {
    Bookmark& bookmark = bookmarks_[level];
    bookmark.slide.stop();
    bookmark.slide = app().owner.tween(*bookmark.container, bookmarkTime, {.x = bookmarkShowX, .style = ease::outBack});
}

void LevelPreview::hideSticker() {
    // This may be a blink as well as the way out, since both use stickerTween_. A blink cut short
    // leaves the button enlarged, hence the scale below.
    stickerTween_.stop();
    sticker_->setPosition(stickerHide);
    buttonPlay_->setScale(1);
}

void LevelPreview::showSticker() {
    stickerTween_ = app().owner.tween(*sticker_, stickerTime, {.y = stickerShow.y, .style = ease::outBack});
}

/// The play button shows that it's for another level now.
void LevelPreview::blinkSticker() {
    // Blinks only when the sticker is fully out and still. Otherwise the new tween would take the
    // place of the one in stickerTween_, and hideSticker() could no longer stop that.
    if (stickerTween_.running() || sticker_->y != stickerShow.y) return;
    stickerTween_ = app().owner.tween(
        *buttonPlay_, blinkTime, {.scaleX = blinkScale, .scaleY = blinkScale, .delay = blinkDelay, .style = ease::out},
        [this] {
            stickerTween_ = app().owner.tween(*buttonPlay_, blinkTime, {.scaleX = 1, .scaleY = 1, .style = ease::out});
        });
}

}  // namespace menu
