/*
 * Plays what the hero does in and around the garden. A tap on the weeds leads either to his flight
 * or, with the brew, to the cleaning, which sets gardenClean and so opens the beds. The stories
 * cut a long clip into frame ranges and change the inventory, the load in his hands or the state
 * between two ranges, at the moment the picture shows it. What nobody has to wait for is started
 * with play and runs beside the story; what must be over first is awaited. The pumpkin goes from
 * thirsty to ripe to taken, and each step resumes its bed's clip where the last one stopped it.
 */
#include "game/core/actors/area.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/level10/village.h"
#include "game/level10/villagescene.h"

using stage::Story;

// Frames of the clips.
static constexpr int monsterIdles = 160, monsterLunges = 161, monsterLunged = 213, monsterStartled = 215,
                     monsterListens = 288, monsterShrinks = 290, monsterGone = 309;
// Cuts in the "cleaning" clip, which the other clips are timed by: 1 to 50 empties the flask, 51
// to 100 ends as the monster startles, and 101 to 463 ends as it begins to shrink.
static constexpr int brewPoured = 50, monsterWakes = 100, weedsGo = 463, gardenDone = 651;
static constexpr int watersPumpkin = 2, pumpkinGrown = 249, pumpkinRipe = 250, pullsPumpkin = 251, pumpkinPulled = 722,
                     bedEmpty = 723;
static constexpr int tinPut = 106, shovelPut = 384, wormsDug = 575, bedDug = 576;

static constexpr double leapTime = 0.5, liftTime = 2, farmerSeesIt = 0.5;

// The monster.

void Village::monsterLurks() {
    play(repeated(clip("monster"), 1, monsterIdles));
}

Story Village::useGarden() {
    // Flight changes no state, so without the brew the same tap frightens him again.
    return has("flask_full") ? cleanGarden() : fleeFromMonster();
}

Story Village::fleeFromMonster() {
    co_await walkTo(village::heroAtMonster);
    hero->turnRight();
    playSceneSound("jivoglot_fear_tobrin");
    // Not awaited, so that the lunge, 161 to 213, runs beside his leap. The idle loop from 1 to
    // 160 takes over after it.
    play(repeatedAfter(clip("monster"), {monsterLunges, monsterLunged}, {1, monsterIdles}));
    startTween(hero, leapTime, {.x = village::heroFled.x, .y = village::heroFled.y, .style = ease::out});
    co_await perform("fright", "tobrin_scary_jivoglot");
    // The tween has its own half second, whatever the length of the clip; this puts him exactly on
    // the spot before the story ends.
    hero->setPosition(village::heroFled);
}

/// The dryad makes the most of the herbalist's brew.
Story Village::cleanGarden() {
    Driada* const driada = game.driada;
    co_await walkTogether(village::heroCleans, driada, village::driadaCleans);
    playSceneSound("tobrin_driada_clean_garden");
    auto* cleaning = cutTo("cleaning", driada);
    co_await played(cleaning, 1, brewPoured);
    takeAway("flask_full");
    co_await played(cleaning, brewPoured + 1, monsterWakes);
    play(played(clip("monster"), monsterStartled, monsterListens));
    co_await played(cleaning, monsterWakes + 1, weedsGo);
    play(monsterGoes());
    croneCheers();
    co_await played(cleaning, weedsGo + 1, gardenDone);

    // The clip has moved both: he ends 28 further left, and she crosses from x 1356 to 1430, to
    // his other side. They're placed before the cut back, or they would reappear where they stood
    // at its start, and then turned to face each other.
    hero->setPosition(village::heroCleaned);
    driada->setPosition(village::driadaCleaned);
    cutBack(cleaning);
    hero->turnRight();
    driada->turnLeft();
    game.driadaFollows();
    gardenClean = true;
    give("flask_empty");
    // The clip still has frames from 652 on. They run on their own while he is free to walk.
    play(shown(cleaning, gardenDone + 1));
}

Story Village::monsterGoes() {
    play(played(clip("garden"), 2));
    play(played(clip("garden_front"), 2));
    co_await played(clip("monster"), monsterShrinks, monsterGone);
    clip("monster")->visible = false;
}

