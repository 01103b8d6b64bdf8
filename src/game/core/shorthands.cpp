#include "engine/assets.h"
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

stage::Wait frame(stage::Clip* clip, int frame) {
    return stage::Wait([=](stage::Owner&, stage::Resume resume) { level().setOnGafMcFrame(clip, frame, resume); });
}

stage::Wait played(stage::Clip* clip) {
    return stage::Wait([=](stage::Owner&, stage::Resume resume) {
        clip->playFrom(1);
        level().setOnGafMcFrame(clip, clip->totalFrames(), resume);
    });
}
