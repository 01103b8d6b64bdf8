#pragma once

#include "connect/signals.h"
#include "stage/clip.h"
#include "stage/story.h"

struct LoadSegment;

/// The loading screen: first loads what it needs for itself and the music, then everything else, and goes.
class Preloader {
public:
    explicit Preloader(stage::Container* layer);

    /// "music_loaded": music and scene sounds are in. "loading_complete": all is in and the screen is black.
    /// "loading_failed" with the path of a file without which the level can't be played; nothing follows it.
    SignalsManager signals;

    LoadSegment* const loadSegmentPreload;
    LoadSegment* const loadSegmentMain;

    void load();

private:
    stage::Story run();
    bool complete();
    void addSaveIcon();
    void addLevelDots();
    stage::Story blink(stage::Image* saveIcon);

    stage::Container* layer_;
    stage::Container* content_;
    stage::Quad* blackOver_;
};
