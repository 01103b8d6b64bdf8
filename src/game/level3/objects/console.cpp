/*
 * Leads the player through the gear boards in a close-up. The constructor builds all boards at
 * once and starts followBoards(), which shows one at a time, waits until it's solved and swaps it
 * for the next behind the closed shutters. That story runs on whether the console is shown or not.
 * At the end it sets isComplete_ and closes the console.
 */
#include "game/level3/objects/console.h"

#include "game/core/level.h"
#include "game/level3/objects/minigame.h"

static constexpr stage::Point coverPivot{298, 497};
static constexpr double coverY = 3;
static constexpr double okPause = 0.5;
static constexpr double blockedWidth = 700, blockedHeight = 1200;

/// The shutters close over each solved board, and open over the next one; not after the last.
static constexpr struct {
    // Frames of the cover's clip, a row for each board: the first closes in 1 to 48 and opens in
    // 49 to 75. An open of 0 marks the last row, so another board needs another row.
    int from, shut, open;
} shutters[] = {{1, 48, 75}, {76, 123, 151}, {152, 201, 226}, {227, 298, 0}};

Console::Console()
    : CloseUp({.place = {stage::designWidth / 2, stage::designHeight / 2},
               .from = {.shift = {0, -150}},
               .shade = 0.6,
               .showSound = "mini3_open",
               .hideSound = "mini3_close",
               .coming = "showing",
               .going = "hiding"}) {
    // Whoever misses a gear doesn't leave.
    auto* blocker = add(make<stage::Quad>(blockedWidth, blockedHeight));
    blocker->centrePivot();
    blocker->alpha = 0;
    for (int number = 1; const GearBoard& board : gearBoards) boards_.push_back(make<Minigame>(this, number++, board));
    cover_ = add(getGafMovieClip("gaf_minigame_over"));
    cover_->setPivot(coverPivot.x, coverPivot.y);
    cover_->y = coverY;
    cover_->touchable = false;
    level().owner.play(followBoards());
}

stage::Story Console::followBoards() {
    for (auto* board : boards_) board->visible = false;
    for (std::size_t i = 0; i < boards_.size(); ++i) {
        boards_[i]->visible = true;
        co_await stage::until([board = boards_[i]] { return board->isSolved(); });
        signals.setState("state", "cp");
        auto* praise = sceneSound("minigame_ok");
        praise->play({.delay = okPause, .destroyAfter = true});
        const PlayedSound heard(*praise);
        co_await ::played(cover_, shutters[i].from, shutters[i].shut);
        // Swapped only now that the shutters are closed, so the change isn't seen.
        boards_[i]->visible = false;
        if (!shutters[i].open) {
            silence(heard);
            break;
        }
        boards_[i + 1]->visible = true;
        co_await ::played(cover_, shutters[i].shut + 1, shutters[i].open);
        signals.setState("state", "show");
    }
    // Set before the console closes, because usePanel() asks isComplete() right after
    // console->used() returns.
    isComplete_ = true;
    signals.setState("state", "show");
    setShown(false);
}
