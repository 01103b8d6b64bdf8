#pragma once

#include "workshop/sound/signal.h"

#include <nlohmann/json.hpp>

#include <cstdint>
#include <string>
#include <vector>

namespace workshop::sound {

/// A file of sounds or music: an object with an entry for each name.
class Sheet {
public:
    explicit Sheet(const std::string& path);  ///< throws a Fault that names the file, like everything here

    std::vector<std::string> names() const;
    Audio render(const std::string& name) const;
    std::string recipe(const std::string& name) const;   ///< all that its sound depends on
    nlohmann::json play(const std::string& name) const;  ///< how the game plays it: a volume, or an object with more

private:
    nlohmann::json entry(const std::string& name) const;  ///< without `play`
    std::string path_;
    nlohmann::json entries_;
};

/// An MP3 file that keeps its exact length, and whose loop has no gap.
std::vector<std::uint8_t> mp3(const Audio& audio);
std::vector<std::uint8_t> wav(const Audio& audio);

}  // namespace workshop::sound
