/*
 * Sets up a level on a terrace: layers, things, lift, bees, notebook and hero first, then the tap
 * areas, and last the stories that run by themselves and the arrival. Tap areas are created once,
 * with conditions on the hero's height, the key, the panel and the lift. Progress in the game
 * changes those values, and the areas come and go with them.
 */
#include "game/level3/game.h"

#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/simplelift.h"
#include "game/core/gui/buttonskip.h"
#include "game/level3/objects/console.h"
#include "game/level3/scene.h"

static constexpr stage::Point keyBubble{-200, -445}, climbBubble{-275, -265};  // from the hero

Game::Game()
    : LegacyLevel("level3",
                  {.gafBundles = {"gaf_main", "start_anim"}, .atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    LegacyLevel::init();
    addLayers(scene::layers);
    addThings(scene::things);
    addLift();
    beeLocations = scene::beeLocations;
    for (const auto& [clip, first, last] : scene::bees)
        make<Bee>(clip, layer("center_bg"), beeLocations[static_cast<std::size_t>(Util::randomRangeInt(first, last))],
                  beeLocations);

    notebook = make<HelpNotebook>("level3_notebook_page", scene::notebookPage);
    hideThing(scene::roots);

    addHero(scene::heroOutside);
    keepBesideHero("tobrin_buble_key", keyBubble);
    keepBesideHero("help_bubble", climbBubble);
    addParallax(scene::parallax);
    addActions();
    console = make<Console>();
    skip = make<ButtonSkip>();
    // The pointers set above have no initial value in the class, so the stories start after all of
    // that is in place.
    play(swayShadow());
    play(guardFlower());
    play(hint());
    act(arrive());
}

/// The old cable has snapped; the new one waits above. The shaft is between the girders, and its glass before the hero.
void Game::addLift() {
    lift = make<SimpleLift>(layer("content"),
                            LiftData{.stations = {{"below", scene::liftBelow}, {"above", scene::liftAbove}},
                                     .speed = scene::liftSpeed,
                                     .transition = ease::linear,
                                     .sounds = {{"below", "above", "lift"}, {"above", "below", "lift_down"}},
                                     .seenInside = true});
    cable = lift->add(getImage("lift_cable", "texture_atlas"));
    // With the pivot at the bottom centre, stretching leaves the lower end where it is and
    // lengthens the cable upwards.
    cable->setPivot(cable->width() / 2, cable->height());
    // An image 50 high would need a factor of 12 for a cable of 600.
    cable->scaleY = scene::cableLength / cable->height();
    // y places the lower end, which so hangs one whole cable length above cableEnd.
    cable->y = scene::cableEnd - scene::cableLength;
    lift->add(getImage("lift", "texture_atlas"))->centrePivot();
    lift->setOnStation("below");
    addThings(scene::beforeLift);
    // The glass comes from the things added just before, so the two steps can't be swapped.
    lift->addPart(thing("lift_glass"));
}

/// Where areas overlap, the later one takes the tap.
void Game::addActions() {
    addWay("liana", scene::goUp, &Game::climbUp, [this] { return !above; });
    // This and the next entry share one area: until the first climb a tap makes him look up, after
    // it he climbs. hasClimbed keeps the two from being active together.
    addAction(scene::flowerFromBelow, &Game::lookUp, [this] { return !above && !hasClimbed; });
    flowerFromBelow = addWay("liana", scene::flowerFromBelow, &Game::climbUp, [this] { return !above && hasClimbed; });
    addWay("liana", scene::goDown, &Game::jumpDown, [this] { return above; });
    addWay("liana", scene::besideBranch, &Game::jumpDown, [this] { return above; });
    // The branch and the floor have opposite conditions, so one of them is active at a time.
    addFloor(scene::branch, scene::branchY, [this] { return above; })->name = "branch";
    addFloor(scene::floor, scene::floorY, [this] { return !above; });
    // Has to follow the floor, which would otherwise take taps where they overlap.
    addWay("liana", scene::liana, &Game::climbUp, [this] { return !above; })->unmark();
    // While the pollen is visible the flower can't be shaken again.
    flower = addAction(scene::flower, &Game::shakeFlower, [this] { return above && !clip("flower_pollen")->visible; });
    // Markers would hide the key.
    addAction(scene::owlOnLeft, &Game::thinkOfKey, [this] { return owlSitsLeft(); })->unmark();
    addAction(scene::owlOnRight, &Game::thinkOfKey, [this] { return owlSitsRight(); })->unmark();
    addAction(scene::key, &Game::useKey, [this] { return !above && key == Key::onFloor; });
    // The fallen key can be tapped from the branch too, but there the tap makes him jump down
    // first.
    addWay("liana", scene::keyFromAbove, &Game::jumpDown, [this] { return above && key == Key::onFloor; });
    // Stays active while the panel is dark as well as when it is booted.
    addAction(scene::panel, &Game::usePanel, [this] { return !above && panel != Panel::done; });
    // Looking down the shaft needs a lift that rests below. Leaving needs it at "above", so the
    // two aren't offered together.
    shaft = addAction(scene::shaft, &Game::lookDown,
                      [this] { return !above && lift->station() == "below" && !lift->moving(); });
    addAction(scene::lift, &Game::leave, [this] {
        return !above && lift->station() == "above";
    })->addPart(scene::liftRoof);
}
