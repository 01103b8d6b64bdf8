/*
 * Plays level3 with its gear boards, whose solutions are worked out rather than written down.
 * Level3Play gets the key by dusting the owl with pollen, then mendGears goes through the boards;
 * solveBoard measures the gears on the screen, lets GearSearch find the moves and drags the gears
 * accordingly. GearSearch keeps the chain from the start motor in set_ and the answer in moves.
 */
#pragma once

#include "../levelplay.h"
#include "game/level3/objects/gears.h"
#include "stage/clip.h"

#include <algorithm>
#include <map>

/// Finds loose gears that bring the rotation from one motor to the other.
class GearSearch {
public:
    struct Move {
        std::string gear;
        stage::Point to;
    };
    // Both arguments are kept by reference and must outlive the search. The chain starts with the
    // first motor, and tray_ holds the loose gears where they lie at the beginning.
    GearSearch(const GearBoard& board, const std::map<std::string, double>& radii) : board_(board), radii_(radii) {
        left_ = {{"small", board.small.size()}, {"medium", board.medium.size()}};
        for (const auto& [type, places] : {std::pair("small", board.small), {"medium", board.medium}})
            for (const auto& place : places) tray_.push_back({place, radii.at(type)});
        end_ = {board.end, radii.at("motor")};
        set_ = {{board.start, radii.at("motor")}};
    }
    // Searches depth first: puts a gear at a point where it meshes with the last one, recurses,
    // and takes it back when that leads nowhere. On success moves runs from the start motor to the
    // end; on failure moves, set_ and left_ are as they were.
    bool solve() {
        // A copy, because push_back on set_ may move its elements while last is still in use.
        const GearPlace last = set_.back();
        if (last.meshes(end_)) return true;
        for (const char* type : {"small", "medium"}) {
            if (!left_[type]) continue;
            for (const auto& point : board_.points) {
                const GearPlace gear{point, radii_.at(type)};
                const auto fits = [&](const GearPlace& other) { return gear.fits(other); };
                // tray_ isn't emptied as gears are used, so a point has to be clear of each place
                // in the tray, whichever gears have left it.
                if (!gear.meshes(last) || !gear.fits(end_) || !std::ranges::all_of(set_, fits) ||
                    !std::ranges::all_of(tray_, fits))
                    continue;
                // The count left gives the name before it drops: with two small gears left the
                // first is small_2, the next small_1.
                moves.push_back({type + ("_" + std::to_string(left_[type]--)), point});
                set_.push_back(gear);
                if (solve()) return true;
                set_.pop_back();
                moves.pop_back();
                ++left_[type];
            }
        }
        return false;
    }
    std::vector<Move> moves;

private:
    const GearBoard& board_;
    const std::map<std::string, double>& radii_;
    std::map<std::string, std::size_t> left_;
    std::vector<GearPlace> tray_, set_;
    GearPlace end_{};
};

struct Level3Play : LevelPlay {
    static constexpr const char* level = "level3";
    static constexpr double openingTime = 40, owlTime = 40;
    static constexpr stage::Point leftOnFloor{650, 760}, atFlower{720, 450}, rightOnBranch{960, 450},
        besideConsole{100, 900};

    explicit Level3Play(stage::Player& player) : LevelPlay(player, 20) {}

    void waitForHero(const char* floor = "floor") { waitForFloor({floor}); }
    void skipOpening() {
        act("button_skip");
        waitForHero();
    }
    stage::Clip* clip(const char* name) { return dynamic_cast<stage::Clip*>(player.find(name)); }
    bool owlSitsLeft() {
        const int frame = clip("owl")->currentFrame();
        return frame == 323 || frame == 472;
    }
    void climbUp() {
        player.tap(leftOnFloor);
        player.run(5);
        act("go_up");
        player.run(1);
        waitForHero("branch");
        player.tap(atFlower);
    }
    void sprinkleOwl() {
        climbUp();
        // Waits for the owl to leave first and then to land, so the pollen comes early in its rest
        // and not when it's about to fly.
        ASSERT_TRUE(player.waitFor([&] { return !owlSitsLeft(); }, owlTime, "the owl's flight"));
        ASSERT_TRUE(player.waitFor([&] { return owlSitsLeft(); }, owlTime, "the owl"));
        act("flower");
        player.run(1);
        waitForHero("branch");
    }
    void getKey() {
        sprinkleOwl();
        player.tap(rightOnBranch);
        act("go_down");
        player.run(1);
        waitForHero();
        player.tap({1100, 860});
        EXPECT_TRUE(player.waitFor([&] { return player.find("key")->touchable; }, patience, "the key"));
    }
    stage::Container* openBoard(int number) {
        auto* board = dynamic_cast<stage::Container*>(player.find("board_" + std::to_string(number)));
        EXPECT_TRUE(player.waitFor([&] { return board->shown() && board->parent()->touchable; }, patience, "a board"));
        return board;
    }
    /// Drags the gears of a solution to their points, as exactly as a player does.
    void solveBoard(int number) {
        auto* board = openBoard(number);
        player.run(3);  // shutters
        const auto radius = [&](const char* gear) { return board->find(gear)->ownBounds().width / 2; };
        const std::map<std::string, double> radii{{"small", radius("small_1")},
                                                  {"medium", radius(number == 2 ? "motor_1" : "medium_1")},
                                                  {"motor", radius("motor_1")}};
        GearSearch search(gearBoards[static_cast<std::size_t>(number - 1)], radii);
        ASSERT_TRUE(search.solve()) << "board " << number;
        for (const auto& [name, to] : search.moves) {
            auto* gear = board->find(name);
            // Lets go 4 to the right of the point and 4 above it; the gear must still snap to it
            // exactly.
            player.drag(board->toRoot(gear->position()), board->toRoot(to + stage::Point{4, -4}));
            EXPECT_EQ(gear->position(), to) << "board " << number << " " << name;
        }
    }
    void mendGears() {
        act("panel");
        // The panel is used once; each later board has to come up after the one before is solved.
        for (int number = 1; number <= 4; ++number) solveBoard(number);
    }

    void play() {
        skipOpening();
        getKey();
        act("key");
        mendGears();
        act("lift");
    }
};
