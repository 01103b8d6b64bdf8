/*
 * Keeps the robot's clip and its sound in step. A change of content goes through start(), which
 * stops the old sound, switches the clip and plays the new sound; each update then moves and mutes
 * that sound along with the robot. sounds_ has an entry for each content added here, null for a
 * silent one, so it also tells which keys are known.
 */
#include "game/core/actors/robo.h"

#include "engine/audio/soundsdefinition.h"
#include "game/core/level.h"

static constexpr int footShift = 127;
static constexpr stage::Point pivot{328, 197};

Robo::Robo(stage::Container* layer) : Actor(layer, footShift) {
    addOwn("walk", "gaf_robo_walk", "robo_move");
    addOwn("stay", "gaf_robo_stay", "robo_stay");
    move.signals.addSignalListener("move_start", [this](const MoveData& data) { turnTo(data.x); });
}

Robo* Robo::create(stage::Container* layer, double x, double y) {
    auto* robo = make<Robo>(layer);
    robo->setPosition(x, y);
    return robo;
}

void Robo::addOwn(const std::string& key, const std::string& gafName, const std::string& soundKey) {
    stage::Clip* mc = getGafMovieClip(gafName);
    mc->scaleX = -1;  // it's drawn facing left
    mc->setPivot(pivot.x, pivot.y);
    // Without the definition the content is added all the same, with a null sound, and stays
    // silent.
    SoundsDefinition* sounds = level().soundManager->getDefinition("scene_sounds_sys");
    addSound(key, mc,
             sounds ? sounds->createRelativeSound({soundKey, GlobalParametrs::AUDIO_G_LEVEL_SOUNDS}) : nullptr);
}

void Robo::addSound(const std::string& key, stage::Clip* mc, RelativeSound* sound) {
    addContent(key, mc);
    contentContainer->add(mc);
    sounds_[key] = sound;
}

void Robo::addWalkContent(const std::string& key, stage::Clip* mc, RelativeSound* sound, bool isSet) {
    addSound(key, mc, sound);
    if (isSet) setWalkContentKey(key);
}

void Robo::addStayContent(const std::string& key, stage::Clip* mc, RelativeSound* sound, bool isSet) {
    addSound(key, mc, sound);
    if (isSet) setStayContentKey(key);
}

void Robo::setWalkContentKey(const std::string& key) {
    // A content must be added before it can be set; otherwise the earlier key stays.
    if (!sounds_.contains(key)) return;
    walkContentKey = key;
    // While he stands only the key changes, and the next onMove() uses it.
    if (moving()) start(key, true);
}

void Robo::setStayContentKey(const std::string& key) {
    if (!sounds_.contains(key)) return;
    stayContentKey = key;
    if (!moving()) start(key, true);
}

void Robo::start(const std::string& key, bool fromFirst) {
    // Has to come before sound_ is replaced below, or the old loop would hum on under the new one.
    if (sound_) sound_->stop();
    switchContent(key);
    if (fromFirst) gotoAndStop(1);
    play();
    sound_ = sounds_[key];
    if (sound_) sound_->play({.loops = -1});
    placeSound();
}

void Robo::onWait() {
    start(stayContentKey, true);
}

void Robo::onMove() {
    start(walkContentKey, false);
}

void Robo::hide() {
    Actor::hide();
    // Mutes the sound at once instead of at the next update.
    placeSound();
}

void Robo::onShow() {
    if (!moving()) start(stayContentKey, true);
}

void Robo::update() {
    Actor::update();
    placeSound();
}

void Robo::placeSound() {
    if (!sound_) return;
    sound_->mute = !visible;
    sound_->x = x;
    sound_->y = y;
}
