#pragma once

#include "workshop/dials.h"
#include "workshop/sound/signal.h"

namespace workshop::sound {

/// The entry with all that its mood adds.
Json withMood(const Json& entry);

/// Composes and plays the looped piece of an entry of a music sheet.
Audio makeMusic(const Json& entry, const std::string& name);

}  // namespace workshop::sound
