/*
 * Spreads pictures over a band and drifts them across the screen, one step a frame. One that has
 * left on the far side is hidden, and a timer later puts it beyond the opposite edge with a new
 * height and speed. update skips hidden pictures, so that a picture has just one timer pending.
 * The callbacks hold `this` and references into fogs_, so neither may move.
 */
#include "game/ambient/levelfog.h"

#include "engine/util.h"
#include "game/core/level.h"

#include <cmath>

static constexpr double minSpread = 0.8, maxSpread = 1.2;  // of the pictures at first
static constexpr int longestPause = 1500;                  // milliseconds between two crossings
static constexpr double opaqueX = 1200, fadeLength = 500;

static const std::vector<std::string> level5Images{"scene_left/layer_over_fog1", "scene_left/layer_over_fog2",
                                                   "scene_left/layer_over_fog3"};
static const std::vector<std::string> level9_2Images{"fog_1", "fog_1_small", "fog_2", "fog_2_small", "fog_3_small"};
static const std::vector<std::string> level10Images{"scene_coast/cloud1", "scene_coast/cloud2", "scene_coast/cloud3"};
static const std::vector<std::string> level12Images{"fog1", "fog2"};

using Data = LevelFogData;
const Data Data::level5Far{level5Images, 3, -400, 2520, true, 650, 650, 0.23, 0.43, 1, false, 100};
const Data Data::level5Near{level5Images, 3, -400, 2520, true, 1100, 1100, 0.35, 0.65, 1, false, 100};
const Data Data::level9_2Front{level9_2Images, 5, -200, 2120, true, 1000, 1100, 0.4, 0.8, 4};
const Data Data::level9_2Back{level9_2Images, 5, -200, 2120, false, 800, 900, 0.1, 0.3, 4};
const Data Data::level10{level10Images, 4, -200, 2120, false, 150, 200, 0.2, 0.3};
const Data Data::level12Far{level12Images, 5, -400, 2320, true, 700, 900, 0.4, 0.8, 1, true};
const Data Data::level12Near{level12Images, 5, -400, 2320, true, 900, 1100, 0.5, 1, 1, true};

LevelFog::LevelFog(stage::Container* layer, const LevelFogData& data) : data_(data) {
    // The even spacing, varied by the spread below: level10 has 2320 / 4 = 580, so its gaps run
    // from about 464 to 696.
    const double step = (data.to - data.from) / data.count;
    double x = data.from;
    for (int i = 0; i < data.count; ++i) {
        stage::Image* img = layer->add(getImage(Util::rendomElement(data.images), "texture_atlas"));
        img->centrePivot();
        img->setScale(data.scale);
        img->touchable = false;
        img->x = x;
        // fogs_ may reallocate while it grows, so this reference is used at once. Timers take
        // theirs in update, when the size is fixed.
        draw(fogs_.emplace_back(img));
        x = std::trunc(x + step * Util::randomRangeNumber(minSpread, maxSpread));
    }
    level().addForUpdate([this] { update(); });
}

void LevelFog::draw(Fog& fog) const {
    fog.img->y = Util::randomRangeNumber(data_.minY, data_.maxY);
    fog.speed = Util::randomRangeNumber(data_.minSpeed, data_.maxSpeed) * (data_.left ? -1 : 1);
}

void LevelFog::update() {
    for (Fog& fog : fogs_) {
        if (!fog.img->visible) continue;
        stage::Image& img = *fog.img;
        img.x += fog.speed;
        const double half = img.width() / 2;
        // The pivot is the middle, so a picture is out of sight only half a width past the edge.
        // scrolls moves the right border outward, as a layer shifted left by 100 shows 100 more
        // there.
        if (data_.left ? img.x <= -half : img.x >= stage::designWidth + data_.scrolls + half) {
            img.visible = false;
            level().setTimer([this, &fog] { comeAgain(fog); }, Util::randomRangeInt(0, longestPause));
        }
        // Full from x = 1200 on, 0.5 at 950, and nothing from 700 down, though the picture still
        // drifts on to the edge.
        if (data_.fades) img.alpha = std::clamp(1 - (opaqueX - img.x) / fadeLength, 0.0, 1.0);
    }
}

void LevelFog::comeAgain(Fog& fog) const {
    const double half = fog.img->width() / 2;
    fog.img->visible = true;
    fog.img->x = data_.left ? stage::designWidth + data_.scrolls + half : -half;
    draw(fog);
}
