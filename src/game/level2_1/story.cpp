/*
 * Plays the opening of a level and the lift rides between its floors. After the entrance a story
 * waits for the hero to come nearer, then the meeting hands over the notebook and at its end sets
 * liftRuns. A ride moves the lift and changes the floors at the same time, and floors, lift
 * stations and camera targets are found by the same names.
 */
#include "engine/audio/sounds.h"
#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/simplelift.h"
#include "game/core/gui/cutscene.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/gui/liftconsole.h"
#include "game/core/managers/camera.h"
#include "game/level2_1/game.h"
#include "game/level2_1/greenhouse.h"
#include "game/level2_1/lab.h"

#include <algorithm>

using stage::Story;

static constexpr double entranceDelay = 1, professorPause = 0.2;
static constexpr double arrowsTime = 0.6, arrowsScale = 1.2, arrowsStay = 25;
static constexpr double secondThought = 0.2;  // after a floor was chosen
static constexpr double downTime = 1;         // as a floor's upTime, on all ways down

Story Game::arrive() {
    play(lab->lighted());
    play(lab->robotComes());
    co_await stage::seconds(entranceDelay);
    co_await walkTo(scene::heroEnters);
    levelStarting();
    play(comeNearer());
}

Story Game::comeNearer() {
    co_await stage::until([this] { return hero->x > scene::heroIsSeen; });
    act(meetProfessor());
}

Story Game::meetProfessor() {
    co_await lab->greet();
    getNotebook();
    co_await stage::seconds(professorPause);
    // Isn't awaited, so the professor's work goes on while the lift comes.
    play(lab->startWork());
    co_await lift->moveToStation(lab->name);
    liftRuns = true;
}

void Game::getNotebook() {
    notebook = professorsNotebook;
    notebook->showHelpButton();
    play(pointAtNotebook());
}

Story Game::pointAtNotebook() {
    notebookArrows->visible = true;
    notebookArrows->play();
    // The tween names just the end values, so the start, transparent and 1.2 times as large, has
    // to be set first.
    notebookArrows->alpha = 0;
    notebookArrows->setScale(arrowsScale);
    startTween(notebookArrows, arrowsTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::out});
    co_await stage::seconds(arrowsStay);
    hideArrows();
}

void Game::watchFilm() {
    // A film asked for while the hero is busy is dropped, not put off.
    if (heroFree()) act(film->interlude());
}

// The lift.

bool Game::heroIsInLift() const {
    return hero->x < scene::liftEnds;
}

Floor* Game::floorAt(const std::string& station) const {
    const auto found = std::ranges::find(floors, station, &Floor::name);
    return found == floors.end() ? nullptr : *found;
}

Story Game::ride() {
    co_await stage::seconds(secondThought);
    // Read after the short wait, so a floor chosen meanwhile counts, and a hero who has stepped
    // out stays behind.
    Floor *from = floorAt(lift->station()), *to = floorAt(liftConsole->station());
    if (!to || to == from || !heroIsInLift()) co_return;
    liftConsole->setShown(false);
    lift->addPassenger(hero);
    putHeroUnder("lift_over");
    // Both have to end before the hero returns to his usual layer and is no longer a passenger.
    co_await all(lift->moveToStation(to->name), changeFloor(*from, *to));
    putHeroUnder("acts");
    lift->removePassenger(hero);
}

void Game::putHeroUnder(const char* next) {
    auto* layers = layer("centerground");
    layerHero->removeFromParent();
    // The index is taken after the removal, which shifts the layers above him. In the order of
    // scene::layers "acts" drops from 6 to 5, and inserting at 5 puts him right below it.
    layers->insert(layerHero, static_cast<std::size_t>(layers->indexOf(layer(next))));
}

/// The hero is seen on the way between them as long as he's on the one or the other.
Story Game::changeFloor(Floor& from, Floor& to) {
    // A larger top lies lower, so this asks whether the ride goes up: from 1308 to 668 it waits
    // the greenhouse's 3 seconds, and back down 1 second.
    co_await stage::seconds(from.plan.top > to.plan.top ? to.plan.upTime : downTime);
    if (&from == greenhouse) lab->folderIsNeeded = !greenhouse->isOpen();
    co_await from.darkened();
    to.enter();
    // The camera jumps while the floor left behind is dark and the new one isn't lit yet.
    camera->setToTarget(to.name);
    co_await to.lighted();
}
