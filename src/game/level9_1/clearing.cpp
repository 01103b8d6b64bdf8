/*
 * Runs the clearing by two states: where the hero stands, in game.place, and what the bridge is
 * doing. Floors and actions carry conditions that ask both, so changing a state is what opens and
 * closes ways and taps. Ringing the bell brings the man who first lowers the bridge; after that
 * the lever moves it, and the hero can ride up if he jumps on in time. Stories set place only
 * after a jump has ended, and the bridge's state before and after each movement.
 */
#include "game/level9_1/clearing.h"

#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/gui/notebooksheets.h"
#include "game/core/managers/parallax.h"
#include "game/level9_1/treefront.h"
#include "game/level9_1/treehouse.h"

#include <iterator>

using Place = Game::Place;
using stage::Story;

// Frames of the clips.
static constexpr int bellHangs = 40, bellTried = 68, bellHooked = 70, hookGone = 110, owlGone = 178, bellRings = 180,
                     bellRung = 222;
// The clip holds the man and the bridge together: he comes in 2 to 107, greets until 278, lowers
// the bridge until 476 and is home at 574. The lever's frames begin at 665, so the two must not
// play at once.
static constexpr int manAtDoor = 107, manGreets = 278, bridgeDown = 476, manHome = 574;
static constexpr int bridgeCreaks = 665, bridgeWaits = 700, bridgeReady = 735;
static constexpr std::pair bridgeRises{761, 830}, bridgeSinks{831, 924};
static constexpr int heroOnBridge = 28;

// think hides the others in this list, and the constructor keeps each beside the hero. A new
// bubble has to be added here for both.
static constexpr const char* thoughts[] = {"bubble_bridge", "bubble_bell", "bubble_pouch"};
static constexpr int ringsForMan = 2;
static constexpr double jumpTime = 0.5, rideTime = 4 / 3.0, jumpOffTime = 1;
static constexpr double bridgePatience = 1.5;
static constexpr double owlSees = 1100;
static constexpr double leastStarPause = 10, mostStarPause = 30;

Clearing::Clearing(Game& game) : Location("scene_center", {"scene_center_sounds"}), game(game) {
    addThings(scene::clearing::things);
    for (const char* bubble : thoughts) keepBesideHero(bubble, scene::clearing::thoughtBesideHero);
    play(repeated(clip("bridge_bell"), 1, bellHangs));
    addFloors();
    addActions();
}

void Clearing::addFloors() {
    // Joins a condition with his being on the ground. The lambda it returns outlives this call, so
    // where is copied into it.
    const auto on = [this](auto where) { return [this, where] { return game.isAt(Place::ground) && where(); }; };
    addFloor({scene::clearing::rightBank}, scene::clearing::ground, [this] { return reachesRightBank(); })->name =
        "right_bank";
    addFloor({scene::clearing::span}, scene::clearing::ground, on([this] { return bridge == Bridge::down; }))->name =
        "span";
    // With the bridge not down, each bank is a floor only for a hero already on it. Standing left
    // he can't walk to the right bank, and the span between them is gone.
    addFloor({scene::clearing::leftBank}, scene::clearing::ground,
             on([this] { return bridge == Bridge::down || hero->x < scene::clearing::leftBankTo; }))
        ->name = "left_bank";
    addFloor(scene::clearing::cap, scene::clearing::capWalkY, [this] { return game.isAt(Place::cap); })->name = "cap";
    addFloor(scene::clearing::raisedSpan, scene::clearing::raisedWalkY, [this] {
        return game.isAt(Place::bridge);
    })->name = "raised_span";
}

// Also decides whether the mushroom can be reached from the ground by the way to the owls' tree.
bool Clearing::reachesRightBank() const {
    return game.isAt(Place::ground) && (bridge == Bridge::down || hero->x > scene::clearing::rightBankFrom);
}

