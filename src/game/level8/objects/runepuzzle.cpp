/*
 * Runs the sliding puzzle in its window and repeats each move on the obelisk. board_ holds the
 * positions and the rules, while grid_ and obeliskGrid_ show them, so a change to the board must
 * reach both. The first showing starts begin(); from then on touches only record a drag, and the
 * update turns it into moves. A finished picture leads to celebrate(), which sends "solved" and
 * leaves the puzzle locked until dealNext() is called from outside. playable_ and sliding_ guard
 * against moves during these stories and slides.
 */
#include "game/level8/objects/runepuzzle.h"

#include "engine/util.h"
#include "game/core/level.h"
#include "game/core/managers/cursor.h"
#include "game/core/managers/touchmanager.h"
#include "game/level8/objects/tilegrid.h"
#include "stage/stage.h"

#include <algorithm>
#include <limits>
#include <numbers>
#include <random>

using stage::Point, stage::Story;

static constexpr double windowWidth = 640, windowHeight = 421;
static constexpr Point screenMiddle{1, -21}, closeAt{282, -165.5};
static constexpr Point backgroundPivot{310, 198}, fieldAt{137, -2}, borderPivot{275, 200};
static constexpr Point hintAt{-110, -140};
static constexpr double hintScale = 0.6;
// Cell 7 is row 1, column 2, counted from 0. Cell 2 above it is free after a deal, which fills
// only rows and columns 1 to 3.
static constexpr int hintedPiece = 7;  // a cell, below a free one
static constexpr ClipPart handLifts{24, 56}, handLeaves{70, 88};
static constexpr double cellOnScreen = 52.5, cellOnObelisk = 23;
static constexpr double diamond = std::numbers::pi / 4;

// Frames of the background, for the runes in their order.
static constexpr int introEnd = 150, borderEnd = 15;
// The first is indexed by rune - 1, the second by rune - 2, as the first rune isn't dealt by
// dealNext().
static constexpr int solvedAt[] = {173, 207, 234}, dealtAt[] = {183, 215};

static constexpr double fadeTime = 0.6, appearTime = 0.8, hintTime = 0.4, awayScale = 1.2;

RunePuzzle::RunePuzzle(TobrinOS& itsOs, stage::Container* obelisk, Point onObelisk)
    : OSBasicWindow(itsOs, windowWidth, windowHeight, screenMiddle),
      background_(layerContent->add(getGafMovieClip("gaf_comp_minigame"))),
      field_(layerContent->add(make<stage::Container>())),
      grid_(field_->add(make<TileGrid>(
          cellOnScreen, std::vector<std::string>{"minigame/comp/tiles_runa1/", "minigame/comp/tiles_runa2/",
                                                 "minigame/comp/tiles_runa3/"}))),
      border_(field_->add(getGafMovieClip("gaf_comp_minigame_border"))),
      hint_(field_->add(getGafMovieClip(stage::Stage::current().touchScreen ? "gaf_comp_minigame_hint"
                                                                            : "gaf_comp_minigame_hint_desktop"))),
      obeliskGrid_(make<TileGrid>(
          cellOnObelisk, std::vector<std::string>{"minigame/obelisk/tiles/", "minigame/obelisk/tiles_runa1/",
                                                  "minigame/obelisk/tiles_runa2/", "minigame/obelisk/tiles_runa3/"})) {
    name = "rune_puzzle";
    background_->setPivot(backgroundPivot.x, backgroundPivot.y);
    background_->loop = false;
    field_->setPosition(fieldAt);
    field_->visible = false;
    border_->setPivot(borderPivot.x, borderPivot.y);
    border_->visible = border_->touchable = hint_->touchable = false;
    hint_->setPosition(hintAt);
    hint_->setScale(hintScale);
    hint_->alpha = 0;
    obelisk->add(obeliskGrid_)->setPosition(onObelisk);
    obeliskGrid_->rotation = diamond;
    obeliskGrid_->touchable = false;

    for (int tile = 0; tile < TileBoard::tiles; ++tile) {
        make<TouchableObject>(grid_->tile(tile))->setCursorMouseOver("hand");
        grid_->tile(tile)->onTouch([this, tile](const stage::Touch& touch) { takeTouch(tile, touch); });
    }
    deal();
    dealObelisk();
    // The order counts: a move ends the hint and resets the pieces' pivots, and followHint() then
    // finds the hint stopped and leaves them alone.
    level().addForUpdate([this] {
        followPointer();
        followHint();
    });
    signals.addStateListener("state", "show", [this] {
        if (!begun_) level().owner.play(begin());
    });
}

void RunePuzzle::deal() {
    std::mt19937 random(Util::randomRangeInt(0, std::numeric_limits<int>::max()));
    // Every mix can be solved, since 16 of the 25 cells are free for pieces to pass each other.
    board_.deal(random);
    grid_->lay(board_);
    // The screen's grid has one face for each rune, the obelisk's has a dark one before them: rune
    // 2 is face 1 here and face 2 there.
    grid_->setFace(rune_ - 1);
}

void RunePuzzle::dealObelisk() {
    obeliskGrid_->lay(board_);
    obeliskGrid_->setFace(0);
}

void RunePuzzle::darkenObelisk() {
    obeliskGrid_->fadeTo(0);
}

