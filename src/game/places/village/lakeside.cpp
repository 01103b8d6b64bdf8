/*
 * Runs what the coast and the village have in common: the level adjusts both actors on every
 * update, a place brings them over to the other one, and a House fades between its front and its
 * room. The level's state links these: location selects the Ground in use, and house tells whether
 * he is indoors, which closes the actions wrapped by whileOutdoors. A House finds its things by
 * name when it is built, so its place must have them by then.
 */
#include "game/places/village/lakeside.h"

#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/managers/camera.h"
#include "game/core/managers/parallax.h"
#include "stage/story.h"

using stage::Story;

static constexpr double sceneWidth = 1920, sceneHeight = 1180;
static constexpr stage::Point outOfSight{-50, 0};
static constexpr double farthest = 90, nearest = 50;  // of the dryad from the hero
static constexpr double flowersEnd = 1200;
static constexpr double darkTime = 1.5;

static constexpr double roomTime = 1, muffleTime = 0.8;
static constexpr double roomZoom = 1.3, muffled = 0.2;

// The level.

void LakesideLevel::init() {
    BasicLevel::init();
    addHero(outOfSight);
    driada = addDriada(outOfSight);
    trail_ = ComponentDriadaTail::create("tail", driada, layersManager.getLayer("level_content_cg"));
    trail_->enable = false;
    addParallax();
    camera = make<Camera>(layerLevel, 0, 0, sceneWidth, sceneHeight);
    // Half a screen above the scene's lower edge, so that the view ends where the picture does.
    camera->setPosition(sceneWidth / 2, sceneHeight - stage::designHeight / 2);
    camera->isMinMaxPosProtect = false;
}

LakesidePlace* LakesideLevel::place() const {
    // The cast is unchecked: each location of such a level must be a LakesidePlace, and location
    // must be set before the result is used.
    return static_cast<LakesidePlace*>(location);
}

void LakesideLevel::driadaFollows() {
    driada->follow(hero, {.farthest = farthest, .nearest = nearest, .way = &place()->ground.driadaWay});
}

void LakesideLevel::lookNear(const stage::Point* view) {
    const stage::Point shift = view ? *view : stage::Point{};
    const double zoomed = view ? roomZoom : 1;
    owner.play(camera->scaleTo(zoomed, zoomed, {.time = roomTime, .shift = shift, .transition = ease::inOut}));
}

void LakesideLevel::updateScene() {
    BasicLevel::updateScene();
    if (!location) return;
    const Ground& ground = place()->ground;
    // A farScale of 1 skips the calculation, as on the coast, where farY and nearY are both 0. In
    // the village an actor has 0.9 of his size at height 687 and all of it at 852.
    for (Actor* actor : std::initializer_list<Actor*>{hero, driada})
        actor->setContentScale(
            ground.farScale == 1 ? 1 : Util::getActorScaleYK(ground.nearY, ground.farY, actor->y, ground.farScale, 1));
    // While she is at 1200 or less and the hero isn't free, neither branch runs and the trail
    // stays as it was.
    if (!ground.flowers || driada->x > flowersEnd)
        trail_->enable = false;
    else if (heroFree())
        trail_->enable = true;
}

// Its places.

LakesidePlace::LakesidePlace(LakesideLevel& game, std::string name, const Ground& ground, const LocationSounds& heard)
    : Location(std::move(name), heard), ground(ground), game_(game) {}

bool LakesidePlace::outdoors() const {
    return here() && !game_.house;
}

// Both parts are evaluated anew at each call; without a condition, being outdoors is enough. The
// function keeps this place's pointer, so the place must outlive it.
std::function<bool()> LakesidePlace::whileOutdoors(std::function<bool()> condition) const {
    return [this, condition = std::move(condition)] { return outdoors() && (!condition || condition()); };
}

