#pragma once

#include "stage/clock.h"
#include "stage/display.h"

#include <deque>
#include <string>

/// Small glowing plants, all drawn as two objects. The light of a "passive" one rises and falls by itself, that of an
/// "active" one comes when the hero stands at its foot.
class NightPlants {
public:
    /// `folder` holds the pictures in the level's atlas, such as "night_plants/".
    explicit NightPlants(const std::string& folder = "");

    // For the level's layers; it shows, hides and fades them.
    stage::QuadBatch* const plants;
    stage::QuadBatch* const lights;

    /// The kinds are "plant1" to "plant5", and "night_light", a light without a plant.
    void add(std::string_view type, std::string_view kind, stage::Point at, double rotation = 0, double scaleX = 1,
             double scaleY = 1);

private:
    struct Kind;
    struct Plant {
        stage::Image* light;
        stage::Point lightAt;
        stage::Point foot;
        double scaleX, scaleY;
        double maxAlpha;
        double alpha = 0;
        double targetAlpha = 0;
        stage::TweenRef tween{};
    };
    stage::Image* picture(const std::string& name);
    stage::TweenRef fade(Plant& plant, double alpha);
    void pulse(Plant& plant, bool up);
    void watchHero(Plant& plant);
    void draw();

    static const Kind kinds[];
    const std::string folder_;
    std::deque<Plant> list_;
    std::map<std::string, stage::Image*> pictures_;
};
