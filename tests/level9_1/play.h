/*
 * Leads through level9_1 in steps that build on one another: trips to the owl tree, calls at the
 * bell, the house and the brewing. play() strings them together, and tests use the same steps in
 * other orders. No step remembers anything for the next; they rely on where the last one left him,
 * which is why takeHook() and takeKey() both end with goBack().
 */
#pragma once

#include "../levelplay.h"
#include "stage/clip.h"
#include "stage/random.h"

struct Level9_1Play : LevelPlay {
    static constexpr const char* level = "level9_1";
    static constexpr double teaTime = 110;
    static constexpr double quick = 0.5;  // between taps, while the thing still moves
    // Floors on the screen.
    static constexpr stage::Point nearBell{1400, 890}, nearMushroom{1560, 890}, onMushroom{1660, 810},
        besideMushroom{1895, 750}, nearDoor{900, 880}, nearYellow{1640, 890};
    static constexpr stage::Point onPath{330, 500}, farOnPath{490, 440}, pathStart{220, 560},
        hookSeenFromPath{835, 480};
    static constexpr stage::Point branchMiddle{740, 590}, branchEnd{900, 580}, branchStart{590, 610};
    static constexpr stage::Point roomLeft{200, 760}, roomMiddle{500, 830}, roomRight{760, 840};
    static constexpr stage::Point besidePopUps{300, 900};

    // Chance is held at 0.5 as long as this object lives. The destructor replaces the value, so
    // that it doesn't reach what is played afterwards.
    explicit Level9_1Play(stage::Player& player) : LevelPlay(player, 60) { stage::fixRandom(0.5); }
    ~Level9_1Play() { stage::fixRandom(-1); }

    // Gives 0 for a thing that's missing or isn't a clip. Clips count their frames from 1, so 0
    // can't be mistaken for one.
    int frame(const char* clip) const {
        const auto* found = dynamic_cast<stage::Clip*>(player.find(clip));
        return found ? found->currentFrame() : 0;
    }

    void walk(stage::Point to) {
        // A floor of any scene will do, so the caller must know in which scene he is.
        waitForFloor({"right_bank", "left_bank", "span", "raised_span", "cap", "path", "branch", "house_floor"});
        player.tap(to);
        player.run(4);
    }

    void goToOwlTree() {
        walk(nearMushroom);
        act("mushroom_up");
        act("to_owl_tree");
    }
    void goToBranch() {
        walk(onPath);
        act("climb_down");
    }
    void leaveBranch() {
        walk(branchStart);
        act("climb_up");
    }
    void goBack() {
        walk(pathStart);
        act("to_clearing");
        walk(onMushroom);
        act("mushroom_down");
    }
    void takeHook() {
        goToOwlTree();
        goToBranch();
        walk(branchMiddle);
        act("hook");
        leaveBranch();
        goBack();
    }
    void callForestMan() {
        walk(nearBell);
        for (int i = 0; i < 3; ++i) act("bell");  // the first time it costs the hook
    }
    void goIn() {
        walk(nearDoor);
        act("door_in");
    }
    void openChest() {
        walk(roomMiddle);
        act("open_chest");
        // The pair in front gives the list its type, so the others need only braces. It makes 5 +
        // 2 + 7 = 14 taps, and act() waits before each until the dial takes it.
        for (const auto& [dial, turns] : {std::pair("dial_1", 5), {"dial_2", 2}, {"dial_3", 7}})
            for (int i = 0; i < turns; ++i) {
                act(dial);
                player.run(quick);
            }
    }
    void pickGreen() {
        act("lever");
        act("use_bridge");
        walk(nearMushroom);
        EXPECT_GT(player.find("hero")->x, 1300) << "he goes as near as he can";
        act("flower_green");
        act("off_bridge");
    }
    void brew(std::initializer_list<const char*> herbs) {
        walk(roomMiddle);
        act("table");
        for (const char* pocket : herbs) {
            act(pocket);
            player.run(quick);
        }
        // The table is opened a second time after the water, and only then comes the stove.
        act("icon_water");
        walk(roomMiddle);
        act("table");
        act("icon_stove");
    }
    void takeKey() {
        goToOwlTree();
        goToBranch();
        // The key can't be used before he has been at the end of the branch, so this comes ahead
        // of farOnPath.
        walk(branchEnd);
        player.run(5);
        leaveBranch();
        walk(farOnPath);
        act("key");
        goBack();
    }
    void leave() {
        walk(nearDoor);
        act("door_in");
        walk(roomLeft);
        act("back_door");
    }

    /// With the last herb, once the bridge is down.
    void healTheMan() {
        walk(nearYellow);
        act("flower_yellow");
        goIn();
        brew({"pocket_yellow", "pocket_green", "pocket_yellow"});
        walk(roomMiddle);
        // The tea may take longer than the usual 60, hence a limit of its own.
        act("table", teaTime);
        act("way_out");
    }

    void play() {
        takeHook();
        callForestMan();
        goIn();
        openChest();
        act("way_out");
        pickGreen();
        goIn();
        brew({"pocket_yellow", "pocket_green"});
        // The first brew has to run its course before he leaves, and the table taking taps again
        // is the sign of that.
        EXPECT_TRUE(player.waitFor([&] { return canUse("table"); }, patience, "the ill man"));
        act("way_out");
        act("lever");  // the bridge is still up
        player.run(5);
        healTheMan();
        takeKey();
        leave();
    }
};
