/*
 * Tests the laboratory's panel and display by themselves, without playing the level up to them.
 * SetUp() starts the level and types letters, after which open() brings up either view with a
 * single key. The tests cover heating and cooling, the solution after random play, and the turning
 * display. All measure against the heats and the solution from Stoves.
 */
#include "../wholelevel.h"
#include "stoves.h"

#include <random>
#include <set>

namespace {

constexpr stage::Point besideThePanel{100, 300}, atLever{1400, 700};

/// The laboratory and its display, opened by the level's debug keys.
struct Laboratory : Played<Stoves> {
    void SetUp() override {
        startAlone();
        ASSERT_TRUE(player.waitFor([&] { return player.find("minigame_lab"); }, 30, "the level"));
        player.run(3);
        for (const char letter : {'M', 'O', 'S', 'S'}) player.key(letter, letter);
    }
    void TearDown() override { EXPECT_EQ(troubles(), ""); }

    /// Where the level's story lets the hero come first, that takes its time.
    void open(const char* name, char key) {
        player.key(key, key);
        ASSERT_TRUE(player.waitFor([&] { return stands(name); }, 60, name));
    }
    void openLab() { open("minigame_lab", 'A'); }
};

TEST_F(Laboratory, AnswersAtOnceAndIsCooledByTheLever) {
    openLab();
    EXPECT_FALSE(stands("lever"));  // all is cold
    EXPECT_TRUE(player.tap("stove_left"));
    EXPECT_TRUE(burns(0));
    // heat() gives an index into heats, so 2 is two steps above the cold 0.
    EXPECT_TRUE(player.waitFor([&] { return heat(0) == 2; }, 10, "yellow"));
    EXPECT_TRUE(player.tap("lever"));
    EXPECT_FALSE(burns(0));
    // Further down the same tap closes the panel. Here a stove is tapped at once after it, and the
    // panel has to stay open.
    player.tap(besideThePanel);
    EXPECT_TRUE(player.tap("stove_right"));  // was cold
    player.run(2.3);
    EXPECT_TRUE(shown("minigame_lab"));
    EXPECT_EQ(color(0), heats[0]);
    EXPECT_TRUE(burns(2));
    // The right stove has now burned for 2.3 + 2 = 4.3, by which time its flask must have left the
    // cold colour.
    player.run(2);
    EXPECT_NE(color(2), heats[0]);

    player.tap(besideThePanel);
    player.run(1);
    EXPECT_FALSE(shown("minigame_lab"));
    // The stove still burned when last looked at, before the panel closed; on reopening it has to
    // be out and its flask cold.
    openLab();
    EXPECT_EQ(color(2), heats[0]);
    EXPECT_FALSE(burns(2));
}

TEST_F(Laboratory, IsSolvableAfterWhateverThePlayerDid) {
    for (unsigned seed = 0; seed < 12; ++seed) {
        // The first round uses the host that the test framework's own SetUp() call made. Later
        // rounds need a new one, as each round ends by dropping it.
        if (!host) SetUp();
        openLab();
        std::mt19937 random(seed);
        const auto upTo = [&](int most) { return std::uniform_int_distribution(0, most)(random); };
        // Seed 0 takes no step, so solve() starts from an untouched panel; seed 11 takes up to 55.
        // The loop ends early if the panel can no longer be used.
        for (unsigned i = 0; i < 5 * seed && stands("minigame_lab"); ++i) {
            // Of the ten equally likely draws, 0 to 8 turn a stove, three draws for each (0, 3 and
            // 6 for stove 0), and 9 goes to the lever.
            if (const int stove = upTo(9); stove < 9)
                turn(stove % 3);
            else
                player.tap(atLever);
            player.run(0.1 * upTo(40));
        }
        solve();
        host = nullptr;
    }
}

TEST_F(Laboratory, ShowsTheSolutionOnItsDisplay) {
    open("display_help", 'S');
    const auto* gallery = dynamic_cast<const stage::Container*>(player.find("display_gallery"));
    std::vector<const stage::DisplayObject*> seen;
    std::set<std::uint32_t> ticked;
    // Eight taps to the left lead once round to the start, and the taps to the right lead back. So
    // seen[8] is the first picture again, and seen[15], seven to the right, is the one that lay
    // one to the left, seen[1].
    for (const char* arrow : {"display_left", "display_right"})
        for (int i = 0; i < 8; ++i) {
            EXPECT_EQ(std::ranges::count_if(gallery->children(), &stage::DisplayObject::visible), 3);
            const auto* middle = dynamic_cast<const stage::Container*>(gallery->children().back());
            seen.push_back(middle);
            // Only a picture with four children counts as ticked; its first child carries the
            // colour.
            if (middle->children().size() == 4)
                ticked.insert(dynamic_cast<const stage::Image&>(*middle->children().front()).color);
            EXPECT_TRUE(player.tap(arrow));
            player.run(1);
        }
    EXPECT_EQ(std::set(seen.begin(), seen.end()).size(), 8u);
    EXPECT_EQ(seen[0], seen[8]);
    EXPECT_EQ(seen[1], seen[15]);
    // No time runs between these taps, yet all three must count: from seen[0] to seen[3].
    for (int i = 0; i < 3; ++i) player.tap("display_left");
    player.run(3);
    EXPECT_EQ(gallery->children().back(), seen[3]) << "taps while it turns count";
    EXPECT_EQ(ticked, (std::set{heats[solution[0]], heats[solution[1]], heats[solution[2]]}));
    player.tap(besideThePanel);
    player.run(1);
    EXPECT_FALSE(shown("display_help"));
}

}  // namespace
