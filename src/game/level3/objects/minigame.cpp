/*
 * Runs one gear puzzle: gears are dragged from the tray to points, and the board is solved when
 * rotation reaches the second motor. hitTest() chooses the gear, takeTouch() follows it from press
 * to release, and drag() keeps deciding where it would rest. Pressing and releasing both call
 * spreadRotation(), which works out anew which gears turn and calls complete() once the end motor
 * does. After that, touches are ignored.
 */
#include "game/level3/objects/minigame.h"

#include "engine/util.h"
#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"
#include "stage/stage.h"

#include <algorithm>

static constexpr double boardX = 54, trayX = -207;
static constexpr double snapDistance = 25, fingerSnapDistance = 40;
static constexpr double fingerMargin = 15;
static constexpr double tapReach = 10;  // farther it's a drag
static constexpr double wobbleAngle = 14 * Util::TO_RADIANS;
static constexpr double refusalTime = 0.8;
// Two degrees, so 180 updates make a full turn.
static constexpr double turn = 2 * Util::TO_RADIANS;  // in a frame

Minigame::Minigame(stage::Container* layer, int number, const GearBoard& board) : board_(board) {
    layer->add(this);
    name = "board_" + std::to_string(number);
    x = boardX;
    put(this, getImage("minigame/gears_back", "texture_atlas"), {trayX, 0});
    put(this, getImage("minigame/bg" + std::to_string(number), "texture_atlas"));
    addGears("small", board.small);
    addGears("medium", board.medium);
    addGears("motor", {board.start, board.end});
    refusal_ = put(this, getImage("minigame/refusal", "texture_atlas"));
    refusal_->alpha = 0;
    spreadRotation();
    level().addForUpdate([this] {
        for (const Gear& gear : gears_)
            if (gear.turns && !gear.held) gear.image->rotation += turn;
    });
}

void Minigame::addGears(const std::string& type, const std::vector<stage::Point>& places) {
    for (int number = 1; const stage::Point& place : places) {
        auto* image = add(getImage("gear_" + type, "texture_atlas"));
        image->name = type + "_" + std::to_string(number++);
        image->centrePivot();
        image->setPosition(place);
        // The touch handler below keeps a reference to this element. A std::deque leaves such
        // references valid when it grows at its end; a vector wouldn't.
        Gear& gear = gears_.emplace_back(Gear{image, place, place, image->width() / 2});
        image->touchable = type != "motor";
        // Motors get no handler and can't be moved, but they stand in gears_ like the others, so
        // they block points and pass on rotation.
        if (!image->touchable) continue;
        make<TouchableObject>(image)->setCursorMouseOver("hand");
        image->onTouch([this, &gear](const stage::Touch& touch) { takeTouch(gear, touch); });
    }
}

stage::DisplayObject* Minigame::hitTest(stage::Point own) {
    if (!takesTouchAt(own)) return nullptr;
    // The distance allowed beyond a gear's edge. A touch 30 from the centre of a gear with radius
    // 20 is 10 beside it: a finger gets it, a mouse doesn't.
    double nearest = stage::Stage::current().touchScreen ? fingerMargin : 0;
    stage::DisplayObject* found = nullptr;
    for (const Gear& gear : gears_) {
        // Negative inside the gear. As nearest shrinks with each hit, the gear whose edge is
        // nearest, or which is hit deepest, wins.
        const double beside = distance(own, gear.image->position()) - gear.radius;
        if (!gear.image->touchable || beside > nearest) continue;
        nearest = beside;
        found = gear.image;
    }
    return found;
}

void Minigame::takeTouch(Gear& gear, const stage::Touch& touch) {
    using enum stage::TouchPhase;
    if (isSolved_) return;
    if (touch.phase == began) {
        gear.held = true;
        pressedAt_ = touch.at;
        wobble_.settle();
        // A held gear passes nothing on, so whatever turned only through it stops at once.
        spreadRotation();
        playSceneSound("mini_button");
    }
    if (!gear.held) return;
    const stage::Point pointer = fromRoot(touch.at);
    // Also on release, so that gear.set belongs to the last position of the pointer.
    drag(gear, pointer);
    if (touch.phase != ended) return;
    gear.held = false;
    // Must come before spreadRotation(), which measures from the image's position, and held must
    // be false by then or the gear would be left out.
    gear.image->setPosition(gear.set);
    spreadRotation();
    if (gear.set != gear.tray) {
        playSceneSound("mini_gear_on");
        return;
    }
    if (distance(touch.at, pressedAt_) < tapReach) wobble_.start(gear.image, wobbleAngle);
    // The gear went back to the tray although the pointer is within 25 of a point, so something is
    // in its way there. The player is shown which point was refused.
    const auto meant = std::ranges::find_if(
        board_.points, [&](const stage::Point& point) { return distance(pointer, point) < snapDistance; });
    if (meant != board_.points.end()) refuse(gear, *meant);
}

void Minigame::refuse(const Gear& gear, stage::Point point) {
    playSceneSound("mini_gear_wrong");
    // An earlier fade would go on pulling alpha down under the new one.
    refusalFades_.stop();
    refusal_->setPosition(point);
    // Makes the ring as wide as the gear: for a radius of 30 and an image 80 wide the scale is
    // 0.75.
    refusal_->setScale(2 * gear.radius / refusal_->ownBounds().width);
    refusal_->alpha = 1;
    refusalFades_ = startTween(refusal_, refusalTime, {.alpha = 0, .style = ease::in});
}

/// The gear follows the pointer, and jumps onto a free point near it.
void Minigame::drag(Gear& gear, stage::Point pointer) {
    // A finger reaches farther, but not past a point that it's on.
    const auto* point = freePoint(gear, pointer, snapDistance);
    // Two passes, as freePoint() doesn't look for the nearest point. With one pass of 40, a point
    // 35 away could win over one 10 away that stands earlier in the list.
    if (!point && stage::Stage::current().touchScreen) point = freePoint(gear, pointer, fingerSnapDistance);
    gear.set = point ? *point : gear.tray;
    gear.image->setPosition(point ? *point : pointer);
}

const stage::Point* Minigame::freePoint(const Gear& gear, stage::Point pointer, double reach) const {
    const auto free = [&](const stage::Point& point) {
        // Tried with this gear's own radius, so a point may be free for a small gear and not for a
        // medium one.
        const GearPlace there{point, gear.radius};
        return distance(pointer, point) < reach && std::ranges::all_of(gears_, [&](const Gear& other) {
                   return &other == &gear || there.fits(other.place());
               });
    };
    const auto last = std::find_if(board_.points.rbegin(), board_.points.rend(), free);
    return last == board_.points.rend() ? nullptr : &*last;
}

/// From the first motor through all gears that mesh.
void Minigame::spreadRotation() {
    for (Gear& gear : gears_) gear.turns = false;
    // The constructor adds the motors after all other gears, the start before the end.
    Gear &start = gears_[gears_.size() - 2], &end = gears_.back();
    start.turns = true;
    std::vector<const Gear*> reached{&start};
    // The list grows while it's walked, hence the index. The turns flag lets each gear in only
    // once, so the loop ends even where gears mesh in a ring.
    for (std::size_t i = 0; i < reached.size(); ++i)
        for (Gear& gear : gears_) {
            if (gear.turns || gear.held || !reached[i]->place().meshes(gear.place())) continue;
            gear.turns = true;
            reached.push_back(&gear);
        }
    if (end.turns) complete();
}

void Minigame::complete() {
    isSolved_ = true;
    for (const Gear& gear : gears_) gear.image->touchable = false;
    playSceneSound("mini_gear_work");
}
