/*
 * Tells the level as stories that run side by side and wait for each other through a few shared
 * values. The card's state decides what the console, the gate and the guard do, and gateUsers
 * decides whether the gate is open. An alarm brings the guard, his first visit starts the loss of
 * the card, and from then on the crane has to bring the card within the hero's reach. With the
 * card in the slot the console can open the gate, and leave() ends the level.
 */
#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/core/gui/buttonskip.h"
#include "game/level4_1/game.h"
#include "game/level4_1/objects/doorconsole.h"
#include "game/level4_1/objects/magnetcrane.h"
#include "game/level4_1/objects/minigamemagnet.h"
#include "game/level4_1/scene.h"

using stage::Story;
using Load = MagnetCrane::Load;

// Frames of the clips.
static constexpr int guardScanned = 172, guardAtGate = 260, guardGoes = 328, guardIsThrough = 360;
// One clip holds both movements: frames 1 to 50 open the gate and 50 to 100 shut it.
static constexpr int gateIsOpen = 50, gateIsShut = 100;
// The clip halts at this frame while the console is in use, and its rest is played afterwards.
static constexpr int atPanel = 26, cardInSlot = 43;
static constexpr int owlAtHeap = 40, cardGrasped = 27, heapWithoutCard = 15;

/// A guard who switches the siren off.
static constexpr struct {
    const char *clip, *sound;
    int off, gone;  ///< frames: the siren is, and he's through the gate
} firstGuard{"zliden_off_siren_1", "zliden_off_alarm_1", 140, 390},
    laterGuard{"zliden_off_siren_2", "zliden_off_alarm_2", 145, 330};

static constexpr double robotSetsOff = 200, robotIsNear = 120;
static constexpr double wallTime = 0.5, wallDelay = 0.3;  // of the booth
static constexpr double sirenTime = 0.8;
static constexpr double fright = 1.5, gateOpensAfter = 2, guardComesAfter = 0.5;  // seconds of an alarm
static constexpr double helperSpeed = 170;
static constexpr double exitTime = 2.2;  // until the screen grows dark

// The guard shows how the gate is opened.

Story Game::opening() {
    // A local of the story, so it lasts just as long as the story does, also when the player
    // skips.
    const SoundWhile sound(playSceneSound("cutscene_without_music"));
    auto* guard = clip("cutscene_start");
    guard->playFrom(1);
    co_await frame(guard, guardScanned);
    // Played beside the guard's clip, not awaited, so that the story can go on to wait for his
    // next frame.
    play(sweep(true));
    co_await frame(guard, guardAtGate);
    co_await moveGate(true);
    co_await frame(guard, guardGoes);
    // From here on the opening can't be skipped.
    skip->setShown(false);
    co_await frame(guard, guardIsThrough);
    co_await moveGate(false);
    co_await frame(guard, guard->totalFrames());
    guard->visible = false;
}

Story Game::arrive() {
    skip = make<ButtonSkip>();
    // A skip can come at any moment before the button goes, so this puts guard, gate and scanner
    // into the state in which the full opening would have left them.
    co_await skip->over(opening(), [this] {
        clip("cutscene_start")->visible = false;
        clip("door_enter")->stopAt(gateIsShut);
        clip("scaner_green")->stopAt(1);
    });
    // Begins only now because the opening moves the gate itself, and both would play the same
    // clip.
    play(serveGate());
    robot->show();
    sendRobot(scene::robotInside);
    robotFollows();
    hero->show();
    co_await walkTo(scene::heroInside, scene::way);
    levelStarting();
}

// The gate.

Story Game::moveGate(bool open) {
    playSceneSound(open ? "door_open" : "door_close");
    co_await played(clip("door_enter"), open ? 1 : gateIsOpen, open ? gateIsOpen : gateIsShut);
}

