/*
 * Runs the crane magnet as coroutines that share its x and a few flags. work() goes back and forth
 * until a call makes it stop at the platform; if hold() comes during that wait, work() ends there
 * and ride() takes over the movement. In the ride, the blow sets struck, which ends the swinging,
 * and then brakingWay, which lets the magnet slow down on its way to the pipe.
 */
#include "game/level5/objects/magnet.h"

#include "engine/util.h"

#include <algorithm>
#include <cmath>

using stage::Story;

// Places along the beam.
static constexpr double leftX = -300, platformX = 256, hitX = 1125, pipeX = 1625, rightX = 2220;
static constexpr double beamY = 170, loadY = 150;
static constexpr double overWaterFrom = 893, overWaterTo = 1301;

static constexpr double loadedSpeed = 300, emptySpeed = 400;  // pixels a second
// Added to x once a frame, unlike the speeds above, which moveTo() turns into a duration.
static constexpr double rideStep = 5, leastStep = 0.8;        // pixels a frame
static constexpr double firstPause = 7, workPause = 2, patience = 5, scareTime = 0.5;
static constexpr double swayHeight = 4, swayStep = 0.04;

// Frames of the clips.
static constexpr int aboard = 74, rideEnd = 113, blow = 115, breaks = 137, blowEnd = 145, landing = 150;
static constexpr int on = 16, sparksStart = 27, sparksAgain = 66, sparksEnd = 95, sparksRest = 94;
static constexpr int sparksRepeats = 3;

static constexpr stage::Point glowPlace{-284, -126}, passengersPlace{-306, 242}, splashPivot{275, 200};
static constexpr double splashShift = 200, lossShift = -332, cardY = 350, gasmaskY = 360;
static const std::vector<stage::Point> scrapPivots{{70, 40}, {78, 50}, {70, 50}, {60, 65}, {70, 53}};

static stage::Clip* addHidden(stage::Container* parent, const std::string& key, stage::Point at) {
    auto* clip = parent->add(getGafMovieClip(key));
    clip->setPosition(at);
    clip->visible = false;
    return clip;
}

Magnet::Magnet(stage::Container* layer) {
    // The lost things and the splashes are children of the layer, not of the magnet, so they stay
    // where they fall while it moves on.
    lostCard = addHidden(layer, "gaf_bg1_tobrin_lost_card", {0, cardY});
    lostGasmask = addHidden(layer, "gaf_bg1_tobrin_lost_gasmask", {0, gasmaskY});
    // Two clips of each kind, so that the same kind can be seen twice at a time.
    for (const char* kind : {"1", "1", "2", "2", "3", "3"}) {
        splashes.push_back(addHidden(layer, std::string("gaf_bg1_trash_fall") + kind, {}));
        splashes.back()->setPivot(splashPivot.x, splashPivot.y);
    }
    layer->add(this);
    setPosition(leftX, beamY);

    intact = add(getImage("scene_left/crane_magnit", "texture_atlas"));
    broken = add(getImage("scene_left/crane_magnit_broken", "texture_atlas"));
    intact->centrePivot();
    broken->centrePivot();
    broken->visible = false;

    // Scrap and passengers share this container, so swaying moves them together, while the glow
    // stays still on the magnet.
    load = add(make<stage::Container>());
    load->y = loadY;
    passengers = addHidden(load, "gaf_bg1_robo_tobrin_up", passengersPlace);
    for (const stage::Point pivot : scrapPivots) {
        const std::string number = std::to_string(scraps.size() + 1);
        auto* scrap = load->add(getImage("scene_left/crane_trash" + number, "texture_atlas"));
        scrap->setPivot(pivot.x, pivot.y);
        scrap->visible = false;
        scraps.push_back(scrap);
    }
    glow = addHidden(this, "gaf_bg1_crane_magnit_active", glowPlace);
    level().owner.play(work());
}

// Its daily work.

Story Magnet::work() {
    co_await stage::seconds(firstPause);
    while (true) {
        // Calls are looked at only here, at the left end. One that comes during a round takes
        // effect after that round.
        if (called) {
            co_await moveTo(platformX, emptySpeed);
            co_await waitForPassengers();
            // From here on ride() alone may change x, so this loop must not go on.
            if (held) co_return;
        }
        playSceneSound("bg1_magnit_move_right");
        co_await moveTo(rightX, emptySpeed);
        takeScrap();
        co_await stage::seconds(workPause);

        playSceneSound("bg1_magnit_move_with_trash");
        // Losing scrap and swaying never end by themselves, so the move ends all three: 2520
        // pixels at 300 a second take 8.4 seconds.
        co_await first(moveTo(leftX, loadedSpeed), loseScrap(), sway());
        for (auto* scrap : scraps) scrap->visible = false;
        glow->visible = false;
        co_await stage::seconds(workPause);
    }
}

