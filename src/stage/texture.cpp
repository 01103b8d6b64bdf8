/*
 * Reads PNG and WebP files into premultiplied pictures, writes pictures as PNG, and keeps them as
 * OpenGL textures. A Picture goes to the card in one go through Texture::upload, or in strips
 * through Upload, and a Region or TextureAtlas then names parts of the texture. An id counts only
 * for the window it was made in. Texture::upload and Texture::free together keep the two totals of
 * textures and bytes, which also cover textures that have a size but no id.
 */
#include "stage/texture.h"

#include "stage/card.h"
#include "stage/log.h"

#include <epoxy/gl.h>
#include <png.h>
#include <webp/decode.h>

#include <algorithm>
#include <pugixml.hpp>
#include <utility>

namespace stage {

static constexpr int largestSide = 16384;
static constexpr std::size_t mostPixels = 64u << 20;
static constexpr std::size_t deflateLimit = 1032;  // no packed byte ever holds more than this

static constexpr int uploadPiece = 4 << 20;  // bytes

static int textures = 0;
static std::size_t textureBytes = 0;

// Both limits matter: 16384 x 4096 is just 64 << 20 pixels and passes, while 16384 x 16384 has
// sides that pass but too many pixels.
static bool tooLarge(int width, int height) {
    return width > largestSide || height > largestSide || static_cast<std::size_t>(width) * height > mostPixels;
}

/// What's wrong with the file, or nothing.
static std::string readPng(std::span<const std::uint8_t> file, Picture& picture) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&png, file.data(), file.size())) return png.message;
    png.format = PNG_FORMAT_RGBA;
    picture.width = static_cast<int>(png.width);
    picture.height = static_cast<int>(png.height);
    const std::size_t pixels = std::size_t{png.width} * png.height;
    // Checked before any memory is taken for the pixels. At one bit per pixel and the best
    // packing, 8000 x 8000 needs 8000000 / 1032, about 7751 bytes, so a shorter file can't hold
    // it.
    if (tooLarge(picture.width, picture.height) || pixels / 8 / deflateLimit > file.size()) {
        // The read is given up between begin and finish, so the library's state must be freed
        // here. A failed begin, and finish in any case, free it themselves.
        png_image_free(&png);
        return text(png.width, " x ", png.height, " is too large or can't lie in so short a file");
    }
    picture.rgba.resize(pixels * 4);
    if (!png_image_finish_read(&png, nullptr, picture.rgba.data(), 0, nullptr)) return png.message;
    for (std::size_t i = 0; i < picture.rgba.size(); i += 4) {
        std::uint8_t* p = &picture.rgba[i];
        // Adding 127 rounds to the nearest: 200 at alpha 128 becomes 25727 / 255 = 100. At alpha
        // 255 the colour stays as it is.
        for (int k = 0; k < 3; ++k) p[k] = static_cast<std::uint8_t>((p[k] * p[3] + 127) / 255);
    }
    return "";
}

static std::string readWebp(std::span<const std::uint8_t> file, Picture& picture) {
    WebPDecoderConfig decoder;
    WebPInitDecoderConfig(&decoder);
    if (WebPGetFeatures(file.data(), file.size(), &decoder.input) != VP8_STATUS_OK) return "it's damaged";
    picture.width = decoder.input.width;
    picture.height = decoder.input.height;
    if (tooLarge(picture.width, picture.height)) return text(picture.width, " x ", picture.height, " is too large");
    picture.rgba.resize(static_cast<std::size_t>(picture.width) * picture.height * 4);
    decoder.options.use_threads = 1;
    decoder.output.colorspace = MODE_rgbA;
    // The decoder writes straight into picture.rgba, which therefore has its full size already and
    // mustn't be resized before the end. MODE_rgbA gives premultiplied colours, so no second pass
    // is needed as for PNG.
    decoder.output.is_external_memory = 1;
    decoder.output.u.RGBA = {picture.rgba.data(), picture.width * 4, picture.rgba.size()};
    return WebPDecode(file.data(), file.size(), &decoder) == VP8_STATUS_OK ? "" : "it's damaged";
}

