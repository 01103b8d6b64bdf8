/*
 * Floats the dryad's form at the bridge and turns taps into magic balls or touched stones. aim()
 * passes a tap to follow() when the form is ready, else it waits in waiting_. shoot() runs cast()
 * beside the flight and calls onHit or enchant() where the ball lands. cast() and touch() end with
 * getReady(), which takes the next waiting tap. isOpen and onStone must be set before appear(), as
 * they're called without a test for empty.
 */
#include "game/level11/objects/driadaform.h"

#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/level11/objects/magicball.h"
#include "game/level11/scene.h"

using stage::Point;
using stage::Story;

static constexpr Point pivot{280, 200}, shadowPivot{13, 5};
static constexpr double shadowShift = 5;  // when it looks to the left
static constexpr double lightTime = 1.5, smallLight = 0.3;
static constexpr double hoverTime = 1.8, highShadow = 0.7;
static constexpr int leastHeight = 10, mostHeight = 13;
static constexpr double descentTime = 1;
static constexpr double shotPause = 0.6, stoneTime = 1 / 3.0;
static constexpr double flash = 1.3, flashTime = 1 / 3.0, flashEnd = 2 / 3.0;

DriadaForm::DriadaForm() {
    auto* layer = level().layer("level_content_cg");
    layer->add(this);
    setPosition(scene::form);
    stay_ = add(getGafMovieClip("gaf_driada_magik_form_stay"));
    cast_ = add(getGafMovieClip("gaf_driada_magik_form_shoot"));
    for (auto* clip : {stay_, cast_}) clip->setPivot(pivot.x, pivot.y);
    cast_->name = "casting";
    cast_->visible = false;
    light_ = add(make<stage::Container>());
    light_->add(getImage("driada_magik_form_light", "texture_atlas"))->centrePivot();
    // Lies in the layer, not in the form, so it stays on the ground when the form rises; hide()
    // and turn() have to handle it apart.
    shadow_ = layer->add(getImage("driada_magik_form_shadow", "texture_atlas"));
    shadow_->setPivot(shadowPivot.x, shadowPivot.y);
    shadow_->setPosition(scene::formShadow);
    hide();
}

void DriadaForm::addTargets() {
    auto* layer = level().layer("level_areas");
    for (const scene::Target& target : scene::targets) {
        const std::string name = target.name;
        const bool marked = target.marked || std::string_view(target.cursor) != "hand";
        auto* area = make<Area>(layer, target.at.x, target.at.y, marked);
        area->name = name;
        targets_.push_back(area);
        for (const auto& [x, y, width, height] : target.parts) area->addAreaRect(width, height, x, y);
        area->setCursor(target.cursor);
        area->setEnable(false);
        // active_ is tested first, so isOpen isn't called before the form appears.
        area->setCheckEnableFunction([this, name] { return active_ && isOpen(name); });
        area->addOnClickListener([this, name](const AbstractAction& action) {
            // Aims are in the coordinates of level_content; shoot() converts them to those of
            // level_over for the flight.
            aim(name, level().layer("level_content")->fromRoot(action.touch.at));
        });
    }
}

void DriadaForm::unmark(const std::string& target) {
    for (Area* area : targets_)
        if (area->name == target) area->unmark();
}

void DriadaForm::appear() {
    active_ = visible = shadow_->visible = true;
    stay_->playFrom(1);
    light_->alpha = 0;
    light_->setScale(smallLight);
    startTween(light_, lightTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::outBack});
    hover(true);
}

// Each move starts the opposite one when it ends, so the hovering goes on until descend() stops
// it. Up is 10 to 13 above scene::form.y with the shadow shrunk to 0.7; down is back at that
// height with the shadow at full size.
void DriadaForm::hover(bool up) {
    const double height = up ? Util::randomRangeInt(leastHeight, mostHeight) : 0;
    const double size = up ? highShadow : 1;
    shadowHover_ = startTween(shadow_, hoverTime, {.scaleX = size, .scaleY = size, .style = ease::inOut});
    hover_ =
        startTween(this, hoverTime, {.y = scene::form.y - height, .style = ease::inOut}, [this, up] { hover(!up); });
}

Story DriadaForm::descend() {
    // Closes the targets, and makes getReady() discard the taps that still wait.
    active_ = false;
    // The hovering moves the same y and shadow scale as the tweens below, so it has to end first.
    hover_.stop();
    shadowHover_.stop();
    startTween(shadow_, descentTime, {.scaleX = 1, .scaleY = 1, .style = ease::inOut});
    startTween(light_, descentTime, {.alpha = 0, .style = ease::out});
    co_await tweened(this, descentTime, {.y = scene::form.y, .style = ease::inOut});
}

void DriadaForm::turn(bool right) {
    right_ = right;
    scaleX = right ? 1 : -1;
    shadow_->x = scene::formShadow.x + (right ? 0 : shadowShift);
}

/// The stones count as one target.
static std::string kindOf(const std::string& target) {
    return target.starts_with("stone") ? "stones" : target;
}

void DriadaForm::aim(const std::string& target, Point at) {
    const Aim aim{target, at, ++taps_};
    if (ready_) return follow(aim);
    const std::string kind = kindOf(target);
    // "stone3" after "stone1" keeps both, as both are "stones"; "grass" after them drops both.
    std::erase_if(waiting_, [&](const Aim& other) { return kindOf(other.target) != kind; });
    waiting_.push_back(aim);
    const auto most = mostWaiting.find(kind);
    // The oldest goes when there are too many. "grass" has no entry in mostWaiting, so a second
    // tap on it during a cast replaces the first.
    if (waiting_.size() > (most == mostWaiting.end() ? 1 : most->second)) waiting_.pop_front();
}

