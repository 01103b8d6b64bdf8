/*
 * Runs the lens from press to release. A press on a handle calls startWork; then update, in each
 * frame, moves the lens with the pointer, spends power and passes the lens's place to the erase
 * areas, until a release or empty power calls endWork. Power comes back whenever the state isn't
 * "work". After "ending_work" the state returns to "waiting_work" only when the fade is over, and
 * until then no new start is taken. All changes of power go through setPower, which keeps the bar
 * and the lamps in step.
 */
#include "game/core/gui/magnifier.h"

#include "engine/audio/sounds.h"
#include "engine/util.h"
#include "game/core/gui/erasearea.h"
#include "game/core/level.h"
#include "game/core/managers/cursor.h"
#include "game/core/managers/touchmanager.h"

#include <algorithm>
#include <cmath>
#include <utility>

static constexpr double tilt = -45 * Util::TO_RADIANS;
static constexpr double size = 1.3;
static constexpr stage::Point handlePlace{0, 182}, barPlace{-75, 101}, lensPlace{0, 0}, lampPlace{5, 99},
    activatePlace{-275, -207};
static constexpr stage::Point dragStart{330, 110};  // in its clip
static constexpr double leastDrag = 20;

static constexpr double defaultWorkTime = 3, defaultChargeTime = 60;
// 5 of 50: with less than this the magnifier can't be started, though work already begun goes on
// down to 0.
static constexpr double leastPower = 0.1 * Magnifier::maxPower;
static constexpr double fadeTime = 0.6;
static constexpr double lampTime = 1 / 3.0;
static constexpr double distortion = 6, distortionSpeed = 10;

// Turns the seconds for a full charge into power per frame. If FPS were 60, 3 seconds would give
// 50 / 180, about 0.28.
static double perTick(const char* secondsKey, double defaultSeconds) {
    return Magnifier::maxPower / (sysSetting(secondsKey, defaultSeconds) * GlobalParametrs::FPS);
}

Magnifier::Magnifier(stage::Container* layer, double x, double y, const std::vector<EraseArea*>& areas)
    : audioListener(make<AudioListener>(*level().soundManager, "notebook_magnifier")),
      usePerTick_(perTick("magnifierWorkTime", defaultWorkTime)),
      chargePerTick_(perTick("magnifierChargeTime", defaultChargeTime)) {
    layer->add(this);
    setPosition(x, y);
    lastPosition_ = position();
    rotation = tilt;
    setScale(size);
    // Neither touch nor erasing works until setEnable(true) is called.
    touchable = false;
    audioListener->enable = false;
    signals.setState("state", "waiting_work");
    addEraseAreas(areas);

    makeHandle(addPart("magnifier_handle", handlePlace));
    mcBar_ = addClip("gaf_magnifier_new_bar", barPlace);
    makeHandle(addPart("magnifier_top", lensPlace));
    lampRed_ = addPart("lamp_red", lampPlace);
    lampGreen_ = addPart("lamp_green", lampPlace);
    lampRed_->touchable = lampGreen_->touchable = false;
    lampGreen_->alpha = 0;
    mcActivate_ = addClip("gaf_magnifier_new_active", activatePlace);

    // It stands upright on the page.
    mcDrag_ = addClip("gaf_magnifier_drag", lensPlace);
    mcDrag_->setPivot(dragStart.x, dragStart.y);
    // Undoes the tilt and the size that the clip would take over from the magnifier.
    mcDrag_->rotation = -tilt;
    mcDrag_->setScale(1 / size);
    mcDrag_->visible = false;
    mcDrag_->name = "magnifier_drag";

    // Made with volume 0; fadeWork changes nothing but the volume.
    soundWork_ = SingleSound::create(
        *level().soundManager,
        {.key = "sys_magnifier_work_loop", .group = GlobalParametrs::AUDIO_G_LEVEL_SOUNDS, .volume = 0},
        SoundPlayData{.loops = -1});
    level().addForUpdate([this] { update(); });
    // Comes after the parts are made, because setPower uses the bar and both lamps. The red lamp
    // on show agrees with isGreen_ being false at first.
    setPower(sysSetting("isMagnifierChargetAtStart", false) ? maxPower : 0);
}

stage::Image* Magnifier::addPart(const char* image, stage::Point at) {
    auto* part = add(getImage(image, "texture_atlas_sys"));
    part->centrePivot();
    part->setPosition(at);
    return part;
}

stage::Clip* Magnifier::addClip(const char* key, stage::Point at) {
    auto* clip = add(getGafMovieClip(key));
    clip->setPosition(at);
    clip->loop = false;
    clip->touchable = false;
    return clip;
}

