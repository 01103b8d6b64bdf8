/*
 * Shows nine lights as a panel and lets the player switch them. A tap changes the pattern at once
 * and then fades the light to match; the tap that completes the pattern closes the panel and
 * reports it.
 */
#include "game/level7/objects/minigameflyrobots.h"

#include "engine/util.h"
#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

static constexpr stage::Point shownAt{850, 260};
static constexpr double pitch = 75, cellSize = 70;
static constexpr double fadeTime = 0.6;

MinigameFlyRobots::MinigameFlyRobots(stage::Container* layer)
    : SmallPanel(layer, {.place = shownAt, .from = {.scale = 0.8}, .coming = "showing", .going = "hiding"}) {
    add(getImage("mini_bg", "texture_atlas"))->centrePivot();
    for (int cell = 0; cell < FlyRobotLights::count; ++cell) addCell(cell);
    level().addForUpdate([this] {
        // The panel closes by itself as soon as the hero is busy with something else.
        if (is("show") && !level().heroFree()) setShown(false);
    });
}

void MinigameFlyRobots::addCell(int cell) {
    // Cells run down the columns: cell 5 is in column 1, row 2, so it lies at (0, 75).
    const stage::Point at{(cell / 3 - 1) * pitch, (cell % 3 - 1) * pitch};
    auto* light = put(this, getImage("mini_cell", "texture_atlas"), at);
    light->alpha = 0;
    auto* area = addTouchArea(this, cellSize, cellSize,
                              {.click =
                                   [=, this] {
                                       // In the middle of a fade the alpha matches neither state,
                                       // so a light takes no tap until its fade is over.
                                       const bool settled = light->alpha == lights_.isLit(cell);
                                       if (settled && !isComplete()) level().owner.play(tap(cell, light));
                                   }})
                     ->target();
    area->setPosition(at);
    area->name = "light_" + std::to_string(cell);
}

stage::Story MinigameFlyRobots::tap(int cell, stage::Image* light) {
    lights_.tap(cell);
    // Remembered before the fade: another light can complete the pattern meanwhile, and then just
    // that tap may report it.
    const bool complete = isComplete();
    co_await tweened(light, fadeTime, {.alpha = static_cast<double>(lights_.isLit(cell)), .style = ease::out});
    if (!complete) co_return;
    setShown(false);
    co_await stage::until([this] { return is("hide"); });
    signals.dispatchSignal("complete");
}
