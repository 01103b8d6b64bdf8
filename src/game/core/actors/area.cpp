/*
 * Lets the player tap rectangles of a scene and marks them with icons. A rectangle is an invisible
 * quad with a touch object; its press or click reaches click(), which refreshes the enabled state,
 * then calls the listeners and resumes the stories waiting in tapped(), or hands the touch to the
 * floors if the area is closed. The icons are picked by the cursor's name and share one container,
 * so that enabling and disabling fades them together. Both halves read enable_ and cursor_, so
 * changes go through setEnable() and setCursor(), which keep the icons in step.
 */
#include "game/core/actors/area.h"

#include "game/core/actors/movearea.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"
#include "stage/stage.h"

static constexpr double fadeTime = 0.5;
static constexpr double iconAlpha = 0.85;
static constexpr double iconRaise = 0.35;   // of the rectangle's height
static constexpr double fingerMargin = 25;  // on each side
static constexpr double fingerMarginOnPress = 12.5;

/// A rectangle that also takes fingers that miss it by a little, where they don't hit another one.
class Area::Quad : public stage::Quad {
public:
    Quad(double width, double height, double margin) : stage::Quad(width, height), margin_(margin) {}

    stage::DisplayObject* hitTest(stage::Point own) override {
        if (!takesTouchAt(own)) return nullptr;
        if (ownBounds().contains(own)) return this;
        // The margin counts on touch screens only. With a margin of 25 a quad 40 wide takes
        // fingers over a width of 90, unless the touch manager reports that the point is taken
        // already.
        if (margin_ == 0 || !stage::Stage::current().touchScreen) return nullptr;
        const stage::Rect bounds = ownBounds();
        const stage::Rect wide{bounds.x - margin_, bounds.y - margin_, bounds.width + 2 * margin_,
                               bounds.height + 2 * margin_};
        return wide.contains(own) && !level().touchManager->takes(toRoot(own)) ? this : nullptr;
    }

private:
    const double margin_;
};

// A null key means no marker. The tests run from special to general, so any cursor not named here
// gets the common icon. "treeMarker2" gives the key "gaf_tree_marker2" and a raise of 0.35 + 0.7 =
// 1.05, which puts the icon 105 above the centre of a rectangle 100 high.
ActiveArea::Marker ActiveArea::marker() const {
    const auto is = [this](std::string_view kind) { return cursor_.starts_with(kind); };
    if (!showActiveIndication_ || cursor_ == "none" || cursor_ == "default" || cursor_ == "exit_minigame" ||
        is("walk") || is("swim"))
        return {};
    if (is("transfer")) return {"gaf_active_area_transfer"};
    if (cursor_ == "exit") return {"gaf_active_area_exit"};
    if (!is("treeMarker")) return {"gaf_active_area", "", iconRaise};
    const std::string number = cursor_.substr(std::string_view("treeMarker").size());
    return {"gaf_tree_marker", number, iconRaise + (number == "2" ? 0.7 : number == "3" ? 0.4 : 0)};
}

void ActiveArea::addActiveArea(double height, double x, double y) {
    if (!activeAreaIndication_) {
        activeAreaIndication_ = add(make<stage::Container>());
        activeAreaIndication_->touchable = false;
    }
    // Visibility and alpha are set together, without a fade. Under a cursor that has no marker the
    // container starts at alpha 0, and only fadeActiveArea() raises it later.
    const bool shown = enable_ && marker().key;
    activeAreaIndication_->visible = shown;
    activeAreaIndication_->alpha = shown ? 1 : 0;
    addActiveAreaIcon(height, x, y);
}

void ActiveArea::addActiveAreaIcon(double height, double x, double y) {
    const Marker m = marker();
    // Once a place is fixed, the first icon is the only one, however many rectangles ask for
    // theirs.
    if (!m.key || (markerPlace_ && !icons_.empty())) return;
    stage::Clip* icon = activeAreaIndication_->add(getGafMovieClip(m.key + m.number));
    icon->alpha = iconAlpha;
    icon->centrePivot();
    icon->setPosition(markerPlace_.value_or(stage::Point{x, y - height * m.raise}));
    icon->play();
    icons_.push_back(icon);
}

bool ActiveArea::resetActiveArea() {
    for (stage::Clip* icon : icons_) level().owner.release(icon);
    icons_.clear();
    if (!activeAreaIndication_ || !marker().key) return false;
    // Alpha is left alone here, so icons that are new after an unmarked cursor stay unseen until
    // the next fade in.
    activeAreaIndication_->visible = enable_;
    return true;
}

