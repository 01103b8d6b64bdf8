/*
 * Runs the spirit from its appearance until a ball drives it out. Its power falls by one with each
 * damage(), and picks the shield clip, the sound of a block and whether hit() leads to block() or
 * vanish(). Several stories play on the same eyes, so suffers_ and driven_ tell which may go on,
 * and shieldShows_ keeps the shield to one showing at a time.
 */
#include "game/level11/objects/darkspirit.h"

#include "engine/util.h"
#include "game/level11/scene.h"

#include <algorithm>

using stage::Story;

// Frames of its eyes.
static constexpr int idleEnd = 400, blocks = 401, blocked = 435, suffersFrom = 436, suffered = 477, vanishes = 478;

static constexpr stage::Point pivot{275, 200};
static constexpr double sufferDelay = 1 / 3.0;
static constexpr double swellTime = 0.5, swollen = 1.1;

static stage::Clip* hiddenClip(stage::Container* parent, const std::string& key) {
    auto* clip = parent->add(getGafMovieClip(key));
    clip->setPivot(pivot.x, pivot.y);
    clip->visible = false;
    return clip;
}

static void quake() {
    Util::jolt(level().owner, *level().layer("level"), 4, 3, 9);
}

DarkSpirit::DarkSpirit(stage::Clip* eyes)
    : eyes_(eyes),
      shield_(level().layer("level_content_og")->add(make<stage::Container>())),
      spark_(hiddenClip(level().layer("level_content_og"), "gaf_driada_shoot_shield")) {
    shield_->setPosition(scene::shield);
    shield_->visible = false;
    shields_.push_back(hiddenClip(shield_, "gaf_red_eyes_shield_show"));
    // The index is the number of cracks, 0 for the whole shield up to 4, which is strength -
    // power_.
    for (int cracks = 1; cracks <= strength; ++cracks)
        shields_.push_back(hiddenClip(shield_, "gaf_red_eyes_shield_cracks" + std::to_string(cracks)));
    shields_.front()->visible = true;
}

void DarkSpirit::appear() {
    eyes_->visible = true;
    level().owner.play(idle());
}

Story DarkSpirit::idle() {
    return repeated(eyes_, 1, idleEnd);
}

void DarkSpirit::hit(stage::Point at) {
    if (driven_ || suffers_ || shieldShows_) return;
    // There's one spark clip, so a ball that comes while it still shows gets none of its own.
    if (!spark_->visible) {
        spark_->setPosition(at);
        level().owner.play(shown(spark_));
    }
    // Set with the hit itself, while gone_ waits for the end of vanish(), so the level can close
    // its targets at once.
    driven_ = power_ <= 0;
    level().owner.play(driven_ ? vanish() : block());
}

Story DarkSpirit::block() {
    static constexpr const char* sounds[] = {"shoot_hit_shield_damage_3", "shoot_hit_shield_damage_2",
                                             "shoot_hit_shield_damage_1", "shoot_hit_shield_full"};
    // hit() sends a spirit without power to vanish(), so power_ is 1 to 4 here: 4 gives the sound
    // of the full shield, 1 that of the third damage.
    playSceneSound(sounds[power_ - 1]);
    level().owner.play(showShield());
    co_await played(eyes_, blocks, blocked);
    // A suffering that began meanwhile has the eyes and goes back to idle itself.
    if (!suffers_) co_await idle();
}

void DarkSpirit::damage() {
    // Held at 0, so the index below stays within the five shields.
    power_ = std::max(power_ - 1, 0);
    for (auto* shield : shields_) shield->visible = false;
    shields_[static_cast<std::size_t>(strength - power_)]->visible = true;
    playSceneSound("dark_spirit_damage");
    level().owner.play(showShield());
    // Once driven, the eyes belong to vanish().
    if (!driven_) level().owner.play(suffer());
}

Story DarkSpirit::suffer() {
    ++suffers_;
    co_await stage::seconds(sufferDelay);
    quake();
    co_await played(eyes_, suffersFrom, suffered);
    // Two damages close together overlap here, and the last to end goes back to idle.
    if (--suffers_ == 0) co_await idle();
}

Story DarkSpirit::showShield() {
    if (shieldShows_) co_return;
    shieldShows_ = shield_->visible = true;
    // Picked once, so both tweens reach the same clip even if damage() lowers the power meanwhile.
    auto* shown = shields_[static_cast<std::size_t>(strength - power_)];
    startTween(shown, swellTime, {.scaleX = swollen, .scaleY = swollen, .style = ease::out},
               [shown] { startTween(shown, swellTime, {.scaleX = 1, .scaleY = 1, .style = ease::out}); });
    co_await played(shown);
    shieldShows_ = shield_->visible = false;
}

Story DarkSpirit::vanish() {
    playSceneSound("dark_spirit_exorcism");
    quake();
    co_await played(eyes_, vanishes);
    gone_ = true;
}
