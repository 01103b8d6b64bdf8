/*
 * Plays level4_2 to its end by the short way and once more through the menus with detours:
 * refusals, a hurried lift, the forest and its duck. The second run depends on state that builds
 * up, such as the farm's switches and the mushrooms he carries, so a step moved or dropped changes
 * what later ones find. A last test asks only whether the lift's panel can be used from behind.
 */
#include "../wholelevel.h"
#include "game/core/level.h"
#include "play.h"

#include <vector>

namespace {

using Level4_2 = Played<Level4_2Play>;

// The level's own sound manager is asked, so a level must be running.
double loudness(const char* group) {
    return GlobalParametrs::level->soundManager->getSoundGroup(group)->volume;
}

TEST_F(Level4_2, IsPlayedToItsEnd) {
    startAlone();
    reachFactory();
    wreckLaboratoryAndLeave();
    expectEnd(30);
}

TEST_F(Level4_2, IsPlayedInTheMenusWithTheSecretAndAllThatCanBeTried) {
    startInMenus();

    waitForHero();
    act("lockers_reader");  // he thinks of a card
    ride("lift_up");
    walk(atSaw);  // he doesn't get past it
    EXPECT_LT(player.find("hero")->x, 735);
    walk(atLift);
    act("lift_panel");
    // Up and down cancel out, so he is back on his floor when the single ride up follows.
    for (const char* hurried : {"lift_up", "lift_down", "lift_up", "lift_down"}) act(hurried);
    player.run(3);
    ride("lift_up");
    act("laboratory_reader");
    ride("lift_down", 2);
    stopSaw();

    walk(atHatch);
    act("hatch");
    waitForHero();
    act("hatch");
    act("wishful_guard");
    player.run(0.2);
    EXPECT_TRUE(player.find("zliden2_buble")->visible) << "he answers at once";
    player.run(30);  // and mutters now and then
    act("way_out");
    waitForHero();
    grow({});
    clearBed();
    grow({"farm_water", "farm_light"});
    clearBed();
    // Water is switched off by this second tap, so the light alone is left on; the violet mushroom
    // comes from that.
    grow({"farm_water"});
    walk(atHatch);
    act("hatch");
    stealCard();
    walk(atHatch);
    act("hatch");  // they're gone
    act("way_out");

    ride("lift_down", 2);
    act("glass_door_reader");
    walk(atLift + 200);
    walk(inFactory);
    walk(atPortal);
    act("blue_portal");
    act("duck");
    EXPECT_EQ(loudness("sound_g_base"), 0) << "the base is far away";
    EXPECT_EQ(loudness(GlobalParametrs::AUDIO_G_LEVEL_SOUNDS), 1) << "the duck, the magnifier and his steps are here";
    act("orange_portal");
    throwIn("choose_mushroom_blue");
    throwIn("choose_mushroom_violet");
    walk(atLift + 200);
    ride("lift_up", 3);
    walk(inFog);
    EXPECT_LT(player.find("hero")->x, 410) << "without a mask he turns back";
    ride("lift_down");
    clearBed();
    grow({"farm_light"});
    ride("lift_down");
    openLockersRoom();
    walk(atPoster);
    act("poster");
    takeMask();
    ride("lift_up", 2);
    openExit();
    ride("lift_down", 2);
    leave();  // and throws the mushroom away
    expectEnd(40);
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"duck"});
}

TEST_F(Level4_2, TheLiftsPanelServesWhoStandsBehindIt) {
    constexpr double behindIt = 72;
    startAlone();
    walk(behindIt);
    act("lift_panel", 1);
    act("lift_up", 1);
}

}  // namespace
