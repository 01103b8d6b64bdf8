#include "game/core/basiclevel.h"

#include "game/core/managers/cursor.h"
#include "game/core/managers/touchmanager.h"
#include "game/core/managers/zoom.h"

BasicLevel::BasicLevel(std::string levelName)
    : LevelBase(std::move(levelName), "create"), layersManager(getRoot()), locationsManager(getOwner()) {
    layerGame = layersManager.add("game");
    layerZoom = layersManager.add("zoom", "game");
    layerLevel = layersManager.add("level", "zoom");
    layerPreloader = layersManager.add("preloader");
    layerGui = layersManager.add("gui", "game");
    layerNotebook = getOwner().make<stage::Container>();
    layerGui->add(layerNotebook);

    screenBlackOver = getRoot()->add(makeCover(0x000000));
    screenBlackOver->alpha = 0;
    screenWhiteOver = getRoot()->add(makeCover(0xFFFFFF));
    screenWhiteOver->visible = false;

    zoom = getOwner().make<Zoom>(layerZoom);
    cursor = getRoot()->add(getOwner().make<Cursor>());
    touchManager = getOwner().make<TouchManager>();
    getOwner().everyTick([this] { onEnterFrame(); });
}

void BasicLevel::onEnterFrame() {
    moveCursor();
    followHero();
    runUpdates();
    runFrameListeners();
    if (!getOwner().ended()) updateParallax();
}
