#pragma once

#include "workshop/picture.h"

#include <filesystem>
#include <map>
#include <memory>
#include <set>
#include <string>
#include <vector>

namespace workshop {

struct Layer;

/// What can be made into a picture of any size: one SVG, cut into sheets of paper, or layers of other drawings.
struct Drawing {
    /// A group of an SVG with class "paper", or what lies between two of them.
    struct Sheet {
        std::string svg;  ///< a whole document
        Paper paper;
        double blur = 0;
        double alpha = 1;
        std::string blend = "normal";
    };
    double width = 0, height = 0;
    std::vector<Sheet> sheets;
    std::vector<Layer> layers;

    /// All that its pixels depend on.
    void describe(std::string& out) const;
};
using DrawingPtr = std::shared_ptr<const Drawing>;

struct Layer {
    DrawingPtr drawing;
    Matrix place;
    Color tint, mist;
    double tintAmount = 0, mistAmount = 0;
    double sink = 0;  ///< mist that rises from the drawing's foot
    double alpha = 1, blur = 0, lift = 0;
    std::string blend = "normal";
};

DrawingPtr readSvg(const std::string& text, const Palette& palette);
/// The part of the drawing that a picture of this size shows, with the drawing put at `place`.
Picture render(const Drawing& drawing, const Matrix& place, int width, int height);
/// The whole drawing.
Picture render(const Drawing& drawing, double scale = 1);

/// The drawings of one folder of art/: its files, names and colours, and those of the common folders: "shared" and
/// those of places that several levels show, such as "village".
class Folder {
public:
    explicit Folder(const std::filesystem::path& path);

    /// Understands every way in which a source can ask for a drawing.
    DrawingPtr drawing(const Json& source) const { return drawing(source, palette_, 0); }
    DrawingPtr drawing(const Json& source, const Palette& palette) const { return drawing(source, palette, 0); }
    const Palette& palette() const { return palette_; }
    /// The palette with other colours: an object of names and colours, or the name of a set in palette.json.
    Palette palette(const Json& colors, const Palette& base) const;
    const std::filesystem::path& path() const { return path_; }
    const Folder* shared() const { return shared_.get(); }

private:
    DrawingPtr drawing(const Json& source, const Palette& palette, int depth) const;
    DrawingPtr bare(const Json& source, const Palette& palette, int depth) const;
    DrawingPtr composition(const Json& source, const Palette& palette, int depth) const;
    /// An entry of a composition, with its drawing at its place.
    Layer placed(const Json& entry, const DrawingPtr& drawing, const Palette& palette) const;
    /// An entry that is there many times, from back to front.
    std::vector<Layer> scattered(const Json& entry, const Palette& palette, int depth) const;
    const Json& named(const std::string& name) const;
    /// The common folder that a name begins with, which is cut off; else null.
    const Folder* commonOf(std::string& name) const;

    std::filesystem::path path_;
    std::shared_ptr<const Folder> shared_;                         ///< none for "shared" itself
    std::map<std::string, std::shared_ptr<const Folder>> places_;  ///< none for a common folder
    Palette palette_;
    Json paletteSets_ = Json::object();
    Json names_ = Json::object();
};

std::string readText(const std::filesystem::path& path);
/// Comments are allowed. A fault names the file and the line.
Json readJson(const std::filesystem::path& path);
Point pointOf(const Json& pair);
/// A fault for a key that isn't one of these; `what` says what doesn't know it.
void onlyKnows(const std::string& what, const Json& source, const std::set<std::string>& keys);

}  // namespace workshop
