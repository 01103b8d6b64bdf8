#pragma once

#include "workshop/sheet.h"
#include "workshop/store.h"

#include <functional>
#include <map>
#include <string>

namespace workshop {

/// Files of the game, by their paths below the folder that sheet.json names in "to".
using Files = std::map<std::string, Bytes>;

/// Makes the files of one part of sheet.json: gets the art folder and the part's value.
using Maker = std::function<Files(const std::filesystem::path& folder, const Json& part, Store& store)>;

/// Makes all files of an art folder in <assets>/<to>; what didn't change stays. `workplace` is a folder that keeps what
/// is needed to know. Parts of sheet.json that aren't pictures are made by `makers`.
void packFolder(const std::filesystem::path& folder, const std::filesystem::path& assets,
                const std::filesystem::path& workplace, const std::map<std::string, Maker>& makers);

}  // namespace workshop
