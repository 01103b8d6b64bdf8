#pragma once

#include "engine/cipher.h"
#include "workshop/fault.h"
#include "workshop/picture.h"

#include <string>

namespace workshop {

// The forms in which the game reads its sealed files.

/// Text that the game deciphers.
inline std::string encipher(const std::string& text) {
    if (const auto sealed = Util::encryptString(text)) return *sealed;
    throw Fault("an empty text can't be enciphered");
}
/// Archives without an ending, and music.
inline Bytes scramble(const Bytes& bytes) {
    return Util::encryptZip(bytes);
}

}  // namespace workshop
