/*
 * Walks to the obelisk, solves the ring puzzle by tapping and goes to the golem. solve() reads the
 * turns back from the rotations on the stage through rings(), has turnsToSolve() find the missing
 * ones on a copy, and gives them out with turn(). Scene points pass through seen() at the moment
 * of the tap, as the place where they're seen can change.
 */
#pragma once

#include "../levelplay.h"
#include "engine/util.h"
#include "game/level12/objects/runerings.h"

#include <vector>

struct Level12Play : LevelPlay {
    static constexpr const char* level = "level12";
    static constexpr stage::Point nearObelisk{960, 930}, nearWaterfall{1560, 930}, nearGolem{1550, 930};
    static constexpr stage::Point circles[] = {{950, 1706}, {1235, 1423}, {984, 1046}};

    /// The turns that bring a ring to where all three paths join.
    static std::vector<int> turnsToSolve(const RuneRings& start) {
        std::vector<int> best;
        const auto search = [&](auto& self, RuneRings& rings, std::vector<int>& turns, int ring) -> bool {
            if (ring == RuneRings::ringCount) return rings.solved();
            for (std::size_t i = 0; i < RuneRings::of(ring).runes.size(); ++i) {
                turns.push_back(static_cast<int>(i));
                if (self(self, rings, turns, ring + 1)) return true;
                turns.pop_back();
                // Pass i sees the ring turned i times. After a full failed loop it has been turned
                // once per rune and has to be back where it began, which the search in the outer
                // rings relies on.
                rings.turn(ring);
            }
            return false;
        };
        RuneRings rings = start;
        EXPECT_TRUE(search(search, rings, best, 0));
        return best;
    }

    explicit Level12Play(stage::Player& player) : LevelPlay(player, 90) {}

    void walk(stage::Point to) {
        waitForFloor({"meadow"});
        player.tap(to);
        player.run(7);
    }
    /// A point of the scene as it's seen now.
    stage::Point seen(stage::Point at) const { return player.find("circle_1")->parent()->toRoot(at); }
    void turn(int ring) {
        // The offset below is as long as the radius, since 0.36 + 0.64 = 1: with a radius of 100
        // the tap falls at (-60, 80) from the centre.
        const auto& data = RuneRings::of(ring);
        // Between the arms of the gates.
        player.tap(seen(circles[data.circle] + stage::Point{-0.6 * data.radius(), 0.8 * data.radius()}));
    }
    RuneRings rings() const {
        RuneRings seen;
        for (int ring = 0; ring < RuneRings::ringCount; ++ring) {
            // Rounding bridges small errors: with steps of 45 degrees, 134 degrees give 2.98 and
            // so 3. A full circle of 8 steps wraps to 0.
            const double steps =
                player.find("ring_" + std::to_string(ring))->rotation * Util::TO_DEGREES / RuneRings::of(ring).step();
            seen.turns[static_cast<std::size_t>(ring)] =
                static_cast<int>(std::lround(steps)) % static_cast<int>(RuneRings::of(ring).runes.size());
        }
        return seen;
    }
    void openPuzzle() {
        walk(nearObelisk);
        act("obelisk");
        ASSERT_TRUE(player.waitFor([&] { return player.find("circle_1")->touchable; }, patience, "the puzzle"));
        player.run(1.5);
    }
    void solve() {
        const auto turns = turnsToSolve(rings());
        // Rings turn side by side.
        for (int round = 0; round < 8; ++round) {
            // A ring that needs 3 turns is tapped in rounds 0 to 2. Eight rounds are enough for
            // rings of up to nine runes.
            for (int ring = 0; ring < RuneRings::ringCount; ++ring)
                if (round < turns[static_cast<std::size_t>(ring)]) turn(ring);
            player.run(1.8);
        }
    }

    void play() {
        openPuzzle();
        solve();
        walk(nearGolem);
        act("golem");
    }
};
