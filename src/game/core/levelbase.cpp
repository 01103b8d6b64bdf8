#include "game/core/levelbase.h"

#include "game/core/managers/cursor.h"
#include "game/core/managers/touchmanager.h"
#include "game/core/managers/zoom.h"

#include <algorithm>

static constexpr double focusLossDelay = 200;  // milliseconds
static constexpr int escapeKey = 27;
static constexpr int spaceKey = 32;

IBasicLevel* GlobalParametrs::level = nullptr;
std::string GlobalParametrs::assetsLocation = "assets/";

LevelBase::LevelBase(std::string levelName, std::string_view firstPhase)
    : owner_(stage::Stage::current().clock), levelName_(std::move(levelName)), root_(owner_.make<stage::Container>()) {
    GlobalParametrs::level = this;
    signals.setState("level_phase", std::string(firstPhase));
    signals.setState("gameplay_phase", "waiting_start");
    signals.setState("audio_listener_tobrin_target", "tobrin");
    signals.addSignalListener("key_down", [this](const stage::KeyEvent& key) { takeKey(key); });

    // Touches anywhere on the level reach its root.
    root_->add(owner_.make<stage::Quad>(stage::designWidth, stage::designHeight, 0))->alpha = 0;
    root_->onTouch([this](const stage::Touch& touch) { takeTouch(touch); });

    auto& stage = stage::Stage::current();
    stage.onKeyDown.add(owner_, [this](const stage::KeyEvent& key) { signals.dispatchSignal("key_down", key); });
    stage.onKeyUp.add(owner_, [this](const stage::KeyEvent& key) { signals.dispatchSignal("key_up", key); });
    stage.onActive.add(owner_, [this](bool active) { active ? onActivate() : onDeactivate(); });
}

LevelBase::~LevelBase() {
    destroyLevel();
    if (GlobalParametrs::level == this) GlobalParametrs::level = nullptr;
}

stage::Quad* LevelBase::makeCover(std::uint32_t color) {
    auto* cover = owner_.make<stage::Quad>(stage::designWidth, stage::designHeight, color);
    cover->centrePivot();
    cover->setPosition(stage::designWidth / 2, stage::designHeight / 2);
    cover->touchable = false;
    return cover;
}

void LevelBase::startLevel(const LevelData* levelData, const std::string& assetsLocation) {
    GlobalParametrs::assetsLocation = assetsLocation;
    if (levelData) levelData_ = *levelData;
    levelData_.name = levelName_;
    signals.dispatchSignal("level_start", levelData_);
    init();
    for (const std::string& secret : levelData_.secretsInfo) createSecret(secret);
}

void LevelBase::init() {
    signals.setState("level_phase", "game");
    cursor->init();
}

// The heartbeat.

void LevelBase::moveCursor() {
    if (cursor) cursor->setPosition(mouse_);
}

void LevelBase::followHero() {}

int LevelBase::addForUpdate(std::function<void()> f) {
    updates_.push_back({++lastUpdate_, std::move(f)});
    return lastUpdate_;
}

void LevelBase::removeForUpdate(int id) {
    for (Update& update : updates_)
        if (update.id == id) update.id = 0;
}

void LevelBase::runUpdates() {
    for (std::size_t i = 0; i < updates_.size() && !owner_.ended(); ++i)
        if (updates_[i].id) updates_[i].f();
    std::erase_if(updates_, [](const Update& update) { return !update.id; });
}

void LevelBase::setOnGafMcFrame(stage::Clip* clip, int frame, std::function<void()> f, std::string_view type) {
    frameListeners_.push_back(
        {clip, clip->alive(), std::min(frame, clip->totalFrames()), std::move(f), type != "once"});
}

void LevelBase::runFrameListeners() {
    for (std::size_t i = 0; i < frameListeners_.size() && !owner_.ended(); ++i) {
        FrameListener& listener = frameListeners_[i];
        if (!*listener.alive) listener.clip = nullptr;
        if (!listener.clip || listener.clip->currentFrame() != listener.frame) continue;
        if (!listener.loop) listener.clip = nullptr;
        listener.f();
    }
    std::erase_if(frameListeners_, [](const FrameListener& listener) { return !listener.clip; });
}

void LevelBase::setTimer(std::function<void()> f, double milliseconds) {
    owner_.timer(milliseconds, std::move(f));
}

void LevelBase::takeTouch(const stage::Touch& touch) {
    if (touch.phase == stage::TouchPhase::left) return;
    mouse_ = touch.at;
    moveCursor();
    if (touch.phase == stage::TouchPhase::ended && touch.tapCount == 2) signals.dispatchSignal("skip_cutscene");
}

void LevelBase::takeKey(const stage::KeyEvent& key) {
    if (key.keyCode == escapeKey && signals.getState("gameplay_phase") == "game")
        signals.dispatchSignal("show_settings_menu");
    if (key.keyCode == spaceKey) signals.dispatchSignal("skip_cutscene");
}

// The phases.

void LevelBase::levelStarting() {
    signals.setState("gameplay_phase", "game");
    signals.dispatchSignal("random_sounds_sequences_event", "level_starting");
}

void LevelBase::levelEnding() {
    signals.setState("gameplay_phase", "ending");
    signals.dispatchSignal("random_sounds_sequences_event", "level_ending");
    zoom->leave();
}

void LevelBase::levelComplete() {
    showScreenBlackOver([this] {
        signals.setState("level_phase", "complete");
        signals.setState("gameplay_phase", "complete");
        signals.dispatchSignal("level_complete", levelName_);
    });
}

void LevelBase::showScreenBlackOver(std::function<void()> then, double time, std::string_view style) {
    owner_.tween(*screenBlackOver, time, {.alpha = 1, .style = style}, std::move(then));
}

void LevelBase::hideScreenBlackOver(std::function<void()> then, double time, std::string_view style) {
    owner_.tween(*screenBlackOver, time, {.alpha = 0, .style = style}, std::move(then));
}

void LevelBase::onActivate() {
    active_ = true;
    stage::Stage::current().paused = false;
}

void LevelBase::onDeactivate() {
    active_ = false;
    owner_.timer(focusLossDelay, [this] {
        if (!active_) stage::Stage::current().paused = true;
    });
}

void LevelBase::destroyLevel() {
    if (owner_.ended()) return;
    root_->removeFromParent();
    owner_.end();
    auto& stage = stage::Stage::current();
    stage.paused = false;
    stage.pointerVisible = true;
    stage.pointerShape = stage::Stage::PointerShape::arrow;
}
