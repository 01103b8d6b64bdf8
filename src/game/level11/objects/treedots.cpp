/*
 * Runs a memory game in three rounds, driven by the coroutine live(). Balls passed to charge()
 * fill charge_; at 1, round() places the dots, shows them, hides them and counts down while hit()
 * lights those the player finds. charge_ then serves as the clock, and the meter follows it in
 * both roles. The flags split the phases: working_ from the full charge until the round is cleared
 * away, open_ while dots can be hit, dark_ while a ball on the activator brings a reminder. The
 * dots are made once and used again, so clear() has to run between rounds.
 */
#include "game/level11/objects/treedots.h"

#include "engine/util.h"
#include "game/level11/objects/driadaform.h"
#include "game/level11/scene.h"

#include <algorithm>
#include <cmath>

using stage::Point;
using stage::Story;

// The charge sets how many balls fill the meter: 0.4 takes three (0.4, 0.8, then 1.2 cut to 1),
// 0.6 takes two, and 1 a single one. The last round must have the most dots, since mostDots()
// reads it to size dots_.
static constexpr struct {
    std::size_t dots;
    double charge;              // that a ball brings
    int changeFrom, changeEnd;  // frames of the activator, when it's won
} rounds[] = {{3, 0.4, 2, 24}, {4, 0.6, 25, 49}, {5, 1, 50, 100}};
static constexpr int atRest = 75;  // frame of the activator, reached backwards from its end
static constexpr int emptyMeter = 1, fullMeter = 100;

static constexpr double chargeTime = 1 / 3.0, drainTime = 4 / 3.0;
static constexpr int scatter = 35;
static constexpr int linkChance = 40;
static constexpr double reach = 80;

static constexpr double showTime = 0.9, showDelay = 0.2, large = 2.2, lookTime = 2, hideTime = 0.6, small = 0.8;
static constexpr double reminderTime = 3;
static constexpr double lightTime = 0.6, lineTime = 0.5;
static constexpr double roundTime = 25, lastMoment = 0.1;
static constexpr double joyTime = 0.8, joyPause = 1, farewellTime = 0.6, witherTime = 0.8;

static constexpr Point fadingPivot{280, 200};

TreeDots::TreeDots(stage::Clip* activator, stage::Clip* meter) : activator_(activator), meter_(meter) {
    for (std::size_t i = 0; i < mostDots(); ++i) {
        auto* place = level().layer("level_content_bg")->add(make<stage::Container>());
        place->visible = false;
        place->name = "dot" + std::to_string(i + 1);
        auto* light = place->add(getImage("puzzle_tree/magic_dot", "texture_atlas"));
        light->centrePivot();
        auto* fading = place->add(getGafMovieClip("gaf_question2_dot_hide"));
        fading->setPivot(fadingPivot.x, fadingPivot.y);
        fading->visible = false;
        dots_.push_back({place, light, fading});
    }
    level().addForUpdate([this] {
        // The fraction is cut off: a charge of 0 gives frame 1, 0.4 gives 1 + 39 = 40, and 1 gives
        // 100.
        const int frame = emptyMeter + static_cast<int>(charge_ * (fullMeter - emptyMeter));
        if (meter_->currentFrame() != frame) meter_->stopAt(frame);
    });
    level().owner.play(live());
}

std::size_t TreeDots::mostDots() {
    return std::rbegin(rounds)->dots;
}

bool TreeDots::charge(Point at) {
    if (dark_) {
        remind();
        return true;
    }
    // Has to come before rounds[number_] is read: after the last win number_ is 3, past the end,
    // and working_ stays true until solved_ takes over.
    if (working_ || solved_) return false;
    const auto& round = rounds[number_];
    const bool first = charge_ == 0;
    const int strength = number_ == 0 ? (first ? 1 : charge_ <= round.charge ? 2 : 3) : number_ == 1 && first ? 2 : 3;
    playSceneSound("shoot_hit_question2_activator_charge_" + std::to_string(strength));
    DriadaForm::enchant("rune", at);
    // Cutting to exactly 1.0 is what makes the comparison with 1 work, here and in live().
    // working_ is set at once, so that more balls are turned away while the meter still climbs.
    const double charged = std::min(charge_ + round.charge, 1.0);
    working_ = charged == 1;
    level().owner.tween(chargeTime).to(charge_, charged).style(ease::out);
    return true;
}

