#pragma once

#include "workshop/picture.h"

#include <filesystem>
#include <map>
#include <string>
#include <string_view>

namespace workshop {

/// Files by their names.
using Files = std::map<std::string, Bytes>;

std::string digest(std::string_view text);             ///< equal for equal texts only, and a fit file name
Bytes readIfThere(const std::filesystem::path& path);  ///< nothing where it can't be read
void writeFile(const std::filesystem::path& path, std::string_view bytes);  ///< never leaves half a file behind
std::string_view textOf(const Bytes& bytes);
Bytes bytesOf(std::string_view text);
Bytes zip(const Files& files);  ///< an archive that is the same for the same files

}  // namespace workshop