std::unique_ptr<Picture> readPicture(std::span<const std::uint8_t> file, const std::string& name) {
    auto picture = std::make_unique<Picture>();
    // A WebP file carries this mark in bytes 8 to 11, and the length is tested before they are
    // read. Whatever lacks it goes to the PNG reader, whose message then tells the fault.
    const bool webp = file.size() > 12 && std::equal(file.begin() + 8, file.begin() + 12, "WEBP");
    const std::string fault = file.empty() ? "the file is empty"
                              : webp       ? readWebp(file, *picture)
                                           : readPng(file, *picture);
    if (fault.empty()) return picture;
    report("file", text(name, ": no usable picture: ", fault));
    return nullptr;
}

Bytes straightColors(const Picture& picture) {
    Bytes straight = picture.rgba;
    for (std::size_t i = 0; i < straight.size(); i += 4) {
        std::uint8_t* p = &straight[i];
        if (p[3] == 0) continue;
        // Undoes the premultiplying only roughly: 100 at alpha 128 gives 25564 / 128 = 199, where
        // 200 had gone in. The limit of 255 catches colours greater than their alpha, and alpha 0
        // is skipped above since it can't be divided by.
        for (int k = 0; k < 3; ++k) p[k] = static_cast<std::uint8_t>(std::min(255, (p[k] * 255 + p[3] / 2) / p[3]));
    }
    return straight;
}

bool writePng(const std::string& path, const Picture& picture) {
    const Bytes straight = straightColors(picture);
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = static_cast<png_uint_32>(picture.width);
    png.height = static_cast<png_uint_32>(picture.height);
    png.format = PNG_FORMAT_RGBA;
    if (!straight.empty() && png_image_write_to_file(&png, path.c_str(), 0, straight.data(), 0, nullptr)) return true;
    report("file", text(path, ": the picture can't be written: ", straight.empty() ? "it's empty" : png.message));
    return false;
}

Texture::Texture(const Picture& picture, bool repeat) : repeat_(repeat) {
    upload(picture);
}

Texture::~Texture() {
    free();
}

// Another window may use the same number for another texture, so an id from a former window counts
// as none. The next upload then makes a new one.
unsigned Texture::id() const {
    return window_ == card::window() ? id_ : 0;
}

// A new size frees the old texture and counts anew, even without a window. The same size
// overwrites the texture in place, or, if the current window doesn't have it, makes it again
// without counting it twice.
void Texture::upload(const Picture& picture) {
    const bool sameSize = picture.width == width_ && picture.height == height_;
    if (!sameSize) {
        free();
        if (picture.width <= 0 || picture.height <= 0) return;
        width_ = picture.width;
        height_ = picture.height;
        ++textures;
        textureBytes += std::size_t{4} * static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_);
    }
    if (!card::window() || !width_) return;
    const void* pixels = picture.rgba.empty() ? nullptr : picture.rgba.data();
    if (sameSize && id()) {
        glBindTexture(GL_TEXTURE_2D, id_);
        if (pixels) glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
        return;
    }
    int largest = 0;
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &largest);
    if (std::max(width_, height_) > largest) {
        report("asset", text("a picture of ", width_, " x ", height_, " is too large for this graphics card"));
        // The size stays and is still counted, but id() gives 0, so uploadRows does nothing for
        // this texture.
        return;
    }
    window_ = card::window();
    glGenTextures(1, &id_);
    glBindTexture(GL_TEXTURE_2D, id_);
    const int edge = repeat_ ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, edge);
    // OpenGL's default here expects mipmaps. None are made, so without this line the texture would
    // be incomplete and couldn't be sampled.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    // With null pixels the card only reserves the memory and its content is undefined until
    // something is drawn or uploaded into it. Upload::next starts that way.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width_, height_, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

// The picture must be as wide as the texture and hold the rows from `first` on, as neither is
// checked here.
void Texture::uploadRows(const Picture& picture, int first, int count) {
    if (!id()) return;
    const std::size_t start = std::size_t{4} * static_cast<std::size_t>(width_) * static_cast<std::size_t>(first);
    glBindTexture(GL_TEXTURE_2D, id_);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, width_, count, GL_RGBA, GL_UNSIGNED_BYTE, &picture.rgba[start]);
}