/// Where two overlap, the later one takes the tap.
void Clearing::addActions() {
    const auto at = [this](Place where) { return [this, where] { return game.isAt(where); }; };
    addWay("mushroom", scene::clearing::owlTreeFromGround, &Clearing::jumpOnCap, [this] { return reachesRightBank(); });
    addWay("mushroom", scene::clearing::groundFromCap, &Clearing::jumpOffCap, at(Place::cap))
        ->addPart(scene::around(scene::clearing::yellow.spot));
    addEntry("mushroom", scene::clearing::mushroomUp, &Clearing::jumpOnCap, at(Place::ground));
    addWay("mushroom", scene::clearing::mushroomDown, &Clearing::jumpOffCap, at(Place::cap));
    addEntry("owl_tree", scene::clearing::toOwlTree, &Clearing::leave, at(Place::cap));
    addAction(scene::clearing::bell, &Clearing::useBell, at(Place::ground));
    // Only a resting bridge can be moved. While it creaks, waits, awaits or moves, the lever takes
    // no tap, so two movements can't play in one clip.
    addAction(scene::clearing::lever, &Clearing::pullLever,
              [this] { return game.isAt(Place::ground) && (bridge == Bridge::up || bridge == Bridge::down); });
    // The thought is for a bridge he has never seen down; afterwards he knows the lever.
    addAction(scene::clearing::raisedBridge, &Clearing::thinkOfBridge,
              [this] { return game.isAt(Place::ground) && bridge == Bridge::up && !bridgeWasDown; });
    // Open only in the short wait after the lever. jumpOnBridge changes the state at once, which
    // closes it again.
    addEntry("bridge", scene::clearing::waitingBridge, &Clearing::jumpOnBridge,
             [this] { return game.isAt(Place::ground) && bridge == Bridge::waits; });
    addEntry(
        "house", scene::house::doorIn, [this] { return game.house->goIn(); }, at(Place::ground));
    addWay("bridge", scene::clearing::groundFromBridge, &Clearing::jumpOffBridge, at(Place::bridge))
        ->addPart(scene::around(scene::clearing::lever));
    addWay("bridge", scene::clearing::offBridge, &Clearing::jumpOffBridge, at(Place::bridge));
    // The green herb is for a hero on the raised bridge, the yellow one for him on the ground.
    // heroIn is copied into the condition, which is asked long after this loop is over.
    for (const auto& [spot, heroIn] :
         {std::pair(scene::clearing::greenHerb, Place::bridge), {scene::clearing::yellowHerb, Place::ground}})
        addAction(spot, &Clearing::missPouch, [this, heroIn = heroIn] {
            return game.isAt(heroIn) && !has("bundle") && game.house->manNeedsHerbs();
        });
    game.addPatch(*this, scene::clearing::green, Place::bridge);
    game.addPatch(*this, scene::clearing::yellow, Place::ground);
}

Story Clearing::arrive() {
    game.parallax->setTarget(hero);
    co_await perform("tobrin_start_level", "tobrin_level_start");
    hero->turnLeft();
    game.sheets->showHelpButton();
    level().levelStarting();
}

// The mushroom, over which the way to the owls' tree leads.

Story Clearing::jumpOnCap() {
    co_await approach(walkExactlyTo(scene::clearing::belowCap, scene::clearing::ground));
    co_await game.travel(*this, "tobrin_jump_mush_up_1", scene::clearing::onCap, jumpTime);
    hero->turnRight();
    // Set after the jump. Earlier, the cap's floor would count while he's still in the air.
    game.place = Place::cap;
}

Story Clearing::jumpOffCap() {
    co_await approach(walkTo(scene::clearing::capEdge));
    co_await game.travel(*this, "tobrin_jump_mush_down_1", scene::clearing::offCap, jumpTime);
    hero->turnLeft();
    game.place = Place::ground;
}

// Place isn't set here but when he returns: comeBack puts him on the cap again.
Story Clearing::leave() {
    co_await approach(walkTo(scene::clearing::capEnd));
    co_await game.travel(*this, "tobrin_jump_mush_up_2", scene::clearing::beyondCap, jumpTime);
    hero->turnRight();
    co_await game.goToOwlTree();
}

Story Clearing::comeBack() {
    hero->setPosition(scene::clearing::backOnCap);
    co_await perform("tobrin_jump_mush_down_2", "tobrin_jump_mush_down_2");
    hero->turnLeft();
    game.place = Place::cap;
}

