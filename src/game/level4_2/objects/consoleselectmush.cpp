/*
 * Shows the mushrooms side by side and reports the one tapped through the callback it was given.
 * Whether a cell can be tapped is settled anew each time the panel is about to show, from what the
 * hero carries then.
 */
#include "game/level4_2/objects/consoleselectmush.h"

#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

static constexpr stage::Point besideConveyor{1742, 2396};
static constexpr double comesScale = 0.5;
static constexpr double cellDistance = 160, mushroomScale = 0.4;
static constexpr std::uint32_t bright = 0xFFFFFF, dark = 0x595959;

ConsoleSelectMush::ConsoleSelectMush(Location& factory, std::function<void(Mushroom)> chosen)
    : SmallPanel(factory.layer("level_minigames"), {.place = besideConveyor, .from = {.scale = comesScale}}),
      chosen_(std::move(chosen)) {
    // std::exchange hands out the old x and moves on by 160, so three mushrooms stand at -160, 0
    // and 160.
    for (double x = -cellDistance; const Mushroom mushroom : mushrooms)
        addCell(mushroom, std::exchange(x, x + cellDistance));
}

void ConsoleSelectMush::addCell(Mushroom mushroom, double x) {
    auto* cell = add(make<stage::Container>());
    cell->x = x;
    auto* ground = cell->add(getImage("choose_mh_bg", "texture_atlas"));
    auto* picture = cell->add(getImage("factory_console/" + itemOf(mushroom), "texture_atlas"));
    for (auto* image : {ground, picture}) image->centrePivot();
    picture->setScale(mushroomScale);
    picture->name = "choose_" + itemOf(mushroom);
    setTouchEvents(picture, {.click = [this, cell, mushroom] { choose(cell, mushroom); }})->setCursorMouseOver("hand");
    signals.addStateListener("state", "to_show", [=] {
        // The same test decides both touch and colour, so a dark picture can't be tapped.
        picture->touchable = carries(mushroom);
        ground->color = picture->color = picture->touchable ? bright : dark;
    });
}

void ConsoleSelectMush::choose(stage::Container* cell, Mushroom mushroom) {
    // A tap while the hero is busy is dropped and leaves the panel open.
    if (!level().heroFree()) return;
    dip(cell);
    setShown(false);
    chosen_(mushroom);
}
