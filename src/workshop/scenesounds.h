#pragma once

#include "workshop/dials.h"

#include <filesystem>

namespace workshop {

/// The file that tells the game how a place sounds: its sounds with their volumes, its listeners, the steps on its
/// grounds and what is heard now and then. `wish` says what isn't in the sound sheets already; see art/SOUNDS.md.
Json sceneSounds(const std::filesystem::path& folder, const Json& wish);

}  // namespace workshop
