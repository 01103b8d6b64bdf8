/*
 * Plays level 5 as a module behind a host, then checks that it tells its end and leaves no objects
 * or troubles. The fixture lays out the game, opens the module, waits for the scene and types
 * letters; the test body then taps its way through. Its steps are walk() and act(): act() notes a
 * failure and goes on, while walk() gives up its tap if no floor comes free.
 */
#include "../hosted.h"
#include "../playedlevel.h"
#include "stage/random.h"

namespace {

constexpr double patience = 60;
constexpr stage::Point atStairs{960, 960}, atWater{1240, 960}, atPipe{1400, 960}, atExit{1700, 960}, atPump{1480, 420},
    atUpperStairs{1150, 400};
constexpr stage::Point atTable{500, 430}, atUpperPipe{260, 430}, besidePoster{100, 700};

struct PumpHouse : Hosted {
    PumpHouse() {
        stage::fixRandom(0.5);
        layOutGame("level5");
        const LevelData data{.runType = "app"};
        start(LevelModule::open("level5"), &data);
        // The scene has to be there, and to have run a little, before the letters are typed.
        player.waitFor([&] { return player.find("floor_wet"); }, patience, "the scene");
        player.run(1);
        for (const char letter : std::string("MOSSQ")) player.key(letter, letter);
    }
    ~PumpHouse() override { stage::fixRandom(-1); }

    void act(const char* what) { EXPECT_TRUE(player.tap(what, patience)) << what; }
    void walk(stage::Point to) {
        // One floor that is found, shown and touchable is enough. A floor that the scene lacks is
        // passed over, not dereferenced.
        const auto free = [&] {
            for (const char* floor : {"floor_wet", "floor_dry", "floor_up_left", "floor_up_right"})
                if (const auto* area = player.find(floor); area && area->shown() && area->touchable) return true;
            return false;
        };
        // A failed ASSERT_TRUE leaves walk() only: the test goes on with the failure noted, but
        // without this tap.
        ASSERT_TRUE(player.waitFor(free, patience, "the hero"));
        player.tap(to);
        player.run(4);
    }
    void visitNeighbour() {
        walk(atPipe);
        act("crawl_up");
        walk(atTable);
    }
    void leaveNeighbour() {
        walk(atUpperPipe);
        act("crawl_down");
    }
};

TEST_F(PumpHouse, IsPlayedToItsEnd) {
    walk(atPipe);
    walk(atExit);
    act("exit");
    visitNeighbour();
    act("battery");
    for (const char* poster : {"cook_poster", "portrait"}) {
        act(poster);
        player.run(1);
        // The tap beside the poster comes before the walk, because walk() first waits for a
        // touchable floor.
        player.tap(besidePoster);
        walk(atTable);
    }
    EXPECT_FALSE(player.find("table")->touchable) << "nobody has put anything on it";
    leaveNeighbour();
    visitNeighbour();
    act("table");
    leaveNeighbour();
    walk(atWater);
    act("water");
    visitNeighbour();
    act("table");
    leaveNeighbour();
    visitNeighbour();
    act("table");
    leaveNeighbour();
    walk(atStairs);
    act("climb_up");
    walk(atPump);
    act("pump");
    walk(atUpperStairs);
    act("climb_down");
    walk(atExit);
    act("exit");
    act("exit");
    // The wait takes any message and the text is compared afterwards, so a wrong message shows up
    // as a difference and not as a timeout.
    EXPECT_TRUE(player.waitFor([&] { return !told.empty(); }, 20, "the end"));
    EXPECT_EQ(told, "level_complete: level5");
    // Not one stage object may be left once the end is told: what the level built has to be freed
    // by then.
    EXPECT_EQ(stage::Owner::totalObjects(), 0u);
    EXPECT_EQ(troubles(), "");
}

}  // namespace
