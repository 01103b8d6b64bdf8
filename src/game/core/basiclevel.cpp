#include "game/core/basiclevel.h"

#include "game/core/actors/hero.h"
#include "game/core/gui/inventory.h"
#include "game/core/gui/panelgui.h"
#include "game/core/managers/cursor.h"
#include "game/core/managers/touchmanager.h"
#include "game/core/managers/zoom.h"
#include "game/core/preloader.h"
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
    followHero();
    runUpdates();
    runFrameListeners();
    if (getOwner().ended()) return;
    layersManager.sort();
    if (parallax) parallax->update();
}

stage::DisplayObject* BasicLevel::getHeroSprite() {
    return hero;
}
