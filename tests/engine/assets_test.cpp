/*
 * Runs the assets manager on real small files and checks what can be fetched afterwards, in what
 * order loading reports itself, and how failures are recorded. The fixture ticks its own stage by
 * hand, and loading advances with those ticks. Most tests hand descriptors to the fixture's load,
 * which fills a segment, runs the ticks and leaves the order of events in a log. Troubles are
 * global, so the fixture clears them before each test.
 */
#include "engine/assets.h"

#include "engine/cipher.h"
#include "files.h"
#include "stage/log.h"
#include "stage/stage.h"

#include <algorithm>
#include <optional>

using namespace stage;

namespace {

class Assets : public testing::Test {
protected:
    Assets() {
        clearTroubles();
        // A static switch, shared by every loader in the process; the destructor turns it off
        // again for other tests.
        Loader::inStep = true;
        // Added before any listener of a test, so the log gets its entry before a test's own
        // listener acts.
        assets.signals.addSignalListener("segment_loaded", [this](LoadSegment* s) { log += s->name + " "; });
        assets.signals.addSignalListener("assets_bundle_group_loaded", [this](const AssetsBundleGroup& loaded) {
            log += loaded.assetsBundle + "/" + loaded.group + " ";
        });
    }
    ~Assets() override { Loader::inStep = false; }

    void run(int ticks = 20) {
        for (int i = 0; i < ticks; ++i) stage.tick();
    }

    // Loads the files as one segment and ticks until they should be done. With oneByOne a file
    // starts after the one before it has finished.
    void load(std::vector<AssetDescriptor> descriptors, bool oneByOne = false) {
        LoadSegment* segment = assets.addLoadSegment("segment");
        segment->isSyncLoad = oneByOne;
        for (AssetDescriptor& file : descriptors) segment->addFile(std::move(file));
        segment->load([this] { log += "then "; });
        run();
        // Broken files count as loaded too; otherwise a segment with one of them would never
        // finish.
        EXPECT_EQ(segment->loadedCount, static_cast<int>(segment->files.size()));
    }

