#pragma once

#include "connect/signals.h"
#include "engine/audio/soundmanager.h"
#include "stage/ease.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>

struct SoundData {
    std::string key{};    ///< of the asset
    std::string group{};  ///< without one it plays outside all groups
    double volume = 1;
    double pan = 0;
    std::string name{};  ///< for the log
};

struct SoundPlayData {
    double delay = 0;               ///< seconds
    double position = 0;            ///< milliseconds
    std::string_view type = "new";  ///< "continue": where it was stopped
    // What isn't given stays as it was.
    std::optional<int> loops{};  ///< how often in all; -1: for ever
    std::optional<bool> destroyAfter{};
};

/// A sound that can be played again and again. It is heard from the tick after `play`, so whatever is set right after
/// `play` counts from the beginning. Volume and pan may be changed and tweened at any time; `play` ends a fade that
/// still runs, together with what was to follow it.
///
/// `destroy`, which `destroyAfter` calls at the end of the last loop, frees it with the end of the tick.
class SingleSound {
public:
    SingleSound(SoundManager& manager, const SoundData& data, const std::optional<SoundPlayData>& play = {});
    virtual ~SingleSound();
    SingleSound(const SingleSound&) = delete;
    static SingleSound* create(SoundManager& manager, const SoundData& data,
                               const std::optional<SoundPlayData>& play = {});

    /// State "state": "playing", "stoped" or "completed". Signals: "sound_complete" after every loop, "destroyed".
    SignalsManager signals;
    SoundGroup* group = nullptr;
    double volume;
    double pan;
    bool mute = false;  ///< it plays on

    void play(const SoundPlayData& data = {});
    void stop();
    void destroy();
    void setSoundGroupByName(const std::string& name);

    bool playing() const { return playing_; }
    double getCurrentPosition() const;  ///< milliseconds
    double getTotalLength() const { return sound_->milliseconds(); }
    virtual double getResultVolume() const;

protected:
    virtual void update();

private:
    friend SoundManager;
    friend class PlayedSound;

    void silence();
    void complete();

    SoundManager* manager_;  ///< null when destroyed
    std::shared_ptr<stage::Sound> sound_;
    stage::SoundChannel channel_;
    std::shared_ptr<const bool> life_ = std::make_shared<bool>(true);
    bool playing_ = false;
    std::optional<double> startAt_;  ///< with the next update
    double position_ = 0;            ///< in the last update
    std::optional<double> pausePosition_;
    int loops_ = 0;
    bool destroyAfter_ = false;
};

/// Names a sound that's played once and gone with its end. It may be kept longer: every call then does nothing.
class PlayedSound {
public:
    PlayedSound(SingleSound& sound) : sound_(&sound), life_(sound.life_) {}

    bool playing() const { return get(); }
    void stop() const {
        if (auto* sound = get()) sound->destroy();
    }
    SingleSound* get() const { return life_.expired() ? nullptr : sound_; }  ///< null after its end

private:
    SingleSound* sound_;
    std::weak_ptr<const bool> life_;
};

/// A point of the scene where positional sounds are heard. It lives as long as its manager.
class AudioListener {
public:
    AudioListener(SoundManager& manager, std::string name);
    AudioListener(const AudioListener&) = delete;

    const std::string name;
    double x = 0;
    double y = 0;
    bool enable = true;
};

struct RelativeSoundData {
    AudioListener* listener = nullptr;  ///< without one it's silent while relativeVolume is true
    double x = 0;
    double y = 0;
    double minRadius = 0;    ///< full volume up to here
    double maxRadius = 300;  ///< silent from here
    double panFactor = 1;
    stage::Ease volumeEase = stage::ease::linear;
    stage::Ease panEase = stage::ease::linear;
    bool relativeVolume = true;
    bool relativePan = true;  ///< `pan` then follows the listener's side
};

/// A sound that comes from a place.
class RelativeSound : public SingleSound, public RelativeSoundData {
public:
    RelativeSound(SoundManager& manager, const SoundData& data, const RelativeSoundData& place,
                  const std::optional<SoundPlayData>& play = {});
    static RelativeSound* create(SoundManager& manager, const SoundData& data, const RelativeSoundData& place,
                                 const std::optional<SoundPlayData>& play = {});

    double getResultVolume() const override;

protected:
    void update() override;

private:
    double distanceFactor() const;
};
