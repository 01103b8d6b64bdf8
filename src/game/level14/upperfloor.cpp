/*
 * Runs the upper floor: two doors that move by themselves, the tap spots, and the stories of the
 * professor, the projector and the caged animal. Doors and spots ask conditions on the hero's
 * position, so a place answers differently from either side of a door. The professor's state leads
 * from onHisWay through hasAdvice, hasPaper and hasNothing to works and decides what a tap on him
 * does. The flag traded, set at the cage, changes his words. Stories await ranges of one clip in
 * turn, and mostly leave the idle loops to play, so that they can go on.
 */
#include "game/level14/upperfloor.h"

#include "game/ambient/lamplight.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/simplelift.h"
#include "game/core/actors/unidoor.h"
#include "game/level14/lowerfloor.h"
#include "game/level14/objects/turrets.h"
#include "game/level14/scene.h"

using stage::Story;

// Frames of the professor.
static constexpr int noticesThem = 149, wavesTo = 219, greeted = 603, outOfTheWay = 720, inStudy = 827, standsTo = 1180;
static constexpr int wantsToTell = 1228, paperGiven = 1313, backAgain = 1317;
// Part of his walk to the study, frames 604 to 827; someoneComes looks at the clip's frame to open
// the glass door for him.
static constexpr int doorForHim = 692, behindDoor = 749;  // it's open for him between them
// Of the cage.
static constexpr int idleTo = 140, refused = 401, berryGiven = 520, halfTaken = 897, contentFrom = 1031,
                     contentTo = 1193;
// Of the doors.
static constexpr int entranceShut = 10, entranceOpen = 52, entranceCloses = 96, glassShut = 1, glassOpen = 31;

static constexpr struct { int from, to; } holograms[] = {{1, 160}, {161, 187}, {188, 277}, {278, 348}, {349, 428}};

static constexpr int glassRate = 40;
static constexpr double greetingDelay = 0.1;

UpperFloor::UpperFloor(Game& base) : Floor(base, "upper_floor") {
    addThings(scene::upperThings);
    for (const stage::Point lamp : scene::upperLamps)
        make<LampLight>(layer("level_content_bg"), lamp, scene::lampLight);
    // Added after the lamps because they share level_content_bg, where the later one lies on top.
    addThings(scene::professorClips);
    turrets = make<Turrets>(*this);
    // Needs the professor's clip, and has to come before professorWaits, which watches the
    // entrance.
    addDoors();
    addActions();
    play(repeated(clip("bg1_cage"), 1, idleTo));
    play(repeated(clip("bg1_hologram"), holograms[0].from, holograms[0].to));
    play(professorWaits());
}

void UpperFloor::addDoors() {
    // Copied into the doors' conditions, which are still asked after this method has returned.
    const auto reaches = [this](stage::Point door, double reach) { return game.heroDistance(door) <= reach; };
    entrance = make<UniDoor>(
        clip("bg1_enter_door"),
        UniDoor::Way{entranceShut, entranceOpen,
                     [=, this] { return heroIsFree() && reaches(scene::beforeEntrance, scene::entranceReach); },
                     "door_enter_open"},
        UniDoor::Way{entranceOpen + 1, entranceCloses,
                     [=, this] {
                         // A moving lift shuts it even while the hero isn't free; otherwise he has
                         // to be free and more than 220 away.
                         return game.lift->moving() ||
                                (heroIsFree() && !reaches(scene::beforeEntrance, scene::entranceReach));
                     },
                     "door_enter_close"});
    entrance->signals.addStateListener("state", "opening", [this] { reactor.fade(true); });
    entrance->signals.addStateListener("state", "closing", [this] {
        // If he went into the laboratory instead, its sound goes on behind the shut door.
        if (hero->x > scene::entrance.x) reactor.fade(false);
    });

    auto *glass = clip("bg1_glass_door"), *professorClip = clip("bg1_mad_professor_handshake");
    glass->rate = glassRate;
    const auto someoneComes = [=, this] {
        const int frame = professorClip->currentFrame();
        return (frame >= doorForHim && frame <= behindDoor) ||
               (heroIsFree() && reaches(scene::study, scene::studyReach));
    };
    // Opens with frames 1 to 31 and closes with the same frames backwards. It doesn't close while
    // he's in the study, however far from the door he is.
    studyDoor = make<UniDoor>(
        glass, UniDoor::Way{glassShut, glassOpen, someoneComes, "door_glass_open"},
        UniDoor::Way{glassOpen, glassShut, [=, this] { return !someoneComes() && !heroLeftOfStudyDoor(); },
                     "door_glass_close"});
    studyDoor->signals.addStateListener("state", "opening", [this] { studyHum.fade(true); });
    studyDoor->signals.addStateListener("state", "closing", [this] { studyHum.fade(false); });
}

