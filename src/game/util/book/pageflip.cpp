#include "game/util/book/pageflip.h"

#include "engine/util.h"
#include "game/core/words.h"

#include <algorithm>
#include <cmath>

using stage::Point;

static constexpr double cornerStart = 0.6;       // pages are taken beyond this, both across and down
static constexpr Point foldedCorner{0.84, 0.8};  // of the right page at rest: it can be turned there
static constexpr std::uint32_t inShade = 0xD8CDBA;
static constexpr double soundDistance = 1.2;
static constexpr double settlePart = 0.25;  // of the way that is left, in each tick
static constexpr double settled = 0.001;
static constexpr double tapLength = 0.05;  // a shorter drag is a tap
static constexpr Point liftedByTap{0.05, 0.4};
static constexpr double liftPart = 0.09;  // as settlePart, while a tap lifts it
static constexpr int liftTicks = 48;

static bool isRight(int page) {
    return page % 2 == 0;
}
static int backOf(int page) {
    return isRight(page) ? page + 1 : page - 1;
}

/// A sheet's back is in shade, so that it stands out from the page below, until it lies on the other side.
/// corner: 1 where the turn begins, -1 where it ends.
static std::uint32_t backColor(double corner) {
    const double light = std::pow((1 - corner) / 2, 3);
    std::uint32_t color = 0;
    for (const int shift : {16, 8, 0}) {
        const std::uint32_t shaded = inShade >> shift & 0xFF;
        color |= static_cast<std::uint32_t>(std::lround(std::lerp(shaded, 0xFF, light))) << shift;
    }
    return color;
}

PageFlipContainer::PageFlipContainer(std::vector<stage::Region> pages)
    : pages_(std::move(pages)),
      width_(pages_.at(0).width()),
      height_(pages_.at(0).height()),
      batch_(add(make<stage::QuadBatch>())) {
    onTouch([this](const stage::Touch& touch) { takeTouch(touch); });
    draw();
}

Point PageFlipContainer::place(const stage::Touch& touch) const {
    const Point at = fromRoot(touch.at);
    return {at.x / width_ - 1, at.y / height_ * 2 - 1};
}

void PageFlipContainer::takeTouch(const stage::Touch& touch) {
    if (touch.phase == stage::TouchPhase::began && dragging_ < 0) begin(touch);
    if (touch.id != dragging_) return;
    if (touch.phase == stage::TouchPhase::moved) drag(place(touch));
    if (touch.phase != stage::TouchPhase::ended) return;
    const Point at = place(touch);
    const bool tap = distance(at, taken_) < tapLength;
    if (tap) playFlipSound();
    settle(at.x >= 0, tap ? liftTicks : 0);
}

void PageFlipContainer::begin(const stage::Touch& touch) {
    const Point at = place(touch);
    if (std::abs(at.x) <= cornerStart || at.y <= cornerStart) return;
    const int page = at.x > 0 ? left_ + 1 : left_;
    if (page < 0 || page >= static_cast<int>(pages_.size())) return;
    taken_ = at;
    held_ = page;
    dragging_ = touch.id;
    ++taking_;
    if (hand_) hand_->visible = false;
    soundPlace_ = at;
    drag(at);
}

void PageFlipContainer::drag(Point at) {
    if (distance(at, soundPlace_) > soundDistance) {
        soundPlace_ = at;
        playFlipSound();
    }
    corner_ = {std::clamp(at.x, -1.0, 1.0), std::clamp(at.y, -1.0, 1.0)};
    draw();
}

void PageFlipContainer::playFlipSound() {
    if (!flipSounds_.empty()) playSound(Util::rendomElement(flipSounds_));
}

void PageFlipContainer::setHand(stage::DisplayObject* hand) {
    hand_ = add(hand);
    hand_->visible = false;
}

/// Lays the sheet down on one side, where its corner folds up again. After a tap a hand first draws the corner towards
/// the middle, to show how; the player may take it from there.
void PageFlipContainer::settle(bool toRight, int ticksUp) {
    dragging_ = -1;
    const double side = toRight ? 1 : -1;
    levelOwner().everyTickUntil([this, toRight, side, ticksUp, turned = false, taking = taking_]() mutable {
        if (taking != taking_) return true;
        const bool rises = ticksUp-- > 0, lands = isRight(held_) != toRight;
        const Point folded{side * foldedCorner.x, foldedCorner.y}, lifted{side * liftedByTap.x, liftedByTap.y};
        const Point end = rises ? lifted : lands ? Point{side, 1} : folded;
        corner_ = corner_ + (end - corner_) * (rises ? liftPart : settlePart);
        const bool lies = !rises && std::abs(end.x - corner_.x) <= settled;
        if (lies && lands) {
            held_ = backOf(held_);
            left_ = toRight ? held_ - 1 : held_;
            turned = true;
        } else if (lies) {
            held_ = -1;
        }
        touchable = rises || turned || lies;
        if (hand_) hand_->visible = rises;
        draw();
        return held_ < 0;
    });
}

void PageFlipContainer::draw() {
    batch_->clear();
    for (const int page : {left_, left_ + 1}) {
        const int below = isRight(page) ? page + 2 : page - 2;
        addSheet(page == held_ ? below : page, {isRight(page) ? foldedCorner.x : -foldedCorner.x, foldedCorner.y});
    }
    if (held_ >= 0) addSheet(held_, corner_);
}

/// Draws a page whose corner is there, with what is seen of its back.
void PageFlipContainer::addSheet(int page, Point corner) {
    const bool onRight = isRight(page);
    const double across = onRight ? corner.x : -corner.x;
    const PageCurl curl(width_, height_, {across * width_, (corner.y + 1) / 2 * height_});
    for (const PageCurl::Piece& piece : curl.flat) addPiece(page, piece, onRight);
    addPiece(backOf(page), curl.flap, onRight, true, backColor(across));
    const Point held = curl.flap.seen.back();
    if (hand_) hand_->setPosition(width_ + (onRight ? held.x : -held.x), held.y);
}

/// Draws a part of a page that belongs to one side of the book.
void PageFlipContainer::addPiece(int page, const PageCurl::Piece& piece, bool onRight, bool isFlap,
                                 std::uint32_t color) {
    if (page < 0 || page >= static_cast<int>(pages_.size())) return;
    const stage::Region& region = pages_[static_cast<std::size_t>(page)];
    if (!region.texture) return;
    stage::QuadBatch::Piece quad{.corners = {}, .color = color, .texels = region.area};
    for (std::size_t i = 0; i < 4; ++i) {
        const Point seen = piece.seen[i], sheet = piece.sheet[i];
        const bool fromLeftEdge = onRight != isFlap;  // of the page's picture
        const double across = fromLeftEdge ? sheet.x : width_ - sheet.x;
        quad.corners[i] = {{width_ + (onRight ? seen.x : -seen.x), seen.y},
                           {(region.area.x + region.frame.x + across) / region.texture->width(),
                            (region.area.y + region.frame.y + sheet.y) / region.texture->height()}};
    }
    batch_->add(region.texture, quad);
}
