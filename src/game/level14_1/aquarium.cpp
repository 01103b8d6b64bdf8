/*
 * Runs the tank where the hero swims and the chain of tasks that frees the rocket's cap: the crab
 * is startled and comes out with a boot, the boot goes on the hook, the pike bites, and then the
 * cap can be reached. The states pike, crab and cap carry this chain: the stories set them, and
 * the conditions in addActions read them. update moves the hook's touch areas and starts the
 * meeting with the pike. Nothing here answers until comeOutOfPipe has made the swimmer the level's
 * heroSprite.
 */
#include "game/level14_1/aquarium.h"

#include "engine/util.h"
#include "game/ambient/flyinganimal.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/level14_1/objects/hollowtree.h"
#include "game/level14_1/objects/hook.h"
#include "game/level14_1/objects/reflection.h"
#include "game/level14_1/objects/swimmer.h"
#include "game/level14_1/scene.h"

using stage::Point, stage::Story;

// Frames of the clips.
static constexpr int outOfPipe = 46, pipeCloses = 61, intoPipe = 105;
// The pike comes in frames 1 to 30, keeps guard in 31 to 90 over and over, and bites in 91 to 335.
// Each part starts one frame after the one before, so changing a number moves two parts.
static constexpr int pikeStrikes = 10, pikeThere = 30, pikeWaits = 90, pikeGone = 335;
// Frames 1 to 40 repeat while it hides, in 41 to 292 it runs, 293 to 332 repeat while it waits, in
// 333 to 476 the boot is taken, and the rest ends at 524.
static constexpr int crabHidden = 40, crabArrives = 292, crabWaits = 332, bootTaken = 476, crabGone = 524;
static constexpr int capTried = 67, capFreed = 321, capRests = 440;

static constexpr double glideTime = 1;
static constexpr double pikeDelay = 2;
static constexpr Point fleesBy{52, -48};
static constexpr std::size_t mostBubbles = 4;

/// Where a tap sends the swimmer.
class Aquarium::Water : public MoveArea {
public:
    Water(stage::Container* layer, Swimmer& swimmer) : MoveArea(layer, 0, 0), swimmer_(swimmer) { name = "water"; }
    void add(const stage::Rect& part, const std::string& partName = "") {
        addAreaRect(part.width, part.height, part.centre().x, part.centre().y, partName);
    }

protected:
    // The tap comes in root coordinates, but the swimmer moves in those of his parent. HollowTree
    // changes that parent, so it's asked for anew each time.
    void send(Point tap) override { swimmer_.headFor(swimmer_.parent()->fromRoot(tap)); }
    void update() override {
        MoveArea::update();
        if (!getEnable()) return;
        const double pointer = swimmer_.parent()->fromRoot(level().mouse).x;
        setCursor(pointer > swimmer_.x ? "swim_right" : "swim_left");
    }

private:
    Swimmer& swimmer_;
};

Aquarium::Aquarium() : Location("aquarium") {
    auto* tank = layer("level_content_bg");
    addThings(scene::tankBack);
    // Both sets of data are copied, so the changed delays hold for the fish at the back only;
    // those made after tankFront use the data as it stands.
    auto oftenSeen = FlyingAnimalData::level14_1FishGroup;
    oftenSeen.minDelay = 3000;
    auto seen = FlyingAnimalData::level14_1Fish;
    seen.minDelay = 15000, seen.maxDelay = 20000;
    make<FlyingAnimalBg>(tank, oftenSeen);
    make<FlyingAnimalBg>(tank, seen);

    addThings(scene::tank);
    oldRocket = tank->add(make<stage::Container>());
    oldRocket->add(clip("aqua_rocket2"));
    hook = make<Hook>(tank);
    // A layer of his own lets passOldRocket move him and his bubbles past the old rocket in one
    // step. Added after the rocket, he starts in front of it.
    swimmerLayer = tank->add(make<stage::Container>());
    swimmer = make<Swimmer>(swimmerLayer);
    swimmer->onBubbles = [this] { bubble(); };
    for (std::size_t i = 0; i < mostBubbles; ++i) {
        bubbles.push_back(getGafMovieClip("gaf_tobrin_swim_bubbles"));
        bubbles.back()->setPivot(275, 200);
        bubbles.back()->visible = false;
        swimmerLayer->insert(bubbles.back(), 0);
    }
    addThings(scene::tankFront);
    make<FlyingAnimalBg>(tank, FlyingAnimalData::level14_1FishGroup);
    make<FlyingAnimalBg>(tank, FlyingAnimalData::level14_1Fish);
    addThings(scene::glass);
    reflection = make<Reflection>(tank);
    auto* underMarkers = make<stage::Container>();
    underMarkers->touchable = false;
    layer("level_areas")->insert(underMarkers, 0);
    tree = make<HollowTree>(underMarkers);

    addActions();
    play(repeated(clip("crab"), 1, crabHidden));
    level().addForUpdate([this] { update(); });
    show();
}

