/*
 * Turns a cursor name into either the system's pointer or one of several clips, of which at most
 * one is visible. Clips are registered stopped and hidden; setCursor then finds the name in a
 * table, and places, mirrors, turns and starts the clip. Hiding only suspends the display: names
 * set meanwhile are remembered and applied by show. A touch screen hides the whole container,
 * whatever the state of the clips.
 */
#include "game/core/managers/cursor.h"

#include "game/core/level.h"
#include "stage/stage.h"

#include <algorithm>
#include <numbers>

using stage::Stage;

static constexpr double quarter = std::numbers::pi / 2;

// One cursor name's use of a clip. Several names share a clip, so every row states its mirroring
// and rotation in full, and nothing is left over from the name before.
struct Look {
    const char* name;
    const char* clip;
    double mirrorX, mirrorY;  ///< 1 or -1
    double rotation;
    enum { still, start, goOn } playhead;
};
static constexpr Look looks[] = {
    {"walk_right", "walk", 1, 1, 0, Look::goOn},
    {"walk_left", "walk", -1, 1, 0, Look::goOn},
    {"exit", "exit", 1, 1, 0, Look::still},
    {"exit_left", "exit", -1, -1, 0, Look::still},
    {"exit_minigame", "exit_minigame", 1, 1, 0, Look::still},
    {"transfer", "transfer", 1, 1, 0, Look::start},
    {"transfer_right", "transfer", 1, 1, 0, Look::start},
    {"transfer_left", "transfer", 1, 1, 2 * quarter, Look::start},
    {"transfer_up", "transfer", 1, 1, -quarter, Look::start},
    {"transfer_down", "transfer", 1, 1, quarter, Look::start},
    {"swim_right", "swim", 1, 1, 0, Look::goOn},
    {"swim_left", "swim", -1, 1, 0, Look::goOn},
};

Cursor::Cursor() {
    touchable = false;
    auto& stage = Stage::current();
    visible = !stage.touchScreen;
    stage.onTouchScreen.add(level().owner, [this](bool fingers) { visible = !fingers; });
}

void Cursor::init() {
    const std::tuple<const char*, const char*, double> centred[] = {
        {"walk", "gaf_cursor_walk", 0.7}, {"exit", "gaf_cursor_exit", 0.8}, {"transfer", "gaf_cursor_transfer", 0.8}};
    for (const auto& [name, key, scale] : centred) {
        auto* clip = getGafMovieClip(key);
        clip->centrePivot();
        clip->setScale(scale);
        addCursorMc(name, clip);
    }
    auto* leave = getGafMovieClip("gaf_cursor_exit_minigame");
    leave->setScale(0.6);
    leave->setPivot(58, 60);
    addCursorMc("exit_minigame", leave);
    // The name is still empty here, so this isn't skipped as a repeat and the system's pointer is
    // set up.
    setCursor("default");
}

void Cursor::addCursorSwim() {
    auto* clip = getGafMovieClip("gaf_swim_cursor");
    clip->setPivot(75, 76);
    addCursorMc("swim", clip);
}

// The name must be one from the clip column of the table for setCursor to find it.
void Cursor::addCursorMc(const std::string& name, stage::Clip* clip) {
    clip->stop();
    clip->visible = false;
    clips_[name] = add(clip);
}

void Cursor::setCursor(const std::string& name) {
    if (name == name_) return;
    name_ = name;
    // The name is already stored, and show applies it later.
    if (hidden_) return;
    setPosition(level().mouse);
    // Read before the current clip changes, so that walking goes on in step when it turns from
    // right to left.
    const int frame = current_ ? current_->currentFrame() : 0;
    if (current_) current_->visible = false;

    auto& stage = Stage::current();
    const bool hand = name == "hand" || name == "secret" || name.starts_with("treeMarker");
    stage.pointerVisible = hand || name == "default";
    stage.pointerShape = hand ? Stage::PointerShape::hand : Stage::PointerShape::arrow;
    if (stage.pointerVisible) return;

    const auto* look = std::find_if(std::begin(looks), std::end(looks), [&](const Look& l) { return name == l.name; });
    const auto clip = look == std::end(looks) ? clips_.end() : clips_.find(look->clip);
    if (clip != clips_.end()) {
        current_ = clip->second;
        // The absolute value drops the mirroring of the last use: a scale of 0.7 becomes -0.7 for
        // "walk_left" and 0.7 again for "walk_right".
        current_->setScale(look->mirrorX * std::abs(current_->scaleX), look->mirrorY * std::abs(current_->scaleY));
        current_->rotation = look->rotation;
        if (look->playhead == Look::start) current_->playFrom(1);
        // Frame 30 carried into a clip of 20 frames starts at 20. With no clip before, the clip
        // goes on from its own frame.
        if (look->playhead == Look::goOn)
            current_->playFrom(frame ? std::min(frame, current_->totalFrames()) : current_->currentFrame());
    }
    if (current_) current_->visible = true;
}

void Cursor::hide() {
    // Calls don't add up: one show ends any number of hides.
    if (std::exchange(hidden_, true)) return;
    Stage::current().pointerVisible = false;
    if (current_) current_->visible = false;
}

void Cursor::show() {
    if (!std::exchange(hidden_, false)) return;
    // The stored name is swapped for "none" first, or setCursor would take it for a repeat and do
    // nothing.
    setCursor(std::exchange(name_, "none"));
}

void Cursor::reset() {
    // While hidden, "default" is only noted, and show then applies it in full even if it was the
    // name already. A cursor that was hidden before is shown afterwards.
    hide();
    setCursor("default");
    show();
}
