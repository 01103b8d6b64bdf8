/*
 * Plays the villagers' side of the favours. The farmer gives the empty flask, the herbalist fills
 * it, and once the garden is clean he swaps it for the shovel and leaves for his field. The crone
 * takes the pumpkin and the fish in either order, and with both in the pot the chief's door can be
 * opened, behind which the salt lies. Where a villager goes on after the hero is free, that part
 * is a story of its own, started with play; the enums tell the other stories how far it has come.
 */
#include "game/core/actors/area.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/level10/village.h"
#include "game/level10/villagescene.h"

using stage::Story;

// Frames of the farmer's clip, which has all his day.
static constexpr int sitsTo = 325, givesFlask = 326, holdsFlask = 346, gaveFlask = 424;
static constexpr int takesFlask = 426, tookFlask = 462, gaveShovel = 686, letsHeroGo = 839, isOutdoors = 895,
                     heroFollows = 915, isOnField = 1325, worksFrom = 1339, worksTo = 1587;
static constexpr int looksAtFlask = 1600, lookedAtFlask = 1770;
// Of the herbalist's door.
static constexpr int knocks = 2, knocked = 35, nobodyIn = 128;
static constexpr int givesEmpty = 129, gaveEmpty = 360, heroTurnsAway = 385, doorShuts = 423;
static constexpr int getsBrew = 424, gotBrew = 579, doorShutsAgain = 630;
// Of the crone.
static constexpr int cooksTo = 558, scolds = 559, hasPointed = 635, scolded = 764, cheers = 765, cheered = 887;
static constexpr int likesSoup = 1489, lacksSalt = 1768, cooksPumpkinTo = 1909;
// From from to given the hero is part of the clip and hidden; from given + 1 to to the crone is
// alone with it and he walks away.
struct Giving {
    int from, given, to;
};
// The fish has two versions: fishAdded if the pumpkin is in the pot already, fishGiven if the fish
// comes first.
static constexpr Giving pumpkinGiven{888, 936, 1264}, fishAdded{1265, 1295, 1376}, fishGiven{1377, 1407, 1488};

static constexpr int doorOpened = 44, doorOpen = 45, saltStowed = 62;
static constexpr double hushTime = 0.6;

// The farmer, who sits in his house for fear of the garden.

Story Village::enterFarmersHouse() {
    co_await farmersHouse->enter();
    // Once he has left for his field, nobody hums in the house.
    if (farmer == Farmer::sits) swell(farmerHums, hushTime);
}

Story Village::leaveFarmersHouse() {
    silence(farmerHums, hushTime);
    co_await farmersHouse->leave();
}

void Village::farmerSits() {
    play(repeated(clip("farmer"), 1, sitsTo));
}

bool Village::farmerTalks() const {
    // After he has given the flask he has nothing to say until it's full, when he tells what it's
    // for, or until the garden is clean, when he has the shovel to give.
    return farmer == Farmer::sits && (gardenClean || told != Told::flask || has("flask_full"));
}

Story Village::talkToFarmer() {
    // Comes before the walk, so the hero gets this tip from wherever he stands in the house.
    if (!gardenClean && told == Told::flask)
        co_return co_await thought(clip("bubble_fermer_story_3"), "bubble_fermer_tip_use_flask");
    co_await walkTo(village::heroAtFarmer);
    hero->turnRight();
    if (gardenClean) co_return co_await getShovel();
    if (told == Told::flask) co_return;
    // It takes two talks to get the flask. The first tells of the monster and leaves the farmer
    // looking at the flask in a loop, 1600 to 1770; the second tells the rest and hands it over.
    if (told == Told::nothing) {
        co_await thought(clip("bubble_fermer_story_1"), "bubble_fermer_story_1");
        told = Told::monster;
        co_return play(repeated(clip("farmer"), looksAtFlask, lookedAtFlask));
    }
    co_await thought(clip("bubble_fermer_story_2"), "bubble_fermer_story_2");
    co_await getFlask();
}

Story Village::getFlask() {
    hero->hide();
    silence(farmerHums, hushTime);
    playSceneSound("fermer_let_flask");
    co_await played(clip("farmer"), givesFlask, holdsFlask);
    // The flask on its place is a picture of its own, which goes at frame 346; from 347 on only
    // the clip shows it.
    thing("farmers_flask")->visible = false;
    co_await played(clip("farmer"), holdsFlask + 1, gaveFlask);
    farmerSits();
    swell(farmerHums, hushTime);
    hero->show();
    told = Told::flask;
    give("flask_empty");
}

