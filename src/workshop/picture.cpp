/*
 * Works on pictures with premultiplied alpha: blurs, tints and crops them, gives flat shapes the
 * look of paper and throws their shadows. Most steps change the pixel words directly; scaling and
 * blending go through Pen, a cairo context on the picture's own memory, whose drawing is sure to
 * be in the pixels once the Pen is gone. blur() and drawShadow() share softBlur(), the one with
 * four channels, the other with alpha alone. Tint and paper leave alpha as it is, so the outline
 * found by inkOf() stays the same.
 */
#include "workshop/picture.h"

#include "workshop/fault.h"
#include "workshop/random.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

namespace workshop {

namespace {

constexpr std::uint32_t shadowColor = 0x0b1020;
constexpr double shadowStrength = 0.42;
// Must be a power of two, as makePaper() wraps with a bit mask, and a multiple of the largest cell
// in makeGrain().
constexpr int grainSize = 512;  ///< the paper repeats after so many pixels
constexpr double grainDepth = 0.16;
constexpr double wideBlur = 10;  ///< from here on blurs are made at half the size

// Handles two channels at once, 16 bits apart: a byte times 256 at most still fits in 16 bits, so
// none spills into its neighbour.
std::uint32_t scaled(std::uint32_t pixel, std::uint32_t factor) {  // factor from 0 to 256
    const std::uint32_t odd = (pixel >> 8 & 0xFF00FF) * factor & 0xFF00FF00;
    const std::uint32_t even = ((pixel & 0xFF00FF) * factor >> 8) & 0xFF00FF;
    return odd | even;
}

std::array<int, 4> channels(std::uint32_t pixel) {
    return {static_cast<int>(pixel & 255), static_cast<int>(pixel >> 8 & 255), static_cast<int>(pixel >> 16 & 255),
            static_cast<int>(pixel >> 24)};
}

std::uint32_t packed(int blue, int green, int red, int alpha) {
    return static_cast<std::uint32_t>(blue | green << 8 | red << 16 | alpha << 24);
}

/// Each byte becomes the mean of its neighbours within `reach` in its channel, first along the rows, then the columns.
void boxBlur(std::uint8_t* bytes, int width, int height, int channels, int reach) {
    const auto length = static_cast<size_t>(width * channels);
    // Replaces a division by a multiplication in 1/65536; the extra 1 makes up for rounding down.
    // At reach 1, three bytes of 255 give 765 * 21846 >> 16 = 255, while 21845 would give 254.
    const auto share = static_cast<std::uint32_t>(65536 / (2 * reach + 1) + 1);
    const auto mean = [share](std::uint32_t sum) {
        return static_cast<std::uint8_t>(std::min(255u, sum * share >> 16));
    };
    const auto step = static_cast<size_t>(channels), far = static_cast<size_t>(reach) * step;
    // The margins stay 0, so the picture fades out at its sides. The one spare pixel on the left
    // is what the first step of the sliding sum drops.
    std::vector<std::uint8_t> row(length + 2 * far + step);
    for (int y = 0; y < height; ++y) {
        std::uint8_t* line = bytes + static_cast<size_t>(y) * length;
        std::memcpy(row.data() + far + step, line, length);  // clear to both sides
        for (size_t channel = 0; channel < step; ++channel) {
            std::uint32_t sum = 0;
            for (size_t x = channel + step; x < 2 * far + step; x += step) sum += row[x];
            for (size_t x = channel; x < length; x += step) {
                sum += row[x + 2 * far + step];
                sum -= row[x];
                line[x] = mean(sum);
            }
        }
    }
    std::vector<std::uint32_t> sums(length);
    // A ring of unblurred rows, needed because the picture is already overwritten where the oldest
    // row leaves the sum. At reach 2, y = 7 drops row 2, adds row 7 and writes row 5 as the mean
    // of rows 3 to 7.
    std::vector<std::uint8_t> window(static_cast<size_t>(2 * reach + 1) * length);  // rows as they were
    for (int y = 0; y < height + reach; ++y) {
        std::uint8_t* old = window.data() + static_cast<size_t>(y % (2 * reach + 1)) * length;
        for (size_t x = 0; x < length; ++x) sums[x] -= old[x];
        if (y < height)
            std::memcpy(old, bytes + static_cast<size_t>(y) * length, length);
        else
            std::memset(old, 0, length);
        for (size_t x = 0; x < length; ++x) sums[x] += old[x];
        if (y < reach) continue;
        std::uint8_t* out = bytes + static_cast<size_t>(y - reach) * length;
        for (size_t x = 0; x < length; ++x) out[x] = mean(sums[x]);
    }
}

// Three box blurs in a row come close to a Gaussian one. At radius 6 each reaches 6 pixels, so ink
// spreads by 18 at most.
void softBlur(std::uint8_t* bytes, int width, int height, int channels, double radius) {
    const int reach = std::max(1, static_cast<int>(std::lround(radius * 0.95)));
    for (int pass = 0; pass < (radius < 1 ? 1 : 3); ++pass) boxBlur(bytes, width, height, channels, reach);
}

Picture halved(const Picture& picture) {
    Picture half((picture.width + 1) / 2, (picture.height + 1) / 2);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x) {
            // Starting at 2 rounds to the nearest instead of down: 1, 1, 1 and 0 give 5 / 4 = 1.
            std::array<int, 4> sum{2, 2, 2, 2};
            for (int i = 0; i < 4; ++i) {
                // With an odd size the last row or column is taken twice instead of reading past
                // the end.
                const int sx = std::min(2 * x + i % 2, picture.width - 1),
                          sy = std::min(2 * y + i / 2, picture.height - 1);
                const auto c = channels(picture.row(sy)[sx]);
                for (size_t k = 0; k < 4; ++k) sum[k] += c[k];
            }
            half.row(y)[x] = packed(sum[0] / 4, sum[1] / 4, sum[2] / 4, sum[3] / 4);
        }
    return half;
}

/// Paper seen close: soft clouds, a fine tooth, and fibres in all directions. Values around 0.
std::vector<float> makeGrain() {
    const auto wrap = [](int v) { return static_cast<size_t>((v % grainSize + grainSize) % grainSize); };
    std::vector<float> grain(static_cast<size_t>(grainSize) * grainSize);
    Random random(7);
    for (const int cell : {64, 16, 4, 1}) {
        const int cells = grainSize / cell;
        std::vector<float> knots(static_cast<size_t>(cells) * static_cast<size_t>(cells));
        for (float& knot : knots) knot = static_cast<float>(random.between(-1, 1));
        const float weight = cell == 1 ? 0.22f : cell == 4 ? 0.2f : 0.26f;
        for (int y = 0; y < grainSize; ++y)
            for (int x = 0; x < grainSize; ++x) {
                // Knots lie `cell` pixels apart and wrap round, so that the paper repeats without
                // a seam: with cell 64, x = 511 lies between knots 7 and 0.
                const auto knot = [&](int kx, int ky) {
                    return knots[static_cast<size_t>(ky % cells) * static_cast<size_t>(cells) +
                                 static_cast<size_t>(kx % cells)];
                };
                const float u = static_cast<float>(x % cell) / static_cast<float>(cell);
                const float v = static_cast<float>(y % cell) / static_cast<float>(cell);
                const int kx = x / cell, ky = y / cell;
                const float upper = knot(kx, ky) * (1 - u) + knot(kx + 1, ky) * u;
                const float lower = knot(kx, ky + 1) * (1 - u) + knot(kx + 1, ky + 1) * u;
                grain[wrap(y) * grainSize + wrap(x)] += weight * (upper * (1 - v) + lower * v);
            }
    }
    for (int fibre = 0; fibre < 1500; ++fibre) {
        double x = random.between(0, grainSize), y = random.between(0, grainSize), angle = random.between(0, 6.283);
        const float tone = static_cast<float>(random.between(-0.35, 0.45));
        const double bend = random.between(-0.08, 0.08);
        for (int i = random.below(16) + 8; i > 0; --i) {
            grain[wrap(static_cast<int>(y)) * grainSize + wrap(static_cast<int>(x))] += tone;
            // The angle changes a little with each step, which bends the fibre; where it leaves
            // the paper, wrap() lets it in on the other side.
            x += std::cos(angle += bend), y += std::sin(angle);
        }
    }
    return grain;
}

}  // namespace

