#include "engine/assets.h"
#include "engine/audio/soundsdefinition.h"
#include "engine/util.h"
#include "game/core/level.h"

#include <algorithm>
#include <cmath>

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

/// Red, green or blue, which lies `shift` bits up.
template <int shift>
static stage::Property colorPart(stage::Image& image) {
    return {&image, [](const void* i) -> double { return static_cast<const stage::Image*>(i)->color >> shift & 0xFF; },
            [](void* i, double value) {
                std::uint32_t& color = static_cast<stage::Image*>(i)->color;
                color = (color & ~(0xFFU << shift)) | static_cast<std::uint32_t>(std::lround(value)) << shift;
            }};
}

stage::TweenRef tweenColor(stage::Image* image, double seconds, std::uint32_t color, stage::Ease style) {
    return level()
        .getOwner()
        .tween(seconds)
        .to(colorPart<16>(*image), color >> 16 & 0xFF)
        .to(colorPart<8>(*image), color >> 8 & 0xFF)
        .to(colorPart<0>(*image), color & 0xFF)
        .style(style);
}

SingleSound* playSound(const std::string& key, double delay) {
    return SingleSound::create(level().getSoundManager(), {.key = key, .group = GlobalParametrs::AUDIO_G_LEVEL_SOUNDS},
                               SoundPlayData{.delay = delay, .destroyAfter = true});
}

SingleSound* sceneSound(const std::string& sceneKey) {
    return level().sceneSounds()->createSound({.sceneKey = sceneKey, .group = GlobalParametrs::AUDIO_G_LEVEL_SOUNDS});
}

SingleSound* playSceneSound(const std::string& sceneKey) {
    auto* sound = sceneSound(sceneKey);
    sound->play({.destroyAfter = true});
    return sound;
}

void addDistortionTo(stage::DisplayObject* object, double strengthX, double strengthY, double speed) {
    if (sysSetting("distortionEnable", true))
        Util::addDistortionTo(level().getOwner(), *object, strengthX, strengthY, speed);
}

stage::Wait frame(stage::Clip* clip, int frame) {
    return stage::Wait([=](stage::Owner&, stage::Resume resume) { level().setOnGafMcFrame(clip, frame, resume); });
}

stage::Wait played(stage::Clip* clip, int from, int to) {
    const int last = to ? std::min(to, clip->totalFrames()) : clip->totalFrames();
    return stage::Wait([=](stage::Owner& owner, stage::Resume resume) {
        clip->playFrom(from);
        owner.everyTickUntil([=, alive = clip->alive()] {
            const bool here = *alive && clip->playing() && clip->currentFrame() >= from;
            if (here && clip->currentFrame() < last) return false;
            if (here && clip->currentFrame() == last) clip->stop();
            resume();
            return true;
        });
    });
}

stage::Story shown(stage::Clip* clip, int from) {
    clip->visible = true;
    co_await played(clip, from);
    clip->visible = false;
}

void silence(SingleSound* sound, double seconds) {
    level().getOwner().tween(seconds).to(sound->volume, 0).style(ease::out).then([sound] { sound->stop(); });
}
