/*
 * Turns file descriptors into entries of one map, which the getters then search by key. load() has
 * Decoded::read() read and decode a file in the background; back in its story it uploads pictures
 * and timelines piece by piece and stores the entries. Segments and bundles are sets of such
 * stories, run together or one by one. Errors in reading are caught inside the background work and
 * end up as a log line and a path in failed_, so the stories around it go on.
 */
#include "engine/assets.h"

#include "engine/cipher.h"
#include "engine/sysconfig.h"
#include "stage/archive.h"
#include "stage/log.h"
#include "stage/module.h"

#include <algorithm>
#include <utility>

using namespace stage;
using nlohmann::json;

static constexpr int clipRate = 30;
// Shared by all loads of a manager, not granted to each file; see turnToUpload().
static constexpr int uploadsPerTick = 4;
// A sound of exactly this length still counts as short and is kept decoded.
static constexpr double shortSound = 3000;  // milliseconds

static constexpr const char* sysAtlas = "texture_atlas";
static constexpr const char* sysFolder = "system/";

/// A file as it comes from the background: only the graphics card's part is missing.
struct AssetsManager::Decoded {
    std::string name;  ///< for log lines
    Upload picture;
    Bytes xml;
    std::shared_ptr<TimelineBundle> timelines;
    std::vector<std::pair<std::string, AssetEntry>> entries;
    bool broken = false;

    void read(const AssetDescriptor& file, const Archive* archive, const json* sceneSounds);

private:
    void addSound(const std::string& key, std::shared_ptr<const Bytes> file, const std::string& path);
    void readSounds(const std::shared_ptr<const Bytes>& file);
    void findSounds(const std::string& path, const json& list);
};

static std::string label(const AssetDescriptor& file) {
    return file.name.empty() ? file.path : text(file.path, " (", file.name, ")");
}

static bool isJson(const AssetDescriptor& file) {
    return file.type == "Json" || file.type == "SysConfig";
}

// Tells of a missing file in two ways: null when the archive gives no such entry, an exception
// when a loose file can't be read or unscrambled. Entries of an archive are returned as they are,
// whatever their isEncrypt says.
static std::shared_ptr<const Bytes> readPlain(const AssetDescriptor& file, const std::string& path,
                                              const Archive* archive) {
    if (archive) {
        auto entry = archive->read(path);
        return entry ? std::make_shared<const Bytes>(std::move(*entry)) : nullptr;
    }
    const auto bytes = readFile(inApplicationFolder(path));
    if (!bytes) throw std::runtime_error(path == file.path ? "can't be read" : path + " can't be read");
    // Enciphered JSON is passed on unchanged, because read() deciphers it as text; decryptZip() is
    // for the other types.
    if (!file.isEncrypt || isJson(file)) return bytes;
    auto plain = Util::decryptZip(*bytes);
    if (!plain) throw std::runtime_error("is no whole scrambled file");
    return std::make_shared<const Bytes>(std::move(*plain));
}

