/*
 * Builds the level from the tables in `scene`, and ties tappable spots to the stories that run
 * when they're tapped. Most spots carry a condition over the shared state: where the hero is, who
 * has the stick, whether the box is moved or the lift is held. The stories change that state as
 * they go, and so open and close the spots for one another. Layers come before the things put into
 * them, and the ring lock is made before the actions and stories that read it.
 */
#include "game/level7/game.h"

#include "engine/audio/soundsdefinition.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/core/gui/levelsecret.h"
#include "game/core/managers/camera.h"
#include "game/level7/objects/minigame.h"
#include "game/level7/objects/minigameflyrobots.h"
#include "game/level7/scene.h"

static constexpr stage::Point stickPivot{207, 197}, thoughtShift{-275, -250};

Game::Game() : BasicLevel("level7", {.atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    BasicLevel::init();
    for (const auto& [key, parent] : scene::layers) layersManager.add(key, parent);
    addThings(scene::things);
    for (const char* bubble : {"pipe_bubble", "current_bubble"}) keepBesideHero(bubble, thoughtShift);
    addRobot();
    addHero(scene::heroAtStart);
    // He stays unseen until `arrive` has played the teleport and shows him.
    hero->hide();
    addParallax({.content = 100, .over = 150});
    camera = make<Camera>(layerLevel, 0, 0, scene::width, scene::height);
    camera->setPosition(scene::roadView, scene::height / 2);
    // The listener moves together with the camera, as it does in `lookAt`; otherwise sounds would
    // be heard from another screen than the one in view.
    audioListenerCamera->x = scene::roadView;

    notebook = make<HelpNotebook>("help_notebook_7", scene::notebookPage);
    hideThing(scene::symbol, scene::symbolSize, scene::symbolSize);

    blockHum = sceneSound("bg1_electro_block_work_loop");
    blockHum->play({.loops = -1});
    liftIdle = sceneSound("bg1_robo_tobrin_up_down_idle");
    feastMusic = sceneSound("bg2_cutscene_loop");
    // In this group the feast's music fades along with the view, since `goDark` and `lookAt` fade
    // the same group for the hall.
    feastMusic->setSoundGroupByName(GlobalParametrs::AUDIO_G_CUTSCENE_MUSIC);

    ringLock = make<Minigame>();
    addActions();
    play(hover(clip("bg1_fireflies_fly1"), 4, 8));
    play(hover(clip("bg1_fireflies_fly2"), 6, 12));
    play(hover(clip("bg1_fireflies_fly3"), 8, 15));
    play(showLock());
    act(arrive());
}

// Besides its usual looks the robot gets a second pair for walking and standing with the stick.
// `setRobotsStick` switches between them by these keys, so the keys must match there.
void Game::addRobot() {
    robot = addRobo(scene::robotAtStart);
    robot->hide();
    const auto prepared = [](const char* key) {
        auto* clip = getGafMovieClip(key);
        clip->scaleX = -1;  // it's drawn facing left
        clip->setPivot(stickPivot.x, stickPivot.y);
        return clip;
    };
    robot->addWalkContent("walk_with_metall_stick", prepared("gaf_bg1_robo_walk_with_metall_stick"),
                          soundManager->getDefinition("scene_sounds_sys")->createRelativeSound({"robo_move"}));
    robot->addStayContent(
        "stay_with_metall_stick", prepared("gaf_bg1_robo_stay_with_metall_stick"),
        soundsWith("robo_stay_with_metall_stick").createRelativeSound({"robo_stay_with_metall_stick"}));
}

/// Where areas overlap, the later one takes the tap.
void Game::addActions() {
    const auto onRoad = [this] { return place == Place::road; };
    const auto onPlatform = [this] { return place == Place::platform; };
    addFloor(scene::roadFloor, scene::road, onRoad)->name = "road";
    platformFloor = addFloor(scene::platformFloor, scene::platform, onPlatform);
    platformFloor->name = "platform_floor";
    // While the robot carries the stick it can't serve as the lift; once the door is open the
    // stick counts as used and the ride is possible again.
    auto* above = addWay("robots_lift", scene::rideUp, &Game::rideUp,
                         [=, this] { return onRoad() && hero->x < scene::liftReach && stick != Stick::withRobot; });
    // The spot is 495 wide around x 689, so it begins at 441.5, just where the left part ends;
    // it's 382 high around y 440, so its top is at 249, where the upper part ends.
    for (const stage::Rect& part : {scene::leftOfRide, scene::aboveRide}) above->addPart(part);
    // Both ways down wait for `robotHoldsLift`, which `holdLift` sets once the lift has settled,
    // so a tap can't start the descent while the rise is still being shown.
    auto* below = addWay("robots_lift", scene::belowPlatform, &Game::rideDown,
                         [=, this] { return onPlatform() && robotHoldsLift; });
    below->addPart(scene::rightBelow);
    below->unmark();
    addEntry("robots_lift", scene::rideDown, &Game::rideDown,
             [=, this] { return onPlatform() && hero->x > scene::liftEdge && robotHoldsLift; });
    // The box comes first: pushing it sets `boxPushed`, which the stick above waits for.
    addAction(scene::box, &Game::pushBox, [=, this] { return onPlatform() && !boxPushed; });
    addAction(scene::stickAbove, &Game::throwStick,
              [=, this] { return onPlatform() && boxPushed && stick == Stick::above; });
    addAction(scene::stickBelow, &Game::fetchStick, [=, this] { return onRoad() && stick == Stick::below; });
    // Kept in a field because `setDoorOpen` changes its cursor.
    pipe = addAction(scene::pipe, &Game::usePipe, [=, this] { return onRoad() && hero->x > scene::pipeReach; });
    addAction(scene::hall, &Game::shakeHead, [this] { return place == Place::pipeEnd; });
    addAction(scene::pipeEnd, &Game::leavePipe, [this] { return place == Place::pipeEnd; });
    addAction(scene::ringLock, &Game::useLock, [=, this] { return onRoad() && !ringLock->isSolved(); });
}

/// The fly-robots have a note, and lose it when they're woken.
void Game::createSecret(const std::string& secretName) {
    if (secretName != "robots_note") return;
    addThings(scene::flyRobots);
    lights = make<MinigameFlyRobots>(layer("level_minigames"));
    // The signal comes after the panel has closed, so the fight isn't hidden behind it.
    lights->signals.addSignalListener("complete", [this] { play(fight()); });
    addAction(
        scene::lights, [this] { lights->setShown(true); },
        [this] { return place == Place::platform && !lights->isComplete(); });

    auto* note = layer("level_areas")->add(make<LevelSecret>(secretName, scene::note.width, scene::note.height));
    note->setPosition(scene::note.x, scene::note.y);
    // The note can't be taken before `fight` has reached the frame where it's lost.
    note->setCheckEnableFunction([this] { return noteLies; });
    note->signals.addSignalListener("unlock", [this] {
        auto* robots = clip("bg1_fly_robots");
        robots->stopAt(robots->totalFrames());
    });
}

void Game::cheat(int key) {
    if (key == 'Q') setDoorOpen(!doorOpen);
    if (key == 'W' && stick == Stick::above) dropStick();
    if (key == 'A') {
        const bool gives = stick != Stick::withRobot;
        // Taking the stick away leaves it marked as used, so it's dropped to the road afterwards
        // and can be fetched again.
        setRobotsStick(gives);
        if (!gives) dropStick();
    }
    if (key == 'E') skipFeast();
    if (key == 'R') blockBroken = true;
    // Opening goes through `useLock`, which also blows up the block if the lock gets solved;
    // closing just hides the panel.
    if (key == 'S' && !ringLock->isSolved()) ringLock->is("hide") ? act(useLock()) : ringLock->setShown(false);
    if (key == 'D') ringLock->setReady();
    if (key == 'F' && ringLock->is("show")) play(ringLock->splash());
    // The panel exists only if `createSecret` has made it; until then the pointer is null.
    if (key == 'G' && lights) lights->setShown(lights->is("hide"));
}
