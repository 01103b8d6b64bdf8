/*
 * Plays groups of random sounds from a coroutine, perform(), which goes on only while its number
 * equals run_. play() starts one if the state is "wait", and stop() outdates it and ends its
 * sounds. playSound() lists each sound in playing_ until its "destroyed" signal strikes it off,
 * and both the pauses and stop() rely on that list.
 */
#include "engine/audio/randomsounds.h"

#include "engine/audio/sounds.h"

#include <algorithm>
#include <cmath>
#include <utility>

static double draw(const std::vector<RandomSoundsSequenceData::Delay>& delays) {
    const auto* delay = choose(delays);
    return delay ? delay->seconds.draw() : 0;
}

RandomSoundsSequence::RandomSoundsSequence(SoundManager& manager, RandomSoundsSequenceData data, std::string audioGroup)
    : manager_(manager), data_(std::move(data)), audioGroup_(std::move(audioGroup)) {
    signals.setState("state", "wait");
    manager.signals().addSignalListener("random_sounds_sequences_event",
                                        [this, alive = manager.owner().alive()](const std::string& event) {
                                            if (!*alive) return true;
                                            if (autoEvent && event == data_.startEvent)
                                                play();
                                            else if (autoEvent && event == data_.stopEvent)
                                                stop();
                                            return false;
                                        });
}

void RandomSoundsSequence::play(std::optional<bool> isStartDelay) {
    if (signals.getState("state") != "wait" || data_.sounds.empty()) return;
    signals.setState("state", "playing");
    manager_.owner().play(perform(++run_, isStartDelay.value_or(data_.isStartDelay)));
}

void RandomSoundsSequence::stop() {
    if (signals.getState("state") != "playing") return;
    // The new number ends the waiting story at its next check. The loop below ends only because
    // destroy() leads to the "destroyed" listener, which shrinks playing_.
    ++run_;
    while (!playing_.empty()) playing_.back()->destroy();
    signals.setState("state", "wait");
}

stage::Story RandomSoundsSequence::perform(int run, bool isStartDelay) {
    if (isStartDelay) co_await stage::seconds(draw(data_.groupDelays));
    while (run == run_) {
        const auto* count = choose(data_.counts);
        // A draw of 3.7 makes `left` 3, 2, 1 and so plays three sounds. A draw below 1 still plays
        // one.
        for (double left = count ? std::floor(count->range.draw()) : 1;; --left) {
            SingleSound* const sound = playSound();
            if (left <= 1) break;
            const auto* delay = choose(data_.soundDelays);
            // `sound` is only compared with the list here, not dereferenced, since it may be
            // destroyed by now.
            if (delay && !delay->fromStart)
                co_await stage::until([=, this] { return run != run_ || !std::ranges::count(playing_, sound); });
            co_await stage::seconds(delay ? delay->seconds.draw() : 0);
            if (run != run_) co_return;
        }
        // The pause between groups begins when the last sound has ended, also if sounds overlap.
        co_await stage::until([=, this] { return run != run_ || playing_.empty(); });
        co_await stage::seconds(draw(data_.groupDelays));
    }
}

SingleSound* RandomSoundsSequence::playSound() {
    // choose() can't give null here, as play() refuses to start without sounds.
    const auto& variant = *choose(data_.sounds);
    SingleSound* sound = SingleSound::create(manager_,
                                             {.key = variant.key,
                                              .group = audioGroup_,
                                              .volume = variant.volume.draw(),
                                              .pan = variant.pan.draw(),
                                              .name = data_.name},
                                             {{.destroyAfter = true}});
    playing_.push_back(sound);
    sound->signals.addSignalListener("destroyed", [this, sound] { std::erase(playing_, sound); });
    return sound;
}