void AssetsManager::Decoded::read(const AssetDescriptor& file, const Archive* archive, const json* sceneSounds) {
    if (file.type == "SoundsBundleSWC") {
        // Without scene sounds or their list there's nothing to load, and that doesn't count as a
        // failure.
        if (sceneSounds && sceneSounds->contains("soundsList")) findSounds(file.path, sceneSounds->at("soundsList"));
        return;
    }
    // Sounds are loose files even when a bundle lists them. That's why loadBundle() still loads
    // them when the archive couldn't be opened.
    if (file.type == "Sound") archive = nullptr;

    name = label(file);
    const auto bytes = readPlain(file, file.path, archive);
    if (!bytes) {
        broken = true;
    } else if (file.type == "Texture" || file.type == "TextureAtlas") {
        // An atlas without its description leaves `picture` empty and so becomes broken, without
        // its picture being decoded for nothing.
        const auto description = file.type == "TextureAtlas" ? readPlain(file, file.pathXml, archive) : nullptr;
        if (description) xml = *description;
        if (description || file.type == "Texture") picture = Upload(readPicture(*bytes, name));
        broken = !picture;
    } else if (file.type == "GafBundle") {
        timelines = TimelineBundle::read(bytes, name);
        // A bundle that isn't whole passes here. load() notes it as failed after the upload, and
        // the timelines it does have are stored.
        broken = !timelines || (timelines->whole() && timelines->timelines().empty());
    } else if (isJson(file)) {
        std::string content(bytes->begin(), bytes->end());
        if (file.isEncrypt) {
            auto plain = Util::decryptString(content);
            if (!plain) throw std::runtime_error("can't be deciphered");
            content = std::move(*plain);
        }
        json object = json::parse(content);
        if (file.type == "SysConfig") checkSysConfig(object);
        entries.push_back({file.name, {.jsonObject = std::move(object)}});
    } else if (file.type == "Sound") {
        // "sounds/door.open.mp3" gets the key "door.open": the name after the last slash, up to
        // the last dot. Without a slash, rfind() gives npos, and adding 1 makes that 0, so the
        // whole path is taken.
        const std::string fileName = file.path.substr(file.path.rfind('/') + 1);
        addSound(fileName.substr(0, fileName.rfind('.')), bytes, file.path);
    } else if (file.type == "SoundsBundle") {
        readSounds(bytes);
    } else {
        throw std::runtime_error(text("unknown type \"", file.type, "\""));
    }
}

void AssetsManager::Decoded::addSound(const std::string& key, std::shared_ptr<const Bytes> file,
                                      const std::string& path) {
    // Even a long sound is decoded once here, to learn its length and whether it can be read. Then
    // only its packed bytes are kept, and getSound() decodes them again when needed.
    auto sound = readSound(file, path);
    if (!sound)
        broken = true;
    else if (sound->milliseconds() > shortSound)
        entries.push_back({key, {.packedSound = std::move(file)}});
    else
        entries.push_back({key, {.sound = std::move(sound)}});
}

// One bad sound marks the whole bundle as broken, but the loop goes on and the good ones are kept.
void AssetsManager::Decoded::readSounds(const std::shared_ptr<const Bytes>& file) {
    const auto archive = Archive::open(file, name);
    broken = !archive;
    if (!archive) return;
    for (const std::string& entry : archive->entries()) {
        if (entry.ends_with('/')) continue;
        // Cuts differently from read(): after the first slash and up to the first dot.
        // "pack/door.open.mp3" gets the key "door", and "pack/a/b.mp3" the key "a/b".
        const std::string fileName = entry.substr(entry.find('/') + 1);
        if (auto bytes = archive->read(entry))
            addSound(fileName.substr(0, fileName.find('.')), std::make_shared<const Bytes>(std::move(*bytes)),
                     text(name, ": ", entry));
        else
            broken = true;
    }
}

// For the path "levels/one/level.swc", the listed name "3-bells" leads to the file
// "levels/one/sounds/_3_bells.mp3", but the key stays "3-bells". An element without a text "name"
// throws and ends the search; sounds found before it are still stored.
void AssetsManager::Decoded::findSounds(const std::string& path, const json& list) {
    const std::string folder = inApplicationFolder(path.substr(0, path.rfind('/') + 1)) + "sounds/";
    for (const json& listed : list) {
        const auto key = listed.at("name").get<std::string>();
        std::string fileName = key;
        std::replace(fileName.begin(), fileName.end(), '-', '_');
        if (!fileName.empty() && fileName[0] >= '0' && fileName[0] <= '9') fileName.insert(0, "_");
        fileName = folder + fileName + ".mp3";
        // A scene may list sounds that the level doesn't have.
        if (auto bytes = readFile(fileName)) addSound(key, std::move(bytes), fileName);
    }
}

void LoadSegment::load(std::function<void()> then) {
    manager.owner_.play(manager.loadSegment(this, std::move(then)));
}

