/*
 * Runs the floor with the funnel and the conveyor, where the hero uses his card at the glass door,
 * has the robot take a barrel, and can step into the portal. A mushroom chosen on the panel goes
 * to throwIn(), which takes the camera up to the laboratory, awaits what happens to it there and
 * comes back. breakDown() may be called during that wait, so works is read again afterwards; once
 * false, it shuts the funnel and the portal for good.
 */
#include "game/level4_2/factory.h"

#include "engine/audio/soundsdefinition.h"
#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/core/actors/simplelift.h"
#include "game/core/actors/unidoor.h"
#include "game/level4_2/laboratory.h"
#include "game/level4_2/objects/consoleselectmush.h"
#include "game/level4_2/objects/forest.h"

using stage::Story;

static constexpr stage::Point withBarrelWalks{195, 197}, withBarrelStays{192, 192};  // pivots
static constexpr int doorShut = 1, doorOpen = 31, beltIsFree = 105;                  // frames
static constexpr double upstairs = 400;                                              // the camera's speed
static constexpr double hushTime = 1, soundTime = 1.5;
static constexpr double portalFades = 1, lightsFade = 0.6;

Factory::Factory(Game& base) : Floor(base, scene::factory) {
    addThings(scene::factoryThings);
    const auto heroIsNear = [this] {
        return visited() && readerKnowsHero && game.heroDistance(scene::glassDoor) < scene::glassDoorReach;
    };
    // Shutting is the exact opposite of opening, so the door also shuts when he leaves the floor;
    // it then plays frames 31 to 1, backwards. The lambda copies heroIsNear, because the door
    // keeps asking long after this local is gone.
    glassDoor = make<UniDoor>(clip("glass_door"), UniDoor::Way{doorShut, doorOpen, heroIsNear, "bg4_glass_door_open"},
                              UniDoor::Way{doorOpen, doorShut, [=] { return !heroIsNear(); }, "bg4_glass_door_close"});
    keepBesideHero("buble_card", scene::thoughtOfCard);
    addSounds();
    teachRobotToCarry();
    addActions();
}

void Factory::addSounds() {
    const auto hum = [](const char* key) {
        auto* sound = sceneSound(key);
        sound->play({.loops = -1});
        return sound;
    };
    conveyorSound = hum("bg4_conveyor");
    machineSound = hum("bg4_factory");
    portalSound = hum("bg4_portal");
    firewoodSound = hum("bg4_firewood_fly");
}

// Only registers the pictures and sounds under their keys; takeBarrel() switches the robot to
// them, and Farm::throwBarrel() back to walk and stay.
void Factory::teachRobotToCarry() {
    const auto withBarrel = [](const char* clip, stage::Point pivot) {
        auto* content = getGafMovieClip(clip);
        content->setPivot(pivot.x, pivot.y);
        return content;
    };
    game.robot->addWalkContent("walk_with_barrel", withBarrel("gaf_robo_walk_with_barrel", withBarrelWalks),
                               game.soundManager->getDefinition("scene_sounds_sys")
                                   ->createRelativeSound({"robo_move", GlobalParametrs::AUDIO_G_LEVEL_SOUNDS}));
    game.robot->addStayContent(
        "stay_with_barrel", withBarrel("gaf_robo_stay_with_barrel", withBarrelStays),
        game.soundsWith("bg4_robo_stay_with_barrel")
            .createRelativeSound({"bg4_robo_stay_with_barrel", GlobalParametrs::AUDIO_G_LEVEL_SOUNDS}));
}

/// Where two overlap, the later one takes the tap.
void Factory::addActions() {
    addFloor(scene::factoryHall, scene::factoryLine)->name = "floor_factory_hall";
    // From the hall the room needs an open door, but once he is behind it he can walk there even
    // when it has shut.
    addFloor(scene::factoryRoom, scene::factoryLine, [this] {
        return hero->x >= scene::behindGlassDoor || glassDoor->isOpen();
    })->name = "floor_factory";
    addAction(scene::glassDoorReader, &Factory::useReader, [this] {
        return !readerKnowsHero;
    })->addPart(scene::glassDoorItself);
    addAction(scene::barrel, &Factory::takeBarrel, [this] { return barrelIsThere; });
    addAction(scene::bluePortal, &Factory::enterPortal, [this] { return works; });

    mushroomPanel = make<ConsoleSelectMush>(*this, [this](Mushroom chosen) { game.act(throwIn(chosen)); });
    addAction(scene::funnel, &Factory::useFunnel, [this] { return works; });
}