/// Lets the player take the magnifier by this part.
void Magnifier::makeHandle(stage::Image* part) {
    auto* handle = setTouchEvents(part, {.up = [this] {
                                      // A release less than 20 from where the lens was taken
                                      // counts as a tap. It is judged before endWork, after which
                                      // working() is false.
                                      if (working() && distance(position(), takenAt_) < leastDrag) teach();
                                      endWork();
                                  }});
    handle->setCursorMouseOver("hand");
    handle->signals.addSignalListener("mouse_down", [this](const stage::Touch& touch) {
        // Where the finger is, seen from the lens's middle. update() subtracts it, so the lens
        // doesn't jump to the finger when it is taken.
        touchShift_ = parent()->fromRoot(touch.at) - position();
        takenAt_ = position();
        mcDrag_->visible = false;
        startWork();
    });
}

void Magnifier::teach() {
    mcDrag_->visible = true;
    mcDrag_->playFrom(1);
}

void Magnifier::addEraseArea(EraseArea* area) {
    addDistortionTo(area->content, distortion, distortion, distortionSpeed);
    // An area added during work is seen at once; the others wait for startWork.
    area->alpha = working() ? 1 : 0;
    eraseAreas_.push_back(area);
}

void Magnifier::addEraseAreas(const std::vector<EraseArea*>& areas) {
    for (EraseArea* area : areas) addEraseArea(area);
}

void Magnifier::setEnable(bool enable) {
    isEnable_ = touchable = enable;
    if (enable) return;
    for (EraseArea* area : eraseAreas_) area->clear();
}

void Magnifier::startWork() {
    // "ending_work" is refused as well, so the timer of the last end can't set the state back in
    // the middle of a new start.
    if (power_ < leastPower || signals.getState("state") != "waiting_work") return;
    signals.setState("state", "work");
    mcActivate_->backwards = false;
    mcActivate_->playFrom(1);
    level().cursor->hide();
    audioListener->enable = true;
    playSound("sys_magnifier_activate");
    for (EraseArea* area : eraseAreas_) area->alpha = 0;
    fadeWork(1);
}

void Magnifier::endWork() {
    // Once the power has run out, the release that follows finds the work ended and does nothing.
    if (!working()) return;
    signals.setState("state", "ending_work");
    mcActivate_->backwards = true;
    mcActivate_->play();
    level().cursor->show();
    audioListener->enable = false;
    playSound("sys_magnifier_deactivate");
    fadeWork(0);
    level().setTimer([this] { signals.setState("state", "waiting_work"); }, fadeTime * 1000);
}

/// What is seen under the lens, and the sound of its work.
void Magnifier::fadeWork(double strength) {
    level().owner.tween(fadeTime).to(soundWork_->volume, strength).style(ease::out);
    for (EraseArea* area : eraseAreas_) startTween(area, fadeTime, {.alpha = strength, .style = ease::out});
}

void Magnifier::update() {
    // Charges even while the magnifier is disabled, as this stands before the check of isEnable_.
    if (!working()) setPower(power_ + chargePerTick_);
    if (!isEnable_) return;
    if (working()) {
        setPosition(parent()->fromRoot(level().mouse) - touchShift_);
        // Only frames in which the lens has moved cost power, and each costs the same however far
        // it went. Holding it still is free.
        if (position() != lastPosition_) setPower(power_ - usePerTick_);
        lastPosition_ = position();
    }
    // The areas and the listener get the lens in root coordinates, since an area may lie in a
    // layer other than the magnifier's.
    const stage::Point lens = parent()->toRoot(position());
    for (EraseArea* area : eraseAreas_) area->erase(lens);
    audioListener->x = lens.x;
    audioListener->y = lens.y;
    // The exact comparison works because setPower clamps to 0.
    if (power_ == 0) endWork();
}

void Magnifier::setPower(double power) {
    power_ = std::clamp(power, 0.0, maxPower);
    const int frames = mcBar_->totalFrames();
    // The bar's clip runs from full to empty. With 40 frames, power 25 stops at 40 - 20 = 20 and
    // no power at 40; full power would give 0 and is raised to frame 1.
    mcBar_->stopAt(std::max(1, frames - static_cast<int>(std::lround(power_ / maxPower * frames))));

    // Stays green during work even below the least power, so the lamp doesn't turn red in the
    // middle of a drag.
    const bool green = power_ > leastPower || working();
    // This is called in nearly every frame, so the lamps' tweens start only when the colour
    // changes.
    if (std::exchange(isGreen_, green) == green) return;
    startTween(lampGreen_, lampTime, {.alpha = green ? 1.0 : 0.0, .style = ease::out});
    startTween(lampRed_, lampTime, {.alpha = green ? 0.0 : 1.0, .style = ease::out});
}