Story RunePuzzle::begin() {
    // Set before the first wait, so that closing and showing the window again doesn't start a
    // second intro.
    begun_ = true;
    playSceneSound("minigame_activate");
    co_await played(background_, 1, introEnd);
    addCloseButton("window_button_close_1", closeAt);
    obeliskGrid_->fadeTo(rune_);
    field_->visible = true;
    field_->alpha = 0;
    field_->setScale(awayScale);
    playable_ = true;  // who is quick needn't wait
    co_await tweened(field_, appearTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::inOut});
    hint_->play();
    startTween(hint_, hintTime, {.alpha = 1, .style = ease::out});
}

// Called at each move, but does its work only while the hint plays. The pivots go back to 0
// because followHint() may have left a piece lifted.
void RunePuzzle::endHint() {
    if (!hint_->playing()) return;
    hint_->stop();
    for (int tile = 0; tile < TileBoard::tiles; ++tile) grid_->tile(tile)->pivotY = 0;
    startTween(hint_, hintTime, {.alpha = 0, .style = ease::out}, [this] { hint_->visible = false; });
}

void RunePuzzle::takeTouch(int tile, const stage::Touch& touch) {
    using stage::TouchPhase;
    // The first finger to take a piece keeps it; touches of other fingers are ignored until it
    // lets go.
    if (touch.phase == TouchPhase::began && !drag_ && playable_) {
        drag_ = Drag{tile, touch.id, touch.at};
        // A piece that is shut in on all sides shows that it can't move.
        if (!board_.canMove(tile)) level().owner.play(refuse(grid_->tile(tile), "minigame_cell_move"));
    }
    if (!drag_ || drag_->finger != touch.id) return;
    drag_->pointer = touch.at;
    if (touch.phase == TouchPhase::ended) drag_.reset();
}

/// A piece that's held goes from cell to cell, as far as the way is free.
void RunePuzzle::followPointer() {
    if (!playable_) drag_.reset();
    if (!drag_ || sliding_) return;
    const int cell = grid_->cellAt(grid_->fromRoot(drag_->pointer));
    // The board takes one step at a time. From cell 7 the pointer may lead to cell 2, but not to
    // cell 1, which is a column and a row away. A refused cell, also one outside the grid, changes
    // nothing and is tried again at the next update.
    if (!board_.move(drag_->tile, cell)) return;
    sliding_ = true;
    endHint();
    playSceneSound("minigame_cell_move");
    obeliskGrid_->slide(drag_->tile, cell);
    grid_->slide(drag_->tile, cell, [this] {
        sliding_ = false;
        // Asked when the slide ends, so the last piece is seen to arrive. playable_ is checked
        // again because dealNext() may have begun meanwhile.
        if (playable_ && board_.isSolved()) level().owner.play(celebrate());
    });
}

void RunePuzzle::followHint() {
    if (!hint_->playing()) return;
    const auto passed = [this](const ClipPart& part) {
        return ease::inOut(std::clamp(double(hint_->currentFrame() - part.from) / (part.to - part.from), 0.0, 1.0));
    };
    // At frame 60 the first part is over and the second not begun, so lifted is 1 - 0 = 1 and the
    // piece is raised by a whole cell, 52.5. From frame 88 it is 1 - 1 = 0. The hint's alpha lets
    // the lift fade with it, and a held piece ends it at once.
    const double lifted = drag_ ? 0 : (passed(handLifts) - passed(handLeaves)) * hint_->alpha;
    // The deal decides which piece lies on the hinted cell, so it is looked up by cell.
    const auto piece = std::ranges::find(board_.at, hintedPiece) - board_.at.begin();
    grid_->tile(static_cast<int>(piece))->pivotY = lifted * cellOnScreen;
}

Story RunePuzzle::celebrate() {
    playable_ = false;
    playSceneSound("minigame_complete");
    level().cursor->setCursor("default");
    // It stands as on the obelisk.
    co_await tweened(field_, fadeTime, {.rotation = diamond, .style = ease::inOut});
    border_->visible = true;
    co_await played(border_, 1, borderEnd);
    co_await played(background_, background_->currentFrame(), solvedAt[rune_ - 1]);
    co_await stage::seconds(0.5);
    // Comes last, so whoever listens can count on the animation being over. The field stays turned
    // until dealNext().
    signals.dispatchSignal("solved");
}

// May only be called for rune 1 or 2, since dealtAt has two entries: rune 2 plays to frame 183,
// rune 3 to 215.
Story RunePuzzle::dealNext() {
    playable_ = false;
    ++rune_;
    co_await tweened(field_, fadeTime, {.scaleX = awayScale, .scaleY = awayScale, .alpha = 0, .style = ease::inOut});
    border_->visible = false;
    // Done while the field is faded out, so the pieces aren't seen to jump.
    deal();
    playSceneSound("minigame_new_puzzle");
    // Played alongside the field's return, not waited for.
    level().owner.play(played(background_, background_->currentFrame(), dealtAt[rune_ - 2]));
    co_await tweened(field_, fadeTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::inOut});
    // The obelisk keeps the old picture until the new one is back on the screen, still turned the
    // same way. Only then does the field turn upright for play.
    dealObelisk();
    obeliskGrid_->fadeTo(rune_);
    co_await tweened(field_, fadeTime, {.rotation = 0, .style = ease::inOut});
    playable_ = true;
}

void RunePuzzle::solveNow() {
    // During a slide nothing is done, because the slide's end will itself check for a solved
    // board.
    if (!playable_ || sliding_) return;
    // A fresh board has each piece at home, which is the finished picture.
    board_ = {};
    grid_->lay(board_);
    obeliskGrid_->lay(board_);
    level().owner.play(celebrate());
}
