#pragma once

#include "stage/geometry.h"
#include "workshop/color.h"

#include <cairo.h>

#include <cstdint>
#include <string>
#include <vector>

namespace workshop {

using stage::Matrix;
using stage::Point;
using stage::Rect;

using Bytes = std::vector<std::uint8_t>;

/// Pixels as cairo keeps them: words 0xAARRGGBB with premultiplied alpha, top row first.
struct Picture {
    int width = 0;
    int height = 0;
    std::vector<std::uint32_t> pixels;

    Picture() = default;
    Picture(int w, int h) : width(w), height(h), pixels(static_cast<size_t>(w) * static_cast<size_t>(h)) {}
    std::uint32_t* row(int y) { return pixels.data() + static_cast<size_t>(y) * static_cast<size_t>(width); }
    const std::uint32_t* row(int y) const { return const_cast<Picture*>(this)->row(y); }
};

/// Whole pixels.
struct Box {
    int x = 0, y = 0, width = 0, height = 0;
    bool empty() const { return width <= 0 || height <= 0; }
};

/// A cairo context on a picture; what is drawn is in the picture when it ends.
class Pen {
public:
    explicit Pen(Picture& picture);
    ~Pen();
    Pen(const Pen&) = delete;
    operator cairo_t*() const { return context_; }
    void place(const Matrix& matrix);
    /// Draws a picture in the coordinates set by place().
    void picture(const Picture& source, double alpha = 1, cairo_operator_t how = CAIRO_OPERATOR_OVER);

private:
    cairo_t* context_;
};

cairo_operator_t blendOf(const std::string& name);  ///< normal, add, multiply, screen, overlay

/// The smallest box that holds all pixels that aren't fully transparent.
Box inkOf(const Picture& picture);
Picture cropped(const Picture& picture, const Box& box);  ///< the box may reach outside
void blur(Picture& picture, double radius);
void tint(Picture& picture, const Color& color, double amount);

/// What turns a flat shape into a sheet of cut paper. All sizes in pixels.
struct Paper {
    double lift = 0;               ///< how far it stands off the sheet below: its shadow
    double edge = 0;               ///< light on the upper rim, shade on the lower one, 0 to 1
    double grain = 0;              ///< fibres, 0 to 1
    double scale = 1;              ///< pixels for each unit of the drawing
    int offsetX = 0, offsetY = 0;  ///< where the sheet's corner lies on the endless paper that it's cut from
};
void makePaper(Picture& sheet, const Paper& paper);
/// The shadow that a sheet throws on what lies `lift` pixels below it.
void drawShadow(Pen& pen, const Picture& sheet, double lift, double alpha);

}  // namespace workshop