/// The rounds. One that's lost is played again, with other dots.
Story TreeDots::live() {
    while (number_ < std::size(rounds)) {
        co_await stage::until([this] { return charge_ == 1; });
        const auto& now = rounds[number_];
        co_await round(now.dots);
        // Must be read before clear() sets lit_ back to 0.
        const bool won = lit_ == now.dots;
        clear();
        if (won) {
            ++number_;
            level().owner.tween(drainTime).to(charge_, 0).style(ease::out);
            co_await all(stage::seconds(drainTime), played(activator_, now.changeFrom, now.changeEnd));
        }
        charge_ = 0;
        working_ = false;
    }
    solved_ = true;
}

Story TreeDots::rest() {
    return played(activator_, activator_->totalFrames(), atRest);
}

Story TreeDots::round(std::size_t dots) {
    choose(dots);
    // Dots can already be hit while they're being shown; show() then leaves a lit one shining
    // instead of hiding it.
    open_ = true;
    std::vector<Story> shows;
    for (std::size_t i = 0; i < dots; ++i) shows.push_back(show(dots_[i], showDelay * static_cast<double>(i)));
    co_await allOf(std::move(shows));

    dark_ = true;
    timeLeft_ = 1;
    auto countdown = level().owner.tween(roundTime).to(timeLeft_, 0).onUpdate([this] { count(); });
    // light() counts a dot after its 0.6 s of brightening, so the last hit has to land by about
    // 24.5 s to win the round.
    co_await first(stage::until([this, dots] { return lit_ == dots; }), stage::seconds(roundTime + lastMoment));
    open_ = dark_ = false;
    // After a win the countdown would otherwise go on lowering charge_ and tinting the lights
    // during celebrate().
    countdown.stop();
    // Whoever owns the puzzle must have set this by now, as calling an empty std::function throws.
    onRoundEnd();
    if (lit_ == dots)
        co_await celebrate();
    else
        co_await wither();
}

/// The charge shows the time that's left, and all that shines turns from white over yellow to red.
void TreeDots::count() {
    charge_ = timeLeft_;
    const auto part = [](double light) {
        return static_cast<std::uint32_t>(std::lround(std::clamp(light, 0.0, 1.0) * 0xFF));
    };
    // Blue goes first, then green: with all the time left both are 0xFF, which is white; at 0.5
    // blue is 0 and the colour is yellow; at 0.25 green is down to 128; at 0 just red remains.
    setColor(0xFF0000 | part(2 * timeLeft_) << 8 | part(2 * timeLeft_ - 1));
}

void TreeDots::setColor(std::uint32_t color) {
    color_ = color;
    for (Dot& dot : dots_) dot.light->color = color;
    for (auto* line : lines_) line->color = color;
}

/// Places for the dots, and which of them belong together.
void TreeDots::choose(std::size_t count) {
    inRound_ = count;
    std::vector<Point> places(std::begin(scene::dots), std::end(scene::dots));
    for (std::size_t i = 0; i < count; ++i) {
        const Point place = Util::takeAnyElement(places);
        dots_[i].place->setPosition(place.x + Util::randomRangeInt(-scatter, scatter),
                                    place.y + Util::randomRangeInt(-scatter, scatter));
        // Links go both ways and are kept once. Each dot is joined to the one before it, so all
        // hang together, and chance adds some more. Dot 0 may pick dot 1 that way, and dot 1 then
        // finds the link already there.
        const auto link = [&](std::size_t other) {
            if (std::ranges::count(dots_[i].links, other)) return;
            dots_[i].links.push_back(other);
            dots_[other].links.push_back(i);
        };
        if (i > 0) link(i - 1);
        const auto other = static_cast<std::size_t>(Util::randomRangeInt(0, static_cast<int>(count) - 1));
        if (other != i && Util::randomRangeInt(1, 100) <= linkChance) link(other);
    }
}

Story TreeDots::show(Dot& dot, double delay) {
    playSceneSoundAt("question2_target_dot_appear", dot.place->position());
    dot.place->visible = true;
    dot.place->alpha = 0;
    dot.place->setScale(large);
    co_await stage::seconds(delay);
    co_await tweened(dot.place, showTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::outBack});
    co_await stage::seconds(lookTime);
    if (dot.lit) co_return;
    dot.reminder = startTween(dot.place, hideTime, {.scaleX = small, .scaleY = small, .alpha = 0, .style = ease::out});
    co_await stage::seconds(hideTime);
}

