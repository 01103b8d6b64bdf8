#pragma once

#include "stage/texture.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>

/// The two forms in which the game's files are hidden from curious eyes. Nothing comes back for input that can't be
/// read or written.
namespace Util {

/// DES in CBC mode, written as Base64. Key and start vector have 16 hexadecimal digits; "none" takes the game's own.
std::optional<std::string> decryptString(std::string_view text, std::string_view key = "none",
                                         std::string_view vector = "none");
std::optional<std::string> encryptString(std::string_view text, std::string_view key = "none",
                                         std::string_view vector = "none");

/// Any file with some bytes strewn in, so that it isn't recognised as what it is.
std::optional<stage::Bytes> decryptZip(std::span<const std::uint8_t> file);
stage::Bytes encryptZip(std::span<const std::uint8_t> file);

}  // namespace Util
