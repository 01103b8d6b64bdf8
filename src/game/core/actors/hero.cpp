/*
 * Plays the hero's walk and stay clips, announces his moves and turns, and times his footsteps.
 * While he moves, update() compares the walk clip's frame with the two step frames and sounds a
 * step for each; onWait() may add a closing one. The step controller is optional and follows his
 * feet.
 */
#include "game/core/actors/hero.h"

#include "engine/audio/steps.h"
#include "engine/util.h"
#include "game/core/level.h"

static constexpr int footShift = 60;
static constexpr int stepFrames[] = {2, 12};  // of his walk clips, when a foot comes down
static constexpr int framesToClosingStep = 10;
// Where the parts of the stay clip begin.
static const std::vector<int> waitFrames = {1, 151, 327, 485, 665, 865};
static const std::vector<int> showFrames = {1, 186, 365, 520, 700, 900};

Hero::Hero(stage::Container* layer) : Actor(layer, footShift), mcWalk_(addAnim("walk", "gaf_tobrin_walk")) {
    mcWalk_->centrePivot();
    addAnim("stay", "gaf_tobrin_stay")->centrePivot();
    move.signals.addSignalListener("new_move", [this](stage::Point target) { turnTo(target.x); });
}

Hero* Hero::create(stage::Container* layer, double x, double y) {
    auto* hero = make<Hero>(layer);
    hero->setPosition(x, y);
    return hero;
}

void Hero::initSteps(const std::string& audioGroup, AudioListener* listener,
                     const std::vector<ActorStepsSurface*>& surfaces, bool isAutoSurface,
                     const stage::Container* anchor) {
    // May be called again: the former controller is released before the new one takes its place.
    if (steps_) level().owner.release(steps_);
    stepsAnchor_ = anchor;
    steps_ = make<ActorStepsController>(*level().soundManager, audioGroup, listener);
    steps_->addSurfaces(surfaces);
    steps_->autoSurface = isAutoSurface;
    // Places the sound at once, so it needn't wait for the next update.
    placeSteps();
}

void Hero::turnLeft() {
    // A negative scaleX means that he faces left already, so the signal tells real turns only.
    if (scaleX < 0) return;
    Actor::turnLeft();
    signals.dispatchSignal("turn_left");
}

void Hero::turnRight() {
    if (scaleX > 0) return;
    Actor::turnRight();
    signals.dispatchSignal("turn_right");
}

void Hero::setWalkContentKey(const std::string& key) {
    Actor::setWalkContentKey(key);
    // Steps are timed by this clip. If the key has no clip, the former one goes on serving.
    if (auto* walk = dynamic_cast<stage::Clip*>(getContent(key))) mcWalk_ = walk;
}

void Hero::startStay(int frame) {
    gotoAndPlay(frame);
    signals.dispatchSignal("start_stay_anim", frame);
}

void Hero::onShow() {
    if (getContentKey() == "stay") startStay(Util::rendomElement(showFrames));
}

void Hero::onWait() {
    // Must come before the reset and the switch. After a step at frame 2, stopping at 13 gives 11
    // and sounds a closing step, while 12 gives 10 and doesn't. After a wrap the difference is
    // negative, so there is none.
    if (mcWalk_->currentFrame() - lastStepFrame_ > framesToClosingStep) step();
    lastStepFrame_ = -1;
    switchContent(stayContentKey);
    // The random starting points belong to the usual stay clip; any other begins at frame 1.
    const int frame = stayContentKey == "stay" ? Util::rendomElement(waitFrames) : 1;
    gotoAndPlay(frame);
    signals.dispatchSignal("move_end");
    signals.dispatchSignal("start_stay_anim", frame);
}

void Hero::onMove() {
    switchContent(walkContentKey);
    play();
    signals.dispatchSignal("move_start");
}

void Hero::update() {
    Actor::update();
    placeSteps();
    const int frame = mcWalk_->currentFrame();
    // The clip can stand on one frame for several updates; the comparison keeps that to one step.
    if (!moving() || !visible || frame == lastStepFrame_ ||
        std::ranges::find(stepFrames, frame) == std::end(stepFrames))
        return;
    lastStepFrame_ = frame;
    step();
}

void Hero::step() {
    if (steps_) steps_->step();
}

void Hero::placeSteps() {
    if (!steps_) return;
    stage::Point feet{x, y + footShiftY};
    // The feet are reckoned in his parent's coordinates and are converted only if there is an
    // anchor.
    if (stepsAnchor_ && parent()) feet = parent()->to(*stepsAnchor_, feet);
    steps_->x = feet.x;
    steps_->y = feet.y;
}
