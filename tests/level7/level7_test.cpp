/*
 * Plays level 7 by the direct way and again with detours, and searches its two puzzles for starts
 * from which they can't be solved. The played tests go through the running level with the errands
 * of Level7Play. The searches need no level: they call the game's own rules for the ring lock and
 * the lights, so a change to those rules is tested here at once.
 */
#include "../wholelevel.h"
#include "game/level7/objects/flyrobotlights.h"
#include "play.h"
#include "stage/clip.h"

#include <algorithm>
#include <vector>

namespace {

using Level7 = Played<Level7Play>;

TEST_F(Level7, IsPlayedToItsEnd) {
    startAlone();
    // Unlike play(), this leaves out the fly robots, so the end has to be reachable without their
    // note.
    act("ride_up");
    throwStick();
    breakOut();
    expectEnd(patience);
}

TEST_F(Level7, IsPlayedInTheMenusWithTheSecretAndAllThatCanBeTried) {
    startInMenus();
    player.usesFinger = true;
    walk("road", atBlock);
    act("ring_lock");
    player.run(2);
    player.tap(onTheLocksBox);
    player.run(0.1);
    EXPECT_TRUE(player.find("lock_button")->parent()->parent()->filter) << "it refuses without power";
    player.tap(besideTheLock);
    walk("road", atDoor);
    act("pipe_door");  // without the rod
    walk("road", {700, 880});

    act("ride_up");
    walk("platform_floor", atLights);
    act("fly_robots");
    // Together with the two taps after the panel was closed, these are the lights 0, 2, 4 and 6 of
    // wakeFlyRobots(), plus light 8 twice.
    for (const char* light : {"light_0", "light_2", "light_8", "light_4"}) act(light);
    walk("platform_floor", {700, 520});  // the panel closes
    walk("platform_floor", atLights);
    act("fly_robots");
    act("light_8");
    act("light_6");
    act("robots_note");
    throwStick();
    waitForFloor({"platform_floor"});
    goFor("stick_below");  // he rides down for it
    const auto* stick = dynamic_cast<stage::Clip*>(player.find("bg1_metall_stick"));
    EXPECT_TRUE(player.waitFor([&] { return stick->currentFrame() == stick->totalFrames(); }, patience, "the rod"));
    walk("road", atDoor);
    act("pipe_door");
    act("pipe_door");
    act("hall");  // he shakes his head
    act("pipe_end");
    leaveByPipe();  // once more
    act("pipe_end");

    openLock();
    player.run(4);
    tapRing(1, false);
    tapRing(1, true);
    tapRing(2, true);
    // The lock is left after two rings and opened again, and the next ring to be tapped is still
    // the third.
    player.tap(besideTheLock);
    act("ring_lock");
    player.run(1);
    tapRing(3, false);
    // After the miss at ring 3 it goes on from ring 2: a wrong tap costs one ring here, not all of
    // them.
    for (int ring = 2; ring <= ringlock::rings; ++ring) tapRing(ring, true);
    leaveByPipe();
    expectEnd(patience);
    EXPECT_EQ(app->gameData.secretsUnlocked, std::vector<std::string>{"robots_note"});
}

/// From wherever a ring is, its lamp comes by within a turn, for long enough to tap.
TEST(RingLock, CanBeOpenedFromEveryStart) {
    constexpr int leastFrames = 5;
    for (int ring = 0; ring < ringlock::rings; ++ring)
        for (int start = -180; start < 180; ++start) {
            int longest = 0, now = 0;
            // The frames of a whole turn, and a few more, so that a stretch which the start cuts
            // in two is seen whole at its end. At a speed of 0.1 that's 62 + 5 = 67.
            const int turn = static_cast<int>(Util::PI_2 / std::abs(ringlock::speed(ring))) + leastFrames;
            for (int frame = 0; frame < turn; ++frame) {
                const double degrees = start + frame * ringlock::speed(ring) * Util::TO_DEGREES;
                // The angle keeps growing, so it's folded into -180 to 180 first: 350 becomes -10.
                // One frame out of reach sets the count back to 0.
                now = ringlock::nearness(std::remainder(degrees, 360)) > 0 ? now + 1 : 0;
                longest = std::max(longest, now);
            }
            EXPECT_GE(longest, leastFrames) << "ring " << ring << " from " << start;
        }
    // Whatever was tapped wrongly before.
    for (int ring = 0; ring < ringlock::rings; ++ring) {
        // A miss at each ring in turn, then right taps only: no more of them than there are rings
        // may be needed to reach `rings`, the value past the last ring.
        int at = ringlock::next(ring, false);
        for (int taps = 0; taps < ringlock::rings && at < ringlock::rings; ++taps) at = ringlock::next(at, true);
        EXPECT_EQ(at, ringlock::rings);
    }
}

/// Searches from each of the 512 ways in which the lights can have been left.
TEST(FlyRobotLights, CanBeWokenFromEveryStart) {
    for (std::uint32_t start = 0; start < 1U << FlyRobotLights::count; ++start) {
        // A breadth-first search in which the list is also the queue. It grows while it's read, so
        // it's walked by index, and `next` is a copy made before push_back can move the elements.
        std::vector<FlyRobotLights> reached{{start}};
        std::vector<bool> seen(1U << FlyRobotLights::count);
        seen[start] = true;
        bool woken = false;
        for (std::size_t i = 0; i < reached.size() && !woken; ++i) {
            woken = reached[i].wakes();
            for (int cell = 0; cell < FlyRobotLights::count; ++cell) {
                FlyRobotLights next = reached[i];
                next.tap(cell);
                if (seen[next.lit]) continue;
                // Each state enters the list once, so the search ends after 512 states at the
                // latest.
                seen[next.lit] = true;
                reached.push_back(next);
            }
        }
        EXPECT_TRUE(woken) << start;
    }
}

}  // namespace