// Nothing is copied: cairo works on the picture's own pixels, so the picture must live and keep
// its size as long as the surface is in use.
static cairo_surface_t* surfaceOf(const Picture& picture) {
    auto* pixels = const_cast<std::uint32_t*>(picture.pixels.data());
    return cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(pixels), CAIRO_FORMAT_ARGB32,
                                               picture.width, picture.height, picture.width * 4);
}

Pen::Pen(Picture& picture) {
    cairo_surface_t* surface = surfaceOf(picture);
    context_ = cairo_create(surface);
    // The context holds a reference of its own, so the surface lives on until the context goes.
    cairo_surface_destroy(surface);
}

Pen::~Pen() {
    cairo_surface_flush(cairo_get_target(context_));
    cairo_destroy(context_);
}

void Pen::place(const Matrix& m) {
    const cairo_matrix_t matrix{m.a, m.b, m.c, m.d, m.tx, m.ty};
    cairo_set_matrix(context_, &matrix);
}

// The operator and the source stay set in the context, so whoever draws on it with cairo directly
// must choose their own.
void Pen::picture(const Picture& source, double alpha, cairo_operator_t how) {
    cairo_surface_t* surface = surfaceOf(source);
    cairo_set_operator(context_, how);
    cairo_set_source_surface(context_, surface, 0, 0);
    cairo_pattern_set_filter(cairo_get_source(context_), CAIRO_FILTER_BILINEAR);
    cairo_paint_with_alpha(context_, alpha);
    cairo_surface_destroy(surface);
}