void DriadaForm::dropWaiting(const std::string& target) {
    // Compares whole names, not kinds: "stones" would match none of the single stones.
    std::erase_if(waiting_, [&](const Aim& aim) { return aim.target == target; });
}

void DriadaForm::follow(const Aim& aim) {
    ready_ = false;
    // The last character is the number, so "stone3" gives 3, and a number can't have two digits.
    if (aim.target.starts_with("stone"))
        level().owner.play(touch(aim.target.back() - '0'));
    else
        level().owner.play(shoot(aim));
}

void DriadaForm::getReady() {
    ready_ = true;
    while (ready_ && !waiting_.empty()) {
        // A copy, since the front leaves the queue before it's used.
        const Aim next = waiting_.front();
        waiting_.pop_front();
        // A target may have closed while its tap waited; that tap is lost and the loop tries the
        // next. follow() clears ready_, which ends the loop.
        if (active_ && isOpen(next.target)) follow(next);
    }
}

Story DriadaForm::touch(int stone) {
    turn(true);
    co_await stage::seconds(stoneTime);
    // Has to come before getReady(), which asks isOpen: this call may change the answer.
    onStone(stone);
    getReady();
}

// Takes the aim by value, as the story runs on after the caller's aim is gone.
Story DriadaForm::shoot(Aim aim) {
    auto& [target, at, tap] = aim;
    // Here `at` refers into aim, so the moved point also serves for the turn, the hit and a
    // repeated shot.
    if (const auto aimed = aims.find(target); aimed != aims.end()) at = aimed->second(at);
    const bool toRight = at.x > scene::formShadow.x;
    turn(toRight);
    // Runs beside the flight: the form is ready 0.6 seconds after its casting clip, whether or not
    // the ball has landed.
    level().owner.play(cast());
    playSceneSound("driada_shoot");

    const auto onScreen = [](Point p) { return level().layer("level_content")->to(*level().layer("level_over"), p); };
    auto* ball = freeBall();
    co_await ball->fly(onScreen(toRight ? scene::ballFromRight : scene::ballFromLeft), onScreen(at));
    // Not awaited, so the hit counts on landing while the burst still plays.
    level().owner.play(ball->burst());
    if (const auto hit = onHit.find(target); hit != onHit.end())
        hit->second(at);
    else
        enchant(target, at);

    const auto more = needsMore.find(target);
    if (more == needsMore.end() || !more->second()) co_return;
    // The next ball goes with the same tap number, so one tap can last for many balls. A newer tap
    // on a target raises taps_ and ends the chain, as do a closed target and descend().
    co_await stage::until([this] { return ready_; });
    if (active_ && tap == taps_ && isOpen(target)) follow(aim);
}

Story DriadaForm::cast() {
    startTween(light_, flashTime, {.scaleX = flash, .scaleY = flash, .style = ease::out},
               [this] { startTween(light_, flashEnd, {.scaleX = 1, .scaleY = 1, .style = ease::out}); });
    stay_->visible = false;
    co_await ::shown(cast_);
    stay_->visible = true;
    stay_->playFrom(1);
    co_await stage::seconds(shotPause);
    getReady();
}

// A new ball may start before the last has burst, so the pool grows when none is free.
MagicBall* DriadaForm::freeBall() {
    for (auto* ball : balls_)
        if (ball->free()) return ball;
    return balls_.emplace_back(make<MagicBall>(level().layer("level_over")));
}

// What grows where the magic falls.

struct Growth {
    const char* clip;
    Point pivot;
};
struct Enchantment {
    std::vector<Growth> growths;
    const char* sound;    // the beginning of three; null: none
    bool withers = true;  // else it's gone when it has played
};

static const std::map<std::string, Enchantment> enchantments = {
    {"grass",
     {{{"gaf_driada_shoot_flowers1", {95, 105}},
       {"gaf_driada_shoot_flowers2", {105, 105}},
       {"gaf_driada_shoot_flowers3", {95, 105}},
       {"gaf_driada_shoot_flowers4", {105, 105}}},
      "shoot_hit_grass_"}},
    {"tree",
     {{{"gaf_driada_shoot_mushrooms1", {100, 100}},
       {"gaf_driada_shoot_mushrooms2", {95, 105}},
       {"gaf_driada_shoot_mushrooms3", {95, 105}},
       {"gaf_driada_shoot_mushrooms4", {105, 100}}},
      "shoot_hit_tree_"}},
    {"water", {{{"gaf_driada_shoot_water", {280, 203}}}, "shoot_hit_water_", false}},
    {"rune", {{{"gaf_question3_runa_effect", {268, 200}}}, nullptr, false}},
};

// The growth and the point are copies, as this story outlasts the call to enchant().
static Story grow(const Growth growth, Point at, bool withers) {
    auto* clip = level().layer("level_content_bg")->add(getGafMovieClip(growth.clip));
    clip->setPivot(growth.pivot.x, growth.pivot.y);
    clip->setPosition(at);
    co_await played(clip);
    if (withers) {
        co_await pause(1, 3);
        // Backwards from the last frame, so it shrinks the way it grew.
        co_await played(clip, clip->totalFrames(), 1);
    }
    level().owner.release(clip);
}

void DriadaForm::enchant(const std::string& ground, Point at) {
    // Throws for a name that isn't in the table, so a target without an onHit entry must be one of
    // its keys.
    const Enchantment& enchantment = enchantments.at(ground);
    level().owner.play(grow(Util::rendomElement(enchantment.growths), at, enchantment.withers));
    // The rune has no sound, and a null pointer can't be joined to a string. Grass gets
    // "shoot_hit_grass_1", 2 or 3 by chance.
    if (enchantment.sound) playSceneSound(enchantment.sound + std::to_string(Util::randomRangeInt(1, 3)));
}
