/*
 * Sets up the coast and runs its stories: the fisherman's talks and day, what the hero takes from
 * here, and the dryad's wait at the stone. The constructor adds scenery, sounds and actions, then
 * starts the fisherman's loop and waitAtStone(). Actions read their conditions from flags such as
 * fisherman, bucketThere and fishThere, and the stories change those flags as they go. So one step
 * opens the next: worms open the house and leave a bucket, and time spent in the village brings
 * the fish. The hero's load is kept by Game.
 */
#include "game/level10/coast.h"

#include "game/ambient/flyinganimal.h"
#include "game/ambient/lakefishs.h"
#include "game/ambient/levelfog.h"
#include "game/core/actors/area.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/level10/coastscene.h"
#include "game/level10/periscope.h"
#include "game/level10/village.h"
#include "game/places/village/fishermanpaper.h"

using stage::Story;

// Frames of the clips.
static constexpr int fishesTo = 340, looksAtTin = 341, lookedAtTin = 510;
// Cuts the clip in giveWorms() into three runs: 1 to 75 hands over the worms, 76 to 372 brings him
// to the door, and the rest plays once the open door is shown.
static constexpr int wormsGiven = 75, doorOpens = 372;
static constexpr int bucketFilled = 84;
static constexpr int magicBegins = 70, magicEnds = 260;

static constexpr int preparation = 225;  // frames that the hero spends in the village meanwhile
static constexpr double pauseBeforeLeaving = 1.5;
static constexpr double hushTime = 0.4, hummingAgain = 0.6;

Coast::Coast(Game& game) : LakesidePlace(game, "coast", coast::ground, {.sounds = "coast_sounds"}), game(game) {
    addThings(coast::sky);
    make<LevelFog>(layer("level_bg_3"), LevelFogData::level10);
    addThings(coast::land);
    auto* lake = layer("level_content_bg");
    make<LakeFishs>(lake, LakeFishsData::level10);
    make<Periscope>(lake);
    for (const auto& things : {coast::people, coast::houseFront, coast::nearThings, coast::openDoor, coast::front})
        addThings(things);
    make<FlyingAnimalBg>(layer("level_content_og"), FlyingAnimalData::level10Bird);
    make<FlyingAnimalBg>(layer("level_content_og"), FlyingAnimalData::level10Dragonfly);
    make<FlyingAnimalBg>(layer("level_over"), FlyingAnimalData::level10DragonflyOver);
    thing("fishermans_door")->visible = false;
    keepBesideHero("bubble_tobrin_think_about_pumpkin", Game::heroThinks);

    house = make<House>(game, *this, coast::fishermansHouse);
    paper = make<FishermanPaper>();
    humming = sceneSound("fisherman_sit_loop");
    fire = sceneSound("bonfire_loop");
    magic = sceneSound("driada_magic_stone");
    sceneSound("lake_surf_loop")->play({.loops = -1});
    addActions();
    // Needs humming and the fisherman's clip from nearThings, so both are set up before it.
    sit();
    play(waitAtStone());
}

/// Where two overlap, the later one takes the tap.
void Coast::addActions() {
    // Adds the test that the hero is in the house to another condition. The inner lambda keeps a
    // copy of that condition, since it is called after addActions() has returned.
    const auto inHouse = [this](auto condition) { return [=, this] { return house->heroIn() && condition(); }; };
    const auto always = [] { return true; };
    addFloor(coast::floor, coast::way, [this] { return outdoors(); })->name = "coast_floor";
    addOutdoorAction(coast::toVillage, &Coast::goToVillage);
    door = addWayIn("fisherman", coast::houseIn, &Coast::useHouse, [this] { return game.handsFree(); });
    addWayOut(
        "fisherman", coast::houseOut, coast::threshold, [this] { return house->leave(); }, inHouse(always),
        &coast::fishermansWalls);
    addAction(coast::bucket, &Coast::takeBucket, inHouse([this] { return bucketThere && game.handsFree(); }));
    addAction(
        coast::paper,
        [this] {
            hero->turnLeft();
            return paper->used();
        },
        inHouse(always));
    addOutdoorAction(coast::water, &Coast::takeWater, [this] { return game.carries(Game::Load::emptyBucket); });
    addDetour(coast::beforeFisherman, coast::atFisherman, [this] { return fisherman == Fisherman::sits; });
    addOutdoorAction(coast::seatedFisherman, &Coast::talkToFisherman,
                     [this] { return fisherman == Fisherman::sits && !clip("bubble_fisherman_need_worms")->visible; });
    addAction(
        coast::busyFisherman,
        [this] { return thought(clip("bubble_fisherman_need_wait"), "bubble_fisherman_tip_need_wait"); },
        inHouse([this] { return fisherman == Fisherman::prepares; }));
    addOutdoorAction(coast::fish, &Coast::takeFish, [this] { return fishThere && game.handsFree(); });
    // Same spot as above for the other case: a pumpkin in hand makes handsFree() false, so the two
    // conditions can't hold together. With just a bucket in hand neither holds.
    addOutdoorAction(coast::fish, &Coast::thinkOfPumpkin, [this] {
        return fishThere && game.carries(Game::Load::pumpkin);
    })->unmark();
    addOutdoorAction(coast::fishingFisherman, &Coast::talkAboutCatch, [this] {
        return fisherman == Fisherman::fishes && !clip("bubble_fisherman_nice_catch_1")->visible &&
               !clip("bubble_fisherman_nice_catch_2")->visible;
    });
}