/// Those that are still to be found come back for a while.
void TreeDots::remind() {
    playSceneSound("shoot_hit_question2_activator_charge_1");
    for (std::size_t i = 0; i < inRound_; ++i) {
        Dot& dot = dots_[i];
        if (dot.lit) continue;
        dot.reminder.stop();
        // The reminder has two parts, and the callback stores the second in the same field, so
        // stopping dot.reminder works at either stage. The reference to the dot stays valid
        // because dots_ doesn't change its size after the constructor.
        dot.reminder = startTween(dot.place, lightTime, {.alpha = 1, .style = ease::out}, [&dot] {
            dot.reminder = startTween(dot.place, hideTime, {.alpha = 0, .delay = reminderTime, .style = ease::out});
        });
    }
}

void TreeDots::hit(Point at) {
    if (!open_) return;
    // inRound_ stands for no dot found. The distance must be below 80, and each nearer dot lowers
    // the limit: with unlit dots at 50 and 30, the one at 30 is lit.
    std::size_t nearest = inRound_;
    double shortest = reach;
    for (std::size_t i = 0; i < inRound_; ++i) {
        const double away = distance(dots_[i].place->position(), at);
        if (dots_[i].lit || away >= shortest) continue;
        nearest = i;
        shortest = away;
    }
    if (nearest < inRound_) level().owner.play(light(nearest));
}

Story TreeDots::light(std::size_t number) {
    Dot& dot = dots_[number];
    dot.lit = true;
    dot.reminder.stop();
    playSceneSoundAt("shoot_hit_question2_target_dot_solved", dot.place->position());
    // A line is drawn by whichever of two linked dots is lit later, so each link gets one. For
    // this, lit is set before the brightening starts and not after it.
    for (const std::size_t other : dot.links)
        if (dots_[other].lit) connect(dot, dots_[other]);
    co_await tweened(dot.place, lightTime, {.alpha = 1, .style = ease::out});
    // A dot that's still brightening when the round ends isn't counted. Otherwise lit_ could
    // change between the choice of celebrate() or wither() and the check in live().
    if (open_) ++lit_;
}

void TreeDots::connect(const Dot& from, const Dot& to) {
    auto* line = level().layer("level_content_bg")->add(getImage("puzzle_tree/magic_line", "texture_atlas"));
    // With the pivot in the middle of the left edge, the line starts at the first dot, is
    // stretched to the distance and turns about that end to reach the second.
    line->setPivot(0, line->height() / 2);
    line->setPosition(from.place->position());
    line->setWidth(distance(from.place->position(), to.place->position()));
    line->rotation = Util::angle(from.place->position(), to.place->position());
    line->color = color_;
    line->alpha = 0;
    startTween(line, lineTime, {.alpha = 1, .style = ease::out});
    lines_.push_back(line);
}

Story TreeDots::celebrate() {
    playSceneSound("question2_step_complete");
    setColor(0xFFFFFF);
    for (auto* line : lines_)
        startTween(line, farewellTime, {.alpha = 0, .delay = joyTime + joyPause, .style = ease::out});
    for (std::size_t i = 0; i < inRound_; ++i)
        startTween(dots_[i].place, joyTime, {.scaleX = 1.3, .scaleY = 1.2, .style = ease::outBack});
    co_await stage::seconds(joyTime + joyPause);
    for (std::size_t i = 0; i < inRound_; ++i)
        startTween(dots_[i].place, farewellTime, {.scaleX = 0.5, .scaleY = 0.5, .alpha = 0, .style = ease::out});
    co_await stage::seconds(farewellTime);
}

/// All dots show once more, also those that weren't found.
Story TreeDots::wither() {
    playSceneSound("question2_step_lose");
    for (auto* line : lines_) startTween(line, witherTime, {.alpha = 0, .style = ease::out});
    for (std::size_t i = 0; i < inRound_; ++i) {
        Dot& dot = dots_[i];
        dot.reminder.stop();
        dot.place->alpha = 1;
        dot.light->visible = false;
        dot.fading->visible = true;
        dot.fading->loop = false;
        dot.fading->playFrom(1);
        startTween(dot.place, witherTime, {.scaleX = 1.1, .scaleY = 1.1, .style = ease::out});
    }
    co_await stage::seconds(witherTime);
}

void TreeDots::clear() {
    setColor(0xFFFFFF);
    for (auto* line : lines_) level().owner.release(line);
    lines_.clear();
    for (Dot& dot : dots_) {
        dot.place->visible = dot.fading->visible = false;
        dot.light->visible = true;
        dot.links.clear();
        dot.lit = false;
    }
    lit_ = 0;
}
