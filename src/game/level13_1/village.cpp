/*
 * Runs the night village and the lift that ends the level. The constructor adds the scene's
 * things, then the houses, lights and actions that build on them, and starts expectLift, which
 * runs beside everything else. That story takes the shared lift state from below through comes to
 * waits. The actions read this state: the glow answers only while the lift is below, the way out
 * only afterwards. Taking the way out plays leave, which holds the pair at the lift until it waits
 * and then completes the level.
 */
#include "game/level13_1/village.h"

#include "engine/util.h"
#include "game/ambient/insects.h"
#include "game/ambient/lamplight.h"
#include "game/core/actors/area.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/level13_1/coast.h"
#include "game/level13_1/coastscene.h"
#include "game/level13_1/villagescene.h"
#include "game/places/village/loft.h"

using stage::Story;

// In seconds. The garden moves at the earliest 30 + 0.6 + 0.8 = 31.4 seconds after expectLift
// starts.
static constexpr double liftDelay = 30, knockDelay = 0.6, riseDelay = 0.8, glowGoes = 1.5;
// Frames of the garden.
static constexpr int liftIsUp = 181, liftWaitsTo = 301, liftLeaves = 302;

Village::Village(Game& game)
    : LakesidePlace(game, "village", village::ground, {.sounds = "village_sounds"}), game(game) {
    // The things come first, since the butterflies and the stories below find their clips by name.
    for (const auto& things : {village::land, village::inHouses, village::loft, village::houseFronts,
                               village::outdoorThings, village::front, village::darkness})
        addThings(things);
    hideThing(village::spirit, village::spiritSize, village::spiritSize);
    farmersHouse = make<House>(game, *this, village::farmersHouse.with({"bg2_obelisk_shine"}, {}, "fermer_house"));
    herbalistsHouse = make<House>(game, *this, village::herbalistsHouse);
    chiefsHouse = make<House>(game, *this, village::chiefsHouse.with({}, {}, "vojd_house"));
    loft = make<Loft>(game, *this);
    keepBesideHero("bubble_wait", village::heroThinks);
    // Needs the three houses, as each light is tied to the front or the room of one of them.
    addLights();
    // Clip names count from 1, points from 0: i = 2 joins bg2_butterflie3_interactive with the
    // third point.
    for (int i = 0; i < 3; ++i)
        make<Butterfly>(clip("bg2_butterflie" + std::to_string(i + 1) + "_interactive"), ButterflyData{},
                        village::butterflies[i]);
    sceneSound("obelisk")->play({.loops = -1});
    addActions();
    // Not awaited, so the delay is already running while the two arrive.
    play(expectLift());
}

/// A window's light goes with the front of its house, that of a room comes instead.
void Village::addLights() {
    const auto light = [](stage::Container* layer, const char* picture, const village::BreathingLight& data) {
        return make<LampLight>(layer, data.at, LampLightData::breathing(picture, data.scale, data.shift))->image;
    };
    const auto windows = [&](House* house, const std::vector<village::BreathingLight>& lights) {
        for (const auto& data : lights)
            house->addToFront(light(layer("level_content_og"), "scene_village/window_light_overlay", data));
    };
    const auto room = [&](House* house, const village::BreathingLight& data) {
        house->addToRoom(light(layer("level_content_bg"), "scene_village/room_light", data));
    };
    // The obelisk's light counts as a third light of the farmer's front, so it goes and comes back
    // with that front.
    windows(farmersHouse, {village::farmersWindows[0], village::farmersWindows[1], village::obeliskLight});
    windows(herbalistsHouse, {village::herbalistsWindows[0], village::herbalistsWindows[1]});
    windows(chiefsHouse, {village::chiefsWindow});
    room(farmersHouse, village::farmersRoom);
    room(herbalistsHouse, village::herbalistsRoom);
    room(chiefsHouse, village::chiefsRoomLight);
}

