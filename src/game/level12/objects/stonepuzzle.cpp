/*
 * Draws the three stone circles, turns their rings on taps and lights the paths between them.
 * RuneRings holds which rune stands where, while this class shows it and delays it: a turn changes
 * the model at once, but unread_ hides the result from the paths until the stone has visibly
 * moved. One carryLight() story for each path watches joined() for as long as the puzzle is
 * unsolved, and the one that completes the set starts shine(). turning_ and changing_ count the
 * running turns and light changes, and rests() is true only when both are zero.
 */
#include "game/level12/objects/stonepuzzle.h"

#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/level12/scene.h"
#include "stage/filter.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <string>
#include <utility>

using stage::Story;

// In seconds. The lights wait for lightsAfter once readAfter has passed, so the two together must
// stay below turnTime: 1.7 - 0.33 - 1 leaves about 0.37, enough for the dots to fade in before the
// stone stops.
static constexpr double turnTime = 1.7, readAfter = 1.0 / 3, lightsAfter = 1, lightsTime = 0.2;
// Rings are 40 apart in radius, so half of that on either side makes their bands touch: ring n = 1
// has radius 60 and reaches from 40, the edge of the centre, to 80.
static constexpr double halfRing = 20, centreRadius = 40;
static constexpr double wobbleAngle = 0.07;  // radians
static constexpr int refusalBlinks = 3;
static constexpr double refusalBlinkTime = 0.2;
// Frames of a path's clip: it lights up from 1 to 40 and goes out from 41 to 79.
static constexpr int pathIsLit = 40, pathIsDark = 79;
// Frames of the final clip: from 111 to 231 it repeats, and from 140 on the puzzle counts as
// resting.
static constexpr int shineLoop = 111, shineComplete = 140, shineEnd = 231;

// The size is the side of the tap area and spans the outermost ring: in the first circle that ring
// has radius 100, and 2 * (100 + 20) = 240.
struct Circle {
    stage::Point at;
    double size;
    stage::Point centrePivot;
};
static constexpr Circle circles[] = {
    {{950, 1706}, 240, {40, 120}},
    {{1235, 1423}, 320, {159, 165}},
    {{984, 1046}, 400, {40, 40}},
};

/// The lights of the gates, seen from the middle of their circle.
static constexpr struct {
    // An entry needs an angle at which its ring has a rune, as addLights() and fadeLights() use
    // the result of at() without a check for null. Ring 3 has steps of 45 degrees from -90, so
    // nothing stands on it at -162 and it has no entry there.
    int ring, angle;
    stage::Point one, other;
} gateLights[] = {
    {1, -90, {-22, -54}, {22, -54}},     {0, -90, {-18, -92}, {18, -92}},   {4, -90, {-20, -53}, {20, -53}},
    {3, -90, {-20, -103}, {20, -103}},   {2, -90, {-17, -138}, {17, -138}}, {4, -162, {-58, 4}, {-42, -38}},
    {2, -162, {-127, -63}, {-138, -28}}, {8, 45, {20, 51}, {51, 22}},       {6, 45, {83, 110}, {110, 83}},
    {5, 45, {112, 138}, {138, 112}},     {7, 90, {-21, 99}, {21, 99}},      {5, 90, {-20, 179}, {20, 179}},
};

static std::string circleArt(int circle) {
    return "stone_puzzle/rings/circle_" + std::to_string(circle + 1);
}

static stage::Image* centred(const std::string& key) {
    auto* image = getImage(key, "texture_atlas");
    image->centrePivot();
    return image;
}

// A path's clip is stored before its story starts, because carryLight() plays it. The first path
// is joined from the beginning, with a lit 6 and a lit 4 at both ends, so its light comes on
// without a tap.
StonePuzzle::StonePuzzle(stage::Container* layer, stage::Container* layerAreas) {
    layer->add(this);
    for (int circle = 0; circle < static_cast<int>(circles_.size()); ++circle) {
        addCircle(circle);
        addArea(circle, layerAreas);
    }
    for (std::size_t path = 0; path < paths_.size(); ++path) {
        auto* light = add(getGafMovieClip("gaf_obelisk_light_path" + std::to_string(path + 1)));
        light->setPosition(scene::pathLights[path]);
        paths_[path].light = light;
        level().owner.play(carryLight(static_cast<int>(path)));
    }
    shine_ = add(getGafMovieClip("gaf_circles_center_active"));
    shine_->setPosition(scene::pathsMeet);
    shine_->visible = false;
}