/// Where two overlap, the later one takes the tap.
void Aquarium::addActions() {
    water = make<Water>(layer("level_areas"), *swimmer);
    water->add(scene::openWater);
    // The name lets meetPike take this part away while the pike is on guard; removePike gives it
    // back.
    water->add(scene::pikesWater, "pikes_water");
    // Unlike the actions below, this doesn't ask ready(), so he can be sent elsewhere while he's
    // still turning.
    water->setCheckEnableFunction([this] { return heroSwims() && !heroInTree; });

    addAction(scene::cap, &Aquarium::freeCap, [this] { return ready() && pike == gone && cap == stuck; });
    addAction(scene::crabInDen, &Aquarium::thinkOfKnocking,
              [this] { return ready() && pike == guards && crab == hidden; });
    addAction(scene::pikeOnGuard, &Aquarium::thinkOfHook,
              [this] { return ready() && pike == guards && swimmer->carriesBoot(); });
    addAction(scene::boot, &Aquarium::takeBoot, [this] { return ready() && crab == waits; });
    addAction(scene::treeHole, &Aquarium::visitTree, [this] { return ready() && pike == gone; });
    addAction(scene::treeExit, &Aquarium::leaveTree, [this] { return heroInTree; });
    addAction(scene::pipeTooNarrow, &Aquarium::thinkOfPipe, [this] { return ready() && swimmer->carriesBoot(); });
    // Both hook areas lie in the same place; carriesBoot keeps them from being enabled together.
    bareHookArea = addAction(scene::bareHook, &Aquarium::thinkOfBait,
                             [this] { return ready() && hook->hangs() && !swimmer->carriesBoot(); });
    hookArea = addAction(scene::hook, &Aquarium::hangBootOnHook, [this] {
        return ready() && hook->hangs() && swimmer->carriesBoot() &&
               level().heroDistance(hook->place()) < scene::hookReach;
    });
}

bool Aquarium::heroSwims() const {
    return level().heroSprite == swimmer && level().heroFree();
}

bool Aquarium::ready() const {
    return heroSwims() && !heroInTree && !swimmer->turning();
}

bool Aquarium::canLeave() const {
    // With the boot, thinkOfPipe answers at the pipe instead.
    return ready() && !swimmer->carriesBoot();
}

void Aquarium::update() {
    // They follow the hook even while it's hidden; hangs() in their conditions decides whether
    // they count.
    for (Area* area : {hookArea, bareHookArea}) area->setPosition(hook->place());
    if (!heroSwims() || heroInTree) return;
    passOldRocket();
    // Nothing sets lurks again, so the meeting happens at most once.
    if (pike == lurks && swimmer->x < scene::pikeSeesTo) level().act(meetPike());
}

/// From the left he comes back behind it.
void Aquarium::passOldRocket() {
    auto* tank = layer("level_content_bg");
    const double beside = swimmer->x - scene::oldRocket.x;
    const bool behind = tank->indexOf(swimmerLayer) < tank->indexOf(oldRocket);
    // Nothing changes while he overlaps the rocket, so the switch isn't seen. Clear of it, he
    // belongs behind it on the left and before it on the right.
    if (std::abs(beside) <= scene::oldRocketHalf || behind == (beside < 0)) return;
    tank->remove(swimmerLayer);
    // The index is looked up after the removal. Coming left with the rocket at 5 and his layer at
    // 6, he goes in at 5 and pushes the rocket to 6. Coming right from 5 with the rocket at 6, the
    // rocket drops to 5 and he goes in at 6.
    tank->insert(swimmerLayer, static_cast<std::size_t>(tank->indexOf(oldRocket)) + (behind ? 1 : 0));
}

