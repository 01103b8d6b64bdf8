/*
 * Sets up the yard and the booth and ties taps to the hero's stories. Nearly all areas are there
 * from the start, and conditions on inBooth, admitted and the cards on show decide at each moment
 * which of them answer. The crane, its console and the gate's console are objects of their own;
 * the gate's console reports each scan by a signal, which starts sweep(). Once the scene is
 * complete, init() starts fetchBomb() in the background and arrive() as the hero's action.
 */
#include "game/level4_1/game.h"

#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/core/gui/smallpanel.h"
#include "game/level4_1/objects/doorconsole.h"
#include "game/level4_1/objects/magnetcrane.h"
#include "game/level4_1/objects/minigamemagnet.h"
#include "game/level4_1/scene.h"

static constexpr stage::Point helpShownAt{330, 270};
static constexpr int robotBehindHero = 20;
static constexpr double helpScale = 0.2;  // in the booth

namespace {

/// The strokes that the crane's console knows.
class MagnetHelp : public SmallPanel {
public:
    explicit MagnetHelp(stage::Container* layer)
        : SmallPanel(layer, {.place = helpShownAt,
                             .from = {.shift = scene::help.at - helpShownAt, .scale = helpScale},
                             .showSound = "crane_help_show",
                             .hideSound = "crane_help_hide"}) {
        add(getImage("magnet_help", "texture_atlas"))->centrePivot();
    }
};

}  // namespace

Game::Game() : LegacyLevel("level4_1", {.atlases = {"texture_atlas", "texture_atlas_notebook"}}) {}

void Game::init() {
    LegacyLevel::init();
    addLayers(scene::layers);
    addThings(scene::things);
    notebook = make<HelpNotebook>("level4_1_notebook_page", scene::notebookPage);
    hideThing(scene::spirit, scene::spiritSize, scene::spiritSize);

    // The robot and the hero start outside and hidden; the stories bring them in.
    robot = addRobo(scene::robotOutside, robotBehindHero);
    robot->hide();
    addHero(scene::heroOutside);
    hero->hide();
    for (const char* bubble : {"bubble_magnet", "bubble_drop", "bubble_alarm", "bubble_owl"})
        keepBesideHero(bubble, scene::bubbleFromHero);
    addParallax(scene::parallax);

    // The crane must exist before its console, which works on it by reference, and before
    // addActions(), whose conditions look into its heaps.
    crane = make<MagnetCrane>(layer("magnet_crane"));
    craneConsole = make<MinigameMagnet>(layer("level_minigames"), layer("booth"), *crane);
    // Added only after the crane and its console have been made.
    addThings(scene::boothFront);
    alarm = sceneSound("alarm");
    addActions();
    addHelp();
    play(fetchBomb());
    act(arrive());
}

/// Where areas overlap, the later one takes the tap.
void Game::addActions() {
    // Yard and booth share the screen, so their floors have opposite conditions and just one of
    // them is active at a time.
    addFloor(scene::yard, scene::way, [this] { return !inBooth; })->name = "yard";
    addFloor(scene::boothFloor, scene::inBoothY, [this] { return inBooth; });
    addWay("booth", scene::boothIn, &Game::enterBooth, [this] { return !inBooth; });
    addWayAround("booth", scene::boothWalls, &Game::leaveBooth, [this] { return inBooth; });
    addWay("booth", scene::boothOut, &Game::leaveBooth, [this] { return inBooth; });
    addAction(scene::stool, &Game::driveCrane, [this] { return inBooth; });
    addAction(
        scene::owl, [this] { play(thought(clip("bubble_owl"), "")); },
        [this] { return !inBooth && clip("owl_with_card")->visible; })
        ->unmark();
    // Answers only while the left heap holds the card, so it goes away by itself when the crane
    // lifts it.
    addAction(scene::heapCard, &Game::missCard, [this] {
        return !inBooth && crane->heaps[MagnetCrane::left] == MagnetCrane::Load::card;
    })->unmark();
    auto* hanging =
        addAction(scene::hangingCard, &Game::lookAtMagnet, [this] { return !inBooth && clip("magnet_card")->visible; });
    hanging->unmark();
    // The card swings with the magnet, so its area is moved after it on every update. The pointer
    // is captured by copy because the local variable is gone by then.
    addForUpdate([=, this] { hanging->setPosition(clip("magnet_card")->position() + scene::clumpOnMagnet); });
    // Shares gateAtEdge with the exit below. Their conditions exclude each other: this one needs
    // admitted to be false, the exit needs it true and the gate open.
    addAction(scene::gate, &Game::tryGate, [this] { return !inBooth && !admitted; })->addPart(scene::gateAtEdge);
    console = addAction(scene::console, &Game::useConsole);
    // The second area lies beside the console, and a tap on it ends DoorConsole::used().
    gateConsole = make<DoorConsole>(layer("level_minigames"), addSpot(scene::besideConsole));
    // Sent at the start of a scan, so the sweep runs along with the console's own animation.
    gateConsole->signals.addSignalListener("scan", [this](bool accepted) { play(sweep(accepted)); });
    addAction(scene::exit, &Game::leave, [this] { return admitted && gateOpen; })->addPart(scene::gateAtEdge);
}

/// It can be looked at also from the stool, so its area lies above that which ends the crane's console.
void Game::addHelp() {
    help = make<MagnetHelp>(layer("content_og"));
    const ActionSpot& spot = scene::help;
    // One tap shows the help and the next hides it.
    auto* area = Area::createRectArea(layer("level_minigames"), spot.width, spot.height, spot.at.x, spot.at.y,
                                      spot.cursor, [this] { help->setShown(!help->is("show")); });
    area->name = spot.name;
    area->setCheckEnableFunction(
        [this] { return (heroFree() || seated) && heroDistance(scene::help.at) < scene::help.reach; });
}

MoveData Game::robotOn(const PathMap& way) const {
    // Keeps the address of the way, which must outlive the move. The negative shift lifts the
    // robot above the line.
    return {.speed = roboSpeed, .pathMap = &way, .shiftY = -scene::robotAboveWay};
}