Story Magnet::waitForPassengers() {
    waiting = true;
    co_await stage::seconds(patience);
    // If nobody came, the call is used up and a new one is needed. If the magnet is held, both
    // flags stay set for ride() to clear.
    if (!held) called = waiting = false;
}

stage::Wait Magnet::moveTo(double target, double speed) {
    return tweened(this, std::abs(x - target) / speed, {.x = target});
}

void Magnet::takeScrap() {
    Util::rendomElement(scraps)->visible = true;
    glow->visible = true;
    glow->stopAt(on);
}

/// Pieces fall into the water.
Story Magnet::loseScrap() {
    while (true) {
        co_await stage::until([this] { return x > overWaterFrom && x < overWaterTo; });
        std::vector<stage::Clip*> free;
        // Takes only splashes that aren't showing, so one that is still playing doesn't jump to a
        // new place.
        std::ranges::copy_if(splashes, std::back_inserter(free), [](auto* splash) { return !splash->visible; });
        if (auto* splash = Util::rendomElement(free)) {
            splash->setPosition(x, y + splashShift);
            level().owner.play(::shown(splash));
            playSceneSound("bg1_trash_fall");
        }
        co_await pause(0.8, 1.6);
    }
}

Story Magnet::sway() {
    for (double phase = 0;; phase += swayStep) {
        // Swings between 146 and 154; one full swing takes about 157 frames (2π / 0.04).
        load->y = loadY + swayHeight * std::sin(phase);
        co_await stage::ticks(1);
    }
}

// The ride.

double Magnet::progress() const {
    // Halfway, at x = 940.5, this gives 684.5 / 1369 = 0.5. Places left of the platform count as 0
    // and those past the pipe as 1.
    return std::clamp((x - platformX) / (pipeX - platformX), 0.0, 1.0);
}

// Needs hold() first, or work() would wake up after its wait and move the magnet as well.
Story Magnet::ride() {
    waiting = false;
    // The last sway may have stopped at any height.
    load->y = loadY;
    glow->visible = passengers->visible = true;
    playSceneSound("bg1_robo_tobrin_up");
    co_await all(played(passengers, 1, aboard), played(glow, 1, on));
    co_await stage::seconds(scareTime);
    called = false;

    level().owner.play(swing());
    // The condition does the moving too: 174 steps of 5 lead from 256 to 1126, the first place
    // beyond hitX.
    co_await stage::until([this] { return (x += rideStep) > hitX; });
    level().owner.play(breakDown());
    level().owner.play(loseThings());
    co_await stage::until([this] {
        // The step shrinks with the way that is left: 5 at first, 2.5 halfway. The least step is
        // needed because ever smaller steps would hardly arrive, and the min() makes x hit pipeX
        // exactly, as the test below demands.
        const double slower = brakingWay > 0 ? (pipeX - x) / brakingWay : 1;
        x = std::min(x + std::max(rideStep * slower, leastStep), pipeX);
        return x == pipeX;
    });
    co_await ::shown(passengers, landing);
}

Story Magnet::swing() {
    while (!struck) co_await played(passengers, aboard, rideEnd);
}

Story Magnet::breakDown() {
    // Set before the blow plays on the same clip, so that swing() doesn't begin another round
    // there.
    struck = true;
    level().owner.play(played(passengers, blow, blowEnd));
    co_await frame(passengers, breaks);
    // Braking starts only at this frame and is measured from here; until then brakingWay is 0 and
    // the magnet keeps its full step.
    brakingWay = pipeX - x;
    intact->visible = false;
    broken->visible = true;
    co_await spark();
}

Story Magnet::spark() {
    co_await played(glow, sparksStart, sparksEnd);
    for (int i = 0; i < sparksRepeats; ++i) co_await played(glow, sparksAgain, sparksEnd);
    glow->stopAt(sparksRest);
}

// The magnet moves on during the pause, so the gasmask falls farther to the right than the card.
Story Magnet::loseThings() {
    lose("card", lostCard);
    co_await stage::seconds(scareTime);
    lose("gasmask", lostGasmask);
}

void Magnet::lose(const std::string& item, stage::Clip* falling) {
    falling->x = x + lossShift;
    level().owner.play(::shown(falling));
    takeAway(item);
}