/// The farmer lends his shovel and runs to his field, and the hero leaves with him.
Story Village::getShovel() {
    // Set before the first wait: it closes the talk with him at once, and the pumpkin bed until he
    // has reached the field.
    farmer = Farmer::runs;
    hero->hide();
    silence(farmerHums, hushTime);
    playSceneSound("fermer_take_flask");
    co_await played(clip("farmer"), takesFlask, tookFlask);
    takeAway("flask_empty");
    co_await played(clip("farmer"), tookFlask + 1, gaveShovel);
    give("shovel");
    co_await played(clip("farmer"), gaveShovel + 1, letsHeroGo);
    hero->show();
    play(farmerGoesToField());
    // The farmer's run is a story of its own on the same clip, and this one waits for it to reach
    // frame 915, a little after he's outdoors at 895. The house is left directly, since the
    // humming has been silenced above.
    co_await frame(clip("farmer"), heroFollows);
    co_await farmersHouse->leave();
}

Story Village::farmerGoesToField() {
    co_await played(clip("farmer"), letsHeroGo + 1, isOutdoors);
    layer("level_content_bg")->add(clip("farmer"));  // before his house and all that he passes
    co_await played(clip("farmer"), isOutdoors + 1, isOnField);
    farmer = Farmer::works;
    // Frames 1326 to 1339 lead over once, then 1339 to 1587 repeat as his work.
    co_await repeatedAfter(clip("farmer"), {isOnField + 1, worksFrom}, {worksFrom, worksTo});
}

// The herbalist, who doesn't let anybody in.

Story Village::knock() {
    co_await walkTo(village::heroAtHerbalist);
    hero->turnLeft();
    // The finished brew comes before all else. An empty flask is taken only while the garden still
    // needs the brew, so the one left over from the cleaning isn't filled again.
    if (herbalist == Herbalist::hasBrew) co_return co_await getBrew();
    if (herbalist == Herbalist::idle && has("flask_empty") && !gardenClean) co_return co_await giveFlask();
    // True if she's idle and he has no empty flask; the clip then goes on from 36 to 128. With an
    // empty flask after the cleaning he just knocks, 2 to 35, and while she brews the bubble asks
    // him to wait.
    const bool somebodyIn = herbalist == Herbalist::idle && !has("flask_empty");
    co_await perform("herbalist", somebodyIn ? "travnica_not_reaction" : "tobrin_knock_travnica",
                     {.from = knocks, .to = knocked, .rest = 1});
    if (somebodyIn) co_await played(clip("herbalist"), knocked + 1, nobodyIn);
    clip("herbalist")->stopAt(1);
    if (herbalist == Herbalist::hasBrew) co_return co_await getBrew();  // ready since he knocked
    if (herbalist == Herbalist::brews) play(thought(clip("bubble_travnica_wait"), "bubble_travnica_wait"));
}

Story Village::giveFlask() {
    herbalist = Herbalist::brews;
    hero->hide();
    playSceneSound("travnica_take_flask");
    co_await played(clip("herbalist"), givesEmpty, gaveEmpty);
    takeAway("flask_empty");
    co_await played(clip("herbalist"), gaveEmpty + 1, heroTurnsAway);
    hero->show();
    play(brew());
}

// Runs while the hero is free, so the brew may become ready in the middle of a knock. The state
// changes only after the smoke has been shown, and until then she counts as brewing.
Story Village::brew() {
    co_await played(clip("herbalist"), heroTurnsAway + 1, doorShuts);
    clip("herbalist")->stopAt(1);
    co_await shown(clip("green_smoke"));
    herbalist = Herbalist::hasBrew;
}

Story Village::getBrew() {
    herbalist = Herbalist::idle;
    hero->hide();
    playSceneSound("travnica_let_flask");
    co_await played(clip("herbalist"), getsBrew, gotBrew);
    hero->show();
    give("flask_full");
    // He's visible and has the flask already, but the story lasts until the door is shut, and then
    // rests the clip on frame 1.
    co_await played(clip("herbalist"), gotBrew + 1, doorShutsAgain);
    clip("herbalist")->stopAt(1);
}

// The crone and her soup. What she does with an ingredient is never cut off.

void Village::croneCooks() {
    crone = Crone::cooks;
    // With the pumpkin in the pot she loops 1768 to 1909, else 1 to 558, even if the fish is in.
    // Whatever interrupts her cooking comes back through here, which also brings back the
    // bubbling.
    play(potHasPumpkin ? repeated(clip("crone"), lacksSalt, cooksPumpkinTo) : repeated(clip("crone"), 1, cooksTo));
    swell(potBubbles, hushTime);
}

bool Village::croneListens() const {
    return crone != Crone::adds && !gathered && village::croneHears.contains(hero->position());
}

Story Village::talkToCrone() {
    // What he carries goes straight into the soup. With neither of the two in his hands he stops
    // where he is and hears what's missing.
    for (const Game::Load ingredient : {Game::Load::pumpkin, Game::Load::fish})
        if (game.carries(ingredient)) co_return co_await giveToCrone(ingredient);
    hero->move.stop();
    hero->turnRight();
    // The three other bubbles share one sound; the picture alone tells whether the fish, the
    // pumpkin or both are missing.
    if (potHasPumpkin && potHasFish)
        co_await thought(clip("bubble_crone_need_salt"), "bubble_crone_need_salt");
    else
        co_await thought(clip(potHasPumpkin ? "bubble_crone_fish"
                              : potHasFish  ? "bubble_crone_pumpkin"
                                            : "bubble_crone_ingradients"),
                         "bubble_crone_ingradients");
}

