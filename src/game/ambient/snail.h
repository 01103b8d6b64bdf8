#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <string>

/// Where a snail crawls.
struct SnailData {
    stage::Point from, to;
    bool upsideDown = false;
    std::string clip = "gaf_bg2_snail";
};

/// Crawls to and fro along a wall, and hides in its shell while the hero is near.
class Snail {
public:
    Snail(stage::Container* layer, const SnailData& data);

private:
    stage::Story live();
    stage::Story crawlTo(stage::Point target);
    stage::Story turn(bool toRight);
    stage::Point nextTarget() const;
    bool scared() const;

    const SnailData data_;
    stage::Clip* const clip_;
    bool looksRight_ = false;
};
