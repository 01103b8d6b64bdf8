#pragma once

#include "workshop/atlas.h"
#include "workshop/drawing.h"

#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <string>

namespace workshop {

/// Finished work, kept in files from run to run. A new program starts with an empty one.
class Store {
public:
    explicit Store(const std::filesystem::path& path);

    /// The drawing's picture. `mark` is its markOf(), if the caller has it.
    RegionPtr region(const Drawing& drawing, const std::string& mark = "");
    /// What `make` gives; `recipe` says all that it depends on.
    Bytes bytes(const std::string& recipe, const std::function<Bytes()>& make);
    /// Says that work will be needed again, without reading it.
    void keep(const std::string& mark) { fileOf(mark); }
    /// Forgets what nobody asked for since the start.
    void clean() const;

private:
    std::filesystem::path fileOf(const std::string& mark);
    std::filesystem::path path_;
    std::mutex mutex_;
    std::set<std::string> used_;
};

/// Changes with every change of the program.
const std::string& programMark();
void writeFile(const std::filesystem::path& path, std::string_view bytes);  ///< never leaves half a file behind
std::string_view textOf(const Bytes& bytes);
Bytes bytesOf(std::string_view text);

/// An archive that is the same for the same files.
Bytes zip(const std::map<std::string, Bytes>& files);

}  // namespace workshop
