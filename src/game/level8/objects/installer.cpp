/*
 * Leads through the installation as a small state machine. goTo() is the one place that changes
 * the step: it swaps the set of buttons and the page of the clip together. The buttons lead on
 * from three steps, while the installing step has none and moves on when its clip has played.
 */
#include "game/level8/objects/installer.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <algorithm>

static constexpr double windowWidth = 464, windowHeight = 310;
static constexpr stage::Point pagePivot{275, 200}, nextAt{173, 124};
static constexpr stage::Point ticks[] = {{-60, -72}, {-60, -35}, {-60, 2}, {-60, 38}};
// Indexed by step. The installing page runs from frame 3 to 204, and 205 is the page after it.
static constexpr int pageOf[] = {1, 2, 3, 205}, installed = 204;  // frames

// The order matters: the values index steps_ and pageOf, and a button goes to step + 1.
enum Step { welcome, adverts, installing, ready };

Installer::Installer(TobrinOS& itsOs)
    : OSBasicWindow(itsOs, windowWidth, windowHeight),
      pages_(layerContent->add(getGafMovieClip("gaf_comp_installation"))) {
    name = "installer";
    pages_->setPivot(pagePivot.x, pagePivot.y);
    for (auto*& step : steps_) {
        step = layerContent->add(make<stage::Container>());
        step->visible = false;
    }
    addNext(welcome, "os/installation/but_next");
    addNext(adverts, "os/installation/but_next");
    addNext(ready, "os/installation/but_finish");
    for (std::size_t box = 0; box < ticked_.size(); ++box) addTick(box);
    // With a window of 464 by 310 this is x = 232 - 20 = 212 and y = 20 - 155 = -135.
    addButton(layerContent, "window_button_close_1", {windowWidth / 2 - 20, 20 - windowHeight / 2}, [this] {
        playSound("os_click");
        leave();
    });
    goTo(welcome);
}

bool Installer::withAdverts() const {
    return std::ranges::count(ticked_, true) > 0;
}

// Neither changes the step nor hides the window; it only sets what isFinished() and withAdverts()
// answer.
void Installer::skip() {
    ticked_.fill(false);
    finished_ = true;
}

void Installer::addNext(int step, const char* picture) {
    auto* button = steps_[static_cast<std::size_t>(step)]->add(getImage(picture, "texture_atlas"));
    button->centrePivot();
    button->setPosition(nextAt);
    button->name = step == ready ? "install_finish" : "install_next";
    const auto press = [this, step] {
        playSound(step == ready ? "os_click" : "os_click_green");
        step == ready ? leave() : goTo(step + 1);
    };
    setTouchEvents(button, {.click = press})->setCursorMouseOver("hand");
}

void Installer::addTick(std::size_t box) {
    auto* tick = steps_[adverts]->add(getImage("os/installation/daw", "texture_atlas"));
    tick->centrePivot();
    tick->setPosition(ticks[box]);
    tick->name = "advert_" + std::to_string(box + 1);
    const auto press = [this, box, tick] {
        ticked_[box] = !ticked_[box];
        // Alpha rather than visible, so that an empty box can still be pressed and ticked again.
        tick->alpha = ticked_[box] ? 1 : 0;
        playSound("os_click_green");
    };
    setTouchEvents(tick, {.click = press})->setCursorMouseOver("hand");
}

void Installer::goTo(int step) {
    // The old step must be hidden before step_ is overwritten. The first call goes from 0 to 0,
    // which just shows the welcome step.
    steps_[static_cast<std::size_t>(step_)]->visible = false;
    step_ = step;
    steps_[static_cast<std::size_t>(step_)]->visible = true;
    pages_->stopAt(pageOf[step]);
    if (step == installing) level().owner.play(install());
}

stage::Story Installer::install() {
    co_await played(pages_, pageOf[installing], installed);
    goTo(ready);
}

void Installer::leave() {
    setShown(false);
    // Finished counts from when the window has hidden, not from the press. On the last step the
    // close button finishes as well, since only step_ is asked.
    if (step_ == ready) signals.addStateListener("state", "hide", [this] { finished_ = true; });
}
