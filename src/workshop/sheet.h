#pragma once

#include "workshop/clip.h"

#include <filesystem>
#include <map>
#include <string>

namespace workshop {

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
    std::string place() const { return (folder_.path() / "sheet.json").string(); }
    const Json& json() const { return json_; }
    Json part(const char* name) const { return json_.value(name, Json::object()); }
    const std::map<std::string, Sources>& atlases() const { return atlases_; }
    const std::map<std::string, Sources>& timelines() const { return timelines_; }
    /// The clips of a bundle whose names contain the word, made on all cores.
    std::map<std::string, Clip> clips(const std::string& bundle, const std::string& filter = "") const;

private:
    std::map<std::string, Sources> read(const char* part) const;
    Folder folder_;
    Json json_;
    std::map<std::string, Sources> atlases_, timelines_;
};

}  // namespace workshop
