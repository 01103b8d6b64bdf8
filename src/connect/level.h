#pragma once

#include <string>
#include <vector>

class SignalsManager;

namespace stage {
class Container;
}

/// What the menu application tells a level that it starts.
struct LevelData {
    std::string name;
    std::vector<std::string> secretsInfo;  ///< the level's secrets that the player hasn't found yet
    std::string buildType = "debug";
    std::string runType = "solo";  ///< "app" in the menu application
    bool cheatsAvaiable = false;
    bool cheatsActivate = false;
};

/// A level as its host sees it: started once, destroyed once.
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
