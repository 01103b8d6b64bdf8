#pragma once

#include "workshop/region.h"

#include <map>
#include <string>
#include <vector>

namespace workshop {

inline constexpr int largestAtlas = 4096;

struct Atlas {
    Picture picture;
    std::string xml;
};

/// Places for boxes in the smallest area that the packer finds; equal input gives equal places. Those that don't fit in
/// a single atlas get x = -1.
struct Packing {
    int width = 0, height = 0;
    std::vector<Box> places;
};
Packing pack(const std::vector<Box>& sizes);

/// As few atlases as hold all regions, named `name`, `name`_2, ... A fault if one is needed and there is no room.
std::map<std::string, Atlas> makeAtlases(const std::string& name, const std::map<std::string, RegionPtr>& regions,
                                         bool single);

}  // namespace workshop
