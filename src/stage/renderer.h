#pragma once

#include "stage/painter.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace stage {

/// What the painter asks of the card, in order.
struct Painter::Step {
    enum class Kind : std::uint8_t {
        draw,
        open,  ///< a layer: the window, or a picture that is drawn aside
        close
    };
    enum class Stencil : std::uint8_t { see, addMask, removeMask };

    Kind kind = Kind::draw;
    Stencil stencil = Stencil::see;
    int maskDepth = 0;
    const Texture* texture = nullptr;
    const Blend* blend = nullptr;
    std::size_t first = 0, count = 0;  ///< vertices

    const Filter* filter = nullptr;  ///< shows the layer that was closed last through it
    Matrix toOwn;                    ///< from the layer's pixels to the filtered object's coordinates

    int depth = 0;               ///< of the layer; 0 is opaque, those above it begin empty
    Texture* picture = nullptr;  ///< receives the layer; null at depth 0: the window, else one for the next filter
    int width = 0, height = 0;
    Rect seen;
    bool isWindow() const { return depth == 0 && !picture; }
};

class Painter::Renderer {
public:
    Renderer();
    /// Its things on the card are gone when another window is open.
    int window() const { return window_; }
    void run(const std::vector<Step>& steps, const std::vector<Vertex>& vertices, std::size_t vertexCount);
    Picture read(const Texture& texture);

private:
    struct Program {
        unsigned id;
        int view, matrix, offset, toMap, shift;
    };
    /// Smooth edges need several samples a pixel, which only a buffer of its own has; it's merged into a texture.
    struct Canvas {
        unsigned framebuffer = 0, color = 0, stencil = 0;
        int width = 0, height = 0;
    };

    static Program program(const char* fragment);
    void open(const Step& layer);
    void close(const Step& layer);
    void use(const Step& layer);
    void draw(const Step& step);
    const Program& filterProgram(const Step& step);
    Canvas& canvas(int depth, int width, int height);
    static void freeCanvas(Canvas& canvas);
    Texture& filterPicture(const Step& layer);

    int window_;
    unsigned buffer_ = 0;
    unsigned merging_ = 0;  ///< a framebuffer for the texture that receives a layer
    Program plain_, mask_, color_, displacement_;
    std::vector<Canvas> canvases_;                          ///< by depth
    std::vector<std::unique_ptr<Texture>> filterPictures_;  ///< by depth
    std::vector<const Step*> layers_;                       ///< open ones
    std::array<float, 4> view_{};
    Texture nothing_;
};

}  // namespace stage
