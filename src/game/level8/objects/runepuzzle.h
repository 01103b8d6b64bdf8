#pragma once

#include "game/level8/objects/tileboard.h"
#include "game/util/os/oswindow.h"
#include "stage/clip.h"
#include "stage/touch.h"

#include <optional>

class TileGrid;

/// The program that the professor sends: three runes, one after the other, whose pieces lie mixed up. The obelisk shows
/// the same pieces. Its bus tells "solved"; the game then has the next one dealt.
class RunePuzzle : public OSBasicWindow {
public:
    /// The obelisk's pieces lie in `obelisk`.
    RunePuzzle(TobrinOS& os, stage::Container* obelisk, stage::Point onObelisk);

    int rune() const { return rune_; }  ///< 1 to 3
    bool isPlayable() const { return playable_; }
    void darkenObelisk();
    stage::Story dealNext();

    /// For the debug mode.
    void solveNow();

private:
    stage::Story begin();
    stage::Story celebrate();
    void deal();
    void dealObelisk();
    void takeTouch(int tile, const stage::Touch& touch);
    void followPointer();
    /// The example's piece goes with its hand.
    void followHint();
    void endHint();

    TileBoard board_;
    int rune_ = 1;
    bool begun_ = false;
    bool playable_ = false;

    struct Drag {
        int tile, finger;
        stage::Point pointer;
    };
    std::optional<Drag> drag_;
    bool sliding_ = false;

    stage::Clip* background_;
    stage::Container* field_;  ///< the grid with its border and the hint
    TileGrid* grid_;
    stage::Clip *border_, *hint_;
    TileGrid* obeliskGrid_;
};
