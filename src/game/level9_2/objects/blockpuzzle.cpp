/*
 * Shows the board of SlidingBlocks and turns drags and taps into its moves. A Piece finds out from
 * the mouse which way its block should go and hands that to slide(), which asks the board first
 * and moves the picture only if the board agreed. After the last move of a stage nextStage()
 * switches a lamp and lays out new pieces, or closes the panel and tells "complete".
 */
#include "game/level9_2/objects/blockpuzzle.h"

#include "engine/util.h"
#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <cmath>

using stage::Point, stage::Story;

// The panel grows out of the button: it starts shifted by (263, 394) from its place, at 0.4 of its
// size.
static constexpr Point shownAt{850, 330}, button{1113, 724};
static constexpr double openTime = 0.6, hiddenScale = 0.4;
static constexpr double halfPanel = 190;
// The middle of the cell at the top left, on the board's picture. The cell in column 2, row 3 has
// its middle at (159.4, 211.45).
static constexpr Point firstCell{43.4, 37.45};
static constexpr double pitch = 58;
static constexpr double leastDrag = 30, endSize = 40;  // pixels
static constexpr double slideTime = 0.3, arrowTime = 0.2, fadeTime = 0.2, ledTime = 0.4, restTime = 0.4;
static constexpr double ledX[] = {90, 130, 175, 220}, ledY = 352;

static stage::Image* picture(const std::string& name) {
    return getImage("mini_3_" + name, "texture_atlas");
}

static Point placeOf(const SlidingBlocks::Block& block) {
    return firstCell + Point{block.x * pitch, block.y * pitch};
}

/// A block lies along its own x axis, from the middle of its first cell on. It's moved by a drag, or by a tap on the
/// end that shall go first; an arrow shows what would happen.
class BlockPuzzle::Piece : public stage::Container {
public:
    // `index` has to be declared before `block_`, as at() reads it here. The block is a copy: its
    // length and direction stay true, but its x and y are those of the start.
    Piece(BlockPuzzle& puzzle, int index) : index(index), puzzle_(puzzle), block_(puzzle.blocks_.blocks()[at()]) {
        name = "block_" + std::to_string(index);
        setPosition(placeOf(block_));
        // Turned, its own x axis runs down the board, so the arrows and the tap test need no case
        // for upright blocks.
        if (block_.upright) rotation = Util::PI_2 / 4;
        auto* skin = add(picture(block_.target ? "block_3" : block_.length == 3 ? "block_2" : "block_1"));
        skin->setPosition(-pitch / 2, -pitch / 2);
        for (const bool forward : {false, true}) {
            auto*& arrow = arrows_[forward];
            arrow = put(this, picture(block_.target ? "arrow_yellow" : "arrow_blue"), {forward ? farEnd() : 0, 0});
            if (!forward) arrow->scaleX = -1;
            arrow->alpha = 0;
        }
        setTouchEvents(skin, {.down = [this] { pressedAt_ = level().mouse; }, .up = [this] { release(); }})
            ->setCursorMouseOver("hand");
        // layOut() removes pieces while the level keeps this callback. `life_` goes with the
        // piece, and from then on the callback no longer touches `this`.
        level().addForUpdate([this, alive = std::weak_ptr(life_)] {
            if (!alive.expired()) showArrows();
        });
    }

    const int index;

private:
    std::size_t at() const { return static_cast<std::size_t>(index); }
    double farEnd() const { return (block_.length - 1) * pitch; }
    bool shownArrow(bool forward) const { return wish() == (forward ? 1 : -1); }