Story Village::giveToCrone(Game::Load ingredient) {
    const bool isPumpkin = ingredient == Game::Load::pumpkin;
    const Giving giving = isPumpkin ? pumpkinGiven : potHasPumpkin ? fishAdded : fishGiven;
    game.driada->stay();
    co_await walkTo(village::heroPassesPot);
    co_await walkTo(isPumpkin ? village::heroGivesPumpkin : village::heroGivesFish);
    // Set when he has arrived, and not before, so she may still be calling while he walks. From
    // here on croneCheers leaves her alone, and a call that ends late doesn't put her back to
    // cooking.
    crone = Crone::adds;
    hero->turnRight();
    hero->hide();
    silence(potBubbles, hushTime);
    playSceneSound(isPumpkin ? "crone_take_pumpkin" : "crone_take_fish");
    co_await played(clip("crone"), giving.from, giving.given);
    (isPumpkin ? potHasPumpkin : potHasFish) = true;
    game.putDown(ingredient);
    hero->show();
    // She goes on by herself, for the pumpkin from 937 to 1264, while he walks back past the pot
    // to where she can hear him.
    play(croneAdds(giving.given + 1, giving.to));
    co_await walkTo(village::heroPassesPot);
    co_await walkTo(village::heroWaitsForSoup);
    hero->turnRight();
    game.driadaFollows();
}

Story Village::croneAdds(int from, int to) {
    co_await played(clip("crone"), from, to);
    // True after the second ingredient, whichever it is. She then plays 1489 to 1768 as well, and
    // only after that can the chief's door be opened. She cooks again before her bubble about the
    // salt comes, so she can be talked to while it shows.
    const bool lacksOnlySalt = potHasPumpkin && potHasFish;
    if (lacksOnlySalt) {
        playSceneSound("crone_happy");
        co_await played(clip("crone"), likesSoup, lacksSalt);
        door = Door::canOpen;
    }
    croneCooks();
    if (lacksOnlySalt) co_await thought(clip("bubble_crone_need_salt"), "bubble_crone_need_salt");
}

void Village::letOpenChiefsHouse() {
    // Has to leave the same state as croneAdds does after the second ingredient.
    potHasPumpkin = potHasFish = true;
    door = Door::canOpen;
    croneCooks();
}

Story Village::croneScolds() {
    silence(potBubbles, hushTime);
    playSceneSound("crone_angry");
    co_await croneCalls(scolds, scolded);
}

void Village::croneCheers() {
    if (crone == Crone::cooks) play(croneCalls(cheers, cheered));
}

/// Across the village, from her pot.
Story Village::croneCalls(int from, int to) {
    crone = Crone::calls;
    co_await played(clip("crone"), from, to);
    // If the hero has brought something meanwhile, the state is adds, and to start cooking here
    // would cut that off.
    if (crone == Crone::calls) croneCooks();
}

// The chief, who sleeps beside his salt.

Story Village::useChiefsDoor() {
    // Opening and entering take a tap each: the first one on a door that can open leaves him
    // before it, and the next takes him in.
    return door == Door::open ? chiefsHouse->enter() : door == Door::canOpen ? openChiefsDoor() : tryChiefsDoor();
}

Story Village::tryChiefsDoor() {
    co_await walkTo(village::heroAtChiefsDoor);
    hero->turnRight();
    // She scolds only while the pot has no pumpkin and she isn't busy. He waits until she has
    // pointed, frame 635 of 559 to 764, and then tries the door while she's still at it.
    if (!potHasPumpkin && crone == Crone::cooks) {
        play(croneScolds());
        co_await frame(clip("crone"), hasPointed);
    }
    co_await perform("tries_door", "tobrin_try_open_vojd_door");
}

Story Village::openChiefsDoor() {
    co_await walkTo(village::heroAtChiefsDoor);
    hero->turnRight();
    co_await perform("chiefs_door", "tobrin_open_vojd_house", {.from = 2, .to = doorOpened, .rest = doorOpen});
    door = Door::open;
    chiefsDoor->setCursor("transfer");
}

/// The hero may walk on while the chief dreams.
void Village::listenToChief() {
    play(chiefDreamsOfStone ? thought(clip("bubble_vojd_sleep_story_2"), "bubble_vojd_story_2")
                            : thought(clip("bubble_vojd_sleep_story_1"), "bubble_vojd_story_1"));
    // Flipped after the choice, so the taps bring the first story, the second, and then the first
    // again.
    chiefDreamsOfStone = !chiefDreamsOfStone;
}

Story Village::takeSalt() {
    co_await walkTo(village::heroAtSalt);
    hero->turnRight();
    co_await perform("salt", "tobrin_take_salt", {.from = 2, .to = saltStowed});
    give("salt");
}
