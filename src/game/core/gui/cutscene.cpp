#include "game/core/gui/cutscene.h"

#include "engine/audio/soundmanager.h"
#include "game/core/gui/buttonskip.h"
#include "game/core/level.h"

#include <utility>

static constexpr double fadeTime = 1.5;
static constexpr const char* soundGroups[] = {GlobalParametrs::AUDIO_G_CUTSCENE_MUSIC,
                                              GlobalParametrs::AUDIO_G_CUTSCENE_SOUNDS};

static double& groupVolume(const char* group) {
    return level().soundManager->getSoundGroup(group)->volume;
}

static void fadeSounds(double volume) {
    for (const char* group : soundGroups) level().owner.tween(fadeTime).to(groupVolume(group), volume).style(ease::out);
}

CutsceneBase::CutsceneBase(stage::Container* layer)
    : layerContent(add(make<stage::Container>())), layerGui(add(make<stage::Container>())) {
    layer->add(this);
    visible = false;
    signals.setState("state", "none");
    buttonSkip_ = layerGui->add(make<ButtonSkip>([this] {
        skip();
        buttonSkip_->hide();
    }));
}

void CutsceneBase::play(std::function<void()> then) {
    playCallback_ = std::move(then);
    for (const char* group : soundGroups) groupVolume(group) = 0;
    fadeSounds(1);
    visible = true;
    signals.setState("state", "playing");
}

stage::Wait CutsceneBase::watched() {
    return stage::Wait([this](stage::Owner&, stage::Resume resume) { play(resume); });
}

void CutsceneBase::skip() {
    if (signals.getState("state") == "playing" && !std::exchange(isHide_, true)) hide();
}

void CutsceneBase::hide() {
    layerGui->touchable = false;
    fadeSounds(0);
    startTween(level().screenBlackOver, fadeTime, {.alpha = 1, .style = ease::out}, [this] { playComplete(); });
}

void CutsceneBase::playComplete() {
    visible = false;
    signals.setState("state", "complete");
    if (playCallback_) playCallback_();
}
