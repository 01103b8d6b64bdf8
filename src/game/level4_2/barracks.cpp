/*
 * Builds the floor where the hero comes in and leaves, and plays the scenes of its guard. After
 * the constructor has set everything up, lambdas read the floor's flags and the hero's position to
 * decide what can be seen or tapped. The flags for the reader, the lockers room and the exit go
 * from false to true and never back. The farm leads the guard from awake to gone; it calls
 * reveal() before its camera comes here, conceal() before it goes back and hide() after that.
 */
#include "game/level4_2/barracks.h"

#include "engine/util.h"
#include "game/ambient/lamplight.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/core/actors/simplelift.h"
#include "game/core/actors/unidoor.h"
#include "game/level4_2/factory.h"
#include "game/level4_2/objects/doorsensor.h"
#include "game/level4_2/objects/lockercodehelpbig.h"
#include "game/level4_2/objects/lockers.h"
#include "game/level4_2/objects/mushroom.h"

using stage::Story;

static constexpr double firstPause = 1.5, mutterPause = 700 / 60.0;
static constexpr double bubblesFade = 0.4;

// Frames.
static constexpr int lockersRoomShows = 110;
static constexpr int doorOpen = 30, doorShut = 60;
static constexpr int exitShut = 1, exitAjar = 131;
static constexpr int asleepFrom = 68, asleepTo = 97, robbedFrom = 100, robbedTo = 131;
static constexpr int binAlone = 1;  // after he has thrown the mushrooms out
static constexpr int restTo = 315, exitOpens = 1250, exitCloses = 1494, emptyTo = 1518;

// The bubble is left with alpha 0, so showing it again takes more than visible: guardWishes() sets
// alpha back to 1 first.
static void fadeOut(stage::Clip* bubble) {
    startTween(bubble, bubblesFade, {.alpha = 0}, [bubble] { bubble->visible = false; });
}

Barracks::Barracks(Game& base) : Floor(base, scene::barracks) {
    addThings(scene::barracksThings);
    make<LampLight>(layer("level_content_bg"), scene::barracksLamp, LampLightData::level4_2Blue);
    play(repeated(clip("zlidni_alarm"), 1, restTo));
    addDarkness();

    // The door opens for him on either side but shuts only on the left. With the door at 500 and a
    // reach of 100, it opens from 400 to 600 and shuts below 400; at 650 neither condition holds,
    // so nothing shuts it behind him.
    const auto heroIsNear = [this] {
        return visited() && std::abs(hero->x - scene::sleepingRoomDoor) <= scene::sleepingRoomDoorReach;
    };
    const auto heroIsGone = [this] {
        return visited() && hero->x < scene::sleepingRoomDoor - scene::sleepingRoomDoorReach;
    };
    make<UniDoor>(clip("door_blue"), UniDoor::Way{1, doorOpen, heroIsNear, "bg3_barracks_door_open"},
                  UniDoor::Way{doorOpen + 1, doorShut, heroIsGone, "bg3_barracks_door_close"});
    reader = make<DoorSensor>(*this, scene::lockersReaderOnWall);
    for (const char* bubble : {"buble_card", "buble_exit"}) keepBesideHero(bubble, scene::thoughtOfCard);
    lockers = make<Lockers>(*this);
    poster = make<LockerCodeHelpBig>(*this);
    addActions();
}

void Barracks::addDarkness() {
    darken(scene::darkBarracksHall, [this] { return visited() || game.factory->visited(); });
    darken(scene::darkLockersRoom, [this] { return lockersRoomSeen && visited() && !game.lift->moving(); });
    // The farm looks in while the hero is not on this floor, so revealed alone must be enough.
    darken(scene::darkSleepingRoom, [this] {
        return revealed || (visited() && hero->x >= scene::sleepingRoomDoor - scene::sleepingRoomDoorReach);
    });
}

/// Where two overlap, the later one takes the tap.
void Barracks::addActions() {
    const auto open = [this] { return lockersRoomOpen; };
    addFloor(scene::barracksHall, scene::barracksHallLine)->name = "floor_barracks_hall";
    addFloor(scene::lockersRoom, scene::lockersLine, open)->name = "floor_lockers";
    addFloor(scene::sleepingRoom, scene::sleepingRoomLine, open)->name = "floor_barracks";
    addAction(scene::lockersReader, &Barracks::useReader, [this] {
        return !readerKnowsHero;
    })->addPart(scene::lockersDoor);
    addAction(scene::lockers, &Barracks::useLockers, open);
    addAction(scene::poster, &Barracks::lookAtPoster);
    addAction(
        scene::exitShut, [this] { play(thought(clip("buble_exit"), "bg3_card_buble")); },
        [this] { return lockersRoomOpen && !exitOpen; })
        ->unmark();
    addAction(scene::exit, &Barracks::leave, [this] { return lockersRoomOpen && exitOpen; });
}

// The way through.

