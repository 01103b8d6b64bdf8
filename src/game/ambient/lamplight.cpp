/*
 * Tweens an image between a random small and a random large scale for ever. pulse starts one
 * tween, whose end sets a timer that calls pulse for the other direction, so the chain keeps
 * itself going. Its callbacks hold `this`, so the light must keep its address.
 */
#include "game/ambient/lamplight.h"

#include "engine/util.h"
#include "game/core/level.h"
#include "stage/painter.h"

const LampLightData LampLightData::level4_2Blue{"lamp_light_blue", 305};
const LampLightData LampLightData::level4_2Yellow{"lamp_light_yellow", 305};
const LampLightData LampLightData::level6{"light", 305};

double LampLightData::Range::random() const {
    return Util::randomRangeNumber(least, most);
}

LampLightData LampLightData::breathing(const std::string& image, double scale, double shift) {
    return {.image = image,
            .pivotX = 0,
            .small = {scale * (1 - shift), scale * (1 - shift / 2)},
            .large = {scale * (1 + shift / 2), scale * (1 + shift)},
            .time = {1, 5},
            .pause = {0, 0},
            .style = ease::inOut,
            .centred = true};
}

LampLight::LampLight(stage::Container* layer, stage::Point position, const LampLightData& data)
    : image(layer->add(getImage(data.image, "texture_atlas"))), data_(data) {
    data.centred ? image->centrePivot() : void(image->pivotX = data.pivotX);
    image->setPosition(position);
    image->touchable = false;
    // Brightens what lies below.
    image->blend = stage::Blend::find("overlay");
    pulse(Util::randomRangeInt(0, 1) == 0);
}

void LampLight::pulse(bool up) {
    const double time = data_.time.random(), pause = data_.pause.random();
    const double scale = (up ? data_.large : data_.small).random();
    // The tween takes seconds, the timer milliseconds, hence the factor for the pause.
    startTween(image, time, {.scaleX = scale, .scaleY = scale, .style = data_.style},
               [this, up, pause] { level().setTimer([this, up] { pulse(!up); }, pause * 1000); });
}