cairo_operator_t blendOf(const std::string& name) {
    if (name == "normal") return CAIRO_OPERATOR_OVER;
    if (name == "add") return CAIRO_OPERATOR_ADD;
    if (name == "multiply") return CAIRO_OPERATOR_MULTIPLY;
    if (name == "screen") return CAIRO_OPERATOR_SCREEN;
    if (name == "overlay") return CAIRO_OPERATOR_OVERLAY;
    throw Fault("no blend '" + name + "'; there are normal, add, multiply, screen and overlay");
}

// A word below 1 << 24 has alpha 0. The search from the right needs no bound, as it stops at
// `first` at the latest. Without ink the result is an empty box.
Box inkOf(const Picture& picture) {
    int left = picture.width, right = -1, top = picture.height, bottom = -1;
    for (int y = 0; y < picture.height; ++y) {
        const std::uint32_t* row = picture.row(y);
        int first = 0, last = picture.width - 1;
        while (first <= last && row[first] < 1u << 24) ++first;
        if (first > last) continue;
        while (row[last] < 1u << 24) --last;
        left = std::min(left, first), right = std::max(right, last);
        top = std::min(top, y), bottom = y;
    }
    return right < 0 ? Box{} : Box{left, top, right - left + 1, bottom - top + 1};
}

Picture cropped(const Picture& picture, const Box& box) {
    Picture part(box.width, box.height);
    // The columns of the box that lie in the picture; the others stay transparent. A box at x = -3
    // with width 10 on a picture 5 wide gives 3 to 8, so columns 0 to 4 land on 3 to 7.
    const int left = std::max(0, -box.x), right = std::min(box.width, picture.width - box.x);
    for (int y = 0; y < box.height; ++y)
        if (const int from = y + box.y; from >= 0 && from < picture.height && left < right)
            std::copy(picture.row(from) + box.x + left, picture.row(from) + box.x + right, part.row(y) + left);
    return part;
}

void blur(Picture& picture, double radius) {
    if (radius < 0.3 || picture.pixels.empty()) return;
    // Halves size and radius until the radius is small enough, which saves time where the lost
    // detail can't be seen: radius 25 becomes 12.5, then 6.25 at a quarter of the size.
    if (radius > wideBlur) {
        Picture half = halved(picture);
        blur(half, radius / 2);
        // The enlarged copy is drawn over what is there, so without this the sharp picture would
        // show through.
        std::ranges::fill(picture.pixels, 0u);
        Pen pen(picture);
        pen.place(Matrix::scaled(2, 2));
        pen.picture(half);
        return;
    }
    softBlur(reinterpret_cast<std::uint8_t*>(picture.pixels.data()), picture.width, picture.height, 4, radius);
}

void tint(Picture& picture, const Color& color, double amount) {
    if (amount <= 0) return;
    const auto keep = static_cast<std::uint32_t>(std::lround((1 - std::min(amount, 1.0)) * 256));
    const auto target = channels(color.rgb());
    for (std::uint32_t& pixel : picture.pixels) {
        const int alpha = static_cast<int>(pixel >> 24);
        if (!alpha) continue;
        const auto from = channels(pixel);
        const auto mix = [&](size_t i) {
            // The target is scaled by alpha first to be premultiplied like the pixel. With amount
            // 0.25 `keep` is 192, and an opaque 100 on its way to 200 becomes (100 * 192 + 200 *
            // 64) >> 8 = 125.
            return (from[i] * static_cast<int>(keep) + target[i] * alpha / 255 * static_cast<int>(256 - keep)) >> 8;
        };
        pixel = packed(mix(0), mix(1), mix(2), alpha);
    }
}

