/*
 * Plays the professor's floor, from the welcome to the hero's way out. The level calls robotComes,
 * greet and startWork; the robot's departure in greet starts from where robotComes brought it.
 * After that the player's actions lead on, and `work` decides which of them are open: startWork
 * sets waitsForTomato, giveTomato sets hasTomato and finally done, which opens the exit. Stories
 * that are played run alongside, while awaited ones hold up the next step.
 */
#include "game/level2_1/lab.h"

#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/level.h"
#include "game/level2_1/objects/labcomputer.h"
#include "game/level2_1/objects/professor.h"

using stage::Story;

// Frames of the clips.
static constexpr int professorRemembers = 65, robotScans = 70, greeted = 360;
// Frames of the ventilation lights at which each fan begins to turn.
static constexpr int firstFan = 50, secondFan = 125;
static constexpr int doorHasPower = 110;
// The farewell is played only up to this frame.
static constexpr int photoTaken = 111;

static constexpr double professorSpeed = 170, frightSpeed = 100;  // the second on top of the hero's own
static constexpr double robotComesTime = 2, robotGoesTime = 3;
static constexpr double leavingSpeed = 50, leavingTime = 1, leavingScale = 0.75;  // through the door
static constexpr double stationWakes = 1, firstHint = 10;                         // seconds after he sat down

Lab::Lab(std::function<void()> showFilm) : Floor(scene::lab) {
    addThings(scene::labThings);
    auto* particles = clip("lamp_particles_2");
    particles->playFrom(Util::randomRangeInt(1, particles->totalFrames()));
    for (const char* fan : {"fan_1", "fan_2"}) thing(fan)->rotation = Util::randomRangeInt(0, 360) * Util::TO_RADIANS;
    for (const scene::Glow& light : scene::labGlows) play(glow(light));
    computer = make<LabComputer>(layer("computer"), scene::computer, std::move(showFilm));
    professor = make<Professor>(level().layerHero);
    professor->speed = professorSpeed;
    professor->setPosition(scene::professorGreets);
    professor->turnLeft();
    // Puts him into the depth sorting of the hero's layer, by his feet.
    level().layersManager.addSortObject(level().layerHero, professor, professor->footShiftY);
    workSound = sceneSound("professor_work");
    sceneSound("floar1_comps")->play({.loops = -1});

    // Not offered while a bubble shows, so two hints don't overlap.
    addAction(scene::professor, &Lab::hint, [this] {
        return work == Work::waitsForTomato && !thinking();
    })->addPart(scene::professorsMarker);
    addAction(scene::table, &Lab::giveTomato, [this] { return canGiveTomato(); });
    addAction(scene::exit, &Lab::leave, [this] { return work == Work::done; });
}

// The professor welcomes the hero, and his robot has a look at him too.

Story Lab::robotComes() {
    const auto [x, y] = scene::robotLooks;
    co_await tweened(clip("robo_helper_fly"), robotComesTime, {.x = x, .y = y});
}

// One clip carries the scene: it halts at frame 65 for the professor's bubble, goes on, sets off
// the scan at 70 and gives the hero back at 360.
Story Lab::greet() {
    co_await walkTo(scene::heroGreets);
    hero->turnRight();
    playSceneSound("tobrin_proff_hands");
    auto* greeting = cutTo("tobrin_professor_hands", professor);
    co_await frame(greeting, professorRemembers);
    greeting->stop();
    playSceneSound("professor_buble_driada");
    co_await shown(clip("professor_buble_driada"));
    playSceneSound("tobrin_proff_hands_end");
    greeting->play();
    co_await frame(greeting, robotScans);
    // Not awaited, so the handshake goes on during the scan, and the robot may still be flying off
    // when greet ends.
    play(scanHero());
    co_await frame(greeting, greeted);
    cutBack(greeting);
}

Story Lab::scanHero() {
    auto* robot = clip("robo_helper_fly");
    robot->visible = false;
    co_await shown(clip("robo_helper_scan"));
    robot->visible = true;
    // The goal is relative to where the robot hovers now.
    const stage::Point away = robot->position() + scene::robotGoes;
    co_await tweened(robot, robotGoesTime, {.x = away.x, .y = away.y});
    robot->visible = false;
}

// He goes back to work, and the station wakes.

Story Lab::startWork() {
    co_await professor->goTo(scene::professorAtDesk);
    professor->hide();
    playSceneSound("professor_sit");
    co_await shown(clip("professor_sit"));
    start("professor_work");
    workSound->play({.loops = -1});
    // Set only when he sits, so until then neither the hint nor the table can be used.
    work = Work::waitsForTomato;
    play(wakeStation());
    co_await stage::seconds(firstHint);
    // Checked again after ten seconds, as the hero may have brought the tomato or asked for a hint
    // meanwhile. Whoever awaits startWork waits for all this too.
    if (!thinking() && work == Work::waitsForTomato) co_await think("bubble_tomato");
}

