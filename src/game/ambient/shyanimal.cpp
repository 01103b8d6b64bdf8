/*
 * Checks the clip's frame and the public flag each frame: at ease it loops, once scared it plays
 * into hiding and stays there until calm.
 */
#include "game/ambient/shyanimal.h"

#include "game/core/words.h"

ShyAnimal::ShyAnimal(stage::Clip* clip, int easeEnd, int hidden) : clip_(clip), easeEnd_(easeEnd), hidden_(hidden) {
    everyFrame([this] { update(); });
}

void ShyAnimal::update() {
    const int frame = clip_->currentFrame();
    if (frame <= easeEnd_ && scared)
        clip_->playFrom(easeEnd_ + 1);
    else if (frame == easeEnd_)
        clip_->playFrom(1);
    else if (frame == hidden_)
        scared ? clip_->stop() : clip_->playFrom(hidden_ + 1);
}
