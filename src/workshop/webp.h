#pragma once

#include "workshop/picture.h"

namespace workshop {

/// The picture as the game keeps it: no difference can be seen, at a quarter of a PNG's size.
Bytes webp(const Picture& picture);

}  // namespace workshop
