/*
 * Builds the icons of the carried items and moves them through their row. An item's constructor
 * makes its icon and window inside the level's inventory, so that inventory must exist first, and
 * ends by registering the item there, which calls back into onAdd. From then on the item goes
 * through "add", "normal", "remove" and "none", and a tap counts only in "normal". The order of
 * the vector is the order in the row, and n_ is an item's index in it; after a removal the rest
 * are renumbered once the old icon has faded.
 */
#include "game/core/gui/inventory.h"

#include "engine/assets.h"
#include "game/core/gui/itemwindow.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <algorithm>
#include <cmath>
#include <utility>

static constexpr stage::Point rowEnd{stage::designWidth, 1020};
static constexpr double iconSize = 80;
static constexpr double iconGap = 20;
static constexpr double fullSize = 380;
static constexpr double pictureMargin = 5;  // between the picture's corners and the circle around it
static constexpr double slideSpeed = 200;
static constexpr double fadeShift = 80;  // icons come and go from below
static constexpr double fadeScale = 0.8;
static constexpr double fadeTime = 0.5;
static constexpr double backgroundTime = 0.4;
// As long as an ItemWindow takes to close (0.4 seconds), so that a retry comes when the closing
// window is about done.
static constexpr double windowRetryTime = 400;  // milliseconds

// Seen from rowEnd, like the places in the row, so its height on the screen is 1020 - 500 = 520.
static constexpr stage::Point newItemPlace{-960, -500};
static constexpr double newItemTime = 0.4;
static constexpr double newItemRest = 1;
static constexpr double newItemSoundDelay = 0.15;
static constexpr double flightTime = 0.7;

// Counts from the right end of the row to the icon's middle: n = 0 gives x = -60, n = 1 gives
// -160.
static stage::Point iconPosition(int n) {
    return {-(iconGap + iconSize / 2) - n * (iconGap + iconSize), 0};
}

// Fits the corners, not the sides, into a circle of diameter `size`. For size 80 the corners may
// reach 35 from the middle, so a picture of 60 x 80, whose radius is 50, gets the scale 0.7.
static double pictureScale(double size, double pictureRadius) {
    return (size / 2 - pictureMargin) / pictureRadius;
}

Inventory::Inventory(stage::Container* layer)
    : layerIcons_(add(make<stage::Container>())), layerWindows_(add(make<stage::Container>())) {
    layer->add(this);
    layerIcons_->setPosition(rowEnd);
}

ClassicItem* Inventory::getItem(const std::string& key) const {
    const auto item = std::find_if(items_.begin(), items_.end(), [&](const auto* item) { return item->key == key; });
    return item == items_.end() ? nullptr : *item;
}

// The size before the push is the new item's index. An item that is still fading out has left the
// vector already and isn't counted.
void Inventory::addItem(ClassicItem* item, std::string_view addType) {
    item->n_ = static_cast<int>(items_.size());
    items_.push_back(item);
    item->onAdd(addType);
}

// The item leaves the vector at once, so getItem no longer finds it, while the others close the
// gap only after its fade. The callback numbers whatever is left by then, so removals that overlap
// still end in a row without gaps.
void Inventory::removeItem(const std::string& key) {
    ClassicItem* item = getItem(key);
    if (!item) return;
    std::erase(items_, item);
    item->onRemove([this] {
        int n = 0;
        for (ClassicItem* other : items_) other->updateN(n++);
    });
}

ClassicItem* ClassicItem::create(const std::string& key, const ClassicItemData& data) {
    return make<ClassicItem>(key, data);
}

// The icon is made through inventory_, so inventory_ must stay declared before icon_ in the class.
ClassicItem::ClassicItem(std::string itemKey, const ClassicItemData& data)
    : key(std::move(itemKey)),
      inventory_(*level().inventory),
      icon_(inventory_.layerIcons_->add(make<stage::Container>())) {
    icon_->name = "item_" + key;
    const std::string picture = "inventory_items/" + (data.iconImageName.empty() ? key : data.iconImageName);
    const auto centred = [](const std::string& name) {
        auto* image = level().assetsManager.getSysImage(name);
        image->centrePivot();
        return image;
    };
    bgNormal_ = icon_->add(centred("icon_bg"));
    bgActive_ = icon_->add(centred("icon_bg_active"));
    bgFull_ = icon_->add(centred("icon_bg_full"));
    bgActive_->alpha = bgFull_->alpha = 0;
    image_ = icon_->add(centred(picture));
    // At least 1, because pictureScale divides by it.
    pictureRadius_ = std::max(1.0, std::hypot(image_->width(), image_->height()) / 2);
    image_->setScale(pictureScale(iconSize, pictureRadius_));
    // Done before the touch area is added, so that the loop switches off only the pictures and
    // presses go to the area.
    for (stage::DisplayObject* part : icon_->children()) part->touchable = false;
    addTouchArea(icon_, iconSize, iconSize, {.down = [this] { onIconClick(); }});

    // With content of its own the window has no large picture: largeImage_ stays null and
    // setPicture skips it.
    stage::DisplayObject* content = data.windowContent;
    if (!content) {
        content = largeImage_ = centred(picture);
        content->setScale(pictureScale(fullSize, pictureRadius_));
    }
    window_ = make<ItemWindow>(inventory_.layerWindows_, content);
    window_->name = "window_" + key;
    const auto showActive = [this](double active) {
        startTween(bgActive_, backgroundTime, {.alpha = active});
        startTween(bgNormal_, backgroundTime, {.alpha = 1 - active});
    };
    // The background follows the window's way, not the tap, so it also fades back when the window
    // closes by itself or through onRemove.
    window_->signals.addStateListener("state", "go_show", [showActive] { showActive(1); });
    window_->signals.addStateListener("state", "go_hide", [showActive] { showActive(0); });

    // Must come last: onAdd sets the state at once and starts tweens on the parts made above.
    inventory_.addItem(this, data.addType);
}

