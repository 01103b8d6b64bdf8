#pragma once

#include "workshop/dials.h"
#include "workshop/sound/signal.h"

namespace workshop::sound {

/// Makes a sound of an entry of a sound sheet: one recipe, or layers of them, in a room.
Audio makeEffect(const Json& entry, const std::string& name);

/// The seed that the sheet gives, or one that belongs to the name.
std::uint64_t seedOf(Dials& dials, const std::string& name);

}  // namespace workshop::sound
