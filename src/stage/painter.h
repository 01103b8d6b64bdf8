#pragma once

#include "stage/display.h"

#include <memory>
#include <string>
#include <vector>

namespace stage {

enum class BlendFactor { one, oneMinusSourceColor, oneMinusSourceAlpha, destinationColor, destinationAlpha };

/// How a picture joins what lies below it. Colours are premultiplied.
struct Blend {
    std::string name;
    BlendFactor source = BlendFactor::one;
    BlendFactor destination = BlendFactor::oneMinusSourceAlpha;

    static const Blend& normal();
    static const Blend& add();
    static const Blend& screen();
    static const Blend* find(const std::string& name);  ///< null for an unknown name
};

/// Collects what the display tree draws and hands it to the graphics card in few large pieces.
class Painter {
public:
    /// The texels that a vertex's picture may read; one whose left lies right of its right reads none and is plain.
    struct Limits {
        std::int16_t left, top, right, bottom;
    };
    struct Vertex {
        float x, y, u, v;     ///< pixels of the target, texels of the texture
        std::uint32_t color;  ///< premultiplied, bytes in the order red, green, blue, alpha
        Limits limits;
    };
    struct Statistics {
        int quads = 0;
        int draws = 0;
    };

    /// A painter without a window counts and collects, and draws nothing.
    Painter();
    ~Painter();
    Painter(const Painter&) = delete;

    /// Draws the tree into a viewport of the window, given in its pixels; all else is black.
    void paint(DisplayObject& root, int windowWidth, int windowHeight, const Rect& viewport);
    /// Draws the tree into a picture of its own, as a window of this size would show it. Empty without a window.
    Picture picture(DisplayObject& root, int width, int height);
    const Statistics& statistics() const { return statistics_; }

    // For the display objects: the state at their place in the tree, and what they draw with it.
    const Matrix& matrix() const { return state_->matrix; }
    double alpha() const { return state_->alpha; }
    void drawRegion(const Region& region, std::uint32_t color);
    /// The same at a place of its own inside the object, as clips do.
    void drawRegion(const Region& region, const Matrix& place, std::uint32_t color, double alpha, const Blend* blend);
    void drawRect(const Rect& rect, std::uint32_t color);
    /// Convex ones only.
    void drawPolygon(const std::vector<Point>& corners, std::uint32_t color);
    void drawPieces(const Texture& texture, const std::vector<QuadBatch::Piece>& pieces);

private:
    friend class DisplayObject;
    friend class Container;
    struct State {
        Matrix matrix;
        double alpha = 1;
        const Blend* blend = nullptr;
    };
    struct Step;
    struct Layer;
    class Renderer;  ///< buffers, shaders and targets of the graphics card

    /// What is drawn until popMask() shows only on the mask. Masks nest; one inside a mask's own drawing does nothing.
    void pushMask(DisplayObject& mask);
    void popMask();
    /// Draws the object's picture through its filter.
    void drawFiltered(DisplayObject& object, const Filter& filter);
    /// Makes the snapshot if it's missing or too coarse, and draws it.
    void drawSnapshot(Container& container, std::shared_ptr<class Snapshot>& snapshot);

    void record(DisplayObject& root, int width, int height, const Rect& viewport, Texture* picture);
    /// Until closeLayer() it draws into a picture of its own; see Step.
    Layer openLayer(const State& state, int width, int height, Texture* picture);
    void closeLayer(const Layer& outer);
    /// Goes on with the present batch if the card can draw this with it. Null textures go with any.
    void prepare(const Texture* texture, const Blend* blend);
    void startBatch(const Texture* texture, const Blend* blend);
    void endBatch() { batchBlend_ = nullptr; }
    bool sees(const Rect& own) const;
    /// Room for the corners of a quad: top left, top right, bottom left, bottom right.
    Vertex* addQuad();
    void addQuad(const Matrix& matrix, const Rect& rect, const Rect& texels, Limits limits, std::uint32_t color);
    void run();

    const State* state_ = nullptr;  ///< of the object that's being drawn
    Statistics statistics_;
    std::vector<Vertex> vertices_;  ///< grows and never shrinks, so that painting takes no memory
    std::size_t vertexCount_ = 0, vertexRoom_ = 0;
    const Texture* batchTexture_ = nullptr;
    const Blend* batchBlend_ = nullptr;  ///< null when no batch is open
    std::vector<Step> steps_;
    std::vector<std::pair<std::size_t, std::size_t>> masks_;  ///< the steps that drew each mask in force
    int maskDepth_ = 0;                                       ///< in the present layer
    int layerDepth_ = 0;
    Rect seen_;  ///< the part of the present layer that is seen, in its pixels
    bool drawsMask_ = false;
    std::unique_ptr<Renderer> renderer_;
};

}  // namespace stage
