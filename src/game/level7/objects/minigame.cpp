/*
 * Runs the close-up of the ring lock, from a dead panel to the burst core. The state "show" means
 * that it's open and waits for a tap; `activate`, `turnKey` and `splash` leave that state while
 * they run, and `tap` ignores whatever comes meanwhile. `ready_` is set from outside and `works_`
 * once the power is on. A good tap moves `ring_` inwards, a bad one moves it back, and after the
 * innermost ring `splash` marks the lock as solved and closes the panel.
 */
#include "game/level7/objects/minigame.h"

#include "engine/util.h"
#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"
#include "game/level7/objects/circle.h"
#include "game/level7/objects/ringlock.h"

using stage::Point, stage::Story;

static constexpr Point shownAt{960, 469};
static constexpr Point ringsAt{1, -102}, buttonAt{2, 442};
static constexpr double carriageX = 3;
static constexpr double tapWidth = 520, buttonWidth = 353, buttonHeight = 94;

static constexpr int lockedFrames[] = {1, 5, 10};  // of a sensor, for none, one and both of its rings
static constexpr double fadeTime = 0.6, glassTime = 1.4;
static constexpr double dipTime = 0.12, dipScale = 0.8, moveTime = 0.8;
static constexpr double pressScale = 0.98;
static constexpr double splashTime = 3.5, coreTime = 5.5, coreScale = 5;

static stage::Image* picture(const char* key) {
    return getImage(key, "texture_atlas");
}

Minigame::Minigame()
    : CloseUp({.place = shownAt,
               .from = {.scale = 0.8},
               .showSound = "bg1_minigame_show",
               .hideSound = "bg1_minigame_hide",
               .coming = "showing",
               .going = "hiding"}),
      hum_(sceneSound("bg1_minigame_circles_loop")),
      humVolume_(hum_->volume) {
    build();
    // Silent as long as there's no power; the first time `activate` starts the hum itself.
    signals.addStateListener("state", "showing", [this] { hum(works_); });
    signals.addStateListener("state", "hiding", [this] { hum(false); });
    signals.addStateListener("state", "show", [this] {
        // This also runs after each tap that returns to "show", hence the check of `works_`: the
        // power comes on just once.
        if (ready_ && !works_) level().owner.play(activate());
    });
}

void Minigame::build() {
    // Whoever misses the button doesn't leave.
    auto* box = put(this, picture("minigame_bg"), {0, 71});
    box->touchable = true;
    setTouchEvents(box, {.down = [this] {
                       if (is("show") && !works_) refuseWithoutPower();
                   }});

    sensorGroup_ = add(make<stage::Container>());
    sensorGroup_->alpha = 0;
    put(sensorGroup_, picture("sensor_lines"), {0, 272});
    // The three sensors stand 133 apart, at -129, 4 and 137.
    for (double sensorX = -129; auto*& sensor : sensors_) {
        sensor = put(sensorGroup_, getGafMovieClip("gaf_bg1_minigame_sensor"), {sensorX, 240});
        sensor->setPivot(275, 181);
        sensorX += 133;
    }
    loading_ = put(this, getGafMovieClip("gaf_bg1_minigame_loading"), {3, 279});
    loading_->setPivot(275, 200);
    loading_->play();

    buildRings();
    darkGlass_ = put(this, picture("glass_blur"), ringsAt);

    button_ = add(make<stage::Container>());
    button_->setPosition(buttonAt);
    buttonOff_ = put(button_, picture("minigame_button"));
    buttonOn_ = put(button_, picture("minigame_button_active"));
    buttonOn_->alpha = 0;
    // The button and the rings do the same; a tap on the button also makes it dip.
    addTouchArea(button_, buttonWidth, buttonHeight, {.down = [this] { tap(true); }})->target()->name = "lock_button";
    auto* rings = addTouchArea(this, tapWidth, tapWidth, {.down = [this] { tap(false); }})->target();
    rings->setPosition(ringsAt);
}

void Minigame::buildRings() {
    ringGroup_ = put(this, make<stage::Container>(), ringsAt);
    ringGroup_->visible = false;
    for (int ring = 0; auto*& circle : circles_) circle = ringGroup_->add(make<Circle>(ring++));
    put(ringGroup_, picture("circle_core"), {1, 101});
    // The carriage starts at the lamp of the outermost ring, which is where `ring_` points at
    // first.
    carriage_ = put(ringGroup_, picture("carriage"), {carriageX, circles_.front()->lampY});
    core_ = put(ringGroup_, getGafMovieClip("gaf_bg1_minigame_center"));
    core_->setPivot(275, 200);
    core_->play();
    praise_ = put(ringGroup_, getGafMovieClip("gaf_bg1_minigame_ok_effect"), {-484, 180});
    praise_->setPivot(0, 0);
    praise_->visible = praise_->loop = false;
    put(ringGroup_, picture("glass"));
}

