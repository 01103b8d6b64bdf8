/*
 * Takes the terminal's screen through its stages by fading three pictures laid over one another:
 * the two gates, the call to the hero and the OK. Power fades in the gates, which idle until
 * lightGate() is asked for each. The call that lights the last one swaps the gates for the call
 * picture, sets waits and starts the keyboard's loop. After the hero has knocked, showOk() swaps
 * the call for the OK.
 */
#include "game/level2/objects/terminal.h"

#include "engine/util.h"
#include "game/core/level.h"

using stage::Story;

static constexpr double reach = 150;
static constexpr double gateX = 20;
static constexpr stage::Point callPivot{275, 200};
static constexpr int gateIdleEnd = 60, gateLit = 139;  // frames
static constexpr int keyboardOut = 40, keyboardIn = 55;
static constexpr double fadeTime = 0.6, okTime = 0.4, lastGatePause = 0.8;

Terminal::Terminal(stage::Container* layer, stage::Point place, stage::Clip* keyboard)
    : place_(place), keyboard_(keyboard) {
    auto* screen = layer->add(make<stage::Container>());
    screen->setPosition(place);
    screen->touchable = false;
    lights_ = screen->add(make<stage::Container>());
    for (Gate& gate : gates_) {
        gate.clip = lights_->add(getGafMovieClip("gaf_terminal_indicator"));
        gate.clip->centrePivot();
        // The first element of gates_ goes to the left at -20, the other to the right at 20.
        gate.clip->x = &gate == gates_ ? -gateX : gateX;
        level().owner.play(idle(gate));
    }
    call_ = screen->add(make<stage::Container>());
    auto* picture = call_->add(getGafMovieClip("gaf_terminal_cutscene"));
    picture->setPivot(callPivot.x, callPivot.y);
    picture->play();
    ok_ = screen->add(getImage("terminal_ok", "texture_atlas"));
    ok_->centrePivot();
    lights_->alpha = call_->alpha = ok_->alpha = 0;
}

// Holds the gate by reference, so the loop sees when lightGate() sets wanted. It looks only
// between rounds of frames 1 to 60.
Story Terminal::idle(const Gate& gate) {
    while (!gate.wanted) co_await played(gate.clip, 1, gateIdleEnd);
}

void Terminal::powerOn() {
    startTween(lights_, fadeTime, {.alpha = 1, .style = ease::out});
}

Story Terminal::lightGate(std::size_t number) {
    Gate& gate = gates_[number];
    // Set before the lighting frames are played, so that idle() starts no new round and pulls the
    // clip back.
    gate.wanted = true;
    co_await played(gate.clip, gateIdleEnd + 1, gateLit);
    gate.lit = true;
    // Whichever gate is lit first ends here. If gate 1 comes first, the later call for gate 0
    // finds both lit and goes on, so the steps below run once as long as each gate is lit once.
    if (!gates_[0].lit || !gates_[1].lit) co_return;

    co_await stage::seconds(lastGatePause);
    co_await tweened(lights_, fadeTime, {.alpha = 0, .style = ease::out});
    waits = true;
    level().owner.play(serveKeyboard());
    startTween(call_, fadeTime, {.alpha = 1, .style = ease::out});
}

bool Terminal::heroIsNear() const {
    return level().heroDistance(place_) <= reach;
}

// Runs without an end, also after the OK. The hero's distance is looked at only between the clips,
// so if he just passes by, the keyboard still slides out fully before it goes back.
Story Terminal::serveKeyboard() {
    while (true) {
        co_await stage::until([this] { return heroIsNear(); });
        keyboard_->visible = true;
        playSceneSound("keyboard_on");
        co_await played(keyboard_, 1, keyboardOut);
        co_await stage::until([this] { return !heroIsNear(); });
        playSceneSound("keyboard_off");
        co_await played(keyboard_, keyboardOut + 1, keyboardIn);
        keyboard_->visible = false;
    }
}

Story Terminal::showOk() {
    co_await tweened(call_, okTime, {.alpha = 0, .style = ease::out});
    co_await tweened(ok_, okTime, {.alpha = 1, .style = ease::out});
}
