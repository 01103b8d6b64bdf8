/*
 * Builds the places of a level and runs what happens in them. Table rows become images or clips,
 * kept by name for the story and put into the place's own part of each layer, or among the
 * depth-sorted objects if actors pass before and behind them. One flag, here_, ties it together:
 * showing and hiding flip it, visibility follows it, and the checks of action areas and floors
 * read it. Taps on action areas go to the level's allFloors, which is also told what is usable and
 * where passages lead. The hero must exist before floors are added.
 */
#include "game/core/location.h"

#include "engine/audio/soundsdefinition.h"
#include "engine/util.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/level.h"
#include "stage/log.h"

static constexpr std::string_view clipPrefix = "gaf_";
static constexpr double fadeTime = 1.5;
static constexpr double leastWalk = 35;  // along a line
static constexpr stage::Rect screen{0, 0, stage::designWidth, stage::designHeight};
static constexpr double screenMargin = 10;
static constexpr double farOut = 3000;  // beyond the scene, from wherever in it

// This one counts as shown from the start, so show() returns at once and hide() does nothing. The
// hero is held as a reference to the level's pointer, so one that is made later is seen here too.
Location::Location(std::string name, LayersManager& layers, Hero* const& hero)
    : name(std::move(name)), hero(hero), layers_(layers), everywhere_(true), here_(true) {}

Location::Location(std::string name, const LocationSounds& heard)
    : name(std::move(name)), hero(level().hero), layers_(level().layersManager), everywhere_(false), here_(false) {
    SoundManager& manager = *level().soundManager;
    if (!heard.music.empty()) {
        music_ = level()
                     .soundsWith(heard.music)
                     .createSound({.sceneKey = heard.music, .group = GlobalParametrs::AUDIO_G_LEVEL_MUSIC});
        // Kept because show() and hide() tween the volume itself, and show() needs to know where
        // to fade back to.
        musicVolume_ = music_->volume;
    }
    sounds_ = manager.getDefinition(heard.sounds);
    // An unknown file is reported and the place stays without sounds; show() and hide() test
    // sounds_ for that.
    if (!sounds_ && !heard.sounds.empty())
        stage::report("sound", this->name + ": the level has no \"" + heard.sounds + "\"");
    if (sounds_) {
        // A group for this place below that of the level's sounds, so it can be faded without
        // touching other places. It starts silent, as the place starts hidden.
        auto* group = manager.addSoundGroup("sound_g_" + this->name,
                                            manager.getSoundGroup(GlobalParametrs::AUDIO_G_LEVEL_SOUNDS));
        group->volume = 0;
        sounds_->group = group->name;
        ambience_ = sounds_->createAllRandomSoundsSequences(group->name);
        for (auto* sequence : ambience_) sequence->autoEvent = false;
        surfaces_ = sounds_->createStepsSurfaces("hero");
    }
}

void Location::enter() {
    // The old place is hidden first, so its step surfaces are gone before the new ones are added.
    // Entering the place one is already in hides nothing.
    if (Location* before = std::exchange(level().location, this); before && before != this) before->hide();
    show();
}

void Location::show() {
    if (std::exchange(here_, true)) return;
    for (const auto& [key, part] : parts_) part->visible = true;
    for (auto* part : standing_) part->visible = true;
    if (music_) {
        music_->volume = 0;
        music_->play({.loops = -1});
        level().owner.tween(fadeTime).to(music_->volume, musicVolume_).style(ease::inOut);
    }
    if (!sounds_) return;
    level().fadeSounds(sounds_->group, {});
    for (auto* sequence : ambience_) sequence->play();
    if (hero && hero->getSteps()) hero->getSteps()->addSurfaces(surfaces_);
}

void Location::hide() {
    // everywhere_ is tested first, so the level itself never loses its here_ flag. For other
    // places a second call finds the flag already false and returns.
    if (everywhere_ || !std::exchange(here_, false)) return;
    for (const auto& [key, part] : parts_) part->visible = false;
    for (auto* part : standing_) part->visible = false;
    if (music_)
        level().owner.tween(fadeTime).to(music_->volume, 0).style(ease::inOut).then([this] {
            // The place may have been entered again during the fade; then here_ is true and the
            // music must play on.
            if (!here_) music_->stop();
        });
    if (!sounds_) return;
    level().fadeSounds(sounds_->group, {.volume = 0});
    if (hero && hero->getSteps()) hero->getSteps()->removeSurfaces(surfaces_);
}

