/*
 * Polls the observed clips from update() and calls each listener whose clip stands on its frame.
 */
#include "engine/animobserver.h"

#include <utility>

void AnimObserver::setOnGafMcFrame(stage::Clip* clip, int frame, std::function<void()> f, OnFrame when) {
    listeners_.push_back({clip, clip->alive(), frame, std::move(f), when == OnFrame::always});
}

void AnimObserver::update() {
    for (std::size_t i = 0; i < listeners_.size() && *alive_; ++i) {
        FrameListener& listener = listeners_[i];
        if (!*listener.alive) listener.clip = nullptr;
        if (!listener.clip || listener.clip->currentFrame() != listener.frame) continue;
        // Cleared before the call but erased only after the loop, so indices hold while f adds
        // listeners.
        if (!listener.loop) listener.clip = nullptr;
        listener.f();
    }
    std::erase_if(listeners_, [](const FrameListener& listener) { return !listener.clip; });
}
