/*
 * Turns a stroke over nine dots into an order for the crane. Touches of one finger gather dot
 * numbers in stroke_; when the finger lifts, endStroke() wipes the drawing and hands the numbers
 * to order(), which unlocks the console, passes an order on, keeps it in next_ or refuses it.
 * Until the unlocking stroke is drawn, no order reaches the crane. A frame update feeds both
 * screens with the crane's energy and gives the kept order as soon as the crane is ready.
 */
#include "game/level4_1/objects/minigamemagnet.h"

#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/gui/parts.h"
#include "game/core/level.h"
#include "game/level4_1/objects/magnetcrane.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

using stage::Point;

static constexpr Point shownAt{1160, 190}, inBooth{820, 535};
static constexpr double shownScale = 1.4, awayScale = 0.3, showTime = 0.5;
static constexpr double besideWidth = 4220, besideHeight = 3380;
static constexpr double boothScaleX = 0.257, boothScaleY = 0.408, boothSkew = 0.83;

static constexpr double reach = 30;  // of a dot, on the stage
static constexpr double strokeTime = 0.4, ringFar = 1.4, lineWidth = 2;

static constexpr double batteryX = 136, awakeX = -140;
static constexpr int lockOpen = 40;  // frame
static constexpr double unlockTime = 0.4;
static constexpr double lowestUnit = 62, unitPitch = 20, unitTime = 0.2, unitDelay = 0.15;

static stage::Image* picture(const std::string& name) {
    return getImage("booth/" + name, "texture_atlas");
}

EnergyBattery::EnergyBattery() : lit_(static_cast<int>(units_.size())) {
    put(this, picture("minigame/energy_battery"));
    for (double unitY = lowestUnit; auto*& unit : units_) {
        unit = put(this, picture("minigame/energy_unit"), {0, unitY});
        unitY -= unitPitch;
    }
}

void EnergyBattery::setEnergy(double energy) {
    // Seven units stand for 100: an energy of 25 gives 1.75 and so 2 lit units, 50 gives 3.5 and
    // so 4. This runs every frame; while the count is unchanged neither loop does anything, so
    // fades under way aren't started anew.
    const int lit = static_cast<int>(std::lround(energy * static_cast<double>(units_.size()) / 100));
    const auto fade = [this](int unit, double alpha, int before) {
        startTween(units_[static_cast<std::size_t>(unit)], unitTime, {.alpha = alpha, .delay = before * unitDelay});
    };
    for (int unit = lit_; unit < lit; ++unit) fade(unit, 1, unit - lit_);
    // The charge drains from the top: going from 7 lit units to 2 fades units 6, 5, 4, 3 and 2,
    // which start after 0, 0.15, 0.3, 0.45 and 0.6 seconds.
    for (int unit = lit_ - 1; unit >= lit; --unit) fade(unit, 0, lit_ - 1 - unit);
    lit_ = lit;
}

ConsoleScreen::ConsoleScreen() : battery(make<EnergyBattery>()) {
    put(this, picture("screen"))->touchable = true;
    red_ = put(this, picture("minigame/bg_red"));
    green_ = put(this, picture("minigame/bg_green"));
    awake_ = put(this, getGafMovieClip("gaf_eff_1"), {awakeX, 0});
    lock_ = put(this, getGafMovieClip("gaf_eff_2"));
    add(battery)->x = batteryX;
    green_->alpha = awake_->alpha = battery->alpha = 0;
    for (int dot = 0; dot < MinigameMagnet::dots; ++dot)
        put(this, picture("minigame/dot"), MinigameMagnet::dotPlace(dot));
}

stage::Story ConsoleScreen::unlock() {
    co_await played(lock_, 1, lockOpen);
    lock_->visible = false;
    awake_->play();
    startTween(red_, unlockTime, {.alpha = 0});
    for (stage::DisplayObject* part : std::initializer_list<stage::DisplayObject*>{awake_, green_, battery})
        startTween(part, unlockTime, {.alpha = 1});
}

MinigameMagnet::MinigameMagnet(stage::Container* layer, stage::Container* booth, MagnetCrane& crane)
    : PopUp(layer, {.place = shownAt,
                    .scale = shownScale,
                    .from = {.shift = inBooth - shownAt, .scale = awayScale, .style = ease::outBack},
                    .to = PopUpAway{.shift = inBooth - shownAt, .scale = awayScale, .style = ease::inBack},
                    .time = showTime,
                    .showSound = "crane_console_open",
                    .hideSound = "crane_console_close",
                    .coming = "go_show",
                    .going = "go_hide"}),
      crane_(crane),
      large_(add(make<ConsoleScreen>())),
      small_(booth->add(make<ConsoleScreen>())),
      beside_(Area::createRectArea(layer, besideWidth, besideHeight, 0, 0, "exit_minigame")) {
    name = "crane_console";
    small_->setPosition(inBooth);
    small_->setScale(boothScaleX, boothScaleY);
    small_->skewY = boothSkew;
    // The copy in the booth is only for looking at; strokes are drawn on the large screen.
    small_->touchable = false;
    for (int dot = 0; auto*& ring : rings_) {
        ring = put(this, picture("minigame/circle"), dotPlace(dot++));
        ring->alpha = 0;
    }
    beside_->name = "beside_crane_console";
    beside_->setEnable(false);
    // At the bottom of the layer, so that it doesn't cover the console and take the touches meant
    // for the dots.
    layer->insert(beside_, 0);

    onTouch([this](const stage::Touch& touch) { take(touch); });
    // Closing the console wipes a half-drawn stroke. It gives no order, since endStroke() passes
    // one on only in the state "show".
    signals.addStateListener("state", "go_hide", [this] { endStroke(); });
    level().addForUpdate([this] {
        for (auto* screen : {large_, small_}) screen->battery->setEnergy(crane_.energy());
        // A kept order waits for full energy, or just for the crane to rest if the bomb hangs on
        // it. next_ is emptied first, so the order is given once.
        if (next_ && crane_.isReady()) give(*std::exchange(next_, nullptr));
    });
}

