#include "game/core/basiclevel.h"

#include "engine/audio/soundsdefinition.h"
#include "game/core/actors/hero.h"
#include "game/core/gui/inventory.h"
#include "game/core/gui/panelgui.h"
#include "game/core/managers/cursor.h"
#include "game/core/managers/touchmanager.h"
#include "game/core/managers/zoom.h"
#include "game/core/preloader.h"
#include "game/tools/movearea.h"
#include "game/tools/parallax.h"

BasicLevel::BasicLevel(std::string levelName, LevelFiles files)
    : LevelBase(std::move(levelName), std::move(files)), layersManager(getRoot()), locationsManager(getOwner()) {
    signals.setState("level_phase", "create");
    layerGame = layersManager.add("game");
    layerZoom = layersManager.add("zoom", "game");
    layerLevel = layersManager.add("level", "zoom");
    layerPreloader = layersManager.add("preloader");
    layerGui = layersManager.add("gui", "game");
    inventory = getOwner().make<Inventory>(layerGui);
    layerNotebook = layerGui->add(getOwner().make<stage::Container>());
    panelGUI = getOwner().make<PanelGUI>(layerGui);

    screenBlackOver = getRoot()->add(makeCover(0x000000));
    screenBlackOver->alpha = 0;
    screenWhiteOver = getRoot()->add(makeCover(0xFFFFFF));
    screenWhiteOver->visible = false;

    zoom = getOwner().make<Zoom>(layerZoom);
    cursor = getRoot()->add(getOwner().make<Cursor>());
    touchManager = getOwner().make<TouchManager>();
    preloader = getOwner().make<Preloader>(layerPreloader);
    getOwner().everyTick([this] { onEnterFrame(); });
}

void BasicLevel::onEnterFrame() {
    moveCursor();
    updateScene();
    if (getOwner().ended()) return;
    layersManager.sort();
    if (parallax) parallax->update();
}

void BasicLevel::updateScene() {
    followHero();
    runUpdates();
    runFrameListeners();
}

stage::DisplayObject* BasicLevel::getHeroSprite() {
    return hero;
}

void BasicLevel::addHero(stage::Container* layer, double x, double y) {
    hero = Hero::create(layer, x, y);
    hero->name = "hero";
    hero->initSteps(GlobalParametrs::AUDIO_G_LEVEL_SOUNDS, audioListenerCamera,
                    sceneSounds()->createStepsSurfaces("hero"), true, layer);
}

void BasicLevel::act(stage::Story action) {
    if (std::exchange(acting_, true)) return;
    getOwner().play(std::move(action), [this] { acting_ = false; });
}

bool BasicLevel::heroFree() const {
    return hero && !acting_ && signals.getState("gameplay_phase") == "game";
}

stage::Wait BasicLevel::walkTo(stage::Point target) {
    return hero->walk(target, {.speed = heroSpeed});
}

stage::Wait BasicLevel::walkTo(stage::Point target, const PathMap& way) {
    return hero->walk(target, heroOn(way));
}

MoveData BasicLevel::heroOn(const PathMap& way) const {
    return {.speed = heroSpeed, .pathMap = &way, .shiftY = -static_cast<double>(hero->footShiftY)};
}

stage::Clip* BasicLevel::start(const std::string& name) const {
    auto* started = clip(name);
    started->visible = true;
    started->playFrom(1);
    return started;
}

stage::Clip* BasicLevel::cutTo(const std::string& clipName) {
    hero->hide();
    return start(clipName);
}

void BasicLevel::cutBack(stage::Clip* clip) {
    clip->visible = false;
    clip->stop();
    hero->show();
}

Area* BasicLevel::addSpot(stage::Container* layer, const ActionSpot& spot) {
    auto* area = Area::createRectArea(layer, spot.width, spot.height, spot.at.x, spot.at.y, spot.cursor);
    area->name = spot.name;
    area->setEnable(false);
    return area;
}

Area* BasicLevel::addAction(stage::Container* layer, const ActionSpot& spot, std::function<stage::Story()> action,
                            std::function<bool()> condition) {
    auto* area = addSpot(layer, spot);
    area->addOnClickListener([this, action = std::move(action)] { act(action()); });
    area->setCheckEnableFunction([this, spot, condition = std::move(condition)] {
        return heroFree() && distance(hero->position(), spot.at) < spot.reach && (!condition || condition());
    });
    return area;
}

MoveArea* BasicLevel::addFloor(stage::Container* layer, const std::vector<stage::Rect>& floor, const PathMap& way,
                               std::function<bool()> condition) {
    auto* area = make<MoveArea>(layer, 0, 0);
    for (const auto& part : floor) area->addAreaRect(part.width, part.height, part.centre().x, part.centre().y);
    area->addMoveObject(hero->move, "move_by_path_map", heroOn(way));
    area->setCheckEnableFunction(
        [this, condition = std::move(condition)] { return heroFree() && (!condition || condition()); });
    return area;
}