void Minigame::hum(bool on) {
    on ? swell(hum_, fadeTime, humVolume_) : silence(hum_, fadeTime);
}

Story Minigame::activate() {
    signals.setState("state", "activating");
    playSceneSound("bg1_minigame_loading_complete");
    co_await tweened(loading_, fadeTime, {.alpha = 0, .style = ease::out});
    co_await tweened(sensorGroup_, fadeTime, {.alpha = 1, .style = ease::out});
    ringGroup_->visible = true;
    hum(true);
    startTween(buttonOn_, glassTime, {.alpha = 1, .style = ease::out});
    co_await tweened(darkGlass_, glassTime, {.alpha = 0, .style = ease::out});
    buttonOff_->visible = false;
    // Set before the state returns to "show", or the listener for that state would start the
    // activation again.
    works_ = true;
    signals.setState("state", "show");
}

void Minigame::tap(bool onButton) {
    // During a turn the state is "tapping", so quick taps can't move the carriage twice.
    if (!is("show")) return;
    if (!works_) return refuseWithoutPower();
    level().owner.play(turnKey());
    if (onButton) dip(button_, pressScale, ease::out);
}

void Minigame::refuseWithoutPower() {
    level().owner.play(refuse(this, "bg1_minigame_wrong_tap"));
}

Story Minigame::turnKey() {
    signals.setState("state", "tapping");
    auto* circle = circles_[static_cast<std::size_t>(ring_)];
    // Decided at the moment of the tap: the ring may turn on while the carriage dips, but that no
    // longer counts.
    const bool right = circle->isInPosition();
    playSceneSound(right ? "bg1_minigame_correct_tap" : "bg1_minigame_wrong_tap");
    if (right) circle->lock();
    showLocked();
    co_await tweened(carriage_, dipTime, {.scaleX = dipScale, .scaleY = dipScale, .style = ease::out});
    co_await tweened(carriage_, dipTime, {.scaleX = 1, .scaleY = 1, .style = ease::out});

    // From ring 3 a good tap leads to 4 and a bad one to 2; a bad one at ring 0 stays there, and a
    // good one at ring 5 gives 6, which means that all are locked.
    const int next = ringlock::next(ring_, right);
    if (next == ringlock::rings) {
        co_await splash();
        co_return;
    }
    // The carriage has gone back, so the ring that it returns to must be won again. At ring 0
    // nothing is freed, as there's no ring before it.
    if (next < ring_) circles_[static_cast<std::size_t>(next)]->unlock();
    // Shown once more, since a ring may just have been freed.
    showLocked();
    ring_ = next;
    co_await tweened(carriage_, moveTime, {.y = circles_[static_cast<std::size_t>(next)]->lampY, .style = ease::out});
    signals.setState("state", "show");
}

/// Each sensor counts the locked rings of one pair.
void Minigame::showLocked() {
    for (std::size_t pair = 0; pair < sensors_.size(); ++pair) {
        // The first sensor counts rings 0 and 1, the second 2 and 3, the third 4 and 5. With one
        // of them locked the sensor goes from its current frame to 5, with both to 10.
        const int locked = circles_[2 * pair]->locked() + circles_[2 * pair + 1]->locked();
        level().owner.play(played(sensors_[pair], sensors_[pair]->currentFrame(), lockedFrames[locked]));
    }
}

Story Minigame::splash() {
    signals.setState("state", "splash");
    startTween(sensorGroup_, fadeTime, {.alpha = 0, .style = ease::out});
    praise_->visible = true;
    praise_->playFrom(1);
    // Locked rings are let go here too, so all six turn in the burst.
    for (auto* circle : circles_) circle->burst();
    startTween(core_, coreTime, {.scaleX = coreScale, .scaleY = coreScale, .style = ease::inOut});
    hum(false);
    playSceneSound("bg1_minigame_splash");
    co_await stage::seconds(splashTime);
    // Set before the panel closes, because `useLock` asks for it after the player is done with the
    // panel.
    isSolved_ = true;
    signals.setState("state", "show");
    setShown(false);
}
