/*
 * Plays the level's scenes as coroutines and runs the idle life around them. In most actions the
 * hero walks to a spot and is hidden while a clip that contains him plays, then appears again
 * where the next walk can begin. Long clips are cut into frame ranges, so that water, sound, light
 * or inventory changes at the right frame between two ranges. The idle stories run side by side
 * with the actions and meet them through shared flags: inHollow, holeOpen and web decide what
 * loops, what can be heard and which story a tap leads to.
 */
#include "game/ambient/creaks.h"
#include "game/ambient/nightplants.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/gui/inventory.h"
#include "game/core/gui/levelsecret.h"
#include "game/core/managers/camera.h"
#include "game/level9/game.h"
#include "game/level9/scene.h"

#include <cmath>

using stage::Story;

// Frames of the clips.
static constexpr int viewSinks = 20, arrived = 170;
static constexpr int knocked = 83;
static constexpr int sproutWatered = 91, pitcherLeft = 130, butterflyMet = 455;
// One clip holds the wood's whole life: 1 at rest, 2 to 12 shaking, 13 to 147 the fall, 180 with
// the hole at rest, 181 to 357 the climb. Both the fall and the climb end by stopping at 180.
static constexpr int woodShaken = 12, barkFades = 120, landed = 147, hole = 180, barkComesBack = 280, climbedUp = 357;
static constexpr int landsInside = 45;
static constexpr int pitcherHangs = 81, pitcherTaken = 188, plantWithout = 270;
static constexpr int budOpens = 80, budWatered = 91;
// The empty web rests at 1 and is touched in 2 to 96. Frames 97 to 192 loop with the butterfly
// caught, and 193 to the end set it free.
static constexpr int webTouched = 91, webRests = 96, butterflyStruggles = 192, butterflyFreed = 439;
static constexpr int bugSat = 171;
static constexpr int firstSat = 319, firstFlew = 407, firstSatAgain = 728;
// Sits right in 1 to 219, flies left in 220 to 290, sits left in 291 to 510 and flies back in 511
// to 603. What follows is the flight into the web.
static constexpr int secondSatRight = 219, secondFlewLeft = 290, secondSatLeft = 510, secondFlewRight = 603;

static constexpr double viewSpeed = 15;
static constexpr double fallTime = 4, jumpTime = 2, climbTime = 4, rescueTime = 3;  // in which he's moved unseen
static constexpr double fadeTime = 0.8;
static constexpr double fallMusicTime = 0.6, musicTime = 1;
static constexpr int ringPause = 5;  // ticks
// With a ring every 5 ticks, a clip is used again after 70 ticks at the earliest.
static constexpr std::size_t mostRings = 14;
static constexpr stage::Point ringPivot{265, 205};

Story Game::arrive() {
    playSceneSound("tobrin_touch_obelisk");
    auto* arriving = start("tobrin_touch_obelisk");
    co_await played(arriving, 1, viewSinks);
    // Not awaited, so the view moves while he is still arriving in frames 21 to 170.
    play(camera->move(scene::width / 2, scene::openingView, viewSpeed, ease::inOut));
    co_await played(arriving, viewSinks + 1, arrived);
    cutBack(arriving);
    levelStarting();
    play(camera->move(scene::width / 2, scene::usualView, viewSpeed, ease::inOut));
}

Story Game::knock() {
    co_await goTo(scene::heroAtRedEyes);
    hero->turnLeft();
    co_await perform("tobrin_knock_red_eyes", "tobrin_knock_red_eyes", {.from = 2, .to = knocked, .rest = 1});
}

// Through the rotten wood into the hollow, and up again by a root.

Story Game::fallInside() {
    co_await goTo(scene::heroOnRottenWood);
    // Set before the clip plays on, because woodGivesWay would otherwise go on shaking the same
    // clip. It also lets the second butterfly fly to the web later.
    holeOpen = true;
    moveUnseen(scene::heroFell, fallTime);
    co_await does("rotten_wood", woodShaken + 1, barkFades, "tobrin_fall_inside_tree");
    // The hollow takes over between two frame ranges, so its light and music fade in while the
    // landing is still playing.
    enterHollow(fallMusicTime);
    co_await played(clip("rotten_wood"), barkFades + 1, landed);
    // Frame 147 ends the landing, but the wood has to rest at 180, from where climbUp goes on with
    // 181.
    clip("rotten_wood")->stopAt(hole);
    hero->turnLeft();
    appear(scene::heroFell);
}

