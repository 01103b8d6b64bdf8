#pragma once

#include "game/core/level.h"

#include <optional>

/// What somebody thinks: a clip with its sound, which plays once at a time.
class SpeechBubble {
public:
    SpeechBubble(stage::Clip* clip, std::string sceneSound);

    void show();
    void fade();
    bool seen() const { return clip_->visible; }

private:
    stage::Clip* const clip_;
    const std::string sceneSound_;
    std::optional<PlayedSound> sound_;
};