Story Coast::arrive() {
    hero->setPosition(coast::heroArrives);
    game.driada->setPosition(coast::heroArrives + coast::driadaBehind);
    playSceneSound("level_start");
    co_await shown(clip("scene_coast_owl"));
    game.driadaFollows();
    co_await walkTo(coast::heroArrived);
    game.levelStarting();
}

Story Coast::goToVillage() {
    co_await walkTo(ground.gate.inside);
    // If the dryad is at the stone or on her way, he waits at the gate until waitAtStone() lets
    // her go, then 1.5 s more before the place changes.
    if (atStone) {
        hero->turnLeft();
        co_await stage::until([this] { return !atStone; });
        co_await stage::seconds(pauseBeforeLeaving);
    }
    co_await goTo(*game.village);
}

Story Coast::useHouse() {
    return houseOpen ? house->enter() : tryDoor();
}

Story Coast::tryDoor() {
    co_await walkTo(coast::atDoor);
    co_await perform("try_door", "tobrin_try_open_fisherman_door");
}

// The fisherman.

/// Shows another part of his day instead of the one before.
stage::Clip* Coast::fishermanDoes(const std::string& what) {
    // his is null until sit() first runs in the constructor. From then on it points at the clip on
    // show, so change clips through this method, or two fishermen are seen at once.
    if (his) {
        his->visible = false;
        his->stop();
    }
    return his = start("scene_coast_fisherman" + what);
}

void Coast::sit() {
    play(repeated(fishermanDoes(""), 1, fishesTo));
    swell(humming, hummingAgain);
}

Story Coast::talkToFisherman() {
    // The full bank is looked at first, so worms count whatever he has told so far.
    if (has("wormsbank_full")) co_return co_await giveWorms();
    if (told == Told::worms) {
        play(thought(clip("bubble_fisherman_need_worms"), "bubble_fisherman_tip_need_worms"));
        co_return;
    }
    co_await walkTo(coast::atFisherman);
    hero->turnRight();
    // Two talks lead to the tin: the first ends with told at badFishing and him looping over
    // frames 341 to 510, the second hands it over. told changes after the bubble, so a story that
    // is broken off is told again.
    if (told == Told::nothing) {
        co_await thought(clip("bubble_fisherman_story_1"), "bubble_fisherman_story_1");
        told = Told::badFishing;
        co_return play(repeated(his, looksAtTin, lookedAtTin));
    }
    co_await thought(clip("bubble_fisherman_story_2"), "bubble_fisherman_story_2");
    hero->hide();
    silence(humming, hushTime);
    playSceneSound("fisherman_let_bank");
    thing("tin")->visible = false;
    co_await played(fishermanDoes("_bank"));
    sit();
    told = Told::worms;
    hero->show();
    give("wormsbank_empty");
}

Story Coast::giveWorms() {
    co_await walkTo(coast::atFisherman);
    hero->turnRight();
    hero->hide();
    silence(humming, hushTime);
    playSceneSound("fisherman_prepare_to_fishing");
    auto* goesHome = fishermanDoes("_worms");
    co_await played(goesHome, 1, wormsGiven);
    takeAway("wormsbank_full");
    // The clip of taking the bucket stands in for the bucket itself until takeBucket() plays it on
    // from frame 2.
    clip("scene_coast_tobrin_take_bucket")->visible = bucketThere = true;
    hero->show();
    co_await played(goesHome, wormsGiven + 1, doorOpens);
    thing("closed_door")->visible = false;
    thing("fishermans_door")->visible = houseOpen = true;
    door->setCursor("transfer");
    co_await played(goesHome, doorOpens + 1);
    fishermanDoes("_prepares");
    fisherman = Fisherman::prepares;
    play(goFishing());
}

