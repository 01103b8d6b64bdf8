/*
 * Does the plane arithmetic for points, upright rectangles and affine maps, as plain values
 * without shared state. A matrix carries a point directly and a rectangle by way of its corners.
 * Products join two maps into one, and the inverse leads from mapped coordinates back to the
 * original ones.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

namespace stage {

inline constexpr double designWidth = 1920;
inline constexpr double designHeight = 1080;

struct Point {
    double x = 0;
    double y = 0;

    friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
    friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
    friend Point operator*(Point a, double k) { return {a.x * k, a.y * k}; }
    friend bool operator==(Point a, Point b) = default;
};

inline double distance(Point a, Point b) {
    return std::hypot(b.x - a.x, b.y - a.y);
}

struct Rect {
    double x = 0;
    double y = 0;
    double width = 0;
    double height = 0;

    double right() const { return x + width; }
    double bottom() const { return y + height; }
    Point centre() const { return {x + width / 2, y + height / 2}; }
    bool empty() const { return width <= 0 || height <= 0; }
    // The left and top edges belong to the rectangle, the right and bottom ones don't, so a point
    // on the border of two neighbours lies in just one of them.
    bool contains(Point p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
    Rect united(const Rect& other) const;
    Rect intersected(const Rect& other) const;
    friend bool operator==(const Rect& a, const Rect& b) = default;
};

inline Rect Rect::united(const Rect& other) const {
    // An empty rectangle adds nothing, not even its corner; otherwise a default one would stretch
    // the result to (0, 0).
    if (empty()) return other;
    if (other.empty()) return *this;
    const double left = std::min(x, other.x), top = std::min(y, other.y);
    return {left, top, std::max(right(), other.right()) - left, std::max(bottom(), other.bottom()) - top};
}

inline Rect Rect::intersected(const Rect& other) const {
    const double left = std::max(x, other.x), top = std::max(y, other.y);
    // Without the lower bound, rectangles that lie apart would give a negative size: 0 to 10 and
    // 20 to 30 give left 20 and width 0.
    return {left, top, std::max(0.0, std::min(right(), other.right()) - left),
            std::max(0.0, std::min(bottom(), other.bottom()) - top)};
}

/// Maps (x, y) to (a*x + c*y + tx, b*x + d*y + ty).
struct Matrix {
    double a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    Point apply(Point p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    double determinant() const { return a * d - b * c; }
    /// The smallest upright rectangle around the mapped rectangle.
    Rect apply(const Rect& r) const;
    /// The way back. A flat matrix (scale 0) has none and gives one that maps everything far outside.
    Matrix inverted() const;

    static Matrix moved(double x, double y) { return {1, 0, 0, 1, x, y}; }
    static Matrix scaled(double x, double y) { return {x, 0, 0, y, 0, 0}; }

    /// First `inner`, then `outer`.
    friend Matrix operator*(const Matrix& outer, const Matrix& inner) {
        // The order matters: moved(10, 0) * scaled(2, 2) takes x = 3 to 16, the other way round it
        // becomes 26.
        return {outer.a * inner.a + outer.c * inner.b,
                outer.b * inner.a + outer.d * inner.b,
                outer.a * inner.c + outer.c * inner.d,
                outer.b * inner.c + outer.d * inner.d,
                outer.a * inner.tx + outer.c * inner.ty + outer.tx,
                outer.b * inner.tx + outer.d * inner.ty + outer.ty};
    }
};

inline Rect Matrix::apply(const Rect& r) const {
    // Under a turn or skew any corner can become the outermost one, so all four are mapped.
    const Point p[] = {apply(Point{r.x, r.y}), apply(Point{r.right(), r.y}), apply(Point{r.x, r.bottom()}),
                       apply(Point{r.right(), r.bottom()})};
    const auto [left, right] = std::minmax({p[0].x, p[1].x, p[2].x, p[3].x});
    const auto [top, bottom] = std::minmax({p[0].y, p[1].y, p[2].y, p[3].y});
    return {left, top, right - left, bottom - top};
}

inline Matrix Matrix::inverted() const {
    const double det = determinant();
    // Avoids a division by nearly nothing. A scale of 1e-7 both ways has determinant 1e-14 and
    // counts as flat, too.
    if (std::abs(det) < 1e-12) return {0, 0, 0, 0, 1e9, 1e9};
    // For scale (2, 4) and offset (10, 20) the determinant is 8, which gives scale (0.5, 0.25) and
    // offset (-5, -5).
    return {d / det, -b / det, -c / det, a / det, (c * ty - d * tx) / det, (b * tx - a * ty) / det};
}

}  // namespace stage
