/*
 * Shows a clip with its sound and fades both out. The clip's visibility is the only state, so
 * show() does nothing until a fade has quite ended.
 */
#include "game/core/gui/speechbubble.h"

SpeechBubble::SpeechBubble(stage::Clip* clip, std::string sceneSound)
    : clip_(clip), sceneSound_(std::move(sceneSound)) {}

stage::Story SpeechBubble::show() {
    if (seen()) co_return;
    clip_->alpha = 1;
    if (!sceneSound_.empty()) sound_.emplace(playSceneSound(sceneSound_));
    co_await shown(clip_);
}

void SpeechBubble::fade(double seconds) {
    if (!seen()) return;
    if (sound_) silence(*sound_, seconds);
    startTween(clip_, seconds, {.alpha = 0, .style = ease::out}, [this] {
        clip_->stop();
        clip_->visible = false;
    });
}
