#pragma once

#include "workshop/sheet.h"
#include "workshop/store.h"

namespace workshop {

/// All pictures of a folder and a few frames of all its clips, with their names; or those whose name holds `filter`.
Picture contactSheet(const Sheet& sheet, Store& store, const std::string& filter);
/// `count` frames of one clip, evenly spread from `from` to `to` (0: its last one).
Picture filmStrip(const Sheet& sheet, Store& store, const std::string& id, int count, int from, int to);
/// Everything that the kit can draw in a folder's colours, or the things whose name holds `filter`.
Picture kitSheet(const Folder& folder, const std::string& filter);

}  // namespace workshop
