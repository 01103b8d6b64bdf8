#pragma once

#include "workshop/sheet.h"
#include "workshop/store.h"

#include <functional>
#include <map>
#include <string>

namespace workshop {

/// Makes the files of one part of sheet.json: gets the art folder and the part's value.
using Maker = std::function<Files(const std::filesystem::path& folder, const Json& part, Store& store)>;

/// Puts all files of an art folder into <assets>/<to>, as sheet.json says; what didn't change stays. `record` is a file
/// that remembers what lies there. Parts of sheet.json that aren't pictures are made by `makers`.
void packFolder(const std::filesystem::path& folder, const std::filesystem::path& assets,
                const std::filesystem::path& record, Store& store, const std::map<std::string, Maker>& makers);

}  // namespace workshop