void ActiveArea::fadeActiveArea() {
    if (!activeAreaIndication_) return;
    const bool shown = enable_ && marker().key;
    if (shown) activeAreaIndication_->visible = true;
    // A container that was never shown needs no fade out. After a fade out it stays visible at
    // alpha 0, so a later call can start from there.
    if (activeAreaIndication_->visible) {
        tween_.stop();
        tween_ = startTween(activeAreaIndication_, fadeTime, {.alpha = shown ? 1 : 0, .style = ease::inOut});
    }
    for (stage::Clip* icon : icons_) enable_ ? icon->play() : icon->stop();
}

void ActiveArea::showIcons(bool shown) {
    for (stage::Clip* icon : icons_) icon->visible = shown;
}

void ActiveArea::keepOneMarker() {
    // Takes the place of the first icon, unless markAt() or an earlier call has fixed one. Without
    // icons there is nothing to fix.
    if (!markerPlace_ && !icons_.empty()) markerPlace_ = icons_.front()->position();
}

void ActiveArea::unmark() {
    // The flag makes marker() return no key, so the fade goes to 0 and later rebuilds add no
    // icons.
    showActiveIndication_ = false;
    fadeActiveArea();
}

Area::Area(stage::Container* layer, double x, double y, bool showActiveIndication)
    : ActiveArea(showActiveIndication), actsOnPress(level().areasActOnPress()) {
    layer->add(this);
    setPosition(x, y);
    // The call goes through the virtual update(), so a subclass's override runs each frame.
    level().addForUpdate([this] { update(); });
}

Area* Area::createRectArea(stage::Container* layer, double width, double height, double x, double y,
                           const std::string& cursor, OnClick onClick, bool showActiveIndication) {
    auto* area = make<Area>(layer, x, y, showActiveIndication);
    // The rectangle comes first, while the cursor is still "default" and has no marker;
    // setCursor() then adds the icon and passes the cursor on to the touch object.
    area->addAreaRect(width, height, 0, 0);
    area->setCursor(cursor);
    if (onClick) area->addOnClickListener(std::move(onClick));
    return area;
}

void Area::addAreaRect(double width, double height, double x, double y, const std::string& name) {
    addActiveArea(height, x, y);
    // The margin is fixed here, so isFloor and actsOnPress must be set before the rectangle is
    // added to have a say in it.
    auto* quad = add(make<Quad>(width, height, isFloor ? 0 : actsOnPress ? fingerMarginOnPress : fingerMargin));
    quad->centrePivot();
    quad->setPosition(x, y);
    quad->alpha = 0;
    auto* touch = make<TouchableObject>(quad);
    touch->yields = isFloor;
    touch->setCursorMouseOver(cursor_);
    // Asked at each touch, so a later change of actsOnPress or of the level's floors takes effect
    // at once. Both signals are listened to, and the one that doesn't fit the present mode is
    // ignored.
    const auto onPress = [this] { return isFloor ? level().floorsActOnPress() : actsOnPress; };
    for (const bool press : {true, false})
        touch->signals.addSignalListener(press ? "mouse_down" : "mouse_click",
                                         [this, quad, press, onPress](const stage::Touch& t) {
                                             if (press == onPress()) click(quad, t);
                                         });
    touch->signals.addSignalListener("mouse_up", [this, onPress](const stage::Touch& t) {
        // For areas that act on release. In press mode click() hands a closed press to the floors
        // itself.
        if (!enable_ && !onPress() && !t.brokenOff) level().allFloors->closedUnder(*this, t);
    });
    for (const std::string event : {"mouse_over", "mouse_out"})
        touch->signals.addSignalListener(event, [this, quad, event] {
            if (enable_) signals.dispatchSignal(event, AbstractAction{this, "area_" + event, quad});
        });
    areas_.push_back({name, quad, touch});
}

void Area::addPart(const stage::Rect& part) {
    keepOneMarker();
    // Turns the layer's coordinates into the area's: with the area at (300, 200), a part centred
    // on (350, 260) gets its rectangle at (50, 60).
    const stage::Point middle = part.centre() - position();
    addAreaRect(part.width, part.height, middle.x, middle.y);
}

void Area::removeAreaRect(const std::string& name) {
    const auto rect = std::find_if(areas_.begin(), areas_.end(), [&](const Rect& r) { return r.name == name; });
    // Rectangles without a name can't be removed, since the empty name is refused. Of several with
    // the same name the first goes.
    if (name.empty() || rect == areas_.end()) return;
    rect->touch->destroy();
    level().owner.release(rect->quad);
    areas_.erase(rect);
    rebuildMarkers();
}

