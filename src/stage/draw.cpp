/*
 * Draws the display tree through a Painter. paint() lays an object's matrix, alpha and blend over
 * its parent's and then calls the draw() of its kind; a Container's draw() paints its children in
 * turn. The state passes down through painter.state_, so paint() puts back what it found before it
 * returns.
 */
#include "stage/display.h"
#include "stage/log.h"
#include "stage/painter.h"

namespace stage {

static constexpr std::size_t fetchedAhead = 6;
static constexpr std::size_t cacheLine = 64;

/// Objects lie anywhere in memory. Asked for in time, they have arrived when it's their turn.
static void fetch(const DisplayObject* object) {
    const char* place = reinterpret_cast<const char*>(object);
    // A prefetch never faults, so an object smaller than Image may be asked for past its end.
    for (std::size_t line = 0; line < sizeof(Image); line += cacheLine) __builtin_prefetch(place + line);
}

void DisplayObject::paint(Painter& painter) {
    if (!visible || alpha <= 0) return;
    const Painter::State* outer = painter.state_;
    // Alpha 0.5 inside alpha 0.5 gives 0.25. The state lives on this call's stack and is gone
    // after the return.
    const Painter::State state{outer->matrix * matrix(), outer->alpha * alpha, blend ? blend : outer->blend};
    painter.state_ = &state;
    // Read once, so that pushMask and popMask stay paired. Inside a mask, further masks and
    // filters are left out.
    const bool plain = painter.drawsMask_;
    if (mask && !plain) painter.pushMask(*mask);
    if (filter && !plain)
        painter.drawFiltered(*this, *filter);
    else
        draw(painter);
    if (mask && !plain) painter.popMask();
    painter.state_ = outer;
}

void Container::freeze() {
    snapshot_.reset();
    frozen_ = true;
}

void Container::thaw() {
    snapshot_.reset();
    frozen_ = false;
}

void Container::draw(Painter& painter) {
    if (frozen_ && !painter.drawsMask_) return painter.drawSnapshot(*this, snapshot_);
    for (std::size_t i = 0; i < children_.size(); ++i) {
        // With ten children, drawing 0 to 3 asks for 6 to 9.
        if (i + fetchedAhead < children_.size()) fetch(children_[i + fetchedAhead]);
        children_[i]->paint(painter);
    }
}

void Image::draw(Painter& painter) {
    painter.drawRegion(region_, color);
}

void Quad::draw(Painter& painter) {
    painter.drawRect(size_, color);
}

void Shape::draw(Painter& painter) {
    painter.drawPolygon(corners_, color);
}

void QuadBatch::clear() {
    pieces_.clear();
    texture_.reset();
}

void QuadBatch::add(const std::shared_ptr<Texture>& texture, const Piece& piece) {
    // The first piece settles the texture until clear(); one of another texture is logged and
    // dropped.
    if (texture_ && texture != texture_) return report("asset", text(name, ": a batch takes pictures of one texture"));
    texture_ = texture;
    pieces_.push_back(piece);
}

void QuadBatch::add(const Image& image, double opacity) {
    const Region& region = image.region();
    if (!region.texture || !region.texture->width()) return;
    const Matrix m = image.matrix();
    const Rect& area = region.area;
    const Rect place{-region.frame.x, -region.frame.y, area.width, area.height};
    // Gives a corner's place and its share of the texture: an area from x = 64, 32 wide, in a
    // texture of 256 spans 0.25 to 0.375.
    const auto corner = [&](double right, double down) {
        return Corner{m.apply(Point{place.x + right * place.width, place.y + down * place.height}),
                      {(area.x + right * area.width) / region.texture->width(),
                       (area.y + down * area.height) / region.texture->height()}};
    };
    add(region.texture,
        Piece{{corner(0, 0), corner(1, 0), corner(0, 1), corner(1, 1)}, image.color, image.alpha * opacity, area});
}

Rect QuadBatch::ownBounds() const {
    if (pieces_.empty()) return {};
    // Starting from zero would stretch the bounds of a distant batch to the origin.
    Point low = pieces_[0].corners[0].at, high = low;
    for (const Piece& piece : pieces_)
        for (const Corner& corner : piece.corners) {
            low = {std::min(low.x, corner.at.x), std::min(low.y, corner.at.y)};
            high = {std::max(high.x, corner.at.x), std::max(high.y, corner.at.y)};
        }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

void QuadBatch::draw(Painter& painter) {
    if (texture_) painter.drawPieces(*texture_, pieces_);
}

void TextField::draw(Painter& painter) {
    painter.drawRegion(region_, color_);
}

}  // namespace stage
