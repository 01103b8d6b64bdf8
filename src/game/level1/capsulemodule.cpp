/*
 * Builds a masked column of pictures and rolls it by whole capsules. roll() only notes a tap, and
 * follow() works the noted taps off, one roll after another, so a tap during a roll still counts.
 * "rolled" goes out when the column has come to rest.
 */
#include "game/level1/capsulemodule.h"

#include "engine/util.h"
#include "game/core/level.h"

#include <algorithm>

// The capsules' middles start at -550, -210, 130, 470, 810 and so on. At position 3, where
// capsules->y is 0, the window of 934 shows those at 130, 470 and 810.
static constexpr double top = -550, step = 340;
static constexpr double windowWidth = 550, windowHeight = 934;
static constexpr double rollTime = 1, slideTime = 2.5;
static constexpr stage::Ease rollStyle = ease::inOutBack;
static constexpr double awayY = -3 * step;

CapsuleModule::CapsuleModule(stage::Container* layer, double columnX, std::string_view pictures, std::string moveSound)
    : capsules(make<stage::Container>()), moveSound_(std::move(moveSound)) {
    layer->add(this);
    x = columnX;
    auto* girder = add(getImage("capsule_grider", "texture_atlas"));
    girder->x = -10;
    add(capsules);
    double y = top;
    for (const char picture : pictures) {
        stage::DisplayObject* capsule;
        if (picture == '*') {
            capsule = heroCapsule = getGafMovieClip("gaf_tobrin_capsule");
            heroCapsule->loop = false;
        } else {
            capsule = getImage(std::string("capsule_") + picture, "texture_atlas");
        }
        capsules->add(capsule)->centrePivot();
        capsule->y = y;
        capsule->touchable = false;
        y += step;
    }
    mask = make<stage::Quad>(windowWidth, windowHeight);
    mask->x = -windowWidth / 2;
}

bool CapsuleModule::roll(int by) {
    if (locked || position_ + by < lowest || position_ + by > highest) return false;
    if (taps_.add(by)) level().owner.play(follow());
    return true;
}

stage::Story CapsuleModule::follow() {
    while (const int steps = taps_.take()) {
        // roll() tests a tap against position_ alone, not against taps still noted, so their sum
        // can overshoot: two steps up from 5 make 7, which is held to 6.
        const int to = std::clamp(position_ + steps, lowest, highest);
        if (locked || to == position_) continue;
        if (!moveSound_.empty()) playSceneSound(moveSound_);
        // position_ changes before the roll, so taps meanwhile are tested against where the column
        // is going. From 3 to 4, y falls by 340.
        const double y = capsules->y - (to - std::exchange(position_, to)) * step;
        co_await tweened(capsules, rollTime, {.y = y, .style = rollStyle});
        signals.dispatchSignal("rolled");
    }
}

void CapsuleModule::hideAway() {
    capsules->y = awayY;
}

stage::Wait CapsuleModule::slideIn() {
    return tweened(capsules, slideTime, {.y = 0, .style = rollStyle});
}
