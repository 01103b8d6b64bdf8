#pragma once

#include "game/core/level.h"

#include <cstdint>
#include <vector>

/// A flask over its flame: the liquid's colour, the bubbles in it.
class FlaskResult : public stage::Container {
public:
    /// 1 to 3, from the left.
    explicit FlaskResult(int shape);

    std::uint32_t color() const { return color_; }
    void switchColor(std::uint32_t color);
    void light();
    void putOut();
    /// Shows how it freezes and thaws.
    stage::Story cool();
    /// Cold, white and without a flame, at once.
    void reset();

    double bubblesPower = 0;  ///< 0 to 1

private:
    void update();
    void emitBubble();
    void playBubble();
    void clearBubbles();

    stage::Image* water_;
    stage::Clip *body_, *fire_;
    std::vector<stage::Clip*> bubbles_;
    std::vector<SingleSound*> sounds_;
    std::uint32_t color_ = 0xFFFFFF;
    stage::TweenRef colorTween_, fireTween_;
    bool burns_ = false;
    int frames_ = 0;  ///< since it began to bubble
};
