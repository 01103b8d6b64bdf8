#pragma once

#include "workshop/packer.h"
#include "workshop/sound/sound.h"

#include <map>
#include <string>

namespace workshop {

/// The parts of sheet.json that aren't pictures.
extern const std::map<std::string, Maker> makers;

/// The MP3 file of an entry, made only when the store hasn't got it.
Bytes soundFile(const sound::Sheet& sheet, const std::string& name, Store& store);

}  // namespace workshop