    // The order matters: owner needs the stage's clock and assets needs the owner. Destruction
    // runs in reverse, so the folder is removed last, after everything that may read from it.
    TestFiles files;
    Stage stage;
    Owner owner{stage.clock};
    AssetsManager assets{owner};
    std::string log;
};

TEST_F(Assets, ALevelsBundleIsLoadedGroupByGroup) {
    // A sound's name is turned into a file name: "sci-fi" is found as sci_fi.mp3 and "2steps" as
    // _2steps.mp3. No file exists for "none", which is passed over without a trouble.
    const Bytes sceneSounds =
        TestFiles::bytes(R"({"soundsList":[{"name":"sci-fi"},{"name":"2steps"},{"name":"none"}]})");
    const Bytes bundle = files.zip({{"scene_sounds.json", sceneSounds},
                                    {"gaf_main.zip", files.timelines({"door", "lamp"})},
                                    {"atlas.webp", files.png(8, 4)},
                                    {"atlas.xml", TestFiles::atlas("system/settings_icon", 8, 4)}});
    const std::string path = files.write("assets_level1", Util::encryptZip(bundle));
    // The same scrambling is used for a single sound, not just for archives.
    const std::string music = files.write("level1/level1_background_1", Util::encryptZip(TestFiles::wav()));
    files.write("level1/sounds/sci_fi.mp3", TestFiles::wav());
    files.write("level1/sounds/_2steps.mp3", TestFiles::wav());

    // Called once for each group. The music from the first group is there both times, while the
    // door must be missing until main has loaded, which proves that the groups come one after the
    // other.
    assets.signals.addSignalListener("assets_bundle_group_loaded", [&](const AssetsBundleGroup& loaded) {
        EXPECT_TRUE(assets.getSound("level1_background_1"));
        EXPECT_EQ(assets.getAsset("gaf_door") != nullptr, loaded.group == "main");
    });
    // The sound has no name, so its key is taken from its file name. The Json entry's path is
    // looked up inside the bundle.
    const AssetGroup first{"first",
                           {{.type = "Sound", .path = music, .isEncrypt = true},
                            {.type = "Json", .name = "scene_sounds", .path = "scene_sounds.json"}}};
    // No sounds_swc.swc is written: the path leads to the folder level1/sounds, and the list of
    // names comes from scene_sounds, which the first group has already loaded.
    const AssetGroup main{
        "main",
        {{.type = "SoundsBundleSWC", .path = files.path("level1/sounds_swc.swc"), .fromSceneSounds = "scene_sounds"},
         {.type = "GafBundle", .name = "gaf_main", .path = "gaf_main.zip"},
         {.type = "TextureAtlas", .name = "texture_atlas", .path = "atlas.webp", .pathXml = "atlas.xml"}}};
    load({{.type = "AssetsBundle", .name = "assets_main", .path = path, .isEncrypt = true, .groups = {first, main}}});

    EXPECT_EQ(log, "assets_main/first assets_main/main segment then ");
    // The atlas calls this region system/settings_icon; getSysImage adds the folder itself.
    EXPECT_EQ(assets.getSysImage("settings_icon")->width(), 8);
    EXPECT_NEAR(assets.getSound("sci-fi")->milliseconds(), 100, 1);
    EXPECT_TRUE(assets.getSound("2steps"));
    EXPECT_FALSE(assets.getAsset("none"));
    Clip* door = assets.getGafMovieClip("gaf_door");
    door->play();
    EXPECT_EQ(door->totalFrames(), 10);
    // Frames count from 1. Asking again must give a clip at its start, whatever the first one is
    // doing.
    EXPECT_EQ(assets.getGafMovieClip("gaf_door")->currentFrame(), 1);
    EXPECT_TRUE(assets.failed().empty());
    EXPECT_TRUE(troubles().empty());
}

// Keys come from the name if there is one, else from the file name without folder and last
// extension: sounds/frog.v2.mp3 becomes frog.v2. The archive's folder entry "sounds/" holds no
// sound and must cause no trouble.
TEST_F(Assets, SingleFilesAreKeptUnderTheirKeys) {
    const std::string config = Util::encryptString(R"({"sys":{"heroSpeed":250}})").value();
    load(
        {{.type = "Json", .name = "config", .path = files.write("config", TestFiles::bytes(config)), .isEncrypt = true},
         {.type = "Texture", .name = "bonus", .path = files.write("bonus.webp", files.png(6, 5))},
         {.type = "Sound", .path = files.write("sounds/frog.v2.mp3", TestFiles::wav())},
         {.type = "SoundsBundle",
          .path = files.write(
              "sounds.zip",
              files.zip({{"sounds/", {}}, {"sounds/bee.mp3", TestFiles::wav()}, {"owl.wav", TestFiles::wav()}}))}});
    EXPECT_EQ(assets.getJson("config").at("sys").at("heroSpeed"), 250);
    // The bytes are PNG though the file is called .webp, so the format has to be recognised by
    // content.
    EXPECT_EQ(assets.getImage("bonus")->height(), 5);
    for (const char* key : {"frog.v2", "bee", "owl"}) EXPECT_TRUE(assets.getSound(key)) << key;
    EXPECT_TRUE(troubles().empty());
}

TEST_F(Assets, AConfigurationWithValuesThatCantBeUsedCountsAsBroken) {
    // Valid JSON in every case, but with a wrong type at some depth or, for heroSpeed 0, a value
    // out of range. Each must leave one trouble and no asset.
    for (const char* config : {"[]", R"({"sys": null})", R"({"levels": []})", R"({"sys": {"heroSpeed": "250"}})",
                               R"({"sys": {"heroSpeed": 0}})", R"({"sys": {"cheatsActivate": 1}})",
                               R"({"levels": {"level1": true}})", R"({"levels": {"level1": {"assetsMode": 5}}})"}) {
        SCOPED_TRACE(config);
        clearTroubles();
        load({{.type = "SysConfig", .name = "config", .path = files.write("config", TestFiles::bytes(config))}});
        EXPECT_FALSE(assets.getAsset("config"));
        ASSERT_EQ(troubles().size(), 1u);
    }
    clearTroubles();
    // An empty object is accepted, so both sections are optional.
    load({{.type = "SysConfig", .name = "config", .path = files.write("config", TestFiles::bytes("{}"))}});
    EXPECT_TRUE(troubles().empty());
}

TEST_F(Assets, OneFileAfterTheOtherMayNeedTheOneBefore) {
    const Bytes sceneSounds = TestFiles::bytes(R"({"soundsList":[{"name":"bell"}]})");
    files.write("sounds/bell.mp3", TestFiles::wav());
    // The second file needs the list that the first one brings, so they can't load side by side;
    // the true at the end asks for one after the other.
    load({{.type = "Json", .name = "scene_sounds", .path = files.write("scene_sounds.json", sceneSounds)},
          {.type = "SoundsBundleSWC", .path = files.path("sounds.swc"), .fromSceneSounds = "scene_sounds"}},
         true);
    EXPECT_TRUE(assets.getSound("bell"));
}

// Each broken file must leave one trouble that names it, one entry in failed() and no asset, while
// the segment still ends and calls back.
TEST_F(Assets, BrokenFilesAreNamedAndLoadingEnds) {
    const std::string garbage = files.write("garbage", Bytes(2000, 7));
    // A sound archive with broken JSON inside; it's used at the end of the test.
    const std::string archive = files.write("archive.zip", files.zip({{"a.json", TestFiles::bytes("{")}}));
    // Each entry fails at another point: a file that is missing, a picture, archive, text or sound
    // that can't be read, a scrambled file shorter than its three leading bytes, and a type that
    // doesn't exist.
    const std::vector<AssetDescriptor> broken = {
        {.type = "Texture", .name = "key", .path = files.path("missing.webp")},
        {.type = "Texture", .name = "key", .path = garbage},
        {.type = "TextureAtlas", .name = "key", .path = files.write("a.webp", files.png(2, 2)), .pathXml = "no.xml"},
        {.type = "GafBundle", .name = "key", .path = garbage},
        {.type = "Json", .name = "key", .path = garbage},
        {.type = "Json", .name = "key", .path = garbage, .isEncrypt = true},
        {.type = "Sound", .path = garbage},
        {.type = "SoundsBundle", .name = "key", .path = files.write("short", Bytes(2)), .isEncrypt = true},
        {.type = "AssetsBundle", .name = "key", .path = files.path("missing"), .groups = {{"g", {{.type = "Json"}}}}},
        {.type = "Gif", .name = "key", .path = garbage},
    };
    for (const AssetDescriptor& file : broken) {
        SCOPED_TRACE(file.type + " " + file.path);
        clearTroubles();
        log.clear();
        load({file});
        // A bundle that can't be opened still reports its group, so whoever waits for the group
        // isn't left hanging.
        EXPECT_EQ(log, file.groups.empty() ? "segment then " : "key/g segment then ");
        ASSERT_EQ(troubles().size(), 1u);
        EXPECT_NE(troubles()[0].text.find(file.path), std::string::npos);
        EXPECT_NE(troubles()[0].text.find(file.name), std::string::npos);
        // Unlike the troubles, this list isn't cleared between rounds, so the newest failure is at
        // the back.
        EXPECT_EQ(assets.failed().back(), file.path);
        EXPECT_FALSE(assets.getAsset("key"));
    }
    EXPECT_EQ(assets.failed().size(), broken.size());

    // Of these the sound part is there.
    const Bytes cut = TestFiles::bytes("<TextureAtlas><SubTexture name='a' x='0' y='0' width='2' height='2'/><SubTex");
    // Two of the three entries are broken, yet the bundle counts as one failure under its own
    // path. With the cut atlas that makes two more.
    const Bytes clips = files.zip({{"a.webp", files.png(2, 2)}, {"a.xml", cut}, {"lamp.json", TestFiles::bytes("{")}});
    load({{.type = "TextureAtlas",
           .name = "cut",
           .path = files.write("cut.webp", files.png(2, 2)),
           .pathXml = files.write("cut.xml", cut)},
          {.type = "GafBundle", .name = "clips", .path = files.write("clips.zip", clips)}});
    ASSERT_EQ(assets.failed().size(), broken.size() + 2);
    EXPECT_EQ(assets.failed().back(), files.path("clips.zip"));

    // a.json is in the archive but broken, and b.json isn't in it. Both count as failures and the
    // readable archive doesn't, which takes the total from +2 to +4.
    const AssetGroup group{"g", {{.type = "Json", .name = "a", .path = "a.json"}, {.type = "Json", .path = "b.json"}}};
    load({{.type = "AssetsBundle", .path = archive, .groups = {group}}});
    EXPECT_EQ(assets.failed().size(), broken.size() + 4);
}

// Images, clips and JSON come back as harmless substitutes, so callers can use them unchecked; a
// missing sound is null. Five keys asked for twice leave five troubles, not ten.
TEST_F(Assets, UnknownKeysDoNoHarmAndAreNamedOnce) {
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(assets.getImage("picture")->width(), 0);
        EXPECT_EQ(assets.getImage("region", "atlas")->width(), 0);
        EXPECT_EQ(assets.getGafMovieClip("gaf_clip")->totalFrames(), 1);
        EXPECT_TRUE(assets.getJson("data").value("list", nlohmann::json::array()).empty());
        EXPECT_FALSE(assets.getSound("sound"));
    }
    EXPECT_EQ(troubles().size(), 5u);
}

