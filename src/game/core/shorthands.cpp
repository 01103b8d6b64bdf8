#include "engine/assets.h"
#include "engine/audio/soundsdefinition.h"
#include "engine/util.h"
#include "game/core/level.h"

static IBasicLevel& level() {
    return *GlobalParametrs::level;
}

stage::Clip* getGafMovieClip(const std::string& key) {
    return level().getAssetsManager().getGafMovieClip(key);
}

stage::Image* getImage(const std::string& key, const std::string& atlasKey) {
    return level().getAssetsManager().getImage(key, atlasKey);
}

stage::TweenRef startTween(stage::DisplayObject* object, double seconds, const stage::TweenParams& params,
                           std::function<void()> then) {
    return level().getOwner().tween(*object, seconds, params, std::move(then));
}

SingleSound* playSound(const std::string& key, double delay) {
    return SingleSound::create(level().getSoundManager(), {.key = key, .group = GlobalParametrs::AUDIO_G_LEVEL_SOUNDS},
                               SoundPlayData{.delay = delay, .destroyAfter = true});
}

SingleSound* playSceneSound(const std::string& sceneKey) {
    return level().sceneSounds()->createSound({.sceneKey = sceneKey,
                                               .group = GlobalParametrs::AUDIO_G_LEVEL_SOUNDS,
                                               .play = SoundPlayData{.destroyAfter = true}});
}

void addDistortionTo(stage::DisplayObject* object, double strengthX, double strengthY, double speed) {
    if (sysSetting("distortionEnable", true))
        Util::addDistortionTo(level().getOwner(), *object, strengthX, strengthY, speed);
}

stage::Wait frame(stage::Clip* clip, int frame) {
    return stage::Wait([=](stage::Owner&, stage::Resume resume) { level().setOnGafMcFrame(clip, frame, resume); });
}

stage::Wait played(stage::Clip* clip) {
    return stage::Wait([=](stage::Owner&, stage::Resume resume) {
        clip->playFrom(1);
        level().setOnGafMcFrame(clip, clip->totalFrames(), resume);
    });
}

stage::Wait played(stage::Clip* clip, int first, int last) {
    return stage::Wait([=](stage::Owner&, stage::Resume resume) {
        clip->playFrom(first);
        level().setOnGafMcFrame(clip, last, [=] {
            clip->stop();
            resume();
        });
    });
}