// Swaps only the texture. Scale and pictureRadius_ stay those of the first picture, which is why
// the new one must have the same size.
void ClassicItem::setPicture(const std::string& name) {
    for (stage::Image* picture : {image_, largeImage_})
        if (picture) picture->setRegion(level().assetsManager.getSysTexture("inventory_items/" + name));
}

void ClassicItem::setState(const std::string& state) {
    icon_->touchable = state == "normal";
    signals.setState("state", state);
}

void ClassicItem::onAdd(std::string_view addType) {
    setState("add");
    if (addType != "start_item") return showNew();
    const stage::Point place = iconPosition(n_);
    icon_->setPosition(place.x, place.y + fadeShift);
    icon_->setScale(fadeScale);
    icon_->alpha = 0;
    iconTween_ =
        startTween(icon_, fadeTime, {.y = place.y, .scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::outBack},
                   [this] { rest(); });
}

/// Shows the item in the middle of the screen for a moment.
void ClassicItem::showNew() {
    // The normal background is hidden here, and flyToPlace fades it in again. The picture and the
    // full background grow from 30% of their final scales.
    icon_->setPosition(newItemPlace);
    bgNormal_->alpha = 0;
    for (const auto& [part, scale] : {std::pair(image_, pictureScale(fullSize, pictureRadius_)), {bgFull_, 1.0}}) {
        part->setScale(0.3 * scale);
        startTween(part, newItemTime, {.scaleX = scale, .scaleY = scale, .alpha = 1, .style = ease::outBack});
    }
    playSound("sys_inv_item_add", newItemSoundDelay);
    // An empty tween used as a timer: 0.4 + 1 = 1.4 seconds until the flight. It is kept in
    // iconTween_ so that onRemove can stop it.
    iconTween_ = startTween(icon_, newItemTime + newItemRest, {}, [this] { flyToPlace(); });
}

// Reads n_ only now, so a place that changed during the show is already taken into account. The
// normal background waits 0.14 seconds and fades for 0.56, and so is complete just as the flight
// of 0.7 ends.
void ClassicItem::flyToPlace() {
    const stage::Point place = iconPosition(n_);
    const double scale = pictureScale(iconSize, pictureRadius_);
    startTween(image_, flightTime, {.scaleX = scale, .scaleY = scale, .style = ease::out});
    startTween(bgFull_, 0.3, {.scaleX = 0.8, .scaleY = 0.8, .alpha = 0, .style = ease::out});
    startTween(bgNormal_, 0.8 * flightTime, {.alpha = 1, .delay = 0.2 * flightTime, .style = ease::out});
    iconTween_ = startTween(icon_, flightTime, {.x = place.x, .y = place.y, .style = ease::out}, [this] { rest(); });
}

void ClassicItem::rest() {
    setState("normal");
    slideToPlace();  // it may have changed on the way
}

// Stores the number in any state but slides only from "normal". An icon that is still arriving is
// left alone, and rest() takes it to the new place later.
void ClassicItem::updateN(int n) {
    if (std::exchange(n_, n) != n && signals.getState("state") == "normal") slideToPlace();
}

// The time follows from the distance, so the speed is the same for any gap: one place is 100 units
// and takes 0.5 seconds.
void ClassicItem::slideToPlace() {
    const stage::Point place = iconPosition(n_);
    iconTween_.stop();
    iconTween_ = startTween(icon_, distance(icon_->position(), place) / slideSpeed,
                            {.x = place.x, .y = place.y, .style = ease::out});
}

// An arrival still under way is stopped, since it would end in rest() and set the state back to
// "normal". The inventory's callback runs last, when the icon is out of its layer.
void ClassicItem::onRemove(std::function<void()> then) {
    setState("remove");
    window_->setShown(false);
    iconTween_.stop();
    startTween(icon_, fadeTime,
               {.y = icon_->y + fadeShift, .scaleX = fadeScale, .scaleY = fadeScale, .alpha = 0, .style = ease::out},
               [this, then = std::move(then)] {
                   setState("none");
                   icon_->removeFromParent();
                   then();
               });
}

/// Opens the window, as soon as no other is open.
void ClassicItem::onIconClick() {
    // The state is checked although the icon can't be touched outside "normal", because the timer
    // below also calls this, and the item may have been removed meanwhile.
    if (signals.getState("state") != "normal" || !window_->is("hide")) return;
    for (const auto* child : inventory_.layerWindows_->children()) {
        const auto* other = dynamic_cast<const ItemWindow*>(child);
        if (!other || other->is("hide")) continue;
        // A window that is just closing delays this one, and the retry goes through all the checks
        // again. If another window is open or opening, the tap is dropped.
        if (other->is("go_hide")) level().setTimer([this] { onIconClick(); }, windowRetryTime);
        return;
    }
    window_->setShown(true);
}
