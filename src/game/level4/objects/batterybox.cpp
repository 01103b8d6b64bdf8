/*
 * Builds the panel and runs its two stages: open() turns the key and lifts the cover, insert()
 * then fills slots and, once they are all full, lets powerUp() close the cover again. The state
 * signal guards the order: both stories start only in "show" and leave it while they run, so
 * neither taps nor a second call can cut in. isOpen_ and isActive_ are set at the end of their
 * animations, and the level's story reads them to choose what comes next.
 */
#include "game/level4/objects/batterybox.h"

#include "engine/util.h"
#include "game/core/level.h"
#include "game/core/managers/touchmanager.h"

#include <algorithm>

using stage::Story;

// The slots stand at x -88, -31, 26 and 83, in the order of colours.
static constexpr double firstSlot = -88, slotWidth = 57, slotY = 2, lampY = 85;
static constexpr stage::Point powerPlace{-154, -213};
static constexpr double powerScale = 0.65;

static constexpr double coverY = 8, coverOffY = -200, coverOffScale = 1.2;
static constexpr stage::Point keyPivot{275, 200}, keyPlace{-1, 32};
static constexpr double keyBefore = 1.4;  // how much larger it comes

// With three batteries at hand the fillings start after 0, 0.4 and 0.8 seconds, so each begins as
// the one before it lands.
static constexpr double nextBattery = 0.4;  // seconds from one to the next
static constexpr double fillTime = 0.4;
static constexpr double smallBattery = 0.8, smallLamp = 0.4;

static stage::Image* picture(const std::string& name) {
    auto* image = getImage("battery_box/" + name, "texture_atlas");
    image->centrePivot();
    return image;
}

BatteryBox::BatteryBox()
    : CloseUp({.place = {stage::designWidth / 2, stage::designHeight / 2},
               .from = {.scale = 1.2},
               .shade = 0.6,
               .showSound = "cap_open",
               .hideSound = "cap_close"}) {
    add(picture("bg"));
    power_ = add(getGafMovieClip("gaf_minigame_power"));
    power_->setPosition(powerPlace);
    power_->setScale(powerScale);
    // The exchange hands over the old x and moves x on by one slot width for the next colour.
    for (double x = firstSlot; const char* colour : colours) addSlot(colour, std::exchange(x, x + slotWidth));

    // Added after the slots, so that it covers them. The key is its child and therefore moves and
    // fades along with it.
    cover_ = add(make<stage::Container>());
    cover_->y = coverY;
    cover_->name = "box_cover";
    cover_->add(picture("over"));
    key_ = cover_->add(getGafMovieClip("gaf_key_big"));
    key_->setPivot(keyPivot.x, keyPivot.y);
    key_->setPosition(keyPlace);
    key_->alpha = 0;
    key_->loop = false;

    // Without the key, or a battery, taps don't help.
    setTouchEvents(this, {.down = [this] {
                       if (is("show") && !isActive_) level().owner.play(refuse(isOpen_ ? this : cover_, "box_refuses"));
                   }});
    // Freezes on entering either fading state and thaws on leaving it.
    for (const char* fading : {"to_show", "to_hide"}) {  // as one, so that nothing shows through its cover
        signals.addStateListener("state", fading, [this] { freeze(); });
        signals.addStateListener(
            "state", fading, [this] { thaw(); }, "unset");
    }
}

void BatteryBox::addSlot(const std::string& colour, double x) {
    const auto part = [&](const std::string& name, double y, double alpha) {
        auto* image = add(picture(name));
        image->setPosition(x, slotY + y);
        image->alpha = alpha;
        return image;
    };
    // An empty slot shows only its red lamp. The battery and the green lamp are there from the
    // start, but with alpha 0.
    slots_.push_back(
        {colour, part("battery_" + colour, 0, 0), part("lamp_red", lampY, 1), part("lamp_green", lampY, 0)});
}

Story BatteryBox::open() {
    if (!is("show") || isOpen_) co_return;
    signals.setState("state", "opening");
    playSceneSound("box_open");
    key_->playFrom(1);
    key_->setScale(keyBefore);
    co_await tweened(key_, 0.4, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::out});
    // The key's tween is awaited first, then the delay leaves it 0.8 seconds in view before the
    // cover lifts.
    co_await tweened(cover_, 0.8,
                     {.y = coverOffY,
                      .scaleX = coverOffScale,
                      .scaleY = coverOffScale,
                      .alpha = 0,
                      .delay = 0.8,
                      .style = ease::inOut});
    cover_->visible = false;
    isOpen_ = true;
    signals.setState("state", "show");
}

// Colours without an empty slot are ignored, and a colour given twice fills its slot once. An
// empty list returns at once and leaves the panel showing.
Story BatteryBox::insert(std::vector<std::string> batteries) {
    if (!is("show") || batteries.empty()) co_return;
    signals.setState("state", "activating");
    std::vector<Story> fillings;
    for (Slot& slot : slots_)
        if (!slot.full && std::ranges::count(batteries, slot.colour))
            fillings.push_back(fill(slot, nextBattery * static_cast<double>(fillings.size())));
    co_await stage::allOf(std::move(fillings));
    if (std::ranges::all_of(slots_, &Slot::full)) co_await powerUp();
    signals.setState("state", "show");
    if (isActive_) co_await hide();
}

// Holds a reference to the slot across its waits, which works because slots_ grows only in the
// constructor.
Story BatteryBox::fill(Slot& slot, double delay) {
    co_await stage::seconds(delay);
    playSceneSound("put_battery");
    slot.battery->setScale(smallBattery);
    slot.greenLamp->setScale(smallLamp);
    startTween(slot.redLamp, fillTime, {.alpha = 0, .style = ease::out});
    // Not awaited: the delay lets the green lamp finish about 0.2 seconds after the battery.
    startTween(slot.greenLamp, fillTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .delay = 0.2, .style = ease::outBack});
    co_await tweened(slot.battery, fillTime, {.scaleX = 1, .scaleY = 1, .alpha = 1, .style = ease::out});
    slot.full = true;
}

/// The cover closes over the glowing batteries.
Story BatteryBox::powerUp() {
    playSceneSound("robo_minigame_ok");
    co_await played(power_);
    playSceneSound("box_close");
    // open() left the cover invisible, at alpha 0 and enlarged, so it must be made visible before
    // the tween can bring it back.
    cover_->visible = true;
    co_await tweened(cover_, 0.8, {.y = coverY, .scaleX = 1, .scaleY = 1, .alpha = 1, .delay = 1, .style = ease::out});
    co_await stage::seconds(1);
    isActive_ = true;
}
