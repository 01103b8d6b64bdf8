/*
 * Shows the level's film over a plain quad and ends once the film has closed, setting its volume
 * to that of the cutscene sounds at each check.
 */
#include "game/level1/intro.h"

#include "engine/audio/soundmanager.h"
#include "engine/util.h"
#include "game/core/level.h"
#include "stage/film.h"

Intro::Intro(stage::Container* layer) : CutsceneBase(layer) {
    layerContent->add(make<stage::Quad>(stage::designWidth, stage::designHeight, 0));
}

stage::Story Intro::film() {
    // Closes the film however the story ends, also when its coroutine is destroyed in the middle
    // of the wait.
    struct Running {
        stage::Film* film;
        ~Running() { film->close(); }
    };
    const Running running{Util::playVideo(level().owner, *layerContent, {0, 0},
                                          GlobalParametrs::assetsLocation + level().name + "/intro.mp4", nullptr,
                                          false)};
    // A film is heard outside the sound groups, so it has to follow them.
    const auto* sounds = level().soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_CUTSCENE_SOUNDS);
    co_await stage::until([&] {
        running.film->setVolume(sounds->resultGroupVolume());
        return running.film->closed();
    });
}
