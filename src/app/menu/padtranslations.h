#pragma once

#include <string>

namespace menu {

/// What the player reads while levels are being fetched, in the language of the system.
std::string downloadMessage();
/// How to leave without them.
std::string wayBackMessage();

}  // namespace menu
