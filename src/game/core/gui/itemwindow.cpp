/*
 * Sets up a CloseUp in the middle of the screen that names its ways "go_show" and "go_hide", and
 * plays a sound on each of them.
 */
#include "game/core/gui/itemwindow.h"

#include "engine/assets.h"
#include "game/core/level.h"

#include <cmath>

static constexpr double contentMargin = 25;  // to the circle around it, which keeps the window open
static constexpr PopUpAway small{.shift = {}, .scale = 0.8};

ItemWindow::ItemWindow(stage::Container* layer, stage::DisplayObject* content)
    : CloseUp({.place = {stage::designWidth / 2, stage::designHeight / 2},
               .from = small,
               .to = PopUpAway{.shift = {}, .scale = small.scale, .style = ease::in},
               .time = 0.4,
               .shade = 0.4,
               .coming = "go_show",
               .going = "go_hide"},
              layer) {
    // Half the diagonal plus the margin: content of 60 x 80 gives 50 + 25 = 75.
    const double radius = std::hypot(content->width() / 2, content->height() / 2) + contentMargin;
    // Invisible through alpha, not through `visible`, and the only part added here that stays
    // touchable; the picture and its circle let touches pass.
    add(make<stage::Shape>(stage::Shape::circle(radius)))->alpha = 0;
    auto* circle = add(level().assetsManager.getSysImage("icon_bg_full"));
    circle->centrePivot();
    circle->touchable = false;
    add(content)->touchable = false;
    signals.addStateListener("state", "go_show", [] { playSound("sys_inv_item_open"); });
    signals.addStateListener("state", "go_hide", [] { playSound("sys_inv_item_close"); });
}
