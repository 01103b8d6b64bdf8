#pragma once

#include "stage/clip.h"

#include <map>
#include <string>

/// What a tap will do, shown at the pointer: the system's arrow ("default"), its hand ("hand", "secret" and all names
/// that begin with "treeMarker") or a clip ("walk_left", "walk_right", "exit", "exit_left", "exit_minigame",
/// "transfer", "transfer_right", "transfer_left", "transfer_up", "transfer_down", "swim_left", "swim_right"). Fingers
/// need no clips.
class Cursor : public stage::Container {
public:
    Cursor();

    /// Makes the clips; the level's files are in.
    void init();
    void addCursorSwim();
    void addCursorMc(const std::string& name, stage::Clip* clip);

    void setCursor(const std::string& name);
    const std::string& cursorName() const { return name_; }
    void hide();
    void show();
    /// Back to the arrow, after something else has used the pointer.
    void reset();

private:
    std::map<std::string, stage::Clip*> clips_;
    stage::Clip* current_ = nullptr;
    std::string name_;
    bool hidden_ = false;
};
