#include "player.h"

namespace {

TEST_F(Level9_1, IsPlayedToItsEnd) {
    startAlone();
    takeHook();
    callForestMan();
    goIn();
    openChest();
    act("way_out");
    pickGreen();
    goIn();
    brew({"pocket_yellow", "pocket_green"});
    EXPECT_TRUE(player.waitFor([&] { return canUse("table"); }, patience, "the ill man"));
    act("way_out");
    act("lever");  // the bridge is still up
    player.run(5);
    walk({1640, 890});
    act("flower_yellow");
    goIn();
    brew({"pocket_yellow", "pocket_green", "pocket_yellow"});
    walk(roomMiddle);
    act("table", teaTime);
    act("way_out");
    takeKey();
    leave();
    expectEnd(60);
}

}  // namespace
