#pragma once

#include "workshop/drawing.h"
#include "workshop/files.h"
#include "workshop/region.h"

#include <filesystem>
#include <functional>
#include <map>
#include <string>

namespace workshop {

/// Finished work, kept in files under what it was made from, so that nothing is made twice. All folders and builds may
/// share one, and use it at the same time.
class Store {
public:
    explicit Store(const std::filesystem::path& path);
    /// The folder that $ART_STORE names, or build/art in this checkout.
    static Store shared();

    /// The drawing's picture. `mark` is its markOf(), if the caller has it.
    RegionPtr region(const Drawing& drawing, const std::string& mark = "");
    /// What `make` gives; `recipe` says all that it depends on, the code that makes it included (marks.h).
    Bytes bytes(const std::string& recipe, const std::function<Bytes()>& make);
    /// Likewise for several files: where they lie, by their names. Files of equal content lie in equal places.
    std::map<std::string, std::filesystem::path> files(const std::string& recipe, const std::function<Files()>& make);
    /// Says that a drawing's picture will be needed again, without reading it.
    void keep(const std::string& mark) const;
    /// Forgets what nobody asked for in the last two weeks.
    void clean() const;

private:
    std::filesystem::path fileOf(const std::string& recipe) const { return path_ / digest(recipe); }
    std::filesystem::path path_;
};

}  // namespace workshop
