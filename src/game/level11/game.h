#pragma once

#include "game/places/river/riverlevel.h"

#include <array>

class Bear;
class DarkSpirit;
class DriadaForm;
class MoveArea;
class Mushrooms;
class MusicStones;
class TreeDots;

/// The river under the spell of a dark spirit, who breaks every bridge. The dryad fights it: four puzzles wake the
/// runes that weaken it, then a magic ball drives it out, and the bridge can be made.
class Game : public RiverLevel {
public:
    Game();

private:
    enum Puzzle { butterfly, tree, mushrooms, music, puzzles };
    enum class Progress { open, ending, solved };

    void init() override;
    void addFight();
    void cheat(int key) override;

    stage::Story arrive();
    stage::Story crossRiver();
    stage::Story fight();
    stage::Story skipToFight();
    stage::Story makeBridge();
    void openBridge();

    bool canAimAt(const std::string& target) const;
    stage::Story watch(Puzzle puzzle);
    void solve(Puzzle puzzle);
    stage::Story wakeRune(Puzzle puzzle);
    stage::Story washRune();

    DriadaForm* form;
    DarkSpirit* spirit;
    TreeDots* dots;
    Mushrooms* mushroomRing;
    MusicStones* stones;
    Bear* bear;
    MoveArea* floor;

    std::array<Progress, puzzles> progress{};
    bool bridgeTried = false, bridgeSet = false;
    bool fighting = false;
};
