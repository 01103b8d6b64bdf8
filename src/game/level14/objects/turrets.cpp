/*
 * Runs two guns that rise once, follow the hero while he's in the hall and fold when he leaves.
 * The story serve has no end: it aims each frame, folds the guns, waits for him and raises them
 * again. The first gun does the measuring and the second copies its angle. While aiming, the sound
 * of turning is switched by aim; serve stops it before folding.
 */
#include "game/level14/objects/turrets.h"

#include "engine/util.h"
#include "game/core/level.h"
#include "stage/filter.h"

#include <cmath>

using stage::Point;
using stage::Story;

static constexpr Point places[] = {{1459, -48}, {1385, 5}}, gunPlace{30, 146}, gunPivot{235, 185};
static constexpr double distantShade = 0.3;
static constexpr stage::Rect hall{1430, 0, 570, 527};

static constexpr int started = 62, standsAlone = 63, raised = 20, folded = 39;  // frames
// The barrel is drawn 14 degrees off the clip's own zero, so the rotation may reach 90 - 14 = 76.
static constexpr double barrelAngle = 14, lowest = 90;                          // degrees
static constexpr double slowest = 0.5, fastest = 2, slowness = 50;              // degrees a frame
static constexpr double heardFrom = 0.1;

Turrets::Turrets(Location& floor) : turning_(sceneSound("turret_aim_loop")) {
    for (std::size_t i = 0; i < guns_.size(); ++i) {
        auto* turret = floor.layer("level_content_og")->add(make<stage::Container>());
        turret->setPosition(places[i]);
        starting_[i] = turret->add(getGafMovieClip("gaf_bg1_turel_all"));
        guns_[i] = turret->add(getGafMovieClip("gaf_bg1_turel"));
        guns_[i]->setPivot(gunPivot.x, gunPivot.y);
        guns_[i]->setPosition(gunPlace);
        guns_[i]->visible = false;
    }
    const auto shade = std::make_shared<stage::ColorFilter>();
    shade->tint(0, distantShade);
    // Set on the container, so that it shades both the starting clip and the gun of this turret.
    guns_[0]->parent()->filter = shade;
}

void Turrets::wake() {
    level().owner.play(serve());
}

Story Turrets::serve() {
    playSceneSound("turret_start");
    co_await all(played(starting_[0], 1, started), played(starting_[1], 1, started));
    for (auto* clip : starting_) clip->stopAt(standsAlone);
    for (auto* gun : guns_) {
        gun->visible = true;
        gun->stopAt(raised);
    }
    while (true) {
        // Skipped if he has left the hall while they were starting, so they fold at once.
        while (heroInHall()) {
            aim();
            co_await stage::ticks(1);
        }
        turning_->stop();
        co_await move(raised, folded, "turret_deactivate");
        co_await stage::until([this] { return heroInHall(); });
        co_await move(1, raised, "turret_activate");
    }
}

Story Turrets::move(int from, int to, const char* sound) {
    playSceneSound(sound);
    co_await all(played(guns_[0], from, to), played(guns_[1], from, to));
}

bool Turrets::heroInHall() const {
    return hall.contains(level().heroPosition());
}

/// The first one takes aim, the other does the same. They turn the more slowly the farther down the hero is.
void Turrets::aim() {
    // Both points are brought to root coordinates, as the gun and the hero lie in different
    // layers.
    const Point gun = guns_[0]->toRoot(gunPivot), target = level().layerHero->toRoot(level().heroPosition());
    const double direction = Util::angle(gun, target) * Util::TO_DEGREES - barrelAngle;
    // Above 0 and up to 25 degrees the limit is 2 a frame, at 50 it is 1, and from 100 on 0.5.
    // Zero and negative directions take the slowest rate and so stay out of the division.
    const double most = direction > 0 ? std::clamp(slowness / direction, slowest, fastest) : slowest;
    double angle = guns_[0]->rotation * Util::TO_DEGREES;
    const double turn = Util::getRotAngle(gun, target, angle + barrelAngle, most);
    angle = std::min(angle + turn, lowest - barrelAngle);
    for (auto* one : guns_) one->rotation = angle * Util::TO_RADIANS;

    const bool heard = std::abs(turn) > heardFrom;
    // The loop is touched only when hearing and playing differ, or it would begin anew each frame.
    if (heard != turning_->playing()) heard ? turning_->play({.loops = -1}) : turning_->stop();
}
