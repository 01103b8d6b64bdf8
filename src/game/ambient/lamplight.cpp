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

LampLight::LampLight(stage::Container* layer, stage::Point position, const LampLightData& data)
    : data_(data), imgLight_(layer->add(getImage(data.image, "texture_atlas"))) {
    imgLight_->pivotX = data.pivotX;
    imgLight_->setPosition(position);
    imgLight_->touchable = false;
    // Brightens what lies below.
    imgLight_->blend = stage::Blend::find("overlay");
    pulse(Util::randomRangeInt(0, 1) == 0);
}

void LampLight::pulse(bool up) {
    const double time = data_.time.random(), pause = data_.pause.random();
    const double scale = (up ? data_.large : data_.small).random();
    startTween(imgLight_, time, {.scaleX = scale, .scaleY = scale, .style = ease::out},
               [this, up, pause] { level().setTimer([this, up] { pulse(!up); }, pause * 1000); });
}
