#pragma once

#include "game/level2_1/greenhouse_scene.h"
#include "stage/clip.h"
#include "stage/story.h"

class RelativeSound;

/// Goes up and down its row and hoes here and there, as long as it's switched on.
class RoboGardener : public stage::Container {
public:
    /// One that stands further back is smaller, darker and isn't heard.
    enum class Depth { front, back };
    RoboGardener(stage::Container* layer, const scene::Row& row, Depth depth);

    /// A robot that has just set its hoe finishes that before it stops.
    void setOn(bool on) { wanted_ = on; }
    bool isOn() const { return isOn_; }

private:
    stage::Story garden();
    stage::Story goTo(double spot);
    stage::Story hoe(double end);
    stage::Story obeySwitch();
    void approach(double spot, double speed);
    void face(double spot);
    bool setsHoe() const;
    void showAsleep(bool asleep);

    const scene::Row row_;
    stage::Clip *flame_, *body_;
    stage::Clip *asleep_, *snores_;  ///< in place of its body, and over it, while it's off
    RelativeSound* workSound_ = nullptr;
    bool wanted_ = true;  ///< by its switch
    bool isOn_ = true;
    bool isUp_ = true;  ///< it can move
};