void Aquarium::bubble() {
    for (int count = Util::randomRangeInt(1, 2); count > 0; --count) {
        const Point at =
            swimmer->position() + Point{Util::randomRangeNumber(-20, 20), Util::randomRangeNumber(-10, 20)};
        playSceneSoundAt("tobrin_swim_rnd_" + std::to_string(Util::randomRangeInt(1, 3)), at);
        // An invisible clip is a free one. With all four in use the sound is still heard, but no
        // bubbles are added.
        const auto free = std::ranges::find(bubbles, false, &stage::Clip::visible);
        if (free == bubbles.end()) continue;
        (*free)->setPosition(at);
        play(shown(*free));
    }
}

// The pipe.

Story Aquarium::comeOutOfPipe() {
    auto* pipe = clip("aqua_tobrin_pipe");
    startTween(hero, glideTime, {.x = scene::beforePipe.x, .y = scene::beforePipe.y, .style = ease::out});
    playSceneSound("tobrin_pipe_out");
    co_await played(pipe, 1, outOfPipe);
    swimmer->place(scene::beforePipe);
    swimmer->face(Swimmer::left);
    swimmer->show();
    // From here on the water and its actions answer, and update reads his position, so he has to
    // be in place by now.
    level().heroSprite = swimmer;
    play(played(pipe, outOfPipe + 1, pipeCloses));
}

Story Aquarium::goIntoPipe() {
    co_await swimmer->swimTo(scene::atPipe);
    co_await swimmer->turn(Swimmer::right);
    swimmer->hide();
    // The hero takes over where the swimmer was, so whatever goes by heroSprite sees no jump.
    hero->setPosition(swimmer->position());
    level().heroSprite = hero;
    playSceneSound("tobrin_pipe_in");
    co_await played(clip("aqua_tobrin_pipe"), pipeCloses + 1, intoPipe);
}

/// Not with the boot.
Story Aquarium::thinkOfPipe() {
    co_await swimmer->swimTo(scene::atPipe);
    co_await swimmer->turn(Swimmer::right);
    co_await think("bubble_boot_no");
}

Story Aquarium::think(const char* what) {
    clip(what)->setPosition(swimmer->position());
    co_await thought(clip(what), "tobrin_thinks");
}

// The crab.

/// It's out of reach, and the water's side of the glass is the wrong one.
Story Aquarium::thinkOfKnocking() {
    swimmer->halt();
    co_await think("bubble_knock");
}

void Aquarium::chaseCrab() {
    play(crabRuns());
}

Story Aquarium::crabRuns() {
    crab = runs;
    playSceneSound("crab_run");
    co_await played(clip("crab"), crabHidden + 1, crabArrives);
    crab = waits;
    co_await repeated(clip("crab"), crabArrives + 1, crabWaits);
}

Story Aquarium::takeBoot() {
    // Set before the swim, so that the boot isn't offered a second time.
    crab = robbed;
    co_await swimmer->swimTo(scene::atBoot);
    co_await swimmer->turn(Swimmer::left);
    swimmer->hide();
    playSceneSound("tobrin_take_boot");
    co_await played(clip("crab"), crabWaits + 1, bootTaken);
    swimmer->carryBoot(true);
    swimmer->show();
    play(played(clip("crab"), bootTaken + 1, crabGone));
}

// The pike.

Story Aquarium::meetPike() {
    pike = guards;
    water->removeAreaRect("pikes_water");
    swimmer->halt();
    co_await swimmer->turn(Swimmer::left);
    playSceneSound("pike_show");
    clip("pike")->visible = true;
    play(pikeGuards());
    // The pike's story runs on by itself; he flees at frame 10, while the pike is still coming.
    co_await frame(clip("pike"), pikeStrikes);
    co_await flee();
    // Fishing starts only here, so no hook is seen before he has met the pike.
    play(hook->fish());
}

