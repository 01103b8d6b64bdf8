#pragma once

#include "stage/ease.h"

#include <array>
#include <string>
#include <string_view>
#include <vector>

class SignalsManager;

namespace stage {
class Container;
}

/// All levels in playing order; each is a module of its name.
inline constexpr std::array<std::string_view, 22> levelsList = {
    "level1",  "level2",    "level2_1", "level3",    "level4",   "level4_1", "level4_2", "level5",
    "level6",  "level7",    "level8",   "level9",    "level9_1", "level9_2", "level10",  "level11",
    "level12", "level12_1", "level13",  "level13_1", "level14",  "level14_1"};

/// What the menu application tells a level that it starts.
struct LevelData {
    std::string name{};
    std::vector<std::string> secretsInfo{};  ///< the level's secrets that the player hasn't found yet
    std::string buildType = "debug";
    std::string runType = "solo";  ///< "app" in the menu application
    bool cheatsAvaiable = true;    ///< where the configuration allows them too
    bool cheatsActivate = false;
};

/// Payload of "tween_level_audios_volume", with which the host fades all that the level lets hear.
struct VolumeChange {
    double time = 1.5;
    stage::Ease ease = ease::inOut;
    double volume = 1;
};

/// A level as its host sees it: started once, destroyed once. Its bus tells the host "level_complete" with the level's
/// name, "level_failed" with a message when it can't be played, "secret_unlock" with the secret's name, and
/// "show_settings_menu".
class ILevel {
public:
    virtual ~ILevel() = default;

    /// `assetsLocation` ends in "/" and holds the level's folder. Null: a level that runs by itself.
    virtual void startLevel(const LevelData* levelData, const std::string& assetsLocation) = 0;
    /// Ends everything that the level has begun. It may be called from the level's own signals; the level itself is
    /// deleted when the tick is over.
    virtual void destroyLevel() = 0;
    virtual stage::Container* getRoot() = 0;
    virtual SignalsManager& getSignals() = 0;
    virtual void onActivate() = 0;
    virtual void onDeactivate() = 0;
};

/// What a level module offers its host under the name "connector".
class IConnector {
public:
    virtual ~IConnector() = default;
    virtual ILevel* getLevel() = 0;  ///< a new level, which the caller deletes
};