Story Clearing::climbAway() {
    co_await played(start("tobrin_exit_go_up"));
}

// The bell. An owl keeps its rope until the hero comes with a hook.

Story Clearing::useBell() {
    co_await walkExactlyTo(scene::clearing::atBell, scene::clearing::ground);
    // Asked after the walk. Scaring the owl doesn't ring the bell, so that takes another tap,
    // which then finds the owl gone.
    if (!owlAtBell)
        co_await ringBell();
    else if (has("branch_hook"))
        co_await scareOwl();
    else
        co_await tryBell();
    hero->turnLeft();
}

Story Clearing::tryBell() {
    co_await perform("bridge_bell", "bridge_bell_try_use", {.from = bellHangs + 1, .to = bellTried, .rest = 1});
    // Trying the bell broke off the loop the constructor started, so it is started again.
    play(repeated(clip("bridge_bell"), 1, bellHangs));
    think("bubble_bell");
}

Story Clearing::scareOwl() {
    hero->hide();
    playSceneSound("bridge_bell_fear_owl");
    co_await played(clip("bridge_bell"), bellHooked, hookGone);
    // Taken between the two ranges, as the hook is gone from frame 111 on.
    takeAway("branch_hook");
    co_await played(clip("bridge_bell"), hookGone + 1, owlGone);
    hero->show();
    owlAtBell = false;
}

Story Clearing::ringBell() {
    // rings counts over all visits. One tap makes it 1 and the man only stirs; the next visit
    // makes it 2 and he comes. If the first tap is repeated, the loop rings twice and he comes at
    // once. Later rings bring him only if the bridge is up.
    do {
        co_await perform("bridge_bell", "bridge_bell_din_don", {.from = bellRings, .rest = bellRung});
    } while (++rings < ringsForMan && level().allFloors->repeated());
    if (rings < ringsForMan)
        play(game.front->manStirs());
    else if (bridge == Bridge::up)
        co_await forestManLowersBridge();
}

/// He has nothing to put herbs in yet.
void Clearing::missPouch() {
    think("bubble_pouch");
}

/// Of one thing at a time.
void Clearing::think(const std::string& bubble, const std::string& sound) {
    for (const char* other : thoughts)
        if (other != bubble) clip(other)->visible = false;
    // Not awaited, so he can walk on while the bubble shows. The same bubble isn't hidden first.
    play(thought(clip(bubble), sound));
}

// The bridge.

Story Clearing::forestManLowersBridge() {
    auto* man = clip("bridge");
    hero->hide();
    playSceneSound("forestman_tobrin_hello");
    co_await played(man, 2, manAtDoor);
    // The door opens beside the man's frames, while the bubble below is awaited before he goes on.
    play(game.front->doorOpens());
    co_await played(man, manAtDoor + 1, manGreets);
    co_await thought(clip("bubble_hello"), "bubble_forestman_tobrin_hello");
    playSceneSound("forestman_use_bridge");
    co_await played(man, manGreets + 1, bridgeDown);
    bridge = Bridge::down;
    bridgeWasDown = true;
    hero->show();
    // The bridge is down and the hero is back, so the man's way home runs by itself.
    play(forestManGoesHome());
}

Story Clearing::forestManGoesHome() {
    // Stays true until the door has closed, not just until his frames end. forestManAtHome waits
    // for that.
    manOutside = true;
    co_await played(clip("bridge"), bridgeDown + 1, manHome);
    co_await game.front->doorCloses();
    manOutside = false;
}

stage::Wait Clearing::forestManAtHome() {
    return stage::until([this] { return !manOutside; });
}

// Reaches at once the state the man's scene ends in, with the clip at 574 and both flags set as
// after it.
void Clearing::lowerBridge() {
    clip("bridge")->stopAt(manHome);
    bridge = Bridge::down;
    bridgeWasDown = true;
}