Story Game::jumpInside() {
    co_await goTo(scene::heroAtHole);
    moveUnseen(scene::heroJumpedDown, jumpTime);
    co_await does("tobrin_jump_inside_tree", 1, landsInside, "tobrin_jump_inside_tree");
    enterHollow(musicTime);
    co_await shown(clip("tobrin_jump_inside_tree"), landsInside + 1);
    hero->turnRight();
    appear(scene::heroJumpedDown);
}

Story Game::climbUp() {
    // inHollow is still true here, so goTo takes the path inside. The last walk comes after
    // leaveHollow and takes the branch.
    co_await approach(goTo(scene::heroAtRoot));
    moveUnseen(scene::heroAtHole, climbTime);
    co_await does("rotten_wood", hole + 1, barkComesBack, "tobrin_climb_out_tree");
    leaveHollow();
    co_await played(clip("rotten_wood"), barkComesBack + 1, climbedUp);
    clip("rotten_wood")->stopAt(hole);
    hero->turnLeft();
    appear(scene::heroClimbedUp);
    co_await goTo(scene::heroAtHole);
}

// In the hollow grows a plant with pitchers, behind a web.

Story Game::takePitcher() {
    co_await goTo(scene::heroTakesPitcher);
    co_await does("pitcher_plant", pitcherHangs + 2, pitcherTaken, "tobrin_take_plant_inside");
    // A loop doesn't end by itself, so it is only started. Awaited, it would keep the pitcher from
    // being given and the hero from coming back.
    play(repeated(clip("pitcher_plant"), pitcherTaken + 1, plantWithout));
    give("water_plant");
    hero->turnLeft();
    hero->show();
}

Story Game::useWeb() {
    // Whatever isn't empty leads to freeButterfly, Web::torn included, so this is meant for a web
    // not yet torn.
    return web == Web::empty ? touchWeb() : freeButterfly();
}

Story Game::touchWeb() {
    co_await goTo(scene::heroAtWeb);
    co_await does("web", 2, webTouched, "tobrin_touch_web");
    hero->turnLeft();
    hero->show();
    co_await played(clip("web"), webTouched + 1, webRests);
    clip("web")->stopAt(1);
}

Story Game::freeButterfly() {
    co_await goTo(scene::heroFreesButterfly);
    moveUnseen(scene::heroFreedButterfly, rescueTime);
    co_await does("web", butterflyStruggles + 1, butterflyFreed, "tobrin_help_butterfly");
    hero->turnRight();
    appear(scene::heroFreedButterfly);
    co_await played(clip("web"), butterflyFreed + 1);
    // Torn only after the last frame. Until then the web still counts as holding the butterfly.
    web = Web::torn;
}

// Water for what is dry.

void Game::carryWater(bool carry) {
    // The flag, the hero's walking and standing clips and the picture in the inventory have to
    // agree, so water is taken and spent only through here. Without the pitcher in the inventory
    // just the picture is skipped.
    hasWater = carry;
    hero->setWalkContentKey(carry ? "walk_with_water" : "walk");
    hero->setStayContentKey(carry ? "stay_with_water" : "stay");
    if (auto* pitcher = inventory->getItem("water_plant"))
        pitcher->setPicture(carry ? "water_plant_full" : "water_plant");
}

Story Game::takeWater() {
    co_await goTo(scene::heroTakesWater);
    hero->turnLeft();
    co_await perform("tobrin_taking_water", "tobrin_taking_water");
    // Changed after the clip, so he walks to the water with an empty pitcher. The watering stories
    // change it before their clips, so he is back without water when they end.
    carryWater(true);
}

Story Game::waterBud() {
    co_await goTo(scene::heroWatersBud);
    hero->turnLeft();
    carryWater(false);
    // exchange returns the old value and sets the new one. The first watering gets false and goes
    // on to open the bud; each later one gets true, plays the blank clip and still costs the
    // water.
    if (std::exchange(budGrown, true))
        co_return co_await perform("tobrin_use_water_on_obelisk_blank", "tobrin_use_water_on_obelisk_blank",
                                   {.from = 2});
    bud->unmark();
    co_await does("bud", 2, budOpens, "tobrin_use_water_on_obelisk");
    // There may be no secret. Then the flower stays as it is and the bud just plays on from frame
    // 81.
    if (secret) {
        flower->visible = true;
        play(played(flower));
        secret->setEnable(true);
    }
    co_await played(clip("bud"), budOpens + 1, budWatered);
    hero->show();
    // The rest of the clip plays by itself, so the hero needn't wait for it.
    play(played(clip("bud"), budWatered + 1));
}

// The way up.

Story Game::useSprout() {
    // Water comes before climbing, even at a grown sprout: the first tap then spends the water on
    // the blank clip, and only the next one lets him climb out.
    if (hasWater) return waterSprout();
    return sproutGrown ? climbOut() : tryToClimb();
}

