/*
 * Sets up the level with its assets, hero, camera, music and four places, and gives those places
 * the steps they share: herb picking, clips that move the hero, fades and night painting. A change
 * of scene is a coroutine: the screen goes black, the next place is entered unseen, and the light
 * returns while the hero walks in. Nightfall also needs the black screen, since it swaps the
 * picture atlases before each place repaints itself.
 */
#include "game/level9_1/game.h"

#include "engine/audio/soundsdefinition.h"
#include "engine/util.h"
#include "game/ambient/flyinganimal.h"
#include "game/core/actors/hero.h"
#include "game/core/managers/camera.h"
#include "game/level9_1/clearing.h"
#include "game/level9_1/owltree.h"
#include "game/level9_1/treefront.h"
#include "game/level9_1/treehouse.h"
#include "stage/filter.h"

using Data = FlyingAnimalData;
using stage::Story;

static constexpr const char *dayMusic = "level9_1_background_day", *nightMusic = "level9_1_background_night";
static constexpr double darkTime = 1.5, nightSettles = 0.5, musicTime = 1;
static constexpr std::uint32_t moonColor = 0x152740;
static constexpr double heroInMoonlight = 0.35, thingsInMoonlight = 0.5;
static constexpr double sceneHeight = 1180, startDelay = 1;

// The night atlases aren't listed here: nightFalls loads them after it has disposed of the day
// ones.
Game::Game()
    : BasicLevel("level9_1", {.music = {dayMusic, nightMusic},
                              .sceneSounds = {},
                              .locationSounds = {"scene_center_sounds", "house_sounds", "scene_right_sounds"},
                              .gafBundles = {"gaf_main", "gaf_secondary"},
                              .atlases = {"texture_atlas", scene::clearingLight.day, scene::owlTreeLight.day,
                                          "ded_book_atlas", "texture_atlas_notebook"}}) {
    blackOverStartFadeDelay = startDelay;
}

void Game::init() {
    BasicLevel::init();
    addHero(scene::clearing::heroStarts);
    hero->hide();
    addParallax({.content = 100, .over = 150});
    camera = make<Camera>(layerLevel, 0, 0, stage::designWidth, sceneHeight);
    camera->setPosition(scene::screenMiddle.x, scene::screenMiddle.y);
    notebook = sheets = make<NotebookSheets>(scene::firstSheet, scene::houseSheet);
    // Made now but silent until nightFalls has changed the pictures and plays it.
    musicNight =
        soundsWith(nightMusic).createSound({.sceneKey = nightMusic, .group = GlobalParametrs::AUDIO_G_LEVEL_MUSIC});
    // The places reach one another through the game's pointers, which are set only here. A
    // constructor must not use a place made after it; OwlTree, for one, turns to the house only
    // when the key is taken.
    clearing = make<Clearing>(*this);
    house = make<TreeHouse>(*this);
    front = make<TreeFront>(*this);
    owlTree = make<OwlTree>(*this);

    clearing->enter();
    front->show();
    act(clearing->arrive());
}

void Game::cheat(int key) {
    if (key == 'Q') owlTree->giveHook();
    if (key == 'W') clearing->lowerBridge();
    if (key == 'R') house->openBook();
    // Sleep works only by day, because nightFalls disposes of the day atlases and mustn't run
    // twice.
    if (key == 'A' && !night && house->here()) act(house->sleepTillNight());
    if (key == 'S') sheets->showSecondSheet();
    if (key == 'E') owlTree->giveKey();
}

// The slide isn't awaited: it runs beside the clip, and the end of the clip is what the caller
// waits for. The name and the point are taken by value because they are needed after the coroutine
// has been suspended.
Story Game::travel(Location& where, std::string clipName, stage::Point to, double seconds) {
    startTween(hero, seconds, {.x = to.x, .y = to.y, .style = ease::out});
    co_await where.perform(clipName, clipName);
    // Puts him exactly on the spot, however the slide and the clip were timed.
    hero->setPosition(to);
}

// The herbs.

void Game::addPatch(Location& where, const scene::Patch& patch, Place heroIn) {
    where.addAction(
        patch.spot, [this, &where, patch] { return pick(where, patch); },
        [this, herb = patch.herb, heroIn] { return has("bundle") && isAt(heroIn) && herbs[herb] < mostHerbs; });
}

// The patch is read again after the walk, so it must outlive the coroutine; the action in addPatch
// holds a copy of its own.
Story Game::pick(Location& where, const scene::Patch& patch) {
    const std::string picking = "tobrin_take_flower_" + nameOf(patch.herb);
    if (patch.way)
        co_await walkExactlyTo(patch.hero, *patch.way);
    else
        co_await walkTo(patch.hero);
    patch.mirrored ? hero->turnLeft() : hero->turnRight();
    co_await where.perform(picking, picking);
    // Fills the pocket rather than adding one: two violets become six. The condition in addPatch
    // bars a pocket that is full already.
    herbs[patch.herb] = mostHerbs;
}