/// It stands open as long as somebody needs it.
Story Game::serveGate() {
    // gateUsers counts those who need the gate, so each one who adds to it must take the same away
    // again. With the guard and the helper robot both passing it is 2, and the gate shuts when the
    // second has gone. gateOpen is true only while the gate stands fully open. Whoever comes
    // during the shutting waits until it has ended; then the gate opens again.
    while (true) {
        co_await stage::until([this] { return gateUsers > 0; });
        co_await moveGate(true);
        gateOpen = true;
        co_await stage::until([this] { return gateUsers == 0; });
        gateOpen = false;
        co_await moveGate(false);
    }
}

Story Game::sweep(bool accepted) {
    auto *green = clip("scaner_green"), *red = clip("scaner_red"), *light = accepted ? green : red;
    // A sweep under way is left to finish; a second request meanwhile is dropped.
    if (green->playing() || red->playing()) co_return;
    green->visible = accepted;
    red->visible = !accepted;
    playSceneSound(accepted ? "scaner_green" : "scaner_red");
    co_await played(light);
    light->stopAt(1);
}

Story Game::useConsole() {
    return card == Card::withHero ? insertCard() : openConsole();
}

Story Game::openConsole() {
    co_await walkTo(scene::heroAtConsole);
    hero->turnRight();
    sendRobot(scene::robotAtConsole);
    auto* press = cutTo("tobrin_use_console");
    co_await played(press, 1, atPanel);
    co_await gateConsole->used();
    const auto answer = gateConsole->answer;
    if (answer == DoorConsole::Answer::alarm) setSiren(true);
    // The first open answer counts the player as a user of the gate, which keeps it open until
    // leave() takes that back. admitted stops later visits from counting again.
    if (answer == DoorConsole::Answer::open && !std::exchange(admitted, true)) {
        ++gateUsers;
        console->unmark();
    }
    co_await played(press, atPanel);
    cutBack(press);
    // The siren already sounds while the hero turns from the panel; he runs when that clip has
    // ended.
    if (answer == DoorConsole::Answer::alarm) co_await flee();
    robotFollows();
    // A hint after one refusal, before the next raises the alarm. It comes only as long as the
    // guard still has his card.
    if (answer == DoorConsole::Answer::none && gateConsole->isWary() && card == Card::withGuard)
        play(thought(clip("bubble_alarm"), ""));
}

/// Also when it stands open for somebody else, it lets nobody through without the card. Who has that uses it at the
/// console.
Story Game::tryGate() {
    co_await walkTo(scene::heroAtConsole, scene::way);
    // With the card in hand this leads to insertCard(), with the card in the slot to
    // openConsole(). Without it the red light is only shown: the console counts no refusal, so no
    // alarm can come of it.
    if (card == Card::withHero || card == Card::inSlot) co_return co_await useConsole();
    hero->turnRight();
    play(sweep(false));
    co_await perform("tobrin_sees_red", "");
}

// The alarm. They hide until a guard has switched the siren off.

void Game::setSiren(bool on) {
    clip("siren_lamp_on")->visible = on;
    thing("siren_lamp_off")->visible = !on;
    if (!on) return silence(alarm, sirenTime);
    swell(alarm, sirenTime);
}

Story Game::flee() {
    co_await stage::seconds(fright);
    // Both must end before they come back: the guard is then out of sight and the siren is off.
    co_await all(hide(), silenceSiren());
    co_await all(walkTo(scene::heroBack, scene::wayBack), robot->walk(scene::robotBack, robotOn(scene::wayBack)));
}

Story Game::hide() {
    // The running clip shows the robot too, so the real one is hidden meanwhile. The clip doesn't
    // move the two figures; they are set down at its end.
    robot->hide();
    co_await perform("robo_tobrin_run", "tobrin_robo_run");
    hero->setPosition(scene::heroHidden);
    robot->setPosition(scene::robotHidden);
    robot->show();
}

Story Game::silenceSiren() {
    // Read at the start and kept, as it chooses the guard's clip and frames here and decides below
    // whether the card gets lost.
    const bool firstTime = card == Card::withGuard;
    const auto& [coming, sound, off, gone] = firstTime ? firstGuard : laterGuard;
    co_await stage::seconds(gateOpensAfter);
    ++gateUsers;
    co_await stage::seconds(guardComesAfter);
    playSceneSound(sound);
    auto* guard = start(coming);
    co_await played(guard, 1, off);
    setSiren(false);
    co_await played(guard, off, gone);
    // At this frame he is through the gate, so it may shut while the rest of his clip still plays.
    --gateUsers;
    co_await shown(guard, gone);
    // Not awaited: that story lasts until the hero has the card, and flee() would be held up as
    // long.
    if (firstTime) play(loseCard());
}

