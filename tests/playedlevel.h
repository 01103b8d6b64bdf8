#pragma once

#include "engine/cipher.h"
#include "stage/archive.h"
#include "stage/loader.h"
#include "stage/module.h"
#include "workshop/files.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <nlohmann/json.hpp>
#include <string>

/// The files that a level loads during play: of each, without its ending, the part to which it belongs.
using LaterParts = std::map<std::string, std::string>;

/// Makes the one file of a level's pictures, and the folder of its sounds, that the asset mode "bundle" reads.
inline void bundleLevel(const std::filesystem::path& loose, const std::filesystem::path& assets,
                        const std::string& level, const LaterParts& later) {
    namespace fs = std::filesystem;
    std::map<std::string, workshop::Files> archives{{"", {}}};  // by part
    for (const auto& entry : fs::directory_iterator(loose)) {
        if (!entry.is_regular_file()) continue;  // left there by an older build
        const std::string name = entry.path().filename();
        if (name == "sounds.zip") {
            const auto sounds =
                stage::Archive::open(std::make_shared<stage::Bytes>(workshop::readIfThere(entry.path())), name);
            for (const std::string& sound : sounds->entries())
                workshop::writeFile(assets / level / "sounds" / sound, workshop::textOf(*sounds->read(sound)));
        } else if (entry.path().has_extension() && entry.path().extension() != ".mp4") {
            const auto part = later.find(entry.path().stem());
            archives[part == later.end() ? "" : "_" + part->second][name] = workshop::readIfThere(entry.path());
        } else {  // music and films
            workshop::writeFile(assets / level / name, workshop::textOf(workshop::readIfThere(entry.path())));
        }
    }
    for (const auto& [part, files] : archives)
        workshop::writeFile(assets / ("assets_" + level + part),
                            workshop::textOf(Util::encryptZip(workshop::zip(files))));
}

/// Lays the game's files beside the test, with one level in the given asset mode: "local" or "bundle".
inline void layOutGame(const std::string& level, const std::string& assetsMode = "local",
                       const LaterParts& later = {}) {
    namespace fs = std::filesystem;
    const fs::path here = stage::applicationFolder(), game = here / "../../game";
    const std::string config = "assets/configs/level_sys", module = "lib" + level + ".so";
    fs::create_directories((here / config).parent_path());
    const auto link = [&](const fs::path& file) {
        if (!fs::exists(here / file)) fs::create_symlink(fs::absolute(game / file), here / file);
    };
    link(module);
    fs::remove_all(here / "assets" / level);
    if (assetsMode == "bundle") bundleLevel(game / "assets" / level, here / "assets", level, later);
    for (const auto& entry : fs::directory_iterator(game / "assets")) link("assets" / entry.path().filename());

    const auto sealed = stage::readFile((game / config).string());
    ASSERT_TRUE(sealed);
    auto settings = nlohmann::json::parse(*Util::decryptString(std::string(sealed->begin(), sealed->end())));
    settings["levels"][level]["assetsMode"] = assetsMode;
    std::ofstream(here / config) << *Util::encryptString(settings.dump());
}
