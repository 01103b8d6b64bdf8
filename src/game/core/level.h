#pragma once

#include "game/core/basiclevel.h"
#include "game/core/words.h"

/// The running level.
inline BasicLevel& level() {
    return *GlobalParametrs::level;
}

/// What the configuration says for all levels.
template <class T>
T sysSetting(const char* key, T otherwise) {
    const auto& config = level().sysConfig;
    const auto sys = config.find("sys");
    return sys == config.end() ? otherwise : sys->value(key, otherwise);
}
