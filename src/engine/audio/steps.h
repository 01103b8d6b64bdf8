#pragma once

#include "engine/audio/chance.h"
#include "engine/audio/sounds.h"
#include "stage/geometry.h"

#include <array>
#include <string>
#include <vector>

/// An area of the scene, the edges of a rectangle included.
struct SurfaceShape {
    stage::Point at;                     ///< the middle of a rectangle, where a polygon's corners start from
    stage::Point size{};                 ///< of a rectangle
    std::vector<stage::Point> points{};  ///< the corners of a polygon; a rectangle has none

    bool isPointInside(stage::Point point) const;
};

struct StepSoundVariant {
    double chance;
    RandomRange volume;
    SoundData sound;
    RelativeSoundData place;
    std::string listenerName;  ///< for actors without a listener of their own
};

/// A ground with its own step sounds.
class ActorStepsSurface {
public:
    ActorStepsSurface(SoundManager& manager, std::string name, std::vector<SurfaceShape> shapes,
                      std::vector<StepSoundVariant> variants);
    ActorStepsSurface(const ActorStepsSurface&) = delete;

    const std::string name;
    bool enable = true;  ///< may be chosen

    bool isPointOnSurface(stage::Point point) const;
    void step(SoundGroup* group, AudioListener* listener, stage::Point at);

private:
    /// Two sounds take turns, so that a step may still ring when the next one comes.
    struct Variant {
        double chance;
        RandomRange volume;
        AudioListener* listener;
        std::array<RelativeSound*, 2> sounds;
    };
    std::vector<SurfaceShape> shapes_;
    std::vector<Variant> variants_;
    double totalChance_ = 0;
};

/// Plays the steps of an actor.
class ActorStepsController {
public:
    ActorStepsController(SoundManager& manager, const std::string& audioGroup, AudioListener* listener);

    double x = 0;  ///< where the feet are
    double y = 0;
    bool autoSurface = false;  ///< steps on the first enabled surface under the feet

    void addSurfaces(const std::vector<ActorStepsSurface*>& surfaces);
    void removeSurfaces(const std::vector<ActorStepsSurface*>& surfaces);
    ActorStepsSurface* getSurface(const std::string& name) const;  ///< null when it has none of that name
    void enableSurface(const std::string& name, bool enable);      ///< if it has one of that name
    ActorStepsSurface* getCurrentSurface() const;                  ///< null: steps make no sound
    void setSurface(ActorStepsSurface* surface) { surface_ = surface; }
    void step();

private:
    SoundGroup* group_;
    AudioListener* listener_;
    std::vector<ActorStepsSurface*> surfaces_;
    ActorStepsSurface* surface_ = nullptr;  ///< set by the game
};
