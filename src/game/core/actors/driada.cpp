/*
 * Shows an actor with a walk and a stay clip, and grows a trail of flowers around her feet. The
 * tail is a component, so its owner's update drives it: every third frame it may sow a flower, and
 * each frame it decides which ones fade. A flower opens by playing its clip forwards, closes by
 * playing it backwards, and is released when it is back at the first frame.
 */
#include "game/core/actors/driada.h"

#include "engine/util.h"
#include "game/core/words.h"

#include <cmath>
#include <limits>

using stage::Point;

static constexpr int footShift = 60;
static constexpr Point pivot{280, 200};

// The numbers are width, height, flower count and distance. Keep the count at 2 or more: sow()
// divides by a rounded quarter of it, which would be 0 for a count of 1.
const DriadaTailType DriadaTailType::bigRect{140, 60, 50, 300}, DriadaTailType::smallRect{60, 25, 30, 300},
    DriadaTailType::level12{90, 40, 12, 150};
static constexpr int framesToFlower = 3;
static constexpr double colourPart = 0.25;  // of the most flowers, until the colour changes
static constexpr double crowdedPart = 0.8;  // from here on flowers near the feet may fade
static constexpr double crowdedDistance = 100;
static constexpr int crowdedOdds = 500;    // one in so many a frame
static constexpr int mostFadeDelay = 500;  // milliseconds
static constexpr int colours = 4;
static constexpr Point flowerPivot{50, 35};

Driada::Driada(stage::Container* layer) : Actor(layer, footShift) {
    addAnim("walk", "gaf_driada_walk")->setPivot(pivot.x, pivot.y);
    addAnim("stay", "gaf_driada_stay")->setPivot(pivot.x, pivot.y);
    move.signals.addSignalListener("new_move", [this](Point target) { turnTo(target.x); });
}

Driada* Driada::create(stage::Container* layer, double x, double y) {
    auto* driada = make<Driada>(layer);
    driada->setPosition(x, y);
    return driada;
}

void Driada::onWait() {
    switchContent(stayContentKey);
    gotoAndPlay(1);
}

void Driada::onMove() {
    // play() goes on from the frame where the walk last stopped, whereas onWait() starts its clip
    // from the beginning.
    switchContent(walkContentKey);
    play();
}

void Driada::onShow() {
    if (getContentKey() == "stay") gotoAndPlay(1);
}

ComponentDriadaTail* ComponentDriadaTail::create(const std::string& key, Driada* driada, stage::Container* layer,
                                                 const DriadaTailType& type) {
    auto* tail = make<ComponentDriadaTail>();
    tail->layer_ = layer;
    // Only the address is kept, so the type must outlive the tail. Type and layer are set before
    // init() makes the dryad update it.
    tail->setType(type);
    tail->colour_ = Util::randomRangeInt(0, colours);
    tail->init(key, *driada);
    return tail;
}

void ComponentDriadaTail::update() {
    if (++frames_ == framesToFlower) {
        frames_ = 0;
        sow();
    }
    stage::Owner& owner = levelOwner();
    const std::int64_t now = owner.clock().ticks();
    const auto& driada = static_cast<const Driada&>(*getObject());
    const Point feet{driada.x, driada.y + driada.footShiftY};
    // For bigRect the limit is 50 * 0.8 = 40, so crowding begins with the 41st flower.
    const bool crowded = static_cast<double>(flowers_.size()) > static_cast<double>(type_->maxCount) * crowdedPart;
    for (Flower& flower : flowers_) {
        if (flower.fading) continue;
        const double away = distance(flower.anim->position(), feet);
        if (away > type_->maxDistance ||
            (away < crowdedDistance && crowded && Util::randomRangeInt(1, crowdedOdds) == 1)) {
            const int delay = Util::randomRangeInt(0, mostFadeDelay) * stage::ticksPerSecond / 1000;
            // A far flower draws a new delay each frame and keeps the earliest moment. Once drawn,
            // the moment stands even if she comes back.
            flower.fadeTick = std::min(flower.fadeTick, now + delay);
        }
        if (flower.fadeTick > now) continue;
        flower.fading = true;
        flower.anim->backwards = true;
        flower.anim->play();
    }
    std::erase_if(flowers_, [&owner](const Flower& flower) {
        // The entry holds a bare pointer, so the clip is released here, just before its entry
        // goes.
        if (!flower.fading || flower.anim->currentFrame() > 1) return false;
        owner.release(flower.anim);
        return true;
    });
}

void ComponentDriadaTail::sow() {
    if (!enable || flowers_.size() > type_->maxCount) return;
    const auto& driada = static_cast<const Driada&>(*getObject());
    // Colour 0 means a mixture, with a picture drawn for each flower. With another colour about
    // one flower in five is still drawn at random.
    const bool coloured = colour_ > 0 && Util::randomRangeInt(1, 100) > 20;
    const int picture = coloured ? colour_ : Util::randomRangeInt(1, colours);
    // About one flower in twenty may land further out: for bigRect up to 105 to each side instead
    // of 70.
    const double spread = Util::randomRangeInt(1, 100) <= 5 ? 1.5 : 1;
    const double width = type_->width * spread / 2, height = type_->height * spread / 2;

    stage::Clip* anim = layer_->add(getGafMovieClip("gaf_driada_walk_flower" + std::to_string(picture)));
    anim->setPivot(flowerPivot.x, flowerPivot.y);
    anim->setPosition(Util::randomRangeNumber(driada.x - width, driada.x + width),
                      driada.y + driada.footShiftY + Util::randomRangeNumber(-height, height));
    anim->setScale(Util::randomRangeNumber(0.8, 1.4));
    anim->loop = false;
    anim->playFrom(1);
    // The largest tick stands for no fading yet; any drawn moment is earlier.
    flowers_.push_back({anim, std::numeric_limits<std::int64_t>::max()});

    // A quarter of the count, rounded: 13 flowers for bigRect (12.5), 8 for smallRect (7.5) and 3
    // for level12.
    const int colourTime = static_cast<int>(std::lround(static_cast<double>(type_->maxCount) * colourPart));
    if (++total_ % colourTime == 0) colour_ = Util::randomRangeInt(0, colours);
}
