#pragma once

#include "stage/clip.h"

#include <string>
#include <vector>

/// Fish that jump out of a lake. Times in milliseconds.
struct LakeFishsData {
    std::string clip;
    stage::Point pivot;
    int mostDelay;                       ///< from a burst's beginning to a jump
    int delayStep;                       ///< least delay of the second jump; the third waits twice as long
    int minPause, maxPause;              ///< from burst to burst
    double farY, farScale;               ///< the size of the fish at this height ...
    double nearY;                        ///< ... grows to 1 at this one
    bool held;                           ///< and neither shrinks nor grows beyond
    int mirrorOdds;                      ///< one in so many jumps the other way
    bool sharesPoints;                   ///< several fish may jump at one point at once
    std::string sound;                   ///< of the scene
    std::vector<stage::Point> points{};  ///< none: the level gives them

    static const LakeFishsData level10, level11, level13_1;
};

class LakeFishs {
public:
    LakeFishs(stage::Container* layer, const LakeFishsData& data, const std::vector<stage::Point>& points = {});

private:
    struct Fish {
        stage::Clip* mc;
        int point = -1;  ///< -1: it waits
    };
    void nextFishsLoop();
    void showFish();

    const LakeFishsData data_;
    std::vector<stage::Point> points_;
    std::vector<Fish> fishs_;
};
