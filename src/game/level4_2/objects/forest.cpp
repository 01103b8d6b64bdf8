/*
 * Takes the hero through the portal into a forest laid over the base, and back again. visit()
 * frames the trip: it darkens the screen, swaps layers, sounds, camera and hero, and undoes all
 * this behind a second darkness. In between stay() leads him to the fire, waits for a tap on the
 * portal and walks him home, while carryWood() moves a robot between the trees. The forest is
 * built once, and each visit restarts its robots and loops.
 */
#include "game/level4_2/objects/forest.h"

#include "engine/audio/soundsdefinition.h"
#include "engine/audio/steps.h"
#include "engine/util.h"
#include "game/core/actors/area.h"
#include "game/core/actors/hero.h"
#include "game/core/gui/levelsecret.h"
#include "game/core/gui/speechbubble.h"
#include "game/core/level.h"
#include "game/core/managers/camera.h"

using stage::Story;

static constexpr stage::Point atPortal{326, 1040}, atFire{399, 1041}, besideBluePortal{1809, 2764};
static constexpr double strollSpeed = 100;
static constexpr stage::Point portalArea{300, 950}, duckPlace{1136, 1071};
static constexpr stage::Rect ground{960, 960, 1920, 440};  // around its middle

static constexpr stage::Point onGround{960, 640}, onTrees{960, 540};  // for the camera
static constexpr double lookSpeed = 10, lookPause = 0.5;

static constexpr double firstLonging = 30, nextLonging = 15;  // seconds
static constexpr double thoughtFades = 0.6, darkens = 1.5;

// Frames.
static constexpr int fireSeen = 140, inPortal = 40, woodFetched = 2, woodBrought = 436;

static const std::vector<SceneThing> things = {
    SceneThing{"forest_content_bg", "forest_layer_3"}.scaled(2),
    {"forest_content_bg", "gaf_forest_layer4", 0, 0, look::playing},
    {"forest_content_bg", "forest_layer_2"},
    {"forest_content_bg", "gaf_forest_water", 0, 0, look::playing},
    {"forest_content_bg", "gaf_forest_layer3", 0, -219, look::playing},
    {"forest_content_bg", "forest_layer_1"},
    {"forest_content_bg", "gaf_forest_portal", 0, 0, look::playing},
    {"forest_content_bg", "gaf_forest_layer2_plants", 0, 0, look::playing},
    {"forest_content_bg", "gaf_forest_layer2_rn_take_firewood", 1600, 240, look::plain, "wood_carrier"},
    {"forest_content_bg", "gaf_forest_layer2_rn_throwing_firewood", 0, 0, look::plain, "wood_thrower"},
    {"forest_content_cg", "gaf_forest_tobrin_look_at_fire_forest", 0, 0, look::hidden},
    {"forest_content_cg", "gaf_forest_tobrin_go_to_portal", 0, 0, look::hidden},
    {"forest_content_og", "forest/layer1_bottom_left", 0, 880, look::quarter},
    {"forest_content_og", "forest/layer1_bottom_right", 1420, 880, look::quarter},
    {"forest_content_og", "forest/layer1_top_left", 0, 0, look::quarter},
    {"forest_content_og", "forest/layer1_top_right", 1420, 0, look::quarter},
    {"forest_content_og", "gaf_forest_tobrin_think_about_portal_bubble", 0, 0, look::hidden, "longing"},
};
static constexpr const char* loops[] = {"forest_background", "forest_fire_loop", "forest_layer2_rn_take_firewood",
                                        "forest_layer2_rn_throwing_firewood", "bg2_robo_pila_work"};

static constexpr const char* sameHeight = "greenhouse";  // the base's floor that lies where the forest's ground does

Forest::Forest(Camera& camera, std::string baseSounds)
    : Location("forest", {"forest_scene_sounds"}), camera_(camera), baseSounds_(std::move(baseSounds)) {
    auto& layers = level().layersManager;
    layers.add("forest_content", "level");
    for (const char* key : {"forest_content_bg", "forest_content_cg", "forest_content_og"})
        layers.add(key, "forest_content");
    addThings(things);
    longing_ = make<SpeechBubble>(clip("longing"));
    ground_ = Area::createRectArea(layer("forest_content_og"), ground.width, ground.height, ground.x, ground.y,
                                   "default", nullptr, false);
    ground_->name = "forest_ground";
    ground_->setEnable(false);
    portal_ = Area::createRectArea(layer("forest_content_og"), 140, 200, portalArea.x, portalArea.y, "hand");
    portal_->name = "orange_portal";
    portal_->setEnable(false);

    SoundsDefinition& heard = level().soundsWith("forest_background");
    // Made once here; visit() starts and stops them all together.
    for (const char* key : loops) sounds_.push_back(heard.createSound({.sceneKey = key}));
}

void Forest::addDuck() {
    auto* secret = layer("forest_content_og")->add(make<LevelSecret>("duck", 80, 80));
    secret->setPosition(duckPlace);
    secret->showClip("gaf_forest_bonus");
}

