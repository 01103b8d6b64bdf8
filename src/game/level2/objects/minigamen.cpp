/*
 * Builds the pipe board from a layout and lets the player turn its pieces by a quarter with each
 * tap. After a tap all pieces are compared with their correct turns; when they agree, the closing
 * story shows the OK picture and hides the board. The panel's state decides when taps count, and
 * its changes also fade the glow on the console in the scene. Once solved, the board stays so, and
 * its pieces no longer turn.
 */
#include "game/level2/objects/minigamen.h"

#include "engine/util.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <algorithm>
#include <numbers>

static constexpr double cellSize = 99.5, boardSize = 5 * cellSize, glassRadius = 283, glassY = -28;
static constexpr double textAlpha = 0.3;
static constexpr double glowTime = 0.3, glowWidth = 0.7, glowStays = 0.6;
static constexpr double okPause = 0.3, okTime = 0.4, okFromY = -100, okFromScale = 1.2;

// Quarter turns to radians: down is 2 and gives pi.
static double angle(int turn) {
    return turn * std::numbers::pi / 2;
}

static stage::Image* picture(const std::string& name) {
    auto* image = getImage("minigame/mini_" + name, "texture_atlas");
    image->centrePivot();
    return image;
}

// The centre of a cell, measured from the grid's top left corner: column 2, row 0 gives {248.75,
// 49.75}.
static stage::Point middleOf(int column, int row) {
    return {(column + 0.5) * cellSize, (row + 0.5) * cellSize};
}

/// To how many directions a tap can turn a piece.
static int turnsOf(MinigameN::Kind kind) {
    // A cross looks the same however it's turned, and a straight piece repeats after two quarters.
    // Since turns are counted modulo this number, a layout must give a cross the correct turn up,
    // and a straight piece up or right; a tap can't reach other values.
    return kind == MinigameN::cross ? 1 : kind == MinigameN::bend ? 4 : 2;
}

MinigameN::MinigameN(const Layout& layout, stage::DisplayObject* glow)
    : CloseUp({.place = {stage::designWidth / 2, stage::designHeight / 2},
               .from = {.shift = {}, .scale = 1.2, .style = ease::inOut},
               .to = PopUpAway{.shift = {}, .scale = 0.8, .style = ease::inOut},
               .shade = 0.6,
               .showSound = "mini_left_on",
               .hideSound = "mini_left_off",
               .coming = "showing",
               .going = "hiding"}) {
    add(picture("game_back"));
    for (const auto& [key, at] : {std::pair("gaf_minigame_text1", stage::Point{-131, -209}),
                                  std::pair("gaf_minigame_text2", stage::Point{-440, -211})}) {
        auto* text = add(getGafMovieClip(key));
        text->setPosition(at);
        text->alpha = textAlpha;
        text->play();
    }
    grid_ = add(make<stage::Container>());
    // The grid's origin is its top left corner, so this puts the middle of the five by five cells
    // at the panel's own origin. The round mask is moved the other way to lie over that middle.
    grid_->setPosition(-boardSize / 2, -boardSize / 2);
    grid_->mask = make<stage::Shape>(stage::Shape::circle(glassRadius));
    grid_->mask->setPosition(boardSize / 2, boardSize / 2);
    // The touch handlers hold references to elements of pipes_. Without room for all of them
    // beforehand, a growing vector would move the elements and leave those references dangling.
    pipes_.reserve(layout.pieces.size());
    for (const Piece& piece : layout.pieces) addPipe(piece);
    for (const auto& [name, marker] : {std::pair("start", layout.start), {"end", layout.end}}) {
        auto* image = grid_->add(picture(name));
        // The shift moves the marker out of its cell: {2, 0} with {0, -90} ends at {248.75,
        // -40.25}, above the top row.
        image->setPosition(middleOf(marker.column, marker.row) + marker.shift);
        image->rotation = angle(marker.turn);
        image->touchable = false;
    }
    auto* glass = add(picture("game_over"));
    glass->y = glassY;
    glass->setScale(4);
    ok_ = add(picture("ok"));
    // The glass and the OK picture lie over the pieces, so they must not take the taps meant for
    // them.
    ok_->visible = glass->touchable = ok_->touchable = false;

    glow->alpha = 0;
    glow->scaleX = glowWidth;
    signals.addStateListener("state", "showing", [glow] { startTween(glow, glowTime, {.scaleX = 1, .alpha = 1}); });
    signals.addStateListener("state", "hiding", [glow] {
        // The glow waits 0.6 s before it fades, so it outlasts the start of the board's hiding.
        startTween(glow, glowTime, {.scaleX = glowWidth, .alpha = 0, .delay = glowStays});
    });
}

void MinigameN::addPipe(const Piece& piece) {
    auto* image = grid_->add(picture("p" + std::to_string(piece.kind)));
    image->name = "pipe_" + std::to_string(piece.column) + "_" + std::to_string(piece.row);
    image->setPosition(middleOf(piece.column, piece.row));
    image->rotation = angle(piece.first);
    Pipe& pipe = pipes_.emplace_back(Pipe{image, piece.kind, piece.first, piece.correct});
    setTouchEvents(image, {.down = [this, &pipe] { turn(pipe); }})->setCursorMouseOver("hand");
}

void MinigameN::turn(Pipe& pipe) {
    // Taps count only while the panel is fully in the state "show", not while it comes, goes or
    // completes.
    if (!is("show") || isSolved_) return;
    // A bend at left (3) goes to (3 + 1) % 4 = 0, which is up; a straight piece only changes
    // between 0 and 1.
    pipe.turn = (pipe.turn + 1) % turnsOf(pipe.kind);
    pipe.image->rotation = angle(pipe.turn);
    playSceneSound("mini_click");
    // The current isn't traced. Each piece in the layout must have its stored turn, so a piece off
    // the path would count too.
    if (std::ranges::all_of(pipes_, [](const Pipe& p) { return p.turn == p.correct; })) level().owner.play(complete());
}

stage::Story MinigameN::complete() {
    // Set before the first wait, so no further tap can turn a piece or start this story again. It
    // also keeps the pieces still when the state goes back to "show" below.
    isSolved_ = true;
    grid_->touchable = false;
    signals.setState("state", "completing");
    co_await stage::seconds(okPause);
    playSceneSound("mini_ok");
    ok_->visible = true;
    ok_->alpha = 0;
    ok_->y = okFromY;
    ok_->setScale(okFromScale);
    co_await tweened(ok_, okTime, {.y = 0, .scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::out});
    signals.setState("state", "show");
    setShown(false);
}
