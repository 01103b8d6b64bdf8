/*
 * Shows a row of flasks that two arrows turn, with the symbol of the middle one between the
 * arrows. The constructor makes a flask and a symbol for each sample, and itemAt() finds them by
 * their place as seen from current_. A tap adds its step to taps_; turn() works the steps off one
 * after the other, and turnBy() moves four flasks and changes current_ at its very end. Until then
 * the places in turnBy() are counted from the old middle.
 */
#include "game/level6/objects/displayhelp.h"

#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <array>
#include <cstdlib>

using stage::Point;
using stage::Story;

static constexpr double screenX = -73, controlsY = 140, arrowShift = 176, arrowTouch = 110;
static constexpr Point decorPlace{-56, -205}, headPlace{screenX, -167}, symbolBack{screenX, 132};
static constexpr Point galleryPlace{screenX, -20}, tickPlace{88, -38};
static constexpr double waterY = 68;

struct Sample {
    int shape;  ///< 1 to 3: of the left, centre and right flask in the laboratory
    std::uint32_t color;
    bool ticked = false;
};
// The order matters twice: it is the order of turning, and the position picks the symbol,
// help_pic1 for the first. The ticks fall on one flask of each shape.
static constexpr Sample samples[] = {{2, 0x34DB4B},       {3, 0x0CEAEA, true}, {3, 0xEDED14},       {2, 0x8214E8},
                                     {1, 0xEDED14, true}, {3, 0xDF1F96},       {2, 0xEC111C, true}, {1, 0x8214E8}};

// The flasks' places, seen from the one in the middle: there two to each side, the outer ones unseen.
struct Pose {
    double x, scale, alpha;
};
// The unseen places are nearer to the middle than their neighbours, 100 against 150, and smaller,
// so a flask seems to go round to the back as it fades.
static constexpr std::array<Pose, 5> poses{
    {{-100, 0.3, 0}, {-150, 0.45, 0.8}, {0, 0.6, 1}, {150, 0.45, 0.8}, {100, 0.3, 0}}};
// Takes -2 to 2, which become the indices 0 to 4; there is no check for others.
static constexpr const Pose& pose(int place) {
    return poses[static_cast<std::size_t>(place + 2)];
}
static constexpr double turnTime = 0.8, symbolTime = 0.4, symbolDelay = 0.2, symbolFrom = 0.8, symbolTo = 0.6;
static constexpr double pressTime = 0.1, pressScale = 0.8;

static stage::Image* addPicture(stage::Container* to, const std::string& key, Point at = {}) {
    auto* image = to->add(getImage(key, "texture_atlas"));
    image->centrePivot();
    image->setPosition(at);
    return image;
}

static void put(stage::Container* flask, const Pose& pose) {
    flask->visible = pose.alpha > 0;
    flask->x = pose.x;
    flask->setScale(pose.scale);
    flask->alpha = pose.alpha;
}

DisplayHelp::DisplayHelp()
    : CloseUp({.place = {stage::designWidth / 2, stage::designHeight / 2},
               .from = {.scale = 0.8},
               .showSound = "display_help_open",
               .hideSound = "display_help_close"}) {
    name = "display_help";
    addPicture(this, "big_display/big_display_bg");
    auto* decor = add(getGafMovieClip("gaf_big_display_decor"));
    decor->setPosition(decorPlace);
    decor->touchable = false;
    decor->play();
    addPicture(this, "big_display/head_text", headPlace);
    addArrow("display_left", screenX - arrowShift, 1);
    addArrow("display_right", screenX + arrowShift, -1);
    addPicture(this, "big_display/mini_shape_bg", symbolBack);
    symbols_ = add(make<stage::Container>());
    symbols_->setPosition(screenX, controlsY);
    gallery_ = add(make<stage::Container>());
    gallery_->name = "display_gallery";
    gallery_->setPosition(galleryPlace);

    for (const Sample& sample : samples) {
        auto* flask = gallery_->add(make<stage::Container>());
        addPicture(flask, "mini_game/flask_water", {0, waterY})->color = sample.color;
        addPicture(flask, "mini_game/flask_water_over", {0, waterY});
        addPicture(flask, "mini_game/flask" + std::to_string(sample.shape));
        if (sample.ticked) addPicture(flask, "big_display/ok", tickPlace);
        flask->visible = false;
        auto* symbol = addPicture(symbols_, "big_display/help_pic" + std::to_string(items_.size() + 1));
        symbol->visible = false;
        items_.push_back({flask, symbol});
    }
    // The middle one is added last so that it is drawn over its neighbours.
    for (const int side : {-1, 1, 0}) put(gallery_->add(itemAt(side).flask), pose(side));
    itemAt(0).symbol->visible = true;
}

