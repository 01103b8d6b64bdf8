#include "game/core/gui/cutscene.h"

#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/gui/buttonskip.h"
#include "game/core/level.h"

static constexpr double fadeTime = 1.5;

static constexpr const char* cutsceneGroups[] = {GlobalParametrs::AUDIO_G_CUTSCENE_MUSIC,
                                                 GlobalParametrs::AUDIO_G_CUTSCENE_SOUNDS};
static constexpr const char* levelGroups[] = {GlobalParametrs::AUDIO_G_LEVEL_MUSIC,
                                              GlobalParametrs::AUDIO_G_LEVEL_SOUNDS};

static void hear(double cutscene, double levels, double seconds) {
    for (const char* group : cutsceneGroups) level().fadeSounds(group, {seconds, ease::out, cutscene});
    for (const char* group : levelGroups) level().fadeSounds(group, {seconds, ease::out, levels});
}

void hearCutscene(double seconds) {
    hear(1, 0, seconds);
}

void hearLevel(double seconds) {
    hear(0, 1, seconds);
}

PlayedSound playCutsceneMusic(const std::string& key) {
    return *SingleSound::create(*level().soundManager, {.key = key, .group = GlobalParametrs::AUDIO_G_CUTSCENE_MUSIC},
                                SoundPlayData{.destroyAfter = true});
}

CutsceneBase::CutsceneBase(stage::Container* layer)
    : layerContent(add(make<stage::Container>())), buttonSkip_(make<ButtonSkip>(this)) {
    layer->add(this);
    visible = false;
    signals.setState("state", "none");
}

stage::Story CutsceneBase::watched() {
    if (signals.getState("state") == "playing") co_return;
    auto* cover = level().screenBlackOver;
    for (const auto* groups : {&cutsceneGroups, &levelGroups})
        for (const char* group : *groups) level().soundManager->getSoundGroup(group)->volume = 0;
    visible = true;
    over_ = false;
    signals.setState("state", "playing");
    stage::Owner showing(level().owner);
    showing.play(film(), [this] { over_ = true; });
    hearCutscene();
    startTween(cover, fadeTime, {.alpha = 0, .style = ease::inOut});
    co_await first(stage::until([this] { return over_; }), buttonSkip_->pressed());

    hear(0, 0, fadeTime);
    co_await tweened(cover, fadeTime, {.alpha = 1, .style = ease::out});
    showing.end();
    visible = false;
    signals.setState("state", "complete");
}

stage::Story CutsceneBase::interlude() {
    if (signals.getState("state") == "playing") co_return;
    if (level().hero && level().hero->moving()) level().hero->move.stop();
    hear(0, 0, fadeTime);
    co_await tweened(level().screenBlackOver, fadeTime, {.alpha = 1, .style = ease::inOut});
    co_await watched();
    hearLevel();
    co_await tweened(level().screenBlackOver, fadeTime, {.alpha = 0, .style = ease::inOut});
}

stage::Wait CutsceneBase::faded() {
    over_ = true;
    return stage::until([] { return false; });
}

StillCutscene::StillCutscene(stage::Container* layer, const StillCutsceneData& data)
    : CutsceneBase(layer), sound_(data.sound), end_(data.end) {
    auto* background = layerContent->add(getImage(data.background, data.atlas));
    background->setWidth(stage::designWidth);
    background->setHeight(stage::designHeight);
    mc_ = layerContent->add(getGafMovieClip(data.clip));
    mc_->loop = false;
}

stage::Story StillCutscene::film() {
    const SoundWhile music(playCutsceneMusic(sound_));
    mc_->playFrom(1);
    co_await frame(mc_, end_ ? end_ : mc_->totalFrames());
    co_await faded();
}
