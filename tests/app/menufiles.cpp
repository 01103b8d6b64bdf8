// Makes the menu's files: one grey picture for all that the art must draw, and silence.

#include "../engine/files.h"
#include "engine/cipher.h"
#include "stage/module.h"

#include <nlohmann/json.hpp>

namespace {

using nlohmann::json;

constexpr int sheetSize = 2212;  // as large as the largest region
constexpr const char* config = R"({"sys": {"isGlobalCheatsAvaiable": true}})";

// Places every region at 0, 0 with its own size, so regions overlap and one picture serves them
// all. That works as long as no region is larger than the sheet.
stage::Bytes atlas(const json& regions) {
    std::string xml = "<TextureAtlas>";
    for (const auto& [name, size] : regions.items())
        xml += "<SubTexture name='" + name + "' x='0' y='0' width='" + size[0].dump() + "' height='" + size[1].dump() +
               "'/>";
    return TestFiles::bytes(xml + "</TextureAtlas>");
}

void make() {
    // A folder given by name stays when this object is destroyed, so the tests can read the files
    // afterwards.
    const TestFiles files(stage::applicationFolder() + "assets");
    const auto bytes = TestFiles::bytes;
    const auto needed = stage::readFile(TEST_FILES "../../art/menu/needed.json");
    // Dereferenced without a check, so needed.json must exist before the tests start.
    const json needs = json::parse(*needed);

    // Encoded once and written under three names, as making a picture of this size takes time.
    const stage::Bytes sheet = files.png(sheetSize, 1000);
    for (const char* name : {"texture_atlas", "splash_screen_texture_atlas", "messages"}) {
        files.write(std::string("menu/") + name + ".webp", sheet);
        files.write(std::string("menu/") + name + ".xml", atlas(needs["regions"]));
    }
    TestFiles::Entries timelines{{"atlas.webp", files.png(8, 8)}, {"atlas.xml", TestFiles::atlas("part", 8, 8)}};
    for (const auto& [id, need] : needs["clips"].items()) {
        // A clip's need is either an object with frames and size, or just the number of frames. A
        // plain 12 gives 12 frames and bounds of 0, 0, 100, 100.
        const json size = need.is_object() ? need["size"] : json{100, 100};
        const json clip{{"frames", need.is_object() ? need["frames"] : need},
                        {"bounds", {0, 0, size[0], size[1]}},
                        {"parts", {{{"regions", {"part"}}}}}};
        timelines[id + ".json"] = bytes(clip.dump());
    }
    for (const char* name : {"gaf_splash_screen", "animation_level_loading", "animation_sys_loading"})
        files.write(std::string("menu/") + name + ".zip", files.zip(timelines));
    files.write("menu/bonuses_big/bonus_duck_big",
                Util::encryptZip(files.zip({{"bonus_duck_big.webp", files.png(800, 600)}})));
    for (const char* name : {"water_loop", "tobrin_main_menu_ambient", "tobrin_main", "paper_change01", "paper_change",
                             "owl_wings01", "owl_wings", "frog", "level_click", "level_select", "obelisk_click",
                             "obelisk_activate", "obelisk_deactivate", "cheat_global_activate"})
        files.write(std::string("menu/sounds/") + name + ".mp3", TestFiles::wav());
    files.write("configs/level_sys", bytes(*Util::encryptString(config)));
    // Writing an empty file creates its parent folder, so each of these levels has a folder though
    // it has no content.
    for (const char* level : {"level1", "level2", "level14_1"}) files.write(std::string(level) + "/here", {});
}

// Environments are set up before the first test runs, so the files are there for every test of the
// program.
struct MenuFiles : testing::Environment {
    void SetUp() override { make(); }
};
// Registered while globals are initialised, ahead of the test run. GoogleTest takes ownership of
// the object and deletes it.
const auto* const environment = testing::AddGlobalTestEnvironment(new MenuFiles);

}  // namespace