TEST_F(Assets, FreedAssetsLeaveTheCardWhileTheirClipsPlayOn) {
    const int texturesBefore = Texture::count();
    const AssetDescriptor bundle{
        .type = "GafBundle", .name = "splash", .path = files.write("splash.zip", files.timelines({"a", "b"}))};
    load({bundle, {.type = "Texture", .name = "bonus", .path = files.write("bonus.webp", files.png(6, 5))}});
    Clip* clip = assets.getGafMovieClip("gaf_a");
    stage.root.add(clip);
    clip->play();

    // The key is made of a prefix for the type and the bundle's name. Its atlas leaves the card at
    // once although the clip is still on the stage, so of the two loaded textures just the bonus
    // remains.
    assets.disposeAsset("gaf_bundle_splash");
    assets.disposeAsset("unknown");
    EXPECT_EQ(Texture::count(), texturesBefore + 1);
    EXPECT_FALSE(assets.getAsset("gaf_b"));
    run();
    EXPECT_EQ(clip->totalFrames(), 10);

    // Disposing leaves nothing behind that would stop the same bundle from loading again.
    load({bundle});
    EXPECT_TRUE(assets.getAsset("gaf_b"));
    const nlohmann::json* inUse = nullptr;
    assets.addAsset("data", {.jsonObject = "text"});
    // Disposes from inside a tick, while a caller holds a reference into an asset. Textures go
    // immediately, but the JSON must stay readable until this callback is over.
    owner.timer(0, [&] {
        inUse = &assets.getJson("data");
        assets.dispose();
        EXPECT_EQ(Texture::count(), texturesBefore);
        EXPECT_EQ(*inUse, "text");
    });
    run();
    // Fails if the timer never fired, in which case the checks inside it would have been skipped
    // unnoticed.
    EXPECT_TRUE(inUse);
    EXPECT_FALSE(assets.getAsset("bonus"));
}

