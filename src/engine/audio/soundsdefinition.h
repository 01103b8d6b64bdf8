#pragma once

#include "engine/audio/randomsounds.h"
#include "engine/audio/sounds.h"
#include "engine/audio/steps.h"

#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <vector>

class SceneRecord;

struct SceneSoundData {
    std::string sceneKey;                 ///< the name of the scene's object
    std::string group{};                  ///< without it the definition's
    std::optional<SoundPlayData> play{};  ///< without it the sound waits for its `play`
};

/// The sounds of a scene as its file describes them. Nothing here returns null: what the file lacks is reported, and a
/// stand-in is made. For a sound that's the asset of the same name, heard everywhere.
class SoundsDefinition {
public:
    SoundsDefinition(SoundManager& manager, const nlohmann::json& file, std::string name);
    SoundsDefinition(const SoundsDefinition&) = delete;

    const std::string name;
    std::string group;  ///< in which they play unless told

    bool has(const std::string& sceneKey) const;
    /// A RelativeSound if the object has a place.
    SingleSound* createSound(const SceneSoundData& data);
    RelativeSound* createRelativeSound(const SceneSoundData& data);
    /// Listeners come first: a sound finds only those that are there.
    AudioListener* createAudioListener(const std::string& sceneKey);
    /// All of the file that no other file has brought yet.
    void createAudioListeners();
    std::vector<ActorStepsSurface*> createStepsSurfaces(const std::string& target);
    std::vector<RandomSoundsSequence*> createAllRandomSoundsSequences(const std::string& audioGroup);
    RandomSoundsSequence* createRandomSoundsSequence(const std::string& sequenceName, const std::string& audioGroup);

private:
    struct SceneSound {
        std::string name;
        bool hasPlace = false;
        SoundData sound{};
        RelativeSoundData place{.relativeVolume = false, .relativePan = false};
        std::string listenerName{};
    };
    struct Listener {
        std::string name;
        stage::Point at;
    };
    struct Surface {
        std::string name;
        std::vector<SurfaceShape> shapes;
        struct Steps {
            std::string target;
            std::vector<StepSoundVariant> variants;
        };
        std::vector<Steps> steps;
    };

    void readObject(const SceneRecord& record);
    static Surface readSurface(const SceneRecord& record);
    SceneSound findSound(const SceneSoundData& data) const;
    RelativeSound* createRelativeSound(const SceneSound& sound, const SceneSoundData& data);

    SoundManager& manager_;
    std::vector<SceneSound> sounds_;
    std::vector<Listener> listeners_;
    std::vector<Surface> surfaces_;
    std::vector<RandomSoundsSequenceData> sequences_;
};
