/*
 * Shows a thought with its sound and fades both out together.
 */
#include "game/level5/objects/speechbubble.h"

static constexpr double fadeTime = 0.4;

SpeechBubble::SpeechBubble(stage::Clip* clip, std::string sceneSound)
    : clip_(clip), sceneSound_(std::move(sceneSound)) {}

void SpeechBubble::show() {
    if (seen()) return;
    clip_->alpha = 1;
    sound_.emplace(playSceneSound(sceneSound_));
    level().owner.play(shown(clip_));
}

void SpeechBubble::fade() {
    if (!seen()) return;
    silence(*sound_, fadeTime);
    // The bubble counts as seen until the fade has ended, so show() does nothing during these 0.4
    // seconds.
    startTween(clip_, fadeTime, {.alpha = 0, .style = ease::out}, [this] {
        clip_->stop();
        clip_->visible = false;
    });
}