// The beds.

Story Village::useWormsBed() {
    // The area asks for the shovel but not for the tin, so that is checked here, before he walks
    // anywhere.
    if (!has("wormsbank_empty")) {
        hero->move.stop();
        co_return co_await shown(clip("bubble_tobrin_think_about_fisherman"));
    }
    co_await walkTo(village::heroOnBed);
    co_await walkTo(village::heroAtWorms);
    playSceneSound("tobrin_dig_worms");
    auto* digging = cutTo("worms_bed");
    co_await played(digging, 1, tinPut);
    takeAway("wormsbank_empty");
    co_await played(digging, tinPut + 1, shovelPut);
    takeAway("shovel");
    co_await played(digging, shovelPut + 1, wormsDug);
    digging->stopAt(bedDug);
    hero->show();
    wormsTaken = true;
    give("wormsbank_full");
    co_await walkTo(village::heroOnBed);
}

Story Village::usePumpkinBed() {
    // Ripe comes first, so water matters only while it's thirsty. Without a full bucket the hint
    // depends on the farmer: while he sits, the hero thinks of him; otherwise he's at work in the
    // field, as the area is closed while he runs, and asks for water himself.
    if (pumpkin == Pumpkin::ripe) return takePumpkin();
    if (game.carries(Game::Load::fullBucket)) return waterPumpkin();
    return farmer == Farmer::sits ? shown(clip("bubble_tobrin_think_about_fermer"))
                                  : thought(clip("bubble_fermer_pumpkin_water"), "bubble_fermer_tip_pumpkin_water");
}

Story Village::waterPumpkin() {
    co_await walkTo(village::heroAtPumpkin);
    hero->turnRight();
    hero->hide();
    playSceneSound("tobrin_grow_up_pumpkin");
    co_await played(clip("pumpkin_bed"), watersPumpkin, pumpkinGrown);
    // Rests on 250, and takePumpkin goes on from 251.
    clip("pumpkin_bed")->stopAt(pumpkinRipe);
    game.putDown(Game::Load::fullBucket);
    hero->show();
    pumpkin = Pumpkin::ripe;
    // The praise comes from the field, so it's left out if he still sits in his house.
    if (farmer != Farmer::works) co_return;
    // The clip is a parameter and not a capture: the lambda is gone at the end of this statement,
    // while the coroutine keeps its parameters for as long as it runs.
    play([](stage::Clip* cheer) -> Story {
        co_await stage::seconds(farmerSeesIt);
        co_await thought(cheer, "bubble_fermer_gj");
    }(clip("bubble_fermer_gj")));
}

Story Village::takePumpkin() {
    co_await walkTo(village::heroAtPumpkin);
    hero->turnRight();
    hero->hide();
    playSceneSound("tobrin_take_pumpkin");
    // Moves him 40 to the left while he's hidden, to where he is to stand when he's shown again
    // with the pumpkin.
    startTween(hero, liftTime,
               {.x = village::heroLiftsPumpkin.x, .y = village::heroLiftsPumpkin.y, .style = ease::out});
    co_await played(clip("pumpkin_bed"), pullsPumpkin, pumpkinPulled);
    clip("pumpkin_bed")->stopAt(bedEmpty);
    game.carry(Game::Load::pumpkin);
    hero->show();
    pumpkin = Pumpkin::taken;
}

/// The axe and the wheelbarrow, which are of no use but fun. The dryad watches from the side.
Story Village::useThing(Area* thing, stage::Point from, stage::Point driadaFrom, std::string sound) {
    // She walks on her own while he walks to the thing. What the story needs is passed as
    // parameters, since captures would die with the lambda.
    play([](Driada& driada, stage::Point to, double seen) -> Story {
        co_await driada.goTo(to);
        driada.turnTo(seen);
    }(*game.driada, driadaFrom, thing->x));
    co_await walkTo(from);
    hero->turnTo(thing->x);
    co_await perform(thing->name, sound, {.from = 2, .rest = 1});
    thing->unmark();
    game.driadaFollows();
}
