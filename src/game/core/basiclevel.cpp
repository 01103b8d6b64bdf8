/*
 * Sets up a level and drives it: the constructor builds the layers, covers and managers and joins
 * the events of the stage to the signal bus, after which onEnterFrame() runs with the ticks of the
 * owner. A tick begins a queued action if none is running, runs the updates, and then brings
 * floors, drawing order and parallax up to date with the result. Timers, tweens and stories are
 * started through owner, which destroyLevel() ends. The state "gameplay_phase" tells how far the
 * level is, and heroFree() and the escape key depend on it.
 */
#include "game/core/basiclevel.h"

#include "engine/audio/soundsdefinition.h"
#include "game/core/actors/driada.h"
#include "game/core/actors/hero.h"
#include "game/core/actors/movearea.h"
#include "game/core/actors/robo.h"
#include "game/core/gui/buttonsettings.h"
#include "game/core/gui/helpnotebook.h"
#include "game/core/gui/inventory.h"
#include "game/core/gui/panelgui.h"
#include "game/core/level.h"
#include "game/core/managers/cursor.h"
#include "game/core/managers/parallax.h"
#include "game/core/managers/touchmanager.h"
#include "game/core/managers/zoom.h"
#include "game/core/preloader.h"

#include <algorithm>

static constexpr double fadeTime = 1.5;
static constexpr double secretAnimDelay = 1000;  // milliseconds
static constexpr double focusLossDelay = 200;    // milliseconds

BasicLevel* GlobalParametrs::level = nullptr;
std::string GlobalParametrs::assetsLocation = "assets/";

BasicLevel::BasicLevel(std::string levelName, LevelFiles files)
    : Location(std::move(levelName), layersManager, hero),
      owner(stage::Stage::current().clock),
      root(owner.make<stage::Container>()),
      assetsManager(owner),
      soundManager(owner.make<SoundManager>(
          owner, stage::Stage::current().mixer, signals,
          [this](const std::string& key) { return assetsManager.getSound(key); }, SoundManager::levelGroups)),
      cheatManager(*this),
      layersManager(root),
      files_(std::move(files)) {
    GlobalParametrs::level = this;
    mouse = stage::Stage::current().pointer();
    // A level named "cave" without music of its own gets "cave_background_1".
    if (files_.music.empty()) files_.music = {name + "_background_1"};
    signals.setState("level_phase", "create");
    signals.setState("gameplay_phase", "waiting_start");
    signals.setState("audio_listener_tobrin_target", "tobrin");

    // Touches anywhere on the level reach its root.
    auto* behindAll = root->add(make<stage::Quad>(stage::designWidth, stage::designHeight, 0));
    behindAll->alpha = 0;
    root->onTouch([this](const stage::Touch& touch) { takeTouch(touch); });

    layerGame = layersManager.add("game");
    auto* layerZoom = layersManager.add("zoom", "game");
    layerLevel = layersManager.add("level", "zoom");
    layerLevel->onlyListeners = true;
    auto* layerPreloader = layersManager.add("preloader");
    auto* layerGui = layersManager.add("gui", "game");
    layersManager.add("close_ups", "gui");
    inventory = make<Inventory>(layerGui);
    layerNotebook = layerGui->add(make<stage::Container>());
    panelGUI = make<PanelGUI>(layerGui);
    screenBlackOver = addCover(0x000000);
    screenWhiteOver = addCover(0xFFFFFF);
    // addCover() makes any colour but black opaque, so this flag alone hides the white cover.
    screenWhiteOver->visible = false;
    zoom = make<Zoom>(layerZoom);
    cursor = root->add(make<Cursor>());
    touchManager = make<TouchManager>();
    allFloors = make<Floors>(behindAll);
    preloader_ = make<Preloader>(layerPreloader);

    auto& stage = stage::Stage::current();
    stage.onKeyDown.add(owner, [this](const stage::KeyEvent& key) { signals.dispatchSignal("key_down", key); });
    stage.onKeyUp.add(owner, [this](const stage::KeyEvent& key) { signals.dispatchSignal("key_up", key); });
    stage.onActive.add(owner, [this](bool active) { active ? onActivate() : onDeactivate(); });

    signals.addSignalListener("key_down", [this](const stage::KeyEvent& key) { takeKey(key); });
    for (const char* menuMoved : {"settings_menu_show", "settings_menu_hide"})
        signals.addSignalListener(menuMoved, [this] { cursor->reset(); });
    signals.addSignalListener("secret_unlock", [this](const std::string& secret) {
        setTimer([this, secret] { panelGUI->showSecretUnlockAnim(secret); }, secretAnimDelay);
    });
    signals.addSignalListener("set_global_volume", [this](double volume) {
        soundManager->getSoundGroup(GlobalParametrs::AUDIO_G_ROOT)->volume = volume;
    });
    signals.addSignalListener("tween_level_audios_volume", [this](const VolumeChange& change) {
        fadeSounds(GlobalParametrs::AUDIO_G_GAME, change);
    });
    owner.everyTick([this] { onEnterFrame(); });
}

