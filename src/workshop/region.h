#pragma once

#include "workshop/picture.h"

#include <memory>
#include <string>

namespace workshop {

/// A picture ready for an atlas: without its empty margins, which it remembers.
struct Region {
    int width = 0, height = 0;  ///< of the full picture
    Box kept;                   ///< the part of it that is in `picture`
    Picture picture;
    std::string mark;  ///< equal for equal pictures
};
using RegionPtr = std::shared_ptr<const Region>;

RegionPtr trimmed(const Picture& picture, const std::string& mark);
Picture whole(const Region& region);  ///< with its margins

// A region as a file.
Bytes packed(const Region& region);
RegionPtr unpacked(const Bytes& file, const std::string& mark);  ///< nothing if it's broken

}  // namespace workshop
