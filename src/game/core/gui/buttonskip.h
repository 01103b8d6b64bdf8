#pragma once

#include "stage/clip.h"

#include <functional>

/// Lets the player skip what he sees; in the bottom right corner of the screen.
class ButtonSkip : public stage::Container {
public:
    /// The button is there at once; whoever makes it hidden sets its alpha to 0 and calls show().
    explicit ButtonSkip(std::function<void()> clickCallback = nullptr);

    /// Without a callback the present one stays.
    void show(std::function<void()> clickCallback = nullptr);
    void hide();

private:
    void hover(bool over);

    std::function<void()> clickCallback_;
    stage::Clip* mc_;
    stage::TweenRef tween_;
};
