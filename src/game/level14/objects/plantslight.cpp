/*
 * Lets spots of light fade in and out among fixed places, each in an endless story of its own. The
 * stories share free_, the places not in use: a light takes one before it appears and gives it
 * back when it's dark again, so that no two shine at the same place.
 */
#include "game/level14/objects/plantslight.h"

#include "engine/util.h"
#include "game/core/level.h"

using stage::Point;
using stage::Story;

static constexpr Point places[] = {
    {530, 742},  {547, 768},  {563, 728},  {588, 757},  {602, 736},  {619, 770},  {641, 744},  {640, 722},  {648, 763},
    {552, 745},  {536, 790},  {577, 792},  {633, 794},  {1386, 742}, {1400, 768}, {1412, 724}, {1424, 752}, {1437, 775},
    {1449, 735}, {1462, 760}, {1392, 792}, {1430, 796}, {1468, 788}, {298, 760},  {318, 800},  {334, 742}};
// Fewer than the 26 places, so there is always a free one to take.
static constexpr int lights = 10;
static constexpr double firstKind = 0.7;  // of all

PlantsLight::PlantsLight(stage::Container* layer) : free_(std::begin(places), std::end(places)) {
    for (int i = 0; i < lights; ++i) {
        const bool isFirst = Util::randomRangeNumber(0, 1) < firstKind;
        auto* light =
            layer->add(getImage(isFirst ? "scene_lab/plant_light_1" : "scene_lab/plant_light_2", "texture_atlas"));
        light->centrePivot();
        level().owner.play(glow(light, Util::randomRangeInt(0, 1)));
    }
}

Story PlantsLight::glow(stage::Image* light, bool shows) {
    const auto fade = [light](double alpha) {
        return tweened(light, Util::randomRangeNumber(2, 4), {.alpha = alpha, .style = ease::out});
    };
    light->alpha = shows;
    // A light that begins lit needs its place at once; a dark one takes it just before fading in.
    if (shows) light->setPosition(Util::takeAnyElement(free_));
    while (true) {
        co_await pause(0.5, 3);
        if (shows) {
            co_await fade(0);
            free_.push_back(light->position());
        } else {
            light->setPosition(Util::takeAnyElement(free_));
            co_await fade(1);
        }
        shows = !shows;
    }
}