BasicLevel::~BasicLevel() {
    if (!owner.ended()) {  // as of a level that's a plain variable
        destroyLevel();
        owner.clock().runReleases();
    }
    // A newer level may have put itself here already; then its pointer must stay.
    if (GlobalParametrs::level == this) GlobalParametrs::level = nullptr;
}

stage::Quad* BasicLevel::addCover(std::uint32_t color) {
    auto* cover = root->add(make<stage::Quad>(stage::designWidth, stage::designHeight, color));
    cover->centrePivot();
    cover->setPosition(stage::designWidth / 2, stage::designHeight / 2);
    // A cover spans the whole screen even while it's transparent, and would otherwise catch the
    // touches meant for what lies below.
    cover->touchable = false;
    cover->alpha = color == 0 ? 0 : 1;
    return cover;
}

// In the table a parent has to come before its children, since it's named as the place where they
// are added; "level" itself comes from the constructor. layerHero is set here, so this must run
// before anybody is added to the scene.
void BasicLevel::addLayers() {
    const struct {
        const char *key, *parent;
        bool touchable = true;
    } layers[] = {
        {"level_bg_3", "level"},
        {"level_bg_2", "level"},
        {"level_content", "level"},
        {"level_content_bg", "level_content", false},
        {"level_content_cg", "level_content", false},
        {"layer_hero", "level_content"},
        {"level_content_og", "level_content", false},
        {"level_areas", "level_content"},
        {"level_minigames", "level_content"},
        {"level_over", "level", false},
    };
    for (const auto& [key, parent, touchable] : layers) layersManager.add(key, parent)->touchable = touchable;
    layerHero = layersManager.getLayer("layer_hero");
}

// Who is in the scene.

template <class Actor>
Actor* BasicLevel::addActor(Actor* actor, stage::Point at, int behind) {
    actor->setPosition(at);
    // A footShiftY of 127 with 20 for behind gives 107: he is sorted as if his feet stood 20
    // pixels higher up, and so goes behind somebody at the same height.
    layersManager.addSortObject(layerHero, actor, actor->footShiftY - behind);
    return actor;
}

void BasicLevel::addHero(stage::Point at) {
    heroSprite = hero = addActor(make<Hero>(layerHero), at);
    hero->name = "hero";
    hero->speed = heroSpeed;
    hero->initSteps(GlobalParametrs::AUDIO_G_LEVEL_SOUNDS, audioListenerCamera, {}, true, layerHero);
    for (const std::string& file : files_.sceneSounds)
        if (auto* sounds = soundManager->getDefinition(file))
            hero->getSteps()->addSurfaces(sounds->createStepsSurfaces("hero"));
}

Driada* BasicLevel::addDriada(stage::Point at) {
    auto* driada = addActor(make<Driada>(layerHero), at);
    driada->speed = driadaSpeed();
    return driada;
}

Robo* BasicLevel::addRobo(stage::Point at, int behind) {
    auto* robot = addActor(make<Robo>(layerHero), at, behind);
    robot->speed = roboSpeed;
    return robot;
}

// The result is in layerHero's coordinates even when he is in another container, for example as a
// passenger drawn inside a lift. The conversion needs both containers under the same root;
// otherwise, or without layerHero, his plain position is given. Without a sprite it's (0, 0).
stage::Point BasicLevel::heroPosition() const {
    if (!heroSprite) return {};
    const auto* where = heroSprite->parent();
    return !where || where == layerHero || !layerHero || where->root() != layerHero->root()
               ? heroSprite->position()
               : where->to(*layerHero, heroSprite->position());
}

double BasicLevel::heroDistance(stage::Point from) const {
    return heroSprite ? distance(heroPosition(), from) : anywhere;
}

