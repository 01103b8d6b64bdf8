/*
 * Draws plants and their lights as two batches, from images shared by all entries that use the
 * same picture. add puts a plant into its batch once and keeps its light as a record; the frame
 * callback rebuilds the lights from these records while they're shown. Alphas change apart from
 * the drawing, through pulse or watchHero, which both go through fade. Tweens and callbacks hold
 * references to the records, so list_ is a deque: appending to it leaves them valid.
 */
#include "game/ambient/nightplants.h"

#include "engine/util.h"
#include "game/core/level.h"

#include <cmath>

using stage::Point;

static constexpr double fullAlpha = 0.99;
static constexpr double nightLightAlpha = 0.3;
static constexpr double heroNear = 100;
static constexpr Point foot{50, 62};  // of "plant5"

struct NightPlants::Kind {
    std::string_view name;
    const char* plant;  ///< picture, "" for none
    Point plantAt;      ///< its middle, from the place of the whole
    const char* light;
    Point lightAt;
};
const NightPlants::Kind NightPlants::kinds[] = {
    {"plant1", "night_plant_1", {47, 38}, "night_plant_1_2_3_light", {47, 6}},
    {"plant2", "night_plant_2", {41, 44}, "night_plant_1_2_3_light", {32, 21}},
    {"plant3", "night_plant_3", {44, 46}, "night_plant_1_2_3_light", {43, 29}},
    {"plant4", "night_plant_4", {50, 52}, "night_plant_4_light", {51, 53}},
    {"plant5", "night_plant_5", {45, 51}, "night_plant_5_light", {39, 36}},
    {"night_light", "", {6, 6}, "night_light", {6, 6}},
};

NightPlants::NightPlants(const std::string& folder)
    : plants(make<stage::QuadBatch>()), lights(make<stage::QuadBatch>()), folder_(folder) {
    plants->touchable = lights->touchable = false;
    level().addForUpdate([this] {
        if (lights->shown()) draw();
    });
}

// Loads an image on first use, when operator[] has put in a null. Later callers get the same image
// with the last one's place and scale still on it, so they must set their own.
stage::Image* NightPlants::picture(const std::string& name) {
    stage::Image*& image = pictures_[name];
    if (!image) {
        image = getImage(folder_ + name, "texture_atlas");
        image->centrePivot();
    }
    return image;
}

void NightPlants::add(std::string_view type, std::string_view kindName, Point at, double rotation, double scaleX,
                      double scaleY) {
    // kindName must be one of the names in kinds, as the entry found is used directly.
    const Kind& kind = *std::ranges::find(kinds, kindName, &Kind::name);
    const bool hasPlant = *kind.plant;
    if (!hasPlant) scaleX = scaleY = Util::randomRangeNumber(0.4, 1);
    if (hasPlant) {
        stage::Image& image = *picture(kind.plant);
        image.setPosition(at + kind.plantAt);
        image.setScale(scaleX, scaleY);
        image.rotation = rotation;
        plants->add(image);
    }
    // The light turns with the plant about the plant's middle. rotation is in radians, this helper
    // takes degrees.
    const Point light = Util::rotatePointDeg(kind.lightAt, kind.plantAt, -rotation * Util::TO_DEGREES);
    Plant& plant = list_.emplace_back(
        Plant{picture(kind.light), at + light, at + foot, scaleX, scaleY, hasPlant ? fullAlpha : nightLightAlpha});
    if (type == "active") {
        level().addForUpdate([this, &plant] { watchHero(plant); });
    } else {
        // Random alpha and direction at the start keep the passive lights out of step with each
        // other.
        plant.alpha = Util::randomRangeNumber(0, plant.maxAlpha * 0.9);
        pulse(plant, Util::randomRangeInt(0, 1) == 0);
    }
}

stage::TweenRef NightPlants::fade(Plant& plant, double alpha) {
    // The time follows from the way left: 0.99 down to 0 at 0.3 a second takes 3.3 seconds. The
    // old tween is stopped first, or two would write the same alpha.
    const double speed = Util::randomRangeInt(1, 4) / 10.0;  // a second
    plant.tween.stop();
    plant.tween = level().owner.tween(std::abs(plant.alpha - alpha) / speed);
    return plant.tween.to(plant.alpha, alpha).style(ease::out);
}

void NightPlants::pulse(Plant& plant, bool up) {
    fade(plant, up ? plant.maxAlpha : 0).then([this, &plant, up] {
        level().setTimer([this, &plant, up] { pulse(plant, !up); }, Util::randomRangeInt(1000, 2000));
    });
}

void NightPlants::watchHero(Plant& plant) {
    const double alpha = level().heroDistance(plant.foot) <= heroNear ? fullAlpha : 0;
    // Compares the target and not the present alpha, which differs from it all through a fade;
    // else the fade would start anew in each frame.
    if (alpha == plant.targetAlpha) return;
    plant.targetAlpha = alpha;
    fade(plant, alpha);
}

void NightPlants::draw() {
    lights->clear();
    for (const Plant& plant : list_) {
        plant.light->setPosition(plant.lightAt);
        plant.light->setScale(plant.scaleX, plant.scaleY);
        lights->add(*plant.light, plant.alpha);
    }
}
