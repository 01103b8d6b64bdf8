#pragma once

#include "../levelplay.h"

#include <algorithm>
#include <array>

constexpr std::uint32_t heats[] = {0xFFFFFF, 0xDF1F96, 0xEDED14, 0x0CEAEA, 0x8214E8, 0xEC111C};  // from cold to hot
constexpr int hottest = 5;
constexpr std::array<int, 3> solution{2, hottest, 3};

/// Plays the stoves of level 6.
struct Stoves : LevelPlay {
    static constexpr const char* level = "level6";

    explicit Stoves(stage::Player& player) : LevelPlay(player, 90) {}

    bool shown(const char* name) const { return player.find(name)->visible; }
    bool stands(const char* name) const { return player.find(name)->touchable; }

    // What the player sees of a flask, 0 to 2, and its stove.
    std::uint32_t color(int flask) const {
        return dynamic_cast<const stage::Image&>(*player.find("liquid_" + std::to_string(flask + 1))).color;
    }
    long heat(int flask) const { return std::ranges::find(heats, color(flask)) - heats; }
    bool burns(int flask) const { return player.find("regulator_" + std::to_string(flask + 1))->rotation != 0; }

    void turn(int stove) { player.tap(player.find("regulator_" + std::to_string(stove + 1))->toRoot({45, 45})); }

    /// Heats what is too cold and lets cool what is too hot, until the panel closes by itself.
    void solve() {
        const auto solved = [&] {
            for (int i = 0; i < 3 && stands("minigame_lab"); ++i) {
                const long seen = heat(i), wanted = solution[static_cast<std::size_t>(i)];
                const bool changes = seen == std::ssize(heats);
                if (!changes && burns(i) != (seen < wanted || wanted == hottest)) turn(i);
            }
            return !shown("minigame_lab");
        };
        EXPECT_TRUE(player.waitFor(solved, 200, "the solution"));
    }
};