stage::Story MinigameMagnet::used() {
    co_await show();
    co_await beside_->tapped();
    setShown(false);
}

void MinigameMagnet::take(const stage::Touch& touch) {
    // The first finger down owns the stroke until it lifts or the console closes; other fingers
    // are ignored meanwhile.
    if (touch.phase == stage::TouchPhase::began && finger_ < 0) finger_ = touch.id;
    if (touch.id != finger_ || touch.phase == stage::TouchPhase::hover || touch.phase == stage::TouchPhase::left)
        return;
    // The dots lie 63 apart, which is about 88 on the stage at the scale of 1.4. Circles of radius
    // 30 don't overlap there, so the first hit is the only one.
    for (int dot = 0; dot < dots; ++dot)
        if (distance(toRoot(dotPlace(dot)), touch.at) < reach) {
            select(dot);
            break;
        }
    if (touch.phase == stage::TouchPhase::ended) endStroke();
}

void MinigameMagnet::select(int dot) {
    const char number = static_cast<char>('0' + dot);
    // A dot counts once in a stroke; passing over it again changes nothing. One character is
    // enough for its number because the dots run from 0 to 8.
    if (stroke_.find(number) != std::string::npos) return;
    if (!stroke_.empty()) {
        const Point from = dotPlace(stroke_.back() - '0'), to = dotPlace(dot);
        auto* line = put(this, make<stage::Quad>(distance(from, to), lineWidth), (from + to) * 0.5);
        line->rotation = Util::angle(from, to);
        line->alpha = 0;
        startTween(line, strokeTime, {.alpha = 1, .style = ease::outBack});
        lines_.push_back(line);
    }
    stroke_ += number;
    auto* ring = rings_[static_cast<std::size_t>(dot)];
    ring->setScale(ringFar);
    startTween(ring, strokeTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::outBack});
    playSceneSound("crane_dot");
}

void MinigameMagnet::endStroke() {
    finger_ = -1;
    for (const char dot : stroke_)
        startTween(rings_[static_cast<std::size_t>(dot - '0')], strokeTime,
                   {.scaleX = ringFar, .scaleY = ringFar, .alpha = 0, .style = ease::out});
    // The list is emptied at once so that a new stroke can begin while the old lines still fade.
    // Each line is released when its own fade ends.
    for (auto* line : std::exchange(lines_, {}))
        startTween(line, strokeTime, {.alpha = 0, .style = ease::out}, [line] { level().owner.release(line); });
    const std::string stroke = std::exchange(stroke_, {});
    if (is("show")) order(stroke);
}

struct MinigameMagnet::Order {
    const char* stroke;
    MagnetCrane::Reply (*give)(MagnetCrane& crane);
};

// Dots count from 0 at the top left, row by row. So 1, 5, 7 draws an arrowhead to the right, 1, 3,
// 7 one to the left, 3, 1, 5 one upwards and 3, 7, 5 one downwards. As order() also reads strokes
// backwards, no pattern here may be the reverse of another.
const MinigameMagnet::Order MinigameMagnet::orders[] = {
    {"157", [](MagnetCrane& crane) { return crane.moveTo(MagnetCrane::right); }},
    {"137", [](MagnetCrane& crane) { return crane.moveTo(MagnetCrane::left); }},
    {"315", [](MagnetCrane& crane) { return crane.pickUp(); }},
    {"375", [](MagnetCrane& crane) { return crane.drop(); }},
};

/// The crane glides to its stop so gently that it seems to stand already: an order drawn then isn't lost.
void MinigameMagnet::order(const std::string& stroke) {
    // A tap on a single dot, or beside them all, is passed over without a refusal.
    if (stroke.size() < 2) return;
    const auto drawn = [&stroke](const std::string& pattern) {
        return stroke == pattern || std::equal(stroke.rbegin(), stroke.rend(), pattern.begin(), pattern.end());
    };
    // Up the left column, down the diagonal to the bottom right and one dot up, or the same
    // backwards. Once unlocked, this stroke is refused like an unknown one.
    if (!unlocked_ && drawn("630485")) {
        unlocked_ = true;
        playSceneSound("crane_console_activate");
        for (auto* screen : {large_, small_}) level().owner.play(screen->unlock());
        return crane_.arrive();
    }
    // While the crane is busy or an order is waiting, the newest order replaces the waiting one.
    // Otherwise it is tried at once and may find the crane tired: after a ride from 100 down to
    // 25, lifting for 50 is refused until 25 frames of rest have passed.
    const auto* known = std::ranges::find_if(orders, [&](const Order& order) { return drawn(order.stroke); });
    if (!unlocked_ || known == std::end(orders))
        level().owner.play(refuse(large_, "crane_refuses"));
    else if (next_ || crane_.isBusy())
        next_ = known;
    else
        give(*known);
}

void MinigameMagnet::give(const Order& order) {
    // What can't be done now is refused by the whole screen, a lack of energy by the battery
    // alone, which shows the player the reason.
    const auto reply = order.give(crane_);
    if (reply == MagnetCrane::Reply::cannot) level().owner.play(refuse(large_, "crane_refuses"));
    if (reply == MagnetCrane::Reply::isTired) level().owner.play(refuse(large_->battery, "crane_refuses"));
}