TEST_F(Assets, NothingArrivesAfterTheOwnersEnd) {
    const AssetDescriptor file{.type = "Texture", .name = "bonus", .path = files.write("bonus.webp", files.png(6, 5))};
    // Ends the owner in the middle of reporting the first segment, before that segment's own
    // callback has had its turn.
    assets.signals.addSignalListener("segment_loaded", [&] { owner.end(); });
    LoadSegment* other = assets.addLoadSegment("other");
    // It's under way when the first segment ends everything.
    assets.signals.addSignalListener("segment_loaded", [&] { other->load([&] { log += "never "; }); });
    other->addFile(file);
    assets.addLoadSegment("first")->addFile(file);
    assets.getLoadSegment("first")->load([&] { log += "never "; });
    assets.loadAsset(file, [&] { log += "loaded "; });
    run();
    // The fixture's listener wrote this before the owner ended. No callback of either segment or
    // of loadAsset may follow.
    EXPECT_EQ(log, "first ");
}

// Three pictures of 2048 x 2048 x 4 bytes, 48 MB in all, must be spread over ticks so that no
// single one stalls. Fewer than 3 ticks would mean too much at once, more than 5 needless waiting.
TEST_F(Assets, LargePicturesReachTheCardInSeveralTicks) {
    constexpr int side = 2048;  // 16 MB
    const Bytes png = files.png(side, side), xml = TestFiles::atlas("r", side, side);
    const Bytes bundle = files.zip({{"a.webp", png}, {"a.xml", xml}, {"b.webp", png}, {"b.xml", xml}});
    LoadSegment* segment = assets.addLoadSegment("segment");
    segment->addFile({.type = "Texture", .name = "picture", .path = files.write("picture.webp", png)});
    segment->addFile({.type = "GafBundle", .path = files.write("bundle.zip", bundle)});
    segment->load();
    int ticks = 0;
    // Ticks by hand because the fixture's load always runs 20 and couldn't show when the segment
    // ended. The limit of 100 stops a load that never finishes.
    for (; log.empty() && ticks < 100; ++ticks) stage.tick();
    EXPECT_EQ(log, "segment ");
    EXPECT_GE(ticks, 3);
    EXPECT_LE(ticks, 5);
}

}  // namespace