// From place to place.

Story Game::darken() {
    // The sounds fade beside the screen in the same 1.5 seconds; only the screen is awaited.
    fadeSounds(GlobalParametrs::AUDIO_G_LEVEL_SOUNDS, {.time = darkTime, .volume = 0});
    co_await tweened(screenBlackOver, darkTime, {.alpha = 1, .style = ease::out});
}

Story Game::lighten() {
    fadeSounds(GlobalParametrs::AUDIO_G_LEVEL_SOUNDS, {.time = darkTime});
    co_await tweened(screenBlackOver, darkTime, {.alpha = 0, .style = ease::out});
}

Story Game::goToOwlTree() {
    co_await darken();
    owlTree->enter();
    front->hide();
    // Not awaited, so that the hero is already walking in while the picture brightens.
    play(lighten());
    co_await owlTree->arrive();
}

Story Game::goToClearing() {
    // He walks off while it gets dark. Both must be over before the clearing is entered, or the
    // change of scene would be seen.
    co_await all(owlTree->leave(), darken());
    clearing->enter();
    front->show();
    play(lighten());
    co_await clearing->comeBack();
}

// Night.

void Game::repaint(const Location& where, const std::vector<SceneThing>& things, const scene::Daylight& light) {
    // Rows from other atlases keep their picture. A thing is found by its name if it has one, else
    // by its key, but the texture goes by the key in both cases. The cast is unchecked, so a row
    // of the day atlas must be an image.
    for (const SceneThing& row : things)
        if (row.atlas == std::string_view(light.day))
            static_cast<stage::Image*>(where.thing(row.name ? row.name : row.key))
                ->setRegion(assetsManager.getTexture(row.key, light.night));
}

static std::shared_ptr<stage::Filter> moonlight(double strength) {
    const auto filter = std::make_shared<stage::ColorFilter>();
    filter->tint(moonColor, strength);
    return filter;
}

std::shared_ptr<stage::Filter> Game::moonlightOnHero() {
    return moonlight(heroInMoonlight);
}

void Game::changeForNight(const Location& where, const scene::NightChange& change) {
    for (const char* day : change.gone) {
        where.clip(day)->stop();
        where.clip(day)->visible = false;
    }
    for (const char* light : change.shining) where.start(light);
    for (const char* thing : change.inMoonlight) where.thing(thing)->filter = moonlight(thingsInMoonlight);
    // Clips that show the hero get his weaker tint, 0.35, and not the 0.5 of the things.
    for (const char* deed : change.withHero) where.thing(deed)->filter = moonlightOnHero();
}

// Adds four animals for each place that calls it, and remembers them so that nightFalls can stop
// them all. The fireflies aren't remembered.
void Game::addDayAnimals(Location& where) {
    for (const Data& animal : {Data::level9_1Dragonfly1, Data::level9_1Dragonfly2, Data::level9_1Bird})
        dayAnimals.push_back(make<FlyingAnimalBg>(where.layer("level_content_og"), animal));
    dayAnimals.push_back(make<FlyingAnimalBg>(where.layer("level_over"), Data::level9_1DragonflyOver));
}

void Game::addFireflies(Location& where) {
    for (const Data& firefly : {Data::level9_1Firefly1, Data::level9_1Firefly2})
        make<FlyingAnimalBg>(where.layer("level_content_og"), firefly);
}

// Must run behind the black cover and once only. The night flag is set first, so that whatever
// asks for it during the loading already gets the new answer.
Story Game::nightFalls() {
    static const LaterFiles nightPictures{"night", {scene::clearingLight.night, scene::owlTreeLight.night}};
    night = true;
    musicMain->stop();
    for (auto* animal : dayAnimals) animal->stop();
    // The day atlases go before the night ones are loaded, so the two sets aren't held together.
    // Until the places have repainted, their pictures still refer to what was disposed of.
    assetsManager.disposeAsset(scene::clearingLight.day);
    assetsManager.disposeAsset(scene::owlTreeLight.day);
    co_await load(nightPictures);
    // Has to wait for the loading, because repaint fetches its textures from the night atlases.
    clearing->turnToNight();
    front->turnToNight();
    house->turnToNight();
    owlTree->turnToNight();
    co_await stage::seconds(nightSettles);
    musicNight->play({.loops = -1});
}

// Works on the whole music group, so callers needn't know whether the day or the night piece is
// playing.
void Game::fadeMusic(double volume) {
    fadeSounds(GlobalParametrs::AUDIO_G_LEVEL_MUSIC, {.time = musicTime, .volume = volume});
}
