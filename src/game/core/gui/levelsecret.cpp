/*
 * Collects a secret once, by touch or by a direct call of activate(). A check in each frame may
 * switch the touch area on and off until then. Collecting tells the level first, then the secret's
 * own listeners, and at last hides the whole container, after the splash if there is one.
 */
#include "game/core/gui/levelsecret.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

static constexpr stage::Point splashPivot{275, 200};

LevelSecret::LevelSecret(const std::string& secretName, double width, double height, bool withoutTouch)
    : layerContent_(add(make<stage::Container>())) {
    name = secretName;
    // Without touch activateArea_ stays null, which setEnable has to check.
    if (!withoutTouch) activateArea_ = addTouchArea(this, width, height, {.down = [this] { activate(); }})->target();
    mcActivateSplash_ = add(getGafMovieClip("gaf_bonus_splash"));
    mcActivateSplash_->setPivot(splashPivot.x, splashPivot.y);
    mcActivateSplash_->visible = mcActivateSplash_->touchable = false;
    level().addForUpdate([this] { check(); });
}

void LevelSecret::showClip(const std::string& key) {
    auto* clip = addContentChild(getGafMovieClip(key));
    clip->centrePivot();
    clip->play();
    signals.addSignalListener("unlock", [clip] {
        clip->stop();
        clip->visible = false;
    });
}

void LevelSecret::setEnable(bool enable) {
    // A collected secret stays disabled, though check() goes on calling this in each frame.
    isEnable_ = enable && !isActivate_;
    if (activateArea_) activateArea_->visible = isEnable_;
}

void LevelSecret::setCheckEnableFunction(std::function<bool()> f) {
    checkEnableFunction_ = std::move(f);
    check();
}

void LevelSecret::check() {
    if (checkEnableFunction_) setEnable(checkEnableFunction_());
}

// Doesn't ask isEnable_, so a direct call collects a disabled secret too. The flag is set before
// the signals go out, so a listener that calls this again changes nothing.
void LevelSecret::activate() {
    if (isActivate_) return;
    isActivate_ = true;
    setEnable(false);
    level().signals.dispatchSignal("secret_unlock", name);
    signals.dispatchSignal("unlock");
    playSound("sys_bonus_item_activate");
    if (!isShowActivateSplash) {
        visible = false;
        return;
    }
    mcActivateSplash_->visible = true;
    mcActivateSplash_->playFrom(1);
    // The splash is a child of the secret, which therefore stays visible until the clip's end.
    level().setOnGafMcFrame(mcActivateSplash_, mcActivateSplash_->totalFrames() - 1, [this] {
        mcActivateSplash_->stop();
        visible = false;
    });
}
