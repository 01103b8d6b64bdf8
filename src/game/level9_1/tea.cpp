/*
 * Plays the man's part of the tree house: his illness, the brewing that heals him, and the tea
 * after which both sleep until night. The member man holds the state: ill and drinks alternate
 * until the right herbs are brewed, then it goes on to makesTea, waits, drinks and asleep. The
 * table's action depends on it. What happens to the man, and at times to the hero, is a range of
 * frames in one long clip, "forestman", so the hero is hidden while that clip draws him.
 */
#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/level9_1/objects/teatable.h"
#include "game/level9_1/treehouse.h"

// The man of the forest is ill. What heals him stands in his book.

using stage::Story;

// Compared as a whole with what's in the pot, so number and order both count: yellow, yellow,
// green doesn't heal.
static const std::vector healing{Herb::yellow, Herb::green, Herb::yellow};

// Frames of the man's clip, which shows also what the hero does with him.
static constexpr int snores = 462, dislikes = 464, disliked = 772, likes = 773, heroBeside = 1162, healed = 1350;
// waitsFrom is 3 less than teaReady, so the waiting loop begins slightly before the frame where
// the cooking stopped.
static constexpr int takesPot = 1451, ownStory = 1840, storyTold = 2124, teaReady = 3200, waitsFrom = 3197,
                     waitsTo = 3298;
static constexpr int potSteams = 2290, potDone = 2752;  // he stands there alike; what's between would be a long wait
static constexpr int together = 3300, sleepy = 3880, heroAsleep = 3901;
// Of the others.
static constexpr int barrelOpened = 362, cupOffered = 14;
static constexpr int potOn = 101, potWarm = 186, potCold = 331, potServed = 426;

static constexpr double feverStarts = 0.6;
static constexpr double leastFeverPause = 15, mostFeverPause = 25;
static constexpr double feverFades = 0.3, snoreFades = 0.4, nightPause = 0.5;

// His illness.

/// The sound is as long as the clip's part, and stays in step.
void TreeHouse::manIsIll() {
    // Also called again after a wrong tea and when the hero comes back in. The volume is set
    // because manDrinks has faded the snoring out.
    man = Man::ill;
    play(repeated(clip("forestman"), 1, snores));
    snoresInChair->volume = 1;
    snoresInChair->play({.loops = -1});
}

Story TreeHouse::manHasFever() {
    co_await stage::seconds(feverStarts);
    // Goes on while he drinks, since a wrong tea makes him ill again and goIn starts this loop
    // just once. It ends after healing, at the first check that finds another state.
    while (man == Man::ill || man == Man::drinks) {
        if (man == Man::ill && !clip("bubble_forestman_bundle")->visible && !clip("bubble_use_bundle")->visible)
            play(shown(clip("bubble_thermometer")));
        co_await pause(leastFeverPause, mostFeverPause);
    }
}

// Once hidden, the bubble gets its first frame and full alpha back; otherwise its next showing
// would be transparent.
Story TreeHouse::hideFever() {
    auto* bubble = clip("bubble_thermometer");
    if (!bubble->visible) co_return;
    co_await tweened(bubble, feverFades, {.alpha = 0});
    bubble->stopAt(1);
    bubble->visible = false;
    bubble->alpha = 1;
}

// The table with the teapot.

Story TreeHouse::useTable() {
    // Has to be asked first: the bundle is gone by the time he waits.
    if (man == Man::waits) co_return co_await drinkTogether();
    if (has("bundle")) co_return co_await brewTea();
    play(askForHerbs());
}

Story TreeHouse::askForHerbs() {
    co_await hideFever();
    co_await thought(clip("bubble_forestman_bundle"), "bubble_forestman_bundle");
}

Story TreeHouse::brewTea() {
    hero->move.stop();
    thing("teapot")->visible = true;
    co_await tea->used();
    // Nothing was chosen, so the teapot stays on the table.
    if (tea->wish() == TeaTable::Wish::none) co_return;
    thing("teapot")->visible = false;  // he takes it along
    if (tea->wish() == TeaTable::Wish::water)
        co_await takeWater();
    else
        co_await heatPot();
}

Story TreeHouse::takeWater() {
    // The first time the clip opens the barrel, frames 2 to 362. Later it plays from 363 on, and
    // both times it rests at 362 with the barrel open.
    const bool first = !std::exchange(barrelOpen, true);
    co_await walkExactlyTo(scene::house::atWater, scene::house::floor);
    hero->turnRight();
    if (first)
        co_await perform("tobrin_take_water", "tobrin_take_water_1",
                         {.from = 2, .to = barrelOpened, .rest = barrelOpened});
    else
        co_await perform("tobrin_take_water", "tobrin_take_water_2", {.from = barrelOpened + 1, .rest = barrelOpened});
    hero->setPosition(scene::house::atStove);
    hero->turnLeft();
    thing("teapot")->visible = true;
    tea->hasWater = true;
}

