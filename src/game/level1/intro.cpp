#include "game/level1/intro.h"

#include "engine/audio/soundmanager.h"
#include "engine/util.h"
#include "game/core/level.h"
#include "stage/film.h"

void Intro::play(std::function<void()> then) {
    CutsceneBase::play(std::move(then));
    auto& level = *GlobalParametrs::level;
    layerContent->add(make<stage::Quad>(stage::designWidth, stage::designHeight, 0));
    film_ = Util::playVideo(
        level.owner, *layerContent, {0, 0}, GlobalParametrs::assetsLocation + level.name + "/intro.mp4",
        [this] { skip(); }, false);
    // A film is heard outside the sound groups, so it has to follow them.
    auto* sounds = level.soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_CUTSCENE_SOUNDS);
    level.addForUpdate([this, sounds] { film_->setVolume(sounds->resultGroupVolume()); });
}

void Intro::playComplete() {
    film_->close();
    CutsceneBase::playComplete();
}