// The rings go in from the outermost to the innermost, then the centre, then the dots, so that the
// smaller stones lie on the larger ones and the dots on top.
void StonePuzzle::addCircle(int circle) {
    const auto place = static_cast<std::size_t>(circle);
    circles_[place] = add(make<stage::Container>());
    circles_[place]->setPosition(circles[circle].at);
    for (int ring = 0; ring < RuneRings::ringCount; ++ring)
        if (RuneRings::of(ring).circle == circle) addRing(ring);
    auto* centre = circles_[place]->add(getImage(circleArt(circle) + "-center", "texture_atlas"));
    centre->setPivot(circles[circle].centrePivot.x, circles[circle].centrePivot.y);
    addLights(circle);
}

// Stone and signs share one container, so turning it carries the runes along. A sign's rotation is
// its angle plus 90 degrees: at the top, at -90, it stands upright, and its foot points to the
// middle all the way round. signs_ is keyed by the address of the rune in the static table, the
// same address that RuneRings::at() returns.
void StonePuzzle::addRing(int ring) {
    const auto& data = RuneRings::of(ring);
    auto* stone = circles_[static_cast<std::size_t>(data.circle)]->add(make<stage::Container>());
    rings_[static_cast<std::size_t>(ring)] = stone;
    stone->name = "ring_" + std::to_string(ring);
    stone->add(centred(circleArt(data.circle) + "-" + std::to_string(data.n)));
    int angle = data.startAngle;
    for (const auto& rune : data.runes) {
        auto* sign =
            stone->add(centred("stone_puzzle/runes/runa" + std::to_string(rune.type) + (rune.lit ? "_light" : "")));
        sign->setPosition(Util::getMoveVector(data.radius(), angle));
        sign->rotation = (angle + 90) * Util::TO_RADIANS;
        signs_[&rune] = sign;
        angle += data.step();
    }
}

// The dots belong to the circle and not to the ring, so they stay at their gate while the ring
// turns beneath them.
void StonePuzzle::addLights(int circle) {
    for (const auto& light : gateLights) {
        if (RuneRings::of(light.ring).circle != circle) continue;
        auto& pair = lights_.emplace_back(Lights{light.ring, light.angle, {}});
        for (std::size_t i = 0; i < 2; ++i) {
            pair.dots[i] = circles_[static_cast<std::size_t>(circle)]->add(centred("stone_puzzle/rings/light_dot"));
            pair.dots[i]->setPosition(i ? light.other : light.one);
            pair.dots[i]->alpha = runes_.at(light.ring, light.angle)->lit;
        }
    }
}

// The press stores its ring in held_ and the tap uses that one, so a finger that slides before it
// lifts still turns the ring it first touched.
void StonePuzzle::addArea(int circle, stage::Container* layer) {
    const auto& [at, size, pivot] = circles[circle];
    auto* area = Area::createRectArea(
        layer, size, size, at.x, at.y, "hand", [this, place = static_cast<std::size_t>(circle)] { tap(held_[place]); },
        false);
    area->name = "circle_" + std::to_string(circle + 1);
    area->setCheckEnableFunction([this] { return open && !solved_; });
    area->onTouch([this, circle](const stage::Touch& touch) {
        if (touch.phase != stage::TouchPhase::began) return;
        held_[static_cast<std::size_t>(circle)] = ringAt(circle, touch.at);
        loosen(circle, touch.at);
    });
}

double StonePuzzle::fromCentre(int circle, stage::Point onStage) const {
    return distance(circles_[static_cast<std::size_t>(circle)]->fromRoot(onStage), {0, 0});
}

