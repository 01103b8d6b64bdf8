/*
 * Renders a drawing into a picture: first its own sheets of SVG with paper texture, then its
 * layers, which are drawings themselves and go through the same function. Each sheet or layer is
 * finished in a picture of its own and then laid on the ground with shadow, alpha and blend mode.
 * Layers are rendered in parallel but laid one after the other, since later ones cover earlier
 * ones.
 */
#include "workshop/crew.h"
#include "workshop/drawing.h"
#include "workshop/fault.h"
#include "workshop/random.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>

namespace workshop {

namespace {

constexpr int layersAtOnce = 16;   ///< of a composition, held in memory
constexpr double sinkFrom = 0.35;  ///< the mist at a drawing's foot starts at this part of its height

/// The bounds of the drawing at its place, with room for what blurs out of it, as far as the picture shows them.
Box visible(const Drawing& drawing, const Matrix& place, double room, int width, int height) {
    // A drawing that lies outside the picture gives a width or height of zero or less, and its
    // layer is skipped.
    const Rect area = place.apply(Rect{0, 0, drawing.width, drawing.height});
    const int left = std::max(0, static_cast<int>(std::floor(area.x - room)));
    const int top = std::max(0, static_cast<int>(std::floor(area.y - room)));
    const int right = std::min(width, static_cast<int>(std::ceil(area.right() + room)));
    const int bottom = std::min(height, static_cast<int>(std::ceil(area.bottom() + room)));
    return {left, top, right - left, bottom - top};
}

// The mean scale of a matrix: 2 across and 3 down give about 2.45. A mirroring matrix has a
// negative determinant, hence the absolute value.
double sizeOf(const Matrix& place) {
    return std::sqrt(std::abs(place.determinant()));
}

void drawSvg(const std::string& svg, const Drawing& drawing, const Matrix& place, Picture& picture) {
    GError* error = nullptr;
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error);
    if (!handle) {
        const std::string why = error ? error->message : "unknown";
        g_clear_error(&error);
        throw Fault("broken SVG: " + why);
    }
    Pen pen(picture);
    pen.place(place);
    const RsvgRectangle viewport{0, 0, drawing.width, drawing.height};
    rsvg_handle_render_document(handle, pen, &viewport, nullptr);
    g_object_unref(handle);
}

Picture renderSheet(const Drawing& drawing, size_t index, const Matrix& place, int width, int height) {
    const Drawing::Sheet& sheet = drawing.sheets[index];
    const double scale = sizeOf(place);
    Picture picture(width, height);
    drawSvg(sheet.svg, drawing, place, picture);
    Paper paper = sheet.paper;
    paper.scale = scale;
    // The seed comes from the sheet itself, so its paper grain doesn't jump between one rendering
    // and the next.
    Random random(std::hash<std::string_view>{}(std::string_view(sheet.svg).substr(0, 400)) + index);
    paper.offsetX = random.below(512), paper.offsetY = random.below(512);
    makePaper(picture, paper);
    blur(picture, sheet.blur * scale);
    return picture;
}

void sinkIntoMist(Picture& picture, const Layer& layer, const Matrix& place) {
    const Rect area = place.apply(Rect{0, 0, layer.drawing->width, layer.drawing->height});
    for (int y = 0; y < picture.height; ++y) {
        // Runs from 0 at 35% of the drawing's height to 1 at its foot, and the next line eases
        // both ends. At 67.5% it's 0.5, which gives half of `sink`.
        const double depth = std::clamp(((y - area.y) / area.height - sinkFrom) / (1 - sinkFrom), 0.0, 1.0);
        const double amount = layer.sink * depth * depth * (3 - 2 * depth);
        if (amount < 0.004) continue;
        Picture row = cropped(picture, {0, y, picture.width, 1});
        tint(row, layer.mist, amount);
        std::ranges::copy(row.pixels, picture.row(y));
    }
}

void lay(Picture& ground, const Picture& sheet, const Box& box, double lift, double alpha, const std::string& blend) {
    Pen pen(ground);
    pen.place(Matrix::moved(box.x, box.y));
    // The shadow goes first, so that the sheet covers it.
    if (lift > 0) drawShadow(pen, sheet, lift, alpha);
    pen.picture(sheet, alpha, blendOf(blend));
}

}  // namespace

Picture render(const Drawing& drawing, const Matrix& place, int width, int height) {
    Picture picture(width, height);
    for (size_t i = 0; i < drawing.sheets.size(); ++i) {
        const Drawing::Sheet& sheet = drawing.sheets[i];
        lay(picture, renderSheet(drawing, i, place, width, height), {}, sheet.paper.lift * sizeOf(place), sheet.alpha,
            sheet.blend);
    }
    const auto renderLayer = [&](const Layer& layer, Box& box) {
        const Matrix whole = place * layer.place;
        // Leaves out the layer's own matrix: its blur and lift are measured in the composition,
        // however much the layer is scaled.
        const double scale = sizeOf(place);
        box = visible(*layer.drawing, whole, (layer.blur * 2.5 + layer.lift * 3) * scale, width, height);
        if (box.empty()) return Picture();
        // Moves the corner of the box to (0, 0), so that only the visible part is rendered.
        const Matrix inBox = Matrix::moved(-box.x, -box.y) * whole;
        Picture part = render(*layer.drawing, inBox, box.width, box.height);
        tint(part, layer.tint, layer.tintAmount);
        tint(part, layer.mist, layer.mistAmount);
        if (layer.sink > 0) sinkIntoMist(part, layer, inBox);
        // Blurring last softens the tinted edges too, within the room that the box has left.
        blur(part, layer.blur * scale);
        return part;
    };
    // Working in batches limits the pictures held at once: 35 layers go as 16, 16 and 3. Each task
    // writes only to its own slot.
    for (size_t from = 0; from < drawing.layers.size(); from += layersAtOnce) {
        const size_t count = std::min<size_t>(layersAtOnce, drawing.layers.size() - from);
        std::vector<Picture> parts(count);
        std::vector<Box> boxes(count);
        onAllCores(static_cast<int>(count), [&](int i) {
            const auto at = static_cast<size_t>(i);
            parts[at] = renderLayer(drawing.layers[from + at], boxes[at]);
        });
        for (size_t i = 0; i < count; ++i) {
            const Layer& layer = drawing.layers[from + i];
            if (!boxes[i].empty())
                lay(picture, parts[i], boxes[i], layer.lift * sizeOf(place), layer.alpha, layer.blend);
        }
    }
    return picture;
}

Picture render(const Drawing& drawing, double scale) {
    // Even a tiny drawing gets one pixel each way.
    const auto pixels = [scale](double size) { return std::max(1, static_cast<int>(std::lround(size * scale))); };
    return render(drawing, Matrix::scaled(scale, scale), pixels(drawing.width), pixels(drawing.height));
}

}  // namespace workshop