// Resumes through `then`, which loadSegment() doesn't call once the owner has ended.
Wait LoadSegment::loaded() {
    return Wait([this](Owner&, Resume resume) { load(resume); });
}

AssetsManager::AssetsManager(Owner& owner) : owner_(owner), loader_(owner) {}

LoadSegment* AssetsManager::addLoadSegment(const std::string& name) {
    // Segments are held by pointer and aren't removed while the manager lives, so the pointers
    // given out stay valid when the vector grows.
    return loadSegments_.emplace_back(new LoadSegment{*this, name}).get();
}

LoadSegment* AssetsManager::getLoadSegment(const std::string& name) {
    for (const auto& segment : loadSegments_)
        if (segment->name == name) return segment.get();
    return nullptr;
}

void AssetsManager::loadAsset(const AssetDescriptor& file, std::function<void()> then) {
    owner_.play(load(file, nullptr), std::move(then));
}

// Takes the stories by value, so that they live in this coroutine's frame for as long as it waits
// for them.
static Story loadAll(std::vector<Story> files, bool oneByOne) {
    if (oneByOne)
        for (Story& file : files) co_await file;
    else
        co_await allOf(std::move(files));
}

Story AssetsManager::loadSegment(LoadSegment* segment, std::function<void()> then) {
    std::vector<Story> files;
    // Each story gets its own copy of the descriptor here. Files added to the segment later don't
    // join a load that has begun.
    for (const AssetDescriptor& file : segment->files) files.push_back(loadFileOf(segment, file));
    co_await loadAll(std::move(files), segment->isSyncLoad);
    // A listener may end everything.
    if (!owner_.ended()) signals.dispatchSignal("segment_loaded", segment);
    if (!owner_.ended() && then) then();
}

Story AssetsManager::loadFileOf(LoadSegment* segment, AssetDescriptor file) {
    // Matters for an AssetsBundle, which then loads the assets of its groups one by one too.
    if (segment->isSyncLoad) file.isSyncLoad = true;
    co_await load(std::move(file), nullptr);
    ++segment->loadedCount;
}

// Opens the archive once and shares it among all assets of the bundle. Groups are loaded in their
// order, with a signal after each. If the archive can't be opened, the signals are still sent, so
// whoever waits for a group isn't left hanging.
Story AssetsManager::loadBundle(AssetDescriptor bundle) {
    std::shared_ptr<const Archive> archive;
    // The type is spelled out because inBackground() can't deduce its Result from a bare lambda.
    const std::function<std::shared_ptr<const Archive>()> open = [bundle]() -> std::shared_ptr<const Archive> {
        try {
            return Archive::open(readPlain(bundle, bundle.path, nullptr), label(bundle));
        } catch (const std::exception& error) {
            report("file", text(label(bundle), ": ", error.what()));
            return nullptr;
        }
    };
    co_await inBackground(open, archive);
    if (!archive) failed_.push_back(bundle.path);
    for (const AssetGroup& group : bundle.groups) {
        std::vector<Story> assets;
        for (const AssetDescriptor& asset : group.assets)
            if (archive || asset.type == "Sound") assets.push_back(load(asset, archive));
        co_await loadAll(std::move(assets), bundle.isSyncLoad);
        if (owner_.ended()) co_return;
        signals.dispatchSignal("assets_bundle_group_loaded", AssetsBundleGroup{bundle.name, group.name});
    }
}

