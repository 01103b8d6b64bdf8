/*
 * Keeps folders in a grid and lets a finger open or move them. The desktop owns the list of
 * shortcuts and the selection, and answers which shortcut holds a cell; each shortcut handles its
 * own touches and asks the desktop. A press selects, moving makes the shortcut jump from cell to
 * cell, and the release may open it, drop it or both. Between drags a shortcut's cell_ and over_
 * are equal; during one, cell_ still holds the place it came from.
 */
#include "game/util/os/osdesktop.h"

#include "game/core/managers/touchmanager.h"
#include "game/core/words.h"
#include "game/util/os/osdirectory.h"
#include "game/util/os/tobrinos.h"

#include <algorithm>

static constexpr int columns = 7, rows = 5;
static constexpr double cellWidth = 86, cellHeight = 70;
static constexpr double screenWidth = 602, screenHeight = 384;
// The cells' middles run from x = -257 to -257 + 6 * 86 = 259, so the grid is centred on the
// screen's middle at 1.
static constexpr stage::Point screenMiddle{1, -19}, firstCell{-257, -160};
static constexpr double clickTolerance = 22;
static constexpr double overScale = 0.6, popTime = 0.3, returnTime = 0.2;

// Counted from the middle of the first cell, where the layer of shortcuts has its origin: column
// 2, row 1 gives 172, 70.
static stage::Point placeOf(OSCell cell) {
    return {cell.column * cellWidth, cell.row * cellHeight};
}

static bool inGrid(OSCell cell) {
    return cell.column >= 0 && cell.column < columns && cell.row >= 0 && cell.row < rows;
}

OSDesktop::OSDesktop(TobrinOS& os)
    : OSPane(screenWidth, screenHeight, os.config.shade), os_(os), layerShortcuts_(make<stage::Container>()) {
    dim->setPosition(screenMiddle);
    content->add(layerShortcuts_);
    layerShortcuts_->setPosition(firstCell);
    layerShortcuts_->visible = false;
}

void OSDesktop::on() {
    layerShortcuts_->visible = true;
    for (auto* shortcut : shortcuts_) {
        // Each starts from nothing, so the same growth is seen again after off().
        shortcut->alpha = 0;
        shortcut->setScale(0);
        shortcut->change(popTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::outBack});
    }
}

stage::Wait OSDesktop::off() {
    for (auto* shortcut : shortcuts_)
        shortcut->change(popTime, {.scaleX = 0, .scaleY = 0, .alpha = 0, .style = ease::inBack});
    // As long as the shrinking takes, so whoever waits for it goes on when the shortcuts are gone.
    return stage::seconds(popTime);
}

OSShortcut* OSDesktop::addShortcut(OSDirectory* directory, OSCell cell) {
    return shortcuts_.emplace_back(layerShortcuts_->add(make<OSShortcut>(*this, directory, cell)));
}

void OSDesktop::removeShortcut(OSShortcut* shortcut) {
    // Done first, so that selected_ doesn't keep pointing to a shortcut that has left the desktop.
    if (selected_ == shortcut) selectShortcut(nullptr);
    if (std::erase(shortcuts_, shortcut)) shortcut->removeFromParent();
}

OSShortcut* OSDesktop::shortcutAt(OSCell cell, const OSShortcut* otherThan) const {
    // Compares cell_, not over_, so a dragged shortcut still holds its old place. It passes itself
    // as otherThan so as not to find itself there.
    const auto found = std::ranges::find_if(
        shortcuts_, [=](const OSShortcut* other) { return other != otherThan && other->cell_ == cell; });
    return found == shortcuts_.end() ? nullptr : *found;
}

bool OSDesktop::isFieldCellFree(OSCell cell) const {
    return inGrid(cell) && !shortcutAt(cell);
}

std::optional<OSCell> OSDesktop::findFreeCell() const {
    // Goes down each column before the next: with the upper two cells of column 0 taken, the
    // answer is column 0, row 2. It's empty when all 35 are taken.
    for (int column = 0; column < columns; ++column)
        for (int row = 0; row < rows; ++row)
            if (isFieldCellFree({column, row})) return OSCell{column, row};
    return {};
}

