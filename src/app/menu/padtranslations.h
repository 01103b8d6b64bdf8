#pragma once

#include <string>

namespace menu {

/// What the player reads while levels are being fetched, in the language of the system.
std::string downloadMessage();

}  // namespace menu
