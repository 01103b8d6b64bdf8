#pragma once

#include "connect/signals.h"
#include "stage/clip.h"
#include "stage/loader.h"
#include "stage/owner.h"
#include "stage/sound.h"

#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json.hpp>
#include <set>
#include <string>
#include <vector>

namespace stage {
class Archive;
}

class AssetsManager;
struct AssetGroup;

/// One file to load, relative to the application's folder. Inside an AssetsBundle, `path` and `pathXml` are entries of
/// the archive, but for sounds.
struct AssetDescriptor {
    /// "Texture": a picture, stored under `name`
    /// "TextureAtlas": a picture with named regions
    /// "GafBundle": timelines, stored under "gaf_" + id, and the whole under "gaf_bundle_" + `name`
    /// "Json"
    /// "SysConfig": the game's configuration, a Json whose values are checked
    /// "Sound": stored under its file name without extension
    /// "SoundsBundle": an archive of sounds
    /// "SoundsBundleSWC": the files in the folder "sounds" beside `path` that the scene sounds `fromSceneSounds` name
    /// "AssetsBundle": an archive of all these, loaded group by group
    std::string type;
    std::string name{};
    std::string path{};
    std::string pathXml{};
    bool isEncrypt = false;   ///< enciphered text or a scrambled file
    bool isSyncLoad = false;  ///< the assets of each group one after the other
    std::string fromSceneSounds{};
    std::vector<AssetGroup> groups{};
};

struct AssetGroup {
    std::string name;
    std::vector<AssetDescriptor> assets{};
};

/// What is kept under one key; only the fields of its type are filled.
struct AssetEntry {
    std::shared_ptr<stage::Texture> texture{};
    std::shared_ptr<stage::TextureAtlas> textureAtlas{};
    std::shared_ptr<stage::TimelineBundle> gafBundle{};
    const stage::Timeline* gafTimeline = nullptr;  ///< one of the bundle
    nlohmann::json jsonObject{};
    std::shared_ptr<stage::Sound> sound{};
    // A long sound is kept packed, and is in memory only while somebody plays it.
    std::shared_ptr<const stage::Bytes> packedSound{};
    std::weak_ptr<stage::Sound> playedSound{};
};

/// Files that are loaded together, once.
struct LoadSegment {
    AssetsManager& manager;
    std::string name;
    std::vector<AssetDescriptor> files{};
    int loadedCount = 0;
    bool isSyncLoad = false;  ///< one file after the other

    void addFile(AssetDescriptor file) { files.push_back(std::move(file)); }
    /// "segment_loaded" is sent before `then` is called.
    void load(std::function<void()> then = nullptr);
    /// Loads the files and waits for them.
    stage::Wait loaded();
};

/// Payload of "assets_bundle_group_loaded".
struct AssetsBundleGroup {
    std::string assetsBundle;
    std::string group;
};

/// Loads the game's pictures, timelines, sounds and data beside the running game, and keeps them by key.
///
/// Loading always comes to its end: a missing or broken file gives a log line and counts as loaded, see failed().
/// A key that isn't there gives a log line, once, and something empty that can be used without harm.
class AssetsManager {
public:
    /// Everything made here belongs to the owner, at whose end all loading stops. The manager must outlive the tick in
    /// which that happens.
    explicit AssetsManager(stage::Owner& owner);

    /// "segment_loaded" with the LoadSegment*, "assets_bundle_group_loaded" with an AssetsBundleGroup.
    SignalsManager signals;

    LoadSegment* addLoadSegment(const std::string& name);
    LoadSegment* getLoadSegment(const std::string& name);  ///< the first of this name, or null
    void loadAsset(const AssetDescriptor& file, std::function<void()> then = nullptr);
    /// Paths of the files that couldn't be loaded, in whole or in part.
    const std::vector<std::string>& failed() const { return failed_; }

    /// Null, without a log line, when there's none.
    const AssetEntry* getAsset(const std::string& key) const;
    const nlohmann::json& getJson(const std::string& key);
    std::shared_ptr<stage::Sound> getSound(const std::string& key);
    /// A whole texture, or the region `key` of an atlas.
    stage::Region getTexture(const std::string& key, const std::string& atlasKey = "");
    stage::Image* getImage(const std::string& key, const std::string& atlasKey = "");
    /// A picture of the level's interface, such as "settings_icon".
    stage::Image* getSysImage(const std::string& path);
    stage::Region getSysTexture(const std::string& path);
    stage::Clip* getGafMovieClip(const std::string& key);

    /// Replaces what is there.
    void addAsset(const std::string& key, AssetEntry entry) { assets_[key] = std::move(entry); }
    /// Frees one asset; a timeline with its whole bundle. What still shows it draws nothing.
    void disposeAsset(const std::string& key);
    void dispose();

private:
    friend struct LoadSegment;
    struct Decoded;

    stage::Story loadSegment(LoadSegment* segment, std::function<void()> then);
    stage::Story loadFileOf(LoadSegment* segment, AssetDescriptor file);
    stage::Story load(AssetDescriptor file, std::shared_ptr<const stage::Archive> archive);
    stage::Story loadBundle(AssetDescriptor bundle);
    /// Waits until a tick has time to send a piece of a picture to the graphics card.
    stage::Wait turnToUpload();
    template <class Result>
    stage::Wait inBackground(std::function<Result()> work, Result& result);

    void reportMissing(const char* kind, const std::string& key);
    void disposeIf(const std::function<bool(const std::string&, const AssetEntry&)>& condition);

    stage::Owner& owner_;
    stage::Loader loader_;
    std::vector<std::unique_ptr<LoadSegment>> loadSegments_;
    std::map<std::string, AssetEntry> assets_;
    std::vector<std::string> failed_;
    std::set<std::string> reported_;
    std::int64_t uploadTick_ = -1;
    int uploads_ = 0;  ///< in that tick
};