stage::Container* Location::layer(const std::string& key) {
    stage::Container* whole = layers_.getLayer(key);
    if (!whole) {
        stage::report("layer", "there's no \"" + key + "\"");
        whole = layers_.getLayer("root");
    }
    if (everywhere_) return whole;
    // A new key gives a null pointer, so the part is made on first use. It lies above what the
    // layer holds by then, so the order in which places first ask for a layer matters.
    stage::Container*& part = parts_[key];
    if (!part) {
        part = whole->add(make<stage::Container>());
        part->name = name;
        // A part first asked for while the place is hidden has to start hidden, since hide() has
        // already run or isn't due.
        part->visible = here_;
    }
    return part;
}

/// A row's object, which isn't in a layer yet.
static stage::DisplayObject* objectOf(const SceneThing& row) {
    std::string thingName = row.key;
    stage::DisplayObject* object;
    if (thingName.starts_with(clipPrefix)) {
        auto* clip = getGafMovieClip(thingName);
        clip->loop = !(row.look & look::once);
        if (row.look & look::playing) clip->play();
        object = clip;
        // The clip is fetched by its full key, but its default name drops the prefix: "gaf_boat"
        // is found as "boat".
        thingName.erase(0, clipPrefix.size());
    } else {
        object = getImage(thingName, row.atlas);
    }
    object->name = row.name ? row.name : thingName;
    object->setPosition(row.x, row.y);
    object->setPivot(row.pivotX, row.pivotY);
    if (row.look & look::centred) object->centrePivot();
    // Art stored at a quarter of its size is enlarged four times, and mirroring turns only x
    // around. With both flags, scales of 0.5 and 0.5 become -2 and 2.
    const double size = row.look & look::quarter ? 4 : 1;
    object->setScale(row.scaleX * (row.look & look::mirrored ? -size : size), row.scaleY * size);
    object->rotation = row.turn * Util::TO_RADIANS;
    object->visible = !(row.look & look::hidden);
    object->touchable = false;
    return object;
}

void Location::addThings(const std::vector<SceneThing>& things) {
    for (const SceneThing& row : things) {
        auto* object = objectOf(row);
        // With a repeated name the first thing keeps it. The second is reported and still put into
        // the scene, but thing() won't find it.
        if (!things_.emplace(object->name, object).second)
            stage::report("scene", name + " has two things called \"" + object->name + "\"");
        if (row.foot)
            addStanding(object, layers_.getLayer(row.layer), *row.foot);
        else
            layer(row.layer)->add(object);
    }
}

void Location::hideThing(const SceneThing& row, double width, double height) {
    auto* object = objectOf(row);
    // The watermark is given the row's place, so the object itself must sit at zero or the offset
    // would count twice. A width or height of 0 is replaced by the object's own, each by itself.
    object->setPosition(0, 0);
    level().createWatermark(row.x, row.y, width ? width : object->width(), height ? height : object->height(),
                            layer(row.layer), object);
}

void Location::addStanding(stage::DisplayObject* object, stage::Container* layer, double foot) {
    if (everywhere_) return layers_.addSortObject(layer, layer->add(object), foot);
    // Sorting happens in the layer shared with the actors, so the place's part can't be used. A
    // container around each thing lets hide() and show() switch it without changing the visibility
    // that the story gave the thing itself.
    auto* part = layer->add(make<stage::Container>());
    part->add(object);
    part->visible = here_;
    standing_.push_back(part);
    // The container stays at zero, so the thing's own y has to be added: a y of 400 and a foot of
    // 20 sort at 420. In the level itself the object is sorted directly and the foot is passed as
    // it is.
    layers_.addSortObject(layer, part, object->y + foot);
}

stage::DisplayObject* Location::thing(const std::string& thingName) const {
    const auto found = things_.find(thingName);
    if (found != things_.end()) return found->second;
    stage::report("scene", name + ": there's no \"" + thingName + "\"");
    return getImage("");
}

stage::Clip* Location::clip(const std::string& clipName) const {
    if (auto* clip = dynamic_cast<stage::Clip*>(thing(clipName))) return clip;
    // If the name is missing or belongs to an image, a clip is fetched by its full key instead. It
    // isn't put into a layer here.
    return getGafMovieClip(clipPrefix.data() + clipName);
}

