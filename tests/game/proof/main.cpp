/*
 * A small playable level that leads through the engine's parts: walking, a lever and a door, a
 * lift, two locations, a cutscene and the level's end. Game::init builds it and starts arrive;
 * after that the player's taps on action spots start the other stories, coroutines that wait for
 * each step in turn. Conditions on the spots set the order: the lever raises the door, doorOpen
 * frees the cart and the way out, and two rings of the bell free the way to the end.
 */
#include "game/core/main.h"

#include "game/core/actors/hero.h"
#include "game/core/actors/simplelift.h"
#include "game/core/gui/buttonskip.h"
#include "game/core/gui/cutscene.h"
#include "game/core/level.h"

using stage::Story;

namespace {

const std::vector<SceneThing> hallThings = {
    SceneThing{"level_bg_2", "background"}.scaled(250),
    SceneThing{"level_content_bg", "gaf_lever", 600, 900, look::once}.scaled(1, 2).pivot(50, 100),
    SceneThing{"level_content_bg", "door", 1600, 900}.pivot(100, 300),
};
const std::vector<SceneThing> yardThings = {
    SceneThing{"level_bg_2", "background", 0, 0, look::mirrored}.scaled(-250, 250),
    SceneThing{"level_content_bg", "gaf_lever", 900, 700, look::playing, "bell"},
    SceneThing{"layer_hero", "door", 1300, 900, look::plain, "post"}.pivot(100, 300).standing(0),
};
const LiftData cart{.stations = {{"near", {700, 900}}, {"far", {1200, 900}}}, .speed = 300};

// The hero comes from beyond the left edge, x = -100, and leaves beyond the right one, x = 2100 on
// a screen of 1920.
constexpr stage::Point heroStart{-100, 840}, heroWait{300, 840}, heroAtLever{500, 840}, heroAtDoor{1600, 840};
constexpr stage::Point heroInYard{400, 840}, heroAtBell{900, 840}, heroOutside{2100, 840};
constexpr double doorUp = 650;
constexpr int leverDown = 20;
constexpr double barkDelay = 0.5;
constexpr ActionSpot leverSpot{"use_lever", 200, 200, {600, 800}}, cartSpot{"ride", 200, 200, {750, 800}},
    doorSpot{"go_out", 200, 200, {1600, 750}};
constexpr ActionSpot bellSpot{"ring", 150, 150, {950, 750}}, backSpot{"go_in", 200, 400, {100, 800}},
    leaveSpot{"leave", 200, 400, {1800, 800}};

// Game keeps a pointer to the yard, and the yard calls goIn and leave of Game, so one has to be
// named before it's defined.
class Yard;

/// A lever opens a door, a cart rides there, and in the yard behind it hangs a bell.
class Game : public BasicLevel {
public:
    Game()
        : BasicLevel("level_proof",
                     {.music = {"level_proof_background_1", "yard_music"}, .locationSounds = {"yard_sounds"}}) {}

    Story goIn();
    Story leave();

private:
    void init() override;
    void createSecret(const std::string& secret) override { signals.addCondition("secrets", secret); }

    Story arrive();
    Story useLever();
    Story ride();
    Story goOut();

    class Hall* hall = nullptr;
    Yard* yard = nullptr;
    ButtonSkip* skip = nullptr;
    SimpleLift* lift = nullptr;
    bool doorOpen = false;
};

struct Hall : Location {
    Hall() : Location("hall") { addThings(hallThings); }
};

class Yard : public Location {
public:
    explicit Yard(Game& game) : Location("yard", {"yard_sounds", "yard_music"}) {
        addThings(yardThings);
        addAction(bellSpot, &Yard::ring);
        addAction(backSpot, [&game] { return game.goIn(); });
        addAction(
            leaveSpot, [&game] { return game.leave(); }, [this] { return rings == 2; });
    }

private:
    Story ring() {
        // Only the first try is barked at. The bark is played beside the walk, not awaited, or it
        // would be over before he sets out.
        if (!std::exchange(barked, true)) play(bark());
        co_await walkTo(heroAtBell);
        playSceneSound("bell");
        // Counted before the dream, so a skipped dream counts too, while a walk that's broken off
        // on the way to the bell doesn't.
        ++rings;
        co_await dream->interlude();
    }
    /// It makes the hero stop on his way.
    Story bark() {
        co_await stage::seconds(barkDelay);
        hero->move.stop();
    }

    StillCutscene* dream =
        make<StillCutscene>(level().layerGame, StillCutsceneData{"background", "texture_atlas", "gaf_lever", "bell"});
    bool barked = false;
    int rings = 0;
};

void Game::init() {
    BasicLevel::init();
    addHero(heroStart);
    addParallax();
    hall = make<Hall>();
    yard = make<Yard>(*this);
    // It hangs in a layer of the hall, so the hall has to be made first.
    lift = make<SimpleLift>(hall->layer("level_content_bg"), cart);
    lift->setOnStation("near");
    hall->addAction(
        leverSpot, [this] { return useLever(); }, [this] { return !doorOpen; });
    hall->addAction(
        cartSpot, [this] { return ride(); }, [this] { return doorOpen; });
    hall->addAction(
        doorSpot, [this] { return goOut(); }, [this] { return doorOpen; });
    hall->enter();
    skip = make<ButtonSkip>();
    // Last, because arrive uses the hero and the skip button.
    act(arrive());
}

Story Game::arrive() {
    // A skipped walk puts the hero where the full one ends, so the level goes on from the same
    // place either way.
    co_await skip->over(walkTo(heroWait), [this] { hero->setPosition(heroWait); });
    levelStarting();
}

Story Game::useLever() {
    co_await walkTo(heroAtLever);
    co_await played(hall->clip("lever"), 1, leverDown);
    co_await tweened(hall->thing("door"), 1, {.y = doorUp, .style = ease::inOut});
    // Set only when the door is up at 650, 250 above its place. Until then neither the cart nor
    // the way out is offered.
    doorOpen = true;
}

Story Game::ride() {
    co_await lift->board({hero, {50, -60}});
    // The same story serves both directions: from near it goes to far, from anywhere else to near.
    co_await lift->moveToStation(lift->station() == "near" ? "far" : "near");
    co_await lift->leave();
}

Story Game::goOut() {
    co_await walkTo(heroAtDoor);
    yard->enter();
    hall->clip("lever")->visible = false;  // nobody sees it now, nor later
    // The locations place things on their own, so he's moved after the change, or he'd stand at
    // the door's x of 1600 in the yard.
    hero->setPosition(heroInYard);
}

Story Game::goIn() {
    co_await walkTo(heroInYard);
    hall->enter();
    hero->setPosition(heroAtDoor);
}

Story Game::leave() {
    // The ending is announced before the last walk and the completion after it, when he's out of
    // sight.
    levelEnding();
    co_await walkTo(heroOutside);
    levelComplete();
}

}  // namespace

LEVEL_MODULE(Game)