void Village::addActions() {
    const auto in = [](House* house) { return [house] { return house->heroIn(); }; };
    addFloor(village::floor, village::way, [this] { return outdoors(); })->name = "village_floor";
    addDetour(village::obelisk, village::heroBeforeStone);
    addOutdoorAction(village::toCoast, [this] { return goTo(*game.coast, coast::heroFromVillage); });

    addWayIn("farmer", village::farmerIn, [this] { return farmersHouse->enter(); });
    // The loft belongs to this house, so being in the house is not enough here: while he is up
    // there, the door below must not take him out.
    addWayOut(
        "farmer", village::farmerOut, village::farmersThreshold, [this] { return farmersHouse->leave(); },
        [this] { return farmersHouse->heroIn() && !loft->heroIn(); }, &village::farmersWalls);
    loft->addActions(*farmersHouse);
    addWayIn("herbalist", village::herbalistIn, [this] { return herbalistsHouse->enter(); });
    addWayOut(
        "herbalist", village::herbalistOut, village::herbalistsStep, [this] { return herbalistsHouse->leave(); },
        in(herbalistsHouse), &village::herbalistsWalls);
    addWayIn("chief", village::chiefIn, [this] { return chiefsHouse->enter(); })->setCursor("transfer_right");
    addWayOut(
        "chief", village::chiefOut, village::chiefsDoorway, [this] { return chiefsHouse->leave(); }, in(chiefsHouse),
        &village::chiefsWalls);

    // The bubble's own visibility serves as the lock. While it shows, its spot is off, so a second
    // tap can't start the same thought and sound again. Each speaker has a separate bubble, so one
    // doesn't silence the other.
    const auto addTalk = [this](const ActionSpot& who, const char* bubble, const char* sound) {
        addAction(
            who, [=, this] { play(thought(clip(bubble), sound)); },
            [=, this] { return chiefsHouse->heroIn() && !clip(bubble)->visible; });
    };
    addTalk(village::chief, "bg2_vojd_bubble", "vojd_talk");
    addTalk(village::chiefsWife, "bg2_vojd_jena_bubble", "vojd_jena_talk");

    addOutdoorAction(village::barrow, &Village::pushBarrow);
    addOutdoorAction(
        village::glow, [this] { play(thought(clip("bubble_wait"), "")); },
        [this] { return lift == below && !clip("bubble_wait")->visible; });
    // Open as soon as the lift is on its way, not only once it stands; leave makes up for the
    // difference by waiting.
    addOutdoorAction(village::lift, &Village::leave, [this] { return lift != below; });
}

Story Village::arrive() {
    hero->setPosition(village::heroArrived);
    game.driada->setPosition(village::driadaArrived);
    hero->hide();
    game.driada->hide();
    playSceneSound("level_start");
    co_await shown(clip("bg2_level_start"));
    // Both were placed before the opening clip but kept hidden, so they appear at their spots only
    // when it is over.
    for (Actor* actor : std::initializer_list<Actor*>{hero, game.driada}) {
        actor->turnRight();
        actor->show();
    }
    game.driadaFollows();
    game.levelStarting();
}

Story Village::pushBarrow() {
    co_await walkTo(village::heroAtBarrow);
    hero->turnRight();
    co_await perform("barrow", "tobrin_use_tachka", {.from = 2, .rest = 1});
}

// The lift.

/// It comes when the hero can see it, and he may go on meanwhile.
Story Village::expectLift() {
    co_await stage::seconds(liftDelay);
    // If the delay ends while he is indoors or busy, the lift holds back until he is outdoors and
    // free at the same moment.
    co_await stage::until([this] { return outdoors() && level().heroFree(); });
    // Only a standing hero is turned towards it; one who walks keeps his direction.
    if (!hero->moving()) hero->turnRight();
    // From here the glow's action is off and the lift's is on, although nothing has moved yet.
    lift = comes;
    co_await stage::seconds(knockDelay);
    Util::jolt(level().owner, *level().layerGame, 3, 4, 8);
    playSceneSound("garden_lift_knock");
    co_await stage::seconds(riseDelay);
    playSceneSound("garden_lift_start");
    startTween(clip("bg2_garden_glow"), glowGoes, {.alpha = 0});
    co_await played(clip("bg2_garden"), 1, liftIsUp);
    // Started without awaiting it, because the loop would otherwise hold up the change to waits,
    // and leave depends on that change.
    play(repeated(clip("bg2_garden"), liftIsUp, liftWaitsTo));
    lift = waits;
}

Story Village::leave() {
    game.levelEnding();
    game.driada->stay();
    co_await walkTogether(village::heroAtLift, game.driada, village::driadaAtLift);
    // A tap during the rise brings them here early. They then stand at the lift until frame 181 is
    // reached and the state changes.
    co_await stage::until([this] { return lift == waits; });
    hero->hide();
    game.driada->hide();
    playSceneSound("garden_lift_end");
    co_await played(clip("bg2_garden"), liftLeaves);
    game.levelComplete();
}