// The booth, from which the crane is driven.

Story Game::enterBooth() {
    co_await approach(walkTo(scene::boothDoor, scene::way));
    sendRobot(scene::robotAtBooth);
    // Before he climbs in, the rail moves from the booth's layer to the hero's, on top of him.
    // leaveBooth() puts it back when he is down at the door again.
    passBehindRail(true);
    co_await walkTo(scene::boothDoor);
    startTween(thing("booth/over"), wallTime, {.alpha = 0, .delay = wallDelay});
    co_await walkTo(scene::heroInBooth);
    inBooth = true;
}

Story Game::leaveBooth() {
    co_await approach(walkTo(scene::heroInBooth));
    startTween(thing("booth/over"), wallTime, {.alpha = 1});
    co_await walkTo(scene::boothDoor);
    passBehindRail(false);
    inBooth = false;
    robotFollows();
}

void Game::passBehindRail(bool behind) {
    auto* rail = thing("poruchni");
    if (behind)
        layerHero->add(rail);
    else
        layer("booth")->insert(rail, 0);
}

Story Game::driveCrane() {
    co_await walkTo(scene::heroAtStool);
    hero->turnRight();
    // The sitting clip brings its own stool; the one in the booth returns when the hero has stood
    // up.
    thing("booth/stool")->visible = false;
    playSceneSound("tobrin_stool_sit_down");
    auto* sitting = cutTo("tobrin_sit_down");
    co_await played(sitting);
    seated = true;
    co_await craneConsole->used();
    seated = false;
    sitting->visible = false;
    co_await perform("tobrin_sit_up", "tobrin_stool_get_up");
    thing("booth/stool")->visible = true;
}

/// A small robot comes for the bomb that the crane has dug out.
Story Game::fetchBomb() {
    co_await crane->dropped(Load::bomb);
    // Asks for the gate while the helper is still on its way. It covers 591 at a speed of 170, so
    // it needs about 3.5 seconds.
    ++gateUsers;
    auto* coming = clip("robohelper_move");
    coming->visible = true;
    co_await tweened(coming, distance(coming->position(), scene::helperAtBomb) / helperSpeed,
                     {.x = scene::helperAtBomb.x, .y = scene::helperAtBomb.y});
    coming->visible = false;
    // The helper's next clip shows the bomb as well, so the fallen one has to go first.
    clip("magnet_bomb_drop")->visible = false;
    playSceneSound("robohelper_clean_bomb");
    co_await shown(clip("robohelper_bomb"));
    --gateUsers;
}

// The owl has stolen the guard's card. The crane startles it, and the card falls into the left heap.

Story Game::loseCard() {
    card = Card::withOwl;
    start("owl_with_card");
    // The crane's arrival doesn't count as a ride, so the owl keeps the card until the first order
    // to move.
    co_await stage::until([this] { return crane->rides(); });
    clip("owl_with_card")->visible = false;
    playSceneSound("owl_lost_card");
    auto* owl = start("owl_lost_card");
    co_await played(owl, 1, owlAtHeap);
    // For the rest of its clip the owl goes to a layer behind the heaps.
    layer("owl_lost_card")->add(owl);
    co_await shown(owl, owlAtHeap);
    crane->heaps[MagnetCrane::left] = Load::card;
    thing("heap_card")->visible = true;
    // blink() has no end of its own; the second story stops it when lift() puts trash in the
    // card's place in heaps.
    co_await first(blink(thing("heap_card")->position()),
                   stage::until([this] { return crane->heaps[MagnetCrane::left] != Load::card; }));
    thing("heap_card")->visible = false;

    co_await crane->dropped(Load::card);
    card = Card::lies;
    ActionSpot spot = scene::card;
    spot.at = clip("magnet_card_drop")->position() + scene::cardShift;
    // The place is copied into the action because spot belongs to this story, and the action may
    // outlast it.
    addAction(
        spot, [this, at = spot.at] { return takeCard(at); }, [this] { return card == Card::lies; });
    co_await first(blink(spot.at), stage::until([this] { return card != Card::lies; }));
}

