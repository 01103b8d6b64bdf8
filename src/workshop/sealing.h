#pragma once

#include "workshop/picture.h"

#include <string>

namespace workshop {

// The forms in which the game reads its sealed files.

/// Text that the game deciphers.
inline std::string encipher(const std::string& text) {
    return text;
}
/// Archives without an ending, and sounds.
inline Bytes scramble(const Bytes& bytes) {
    return bytes;
}

}  // namespace workshop
