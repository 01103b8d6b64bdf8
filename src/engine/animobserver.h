#pragma once

#include "stage/clip.h"
#include "stage/owner.h"

#include <deque>
#include <functional>
#include <memory>

enum class OnFrame {
    once,
    always  ///< in every update that finds the clip there
};

/// Calls back when clips show certain frames. A clip that's gone isn't observed any more.
class AnimObserver {
public:
    explicit AnimObserver(const stage::Owner& owner) : alive_(owner.alive()) {}

    /// Calls f when the clip shows the frame.
    void setOnGafMcFrame(stage::Clip* clip, int frame, std::function<void()> f, OnFrame when = OnFrame::once);
    /// Once a frame, after all else that moves clips. Listeners added meanwhile have their turn too.
    void update();

private:
    struct FrameListener {
        stage::Clip* clip;  ///< null: ended
        std::shared_ptr<const bool> alive;
        int frame;
        std::function<void()> f;
        bool loop;
    };
    std::deque<FrameListener> listeners_;  // stays in place while a listener adds another
    std::shared_ptr<const bool> alive_;    ///< of the owner
};
