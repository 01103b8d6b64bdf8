#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <functional>

/// A bear who sleeps in a bush. Magic wakes him in the end, and then each ball is a dance.
class Bear {
public:
    /// While `awake` the bush stirs now and then.
    Bear(stage::Clip* clip, std::function<bool()> awake);

    void hit();

private:
    stage::Story stir();
    stage::Story dance();
    stage::Story playMusic(const char* music);

    stage::Clip* const clip_;
    const std::function<bool()> awake_;
    int wakeUps_ = 0;
    std::size_t dances_ = 0;
    bool dancing_ = false;
    int musics_ = 0;  ///< that sound now
};