void Area::rebuildMarkers() {
    // The old icons are gone even when this returns, as resetActiveArea() drops them before it
    // looks for a new marker.
    if (!resetActiveArea()) return;
    for (const Rect& rect : areas_) addActiveAreaIcon(rect.quad->height(), rect.quad->x, rect.quad->y);
}

void Area::markAt(stage::Point place) {
    markerPlace_ = place;
    rebuildMarkers();
}

void Area::setCursor(const std::string& name) {
    if (name == cursor_) return;
    // Must be set before the rebuild, which reads it through marker().
    cursor_ = name;
    rebuildMarkers();
    for (const Rect& rect : areas_) rect.touch->setCursorMouseOver(name);
}

stage::Point Area::nearestPoint(stage::Point onStage) const {
    const stage::Point wanted = fromRoot(onStage);
    stage::Point nearest{anywhere, anywhere};
    for (const Rect& rect : areas_) {
        // Clamping gives the nearest point of one rectangle: if it spans x from 60 to 140, a
        // wanted x of 200 becomes 140. Finger margins don't count. An area without rectangles
        // yields the starting value.
        const double halfWidth = rect.quad->width() / 2, halfHeight = rect.quad->height() / 2;
        const stage::Point inside{std::clamp(wanted.x, rect.quad->x - halfWidth, rect.quad->x + halfWidth),
                                  std::clamp(wanted.y, rect.quad->y - halfHeight, rect.quad->y + halfHeight)};
        if (distance(inside, wanted) < distance(nearest, wanted)) nearest = inside;
    }
    return toRoot(nearest);
}

stage::Wait Area::tapped() {
    return stage::Wait(
        [this](stage::Owner&, stage::Resume resume) {
            // click() undoes this on the tap, and the second function does so when the wait is
            // given up.
            setEnable(true);
            waiting_.push_back(resume);
        },
        [this] { setEnable(false); });
}

void Area::tap() {
    // Needs at least one rectangle. click() still checks the enabled state, so a closed area
    // doesn't call its listeners.
    click(areas_.front().quad, {});
}

bool Area::tapAt(stage::Point onStage) {
    // Named with its class, so that a subclass's own work for the frame isn't done an extra time.
    Area::update();
    auto* root = level().root;
    // The test starts at the root, so whatever lies on top is hit first and the search below then
    // fails.
    auto* hit = enable_ ? root->hitTest(root->fromRoot(onStage)) : nullptr;
    const auto rect = std::ranges::find(areas_, hit, &Rect::quad);
    if (!hit || rect == areas_.end()) return false;
    stage::Touch touch;
    touch.at = onStage;
    click(rect->quad, touch);
    return true;
}

bool Area::covers(stage::Point onStage) const {
    // Looks at the bare rectangles: finger margins, the enabled state and things lying on top play
    // no part.
    return std::ranges::any_of(
        areas_, [=](const Rect& rect) { return rect.quad->ownBounds().contains(rect.quad->fromRoot(onStage)); });
}

void Area::setEnable(bool enable) {
    // update() may call this each frame; without the early return the fade would start over each
    // time.
    if (enable == enable_) return;
    touchable = enable_ = enable;
    fadeActiveArea();
}

void Area::update() {
    if (checkEnable_) setEnable(checkEnable_());
    // The pointer shows the same doorway there.
    if (cursor_ == "exit")
        showIcons(stage::Stage::current().touchScreen ||
                  std::ranges::none_of(areas_, [](const Rect& rect) { return rect.touch->isMouseOver(); }));
}

void Area::click(stage::Quad* quad, const stage::Touch& touch) {
    Area::update();  // another finger may have changed the answer in this very tick
    if (!enable_) return level().allFloors->closedUnder(*this, touch);
    const AbstractAction action{this, "area_click", quad, touch};
    // Listeners may add others while they run. The size is read anew each round, and appending to
    // a deque leaves the running one where it is.
    for (std::size_t i = 0; i < onClickListeners_.size(); ++i) onClickListeners_[i](action);
    if (waiting_.empty()) return;
    // The area closes and the list is emptied before anyone resumes, so a story that calls
    // tapped() again opens the area anew and waits for the next tap, not this one.
    setEnable(false);
    for (const stage::Resume& resume : std::exchange(waiting_, {})) resume();
}
