#pragma once

#include "game/core/gui/popup.h"
#include "stage/clip.h"

#include <functional>

/// Lets the player skip what he sees; in the bottom right corner of the screen.
class ButtonSkip : public PopUp {
public:
    /// Without a layer it lies over the scene.
    explicit ButtonSkip(stage::Container* layer = nullptr);

    /// The button comes and can be pressed, until setShown(false) or the end of the wait.
    stage::Wait pressed();

    /// Plays an opening that the player may skip:
    ///
    ///     skip = make<ButtonSkip>();
    ///     co_await skip->over(opening(), [this] { clip("gate")->stopAt(100); });
    ///
    /// After a press the screen and the game's sounds fade while the opening goes on. In the dark it's ended, `setEnd`
    /// puts the scene as the opening would have left it, and all comes back. An opening that can't be skipped any more
    /// calls skip->setShown(false).
    stage::Story over(stage::Story opening, std::function<void()> setEnd);

private:
    void hover(bool over);

    stage::Clip* mc_;
    std::optional<stage::Resume> pressed_;
};