Story Game::tryToClimb() {
    co_await goTo(scene::heroTriesSprout);
    hero->turnRight();
    co_await perform("tobrin_try_climb_out", "tobrin_try_climb_out_level");
    play(thought(clip("bubble_sprout"), ""));
}

Story Game::waterSprout() {
    co_await goTo(scene::heroWatersSprout);
    hero->turnRight();
    carryWater(false);
    if (sproutGrown)
        co_return co_await perform("tobrin_use_water_on_tree_blank", "tobrin_use_water_on_tree_blank", {.from = 2});
    // Plays 2 to 91 and rests at 92; climbOut goes on from 93.
    co_await perform("sprout", "tobrin_use_water_on_tree", {.from = 2, .to = sproutWatered, .rest = sproutWatered + 1});
    sproutGrown = true;
    const stage::Point middle = scene::grownSprout.centre();
    // The tap area is extended to the grown sprout by a rectangle given as width, height and
    // centre.
    sprout->addAreaRect(scene::grownSprout.width, scene::grownSprout.height, middle.x, middle.y);
    sprout->setCursor("exit");
}

Story Game::climbOut() {
    // Said before he walks, so the level is already ending while he's on his way. He isn't shown
    // again after the climb.
    levelEnding();
    co_await goTo(scene::heroClimbsSprout);
    co_await does("sprout", sproutWatered + 2, pitcherLeft, "tobrin_climb_out_level");
    takeAway("water_plant");
    co_await played(clip("sprout"), pitcherLeft + 1, butterflyMet);
    playSceneSound("butterfly1_fly_out");
    // Runs beside the sprout's last frames and isn't awaited; the level is complete when the
    // sprout's clip is over.
    play(played(clip("butterfly1"), firstSatAgain + 1));
    co_await played(clip("sprout"), butterflyMet + 1);
    levelComplete();
}

// How he gets about.

stage::Wait Game::goTo(stage::Point target) {
    return walkExactlyTo(target, inHollow ? scene::inside : scene::branch);
}

// Leaves the hero hidden and the clip visible, so the caller has to show him again. The names are
// taken by value because a coroutine keeps copies in its frame, while a reference to a temporary
// string could dangle after a suspension.
Story Game::does(std::string clipName, int from, int to, std::string sound) {
    hero->hide();
    playSceneSound(sound);
    clip(clipName)->visible = true;
    co_await played(clip(clipName), from, to);
}

void Game::moveUnseen(stage::Point end, double time) {
    // Only started, so it runs beside the clip that hides him. The callers end with appear, which
    // sets his exact place.
    startTween(hero, time, {.x = end.x, .y = end.y, .style = ease::out});
}

void Game::appear(stage::Point at) {
    hero->setPosition(at);
    hero->show();
}

// What the hollow looks and sounds like.

/// Dark all around, and the bark open before the hollow; or the trunk by day.
void Game::showHollow(bool show, double time) {
    const auto fade = [time](stage::DisplayObject* object, bool in) {
        if (in) object->visible = true;
        // What fades in has to be visible from the start, and what fades out stays visible until
        // the tween is over. The callback runs later, so it copies object and in.
        startTween(object, time, {.alpha = in ? 1 : 0, .style = ease::out}, [=] { object->visible = in; });
    };
    for (auto* outside : std::initializer_list<stage::DisplayObject*>{thing("bark"), thing("ladybugs"),
                                                                      thing("shy_dragonfly"), layer("level_over")})
        fade(outside, !show);
    for (auto* inside : std::initializer_list<stage::DisplayObject*>{
             thing("gloom"), thing("light_over"), nearPlants->plants, nearPlants->lights, farPlants->lights})
        fade(inside, show);
}

/// What is heard of a place gives way to that of the other one, which goes on where it was.
static void crossFade(SingleSound* from, SingleSound* to, double volume, double time) {
    silence(from, time);
    // Starting from its own current position makes the music go on instead of beginning anew. The
    // volume then rises from whatever it is now.
    to->play({.position = to->getCurrentPosition(), .type = "continue", .loops = -1});
    level().owner.tween(time).to(to->volume, volume).style(ease::out);
}

void Game::enterHollow(double time) {
    // From here on goTo walks inside, the wood no longer shakes and no rings spread, as all of
    // them ask this flag.
    inHollow = true;
    showHollow(true, fadeTime);
    crossFade(musicMain, musicInside, 1, time);
    silence(waterfall, time);
    swell(humInside, time);
}

void Game::leaveHollow() {
    inHollow = false;
    showHollow(false, fadeTime);
    crossFade(musicInside, musicMain, musicVolume, musicTime);
    silence(humInside, musicTime);
    swell(waterfall, musicTime, waterfallVolume);
}

