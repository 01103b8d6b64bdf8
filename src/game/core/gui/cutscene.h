#pragma once

#include "connect/signals.h"
#include "stage/display.h"

#include <functional>

class ButtonSkip;

/// The frame of a film that plays over the level. A film's class puts it into layerContent, starts it in play() after
/// the base, calls skip() at its end too, and frees it in playComplete() before the base.
class CutsceneBase : public stage::Container {
public:
    explicit CutsceneBase(stage::Container* layer);

    /// State "state": "none", "playing" or "complete".
    SignalsManager signals;

    /// `then` is called when the film has ended or was skipped and the screen is black.
    virtual void play(std::function<void()> then = nullptr);
    /// Ends the film, once.
    void skip();

protected:
    /// Fades it out behind the level's black cover.
    virtual void hide();
    virtual void playComplete();

    stage::Container* layerContent;
    stage::Container* layerGui;

private:
    ButtonSkip* buttonSkip_;
    std::function<void()> playCallback_;
    bool isHide_ = false;
};