// In the second circle, a point 130 from the middle is 10 off the radius 140 of ring 2 and gives
// 2. A point exactly between two rings, at 120, belongs to neither and gives -1, as does one
// beyond the outermost.
int StonePuzzle::ringAt(int circle, stage::Point onStage) const {
    const double away = fromCentre(circle, onStage);
    for (int ring = 0; ring < RuneRings::ringCount; ++ring)
        if (RuneRings::of(ring).circle == circle && std::abs(RuneRings::of(ring).radius() - away) < halfRing)
            return ring;
    return -1;
}

void StonePuzzle::touched(stage::Point onStage) {
    // Circles that the point misses give ring -1, which wobble() ignores.
    for (int circle = 0; circle < static_cast<int>(circles_.size()); ++circle) loosen(circle, onStage);
}

/// The centre itself doesn't turn: it shows that the rings around it do, each by itself.
void StonePuzzle::loosen(int circle, stage::Point onStage) {
    if (fromCentre(circle, onStage) >= centreRadius) return wobble(ringAt(circle, onStage));
    for (int ring = 0; ring < RuneRings::ringCount; ++ring)
        if (RuneRings::of(ring).circle == circle) wobble(ring);
}

void StonePuzzle::wobble(int ring) {
    // A turning ring is left alone, since the wobble would move the same stone as the turn.
    if (ring < 0 || solved_ || taps_[static_cast<std::size_t>(ring)].moves()) return;
    const auto place = static_cast<std::size_t>(ring);
    // Neighbouring rings have consecutive numbers, so odd and even ones start in opposite
    // directions.
    wobbles_[place].start(rings_[place], ring % 2 ? wobbleAngle : -wobbleAngle);
}

void StonePuzzle::tap(int ring) {
    // Only a tap for which add() returns true starts a story; the others wait until the running
    // turn() takes them.
    if (ring >= 0 && taps_[static_cast<std::size_t>(ring)].add()) level().owner.play(turn(ring));
}

// Takes the waiting taps in batches until none are left. Full rounds are dropped: on a ring of
// five, 7 taps turn it by 2 and 5 don't turn it at all. Once the puzzle is solved, the taps are
// still taken but move nothing. The check for dark runes comes after the loop, as it passes over
// paths with a ring that still moves, this one included.
Story StonePuzzle::turn(int ring) {
    const int round = static_cast<int>(RuneRings::of(ring).runes.size());
    ++turning_;
    while (const int steps = taps_[static_cast<std::size_t>(ring)].take())
        if (!solved_ && steps % round) co_await turnBy(ring, steps % round);
    --turning_;
    refuseDarkRunes(ring);
}

Story StonePuzzle::turnBy(int ring, int steps) {
    const auto place = static_cast<std::size_t>(ring);
    // Set before the model turns: from here on joined() is false for the paths that read this
    // ring, so their light goes out as the turn begins, and a new match counts only after
    // readAfter.
    unread_[place] = true;
    runes_.turn(ring, steps);
    fadeLights(ring, false);
    playSceneSound("obelisk_ring_rotate");
    auto* stone = rings_[place];
    // Settled before the end is worked out from the current rotation. Two steps of a ring of five
    // then add 2 * 72 = 144 degrees.
    wobbles_[place].settle();
    const double end = stone->rotation + steps * RuneRings::of(ring).step() * Util::TO_RADIANS;
    level().owner.tween(turnTime).to(stone->rotation, end).style(ease::inOutBack);
    co_await stage::seconds(readAfter);
    unread_[place] = false;
    co_await stage::seconds(lightsAfter);
    fadeLights(ring, true);
    co_await stage::seconds(turnTime - readAfter - lightsAfter);
    // Sets the exact end, so that small errors can't add up over many turns.
    stone->rotation = end;
}

