/*
 * Flies a ball to a target and bursts it there. The owner picks one that's free(), awaits fly()
 * and then plays burst(); the ball stays taken until that ends, so a flight without a burst would
 * keep it out of use. The tail and the ball travel inside flying_, while boom_ sits beside it in
 * the layer, so the fading of flying_ leaves the burst alone.
 */
#include "game/level11/objects/magicball.h"

#include "engine/util.h"
#include "game/core/level.h"

using stage::Story;

static constexpr stage::Point ballPivot{36, 36}, tailPivot{280, 260}, boomPivot{275, 200};
static constexpr double swellTime = 0.5, tailTime = 0.8;
static constexpr double speed = 480;
static constexpr double fadeTime = 0.2, burstTime = 0.7;

static stage::Clip* part(stage::Container* parent, const char* key, stage::Point pivot) {
    auto* clip = parent->add(getGafMovieClip(key));
    clip->setPivot(pivot.x, pivot.y);
    return clip;
}

MagicBall::MagicBall(stage::Container* layer)
    : flying_(layer->add(make<stage::Container>())),
      tail_(part(flying_, "gaf_driada_magicball_tail", tailPivot)),
      ball_(part(flying_, "gaf_driada_magicball", ballPivot)),
      boom_(part(layer, "gaf_driada_magicball_effect", boomPivot)) {
    flying_->visible = boom_->visible = false;
    boom_->loop = false;
}

Story MagicBall::fly(stage::Point from, stage::Point to) {
    free_ = false;
    flying_->visible = true;
    // The last burst left it transparent and small.
    flying_->alpha = 1;
    flying_->setScale(1);
    flying_->setPosition(from);
    tail_->rotation = Util::angle(from, to) - std::numbers::pi / 2;
    tail_->playFrom(1);
    ball_->playFrom(1);
    tail_->setScale(0.2);
    ball_->setScale(0.1);
    startTween(tail_, tailTime, {.scaleX = 1, .scaleY = 1, .style = ease::in});
    // Swells on the spot for half a second before it moves.
    co_await tweened(ball_, swellTime, {.scaleX = 0.5, .scaleY = 0.5, .style = ease::in});
    startTween(ball_, swellTime, {.scaleX = 1, .scaleY = 1});
    // The speed is the same for any distance: 960 takes 2 seconds, after the 0.5 of swelling.
    co_await tweened(flying_, distance(from, to) / speed, {.x = to.x, .y = to.y});
}

Story MagicBall::burst() {
    startTween(flying_, fadeTime, {.scaleX = 0.2, .scaleY = 0.2, .alpha = 0, .style = ease::out});
    boom_->setPosition(flying_->position());
    boom_->visible = true;
    boom_->playFrom(1);
    co_await stage::seconds(burstTime);
    boom_->visible = flying_->visible = false;
    for (auto* clip : {tail_, ball_, boom_}) clip->stop();
    // Last, so that the ball isn't taken again before its burst has played.
    free_ = true;
}
