#pragma once

#include "game/util/os/oswindow.h"
#include "stage/owner.h"
#include "stage/touch.h"

#include <optional>
#include <vector>

class OSDirectory;
class OSShortcut;

/// A place for a folder, counted from the upper left.
struct OSCell {
    int column = 0, row = 0;
    friend bool operator==(OSCell, OSCell) = default;
};

/// Where the folders lie. A tap opens one; it can be dragged to a free place, though not into the folder "recycle".
class OSDesktop : public OSPane {
public:
    explicit OSDesktop(TobrinOS& os);

    void on();
    stage::Wait off();

    OSShortcut* addShortcut(OSDirectory* directory, OSCell cell);
    void removeShortcut(OSShortcut* shortcut);
    bool isFieldCellFree(OSCell cell) const;
    std::optional<OSCell> findFreeCell() const;
    /// Null: none.
    void selectShortcut(OSShortcut* shortcut);

private:
    friend OSShortcut;
    OSShortcut* shortcutAt(OSCell cell, const OSShortcut* otherThan = nullptr) const;
    void open(const OSShortcut& shortcut);

    TobrinOS& os_;
    stage::Container* layerShortcuts_;
    std::vector<OSShortcut*> shortcuts_;
    OSShortcut* selected_ = nullptr;
};

/// A folder on the desktop. Its origin is its middle.
class OSShortcut : public stage::Container {
public:
    /// Made by the desktop's addShortcut.
    OSShortcut(OSDesktop& desktop, OSDirectory* directory, OSCell cell);

    OSCell cell() const { return cell_; }

private:
    friend OSDesktop;
    void takeTouch(const stage::Touch& touch);
    /// Jumps from place to place under the pointer, and shrinks over another folder.
    void follow(stage::Point pointer);
    void drop();
    /// Instead of the change that's under way.
    void change(double seconds, const stage::TweenParams& to, std::function<void()> then = nullptr);

    OSDesktop& desktop_;
    OSDirectory* const directory_;
    stage::Image* selectBg_;
    OSCell cell_;
    OSCell over_;  ///< where it's seen during a drag
    std::optional<int> finger_;
    stage::Point pressed_;
    bool dragged_ = false;
    stage::TweenRef tween_;
};