// What goes on by itself.

void Game::startIdling() {
    // None of these is awaited. The rings go on for good, while the wood, the bug and the second
    // butterfly's flights end with what happens to them.
    play(woodGivesWay());
    play(ringsSpread());
    play(bugFlees());
    play(firstButterfly());
    play(secondButterfly());
    play(repeated(clip("pitcher_plant"), 1, pitcherHangs));
}

bool Game::near(stage::Point place) const {
    return heroDistance(place) < scene::butterflyFears;
}

bool Game::onRottenWood() const {
    // x alone won't do, as he has an x in the hollow too.
    return !inHollow && hero->x > scene::rottenFrom;
}

/// The far end of the trunk, until he has fallen through it.
Story Game::woodGivesWay() {
    auto* wood = clip("rotten_wood");
    const std::vector creaks{sceneSound("branch_tilt_1"), sceneSound("branch_tilt_2"), sceneSound("branch_tilt_3")};
    while (true) {
        co_await stage::until([this] { return heroFree() && onRottenWood(); });
        woodShakes = true;
        // Leaving the wood counts only while he's free, so being moved in an action doesn't stop
        // the shaking. An open hole stops it at once, even in the middle of the fall.
        co_await first(creak(creaks), repeated(wood, 2, woodShaken),
                       stage::until([this] { return holeOpen || (heroFree() && !onRottenWood()); }));
        woodShakes = false;
        // Returns without going back to frame 1, since fallInside is playing this clip by now.
        if (holeOpen) co_return;
        wood->stopAt(1);
    }
}

/// Where he stands in the pool.
Story Game::ringsSpread() {
    std::vector<stage::Clip*> rings;
    for (std::size_t next = 0;; next = (next + 1) % mostRings) {
        co_await stage::until([this] { return !inHollow && hero->x > scene::poolFrom && hero->x < scene::poolTo; });
        // True only in the first round. With 14 rings made, next runs from 0 to 13 and never
        // equals the size again, so the old clips are used in turn.
        if (rings.size() == next) {
            auto* water = layer("level_content_bg");
            rings.push_back(getGafMovieClip("gaf_tobrin_circles_on_the_water"));
            // Put in at the index of the stones, so the rings lie under them. The index is asked
            // anew because each insertion shifts it.
            water->insert(rings.back(), static_cast<std::size_t>(water->indexOf(thing("stepping_stones"))));
            rings.back()->setPivot(ringPivot.x, ringPivot.y);
        }
        rings[next]->setPosition(hero->x, hero->y + hero->footShiftY);
        play(shown(rings[next]));
        co_await stage::ticks(ringPause);
    }
}

Story Game::bugFlees() {
    auto* bug = clip("bug");
    co_await first(repeated(bug, 1, bugSat),
                   stage::until([this] { return std::abs(hero->x - scene::bugSits) < scene::bugFears; }));
    co_await played(bug, bugSat + 1);
    bug->visible = false;
}

Story Game::firstButterfly() {
    auto* butterfly = clip("butterfly1");
    co_await first(repeated(butterfly, 1, firstSat), stage::until([this] { return near(scene::butterfly1); }));
    playSceneSound("butterfly1_fly_right");
    // Flies once through 320 to 407, then sits in a loop of 408 to 728 without minding him again.
    co_await repeatedAfter(butterfly, {firstSat + 1, firstFlew}, {firstFlew + 1, firstSatAgain});
}

Story Game::secondButterfly() {
    auto* butterfly = clip("butterfly2");
    while (true) {
        co_await first(repeated(butterfly, 1, secondSatRight),
                       stage::until([this] { return near(scene::butterfly2Right); }));
        playSceneSound("butterfly2_fly_left");
        co_await played(butterfly, secondSatRight + 1, secondFlewLeft);
        co_await first(repeated(butterfly, secondFlewLeft + 1, secondSatLeft),
                       stage::until([this] { return near(scene::butterfly2Left); }));
        // Asked only when it is startled on the left. If the hole opens while it sits on the
        // right, it first flies left and goes to the web at the next fright.
        if (holeOpen) co_return co_await flyToWeb();
        playSceneSound("butterfly2_fly_right");
        co_await played(butterfly, secondSatLeft + 1, secondFlewRight);
    }
}

Story Game::flyToWeb() {
    playSceneSound("butterfly2_fly_in");
    co_await played(clip("butterfly2"), secondFlewRight + 1);
    clip("butterfly2")->visible = false;
    // Caught only once it has arrived. Until then a tap on the web just touches it.
    web = Web::caught;
    co_await repeated(clip("web"), webRests + 1, butterflyStruggles);
}