Story TreeHouse::heatPot() {
    // Read before the pot is emptied below, as the man drinks only after that.
    const bool water = tea->hasWater, heals = tea->inPot() == healing;
    co_await walkExactlyTo(scene::house::atStove, scene::house::floor);
    hero->turnLeft();
    playSceneSound(water ? "tobrin_use_teapot_success" : "tobrin_use_teapot_wrong");
    auto* stove = cutTo("tobrin_use_teapot");
    co_await played(stove, 2, potOn);
    // The clip holds both outcomes in turns. With water it plays 2 to 101, 102 to 186 and 332 to
    // 426; without, 2 to 101, 187 to 331 and from 428 to the end.
    if (water) {
        co_await played(stove, potOn + 1, potWarm);
        co_await played(stove, potCold + 1, potServed);
    } else {
        co_await played(stove, potWarm + 1, potCold);
        co_await played(stove, potServed + 2);
    }
    cutBack(stove);
    thing("teapot")->visible = true;
    tea->emptyPot();
    if (water) co_await manDrinks(heals);
}

// A wrong tea returns him to his illness and leaves the bundle for another try. The right one
// takes it away and starts manMakesTea without waiting, so the hero is free meanwhile.
Story TreeHouse::manDrinks(bool heals) {
    man = Man::drinks;
    play(hideFever());
    silence(snoresInChair, snoreFades);
    playSceneSound(heals ? "forestman_tea_success" : "forestman_tea_wrong");
    auto* drinker = clip("forestman");
    if (!heals) {
        co_await played(drinker, dislikes, disliked);
        co_return manIsIll();
    }
    co_await played(drinker, likes, heroBeside);
    hero->hide();
    co_await played(drinker, heroBeside + 1, healed);
    hero->setPosition(scene::house::afterHealing);
    hero->turnLeft();
    hero->show();
    takeAway("bundle");
    play(manMakesTea());
}

// He's well again, and makes a tea for both of them.

Story TreeHouse::manMakesTea() {
    man = Man::makesTea;
    auto* cook = clip("forestman");
    co_await played(cook, healed + 1, takesPot);
    thing("teapot")->visible = false;
    co_await played(cook, takesPot + 1, ownStory);
    co_await tellOfKey();
    co_await played(cook, storyTold + 1, potSteams);
    co_await played(cook, potDone + 1, teaReady);
    play(repeated(cook, waitsFrom, waitsTo));
    auto* cup = clip("bubble_forestman_cup");
    cup->visible = true;
    co_await played(cup, 1, cupOffered);
    // Set last, as this opens the table's action again: the hero can't join before the cup is
    // offered.
    man = Man::waits;
}

/// To the hero: he waits for him, and starts anew if he has left meanwhile.
Story TreeHouse::tellOfKey() {
    // Tells which finished first: 0 is the story, 1 the hero's leaving. It starts at 1 to enter
    // the loop.
    int left = 1;
    while (left) {
        co_await stage::until([this] { return here(); });
        co_await first(left, all(played(clip("forestman"), ownStory + 1, storyTold), shown(clip("bubble_owl_story"))),
                       stage::until([this] { return !here(); }));
    }
}

Story TreeHouse::drinkTogether() {
    co_await walkExactlyTo(scene::house::atTea, scene::house::floor);
    hero->turnRight();
    hero->hide();
    man = Man::drinks;
    play(shown(clip("bubble_forestman_cup"), cupOffered + 1));
    playSceneSound("forestman_tobrin_tea");
    co_await played(clip("forestman"), together, sleepy);
    co_await sleepTillNight();
}

Story TreeHouse::sleepTillNight() {
    // The state, the clip's frame and the night change while the screen is dark, so no jump is
    // seen.
    co_await game.darken();
    man = Man::asleep;
    clip("forestman")->stopAt(heroAsleep);
    co_await game.nightFalls();
    snoresInBed->play({.loops = -1});
    co_await stage::seconds(nightPause);
    co_await game.lighten();
    playSceneSound("tobrin_wake_up");
    co_await played(clip("forestman"), heroAsleep);
    hero->setPosition(scene::house::atTea);
    hero->turnRight();
    hero->show();
}