void OSDesktop::selectShortcut(OSShortcut* shortcut) {
    if (selected_) selected_->selectBg_->visible = false;
    selected_ = shortcut;
    if (selected_) selected_->selectBg_->visible = true;
}

void OSDesktop::open(const OSShortcut& shortcut) {
    // Another finger may have opened a folder or restarted the computer meanwhile.
    if (touchable && os_.touchable) shortcut.directory_->open();
}

OSShortcut::OSShortcut(OSDesktop& desktop, OSDirectory* directory, OSCell cell)
    : desktop_(desktop), directory_(directory), cell_(cell), over_(cell) {
    name = directory->name;
    setPosition(placeOf(cell));
    selectBg_ = add(desktop.os_.getAssetImage("selected_folder"));
    selectBg_->centrePivot();
    selectBg_->visible = selectBg_->touchable = false;
    auto* icon = add(desktop.os_.getAssetImage(directory->iconKey));
    icon->centrePivot();
    make<TouchableObject>(icon)->setCursorMouseOver("hand");
    onTouch([this](const stage::Touch& touch) { takeTouch(touch); });
}

void OSShortcut::change(double seconds, const stage::TweenParams& to, std::function<void()> then) {
    tween_.stop();  // it may be the longer one
    tween_ = startTween(this, seconds, to, std::move(then));
}

void OSShortcut::takeTouch(const stage::Touch& touch) {
    using stage::TouchPhase;
    // Measured in the parent, because the shortcut itself moves during the drag.
    const stage::Point at = parent()->fromRoot(touch.at);
    if (touch.phase == TouchPhase::began && !finger_) {
        finger_ = touch.id;
        pressed_ = at;
        dragged_ = false;
        desktop_.selectShortcut(this);
    }
    // Without a press finger_ is empty and equals no id, so stray moves and a second finger end
    // here.
    if (touch.id != finger_) return;
    if (touch.phase == TouchPhase::moved) {
        dragged_ = true;
        follow(at);
    } else if (touch.phase == TouchPhase::ended) {
        finger_.reset();
        // A drag that ends less than 22 from the press still counts as a click. The folder then
        // opens, and drop() runs as well to settle the shortcut.
        const bool click = !dragged_ || distance(at, pressed_) < clickTolerance;
        if (click && !touch.brokenOff) desktop_.open(*this);
        if (dragged_) drop();
    }
}

void OSShortcut::follow(stage::Point pointer) {
    parent()->add(this);
    // Half a cell is added because a place is a cell's middle: x = 40 gives 83 / 86, column 0, and
    // x = 50 gives 93 / 86, column 1.
    const OSCell cell{static_cast<int>((pointer.x + cellWidth / 2) / cellWidth),
                      static_cast<int>((pointer.y + cellHeight / 2) / cellHeight)};
    // Outside the grid the shortcut stays at the last cell it was over, so a drop there uses that
    // one.
    if (!inGrid(cell) || cell == over_) return;
    over_ = cell;
    setPosition(placeOf(cell));
    const double look = desktop_.shortcutAt(cell, this) ? overScale : 1;
    change(popTime, {.scaleX = look, .scaleY = look, .alpha = look});
}

void OSShortcut::drop() {
    playSound("os_folder_drag_end");
    const OSShortcut* below = desktop_.shortcutAt(over_, this);
    // follow() has already put it in the new cell, so only the scale and alpha are left to
    // animate.
    if (!below && over_ != cell_) {
        cell_ = over_;
        change(0.1, {.scaleX = 0.8, .scaleY = 0.8, .alpha = 1}, [this] { change(0.1, {.scaleX = 1, .scaleY = 1}); });
        return;
    }
    if (below && below->directory_->name == "recycle") desktop_.os_.showError();
    // Taken or unchanged: it goes home. over_ must go back too, or the next drag would take the
    // refused cell for the one it's seen in.
    over_ = cell_;
    const stage::Point home = placeOf(cell_);
    change(returnTime, {.x = home.x, .y = home.y, .scaleX = 1, .scaleY = 1, .alpha = 1});
}