/// The left arrow moves the flasks to the left, which brings the next one.
void DisplayHelp::addArrow(const char* touchName, double x, int step) {
    auto* arrow = addPicture(this, "big_display/arrow", {x, controlsY});
    arrow->scaleX = step;
    // The step is also the mirroring, so the tweens keep its sign: the right arrow goes from -1 to
    // -0.8 and back. Without it the arrow would flip over when pressed.
    const auto press = [arrow, step]() -> Story {
        co_await tweened(arrow, pressTime, {.scaleX = pressScale * step, .scaleY = pressScale, .style = ease::out});
        co_await tweened(arrow, pressTime, {.scaleX = step, .scaleY = 1, .style = ease::out});
    };
    // Each tap shows the press, but a turn starts just when add() returns true. Other steps are
    // left for the loop in turn() to take.
    auto* touch = addTouchArea(this, arrowTouch, arrowTouch, {.down = [this, press, step] {
                                   level().owner.play(press);
                                   if (taps_.add(step)) level().owner.play(turn());
                               }});
    touch->target()->name = touchName;
    touch->target()->setPosition(x, controlsY);
}

// Adding count keeps the remainder from being negative: with current_ 0 and place -2 it gives (0 -
// 2 + 8) % 8 = 6.
DisplayHelp::Item& DisplayHelp::itemAt(int place) {
    const int count = static_cast<int>(items_.size());
    return items_[static_cast<std::size_t>((current_ + place + count) % count)];
}

// Three steps mean three turns by 1, minus two mean two by -1. Afterwards it asks again, so taps
// made during the turning are worked off too, and 0 ends it.
Story DisplayHelp::turn() {
    while (const int steps = taps_.take())
        for (int turned = 0; turned < std::abs(steps); ++turned) co_await turnBy(steps > 0 ? 1 : -1);
}

Story DisplayHelp::turnBy(int step) {
    playSceneSound("display_help_rotate");
    stage::Image* before = itemAt(0).symbol;
    stage::Image* after = itemAt(step).symbol;
    // The new symbol goes beneath the old one, which shrinks and fades above it.
    symbols_->insert(after, 0);
    startTween(before, symbolTime, {.scaleX = symbolTo, .scaleY = symbolTo, .alpha = 0, .style = ease::out},
               [before] { before->visible = false; });
    after->visible = true;
    after->alpha = 0;
    after->setScale(symbolFrom);
    // Done after 0.2 + 0.4 = 0.6 s, within the 0.8 s of the turn, so the next turn finds both
    // symbols at rest.
    startTween(after, symbolTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .delay = symbolDelay, .style = ease::out});

    // From the one that comes, at the back, to the one that will be in the middle.
    put(itemAt(2 * step).flask, pose(2 * step));
    // With step 1 the flasks at 2, -1, 0 and 1 go to 1, -2, -1 and 0; with -1 it is the mirror
    // image. The last one added is on top.
    for (const int from : {2 * step, -step, 0, step}) {
        stage::Container* flask = gallery_->add(itemAt(from).flask);
        const Pose& to = pose(from - step);
        // put() has hidden the coming flask, as its pose has alpha 0; it must be visible for the
        // tween to fade it in.
        flask->visible = true;
        startTween(flask, turnTime,
                   {.x = to.x, .scaleX = to.scale, .scaleY = to.scale, .alpha = to.alpha, .style = ease::inOut});
    }
    co_await stage::seconds(turnTime);
    // This is the flask that has faded out at the back. It has to be hidden before current_
    // changes, or itemAt() would find another one.
    itemAt(-step).flask->visible = false;
    // Wraps at both ends: 7 and a step of 1 give 0, 0 and a step of -1 give 7.
    current_ = (current_ + step + static_cast<int>(items_.size())) % static_cast<int>(items_.size());
}