/// He goes behind the trees for more and comes back before the portal; at each visit he begins anew.
Story Forest::carryWood() {
    auto* carrier = clip("wood_carrier");
    const auto putBehind = [&](const char* name) {
        auto* ground = layer("forest_content_bg");
        // Taken out first, because its own place in the layer would otherwise shift the index
        // looked up below.
        carrier->removeFromParent();
        ground->insert(carrier, static_cast<std::size_t>(ground->indexOf(thing(name))));
    };
    while (true) {
        // The two frames are far apart in one looping clip: at 2 he passes behind the third layer,
        // at 436 he returns to the nearer place. The loop has no end of its own; visit() drops it
        // when the hero leaves.
        co_await frame(carrier, woodFetched);
        putBehind("forest_layer3");
        co_await frame(carrier, woodBrought);
        putBehind("forest_layer2_plants");
    }
}

// There and back.

void Forest::fadeBase(double volume) {
    // Music and the base's own group fade together; the forest's sounds are in neither call.
    for (const std::string& group : {std::string(GlobalParametrs::AUDIO_G_LEVEL_MUSIC), baseSounds_})
        level().fadeSounds(group, {.time = darkens, .ease = ease::out, .volume = volume});
}

static stage::Wait dark(bool on) {
    // Turns the level's fade, which reports back through a callback, into something a story can
    // await.
    return stage::Wait([on](stage::Owner&, const stage::Resume& resume) {
        on ? level().showScreenBlackOver(resume, darkens) : level().hideScreenBlackOver(resume, darkens);
    });
}

static void showBase(bool shown) {
    for (const char* key : {"level_content", "level_over"}) level().layersManager.getLayer(key)->visible = shown;
}

Story Forest::visit(std::string target) {
    fadeBase(0);
    // Everything up to the next dark() is swapped behind a black screen, so the change of scene
    // isn't seen.
    co_await dark(true);
    // Remembered before enter() makes the forest the current location; it may be null, which is
    // checked on the way back.
    Location* const home = level().location;
    enter();
    showBase(false);
    for (auto* sound : sounds_) sound->play({.loops = -1});
    for (const char* robot : {"wood_carrier", "wood_thrower"}) clip(robot)->playFrom(1);
    camera_.setPosition(onGround.x, onGround.y);
    layer("forest_content_cg")->add(hero);
    hero->setPosition(atPortal);
    hero->show();
    // The greenhouse floor lies at the same height as the forest's ground, so its surface is
    // switched off for his steps here and on again after the return.
    hero->getSteps()->enableSurface(sameHeight, false);
    // Not awaited, so he is already walking to the fire while the light returns.
    play(dark(false));

    // carryWood() never finishes, so it is stay() that ends this wait, and it leaves the screen
    // black for the swap back.
    co_await first(stay(), carryWood());
    hide();
    showBase(true);
    if (home) home->enter();
    for (auto* sound : sounds_) sound->stop();
    for (const char* robot : {"wood_carrier", "wood_thrower"}) clip(robot)->stop();
    level().layerHero->add(hero);
    hero->setPosition(besideBluePortal);
    hero->turnLeft();
    hero->show();
    // The camera is set on the floor asked for while it's still dark; the caller must pass the
    // name of a known camera target.
    camera_.setToTarget(target);
    hero->getSteps()->enableSurface(sameHeight, true);
    fadeBase(1);
    co_await dark(false);
}

Story Forest::stay() {
    co_await lookAtFire();
    // longForHome() loops without end, so only the tap on the portal lets him go on.
    co_await first(portal_->tapped(), longForHome());
    co_await goHome();
    // The first loop serves merely to find the group that the forest's sounds belong to.
    level().fadeSounds(level().soundsWith(loops[0]).group, {.time = darkens, .ease = ease::out, .volume = 0});
    co_await dark(true);
}

Story Forest::lookAtFire() {
    co_await hero->walk(atFire, {.speed = strollSpeed});
    playSceneSound("forest_tobrin_look_at_fire_forest");
    auto* looking = cutTo("forest_tobrin_look_at_fire_forest");
    // The camera rises on its own while he looks at the fire; the clip's frame 140, not the
    // camera, decides when he can move again.
    play(lookUp());
    co_await frame(looking, fireSeen);
    cutBack(looking);
}

Story Forest::lookUp() {
    co_await camera_.move(onTrees.x, onTrees.y, lookSpeed, ease::out);
    co_await stage::seconds(lookPause);
    // He may have left during the look up, and then the camera belongs to the base again and
    // mustn't be pulled to the forest's ground.
    if (here()) co_await camera_.move(onGround.x, onGround.y, lookSpeed, ease::out);
}

/// Goes on until he leaves. He can only go back: he thinks of that at once, and again at a tap on the ground.
Story Forest::longForHome() {
    co_await longing_->show();
    // The first pause is 30 seconds and the later ones 15; a tap on the ground cuts any of them
    // short, and the next pause starts after the thought has been shown.
    for (double pause = firstLonging;; pause = nextLonging) {
        co_await first(stage::seconds(pause), ground_->tapped());
        co_await longing_->show();
    }
}

Story Forest::goHome() {
    // A thought may still be up when the portal is tapped; it fades while he walks, without
    // holding him back.
    longing_->fade(thoughtFades);
    co_await walkTo(atPortal);
    playSceneSound("forest_tobrin_go_to_portal");
    auto* going = cutTo("forest_tobrin_go_to_portal");
    co_await frame(going, inPortal);
    going->stop();
    // There is no cutBack() as at the fire: he has gone into the portal, and visit() shows him
    // again beside the blue one.
    going->visible = false;
}