Story Factory::useReader() {
    if (!has("card")) {
        play(thought(clip("buble_card"), "bg3_card_buble"));
        co_return;
    }
    co_await walkTo(scene::heroAtGlassDoor);
    co_await perform("tobrin_use_card_glass_door", "tobrin_use_card_level0");
    // Set before he steps away, as the door opens only for a known hero within its reach.
    readerKnowsHero = true;
    co_await walkTo(scene::heroFromGlassDoor);
    hero->turnRight();
}

Story Factory::takeBarrel() {
    // Cleared before the first wait, so a second tap can't start this again during the walk.
    barrelIsThere = false;
    co_await walkTo(scene::heroAwaitsBarrel);
    hero->turnLeft();
    co_await game.robotGoes(scene::robotAtBarrel);
    game.robot->hide();
    playSceneSound("bg4_robo_take_barrel");
    co_await shown(clip("robo_take_barrel"), 2);
    // The clip has stood in for the robot, so he is moved and switched to the carrying pictures
    // before he is shown again.
    game.robot->setPosition(scene::robotWithBarrel);
    game.robot->setStayContentKey("stay_with_barrel");
    game.robot->setWalkContentKey("walk_with_barrel");
    game.robot->show();
    // Makes Farm::sawBarsWay() choose the throw instead of the fright.
    game.robotHasBarrel = true;
    co_await all(game.robotGoes(game.lift->position() + scene::robotInLift),
                 walkTo(game.lift->position() + scene::heroInLift));
    hero->turnRight();
}

Story Factory::enterPortal() {
    co_await walkTo(scene::heroAtPortal);
    playSceneSound("bg4_tobrin_in_portal");
    hero->hide();
    co_await shown(clip("tobrin_in_portal"));
    co_await game.forest->visit(name);
}

void Factory::useFunnel() {
    mushroomPanel->setShown(true);
}

// What is thrown into the funnel comes out in the laboratory.

Story Factory::throwIn(Mushroom mushroom) {
    // The colour is part of clip and sound names, so each kind of mushroom needs its own set under
    // such names.
    const std::string colour = nameOf(mushroom);
    auto* belt = clip("conveyor_left_green");
    co_await walkTo(scene::heroAtFunnel);
    takeAway(itemOf(mushroom));
    co_await perform("tobrin_throw_mushroom_" + colour, "bg4_tobrin_throw_mushroom_" + colour);
    // The belt gives way to the clip named after the colour when both are done: he has stepped
    // back, and the belt has come to frame 105.
    co_await all(walkTo(hero->position() + scene::fromFunnel), frame(belt, beltIsFree));
    belt->stop();
    belt->visible = false;
    co_await shown(clip("conveyor_left_" + colour));
    start("conveyor_left_green");

    const auto fade = [this](double volume, double time) {
        for (auto* sound : {conveyorSound, machineSound}) game.owner.tween(time).to(sound->volume, volume);
    };
    const double loudness = machineSound->volume;
    fade(0, hushTime);
    game.laboratory->show();
    co_await game.lookAt(*game.laboratory, upstairs);
    co_await game.laboratory->receive(mushroom);
    // After a breakdown these sounds are stopped, so there is nothing to bring back; the portal
    // fades instead, once the camera is here to see it.
    if (works) fade(loudness, soundTime);
    co_await game.lookAt(*this, upstairs);
    game.laboratory->hide();
    if (!works) fadePortal();
}

void Factory::breakDown() {
    works = false;
    clip("conveyor_left_green")->stopAt(1);
    for (const char* gone : {"firewood_fly", "display_atom"}) {
        clip(gone)->stop();
        clip(gone)->visible = false;
    }
    start("display_factory_fail");
    // The portal's sound and lights go on for now; throwIn() sees to them through fadePortal().
    for (auto* sound : {conveyorSound, machineSound, firewoodSound}) sound->stop();
}

void Factory::fadePortal() {
    startTween(thing("portal_blue"), portalFades, {.alpha = 0, .style = ease::out});
    for (const char* light : {"light_1", "light_2"})
        startTween(thing(light), lightsFade, {.alpha = 0, .style = ease::out});
    silence(portalSound, portalFades);
}
