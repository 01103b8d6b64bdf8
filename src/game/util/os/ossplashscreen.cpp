/*
 * Covers a screen with a dark rectangle that can carry a running clock. At each update it's shown
 * or hidden as away() answers, while the clock counts on its own once added.
 */
#include "game/util/os/ossplashscreen.h"

#include "game/core/actors/movearea.h"
#include "game/core/level.h"

#include <array>

static constexpr double darkness = 0.85, clockScale = 0.7;
static constexpr stage::Point digitPivot{275, 200};
static constexpr double digitPlaces[] = {-104, -44, 44, 104};
static constexpr int secondsAtStart = 40, day = 24 * 60 * 60;

OSSplashScreen::OSSplashScreen(stage::Container* layer, stage::Point at, double width, double height)
    : PopUp(layer, {.place = at, .from = {.shift = {}}, .time = 0.8, .coming = "showing", .going = "hiding"}) {
    auto* black = add(make<stage::Quad>(width, height, 0));
    black->centrePivot();
    black->alpha = darkness;
    level().allFloors->addGround(black);
    signals.addStateChangeListener("state",
                                   [this](const std::string&, const std::string&) { touchable = !is("hide"); });
    level().addForUpdate([this] {
        // While a required hero is busy nothing is called, so the cover stays as it was.
        if (enabled && away && (!onlyWhileHeroFree || level().heroFree())) setShown(away());
    });
}

static stage::Story run(std::array<stage::Clip*, 4> digits, int time) {
    // After 86399 comes 0, so 23:59 is followed by 00:00.
    for (;; time = (time + 1) % day) {
        const int hours = time / 3600, minutes = time / 60 % 60;
        const int shown[] = {hours / 10, hours % 10, minutes / 10, minutes % 10};
        // The digit 0 is at frame 10, the others at their own number: 09:05 stops at 10, 9, 10 and
        // 5.
        for (int i = 0; i < 4; ++i) digits[i]->stopAt(shown[i] ? shown[i] : 10);
        co_await stage::seconds(1);
    }
}

void OSSplashScreen::addClock(int hours, int minutes) {
    auto* clock = add(make<stage::Container>());
    clock->setScale(clockScale);
    clock->touchable = false;
    const auto addPart = [clock](const char* key, double x) {
        auto* part = clock->add(getGafMovieClip(key));
        part->setPivot(digitPivot.x, digitPivot.y);
        part->x = x;
        return part;
    };
    std::array<stage::Clip*, 4> digits;
    for (int i = 0; i < 4; ++i) digits[i] = addPart("gaf_clock_numbers", digitPlaces[i]);
    addPart("gaf_clock_dots", 0)->play();
    // Starts at second 41, so the minute first changes after 19 seconds.
    level().owner.play(run(digits, hours * 3600 + minutes * 60 + secondsAtStart + 1));
}