// To be called only while the Upload converts to true, as picture_ is used unchecked. A picture
// 2048 wide and 1200 high goes in strips of 512, 512 and 176 rows. After the last, picture_ is
// null and the Upload is false.
std::shared_ptr<Texture> Upload::next() {
    if (!texture_) texture_ = std::make_shared<Texture>(Picture{picture_->width, picture_->height, {}});
    const int rows = std::min(std::max(1, uploadPiece / 4 / picture_->width), picture_->height - row_);
    texture_->uploadRows(*picture_, row_, rows);
    row_ += rows;
    if (row_ < picture_->height) return nullptr;
    picture_ = nullptr;
    return std::move(texture_);
}

void Texture::free() {
    // A width of 0 marks a texture that was freed or never had a size, so a second call doesn't
    // lower the totals again.
    if (!width_) return;
    // Deletes only in the window that made the id; elsewhere the number could belong to another
    // texture.
    if (id()) glDeleteTextures(1, &id_);
    --textures;
    textureBytes -= std::size_t{4} * static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_);
    id_ = 0;
    width_ = height_ = 0;
}

int Texture::count() {
    return textures;
}

std::size_t Texture::bytes() {
    return textureBytes;
}

Region wholeOf(std::shared_ptr<Texture> texture) {
    const Rect all{0, 0, static_cast<double>(texture->width()), static_cast<double>(texture->height())};
    return {std::move(texture), all, all};
}

TextureAtlas::TextureAtlas(std::shared_ptr<Texture> texture, std::span<const std::uint8_t> xml, const std::string& name)
    : texture_(std::move(texture)) {
    // Logs a fault with its line, found by counting the line breaks before the offset, and marks
    // the atlas as damaged. It doesn't stop the reading: that is up to the caller.
    const auto broken = [&](std::ptrdiff_t offset, const auto&... reason) {
        whole_ = false;
        const auto at = xml.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ssize(xml));
        report("file", text(name, ", line ", std::count(xml.begin(), at, '\n') + 1, ": ", reason...));
    };
    pugi::xml_document document;
    const auto parsed = document.load_buffer(xml.data(), xml.size());
    if (!parsed) {
        broken(parsed.offset, parsed.description());
        return;
    }
    const auto table = document.child("TextureAtlas");
    if (!table) {
        broken(0, "there's no TextureAtlas in it");
        return;
    }

    const Rect whole{0, 0, static_cast<double>(texture_->width()), static_cast<double>(texture_->height())};
    for (const auto entry : table.children("SubTexture")) {
        const auto number = [&](const char* key, double otherwise) {
            return entry.attribute(key).as_double(otherwise);
        };
        const std::string key = entry.attribute("name").value();
        // A missing x or y becomes -1 and a missing width or height 0, so that an incomplete entry
        // fails the test for lying inside.
        Region region{texture_, {number("x", -1), number("y", -1), number("width", 0), number("height", 0)}, {}};
        const Rect& area = region.area;
        // Without frame values the picture counts as untrimmed. One 50 wide that lost 10 columns
        // on the left and 10 on the right has width 30, frameX -10 and frameWidth 50.
        region.frame = {number("frameX", 0), number("frameY", 0), number("frameWidth", area.width),
                        number("frameHeight", area.height)};
        const bool inside = area.x >= 0 && area.y >= 0 && area.width > 0 && area.height > 0 &&
                            area.right() <= whole.width && area.bottom() <= whole.height;
        // A bad entry is logged and left out while the others still count. Of two with the same
        // name the first stays, since emplace doesn't replace.
        if (key.empty())
            broken(entry.offset_debug(), "a picture without a name");
        else if (!inside)
            broken(entry.offset_debug(), "\"", key, "\" doesn't lie in the ", whole.width, " x ", whole.height,
                   " atlas");
        else if (!regions_.emplace(key, std::move(region)).second)
            broken(entry.offset_debug(), "a second \"", key, "\"");
    }
}

// Null for an unknown name. The pointer leads into the atlas's own map, so it mustn't be used
// after the atlas has gone.
const Region* TextureAtlas::region(const std::string& name) const {
    const auto found = regions_.find(name);
    return found == regions_.end() ? nullptr : &found->second;
}

}  // namespace stage
