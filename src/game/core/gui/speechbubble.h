#pragma once

#include "game/core/words.h"

#include <optional>
#include <string>

/// What somebody says or thinks, and can leave off: a clip with its sound, if it has one. One that always plays to its
/// end needs just thought(clip, sound); what the hero thinks goes with him by keepBesideHero().
class SpeechBubble {
public:
    explicit SpeechBubble(stage::Clip* clip, std::string sceneSound = "");

    /// Until it's over, unless it's seen already.
    stage::Story show();
    void fade(double seconds = 0.4);
    bool seen() const { return clip_->visible; }

private:
    stage::Clip* const clip_;
    const std::string sceneSound_;
    std::optional<PlayedSound> sound_;
};
