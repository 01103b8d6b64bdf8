/*
 * Puts the river level together and wires up its fight. init() builds the scenery, then the fight
 * and the floor, and starts the arrival last. addFight() makes the spirit, the puzzles, the bear
 * and the dryad's form and joins them through callbacks: the form reports where a ball lands, and
 * the level passes that on to the object that was hit. Before a tap counts, canAimAt() weighs the
 * spirit's state and the progress of the four puzzles.
 */
#include "game/level11/game.h"

#include "game/ambient/flyinganimal.h"
#include "game/ambient/lakefishs.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/level11/objects/bear.h"
#include "game/level11/objects/darkspirit.h"
#include "game/level11/objects/driadaform.h"
#include "game/level11/objects/mushrooms.h"
#include "game/level11/objects/musicstones.h"
#include "game/level11/objects/treedots.h"
#include "game/level11/scene.h"
#include "game/places/river/riverground.h"

#include <algorithm>

Game::Game()
    : RiverLevel("level11", {.gafBundles = {"gaf_main", "gaf_red_eyes", "gaf_tree_runa"},
                             .atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    BasicLevel::init();
    addThings(river::shores);
    addThings(scene::behindTree);
    make<LakeFishs>(layer("level_bg_2"), LakeFishsData::level11, scene::fish);
    addThings(river::banks);
    addThings(scene::things);
    make<FlyingAnimalBg>(layer("level_content_og"), FlyingAnimalData::level11Bird);
    addWanderers(scene::outside);

    notebook = make<HelpNotebook>("help_notebook_11", scene::notebookPage);
    hideThing(scene::hint, scene::hintSize, scene::hintSize);
    sceneSound("river_loop")->play({.loops = -1});

    addFight();
    floor = addFloor(river::leftFloor, river::way);
    floor->name = "floor";
    addAction(scene::bridge, &Game::crossRiver, [this] { return !bridgeTried; });
    addAction(
        scene::exit, [this] { return leave(scene::heroLeaves, scene::driadaLeaves); },
        [this] { return bridgeSet && heroDistance(scene::wayOut) < scene::wayOutNear; });
    act(arrive());
}

void Game::addFight() {
    spirit = make<DarkSpirit>(clip("red_eyes"));
    dots = make<TreeDots>(clip("question2_activator_anim"), clip("question2_activator_dots"));
    mushroomRing = make<Mushrooms>();
    stones = make<MusicStones>(clip("question3_activator"), clip("water_spirit"));
    bear = make<Bear>(clip("dancer"), [this] { return fighting; });

    form = make<DriadaForm>();
    form->isOpen = [this](const std::string& target) { return canAimAt(target); };
    form->onStone = [this](int stone) {
        stones->touch(stone);
        if (stones->solved()) solve(music);  // at once, before a tap that waits has its turn
    };
    // Several taps may queue for these two; any other target keeps just its newest one.
    form->mostWaiting = {{"branches", TreeDots::mostDots()}, {"stones", MusicStones::notes()}};
    // Taps left over from one round would otherwise send balls into the next.
    dots->onRoundEnd = [this] { form->dropWaiting("branches"); };
    // Moves x back to the shield's edge and leaves y alone. If the edge were at 300, a tap at 350
    // would land at 300 and one at 200 would stay. The form uses the moved point for the flight
    // and the hit alike.
    const auto atShield = [](stage::Point at) { return stage::Point{std::min(at.x, scene::shieldEdge), at.y}; };
    const auto hitSpirit = [this](stage::Point at) { spirit->hit(at); };
    // aimed() also reserves a mushroom for the ball, so it has to run once for each shot, before
    // the flight.
    form->aims = {
        {"shield", atShield},
        {"eyes", atShield},
        {"mushrooms", [this](stage::Point at) { return mushroomRing->aimed(at); }},
    };
    // A target without an entry here goes to DriadaForm::enchant(), which must know its name.
    form->onHit = {
        {"branches", [this](stage::Point at) { dots->hit(at); }},
        {"tree_activator",
         [this](stage::Point at) {
             if (!dots->charge(at)) playSceneSound("shoot_hit_question2_activator_none");
         }},
        {"music_activator", [this](stage::Point) { stones->playMelody(); }},
        {"butterfly", [this](stage::Point) { solve(butterfly); }},
        {"mushrooms",
         [this](stage::Point at) {
             // A miss returns false and leaves the marker up.
             if (mushroomRing->hit(at)) form->unmark("mushrooms");
         }},
        {"shield", hitSpirit},
        {"eyes", hitSpirit},
        {"bear", [this](stage::Point) { bear->hit(); }},
    };
    // The form asks this after each landing, so one tap keeps the balls coming while the dots are
    // charging.
    form->needsMore = {{"tree_activator", [this] { return dots->charging(); }}};
    form->addTargets();
    // The butterfly and the music are solved from the callbacks above; these two get a story each.
    for (const Puzzle puzzle : {tree, mushrooms}) play(watch(puzzle));
}

/// While a rune wakes, only the other puzzles can go on.
bool Game::canAimAt(const std::string& target) const {
    // In the order of Puzzle, so an index here is an index into progress too.
    static constexpr const char* activators[puzzles] = {"butterfly", "tree_activator", "mushrooms", "music_activator"};
    if (spirit->driven() || (target == "eyes" && !spirit->weak())) return false;
    // An activator answers for its own puzzle alone. With the tree ending and the music open,
    // "music_activator" passes here, while "branches" and "grass" fall through to the count below
    // and are refused.
    for (std::size_t i = 0; i < puzzles; ++i)
        if (target == activators[i]) return progress[i] == Progress::open;
    return !std::ranges::count(progress, Progress::ending) && (!target.starts_with("stone") || stones->listen());
}

void Game::cheat(int key) {
    if (key == 'Q' && !bridgeTried) act(skipToFight());
    if (key == 'W' && fighting) spirit->leave();
    if (key == 'E' && !fighting) openBridge();
    // The place in this string is the Puzzle value: A is 0, the butterfly, and F is 3, the music.
    // A character that isn't here solves nothing.
    static constexpr std::string_view solvers = "ASDF";
    if (const auto puzzle = solvers.find(static_cast<char>(key)); puzzle != solvers.npos)
        solve(static_cast<Puzzle>(puzzle));
}
