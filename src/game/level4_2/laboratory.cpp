/*
 * Runs the laboratory, whose state rests on a few flags: revealed lifts the dark for a while, open
 * marks the door as blown open and the room as foggy, masked tells which edge of the fog stops the
 * hero. Before the explosion he can only peep in by the card reader. A violet mushroom from the
 * factory leads through receive() and explode() to burst(), which sets open and so swaps the
 * reader for the room, the fog and the computer. From then on fogStopsHero() watches his position,
 * and the computer can open the exit in the barracks once.
 */
#include "game/level4_2/laboratory.h"

#include "engine/util.h"
#include "game/ambient/lamplight.h"
#include "game/ambient/veil.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/simplelift.h"
#include "game/level4_2/barracks.h"
#include "game/level4_2/factory.h"

using stage::Story;

static constexpr stage::Point maskedPivot{274, 202};
static constexpr double cameraSpeed = 260;
static constexpr double peekTime = 5, peekFades = 2, lightTime = 1, flaskPause = 1;
static constexpr double maskStep = 100, backStep = 70;

// Frames.
static constexpr int atReader = 7, readerLightGoes = 25;
// The screen is white from frame 109 to frame 114 of the flask's clip.
static constexpr int flash = 109, flashOver = 114;
static constexpr int shrugs = 13, doorIsOpen = 131;
static constexpr int turnsBack = 25;
static constexpr int exitShows = 90, doneFrom = 167, doneTo = 190;

Laboratory::Laboratory(Game& base) : Floor(base, scene::laboratory) {
    addThings(scene::laboratoryThings);
    for (const stage::Point lamp : scene::laboratoryLamps)
        make<LampLight>(layer("level_content_bg"), lamp, LampLightData::level4_2Blue);
    darken(scene::darkLaboratoryHall, [this] { return visited(); });
    // This veil is kept, unlike the one over the hall, because useReader() changes how fast it
    // fades. While the lift is still moving the room stays dark, unless it's revealed.
    darkness =
        darken(scene::darkLaboratory, [this] { return revealed || (open && visited() && !game.lift->moving()); });
    keepBesideHero("buble_tobrin_gasmask", scene::thoughtOfMask);
    errorSound = sceneSound("bg1_komp_display_error");

    hero->addWalkStayAnims("gaf_tobrin_walk_gasmask", "walk_gasmask", "gaf_tobrin_stay_gasmask", "stay_gasmask",
                           maskedPivot, maskedPivot);
    hero->setWalkContentKey("walk");
    hero->setStayContentKey("stay");
    addActions();
    // Started once here, this story runs on beside the others and waits until the room is open.
    play(fogStopsHero());
}

/// Where two overlap, the later one takes the tap.
void Laboratory::addActions() {
    addFloor(scene::laboratoryHall, scene::laboratoryLine)->name = "floor_laboratory_hall";
    addFloor(scene::laboratoryRoom, scene::laboratoryLine, [this] { return open; })->name = "floor_laboratory";
    // The two ways through the fog exclude each other by masked. Without a gas mask there is no
    // way in to tap, and walking in by the floor ends in turnBack().
    addWay("fog", scene::intoFog, &Laboratory::enterFog, [this] {
        return open && !masked && has("gasmask");
    })->unmark();
    addWay("fog", scene::outOfFog, &Laboratory::leaveFog, [this] { return masked; })->unmark();
    addAction(scene::laboratoryReader, &Laboratory::useReader, [this] {
        return !open;
    })->addPart(scene::laboratoryDoor);
    addAction(scene::computer, &Laboratory::openExit, [this] { return open && !exitAsked; });
}

/// The card isn't good enough, but the door lets him see what lies behind it.
Story Laboratory::useReader() {
    auto *looking = clip("tobrin_look_door_sensor"), *light = clip("tobrin_look_light_blue");
    co_await walkTo(scene::heroAtReader);
    hero->hide();
    // The dark fades more slowly for the peep, over 2 seconds, and goes back to 1 second at the
    // end.
    darkness->time = peekFades;
    revealed = true;
    playSceneSound("bg1_tobrin_look_door_sensor");
    // These go on until hush(), so they last just as long as the view through the door.
    for (const char* sound : {"bg1_kolba1", "bg1_kolba2_3_4_5", "bg1_zliden_work"}) hear(sound);
    looking->visible = light->visible = true;
    co_await all(played(looking, 1, atReader), played(light, 1, atReader));
    co_await stage::seconds(peekTime);
    hush();
    revealed = false;
    play(shown(light, readerLightGoes));
    co_await shown(looking, atReader);
    hero->show();
    co_await walkTo(scene::heroFromReader);
    darkness->time = lightTime;
}

// What the factory sends.

Story Laboratory::receive(Mushroom mushroom) {
    auto *green = clip("flask_green"), *others = clip("flask_2_3_4_5"), *flask = clip("flask_" + nameOf(mushroom));
    // The mushroom's own flask takes the place of the green one, and the others stand still
    // meanwhile.
    green->visible = false;
    others->stopAt(1);
    flask->visible = true;
    flask->stopAt(1);
    revealed = true;
    // 1 second for the light and 1 more to look at the flask, so 2 in all before anything happens.
    co_await stage::seconds(lightTime + flaskPause);

    playSceneSound("bg1_kolba1_exploade_" + nameOf(mushroom));
    if (mushroom == Mushroom::violet)
        co_await explode(flask);
    else
        co_await played(flask);
    co_await stage::seconds(flaskPause);
    revealed = false;
    // After the explosion the room stays as it is. Otherwise the flasks are put back a second
    // after the dark has been called for, ready for the next mushroom.
    if (open) co_return;
    co_await stage::seconds(lightTime);
    flask->visible = false;
    green->visible = true;
    others->play();
}