/// Where two overlap, the later one takes the tap.
void UpperFloor::addActions() {
    // An open entrance lets both floors take taps, a shut one only the floor on his side: at x =
    // 1600 passable(true) holds and passable(false) doesn't.
    const auto passable = [this](bool heroInHall) {
        return entrance->isOpen() || (hero->x > scene::entrance.x) == heroInHall;
    };
    addFloor(scene::laboratoryFloor, scene::upperWay, [=] { return passable(false); })->name = "floor_laboratory";
    addFloor(scene::hallFloor, scene::upperWay, [=] { return passable(true); })->name = "floor_hall";

    // The entrance opens for him while he comes.
    addApproach(scene::hall, scene::heroWaitsForEntrance, scene::upperWay,
                [this] { return hero->x <= scene::entrance.x && !entrance->isOpen(); });
    // Whom the professor hasn't greeted yet only looks in.
    addApproach(scene::laboratory, scene::heroWaitsInHall, scene::upperWay,
                [this] { return hero->x > scene::entrance.x && !entrance->isOpen() && professor != onHisWay; });
    addAction(
        scene::liftAbove, [this] { return game.rideTo(*game.lower); }, [this] { return game.liftDoorAbove->isOpen(); });
    addAction(scene::hologram, &UpperFloor::useHologram, [this] { return heroLeftOfStudyDoor(10); });
    // Holds for hasAdvice, hasPaper and works. After giving the paper he takes no taps until he
    // sits down.
    const auto waitsForHero = [this] { return professor != onHisWay && professor != hasNothing; };
    addAction(scene::professor, &UpperFloor::speakToProfessor,
              [=, this] { return heroLeftOfStudyDoor(10) && waitsForHero(); });
    // From x = 546 to 1493, between the study door and the entrance.
    const auto beforeStudy = [this] { return !heroLeftOfStudyDoor(10) && hero->x <= scene::entrance.x; };
    addApproach(scene::hologramBehindGlass, scene::heroInStudy, scene::upperWay, beforeStudy);
    addApproach(scene::professorBehindGlass, scene::heroInStudy, scene::upperWay,
                [=] { return beforeStudy() && waitsForHero(); });
    // In the doorway, from 546 to 566, the hero counts as outside for the study's spots and as
    // inside for the cage, so from there he first steps clear of the door either way.
    addAction(scene::cage, &UpperFloor::visitAnimal, [this] { return !traded && !heroLeftOfStudyDoor(-10); });
    addApproach(scene::cageBehindGlass, scene::heroBeforeCage, scene::upperWay,
                [this] { return !traded && heroLeftOfStudyDoor(-10); });
}

bool UpperFloor::heroLeftOfStudyDoor(double distance) const {
    // A positive distance moves the line into the study, a negative one out of it: 10 asks for x
    // below 546, -10 for x below 566.
    return hero->x < scene::study.x - distance;
}

bool UpperFloor::laboratorySeen() const {
    // Counts from the moment the door begins to open; while it closes, his side alone decides.
    const std::string& state = entrance->signals.getState("state");
    return state == "opening" || state == "open" || hero->x <= scene::entrance.x;
}

void UpperFloor::wakeTurrets() {
    turrets->wake();
}

// The professor.

Story UpperFloor::professorWaits() {
    auto* he = clip("bg1_mad_professor_handshake");
    co_await stage::until([this] { return entrance->signals.getState("state") == "opening"; });
    co_await stage::seconds(greetingDelay);
    playSceneSound("bg1_mad_professor_start");
    co_await played(he, 1, noticesThem);
    // Not awaited, so that he goes on waving while the story watches for the hero. The handshake
    // then continues at frame 220.
    play(repeated(he, noticesThem, wavesTo));
    co_await stage::until(
        [this] { return heroIsFree() && game.heroDistance(scene::professorGreets) < scene::greetingReach; });
    game.act(greetEachOther());
}