void makePaper(Picture& sheet, const Paper& paper) {
    static const std::vector<float> grain = makeGrain();
    const Box ink = inkOf(sheet);
    if (ink.empty() || (paper.edge <= 0 && paper.grain <= 0)) return;
    const int reach = std::max(1, static_cast<int>(std::lround(1.4 * paper.scale)));
    const Picture before = paper.edge > 0 ? sheet : Picture();
    const auto alphaAt = [&](int x, int y) {
        // Beyond the picture the sheet goes on, or cut-off backgrounds would get a rim.
        x = std::clamp(x, 0, sheet.width - 1), y = std::clamp(y, 0, sheet.height - 1);
        return static_cast<int>(before.row(y)[x] >> 24);
    };
    for (int y = ink.y; y < ink.y + ink.height; ++y) {
        std::uint32_t* row = sheet.row(y);
        // The mask also wraps negative offsets: -1 becomes 511.
        const float* fibres = grain.data() + static_cast<size_t>((y + paper.offsetY) & (grainSize - 1)) * grainSize;
        for (int x = ink.x; x < ink.x + ink.width; ++x) {
            const int alpha = static_cast<int>(row[x] >> 24);
            if (!alpha) continue;
            double light = 1, white = 0;
            if (paper.grain > 0)
                light += paper.grain * grainDepth * static_cast<double>(fibres[(x + paper.offsetX) & (grainSize - 1)]);
            if (paper.edge > 0) {
                // Light falls from above and a little from the left. Where the sheet is thinner on
                // that side, this is an upper rim; where it's thinner on the opposite side, a
                // lower one. Inside an even sheet both are 0.
                const int lit = alpha - alphaAt(x - reach / 2, y - reach),
                          dim = alpha - alphaAt(x + reach / 2, y + reach);
                if (lit > 0) white = paper.edge * 0.42 * lit / 255;
                if (dim > 0) light -= paper.edge * 0.3 * dim / 255;
            }
            const auto c = channels(row[x]);
            // White in a premultiplied pixel is its alpha, so the rim moves towards that, and the
            // clamp keeps colour from exceeding it. An opaque 100 with `white` 0.42 and `light` 1
            // becomes 100 + 155 * 0.42, about 165.
            const auto lighten = [&](int value) {
                const double lit = value * light;
                return std::clamp(static_cast<int>(lit + (alpha - lit) * white + 0.5), 0, alpha);
            };
            row[x] = packed(lighten(c[0]), lighten(c[1]), lighten(c[2]), alpha);
        }
    }
}

void drawShadow(Pen& pen, const Picture& sheet, double lift, double alpha) {
    const Box ink = inkOf(sheet);
    if (ink.empty()) return;
    const double radius = lift * 0.75;
    // The margin must hold the whole spread of the blur, or the shadow would end in a hard line:
    // lift 8 gives radius 6, a spread of 18 and a room of 19.
    const int room = static_cast<int>(std::ceil(radius * 3)) + 1, width = ink.width + 2 * room,
              height = ink.height + 2 * room;
    Bytes soft(static_cast<size_t>(width) * static_cast<size_t>(height));
    for (int y = 0; y < ink.height; ++y)
        for (int x = 0; x < ink.width; ++x)
            soft[static_cast<size_t>((y + room) * width + x + room)] =
                static_cast<std::uint8_t>(sheet.row(y + ink.y)[x + ink.x] >> 24);
    softBlur(soft.data(), width, height, 1, radius);
    Picture shadow(width, height);
    const auto strength = static_cast<std::uint32_t>(shadowStrength * 256);
    for (size_t i = 0; i < soft.size(); ++i)
        if (soft[i]) shadow.pixels[i] = scaled(0xFF000000 | shadowColor, soft[i] * strength / 255);
    cairo_save(pen);
    // Relative to the pen's present coordinates, with the sheet's corner at 0, 0. Lift 8 moves the
    // shadow 2 to the right and 6 down; saving and restoring keeps the caller's matrix and
    // operator.
    cairo_translate(pen, ink.x - room + std::lround(lift * 0.3), ink.y - room + std::lround(lift * 0.8));
    pen.picture(shadow, alpha);
    cairo_restore(pen);
}

}  // namespace workshop
