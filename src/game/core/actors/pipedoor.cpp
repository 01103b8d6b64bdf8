/*
 * Plays the hero's way through a pipe from one door to another. Each step is a story to be
 * awaited, in the order goIn, crawlTo and then comeOut on the other door. The first leaves the
 * hero hidden and the last shows him again; in between, clips at the doors stand in for him while
 * his real position travels along.
 */
#include "game/core/actors/pipedoor.h"

#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/level.h"

using stage::Point, stage::Story;

static constexpr int opened = 26, closing = 38;  // frames of the door
static constexpr Point pivot{275, 200};
static constexpr double crawlTime = 1.5, rumbleDelay = 0.5;

// Seen from the door, for either side.
static constexpr Point beforeDoor[] = {{-63, 83}, {62, 83}}, enteringAt[] = {{-338, -117}, {337, -117}};
static constexpr Point outOfDoor[] = {{-38, 84}, {37, 84}}, leavingAt[] = {{283, -197}, {-285, -197}};

PipeDoor::PipeDoor(stage::Container* layer, Point at, std::string keyPrefix)
    : at(at),
      prefix(std::move(keyPrefix)),
      entering(layer->add(getGafMovieClip("gaf_" + prefix + "tobrin_in_pipe_door"))),
      leaving(layer->add(getGafMovieClip("gaf_" + prefix + "tobrin_out_pipe_door"))),
      door(layer->add(getGafMovieClip("gaf_" + prefix + "pipe_door"))) {
    entering->visible = leaving->visible = false;
    // The door turns on this pivot and is placed by it, so the offsets above count from the same
    // point.
    door->setPivot(pivot.x, pivot.y);
    door->setPosition(at);
}

Story PipeDoor::open() {
    playSceneSoundAt(prefix + "pipe_door_open", at);
    co_await played(door, 1, opened);
}

Story PipeDoor::close() {
    playSceneSoundAt(prefix + "pipe_door_close", at);
    co_await played(door, closing);
}

Point PipeDoor::before(Side side) const {
    // For a door at (500, 300) the first entry gives (437, 383).
    return at + beforeDoor[side];
}

Story PipeDoor::goIn(Side side) {
    auto* hero = level().hero;
    hero->turnTo(at.x);
    co_await open();
    // He disappears only when the door is open, and the clip takes over in the same step.
    hero->hide();
    entering->setPosition(at + enteringAt[side]);
    // One clip serves both sides, mirrored for the other; the offsets are mirrored to match.
    entering->scaleX = side == left ? 1 : -1;
    entering->visible = true;
    playSceneSoundAt(prefix + "tobrin_in_pipe_door", at);
    co_await played(entering);
    co_await close();
    // The clip stays until the door has closed.
    entering->visible = false;
}

Story PipeDoor::crawlTo(const PipeDoor& other) const {
    // Runs beside the crawl instead of before it. The sound starts 0.5 seconds late and travels
    // for 1.5, so it arrives half a second after the hero.
    level().owner.play(rumbleTo(other.at));
    co_await tweened(level().hero, crawlTime, {.x = other.at.x, .y = other.at.y, .style = ease::inOut});
}

Story PipeDoor::rumbleTo(Point end) const {
    co_await stage::seconds(rumbleDelay);
    auto* sound = playSceneSoundAt(prefix + "tobrin_pipe_transfer", at);
    level().owner.tween(crawlTime).to(sound->x, end.x).to(sound->y, end.y).style(ease::inOut);
}

Story PipeDoor::comeOut(Side side) {
    auto* hero = level().hero;
    leaving->setPosition(at + leavingAt[side]);
    leaving->scaleX = side == left ? -1 : 1;
    // The first picture already stands there while the door opens.
    leaving->stopAt(1);
    leaving->visible = true;
    co_await open();
    playSceneSoundAt(prefix + "tobrin_out_pipe_door", at);
    co_await shown(leaving);
    // He is placed and turned before he is shown, so he isn't seen for a moment at the place where
    // the crawl ended.
    hero->setPosition(at + outOfDoor[side]);
    side == left ? hero->turnLeft() : hero->turnRight();
    hero->show();
    co_await close();
}
