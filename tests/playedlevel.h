#pragma once

#include "engine/cipher.h"
#include "stage/loader.h"
#include "stage/module.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <string>

/// Lays the game's files beside the test, with one level in the given asset mode: "local" or "bundle".
inline void layOutGame(const std::string& level, const std::string& assetsMode = "local") {
    namespace fs = std::filesystem;
    const fs::path here = stage::applicationFolder(), game = here / "../../game";
    const std::string config = "assets/configs/level_sys", module = "lib" + level + ".so";
    fs::create_directories((here / config).parent_path());
    const auto link = [&](const fs::path& file) {
        if (!fs::exists(here / file)) fs::create_symlink(fs::absolute(game / file), here / file);
    };
    link(module);
    for (const auto& entry : fs::directory_iterator(game / "assets")) link("assets" / entry.path().filename());

    const auto sealed = stage::readFile((game / config).string());
    ASSERT_TRUE(sealed);
    auto settings = nlohmann::json::parse(*Util::decryptString(std::string(sealed->begin(), sealed->end())));
    settings["levels"][level]["assetsMode"] = assetsMode;
    std::ofstream(here / config) << *Util::encryptString(settings.dump());
}