stage::Clip* Location::start(const std::string& clipName) const {
    auto* started = clip(clipName);
    started->visible = true;
    started->playFrom(1);
    return started;
}

// The path map is passed by address, so it must outlive the walk, and for a floor the area as
// well. The shift is the foot's with its sign turned: 60 gives -60.
MoveData Location::heroOn(const PathMap& way) const {
    return {.speed = level().heroSpeed, .pathMap = &way, .shiftY = -static_cast<double>(hero->footShiftY)};
}

void Location::play(stage::Story story) {
    level().owner.play(std::move(story));
}

// The deed is taken by value, so the coroutine's frame owns it, and co_return is what makes this
// function a story.
stage::Story Location::atOnce(std::function<void()> deed) {
    deed();
    co_return;
}

stage::Wait Location::walkTo(stage::Point target) {
    return hero->walk(target, {.speed = level().heroSpeed});
}

stage::Wait Location::walkTo(stage::Point target, const PathMap& way) {
    return hero->walk(target, heroOn(way));
}

stage::Wait Location::walkExactlyTo(stage::Point target, const PathMap& way) {
    MoveData data = heroOn(way);
    data.exactly = true;
    return hero->walk(target, data);
}

stage::Story Location::approach(stage::Story walk) {
    // Turning back is allowed only while the walk lasts; once it's over, the rest of the action is
    // protected again.
    level().allFloors->mayTurnBack(true);
    co_await std::move(walk);
    level().allFloors->mayTurnBack(false);
}

stage::Wait Location::walkTogether(stage::Point heroTo, Actor* other, stage::Point otherTo) {
    return stage::all(walkTo(heroTo), other->goTo(otherTo));
}

stage::Clip* Location::cutTo(const std::string& clipName, Actor* with) {
    if (hero->moving()) hero->move.stop();
    hero->hide();
    // There is room for one companion, so cuts can't be nested: a second cutTo before cutBack
    // would forget the first one and leave him hidden.
    cutWith_ = with;
    if (with) {
        if (with->moving()) with->move.stop();
        with->hide();
    }
    return start(clipName);
}

void Location::cutBack(stage::Clip* clip) {
    clip->visible = false;
    clip->stop();
    hero->show();
    // The companion is forgotten as he is shown, so a later cut without one doesn't show him
    // again.
    if (Actor* with = std::exchange(cutWith_, nullptr)) with->show();
}

stage::Story Location::perform(std::string clipName, std::string sound, Performance part) {
    if (!sound.empty()) playSceneSound(sound);
    auto* performance = cutTo(clipName, part.with);
    co_await played(performance, part.from, part.to);
    cutBack(performance);
    if (!part.rest) co_return;
    // cutBack has just hidden the clip, so it must be shown again to rest. With the default range
    // and a rest of 12 it plays to its last frame and then stands at frame 12.
    performance->visible = true;
    performance->stopAt(part.rest);
}

/// How far a part of the screen must move to be seen whole.
static stage::Point wayOntoScreen(const stage::Rect& part) {
    // Works on one axis. With a screen end of 1000 and the margin of 10, a part from -30 to 100
    // moves by 40, and one from 900 to 1020 by -30. If it sticks out on both sides, the two are
    // added.
    const auto way = [](double from, double to, double end) {
        return std::max(screenMargin - from, 0.0) + std::min(end - screenMargin - to, 0.0);
    };
    return {way(part.x, part.right(), screen.right()), way(part.y, part.bottom(), screen.bottom())};
}

void Location::keepBesideHero(const std::string& thoughtName, stage::Point shift) {
    auto* bubble = clip(thoughtName);
    // The bounds are measured once, in the clip's own coordinates, so later frames with other
    // outlines don't make it jump about.
    level().addForUpdate([this, bubble, shift, drawn = bubble->drawnBounds()] {
        bubble->setPosition(hero->position() + shift);
        if (!bubble->shown() || !screen.contains(hero->toRoot({}))) return;
        // The clip must already be at its wished place, because the matrix depends on it.
        const stage::Point way = wayOntoScreen(bubble->matrixToRoot().apply(drawn));
        const auto& layer = *bubble->parent();
        // The way is measured on the screen, so the position is taken to root coordinates, moved
        // there and brought back; a scaled layer would otherwise distort the step.
        bubble->setPosition(layer.fromRoot(layer.toRoot(bubble->position()) + way));
    });
}