Story UpperFloor::greetEachOther() {
    co_await walkTogether(scene::heroGreets, game.dryad, scene::dryadGreets);
    hero->turnLeft();
    hero->hide();
    game.dryad->turnLeft();
    game.dryad->hide();
    playSceneSound("mad_professor_handshake");
    co_await played(clip("bg1_mad_professor_handshake"), wavesTo + 1, greeted);
    // Only started here: he walks on by himself to frame 827, while this story ends at 720, when
    // he has cleared the way.
    play(professorGoesToStudy());
    hero->setPosition(scene::heroGreeted);
    hero->show();
    game.dryad->show();
    co_await frame(clip("bg1_mad_professor_handshake"), outOfTheWay);
}

Story UpperFloor::professorGoesToStudy() {
    auto* he = clip("bg1_mad_professor_handshake");
    co_await played(he, greeted + 1, inStudy);
    // Until now his spots took no taps, since waitsForHero is false for onHisWay.
    professor = hasAdvice;
    co_await repeated(he, inStudy, standsTo);
}

Story UpperFloor::speakToProfessor() {
    if (hero->moving()) hero->move.stop();
    if (professor == hasPaper) {
        co_await takeProfessorsPaper();
    } else if (professor == hasAdvice) {
        co_await thought(clip(traded ? "bg1_madproff_bubble_halves" : "bg1_madproff_bubble_go_bottom"),
                         "mad_proffesor_bubble_go_bottom");
        // Set after the advice was shown, so the paper takes another tap.
        professor = hasPaper;
    } else {
        // Left for works, as his spots are off in onHisWay and hasNothing.
        co_await thought(clip("bg1_madproff_bubble_monkey"), "mad_proffesor_bubble_monkey");
    }
}

Story UpperFloor::takeProfessorsPaper() {
    auto* he = clip("bg1_mad_professor_handshake");
    co_await walkTo(scene::heroTakesPaper);
    hero->turnLeft();
    hero->hide();
    playSceneSound("mad_proffesor_let_code_start");
    co_await played(he, standsTo + 1, wantsToTell);
    co_await thought(clip(traded ? "bg1_madproff_bubble_halves" : "bg1_madproff_bubble_animal"),
                     "mad_proffesor_bubble_animal");
    playSceneSound("mad_proffesor_let_code_end");
    co_await played(he, wantsToTell + 1, paperGiven);
    // Turns his spots off, so that the paper is given once.
    professor = hasNothing;
    hero->show();
    play(game.takeHalf("paper_code_2"));
    // Ends the gesture with frames 1314 to 1317, then stands as before from 827 to 1180.
    play(repeatedAfter(he, {paperGiven + 1, backAgain}, {inStudy, standsTo}));
}

void UpperFloor::professorSitsDown() {
    // In any other state the call does nothing, so he doesn't sit down with the paper still to
    // give.
    if (professor != hasNothing) return;
    professor = works;
    clip("bg1_mad_professor_handshake")->stop();
    clip("bg1_mad_professor_handshake")->visible = false;
    start("bg1_mad_professor_in_chair");
}

// The projector.

Story UpperFloor::useHologram() {
    co_await touch(scene::heroAtHologram, right, "tobrin_switch_hologram", nextHologram());
}

Story UpperFloor::nextHologram() {
    // Goes round the five: after the last, (4 + 1) % 5 is 0 again.
    hologram = (hologram + 1) % std::size(holograms);
    co_await repeated(clip("bg1_hologram"), holograms[hologram].from, holograms[hologram].to);
}

// The animal in the cage.

Story UpperFloor::visitAnimal() {
    game.dryad->stay();
    co_await walkTo(scene::heroBeforeCage);
    co_await walkTo(scene::heroAtCage);
    hero->turnLeft();
    hero->hide();
    if (has("berry"))
        co_await trade();
    else
        co_await refuse();
    hero->show();
    co_await walkTo(scene::heroBeforeCage);
}

Story UpperFloor::refuse() {
    playSceneSound("animal_agressive");
    co_await played(clip("bg1_cage"), idleTo + 1, refused);
    // Idles again without being awaited, so the hero can step back and return later with a berry.
    play(repeated(clip("bg1_cage"), 1, idleTo));
}

Story UpperFloor::trade() {
    auto* cage = clip("bg1_cage");
    playSceneSound("animal_trade");
    co_await played(cage, refused + 1, berryGiven);
    // Taken between two ranges that follow without a gap, so it leaves the hero while the clip
    // runs on.
    takeAway("berry");
    co_await played(cage, berryGiven + 1, halfTaken);
    // Turns off both of the cage's spots, so the half is given once, and makes the professor show
    // the bubble of the halves.
    traded = true;
    play(game.takeHalf("paper_code_1"));
    play(repeatedAfter(cage, {halfTaken + 1, contentFrom}, {contentFrom, contentTo}));
}
