/*
 * Scripts the robot's walks, the ride between floors and the camera as coroutines. A ride takes
 * its target from the lift console and boards both passengers, then runs the lift and the change
 * of picture at the same time. The floor left behind is hidden last, so it stays in view while the
 * camera moves away.
 */
#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/robo.h"
#include "game/core/actors/simplelift.h"
#include "game/core/gui/liftconsole.h"
#include "game/core/managers/camera.h"
#include "game/level4_2/barracks.h"
#include "game/level4_2/factory.h"
#include "game/level4_2/farm.h"
#include "game/level4_2/game.h"

using stage::Story;

static constexpr double robotSetsOff = 250, robotIsNear = 150, robotAbove = 8;
static constexpr double secondThought = 0.2;  // after a floor was chosen
static constexpr double liftReach = 150, cameraRides = 200;
static constexpr double screenTime = 1.5, upFromFactory = 0.7;

Story Game::arrive() {
    play(robotGoes(lift->position() + scene::robotInLift));
    co_await walkTo(lift->position() + scene::heroInLift);
    levelStarting();
}

// The robot.

void Game::robotFollows() {
    robot->follow(hero, {.farthest = robotSetsOff, .nearest = robotIsNear, .above = robotAbove});
}

Story Game::robotGoes(stage::Point to) {
    co_await robot->goTo(to);
    robot->turnRight();
}

stage::Wait Game::lookAt(const Floor& floor, double speed, stage::Ease style) {
    return camera->moveToTarget(floor.name, speed, style);
}

// The lift.

Floor& Game::floorAt(const std::string& station) const {
    // The station must be the name of one of the floors, because the search result is dereferenced
    // as it is.
    return **std::ranges::find(floors, station, &Floor::name);
}

/// Or farther in.
bool Game::heroIsAtLift() const {
    // A hero left of the entrance is measured as if he stood at its x: 400 to the left and 100
    // lower gives 100, which is near enough. On the right the full distance counts, so 160 is too
    // far.
    const stage::Point entrance = lift->position() + scene::liftEntrance, at = heroPosition();
    return distance({std::max(at.x, entrance.x), at.y}, entrance) < liftReach;
}

// The target is read after the pause, so the console's choice at that moment counts. The same
// floor, or a hero out of reach, ends the ride before anything has changed.
Story Game::ride() {
    co_await stage::seconds(secondThought);
    Floor &from = floorAt(lift->station()), &to = floorAt(liftConsole->station());
    if (&to == &from || !heroIsAtLift()) co_return;
    liftConsole->setShown(false);
    co_await lift->board({hero, scene::heroInLift}, {robot, scene::robotInLift, roboSpeed});
    hero->turnRight();
    robot->turnRight();
    co_await all(lift->moveToStation(to.name), changeFloor(from, to));
    co_await lift->leave();
    if (&to == farm || (&to == barracks && barracks->exitIsOpen())) robotFollows();
}

Story Game::changeFloor(Floor& from, Floor& to) {
    location = &to;
    to.show();
    // Down to the factory the black begins at once, on the way up 0.7 seconds after the lift has
    // started.
    if (&to == factory)
        co_await skipTo(to, 0);
    else if (&from == factory)
        co_await skipTo(to, upFromFactory);
    else
        co_await lookAt(to, cameraRides);
    from.hide();
}

/// The factory lies so deep that the way there isn't shown.
Story Game::skipTo(const Floor& floor, double delay) {
    co_await stage::seconds(delay);
    co_await tweened(screenBlackOver, screenTime, {.alpha = 1, .style = ease::out});
    // The camera jumps while the screen is fully black, so the cut isn't seen.
    camera->setToTarget(floor.name);
    co_await tweened(screenBlackOver, screenTime, {.alpha = 0, .style = ease::out});
}
