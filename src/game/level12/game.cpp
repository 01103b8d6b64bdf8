/*
 * Builds the waterfall level and connects its tap areas to the stories declared in the class.
 * init() adds the lists from scene.h in a fixed order, because things added later to a layer stand
 * in front of those already there; the puzzle goes in between two of them. addActions() comes
 * after the puzzle is made, since its conditions ask the puzzle for its state, and arrive() starts
 * last, when the whole scene stands.
 */
#include "game/level12/game.h"

#include "engine/util.h"
#include "game/ambient/levelfog.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/managers/camera.h"
#include "game/level12/objects/stonepuzzle.h"
#include "game/level12/scene.h"

using stage::Story;

static constexpr double leastSway = 0.01, mostSway = 0.035;  // radians
static constexpr double leastSwayTime = 2, mostSwayTime = 6, longestStill = 0.2;
static constexpr double cheatCameraSpeed = 300, cheatView = 640;

Game::Game()
    : BasicLevel("level12", {.gafBundles = {"gaf_main", "golem", "circles_center_active", "gaf_obelisk"},
                             .atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    BasicLevel::init();
    addHero(scene::heroOutside);
    dryad = addDriada(scene::dryadOutside);
    addParallax();
    camera = make<Camera>(layerLevel, 0, 0, scene::width, scene::height);
    camera->setPosition(scene::meadowView.x, scene::meadowView.y);
    // Only the camera's y is passed on to the listener, on every update, so sounds follow the view
    // as it climbs.
    addForUpdate([this] { audioListenerCamera->y = camera->getY(); });

    addThings(scene::gorge);
    addBranches(scene::pinkBranches, "_pink");
    addBranches(scene::greenBranches, "");
    addThings(scene::waterfall);
    make<LevelFog>(layer("level_bg_2"), LevelFogData::level12Far);
    addThings(scene::spray);
    addThings(scene::meadow);
    puzzle = make<StonePuzzle>(layer("level_content_bg"), layer("level_minigames"));
    addThings(scene::beforeThePuzzle);
    nearFog = layer("level_content_og")->add(make<stage::Container>());
    make<LevelFog>(nearFog, LevelFogData::level12Near);
    sceneSound("waterfall_loop")->play({.loops = -1});

    notebook = make<HelpNotebook>("help_notebook_12", scene::notebookPage);
    hideThing(scene::spirit, scene::spiritReach, scene::spiritReach);
    addActions();
    act(arrive());
}

/// Where areas overlap, the later one takes the tap.
void Game::addActions() {
    addFloor(scene::floor, scene::heroWay)->name = "meadow";
    const auto unsolved = [this] { return !puzzle->solved(); };
    addAction(scene::obelisk, &Game::useObelisk, unsolved);
    for (const ActionSpot& circle : scene::circlesOverMeadow) {
        auto* area = addAction(circle, &Game::useObelisk, unsolved);
        area->unmark();
        // The press itself makes the rings under the finger wobble through touched(), although the
        // puzzle isn't open yet; useObelisk() is the area's own action.
        area->onTouch([this](const stage::Touch& touch) {
            if (touch.phase == stage::TouchPhase::began) puzzle->touched(touch.at);
        });
    }
    backToMeadow = addSpot(scene::backRight);
    // The second rectangle is placed relative to the first: 380 - 1528 = -1148, so one area covers
    // both lower corners.
    backToMeadow->addAreaRect(scene::backRight.width, scene::backRight.height,
                              scene::backLeft.x - scene::backRight.at.x, 0);
    // There is no way back while a ring turns or a light is on its way, nor once the puzzle is
    // solved.
    backToMeadow->setCheckEnableFunction([this] { return puzzle->open && puzzle->rests() && !puzzle->solved(); });
    addAction(scene::waterfallEdge, &Game::lookAtWaterfall);
    addAction(scene::golem, &Game::wakeGolem);
}

void Game::addBranches(stage::Point at, const std::string& kind) {
    auto* tree = layer("level_bg_2")->add(make<stage::Container>());
    tree->setPosition(at);
    for (const auto& [number, shift] : scene::branches) {
        auto* branch =
            tree->add(getImage("tree_branches" + kind + "/branch" + std::to_string(number) + kind, "texture_atlas"));
        branch->setPosition(shift);
        play(sway(branch));
    }
}

Story Game::sway(stage::Image* branch) {
    // Never ends. The sign flips on each pass, so the branch always swings over to the other side,
    // by 0.01 to 0.035 radians in 2 to 6 seconds; the random first side, times and angles keep the
    // branches out of step.
    for (double side = Util::randomRangeInt(0, 1) ? 1 : -1;; side = -side) {
        co_await tweened(branch, Util::randomRangeNumber(leastSwayTime, mostSwayTime),
                         {.skewY = side * Util::randomRangeNumber(leastSway, mostSway), .style = ease::inOut});
        co_await pause(0, longestStill);
    }
}

void Game::cheat(int key) {
    // R raises the view to y 640 and Y brings it back to the meadow, both at the current x.
    if (key == 'R') play(camera->move(camera->getX(), cheatView, cheatCameraSpeed, ease::inOut));
    if (key == 'Y') play(camera->move(camera->getX(), scene::meadowView.y, cheatCameraSpeed, ease::inOut));
    if (key == 'W' || key == 'Q') play(puzzle->shine());
    // At the obelisk the story goes on by itself; elsewhere nothing else would open the way.
    if (!teleportLit && (key == 'Q' || (key == 'W' && !puzzle->open))) play(lightTeleport());
    if (key == 'E') start("obelisk_top");
}