Area* Location::addSpot(const ActionSpot& spot) {
    auto* area = Area::createRectArea(layer("level_areas"), spot.width, spot.height, spot.at.x, spot.at.y, spot.cursor);
    area->name = spot.name;
    // The marker is given in the layer but set relative to the area: a marker at 120, 80 for a
    // spot at 100, 100 is set at 20, -20.
    if (spot.marker) area->markAt(*spot.marker - spot.at);
    area->setEnable(false);
    return area;
}

Area* Location::addActionArea(const ActionSpot& spot, std::function<stage::Story()> action,
                              std::function<bool()> condition, const Passage& passage) {
    auto* area = addSpot(spot);
    area->addOnClickListener([action = std::move(action)](const AbstractAction& click) {
        level().allFloors->begin(click.area, click.touch.at, action);
    });
    // The place must be shown and the condition hold; without a condition only the first counts.
    // allFloors gets this test alone, while the tap also needs a free hero within reach.
    const auto usable = [this, condition = std::move(condition)] { return here_ && (!condition || condition()); };
    // The spot is copied, since it may be a temporary such as the one from around(). The distance
    // must be less than reach, so the default of infinity lets any finite distance pass.
    area->setCheckEnableFunction([spot, usable] {
        return level().heroFree() && level().heroDistance(spot.reachedFrom.value_or(spot.at)) < spot.reach && usable();
    });
    level().allFloors->addThing(area, usable, passage);
    return area;
}

/// To the left of it.
ActionSpot Location::around(const stage::Rect& room) {
    // The area is given by its centre, half its width to the left: for a room at x 400 that is
    // -1100, so it spans -2600 to 400.
    return {"around_room", farOut, room.height, {room.x - farOut / 2, room.centre().y}, anywhere, "transfer_left"};
}

/// And to the other sides.
void Location::addAround(Area& wayOut, const stage::Rect& room) {
    wayOut.unmark();
    wayOut.addPart({room.right(), room.y, farOut, room.height});
    // The strips above and below are wider than the room by farOut on both sides, so they fill the
    // corners too and only the room stays free.
    for (const double y : {room.y - farOut, room.bottom()})
        wayOut.addPart({room.x - farOut, y, room.width + 2 * farOut, farOut});
}

Area* Location::addApproach(const ActionSpot& spot, stage::Point to, const PathMap& way,
                            std::function<bool()> condition) {
    // The walk is started but not awaited, so this action ends at once while the hero is still on
    // his way. The way is held by reference and must outlive the area.
    const auto approach = [this, to, &way] {
        hero->move.to(to, heroOn(way));
        level().allFloors->comesNearer();
    };
    return addAction(spot, approach, std::move(condition));
}

MoveArea* Location::addFloor(const std::vector<stage::Rect>& floor, const PathMap& way,
                             std::function<bool()> condition) {
    auto* area = make<MoveArea>(layer("level_areas"), 0, 0);
    for (const auto& part : floor) area->addPart(part);
    area->addMoveObject(hero->move, heroOn(way));
    enableFloor(*area, std::move(condition));
    return area;
}

MoveArea* Location::addFloor(const stage::Rect& floor, double walkY, std::function<bool()> condition) {
    auto* area = make<MoveArea>(layer("level_areas"), floor.centre().x, walkY);
    area->name = "floor";
    // The area's origin lies on the walking line, so the rectangle is shifted from there: a floor
    // centred at y 600 with walkY 650 gets -50.
    area->addAreaRect(floor.width, floor.height, 0, floor.centre().y - walkY);
    area->leastDistance = leastWalk;
    area->addMoveObject(hero->move, {.speed = level().heroSpeed}, MoveArea::Aim::line);
    enableFloor(*area, std::move(condition));
    return area;
}

void Location::enableFloor(MoveArea& area, std::function<bool()> condition) {
    // here_ is read at each check, so the floors of a hidden place take no taps, and neither does
    // any floor while the hero is out of sight.
    area.setCheckEnableFunction([this, condition = std::move(condition)] {
        return here_ && level().heroFree() && hero->visible && (!condition || condition());
    });
}
