/*
 * Ties a lift door to the hero's distance from the middle of its clip: it opens while he is near
 * and mayOpen() agrees, and closes once he isn't near. Listeners on the door's state fade the lamp
 * in and out with it.
 */
#include "game/level2/objects/doormodule.h"

#include "game/core/level.h"

// Frames 1 to 12 open the door and 13 to 30 shut it.
static constexpr int opened = 12, shut = 30;  // frames
static constexpr double reach = 200, lampTime = 0.5;
static constexpr stage::Point toInside{0, -20}, fromCorner{-27, -30};

// inside is reckoned from middle, so middle must stay declared before it in the class.
DoorModule::DoorModule(const std::string& name, stage::Clip* clip, stage::DisplayObject* lamp,
                       std::function<bool()> mayOpen)
    : UniDoor(clip, {1, opened, [=, this] { return heroIsNear() && mayOpen(); }, name + "_open"},
              {opened + 1, shut, [this] { return !heroIsNear(); }, name + "_close"}),
      middle{clip->x + clip->width() / 2, clip->y + clip->height() / 2},
      inside(middle + toInside),
      outside(stage::Point{clip->x + clip->width(), clip->y + clip->height()} + fromCorner) {
    lamp->alpha = 0;
    signals.addStateListener("state", "opening", [lamp] { startTween(lamp, lampTime, {.alpha = 1}); });
    signals.addStateListener("state", "closing", [lamp] { startTween(lamp, lampTime, {.alpha = 0}); });
}

bool DoorModule::heroIsNear() const {
    return level().heroDistance(middle) < reach;
}
