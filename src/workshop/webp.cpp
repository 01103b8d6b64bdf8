/*
 * Packs a picture with libwebp: it turns the pixels into straight RGBA bytes, encodes them into
 * memory and returns a copy of the result.
 */
#include "workshop/webp.h"

#include "workshop/fault.h"

#include <webp/encode.h>

#include <algorithm>

namespace workshop {

static constexpr float quality = 95;

Bytes webp(const Picture& picture) {
    Bytes straight;
    straight.reserve(picture.pixels.size() * 4);
    for (const std::uint32_t pixel : picture.pixels) {
        const std::uint32_t alpha = pixel >> 24;
        for (const int shift : {16, 8, 0}) {
            const std::uint32_t colour = pixel >> shift & 255;
            // The colours come multiplied by alpha; this divides it out again, with alpha / 2
            // added for rounding. Colour 64 at alpha 128 gives (16320 + 64) / 128 = 128. Alpha 0
            // can't be divided by and gives 0, and min() holds a colour that exceeds its alpha at
            // 255.
            straight.push_back(
                static_cast<std::uint8_t>(alpha ? std::min(255U, (colour * 255 + alpha / 2) / alpha) : 0));
        }
        straight.push_back(static_cast<std::uint8_t>(alpha));
    }

    WebPConfig config;
    WebPConfigPreset(&config, WEBP_PRESET_DRAWING, quality);
    config.use_sharp_yuv = 1;  // no colour runs over an edge
    config.thread_level = 1;
    WebPPicture file;
    WebPPictureInit(&file);
    file.width = picture.width;
    file.height = picture.height;
    WebPMemoryWriter out;
    WebPMemoryWriterInit(&out);
    file.writer = WebPMemoryWrite;
    file.custom_ptr = &out;
    const bool made = WebPPictureImportRGBA(&file, straight.data(), picture.width * 4) && WebPEncode(&config, &file);
    Bytes bytes(out.mem, out.mem + out.size);
    WebPPictureFree(&file);
    WebPMemoryWriterClear(&out);
    // Thrown only here, after libwebp's memory is released.
    if (!made)
        throw Fault("a picture of " + std::to_string(picture.width) + " x " + std::to_string(picture.height) +
                    " can't be packed");
    return bytes;
}

}  // namespace workshop
