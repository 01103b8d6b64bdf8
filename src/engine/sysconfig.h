#pragma once

#include <nlohmann/json.hpp>

/// Throws, with the key's name, where the game's configuration holds a value that can't be used. Keys may be missing.
void checkSysConfig(const nlohmann::json& config);
