#pragma once

#include "stage/clip.h"

#include <string>

/// An animal that crosses the screen now and then. Ranges include both ends.
struct FlyingAnimalData {
    std::string clip;
    stage::Point pivot;
    double speed;               ///< pixels a second
    int minY, maxY;             ///< where it flies
    int minShift, maxShift;     ///< how far it climbs or sinks on its way
    int minDelay, maxDelay;     ///< milliseconds between two flights
    double farBorder = 2020;    ///< x at the right end of its way
    double sinShift = 50;       ///< how far it bobs up and down
    double mostExtraSpeed = 0;  ///< a part of it, by chance, belongs to each animal

    static const FlyingAnimalData level9Dragonfly, level9DragonflyOver;
    static const FlyingAnimalData level9_1Dragonfly1, level9_1Dragonfly2, level9_1Bird, level9_1DragonflyOver;
    static const FlyingAnimalData level9_1Firefly1, level9_1Firefly2;  ///< at night
    static const FlyingAnimalData level10Bird, level10Dragonfly, level10DragonflyOver;
    static const FlyingAnimalData level11Bird;
    static const FlyingAnimalData level14_1FishGroup, level14_1Fish;  ///< in the aquarium
};

/// Made by the running level: make<FlyingAnimalBg>(layer, FlyingAnimalData::level10Bird).
class FlyingAnimalBg {
public:
    FlyingAnimalBg(stage::Container* layer, const FlyingAnimalData& data);

    /// It goes at once and doesn't come back.
    void stop();

private:
    void wait();
    void fly();
    void bob();

    const FlyingAnimalData data_;
    const double speed_;
    stage::Container* container_;
    stage::Clip* mc_;
    stage::TweenRef tween_;
    double floatX_ = 0;
    bool isPlay_ = true;
};
