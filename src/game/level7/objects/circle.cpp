/*
 * Turns one ring of the lock frame by frame and lights its lamp by the rules in `ringlock`.
 * `update` adds the current speed to the angle unless the ring is locked; the other methods change
 * that speed by tweens or hold the ring still.
 */
#include "game/level7/objects/circle.h"

#include "engine/util.h"
#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/level7/objects/ringlock.h"

static constexpr double lampInset = 12, lampX = 3;
static constexpr double startMin = 60, startMax = 300;  // degrees
static constexpr double lockSpeed = 45;                 // degrees a second
static constexpr double spin = 5, spinTime = 1.2;
static constexpr double burstMin = 5, burstMax = 8, burstTime = 3;

Circle::Circle(int ring) : Circle(ring, getImage("circle" + std::to_string(ring + 1), "texture_atlas")) {}

Circle::Circle(int ring, stage::Image* picture)
    : lampY(picture->width() / 2 - lampInset),
      normalSpeed_(ringlock::speed(ring)),
      lamp_(getImage("lamp_light_blue", "texture_atlas")) {
    name = "ring_" + std::to_string(ring + 1);
    put(this, picture);
    put(this, lamp_, {lampX, lampY});
    // From 60 to 300 degrees, so no ring starts within the 10 degrees where it could be locked.
    rotation = Util::randomRangeNumber(startMin, startMax) * Util::TO_RADIANS;
    level().addForUpdate([this] { update(); });
}

double Circle::degrees() const {
    // Folded to -180 up to 180, so 300 becomes -60 and the size tells the distance from rest.
    return std::remainder(rotation * Util::TO_DEGREES, 360);
}

bool Circle::isInPosition() const {
    return ringlock::nearness(degrees()) > 0;
}

void Circle::update() {
    if (!locked_) rotation = std::remainder(rotation + speed_, Util::PI_2);
    lamp_->alpha = bursts_ ? 1 : ringlock::light(degrees(), speed_ * Util::TO_DEGREES);
}

void Circle::lock() {
    locked_ = true;
    // The time follows from the angle left: 9 degrees take 0.2 seconds. `locked_` is set first, or
    // `update` would turn the ring against the tween.
    startTween(this, std::abs(degrees()) / lockSpeed, {.rotation = 0, .style = ease::out});
}

void Circle::unlock() {
    locked_ = false;
    speed_ = normalSpeed_ * spin;
    level().owner.tween(spinTime).to(speed_, normalSpeed_).style(ease::out);
}

void Circle::burst() {
    locked_ = false;
    bursts_ = true;
    speed_ = 0;
    level()
        .owner.tween(burstTime)
        .to(speed_, normalSpeed_ * Util::randomRangeNumber(burstMin, burstMax))
        .style(ease::inOut);
}