Story AssetsManager::load(AssetDescriptor file, std::shared_ptr<const Archive> archive) {
    if (file.type == "AssetsBundle") {
        co_await loadBundle(std::move(file));
        co_return;
    }
    Decoded decoded;
    std::shared_ptr<const json> sceneSounds;
    // The data must already be loaded at this point: if not, getJson() gives an empty object and
    // no sounds are found. It's copied because the entry may be replaced or disposed of while the
    // background still reads it.
    if (!file.fromSceneSounds.empty()) sceneSounds = std::make_shared<const json>(getJson(file.fromSceneSounds));
    const std::function<Decoded()> decode = [file, archive, sceneSounds] {
        Decoded result;
        try {
            result.read(file, archive.get(), sceneSounds.get());
        } catch (const std::exception& error) {
            report("file", text(label(file), ": ", error.what()));
            result.broken = true;
        }
        return result;
    };
    co_await inBackground(decode, decoded);
    // Noted, but no reason to stop: whatever was decoded is still stored below, such as the good
    // sounds of a bundle that has a bad one.
    if (decoded.broken) failed_.push_back(file.path);

    if (decoded.picture) {
        std::shared_ptr<Texture> texture;
        // Every piece needs a turn of its own, so a large picture is spread over several ticks and
        // other loads get turns in between.
        while (!texture) {
            co_await turnToUpload();
            texture = decoded.picture.next();
        }
        if (file.type == "Texture") {
            addAsset(file.name, {.texture = std::move(texture)});
        } else {
            const auto atlas = std::make_shared<TextureAtlas>(texture, decoded.xml, decoded.name);
            // An incomplete atlas is noted as failed and stored all the same, so that the regions
            // it has can be used.
            if (!atlas->whole()) failed_.push_back(file.path);
            addAsset(file.name, {.textureAtlas = atlas});
        }
    }
    if (const auto& timelines = decoded.timelines) {
        do co_await turnToUpload();
        while (!timelines->uploadNext());
        if (!timelines->whole()) failed_.push_back(file.path);
        addAsset("gaf_bundle_" + file.name, {.gafBundle = timelines});
        // gafTimeline is a bare pointer into the bundle. Each entry therefore also holds the
        // bundle, and disposeAsset() finds the entries that belong together by it.
        for (const auto& timeline : timelines->timelines())
            addAsset("gaf_" + timeline->id, {.gafBundle = timelines, .gafTimeline = timeline.get()});
    }
    // Pictures, sounds and data share one map, so an entry replaces any earlier one of the same
    // key, whatever its kind.
    for (auto& [key, entry] : decoded.entries) addAsset(key, std::move(entry));
}

// The count starts again when the tick has changed. If six stories ask in one tick, uploads_ is 0
// to 3 for the first four, which go on; the other two are refused and have to ask again.
Wait AssetsManager::turnToUpload() {
    return until([this] {
        const std::int64_t tick = owner_.clock().ticks();
        if (tick != uploadTick_) uploads_ = 0;
        uploadTick_ = tick;
        return uploads_++ < uploadsPerTick;
    });
}

// `result` is a variable in the frame of the waiting story, which must not go on before it's
// filled. So resume() comes last.
template <class Result>
Wait AssetsManager::inBackground(std::function<Result()> work, Result& result) {
    return Wait([this, work = std::move(work), &result](Owner&, Resume resume) {
        loader_.run<Result>(work, [&result, resume](Result made) {
            result = std::move(made);
            resume();
        });
    });
}

void AssetsManager::reportMissing(const char* kind, const std::string& key) {
    // The set knows keys, not kinds: a key reported as a missing picture isn't reported again as a
    // missing sound. It isn't cleared by loading or disposal either.
    if (reported_.insert(key).second) report("asset", text("no ", kind, " \"", key, "\""));
}

const AssetEntry* AssetsManager::getAsset(const std::string& key) const {
    const auto found = assets_.find(key);
    return found == assets_.end() ? nullptr : &found->second;
}

// The reference points into the map. It survives the adding of other keys, but not the disposal of
// this one beyond the end of the tick. A file that holds just null counts as missing.
const json& AssetsManager::getJson(const std::string& key) {
    static const json nothing = json::object();
    const AssetEntry* asset = getAsset(key);
    if (asset && !asset->jsonObject.is_null()) return asset->jsonObject;
    reportMissing("data", key);
    return nothing;
}