Story Laboratory::explode(stage::Clip* flask) {
    co_await played(flask, 1, flash);
    game.screenWhiteOver->visible = true;
    co_await played(flask, flash, flashOver);
    // burst() follows without a wait in between, so the room is already changed when the white is
    // next drawn away.
    game.screenWhiteOver->visible = false;
    burst();
    co_await played(flask, flashOver);
}

void Laboratory::burst() {
    // This one flag closes the reader, opens the room's floor, the fog and the computer, and wakes
    // fogStopsHero().
    open = true;
    for (const char* gone : {"zliden_comp_work", "comp_display"}) clip(gone)->visible = false;
    thing("fog")->visible = true;
    start("fog_particles");
    start("comp_display_error");
    errorSound->play({.loops = -1});
    playSceneSound("bg1_zliden_komp_work_off");
    auto* guard = start("zliden_comp_work_off");
    // The clip is passed as a parameter because it is copied into the coroutine, while the lambda
    // itself is gone after this statement; a capture would then dangle.
    play([](stage::Clip* idler) -> Story {
        co_await played(idler);
        co_await repeated(idler, shrugs, idler->totalFrames());
    }(guard));

    // Its leaf stands before those who pass.
    clip("door_massive")->stopAt(doorIsOpen);
    thing("door_over")->visible = true;
    for (const char* near : {"door_massive", "door_over", "door_sensor_blue"})
        layer("level_content_og")->add(thing(near));
    game.factory->breakDown();
}

// The fog.

Story Laboratory::fogStopsHero() {
    while (true) {
        co_await stage::until([this] {
            // With the mask on he is stopped when he comes left of fogEnds, without it when he
            // goes right of fogBegins. heroIsFree() keeps this from cutting into another story.
            return open && heroIsFree() && (masked ? hero->x < scene::fogEnds : hero->x > scene::fogBegins);
        });
        // For example, masked is false and he has no gas mask: neither of the first two applies,
        // so he turns back.
        game.act(masked ? takeMaskOff() : has("gasmask") ? putMaskOn() : turnBack());
    }
}

Story Laboratory::enterFog() {
    co_await approach(walkTo(scene::heroBeforeFog));
    co_await putMaskOn();
}

Story Laboratory::leaveFog() {
    co_await approach(walkTo(scene::heroInFog));
    co_await takeMaskOff();
}

Story Laboratory::putMaskOn() {
    co_await walkTo(scene::heroChangesMask);
    co_await perform("tobrin_use_gasmask", "bg1_tobrin_use_gasmask");
    hero->setWalkContentKey("walk_gasmask");
    hero->setStayContentKey("stay_gasmask");
    co_await walkTo(hero->position() + stage::Point{maskStep, 0});
    // Set only after the step of 100 to the right, since from here on he is measured against
    // fogEnds instead of fogBegins.
    masked = true;
}

Story Laboratory::takeMaskOff() {
    co_await walkTo(scene::heroChangesMask);
    hero->turnLeft();
    // Taking the mask off is played backwards, from the last frame to the first.
    const int end = clip("tobrin_deuse_gasmask")->totalFrames();
    co_await perform("tobrin_deuse_gasmask", "bg1_tobrin_deuse_gasmask", {.from = end, .to = 1});
    hero->setWalkContentKey("walk");
    hero->setStayContentKey("stay");
    co_await walkTo(hero->position() - stage::Point{maskStep, 0});
    masked = false;
}

Story Laboratory::turnBack() {
    // The lambda is kept in a variable because its coroutine reads this through it, and it must
    // live until all() below is done.
    const auto stepBack = [this]() -> Story {
        co_await frame(clip("buble_tobrin_gasmask"), turnsBack);
        co_await walkTo(hero->position() - stage::Point{backStep, 0});
        hero->turnRight();
    };
    // The walk that brought him into the fog is still going and would work against the step back.
    hero->move.stop();
    co_await all(thought(clip("buble_tobrin_gasmask"), "bg1_tobrin_gasmask_buble"), stepBack());
}

// The computer.

Story Laboratory::openExit() {
    // Set before the first wait and not taken back, so the computer can't be used a second time.
    exitAsked = true;
    if (hero->moving()) hero->move.stop();
    errorSound->stop();
    clip("comp_display_error")->visible = false;
    playSceneSound("bg1_komp_display_open_door");
    // Played beside this story rather than awaited, because it ends in a loop.
    play(showOpenDoor());
    co_await frame(clip("comp_display_open_door"), exitShows);
    // The barracks are revealed before the camera gets there and concealed before it leaves;
    // hide() waits until it is back here, so nothing vanishes in view.
    game.barracks->reveal();
    co_await game.lookAt(*game.barracks, cameraSpeed);
    co_await game.barracks->openExit();
    co_await stage::seconds(lightTime);
    game.barracks->conceal();
    co_await game.lookAt(*this, cameraSpeed);
    game.barracks->hide();
}

Story Laboratory::showOpenDoor() {
    auto* display = start("comp_display_open_door");
    // It runs once to frame 190 and then repeats frames 167 to 190, the closing part of that same
    // run.
    co_await played(display, 1, doneTo);
    co_await repeated(display, doneFrom, doneTo);
}