Story Game::blink(stage::Point at) {
    auto* glint = clip("card_blink");
    glint->setPosition(at + scene::blinkShift);
    co_await pause(0.3, 2);
    while (true) {
        playSceneSound("card_blink");
        glint->playFrom(1);
        co_await pause(5, 10);
    }
}

/// In the left heap it lies too deep for his hand.
Story Game::missCard() {
    co_await walkTo(scene::heapCard.at + scene::heroBeforeCard, scene::way);
    hero->turnRight();
    play(thought(clip("bubble_magnet"), ""));
}

/// Under the magnet it hangs too high.
Story Game::lookAtMagnet() {
    co_await walkTo({clip("magnet_card")->x + scene::clumpOnMagnet.x + scene::heroBeforeCard.x, hero->y}, scene::way);
    hero->turnRight();
    play(thought(clip("bubble_drop"), ""));
}

Story Game::takeCard(stage::Point at) {
    sendRobot(at + scene::robotAtCard);
    co_await walkTo(at + scene::heroBeforeCard, scene::way);
    const stage::Point before = hero->position();
    co_await walkTo(at + scene::heroAtCard);
    // This ends the blinking in loseCard() and closes the action there. A glint cut off halfway
    // would stay in sight, hence the next line.
    card = Card::withHero;
    clip("card_blink")->visible = false;
    playSceneSound("tobrin_take_card");
    auto* taking = cutTo("tobrin_take_card");
    taking->setPosition(at + scene::takeCardShift);
    co_await played(taking, 1, cardGrasped);
    // From this frame the hero's clip holds the card, so the heap with the card gives way to one
    // without, at the same place.
    auto *heap = clip("magnet_trash_drop"), *withCard = clip("magnet_card_drop");
    heap->setPosition(withCard->position());
    heap->stopAt(heapWithoutCard);
    heap->visible = true;
    withCard->visible = false;
    give("card");
    co_await played(taking, cardGrasped);
    cutBack(taking);
    co_await walkTo(before);
    hero->turnRight();
    robotFollows();
}

// The card lets them out.

Story Game::insertCard() {
    co_await walkTo(scene::heroAtSlot);
    hero->turnRight();
    takeAway("card");
    playSceneSound("tobrin_use_card");
    auto* inserting = cutTo("tobrin_use_card");
    co_await played(inserting, 1, cardInSlot);
    thing("card_small")->visible = true;
    co_await played(inserting, cardInSlot);
    cutBack(inserting);
    card = Card::inSlot;
    gateConsole->insertCard();
    // Without repeated() the hero stops here. The next use of the console opens it, since the card
    // is then in the slot.
    if (level().allFloors->repeated()) co_await openConsole();
}

Story Game::leave() {
    levelEnding();
    robot->stay();
    hero->move.to(scene::gone, heroOn(scene::way));
    co_await robot->walk(scene::gone, robotOn(scene::way));
    // Takes back what openConsole() added when the gate opened for the player, so this must not
    // run before that. It waits for the robot so that the gate doesn't shut before it is through.
    --gateUsers;
    co_await stage::seconds(exitTime);
    levelComplete();
}

// The robot.

void Game::robotFollows() {
    auto data = robotOn(scene::way);
    // The robot sets off when the hero is 200 away and stops at 120. The difference keeps it from
    // starting and stopping at every small step of his.
    data.maxDistance = robotSetsOff;
    data.minDistance = robotIsNear;
    robot->move.pursuit(hero, data);
}

void Game::sendRobot(stage::Point to) {
    // Ends the pursuit first. The robot then stays where it was sent until robotFollows() is
    // called again.
    robot->stay();
    robot->move.to(to, robotOn(scene::way), [this] { robot->turnRight(); });
}