Story Barracks::useReader() {
    if (!has("card")) {
        play(thought(clip("buble_card"), "bg3_card_buble"));
        co_return;
    }
    co_await reader->tobrinUseCard("tobrin_use_card_level1");
    readerKnowsHero = true;
    // Not awaited: this story ends while the door is still opening, and lockersRoomOpen keeps the
    // floor behind it closed until the last frame.
    play(openLockersRoom());
    if (exitOpen) game.robotFollows();
}

Story Barracks::openLockersRoom() {
    auto* door = clip("door_enter");
    playSceneSound("bg3_enter_door_open");
    co_await played(door, 1, lockersRoomShows);
    // From frame 110 the room can be seen, though the door is still moving; walking in has to wait
    // for the rest of the clip.
    lockersRoomSeen = true;
    co_await played(door, lockersRoomShows + 1);
    lockersRoomOpen = true;
}

Story Barracks::useLockers() {
    if (hero->moving()) hero->move.stop();
    co_await lockers->used();
}

void Barracks::showLockers() {
    lockers->setShown(true);
}

void Barracks::lookAtPoster() {
    poster->setShown(true);
}

// What goes on in the barracks.

void Barracks::reveal() {
    show();
    revealed = true;
    // An awake guard gives the first sound alone; asleep or robbed he gives both, and once he is
    // gone the floor is silent.
    if (guard == Guard::gone) return;
    hear("bg3_barracks");
    if (guard != Guard::awake) hear("bg3_zliden2_sleeping");
}

// Leaves the floor itself shown, so that it stays in the picture while the camera moves away; the
// caller hides it afterwards.
void Barracks::conceal() {
    revealed = false;
    hush();
    fadeOut(clip("zliden2_buble"));  // it reaches up into the farm
}

Story Barracks::guardWishes() {
    clip("zliden2_buble")->alpha = 1;
    return thought(clip("zliden2_buble"), "bg3_zliden2_buble");
}

Story Barracks::guardMutters() {
    // This never ends by itself, so it must run beside something that does, as in Farm::choose().
    // The wishes are not awaited, so he speaks after about 1.5, 13.2 and 24.8 seconds however long
    // the bubble lasts.
    co_await stage::seconds(firstPause);
    while (true) {
        play(guardWishes());
        co_await stage::seconds(mutterPause);
    }
}

Story Barracks::guardFallsAsleep() {
    guard = Guard::asleep;
    clip("zliden2_no_sleep")->visible = false;
    auto* sleeper = clip("zliden2_falls_asleep");
    sleeper->visible = true;
    playSceneSound("bg3_zliden2_falls_asleep");
    co_await played(sleeper, 1, asleepFrom - 1);
    start("zliden2_zzz");
    hear("bg3_zliden2_sleeping");
    play(repeated(sleeper, asleepFrom, asleepTo));
}

void Barracks::guardIsRobbed() {
    guard = Guard::robbed;
    play(repeated(clip("zliden2_falls_asleep"), robbedFrom, robbedTo));
}

Story Barracks::alarm() {
    guard = Guard::gone;
    auto *all = clip("zlidni_alarm"), *door = clip("door_blue_massive");
    clip("zliden2_falls_asleep")->visible = false;
    fadeOut(clip("zliden2_zzz"));
    hush();

    playSceneSound("bg3_zlidni_alarm");
    // Goes on after the resting loop: 316 to 1250, then 1251 to 1493 while the door opens
    // unawaited, then 1494 to 1518 over and over as the door runs back from 131 to 1. exitOpen is
    // not touched, so this gives the hero no way out.
    co_await played(all, restTo + 1, exitOpens);
    playSceneSound("bg3_door_blue_open");
    play(played(door, exitShut, exitAjar));
    co_await played(all, exitOpens + 1, exitCloses - 1);
    play(repeated(all, exitCloses, emptyTo));
    playSceneSound("bg3_door_blue_close");
    co_await played(door, exitAjar, exitShut);
}

// The way out.

Story Barracks::openExit() {
    playSceneSound("bg3_door_blue_open");
    co_await played(clip("door_blue_massive"), exitShut, exitAjar);
    // Set after the clip, so the way out can't be tapped while the door is still moving.
    exitOpen = true;
}

Story Barracks::leave() {
    game.levelEnding();
    // Taken before the mushrooms draw him to another spot, so he goes out at the height he started
    // from.
    const double y = hero->y;
    if (std::ranges::any_of(mushrooms, carries)) {
        co_await game.robotGoes({scene::outside, game.robot->y});
        co_await throwOutMushrooms();
        co_await walkTo({scene::outside, y});
    } else {
        co_await walkTo({scene::farOutside, y});
    }
    game.levelComplete();
}

Story Barracks::throwOutMushrooms() {
    co_await walkTo(scene::heroThrowsOut);
    for (const Mushroom mushroom : mushrooms) takeAway(itemOf(mushroom));
    co_await perform("tobrin_throws_out_mushrooms", "bg2_tobrin_throws_out_mushrooms", {.from = 2, .rest = binAlone});
}
