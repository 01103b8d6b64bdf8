#include "game/level3/objects/gears.h"

#include "../engine/files.h"
#include "../hosted.h"
#include "../playedlevel.h"
#include "app/menu/app.h"
#include "app/menu/screens/screenmainmenu.h"

#include <algorithm>
#include <map>

namespace {

constexpr double patience = 20, openingTime = 40, owlTime = 40;
constexpr stage::Point leftOnFloor{650, 760}, atFlower{720, 450}, rightOnBranch{960, 450}, besideConsole{100, 900};

/// Finds loose gears that bring the rotation from one motor to the other.
class GearSearch {
public:
    struct Move {
        std::string gear;
        stage::Point to;
    };
    GearSearch(const GearBoard& board, const std::map<std::string, double>& radii) : board_(board), radii_(radii) {
        left_ = {{"small", board.small.size()}, {"medium", board.medium.size()}};
        for (const auto& [type, places] : {std::pair("small", board.small), {"medium", board.medium}})
            for (const auto& place : places) tray_.push_back({place, radii.at(type)});
        end_ = {board.end, radii.at("motor")};
        set_ = {{board.start, radii.at("motor")}};
    }
    bool solve() {
        const GearPlace last = set_.back();
        if (last.meshes(end_)) return true;
        for (const char* type : {"small", "medium"}) {
            if (!left_[type]) continue;
            for (const auto& point : board_.points) {
                const GearPlace gear{point, radii_.at(type)};
                const auto fits = [&](const GearPlace& other) { return gear.fits(other); };
                if (!gear.meshes(last) || !gear.fits(end_) || !std::ranges::all_of(set_, fits) ||
                    !std::ranges::all_of(tray_, fits))
                    continue;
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

struct Level3 : Hosted {
    void start(const std::string& assetsMode = "local") {
        layOutGame("level3", assetsMode);
        const LevelData data{.runType = "app"};
        Hosted::start(LevelModule::open("level3"), &data);
    }
    void act(const char* what, double seconds = patience) { EXPECT_TRUE(player.tap(what, seconds)); }
    void waitForHero(const char* floor = "floor", double seconds = patience) {
        ASSERT_TRUE(
            player.waitFor([&] { return player.find(floor) && player.find(floor)->touchable; }, seconds, "the hero"));
    }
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
    void getKey() {
        climbUp();
        ASSERT_TRUE(player.waitFor([&] { return !owlSitsLeft(); }, owlTime, "the owl's flight"));
        ASSERT_TRUE(player.waitFor([&] { return owlSitsLeft(); }, owlTime, "the owl"));
        act("flower");
        player.run(1);
        waitForHero("branch");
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
            player.drag(board->toRoot(gear->position()), board->toRoot(to + stage::Point{4, -4}));
            EXPECT_EQ(gear->position(), to) << "board " << number << " " << name;
        }
    }
    void mendGears() {
        act("panel");
        for (int number = 1; number <= 4; ++number) solveBoard(number);
    }
};

TEST_F(Level3, IsPlayedToItsEnd) {
    start();
    player.run(2);
    waitForHero("floor", openingTime);
    getKey();
    act("key");
    mendGears();
    act("lift");
    EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, patience, "the end"));
    EXPECT_EQ(told, "level_complete: level3");
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level3, TheOwlDropsTheKeyOnlyWhenPollenReachesIt) {
    start();
    skipOpening();
    climbUp();
    ASSERT_TRUE(player.waitFor([&] { return clip("owl")->currentFrame() == 404; }, owlTime, "the owl"));
    // It may fly back into the last of the pollen, but not before.
    act("flower");
    ASSERT_TRUE(player.waitFor([&] { return clip("flower_pollen")->visible; }, patience, "pollen"));
    player.run(1);
    EXPECT_LT(clip("owl")->currentFrame(), 473);
    EXPECT_FALSE(player.find("key")->touchable);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level3, GearsGoOnlyWhereTheyFit) {
    start();
    skipOpening();
    getKey();
    act("panel");  // he takes the key along
    act("panel");
    auto* board = openBoard(1);
    auto *small = board->find("small_1"), *medium = board->find("medium_1");
    const stage::Point home = small->position(), mediumHome = medium->position();
    const auto& points = gearBoards[0].points;
    const auto drag = [&](stage::DisplayObject* gear, stage::Point to) {
        player.drag(board->toRoot(gear->position()), board->toRoot(to));
    };
    for (const bool finger : {false, true}) {
        player.usesFinger = finger;
        drag(small, points[1] - stage::Point{33, 0});
        EXPECT_EQ(small->position(), finger ? points[1] : home);
        drag(medium, points[1]);
        EXPECT_EQ(medium->position(), finger ? mediumHome : points[1]);
        drag(medium, {300, 0});
        EXPECT_EQ(medium->position(), mediumHome);
    }
    player.tap(board->toRoot({0, 300}));
    player.run(1);
    EXPECT_TRUE(board->shown());
    player.tap(besideConsole);
    player.run(1);
    EXPECT_FALSE(board->shown());
    act("panel");
    EXPECT_EQ(openBoard(1)->find("small_1")->position(), points[1]);
    EXPECT_EQ(troubles(), "");
}

TEST_F(Level3, IsPlayedInTheMenusWithAFingerAndAllThatIsPleasant) {
    layOutGame("level3", "bundle");
    const TestFiles files;
    menu::App app({.dataFolder = files.path("data"), .fullScreen = false});
    ASSERT_TRUE(player.waitFor([&] { return app.screenMainMenu && app.screenMainMenu->is("show"); }, 20, "the menu"));
    app.play(app.screenMainMenu->toGame("level3"));
    player.usesFinger = true;
    skipOpening();
    player.tap({1270, 860});
    player.run(7);
    act("panel");
    player.run(0.5);
    EXPECT_TRUE(clip("tobrin_buble_key")->visible);
    act("shaft");
    player.run(1);
    waitForHero();
    getKey();
    act("panel");  // with the key
    mendGears();
    act("lift");
    const auto& completed = app.gameData.levelsCompleted;
    EXPECT_TRUE(player.waitFor([&] { return std::ranges::count(completed, "level3"); }, patience, "the end"));
    EXPECT_EQ(troubles(), "");
}

}  // namespace