// A short sound comes straight from its entry. A long one is decoded here, in the call, unless
// somebody still holds it; then the same object is shared. The entry has only a weak pointer to
// it, so the caller must keep the result for as long as it plays.
std::shared_ptr<Sound> AssetsManager::getSound(const std::string& key) {
    const auto found = assets_.find(key);
    if (found != assets_.end()) {
        AssetEntry& asset = found->second;
        if (asset.sound) return asset.sound;
        auto sound = asset.playedSound.lock();
        if (!sound && asset.packedSound) asset.playedSound = sound = readSound(asset.packedSound, key);
        if (sound) return sound;
    }
    reportMissing("sound", key);
    return nullptr;
}

Region AssetsManager::getTexture(const std::string& key, const std::string& atlasKey) {
    if (atlasKey.empty()) {
        const AssetEntry* asset = getAsset(key);
        if (asset && asset->texture) return wholeOf(asset->texture);
        reportMissing("picture", key);
        return {};
    }
    const AssetEntry* asset = getAsset(atlasKey);
    const Region* region = asset && asset->textureAtlas ? asset->textureAtlas->region(key) : nullptr;
    if (region) return *region;
    reportMissing("picture", atlasKey + ": " + key);
    return {};
}

Image* AssetsManager::getImage(const std::string& key, const std::string& atlasKey) {
    return owner_.make<Image>(getTexture(key, atlasKey));
}

Image* AssetsManager::getSysImage(const std::string& path) {
    return getImage(sysFolder + path, sysAtlas);
}

Region AssetsManager::getSysTexture(const std::string& path) {
    return getTexture(sysFolder + path, sysAtlas);
}

namespace {

/// Keeps the drawings that it shows.
class BundleClip : public Clip {
public:
    // The base class gets a bare pointer to the timeline. bundle_ keeps that valid when the asset
    // is disposed of before the clip.
    BundleClip(Clock& clock, const AssetEntry& asset) : Clip(clock, asset.gafTimeline), bundle_(asset.gafBundle) {
        rate = clipRate;
    }

private:
    std::shared_ptr<const TimelineBundle> bundle_;
};

}  // namespace

Clip* AssetsManager::getGafMovieClip(const std::string& key) {
    const AssetEntry* asset = getAsset(key);
    if (asset && asset->gafTimeline) return owner_.make<BundleClip>(owner_.clock(), *asset);
    reportMissing("clip", key);
    return owner_.make<Clip>(owner_.clock(), nullptr);
}

void AssetsManager::disposeAsset(const std::string& key) {
    const AssetEntry* asset = getAsset(key);
    if (!asset) return;
    disposeIf([key, bundle = asset->gafBundle](const std::string& other, const AssetEntry& entry) {
        // Without the test of `bundle`, disposing of a picture would compare null with null and
        // take every entry that has no bundle.
        return other == key || (bundle && entry.gafBundle == bundle);
    });
}

// Loads under way aren't stopped and add their entries afterwards. failed_ and reported_ stay as
// they are.
void AssetsManager::dispose() {
    disposeIf([](const std::string&, const AssetEntry&) { return true; });
}

void AssetsManager::disposeIf(const std::function<bool(const std::string&, const AssetEntry&)>& condition) {
    // The card's memory goes at once. The rest may still be in use until the tick is over.
    const auto gone = std::make_shared<std::map<std::string, AssetEntry>>();
    for (auto next = assets_.begin(); next != assets_.end();) {
        // Moves on before extract(), which invalidates the iterator of the element it takes out.
        // `entry` stays valid, as the node itself only changes maps.
        const auto asset = next++;
        const AssetEntry& entry = asset->second;
        if (!condition(asset->first, entry)) continue;
        if (entry.texture) entry.texture->free();
        if (entry.textureAtlas) entry.textureAtlas->texture()->free();
        // Runs for every entry of the bundle, so with three timelines free() is called four times
        // on the same object and has to bear that.
        if (entry.gafBundle) entry.gafBundle->free();
        gone->insert(assets_.extract(asset));
    }
    // The function does nothing: its capture keeps the entries until the clock lets go of it.
    owner_.clock().atEndOfTick([gone] {});
}
