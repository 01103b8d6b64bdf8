/*
 * Builds and runs the close-up puzzle in which three stoves must bring their flasks to the colours
 * of the solution together. Each update moves the temperatures on and compares the colours, and a
 * match starts the closing scene. The state signal steers it: "show" allows play, "cooling" keeps
 * the temperatures moving but suspends the comparison, and isSolved_ ends both for good. Hiding
 * the panel makes the stoves cold again.
 */
#include "game/level6/objects/minigamelab.h"

#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"
#include "game/level6/objects/stove.h"

#include <algorithm>

using stage::Point;
using stage::Story;

static constexpr Point shownAt{stage::designWidth / 2, 740}, panelPlace{0, -190};

struct Burner {
    const char* name;
    Point flask, stove;
};
static constexpr Burner burners[] = {{"stove_left", {-281, -309}, {-282, 14}},
                                     {"stove_center", {-8, -309}, {-6, 14}},
                                     {"stove_right", {253, -309}, {259, 14}}};
// Around a regulator, and up to the top of the flask over it.
static constexpr double touchWidth = 190, touchTop = -490, touchBottom = 60;

// The touch area is 150 wide round x 438, so it begins at 363, just right of the last stove's,
// which ends at 259 + 95 = 354.
static constexpr Point leverPlace{388, -43}, leverTouchPlace{438, -43};
static constexpr double leverFoot = 150, leverTouchWidth = 150, leverTouchHeight = 220;
static constexpr double leverUp = 45 * Util::TO_RADIANS, leverDown = 135 * Util::TO_RADIANS;
static constexpr double pullTime = 0.4, returnTime = 1;

// As on the display that shows the solution.
static constexpr Point tickShift{88, -38};
static constexpr double tickTime = 0.4, tickFrom = 0.4;
static constexpr double solvedStays = 1.5;

MinigameLab::MinigameLab()
    : CloseUp({.place = shownAt, .from = {.scale = 0.8}, .showSound = "minigame_open", .hideSound = "minigame_close"}) {
    name = "minigame_lab";
    std::array<FlaskResult*, 3> flasks{};
    for (std::size_t i = 0; i < flasks.size(); ++i) {
        flasks[i] = add(make<FlaskResult>(static_cast<int>(i) + 1));
        flasks[i]->setPosition(burners[i].flask);
        flasks[i]->touchable = false;
    }
    lever_ = add(getImage("mini_game/thumbler", "texture_atlas"));
    lever_->setPivot(lever_->width() / 2, leverFoot);
    lever_->setPosition(leverPlace);
    lever_->rotation = leverUp;
    lever_->touchable = false;
    auto* panel = add(getImage("mini_game/mini_game_bg", "texture_atlas"));
    panel->centrePivot();
    panel->setPosition(panelPlace);

    for (std::size_t i = 0; i < stoves_.size(); ++i) {
        const Burner& burner = burners[i];
        auto* stove = stoves_[i] = add(make<Stove>(static_cast<int>(i) + 1, flasks[i]));
        stove->setPosition(burner.stove);
        auto* touch = addTouchArea(this, touchWidth, touchBottom - touchTop, {.down = [this, stove] {
                                       if (!isSolved_) stove->toggle();
                                   }});
        touch->target()->name = burner.name;
        // The area runs from -490 to 60, so it's 550 high and its centre is at -215.
        touch->target()->setPosition(burner.stove.x, (touchTop + touchBottom) / 2);
    }

    for (std::size_t i = 0; i < ticks_.size(); ++i) {
        ticks_[i] = put(this, getImage("big_display/ok", "texture_atlas"), burners[i].flask + tickShift);
        ticks_[i]->visible = ticks_[i]->touchable = false;
    }

    // Who pulls the lever too early doesn't tap beside the panel.
    auto* aroundLever = add(make<stage::Quad>(leverTouchWidth, leverTouchHeight));
    aroundLever->centrePivot();
    aroundLever->setPosition(leverTouchPlace);
    aroundLever->alpha = 0;
    // touchable is as old as the last update(), so the tap tests the state itself again before it
    // starts a cooling.
    leverTouch_ = addTouchArea(this, leverTouchWidth, leverTouchHeight, {.down = [this] {
                                   if (is("show") && isWarm()) level().owner.play(cool());
                               }});
    leverTouch_->target()->name = "lever";
    leverTouch_->target()->setPosition(leverTouchPlace);

    // Each visit starts with cold stoves. isSolved_ isn't touched, so a solved puzzle stays
    // solved.
    signals.addStateListener("state", "hide", [this] {
        for (Stove* stove : stoves_) stove->reset();
    });
    level().addForUpdate([this] { update(); });
}

bool MinigameLab::isWarm() const {
    return std::ranges::any_of(stoves_, &Stove::isWarm);
}

void MinigameLab::update() {
    leverTouch_->target()->touchable = is("show") && isWarm() && !isSolved_;
    // Cooling needs the updates too: Stove::cool() waits for a temperature that they bring down.
    if (isSolved_ || !(is("show") || is("cooling"))) return;
    for (Stove* stove : stoves_) stove->update();
    // In temperatures the solution is 40 to below 60 on the left, 100 or more in the centre and 60
    // to below 80 on the right. So the centre stove can stay on, while the others have to be
    // switched to keep within their bands.
    if (is("show") && std::ranges::equal(stoves_, solution, {}, &Stove::color)) level().owner.play(complete());
}

Story MinigameLab::cool() {
    signals.setState("state", "cooling");
    playSceneSound("minigame_stove_freeze");
    // The lever and the warm stoves run side by side, and the state returns to "show" when the
    // slowest of them has ended.
    std::vector<Story> all;
    all.push_back(swingLever());
    for (Stove* stove : stoves_)
        if (stove->isWarm()) all.push_back(stove->cool());
    co_await stage::allOf(std::move(all));
    signals.setState("state", "show");
}

Story MinigameLab::swingLever() {
    co_await tweened(lever_, pullTime, {.rotation = leverDown, .style = ease::out});
    co_await tweened(lever_, returnTime, {.rotation = leverUp, .style = ease::inOut});
}

Story MinigameLab::complete() {
    // Set first, since update() tests it: otherwise the colours would match again in the next
    // frame and start a second ending.
    isSolved_ = true;
    signals.setState("state", "complete");
    for (auto* tick : ticks_) {
        tick->visible = true;
        tick->setScale(tickFrom);
        startTween(tick, tickTime, {.scaleX = 1, .scaleY = 1, .style = ease::out});
    }
    co_await stage::seconds(solvedStays);
    signals.setState("state", "show");
    setShown(false);
}
