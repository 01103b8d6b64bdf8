/*
 * Builds the level: layers, things, lamps, the hero and the areas he can act in, and then starts
 * the stories that run by themselves. Much is decided by conditions read later: above tells in
 * which upper room he is, battery->isThrown() ends the dark phase, and powered lets the doors
 * work. addUpperRoom() gives each upper room its ways, doors, pipes and console. init() has to
 * keep its order, because later steps look up things by name and use the objects made before.
 */
#include "game/level2/game.h"

#include "engine/util.h"
#include "game/ambient/shyanimal.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/level2/objects/consolebattery.h"
#include "game/level2/objects/doormodule.h"
#include "game/level2/objects/terminal.h"
#include "game/level2/scene.h"

static constexpr int animalAtEase = 340, animalHidden = 356;  // frames
static constexpr double animalDistance = 150;
static constexpr double besideChair = 40;
static constexpr double darkReach = 200;
static constexpr stage::Point hintShift{-260, -450};                // from the hero
static constexpr stage::Point liftArea{40, 0}, liftMarker{0, -44};  // from the middle of the door

Game::Game() : LegacyLevel("level2") {}

void Game::init() {
    LegacyLevel::init();
    addLayers(scene::layers);
    auto* panels = layersManager.add("panels", "level");
    addThings(scene::things);
    addLamps();
    battery = make<ConsoleBattery>(panels, layer("doors"));
    terminal = make<Terminal>(layer("background"), scene::screen.at, clip("terminal_keyboard"));
    animal = make<ShyAnimal>(clip("animal"), animalAtEase, animalHidden);

    addHero(scene::heroOutside);
    keepBesideHero("help_1", hintShift);
    addParallax(scene::parallax);
    addActions();
    addForUpdate([this] { update(); });
    play(hint());
    play(power());
    act(arrive());
}

void Game::addLamps() {
    for (const auto& [name, room] : scene::lamps) {
        auto* lamp = thing(name);
        const stage::Point top{lamp->x + lamp->width() / 2, lamp->y};
        auto* particles = layer("overs")->add(getGafMovieClip("gaf_particles_lamp"));
        particles->centrePivot();
        particles->setPosition(top.x, top.y + lamp->height() / 2);
        particles->touchable = false;
        particles->play();
        auto* lit = layer("overs")->add(make<stage::Container>());
        // The mask keeps the light of a lamp inside its own room.
        lit->mask = make<stage::Quad>(room.width, room.height);
        lit->mask->setPosition(room.x, room.y);
        make<LampLight>(lit, top, scene::lampLight);
    }
}

/// Where areas overlap, the later one takes the tap.
void Game::addActions() {
    addFloor(scene::hall, scene::belowY, [this] { return !above; });
    // The rooms are taken by reference because above holds the address of one and is compared with
    // it; a copy would not match.
    for (std::size_t gate = 0; const auto& room : scene::upperRooms) addUpperRoom(room, gate++);
    addAction(scene::flower, &Game::smellFlower);
    // More than 40 away, so that the chair no longer takes a tap once he is at it.
    addAction(scene::chair, &Game::sitDown, [this] { return above && heroDistance(scene::chair.at) > besideChair; });
    addAction(
        scene::battery, [this]() -> stage::Story { co_await battery->show(); },
        [this] { return !battery->isThrown(); });
    // Added before the real areas of the screen and the exit, so those win where both are active.
    addDark(scene::darkScreen);
    addDark(scene::shutExit);
    addAction(scene::screen, &Game::knock, [this] { return terminal->waits && terminal->heroIsNear(); });
    exit = addAction(scene::exit, &Game::leave, [this] { return exitOpen; });
}

void Game::addUpperRoom(const scene::UpperRoom& room, std::size_t gate) {
    addFloor(room.floor, scene::aboveY, [this, &room] { return above == &room; });
    auto* below = addDoor(room.liftBelow);
    auto* up = addDoor(room.liftAbove);
    // From an upper room, the way down and the way to the other room both begin with this room's
    // lift. 1 - gate picks the other room, 1 for 0 and 0 for 1, so it holds for just two of them.
    for (const ActionSpot& spot : {scene::downstairs, scene::upperRooms[1 - gate].upstairs})
        addWay(
            room.liftBelow, spot, [this, up, below, &room] { return takeLift(*up, *below, room); },
            [this, &room] { return above == &room; });
    const auto canGoUp = [this] { return !above && battery->isThrown(); };
    const auto goUp = [this, up, below, &room] { return takeLift(*below, *up, room); };
    addWay(room.liftBelow, room.upstairs, goUp, canGoUp);
    const auto addLift = [&](const char* name, DoorModule* from, DoorModule* to, const char* cursor) {
        const auto* door = clip("door_" + std::string(name));
        ActionSpot spot{name, door->width(), door->height(), from->middle + liftArea, anywhere, "walk_right"};
        addDark(spot);
        // Bridges the time between the battery being thrown and the power coming on. After that
        // the entry below takes over, as soon as the door is open.
        if (from == below) addEntry(room.liftBelow, spot, goUp, [=, this] { return canGoUp() && !powered; });
        spot.cursor = cursor;
        spot.marker = from->middle + liftMarker;
        addEntry(
            room.liftBelow, spot, [this, from, to, &room] { return ride(*from, *to, room); },
            [from] { return from->isOpen(); });
    };
    addLift(room.liftBelow, below, up, "transfer_right");
    addLift(room.liftAbove, up, below, "transfer_left");

    auto* pipes = make<MinigameN>(room.pipes, thing(room.glow));
    pipes->name = std::string(room.console.name) + "_pipes";
    // Pushed in the order of the rooms, so the index in consoles is the gate.
    consoles.push_back(addAction(
        room.console, [this, pipes, gate, &room] { return mend(*pipes, gate, room); },
        [this, &room] { return above == &room; }));
}

/// Until there's power he only thinks of the lever there.
void Game::addDark(ActionSpot spot) {
    spot.reach = darkReach;
    // Counted from the hall floor straight under the spot, so he can think about a lift door
    // upstairs from below.
    spot.reachedFrom = stage::Point{spot.at.x, scene::belowY};
    addAction(
        spot, [this, x = spot.at.x] { return missPower(x); }, [this] { return !battery->isThrown(); })
        ->unmark();
}

DoorModule* Game::addDoor(const std::string& name) {
    return make<DoorModule>("door_" + name, clip("door_" + name), thing("light_" + name),
                            [this] { return powered && heroFree(); });
}

void Game::update() {
    // Set afresh in each update, so the animal is no longer scared once he is 150 away.
    animal->scared = heroDistance(clip("animal")->position()) < animalDistance;
}
