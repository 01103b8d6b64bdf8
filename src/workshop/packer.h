#pragma once

#include "workshop/atlas.h"
#include "workshop/clip.h"

#include <filesystem>
#include <functional>
#include <map>
#include <mutex>
#include <set>
#include <string>

namespace workshop {

/// A file of the game, by its path below the folder that sheet.json names in "to".
using Files = std::map<std::string, Bytes>;

class Store;

/// Makes the files of one part of sheet.json: gets the art folder and the part's value.
using Maker = std::function<Files(const std::filesystem::path& folder, const Json& part, Store& store)>;

/// One folder of art/ with its sheet.json and everything that it names.
class Sheet {
public:
    struct Source {
        Json json;
        std::string place;  ///< file and key, for messages
    };
    using Sources = std::map<std::string, Source>;

    explicit Sheet(const std::filesystem::path& folder);

    const Folder& folder() const { return folder_; }
    const Json& json() const { return json_; }
    const std::map<std::string, Sources>& atlases() const { return atlases_; }
    const std::map<std::string, Sources>& timelines() const { return timelines_; }
    /// All clips of a bundle, or those that contain the word, made on all cores.
    std::map<std::string, Clip> clips(const std::string& bundle, const std::string& filter = "") const;

private:
    std::map<std::string, Sources> read(const char* part) const;
    Folder folder_;
    Json json_;
    std::map<std::string, Sources> atlases_, timelines_;
};

/// Finished work, kept in files from run to run.
class Store {
public:
    explicit Store(const std::filesystem::path& path);
    RegionPtr region(const Drawing& drawing);
    /// What `make` gives; `recipe` says all that it depends on.
    Bytes bytes(const std::string& recipe, const std::function<Bytes()>& make);
    /// Forgets what nobody asked for since the start.
    void clean() const;

private:
    std::filesystem::path fileOf(const std::string& mark);
    std::filesystem::path path_;
    std::mutex mutex_;
    std::set<std::string> used_;
};

/// Makes all files of an art folder in <assets>/<to>; what didn't change stays. `store` keeps what is needed to know.
/// Other parts of sheet.json, such as sounds, are made by `makers`.
void packFolder(const std::filesystem::path& folder, const std::filesystem::path& assets,
                const std::filesystem::path& store, const std::map<std::string, Maker>& makers);

Bytes zip(const std::map<std::string, Bytes>& files);

}  // namespace workshop