Story Clearing::pullLever() {
    // Remembered before the walk and the wait. The lever works only for up or down, so not down
    // means up here.
    const bool rises = bridge == Bridge::down;
    co_await walkTo(scene::clearing::atLever);
    // The man's way home is in the bridge's own clip, so moving the bridge now would cut it off.
    co_await forestManAtHome();
    // Started beside the lever's clip. If it were awaited, he would still be busy while the bridge
    // waits for him to jump on.
    play(rises ? bridgeGetsReady() : moveBridge(Bridge::down));
    co_await perform("tobrin_pull_lever", "tobrin_use_bridge_trigger");
    hero->turnRight();
}

/// It waits a moment for somebody who wants to ride up.
Story Clearing::bridgeGetsReady() {
    bridge = Bridge::creaks;
    co_await played(clip("bridge"), bridgeCreaks, bridgeWaits);
    bridge = Bridge::waits;
    co_await played(clip("bridge"), bridgeWaits + 1, bridgeReady);
    co_await stage::seconds(bridgePatience);
    // He has from frame 701 to 735 and 1.5 seconds more. If he has tapped by then, the state is
    // awaits, and jumpOnBridge raises the bridge instead of this story.
    if (bridge == Bridge::waits) co_await moveBridge(Bridge::up);
}

Story Clearing::moveBridge(Bridge to) {
    // Neither up nor down while it moves, so the span is no floor and the lever is dead until the
    // last frame. Up plays 761 to 830, down 831 to 924.
    bridge = Bridge::moves;
    playSceneSound(to == Bridge::up ? "bridge_move_up" : "bridge_move_down");
    const auto [from, end] = to == Bridge::up ? bridgeRises : bridgeSinks;
    co_await played(clip("bridge"), from, end);
    bridge = to;
}

Story Clearing::thinkOfBridge() {
    co_await walkExactlyTo(scene::clearing::seesBridge, scene::clearing::ground);
    hero->turnLeft();
    think("bubble_bridge", "bubble_bridge_move_down");
}

Story Clearing::jumpOnBridge() {
    // Set before he walks, or the bridge could run out of patience and leave without him.
    bridge = Bridge::awaits;
    co_await walkExactlyTo(scene::clearing::atLever, scene::clearing::ground);
    // Started before the jump, whose clip it watches: the bridge rises from frame 28, while he's
    // moved along with it.
    play(bridgeTakesHimUp());
    co_await game.travel(*this, "tobrin_jump_to_bridge", scene::clearing::onBridge, rideTime);
    hero->turnLeft();
    game.place = Place::bridge;
}

Story Clearing::bridgeTakesHimUp() {
    co_await frame(clip("tobrin_jump_to_bridge"), heroOnBridge);
    co_await moveBridge(Bridge::up);
}

Story Clearing::jumpOffBridge() {
    co_await approach(walkTo(scene::clearing::onBridge));
    co_await game.travel(*this, "tobrin_jump_from_bridge", scene::clearing::belowBridge, jumpOffTime);
    hero->turnLeft();
    // The bridge stays up, so he is on the ground beside it and needs the lever to ride again.
    game.place = Place::ground;
}

// Night.

void Clearing::turnToNight() {
    game.repaint(*this, scene::clearing::things, scene::clearingLight);
    Game::changeForNight(*this, scene::clearing::night);
    // Both stories are started only here, so neither belongs to the day. The stars go on for good;
    // the owl flies out once.
    play(starsFall());
    play(owlFliesOut());
}

/// As soon as the hero is near the bridge's other end.
Story Clearing::owlFliesOut() {
    // He must be here, on the ground, free and right of 1100 all at once, so the owl doesn't start
    // during another scene.
    co_await stage::until(
        [this] { return here() && game.isAt(Place::ground) && level().heroFree() && hero->x > owlSees; });
    playSceneSound("night_owl_fly_out");
    co_await shown(clip("night_owl"));
}

Story Clearing::starsFall() {
    for (;;) {
        co_await pause(leastStarPause, mostStarPause);
        const auto& from = scene::clearing::starsFrom;
        // Picks an index from 0 to the last one, so the list needs at least one place. The single
        // clip is moved before it is shown, and the next star waits for it to end.
        clip("falling_star")->setPosition(from[Util::randomRangeInt(0, std::ssize(from) - 1)]);
        co_await shown(clip("falling_star"));
    }
}