    /// Where it would go if the finger was lifted now: -1 back, 1 forward, 0 nowhere.
    int wish() const {
        if (!parent() || !shown()) return 0;
        const Point mouse = level().mouse;
        // A drag counts along the block's axis only, and from more than 30 pixels: 31 to the right
        // give 1, while 30 still go to the tap test below.
        if (pressedAt_) {
            const double way = block_.upright ? mouse.y - pressedAt_->y : mouse.x - pressedAt_->x;
            if (std::abs(way) > leastDrag) return way > 0 ? 1 : -1;
        }
        // Each end is a square of 40 pixels around the middle of its cell. With three cells the
        // far one is at x 116, so 96 to 136 mean forward and -20 to 20 back. It works without a
        // press too, which lets the arrows follow a hovering mouse.
        const Point own = fromRoot(mouse);
        if (std::abs(own.y) > endSize / 2) return 0;
        return std::abs(own.x) <= endSize / 2 ? -1 : std::abs(own.x - farEnd()) <= endSize / 2 ? 1 : 0;
    }
    void release() {
        // Read before the reset, since wish() measures the drag from `pressedAt_`.
        const int way = pressedAt_ ? wish() : 0;
        pressedAt_.reset();
        if (way) level().owner.play(puzzle_.slide(this, way > 0));
    }
    void showArrows() {
        for (const bool forward : {false, true}) {
            const bool shows = shownArrow(forward);
            // Stores the new state and compares it with the old one, so a tween starts only on a
            // change and not on each update.
            if (shows == std::exchange(shows_[forward], shows)) continue;
            startTween(arrows_[forward], arrowTime, {.alpha = shows ? 1 : 0});
        }
    }

    BlockPuzzle& puzzle_;
    const SlidingBlocks::Block block_;
    stage::Image* arrows_[2];  ///< back, forward
    bool shows_[2] = {};
    std::optional<Point> pressedAt_;
    std::shared_ptr<bool> life_ = std::make_shared<bool>();
};

BlockPuzzle::BlockPuzzle(stage::Container* layer)
    : PopUp(layer, {.place = shownAt, .from = {.shift = button - shownAt, .scale = hiddenScale}, .time = openTime}),
      board_(add(make<stage::Container>())) {
    board_->setPosition(-halfPanel, -halfPanel);
    board_->add(picture("bg"));
    layerBlocks_ = board_->add(make<stage::Container>());
    for (const double x : ledX) {
        const Led led{board_->add(picture("led_red")), board_->add(picture("led_green"))};
        led.red->setPosition(x, ledY);
        led.green->setPosition(x, ledY);
        led.green->alpha = 0;
        leds_.push_back(led);
    }
    layOut();
}

void BlockPuzzle::layOut() {
    // The board comes first, because each new Piece copies its block from it.
    blocks_ = SlidingBlocks(stage_);
    layerBlocks_->removeAll();
    for (int i = 0; i < static_cast<int>(blocks_.blocks().size()); ++i) layerBlocks_->add(make<Piece>(*this, i));
}

Story BlockPuzzle::slide(Piece* piece, bool forward) {
    // The order matters: move() changes the board at once, so it mustn't be asked while another
    // slide is still running.
    if (busy_ || !blocks_.move(piece->index, forward)) co_return;
    busy_ = true;
    const Point to = placeOf(blocks_.blocks()[static_cast<std::size_t>(piece->index)]);
    co_await tweened(piece, slideTime, {.x = to.x, .y = to.y});
    // The piece may be gone after this, as nextStage() lays out new ones.
    if (blocks_.solved()) co_await nextStage();
    // Stays true after the last stage, so that the solved blocks can't be moved any more.
    busy_ = stage_ == SlidingBlocks::stages;
}

Story BlockPuzzle::nextStage() {
    const Led& led = leds_[static_cast<std::size_t>(stage_)];
    co_await tweened(led.red, fadeTime, {.alpha = 0});
    co_await tweened(led.green, ledTime, {.alpha = 1});
    if (++stage_ < SlidingBlocks::stages) {
        co_await tweened(layerBlocks_, fadeTime, {.alpha = 0});
        layOut();
        co_await tweened(layerBlocks_, fadeTime, {.alpha = 1});
        co_return;
    }
    setShown(false);
    co_await stage::seconds(restTime);
    signals.dispatchSignal("complete");
}