// Needs the layers from addLayers(). The shifts are handed on negated, so 100 for the content
// becomes -100; "level_bg_3" isn't added and gets no shift here.
void BasicLevel::addParallax(const ParallaxShifts& shifts, double width, double height) {
    parallax = make<Parallax>(0, 0, width, height);
    parallax->addLayer(layersManager.getLayer("level_bg_2"), 0, 0, -shifts.bg2, 0);
    parallax->addLayer(layersManager.getLayer("level_content"), 0, 0, -shifts.content, 0);
    parallax->addLayer(layersManager.getLayer("level_over"), 0, 0, -shifts.over, 0);
    parallax->setTarget([this] { return heroPosition(); });
}

EraseArea* BasicLevel::createWatermark(double x, double y, double width, double height, stage::Container* layer,
                                       stage::DisplayObject* object) {
    auto* area = layer->add(make<EraseArea>(width, height));
    area->setPosition(x, y);
    area->content->add(object);
    notebook->magnifier->addEraseArea(area);
    return area;
}

// What the hero does.

void BasicLevel::act(stage::Story action) {
    actions_.push_back(std::move(action));
    if (!acting_) beginAction();
}

void BasicLevel::beginAction() {
    // Set before play(), because an action that ends at once clears it again in there.
    acting_ = true;
    stage::Story action = std::move(actions_.front());
    // Taken out of the queue before it runs, so that an action which itself calls act() finds only
    // those still to come.
    actions_.pop_front();
    // The end only clears the flag; the next action in the queue begins with a later
    // onEnterFrame() or act().
    owner.play(std::move(action), [this] { acting_ = false; });
}

bool BasicLevel::heroFree() const {
    // Between two queued actions acting_ is already false, so the queue is asked as well.
    return hero && !acting_ && actions_.empty() && signals.getState("gameplay_phase") == "game";
}

// A frame.

void BasicLevel::onEnterFrame() {
    cursor->setPosition(mouse);
    if (!acting_ && !actions_.empty()) beginAction();
    updateScene();
    // An update may have called destroyLevel(), and then the floors and layers mustn't be touched
    // any more.
    if (owner.ended()) return;
    allFloors->follow();
    layersManager.sort();
    if (parallax) parallax->update();
}

void BasicLevel::updateScene() {
    followHero();
    runUpdates();
    runFrameListeners();
}

void BasicLevel::followHero() {
    if (!heroSprite || !audioListenerTobrin || signals.getState("audio_listener_tobrin_target") != "tobrin") return;
    const stage::Point at = heroPosition();
    audioListenerTobrin->x = at.x;
    audioListenerTobrin->y = at.y;
}

int BasicLevel::addForUpdate(std::function<void()> f) {
    // The number goes up before it's used, because an id of 0 marks a removed entry.
    updates_.push_back({++lastUpdate_, std::move(f), owner.alive()});
    return lastUpdate_;
}

void BasicLevel::addForUpdate(std::function<void()> f, const std::shared_ptr<const bool>& alive) {
    updates_.push_back({++lastUpdate_, std::move(f), alive});
}

void BasicLevel::removeForUpdate(int id) {
    // The entry is only marked: the call may come from an update in the middle of runUpdates(),
    // and erasing it here would shift the entries through which that loop is counting.
    for (Update& update : updates_)
        if (update.id == id) update.id = 0;
}

void BasicLevel::runUpdates() {
    // The size is read at each step, so an update added during the pass still runs in it, and the
    // pass stops as soon as one of them ends the level.
    for (std::size_t i = 0; i < updates_.size() && !owner.ended(); ++i)
        if (updates_[i].id && !updates_[i].alive.expired()) updates_[i].f();
    std::erase_if(updates_, [](const Update& update) { return !update.id || update.alive.expired(); });
}

void BasicLevel::setOnGafMcFrame(stage::Clip* clip, int frame, std::function<void()> f, OnFrame when) {
    animObserver_.setOnGafMcFrame(clip, clip->within(frame), std::move(f), when);
}

void BasicLevel::runFrameListeners() {
    animObserver_.update();
}

// Milliseconds, unlike the times of tweens, which are in seconds: 1000 here is as long as 1 there.
void BasicLevel::setTimer(std::function<void()> f, double milliseconds) {
    owner.timer(milliseconds, std::move(f));
}

// What the player does.

void BasicLevel::takeTouch(const stage::Touch& touch) {
    // When the pointer leaves, mouse and the cursor keep their last position.
    if (touch.phase == stage::TouchPhase::left) return;
    mouse = touch.at;
    cursor->setPosition(mouse);
    // Exactly 2, so a third quick tap doesn't send the signal again.
    if (touch.phase == stage::TouchPhase::ended && touch.tapCount == 2) signals.dispatchSignal("skip_cutscene");
}

