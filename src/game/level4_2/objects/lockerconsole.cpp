/*
 * Lets one endless story, serve(), show and hide the pop-up: askFor() just sets `wanted_`, and the
 * story follows when it can. Taps on a wheel are gathered and worked off by turn(), which calls
 * `turned_` once the wheel rests; the listener can then read locker() and password(). The locker's
 * number stays readable after hiding, until another one is shown.
 */
#include "game/level4_2/objects/lockerconsole.h"

#include "engine/util.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <algorithm>

static constexpr stage::Point aboveWall{0, -400}, numberPlace{85, -60}, lightsPlace{-390, -135};
static constexpr double fadeTime = 0.3;
static constexpr double wheelsX[] = {-88, -29, 29, 88}, wheelsY = 5, wheelSize = 50;
static constexpr double turnTime = 0.15, turnedScale = 0.7;
static constexpr int lockers = 9, symbols = 4;
// An index from 0, so the wheels start at the fourth picture and password() begins as "3333"; one
// tap leads on to 0.
static constexpr std::size_t firstSymbol = 3;

static stage::Image* addPicture(stage::Container* to, const std::string& key) {
    auto* picture = to->add(getImage(key, "texture_atlas"));
    picture->centrePivot();
    return picture;
}

LockerConsole::LockerConsole(stage::Container* layer, std::function<void()> turned)
    : PopUp(layer, {.place = aboveWall, .from = {.shift = {}}, .time = fadeTime}), turned_(std::move(turned)) {
    auto* lights = add(getGafMovieClip("gaf_locker_shape_anim"));
    lights->setPosition(lightsPlace);
    lights->touchable = false;
    lights->play();
    addPicture(this, "locker_display_big");
    for (int n = 1; n <= lockers; ++n) {
        numbers_.push_back(addPicture(this, "level_1/lokers/lockers_numbers/lock_00" + std::to_string(n)));
        numbers_.back()->setPosition(numberPlace);
    }
    for (std::size_t n = 0; n < wheels_.size(); ++n) addWheel(n);
    level().owner.play(serve());
}

void LockerConsole::addWheel(std::size_t n) {
    auto* slot = add(make<stage::Container>());
    slot->setPosition(wheelsX[n], wheelsY);
    Wheel& wheel = wheels_[n];
    for (int symbol = 1; symbol <= symbols; ++symbol)
        wheel.symbols.push_back(addPicture(slot, "level_1/lokers/lockers_symbol" + std::to_string(symbol)));
    // The reference stays good, as `wheels_` is an array inside the console and its elements don't
    // move.
    const auto press = [this, &wheel] {
        if (wheel.taps.add()) level().owner.play(turn(wheel));
    };
    addTouchArea(slot, wheelSize, wheelSize, {.click = press})->target()->name = "code_wheel_" + std::to_string(n + 1);
}

stage::Story LockerConsole::turn(Wheel& wheel) {
    // Taps made during a turn come out together here: two of them lead from 3 to (3 + 2) % 4 = 1
    // in one change of pictures.
    while (const int steps = wheel.taps.take()) {
        playSceneSound("bg3_locker_click");
        co_await tweened(wheel.symbols[wheel.symbol], turnTime,
                         {.scaleX = turnedScale, .scaleY = turnedScale, .alpha = 0});
        wheel.symbol = (wheel.symbol + static_cast<std::size_t>(steps)) % wheel.symbols.size();
        auto* next = wheel.symbols[wheel.symbol];
        next->setScale(turnedScale);
        co_await tweened(next, turnTime, {.scaleX = 1, .scaleY = 1, .alpha = 1});
    }
    turned_();
}

std::string LockerConsole::password() const {
    std::string digits;
    for (const Wheel& wheel : wheels_) digits += std::to_string(wheel.symbol);
    return digits;
}

stage::Story LockerConsole::serve() {
    while (true) {
        // A wheel still turning would go on after reset() and fade in a second picture, so the
        // wheels have to rest first.
        co_await stage::until([this] { return wanted_ && std::ranges::none_of(wheels_, &Taps::moves, &Wheel::taps); });
        locker_ = wanted_;
        reset();
        co_await show();
        // Also true when another locker is wanted, say 6 after 4: the console hides and comes back
        // with the new number.
        co_await stage::until([this] { return wanted_ != locker_; });
        co_await hide();
    }
}

void LockerConsole::reset() {
    for (int n = 1; auto* number : numbers_) number->visible = n++ == locker_;
    for (Wheel& wheel : wheels_) {
        wheel.symbol = firstSymbol;
        for (auto* symbol : wheel.symbols) symbol->alpha = 0;
        wheel.symbols[firstSymbol]->setScale(1);
        wheel.symbols[firstSymbol]->alpha = 1;
    }
}
