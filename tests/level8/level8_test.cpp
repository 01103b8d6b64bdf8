#include "../wholelevel.h"
#include "game/level8/objects/tileboard.h"

#include <algorithm>
#include <deque>
#include <map>
#include <numeric>
#include <optional>
#include <random>
#include <vector>

namespace {

constexpr double patience = 90;
constexpr stage::Point atComputer{430, 900}, atSwitches{1250, 950};

struct Step {
    int tile, cell;
};
using Steps = std::vector<Step>;

/// Exchanges two neighbours of the finished picture and leaves all others in their places; a third piece helps.
std::optional<Steps> exchange(int a, int b, int helper) {
    using State = std::array<int, 3>;
    const State moved{a, b, helper};
    const auto board = [&](const State& state) {
        TileBoard result;
        for (std::size_t i = 0; i < 3; ++i) result.at[static_cast<std::size_t>(moved[i])] = state[i];
        return result;
    };
    const State start{TileBoard::home(a), TileBoard::home(b), TileBoard::home(helper)};
    const State end{start[1], start[0], start[2]};
    std::map<State, std::pair<State, Step>> cameFrom{{start, {start, {}}}};
    std::deque<State> open{start};
    while (!open.empty() && !cameFrom.contains(end)) {
        const State state = open.front();
        open.pop_front();
        for (std::size_t i = 0; i < 3; ++i)
            for (const int way : {-TileBoard::side, -1, 1, TileBoard::side}) {
                TileBoard next = board(state);
                const Step step{moved[i], state[i] + way};
                if (!next.move(step.tile, step.cell)) continue;
                State reached = state;
                reached[i] = step.cell;
                if (cameFrom.emplace(reached, std::pair{state, step}).second) open.push_back(reached);
            }
    }
    if (!cameFrom.contains(end)) return {};
    Steps steps;
    for (State state = end; state != start; state = cameFrom.at(state).first)
        steps.push_back(cameFrom.at(state).second);
    std::ranges::reverse(steps);
    return steps;
}

/// Finds the way from any deal to the finished picture, out of exchanges of two neighbours.
class Solver {
public:
    Solver() {
        for (int a = 0; a < TileBoard::tiles; ++a)
            for (const int b : {a + 1, a + 3}) {
                if (b >= TileBoard::tiles || !TileBoard::neighbours(TileBoard::home(a), TileBoard::home(b))) continue;
                std::optional<Steps> best;
                for (int helper = 0; helper < TileBoard::tiles; ++helper) {
                    if (helper == a || helper == b) continue;
                    const auto steps = exchange(a, b, helper);
                    if (steps && (!best || steps->size() < best->size())) best = steps;
                }
                if (best) exchanges_[{a, b}] = *best;
            }
    }

    /// Plays the board to its end by its own moves; empty if that fails.
    Steps solve(TileBoard& board) const {
        Steps done;
        for (int place = 0; place < TileBoard::tiles; ++place) {
            int at = placeOf(board.at[static_cast<std::size_t>(place)]);
            while (at != place) {
                // Along the row first, then up: what's already right lies before `place` and isn't touched.
                const int next = at % 3 > place % 3 ? at - 1 : at % 3 < place % 3 ? at + 1 : at - 3;
                if (!swap(board, std::min(at, next), std::max(at, next), done)) return {};
                at = next;
            }
        }
        return done;
    }

private:
    static int placeOf(int cell) { return (cell / TileBoard::side - 1) * 3 + cell % TileBoard::side - 1; }

    bool swap(TileBoard& board, int a, int b, Steps& done) const {
        const auto found = exchanges_.find({a, b});
        if (found == exchanges_.end()) return false;
        std::array<int, TileBoard::tiles> pieceAt{};
        for (int tile = 0; tile < TileBoard::tiles; ++tile)
            pieceAt[static_cast<std::size_t>(placeOf(board.at[static_cast<std::size_t>(tile)]))] = tile;
        for (const auto& [place, cell] : found->second) {
            const int tile = pieceAt[static_cast<std::size_t>(place)];
            if (!board.move(tile, cell)) return false;
            done.push_back({tile, cell});
        }
        return true;
    }

    std::map<std::pair<int, int>, Steps> exchanges_;
};

TEST(RuneTiles, CanBePutRightFromEveryDeal) {
    const Solver solver;
    std::array<int, TileBoard::tiles> order{};
    std::iota(order.begin(), order.end(), 0);
    int deals = 0, failures = 0;
    do {
        TileBoard board;
        for (int tile = 0; tile < TileBoard::tiles; ++tile)
            board.at[static_cast<std::size_t>(tile)] = TileBoard::home(order[static_cast<std::size_t>(tile)]);
        solver.solve(board);
        failures += !board.isSolved();
        ++deals;
    } while (std::ranges::next_permutation(order).found);
    EXPECT_EQ(deals, 362880);
    EXPECT_EQ(failures, 0);
}

struct Level8 : WholeLevel {
    Level8() : WholeLevel("level8") {}

    void act(const std::string& what) { EXPECT_TRUE(player.tap(what.c_str(), patience)) << what; }
    void walk(stage::Point to) {
        const auto free = [&] { return player.find("floor") && player.find("floor")->touchable; };
        ASSERT_TRUE(player.waitFor(free, patience, "the floor"));
        player.tap(to);
        player.run(6);
    }

