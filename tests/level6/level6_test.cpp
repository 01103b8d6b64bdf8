#include "stage/random.h"
#include "stoves.h"

#include <algorithm>

namespace {

constexpr double patience = 90;
constexpr stage::Point besideThePanel{100, 300};
constexpr stage::Point atMushroom{330, 720}, atHatch{940, 720}, atCrab{1000, 720}, atButton{1450, 720};
constexpr stage::Point atShyMushroom{430, 340}, atUpperDoor{560, 340}, atLab{800, 340}, atTeleport{1450, 340};

struct Level6 : Stoves {
    Level6() { stage::fixRandom(0.5); }
    ~Level6() override { stage::fixRandom(-1); }

    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)) << what; }
    void walk(stage::Point to) {
        const auto free = [&] {
            return std::ranges::any_of(std::initializer_list<const char*>{"lower_floor", "floor_before_pit",
                                                                          "floor_behind_pit", "laboratory_floor"},
                                       [&](const char* floor) { return player.find(floor) && stands(floor); });
        };
        ASSERT_TRUE(player.waitFor(free, patience, "the hero"));
        player.tap(to);
        player.run(6);
    }
    void climbUp() {
        walk(atHatch);
        act("pipe_door_below");
    }
    void climbDown() {
        walk(atUpperDoor);
        act("pipe_door_above");
    }
    void visitCrab() {
        walk(atCrab);
        act("crab");
    }
    void useLab() {
        walk(atLab);
        act("lab");
        ASSERT_TRUE(player.waitFor([&] { return stands("minigame_lab"); }, patience, "the stoves"));
    }
    void brewFlask() {
        useLab();
        solve();
        act("lab");
    }
    void pourFlask() {
        walk(atMushroom);
        act("mushroom");
    }
    void crossPit() {
        act("broken_bridge");
        walk(atButton);
        act("lift_button");
    }
    void rideUpAndLeave() {
        act("lift");
        walk(atTeleport);
        act("teleport");
    }
};

TEST_F(Level6, IsPlayedToItsEnd) {
    startAlone();
    climbUp();  // the robot opens the hatch
    climbUp();
    brewFlask();
    climbDown();
    pourFlask();
    visitCrab();
    crossPit();
    rideUpAndLeave();
    expectEnd(patience);
}

TEST_F(Level6, IsPlayedInTheMenusFromOneFileWithAllDetours) {
    startInMenus();
    visitCrab();  // it gets its mushroom
    visitCrab();
    climbUp();
    climbUp();
    walk(atShyMushroom);
    act("shy_mushroom");
    useLab();
    player.tap(besideThePanel);
    act("display");
    player.run(1);
    player.tap(besideThePanel);
    climbDown();
    climbUp();
    brewFlask();
    climbDown();
    visitCrab();
    pourFlask();
    climbUp();
    climbDown();
    visitCrab();
    crossPit();
    climbUp();  // the lift waits
    climbDown();
    walk(atButton);
    act("lift");
    climbDown();  // alone, when the robot is upstairs
    climbUp();
    walk({1080, 340});
    walk(atTeleport);
    act("teleport");
    expectEnd(patience);
}

}  // namespace
