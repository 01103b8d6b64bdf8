/*
 * Sets up the capsule hall and steers what depends on where the hero is. init() makes layers and
 * scenery first, then the columns with their consoles, the hero, the parallax and the actions, and
 * starts the story last, when what it works with exists. The fields for key, owl and capsule are
 * shared state, which the conditions given to addAction() read to decide which spots act. update()
 * then runs once a frame.
 */
#include "game/level1/game.h"

#include "engine/util.h"
#include "game/ambient/shyanimal.h"
#include "game/ambient/sway.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/gui/levelsecret.h"
#include "game/core/gui/panelgui.h"
#include "game/level1/capsulemodule.h"
#include "game/level1/console.h"
#include "game/level1/scene.h"

static constexpr int swarmEnd = 49, bugsHidden = 109;  // frames
static constexpr double consoleDistance = 300, bugsDistance = 300;
static constexpr stage::Point hintShift{-275, -410};  // from the hero to the clip of what he thinks
static constexpr SwayData swayData{.leastTime = 5, .mostTime = 7, .weakest = 0.93, .strongest = 1.07};
static constexpr int secretCheatKey = 'Q';

Game::Game() : LegacyLevel("level1", {.startsMusic = false}) {}

void Game::init() {
    LegacyLevel::init();
    addLayers(scene::layers);
    addThings(scene::things);
    thing("red_key")->rotation = -90 * Util::TO_RADIANS;
    for (const char* bush : {"layer1_boosh1", "layer2_boosh1", "layer2_boosh2"}) {
        thing(bush)->setPivot(thing(bush)->width() / 2, thing(bush)->height());
        play(sway(thing(bush), Util::randomRangeInt(0, 1), swayData));
    }
    floorBugs = make<ShyAnimal>(clip("bugs_floar2"), swarmEnd, bugsHidden);
    doorBugs = make<ShyAnimal>(clip("bugs_doar"), swarmEnd, bugsHidden);
    addColumns();
    addGuides();

    addHero(scene::heroOut);
    hero->hide();
    for (const char* thought : scene::thoughts) keepBesideHero(thought, hintShift);
    addParallax(scene::parallax);
    addActions();
    addForUpdate([this] { update(); });
    act(opening());
}

void Game::addColumns() {
    auto* columns = layer("columns");
    column1 = make<CapsuleModule>(columns, 360, "6767*676", "kab_1_move");
    make<CapsuleModule>(columns, 833, "12431215");
    column3 = make<CapsuleModule>(columns, 1300, "31214341", "kab_2_move");
    column1->hideAway();
    // As a child of the capsules the owl rolls with them: it's at y 157 in position 3, and at 157
    // + 2 * 340 = 837, near the floor, in position 1.
    owl = column3->capsules->add(getGafMovieClip("gaf_owl_sleep"));
    owl->centrePivot();
    owl->setPosition(scene::owlInCapsule);
    owl->play();

    auto* consoles = layer("consoles");
    console1 =
        make<HeroConsole>(consoles, scene::console1, *column1, "1", getGafMovieClip("gaf_indicator_capsule_full"));
    console2 =
        make<Console>(consoles, scene::console2, *column3, "2", getImage("indicator_capsule_empty", "texture_atlas"));
}

void Game::addActions() {
    // In position 1 the owl's capsule is the lowest one in the window. Once the owl is awake, that
    // capsule is empty and there's nobody to knock at.
    const auto nestIsEmpty = [this] { return owlAwake && column3->position() == CapsuleModule::lowest; };
    owlArea = addAction(scene::owl, &Game::knockAtOwl, [=] { return !nestIsEmpty(); });
    addFloor(scene::floor, scene::heroY);
    const auto owlIsHigh = [this] { return !owlAwake && column3->position() != CapsuleModule::lowest; };
    auto* highOwl = addAction(scene::highOwl, &Game::thinkOfHighOwl, owlIsHigh);
    highOwl->unmark();
    // Its place is given for the column in position 3, so it's handed over before any roll, and
    // from then on it moves with the owl.
    column3->capsules->adopt(highOwl);
    addAction(scene::hive, &Game::thinkOfKey, [this] { return key == Key::inHive && !owlAwake; })->unmark();
    addAction(scene::key, &Game::takeKey, [this] { return key == Key::onFloor; });
    exit = addAction(scene::door, &Game::tryDoor);
    // The lambda reads column1Area when it runs, since the field is set only after addAction() has
    // returned.
    column1Area = addAction(
        scene::column1, [this] { return knockInVain(1, column1Area); }, [this] { return capsuleClosed; });
    column2Area = addAction(scene::column2, [this] { return knockInVain(2, column2Area); });
}

void Game::addGuides() {
    for (SceneThing guide : scene::guides) {
        const std::string desktopKey = std::string(guide.key) + "_desktop";
        // Only the key changes, for example from gaf_zoom to gaf_zoom_desktop; the name guide_zoom
        // serves both kinds of screen.
        if (!stage::Stage::current().touchScreen) guide.key = desktopKey.c_str();
        addThings({guide});
    }
}

void Game::createSecret(const std::string& name) {
    if (name != "med_bot") return;
    auto* secret = column1->capsules->add(make<LevelSecret>(name, 80, 80));
    // Below the window in position 3, as 1040 is more than 934. One step up brings it to 700, into
    // sight.
    secret->setPosition(scene::medBot);
    secret->showClip("gaf_bonus_med_bot");
}

void Game::cheat(int pressed) {
    if (pressed == secretCheatKey) panelGUI->showSecretUnlockAnim("med_bot");
}

void Game::update() {
    const bool free = heroFree();
    for (Console* console : std::initializer_list<Console*>{console1, console2}) {
        console->setActive(free);
        // Decided only while the hero is free, so otherwise a console stays as it was. At heroOut
        // he's 223 across and 152 down from the first console, about 270 away, so it's shown.
        if (free) console->setShown(distance(hero->position(), console->position()) < consoleDistance);
    }
    if (free) floorBugs->scared = distance(hero->position(), clip("bugs_floar2")->position()) < bugsDistance;
}
