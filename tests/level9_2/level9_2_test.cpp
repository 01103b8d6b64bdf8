/*
 * Plays level9_2 by its button and by its sliding blocks, and checks that each stage can be
 * solved. solution() searches on the game's own SlidingBlocks, without a screen, and one test
 * carries its moves out as taps and drags. They fit only as long as the stage on the screen starts
 * as SlidingBlocks(stage) does.
 */
#include "../wholelevel.h"
#include "game/level9_2/objects/slidingblocks.h"
#include "play.h"

#include <deque>
#include <map>

namespace {

constexpr double ending = 90;
constexpr double opening = 1, slideTime = 0.4, stageTime = 1.5, pitch = 58;

struct Move {
    int block;
    bool forward;
};

/// The shortest way to solve a stage; none if there isn't any.
std::vector<Move> solution(int stage) {
    struct Reached {
        SlidingBlocks blocks;
        std::size_t from;
        Move by;
    };
    // A block moves only along its own length, so one coordinate for each is enough to tell two
    // positions apart.
    const auto key = [](const SlidingBlocks& blocks) {
        std::string places;
        for (const auto& block : blocks.blocks())
            places += static_cast<char>('0' + (block.upright ? block.y : block.x));
        return places;
    };
    // Nothing is taken from the front, because from holds indices into this queue. Positions with
    // fewer moves come first in it, so the first solved one is reached by a shortest way.
    std::deque<Reached> reached{{SlidingBlocks(stage), 0, {}}};
    std::map<std::string, bool> seen{{key(reached.front().blocks), true}};
    for (std::size_t i = 0; i < reached.size(); ++i) {
        if (reached[i].blocks.solved()) {
            std::vector<Move> moves;
            // Goes back to the start, whose index 0 ends the loop. If 7 was reached from 3 and 3
            // from 0, the move of 7 goes in first and that of 3 in front of it.
            for (std::size_t at = i; at; at = reached[at].from) moves.insert(moves.begin(), reached[at].by);
            return moves;
        }
        for (int block = 0; block < static_cast<int>(reached[i].blocks.blocks().size()); ++block)
            for (const bool forward : {false, true}) {
                SlidingBlocks next = reached[i].blocks;
                // A move that fails must not be entered in seen, so it's tried first.
                if (next.move(block, forward) && seen.emplace(key(next), true).second)
                    reached.push_back({next, i, {block, forward}});
            }
    }
    return {};
}

struct Level9_2 : Played<Level9_2Play> {
    /// By a tap on the end that goes first, or by a drag.
    void slide(const Move& move, int length, bool drags) {
        auto* block = player.find(("block_" + std::to_string(move.block)).c_str());
        ASSERT_TRUE(block);
        const stage::Point end = block->toRoot({move.forward ? (length - 1) * pitch : 0, 0});
        // The drag is two pitches long either way: for length 3 it goes from 116 to 232 forward,
        // and from 0 to -116 backward.
        const stage::Point beyond = block->toRoot({move.forward ? (length + 1) * pitch : -2 * pitch, 0});
        drags ? player.drag(end, beyond) : player.tap(end);
        player.run(slideTime);
    }
};

TEST_F(Level9_2, IsPlayedToItsEnd) {
    startAlone();
    openCapsule();
    expectEnd(ending);
}

TEST_F(Level9_2, IsPlayedInTheMenusAndItsEndSkipped) {
    startInMenus();
    player.usesFinger = true;
    walk(onBridge);
    openCapsule();
    act("button_skip");
    expectEnd(10);
}

TEST_F(Level9_2, OpensTheCapsuleAlsoByItsBlocks) {
    startAlone();
    ASSERT_TRUE(waitForState("gameplay_phase", "game", patience));
    for (const char letter : std::string("MOSS") + 'S') player.key(letter, letter);
    player.run(opening);
    for (int stage = 0; stage < SlidingBlocks::stages; ++stage) {
        const SlidingBlocks blocks(stage);
        // Each stage begins with a tap, then drags and taps take turns, so that both ways of
        // moving are used.
        bool drags = false;
        for (const Move& move : solution(stage)) {
            slide(move, blocks.blocks()[static_cast<std::size_t>(move.block)].length, drags);
            drags = !drags;
        }
        player.run(stageTime);
    }
    act("button_skip");
    expectEnd(10);
}

TEST(SlidingBlocks, CanAllBeSolved) {
    // There must be an entry for each stage. These are the fewest moves, not those of some known
    // way.
    const std::size_t moves[] = {13, 14, 16, 17};
    for (int stage = 0; stage < SlidingBlocks::stages; ++stage)
        EXPECT_EQ(solution(stage).size(), moves[stage]) << "stage " << stage + 1;
}

}  // namespace
