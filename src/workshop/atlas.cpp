/*
 * Packs pictures into atlases and writes the XML that says where each one lies. makeAtlases()
 * gives equal pictures one box, lets pack() place the boxes, copies the pixels and starts another
 * atlas with what is left over. pack() tries several widths, each with a fresh Skyline that takes
 * the boxes from the tallest down, and keeps the best result.
 */
#include "workshop/atlas.h"

#include "workshop/fault.h"

#include <algorithm>
#include <numeric>
#include <sstream>

namespace workshop {

namespace {

constexpr int padding = 2;  ///< between regions; half of it repeats a region's rim, against seams
constexpr int sizeStep = 4;

/// The upper rim of what is placed so far, from left to right.
class Skyline {
public:
    // Starts as one step along the top edge; y grows downwards. The steps always adjoin and
    // together cover the whole width, which topAt() relies on.
    explicit Skyline(int width) : steps_{{0, 0, width}} {}

    /// Puts the box as high as possible; x = -1 when it's too wide or would reach below the largest atlas.
    Box place(int width, int height) {
        int best = -1, bestTop = largestAtlas, bestWidth = 0;
        // A box is tried only with its left edge at the start of a step. Of equally high places
        // the one on the narrower step wins, which spares the wide ones.
        for (size_t i = 0; i < steps_.size(); ++i) {
            const int top = topAt(i, width);
            if (top < 0 || top + height > largestAtlas) continue;
            if (top < bestTop || (top == bestTop && steps_[i].width < bestWidth))
                best = static_cast<int>(i), bestTop = top, bestWidth = steps_[i].width;
        }
        if (best < 0) return {-1, -1, width, height};
        const Box box{steps_[static_cast<size_t>(best)].x, bestTop, width, height};
        // The new step goes in first, then the steps under it are cut or removed. In an empty
        // skyline 100 wide, a box of 30 x 20 leaves {0, 20, 30} and {30, 0, 70}.
        steps_.insert(steps_.begin() + best, {box.x, bestTop + height, width});
        for (size_t i = static_cast<size_t>(best) + 1; i < steps_.size();) {
            const int covered = box.x + width - steps_[i].x;
            if (covered <= 0) break;
            steps_[i].x += covered, steps_[i].width -= covered;
            if (steps_[i].width > 0) break;
            steps_.erase(steps_.begin() + static_cast<long>(i));
        }
        return box;
    }

private:
    struct Step {
        int x, y, width;
    };
    int topAt(size_t index, int width) const {
        int top = 0;
        // The box rests on the lowest-reaching step it spans, and gaps above it are lost. Running
        // out of steps means that it would stick out on the right.
        for (int rest = width; rest > 0; rest -= steps_[index].width, ++index) {
            if (index == steps_.size()) return -1;
            top = std::max(top, steps_[index].y);
        }
        return top;
    }
    std::vector<Step> steps_;
};

int roundedUp(int size) {
    // 13 becomes 16. The limit is itself a multiple of the step, so the result always is one.
    return std::min(largestAtlas, (size + sizeStep - 1) / sizeStep * sizeStep);
}

/// Copies a region to its place, with a rim that repeats its edge.
void lay(const Picture& region, const Box& place, Picture& atlas) {
    // One row more at each end, clamped to the nearest real row, fills the rim and its corners.
    // The place must therefore keep a pixel free on all sides, which pack() sees to.
    for (int y = -1; y <= place.height; ++y) {
        const std::uint32_t* from = region.row(std::clamp(y, 0, place.height - 1));
        std::uint32_t* to = atlas.row(place.y + y) + place.x;
        std::copy(from, from + place.width, to);
        to[-1] = from[0], to[place.width] = from[place.width - 1];
    }
}

void describe(const std::string& name, const Region& region, const Box& place, std::ostream& xml) {
    xml << "  <SubTexture name=\"" << name << "\" x=\"" << place.x << "\" y=\"" << place.y << "\" width=\""
        << place.width << "\" height=\"" << place.height << '"';
    // Only trimmed regions need a frame: where 5 pixels were cut on the left, frameX is -5, and
    // the frame's size is the untrimmed one.
    if (region.kept.width != region.width || region.kept.height != region.height)
        xml << " frameX=\"" << -region.kept.x << "\" frameY=\"" << -region.kept.y << "\" frameWidth=\"" << region.width
            << "\" frameHeight=\"" << region.height << '"';
    xml << "/>\n";
}

}  // namespace

Packing pack(const std::vector<Box>& sizes) {
    std::vector<size_t> order(sizes.size());
    std::iota(order.begin(), order.end(), 0u);
    // Tallest first, then widest; the stable sort keeps equal boxes in the order given, so the
    // result can be repeated.
    std::ranges::stable_sort(order, [&](size_t a, size_t b) {
        return std::pair(sizes[a].height, sizes[a].width) > std::pair(sizes[b].height, sizes[b].width);
    });
    int widest = 1;
    double area = 0;
    for (const Box& size : sizes)
        widest = std::max(widest, size.width + padding), area += 1.0 * (size.width + padding) * (size.height + padding);

    Packing best;
    long bestScore = -1;
    // Widths grow by a tenth, cut to a multiple of 4, but by at least 64: 1000 is followed by
    // 1100. The largest width is tried last, and the step to one more ends the loop.
    for (int width = roundedUp(widest); width <= largestAtlas;
         width = width == largestAtlas ? width + 1 : std::min(largestAtlas, width + std::max(64, width / 10 / 4 * 4))) {
        // Even at full height this width has less area than the boxes need. The largest is never
        // skipped, so there is a result in any case.
        if (width < largestAtlas && 1.0 * width * largestAtlas < area) continue;
        Skyline skyline(width);
        Packing packing{width, 1, std::vector<Box>(sizes.size())};
        long left = 0;
        for (const size_t i : order) {
            const Box place = skyline.place(sizes[i].width + padding, sizes[i].height + padding);
            // The box was placed with its padding; half of that is the offset to the picture
            // itself.
            packing.places[i] =
                place.x < 0 ? Box{-1, -1, sizes[i].width, sizes[i].height}
                            : Box{place.x + padding / 2, place.y + padding / 2, sizes[i].width, sizes[i].height};
            if (place.x < 0)
                left += 1L * place.width * place.height;
            else
                packing.height = std::max(packing.height, place.y + place.height);
        }
        packing.height = roundedUp(packing.height);
        // What is left out counts most, then the area; of equal ones the squarer.
        const long score = left * 1000 + 1L * packing.width * packing.height + std::max(packing.width, packing.height);
        // Only a lower score replaces the best, so the narrower of two equals stays.
        if (bestScore < 0 || score < bestScore) best = std::move(packing), bestScore = score;
    }
    return best;
}

std::map<std::string, Atlas> makeAtlases(const std::string& name, const std::map<std::string, RegionPtr>& regions,
                                         bool single) {
    std::map<std::string, Atlas> atlases;
    std::vector<std::pair<std::string, RegionPtr>> rest(regions.begin(), regions.end());
    // This ends because the size check below ensures that each box fits an empty atlas, so every
    // round places at least one.
    while (!rest.empty()) {
        std::map<std::string, size_t> known;  // equal pictures share a place
        std::vector<Box> sizes;
        std::vector<size_t> placeOf;
        for (const auto& [id, region] : rest) {
            if (region->picture.width + padding > largestAtlas || region->picture.height + padding > largestAtlas)
                throw Fault("'" + id + "' is too large for an atlas: " + std::to_string(region->picture.width) + " x " +
                            std::to_string(region->picture.height));
            // For a mark already seen, emplace changes nothing and gives back the earlier index,
            // so both regions point to one box.
            const auto [entry, isNew] = known.emplace(region->mark, sizes.size());
            if (isNew) sizes.push_back({0, 0, region->picture.width, region->picture.height});
            placeOf.push_back(entry->second);
        }
        const Packing packing = pack(sizes);
        const std::string file = atlases.empty() ? name : name + "_" + std::to_string(atlases.size() + 1);
        Atlas atlas{Picture(packing.width, packing.height), {}};
        std::ostringstream xml;
        xml << "<TextureAtlas imagePath=\"" << file << ".webp\">\n";
        std::vector<std::pair<std::string, RegionPtr>> left;
        std::vector<bool> drawn(sizes.size());
        for (size_t i = 0; i < rest.size(); ++i) {
            const auto& [id, region] = rest[i];
            const Box& place = packing.places[placeOf[i]];
            if (place.x < 0) {
                left.push_back(rest[i]);
                continue;
            }
            // A shared place is drawn once, but each id still gets its own line in the XML.
            if (!drawn[placeOf[i]]) lay(region->picture, place, atlas.picture);
            drawn[placeOf[i]] = true;
            describe(id, *region, place, xml);
        }
        xml << "</TextureAtlas>\n";
        if (single && !left.empty())
            throw Fault("the pictures don't fit in one atlas of " + std::to_string(largestAtlas) + " x " +
                        std::to_string(largestAtlas) + "; left over: '" + left.front().first + "' and " +
                        std::to_string(left.size() - 1) + " more");
        atlas.xml = xml.str();
        atlases[file] = std::move(atlas);
        rest = std::move(left);
    }
    return atlases;
}

}  // namespace workshop
