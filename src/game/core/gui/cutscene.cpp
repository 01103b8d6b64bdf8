/*
 * Runs films over the level and moves the sound between the cutscene's groups and the level's.
 * watched() plays film() under an owner of its own and races its end against the skip button; then
 * it darkens the screen, ends that owner and leaves the cover black. interlude() puts a fade from
 * the level and one back to it around this. StillCutscene ends its film by faded(), so it's still
 * seen while it fades; FilmCutscene just returns when its file is over.
 */
#include "game/core/gui/cutscene.h"

#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/gui/buttonskip.h"
#include "game/core/level.h"
#include "stage/film.h"

#include <utility>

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

stage::Story filmPlayed(stage::Container* layer, std::string file, bool repeated) {
    // Closes the film when the story's frame goes, also when the story is ended from outside.
    struct Running {
        stage::Film* film;
        ~Running() { film->close(); }
    };
    const Running running{Util::playVideo(level().owner, *layer, {0, 0},
                                          GlobalParametrs::assetsLocation + level().name + "/" + file, nullptr, false)};
    auto* film = running.film;
    // Without a duration there is nothing to rewind to, so the film is closed; that also ends the
    // wait below.
    if (repeated) film->onEnd([film] { film->duration() > 0 ? film->seek(0) : film->close(); });
    // A film is heard outside the sound groups, so it has to follow them.
    const auto* sounds = level().soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_CUTSCENE_SOUNDS);
    co_await stage::until([=] {
        film->setVolume(sounds->resultGroupVolume());
        return film->closed();
    });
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
    // Both sets start from silence, so hearCutscene() raises its own groups while the level's stay
    // at 0.
    for (const auto* groups : {&cutsceneGroups, &levelGroups})
        for (const char* group : *groups) level().soundManager->getSoundGroup(group)->volume = 0;
    visible = true;
    over_ = false;
    signals.setState("state", "playing");
    stage::Owner showing(level().owner);
    bool gone = false;
    showing.play(film(), [&gone] { gone = true; });
    hearCutscene();
    auto uncovering = startTween(cover, fadeTime, {.alpha = 0, .style = ease::inOut});
    co_await first(stage::until([&] { return over_ || gone; }), buttonSkip_->pressed());

    // over_ means that film() waits in faded(), gone that its story has finished. With neither,
    // only the press can have ended the wait.
    skipped_ = !over_ && !gone;
    // After a press within the first 1.5 seconds the cover is still clearing, and that tween would
    // work against the fade to black.
    uncovering.stop();
    // A finished story leaves no picture to fade, so the cover is black in 0 seconds; otherwise
    // the film goes on beneath it for 1.5.
    const double time = gone ? 0 : fadeTime;
    hear(0, 0, time);
    co_await tweened(cover, time, {.alpha = 1, .style = ease::out});
    showing.end();
    visible = false;
    signals.setState("state", "complete");
}

stage::Story CutsceneBase::interlude() {
    // Checked here as well, since watched() would return at once and leave a pointless fade to
    // black and back.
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
    // Never true, so the story stays suspended with its locals until watched() ends its owner.
    return stage::until([] { return false; });
}

StillCutscene::StillCutscene(stage::Container* layer, const StillCutsceneData& data)
    : CutsceneBase(layer), sound_(data.sound), end_(data.end) {
    auto* background = layerContent->add(getImage(data.background, data.atlas));
    background->setWidth(stage::designWidth);
    background->setHeight(stage::designHeight);
    mc_ = layerContent->add(getGafMovieClip(data.clip));
    // Else it could start over during the fade that follows its last frame.
    mc_->loop = false;
}

stage::Story StillCutscene::film() {
    const SoundWhile music(playCutsceneMusic(sound_));
    mc_->playFrom(1);
    co_await frame(mc_, end_ ? end_ : mc_->totalFrames());
    co_await faded();
}

FilmCutscene::FilmCutscene(stage::Container* layer, std::string file) : CutsceneBase(layer), file_(std::move(file)) {
    layerContent->add(make<stage::Quad>(stage::designWidth, stage::designHeight, 0));
}

stage::Story FilmCutscene::film() {
    return filmPlayed(layerContent, file_);
}
