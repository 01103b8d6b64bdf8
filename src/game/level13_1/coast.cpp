/*
 * Builds the coast by night and runs what happens there. The constructor adds things from back to
 * front, then ties house, paper, robot and campfire to their actions, each with a condition for
 * when it can be used. Robot and campfire talk are played without waiting, so their conditions
 * look at the clips to keep them from starting twice. Beside this waitForHero() runs endlessly and
 * holds the dryad back whenever the hero is above.
 */
#include "game/level13_1/coast.h"

#include "game/ambient/lakefishs.h"
#include "game/core/actors/area.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/level13_1/coastscene.h"
#include "game/level13_1/village.h"
#include "game/level13_1/villagescene.h"
#include "game/places/village/fishermanpaper.h"

using stage::Story;

static constexpr int robotSleeps = 60;  // frames

Coast::Coast(Game& game) : LakesidePlace(game, "coast", coast::ground, {.sounds = "coast_sounds"}), game(game) {
    // The lists are split so that the fish and the light of the fire can be added between them.
    for (const auto& things : {coast::sky, coast::nightSky, coast::land}) addThings(things);
    make<LakeFishs>(layer("level_content_bg"), LakeFishsData::level13_1);
    for (const auto& things : {coast::inHouse, coast::houseFront}) addThings(things);
    make<LampLight>(layer("level_content_bg"), coast::fire, coast::fireLight);
    for (const auto& things : {coast::people, coast::openDoor, coast::front}) addThings(things);
    house = make<House>(game, *this, coast::fishermansHouse);
    paper = make<FishermanPaper>();
    for (const char* sound : {"lake_surf_loop", "fire_camp"}) sceneSound(sound)->play({.loops = -1});
    play(repeated(clip("robo_off"), 1, robotSleeps));
    play(waitForHero());

    const auto inHouse = [this] { return house->heroIn(); };
    addFloor(coast::floor, coast::way, [this] { return outdoors(); })->name = "coast_floor";
    // Written with this-> because plain game would mean the constructor's parameter, which the
    // lambda doesn't capture.
    addOutdoorAction(coast::toVillage, [this] { return goTo(*this->game.village, village::heroFromCoast); });
    addWayIn("fisherman", coast::houseIn, [this] { return house->enter(); })->setCursor("transfer_right");
    addWayOut(
        "fisherman", coast::houseOut, coast::threshold, [this] { return house->leave(); }, inHouse,
        &coast::fishermansWalls);
    addAction(
        coast::paper,
        [this] {
            hero->turnLeft();
            return paper->used();
        },
        inHouse);
    addDetour(coast::beforeFire, coast::heroListens);
    // Up to frame 60 the robot sleeps; later frames mean it is still busy with the last waking.
    addOutdoorAction(coast::robot, &Coast::wakeRobot, [this] {
        return clip("robo_off")->currentFrame() <= robotSleeps && !clip("bg1_robo_bubble")->visible;
    });
    addOutdoorAction(coast::campfire, &Coast::listen, [this] {
        return !clip("bg1_fisherman_bubble1")->visible && !clip("bg1_farmer_bubble2")->visible;
    });
}

/// It does what it can, which isn't much. The hero can go on meanwhile.
void Coast::wakeRobot() {
    play(thought(clip("bg1_robo_bubble"), "robo_off"));
    // Runs from frame 61 to the end, then falls back to the sleeping loop of 1 to 60.
    play(repeatedAfter(clip("robo_off"), {robotSleeps + 1}, {1, robotSleeps}));
}

Story Coast::listen() {
    co_await walkTo(coast::heroListens, coast::way);
    play(farmerBoasts ? thought(clip("bg1_farmer_bubble2"), "campfire_talk_2")
                      : thought(clip("bg1_fisherman_bubble1"), "campfire_talk_1"));
    // Changes the speaker for next time: the fisherman begins, the farmer answers, and so on in
    // turn.
    farmerBoasts = !farmerBoasts;
}

Story Coast::waitForHero() {
    const auto heroAbove = [this] { return here() && level().heroFree() && coast::isAbove(hero->position()); };
    while (true) {
        co_await stage::until(heroAbove);
        game.driada->stay();
        game.driada->move.stop();
        // Also ends when the hero leaves the coast. In that case she isn't told to follow from
        // here, and the loop waits for his return.
        co_await stage::until([this] { return !here() || !coast::isAbove(hero->position()); });
        if (here()) game.driadaFollows();
    }
}
