/*
 * Plays the level alone and in the menus, tries detours and careless taps, and checks by search
 * that the ring puzzle can be solved from each arrangement. The played tests share a fixture that
 * starts the level and taps through the methods of Level12Play; whole games end with expectEnd(),
 * while tests of a single behaviour stop once it's seen. The last test needs no stage and works on
 * RuneRings alone.
 */
#include "../wholelevel.h"
#include "engine/audio/soundmanager.h"
#include "engine/audio/sounds.h"
#include "game/core/basiclevel.h"
#include "game/core/words.h"
#include "play.h"

#include <random>

namespace {

using Level12 = Played<Level12Play>;

TEST_F(Level12, IsPlayedToItsEnd) {
    startAlone();
    play();
    expectEnd(patience);
}

TEST_F(Level12, IsPlayedInTheMenusWithAllThatCanBeTried) {
    startInMenus();
    player.usesFinger = true;
    for (int visit = 0; visit < 2; ++visit) {
        walk(nearGolem);
        act("golem");  // it throws them out
        player.run(5);
    }
    for (int look = 0; look < 3; ++look) {
        walk(nearWaterfall);
        act("waterfall");
        player.run(5);
    }
    openPuzzle();
    turn(0);
    turn(0);
    turn(0);  // it still turns
    player.run(2);
    // Three quick taps queue up: after 2 seconds ring 0 hasn't come to its third step, after 4 it
    // has.
    EXPECT_NE(rings().turns[0], 3) << "one turn after the other";
    player.run(2);
    EXPECT_EQ(rings().turns[0], 3) << "no tap is lost";
    turn(5);
    ASSERT_TRUE(player.waitFor([&] { return player.find("leave_puzzle")->touchable; }, patience, "the way back"));
    player.tap(seen({1528, 1860}));
    openPuzzle();
    // solve() reads the rings as they stand, so the turns made before needn't be undone.
    solve();
    walk(nearGolem);
    act("golem");
    expectEnd(patience);
}

TEST_F(Level12, LeadsToTheCirclesWhoeverTapsThemFromAfar) {
    startAlone();
    waitForFloor({"meadow"});
    player.tap(seen(circles[1]));
    EXPECT_TRUE(player.waitFor([&] { return player.find("circle_2")->touchable; }, 30, "the puzzle"));
}

TEST_F(Level12, ShowsAtACirclesCentreThatItsRingsAreLoose) {
    startAlone();
    openPuzzle();
    player.tap(seen(circles[0]));
    player.run(0.1);
    const double outer = player.find("ring_0")->rotation, inner = player.find("ring_1")->rotation;
    EXPECT_LT(outer * inner, 0) << "each moves by itself";
    player.run(3);
    EXPECT_EQ(rings().turns, RuneRings().turns) << "none has turned";
}

TEST_F(Level12, HasItsEarWhereItLooks) {
    startAlone();
    walk(nearObelisk);
    const auto& ear = *GlobalParametrs::level->soundManager->getAudioListener("audio_listener_camera");
    const stage::Point hero = player.find("hero")->position();
    EXPECT_LT(distance(hero, {ear.x, ear.y}), 600) << "his steps are heard";
}

/// Careless taps anywhere, and all can still be done.
TEST_F(Level12, IsFinishedFromWhereverCarelessTapsHaveLed) {
    startAlone();
    player.run(6);
    // The fixed seed gives the same taps in each run. 600 taps at 0.3 seconds make 180 seconds a
    // round.
    std::mt19937 random(12);
    for (const bool finger : {false, true, false, true}) {
        player.usesFinger = finger;
        for (int i = 0; i < 600; ++i) {
            player.tap({static_cast<double>(random() % 1920), static_cast<double>(random() % 1080)});
            player.run(0.3);
        }
        player.run(30);
        if (player.find("leave_puzzle")->touchable) player.tap(seen({1528, 1860}));
        walk(nearObelisk);
    }
    openPuzzle();
    solve();
    walk(nearGolem);
    act("golem");
    expectEnd(patience);
}

/// Searches all arrangements of the rings, backwards from the one in which the paths join.
TEST(RuneRings, CanBeSolvedFromEveryStart) {
    std::array<std::size_t, RuneRings::ringCount> place{};
    std::size_t count = 1;
    for (int ring = 0; ring < RuneRings::ringCount; ++ring) {
        // An arrangement is packed into one number, each ring being a digit with its own base. If
        // the first two rings had 8 and 6 runes, their places would be 1 and 8, and turns 3 and 2
        // would give 3 + 2 * 8 = 19.
        place[static_cast<std::size_t>(ring)] = count;
        count *= RuneRings::of(ring).runes.size();
    }
    const auto at = [&](std::size_t state) {
        RuneRings rings;
        for (int ring = 0; ring < RuneRings::ringCount; ++ring)
            rings.turns[static_cast<std::size_t>(ring)] =
                static_cast<int>(state / place[static_cast<std::size_t>(ring)] % RuneRings::of(ring).runes.size());
        return rings;
    };
    std::vector<bool> seen(count);
    std::vector<std::size_t> reached;
    for (std::size_t state = 0; state < count; ++state)
        if (at(state).solved()) reached.push_back(state), seen[state] = true;
    EXPECT_EQ(reached.size(), 1u) << "the clues show one way to set them";
    // The list grows while it's walked, so it's indexed, as push_back may invalidate iterators.
    // The marks in seen let each arrangement in once, which ends the loop.
    for (std::size_t i = 0; i < reached.size(); ++i)
        for (int ring = 0; ring < RuneRings::ringCount; ++ring) {
            const std::size_t size = RuneRings::of(ring).runes.size(), one = place[static_cast<std::size_t>(ring)];
            const std::size_t turned = reached[i] / one % size;
            // Takes back one turn of this ring. With place 8 and size 6, 19 becomes 11; from turn
            // 0, the number 3 becomes 3 + 48 - 8 = 43, which is turn 5. Adding first keeps the
            // unsigned value from going below zero.
            const std::size_t before = reached[i] + (turned ? 0 : size * one) - one;
            if (!seen[before]) seen[before] = true, reached.push_back(before);
        }
    EXPECT_EQ(reached.size(), count);
    EXPECT_TRUE(RuneRings().joined(0)) << "one path shines at first, as an example";
}

}  // namespace
