/*
 * Cuts a picture down to its inked part and can restore the margins, since the full size and the
 * kept box stay with the pixels. Regions are also written to bytes and read back: a raw head, then
 * the pixels packed by zlib. Reader and writer must agree on the layout of the head.
 */
#include "workshop/region.h"

#include <zlib.h>

#include <algorithm>
#include <cstring>

namespace workshop {

namespace {

/// How a region lies in its file, before its packed pixels.
struct Head {
    int width, height;
    Box kept;
};

}  // namespace

RegionPtr trimmed(const Picture& picture, const std::string& mark) {
    auto region = std::make_shared<Region>();
    region->width = picture.width, region->height = picture.height;
    region->mark = mark;
    Box ink = inkOf(picture);
    // A blank picture keeps one pixel, so that its region still has an area.
    if (ink.empty()) ink = {0, 0, 1, 1};
    // A clear rim of one pixel keeps the edges soft when the picture is turned.
    const int left = std::max(0, ink.x - 1), top = std::max(0, ink.y - 1);
    const int right = std::min(picture.width, ink.x + ink.width + 1),
              bottom = std::min(picture.height, ink.y + ink.height + 1);
    region->kept = {left, top, right - left, bottom - top};
    region->picture = cropped(picture, region->kept);
    return region;
}

Picture whole(const Region& region) {
    // The box starts outside the kept pixels: if they began at (10, 5), it starts at (-10, -5).
    return cropped(region.picture, {-region.kept.x, -region.kept.y, region.width, region.height});
}

RegionPtr unpacked(const Bytes& file, const std::string& mark) {
    Head head;
    if (file.size() <= sizeof head) return nullptr;
    std::memcpy(&head, file.data(), sizeof head);
    auto region = std::make_shared<Region>();
    region->width = head.width, region->height = head.height, region->kept = head.kept, region->mark = mark;
    region->picture = Picture(head.kept.width, head.kept.height);
    auto& pixels = region->picture.pixels;
    // Goes in as the room there is and comes back as the length unpacked, so the last check also
    // refuses data that ends too early.
    uLongf size = pixels.size() * 4;
    const int result = uncompress(reinterpret_cast<Bytef*>(pixels.data()), &size, file.data() + sizeof head,
                                  file.size() - sizeof head);
    return result == Z_OK && size == pixels.size() * 4 ? region : nullptr;
}

Bytes packed(const Region& region) {
    const Head head{region.width, region.height, region.kept};
    const auto& pixels = region.picture.pixels;
    uLongf size = compressBound(pixels.size() * 4);
    Bytes file(sizeof head + size);
    std::memcpy(file.data(), &head, sizeof head);
    compress2(file.data() + sizeof head, &size, reinterpret_cast<const Bytef*>(pixels.data()), pixels.size() * 4, 1);
    // The buffer was made for the worst case; `size` now holds the packed length.
    file.resize(sizeof head + size);
    return file;
}

}  // namespace workshop
