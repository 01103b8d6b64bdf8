/*
 * Sends an animal across the screen again and again. The constructor builds it hidden and calls
 * wait, whose timer calls fly; the end of the flight hides it and calls wait again, so flights
 * never overlap. The container carries the path and the clip inside it the bobbing, so neither
 * motion overwrites the other. stop breaks the circle through isPlay_.
 */
#include "game/ambient/flyinganimal.h"

#include "engine/util.h"
#include "game/core/level.h"

#include <cmath>

static constexpr double nearBorder = -100;
// A full bob takes about 126 calls, 2π / 0.05.
static constexpr double bobStep = 0.05;  // radians a frame

using Data = FlyingAnimalData;
static constexpr stage::Point middle{275, 200};

// Reads as 500 pixels a second, heights 400 to 800, a climb or fall of 150 to 300, pauses of 7 to
// 13 seconds and a right end at 2120. Values left out keep the defaults of the struct.
const Data Data::level9Dragonfly{"gaf_layer2_dragonfly_fly", middle, 500, 400, 800, 150, 300, 7000, 13000, 2120};
const Data Data::level9DragonflyOver{"gaf_layer1_dragonfly_fly", middle, 500, 800, 950, 150, 300, 10000, 16000, 2120};
const Data Data::level9_1Dragonfly1{"gaf_layer2_dragonfly_fly", middle, 500, 400, 800, 150, 300, 9000, 15000, 2120};
const Data Data::level9_1Dragonfly2{"gaf_layer2_dragonfly_fly", middle, 500, 400, 800, 150, 300, 5000, 10000, 2120};
const Data Data::level9_1Bird{"gaf_bird1", middle, 600, 100, 400, 150, 300, 20000, 35000, 2120};
const Data Data::level9_1DragonflyOver{"gaf_layer1_dragonfly_fly", middle, 500, 800, 950, 150, 300, 12000, 18000, 2120};
const Data Data::level9_1Firefly1{"gaf_firefly_fly", middle, 300, 400, 800, 150, 300, 4000, 10000, 2120};
const Data Data::level9_1Firefly2{"gaf_firefly_fly", middle, 300, 400, 800, 150, 300, 6000, 12000, 2120};
const Data Data::level10Bird{"gaf_scene_coast_bird_1", {280, 200}, 600, 200, 600, 150, 300, 8000, 15000};
const Data Data::level10Dragonfly{"gaf_scene_coast_dragonfly", {275, 205}, 500, 500, 1000, 150, 300, 10000, 30000};
const Data Data::level10DragonflyOver{
    "gaf_scene_coast_dragonfly_layer_over", {275, 205}, 500, 850, 1000, 150, 300, 16000, 30000};
const Data Data::level11Bird{"gaf_layer2_bird_fly", {280, 210}, 600, 200, 600, 150, 300, 3000, 8000};
// The last two are a gentler bob of 20 and up to 50 extra speed, so each group swims at 150 to
// 200.
const Data Data::level14_1FishGroup{"gaf_aqua_fish_group", middle, 150, 100, 500, 80, 150, 15000, 20000, 2020, 20, 50};
const Data Data::level14_1Fish{"gaf_aqua_fish", middle, 150, 100, 500, 80, 150, 20000, 30000, 2020, 20, 50};

// The speed is drawn once and kept for all flights. container_ must stay declared before mc_,
// which is added to it here.
FlyingAnimalBg::FlyingAnimalBg(stage::Container* layer, const FlyingAnimalData& data)
    : data_(data),
      speed_(data.speed + Util::randomRangeNumber(0, data.mostExtraSpeed)),
      container_(layer->add(make<stage::Container>())),
      mc_(container_->add(getGafMovieClip(data.clip))) {
    container_->visible = false;
    container_->touchable = false;
    mc_->setPivot(data.pivot.x, data.pivot.y);
    level().addForUpdate([this] { bob(); });
    wait();
}

void FlyingAnimalBg::stop() {
    isPlay_ = false;
    tween_.stop();
    mc_->stop();
    container_->visible = false;
}

void FlyingAnimalBg::bob() {
    floatX_ += bobStep;
    mc_->y = std::sin(floatX_) * data_.sinShift;
}

void FlyingAnimalBg::wait() {
    level().setTimer([this] { fly(); }, Util::randomRangeInt(data_.minDelay, data_.maxDelay));
}

void FlyingAnimalBg::fly() {
    // A timer set by wait may still run out after stop.
    if (!isPlay_) return;
    const bool fromLeft = Util::randomRangeInt(0, 1) == 0;
    // For level10Bird, with heights 200 to 600 and a least shift of 150, the start lies between
    // 350 and 450. From 400 a climb of 300 would reach 100, and the clamp below holds it at 200.
    const int startY = Util::randomRangeInt(data_.minY + data_.minShift, data_.maxY - data_.minShift);
    int endY = startY + Util::randomRangeInt(data_.minShift, data_.maxShift) * (Util::randomRangeInt(0, 1) ? -1 : 1);
    endY = std::max(std::min(endY, data_.maxY), data_.minY);
    const stage::Point start{fromLeft ? nearBorder : data_.farBorder, static_cast<double>(startY)};
    const stage::Point end{fromLeft ? data_.farBorder : nearBorder, static_cast<double>(endY)};

    container_->setPosition(start);
    // Mirrors the clip for the way back to the left.
    container_->scaleX = fromLeft ? 1 : -1;
    container_->visible = true;
    mc_->playFrom(1);
    // Dividing by the distance covered keeps the speed equal on steep and flat ways: 2120 pixels
    // at 600 take about 3.5 seconds.
    tween_ = startTween(container_, distance(start, end) / speed_, {.x = end.x, .y = end.y}, [this] {
        mc_->stop();
        container_->visible = false;
        wait();
    });
}