    /// Reads the pieces from the screen, and drags them one by one.
    void solveRune() {
        const Solver solver;
        TileBoard board;
        const auto* first = player.find("tile_1");
        ASSERT_TRUE(first);
        const auto* grid = first->parent();
        constexpr double cell = 52.5;
        const auto placeOf = [&](int at) {
            return grid->toRoot({(at % TileBoard::side - 2) * cell, (at / TileBoard::side - 2) * cell});
        };
        for (int tile = 0; tile < TileBoard::tiles; ++tile) {
            const auto* piece = grid->children()[static_cast<std::size_t>(tile)];
            board.at[static_cast<std::size_t>(tile)] =
                static_cast<int>(std::lround(piece->y / cell + 2)) * TileBoard::side +
                static_cast<int>(std::lround(piece->x / cell + 2));
        }
        TileBoard moving = board;
        for (const auto& [tile, to] : solver.solve(board)) {
            player.drag(placeOf(moving.at[static_cast<std::size_t>(tile)]), placeOf(to));
            player.run(0.1);
            moving.move(tile, to);
        }
    }
};

struct Level8Story : Level8 {
    void useSwitches(std::initializer_list<int> order) {
        for (const int n : order) {
            walk(n == 1 ? stage::Point{800, 1010} : atSwitches);
            act("use_switch_" + std::to_string(n));
        }
    }
    void install(bool refuseAdverts) {
        act("dir_install_arch");
        player.run(1);
        act("install_next");
        if (refuseAdverts)
            for (int box = 1; box <= 4; ++box) act("advert_" + std::to_string(box));
        act("install_next");
        act("install_finish");
        if (!refuseAdverts) act("advert_close");
    }
    void solveRunes() {
        act("dir_minigame");
        for (int rune = 1; rune <= 3; ++rune) {
            player.run(20);
            solveRune();
        }
        player.run(10);  // he watches what the last one does
    }
    void bringCrystal() {
        walk({1340, 920});
        act("rabbit_with_crystal");
        walk({780, 1030});
        act("crystal_socket");
    }
};

TEST_F(Level8Story, IsPlayedToItsEnd) {
    startAlone();
    useSwitches({1, 2, 3});
    walk(atComputer);
    act("call_accept");
    install(true);
    solveRunes();
    bringCrystal();
    walk(atComputer);
    act("call_accept");
    player.run(60);
    walk({780, 950});
    act("touch_obelisk");
    expectEnd();
}

TEST_F(Level8Story, IsPlayedInTheMenusInAnotherOrder) {
    startInMenus();
    player.usesFinger = true;
    useSwitches({3, 1, 2});
    walk(atComputer);
    act("call_reject");
    act("call_reject");
    act("folder_runi");
    act("thumbnail_5");
    act("window_button_close_2");
    act("window_button_close_1");
    act("call_accept");
    install(false);
    solveRunes();
    bringCrystal();
    walk(atComputer);
    act("call_reject");  // with the program still open
    act("call_accept");
    walk({780, 950});
    act("touch_obelisk");
    expectEnd();
}

/// Finds its way to the end from wherever careless taps have led.
struct Level8Wanderer : Level8 {
    std::mt19937 dice{8};
    double chance() { return std::uniform_real_distribution<>(0, 1)(dice); }
    stage::Point anywhere() { return {chance() * stage::designWidth, chance() * stage::designHeight}; }

    void tapAnywhere(int taps) {
        player.usesFinger = !player.usesFinger;
        for (int i = 0; i < taps && told.empty(); ++i) {
            chance() < 0.2 ? player.drag(anywhere(), anywhere()) : player.tap(anywhere());
            player.run(chance());
        }
    }
    bool useIfPossible(const char* what) {
        if (!told.empty() || !player.tap(what)) return false;
        player.run(4);
        return true;
    }
    void goTo(stage::Point to) {
        player.waitFor([&] { return !told.empty() || player.find("floor")->touchable; }, patience, "the hero");
        if (!told.empty()) return;
        player.tap(stage::Point{40, 1040});  // beside what may have been opened
        player.run(4);
        player.tap(to);
        player.run(7);
    }
    bool useScreen() {
        for (const char* what : {"advert_close", "call_accept", "install_finish", "install_next"})
            if (useIfPossible(what)) return true;
        const auto* puzzle = player.find("rune_puzzle");
        if (puzzle && puzzle->shown() && player.find("tile_1")->parent()->parent()->rotation == 0) {
            solveRune();
            player.run(20);
            return true;
        }
        for (const char* what : {"dir_install_arch", "dir_minigame", "window_button_close_2", "window_button_close_1"})
            if (useIfPossible(what)) return true;
        return false;
    }

    /// Things that may bring the story on.
    void step() {
        goTo(atComputer);
        for (int i = 0; i < 8; ++i) useScreen();
        goTo({800, 930});
        for (const char* what : {"touch_obelisk", "crystal_socket", "use_switch_1"}) useIfPossible(what);
        goTo({1250, 870});
        for (const char* what : {"use_switch_2", "use_switch_3", "rabbit_with_crystal"}) useIfPossible(what);
    }
};

TEST_F(Level8Wanderer, FindsTheEndAfterAnyTaps) {
    startAlone();
    player.run(9);
    for (int i = 0; i < 60 && told.empty(); ++i) {
        tapAnywhere(100);
        if (told.empty()) step();
    }
    EXPECT_EQ(told, "level_complete: level8");
}

}  // namespace
