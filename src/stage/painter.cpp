/*
 * Turns one walk over the display tree into a list of steps and one array of vertices, which run()
 * then gives to the renderer. record() empties both, opens the outermost layer and paints the
 * root. The draw methods append quads to the last step while texture and blend allow it, and start
 * a new step otherwise. Layers, masks, filters and snapshots put steps of their own in between, so
 * the order of steps matters. state_ points to a State on the stack of whoever set it, and must be
 * put back before that State goes.
 */
#include "stage/painter.h"

#include "stage/card.h"
#include "stage/filter.h"
#include "stage/renderer.h"
#include "stage/window.h"

#include <cmath>
#include <map>

namespace stage {

static constexpr double coarsest = 1.2;  // a snapshot may be enlarged so far before it's made anew
static constexpr double largestSnapshot = 8192;
// Sets no bound on the texels read, for pieces without a texel rectangle of their own.
static constexpr Painter::Limits everything{-32768, -32768, 32767, 32767};
// Its left, 1, lies right of its right, 0, which marks a vertex as plain.
static constexpr Painter::Limits noPicture{1, 0, 0, 0};
// A multiple of four, and doubling keeps it one, so addQuad() meets the end of the room exactly
// and can test with ==.
static constexpr std::size_t firstVertices = 4096;

// Rounds alpha to a byte, scales each colour by it and puts red into the lowest byte. 0xFF8000 at
// alpha 0.5 gives a = 128, red 128, green 64, blue 0, together 0x80004080.
static std::uint32_t premultiplied(std::uint32_t rgb, double alpha) {
    const auto a = static_cast<std::uint32_t>(std::clamp(alpha, 0.0, 1.0) * 255 + 0.5);
    if (rgb == 0xFFFFFF) return a * 0x01010101U;
    const auto part = [&](int shift) { return ((rgb >> shift & 0xFF) * a + 127) / 255; };
    return part(16) | part(8) << 8 | part(0) << 16 | a << 24;
}

// The casts drop fractions, and the values must fit into 16 signed bits.
static Painter::Limits limitsOf(const Rect& texels) {
    return {static_cast<std::int16_t>(texels.x), static_cast<std::int16_t>(texels.y),
            static_cast<std::int16_t>(texels.right()), static_cast<std::int16_t>(texels.bottom())};
}

static const std::map<std::string, Blend>& blends() {
    using enum BlendFactor;
    // Batches compare blends by address, so an equal copy would split a batch. Pointers to these
    // entries stay good, as a map doesn't move them.
    static const std::map<std::string, Blend> all{{"normal", {"normal", one, oneMinusSourceAlpha}},
                                                  {"add", {"add", one, one}},
                                                  {"multiply", {"multiply", destinationColor, oneMinusSourceAlpha}},
                                                  {"screen", {"screen", one, oneMinusSourceColor}},
                                                  {"overlay", {"overlay", destinationColor, destinationAlpha}}};
    return all;
}

const Blend& Blend::normal() {
    static const Blend& blend = blends().at("normal");
    return blend;
}

const Blend& Blend::add() {
    return blends().at("add");
}

const Blend& Blend::screen() {
    return blends().at("screen");
}

const Blend* Blend::find(const std::string& name) {
    const auto found = blends().find(name);
    return found == blends().end() ? nullptr : &found->second;
}

/// The kept picture of a frozen container.
class Snapshot {
public:
    Region region;
    Matrix place;      ///< from its pixels to the container's coordinates
    double scale = 0;  ///< of the container when it was made
};

// What openLayer() overwrites and closeLayer() puts back; the caller holds it in between.
struct Painter::Layer {
    const State* state;
    Rect seen;
    int maskDepth;
};

Painter::Painter() = default;
Painter::~Painter() = default;

void Painter::paint(DisplayObject& root, int windowWidth, int windowHeight, const Rect& viewport) {
    // Without a window run() draws nothing, but the statistics are filled in all the same.
    record(root, windowWidth, windowHeight, viewport, nullptr);
    run();
}

Picture Painter::picture(DisplayObject& root, int width, int height) {
    if (!card::window() || width <= 0 || height <= 0) return {};
    // The open step holds a plain pointer to this texture, so recording, running and reading must
    // all happen while it lives.
    Texture target(Picture{width, height, {}});
    record(root, width, height, Window::viewport(width, height), &target);
    run();
    return renderer_->read(target);
}

void Painter::record(DisplayObject& root, int width, int height, const Rect& viewport, Texture* picture) {
    vertexCount_ = 0;
    steps_.clear();
    statistics_ = {};
    // openLayer() adds one before it uses the depth, so the outermost layer has depth 0.
    layerDepth_ = -1;
    // The right factor works first: design coordinates are scaled, then moved to the viewport's
    // corner.
    const Matrix toViewport = Matrix::moved(viewport.x, viewport.y) *
                              Matrix::scaled(viewport.width / designWidth, viewport.height / designHeight);
    const State state{toViewport, 1, &Blend::normal()};
    const Layer nothing = openLayer(state, width, height, picture);
    // openLayer() has just declared the whole target seen. Narrowing that to the viewport lets
    // sees() skip what would fall on the borders around it.
    seen_ = steps_.back().seen = viewport;
    root.paint(*this);
    closeLayer(nothing);
    for (const Step& step : steps_) statistics_.draws += step.kind == Step::Kind::draw;
    // The steps that popMask() repeats use the same vertices, so a mask's quads count once here.
    statistics_.quads = static_cast<int>(vertexCount_ / 4);
}

void Painter::run() {
    if (!card::window()) return;
    // A renderer belongs to one window, so another window needs a new one.
    if (!renderer_ || renderer_->window() != card::window()) renderer_ = std::make_unique<Renderer>();
    renderer_->run(steps_, vertices_, vertexCount_);
}

// Only the address of `state` is kept, so it must outlive the layer. Masks of the outer layer
// don't count inside, hence the depth of 0 until closeLayer().
Painter::Layer Painter::openLayer(const State& state, int width, int height, Texture* picture) {
    const Layer outer{state_, seen_, maskDepth_};
    state_ = &state;
    seen_ = {0, 0, static_cast<double>(width), static_cast<double>(height)};
    maskDepth_ = 0;
    endBatch();
    Step& step = steps_.emplace_back();
    step.kind = Step::Kind::open;
    step.depth = ++layerDepth_;
    step.picture = picture;
    step.width = width;
    step.height = height;
    step.seen = seen_;
    return outer;
}

void Painter::closeLayer(const Layer& outer) {
    // Without this the next quad could join a batch from inside the layer and be counted on the
    // close step.
    endBatch();
    steps_.emplace_back().kind = Step::Kind::close;
    --layerDepth_;
    state_ = outer.state;
    seen_ = outer.seen;
    maskDepth_ = outer.maskDepth;
}

inline void Painter::prepare(const Texture* texture, const Blend* blend) {
    if (texture != batchTexture_ || blend != batchBlend_) startBatch(texture, blend);
}

// `blend` must not be null, since null stands for a closed batch. A rectangle, picture A, another
// rectangle and A again share one step, which gets its texture when A comes; picture B then starts
// a second.
void Painter::startBatch(const Texture* texture, const Blend* blend) {
    if (blend == batchBlend_ && (!texture || !batchTexture_)) {  // what is plain goes with any texture
        if (texture) steps_.back().texture = batchTexture_ = texture;
        return;
    }
    Step& step = steps_.emplace_back();
    step.texture = batchTexture_ = texture;
    step.blend = batchBlend_ = blend;
    step.stencil = drawsMask_ ? Step::Stencil::addMask : Step::Stencil::see;
    step.maskDepth = maskDepth_;
    step.first = vertexCount_;
}

// Call prepare() first, because the quad is counted on the last step. The pointer holds only until
// the next call, which may move the array when it grows from 4096 vertices to 8192 and so on.
inline Painter::Vertex* Painter::addQuad() {
    if (vertexCount_ == vertexRoom_) vertices_.resize(vertexRoom_ = std::max(firstVertices, vertexRoom_ * 2));
    Vertex* corners = vertices_.data() + vertexCount_;
    vertexCount_ += 4;
    steps_.back().count += 4;
    return corners;
}

inline void Painter::addQuad(const Matrix& m, const Rect& rect, const Rect& texels, Limits limits,
                             std::uint32_t color) {
    // Only one corner goes through the whole matrix; the others are reached by adding the
    // transformed edges. At scale 2 a 10 x 5 rectangle has the edges (20, 0) and (0, 10).
    const Point corner = m.apply(Point{rect.x, rect.y});
    const auto x = static_cast<float>(corner.x), y = static_cast<float>(corner.y);
    const auto ax = static_cast<float>(m.a * rect.width), ay = static_cast<float>(m.b * rect.width);
    const auto bx = static_cast<float>(m.c * rect.height), by = static_cast<float>(m.d * rect.height);
    const auto left = static_cast<float>(texels.x), right = static_cast<float>(texels.right());
    const auto top = static_cast<float>(texels.y), bottom = static_cast<float>(texels.bottom());
    Vertex* v = addQuad();
    v[0] = {x, y, left, top, color, limits};
    v[1] = {x + ax, y + ay, right, top, color, limits};
    v[2] = {x + bx, y + by, left, bottom, color, limits};
    v[3] = {x + ax + bx, y + ay + by, right, bottom, color, limits};
}

/// False for what lies beside the present layer, as most of a wide level does.
inline bool Painter::sees(const Rect& own) const {
    const Matrix& m = state_->matrix;
    const Point centre = m.apply(own.centre()), away = centre - seen_.centre();
    // The full size of the box around the transformed rectangle. Comparing doubled distances saves
    // halving both sizes: 10 wide against 100 seen passes at a centre distance of 54 (108 < 110)
    // and fails at 55.
    const double reachX = std::abs(m.a) * own.width + std::abs(m.c) * own.height;
    const double reachY = std::abs(m.b) * own.width + std::abs(m.d) * own.height;
    return 2 * std::abs(away.x) < reachX + seen_.width && 2 * std::abs(away.y) < reachY + seen_.height;
}

void Painter::drawRegion(const Region& region, std::uint32_t color) {
    const Texture* texture = region.texture.get();
    if (!texture || !texture->width()) return;
    const Rect& area = region.area;
    const Rect place{-region.frame.x, -region.frame.y, area.width, area.height};
    // Tested before prepare(), so that an unseen picture neither ends a batch nor leaves an empty
    // step.
    if (!sees(place)) return;
    prepare(texture, state_->blend);
    addQuad(state_->matrix, place, area, limitsOf(area), premultiplied(color, state_->alpha));
}

void Painter::drawRegion(const Region& region, const Matrix& place, std::uint32_t color, double alpha,
                         const Blend* blend) {
    const State* outer = state_;
    // Place and alpha add to the object's own, while a blend replaces it unless it's null.
    const State state{outer->matrix * place, outer->alpha * alpha, blend ? blend : outer->blend};
    state_ = &state;
    drawRegion(region, color);
    state_ = outer;
}

void Painter::drawRect(const Rect& rect, std::uint32_t color) {
    prepare(nullptr, state_->blend);
    addQuad(state_->matrix, rect, {}, noPicture, premultiplied(color, state_->alpha));
}

void Painter::drawPolygon(const std::vector<Point>& corners, std::uint32_t color) {
    if (corners.size() < 3) return;
    prepare(nullptr, state_->blend);
    const std::uint32_t filled = premultiplied(color, state_->alpha);
    const auto vertex = [&](std::size_t i) {
        // The index is held at the last corner, which closes a fan with an odd number of corners.
        // With five, the second quad has corners 3, 0, 4 and 4 again, so its other triangle has no
        // area.
        const Point p = state_->matrix.apply(corners[std::min(i, corners.size() - 1)]);
        return Vertex{static_cast<float>(p.x), static_cast<float>(p.y), 0, 0, filled, noPicture};
    };
    const Vertex hub = vertex(0);
    for (std::size_t i = 1; i + 1 < corners.size(); i += 2) {  // a fan, two triangles at a time
        Vertex* v = addQuad();
        v[0] = vertex(i);
        v[1] = hub;
        v[2] = vertex(i + 1);
        v[3] = vertex(i + 2);
    }
}

void Painter::drawPieces(const Texture& texture, const std::vector<QuadBatch::Piece>& pieces) {
    if (!texture.width() || pieces.empty()) return;
    prepare(&texture, state_->blend);
    for (const QuadBatch::Piece& piece : pieces) {
        const std::uint32_t color = premultiplied(piece.color, piece.alpha * state_->alpha);
        const Limits limits = piece.texels.empty() ? everything : limitsOf(piece.texels);
        Vertex* v = addQuad();
        for (const QuadBatch::Corner& corner : piece.corners) {
            const Point p = state_->matrix.apply(corner.at);
            *v++ = {static_cast<float>(p.x),
                    static_cast<float>(p.y),
                    static_cast<float>(corner.texture.x * texture.width()),
                    static_cast<float>(corner.texture.y * texture.height()),
                    color,
                    limits};
        }
    }
}

// Draws the mask into steps of its own, marked addMask, and notes their range for popMask(). A
// hidden mask leaves an empty range but still raises the depth, so each push needs its pop.
void Painter::pushMask(DisplayObject& mask) {
    const State* outer = state_;
    const State state{outer->matrix * mask.matrix(), 1, outer->blend};
    const std::size_t first = steps_.size();
    state_ = &state;
    drawsMask_ = true;
    // Batches end on both sides, so that no mask quad shares a step with ordinary drawing.
    endBatch();
    if (mask.visible) mask.draw(*this);
    endBatch();
    drawsMask_ = false;
    state_ = outer;
    masks_.emplace_back(first, steps_.size());
    ++maskDepth_;
}

void Painter::popMask() {
    --maskDepth_;
    const auto [first, end] = masks_.back();
    masks_.pop_back();
    for (std::size_t i = first; i < end; ++i) {
        // A copy, since push_back may move the steps while one of them is being read. It draws the
        // same vertices again, now to take the mask away.
        Step step = steps_[i];
        step.stencil = Step::Stencil::removeMask;
        steps_.push_back(step);
    }
    // Otherwise the next quad could be added to a removeMask step.
    endBatch();
}

void Painter::drawFiltered(DisplayObject& object, const Filter& filter) {
    const Matrix& m = state_->matrix;
    double reachX = 1, reachY = 1;  // a clear edge, so that nothing ends abruptly
    if (const auto* displacement = dynamic_cast<const DisplacementFilter*>(&filter)) {
        const double sx = displacement->strengthX / 2, sy = displacement->strengthY / 2;
        reachX += std::abs(m.a * sx + m.c * sy);
        reachY += std::abs(m.b * sx + m.d * sy);
    }
    const auto widened = [&](const Rect& r) {
        return Rect{r.x - reachX, r.y - reachY, r.width + 2 * reachX, r.height + 2 * reachY};
    };
    const Rect bounds = m.apply(object.ownBounds());
    if (bounds.empty()) return;
    const Rect needed = widened(bounds).intersected(widened(seen_));
    if (needed.empty()) return;
    // Whole pixels, so that the layer's pixels fall on the target's: 10.3 to 20.6 becomes left 10
    // and width 11.
    const double left = std::floor(needed.x), top = std::floor(needed.y);
    const double width = std::ceil(needed.right()) - left, height = std::ceil(needed.bottom()) - top;

    // Alpha and blend stay neutral in here, because they're applied once when the finished layer
    // is drawn below.
    const State state{Matrix::moved(-left, -top) * m, 1, &Blend::normal()};
    const Layer outer = openLayer(state, static_cast<int>(width), static_cast<int>(height), nullptr);
    object.draw(*this);
    closeLayer(outer);

    // closeLayer() ended the batch, so this surely starts a new step, which the filter can have to
    // itself.
    prepare(nullptr, state_->blend);
    Step& step = steps_.back();
    // Kept as a pointer, so the filter must live until run() is over.
    step.filter = &filter;
    // The depth that the layer just closed had.
    step.depth = layerDepth_ + 1;
    step.toOwn = state_->matrix.inverted() * Matrix::moved(left, top);
    const Rect layer{0, 0, width, height};
    addQuad(Matrix::moved(left, top), layer, layer, limitsOf(layer), premultiplied(0xFFFFFF, state_->alpha));
    endBatch();
}

// Changes among the children aren't noticed here; whoever makes them must drop the snapshot to
// have it drawn anew.
void Painter::drawSnapshot(Container& container, std::shared_ptr<Snapshot>& snapshot) {
    const Matrix m = state_->matrix;
    const double scale = std::max(std::hypot(m.a, m.b), std::hypot(m.c, m.d));
    const bool lost = snapshot && card::window() && !snapshot->region.texture->id();
    // One made at scale 1 serves until the scale passes 1.2, and for any smaller scale. A texture
    // without an id counts as lost only while there's a window.
    if (!snapshot || lost || scale > snapshot->scale * coarsest) {
        const Rect area = container.ownBounds();
        if (area.empty() || scale <= 0) return;
        // Caps the longer side: 10000 units at scale 1 get k = 0.8192.
        const double k = std::min(scale, largestSnapshot / std::max(area.width, area.height));
        // Its pixels lie on those of the target, and a clear edge is around it.
        const Point corner = m.apply(Point{area.x, area.y});
        // A corner at 30.4 gives left = 1.4. With 100 units at k = 1 the content ends at 101.4 and
        // the width is 103, which leaves a clear pixel on the right too.
        const double left = 1 + corner.x - std::floor(corner.x), top = 1 + corner.y - std::floor(corner.y);
        const int width = static_cast<int>(std::ceil(left + area.width * k)) + 1;
        const int height = static_cast<int>(std::ceil(top + area.height * k)) + 1;
        const Matrix toPixels = Matrix::moved(left, top) * Matrix::scaled(k, k) * Matrix::moved(-area.x, -area.y);

        snapshot = std::make_shared<Snapshot>();
        snapshot->region = wholeOf(std::make_shared<Texture>(Picture{width, height, {}}));
        snapshot->place = toPixels.inverted();
        // The wanted scale and not k, or a capped snapshot could look too coarse at every painting
        // and be remade each time.
        snapshot->scale = scale;
        const State state{toPixels, 1, &Blend::normal()};
        const Layer outer = openLayer(state, width, height, snapshot->region.texture.get());
        for (DisplayObject* child : container.children()) child->paint(*this);
        closeLayer(outer);
    }
    // The container's own alpha and blend come in here, not in the kept picture.
    drawRegion(snapshot->region, snapshot->place, 0xFFFFFF, 1, nullptr);
}

}  // namespace stage
