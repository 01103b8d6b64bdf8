/*
 * Lets the player step through the floors next to the lift, on a console and a small copy that
 * show the same number. number_ is what is seen and floor_ is where the lift stands. A press
 * changes only number_, through flipTo, and calls chosen_ if a station has that number; the lift's
 * "station_name" then comes back through setStation, which sets both.
 */
#include "game/core/gui/liftconsole.h"

#include "game/core/actors/movearea.h"
#include "game/core/actors/simplelift.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <algorithm>

static constexpr double smallSize = 0.2;
static constexpr double buttonY = 85, arrowY = 110;
static constexpr double noFloorThere = 0.2;              // alpha of its arrow and button
static constexpr double pressTime = 0.1, pressed = 0.7;  // seconds, and a scale
static constexpr double wrongFloorTime = 500;            // milliseconds

// The base is built before the members, so `data` is still whole here and is moved only
// afterwards. The difference is the small copy's place seen from the console: 50 on the lift and
// 200 beside it give -150.
LiftConsole::LiftConsole(stage::Container* layer, SimpleLift& lift, LiftConsoleData data, std::function<void()> chosen)
    : WallPanel(layer, {}, data.onLift - data.besideLift, "lift_panel"),
      data_(std::move(data)),
      chosen_(std::move(chosen)),
      lift_(lift) {
    auto* small = lift.add(make<stage::Container>());
    small->setPosition(data_.onLift);
    small->setScale(smallSize);
    small->touchable = false;
    digits_ = {addFace(this), addFace(small)};
    for (const int step : {1, -1}) addButton(step);
    lift.signals.addStateChangeListener("station_name",
                                        [this](const std::string& name, const std::string&) { setStation(name); });
}

void LiftConsole::openBy(Area* panel, std::function<bool()> condition) {
    // Turns the place seen from the lift into one beside it in the same layer. It adds to the
    // position the panel has, so a second call would shift the panel again.
    panel->setPosition(lift_.position() + panel->position());
    const auto usable = [this, condition = std::move(condition)] { return !lift_.moving() && condition(); };
    // A click also needs a free hero, while allFloors gets only the lift's and the caller's
    // condition.
    panel->setCheckEnableFunction([usable] { return level().heroFree() && usable(); });
    panel->addOnClickListener([this](const AbstractAction& click) {
        level().allFloors->begin(click.area, click.touch.at, [this]() -> stage::Story {
            setShown(true);
            co_return;
        });
    });
    level().allFloors->addThing(panel, usable);
    lift_.addPart(panel);
}

stage::Image* LiftConsole::addPart(stage::Container* face, const char* key, double y) {
    auto* part = face->add(getImage(data_.pictures + key, "texture_atlas"));
    part->centrePivot();
    part->y = y;
    // The same pictures serve both halves: those below the middle are turned upside down.
    part->scaleY = y > 0 ? -1 : 1;
    return part;
}

stage::Clip* LiftConsole::addFace(stage::Container* face) {
    addPart(face, "bg", 0);
    // Side -1 is above the middle and leads one floor up, hence the step -side. Both faces add
    // their signs to ways_, so flipTo dims them together.
    for (const int side : {-1, 1}) {
        ways_.emplace_back(addPart(face, "button", side * buttonY), -side);
        auto* arrow = addPart(face, "arrow", side * arrowY);
        arrow->name = side < 0 ? "lift_up_arrow" : "lift_down_arrow";
        ways_.emplace_back(arrow, -side);
    }
    auto* digit = face->add(getGafMovieClip("gaf_lift_numbers"));
    digit->centrePivot();
    return digit;
}

void LiftConsole::addButton(int step) {
    auto* arrow = find(step > 0 ? "lift_up_arrow" : "lift_down_arrow");
    auto* button = add(make<stage::Container>());
    button->y = -step * buttonY;
    // The scale keeps the sign of the step, or the down arrow, which stands at -1, would turn over
    // while it shrinks.
    const auto pressArrow = [this, arrow, step] {
        startTween(arrow, pressTime, {.scaleX = pressed, .scaleY = step * pressed},
                   [arrow, step] { startTween(arrow, pressTime, {.scaleX = 1, .scaleY = static_cast<double>(step)}); });
        press(step);
    };
    addTouchArea(button, 100, 80, {.down = pressArrow})->target()->name = step > 0 ? "lift_up" : "lift_down";
}

void LiftConsole::press(int step) {
    playSceneSound("lift_panel_select");
    const int next = number_ + step;
    const auto there = [this](int floor) { return !stationOf(floor).empty(); };
    // The number may be at most one floor from the lift. With the lift at 2 and 3 on show, a press
    // up to 4 is refused, while one down to 2 passes and calls chosen_ again. While a wrong number
    // is on show, presses do nothing until the timer brings floor_ back.
    if (!there(number_) || std::abs(floor_ - next) > 1 || !(there(next) || data_.showsWrongFloors)) return;
    flipTo(next);
    if (there(next)) return chosen_();
    level().setTimer([this] { flipTo(floor_); }, wrongFloorTime);
}

void LiftConsole::flipTo(int number) {
    number_ = number;
    for (auto* digit : digits_) level().owner.play(flip(digit, number + 1));
    for (const auto& [sign, step] : ways_) sign->alpha = stationOf(number + step).empty() ? noFloorThere : 1;
}

// Station 0 has the number `lowest`: with lowest = -1, number 1 is station 2. An empty name means
// that there's no such floor, and the presses and the dimming rely on that.
std::string LiftConsole::stationOf(int number) const {
    const auto& stations = lift_.stations();
    const int floor = number - data_.lowest;
    return floor >= 0 && floor < std::ssize(stations) ? stations[static_cast<std::size_t>(floor)].name : "";
}

// A name that isn't among the stations counts as one above the top floor, where stationOf is empty
// and press does nothing. The console's place is worked out anew, because the lift has moved.
void LiftConsole::setStation(const std::string& name) {
    const auto& stations = lift_.stations();
    const auto here = std::ranges::find(stations, name, &LiftStation::name);
    floor_ = data_.lowest + static_cast<int>(here - stations.begin());
    place = lift_.position() + data_.besideLift;
    flipTo(floor_);
}
