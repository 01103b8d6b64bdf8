/*
 * Makes small folders of art sources, packs them with the workshop and checks what comes out.
 * Results are compared byte by byte, read back with the game's own code from stage and engine, or,
 * for broken sources, judged by the text of the fault. Most tests write their sources into a
 * temporary folder, pack it and collect the files made. The story tests instead build a clip
 * directly and follow single pictures through the places that its parts have on each frame.
 */
#include "engine/cipher.h"
#include "stage/clip.h"
#include "stage/filmfile.h"
#include "workshop/atlas.h"
#include "workshop/clip.h"
#include "workshop/fault.h"
#include "workshop/film.h"
#include "workshop/frame.h"
#include "workshop/kit/kit.h"
#include "workshop/packer.h"
#include "workshop/puppet.h"
#include "workshop/random.h"
#include "workshop/scenesounds.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>

namespace fs = std::filesystem;
using namespace workshop;

namespace {

const fs::path art = fs::path(TEST_FILES).parent_path().parent_path().parent_path() / "art";

// Returns the message of what was thrown, or an empty text if the work went through, so an empty
// result means success.
std::string faultOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& fault) {
        return fault.what();
    }
    return "";
}

/// An art folder of its own, with the real shared one beside it.
class ArtFolder : public testing::Test {
protected:
    ArtFolder() {
        std::string name = (fs::temp_directory_path() / "artXXXXXX").string();
        // mkdtemp writes the real name over the six X, so it needs a buffer that it may change.
        root = mkdtemp(name.data());
        fs::create_directory_symlink(art / "shared", root / "shared");
        // The default sheet, which tests replace to try something else. What a bundle holds goes
        // into the bundle and not beside it, and "../" puts the bundle next to the folder "lvl".
        write("sheet.json", R"({"to": "lvl", "atlases": {"texture_atlas": "pictures/*.json"},
                                "timelines": {"gaf_main": "clips/*.json"}, "copies": {"plain.json": "plain.json"},
                                "bundles": {"../assets_lvl.zip": {"holds": ["texture_atlas.webp", "plain.json"]}}})");
        write("plain.json", "{}");
        // Two names for one drawing, by which a test can tell that equal pictures are stored once.
        write("pictures/a.json", R"({"lamp": {"kit": "lamp"}, "same lamp": {"kit": "lamp"}, "box": {"kit": "box"}})");
        write("clips/a.json", R"({"turn": {"frames": 30, "size": [100, 80], "things": [
                                  {"draw": {"kit": "gear"}, "at": [50, 40], "turn": [[1, 0, "linear"], [30, 90]]}]}})");
    }
    // Removes the link to the shared folder but not what it points to.
    ~ArtFolder() override { fs::remove_all(root); }

    // Names are relative to the folder "level", so "../other/..." writes into a neighbour of it.
    // The stream closes at the end of its statement, so the file is complete before anything packs
    // it.
    void write(const std::string& name, const std::string& text) {
        fs::create_directories((root / "level" / name).parent_path());
        std::ofstream(root / "level" / name) << text;
    }
    void pack(const std::string& target = "game") {
        // Each target has its own store and its own record. Packing the same target again
        // therefore builds on the last time, while a new target starts afresh.
        Store store(root / (target + "_store"));
        packFolder(root / "level", root / target, root / (target + ".json"), store, {});
    }
    std::string packFault() {
        return faultOf([this] { pack(); });
    }
    // Keys are paths relative to the target, so that the results of two targets can be compared
    // directly.
    std::map<std::string, std::string> files(const std::string& target) {
        std::map<std::string, std::string> all;
        for (const auto& entry : fs::recursive_directory_iterator(root / target))
            if (entry.is_regular_file()) all[fs::relative(entry.path(), root / target)] = readText(entry.path());
        return all;
    }
    fs::path root;
};

/// The frames on which a part shows a picture, and where the picture's middle is.
Point middleOf(const Clip& clip, const std::vector<Placed>& places, size_t part) {
    // Takes the size from the part's first region, whichever one is shown. Callers must first make
    // sure that the part shows a picture on this frame, which a negative picture number denies.
    const Drawing& drawing = *clip.regions.at(clip.json["parts"][part]["regions"][0]);
    return places[part].matrix.apply(Point{drawing.width / 2, drawing.height / 2});
}

}  // namespace

TEST(Packer, KeepsBoxesApartAndInsideWhateverTheirSizes) {
    // The fixed seed gives the same boxes on each run, so a failure can be repeated.
    Random random(5);
    // Two extremes to begin with, one very wide and one very high. Among the random boxes that
    // follow, every ninth has its width and every seventh its height drawn from a much larger
    // range.
    std::vector<Box> sizes{{0, 0, 4000, 20}, {0, 0, 20, 4000}};
    for (int i = 0; i < 400; ++i)
        sizes.push_back({0, 0, 1 + random.below(i % 9 ? 90 : 600), 1 + random.below(i % 7 ? 90 : 500)});
    const Packing packing = pack(sizes);
    // One flag for each pixel of the atlas, set by the box that claims it.
    std::vector<bool> taken(static_cast<size_t>(packing.width) * static_cast<size_t>(packing.height));
    ASSERT_LE(std::max(packing.width, packing.height), largestAtlas);
    for (size_t i = 0; i < sizes.size(); ++i) {
        // The places come in the order of the sizes given, and no box may be turned or resized.
        const Box& box = packing.places[i];
        ASSERT_EQ(std::pair(box.width, box.height), std::pair(sizes[i].width, sizes[i].height));
        // Each box claims one pixel more on every side, so 10 x 10 takes 12 x 12. As rims may not
        // overlap either, neighbours are at least two pixels apart.
        for (int y = box.y - 1; y <= box.y + box.height; ++y)  // with the rim that repeats its edge
            for (int x = box.x - 1; x <= box.x + box.width; ++x) {
                ASSERT_TRUE(x >= 0 && y >= 0 && x < packing.width && y < packing.height) << "box " << i;
                const auto pixel = static_cast<size_t>(y) * static_cast<size_t>(packing.width) + static_cast<size_t>(x);
                ASSERT_FALSE(taken[pixel]) << "box " << i << " overlaps another one";
                taken[pixel] = true;
            }
    }
}

TEST(Packer, SplitsAClipsPicturesButRefusesALevelAtlasThatIsTooLarge) {
    std::map<std::string, RegionPtr> regions;
    for (const char* name : {"a", "b", "c"}) {
        // Two of these would need 6000 side by side or 5000 on top of each other. Both exceed the
        // limit of 4096, so each picture needs an atlas of its own.
        Picture picture(3000, 2500);
        std::ranges::fill(picture.pixels, 0xFF336699);
        regions[name] = trimmed(picture, name);
    }
    const auto atlases = makeAtlases("atlas", regions, false);
    ASSERT_EQ(atlases.size(), 3u);
    EXPECT_NE(atlases.at("atlas_2").xml.find("imagePath=\"atlas_2.webp\""), std::string::npos);
    // With true as the last argument everything must fit into one atlas, and the fault names the
    // limit.
    EXPECT_NE(faultOf([&] { makeAtlases("atlas", regions, true); }).find("4096"), std::string::npos);
}

TEST_F(ArtFolder, GivesTheSameBytesFromTheSameSourcesAndFollowsEveryChange) {
    pack("one");
    // This target has a store of its own, so equal bytes come from equal work and not from reuse.
    pack("two");
    const auto first = files("one");
    EXPECT_EQ(first, files("two"));
    EXPECT_TRUE(first.contains("lvl/texture_atlas.xml"));
    EXPECT_FALSE(first.contains("lvl/texture_atlas.webp")) << "it lies in the bundle";
    EXPECT_TRUE(first.contains("assets_lvl.zip"));

    // Changes the atlas only, so the bundle that holds it must differ while the zip with the clips
    // keeps its bytes.
    write("pictures/a.json", R"({"lamp": {"kit": "lamp"}, "box": {"kit": "box", "kind": "barrel"}})");
    pack("one");
    const auto changed = files("one");
    EXPECT_NE(first.at("assets_lvl.zip"), changed.at("assets_lvl.zip"));
    EXPECT_EQ(first.at("lvl/gaf_main.zip"), changed.at("lvl/gaf_main.zip"));
    // Without its store "two" has to make everything anew, whereas "one" was packed over its older
    // state. Both must end up the same, or the store would have kept something outdated.
    fs::remove_all(root / "two_store");
    pack("two");
    EXPECT_EQ(changed, files("two")) << "a change must give what a fresh start gives";

    // Only the timelines are still named, so one file remains and the atlas, the copy and the
    // bundle must be removed.
    write("sheet.json", R"({"to": "lvl", "timelines": {"gaf_main": "clips/*.json"}})");
    pack("one");
    EXPECT_EQ(files("one").size(), 1u) << "what the sheet no longer names is gone";
}

TEST_F(ArtFolder, ShowsDrawingsOfAnotherFolderAsTheyAreThere) {
    // Compares the descriptions of two drawings, which saves rendering them. Differences in colour
    // show up in the text as well.
    const auto described = [&](const char* folder, const Json& source) {
        std::string text;
        Folder(root / folder).drawing(source)->describe(text);
        return text;
    };
    // Both folders define "leaf" and "tree", but differently. A drawing borrowed with "of" must
    // find its names and colours in the folder it comes from, and not in the one that uses it.
    write("palette.json", R"({"leaf": "#102030"})");
    write("drawings/a.json", R"({"tree": {"kit": "box"}})");
    write("../other/palette.json", R"({"leaf": "#a0b0c0"})");
    write("../other/drawings/a.json", R"({"tree": {"kit": "tree"}})");
    EXPECT_EQ(described("level", {{"of", "other"}, {"draw", "tree"}}), described("other", "tree"));
    // The same kit drawn with this folder's own palette must come out different, which shows that
    // the comparison above does notice the palette.
    EXPECT_NE(described("level", {{"kit", "tree"}}), described("other", "tree")) << "the colours differ";
    EXPECT_NE(faultOf([&] {
                  described("level", {{"of", "nowhere"}, {"draw", "tree"}});
              }).find("nowhere"),
              std::string::npos);
}

TEST_F(ArtFolder, MakesFilesThatTheGameReads) {
    write("sheet.json",
          R"({"to": "", "timelines": {"gaf_main": "clips/*.json"}, "atlases": {"atlas": "pictures/*.json"},
                            "sealed": {"configs/level_sys": "plain.json"}, "copies": {"plain.json": "plain.json"},
                            "bundles": {"assets_sys": {"holds": ["plain.json"]}}})");
    write("plain.json", R"({"sys": 1})");
    pack();
    const auto made = files("game");
    const auto bytes = [&](const char* name) { return Bytes(made.at(name).begin(), made.at(name).end()); };
    // Opened with the game's own function, the sealed file must give back exactly the text of its
    // source.
    EXPECT_EQ(Util::decryptString(made.at("configs/level_sys")), R"({"sys": 1})");
    const auto bundle = Util::decryptZip(bytes("assets_sys"));
    // Zip files begin with these two letters, so the bundle was decrypted properly.
    EXPECT_EQ(std::string(bundle->begin(), bundle->begin() + 2), "PK");

    const auto timelines = stage::TimelineBundle::read(std::make_shared<Bytes>(bytes("gaf_main.zip")), "gaf_main");
    // Each call does a part of the work and returns true when nothing is left.
    while (!timelines->uploadNext()) {
    }
    ASSERT_EQ(timelines->timelines().size(), 1);
    const auto& turn = timelines->timelines()[0];
    EXPECT_EQ(turn->id, "turn");
    EXPECT_EQ(turn->frames, 30);
    EXPECT_EQ(turn->parts.at(0).regions.at(0)->width(), 120);
    // The source says 90 degrees, the game keeps radians, and 90 degrees are about 1.5708. The
    // tolerance is roughly a quarter of a degree.
    EXPECT_NEAR(turn->parts[0].rotation.at(30), 1.5708, 0.004);
    const auto picture = stage::readPicture(bytes("atlas.webp"), "atlas");
    ASSERT_TRUE(picture);
    const stage::TextureAtlas atlas(std::make_shared<stage::Texture>(*picture), bytes("atlas.xml"), "atlas");
    // Must stop the test here, because the next lines use the region.
    ASSERT_TRUE(atlas.region("same lamp"));
    EXPECT_EQ(atlas.region("lamp")->area, atlas.region("same lamp")->area) << "equal pictures share a place";
    EXPECT_EQ(atlas.region("lamp")->height(), 130);
}

TEST_F(ArtFolder, MakesFilmsThatTheGamePlays) {
    // A scene of 30 frames that one rectangle fills completely; the pair in "fade" gives the
    // frames of fading in and of fading out.
    const auto scene = [](const char* color, Json fade) {
        return Json{{"frames", 30},
                    {"fade", fade},
                    {"things",
                     {{{"draw",
                        {{"svg", std::string("<rect width=\"320\" height=\"180\" fill=\"") + color + "\"/>"},
                         {"size", {320, 180}}}},
                       {"pivot", "corner"}}}}};
    };
    const Json film{{"size", {320, 180}}, {"scenes", {scene("#ff0000", {10, 0}), scene("#0000ff", {0, 10})}}};
    Store store(root / "store");
    int asked = 0;
    const auto make = [&] {
        // Asked for only when the film is really made, so counting the calls shows whether the
        // second film came from the store.
        return makeFilm(Folder(root / "level"), film, store, "hum", [&] {
            ++asked;
            return FilmSound{std::vector<float>(44100, 0.5F), std::vector<float>(44100, 0.5F)};
        });
    };
    const Bytes bytes = make();
    EXPECT_EQ(make(), bytes);
    EXPECT_EQ(asked, 1) << "the store keeps films";

    const std::string path = root / "film.mp4";
    writeFile(path, textOf(bytes));
    const auto pictures = stage::FilmPictures::open(path);
    ASSERT_TRUE(pictures);
    // Two scenes of 30 frames last two seconds, so the film has 30 frames a second.
    EXPECT_NEAR(static_cast<double>(pictures->duration()) / stage::ticksPerSecond, 2, 0.05);
    const auto middle = [&](double seconds) {
        const auto* picture = pictures->at(static_cast<std::int64_t>(seconds * stage::ticksPerSecond));
        // The middle of 320 x 180: row 90, column 160, four bytes to a pixel.
        const std::uint8_t* pixel = picture->rgba.data() + (90 * 320 + 160) * 4;
        // Dividing by 64 leaves steps from 0 to 3, for example 255 / 64 = 3, so small losses from
        // the film's compression don't matter.
        return std::array{pixel[0] / 64, pixel[1] / 64, pixel[2] / 64};
    };
    // The first frame is black, since the red scene is still to fade in over ten frames. At 0.8 s,
    // frame 24, it is fully red. At 1.3 s, about nine frames into the blue scene, its fading out
    // is still to come.
    EXPECT_EQ(middle(0), (std::array{0, 0, 0}));
    EXPECT_EQ(middle(0.8), (std::array{3, 0, 0}));
    EXPECT_EQ(middle(1.3), (std::array{0, 0, 3}));
    EXPECT_TRUE(stage::readFilmSound(path));
}

TEST_F(ArtFolder, WritesWhatTheGameKnowsAboutSounds) {
    write("sounds.json",
          R"({"bang": {"kit": "hit", "play": {"volume": 0.5, "pan": -1}}, "hum": {"kit": "hum", "play": {"far": 700}},
                             "step1": {"kit": "step"}, "step2": {"kit": "step"}})");
    const Json file = sceneSounds(
        root / "level", Json::parse(R"({"steps": {"floor": {"areas": [[0, 800, 1000, 200]], "sounds": "step"}}})"));
    std::map<std::string, Json> objects;
    for (const Json& object : file["sceneData"]["objects"]) objects[object["name"]] = object;
    EXPECT_EQ(objects.size(), 4u) << "two listeners and two sounds; steps aren't asked for by name";
    EXPECT_EQ(objects["bang"]["soundInfo"], (Json{{"volume", 0.5}, {"pan", -1}}));
    EXPECT_EQ(objects["hum"]["type"], "RelativeSound");
    // The area starts at 800 and is 200 high; the game's shape is given by its middle, 800 + 100 =
    // 900.
    EXPECT_EQ(file["surfacesData"]["surfaces"][0]["shapes"][0]["y"], 900);
    // "step" is the beginning of a name and therefore finds both step1 and step2.
    EXPECT_EQ(file["surfacesData"]["surfaces"][0]["steps"][0]["sounds"].size(), 2u);
    // Here the steps do count, together with "bang" and "hum".
    EXPECT_EQ(file["soundsList"].size(), 4u);
    // A beginning that fits no sound is a fault, or the level would stay silent without anyone
    // noticing.
    EXPECT_EQ(
        faultOf([&] { sceneSounds(root / "level", Json::parse(R"({"random": {"birds": {"sounds": "bird"}}})")); }),
        "random 'birds': no sound begins with 'bird'");
}

TEST_F(ArtFolder, ChecksWhatTheGameNeedsAndNamesFileAndKey) {
    // A clip may be asked for by its frames alone or with its size, and a region by the largest
    // size it may have or, with true, just by name. The box may be 500 high but only 50 wide, so
    // its width of 120 is too much.
    write("needed.json", R"({"clips": {"turn": {"frames": 31, "size": [100, 90]}, "gone": 1},
                             "regions": {"box": [50, 500], "lamp": true, "lost": true}})");
    // All the faults are gathered in one message, so one packing is enough to look for each of
    // them.
    const std::string fault = packFault();
    for (const char* part : {"needed.json: 'turn' has 30 frames, but the game waits for frame 31",
                             "clips/a.json: 'turn'", "'turn' is 100 x 80, but must be 100 x 90", "'gone' is missing",
                             "'box' is 120 x 96, larger", "'lost' is missing"})
        EXPECT_NE(fault.find(part), std::string::npos) << part << "\nin\n" << fault;
    // Exactly the needed frames and exactly the largest size are allowed.
    write("needed.json", R"({"clips": {"turn": 30}, "regions": {"box": [120, 96]}})");
    EXPECT_EQ(packFault(), "");
}

TEST_F(ArtFolder, SaysWhereASourceIsBroken) {
    // An empty message means that the packing must succeed.
    const struct {
        const char *file, *text, *message;
    } cases[] = {
        {"drawings/a.json", R"({"self": {"compose": ["self"], "size": [9, 9]}})", ""},
        {"pictures/a.json", "{\n\"lamp\":\n{,}}", "a.json:3:"},
        {"pictures/a.json", R"({"lamp": {"kit": "lamp", "hight": 3}})",
         "a.json: 'lamp': kit 'lamp': hight: unknown key"},
        {"pictures/a.json", R"({"lamp": {"kit": "lamp", "color": "lef"}})", "'lamp': kit 'lamp': no colour 'lef'"},
        {"pictures/a.json", R"({"lamp": "nowhere"})", "'lamp': 'nowhere': no drawing"},
        {"pictures/a.json", R"({"lamp": "self"})", "uses itself"},
        {"pictures/a.json", R"({"lamp": {"kit": "lamp"}})", ""},
        {"clips/a.json",
         R"({"c": {"frames": 9, "size": [9, 9], "things": [{"draw": {"kit": "box"}, "x": [[5, 1], [3, 2]]}]}})",
         "a.json: 'c': thing"},
        {"clips/a.json",
         R"({"c": {"frames": 9, "size": [9, 9], "things": [{"actor": "tobrin", "do": [[1, "dance"]]}]}})",
         "no action 'dance'"},
    };
    // Files stay as the earlier cases left them, so the order matters. The drawing that uses
    // itself does no harm until the picture "lamp" asks for it. The seventh case mends the
    // pictures, so that the clip cases after it fail only because of their clips.
    for (const auto& [file, text, message] : cases) {
        write(file, text);
        const std::string fault = packFault();
        EXPECT_EQ(fault.empty(), !*message) << text;
        // An empty message is found in any text, so this line holds for the successful cases too.
        EXPECT_NE(fault.find(message), std::string::npos) << fault;
    }
}

TEST(Manual, TellsAuthorsEverythingThatThereIs) {
    // Compared inside EXPECT_TRUE so that a failure prints the hint and not two whole manuals. Any
    // change to what the kit or the actors' manual says needs the file written anew.
    EXPECT_TRUE(readText(art / "KIT.md") == kit::manual() + actorsManual(Folder(art / "shared")))
        << "write it anew: workshop manual art/shared art/KIT.md";
}

TEST(Story, AThingStaysWhereItIsWhenAHandTakesIt) {
    const Folder folder(art / "demo");
    const Clip clip = makeClip(folder, Json::parse(R"({"frames": 120, "size": [550, 400], "things": [
        {"name": "key", "draw": {"kit": "sign", "width": 30}, "at": [388, 214]},
        {"actor": "tobrin", "at": [200, 260], "do": [[1, "go", {"to": [345, 260]}], [60, "take", {"prop": "key"}]]}]})"));
    // Regions are named by the first twelve characters of their drawing's mark. By that name the
    // key is recognised in whichever part shows it, be it lying there or carried by the hand.
    const std::string key = markOf(*folder.drawing({{"kit", "sign"}, {"width", 30}})).substr(0, 12);
    Point before{-1, -1};
    int shown = 0, moved = 0;
    for (int frame = 1; frame <= 120; ++frame) {
        const auto places = partsAt(clip.json, frame);
        for (size_t i = 0; i < places.size(); ++i) {
            if (places[i].picture < 0 || clip.json["parts"][i]["regions"][0] != key) continue;
            ++shown;
            const Point now = middleOf(clip, places, i);
            // On the first frame there is no earlier place to compare with.
            const double way = frame > 1 ? distance(before, now) : 0;
            EXPECT_LT(way, 14) << "it jumps on frame " << frame;
            // Counts the frames on which the key really travels; without this a key that is never
            // taken would pass the test too.
            moved += way > 1;
            before = now;
        }
    }
    EXPECT_EQ(shown, 120) << "it must be seen exactly once on every frame";
    EXPECT_GT(moved, 10) << "the hand must carry it";
}

TEST(Story, AMomentShowsWhatTheClipShowsOnThatFrame) {
    const Folder folder(art / "demo");
    const auto inkAt = [&](int frame) {
        Json moment = Json::parse(R"({"size": [100, 40], "corner": [-10, 0], "moment": [
            {"name": "cart", "x": [[1, 0, "linear"], [61, 60]]},
            {"in": "cart", "draw": {"svg": "<rect width='20' height='10'/>", "size": [20, 10]}, "pivot": "corner", "show": [1, 50]}]})");
        moment["frame"] = frame;
        return inkOf(render(*folder.drawing(moment)));
    };
    // The cart is at 0 on frame 1 and the picture's left edge at -10, so the ink begins at 10.
    EXPECT_EQ(inkAt(1).x, 10);
    const Box later = inkAt(31);
    // Frame 31 is halfway from 1 to 61, so the cart is at 30, which is 40 from the left edge.
    EXPECT_EQ(later.x, 40);
    EXPECT_EQ(later.width, 20);
    // The second number of "show" is the first frame on which the thing is gone.
    EXPECT_TRUE(inkAt(50).empty());
}

TEST(Story, FeetStandStillOnTheGroundWhileTheHeroWalks) {
    const Folder folder(art / "demo");
    const Clip clip = makeClip(folder, Json::parse(R"({"frames": 120, "size": [1400, 400], "things": [
        {"actor": "tobrin", "at": [100, 260], "do": [[1, "go", {"to": [892, 260]}]]}]})"));  // six turns of the walk
    // Picks the shown picture whose middle is lowest on frame 5 and returns its region's name,
    // since the same picture can then be followed through other frames.
    const std::string foot = [&] {  // the lowest picture is a foot
        const auto places = partsAt(clip.json, 5);
        size_t lowest = 0;
        for (size_t i = 0; i < places.size(); ++i)
            if (places[i].picture >= 0 &&
                (places[lowest].picture < 0 || middleOf(clip, places, i).y > middleOf(clip, places, lowest).y))
                lowest = i;
        return clip.json["parts"][lowest]["regions"][0].get<std::string>();
    }();
    int standing = 0;
    Point before;
    // Sixty frames from the midst of the walk, which are three turns of twenty frames each.
    for (int frame = 41; frame <= 100; ++frame) {
        const auto places = partsAt(clip.json, frame);
        for (size_t i = 0; i < places.size(); ++i) {
            if (places[i].picture < 0 || clip.json["parts"][i]["regions"][0] != foot) continue;
            const Point now = middleOf(clip, places, i);
            // A turn covers 792 / 6 = 132 pixels in twenty frames, so the hero moves about 6.6 a
            // frame, and a foot that moves less than 2 is standing. Frame 41 only supplies the
            // first place.
            standing += frame > 41 && distance(before, now) < 2;
            before = now;
        }
    }
    EXPECT_GE(standing, 12) << "in three turns of the walk a foot stands for at least four frames each";
}

TEST(Story, LongClipsStaySmall) {
    const Folder folder(art / "demo");
    const Clip clip = makeClip(folder, Json::parse(R"({"frames": 3000, "size": [550, 400], "loop": true, "things": [
        {"actor": "tobrin", "at": [275, 260], "do": [[300, "scratch"], [900, "yawn"], [1500, "lookAround"], [2200, "wave"]]}]})"));
    // What a zip needs for an empty file of the same name. Subtracting it leaves the compressed
    // size of the clip's text alone.
    const Bytes packed = zip({{"clip.json", Bytes(0)}});
    const std::string text = clip.json.dump();
    // For 3000 frames this allows about 33 bytes a frame, too little to write out every part's
    // place each time.
    EXPECT_LT(zip({{"clip.json", Bytes(text.begin(), text.end())}}).size() - packed.size(), 100'000u);
}
