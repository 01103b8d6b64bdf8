#pragma once

#include "stage/display.h"
#include "stage/story.h"

namespace menu {

/// A sheet of the pile. Its `name` is the one by which it's chosen.
class BaseSheet : public stage::Container {
public:
    /// `background` is its picture.
    BaseSheet(const char* sheetName, const char* background);

    virtual bool isChangeStateAvaiable() const { return !moving_; }
    bool isOnTop() const { return onTop_ && !moving_; }
    /// Shows the player's present progress, before the sheet is seen.
    virtual void activate() {}
    /// It has come to rest in front of the player.
    virtual void opened() {}

    void showAtOnce();
    /// Stays where it is while the one above it leaves.
    stage::Story comeUp();
    /// Flies off and goes to the bottom of the pile.
    stage::Story leaveTop();

    static double randomTilt();

private:
    bool onTop_ = false, moving_ = false;
};

}  // namespace menu
