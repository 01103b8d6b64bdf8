/*
 * Builds and animates the title scene, a landscape of layers that shift with the pointer, and
 * turns a touch into the start of a level. build() loads the assets, fills the layers from a table
 * and starts the coroutines that keep the scene moving; show() and hide() time its arrival and
 * leaving, and clear() ends it. What belongs to one visit lives in a Scene, whose owner also ends
 * its coroutines and tweens. The states in signals belong to the panel and outlast a visit, so
 * build() sets them back.
 */
#include "app/menu/screens/splashscreen.h"

#include "app/core/gui/simplebutton.h"
#include "app/menu/app.h"
#include "app/menu/screens/screengame.h"
#include "app/menu/screens/screenmainmenu.h"
#include "app/menu/screens/splashscreenlevelsphere.h"
#include "app/menu/settings/panelsettings.h"
#include "engine/audio/chance.h"
#include "stage/painter.h"

#include <algorithm>
#include <map>

using stage::Clip;
using stage::Point;

namespace menu {

// The scene, seen from the middle of the screen. Layers and what lies in them go from back to front.

enum Layer { background2, background1, centergroundBg, centergroundOg, overground, blackOver, logo, hint, layerCount };

// The farther back a layer lies, the less it moves, which gives the scene depth. With the pointer
// halfway to the right edge, background2 shifts by 4.5 and overground by 24.75. The two
// centerground layers share their values, so the overlay stays in place on the obelisk.
struct Shift {
    Layer layer;
    Point most;  ///< with the pointer at the edge of the screen
};
static constexpr Shift shifts[] = {{background2, {9, 4.5}},
                                   {background1, {22.5, 11.25}},
                                   {centergroundBg, {36, 18}},
                                   {centergroundOg, {36, 18}},
                                   {overground, {49.5, 24.75}}};

// A still clip is visible but not started, and a hidden one waits until some method shows it.
enum Look { picture, playing, still, hidden };  // all but the first are clips
struct Thing {
    Layer layer;
    const char* key;
    Point at;
    Look look;
    double scale = 1;
    Point pivot{};
};
// A mark and not a coordinate: Scene::make() compares the pivot with it and then centres the
// object by its real size.
static constexpr Point middle{-1, -1};  // as a pivot
static constexpr Point canvasMiddle{275, 200};
// Things of the same layer are drawn in the order of this table. The keys must differ, because the
// scene finds its things by them. Hidden things without a position get one from animate() before
// they appear.
static constexpr Thing things[] = {
    {background2, "layer4", {-718, -268}, picture},
    {background2, "gaf_falling_star", {}, hidden, 1, {180, 200}},
    {background2, "gaf_star", {135, -354}, playing},
    {background1, "layer3_left", {-678, -176}, picture},
    {background1, "layer3_right", {114, -64}, picture},
    {centergroundBg, "layer2", {-718, -376}, picture},
    {centergroundBg, "gaf_bugs", {-578, -151}, playing},
    {centergroundBg, "gaf_water", {-146, 79}, playing},
    {centergroundBg, "gaf_waterfall", {45, -104}, playing},
    {centergroundBg, "gaf_water_plants", {-203, 82}, playing},
    {centergroundBg, "gaf_obelisk_light", {-276, -131}, still},
    {centergroundBg, "gaf_obelisk_particles_click", {-273, -115}, still},
    {centergroundBg, "gaf_inmenu_particles", {-279, -291}, hidden},
    {centergroundBg, "gaf_red_eyes", {}, hidden},
    {centergroundBg, "gaf_fish", {}, hidden, 1, {290, 200}},
    {centergroundBg, "gaf_periscop", {}, hidden, 1, canvasMiddle},
    {centergroundBg, "gaf_frog", {165, 232}, still, 1, canvasMiddle},
    {centergroundOg, "obelisk_overlay", {1, 73}, picture, 1, {275, 160}},
    {centergroundOg, "gaf_obelisk_particles", {-254, -116}, playing},
    {overground, "gaf_butterfly", {}, hidden},
    {overground, "gaf_owl_layer1", {}, hidden, 1, {800, 400}},
    {overground, "layer1_b_left", {-718, 77}, picture, 4},
    {overground, "layer1_b_right", {0, -28}, picture, 4},
    {overground, "layer1_t_left", {-718, -377}, picture, 4},
    {overground, "layer1_t_right", {138, -346}, picture, 4},
    {overground, "gaf_obelisk_splash", {-263, -109}, hidden},
    {overground, "gaf_over", {-1106, -694}, playing},
    {blackOver, "black_over", {-78, 57}, picture, 4, middle},
    {logo, "gaf_moon_logo", {-66, 52}, still, 1, middle},
    {logo, "logo", {}, picture, 1, middle},
};
static constexpr double hintScale = 0.6, hintMargin = 50;

/// Comes at one of several points, plays once and is gone for a while. Times are in seconds.
struct SplashScreen::RandomPointAnim {
    struct Place {
        Point at;
        double scale = 1;
    };
    const char* key;
    std::vector<Place> points;
    // The first wait is drawn from startDelay, and each later one from delay, counted from the end
    // of the last appearance.
    RandomRange startDelay, delay;
    bool isMirrored = false;  ///< now and then
    std::vector<std::string> sounds{};
};
// Each key must also stand in the table of things as a clip, since animate() looks it up there.
const SplashScreen::RandomPointAnim SplashScreen::randomPointAnims[] = {
    {"gaf_falling_star",
     {{{318, -213}, 0.6}, {{252, -160}, 0.6}, {{184, -115}, 0.6}, {{23, -136}, 0.6}, {{-27, -131}, 0.6}},
     {25, 40},
     {18, 25}},
    {"gaf_fish",
     {{{84, 331}}, {{166, 280}, 0.9}, {{277, 212}, 0.7}, {{259, 179}, 0.7}, {{316, 161}, 0.7}, {{289, 135}, 0.65}},
     {8, 12},
     {3, 7},
     true},
    {"gaf_periscop", {{{271, 203}, 0.85}, {{285, 161}, 0.85}, {{285, 214}, 0.85}}, {20, 30}, {50, 70}},
    {"gaf_red_eyes", {{{-595, -202}}}, {5, 5}, {7, 10}},
    {"gaf_butterfly", {{{-663, 44}}}, {20, 25}, {35, 45}},
    {"gaf_owl_layer1", {{{39, 70}}}, {10, 15}, {40, 50}, true, {"owl_wings", "owl_wings01"}},
};

// Times, sizes and frames of what happens.

static constexpr double arrivalTime = 1.5, arrivalScale = 1.5, arrivalY = -100;
static constexpr double logoY = -374, logoFromY = -600, logoFromScale = 1.4, logoTime = 0.6, logoDelay = 0.85;
// With the sphere, show() takes 0.8 + 1 = 1.8 seconds. By then the landscape, after 1.5 seconds,
// and the title, after 0.85 + 0.6 = 1.45, have arrived.
static constexpr double timeToSphere = 0.8, timeAfterSphere = 1;
static constexpr double leavingTime = 1.4;

// One clip holds two effects. Frames 1 to 97 are the burst after a tap at the first level. From 98
// on come the particles around the sphere, of which 118 to 357 repeat.
static constexpr int burstEnd = 97, sphereParticles = 98, sphereLoop = 118, sphereLoopEnd = 357;

static constexpr double overlayAlpha = 0.2, overlayTime = 0.8, overlayDelay = 0.5;
static constexpr double overlayTurn = 0.03 * Util::TO_RADIANS;  // a tick
// The scale swings between about 1.2 and 0.8, and the drawn ranges keep it from looking
// mechanical.
static constexpr RandomRange breathIn{1.15, 1.25}, breathOut{0.75, 0.85}, breathTime{2, 3}, breathPause{0, 1};

static constexpr double hintFadeTime = 0.8, hintTime = 2;

static constexpr Point frogPlace{165, 232};
static constexpr double frogRadius = 30;
static constexpr int frogPatience = 26;  // ticks

static constexpr double followDistance = 200, followStep = 15;  // pixels a tick at that distance

/// What one visit consists of.
struct SplashScreen::Scene {
    // assets is built on owner, so owner must stay declared before it.
    stage::Owner owner{stage::Stage::current().clock};
    AssetsManager assets{owner};
    std::string level;
    stage::Container* layers[layerCount];
    stage::Container* level3d;  ///< all layers of the landscape
    std::map<std::string, stage::DisplayObject*> things;
    Clip* mcPressAnyKey;
    SplashScreenLevelSphere* sphere = nullptr;