Area* LakesidePlace::addDetour(const ActionSpot& spot, stage::Point to, std::function<bool()> condition) {
    Area* area = addApproach(spot, to, ground.way, whileOutdoors(std::move(condition)));
    // The cursor shows the direction he'd walk, which changes with his side of the point, so it is
    // set on each update.
    level().addForUpdate([=, this] { area->setCursor(hero->x < to.x ? "walk_right" : "walk_left"); });
    return area;
}

// The change happens while the screen is black. The place is entered before driadaFollows() is
// called, because that takes her way from the current location, and her old movement is stopped
// before she is set down at the new gate.
Story LakesidePlace::goTo(LakesidePlace& place, stage::Point arrival) {
    co_await walkTo(ground.gate.inside);
    co_await walkTo(ground.gate.outside);
    co_await tweened(game_.screenBlackOver, darkTime, {.alpha = 1, .style = ease::out});
    place.enter();
    const Gate& gate = place.ground.gate;
    game_.driada->move.stop();
    hero->setPosition(gate.outside);
    game_.driada->setPosition(gate.driadaOutside);
    game_.driadaFollows();
    co_await tweened(game_.screenBlackOver, darkTime, {.alpha = 0, .style = ease::out});
    co_await walkTo(arrival);
}

// Houses.

HouseData HouseData::with(const std::vector<const char*>& moreFront, const std::vector<const char*>& moreRoom,
                          const char* itsSound) const {
    // The lists grow, but the sound is replaced: without itsSound the copy is silent even if this
    // house had one.
    HouseData house = *this;
    house.front.insert(house.front.end(), moreFront.begin(), moreFront.end());
    house.room.insert(house.room.end(), moreRoom.begin(), moreRoom.end());
    house.sound = itsSound;
    return house;
}

// sound_ is made from data_, as the argument has been moved away by then; data_ must stay declared
// before sound_.
House::House(LakesideLevel& game, LakesidePlace& place, HouseData data)
    : game_(game), place_(place), data_(std::move(data)), sound_(data_.sound ? sceneSound(data_.sound) : nullptr) {
    for (const char* thing : data_.front) addToFront(place_.thing(thing));
    for (const char* thing : data_.room) addToRoom(place_.thing(thing));
}

// Hidden at once, so what is added while he's in stays unseen until the next show(true).
void House::addToRoom(stage::DisplayObject* object) {
    object->alpha = 0;
    room_.push_back(object);
}

// Whether she was following is noted before she is told to stay, so that leave() can restore it.
// The house is set only at the end, so heroIn() is still false on the way in.
Story House::enter() {
    co_await LakesidePlace::approach(walk(data_.outside));
    followed_ = game_.driada->move.pursuitTarget();
    game_.driada->stay();
    show(true);
    co_await walk(data_.inside);
    data_.facesLeft ? game_.hero->turnLeft() : game_.hero->turnRight();
    game_.house = this;
}

// The way in, reversed. He counts as indoors until he stands outside, and she sets off again only
// if she was following before.
Story House::leave() {
    co_await walk(data_.inside);
    show(false);
    co_await walk(data_.outside);
    game_.house = nullptr;
    if (followed_) game_.driadaFollows();
}

stage::Wait House::walk(stage::Point to) const {
    return game_.hero->walk(to, {.speed = game_.heroSpeed});
}

// The tweens are started, not awaited, so the fades, the zoom and the hero's walk go on together.
void House::show(bool room) {
    for (auto* object : front_) startTween(object, roomTime, {.alpha = room ? 0.0 : 1.0, .style = ease::out});
    for (auto* object : room_) startTween(object, roomTime, {.alpha = room ? 1.0 : 0.0, .style = ease::out});
    game_.lookNear(room ? &data_.view : nullptr);
    game_.fadeSounds("sound_g_" + place_.name, {.time = muffleTime, .volume = room ? muffled : 1});
    if (!sound_) return;
    room ? swell(sound_, roomTime) : silence(sound_, roomTime);
}
