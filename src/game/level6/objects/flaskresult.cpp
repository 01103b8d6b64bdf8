/*
 * Shows one flask of the laboratory with its liquid, bubbles and flame. Its user sets bubblesPower
 * and calls the methods for colour, flame and cooling, while update() turns the power into bubbles
 * from a fixed pool. The flame and the bubbles' sounds share burns_: a sound comes some time after
 * its bubble, and is left out if the flame has been put out by then.
 */
#include "game/level6/objects/flaskresult.h"

#include "game/core/gui/parts.h"

#include <algorithm>
#include <cmath>

using stage::Point;

static constexpr Point clipMiddle{275, 200}, fireFoot{275, 245};
static constexpr double waterY = 68, fireY = 155, colorTime = 2.0 / 3;
static constexpr double lowFire = 0.6, lightTime = 0.6, putOutTime = 0.4;

static constexpr int poolSize = 20, bubblesPerSecond = 15;
static constexpr double bubbleScale = 0.4, bubblesLeft = -70, bubblesRight = 55, bubblesY = 50;
static constexpr double soundDelayMin = 4.0 / 3, soundDelayMax = 13.0 / 6;

static constexpr int coolFrom = 2, coldAt = 34, coolTo = 65;  // frames of the body

FlaskResult::FlaskResult(int shape) {
    const auto addPicture = [this](const char* key) { return put(this, getImage(key, "texture_atlas"), {0, waterY}); };
    const auto addClip = [this](const std::string& key, Point pivot) {
        auto* clip = add(getGafMovieClip("gaf_minigame_" + key));
        clip->setPivot(pivot.x, pivot.y);
        return clip;
    };
    water_ = addPicture("mini_game/flask_water");
    water_->name = "liquid_" + std::to_string(shape);
    for (int i = 0; i < poolSize; ++i) {
        auto* bubble = addClip("bubble_" + std::to_string(Util::randomRangeInt(1, 2)), clipMiddle);
        bubble->setScale(bubbleScale);
        // Each plays once. A looping bubble would never stop playing, and so never be free for
        // emitBubble() again.
        bubble->loop = bubble->visible = false;
        bubbles_.push_back(bubble);
        sounds_.push_back(sceneSound("minigame_flask_bubble_" + std::to_string(Util::randomRangeInt(1, 3))));
    }
    // Added after the bubbles and before the body, so the bubbles are drawn inside the liquid.
    addPicture("mini_game/flask_water_over");
    body_ = addClip("flask" + std::to_string(shape), clipMiddle);
    fire_ = addClip("gas_fire", fireFoot);
    fire_->y = fireY;
    fire_->visible = false;
    level().addForUpdate([this] { update(); });
}

void FlaskResult::switchColor(std::uint32_t color) {
    // color() gives the new colour at once, though the picture takes 2/3 s to get there.
    color_ = color;
    colorTween_.stop();
    colorTween_ = tweenColor(water_, colorTime, color);
}

void FlaskResult::light() {
    burns_ = true;
    fire_->visible = true;
    fire_->play();
    fire_->alpha = 0;
    fire_->scaleY = lowFire;
    fireTween_.stop();
    fireTween_ = startTween(fire_, lightTime, {.scaleY = 1, .alpha = 1, .style = ease::out});
}

void FlaskResult::putOut() {
    // Falls at once, while the flame still fades for 0.4 s.
    burns_ = false;
    fireTween_.stop();
    fireTween_ = startTween(fire_, putOutTime, {.scaleY = lowFire, .alpha = 0, .style = ease::out}, [this] {
        fire_->stop();
        fire_->visible = false;
    });
}

stage::Story FlaskResult::cool() {
    body_->playFrom(coolFrom);
    co_await frame(body_, coldAt);
    // Takes away the bubbles there are; for none to follow, bubblesPower has to be 0.
    clearBubbles();
    co_await frame(body_, coolTo);
    body_->stopAt(1);
}

void FlaskResult::reset() {
    burns_ = false;
    fireTween_.stop();
    fire_->stop();
    fire_->visible = false;
    // Stopped before white is set, or a running tween would paint over it.
    colorTween_.stop();
    water_->color = color_ = 0xFFFFFF;
    bubblesPower = 0;
    clearBubbles();
    for (SingleSound* sound : sounds_) sound->stop();
}

void FlaskResult::update() {
    for (stage::Clip* bubble : bubbles_) bubble->visible = bubble->playing();
    if (bubblesPower <= 0) {
        // The next bubbling then begins with a full pause.
        frames_ = 0;
        return;
    }
    // Frames between two bubbles, rounded: at 60 frames per second a power of 1 gives 4, and 0.5
    // gives 8.
    const auto pause = std::llround(GlobalParametrs::FPS / (bubblesPower * bubblesPerSecond));
    if (++frames_ % pause == 0) emitBubble();
}

void FlaskResult::emitBubble() {
    const auto bubble = std::ranges::find_if(bubbles_, [](const auto* b) { return !b->playing(); });
    // With all 20 in use this bubble is skipped, and its sound with it.
    if (bubble == bubbles_.end()) return;
    (*bubble)->setPosition(Util::randomRangeNumber(bubblesLeft, bubblesRight), bubblesY);
    (*bubble)->playFrom(1);
    (*bubble)->visible = true;
    // The timer counts in milliseconds: the sound comes about 1333 to 2167 after the bubble.
    level().setTimer([this] { playBubble(); }, 1000 * Util::randomRangeNumber(soundDelayMin, soundDelayMax));
}

void FlaskResult::playBubble() {
    const auto sound = std::ranges::find_if(sounds_, [](const auto* s) { return !s->playing(); });
    if (burns_ && sound != sounds_.end()) (*sound)->play();
}

void FlaskResult::clearBubbles() {
    for (stage::Clip* bubble : bubbles_) {
        bubble->stop();
        bubble->visible = false;
    }
}