    ~Scene() { end(); }
    // clear() calls this and the destructor calls it again, so both steps have to bear being
    // repeated. The assets go first, while their owner still works.
    void end() {
        assets.dispose();
        owner.end();
    }
    // True for a player who is past the first level. Such a visit has the sphere, and a tap makes
    // it fly out with a splash instead of the burst.
    bool isContinueView() const { return level != levelsList.front(); }
    // The cast isn't checked, so the key must be that of a clip and not of a picture. An unknown
    // key throws.
    Clip* clip(const char* key) const { return static_cast<Clip*>(things.at(key)); }

    stage::DisplayObject* make(const Thing& thing);
};

stage::DisplayObject* SplashScreen::Scene::make(const Thing& thing) {
    stage::DisplayObject* object = nullptr;
    if (thing.look == picture) {
        object = assets.getImage(thing.key, splashAtlas);
    } else {
        Clip* clip = assets.getGafMovieClip(thing.key);
        if (thing.look == playing) clip->play();
        clip->visible = thing.look != hidden;
        object = clip;
    }
    object->setPosition(thing.at);
    object->setScale(thing.scale);
    if (thing.pivot == middle)
        object->centrePivot();
    else
        object->setPivot(thing.pivot.x, thing.pivot.y);
    // Adding on top gives the table its drawing order, and the entry lets the other methods find
    // the object by its key.
    things[thing.key] = layers[thing.layer]->add(object);
    return object;
}

/// Plays a hidden clip once.
static stage::Story playOnce(Clip* clip) {
    clip->visible = true;
    clip->playFrom(1);
    // The clip is stopped after its last frame, so that it neither starts over nor runs on unseen.
    co_await frame(clip, clip->totalFrames());
    clip->stop();
    clip->visible = false;
}

// The listener and the water's sound are made once and serve all visits, unlike the things of a
// scene. The sound has a place in the landscape, and update() moves the listener to the pointer,
// so the water is heard from there.
SplashScreen::SplashScreen(ScreenMainMenu& mainMenu)
    : mainMenu_(mainMenu),
      audioListenerMouse_(make<AudioListener>(app().soundManager, "splash_screen_mouse")),
      soundWaterLoop_(RelativeSound::create(app().soundManager, {.key = "water_loop", .group = mainMenuGroup},
                                            {.listener = audioListenerMouse_,
                                             .x = 350,
                                             .y = 50,
                                             .minRadius = 100,
                                             .maxRadius = 400,
                                             .relativePan = false})) {}

// The scene's screen may be covered by the settings or replaced by the game. Then the pointer and
// the scene's sounds have no business here.
bool SplashScreen::isUncovered() const {
    return app().panelSettings->is("hide") && app().screenGame->is("hide");
}

stage::Story SplashScreen::build(std::string currentLevel) {
    scene_ = make<Scene>();
    Scene& scene = *scene_;
    scene.level = currentLevel;
    const std::string folder = menuFolder;
    LoadSegment* segment = scene.assets.addLoadSegment("segment_main_menu");
    segment->addFile({.type = "TextureAtlas",
                      .name = splashAtlas,
                      .path = folder + splashAtlas + ".webp",
                      .pathXml = folder + splashAtlas + ".xml"});
    segment->addFile({.type = "GafBundle", .name = "gaf_splash_screen", .path = folder + "gaf_splash_screen.zip"});
    co_await segment->loaded();
    // Building goes on only after the files are loaded, because Scene::make() takes images and
    // clips from them.
    if (!scene.assets.failed().empty()) co_await app().endDamaged();

    scene.level3d = add(scene.owner.make<stage::Container>());
    for (int i = 0; i < layerCount; ++i) {
        // The layers up to blackOver go into level3d and zoom with the landscape. logo and hint
        // lie directly on the panel and keep out of that.
        auto* parent = i < logo ? scene.level3d : this;
        scene.layers[i] = parent->add(scene.owner.make<stage::Container>());
        scene.layers[i]->touchable = false;
    }
    for (const Thing& thing : things) scene.make(thing);
    // The overlay starts dim. light() raises its alpha to 1 and darken() brings it back to this
    // value.
    scene.things["obelisk_overlay"]->blend = stage::Blend::find("overlay");
    scene.things["obelisk_overlay"]->alpha = overlayAlpha;
    Clip* moon = scene.clip("gaf_moon_logo");
    moon->stopAt(Util::randomRangeInt(1, moon->totalFrames()));
    const char* click = stage::Stage::current().touchScreen ? "gaf_click" : "gaf_click_desktop";
    // The hint isn't in the table because its clip depends on whether there's a touch screen.
    scene.mcPressAnyKey = static_cast<Clip*>(scene.make({hint, click, {}, hidden, hintScale, canvasMiddle}));
    scene.mcPressAnyKey->y = (stage::designHeight - scene.mcPressAnyKey->height()) / 2 - hintMargin;

    auto* touchQuad = scene.owner.make<stage::Quad>(stage::designWidth, stage::designHeight);
    // The hint's layer was added last, so the quad comes just below it and above everything else
    // of the scene. As the layers aren't touchable, this one invisible area takes the touches for
    // the whole picture.
    insert(touchQuad, children().size() - 1);
    touchQuad->centrePivot();
    touchQuad->alpha = 0;
    touchQuad->onTouch([this](const stage::Touch& touch) { takeTouch(touch); });

    // The last visit has ended in the middle of its states, with obelisk_click still "on". Without
    // this reset no further tap would count.
    signals.setState("press_any_key", "hide");
    signals.setState("obelisk", "deactive");
    signals.setState("obelisk_click", "off");
    // These coroutines loop without an end of their own and use the scene, so they must run on its
    // owner, which stops them.
    for (const RandomPointAnim& anim : randomPointAnims) scene.owner.play(animate(anim));
    scene.owner.play(breathe());
    scene.owner.play(frog());
    scene.owner.everyTick([this] { update(); });
}

void SplashScreen::clear() {
    soundWaterLoop_->stop();
    // The scene's coroutines are ended before the scene is given up, since they reach it through
    // scene_, which is null from the next line on.
    scene_->end();
    app().owner.release(std::exchange(scene_, nullptr));
    visible = false;
    signals.setState("state", "hide");
}

// What lives in the scene.

stage::Story SplashScreen::animate(const RandomPointAnim& anim) {
    Clip* clip = scene_->clip(anim.key);
    // There's no condition: the loop ends with the scene's owner. A falling star first comes after
    // 25 to 40 seconds, then 18 to 25 seconds after the last one has gone.
    for (double delay = anim.startDelay.draw();; delay = anim.delay.draw()) {
        co_await stage::seconds(delay);
        const auto place = Util::rendomElement(anim.points);
        const bool mirrored = anim.isMirrored && Util::randomRangeInt(0, 1);
        clip->setPosition(place.at);
        // A negative horizontal scale mirrors the clip around its pivot, so it stays at its place.
        clip->setScale(mirrored ? -place.scale : place.scale, place.scale);
        // The clip plays in any case, but its sound is left out while something covers the scene.
        if (!anim.sounds.empty() && is("show") && isUncovered())
            app().playSound(Util::rendomElement(anim.sounds), mainMenuGroup);
        co_await playOnce(clip);
    }
}

// Grows and shrinks the overlay in turn for as long as the scene lives, starting with either at
// random. It touches only the scale, so light() and darken() can change the alpha and update() the
// rotation at the same time.
stage::Story SplashScreen::breathe() {
    auto* overlay = scene_->things["obelisk_overlay"];
    for (bool in = Util::randomRangeInt(0, 1);; in = !in) {
        const double scale = (in ? breathIn : breathOut).draw();
        const double pause = breathPause.draw();
        co_await tweened(overlay, breathTime.draw(),
                         {.scaleX = scale, .scaleY = scale, .delay = pause, .style = ease::inOut});
    }
}

/// It jumps away when the pointer rests on it.
stage::Story SplashScreen::frog() {
    Clip* clip = scene_->clip("gaf_frog");
    // The pointer has to stay within 30 pixels for 26 ticks in a row, as leaving starts the count
    // again. While the scene is covered the count stands still, and a full count still waits for
    // the state "show".
    for (int ticks = 0; ticks < frogPatience || !is("show");) {
        co_await stage::ticks(1);
        const Point pointer = clip->parent()->fromRoot(stage::Stage::current().pointer());
        if (isUncovered()) ticks = stage::distance(pointer, frogPlace) < frogRadius ? ticks + 1 : 0;
    }
    app().playSound("frog", mainMenuGroup);
    clip->playFrom(2);
    co_await frame(clip, clip->totalFrames());
    clip->stop();
    // It stays away for the rest of the visit, and the next build() brings a new one.
    clip->visible = false;
}

// Runs each tick. The overlay turns in any case, but the listener and the layers follow the
// pointer only while nothing covers the scene.
void SplashScreen::update() {
    scene_->things["obelisk_overlay"]->rotation += overlayTurn;
    if (!isUncovered()) return;
    // Measured in the landscape's own coordinates, so the point is right also while it's still
    // zoomed.
    const Point pointer = scene_->level3d->fromRoot(stage::Stage::current().pointer());
    audioListenerMouse_->x = pointer.x;
    audioListenerMouse_->y = pointer.y;

    const double distance = stage::distance(parallaxPosition_, pointer);
    // Less than a pixel isn't worth a move, and so the layers come to rest.
    if (distance < 1) return;
    // A tick covers 7.5 percent of the way, but at least a pixel: 30 pixels at a distance of 400,
    // and 1 instead of 0.6 at 8. So the layers start fast and slow down softly.
    const double step = std::min(std::max(distance / followDistance * followStep, 1.0), distance);
    parallaxPosition_ = parallaxPosition_ + (pointer - parallaxPosition_) * (step / distance);
    moveLayers();
}

void SplashScreen::moveLayers() {
    // From the middle to the edge this runs from 0 to 1 or -1. A pointer farther out is clamped,
    // so no layer shifts by more than its entry allows.
    const double x = std::clamp(parallaxPosition_.x / (stage::designWidth / 2), -1.0, 1.0);
    const double y = std::clamp(parallaxPosition_.y / (stage::designHeight / 2), -1.0, 1.0);
    for (const auto& [layer, most] : shifts) scene_->layers[layer]->setPosition(most.x * x, most.y * y);
}

// The obelisk.

void SplashScreen::activateObelisk() {
    // Called on every tick with the pointer at the obelisk, so only the state keeps light() from
    // starting again and again. light() and darken() set a state between the two ends, which
    // neither call reacts to, so one always finishes before the other begins.
    if (signals.getState("obelisk") == "deactive") scene_->owner.play(light());
}

void SplashScreen::deactivateObelisk() {
    if (signals.getState("obelisk") == "active") scene_->owner.play(darken());
}

stage::Story SplashScreen::light() {
    signals.setState("obelisk", "activating");
    // The hint comes with every second lighting: not with the first, but with the second and the
    // fourth. The count isn't part of the scene and goes on over the visits.
    if (++obeliskActivateCount_ % 2 == 0) scene_->owner.play(showPressAnyKey());
    scene_->owner.tween(*scene_->things["obelisk_overlay"], overlayTime,
                        {.alpha = 1, .delay = overlayDelay, .style = ease::out});
    app().playSound("obelisk_activate", mainMenuGroup);
    Clip* mcObeliskLight = scene_->clip("gaf_obelisk_light");
    // Without looping the clip stays lit at its last frame. The direction has to be set again
    // because darken() leaves it backwards.
    mcObeliskLight->loop = false;
    mcObeliskLight->backwards = false;
    mcObeliskLight->play();
    co_await frame(mcObeliskLight, mcObeliskLight->totalFrames());
    signals.setState("obelisk", "active");
}

stage::Story SplashScreen::darken() {
    signals.setState("obelisk", "deactivating");
    // Does nothing while the hint is still fading in. That hint then hides itself when its time is
    // over.
    scene_->owner.play(hidePressAnyKey());
    scene_->owner.tween(*scene_->things["obelisk_overlay"], overlayTime, {.alpha = overlayAlpha, .style = ease::out});
    app().playSound("obelisk_deactivate", mainMenuGroup);
    Clip* mcObeliskLight = scene_->clip("gaf_obelisk_light");
    mcObeliskLight->backwards = true;
    mcObeliskLight->play();
    // Backwards, frame 1 is the end. Only then can the obelisk be lit again.
    co_await frame(mcObeliskLight, 1);
    signals.setState("obelisk", "deactive");
}

/// The mouse lights the obelisk before it's pressed, and may then press anywhere. A finger must touch the obelisk.
void SplashScreen::takeTouch(const stage::Touch& touch) {
    using Shape = stage::Stage::PointerShape;
    auto& stage = stage::Stage::current();
    // The prefix fits "activating" and "active" but neither "deactivating" nor "deactive", so a
    // click counts as soon as the light begins to come.
    const bool lit = signals.getState("obelisk").starts_with("activ") && signals.getState("obelisk_click") == "off";
    stage.pointerShape = lit && touch.phase != stage::TouchPhase::left ? Shape::hand : Shape::arrow;
    if (touch.phase == stage::TouchPhase::began && (stage.touchScreen ? mainMenu_.atObelisk(touch.at) : lit)) tap();
}

void SplashScreen::tap() {
    // The click's state stays "on" until the next build(), so one visit can start only one level.
    if (!is("show") || !app().panelSettings->is("hide") || signals.getState("obelisk_click") == "on") return;
    signals.setState("obelisk_click", "on");
    app().playSound("obelisk_click", mainMenuGroup);
    if (scene_->isContinueView()) {
        scene_->owner.play(playOnce(scene_->clip("gaf_obelisk_splash")));
        scene_->sphere->out();
    } else {
        Clip* burst = scene_->clip("gaf_obelisk_particles_click");
        burst->playFrom(1);
        app().animObserver.setOnGafMcFrame(burst, burstEnd, [burst] { burst->stop(); });
    }
    // Played by the application and not by the scene's owner, because continueGame() runs on after
    // clear() has ended the scene.
    app().play(mainMenu_.continueGame());
}

stage::Story SplashScreen::showPressAnyKey() {
    // Both methods for the hint act only from the state at rest. A second call during a fade
    // returns at once, so no two tweens pull at the same alpha.
    if (signals.getState("press_any_key") != "hide") co_return;
    Clip* mc = scene_->mcPressAnyKey;
    signals.setState("press_any_key", "showing");
    mc->visible = true;
    mc->alpha = 0;
    mc->playFrom(1);
    co_await tweened(mc, hintFadeTime, {.alpha = 1, .style = ease::out});
    signals.setState("press_any_key", "show");
    co_await stage::seconds(hintTime);
    // Returns at once if darken() has already begun to hide the hint.
    co_await hidePressAnyKey();
}

stage::Story SplashScreen::hidePressAnyKey() {
    if (signals.getState("press_any_key") != "show") co_return;
    signals.setState("press_any_key", "hiding");
    co_await tweened(scene_->mcPressAnyKey, hintFadeTime, {.alpha = 0, .style = ease::inOut});
    scene_->mcPressAnyKey->stop();
    scene_->mcPressAnyKey->visible = false;
    signals.setState("press_any_key", "hide");
}

// The scene comes and goes.

stage::Story SplashScreen::show() {
    Scene& scene = *scene_;
    soundWaterLoop_->play({.loops = -1});
    auto* title = scene.layers[logo];
    // The title waits above its place, transparent and enlarged, and drops in after the delay,
    // when the landscape has come more than half its way.
    title->y = logoFromY;
    title->alpha = 0;
    title->setScale(logoFromScale);
    scene.owner.tween(*title, logoTime,
                      {.y = logoY, .scaleX = 1, .scaleY = 1, .alpha = 1, .delay = logoDelay, .style = ease::out});
    scene.level3d->y = arrivalY;
    scene.level3d->setScale(arrivalScale);
    scene.owner.tween(*scene.level3d, arrivalTime, {.y = 0, .scaleX = 1, .scaleY = 1, .style = ease::inOut});
    // At the first level there's no sphere to show, so the arrival ends with the landscape.
    if (!scene.isContinueView()) {
        co_await stage::seconds(arrivalTime);
        co_return;
    }
    co_await stage::seconds(timeToSphere);
    Clip* particles = scene.clip("gaf_obelisk_particles_click");
    particles->playFrom(sphereParticles);
    // Frame 357 leads back to 118 each time, so the opening frames from 98 on are seen only once.
    app().animObserver.setOnGafMcFrame(
        particles, sphereLoopEnd, [particles] { particles->playFrom(sphereLoop); }, OnFrame::always);
    scene.clip("gaf_inmenu_particles")->visible = true;
    scene.clip("gaf_inmenu_particles")->playFrom(1);
    // Until here sphere is null. It's made with the scene's owner and assets, and so it goes with
    // the scene.
    scene.sphere = scene.owner.make<SplashScreenLevelSphere>(scene.owner, scene.assets, scene.level);
    scene.layers[centergroundBg]->add(scene.sphere);
    co_await stage::seconds(timeAfterSphere);
}

stage::Story SplashScreen::hide() {
    // Only holds the water's sound for this time. The picture is covered by the main menu's black,
    // and clear() takes the scene away.
    co_await stage::seconds(leavingTime);
    soundWaterLoop_->stop();
}

}  // namespace menu