Story Lab::wakeStation() {
    co_await stage::seconds(stationWakes);
    computer->on();
    auto* leds = start("ventelation_leds");
    co_await frame(leds, firstFan);
    // turn() never ends, so it must be played: awaiting it would keep the second fan from
    // starting.
    play(turn("fan_1", 0.9));
    co_await frame(leds, secondFan);
    leds->stop();
    play(turn("fan_2", 1.4));
}

// The angle is added on each tick: 0.9 degrees make a full turn in 400 ticks. The name is taken by
// value because the story outlives the call.
Story Lab::turn(std::string fan, double degrees) {
    for (auto* blades = thing(fan);; co_await stage::ticks(1)) blades->rotation += degrees * Util::TO_RADIANS;
}

// He says what he needs.

void Lab::hint() {
    // The first that fits wins: a tomato in hand comes before the folder, and the folder before
    // the plain wish.
    play(think(canGiveTomato() ? "bubble_use_tomato" : folderIsNeeded ? "bubble_folder" : "bubble_tomato"));
}

Story Lab::think(std::string bubble) {
    playSceneSound(bubble == "bubble_tomato" ? "professor_buble_pomidor" : "professor_buble_papka");
    co_await shown(clip(bubble));
}

bool Lab::thinking() const {
    for (const char* bubble : {"bubble_tomato", "bubble_folder", "bubble_use_tomato"})
        if (clip(bubble)->visible) return true;
    return false;
}

// The tomato makes his machine work, and that one opens the way out.

bool Lab::canGiveTomato() const {
    return work == Work::waitsForTomato && has("tomato");
}

Story Lab::giveTomato() {
    // Changed before the walk, which closes both the hint and the table at once, so the tomato
    // can't be given twice.
    work = Work::hasTomato;
    co_await walkTo(scene::heroAtTable);
    hero->turnRight();
    takeAway("tomato");
    co_await perform("tobrin_set_tomato", "tobrin_pomidor_proffesor");
    // The goodbye waits for both, whichever takes longer.
    co_await all(takeFright(), cook());
    co_await sayGoodbye();
    work = Work::done;
}

Story Lab::takeFright() {
    co_await hero->walk(scene::heroInFear, {.speed = level().heroSpeed + frightSpeed});
    hero->turnLeft();
    auto* trembling = cutTo("tobrin_fear");
    for (int times = 2; times > 0; --times) co_await played(trembling);
    cutBack(trembling);
}

// Swaps the table's clips from normal through working to stable. The professor's working clip is
// hidden while he rejoices twice, then started again.
Story Lab::cook() {
    clip("table_normal")->visible = false;
    playSceneSound("floar1_table_work");
    co_await shown(clip("table_work"));
    start("table_stable");
    // Runs beside his joy and isn't awaited here.
    play(powerDoor());
    clip("professor_work")->visible = false;
    for (int times = 2; times > 0; --times) co_await shown(clip("professor_happy"));
    start("professor_work");
}

Story Lab::powerDoor() {
    playSceneSound("floar1_door_exit_start");
    auto* leds = clip("door_exit_leds");
    leds->visible = true;
    co_await played(leds);
    // The exit is served only once its lights have played through and its clip has reached frame
    // 110.
    co_await played(clip("door_exit"), 1, doorHasPower);
    serve(scene::exitDoor);
}

Story Lab::sayGoodbye() {
    silence(workSound);
    clip("professor_work")->visible = false;
    playSceneSound("professor_up");
    co_await shown(clip("professor_up"));
    // The sitting professor was only a clip. The actor, hidden since startWork, is placed where
    // that clip ends and shown again.
    professor->setPosition(scene::professorGotUp);
    professor->show();
    co_await walkTogether(scene::heroInPhoto, professor, scene::professorInPhoto);
    hero->turnLeft();
    professor->turnRight();
    co_await perform("farewell", "tobrin_proff_bye_bye", {.to = photoTaken, .with = professor});
}

Story Lab::leave() {
    level().levelEnding();
    co_await walkTo(scene::heroInDoor);
    const MoveData outside{.speed = leavingSpeed};
    // He walks, shrinks to three quarters and fades at the same time; the level is complete only
    // after the slower of the two has ended.
    co_await all(hero->walk(scene::heroLeaves, outside),
                 tweened(hero, leavingTime, {.scaleX = leavingScale, .scaleY = leavingScale, .alpha = 0}));
    level().levelComplete();
}
