/*
 * Asks lifted() each frame and starts a fade only when the answer changes, stopping the old one
 * midway if need be.
 */
#include "game/ambient/veil.h"

#include "game/core/words.h"

Veil::Veil(stage::DisplayObject* cloth, std::function<bool()> lifted) : cloth_(cloth) {
    everyFrame([this, lifted = std::move(lifted)] {
        if (lifted_ == lifted()) return;
        lifted_ = !lifted_;
        tween_.stop();
        tween_ = startTween(cloth_, time, {.alpha = lifted_ ? 0.0 : 1.0, .style = ease::out});
    });
}
