#pragma once

#include "connect/signals.h"
#include "engine/audio/chance.h"
#include "engine/audio/soundmanager.h"
#include "stage/story.h"

#include <optional>
#include <string>
#include <vector>

struct RandomSoundsSequenceData {
    struct SoundVariant {
        double chance;
        std::string key;
        RandomRange volume, pan;
    };
    struct Count {
        double chance;
        RandomRange range;
    };
    struct Delay {
        double chance;
        RandomRange seconds;
        bool fromStart = false;  ///< of the sound before, not from its end
    };

    std::string name;
    std::string startEvent;
    std::string stopEvent;
    bool isStartDelay = true;
    std::vector<SoundVariant> sounds;
    std::vector<Count> counts;
    std::vector<Delay> soundDelays;
    std::vector<Delay> groupDelays;
};

/// Random ambience: groups of a few random sounds with pauses between them. The signal "random_sounds_sequences_event"
/// with the name of an event starts and stops it.
class RandomSoundsSequence {
public:
    RandomSoundsSequence(SoundManager& manager, RandomSoundsSequenceData data, std::string audioGroup);
    RandomSoundsSequence(const RandomSoundsSequence&) = delete;

    SignalsManager signals;  ///< state "state": "wait" or "playing"
    bool autoEvent = true;   ///< follows the events

    void play(std::optional<bool> isStartDelay = {});
    void stop();

private:
    stage::Story perform(int run, bool isStartDelay);
    SingleSound* playSound();

    SoundManager& manager_;
    const RandomSoundsSequenceData data_;
    const std::string audioGroup_;
    std::vector<SingleSound*> playing_;
    int run_ = 0;  ///< a story that belongs to an earlier one ends by itself
};