static Story blinkRed(stage::Image* sign) {
    // A sign with a filter is already blinking. The first two paths share a gate, so one refusal
    // can ask for the same sign twice.
    if (sign->filter) co_return;
    const auto red = std::make_shared<stage::ColorFilter>();
    // Each row reads only the alpha column, so the sign's own colours drop out and its shape alone
    // is filled with red.
    red->matrix = {0, 0, 0, 1,     0,  // all of the sign, however dark it is
                   0, 0, 0, 0.15F, 0,  //
                   0, 0, 0, 0.1F,  0,  //
                   0, 0, 0, 1,     0};
    for (int blink = 0; blink < refusalBlinks; ++blink) {
        sign->filter = red;
        co_await stage::seconds(refusalBlinkTime);
        sign->filter = nullptr;
        co_await stage::seconds(refusalBlinkTime);
    }
}

/// Where the signs at both ends of a path are the same, and it stays dark all the same, they show why.
void StonePuzzle::refuseDarkRunes(int ring) {
    // With a lit 6 and 4 at the second circle's gate, the 6 of ring 5 and the dark 4 of ring 7
    // make the second path alike but not joined, so that 4 blinks. Nothing is refused while
    // another ring of the path still moves.
    for (int path = 0; path < static_cast<int>(paths_.size()); ++path) {
        bool reads = false, rests = true;
        for (int other = 0; other < RuneRings::ringCount; ++other)
            for (const auto& gate : RuneRings::paths[static_cast<std::size_t>(path)])
                if (RuneRings::reads(gate, other)) {
                    reads |= other == ring;
                    rests &= !taps_[static_cast<std::size_t>(other)].moves();
                }
        if (!reads || !rests || !runes_.alike(path) || runes_.joined(path)) continue;
        playSceneSound("obelisk_rune_refuses");
        for (const Rune* rune : runes_.darkRunes(path)) level().owner.play(blinkRed(signs_.at(rune)));
    }
}

// Going out applies to all dots of the ring, whatever they show. Coming on asks for the rune that
// stands there now, gate by gate: ring 5 has two gates and may light just one.
void StonePuzzle::fadeLights(int ring, bool on) {
    for (const Lights& lights : lights_)
        if (lights.ring == ring && (!on || runes_.at(ring, lights.angle)->lit))
            for (auto* dot : lights.dots) startTween(dot, lightsTime, {.alpha = on, .style = ease::inOut});
}

/// The runes at both ends are the same, and none is being turned away.
bool StonePuzzle::joined(int path) const {
    for (int ring = 0; ring < RuneRings::ringCount; ++ring)
        for (const auto& gate : RuneRings::paths[static_cast<std::size_t>(path)])
            if (unread_[static_cast<std::size_t>(ring)] && RuneRings::reads(gate, ring)) return false;
    return runes_.joined(path);
}

Story StonePuzzle::carryLight(int path) {
    auto& [light, lit] = paths_[static_cast<std::size_t>(path)];
    while (!solved_) {
        co_await stage::until([=, this] { return joined(path); });
        ++changing_;
        playSceneSound("obelisk_circle_activate");
        co_await played(light, 1, pathIsLit);
        --changing_;
        // Asked again because a ring may have turned while the clip played; then the light goes
        // straight out below.
        lit = joined(path);
        // The rings must be right and the clips of all three paths finished. If two light up
        // together, the first to finish finds the other not yet lit and waits, and the second
        // starts shine().
        if (runes_.solved() && std::ranges::all_of(paths_, &Path::lit)) co_return level().owner.play(shine());

        co_await stage::until([=, this] { return !joined(path); });
        lit = false;
        ++changing_;
        playSceneSound("obelisk_circle_deactivate");
        co_await played(light, pathIsLit + 1, pathIsDark);
        light->stopAt(1);
        --changing_;
    }
}

// carryLight() and the level's cheat can both start this, so a second call ends at once. solved_
// is set before the clip plays, which stops taps and wobbles from its first frame.
Story StonePuzzle::shine() {
    if (solved_) co_return;
    ++changing_;
    solved_ = true;
    playSceneSound("obelisk_activate");
    shine_->visible = true;
    co_await played(shine_, 1, shineComplete);
    --changing_;
    // The rest of the clip runs on after the puzzle has come to rest, first to frame 231 and then
    // over and over from 111.
    shine_->play();
    co_await frame(shine_, shineEnd);
    co_await repeated(shine_, shineLoop, shineEnd);
}