/// He's ready when the hero has been in the village for a while, and on the lake when he comes back.
Story Coast::goFishing() {
    // Counts ticks while the hero is in the village and game.house is unset, and pauses otherwise
    // without starting over: 100 ticks, a visit to a house and 125 more make the 225.
    for (int waited = 0; waited < preparation; co_await stage::ticks(1))
        if (game.village->here() && !game.house) ++waited;
    co_await stage::until([this] { return here(); });

    fisherman = Fisherman::fishes;
    clip("scene_coast_fisherman_boat")->visible = thing("rod_rest")->visible = false;
    clip("scene_coast_tobrin_take_fish")->visible = fishThere = true;
    thing("rack")->visible = clip("scene_coast_bonfire")->visible = true;
    fire->play({.loops = -1});
    co_await played(fishermanDoes("_sets_off"));
    // prepareEndScene() may have run while he was setting off. Without this test fishermanDoes()
    // would show him again after he was taken away.
    if (fisherman == Fisherman::fishes) fishermanDoes("_fishes");
}

void Coast::talkAboutCatch() {
    // Flipped before it is read, so the two bubbles alternate and nice_catch_2 comes first.
    praisedBig = !praisedBig;
    play(praisedBig ? thought(clip("bubble_fisherman_nice_catch_2"), "bubble_fisherman_nice_fishing_1")
                    : thought(clip("bubble_fisherman_nice_catch_1"), "bubble_fisherman_nice_fishing_2"));
}

void Coast::prepareEndScene() {
    fisherman = Fisherman::isElsewhere;
    his->visible = false;
    clip("scene_coast_fisherman_boat")->visible = true;
    fire->stop();
}

void Coast::showPaper() {
    paper->setShown(true);
}

void Coast::letDigWorms() {
    told = Told::worms;
    thing("tin")->visible = false;
    give("wormsbank_empty");
}

// What the hero carries away.

Story Coast::takeBucket() {
    // Cleared before the first co_await, so the action's condition fails at once and a second tap
    // can't take the bucket twice. takeFish() does the same.
    bucketThere = false;
    hero->turnRight();
    hero->hide();
    playSceneSound("tobrin_take_bucket");
    auto* taking = clip("scene_coast_tobrin_take_bucket");
    co_await played(taking, 2);
    game.carry(Game::Load::emptyBucket);
    cutBack(taking);
}

Story Coast::takeWater() {
    co_await walkTo(coast::atWater);
    hero->turnLeft();
    playSceneSound("tobrin_take_water");
    auto* filling = cutTo("scene_coast_tobrin_take_water");
    co_await played(filling, 1, bucketFilled);
    game.carry(Game::Load::fullBucket);
    hero->show();
    // The hero is back with the full bucket after frame 84, and the rest of the clip runs on
    // without holding him.
    play(shown(filling, bucketFilled + 1));
}

Story Coast::takeFish() {
    fishThere = false;
    co_await walkTo(coast::atFish);
    hero->turnRight();
    hero->hide();
    playSceneSound("tobrin_take_fish");
    auto* taking = clip("scene_coast_tobrin_take_fish");
    co_await played(taking, 2);
    game.carry(Game::Load::fish);
    cutBack(taking);
}

/// It must go into the soup before he can carry anything else.
Story Coast::thinkOfPumpkin() {
    hero->move.stop();
    co_await shown(clip("bubble_tobrin_think_about_pumpkin"));
}

// The dryad.

Story Coast::waitAtStone() {
    const auto heroAbove = [this] { return here() && coast::isAbove(hero->position()); };
    const auto heroBack = [=] { return !heroAbove(); };
    auto* stone = clip("scene_coast_driada_magic_stone");
    while (true) {
        co_await stage::until(heroAbove);
        atStone = true;
        game.driada->stay();
        int winner = 0;
        // winner is 0 when she reaches the stone before the hero goes back. Otherwise the magic is
        // skipped and she follows him again.
        co_await first(winner, game.driada->goTo(coast::atStone), stage::until(heroBack));
        if (winner == 0) {
            game.driada->turnRight();
            game.driada->hide();
            magic->play({.loops = -1});
            stone->visible = true;
            stone->playFrom(1);
            // She ends what she has begun.
            co_await stage::until([=] {
                // The clip may be cut before frame 70 or from 260 on: if he goes back at frame
                // 100, she carries on to 260.
                return heroBack() && (stone->currentFrame() < magicBegins || stone->currentFrame() >= magicEnds);
            });
            stone->visible = false;
            stone->stop();
            magic->stop();
            game.driada->show();
        }
        atStone = false;
        game.driadaFollows();
    }
}
