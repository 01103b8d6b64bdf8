/*
 * Takes the hero through a pipe from one door to another. goIn() hides him and lets a clip play in
 * his place, crawlTo() moves him unseen to the other door, and comeOut() there plays the second
 * clip and shows him again. The steps rely on this order, because only the last one makes him
 * visible. Each sound starts at the place of its door.
 */
#include "game/level5/objects/pipedoor.h"

#include "engine/audio/soundsdefinition.h"
#include "engine/util.h"
#include "game/core/actors/hero.h"

using stage::Point, stage::Story;

static constexpr int opened = 26, closing = 38;  // frames of the door
static constexpr Point pivot{275, 200};
static constexpr double crawlTime = 1.5, rumbleDelay = 0.5;

// Seen from the door, for either side.
static constexpr Point beforeDoor[] = {{-63, 83}, {62, 83}}, enteringAt[] = {{-338, -117}, {337, -117}};
static constexpr Point outOfDoor[] = {{-38, 84}, {37, 84}}, leavingAt[] = {{283, -197}, {-285, -197}};

// Returns the sound so that the caller can move it while it plays, as crawlTo() does.
static RelativeSound* playAt(Point at, const std::string& key) {
    auto& sounds = level().soundsWith(key);
    auto* sound = sounds.createRelativeSound({key, sounds.group, SoundPlayData{.destroyAfter = true}});
    sound->x = at.x;
    sound->y = at.y;
    return sound;
}

PipeDoor::PipeDoor(stage::Container* layer, Point at)
    : at(at),
      entering(layer->add(getGafMovieClip("gaf_bg2_tobrin_in_pipe_door"))),
      leaving(layer->add(getGafMovieClip("gaf_bg2_tobrin_out_pipe_door"))),
      door(layer->add(getGafMovieClip("gaf_bg2_pipe_door"))) {
    entering->visible = leaving->visible = false;
    door->setPivot(pivot.x, pivot.y);
    door->setPosition(at);
}

Story PipeDoor::open() {
    playAt(at, "bg2_pipe_door_open");
    co_await played(door, 1, opened);
}

Story PipeDoor::close() {
    playAt(at, "bg2_pipe_door_close");
    co_await played(door, closing);
}

Story PipeDoor::goIn(Side side) {
    auto* hero = level().hero;
    co_await hero->walk(at + beforeDoor[side], {.speed = level().heroSpeed});
    hero->turnTo(at.x);
    co_await open();
    hero->hide();
    entering->setPosition(at + enteringAt[side]);
    // The clip is flipped about its own origin, so the right side also needs a place across the
    // door: x 337 instead of -338.
    entering->scaleX = side == left ? 1 : -1;
    entering->visible = true;
    playAt(at, "bg2_tobrin_in_pipe_door");
    co_await played(entering);
    co_await close();
    // The clip stays until the door has closed in front of it.
    entering->visible = false;
}

Story PipeDoor::crawlTo(const PipeDoor& other) const {
    // Captures nothing and takes its points by value, since this coroutine runs on after crawlTo()
    // and its lambda are gone. It starts 0.5 seconds late and the sound moves for 1.5, so it
    // arrives 0.5 seconds after the hero.
    const auto rumble = [](Point from, Point to) -> Story {
        co_await stage::seconds(rumbleDelay);
        auto* sound = playAt(from, "bg2_tobrin_pipe_transfer");
        level().owner.tween(crawlTime).to(sound->x, to.x).to(sound->y, to.y).style(ease::inOut);
    };
    level().owner.play(rumble(at, other.at));
    co_await tweened(level().hero, crawlTime, {.x = other.at.x, .y = other.at.y, .style = ease::inOut});
}

Story PipeDoor::comeOut(Side side) {
    auto* hero = level().hero;
    leaving->setPosition(at + leavingAt[side]);
    leaving->scaleX = side == left ? -1 : 1;
    // The first frame has to be in place before the door opens and lets it be seen.
    leaving->stopAt(1);
    leaving->visible = true;
    co_await open();
    playAt(at, "bg2_tobrin_out_pipe_door");
    co_await shown(leaving);
    // He takes over where the clip leaves him, and the door closes behind him.
    hero->setPosition(at + outOfDoor[side]);
    side == left ? hero->turnLeft() : hero->turnRight();
    hero->show();
    co_await close();
}
