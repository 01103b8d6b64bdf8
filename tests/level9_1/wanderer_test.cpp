/*
 * Taps about at random in level9_1 and checks that the level can still be brought to its end. Each
 * round sends up to 60 taps to chance places, then makes up to four calls of step(). That keeps no
 * plan: it reads from the scene where he is, what he has and whether it's night, and picks one
 * thing to do. If that fails, the next step looks anew. Rounds, taps and steps stop once told is
 * filled.
 */
#include "../wholelevel.h"
#include "play.h"
#include "stage/clip.h"

#include <cmath>
#include <numbers>
#include <random>

namespace {

using Level9_1 = Played<Level9_1Play>;

constexpr stage::Point atLever{1000, 830};

/// Finds its way to the end from wherever careless taps have led.
struct Wanderer : Level9_1 {
    // A fixed seed gives the same taps in each run, so a failure can be repeated.
    std::mt19937 dice{7};
    double chance() { return std::uniform_real_distribution<>(0, 1)(dice); }

    void tapAnywhere(int taps) {
        player.usesFinger = !player.usesFinger;
        for (int i = 0; i < taps && told.empty(); ++i) {
            player.tap(stage::Point{chance() * stage::designWidth, chance() * stage::designHeight});
            player.run(chance());
        }
    }

    bool seen(const char* thing) const {
        const auto* object = player.find(thing);
        return object && object->visible;
    }
    // The clip's frame shows what is left: frame 1 means 6, frame 7 means none.
    bool hasEnough(const char* herbs, int count) const { return 7 - frame(herbs) >= count; }
    bool useIfPossible(const char* what) {
        if (!canUse(what) || !player.tap(what)) return false;
        player.run(4);
        return true;
    }
    void goAndUse(stage::Point to, const char* what) {
        player.tap(to);
        player.run(4);
        useIfPossible(what);
    }
    // The first name that can be used wins. The last one is no floor but the way down from the
    // raised bridge, and tells that he is up there. Null means that he can't walk now.
    const char* floor() const {
        for (const char* name :
             {"house_floor", "path", "branch", "cap", "span", "left_bank", "right_bank", "off_bridge"})
            if (canUse(name)) return name;
        return nullptr;
    }

    /// One thing that brings the story on.
    void step() {
        if (!player.waitFor(
                [&] {
                    return floor() || !told.empty() || seen("chest_lock") || seen("tea_table") || seen("book_pages");
                },
                patience, "the hero"))
            return;
        player.tap(besidePopUps);
        player.run(4);
        if (!floor()) return;
        // This must come after the check above, since a string can't be made from null.
        const std::string at = floor();
        if (at == "path" || at == "branch") return inOwlTree(at == "branch");
        if (at == "house_floor") return inHouse();
        if (at == "cap") {
            if (wantsOwlTree())
                goAndUse({1830, 810}, "to_owl_tree");
            else
                goAndUse(onMushroom, "mushroom_down");
        } else if (at == "off_bridge") {
            if (!useIfPossible("flower_green")) useIfPossible("off_bridge");
        } else {
            inClearing(at);
        }
    }
    bool night() const { return seen("bats") || frame("bats") > 60; }
    bool wantsOwlTree() const { return night() ? !player.find("item_door_key") : seen("tobrin_take_hook"); }

    void inClearing(const std::string& at) {
        const bool bundle = player.find("item_bundle");
        // The mushroom and the yellow flower both lie beyond the bridge, so from the left bank the
        // lever comes before either.
        if (at == "left_bank" && (wantsOwlTree() || (bundle && !hasEnough("herbs_yellow", 2)))) {
            goAndUse(atLever, "lever");  // the bridge is up
        } else if (wantsOwlTree()) {
            goAndUse(nearMushroom, "mushroom_up");
        } else if (at == "right_bank") {
            goAndUse(nearBell, "bell");
        } else if (bundle && !hasEnough("herbs_yellow", 2)) {
            goAndUse(nearYellow, "flower_yellow");
        } else if (bundle && !hasEnough("herbs_green", 1)) {
            // The green flower is picked from the raised bridge. This step only gets him onto it;
            // the next one finds off_bridge and picks the flower there.
            player.tap(atLever);
            player.run(4);
            if (canUse("lever")) player.tap("lever");
            player.waitFor([&] { return canUse("use_bridge"); }, 5, "the bridge");
            useIfPossible("use_bridge");
        } else {
            goAndUse(nearDoor, "door_in");
        }
    }

    void inOwlTree(bool onBranch) {
        if (!wantsOwlTree()) return onBranch ? goAndUse(branchStart, "climb_up") : goAndUse(pathStart, "to_clearing");
        // By day the hook is on the branch. At night he has to visit the branch's end until the
        // spider is past frame 170; then he goes for the key on the path.
        const bool wantsBranch = !night() || frame("spider") <= 170;
        if (onBranch != wantsBranch)
            return onBranch ? goAndUse(branchStart, "climb_up") : goAndUse(onPath, "climb_down");
        if (onBranch)
            goAndUse(night() ? branchEnd : branchMiddle, "hook");
        else
            goAndUse(farOnPath, "key");
    }

    void inHouse() {
        const bool herbsMissing = !hasEnough("herbs_yellow", 2) || !hasEnough("herbs_green", 1);
        if (wantsOwlTree()) {
            useIfPossible("way_out");
        } else if (night()) {
            goAndUse(roomLeft, "back_door");
        } else if (frame("chest") < 46) {
            goAndUse(roomMiddle, "open_chest");
            turnDials();
        } else if (!player.find("item_bundle")) {
            goAndUse(roomMiddle, "table");
        } else if (herbsMissing) {
            useIfPossible("way_out");
        } else {
            brewAnew();
        }
    }
    void turnDials() {
        for (const auto& [number, place] : {std::pair(1, 5), {2, 2}, {3, 7}}) {
            const auto* hand = player.find("hand_" + std::to_string(number));
            const auto at = std::lround(hand->rotation * 4 / std::numbers::pi);
            // The rotation is counted in eighths of a turn, one for each tap. With the hand at 5
            // and 2 wanted, (2 - 5 + 16) % 8 gives 5 taps; the 16 keeps the sum from falling below
            // zero.
            for (long i = (place - at + 16) % 8; i > 0; --i) {
                player.tap(("dial_" + std::to_string(number)).c_str());
                player.run(0.8);
            }
        }
    }
    /// Nobody knows what is in the pot.
    void brewAnew() {
        goAndUse(roomMiddle, "table");
        // Cooks away what chance taps have put in. The bundle may be gone after that, so it's
        // looked for again before brew(), whose act() calls would count as failures.
        useIfPossible("icon_stove");
        player.waitFor([&] { return canUse("house_floor"); }, patience, "the hero");
        if (player.find("item_bundle") && canUse("house_floor"))
            brew({"pocket_yellow", "pocket_green", "pocket_yellow"});
    }
};

TEST_F(Wanderer, FindsTheEndAfterAnyTaps) {
    startAlone();
    player.run(9);
    // That makes at most 9000 taps and 600 steps. If they don't suffice, told is still empty and
    // the comparison fails.
    for (int i = 0; i < 150 && told.empty(); ++i) {
        tapAnywhere(60);
        for (int steps = 0; steps < 4 && told.empty(); ++steps) step();
    }
    EXPECT_EQ(told, "level_complete: level9_1");
}

}  // namespace