Story Aquarium::pikeGuards() {
    return repeatedAfter(clip("pike"), {1, pikeThere}, {pikeThere + 1, pikeWaits});
}

Story Aquarium::flee() {
    const Point to = swimmer->position() + fleesBy;
    auto* fleeing = clip(swimmer->carriesBoot() ? "tobrin_scary_pike_with_boot" : "tobrin_scary_pike");
    swimmer->hide();
    fleeing->setPosition(swimmer->position());
    playSceneSound("tobrin_scary_pike");
    // He's moved while hidden, and the clip plays where he was: from 600, 500 he reappears at 652,
    // 452.
    swimmer->place(to);
    co_await shown(fleeing);
    swimmer->show();
}

/// Something is to hang on it.
Story Aquarium::thinkOfBait() {
    swimmer->halt();
    co_await think("bubble_bait");
}

/// Not from his hand: the pike takes the boot only there.
Story Aquarium::thinkOfHook() {
    swimmer->halt();
    co_await think("bubble_hook");
}

Story Aquarium::hangBootOnHook() {
    // This comes before the swim, or the hook could go up after its 3 seconds while he's still on
    // his way.
    hook->hold();
    co_await swimmer->swimTo(hook->place() + scene::besideHook);
    co_await swimmer->turn(Swimmer::left);
    swimmer->hide();
    co_await hook->takeBoot();
    swimmer->carryBoot(false);
    swimmer->show();
    play(pikeBites());
}

Story Aquarium::pikeBites() {
    // For these two seconds the state is still guards, and the pike goes on with its repeated
    // frames.
    co_await stage::seconds(pikeDelay);
    pike = bites;
    playSceneSound("pike_hook");
    co_await played(clip("pike"), pikeWaits + 1, pikeGone);
    removePike();
}

void Aquarium::removePike() {
    if (pike == gone) return;
    clip("pike")->stop();
    clip("pike")->visible = false;
    // A pike that still lurks never had its water taken away; adding it then would make a second
    // part of the same name.
    if (pike != lurks) water->add(scene::pikesWater, "pikes_water");
    pike = gone;
}

// The cap.

Story Aquarium::capTriesToOpen() {
    if (cap != stuck) co_return;
    playSceneSound("rocket_cap_try_open");
    auto* capClip = clip("rocket");
    // The number this playing will have: after 4 turns it's 5. If freeCap starts the clip
    // meanwhile, the count goes past 5, and the clip must not be put back to frame 1 below.
    const int turn = capClip->turns() + 1;
    co_await played(capClip, 1, capTried);
    if (capClip->turns() == turn) capClip->stopAt(1);
}

Story Aquarium::freeCap() {
    // No longer stuck, so capTriesToOpen leaves the clip alone, but not yet free, so capIsFree
    // waits until the clip has shown it.
    cap = freed;
    co_await swimmer->swimTo(scene::atCap);
    co_await swimmer->turn(Swimmer::left);
    swimmer->hide();
    playSceneSound("rocket_cap_unblock");
    co_await played(clip("rocket"), capTried + 1, capFreed);
    cap = free;
    swimmer->show();
    play(played(clip("rocket"), capFreed + 2, capRests));
}

void Aquarium::removeCap() {
    cap = free;
    clip("rocket")->stopAt(capRests);
}

// The hollow tree.

Story Aquarium::visitTree() {
    co_await swimmer->swimTo(scene::atTree);
    co_await swimmer->turn(Swimmer::right);
    co_await tree->enter(*swimmer);
    // Set only when the dark has closed: the water and ready() now go off, and the tree's exit
    // comes on.
    heroInTree = true;
}

Story Aquarium::leaveTree() {
    heroInTree = false;
    co_await swimmer->turn(Swimmer::left);
    // Not waited for, so he swims out while the dark goes; the swimTo below covers what is left of
    // the way.
    swimmer->headFor(scene::atTree);
    co_await tree->leave(*swimmer);
    co_await swimmer->swimTo(scene::atTree);
    co_await swimmer->turn(Swimmer::right);
}
