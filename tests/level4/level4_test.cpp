/*
 * Plays level4 with a simulated player, twice to its end and otherwise only as far as a single
 * behaviour needs. A test starts the level alone or through the menus and then strings together
 * steps of Level4Play; the ones that look at app->panelSettings go through the menus. Each step
 * builds on what the ones before it have left behind, so their order matters.
 */
#include "../wholelevel.h"
#include "app/menu/settings/panelsettings.h"
#include "play.h"

namespace {

using Level4 = Played<Level4Play>;

TEST_F(Level4, IsPlayedToItsEnd) {
    startAlone();
    play();
    expectEnd(10);
}

TEST_F(Level4, IsPlayedInTheMenusFromOneFileWithTheKeyFirst) {
    startInMenus();
    act("lift");
    act("jump_up");
    walk(atKeyBug);
    act("key");
    act("battery_purple");
    walk(atKeyBug);
    lookIntoBox();
    act("jump_down");
    act("jump_up");
    act("battery_orange_from_above");
    walk(atBlueBug);
    act("battery_blue");
    act("battery_green");
    act("jump_up");
    walk(atKeyBug);
    act("robot");
    wakeRobotAndLeave();
    expectEnd();
}

TEST_F(Level4, TheMenuOpensWhileTheLiftWaits) {
    startInMenus();
    ASSERT_TRUE(player.waitFor([&] { return canUse("lift"); }, patience, "the lift"));
    player.run(1);
    for (const bool byKey : {true, false}) {
        // The escape key and the button must both open the panel; escape then closes it again, so
        // the second round starts as the first did.
        byKey ? player.key(stage::key::escape) : act("button_settings", 0);
        player.run(1.5);
        ASSERT_TRUE(app->panelSettings->is("show")) << byKey;
        player.key(stage::key::escape);
        player.run(1.5);
    }
    act("lift", 0);
    waitForFloor({"lower_floor"});
}

TEST_F(Level4, TheGearLetsHimDoWhatHeWasSentFor) {
    startInMenus();
    act("lift");
    waitForFloor({"lower_floor"});
    player.run(1);
    goFor("battery_orange");
    player.run(0.5);
    act("button_settings", 0);
    player.run(2);
    EXPECT_TRUE(app->panelSettings->is("show"));
    player.key(stage::key::escape);
    EXPECT_TRUE(player.waitFor([&] { return player.find("item_battery_orange"); }, patience, "the battery"));
}

TEST_F(Level4, APressAtTheLastMomentCatchesTheBug) {
    constexpr double almostWindow = 3.3, heldPastIt = 0.6;
    startAlone();
    act("lift");
    walk(atBlueBug);
    ASSERT_TRUE(player.waitFor([&] { return canUse("battery_blue"); }, patience, "the bug"));
    player.run(almostWindow);
    const auto* bug = player.find("battery_blue");
    // The point is kept, so the release lands where the press did even if the bug has moved.
    const stage::Point onBug = bug->toRoot({});
    // Pressed 3.3 s after the battery became usable and released 0.6 s later, at 3.9 s: it's the
    // press that has to count, not the release.
    player.press(onBug);
    player.run(heldPastIt);
    player.release(onBug);
    EXPECT_TRUE(player.waitFor([&] { return player.find("item_battery_blue"); }, patience, "the battery"));
}

TEST_F(Level4, TheCrateLeadsUpToItsRightEdge) {
    constexpr stage::Point edge{1910, 700};
    startAlone();
    act("lift");
    waitForFloor({"lower_floor"});
    // This is 220 to the right of atCrate, and still it has to lead him up.
    player.tap(edge);
    waitForFloor({"upper_floor"});
}

TEST_F(Level4, TapsOnWhatIsFarLeadBesideIt) {
    constexpr stage::Point battery{1112, 598}, robotsPanel{1540, 620};
    constexpr double robotsMiddle = 1577;
    startAlone();
    act("lift");
    waitForFloor({"lower_floor"});
    player.tap(battery);
    player.run(1);
    waitForFloor({"upper_floor"});
    player.tap(robotsPanel);
    player.run(6);
    EXPECT_TRUE(canUse("robot"));
    // Either side will do: he has to stand left of 1477 or right of 1677.
    EXPECT_GT(std::abs(player.find("hero")->x - robotsMiddle), 100);
}

}  // namespace
