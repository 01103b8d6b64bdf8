/*
 * Plays level9_1 four times: straight through, in the menus with detours, by single far taps, and
 * with quick taps on the bell. The steps come from Level9_1Play, and the tests mix in checks of
 * what mustn't work yet. Their order matters, since each trip changes what the next one finds.
 */
#include "../wholelevel.h"
#include "play.h"

namespace {

using Level9_1 = Played<Level9_1Play>;

TEST_F(Level9_1, IsPlayedToItsEnd) {
    startAlone();
    play();
    expectEnd(60);
}

TEST_F(Level9_1, IsPlayedInTheMenusWithAllThatCanBeTried) {
    // bundleLevel() puts files with these stems into an archive for the part "night", apart from
    // the level's main one.
    later = {{"texture_atlas_night", "night"}, {"texture_atlas_night_right", "night"}};
    startInMenus();
    walk(nearBell);
    act("bell");
    act("raised_bridge");

    goToOwlTree();
    walk(farOnPath);  // the owl doesn't like it
    player.run(4);
    EXPECT_FALSE(canUse("key"));
    goToBranch();
    walk(branchMiddle);
    act("hook");
    leaveBranch();
    goBack();
    callForestMan();
    waitForFloor({"span"});
    goFor("door_in");
    waitForFloor({"house_floor"});
    // frame() gives 0 for a clip that isn't there, so this fails as well when the bridge can't be
    // found.
    EXPECT_GE(frame("bridge"), 574) << "he goes in while the man is still outside";

    walk(roomRight);
    act("axe");
    act("broom");
    walk(roomMiddle);
    act("table");  // he asks for his herbs
    act("open_chest");
    player.run(4);
    player.tap(besidePopUps);
    walk(roomLeft);
    act("book");
    player.run(4);
    player.tap(besidePopUps);
    act("back_door");
    openChest();
    walk(roomMiddle);
    act("table");
    for (const char* pocket : {"pocket_violet", "pocket_red"}) {
        act(pocket);
        player.run(1.5);
    }
    for (const char* herb : {"herb_in_pot_1", "herb_in_pot_2"}) EXPECT_GT(frame(herb), 1) << "stays in sight";
    act("icon_stove");  // without water

    act("way_out");
    pickGreen();
    // Both targets lie right of 1100, at 1660 and 1895, so he would have to cross the gap to get
    // there.
    for (const stage::Point beyondBridge : {onMushroom, besideMushroom}) {
        walk(beyondBridge);
        EXPECT_LT(player.find("hero")->x, 1100) << "he doesn't walk on air";
    }
    act("lever");
    player.run(5);
    healTheMan();

    goToOwlTree();
    walk(farOnPath);  // nor does the spider
    player.run(4);
    EXPECT_FALSE(canUse("key"));
    goToBranch();
    walk(branchEnd);
    player.run(5);
    leaveBranch();
    walk(farOnPath);
    act("key");
    goBack();
    leave();
    expectEnd(60);
}

TEST_F(Level9_1, OneTapLeadsToTheBranchAndOutOfTheHouse) {
    startAlone();
    goToOwlTree();
    walk(hookSeenFromPath);
    EXPECT_TRUE(player.waitFor([&] { return player.find("item_branch_hook"); }, patience, "the hook"));
    leaveBranch();
    goBack();
    callForestMan();
    goIn();
    // This is tapped from inside the house: the one tap must take him out and up to the cap.
    walk(onMushroom);
    waitForFloor({"cap"});
}

TEST_F(Level9_1, BellRingsTwiceForTwoQuickTaps) {
    startAlone();
    takeHook();
    walk(nearBell);
    act("bell");  // it costs the hook
    act("bell");
    player.run(0.5);
    goFor("bell");
    waitForFloor({"span"});
}

}  // namespace
