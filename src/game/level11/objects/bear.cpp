/*
 * Lets a bear stir in his bush, then dance when balls hit him. stir() runs from the start until
 * the first dance; hit() starts the dances one by one, each with its music in a story of its own.
 * The stories share one clip, so dances_ and dancing_ decide which may move it.
 */
#include "game/level11/objects/bear.h"

#include "game/core/gui/cutscene.h"
#include "game/core/level.h"

using stage::Story;

static constexpr struct {
    int from, to;  // frames
    const char* music;
} dances[] = {{31, 108, "bear_start"}, {109, 465, "bear1"}, {466, 873, "bear2"}, {876, 1287, "bear3"}};
static constexpr int stirEnd = 30, restFrom = 1287, restTo = 1380;
static constexpr int deafness = 2;  // balls that don't wake him
static constexpr double stirLeast = 15, stirMost = 40;
static constexpr double softVolume = 0.2, softTime = 0.4;

Bear::Bear(stage::Clip* clip, std::function<bool()> awake) : clip_(clip), awake_(std::move(awake)) {
    level().owner.play(stir());
}

Story Bear::stir() {
    while (dances_ == 0) {
        co_await pause(stirLeast, stirMost);
        // The first dance may have begun during the pause.
        if (dances_ > 0 || !awake_()) continue;
        playSceneSound("bear_bush");
        co_await played(clip_, 1, stirEnd);
        // If a dance has begun meanwhile, the clip is no longer this story's to stop.
        if (dances_ == 0) clip_->stopAt(1);
    }
}

void Bear::hit() {
    if (dancing_) return;
    // Balls one and two just make a sound, and the third starts dances[0].
    if (wakeUps_++ < deafness || dances_ == std::size(dances))
        playSceneSound("bear_sleep_loop");
    else
        level().owner.play(dance());
}

Story Bear::dance() {
    dancing_ = true;
    const auto& [from, to, music] = dances[dances_++];
    level().owner.play(playMusic(music));
    co_await played(clip_, from, to);
    // Cleared before the resting loop, so that later balls still get the sleeping sound.
    dancing_ = false;
    if (dances_ == std::size(dances)) co_await repeated(clip_, restFrom, restTo);
}

/// All else is softer meanwhile.
Story Bear::playMusic(const char* key) {
    const auto soften = [](double volume) {
        for (const char* group : {GlobalParametrs::AUDIO_G_LEVEL_MUSIC, GlobalParametrs::AUDIO_G_LEVEL_SOUNDS})
            level().fadeSounds(group, {.time = softTime, .volume = volume});
    };
    const PlayedSound music = playCutsceneMusic(key);
    ++musics_;
    soften(softVolume);
    co_await stage::until([&music] { return !music.playing(); });
    // Music can outlast its dance and overlap the next, so the last to end restores the volume.
    if (--musics_ == 0) soften(1);
}
