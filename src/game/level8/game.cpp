/*
 * Puts the level together and decides what can be touched when. init() builds in a fixed order:
 * scenery and hero first, then the computer with its programs, then the touch actions, and last
 * the stories that run by themselves and the hero's arrival. The actions stay registered
 * throughout; each asks its condition, which reads switchUsed, crystal or teleportReady, so a
 * story opens or closes an action by changing that state. The puzzle reports back through its
 * "solved" signal, which sends the hero to watch the rune.
 */
#include "game/level8/game.h"

#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/managers/camera.h"
#include "game/core/managers/touchmanager.h"
#include "game/level8/objects/advert.h"
#include "game/level8/objects/installer.h"
#include "game/level8/objects/runepuzzle.h"
#include "game/level8/scene.h"
#include "game/util/os/ossplashscreen.h"
#include "game/util/os/profcall.h"

static constexpr stage::Point crystalPivot{274, 201};

Game::Game() : BasicLevel("level8", {.atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::addLayers() {
    BasicLevel::addLayers();
    // The screen lies on the wall: behind the hero, and to be touched.
    layer("level_content")->insert(layersManager.add("computer", "level_content"), 1);
    layersManager.addSortObject(layerHero, layersManager.add("obelisk", "layer_hero"), scene::obeliskFoot);
}

void Game::init() {
    BasicLevel::init();
    addThings(scene::things);
    for (const stage::Point lamp : scene::lamps) make<LampLight>(layer("level_content_bg"), lamp, scene::lampLight);
    addHero(scene::heroAtStart);
    hero->hide();
    // The two keys given here, "walk_with_crystal" and "stay_with_crystal", are the ones that
    // carryCrystal() selects, so they must stay the same in both places.
    hero->addWalkStayAnims("gaf_tobrin_walk_with_crystal", "walk_with_crystal", "gaf_tobrin_stay_with_crystal",
                           "stay_with_crystal", crystalPivot, crystalPivot);
    carryCrystal(false);
    addParallax({.content = 100, .over = 150}, scene::parallaxWidth);
    camera = make<Camera>(layerLevel, 0, 0, scene::width, scene::height);
    camera->setPosition(scene::view.x, scene::view.y);
    audioListenerCamera->x = scene::view.x;
    audioListenerCamera->y = scene::view.y;
    notebook = make<HelpNotebook>("notebook_bg", scene::notebookPage);

    // Sets computer, installer, puzzle, call and advert, which have no value until then. Stories
    // and cheats that use them must come after it.
    addComputer();
    addThings(scene::thingsInFront);
    addActions();
    startIdling();
    act(arrive());
}

void Game::addComputer() {
    auto* screen = layer("computer");
    computer = make<Computer>(screen, scene::computer, ComputerData{.albums = scene::albums});
    computer->available = [this] { return heroFree(); };
    for (const char* icon : {"icons/install_archive", "icons/progarm"}) computer->addPicture(icon);
    // Both programs are windows of the computer's own system, so the computer has to exist first.
    installer = make<Installer>(*computer->os);
    puzzle = make<RunePuzzle>(*computer->os, layer("obelisk"), scene::runesOnObelisk);
    // rune() still names the rune just solved, because the number goes up only in dealNext().
    puzzle->signals.addSignalListener("solved", [this] { act(watchRune(puzzle->rune())); });
    call = make<ProfCall>(screen, scene::call, ProfCallData{.message = "gaf_comp_call_to_professor_1"});
    // Also when the screen sleeps.
    addForUpdate([this] { thing("comp_rings")->visible = call->rings(); });
    advert = make<Advert>(screen, scene::computer);

    auto* cover = make<OSSplashScreen>(screen, scene::computer, scene::screenWidth, scene::screenHeight);
    cover->name = "sleeping_screen";
    cover->addClock(22, 10);
    // Both borders count as away: a hero standing exactly at nearScreenFrom or nearScreenTo is no
    // longer near.
    cover->away = [this] {
        return roomAwake && !call->message->visible &&
               (hero->x <= scene::nearScreenFrom || hero->x >= scene::nearScreenTo);
    };
    const auto goThere = [this] {
        if (heroFree()) hero->move.to(scene::beforeScreen, heroOn(scene::room));
    };
    addTouchArea(cover, scene::screenWidth, scene::screenHeight, {.click = goThere});
}

void Game::addActions() {
    addFloor(scene::floor, scene::room)->name = "floor";
    // n is captured by value, so each action keeps the number of its own switch.
    for (std::size_t n = 0; n < std::size(scene::switches); ++n)
        addAction(
            scene::switches[n].spot, [this, n] { return useSwitch(n); }, [this, n] { return !switchUsed[n]; });
    const auto onTheLeft = [this] { return hero->x < scene::leftOfObelisk.spot.at.x; };
    // Of this condition and the next two, exactly one holds at a time: left approach, right
    // approach, or the touch once the teleport is ready. A hero exactly at the spot's x counts as
    // on the right.
    addApproach(scene::leftOfObelisk.spot, scene::leftOfObelisk.to, scene::room,
                [=, this] { return !teleportReady && onTheLeft(); });
    addApproach(scene::rightOfObelisk.spot, scene::rightOfObelisk.to, scene::room,
                [=, this] { return !teleportReady && !onTheLeft(); });
    addAction(scene::obelisk, &Game::touchObelisk, [this] { return teleportReady; });
    addAction(scene::rabbit, &Game::takeCrystal, [this] { return crystal == Crystal::atRabbit; });
    addAction(scene::socket, &Game::setCrystal, [this] { return crystal == Crystal::carried; });
}

// Changes only which animations the hero uses. The state in crystal is separate and has to be set
// by the caller.
void Game::carryCrystal(bool with) {
    hero->setWalkContentKey(with ? "walk_with_crystal" : "walk");
    hero->setStayContentKey(with ? "stay_with_crystal" : "stay");
}

void Game::cheat(int key) {
    if (key == 'Y') startsFast = true;
    if (key == 'Q' && switchesOn < 3) {
        switchesOn = 3;
        // Closes the actions of the switches too, so the hero can't use one after the computer was
        // started this way.
        std::ranges::fill(switchUsed, true);
        play(startComputer());
    }
    if (key == 'W' && roomAwake && !installerCame) play(install());
    if (key == 'R' && installerCame) installer->skip();
    if (key == 'A') puzzle->setShown(true);
    if (key == 'S') puzzle->solveNow();
    // The limit of 3 is needed: dealNext() has no frames or pieces for a fourth rune.
    if (key == 'D' && puzzle->isPlayable() && puzzle->rune() < 3) play(puzzle->dealNext());
    if (key == 'F' && crystal == Crystal::none) skipRunes();
    if (key == 'H' && roomAwake && !call->visible) play(secondCall());
    if (key == 'G') {
        // Nothing waits for the advert here, so the teleport is ready even while it is still open.
        play(advert->shown());
        teleportReady = true;
    }
    if (key == 'L') destroyLevel();
}
