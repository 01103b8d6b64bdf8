#pragma once

#include "stage/geometry.h"

#include <cstddef>
#include <cstdint>
#include <map>
#include <memory>
#include <span>
#include <string>
#include <utility>
#include <vector>

namespace stage {

using Bytes = std::vector<std::uint8_t>;

/// Pixels in memory, RGBA with premultiplied alpha, top row first.
struct Picture {
    int width = 0;
    int height = 0;
    Bytes rgba;
};

/// From a PNG or WebP file. `name` only serves the log line of a broken one, for which nothing comes back.
std::unique_ptr<Picture> readPicture(std::span<const std::uint8_t> file, const std::string& name);
bool writePng(const std::string& path, const Picture& picture);
/// The pixels with colours that aren't premultiplied, as other programs expect them.
Bytes straightColors(const Picture& picture);

/// A picture on the graphics card. Without a window it keeps only its size, so that the game runs there too.
class Texture {
public:
    /// A picture without pixels gives a texture to draw into.
    explicit Texture(const Picture& picture, bool repeat = false);
    ~Texture();
    Texture(const Texture&) = delete;

    void upload(const Picture& picture);
    /// Frees the card's memory at once. What still shows the texture draws nothing.
    void free();

    int width() const { return width_; }
    int height() const { return height_; }
    unsigned id() const;  ///< 0 when the card doesn't have it

    static int count();
    static std::size_t bytes();

private:
    friend class Upload;
    void uploadRows(const Picture& picture, int first, int count);

    unsigned id_ = 0;
    int window_ = 0;  ///< the window to which the id belongs
    int width_ = 0;
    int height_ = 0;
    bool repeat_ = false;
};

/// Takes a large picture to the card piece by piece, so that no frame has to wait for it.
class Upload {
public:
    explicit Upload(std::unique_ptr<Picture> picture = nullptr) : picture_(std::move(picture)) {}
    explicit operator bool() const { return picture_ != nullptr; }
    /// Sends the next piece; the texture comes back with the last.
    std::shared_ptr<Texture> next();

private:
    std::unique_ptr<Picture> picture_;
    std::shared_ptr<Texture> texture_;
    int row_ = 0;
};

/// A named part of an atlas. A trimmed picture remembers its full size and where its rest lies in it.
struct Region {
    std::shared_ptr<Texture> texture;
    Rect area;   ///< in texture pixels
    Rect frame;  ///< the full picture, seen from the trimmed part's corner: x and y are 0 or negative
    double width() const { return frame.width; }
    double height() const { return frame.height; }
};

Region wholeOf(std::shared_ptr<Texture> texture);

/// Reads <TextureAtlas><SubTexture name x y width height [frameX frameY frameWidth frameHeight]/>...</TextureAtlas>.
class TextureAtlas {
public:
    TextureAtlas(std::shared_ptr<Texture> texture, std::span<const std::uint8_t> xml, const std::string& name);

    /// False when the description is damaged, which the log tells.
    bool whole() const { return whole_; }
    const Region* region(const std::string& name) const;
    const std::map<std::string, Region>& regions() const { return regions_; }
    const std::shared_ptr<Texture>& texture() const { return texture_; }

private:
    std::shared_ptr<Texture> texture_;
    std::map<std::string, Region> regions_;
    bool whole_ = true;
};

}  // namespace stage