void BasicLevel::takeKey(const stage::KeyEvent& pressed) {
    if (pressed.keyCode == stage::key::escape && signals.getState("gameplay_phase") == "game")
        signals.dispatchSignal("show_settings_menu");
    if (pressed.keyCode == stage::key::space) signals.dispatchSignal("skip_cutscene");
}

// Sounds.

SoundsDefinition& BasicLevel::soundsWith(const std::string& sceneKey) const {
    // The first definition that has the key wins. If none has it, the first in the list is given,
    // so the list mustn't be empty.
    const auto found = std::ranges::find_if(sceneSounds_, [&](const auto* sounds) { return sounds->has(sceneKey); });
    return found == sceneSounds_.end() ? *sceneSounds_.front() : **found;
}

void BasicLevel::fadeSounds(const std::string& group, const VolumeChange& change) {
    owner.tween(change.time).to(soundManager->getSoundGroup(group)->volume, change.volume).style(change.ease);
}

// The phases.

void BasicLevel::levelStarting() {
    // From here on heroFree() can be true and escape asks for the settings menu.
    signals.setState("gameplay_phase", "game");
    signals.dispatchSignal("random_sounds_sequences_event", "level_starting");
    buttonSettings->show();
    if (notebook) notebook->showHelpButton();
    if (audioListenerTobrin) audioListenerTobrin->enable = true;
}

void BasicLevel::levelEnding() {
    // heroFree() is false from now on, but an action already under way or queued still runs.
    signals.setState("gameplay_phase", "ending");
    signals.dispatchSignal("random_sounds_sequences_event", "level_ending");
    buttonSettings->hide();
    if (notebook) notebook->hideHelpButton();
    zoom->leave();
}

void BasicLevel::levelComplete() {
    fadeSounds(GlobalParametrs::AUDIO_G_GAME, {.time = fadeTime, .ease = ease::out, .volume = 0});
    // The phases change only once the cover's tween has ended, so what listeners do then happens
    // behind black.
    showScreenBlackOver([this] {
        signals.setState("level_phase", "complete");
        signals.setState("gameplay_phase", "complete");
        signals.dispatchSignal("level_complete", name);
    });
}

void BasicLevel::showScreenBlackOver(std::function<void()> then, double time, stage::Ease style) {
    owner.tween(*screenBlackOver, time, {.alpha = 1, .style = style}, std::move(then));
}

void BasicLevel::hideScreenBlackOver(std::function<void()> then, double time, stage::Ease style) {
    owner.tween(*screenBlackOver, time, {.alpha = 0, .style = style}, std::move(then));
}

stage::Story BasicLevel::behindBlack(std::function<void()> change, double time) {
    return behindBlack(atOnce(std::move(change)), time);
}

stage::Story BasicLevel::behindBlack(stage::Story change, double time) {
    static constexpr const char* groups[] = {GlobalParametrs::AUDIO_G_LEVEL_MUSIC,
                                             GlobalParametrs::AUDIO_G_LEVEL_SOUNDS};
    // The sounds fade alongside the cover's tween. With a time of 0.5 the way into black takes
    // half a second and the way back another half, and the change adds its own length in between.
    for (const char* group : groups) fadeSounds(group, {.time = time, .volume = 0});
    co_await tweened(screenBlackOver, time, {.alpha = 1, .style = ease::out});
    // The screen stays black until this story has ended.
    co_await std::move(change);
    // Leads to the default volume of VolumeChange, not to the one from before the fade.
    for (const char* group : groups) fadeSounds(group, {.time = time});
    co_await tweened(screenBlackOver, time, {.alpha = 0, .style = ease::out});
}

void BasicLevel::onActivate() {
    active_ = true;
    stage::Stage::current().paused = false;
}

void BasicLevel::onDeactivate() {
    active_ = false;
    // If the focus is back within 200 milliseconds, active_ is true again when the timer ends and
    // nothing is paused; a loss of 150 milliseconds passes unnoticed.
    owner.timer(focusLossDelay, [this] {
        if (!active_) stage::Stage::current().paused = true;
    });
}

void BasicLevel::destroyLevel() {
    if (owner.ended()) return;
    root->removeFromParent();
    soundManager->dispose();
    // Comes after the sound manager, which gets its sounds through assetsManager.
    assetsManager.dispose();
    owner.end();
    auto& stage = stage::Stage::current();
    // The stage outlasts the level, so a pause or a hidden pointer would otherwise go on into
    // whatever comes next.
    stage.paused = false;
    stage.pointerVisible = true;
    stage.pointerShape = stage::Stage::PointerShape::arrow;
}
