/*
 * Heats and cools one flask and shows its temperature on a needle. Taps and the lever only change
 * the state; update() turns that state into a new temperature each frame, and setTemperature()
 * derives the needle, the bubbles and the colour from it. Without updates nothing warms up, and
 * cool() doesn't end while the flask is warm.
 */
#include "game/level6/objects/stove.h"

#include "game/core/gui/parts.h"

#include <algorithm>
#include <array>

using stage::Point;

// The liquid's colours, from cold to hot, and how far each reaches.
static constexpr std::array<std::uint32_t, 6> colours{0xFFFFFF, 0xDF1F96, 0xEDED14, 0x0CEAEA, 0x8214E8, 0xEC111C};
// Six bands of 20 make 120 the hottest.
static constexpr double band = 20, hottest = band * colours.size();

// Changes in a frame.
static constexpr double heatMin = 0.1, heatMax = 0.2, lossMin = 0.02, lossMax = 0.04, coolLoss = 3;

static constexpr Point lampPlace{40, -17}, needlePlace{0, -64}, dialPlace{0, -92};
static constexpr double needleFoot = 40, needleMost = 60, regulatorOn = 120;  // angles in degrees
static constexpr double lampTime = 0.6;

static stage::Image* picture(const std::string& name) {
    return getImage("mini_game/" + name, "texture_atlas");
}

Stove::Stove(int number, FlaskResult* flask) : flask_(flask) {
    lamp_ = put(this, picture("mini_red_lamp"), lampPlace);
    lamp_->alpha = 0;
    regulator_ = put(this, picture("regulator"));
    regulator_->name = "regulator_" + std::to_string(number);
    needle_ = put(this, picture("dat_arrow"), needlePlace);
    needle_->pivotY = needleFoot;
    put(this, picture("dat" + std::to_string(number) + "_top"), dialPlace);
    setTemperature(0);
}

// A stove that is cooling ignores the tap.
void Stove::toggle() {
    if (state_ == State::off)
        on();
    else if (state_ == State::on)
        off();
}

void Stove::on() {
    state_ = State::on;
    regulator_->rotation = regulatorOn * Util::TO_RADIANS;
    lampTween_ = startTween(lamp_, lampTime, {.alpha = 1, .style = ease::out});
    playSceneSound("minigame_stove_on");
    flask_->light();
}

void Stove::off() {
    state_ = State::off;
    regulator_->rotation = 0;
    lampTween_ = startTween(lamp_, lampTime, {.alpha = 0, .style = ease::out});
    playSceneSound("minigame_stove_off");
    flask_->putOut();
}

stage::Story Stove::cool() {
    if (state_ == State::on) off();
    // Replaces the state that off() has just set, so the loss is 3 a frame: from 120 it takes 40
    // updates.
    state_ = State::cooling;
    co_await flask_->cool();
    co_await stage::until([this] { return !isWarm(); });
    state_ = State::off;
}

void Stove::reset() {
    state_ = State::off;
    regulator_->rotation = 0;
    // A running tween would go on changing the alpha that is set next.
    lampTween_.stop();
    lamp_->alpha = 0;
    flask_->reset();
    setTemperature(0);
}

void Stove::update() {
    switch (state_) {
        case State::on:
            return setTemperature(temperature_ + Util::randomRangeNumber(heatMin, heatMax));
        case State::off:
            return setTemperature(temperature_ - Util::randomRangeNumber(lossMin, lossMax));
        case State::cooling:
            return setTemperature(temperature_ - coolLoss);
    }
}

void Stove::setTemperature(double temperature) {
    temperature_ = std::clamp(temperature, 0.0, hottest);
    // From -60 degrees when cold, through 0 at a temperature of 60, to 60 degrees at 120.
    needle_->rotation = (temperature_ / hottest * 2 - 1) * needleMost * Util::TO_RADIANS;
    // No bubbles in the first band; at 70 the power is 0.5.
    flask_->bubblesPower = std::max(0.0, (temperature_ - band) / (hottest - band));
    // 45 / 20 gives index 2. At 120 it would be 6, past the end, hence the limit of 5.
    const std::uint32_t colour = colours[std::min(static_cast<std::size_t>(temperature_ / band), colours.size() - 1)];
    if (colour == color()) return;
    flask_->switchColor(colour);
    playSceneSound("minigame_flask_color_switch");
}
