/*
 * Draws the consoles that roll a capsule column and keeps their buttons in step with it. A press
 * goes to the column's roll(), and the column's "rolled" signal leads to showWays(), which takes
 * away a button whose way has ended. The hero's console begins without buttons: pressed() waits
 * for the player, open() darkens it and starts watchHero(), heroIsAwake() cuts that short, and
 * showButtons() brings the buttons in.
 */
#include "game/level1/console.h"

#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"
#include "game/level1/capsulemodule.h"

static constexpr double lightTime = 0.3;
static constexpr double buttonsX = -80, upY = -40, downY = 30;
static constexpr double pressSize = 150;
static constexpr stage::Point pressMarker{0, -52};
static constexpr stage::Rect heroInCapsule{-187, 60, 224, 240};  // around its middle, as far as the console
static constexpr int indicatorPressed = 40, displayEnd = 1060;

static stage::Clip* lighted(const char* key) {
    auto* clip = getGafMovieClip(key);
    clip->play();
    return clip;
}

static void fadeTo(std::initializer_list<stage::DisplayObject*> objects, double alpha) {
    for (auto* object : objects) startTween(object, lightTime, {.alpha = alpha});
}

Console::Console(stage::Container* layer, stage::Point at, CapsuleModule& column, std::string number,
                 stage::DisplayObject* indicator)
    : PopUp(layer, {.place = at,
                    .from = {.shift = {}, .style = ease::linear},
                    .showSound = "tablo_" + number + "_on",
                    .hideSound = "tablo_" + number + "_off",
                    .coming = "go_show",
                    .going = "go_hide"}),
      column_(column),
      number_(std::move(number)) {
    put(this, getImage("console", "texture_atlas"));
    arcs_ = put(this, lighted("gaf_console_effect_1"), {-75, -78});
    sparks_ = put(this, lighted("gaf_console_effect_2"), {65, -40});
    for (const double x : {-15, 0, 15}) put(this, getImage("console_bottom_led", "texture_atlas"), {x, 110});
    buttons_ = add(make<stage::Container>());
    up_ = addButton(upY, 1);
    down_ = addButton(downY, -1);
    // One picture serves both buttons. Its pivot is in the middle, so turning it over leaves it in
    // place.
    down_->scaleY = -1;
    put(this, indicator);
    // Before the first roll nothing has to be taken away: the column starts at position 3, between
    // its ends, so both ways are open.
    column_.signals.addSignalListener("rolled", [this] { showWays(); });
}

stage::Image* Console::addButton(double y, int step) {
    auto* button = buttons_->add(getImage("console_button", "texture_atlas"));
    button->centrePivot();
    button->setPosition(buttonsX, y);
    button->name = (step > 0 ? "up_" : "down_") + number_;
    const auto press = [this, step] {
        // A column that's locked or at its end refuses the step, and then the button makes no
        // sound.
        if (column_.roll(step)) playSceneSound("kab_" + number_ + "_button");
    };
    setTouchEvents(button, {.down = press})->setCursorMouseOver("hand");
    return button;
}

void Console::showWays() {
    const struct {
        stage::Image* button;
        bool open;
    } ways[] = {{up_, column_.position() < CapsuleModule::highest},
                {down_, column_.position() > CapsuleModule::lowest}};
    for (const auto& [button, open] : ways) {
        // Set on the single button, while setActive() switches the container of both, so neither
        // undoes the other.
        button->touchable = open;
        fadeTo({button}, open ? 1 : 0);
    }
}

void Console::calm() {
    fadeTo({arcs_}, 0);
}

HeroConsole::HeroConsole(stage::Container* layer, stage::Point at, CapsuleModule& column, std::string number,
                         stage::Clip* indicator)
    : Console(layer, at, column, std::move(number), indicator),
      indicator_(indicator),
      display_(put(this, getGafMovieClip("gaf_tobrin_capsule_display"), {6, -6})),
      area_(Area::createRectArea(this, pressSize, pressSize, 0, 0, "hand")) {
    area_->name = "open_capsule";
    area_->markAt(pressMarker);
    // A second rectangle of the same area, over the hero, so a tap on him ends the same wait in
    // pressed().
    area_->addAreaRect(heroInCapsule.width, heroInCapsule.height, heroInCapsule.x, heroInCapsule.y);
    area_->setEnable(false);
    indicator_->loop = false;
    buttons_->visible = display_->visible = false;
    for (auto* part : {arcs_, sparks_, indicator_}) part->alpha = 0;
}

stage::Wait HeroConsole::pressed() {
    light(1);
    return area_->tapped();
}

stage::Story HeroConsole::open() {
    playSceneSound("hero_capsule_btn");
    indicator_->playFrom(1);
    co_await frame(indicator_, indicatorPressed);
    light(0);
    co_await stage::seconds(lightTime);
    // Handed to the level's owner and not awaited, so open() ends while the display still runs.
    level().owner.play(watchHero());
}

stage::Story HeroConsole::watchHero() {
    display_->visible = true;
    display_->playFrom(1);
    co_await frame(display_, displayEnd);
    display_->visible = false;
    light(1);
}

// Jumps to the very frame that watchHero() waits for, so it hides the display and lights the
// console again without playing the frames between.
void HeroConsole::heroIsAwake() {
    display_->playFrom(displayEnd);
}

void HeroConsole::showButtons() {
    buttons_->visible = true;
    // The constructor hid the container but left its alpha alone, so the fade needs its start set
    // here.
    buttons_->alpha = 0;
    fadeTo({buttons_}, 1);
}

void HeroConsole::light(double alpha) {
    fadeTo({arcs_, sparks_, indicator_}, alpha);
}
