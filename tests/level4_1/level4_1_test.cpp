/*
 * Plays level4_1 to its end in different orders and checks, in shorter runs, how the level answers
 * to steps taken too early or out of turn. The crane is worked by strokes drawn over its console,
 * so sitDown() has to come before draw() and comeDown() before he walks again. How far an order
 * got is read from the crane's x.
 */
#include "../wholelevel.h"
#include "play.h"

namespace {

using Level4_1 = Played<Level4_1Play>;

TEST_F(Level4_1, IsPlayedToItsEnd) {
    startAlone();
    play();
    expectEnd(patience);
}

TEST_F(Level4_1, IsPlayedInTheMenusFromOneFileWithTheBombFirst) {
    startInMenus();
    player.usesFinger = true;
    act("button_skip");
    sitDown();
    draw("584036", 7);  // backwards
    draw(lift, workTime);
    const double atBomb = craneX();
    draw(left, rideTime);
    // Compared exactly: the crane must not have moved at all.
    EXPECT_EQ(craneX(), atBomb) << "the bomb takes all its energy";
    draw(drop, workTime);
    // The same stroke as before now moves it, since the bomb has been let go.
    draw(left, rideTime);
    EXPECT_LT(craneX(), atBomb);
    comeDown();
    raiseAlarm();
    raiseAlarm();
    sitDown();
    draw(right, rideTime);
    draw(left, rideTime);
    draw(lift, workTime);
    draw(right, rideTime);
    draw(drop, workTime);
    comeDown();
    takeCard(atRightHeap);
    walk(atGate);
    act("gate");  // the card goes in
    walk(atLeftHeap);
    act("gate");  // and leads him to the console again
    act("scan");
    act("exit");
    expectEnd(patience);
}

TEST_F(Level4_1, TheOpenGateTheOwlAndTheBuriedCardTellWhyNot) {
    startAlone();
    raiseAlarm();
    act("owl");
    EXPECT_TRUE(player.find("bubble_owl")->visible);
    sitDown();
    draw(unlock, 7);
    draw(lift, workTime);
    draw(drop, workTime);  // the gate opens for the bomb's sake
    draw(left, 5);
    act("beside_crane_console");
    player.tap(overTheYard);
    act("gate");
    EXPECT_TRUE(player.waitFor([&] { return player.find("scaner_red")->visible; }, 15, "the gate's refusal"));
    act("heap_card_spot");
    EXPECT_TRUE(player.waitFor([&] { return player.find("bubble_magnet")->visible; }, 15, "the thought of the magnet"));
    sitDown();
    draw(lift, workTime);
    comeDown();
    act("hanging_card");
    EXPECT_TRUE(player.waitFor([&] { return player.find("bubble_drop")->visible; }, 15, "the thought of letting go"));
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level4_1, WhoTapsOnWhileTheCardGoesInSeesThePanel) {
    startAlone();
    fetchCard();
    walk(atGate);
    act("console");
    player.run(1.5);
    // Tapped where the small card is at this moment, without waiting for it to be usable.
    player.tap(player.find("card_small")->toRoot({}));
    act("scan");
    act("exit");
    expectEnd(patience);
}

TEST_F(Level4_1, AnOrderDrawnWhileTheCraneMovesIsCarriedOutAfterwards) {
    startAlone();
    sitDown();
    draw(unlock, 5);
    const double arriving = craneX();
    draw(left, 6);
    EXPECT_LT(craneX(), arriving - 400);
    // One second is less than the rideTime of 3.5, so the next stroke is drawn while the crane
    // still moves.
    draw(right, 1);
    draw(lift, 6);
    EXPECT_TRUE(player.find("magnet_bomb")->visible) << "it waits for the energy, too";
}

}  // namespace
