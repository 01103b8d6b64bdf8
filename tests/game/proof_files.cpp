/*
 * Writes the assets that the proof tests load into the application's folder. Small helpers build
 * atlases and sound lists as text, clips are JSON that refers to atlas regions by name, and the
 * pieces are zipped and partly encrypted. The system files come first, then the same content for
 * two levels: level_proof as separate files and level_packed as one archive. Names have to agree
 * with the config, with the proof level's code and with the tests.
 */
#include "proof_files.h"

#include "../engine/files.h"
#include "engine/audio/soundmanager.h"
#include "engine/cipher.h"
#include "stage/module.h"

namespace {

// The list decides what the tests can provoke: level_lost is named here but gets no files below,
// and a level that isn't listed fails even earlier.
constexpr const char* config = R"({
    "sys": {"heroSpeed": 250, "cheatsAvaiable": true, "cheatsActivate": false, "isAssetsSysEncrypt": true,
            "isPreloaderLevels": true},
    "levels": {"level_proof": {"swfEnable": true, "assetsMode": "local", "isAssetsEncrypt": true},
               "level_packed": {"swfEnable": false, "assetsMode": "bundle", "isAssetsEncrypt": true},
               "level_lost": {"swfEnable": true, "assetsMode": "local"}}
})";

/// Music, and what else is heard by its name.
std::string sceneSounds(const std::vector<std::string>& sounds) {
    // This is the common tail of both listeners. It starts with the quote that closes their name
    // and ends with a comma, so the list of sounds after it needs at least one entry to be valid
    // JSON.
    const std::string listener = R"(", "type": "AudioListener", "transform": {"x": 960, "y": 540}},)";
    std::string list;
    for (const std::string& sound : sounds)
        list += std::string(list.empty() ? "" : ",") + R"({"name": ")" + sound +
                R"(", "type": "SingleSound", "asset": {"name": ")" + sound +
                R"("}, "soundInfo": {"volume": 1, "pan": 0}})";
    return R"({"sceneData": {"objects": [{"name": "audio_listener_camera)" + listener +
           R"({"name": "audio_listener_tobrin)" + listener + list + "]}}";
}

}  // namespace

void makeProofFiles() {
    const TestFiles files(stage::applicationFolder() + "assets");
    const auto bytes = TestFiles::bytes;

    // Gives an atlas of 256 by 512 as two entries. Its regions all start at the corner 0, 0 and
    // overlap, so each has to fit by itself; the largest, the door, is 200 by 300.
    const auto pictures = [&](const std::string& regions) {
        return TestFiles::Entries{{"atlas.webp", files.png(256, 512)},
                                  {"atlas.xml", bytes("<TextureAtlas>" + regions + "</TextureAtlas>")}};
    };
    const auto region = [](const std::string& name, int width, int height) {
        return "<SubTexture name='" + name + "' x='0' y='0' width='" + std::to_string(width) + "' height='" +
               std::to_string(height) + "'/>";
    };

    // The clips and their atlas share one set of entries and end up in one zip, where the region
    // part is found by its name.
    auto clips = pictures(region("part", 40, 40));
    for (const char* clip : {"cursor_walk", "cursor_exit", "cursor_transfer", "cursor_exit_minigame", "skip"})
        clips[clip + std::string(".json")] =
            bytes(R"({"frames": 10, "bounds": [0, 0, 40, 40], "parts": [{"regions": ["part"], "tint": 65280}]})");
    // The part of 40 by 40 becomes 80 by 120, and x = 10 puts it in the middle of the 100 wide
    // bounds.
    for (const char* clip : {"tobrin_walk", "tobrin_stay"})
        clips[clip + std::string(".json")] = bytes(R"({"frames": 900, "bounds": [0, 0, 100, 120], "parts": [
            {"regions": ["part"], "scaleX": 2, "scaleY": 3, "x": 10, "tint": 13395456}]})");
    // The markers and the active area copy the walking cursor, so they have to come after the loop
    // that makes it.
    for (int i = 1; i <= 4; ++i) clips["tree_marker" + std::to_string(i) + ".json"] = clips["cursor_walk.json"];
    clips["active_area.json"] = clips["cursor_walk.json"];
    // The part runs from x = 0 at frame 1 to 200 at frame 30 and back by frame 60. With its width
    // of 40 it just reaches the bounds' 240.
    clips["animation_level_loading.json"] = bytes(R"({"frames": 60, "bounds": [0, 0, 240, 100], "parts": [
        {"regions": ["part"], "tint": 16750848, "x": [[1, 0, 2], [30, 200, 2], [60, 0]], "y": 30}]})");
    const auto sysAtlas = pictures(region("save_icon", 100, 100) + region("preloader_dot_white", 40, 40) +
                                   region("preloader_dot_grey", 20, 20));
    // A zip within a zip: the clips are packed by themselves, and only the outer archive is
    // encrypted.
    files.write("assets_sys", Util::encryptZip(files.zip({{"gaf_sys.zip", files.zip(clips)},
                                                          {"texture_atlas_sys.webp", sysAtlas.at("atlas.webp")},
                                                          {"texture_atlas_sys.xml", sysAtlas.at("atlas.xml")},
                                                          {"scene_sounds_sys.json", bytes(sceneSounds({"none"}))}})));
    files.write("configs/level_sys", bytes(*Util::encryptString(config)));
    for (const std::string_view name : SoundManager::SYS_AUDIO_NAMES)
        files.write("sys/soundsFromSWC/" + std::string(name) + ".mp3", TestFiles::wav());

    auto lever = pictures(region("part", 100, 100));
    // The lever sinks to 0.4 of its height at frame 20 and rises again until 40. The pivot at its
    // foot keeps it on the ground, and the proof level stops it at 20, when it's lowest.
    lever["lever.json"] = bytes(R"({"frames": 40, "bounds": [0, 0, 100, 100], "parts": [
        {"regions": ["part"], "tint": 12583104, "scaleY": [[1, 1], [20, 0.4], [40, 1]], "pivot": [0, 100], "y": 100}]})");
    // The background is 8 by 8, which the proof level scales by 250 to 2000 by 2000, enough for
    // the whole screen.
    const auto atlas = pictures(region("background", 8, 8) + region("door", 200, 300) +
                                region("system/settings_icon", 60, 60) + region("system/bonus_icon", 60, 60));
    const stage::Bytes sounds = files.zip({{"sounds/bell.mp3", TestFiles::wav()}});
    for (const std::string level : {"level_proof", "level_packed"}) {
        const std::string music = level + "_background_1";
        // The level's music stays outside the archive for both levels and is encrypted by itself.
        files.write(level + "/" + music, Util::encryptZip(TestFiles::wav()));
        const TestFiles::Entries rest{{"scene_sounds.json", bytes(sceneSounds({music}))},
                                      {"gaf_main.zip", files.zip(lever)},
                                      {"texture_atlas.webp", atlas.at("atlas.webp")},
                                      {"texture_atlas.xml", atlas.at("atlas.xml")}};
        if (level == "level_packed") {
            files.write("assets_" + level, Util::encryptZip(files.zip(rest)));
            // The packed level has no yard, so it gets none of the sounds below.
            continue;
        }
        files.write(level + "/sounds.zip", sounds);
        files.write(level + "/yard_music", Util::encryptZip(TestFiles::wav()));
        // The yard's sound list names the bell, whose data is in sounds.zip, and yard_music, which
        // is a file of its own.
        files.write(level + "/yard_sounds.json", bytes(sceneSounds({"yard_music", "bell"})));
        for (const auto& [name, content] : rest) files.write(level + "/" + name, content);
    }
}
